#pragma once

#include "tests/server/player.h"
#include "tests/support/data_files.h"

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
    peers::Peers servers;
};
