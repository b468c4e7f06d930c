#pragma once

#include "Classes/battle/formation.h"
#include "Classes/netpkt/net_stream.h"
#include "Classes/rules/battle_codes.h"

#include <memory>
#include <optional>
#include <vector>

namespace Hollowmere {

/** Replays the record of a battle that the server has computed.
 *
 *  A record contains the map, the fighters and then their actions, one by one. The player keeps the
 *  state of both sides and reports every change through its hooks; it draws nothing and has no
 *  clock. Hits are collected in their attack, which is reported when it is complete. A record
 *  always gives the same result, however it is watched. */
class QVBattlePlayer : public BattleCodes {
public:
    /** Also retains the side that contains it: a hit may be shown after the battle has ended. */
    using State = std::shared_ptr<QVFormationState>;
    using Unit = std::shared_ptr<QVBattleUnit>;

    struct AttackInfo {
        struct Hit {
            State state;
            int amount; // negative: healing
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
        int moveX = -1, moveY = -1; // the attacker first steps to this place
        // The target's new value on the action bar when the hit lands.
        int deferredAction = -1;
        State deferredState;
        State attackerState; // set for a skill
    };

    virtual ~QVBattlePlayer() = default;

    /** Call once, with a packet from which nothing was read. False when the record is invalid. */
    bool Initialize(NetReadStream packet);
    /** Reads one action. Returns 1 after a step of time, -1 at the end or in a damaged record, else
     *  0. */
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
    /** `jump`: the unit starts to wait. */
    virtual void OnPlayActionChanged(const State& state, int value, bool jump) = 0;
    virtual void OnPlayAngerChanged(const State& state, int anger) = 0;
    /** Takes over the attack and clears it. */
    virtual void OnPlayAttack(AttackInfo& attack) = 0;
    /** The number of living units on each side, -1 for monsters. At the start `state` is empty. */
    virtual void OnPlayDead(const State& state, int livesA, int livesB) = 0;
    virtual void OnPlayBufferChanged(const State& state, int buffer, bool add) = 0;
    virtual void OnPlayTurnBack(const Unit& unit) = 0;
    virtual void OnplayInCmd(const State& state) = 0;
    virtual void OnWait(const State& state) = 0;

    AttackInfo attack_; // the attack whose hits are being collected

private:
    /** The reader of one kind of action; false when the record ends too early. */
    using Operation = bool (QVBattlePlayer::*)(const State&);
    static const Operation kOperations[kEnd];

    bool readDefines();
    bool readDefine(uint8_t kind);
    /** Returns an empty state when there is no such unit. */
    State findState(size_t index) const;
    State readState();
    /** Reads fields like those of WIRE_ORDER. */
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
    std::vector<uint8_t> record_;         // the packet
    std::optional<NetReadStream> reader_; // reads from record_
};

} // namespace Hollowmere
