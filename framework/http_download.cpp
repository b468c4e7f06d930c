#include "framework/http_connect.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <limits>

using pyx_singlebyte::XString;

/** One run of GetFile: its requests, the answers, and the local file that grows. */
class HttpDownload {
public:
    HttpDownload(HttpConnect& connection, const char* localPath, int64_t offset,
                 const HttpConnect::Progress& progress)
        : connection_(connection), localPath_(localPath), offset_(offset), progress_(progress) {}

    bool Run(const XString& path) {
        path_ = path;
        if (!FindAnswer()) return complete_;
        while (true) {
            if (status_ == 200 && offset_ > 0) {
                // The server sends the whole file although a part was requested.
                Restart();
                KnowTotal();
            }
            const int64_t before = furthest_;
            if (status_ == 205)
                Restart();
            else if (!ReceiveBody())
                return false;
            else if (offset_ == total_)
                return Finish();
            rounds_ = furthest_ > before ? 0 : rounds_ + 1;
            if (rounds_ == kMostIdleRounds || !Ask() || !KnowTotal())
                return Fail(HttpConnect::kNotContinued);
            if (!Succeeded()) return false;
        }
    }

private:
    static constexpr int kMostRequests = 4;
    static constexpr int kMostIdleRounds = 5;

    /** Sends requests until an answer has a body for the file. False ends the download. */
    bool FindAnswer() {
        int64_t held = 0; // size of the local file before a restart
        for (int request = 0; request < kMostRequests; ++request) {
            // Checked here, too, because a Close before the start of this transfer is not
            // remembered.
            if (Tell(HttpConnect::kRequests, 0)) return false;
            if (!Ask()) return Fail(HttpConnect::kNoAnswer);
            if (LiesElsewhere()) {
                if (!Redirect()) return Fail(HttpConnect::kNoLocation);
            } else if (status_ == 416 || status_ == 205) {
                unsigned whole = 0;
                connection_.QueryInfo(HttpConnect::kContentRange, whole);
                if (status_ == 416 && whole == offset_) return complete_ = true, false;
                held = offset_;
                Restart();
            } else {
                if (!KnowTotal()) return Fail(HttpConnect::kNoAnswer);
                if (offset_ > 0 || total_ != held) return Succeeded();
                complete_ = Succeeded();
                Tell(total_, total_);
                return false;
            }
        }
        return Fail(HttpConnect::kNoAnswer);
    }

    bool Ask() {
        transfer_.reset();
        transfer_ = connection_.Request(path_, offset_, true, 0);
        if (!transfer_ || !connection_.QueryInfo(HttpConnect::kStatusCode, status_)) return false;
        // A part that starts at another offset can't be appended to the local file.
        unsigned start;
        if (status_ == 206 && connection_.QueryInfo(HttpConnect::kContentRange, start) &&
            int64_t(start) != offset_)
            status_ = 205;
        return true;
    }

    bool LiesElsewhere() const {
        return (status_ >= 301 && status_ <= 303) || status_ == 307 || status_ == 308;
    }

    bool Redirect() {
        Notify(HttpConnect::kRedirected);
        XString location;
        if (!connection_.QueryInfo(HttpConnect::kLocation, location)) return false;
        if (strncasecmp(location, "http", 4) == 0) {
            ParseHttpUrl(location, connection_.url_);
            path_ = connection_.url_.RequestPath();
        } else {
            path_ = location;
        }
        return true;
    }

    void Restart() {
        offset_ = 0;
        Notify(HttpConnect::kRestarts);
    }

    bool KnowTotal() {
        unsigned length;
        if (!connection_.QueryInfo(HttpConnect::kContentLength, length)) return false;
        total_ = offset_ + length;
        return true;
    }
    bool Succeeded() const { return status_ >= 200 && status_ < 300; }

    /** Receives the whole body; false when the download has failed or was stopped. */
    bool ReceiveBody() {
        const std::unique_ptr<FILE, int (*)(FILE*)> file(OpenLocalFile(), fclose);
        if (!file) return Fail(HttpConnect::kFileNotOpened);
        char block[16384];
        while (true) {
            if (Report()) return false;
            const int count = transfer_->Read(block, sizeof block);
            if (count < 0) return Fail(HttpConnect::kNotReceived);
            if (count == 0) return fflush(file.get()) == 0 || Fail(HttpConnect::kFileNotWritten);
            if (fwrite(block, 1, size_t(count), file.get()) != size_t(count))
                return Fail(HttpConnect::kFileNotWritten);
            offset_ += count;
            furthest_ = std::max(furthest_, offset_);
        }
    }

    FILE* OpenLocalFile() const {
        if (offset_ == 0) return fopen(localPath_, "wb");
        // Bytes after the offset are useless, and a gap before it would never be filled.
        std::error_code error;
        const auto size = std::filesystem::file_size(localPath_, error);
        if (error || size < uintmax_t(offset_)) return nullptr;
        std::filesystem::resize_file(localPath_, uintmax_t(offset_), error);
        return error ? nullptr : fopen(localPath_, "ab");
    }

    bool Finish() {
        if (status_ == 206)
            Report();
        else
            Notify(HttpConnect::kCompleted);
        return true;
    }

    bool Tell(int64_t first, int64_t second) const {
        constexpr int64_t kMost = std::numeric_limits<int>::max();
        return progress_ && progress_(int(std::min(first, kMost)), int(std::min(second, kMost)));
    }
    void Notify(HttpConnect::Notice notice) const { Tell(notice, 0); }
    bool Fail(HttpConnect::Failure failure) const { return Tell(0, failure), false; }
    /** Returns true to stop the download. */
    bool Report() const { return Tell(offset_, total_); }

    HttpConnect& connection_;
    const char* localPath_;
    XString path_;
    int64_t offset_;       // bytes that the local file holds
    int64_t furthest_ = 0; // the largest offset so far
    int64_t total_ = 0;    // size of the whole file
    int rounds_ = 0;       // successive answers that brought no new data
    unsigned status_ = 0;
    bool complete_ = false; // true when the local file was complete without a transfer
    const HttpConnect::Progress& progress_;
    std::unique_ptr<HttpFile> transfer_;
};

bool HttpConnect::GetFile(const char* url, const char* localPath, int offset,
                          const Progress& progress) {
    wakeup_.Clear();
    transfer_ = nullptr;
    ParseHttpUrl(url, url_);
    const bool complete = HttpDownload(*this, localPath, offset, progress).Run(url_.RequestPath());
    Disconnect();
    return complete;
}
