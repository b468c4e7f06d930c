#pragma once

#include "framework/guid.h"
#include "framework/xstring.h"

#include <cstdint>
#include <functional>

// What the client checks before a purchase or an award, and the server decides.

namespace Hollowmere {

struct BuddyAttribute;
struct HomeState;
struct ItemAttribute;

/** Says which money is missing. */
const char* ShortageOf(int money);

/** Whether the item is used as soon as it arrives, so that it needs no room in a bag. Materials
 *  stay in the bag until the home can store them. */
bool IsUsedOnArrival(const ItemAttribute& item, const HomeState& home);

/** The buddy whom the scroll calls; null for other goods. */
const BuddyAttribute* CalledBuddy(const ItemAttribute& item);

/** What the rule for scrolls has to know about a hero. */
struct ScrollReader {
    int level = 0, vipLevel = 0, buddyRank = 0;
    const HomeState* home = nullptr; // null until it is known
    std::function<bool(uint8_t skill)> knows;
    std::function<bool(const _GUID& buddy)> leads;
};

/** Why a scroll, a gem or something that is stored at home would be useless to the hero, who can't
 *  sell it again; empty for other goods. */
pyx_singlebyte::XString ObjectionToScroll(const ItemAttribute& item, const ScrollReader& hero);

} // namespace Hollowmere
