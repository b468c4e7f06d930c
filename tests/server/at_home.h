#pragma once

#include "Classes/netpkt/home_records.h"
#include "server/features/home.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"

#include <gtest/gtest.h>

/** A player whose home has everything, and the server's view of it. */
struct AtHome : testing::Test {
    AtHome() {
        player.Enter("甲");
        for (const char* order :
             {"level 45", "money 0 1000000", "money 1 1000", "home 0 40", "home 1 40", "home 3 40"})
            follow(order);
    }

    void follow(const std::string& order) {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow(order)) << order;
    }
    /** All requests so far have been answered: this one always is. */
    void settle() {
        player.received.clear();
        player.Ask(70, Hollowmere::NetPacket_Int(0));
        while (true) {
            const auto packet = player.Next();
            if (packet.id == 70 || packet.bytes.empty()) break;
        }
    }
    void ask(uint16_t id, const Hollowmere::NetPacket& record) {
        player.Ask(id, record);
        settle();
    }
    void act(Hollowmere::HomeFuncEvent what, int32_t how = 0) {
        ask(91, Hollowmere::NetPacket_IntInt(what, how));
    }
    Hollowmere::HomeState& home() { return servers.world().get<peers::Home>().of(hero()); }
    peers::Hero& hero() { return *servers.world().findHero("甲"); }

    const DataFiles tables{"package/assets"};
    peers::Peers servers;
    Player player{servers};
};
