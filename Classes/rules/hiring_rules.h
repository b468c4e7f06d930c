#pragma once

#include "Classes/att/Forward.h"
#include "framework/xstring.h"

#include <cstdint>
#include <functional>

namespace Hollowmere {

/** What the client or the server knows about the hero who hires. */
struct Employer {
    uint32_t vipLevel = 0;
    std::function<bool(uint32_t mission)> hasCompleted;
    std::function<bool(const ItemAttribute&)> has;
};

/** What a buddy wants before it comes for the first time, besides its rank and its price. At most
 *  one of these is set. */
struct HiringWish {
    uint32_t vipLevel = 0;
    const MissionAttribute* mission = nullptr;
    const ItemAttribute* item = nullptr;

    bool IsFulfilled() const { return !vipLevel && !mission && !item; }
    /** A few words for a button, such as "先做「苇渡水声」". */
    pyx_singlebyte::XString GetTitle() const;
    /** A sentence for the player. */
    pyx_singlebyte::XString GetText() const;
};

HiringWish OpenWish(const BuddyAttribute& buddy, const Employer& hero);

} // namespace Hollowmere
