#pragma once

#include "framework/data_file.h"

#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>

namespace PYX {

/** The files of a zip archive, found by their exact names.
 *
 * The directory is read once, when the archive is opened; a read then goes straight to its entry.
 * Any number of threads may read at the same time: each borrows an open handle of its own. */
class ZipFiles {
public:
    /** Null when there is no readable archive. Of a damaged directory, the whole part counts. */
    static std::shared_ptr<const ZipFiles> open(const char* path);
    ~ZipFiles();

    bool contains(const char* name) const { return positions_.find(name) != positions_.end(); }
    size_t count() const { return positions_.size(); }
    /** With a reference for the caller. Null when the entry is missing or damaged. */
    ByteArray* read(const char* name) const;

private:
    struct Position {
        uint64_t directoryOffset;
        uint64_t fileNumber;
    };

    explicit ZipFiles(const char* path) : path_(path) {}
    static ByteArray* readAt(void* handle, Position place, const char* name);
    void* borrow() const;
    void giveBack(void* handle) const;
    void index(void* handle);

    std::string path_;
    std::unordered_map<std::string, Position> positions_;
    mutable std::mutex mutex_;
    mutable std::vector<void*> idle_; // open handles
};

} // namespace PYX
