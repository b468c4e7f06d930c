#pragma once

#include "Classes/battle/battle_player.h"

#include <vector>

namespace Hollowmere {

/** The light on the stage of a fight. It tells the viewer whom to watch.
 *
 *  A skill makes all others faint. In a crowd the light is on the present exchange of blows, and
 *  only its two fighters show their names. */
class Limelight {
public:
    using Fighters = std::vector<QVBattlePlayer::State>;
    using Units = std::vector<QVBattlePlayer::Unit>;

    /** All others become faint, until it is called with nobody. */
    void ShowOnly(const Fighters& fighters, Units units);
    /** An attack begins. */
    void ShowExchange(const QVBattlePlayer::Unit& striker, const QVBattlePlayer::Unit& target);
    /** Who is being attacked in a crowd, or null. */
    const ActionShape* get_Target() const;
    /** True for the fighters of the present exchange. */
    bool IsOn(const QVBattlePlayer::Unit& unit) const;
    void update(const Fighters& fighters, float seconds);

    /** A fight of so many is a crowd. */
    static constexpr size_t kCrowd = 5;

private:
    void light(QVFormationState& fighter, float seconds) const;

    Units only_; // empty: all
    Units exchange_;
    float shownFor_ = 0; // seconds since the exchange began
    bool crowded_ = false;
};

} // namespace Hollowmere
