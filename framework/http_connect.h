#pragma once

#include "framework/delegate.h"
#include "framework/http_url.h"
#include "framework/internet_file.h"
#include "framework/wakeup.h"

#include <atomic>
#include <memory>
#include <string>

class HttpConnect;

/** One response body to read, or one request body to write. */
class HttpFile final : public InternetFile {
public:
    HttpFile(HttpConnect& connection, bool get);
    ~HttpFile() override;

    int Read(char* buffer, int size) override;
    int Write(const char* buffer, int size) override;
    bool Abort() override { return Close(); }
    bool Close() override;

private:
    HttpConnect& connection_;
    const bool get_;
    uint64_t left_; // bytes of the body that are still to come
};

/** Downloads over plain HTTP. It blocks, so it belongs to a worker thread; any thread may end the
 *  download with Close. */
class HttpConnect {
public:
    using XString = pyx_singlebyte::XString;
    /** Told (bytes so far, whole size) while data comes; true ends the download. Notices have a
     *  negative first number, the reason of a failure stands in the second one. */
    using Progress = PYX::Delegate<bool(int, int)>;
    enum Notice { kRequests = -1, kRedirected = -2, kRestarts = -3, kCompleted = -99 };
    enum Failure {
        kNoAnswer = -1,
        kNoLocation = -2,
        kFileNotOpened = -3,
        kFileNotWritten = -4,
        kNotContinued = -5,
        kNotReceived = -6,
    };
    enum Info {
        kMimeVersion = 0,
        kContentType = 1,
        kContentLength = 5,
        kDate = 9,
        kExpires = 10,
        kLastModified = 11,
        kVersion = 18,
        kStatusCode = 19,
        kStatusText = 20,
        kConnection = 23,
        kLocation = 33,
        kServer = 37,
        kAcceptRanges = 42,
        kSetCookie = 43,
        kContentRange = 53,
    };

    HttpConnect() = default;
    HttpConnect(const XString& host, int port, const XString& user, const XString& password);
    HttpConnect(const HttpConnect&) = delete;
    HttpConnect& operator=(const HttpConnect&) = delete;
    virtual ~HttpConnect() { Disconnect(); }

    /** Downloads into a local file, from a byte on when it holds the beginning already. Follows
     *  redirects and goes on after a connection that broke. */
    bool GetFile(const char* url, const char* localPath, int offset, const Progress& progress = {});
    /** Any thread: what goes on fails, and the socket is given up by its own thread. -1 when there
     *  was no connection. */
    int Close();

    /** The socket, or -1. */
    int ConnectTo(const char* host, int port);
    bool SendCommand(std::string_view text);
    /** Null when the request fails, and while another transfer is open. With a length only that
     *  part is asked for. */
    std::unique_ptr<HttpFile> OpenFile(const char* path, int64_t offset, bool get, int64_t length);
    /** What the response head says; false when it does not. */
    bool QueryInfo(int id, unsigned& value) const;
    bool QueryInfo(int id, XString& value) const;

private:
    friend class HttpFile;
    friend class HttpDownload;

    void Disconnect();
    std::unique_ptr<HttpFile> Request(const char* path, int64_t offset, bool get, int64_t length);
    bool ReceiveHead();
    /** As recv() on a blocking socket with a time limit. */
    int Receive(char* buffer, size_t size);

    HttpUrl url_;
    XString address_;              // of the last connection, in numbers
    std::atomic<int> socket_ = -1; // changed by the connection's own thread only
    PYX::Wakeup wakeup_;           // signalled: closed by another thread
    HttpFile* transfer_ = nullptr;
    std::string head_; // of the response
    std::string body_; // what came together with the head
};
