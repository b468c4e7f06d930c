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

/** The statistics that elixirs raise. */
enum FoodsClassify : int32_t {
    Foods_Strenth = 0,
    Foods_Dexterity = 1,
    Foods_Intelligence = 2,
    Foods_MaxLife = 3,
    Foods_None = 4,
};

/** The elixirs that a unit has eaten, by statistic and by row of the table of foods. Each further
 *  one of a kind has a smaller effect, and there is a limit. */
struct EatenFoods {
    static constexpr size_t kKinds = 4, kFoods = 8;

    static bool Exists(int kind, uint32_t food) {
        return kind >= 0 && size_t(kind) < kKinds && food < kFoods;
    }
    /** The limit of one food for each statistic. */
    static int GetLimit(uint32_t food);

    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    /** Values above the food's limit are reduced to it. */
    void setEatCount(FoodsClassify kind, unsigned food, int count);
    /** Returns false at the food's limit. */
    bool addEatCount(FoodsClassify kind, unsigned food);
    /** The effect so far, the effect of the next one, and the effect of all foods together. */
    int getAddValue(FoodsClassify kind, unsigned food) const;
    int getNextValue(FoodsClassify kind, unsigned food) const;
    int getTotalValue(FoodsClassify kind) const;
    void fillBattleData(BattleData& out) const;
    /** For each food the larger number is kept; the giver's numbers become 0. */
    void InheritFrom(EatenFoods& giver);

    _GUID Identity; // zero: the hero
    std::array<std::array<int32_t, kFoods>, kKinds> Counts{};
};

} // namespace Hollowmere
