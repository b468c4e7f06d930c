#pragma once

#include "framework/xstring.h"

namespace PYX {

/** A file that takes the place of an old one only when it is complete: it is written beside it and
 *  renamed by `Keep`. Without that it vanishes. Two must not be written for one path at a time. */
class FreshFile {
public:
    explicit FreshFile(const char* path);
    FreshFile(const FreshFile&) = delete;
    FreshFile& operator=(const FreshFile&) = delete;
    ~FreshFile();

    bool IsOpen() const { return descriptor_ >= 0; }
    bool Write(std::string_view bytes);
    /** Called once, when all has been written. */
    bool Keep();
    /** The same, but a power cut may still take the content. For one of many files, after which
     *  the caller syncs once. */
    bool KeepUnsynced();

private:
    pyx_singlebyte::XString path_;
    pyx_singlebyte::XString freshPath_;
    int descriptor_;
};

} // namespace PYX
