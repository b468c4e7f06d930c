#pragma once

#include "framework/data_file.h"

#include <memory>
#include <string>
#include <unordered_map>

namespace PYX {

/** The files of a zip archive, found by their exact names.
 *
 *  The directory is read once, when the archive is opened; a read then goes straight to its data.
 *  Nothing changes afterwards, so any number of threads may read at the same time. */
class ZipFiles {
public:
    /** Null when there is no readable archive. Entries before damage in the directory are kept. */
    static std::shared_ptr<const ZipFiles> open(const char* path);
    ZipFiles(const ZipFiles&) = delete;
    ZipFiles& operator=(const ZipFiles&) = delete;
    ~ZipFiles();

    bool contains(const char* name) const { return entries_.find(name) != entries_.end(); }
    /** The caller owns one reference. Null when the entry is missing or damaged. */
    ByteArray* read(const char* name) const;

private:
    struct Entry {
        uint64_t offset; // position of the packed data
        uint32_t packedSize;
        uint32_t size;
        uint32_t checksum;
        bool deflated;
    };

    ZipFiles(const char* path, int file) : path_(path), file_(file) {}
    void index(void* archive);
    bool unpack(const Entry& entry, uint8_t* data) const;
    bool readAt(uint64_t offset, uint8_t* data, size_t size) const;

    std::string path_;
    int file_;
    std::unordered_map<std::string, Entry> entries_;
};

} // namespace PYX
