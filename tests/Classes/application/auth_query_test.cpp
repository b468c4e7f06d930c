/*
 * Checks that an authentication query ends with false while the application has no connection.
 */
#include "Classes/application/game_application.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

using namespace Hollowmere;

TEST(AuthQueryOfTheGame, EndsWithoutAConnection) {
    GameApplication application;
    XString answer;
    EXPECT_FALSE(application.QueryAuthResult(answer, "first", nullptr, true));
    EXPECT_FALSE(application.QueryAuthResult(answer, "first", "key", false));
    std::atomic<bool> ended = false;
    // This query needs the main loop to end, so it waits on a second thread while this one runs
    // the loop.
    std::thread asking([&] {
        EXPECT_FALSE(application.QueryAuthResult(answer, "first", "key", true));
        ended = true;
    });
    while (!ended) application.mainLoop();
    asking.join();
}
