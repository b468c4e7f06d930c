#pragma once

#include <minizip/zip.h>
#include <string>
#include <string_view>

/** Writes a zip archive, file by file. It has no timestamps, so the output is reproducible. */
class ZipWriter {
public:
    explicit ZipWriter(const std::string& path)
        : zip_(zipOpen64(path.c_str(), APPEND_STATUS_CREATE)) {}
    ZipWriter(const ZipWriter&) = delete;
    ZipWriter& operator=(const ZipWriter&) = delete;
    ~ZipWriter() {
        if (zip_) zipClose(zip_, nullptr);
    }

    /** Files that are compressed already, such as pictures, are better stored as they are. */
    void add(const std::string& name, std::string_view bytes, bool compressed = true) {
        good_ =
            good_ && zip_ &&
            zipOpenNewFileInZip64(zip_, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr,
                                  compressed ? Z_DEFLATED : 0, Z_BEST_COMPRESSION, 0) == ZIP_OK &&
            zipWriteInFileInZip(zip_, bytes.data(), unsigned(bytes.size())) == ZIP_OK &&
            zipCloseFileInZip(zip_) == ZIP_OK;
    }
    /** Whether the whole archive was written. Called once. */
    bool finish() {
        if (!zip_) return false;
        const bool closed = zipClose(zip_, nullptr) == ZIP_OK;
        zip_ = nullptr;
        return closed && good_;
    }

private:
    zipFile zip_;
    bool good_ = true;
};
