#include "framework/fresh_file.h"

#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

namespace PYX {

FreshFile::FreshFile(const char* path) : path_(path), freshPath_(path_ + ".new") {
    // What lies there is left from a run that was ended, or a link to somewhere else.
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
    // Else a power cut may leave the new name with nothing in it.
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
