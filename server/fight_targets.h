#pragma once

#include "server/fight_actor.h"

namespace peers {

// Whom a fighter reaches among all of a battle.

/** The target of a plain blow. A leader's followers stand in the way until the last of them has
 *  fallen. */
Actor& nearestOpponent(std::vector<Actor>& all, const Actor& actor);
/** The targets of the fighter's skill. It runs to the first one. */
std::vector<Actor*> targetsOfSkill(std::vector<Actor>& all, const Actor& actor);
/** The opponents beside the targets, if the skill spreads to them. */
std::vector<Actor*> besideTargets(std::vector<Actor>& all, const Actor& actor,
                                  const std::vector<Actor*>& targets);

} // namespace peers
