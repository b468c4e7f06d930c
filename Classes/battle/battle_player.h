#pragma once

#include "Classes/battle/formation.h"
#include "Classes/netpkt/net_stream.h"
#include "Classes/rules/battle_codes.h"

#include <memory>
#include <optional>
#include <vector>

namespace Hollowmere {

/** Replays the record of a battle that the server has fought.
 *
 * A record names the map and the fighters, and then tells what they do, action by action. The
 * player keeps how both sides stand and reports everything through its hooks; it draws nothing and
 * has no clock. Blows are gathered with the attack that deals them, which is reported when it is
 * complete. The same record always leads to the same end, however it is watched. */
class QVBattlePlayer : public BattleCodes {
public:
    /** Shares the side that holds it: whoever shows a blow later may outlive the battle. */
    using State = std::shared_ptr<QVFormationState>;
    using Unit = std::shared_ptr<QVBattleUnit>;

    struct AttackInfo {
        struct Hit {
            State state;
            int amount; // negative heals
            bool critical;
        };
        struct BufferGain {
            Unit unit;
            int buffer;
        };

        Unit attacker, target;
        REF<SkillAttribute> skill; // null for a plain attack
        std::vector<Hit> hits;
        std::vector<Unit> dodges, blocks;
        std::vector<BufferGain> bufferGains;
        int moveX = -1, moveY = -1; // the attacker steps there first
        // What the target's place on the action bar becomes when the blow lands.
        int deferredAction = -1;
        State deferredState;
        State attackerState; // of a skill
    };

    virtual ~QVBattlePlayer() = default;

    /** Once, with a packet that nobody has read from. False when the record makes no sense. */
    bool Initialize(NetReadStream packet);
    /** Reads one action. 1 after a step of time, -1 after the end, which damaged records also come
     *  to; 0 after everything else. */
    int PlayOneAction();

    const XString& get_SceneName() const { return sceneName_; }
    const QVFormation& get_Side(int side) const { return *sides_[side]; }
    /** In the order of the record. */
    const std::vector<State>& get_States() const { return states_; }

protected:
    static void ClearAttackInfo(AttackInfo& attack) { attack = {}; }

    virtual bool InitScene() { return true; }
    virtual void OnPlayMove(const Unit& unit, int x, int y, bool animated) = 0;
    virtual void OnPlayFinished() = 0;
    /** `jump`: the unit waits from now on. */
    virtual void OnPlayActionChanged(const State& state, int value, bool jump) = 0;
    virtual void OnPlayAngerChanged(const State& state, int anger) = 0;
    /** Takes over the attack and clears it. */
    virtual void OnPlayAttack(AttackInfo& attack) = 0;
    /** How many live on each side, -1 for monsters. The state is empty at the start. */
    virtual void OnPlayDead(const State& state, int livesA, int livesB) = 0;
    virtual void OnPlayBufferChanged(const State& state, int buffer, bool add) = 0;
    virtual void OnPlayTurnBack(const Unit& unit) = 0;
    virtual void OnplayInCmd(const State& state) = 0;
    virtual void OnWait(const State& state) = 0;

    AttackInfo attack_; // being gathered

private:
    /** What a unit does; false when the record is cut off there. */
    using Operation = bool (QVBattlePlayer::*)(const State&);
    static const Operation kOperations[kEnd];

    bool readDefines();
    bool readDefine(uint8_t kind);
    /** Empty when there is no such unit. */
    State findState(size_t index) const;
    State readState();
    /** Reads fields as WIRE_ORDER tells them. */
    template <class... Fields>
    bool read(Fields&&... fields);
    bool playAction(uint8_t code);
    void playStep();
    void reportLives(const State& dead);
    void presentAttack();

    bool wait(const State& state);
    bool command(const State& state);
    bool anger(const State& state);
    bool move(const State& state);
    bool stepForward(const State& state);
    bool attack(const State& state);
    bool skill(const State& state);
    bool hit();
    bool dodge(const State& state);
    bool block(const State& state);
    bool pair(const State& state);
    bool death(const State& state);
    bool bufferGain(const State& state);
    bool bufferLoss(const State& state);
    bool turnBack(const State& state);

    XString sceneName_;
    std::shared_ptr<QVFormation> sides_[2] = {std::make_shared<QVFormation>(),
                                              std::make_shared<QVFormation>()};
    std::vector<State> states_;
    std::vector<uint8_t> record_;         // as a packet
    std::optional<NetReadStream> reader_; // over the record
};

} // namespace Hollowmere
