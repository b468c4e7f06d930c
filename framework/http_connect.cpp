#include "framework/http_connect.h"

#include "framework/at_work.h"
#include "framework/tcp_socket.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cerrno>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using pyx_singlebyte::XString;

namespace {

constexpr int kTimeLimit = 5000; // milliseconds without any data
constexpr size_t kLongestHead = 65536;

constexpr struct {
    int id;
    std::string_view name;
} kHeaders[] = {
    {HttpConnect::kMimeVersion, "Mime-Version:"},
    {HttpConnect::kContentType, "Content-Type:"},
    {HttpConnect::kContentLength, "Content-Length:"},
    {HttpConnect::kDate, "Date:"},
    {HttpConnect::kExpires, "Expires:"},
    {HttpConnect::kLastModified, "Last-Modified:"},
    {HttpConnect::kConnection, "Connection:"},
    {HttpConnect::kLocation, "Location:"},
    {HttpConnect::kServer, "Server:"},
    {HttpConnect::kAcceptRanges, "Accept-Ranges:"},
    {HttpConnect::kSetCookie, "Set-Cookie:"},
    {HttpConnect::kContentRange, "Content-Range:"},
};

/** A line end in an address would inject headers or whole requests. */
bool BreaksLines(const XString& text) {
    return text.view().find_first_of(std::string_view("\r\n\0", 3)) != std::string_view::npos;
}

bool StartsWith(std::string_view text, std::string_view start) {
    return text.size() >= start.size() && strncasecmp(text.data(), start.data(), start.size()) == 0;
}

/** The length of the head with its empty line; 0 while it is incomplete. */
size_t HeadLength(std::string_view received) {
    const size_t full = received.find("\r\n\r\n");
    const size_t bare = received.find("\n\n");
    if (full < bare) return full + 4;
    return bare == received.npos ? 0 : bare + 2;
}

XString RequestText(const XString& host, const char* path, int64_t offset, bool get,
                    int64_t length) {
    XString text;
    if (!get) {
        text.Format("PUT %s HTTP/1.0\n"
                    "Host: %s\n"
                    "Pragma: no-cache\n"
                    "Accept: text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8\n"
                    "Connection: keep-alive\n\n",
                    path, host.c_str());
        return text;
    }
    XString range;
    if (length > 0)
        range.Format("Range: bytes=%lld-%lld\n", (long long)offset, (long long)(offset + length));
    else if (offset > 0)
        range.Format("Range: bytes=%lld-\n", (long long)offset);
    text.Format("GET %s%s HTTP/1.1\n"
                "Accept: text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8\n"
                "Cache-Control: no-cache\n"
                "Connection: keep-alive\n"
                "Host: %s\n"
                "Pragma: no-cache\n"
                "%s"
                "User-Agent: Mozilla/4.0 (compatible; MSIE 6.0; Windows NT 5.1; SV1; "
                ".NET CLR 1.1.4322; .NET CLR 2.0.50727)\n\n",
                *path == '/' ? "" : "/", path, host.c_str(), range.c_str());
    return text;
}

struct Lookup {
    Lookup(const char* theHost, int thePort) : host(theHost), port(uint16_t(thePort)) {}

    const std::string host;
    const uint16_t port;
    sockaddr_in address{};
    std::atomic<bool> found = false;
    PYX::Wakeup done;
};

/** Nothing can interrupt a lookup, and without internet it takes long. So it has its own thread,
 *  which shares the result; `ended` ends only the wait for it. */
bool LookUp(const char* host, int port, PYX::Wakeup& ended, sockaddr_in& address) {
    const auto lookup = std::make_shared<Lookup>(host, port);
    if (!lookup->done) return false;
    std::thread([lookup, work = PYX::AtWork()] {
        lookup->found = PYX::LookUpHost(lookup->host.c_str(), lookup->port, lookup->address);
        lookup->done.Signal();
    }).detach();
    if (ended.Wait(lookup->done) != PYX::Wakeup::Ready || !lookup->found) return false;
    address = lookup->address;
    return true;
}

} // namespace

HttpConnect::HttpConnect(const XString& host, int port, const XString& user,
                         const XString& password)
    : url_{host, port, user, password, {}, {}} {}

int HttpConnect::Close() {
    const int result = socket_ < 0 ? -1 : 0; // read before the other thread can close the socket
    wakeup_.Signal();
    return result;
}

void HttpConnect::Disconnect() {
    const int socket = socket_.exchange(-1);
    if (socket >= 0) close(socket);
}

int HttpConnect::ConnectTo(const char* host, int port) {
    Disconnect();
    sockaddr_in address;
    if (!host || !wakeup_ || !LookUp(host, port, wakeup_, address)) return -1;
    char numbers[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &address.sin_addr, numbers, sizeof numbers);
    address_ = numbers;
    socket_ = PYX::ConnectSocket(address, [this](int socket) {
        return wakeup_.Wait(socket, POLLOUT) == PYX::Wakeup::Ready;
    });
    return socket_;
}

