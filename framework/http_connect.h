#pragma once

#include "framework/delegate.h"
#include "framework/http_url.h"
#include "framework/internet_file.h"
#include "framework/wakeup.h"

#include <atomic>
#include <memory>
#include <string>

class HttpConnect;

/** A response body to read, or a request body to write. */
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

/** Downloads over plain HTTP. It blocks, so it belongs on a worker thread; any thread may end the
 *  download with Close. */
class HttpConnect {
public:
    using XString = pyx_singlebyte::XString;
    /** Called with (bytes so far, whole size) while data arrives; true ends the download. Notices
     *  have a negative first number; (0, reason) reports a failure. */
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

    /** Downloads into a local file, starting at a byte offset when the file holds the beginning
     *  already. Follows redirects and resumes after a broken connection. */
    bool GetFile(const char* url, const char* localPath, int offset, const Progress& progress = {});
    /** May be called on any thread: the running operation fails, and its own thread closes the
     *  socket. Returns -1 when there was no connection. */
    int Close();

    /** Returns the socket, or -1. */
    int ConnectTo(const char* host, int port);
    bool SendCommand(std::string_view text);
    /** Returns null when the request fails, and while another transfer is open. With a length, only
     *  that part is requested. */
    std::unique_ptr<HttpFile> OpenFile(const char* path, int64_t offset, bool get, int64_t length);
    /** Reads a value of the response head; false when it is missing. */
    bool QueryInfo(int id, unsigned& value) const;
    bool QueryInfo(int id, XString& value) const;

private:
    friend class HttpFile;
    friend class HttpDownload;

    void Disconnect();
    std::unique_ptr<HttpFile> Request(const char* path, int64_t offset, bool get, int64_t length);
    bool ReceiveHead();
    /** Like recv() on a blocking socket with a time limit. */
    int Receive(char* buffer, size_t size);

    HttpUrl url_;
    XString address_;              // the numeric address of the last connection
    std::atomic<int> socket_ = -1; // changed by the connection's own thread only
    PYX::Wakeup wakeup_;           // signalled when another thread closes the connection
    HttpFile* transfer_ = nullptr;
    std::string head_; // the head of the response
    std::string body_; // the part of the body that arrived together with the head
};
