#pragma once

#include "Classes/battle/limelight.h"
#include "engine/node.h"

#include <utility>
#include <vector>

namespace Hollowmere {

/** The ground of a fight, seen from near: it is enlarged so that the fighters fill the screen.
 *
 *  The battle's own view zooms within it when a skill begins. */
class FightStage : public pane::Node {
public:
    static FightStage* create(pane::Size screen);
    bool init(pane::Size screen);

    /** Keeps all fighters in the picture until they have disappeared, with the place behind them,
     *  and moves closer to the winners. While a skill begins, it turns to its fighter; `caster` is
     *  null at other times. */
    void Follow(const std::vector<QVBattlePlayer::State>& fighters, const ActionShape* caster,
                float seconds);
    /** Places the labels of the fighters, whose size must not change with the zoom. */
    void visit() override;
    /** One side has lost all its fighters. */
    static bool IsDecided(const std::vector<QVBattlePlayer::State>& fighters);
    /** Nobody is falling at the moment. */
    static bool IsCalm(const std::vector<QVBattlePlayer::State>& fighters);
    /** Shakes the view and brings it nearer for a moment. A strength of 1 is a heavy blow. */
    void Shake(float strength);
    /** The whole place rolls like a ship, at first by so many degrees, and comes to rest. */
    void Roll(float degrees);
    /** The picture jumps nearer to a heavy blow and slowly falls back. `nearer` is a part of the
     *  zoom; it becomes less where the striker, who may be null, would leave the picture. */
    void ShowNear(const ActionShape& struck, const ActionShape* striker, float nearer);
    /** The view turns to this leader, whose fall ends the fight, until he has disappeared. */
    void WatchFall(const QVBattlePlayer::Unit& leader) { falling_ = leader; }
    /** Stops the movement of a figure for a moment, so that a blow is felt. */
    void HoldStill(pane::Node* figure, float seconds);
    float get_Zoom() const { return view_.zoom; }
    Limelight& get_Light() { return light_; }
    /** The visible part below the controls, in points of a node of the map. */
    pane::Rect WindowOf(const pane::Node& node) const;

private:
    enum class Framing { WithPlace, Fighters, Winners };
    struct View {
        pane::Vec2 middle;
        float zoom;
        float left, right; // ends of the fighters' ground
    };
    /** How far the view turns to somebody, as a part of the way, and how near it comes. */
    struct Turn {
        float way, zoom;
    };
    /** The place of a blow, and how much nearer it is shown at the moment. */
    struct Closeup {
        pane::Vec2 place;
        float nearer = 0;
    };
    /** The middle of a figure's body, on the stage. */
    pane::Vec2 bodyOf(const ActionShape& figure) const;
    View viewOf(Framing framing) const;
    View turnedView(const ActionShape* caster, const ActionShape* falling) const;
    View turned(View view, const ActionShape& watched, Turn turn) const;
    View withEnds(View view) const;
    float nearestWith(const ActionShape& figure, pane::Vec2 place) const;
    std::pair<float, float> endsOfTeams() const;
    void approach(const View& goal, bool isUrgent, float seconds);
    void sway(float seconds);
    void show(pane::Vec2 aside);
    void tilt(float degrees);

    std::vector<QVBattlePlayer::State> fighters_;
    std::weak_ptr<QVBattleUnit> falling_;
    Limelight light_;
    View view_{}; // begins with the whole ground
    Closeup closeup_;
    float shaking_ = 0;
    float roll_ = 0;       // degrees at its beginning
    float rollingFor_ = 0; // seconds
    float shownFor_ = 0;   // seconds
};

} // namespace Hollowmere