bool HttpConnect::SendCommand(std::string_view text) {
    while (!text.empty()) {
        const ssize_t sent = send(socket_, text.data(), text.size(), MSG_NOSIGNAL);
        if (sent >= 0)
            text.remove_prefix(size_t(sent));
        else if (errno != EAGAIN ||
                 wakeup_.Wait(socket_, POLLOUT, kTimeLimit) != PYX::Wakeup::Ready)
            return false;
    }
    return true;
}

int HttpConnect::Receive(char* buffer, size_t size) {
    // Waits before reading, so that no more data is returned after another thread has closed the
    // connection.
    if (socket_ < 0 || wakeup_.Wait(socket_, POLLIN, kTimeLimit) != PYX::Wakeup::Ready) return -1;
    return int(recv(socket_, buffer, size, 0));
}

std::unique_ptr<HttpFile> HttpConnect::OpenFile(const char* path, int64_t offset, bool get,
                                                int64_t length) {
    wakeup_.Clear();
    return Request(path, offset, get, length);
}

std::unique_ptr<HttpFile> HttpConnect::Request(const char* path, int64_t offset, bool get,
                                               int64_t length) {
    if (transfer_ || BreaksLines(url_.host) || BreaksLines(path)) return nullptr;
    if (ConnectTo(url_.host, url_.port) < 0) return nullptr;
    if (!SendCommand(RequestText(url_.host, path, offset, get, length).view())) return nullptr;
    unsigned status = 0;
    if (!ReceiveHead() || (!get && !(QueryInfo(kStatusCode, status) && status == 200)))
        return nullptr;
    return std::make_unique<HttpFile>(*this, get);
}

bool HttpConnect::ReceiveHead() {
    std::string received;
    char block[1024];
    size_t length = 0;
    while (length == 0) {
        const int count = Receive(block, sizeof block);
        if (count <= 0 || received.size() > kLongestHead) return false;
        received.append(block, size_t(count));
        length = HeadLength(received);
    }
    body_ = received.substr(length);
    received.resize(length);
    head_ = std::move(received);
    return true;
}

bool HttpConnect::QueryInfo(int id, XString& value) const {
    const std::string_view head = head_;
    const auto upTo = [&](size_t start, std::string_view ends) {
        const size_t end = head.find_first_of(ends, start);
        if (start == head.npos || end == head.npos) return false;
        value = XString(head.substr(start, end - start));
        return true;
    };
    const size_t status = head.find(' ') + 1;
    switch (id) {
    case kVersion:
        return StartsWith(head, "HTTP/") && upTo(5, " \r\n");
    case kStatusCode:
        return StartsWith(head, "HTTP/") && status && upTo(status, " \r\n");
    case kStatusText:
        return StartsWith(head, "HTTP/") && upTo(head.find(' ', status) + 1, "\r\n");
    }
    for (const auto& [known, name] : kHeaders) {
        if (known != id) continue;
        for (size_t line = 0; (line = head.find('\n', line)) != head.npos;)
            if (StartsWith(head.substr(++line), name))
                return upTo(head.find_first_not_of(" \t", line + name.size()), "\r\n");
    }
    return false;
}

bool HttpConnect::QueryInfo(int id, unsigned& value) const {
    XString text;
    if ((id != kContentLength && id != kStatusCode && id != kContentRange) || !QueryInfo(id, text))
        return false;
    const char* number = text;
    if (id == kContentRange) {
        // The first byte of the part, or the whole length when the server refuses the part.
        if (!StartsWith(text.view(), "bytes")) return false;
        number += strcspn(number, "0123456789");
    }
    char* end;
    value = unsigned(strtoul(number, &end, 10));
    return end != number;
}

HttpFile::HttpFile(HttpConnect& connection, bool get) : connection_(connection), get_(get) {
    unsigned length;
    left_ = connection.QueryInfo(HttpConnect::kContentLength, length) ? length : UINT64_MAX;
    connection.transfer_ = this;
}

HttpFile::~HttpFile() {
    if (connection_.transfer_ == this) connection_.transfer_ = nullptr;
}

int HttpFile::Read(char* buffer, int size) {
    if (!get_ || size < 0 || connection_.transfer_ != this) return -1;
    const auto wanted = size_t(std::min<uint64_t>(uint64_t(size), left_));
    if (wanted == 0) return 0;
    std::string& early = connection_.body_;
    int count;
    if (!early.empty()) {
        count = int(early.copy(buffer, wanted));
        early.erase(0, size_t(count));
    } else {
        count = connection_.Receive(buffer, wanted);
    }
    if (count > 0) left_ -= uint64_t(count);
    return count;
}

int HttpFile::Write(const char* buffer, int size) {
    if (get_ || size < 0 || connection_.transfer_ != this) return INT32_MIN;
    return connection_.SendCommand({buffer, size_t(size)}) ? size : INT32_MIN;
}

bool HttpFile::Close() {
    if (connection_.transfer_ == this) connection_.transfer_ = nullptr;
    connection_.Disconnect();
    return true;
}
