#pragma once

#include "Classes/battle/battle_player.h"

#include <string>

/** The state of all fighters as a text. */
inline std::string StandingOf(const Hollowmere::QVBattlePlayer& battle) {
    std::string text;
    for (const auto& state : battle.get_States())
        text += std::to_string(state->life) + "@" + std::to_string(state->x) + "," +
                std::to_string(state->y) + ":" + std::to_string(state->action) + " ";
    return text + std::to_string(battle.get_Side(0).livingCount) + "-" +
           std::to_string(battle.get_Side(1).livingCount);
}

/** Replays a battle without showing it. */
class SilentBattle : public Hollowmere::QVBattlePlayer {
public:
    /** A record without its packet's header. */
    bool read(const std::vector<uint8_t>& record) {
        std::vector<uint8_t> packet(sizeof(Iocp::NetHeader));
        packet.insert(packet.end(), record.begin(), record.end());
        return Initialize(Hollowmere::NetReadStream(packet.data(), uint32_t(packet.size())));
    }
    /** Plays the record to its end and returns the number of actions. */
    int playToEnd() {
        int actions = 1;
        while (PlayOneAction() >= 0) ++actions;
        return actions;
    }

protected:
    void OnPlayMove(const Unit&, int, int, bool) override {}
    void OnPlayFinished() override {}
    void OnPlayActionChanged(const State&, int, bool) override {}
    void OnPlayAngerChanged(const State&, int) override {}
    void OnPlayAttack(AttackInfo& attack) override { ClearAttackInfo(attack); }
    void OnPlayDead(const State&, int, int) override {}
    void OnPlayBufferChanged(const State&, int, bool) override {}
    void OnPlayTurnBack(const Unit&) override {}
    void OnplayInCmd(const State&) override {}
    void OnWait(const State&) override {}
};
