#pragma once

#include <cstdint>
#include <limits>
#include <type_traits>

namespace PYX {

/** A mask with only that bit set. Numbers from outside may lie beyond the mask's width: the result
 *  is then 0, where a plain shift would be undefined. */
template <class Mask>
constexpr Mask BitOf(int64_t number) {
    using Bits = std::make_unsigned_t<Mask>;
    const bool exists = number >= 0 && number < std::numeric_limits<Bits>::digits;
    return exists ? Mask(Bits(1) << number) : Mask(0);
}

template <class Mask>
constexpr bool HasBit(Mask mask, int64_t number) {
    return (mask & BitOf<Mask>(number)) != 0;
}

} // namespace PYX
