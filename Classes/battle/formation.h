#pragma once

#include "Classes/att/skill_attribute.h"
#include "Classes/rules/formations_rules.h"
#include "Classes/unit/Forward.h"
#include "Classes/unit/battle_unit.h"
#include "engine/sprite.h"

#include <memory>

namespace Hollowmere {

class QVFormation;

/** The state of one fighter while a battle is replayed. */
struct QVFormationState {
    enum CommandMode { kWaiting = 0, kCommanding = 1, kMoving = 2 };

    std::shared_ptr<QVBattleUnit> unit; // null in a free slot
    QVFormation* formation = nullptr;   // the formation that contains this state
    REF<SkillAttribute> skill;          // skill of the command in progress
    int mode = kWaiting;
    int x = 0, y = 0; // on the server's grid
    int life = 0;     // as of the last message in the record
    int action = 0;   // see QVBattleScene::GetActionBarX
    int anger = 0;
    int maximumLife = 0;
    int speed = 0;     // action points gained in each step
    int baseSpeed = 0; // speed after a command
    int side = 0;
    int index = 0; // index in the battle player's table
    int stepFactor = 0;
    pane::Own<pane::Sprite> headIcon; // on the action bar
    float headGoal = -1;              // where its present movement on the bar ends; -1: none
    float headRests = 0;              // seconds for which it shows who is striking
    int shownLife = 0;                // life without the hits that are not shown yet
    bool hasFallen = false;           // its fall has been shown
    // Set by the light on the stage: 0 is none, 1 is full.
    float light = 1, named = 1;
    float pain = 0;  // seconds for which the figure glows
    float fear = -1; // seconds for which it has been in danger; negative: it is not
    // Where its last afterimage was left, and how long ago.
    pane::Vec2 seenAt;
    float sinceImage = 0, sinceGlow = 0; // seconds
    int commandRate = 1000;              // per mille
    // Over the whole fight.
    int casts = 0;        // of its skill
    int heaviest = 0;     // of the blows against it
    int64_t suffered = 0; // all of them together
};

/** One side of a battle. */
class QVFormation : public FormationRules {
public:
    using Lifes = std::array<int, kSlots>;

    /** The formation of the hero and its buddies. Empty without a hero. */
    static std::shared_ptr<QVFormation> make(const std::shared_ptr<QVHeroUnit>& hero);
    /** A formation of monsters, by their records; zero and unknown records leave a free slot. */
    static std::shared_ptr<QVFormation> make(const std::array<_GUID, kSlots>& monsters);

    /** Counts the living units and releases units that are ending. Returns the bonus. */
    FormationIntensifyAttribute* UpdateStates();
    void FlushAddtionLives();
    void CountDeath();
    void SaveLifes(Lifes& lifes) const;
    /** Units without life are removed. */
    void LoadLifes(const Lifes& lifes);

    /** The number of living units; -1 for monsters. */
    int get_ShownLives() const { return bonus ? livingCount : -1; }

    std::shared_ptr<QVHeroUnit> owner; // set when the side was created from a hero
    std::array<QVFormationState, kSlots> slots;
    int livingCount = 0;
    REF<FormationIntensifyAttribute> bonus; // null for monsters
};

} // namespace Hollowmere
