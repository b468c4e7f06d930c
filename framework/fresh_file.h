#pragma once

#include "framework/xstring.h"

namespace PYX {

/** A file that replaces an old one only when it is complete: it is written beside it and renamed by
 *  `Keep`, else deleted. Only one at a time may be written for a path. */
class FreshFile {
public:
    explicit FreshFile(const char* path);
    FreshFile(const FreshFile&) = delete;
    FreshFile& operator=(const FreshFile&) = delete;
    ~FreshFile();

    bool IsOpen() const { return descriptor_ >= 0; }
    bool Write(std::string_view bytes);
    /** Call it once, after all data has been written. */
    bool Keep();
    /** Like `Keep`, but a power cut may still lose the content. For many files, after which the
     *  caller syncs once. */
    bool KeepUnsynced();

private:
    pyx_singlebyte::XString path_;
    pyx_singlebyte::XString freshPath_;
    int descriptor_;
};

} // namespace PYX
