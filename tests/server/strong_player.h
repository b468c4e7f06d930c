/*
 * Prepares a strong hero and keeps what the server answers. A test calls ask(), which replaces the
 * kept answers, and then looks at them with told() or last().
 */
#pragma once

#include "tests/server/on_server.h"

#include <algorithm>

/** A strong player who records all answers of the server. */
struct StrongPlayer : OnServer {
    StrongPlayer() {
        player.Enter("甲");
        for (const char* order : {"level 60", "dressed 60", "money 1 1000", "value 28 10"})
            follow(order);
    }

    void ask(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) {
        /* Takes away what earlier actions still bring, so that the answers belong to this request. */
        player.Settle();
        player.Ask(id, record);
        answers = player.Settle();
    }
    bool told(Hollowmere::PacketId id) const {
        return std::ranges::any_of(answers, [id](const auto& one) { return one.id == id; });
    }
    template <class Record>
    Record last(Hollowmere::PacketId id) const {
        /* Stays as constructed if no such packet came. */
        Record record;
        for (const Player::Packet& packet : answers)
            if (packet.id == id) record = Player::Read<Record>(packet);
        return record;
    }

    Player player{servers};
    std::vector<Player::Packet> answers;
};
