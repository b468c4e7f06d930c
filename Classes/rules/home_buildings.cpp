/*
 * Answers what a building offers at a level, what its next upgrade costs and which improvement
 * comes next. A table has one row per building, with its range of functions, the mask list of open
 * functions and the value lists. A level is divided by the levels of a step to get the index into
 * these lists, so nothing changes within a step. GetChildFuncData is the common lookup; findNext
 * compares later steps with the present one, and the description and level of the next improvement
 * are built from its result.
 */
#include "Classes/rules/home_buildings.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "framework/translation.h"

#include <bit>

namespace Hollowmere {

namespace {

using Numbers = AttributeContent::Numbers;
using List = Numbers AttributeContent::*;

/** A function with a value. */
struct Amount {
    int function = HomeFunc_None;
    // Null marks an unused entry of Kind::amounts.
    List list = nullptr;
    bool lessIsBetter = false;
};

struct Kind {
    // `end` is exclusive. Bit n of a mask stands for function first + n, so bit 2 of the farm is
    // function 12.
    int first, end;    // range of functions that the building may have
    unsigned levels;   // levels in a step
    List bits;         // mask of the open functions, for each step
    Amount amounts[4]; // in the order in which they are shown
};

using Store = AttributeContent;
// The number of the building is the index here, so the rows must keep the order of
// HomeMainFuncClassify; the function ranges need not ascend. The empty range of the kitchen means
// that it has no functions of its own.
constexpr Kind kKinds[] = {
    {0,
     9,
     5,
     &Store::HomeMain_FuncBit,
     {{HomeFunc_BuildTime, &Store::HomeHall_Timepool},
      {HomeFunc_AwardRate, &Store::HomeHall_AwardRate}}},
    {10,
     19,
     10,
     &Store::HomeFarm_FuncBit,
     {{HomeFunc_Fishing, &Store::HomeFarm_FishCount},
      {HomeFunc_ChickenCooldown, &Store::HomeFarm_ChickenCD, true},
      {HomeFunc_ChickenGold, &Store::HomeFarm_ChickenGold},
      {HomeFunc_FoodStore, &Store::Kitchen_StoreSpace}}},
    {20, 20, 10, &Store::Kitchen_FuncBit, {}}, // its store belongs to the farm
    {21,
     27,
     10,
     &Store::Soul_FuncBit,
     {{HomeFunc_BluePoint, &Store::Soul_BluePoint},
      {HomeFunc_YellowPoint, &Store::Soul_YellowPoint}}},
    {32,
     35,
     10,
     &Store::Workshop_FuncBit,
     {{HomeFunc_ForgeStones, &Store::MineField_Stone},
      {HomeFunc_Crystals, &Store::MineField_Cristal},
      {HomeFunc_MineRate, &Store::MineField_AddRate}}},
    {28,
     31,
     10,
     &Store::Cemetery_FuncBit,
     {{HomeFunc_FireExp, &Store::Cemetery_Exp},
      {HomeFunc_GhostFire, &Store::Cemetery_FreeSpeedUp},
      {HomeFunc_FireTime, &Store::Cemetery_LastSecs}}},
};

/** Returns 0 for an index past the end. */
int32_t at(List list, unsigned index) {
    // The table holds pointers to members, so the list is looked up in the settings at the time of
    // the call.
    const Numbers& numbers = theAtt.*list;
    return index < numbers.size() ? numbers[index] : 0;
}

XString nameOf(size_t function) {
    const auto& names = theAtt.Home_Func_Name;
    return function < names.size() ? names[function] : XString(TR("未命名"));
}

} // namespace

// The kind is not part of this; HomeState writes it as the Id and uses it to choose the building
// on loading.
int QVHomeMainFuncUnit::SerializeXml(XmlNode& node, int load) {
    XmlFields(node, load)("Lev", Level);
    return 1;
}

XString QVHomeMainFuncUnit::GetName() const {
    // Works because the first function numbers are those of the buildings.
    return nameOf(size_t(kind_));
}

bool QVHomeMainFuncUnit::IsValiddFuncClassify(int function) const {
    const Kind& kind = kKinds[kind_];
    return function >= kind.first && function < kind.end;
}

int QVHomeMainFuncUnit::GetChildFuncData(int function, unsigned level) const {
    const Kind& kind = kKinds[kind_];
    if (level == 0) level = Level;
    // The hall has no building above it that could open it, so its own entry is its level.
    // HomeState relies on this to treat the hall as open.
    if (kind_ == Home_Hall && function == Home_Hall) return int(level);
    const unsigned step = level / kind.levels;
    for (const Amount& amount : kind.amounts)
        if (amount.list && amount.function == function) return at(amount.list, step);
    // An open function without a value list yields its bit, not 1: farm function 12 gives 4.
    // Callers may only compare it with 0.
    return IsValiddFuncClassify(function)
               ? int(uint32_t(at(kind.bits, step)) & 1u << (function - kind.first))
               : 0;
}

HomeFuncClassify QVHomeMainFuncUnit::GetOpenFuncByLevel(int level) const {
    const Kind& kind = kKinds[kind_];
    if (level < 1) return HomeFunc_None;
    // The two masks differ only where a step begins: for the hall, level 10 compares steps 2 and
    // 1, but level 11 compares step 2 with itself. Functions of step 0 are therefore never
    // reported. If several open together, the lowest is returned.
    const uint32_t opened = uint32_t(at(kind.bits, unsigned(level) / kind.levels)) &
                            ~uint32_t(at(kind.bits, unsigned(level - 1) / kind.levels));
    const int function = kind.first + std::countr_zero(opened);
    return opened && function < kind.end ? HomeFuncClassify(function) : HomeFunc_None;
}

XString QVHomeMainFuncUnit::WhereOpens(int function) {
    for (size_t kind = 0; kind < std::size(kKinds); ++kind) {
        const QVHomeMainFuncUnit building{HomeMainFuncClassify(kind)};
        if (!building.IsValiddFuncClassify(function)) continue;
        // The number of price rows is also the highest level. The level starts at 1 because 0
        // would mean the building's present level.
        for (unsigned level = 1; level <= theAtt.HomeUpLevCoin.size(); ++level)
            if (building.GetChildFuncData(function, level))
                return PYX::FormatTranslated("%s%d级", building.GetName().c_str(), int(level));
    }
    return {};
}

bool QVHomeMainFuncUnit::IsUpLevEnable() const {
    return Level < theAtt.HomeUpLevCoin.size();
}

int QVHomeMainFuncUnit::GetUpLevCoinCost() const {
    const int32_t* coins = RowOrLast(theAtt.HomeUpLevCoin, int(Level));
    const auto& ratios = theAtt.HomeUpLevCoinRatio;
    // The division comes first and drops what is below a hundred: 1250 coins at ratio 60 cost 60 *
    // 12 = 720.
    return coins && size_t(kind_) < ratios.size() ? ratios[size_t(kind_)] * (*coins / 100) : 0;
}

int QVHomeMainFuncUnit::GetUpLevTimeCost() const {
    const int32_t* seconds = RowOrLast(theAtt.HomeFuncUpLevSecs, int(Level));
    return seconds ? *seconds : 0;
}

/** The next step in which a function opens or a value improves. */
QVHomeMainFuncUnit::Next QVHomeMainFuncUnit::findNext() const {
    const Kind& kind = kKinds[kind_];
    const unsigned now = Level / kind.levels;
    const auto last = unsigned(theAtt.HomeUpLevCoin.size()) / kind.levels;
    for (unsigned step = now + 1; step <= last; ++step) {
        // Compares with the present step, not with the one before, and a newly opened function
        // takes precedence over a better value in the same step.
        const uint32_t opened = uint32_t(at(kind.bits, step)) & ~uint32_t(at(kind.bits, now));
        if (const int function = kind.first + std::countr_zero(opened);
            opened && function < kind.end)
            return {function, step};
        for (const Amount& amount : kind.amounts) {
            // Past the end of a list `at` returns 0, which would pass for an improvement where
            // less is better.
            if (!amount.list || step >= (theAtt.*amount.list).size()) continue;
            const int32_t change = at(amount.list, step) - at(amount.list, now);
            if (amount.lessIsBetter ? change < 0 : change > 0) return {amount.function, step};
        }
    }
    return {};
}

XString QVHomeMainFuncUnit::GetFuncNameAndData(int function, unsigned step) const {
    const Kind& kind = kKinds[kind_];
    const XString name = nameOf(size_t(function));
    const unsigned level = step * kind.levels;
    const int value = GetChildFuncData(function, level);
    switch (function) {
    case HomeFunc_AwardRate:
        return PYX::FormatTranslated("%s+%d%%", name.c_str(), value);
    case HomeFunc_BuildTime:
        return PYX::FormatTranslated("%s %d分钟", name.c_str(), value);
    case HomeFunc_Fishing:
        // If there were no nets before, fishing itself opens and the text below says so. For step
        // 1 the level passed is 0, which means the present level; findNext returns step 1 only
        // while that level is still in step 0, so the answer is the same.
        if (step > 0 && GetChildFuncData(function, level - kind.levels) != 0)
            return PYX::FormatTranslated("%s 每日免费渔网%d个", name.c_str(), value);
        break;
    case HomeFunc_ChickenCooldown:
        return PYX::FormatTranslated("%s %d小时", name.c_str(), value);
    case HomeFunc_FoodStore:
        return PYX::FormatTranslated("%s%d", name.c_str(), value);
    case HomeFunc_ChickenGold:
        return PYX::FormatTranslated("%s %d", name.c_str(), value);
    case HomeFunc_BluePoint:
    case HomeFunc_YellowPoint:
    case HomeFunc_FireExp:
    case HomeFunc_GhostFire:
        return PYX::FormatGiven(name, "%d", value);
    case HomeFunc_FireTime:
        // The list holds seconds, the text shows whole hours: 7200 gives 2.
        return PYX::FormatGiven(name, "%d", value / 3600);
    case HomeFunc_ForgeStones:
    case HomeFunc_Crystals:
        return PYX::FormatTranslated("每日%s%d个", name.c_str(), value);
    case HomeFunc_MineRate:
        return PYX::FormatTranslated("%s%d%%", name.c_str(), value);
    }
    return name + TR("开启");
}

int QVHomeMainFuncUnit::GetNextFuncLevel() const {
    return int(findNext().step * kKinds[kind_].levels);
}

XString QVHomeMainFuncUnit::GetNextFuncDesc() const {
    const Next next = findNext();
    if (next.function == HomeFunc_None) return TR("(满级)");
    return GetFuncNameAndData(next.function, next.step) +
           PYX::FormatTranslated("\n需要%d级%s", int(next.step * kKinds[kind_].levels),
                                 GetName().c_str());
}

} // namespace Hollowmere
