#pragma once

#include <array>
#include <cstdint>
#include <string_view>

// Syntax that the reader and the writer share.

namespace pyx_singlebyte {

enum XmlClass : uint16_t {
    kWhite = 0x02,
    kWord = 0x08,
    kEscapedInValues = 0x40,
    kText = 0x80,
    kEscapedInText = 0x100,
};

constexpr auto kXmlClasses = [] {
    std::array<uint16_t, 256> classes{};
    const auto mark = [&classes](std::string_view bytes, uint16_t bits) {
        for (const char byte : bytes) classes[uint8_t(byte)] ^= bits;
    };
    for (size_t byte = 1; byte < 256; ++byte) classes[byte] = kWord | kText;
    mark(" \t\r\n", kWhite | kWord);
    mark("/=,", kWord);
    mark("<>", kWord | kText | kEscapedInValues | kEscapedInText);
    mark("\"&", kWord | kEscapedInValues | kEscapedInText);
    mark("'", kEscapedInValues | kEscapedInText);
    mark("\t\r\n", kEscapedInValues);
    return classes;
}();

constexpr bool IsXmlClass(char byte, uint16_t bits) {
    return kXmlClasses[uint8_t(byte)] & bits;
}

struct XmlEntity {
    char byte;
    std::string_view name;
};

constexpr XmlEntity kXmlEntities[] = {
    {'\'', "apos;"}, {'"', "quot;"}, {'<', "lt;"},   {'>', "gt;"},  {'&', "amp;"},
    {'=', "eq;"},    {' ', "sp;"},   {'\t', "tab;"}, {'\r', "cr;"}, {'\n', "lf;"},
};

constexpr char kCommentName[] = "!--";

} // namespace pyx_singlebyte
