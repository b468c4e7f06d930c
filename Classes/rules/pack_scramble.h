#pragma once

#include "Classes/netpkt/scramble_tables.h"

#include <algorithm>
#include <string_view>

namespace Hollowmere {

/** Scrambles a file in a numbered pack, and restores it: text files completely, others in their
 *  first 256 bytes. If a name contains several of the endings, only the first one is used. */
inline void ScramblePackFile(std::string_view name, uint8_t* data, size_t length) {
    bool isText = false;
    for (const std::string_view ending : {".xml", ".csv", ".tpxml"}) {
        const size_t found = name.find(ending);
        if (found == name.npos) continue;
        isText = found + ending.size() == name.size();
        break;
    }
    if (!isText) length = std::min(length, kPackScramble.size());
    for (size_t i = 0; i < length; ++i) data[i] ^= kPackScramble[i % kPackScramble.size()];
}

} // namespace Hollowmere
