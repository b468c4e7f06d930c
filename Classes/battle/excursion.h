#pragma once

#include "Classes/battle/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/geometry.h"
#include "engine/motion.h"

#include <memory>

namespace Hollowmere {

/** Moves a figure away from its place on the ground, to which it returns. Meanwhile the fight may
 *  move this place. */
class Excursion : public pane::Span {
public:
    using Unit = std::shared_ptr<QVBattleUnit>;

    /** A blow throws the figure back at once. */
    static Excursion* recoil(const Unit& unit, float distance);
    /** The blow that fells a figure throws it far away, where it stays. */
    static Excursion* flight(const Unit& unit, float distance);
    /** A step towards somebody and back. */
    static Excursion* lunge(const Unit& unit, float distance, float seconds);
    /** A hop forwards, as of somebody who can hardly wait. */
    static Excursion* hop(const Unit& unit, float distance);
    /** The figure falls from above the screen onto its place. */
    static Excursion* landing(const Unit& unit, float seconds);

    /** Which part of the way the figure is away, at a part of the time. */
    using Course = pane::Vec2 (*)(float progress);
    bool init(const Unit& unit, pane::Vec2 way, Course course, float seconds);
    void update(float progress) override;

private:
    std::weak_ptr<QVBattleUnit> unit_;
    pane::Vec2 way_;
    Course course_ = nullptr;
};

} // namespace Hollowmere
