#pragma once

#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** Formats a number of bytes for the player: "820K", "1.2M". */
inline pyx_singlebyte::XString SizeText(int64_t bytes) {
    constexpr int kilobyte = 1024, megabyte = 1024 * kilobyte;
    pyx_singlebyte::XString text;
    if (bytes < megabyte)
        text.Format("%dK", int((bytes + kilobyte - 1) / kilobyte));
    else
        text.Format("%.1fM", double(bytes) / megabyte);
    return text;
}

} // namespace Hollowmere
