#pragma once

#include "framework/xstring.h"

#include <array>
#include <cstdint>
#include <string_view>

/** Identifies the version of a downloaded file to the server. It uses the table of the well-known
 *  CRC-32 but combines it in another way: the values differ from those of other programs. */
uint32_t CRC32_Generate(uint32_t start, const void* bytes, uint32_t count);

namespace PYX {

/** MD5 of data that arrives in pieces. It detects damaged downloads and gives no security. */
class Md5 {
public:
    void Update(std::string_view bytes);
    /** Returns 32 lower-case hexadecimal digits; the object can't be used afterwards. */
    pyx_singlebyte::XString Finish();

private:
    void Block(const uint8_t* block);

    std::array<uint32_t, 4> state_{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
    uint64_t length_ = 0;
    std::array<uint8_t, 64> pending_{};
};

/** The MD5 of a whole file; empty when it cannot be read. */
pyx_singlebyte::XString FileMd5(const char* path);

} // namespace PYX
