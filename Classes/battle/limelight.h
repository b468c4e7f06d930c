#pragma once

#include "Classes/battle/battle_player.h"

#include <vector>

namespace Hollowmere {

/** The light on the stage of a fight. It tells the viewer whom to watch.
 *
 *  It is on the present exchange of blows: only its two fighters show their names, and the striker
 *  stands before all others. In a crowd, who is struck stands in a ring, and the others in the
 *  shade. During a skill only those whom it concerns show names, life and states. */
class Limelight {
public:
    using Fighters = std::vector<QVBattlePlayer::State>;
    using Units = std::vector<QVBattlePlayer::Unit>;

    /** The labels and states of all others are hidden, until it is called with nobody. */
    void ShowOnly(const Fighters& fighters, Units units);
    /** An attack begins. */
    void ShowExchange(const QVBattlePlayer::Unit& striker, const QVBattlePlayer::Unit& target);
    /** The light of a skill falls on all who stand around this place of the ground. */
    void Flash(pane::Vec2 place, pane::Rgb color) { flash_ = {place, color, 1}; }
    /** Who is being attacked, or null. */
    const ActionShape* get_Target() const;
    /** True for the fighters of the present exchange. */
    bool IsOn(const QVBattlePlayer::Unit& unit) const;
    void update(const Fighters& fighters, float seconds);

    /** A fight of so many is a crowd. */
    static constexpr size_t kCrowd = 5;
    static bool IsCrowd(const Fighters& fighters) { return fighters.size() >= kCrowd; }

private:
    struct FlashOfSkill {
        pane::Vec2 place;
        pane::Rgb color;
        float strength = 0; // it fades from 1 to 0
    };
    void light(QVFormationState& fighter, bool crowded, float seconds) const;
    static pane::Rgb ambient(const QVFormationState& fighter, bool crowded);
    pane::Rgb reflected(pane::Rgb color, pane::Vec2 place) const;

    FlashOfSkill flash_;
    Units only_; // empty: all
    Units exchange_;
    float shownFor_ = 0; // seconds since the exchange began
};

} // namespace Hollowmere
