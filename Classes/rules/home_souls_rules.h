#pragma once

#include "Classes/att/Forward.h"
#include "Classes/att/battle_data.h"
#include "framework/guid.h"

#include <array>
#include <cstddef>
#include <cstdint>

namespace Hollowmere {

struct HomeLifeSouls;
struct HomeSouls;
struct HomeState;
struct QVLifeSoulUnit;
struct SkySoulBDAttribute;
struct VipCapability;

// Sky souls. Points open one after the other, and are counted through both sets.

/** How many points of the first set there are. */
int FirstSkySoulPoints();
/** How many the hero can ever open for now. */
int OfferedSkySoulPoints(const HomeState& home);
/** The one to open next; -1: none is left. */
int NextSkySoulPoint(const HomeState& home);
/** Null for a point that does not exist. */
const SkySoulBDAttribute* SkySoulPoint(int point);
/** False for a point that does not exist. */
bool IsSkySoulPointOpen(const HomeSouls& souls, int point);

/** What the open points give to each of the team. */
BattleData SkySoulStatistics(const HomeSouls& souls);
/** What the levels of earth souls give to each of the team. */
BattleData EarthSoulStatistics(const HomeSouls& souls);

// Life souls

constexpr int kLifeSoulPullPrice = 10; // ingots

/** How many of so many pulls the hero can have today, for ingots or for nothing. */
int LifeSoulPullsLeft(const HomeLifeSouls& souls, const VipCapability* vip, bool ingots,
                      int wanted);

/** Null while that unit has none. */
const QVLifeSoulUnit* FindLifeSouls(const HomeLifeSouls& souls, const _GUID& unit);
/** Made when it has none. The reference holds until the next ones are made. */
QVLifeSoulUnit& LifeSoulsOf(HomeLifeSouls& souls, const _GUID& unit);

/** Of one of the seven souls of a unit, which may have none yet. */
int LifeSoulLevel(const QVLifeSoulUnit* unit, int soul);
/** The seven souls of a unit of that order can reach this level. */
constexpr int HighestLifeSoul(uint32_t order) {
    return int(order + 1) * 100;
}
/** Towards the next level, in per cent. */
float LifeSoulProgress(const QVLifeSoulUnit* unit, int soul);

/** What three reels show: nothing that matches, a pair, or three alike. */
struct LifeSoulPull {
    enum Match : uint8_t { kNothing, kPair, kTriple };
    static constexpr int kReels = 3;
    static constexpr uint8_t kSymbols = 7, kSpecial = 6;

    /** As packets hold it; what makes no sense is no match. */
    static LifeSoulPull of(unsigned result);
    uint8_t result() const { return uint8_t(symbol << 4 | match); }
    /** Life souls that it wins. */
    int points() const;

    Match match = kNothing;
    uint8_t symbol = 0;
};

} // namespace Hollowmere
