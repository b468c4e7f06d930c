#pragma once

#include "Classes/unit/Forward.h"
#include "framework/guid.h"
#include "framework/xstring.h"

#include <utility>

namespace Hollowmere {

/** The fight that was requested from the server. There is one request at a time: the hero can't
 *  request another until the server has answered it. A story can be attached that is told after a
 *  victory. */
class FightRequest {
public:
    static bool Waits() { return waits_; }
    /** Returns false, and tells the player, while a request waits for its answer. */
    static bool MayBegin();
    static void Begin(const _GUID& story = {});
    static void Came() { waits_ = false; }
    /** Called when there will be no fight, or when it was lost. Drops the story. */
    static void End();
    /** Called when the connection has ended. The hero may have fought all the same: after the
     *  return, the player is told how it has ended. */
    static void Miss();
    /** Returns the script of the fight that was won, or zero. The second call returns zero. */
    static _GUID TakeStory() { return std::exchange(story_, {}); }
    /** Starts a request for the fight against a monster on a map, and waits. */
    static void Fight(const QVPopulaceUnit& monster, const _GUID& story = {});
    /** What the hero can fight with: each fight takes its price from his stamina and from what a
     *  drink saves of it. */
    static int StrengthOf(const QVHeroUnit& hero);
    /** The number of fights against the monster for which the hero's stamina is enough. */
    static int CountPayable(const QVHeroUnit& hero, const QVPopulaceUnit& monster);
    /** False when the hero has too little stamina; then offers to buy some. */
    static bool CanPay(const QVHeroUnit& hero, const QVPopulaceUnit& monster);
    /** The path of the unit's map, relative to "scene/". */
    static pyx_singlebyte::XString SceneOf(const QVPopulaceUnit& unit);
    /** Covers the screen until the answer, or until a time limit. A late answer still counts. */
    static void AddDelayLoading();

private:
    static void giveUp();

    static inline bool waits_ = false;
    static inline int strengthBefore_ = 0, moneyBefore_ = 0;
    static inline _GUID story_;
};

} // namespace Hollowmere
