#pragma once

#include "Classes/att/attributes.h"

#include <cstdlib>
#include <type_traits>

namespace Hollowmere {

/** Marks a text that may be a translation key. */
struct Translated {
    pyx_singlebyte::XString& text;
};

template <class Member>
void SetFromCell(Member& member, const pyx_singlebyte::XString& cell) {
    using Value = std::remove_cv_t<Member>;
    if constexpr (std::is_same_v<Value, Translated>)
        member.text = ConvertLanguageString(cell);
    else if constexpr (std::is_same_v<Value, bool>)
        member = !cell.IsEmpty(); // any text means true, even "0"
    else if constexpr (std::is_same_v<Value, _GUID>)
        member = _String2Guid(cell);
    else if constexpr (std::is_integral_v<Value>)
        member = Value(atoi(cell));
    else
        member = cell;
}

/** Reads the cell into the member with that index; false when there are fewer members. */
template <class... Members>
bool ReadCell(uint32_t field, const pyx_singlebyte::XString& cell, Members&&... members) {
    uint32_t place = 0;
    return ((place++ == field && (SetFromCell(members, cell), true)) || ...);
}

} // namespace Hollowmere
