/*
 * Answers HTTP requests on one connection, one after another, from the files below a folder.
 * ServeHttp reads a request's head, parses it, and asks the script whether something must go wrong
 * for that path. Unless the fault replaces the answer, a Response settles status and length in its
 * constructor, then sends the head and streams the body. The loop ends when no complete head
 * arrives, when a response was not sent in full, or when the script closes the connection.
 */
#include "server/http_server.h"

#include "framework/path.h"

#include <filesystem>
#include <fstream>

namespace peers {

namespace {

struct Request {
    std::string path;
    uint64_t first = 0; // first byte that the client requests
    bool ranged = false;
};

// The method and the end of a range are ignored, so "bytes=200-299" asks for everything from byte
// 200 on.
Request Parse(const std::string& head) {
    Request request;
    const size_t path = head.find(' ') + 1;
    request.path = head.substr(path, head.find(' ', path) - path);
    constexpr std::string_view kRange = "Range: bytes=";
    const size_t range = head.find(kRange);
    if (range != head.npos) {
        request.ranged = true;
        request.first = strtoull(&head[range + kRange.size()], nullptr, 10);
    }
    return request;
}

/** The response to a request; the body is read from the file while it is sent. */
class Response {
public:
    // Both refusals return before left_ is set. It stays 0, so Send then transmits the head alone.
    Response(const Request& request, const std::string& folder) : first_(request.first) {
        std::string_view name = request.path;
        while (name.starts_with('/')) name.remove_prefix(1);
        const std::string path = folder + "/" + std::string(name);
        if (folder.empty() || !PYX::StaysUnderFolder(name) || !PYX::IsRegularFile(path.c_str())) {
            head_ = Head("404 Not Found", 0);
            return;
        }
        const uint64_t size = std::filesystem::file_size(path);
        const std::string total = "/" + std::to_string(size) + "\r\n";
        if (first_ > 0 && first_ >= size) {
            head_ = Head("416 Range Not Satisfiable", 0, "Content-Range: bytes *" + total);
            return;
        }
        file_.open(path, std::ios::binary);
        left_ = size - first_;
        // From byte 200 of 1000, left_ is 800 and the range reads "bytes 200-999/1000".
        head_ = request.ranged ? Head("206 Partial Content", left_,
                                      "Content-Range: bytes " + std::to_string(first_) + "-" +
                                          std::to_string(size - 1) + total)
                               : Head("200 OK", left_);
    }

    /** Returns false when the client has gone, or when `most` bytes of the body were sent. */
    bool Send(loopback::Connection& connection, uint64_t most) {
        // The head promises all of left_ even if `most` is smaller, so that a cut looks like a
        // connection lost during the transfer.
        if (!connection.Send(head_)) return false;
        file_.seekg(std::streamoff(first_));
        std::string block(65536, 0);
        for (uint64_t allowed = std::min(left_, most); allowed > 0;) {
            file_.read(block.data(), std::streamsize(std::min<uint64_t>(block.size(), allowed)));
            const auto count = size_t(file_.gcount());
            // Reading nothing means that the file became shorter or failed; the promised length
            // can then no longer be met.
            if (count == 0 || !connection.Send(std::string_view(block).substr(0, count)))
                return false;
            allowed -= count;
        }
        // With 800 bytes left and `most` at 300, the loop has sent 300 and this is false, so
        // ServeHttp drops the connection.
        return left_ <= most;
    }

private:
    static std::string Head(const char* status, uint64_t length, const std::string& more = {}) {
        return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: " + std::to_string(length) +
               "\r\n" + more + "\r\n";
    }

    uint64_t first_;
    uint64_t left_ = 0;
    std::string head_;
    std::ifstream file_;
};

/** An empty line ends the request. Lines may also end in a single line feed. */
std::string ReceiveHead(loopback::Connection& connection) {
    constexpr size_t kMost = 1 << 16;
    std::string head;
    while (!head.ends_with("\n\n") && !head.ends_with("\r\n\r\n")) {
        const std::string more = connection.ReceiveUntil("\n");
        head += more;
        // A line without its line feed means that the client left, the patience ran out or the
        // line was too long. The caller takes the empty result as the end.
        if (!more.ends_with('\n') || head.size() > kMost) return {};
    }
    return head;
}

} // namespace

void ServeHttp(loopback::Connection& connection, Script& script, const std::string& folder) {
    constexpr time_t kPatience = 180; // seconds
    connection.set_Patience(kPatience);
    while (true) {
        const std::string head = ReceiveHead(connection);
        if (head.empty()) return;
        const Request request = Parse(head);
        uint64_t most = UINT64_MAX;
        // The script gets the path as the client sent it, leading slashes included; they are
        // removed later, in Response.
        if (const auto fault = script.Take(request.path)) {
            switch (fault->kind) {
            case Fault::Delay:
                script.delays.Wait(fault->number);
                break;
            case Fault::Cut:
                most = uint64_t(fault->number);
                break;
            case Fault::Refuse:
                connection.Send("HTTP/1.1 503 " + fault->text + "\r\nContent-Length: 0\r\n\r\n");
                continue;
            case Fault::Close:
                return;
            case Fault::Silence:
                // The client gets no answer, but the connection stays open and its next request is
                // read.
                continue;
            case Fault::Rubbish:
                connection.Send(std::string(size_t(fault->number), '\xA5'));
                continue;
            }
        }
        if (!Response(request, folder).Send(connection, most)) return;
    }
}

} // namespace peers
