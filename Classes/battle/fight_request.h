#pragma once

#include "Classes/unit/Forward.h"
#include "framework/guid.h"
#include "framework/xstring.h"

#include <cstdint>
#include <utility>

namespace Hollowmere {

/** The fight that the server was asked for. There is one at a time: until it comes, or will not
 *  come any more, the hero asks for no other one. It may have a story that is told when it is won.
 */
class FightRequest {
public:
    static bool Waits() { return waits_; }
    static void Begin(const _GUID& story = {});
    static void Came() { waits_ = false; }
    /** There is none, or it is lost: nothing is told either. */
    static void End();
    /** The script that the hero has won with the fight, or zero; once. */
    static _GUID TakeStory() { return std::exchange(story_, {}); }
    /** Begins, asks for the fight against somebody on a map, and waits. */
    static void Fight(const QVPopulaceUnit& monster, const _GUID& story = {});
    /** Offers stamina to a hero who has too little for it. */
    static bool CanPay(const QVHeroUnit& hero, const QVPopulaceUnit& monster);
    /** The path of the unit's map, below "scene/". */
    static pyx_singlebyte::XString SceneOf(const QVPopulaceUnit& unit);
    /** Asks for the fight, or for what a chest holds, of that unit of a map. The path is below
     *  "scene/". */
    static void Send(uint32_t unitId, const pyx_singlebyte::XString& scene);
    /** Covers the screen, for a while at most. */
    static void AddDelayLoading();

private:
    static inline bool waits_ = false;
    static inline _GUID story_;
};

} // namespace Hollowmere
