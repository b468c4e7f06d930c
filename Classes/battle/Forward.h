#pragma once

// Battles by name.

namespace Hollowmere {

class FightLayer;
class FightScene;
class QVBattlePlayer;
class QVBattleScene;
class QVFormation;
struct QVFormationState;

} // namespace Hollowmere
