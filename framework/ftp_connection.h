#pragma once

#include "framework/internet_file.h"
#include "framework/xstring.h"

#include <memory>
#include <string>

class FtpConnection;

/** One file transfer. The connection must outlive it. */
class FtpFile final : public InternetFile {
public:
    FtpFile(FtpConnection& connection, int socket, bool read);
    ~FtpFile() override { Close(); }

    int Read(char* buffer, int size) override;
    int Write(const char* buffer, int size) override;
    /** Ends the transfer early. */
    bool Abort() override;
    /** False when the server did not confirm the whole transfer. */
    bool Close() override;

private:
    void CloseSocket();

    FtpConnection& connection_;
    int socket_;
    const bool read_;
};

/** A session with an FTP server: commands, and one transfer at a time over passive connections.
 *  Everything blocks; one thread uses it. Texts that contain a line break are refused. */
class FtpConnection {
public:
    using XString = pyx_singlebyte::XString;
    enum MSGTYPE { STATUS, COMMAND, RESULT, CONTINUATION };
    enum TransferType { kAscii = 1, kBinary = 2 };
    static constexpr uint32_t kReadData = 0x80000000;
    static constexpr uint32_t kWriteData = 0x40000000;

    /** Connects and logs in; throws the unsigned value 1 when either fails. */
    FtpConnection(const char* host, int port, const char* user, const char* password);
    FtpConnection(const FtpConnection&) = delete;
    FtpConnection& operator=(const FtpConnection&) = delete;
    virtual ~FtpConnection();

    /** Reports the session for a log; passwords are left out. */
    virtual void AddMsg(MSGTYPE type, const char* text);
    /** Called after every failed socket operation. */
    virtual void ReportSocketError() {}

    /** Returns the socket, or -1. */
    int ConnectTo(const char* host, int port);
    /** Adds the line end if it is missing. */
    bool SendCommand(const char* text);
    /** Receives one whole reply, which may have several lines. */
    bool ReceiveResult(XString& reply);

    bool Noop();
    int64_t GetFileSize(const char* path);
    bool Remove(const char* path);
    bool Rename(const char* oldPath, const char* newPath);
    bool CreateDirectory(const char* path);
    bool RemoveDirectory(const char* path);
    bool GetCurrentDirectory(XString& path);
    bool GetCurrentDirectory(char* buffer, int size);
    bool GetCurrentDirectoryAsURL(XString& url);
    bool GetCurrentDirectoryAsURL(char* buffer, int size);
    bool SetCurrentDirectoryX(const char* path);

    /** Returns null when the server refuses, and while another transfer is open. */
    std::unique_ptr<FtpFile> OpenFile(const char* path, int64_t offset, bool read, int type);
    /** Sends a command; with kReadData or kWriteData it moves data, else the caller reads the
     *  reply. */
    std::unique_ptr<FtpFile> Command(const char* text, uint32_t dataMode);
    bool GetFile(const char* remotePath, const char* localPath, int type);
    bool PutFile(const char* localPath, const char* remotePath, int type);

    /** The meaning of a reply code, in Chinese. */
    static const char* GetCodeString(int code);

private:
    friend class FtpFile;

    /** Sends a command and returns the code of the reply; 0 when there is none. */
    int Ask(const char* verb, const char* argument = nullptr, XString* reply = nullptr);
    int ReceiveCode(XString* reply = nullptr);
    bool LogIn(const char* password);
    int OpenPassive();
    std::unique_ptr<FtpFile> Transfer(const char* command, int64_t offset, bool read);

    int socket_ = -1;
    std::string received_; // bytes received after the last reply
    XString host_, user_;
    int port_;
    bool supportsRestart_ = false;
    bool transferring_ = false;
};
