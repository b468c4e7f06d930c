#pragma once

#include "framework/guid.h"

#include <cstdint>
#include <functional>

// What the client checks before a purchase or an award, and the server decides.

namespace Hollowmere {

struct HomeState;
struct ItemAttribute;

/** Says which money is missing. */
const char* ShortageOf(int money);

/** Whether the item is used as soon as it arrives, so that it needs no room in a bag. Materials
 *  stay in the bag until the home can store them. */
bool IsUsedOnArrival(const ItemAttribute& item, const HomeState& home);

/** What the rule for scrolls has to know about a hero. */
struct ScrollReader {
    int level = 0, vipLevel = 0;
    const HomeState* home = nullptr; // null until it is known
    std::function<bool(uint8_t skill)> knows;
    std::function<bool(const _GUID& buddy)> leads;
};

/** Why a scroll, a gem or a bottle of souls would be useless to the hero, who can't sell it again;
 *  null for other goods. */
const char* ObjectionToScroll(const ItemAttribute& item, const ScrollReader& hero);

} // namespace Hollowmere
