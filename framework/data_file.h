#pragma once

#include "framework/xml_document.h"
#include "framework/xstring.h"

#include <atomic>
#include <cstdint>
#include <vector>

/** The bytes of a file. Starts with one reference, which belongs to the receiver; any thread may
 *  create and release it. No NUL follows the data. */
class ByteArray {
public:
    /** Takes over `data`, which comes from malloc; null allocates a buffer. */
    static ByteArray* create(uint8_t* data, size_t length);

    uint8_t* data() const { return data_; }
    size_t length() const { return length_; }
    std::string_view view() const { return {reinterpret_cast<const char*>(data_), length_}; }
    /** Passes the buffer to the caller, who frees it. */
    uint8_t* detach();
    void retain() { ++references_; }
    void release();

private:
    ByteArray(uint8_t* data, size_t length) : data_(data), length_(length) {}
    ~ByteArray();

    std::atomic<int> references_{1};
    uint8_t* data_;
    size_t length_;
};

/** Releases a ByteArray at the end of a scope. */
class FileBytes {
public:
    explicit FileBytes(ByteArray* bytes) : bytes_(bytes) {}
    FileBytes(const FileBytes&) = delete;
    FileBytes& operator=(const FileBytes&) = delete;
    ~FileBytes() {
        if (bytes_) bytes_->release();
    }
    explicit operator bool() const { return bytes_ != nullptr; }
    ByteArray* operator->() const { return bytes_; }

private:
    ByteArray* bytes_;
};

namespace Hollowmere {

/** Finds data files; the engine's file utilities set it. Any thread may call it. */
extern ByteArray* (*g_pfnFileLookup)(const char* path, const char* mode, bool useCache);

/** Null when the file is not found. */
ByteArray* getFileData(const char* path, const char* mode, bool useCache);
bool hasDataFile(const char* path);
int LoadXmlFromFile(pyx_singlebyte::XmlParse& document, const char* path, bool log, bool useCache);
int SaveXmlToFile(const pyx_singlebyte::XmlParse& document, const char* path);

using CSVRows = std::vector<std::vector<pyx_singlebyte::XString>>;
void LoadCSVFromString(CSVRows& rows, const char* text, int length);
int LoadCSVFromFile(CSVRows& rows, const char* path);
int TransposeTwoDimensional(const CSVRows& input, CSVRows& output);

/** The row at `index` or the last one; null on an empty table. */
template <class Rows>
auto RowOrLast(Rows& rows, int index) -> decltype(&rows[0]) {
    if (rows.empty()) return nullptr;
    const int last = int(rows.size()) - 1;
    return &rows[index < 0 ? 0 : index > last ? last : index];
}

} // namespace Hollowmere
