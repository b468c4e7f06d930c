#include "framework/translation.h"
#include "framework/xml_syntax.h"

#include <cstring>

using pyx_singlebyte::XString;

namespace {

constexpr char kHexDigits[] = "0123456789ABCDEF";

bool LooksEncoded(const char* text) {
    const auto isDigit = [](char byte) { return byte && strchr(kHexDigits, byte); };
    return text[0] == '_' && isDigit(text[1]) && isDigit(text[2]);
}

} // namespace

XString PYX::ProfileKey(const char* playerName) {
    if (!playerName || !*playerName) return "_00";
    XString key;
    for (const char* at = playerName; *at; ++at) {
        // An element's name can't start with '!' or '?'.
        const bool stays = IsXmlClass(*at, pyx_singlebyte::kWord) && !LooksEncoded(at) &&
                           !(at == playerName && (*at == '!' || *at == '?'));
        if (stays) {
            key += *at;
        } else {
            const char encoded[] = {'_', kHexDigits[uint8_t(*at) >> 4], kHexDigits[*at & 15], 0};
            key += encoded;
        }
    }
    return key;
}
