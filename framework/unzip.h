#pragma once

#include "framework/xstring.h"

#include <functional>

namespace PYX {

enum class Unzipped {
    Done,
    Stopped,    // by the caller's progress function
    Unreadable, // no archive, or one without entries
    Damaged,    // an entry can't be read whole, fails its checksum or would leave the folder
    NotCreated,
    NotWritten,
};

struct UnzipProgress {
    int entry;      // from 0
    int entries;    // in the archive
    uint64_t bytes; // of this entry, so far
};

struct UnzipOptions {
    /** An entry's path below the folder; an empty text skips the entry. Unset: the entry's name. */
    std::function<pyx_singlebyte::XString(const char* name)> place;
    /** Called before each entry and after each block; true stops. */
    std::function<bool(const UnzipProgress&)> progress;
    /** Called after each file with its place and its full path. */
    std::function<void(const char* place, const char* path)> written;
};

/** Unpacks an archive from outside. Each file is written beside the old one and renamed once it is
 *  complete and checked; what was unpacked before a failure stays. Nothing is written through a
 *  symbolic link below the folder. */
Unzipped Unzip(const char* archive, const char* folder, const UnzipOptions& options = {});

/** Unpacked sounds are kept under names whose last character is '_'; other names are unchanged. */
pyx_singlebyte::XString UnpackedName(const char* name);

} // namespace PYX
