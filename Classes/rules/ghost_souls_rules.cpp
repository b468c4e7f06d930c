/*
 * Works out how ghost souls grow by devouring others, and when their activity is on. The row for a
 * soul's quality holds its basic nourishment at index 0, and from index 1 on the total experience
 * that ends each level.
 */
#include "Classes/rules/ghost_souls_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_statistics.h"
#include "framework/local_time.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// Stops at the largest number instead of wrapping round, which would throw a soul back to little
// experience.
uint32_t add(uint32_t one, uint32_t other) {
    return uint32_t(std::min<uint64_t>(uint64_t(one) + other, UINT32_MAX));
}

/** Null for an item that is no ghost soul. */
const GhostSoulExpAttribute* findSteps(const ItemAttribute& soul) {
    const bool grows = soul.Slot == EquipSlot_GhostSoul && soul.Quality > 0;
    return grows ? RowOrLast(theAtt.GhostSoulExps, soul.Quality) : nullptr;
}

} // namespace

uint32_t SoulNourishment(const ItemAttribute& soul, uint32_t experience) {
    const auto* steps = findSteps(soul);
    return steps ? add(experience, uint32_t(std::max(steps->values[0], 0))) : 0;
}

uint32_t SoulStep(const ItemAttribute& soul, uint32_t level) {
    const auto* steps = findSteps(soul);
    return steps ? uint32_t(steps->values[std::min(level, kHighestGhostSoul - 1)]) : 0;
}

SoulGrowth FeedSoul(const ItemAttribute& soul, SoulGrowth now, uint32_t experience) {
    const auto* steps = findSteps(soul);
    if (!steps || now.level >= kHighestGhostSoul) return now;
    now.experience = add(now.experience, experience);
    // One meal can raise several levels: with steps of 100, 300 and 600, a total of 350 leads from
    // level 1 to level 3. At the highest level the experience is set to the last step.
    while (now.level < kHighestGhostSoul && uint32_t(steps->values[now.level]) <= now.experience)
        if (++now.level == kHighestGhostSoul)
            now.experience = uint32_t(steps->values[kHighestGhostSoul - 1]);
    return now;
}

bool MayDevour(const ItemAttribute& soul, const ItemAttribute& food) {
    return food.Slot == EquipSlot_GhostSoul && food.Quality <= soul.Quality;
}

bool IsPreciousSoul(const ItemAttribute& soul, uint32_t level) {
    constexpr int32_t kRare = 4;
    return soul.Quality >= kRare || level > 1;
}

bool IsSoulActivityOn(const GhostSoulActivityAttribute& activity, uint64_t now) {
    // A repeat of 0 must be refused here, since it is the divisor below.
    if (now < activity.start || activity.repeat == 0) return false;
    // By the wall clock, so that the activity keeps its hour in summer time.
    const auto passed =
        uint64_t(PYX::WallClock(int64_t(now)) - PYX::WallClock(int64_t(activity.start)));
    // With repeat 100 and duration 20, the activity is on after 215 (rest 15) and off after 230
    // (rest 30).
    return passed % activity.repeat < activity.duration;
}

} // namespace Hollowmere
