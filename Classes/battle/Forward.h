#pragma once

// Battles by name.

namespace Hollowmere {

class FightLayer;
class FightScene;
class QVBattlePlayer;
class QVBattleScene;

} // namespace Hollowmere
