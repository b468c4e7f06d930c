#pragma once

#include "framework/xstring.h"

#include <compare>
#include <cstdint>

/** Identifies configuration records and buddies; all zero means none. */
struct _GUID {
    uint32_t Data1 = 0;
    uint16_t Data2 = 0;
    uint16_t Data3 = 0;
    uint8_t Data4[8] = {};

    auto operator<=>(const _GUID&) const = default;
    explicit operator bool() const { return *this != _GUID{}; }
};
static_assert(sizeof(_GUID) == 16);

namespace PYX {
struct hash_guid {
    size_t operator()(const _GUID& guid) const;
};
} // namespace PYX

/** 36 characters, like 0123ABCD-EF01-abcd-0A0B-0C0D0E0F1A1B. */
pyx_singlebyte::XString _Guid2StringA(const _GUID& guid);
/** Returns the zero GUID when the text is not a complete one. */
_GUID _String2Guid(const char* text);
