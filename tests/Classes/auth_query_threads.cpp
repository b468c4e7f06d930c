/*
 * Lets a second thread ask a GameApplication for the answer to a key, while the test thread posts
 * an answer or runs the main loop until the wait ends.
 */
#include "Classes/application/game_application.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

using namespace Hollowmere;

TEST(AuthQuery, WaitsForTheAnswerOnAnotherThread) {
    GameApplication application;
    XString answer;
    EXPECT_FALSE(application.QueryAuthResult(answer, "first", nullptr, true));
    EXPECT_FALSE(application.QueryAuthResult(answer, "first", "key", false));

    // The answer may be posted before or after the thread begins to wait, and the result must be
    // the same. After the join, heard can be read without a lock.
    const auto ask = [&](const char* answeredKey) {
        bool heard = false;
        std::thread asking(
            [&] { heard = application.QueryAuthResult(answer, "first", "key", true); });
        application.PostAuthResult("answer", answeredKey);
        asking.join();
        return heard;
    };
    EXPECT_FALSE(ask("another key"));
    EXPECT_TRUE(answer.IsEmpty());
    EXPECT_TRUE(ask("key"));
    EXPECT_STREQ(answer, "answer");
}

TEST(AuthQuery, EndsWithoutAConnection) {
    GameApplication application;
    XString answer;
    std::atomic<bool> ended = false;
    std::thread asking([&] {
        EXPECT_FALSE(application.QueryAuthResult(answer, "first", "key", true));
        ended = true;
    });
    while (!ended) application.mainLoop();
    asking.join();
}
