#pragma once

// Forward declarations of battles.

namespace Hollowmere {

class FightLayer;
class FightScene;
class FightStage;
class QVBattlePlayer;
class QVBattleScene;
class QVFormation;
struct QVFormationState;

} // namespace Hollowmere
