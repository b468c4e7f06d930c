#pragma once

#include "Classes/unit/Forward.h"
#include "engine/geometry.h"
#include "engine/motion.h"

#include <memory>

namespace Hollowmere {

/** Moves a figure away from its place on the ground, to which it usually returns. Meanwhile the
 *  fight may move this place. */
class Excursion : public pane::Span {
public:
    using Unit = std::shared_ptr<QVBattleUnit>;

    /** A blow throws the figure back at once. */
    static Excursion* recoil(const Unit& unit, float distance);
    /** The blow that fells a figure throws it away, and it stays there. */
    static Excursion* flight(const Unit& unit, float distance);
    /** A step towards somebody and back. */
    static Excursion* lunge(const Unit& unit, float distance, float seconds);
    /** The figure leaps to somebody, strikes after that time, and leaps back. */
    static Excursion* leap(const Unit& unit, pane::Vec2 way, float height, float untilBlow);
    /** A hop forwards, as of somebody who can hardly wait. */
    static Excursion* hop(const Unit& unit, float distance);
    /** The figure leaps to its place from the side, in two hops. */
    static Excursion* entrance(const Unit& unit, float distance);
    /** The figure falls from above the screen onto its place. */
    static Excursion* landing(const Unit& unit, float seconds);

    /** Which part of the way the figure is away, at a part of the time. */
    using Course = pane::Vec2 (*)(float progress);
    bool init(const Unit& unit, pane::Vec2 way, Course course, float seconds, bool returns = true);
    void start(pane::Node* target) override;
    void update(float progress) override;

private:
    std::weak_ptr<QVBattleUnit> unit_;
    pane::Vec2 way_;
    Course course_ = nullptr;
    bool returns_ = true;
    float leap_ = 0;  // its height
    pane::Vec2 from_; // the place on the ground at the start
};

} // namespace Hollowmere
