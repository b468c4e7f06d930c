/*
 * Applies the hiring rules to the player's hero by turning its VIP level, missions and goods into
 * the employer that those rules ask.
 */
#include "Classes/unit/hiring_wish.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

HiringWish OpenWish(const BuddyAttribute& buddy, const QVHeroUnit& hero) {
    if (hero.Buddy_FindFiredBuddy(buddy.Guid)) return {};
    // The functions refer to the hero instead of copying it, so the employer must not outlive it.
    const Employer employer{
        uint32_t(hero.get_SingleValue(SingleValue_VipLevel)),
        [&hero](uint32_t mission) { return hero.IsMissionCompleted(mission); },
        [&hero](const ItemAttribute& item) { return hero.Wallet_NumOfItem(item.Guid) > 0; }};
    return OpenWish(buddy, employer);
}

const BuddyRankAttribute* MissingRank(const BuddyAttribute& buddy, const QVHeroUnit& hero) {
    const auto rank = uint32_t(hero.get_SingleValue(SingleValue_BuddyRank));
    // Rank 2 and quality 3 give the row for 3; equal values give null.
    return rank < buddy.Quality ? RowOrLast(theAtt.BuddyRanks, buddy.Quality) : nullptr;
}

} // namespace Hollowmere
