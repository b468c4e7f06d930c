#pragma once

#include "Classes/att/skill_attribute.h"
#include "Classes/rules/formations_rules.h"
#include "Classes/unit/Forward.h"
#include "Classes/unit/battle_unit.h"
#include "engine/sprite.h"

#include <memory>

namespace Hollowmere {

class QVFormation;

/** How one fighter stands while a battle is replayed. */
struct QVFormationState {
    enum CommandMode { kWaiting = 0, kCommanding = 1, kMoving = 2 };

    std::shared_ptr<QVBattleUnit> unit; // empty in a free slot
    QVFormation* formation = nullptr;   // which holds this
    REF<SkillAttribute> skill;          // of the command in progress
    int mode = kWaiting;
    int x = 0, y = 0; // on the server's grid
    int life = 0;     // as the server told it last
    int action = 0;   // see QVBattleScene::GetActionBarX
    int anger = 0;
    int maximumLife = 0;
    int speed = 0;     // action gained in each step
    int baseSpeed = 0; // after a command
    int side = 0;
    int index = 0; // in the battle player's table
    int stepFactor = 0;
    pane::Own<pane::Sprite> headIcon; // on the action bar
    float headGoal = -1;              // where its step of the bar ends; -1 for none
    int shownLife = 0;                // blows that have not landed yet are not in it
    bool hasFallen = false;           // was seen to
    int commandRate = 1000;           // per mille
};

/** One side of a battle. */
class QVFormation : public FormationRules {
public:
    using Lifes = std::array<int, kSlots>;

    /** As the hero and its buddies stand. Empty without a hero. */
    static std::shared_ptr<QVFormation> make(const std::shared_ptr<QVHeroUnit>& hero);
    /** Monsters, by their records; zero and unknown ones leave a free slot. */
    static std::shared_ptr<QVFormation> make(const std::array<_GUID, kSlots>& monsters);

    /** Counts the living and lets go of who is ending. Answers the bonus. */
    FormationIntensifyAttribute* UpdateStates();
    void FlushAddtionLives();
    void CountDeath();
    void SaveLifes(Lifes& lifes) const;
    /** Who has no life left is gone. */
    void LoadLifes(const Lifes& lifes);

    /** -1 for monsters. */
    int get_ShownLives() const { return bonus ? livingCount : -1; }

    std::shared_ptr<QVHeroUnit> owner; // of a side that was made from a hero
    std::array<QVFormationState, kSlots> slots;
    int livingCount = 0;
    REF<FormationIntensifyAttribute> bonus; // only players have one
};

} // namespace Hollowmere
