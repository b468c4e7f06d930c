#pragma once

#include "Classes/att/classify.h"
#include "Classes/rules/features.h"
#include "Classes/unit/Forward.h"
#include "framework/xstring.h"

#include <array>
#include <memory>

namespace Hollowmere {

class CMainGameLayer;

/** A way to become stronger, for players who have lost a fight. */
struct WayToStrength {
    Feature feature;
    void (*open)(CMainGameLayer&);
    bool isGeneral = true; // false: only offered if the fight was lost for want of it

    bool isKnown() const;
    /** Whether it would help now. */
    bool isOfUse() const;
};
/** Numbered like their texts in the configuration. */
extern const std::array<WayToStrength, 10> kWaysToStrength;
constexpr Feature kHiring = Feature::BuddyRank;

/** True also while the feature's new button is still hidden. `tells`: if it is closed, the player
 *  is told why. */
bool IsFeatureOpen(Feature feature, bool tells = false);
/** By how many levels a piece may be below its wearer: nobody loses a fight for them. */
constexpr int kFairlyForged = 3;
/** Whether the fighter lacks a piece for one of these slots, or wears one that takes another blow
 *  and is more than `enough` levels below him. */
bool IsForgeOfUse(const std::shared_ptr<QVEquipableUnit>& fighter,
                  size_t firstSlot = EquipSlot_FirstOrdinary,
                  size_t lastSlot = EquipSlot_LastOrdinary, int enough = 0);

/** Something that would make the team stronger. The text is empty if there is nothing. */
struct Lack {
    pyx_singlebyte::XString text{};
    Feature way = Feature::Forging; // where the player gets it
    int unit = -1;                  // for whom, at the forge
};
Lack EquipmentLack();
/** Also in the levels of the companions. */
Lack TeamLack();
/** Whether no general way is open yet. */
bool KnowsNoWay();
/** The way that helps most now. */
Feature BestWay();
/** The way to more power for a team whose equipment lacks nothing. */
Feature WayToPower();
/** The next way that opens; null if none does soon. */
const WayToStrength* NextWay();

} // namespace Hollowmere
