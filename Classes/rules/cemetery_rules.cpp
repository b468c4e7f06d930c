/*
 * Rules for training the ghost fire: the experience for a level, the order of its secrets, and the
 * price and conditions of a speed-up. They read the shared tables and the state of the cemetery
 * and change neither.
 */
#include "Classes/rules/cemetery_rules.h"

#include "Classes/att/attribute_content.h"

#include <algorithm>
#include <array>
#include <utility>

namespace Hollowmere {

int32_t FireExperienceNeeded(uint32_t level) {
    // The limit keeps a huge level from becoming a negative row.
    const int32_t* needed =
        RowOrLast(theAtt.Cemetery_FireExp, int(std::min<uint32_t>(level, INT32_MAX)));
    return needed ? *needed : 0;
}

std::vector<uint8_t> SecretsOfFire() {
    constexpr size_t kKinds = 8;
    std::array<unsigned, kKinds> counts{};
    std::vector<std::pair<unsigned, uint8_t>> ranked; // by the place in their kind
    // A negative kind becomes a huge size_t, so this one comparison leaves out everything outside
    // 0 to 7.
    for (size_t row = 0; row < theAtt.SkillUpLevs.size(); ++row)
        if (const auto kind = size_t(theAtt.SkillUpLevs[row].ShowClassify); kind < kKinds)
            ranked.emplace_back(counts[kind]++, uint8_t(row));
    // Sorts by place, then by row: rows of the kinds 0, 0, 1 have the places 0, 1, 0 and come out
    // as 0, 2, 1.
    std::ranges::sort(ranked);
    std::vector<uint8_t> rows;
    for (const auto& [place, row] : ranked) rows.push_back(row);
    return rows;
}

int64_t FireSpeedUpPrice(const HomeCemetery& cemetery) {
    const uint32_t used = cemetery.IngotsUsed;
    const int32_t* price =
        RowOrLast(theAtt.Cemetery_FireGoldCost, int(std::min<uint32_t>(used, INT32_MAX)));
    // The row's price is multiplied by the number of this speed-up: after 2 uses, a row price of 5
    // gives 15.
    return price ? int64_t(*price) * (int64_t(used) + 1) : 0;
}

const char* FireSpeedUpObjection(const HomeCemetery& cemetery, bool ingots,
                                 const VipCapability* vip) {
    if (cemetery.Host.IsEmpty()) return "你的鬼火尚未开始修行";
    if (cemetery.MinutesLeft == 0) return "你已无需加速修行";
    if (!ingots) return cemetery.Phosphor > 0 ? nullptr : "你的磷粉不足";
    // The daily limit applies to ingots only; without a VIP row none are allowed.
    return vip && int64_t(cemetery.IngotsUsed) < vip->CemeterySpeedUps ? nullptr
                                                                       : "元宝加速次数已达到上限";
}

} // namespace Hollowmere
