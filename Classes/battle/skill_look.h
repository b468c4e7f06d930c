#pragma once

#include "Classes/battle/Forward.h"
#include "Classes/map/Forward.h"
#include "engine/geometry.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** How a skill changes the ground of a fight, besides its effects. It is known by the file of its
 *  effect: "effect/frost.tpxml" has the light and the trace of that name in the configuration. */
class SkillLook {
public:
    explicit SkillLook(const pyx_singlebyte::XString& effect);

    /** Loads the pictures, so that nothing falls after the blow has been felt. */
    void prepare() const;
    /** The colour of its element. */
    pane::Rgb light() const { return light_; }
    /** By how many degrees the whole place rolls under the blow; usually 0. */
    float roll() const { return roll_; }
    /** Everything but the fighters grows dark, and the caster stands in the light of the skill. */
    void illuminate(const ActionShape& caster, float seconds) const;
    /** Something remains on the ground where the skill hits. */
    void leaveTrace(const ActionShape& target) const;
    /** Some skills blow out the lamp of the place where they are used. */
    void putOutLamp(const QVBattleScene& stage) const;

private:
    pane::Rgb light_;
    float roll_;
    pyx_singlebyte::XString effect_, trace_, lamp_;
};

} // namespace Hollowmere
