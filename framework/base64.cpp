/*
 * Converts bytes to Base64 and back, leaving each result in a buffer of the coder that the next
 * call in the same direction overwrites. Encoding packs three bytes into a 24-bit group and cuts
 * it into four characters; decoding fills such a group through a table built at compile time. Both
 * size their buffer before the loop, because Append checks no capacity.
 */
#include "framework/base64.h"

#include <array>
#include <cstring>

namespace {

constexpr char kAlphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr uint8_t kPad = 0xFF;
constexpr uint8_t kForeign = 0xFE;

// The table ignores the top bit, so texts whose top bits were changed in transport still decode.
constexpr auto kSextets = [] {
    std::array<uint8_t, 256> table{};
    table.fill(kForeign);
    for (uint8_t i = 0; i < 64; ++i)
        table[uint8_t(kAlphabet[i])] = table[uint8_t(kAlphabet[i] | 0x80)] = i;
    table['='] = table['=' | 0x80] = kPad;
    return table;
}();

bool IsBadMimeChar(char character) {
    return character == ' ' || (character >= 7 && character <= 13);
}

} // namespace

void VBase64Coder::Buffer::Alloc(uint32_t count) {
    // After a detach the capacity is stale, so the pointer is tested too. The `>=` keeps room for
    // the NUL: 4096 bytes take a buffer of 8192.
    if (!bytes || count >= capacity) {
        capacity = (count / 4096 + 1) * 4096;
        bytes = std::make_unique<char[]>(capacity);
    } else {
        memset(bytes.get(), 0, capacity);
    }
    length = 0;
}

void VBase64Coder::Encode(const void* bytes, uint32_t count) {
    const auto* source = static_cast<const uint8_t*>(bytes);
    encoded_.Alloc((count + 2) / 3 * 4);
    for (uint32_t i = 0; i < count; i += 3) {
        const uint32_t left = count - i;
        const uint32_t group = uint32_t(source[i]) << 16 |
                               (left > 1 ? uint32_t(source[i + 1]) << 8 : 0) |
                               (left > 2 ? source[i + 2] : 0);
        encoded_.Append(kAlphabet[group >> 18]);
        encoded_.Append(kAlphabet[group >> 12 & 63]);
        encoded_.Append(left > 1 ? kAlphabet[group >> 6 & 63] : '=');
        encoded_.Append(left > 2 ? kAlphabet[group & 63] : '=');
    }
}

void VBase64Coder::Decode(const char* text, uint32_t count) {
    decoded_.Alloc(count);
    uint32_t group = 0;
    int characters = 0;
    int pads = 0;
    const auto finish = [&] {
        // Each group holds one byte less than its characters without pads: "TQ==" gives 4 - 2 - 1
        // = 1, an unpadded "TWE" gives 2, and a lone character gives none.
        const int bytes = characters - pads - 1;
        for (int i = 0; i < bytes; ++i) decoded_.Append(int(group >> (16 - 8 * i)));
        group = 0;
        characters = pads = 0;
    };
    for (uint32_t i = 0; i < count; ++i) {
        if (IsBadMimeChar(text[i])) continue;
        const uint8_t sextet = kSextets[uint8_t(text[i])];
        // Only the last two characters of a group can be padding.
        if (sextet == kPad && characters >= 2) ++pads;
        // A pad adds zero bits but still takes its place in the group.
        group |= (sextet & 63u) * (sextet != kPad) << (18 - 6 * characters);
        if (++characters == 4) finish();
    }
    if (characters > 0) finish();
}
