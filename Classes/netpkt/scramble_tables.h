#pragma once

#include <array>
#include <cstdint>

// Tables shared by the client, the asset tools and the servers. They only hide the bytes from
// casual readers; this is no encryption.

namespace Hollowmere {

using ScrambleTable = std::array<uint8_t, 256>;

namespace scramble_details {

/** No entry is 0 and neighbours differ, also at the ends: a wrong index never goes unnoticed. */
constexpr ScrambleTable Generate(uint32_t seed) {
    ScrambleTable table{};
    for (int i = 0; i < 256; ++i) {
        do {
            seed = seed * 1664525u + 1013904223u;
            table[i] = uint8_t(seed >> 24);
        } while (table[i] == 0 || (i > 0 && table[i] == table[i - 1]) ||
                 (i == 255 && table[i] == table[0]));
    }
    return table;
}

} // namespace scramble_details

/** By the number of the packet on its connection: the byte that scrambles the whole body. */
inline constexpr ScrambleTable kPacketScramble = scramble_details::Generate(0x51A7E11);
/** Indexed by the position of a byte in an entry of a resource pack. */
inline constexpr ScrambleTable kPackScramble = scramble_details::Generate(0x0DDBA11);

} // namespace Hollowmere
