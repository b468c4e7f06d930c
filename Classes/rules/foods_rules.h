#pragma once

#include "Classes/att/battle_data.h"
#include "framework/guid.h"

#include <array>
#include <cstddef>
#include <cstdint>

namespace pyx_singlebyte {
class XmlNode;
}

namespace Hollowmere {

/** What an elixir raises. */
enum FoodsClassify : int32_t {
    Foods_Strenth = 0,
    Foods_Dexterity = 1,
    Foods_Intelligence = 2,
    Foods_MaxLife = 3,
    Foods_None = 4,
};

/** The elixirs that the hero or a buddy has eaten, by what they raise and by the row of the table
 *  of foods. Each further one of a kind gives less, and there is a limit to them. */
struct EatenFoods {
    static constexpr size_t kKinds = 4, kFoods = 8;

    static bool Exists(int kind, uint32_t food) {
        return kind >= 0 && size_t(kind) < kKinds && food < kFoods;
    }
    /** How many of one food somebody can eat for each statistic. */
    static int GetLimit(uint32_t food);

    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    /** No more than the food's limit. */
    void setEatCount(FoodsClassify kind, unsigned food, int count);
    /** False at the food's limit. */
    bool addEatCount(FoodsClassify kind, unsigned food);
    /** What they gave so far, what the next one gives, and all foods together. */
    int getAddValue(FoodsClassify kind, unsigned food) const;
    int getNextValue(FoodsClassify kind, unsigned food) const;
    int getTotalValue(FoodsClassify kind) const;
    void fillBattleData(BattleData& out) const;
    /** Of each food the one who ate more counts; nothing is left to the giver. */
    void InheritFrom(EatenFoods& giver);

    _GUID Identity; // zero: the hero
    std::array<std::array<int32_t, kFoods>, kKinds> Counts{};
};

} // namespace Hollowmere
