#pragma once

#include "Classes/battle/battle_player.h"

#include <vector>

namespace Hollowmere {

/** The light on the stage of a fight. It tells the viewer whom to watch.
 *
 *  A skill makes all others faint. In a crowd many strike at the same time: the light stays on one
 *  exchange of blows for a moment, and only its two fighters show their names. */
class Limelight {
public:
    using Fighters = std::vector<QVBattlePlayer::State>;
    using Units = std::vector<QVBattlePlayer::Unit>;

    /** All others become faint, until it is called with nobody. */
    void ShowOnly(const Fighters& fighters, Units units);
    /** An attack begins. It gets the light when the last exchange has been seen, or at once if it
     *  is decisive. */
    void ShowExchange(const QVBattlePlayer::Unit& striker, const QVBattlePlayer::Unit& target,
                      bool decisive);
    /** True for the fighters of the present exchange. */
    bool IsOn(const QVBattlePlayer::Unit& unit) const;
    void update(const Fighters& fighters, float seconds);

    /** A fight of so many is a crowd. */
    static constexpr size_t kCrowd = 5;

private:
    void light(QVFormationState& fighter, bool crowded, float seconds) const;

    Units only_; // empty: all
    Units exchange_;
    float shownFor_ = 0; // seconds since the exchange began
};

} // namespace Hollowmere
