#pragma once

#include "Classes/att/Forward.h"
#include "Classes/att/battle_data.h"
#include "framework/guid.h"

#include <cstdint>

namespace Hollowmere {

struct HomeLifeSouls;
struct HomeSouls;
struct HomeState;
struct QVLifeSoulUnit;
struct SkySoulBDAttribute;
struct VipCapability;

// Sky souls. Points open one after the other, numbered through both sets.

/** The number of points in the first set. */
int FirstSkySoulPoints();
/** The number of points that the hero can open at present. */
int OfferedSkySoulPoints(const HomeState& home);
/** The next point to open; -1 when all are open. */
int NextSkySoulPoint(const HomeState& home);
/** Null for an invalid point. */
const SkySoulBDAttribute* SkySoulPoint(int point);
/** Returns false for an invalid point. */
bool IsSkySoulPointOpen(const HomeSouls& souls, int point);
/** Whether both sets are open, so that sky souls have no use any more. While the second set waits
 *  for a higher building, they still have one. */
bool AreSkySoulsComplete(const HomeSouls& souls);
/** Whether the last level is reached, so that earth souls have no use any more. */
bool AreEarthSoulsComplete(const HomeSouls& souls);

/** The statistics that the open points give to each unit of the team. */
BattleData SkySoulStatistics(const HomeSouls& souls);
/** The statistics that the earth souls give to each unit of the team. */
BattleData EarthSoulStatistics(const HomeSouls& souls);

// Life souls

constexpr int kLifeSoulPullPrice = 10; // ingots

/** How many of `pulls` the hero can still make today, for ingots or for free. */
int LifeSoulPullsLeft(const HomeLifeSouls& souls, const VipCapability* vip, bool ingots,
                      int wanted);

/** Null when the unit has none yet. */
const QVLifeSoulUnit* FindLifeSouls(const HomeLifeSouls& souls, const _GUID& unit);
/** Creates the entry if necessary. The reference is valid until another entry is created. */
QVLifeSoulUnit& LifeSoulsOf(HomeLifeSouls& souls, const _GUID& unit);

/** The heir takes over the order; the levels of the souls stay with the giver. */
void InheritLifeSouls(QVLifeSoulUnit& heir, QVLifeSoulUnit& giver);

/** The level of one of a unit's seven souls; 0 when it has none yet. */
int LifeSoulLevel(const QVLifeSoulUnit* unit, int soul);
/** The highest level of the seven souls for a unit of that order. */
constexpr int HighestLifeSoul(uint32_t order) {
    return int(order + 1) * 100;
}
/** Progress to the next level in per cent. */
float LifeSoulProgress(const QVLifeSoulUnit* unit, int soul);

/** The result of three reels: no match, a pair or a triple. */
struct LifeSoulPull {
    enum Match : uint8_t { kNothing, kPair, kTriple };
    static constexpr int kReels = 3;
    static constexpr uint8_t kSymbols = 7, kSpecial = 6;

    /** Decodes the number in packets; invalid numbers mean no match. */
    static LifeSoulPull of(unsigned result);
    uint8_t result() const { return uint8_t(symbol << 4 | match); }
    /** The number of life souls won. */
    int points() const;

    Match match = kNothing;
    uint8_t symbol = 0;
};

} // namespace Hollowmere
