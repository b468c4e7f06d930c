#pragma once

#include "tests/server/on_server.h"

/** A player who takes part in scheduled events. */
struct AtEvent : PlayerOnServer {
    AtEvent() {
        for (const char* order : {"level 60", "money 1 10000"}) follow(order);
    }

    /** The last packet with that ID that the player has received so far. */
    template <class Record>
    Record last(Player& who, Hollowmere::PacketId id) {
        std::vector<Player::Packet> packets = who.Settle();
        std::erase_if(packets, [id](const auto& packet) { return packet.id != id; });
        EXPECT_FALSE(packets.empty()) << "never received " << NameOf(id);
        return packets.empty() ? Record() : Player::Read<Record>(packets.back());
    }
};
