/*
 * Computes the progress and the gains of the three kinds of souls from the home document and the
 * settings. Sky souls are two bit masks whose points share one numbering: the second set follows
 * the first. Most sky soul functions go through countOpen, so progress and statistics agree on
 * what is open. Earth souls are a plain level, while life souls have an entry for each unit, found
 * by its identity.
 */
#include "Classes/rules/home_souls_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/rules/home_state.h"
#include "framework/bits.h"
#include "framework/data_file.h"

#include <algorithm>
#include <bit>
#include <utility>

namespace Hollowmere {

namespace {

using Points = std::vector<SkySoulBDAttribute>;

/** Counts the open points before the first closed one. */
size_t countOpen(const Points& points, uint64_t bits) {
    // Bits behind a gap do not count: mask 1011 in binary gives 2. The limit ignores bits beyond
    // the table.
    return std::min(points.size(), size_t(std::countr_one(bits)));
}

void addPoints(BattleData& out, const Points& points, uint64_t bits) {
    for (size_t i = 0; i < countOpen(points, bits); ++i) out.Add(points[i].Kind, {points[i].Value});
}

} // namespace

int FirstSkySoulPoints() {
    return int(theAtt.SkySoul_BD.size());
}

int OfferedSkySoulPoints(const HomeState& home) {
    return FirstSkySoulPoints() +
           (home.GetHomeFuncData(HomeFunc_SkySoul2) ? int(theAtt.SkySoul2_BD.size()) : 0);
}

int NextSkySoulPoint(const HomeState& home) {
    const size_t first = countOpen(theAtt.SkySoul_BD, home.Souls.SkySoulBit);
    if (first < theAtt.SkySoul_BD.size()) return int(first);
    const int next = int(first + countOpen(theAtt.SkySoul2_BD, home.Souls.SkySoul2Bit));
    // Also -1 when the first set is full and the second is not offered yet. With 30 points in the
    // first set, `next` is then 30, which is not below the 30 offered.
    return next < OfferedSkySoulPoints(home) ? next : -1;
}

const SkySoulBDAttribute* SkySoulPoint(int point) {
    const int first = FirstSkySoulPoints();
    const Points& points = point < first ? theAtt.SkySoul_BD : theAtt.SkySoul2_BD;
    // A negative point stays negative here and is rejected below.
    const int row = point < first ? point : point - first;
    return row >= 0 && size_t(row) < points.size() ? &points[size_t(row)] : nullptr;
}

bool IsSkySoulPointOpen(const HomeSouls& souls, int point) {
    const int first = FirstSkySoulPoints();
    // Looks at the point's own bit, whereas countOpen stops at the first gap.
    return point < first ? PYX::HasBit(souls.SkySoulBit, point)
                         : PYX::HasBit(souls.SkySoul2Bit, point - first);
}

bool AreSkySoulsComplete(const HomeSouls& souls) {
    return countOpen(theAtt.SkySoul_BD, souls.SkySoulBit) == theAtt.SkySoul_BD.size() &&
           countOpen(theAtt.SkySoul2_BD, souls.SkySoul2Bit) == theAtt.SkySoul2_BD.size();
}

bool AreEarthSoulsComplete(const HomeSouls& souls) {
    return souls.EarthSoulLevel >= theAtt.EarthSoulBDs.size();
}

BattleData SkySoulStatistics(const HomeSouls& souls) {
    BattleData sum{};
    addPoints(sum, theAtt.SkySoul_BD, souls.SkySoulBit);
    addPoints(sum, theAtt.SkySoul2_BD, souls.SkySoul2Bit);
    return sum;
}

BattleData EarthSoulStatistics(const HomeSouls& souls) {
    BattleData sum{};
    const auto& levels = theAtt.EarthSoulBDs;
    // The level is the number of rows that count: level 3 adds rows 0 to 2.
    for (size_t i = 0; i < std::min<size_t>(souls.EarthSoulLevel, levels.size()); ++i)
        sum.Add(levels[i].Kind, {levels[i].Value});
    return sum;
}

int LifeSoulPullsLeft(const HomeLifeSouls& souls, const VipCapability* vip, bool ingots,
                      int wanted) {
    // Signed 64 bits let the difference fall below 0 when more pulls were paid than the VIP level
    // grants: 20 - 25 becomes 0 below. `wanted` must not be negative.
    const int64_t left =
        ingots ? (vip ? vip->LifeSoulPulls : 0) - int64_t(souls.PaidPulls) : souls.FreeChances;
    return int(std::clamp<int64_t>(left, 0, wanted));
}

const QVLifeSoulUnit* FindLifeSouls(const HomeLifeSouls& souls, const _GUID& unit) {
    const auto found = std::ranges::find(souls.Units, unit, &QVLifeSoulUnit::Identity);
    return found == souls.Units.end() ? nullptr : &*found;
}

QVLifeSoulUnit& LifeSoulsOf(HomeLifeSouls& souls, const _GUID& unit) {
    const auto known = std::ranges::find(souls.Units, unit, &QVLifeSoulUnit::Identity);
    if (known != souls.Units.end()) return *known;
    QVLifeSoulUnit& made = souls.Units.emplace_back();
    made.Identity = unit;
    return made;
}

void InheritLifeSouls(QVLifeSoulUnit& heir, QVLifeSoulUnit& giver) {
    // The higher order wins and the giver always drops to 0: heir 2 and giver 5 end as 5 and 0.
    heir.Level = std::max(heir.Level, std::exchange(giver.Level, 0));
}

int LifeSoulLevel(const QVLifeSoulUnit* unit, int soul) {
    // A unit without an entry counts as level 1, as does a stored 0. `soul` must be from 0 to 6.
    return unit ? int(std::clamp<uint32_t>(unit->Levels[size_t(soul)], 1, INT32_MAX)) : 1;
}

float LifeSoulProgress(const QVLifeSoulUnit* unit, int soul) {
    const int32_t* all = RowOrLast(theAtt.LifeSoul_Exp, LifeSoulLevel(unit, soul));
    if (!unit || !all || *all <= 0) return 0;
    return std::min(100 * float(unit->Experiences[size_t(soul)]) / float(*all), 100.f);
}

LifeSoulPull LifeSoulPull::of(unsigned result) {
    // The low four bits are the match, the rest is the symbol: 98 is 6 * 16 + 2, a triple of the
    // special symbol, worth 10 * 7 = 70 points.
    const unsigned match = result & 0xF, symbol = result >> 4;
    if (match == kNothing || match > kTriple || symbol >= kSymbols) return {};
    return {Match(match), uint8_t(symbol)};
}

int LifeSoulPull::points() const {
    constexpr int kPoints[] = {0, 1, 10};
    return kPoints[match] * (symbol == kSpecial ? 7 : 1);
}

} // namespace Hollowmere
