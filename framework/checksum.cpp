/*
 * Computes a table-driven 32-bit checksum and an incremental MD5. The first has no final step, so
 * a caller can continue it by passing the last result as the next start. For MD5, Update collects
 * 64-byte blocks and hands each full one to Block; Finish sends the padding through Update as
 * well, so it changes the state it prints.
 */
#include "framework/checksum.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <cstring>
#include <memory>

using pyx_singlebyte::XString;

namespace {

constexpr auto kCrcTable = [] {
    std::array<uint32_t, 256> table{};
    for (uint32_t i = 0; i < 256; ++i) {
        uint32_t value = i;
        for (int bit = 0; bit < 8; ++bit) value = value >> 1 ^ (value & 1 ? 0xEDB88320u : 0);
        table[i] = value;
    }
    return table;
}();

// floor(2^32 * |sin(i + 1)|)
constexpr uint32_t kMd5Sines[64] = {
    0xD76AA478, 0xE8C7B756, 0x242070DB, 0xC1BDCEEE, 0xF57C0FAF, 0x4787C62A, 0xA8304613, 0xFD469501,
    0x698098D8, 0x8B44F7AF, 0xFFFF5BB1, 0x895CD7BE, 0x6B901122, 0xFD987193, 0xA679438E, 0x49B40821,
    0xF61E2562, 0xC040B340, 0x265E5A51, 0xE9B6C7AA, 0xD62F105D, 0x02441453, 0xD8A1E681, 0xE7D3FBC8,
    0x21E1CDE6, 0xC33707D6, 0xF4D50D87, 0x455A14ED, 0xA9E3E905, 0xFCEFA3F8, 0x676F02D9, 0x8D2A4C8A,
    0xFFFA3942, 0x8771F681, 0x6D9D6122, 0xFDE5380C, 0xA4BEEA44, 0x4BDECFA9, 0xF6BB4B60, 0xBEBFBC70,
    0x289B7EC6, 0xEAA127FA, 0xD4EF3085, 0x04881D05, 0xD9D4D039, 0xE6DB99E5, 0x1FA27CF8, 0xC4AC5665,
    0xF4292244, 0x432AFF97, 0xAB9423A7, 0xFC93A039, 0x655B59C3, 0x8F0CCC92, 0xFFEFF47D, 0x85845DD1,
    0x6FA87E4F, 0xFE2CE6E0, 0xA3014314, 0x4E0811A1, 0xF7537E82, 0xBD3AF235, 0x2AD7D2BB, 0xEB86D391};
constexpr int kMd5Turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

} // namespace

uint32_t CRC32_Generate(uint32_t start, const void* bytes, uint32_t count) {
    const auto* source = static_cast<const uint8_t*>(bytes);
    uint32_t crc = start;
    // The top byte picks the table entry while the new byte enters at the bottom. From a start of
    // 0, the bytes 01 02 give 0x0102, as entry 0 of the table is 0.
    for (uint32_t i = 0; i < count; ++i) crc = kCrcTable[crc >> 24] ^ (crc << 8 | source[i]);
    return crc;
}

namespace PYX {

void Md5::Block(const uint8_t* block) {
    uint32_t words[16];
    // The copy avoids unaligned reads. It keeps the machine's byte order, which must be
    // little-endian for MD5.
    memcpy(words, block, sizeof words);
    auto [a, b, c, d] = state_;
    for (int i = 0; i < 64; ++i) {
        uint32_t mixed;
        int word;
        // Each of the four rounds mixes differently and visits the words in another order. `word`
        // is reduced modulo 16 below: step 16 gives 81, so word 1.
        switch (i / 16) {
        case 0:
            mixed = (b & c) | (~b & d), word = i;
            break;
        case 1:
            mixed = (d & b) | (~d & c), word = 5 * i + 1;
            break;
        case 2:
            mixed = b ^ c ^ d, word = 3 * i + 5;
            break;
        default:
            mixed = c ^ (b | ~d), word = 7 * i;
            break;
        }
        const uint32_t sum = a + mixed + kMd5Sines[i] + words[word % 16];
        // The order matters: each variable must be read before it is overwritten, and `b` comes
        // last because `c` takes its old value.
        a = d;
        d = c;
        c = b;
        b += std::rotl(sum, kMd5Turns[i / 16][i % 4]);
    }
    state_ = {state_[0] + a, state_[1] + b, state_[2] + c, state_[3] + d};
}

void Md5::Update(std::string_view bytes) {
    while (!bytes.empty()) {
        // This is below 64, because a block is processed as soon as it is full.
        const size_t held = length_ % pending_.size();
        const size_t taken = std::min(bytes.size(), pending_.size() - held);
        memcpy(&pending_[held], bytes.data(), taken);
        length_ += taken;
        bytes.remove_prefix(taken);
        if (held + taken == pending_.size()) Block(pending_.data());
    }
}

XString Md5::Finish() {
    // Must be taken before the padding, which Update adds to `length_`.
    const uint64_t bits = length_ * 8;
    // Leaves exactly 8 bytes of a block for the bit count: with 55 bytes held it is 1, with 56 it
    // is 64, which spills into another block.
    const size_t padding = (119 - length_ % 64) % 64 + 1;
    static constexpr char kPadding[64] = {'\x80'};
    Update({kPadding, padding});
    Update({reinterpret_cast<const char*>(&bits), sizeof bits});
    XString text;
    // The low byte of each word comes first: 0x67452301 would print as "01234567".
    for (const uint32_t word : state_)
        for (int i = 0; i < 4; ++i) {
            char digits[3];
            snprintf(digits, sizeof digits, "%02x", word >> 8 * i & 0xFF);
            text += digits;
        }
    return text;
}

XString FileMd5(const char* path) {
    const std::unique_ptr<FILE, int (*)(FILE*)> file(fopen(path, "rb"), fclose);
    if (!file) return {};
    Md5 sum;
    char block[16384];
    while (const size_t count = fread(block, 1, sizeof block, file.get()))
        sum.Update({block, count});
    // fread returns 0 at the end and on an error alike, so a partly read file is told apart only
    // here.
    return ferror(file.get()) ? XString() : sum.Finish();
}

} // namespace PYX
