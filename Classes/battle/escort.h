#pragma once

#include "Classes/unit/battle_unit.h"
#include "engine/motion.h"

#include <memory>

namespace Hollowmere {

/** Moves an effect with the figure that it belongs to, which may run on. */
class Escort : public pane::Span {
public:
    static Escort* create(const std::shared_ptr<QVBattleUnit>& unit, float seconds) {
        return pane::pooled<Escort>(unit, seconds);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& unit, float seconds);
    void start(pane::Node* target) override;
    void update(float progress) override;

protected:
    /** Where the effect should be now. */
    pane::Vec2 place();

    pane::Vec2 way_; // from the figure to the effect

private:
    std::weak_ptr<QVBattleUnit> unit_;
    pane::Vec2 figure_; // the last known place
};

/** Moves a missile to a fighter, who may run on. */
class Flight : public pane::Span {
public:
    static Flight* create(const std::shared_ptr<QVBattleUnit>& goal, float seconds) {
        return pane::pooled<Flight>(goal, seconds);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& goal, float seconds);
    void start(pane::Node* target) override;
    void update(float progress) override;

private:
    std::weak_ptr<QVBattleUnit> goal_;
    pane::Vec2 from_;
};

/** Moves a number with a figure, within the screen and apart from other numbers. */
class NumberEscort : public Escort {
public:
    static NumberEscort* create(const std::shared_ptr<QVBattleUnit>& unit, float seconds,
                                float rise) {
        return pane::pooled<NumberEscort>(unit, seconds, rise);
    }
    bool init(const std::shared_ptr<QVBattleUnit>& unit, float seconds, float rise);
    void start(pane::Node* target) override;
    void update(float progress) override;

private:
    pane::Vec2 start_; // from the figure to its first place
    float rise_ = 0;   // height by which it rises when it has been read
};

} // namespace Hollowmere
