#include "framework/ftp_connection.h"

#include "framework/fresh_file.h"
#include "framework/path.h"
#include "framework/tcp_socket.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cstdio>
#include <cstdlib>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

using pyx_singlebyte::XString;

namespace {

constexpr int kCommandPatience = 60000; // milliseconds
constexpr int kDataPatience = 5000;
constexpr size_t kLongestReply = 65536;

bool Wait(int socket, short events, int milliseconds) {
    pollfd waiting{socket, events, 0};
    return poll(&waiting, 1, milliseconds) > 0;
}

/** Returns the number of bytes sent, which is smaller after an error. */
size_t SendAll(int socket, std::string_view bytes, int patience) {
    size_t sent = 0;
    while (sent < bytes.size() && Wait(socket, POLLOUT, patience)) {
        const ssize_t count = send(socket, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (count < 0) break;
        sent += size_t(count);
    }
    return sent;
}

ssize_t ReceiveSome(int socket, char* buffer, size_t size, int patience) {
    return Wait(socket, POLLIN, patience) ? recv(socket, buffer, size, 0) : -1;
}

bool Fill(char* buffer, int size, const XString& text) {
    if (size <= text.GetLength()) return false;
    memcpy(buffer, text.c_str(), size_t(text.GetLength()) + 1);
    return true;
}

bool IsCompleted(int code) {
    return code == 226 || code == 250;
}

} // namespace

FtpFile::FtpFile(FtpConnection& connection, int socket, bool read)
    : connection_(connection), socket_(socket), read_(read) {
    connection_.transferring_ = true;
}

int FtpFile::Read(char* buffer, int size) {
    if (!read_ || socket_ < 0) return -1;
    const ssize_t count = ReceiveSome(socket_, buffer, size_t(size), kDataPatience);
    if (count < 0) connection_.ReportSocketError();
    return int(count);
}

int FtpFile::Write(const char* buffer, int size) {
    if (read_ || socket_ < 0) return -1;
    const auto sent = int(SendAll(socket_, {buffer, size_t(size)}, kDataPatience));
    if (sent == size) return sent;
    connection_.ReportSocketError();
    return int(0x80000000u + unsigned(sent));
}

void FtpFile::CloseSocket() {
    shutdown(socket_, SHUT_RDWR);
    close(socket_);
    socket_ = -1;
    connection_.transferring_ = false;
}

bool FtpFile::Close() {
    if (socket_ < 0) return true;
    CloseSocket();
    return IsCompleted(connection_.ReceiveCode());
}

bool FtpFile::Abort() {
    if (socket_ < 0) return true;
    const bool sent = connection_.SendCommand("ABOR");
    // Some servers read further commands only after the data connection is closed.
    CloseSocket();
    if (!sent || !connection_.ReceiveCode()) return false; // the reply that confirms the transfer
    const int code = connection_.ReceiveCode();
    return IsCompleted(code) || code == 225;
}

FtpConnection::FtpConnection(const char* host, int port, const char* user, const char* password)
    : host_(host), user_(user), port_(port) {
    socket_ = ConnectTo(host, port);
    if (socket_ >= 0 && LogIn(password)) return;
    if (socket_ >= 0) close(socket_);
    throw 1u;
}

FtpConnection::~FtpConnection() {
    SendCommand("QUIT ");
    shutdown(socket_, SHUT_RDWR);
    close(socket_);
}

bool FtpConnection::LogIn(const char* password) {
    AddMsg(STATUS, "Socket connected. Waiting for welcome message...\n");
    if (ReceiveCode() != 220) return false;
    AddMsg(STATUS, "Connected. Authenticating...\n");
    int code = Ask("USER", user_.IsEmpty() ? "anonymous" : user_.c_str());
    if (code == 331) code = Ask("PASS", password ? password : "");
    if (code != 230) return false;
    AddMsg(STATUS, "Login successful.\n");
    if (Ask("PWD", "") != 257) return false;
    AddMsg(STATUS, "Home directory: \n");
    code = Ask("REST", "0");
    supportsRestart_ = code == 350;
    return code != 0;
}

void FtpConnection::AddMsg(MSGTYPE type, const char* text) {
    constexpr const char* kPrefixes[] = {"Status : ", "Command : ", "Result : ", ""};
    fprintf(stderr, "%s%s", kPrefixes[type], text);
}

int FtpConnection::ConnectTo(const char* host, int port) {
    const auto log = [this](const XString& text) { AddMsg(STATUS, text); };
    log(XString("Resolving host name \n") + host);
    sockaddr_in address;
    if (!PYX::LookUpHost(host, uint16_t(port), address)) {
        log(XString("Can not resolving host name ") + host + "\n");
        return -1;
    }
    char numbers[INET_ADDRSTRLEN];
    inet_ntop(AF_INET, &address.sin_addr, numbers, sizeof numbers);
    XString text;
    text.Format("Host name %s resolved: ip = %s\n", host, numbers);
    log(text);
    text.Format("Connecting to FTP server... %s:%d (ip = %s)\n", host, port, numbers);
    log(text);
    const int connected = PYX::ConnectSocket(
        address, [](int socket) { return Wait(socket, POLLOUT, kCommandPatience); });
    if (connected < 0) ReportSocketError();
    return connected;
}

bool FtpConnection::SendCommand(const char* text) {
    std::string_view command(text);
    if (command.ends_with("\r\n")) command.remove_suffix(2);
    // A line end in a path would inject another command.
    if (socket_ < 0 || command.find_first_of("\r\n") != command.npos) return false;
    const XString line = XString(command) + "\r\n";
    AddMsg(COMMAND, strncmp(text, "PASS ", 5) == 0 ? "PASS \r\n" : line.c_str());
    if (SendAll(socket_, line.view(), kCommandPatience) == line.view().size()) return true;
    ReportSocketError();
    return false;
}

bool FtpConnection::ReceiveResult(XString& reply) {
    // The last line of a reply has a blank after its code, the lines before it another character.
    for (size_t line = 0;;) {
        const size_t end = received_.find('\n', line);
        if (end != received_.npos) {
            const bool last = end - line > 3 && isdigit(received_[line]) &&
                              (received_[line + 3] == ' ' || received_[line + 3] == '\r');
            line = end + 1;
            if (!last) continue;
            reply = XString(received_.data(), int(line));
            received_.erase(0, line);
            AddMsg(RESULT, reply);
            return true;
        }
        char buffer[1024];
        const ssize_t count = socket_ < 0 || received_.size() > kLongestReply
                                  ? -1
                                  : ReceiveSome(socket_, buffer, sizeof buffer, kCommandPatience);
        if (count <= 0) {
            ReportSocketError();
            return false;
        }
        received_.append(buffer, size_t(count));
    }
}

int FtpConnection::ReceiveCode(XString* reply) {
    XString text;
    if (!ReceiveResult(text)) return 0;
    if (reply) *reply = text;
    return atoi(text);
}

int FtpConnection::Ask(const char* verb, const char* argument, XString* reply) {
    const XString text = argument ? XString(verb) + " " + argument : XString(verb);
    return SendCommand(text) ? ReceiveCode(reply) : 0;
}

bool FtpConnection::Noop() {
    return Ask("NOOP") != 0;
}

int64_t FtpConnection::GetFileSize(const char* path) {
    XString reply;
    return Ask("SIZE", path, &reply) == 213 ? atoll(reply.c_str() + 4) : -1;
}

bool FtpConnection::Remove(const char* path) {
    return Ask("DELE", path) == 250;
}

bool FtpConnection::Rename(const char* oldPath, const char* newPath) {
    return Ask("RNFR", oldPath) == 350 && Ask("RNTO", newPath) == 250;
}

bool FtpConnection::CreateDirectory(const char* path) {
    return Ask("MKD", path) == 257;
}

bool FtpConnection::RemoveDirectory(const char* path) {
    return Ask("RMD", path) == 250;
}

bool FtpConnection::GetCurrentDirectory(XString& path) {
    XString reply;
    if (Ask("PWD", "", &reply) != 257) return false;
    const int begin = reply.Find('"') + 1;
    const int end = reply.Find('"', begin);
    if (!begin || end < 0) return false;
    path = reply.Mid(begin, end - begin);
    return true;
}

bool FtpConnection::GetCurrentDirectory(char* buffer, int size) {
    XString path;
    return GetCurrentDirectory(path) && Fill(buffer, size, path);
}

bool FtpConnection::GetCurrentDirectoryAsURL(XString& url) {
    XString path;
    if (!GetCurrentDirectory(path)) return false;
    const XString user = user_.IsEmpty() ? XString() : user_ + "@";
    url.Format("ftp://%s%s:%d%s", user.c_str(), host_.c_str(), port_, path.c_str());
    return true;
}

bool FtpConnection::GetCurrentDirectoryAsURL(char* buffer, int size) {
    XString url;
    return GetCurrentDirectoryAsURL(url) && Fill(buffer, size, url);
}

bool FtpConnection::SetCurrentDirectoryX(const char* path) {
    if (Ask("CWD", path) != 250) return false;
    XString text;
    text.Format("PWD skipped. Current folder: '%s'\r\n", path);
    AddMsg(STATUS, text);
    return true;
}

int FtpConnection::OpenPassive() {
    XString reply;
    if (Ask("PASV", nullptr, &reply) != 227) return -1;
    int n[6];
    const int numbers = reply.Find('(');
    if (numbers < 0 || sscanf(reply.c_str() + numbers, "(%d,%d,%d,%d,%d,%d", &n[0], &n[1], &n[2],
                              &n[3], &n[4], &n[5]) != 6)
        return -1;
    XString host;
    host.Format("%d.%d.%d.%d", n[0], n[1], n[2], n[3]);
    const int port = n[4] * 256 + n[5];
    XString text;
    text.Format("Connecting FTP data socket... %s:%d...\n", host.c_str(), port);
    AddMsg(STATUS, text);
    sockaddr_in address;
    if (!PYX::LookUpHost(host, uint16_t(port), address)) return -1;
    const int connected = PYX::ConnectSocket(
        address, [](int socket) { return Wait(socket, POLLOUT, kDataPatience); });
    if (connected < 0) ReportSocketError();
    return connected;
}

std::unique_ptr<FtpFile> FtpConnection::Transfer(const char* command, int64_t offset, bool read) {
    if (transferring_ || (offset > 0 && !supportsRestart_)) return nullptr;
    const int data = OpenPassive();
    if (data < 0) return nullptr;
    const XString start(std::to_string(offset).c_str());
    if (offset <= 0 || Ask("REST", start) == 350) {
        const int code = Ask(command);
        if (code == 150 || code == 125) return std::make_unique<FtpFile>(*this, data, read);
    }
    close(data);
    return nullptr;
}

std::unique_ptr<FtpFile> FtpConnection::OpenFile(const char* path, int64_t offset, bool read,
                                                 int type) {
    if (transferring_) return nullptr;
    if (type == kBinary || type == kAscii) Ask("TYPE", type == kBinary ? "I" : "A");
    return Transfer(XString(read ? "RETR " : "STOR ") + path, offset, read);
}

std::unique_ptr<FtpFile> FtpConnection::Command(const char* text, uint32_t dataMode) {
    if (dataMode == kReadData || dataMode == kWriteData)
        return Transfer(text, 0, dataMode == kReadData);
    SendCommand(text);
    return nullptr;
}

bool FtpConnection::GetFile(const char* remotePath, const char* localPath, int type) {
    PYX::FreshFile local(localPath);
    const auto remote = local.IsOpen() ? OpenFile(remotePath, 0, true, type) : nullptr;
    if (!remote) return false;
    char block[16384];
    int count;
    bool good = true;
    while (good && (count = remote->Read(block, sizeof block)) != 0)
        good = count > 0 && local.Write({block, size_t(count)});
    return remote->Close() && good && local.Keep();
}

bool FtpConnection::PutFile(const char* localPath, const char* remotePath, int type) {
    const std::unique_ptr<FILE, int (*)(FILE*)> local(
        PYX::IsRegularFile(localPath) ? fopen(localPath, "rb") : nullptr, fclose);
    const auto remote = local ? OpenFile(remotePath, 0, false, type) : nullptr;
    if (!remote) return false;
    char block[16384];
    bool good = true;
    while (const size_t count = good ? fread(block, 1, sizeof block, local.get()) : 0)
        good = remote->Write(block, int(count)) == int(count);
    return remote->Close() && good && !ferror(local.get());
}
