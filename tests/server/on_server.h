#pragma once

#include "tests/server/player.h"
#include "tests/support/data_files.h"
#include "tests/support/quiet_clock.h"

#include <gtest/gtest.h>

/** The servers with the game's own tables. Players are "甲" and so on. */
struct OnServer : testing::Test {
    /** Runs an order, as a journey does. */
    void follow(const std::string& order) {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow(order)) << order;
    }
    peers::Hero& hero(const char* name = "甲") { return *servers.world().findHero(name); }

    const DataFiles tables{"package/assets"};
    // Tests call tick themselves: ticks by real time would send packets between the answers.
    peers::Peers servers{{.ticks = false, .clock = quietClock()}};
};

/** The player "甲" on these servers. */
struct PlayerOnServer : OnServer {
    PlayerOnServer() { player.Enter("甲"); }

    /** Sends a request and waits for the answers. */
    void ask(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) {
        player.Ask(id, record);
        player.Settle();
    }
    /** Runs an order, and the changes that follow from it with time. */
    void followAndTick(const std::string& order) {
        follow(order);
        const std::lock_guard lock(servers.world().mutex);
        servers.world().tick();
    }

    Player player{servers};
};
