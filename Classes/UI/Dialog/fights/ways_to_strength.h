#pragma once

#include "Classes/rules/features.h"
#include "framework/xstring.h"

#include <array>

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
extern const std::array<WayToStrength, 9> kWaysToStrength;
constexpr Feature kHiring = Feature::BuddyRank;

/** True also while the feature's new button is still hidden. `tells`: if it is closed, the player
 *  is told why. */
bool IsFeatureOpen(Feature feature, bool tells = false);
/** What the team's equipment lacks; empty if that is nothing. */
pyx_singlebyte::XString EquipmentAdvice();
/** What would help the team most: equipment that lies in the backpack, a companion's level, or the
 *  forge. Empty if it lacks none of them. */
pyx_singlebyte::XString TeamAdvice();
/** Whether no general way is open yet. */
bool KnowsNoWay();
/** The way that helps most now. */
Feature BestWay();
/** The next way that opens; null if none does soon. */
const WayToStrength* NextWay();

} // namespace Hollowmere
