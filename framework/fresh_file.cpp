#include "framework/fresh_file.h"

#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

namespace PYX {

FreshFile::FreshFile(const char* path) : path_(path), freshPath_(path_ + ".new") {
    // A file at that path is left from an interrupted run, or is a link to another place.
    unlink(freshPath_);
    descriptor_ = open(freshPath_, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644);
}

FreshFile::~FreshFile() {
    if (!IsOpen()) return;
    close(descriptor_);
    unlink(freshPath_);
}

bool FreshFile::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(descriptor_, bytes.data(), bytes.size());
        if (written <= 0) return false;
        bytes.remove_prefix(size_t(written));
    }
    return true;
}

bool FreshFile::Keep() {
    // Without fsync, a power cut may leave an empty file under the new name.
    return fsync(descriptor_) == 0 && KeepUnsynced();
}

bool FreshFile::KeepUnsynced() {
    const bool closed = close(descriptor_) == 0;
    descriptor_ = -1;
    if (closed && rename(freshPath_, path_) == 0) return true;
    unlink(freshPath_);
    return false;
}

} // namespace PYX
