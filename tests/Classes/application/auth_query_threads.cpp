/*
 * Checks that AuthQuery::ask blocks its thread until another one posts an answer or gives up.
 */
#include "Classes/application/auth_query.h"

#include <gtest/gtest.h>

#include <thread>

using namespace Hollowmere;

TEST(AuthQuery, WaitsForTheAnswerOnAnotherThread) {
    AuthQuery query;
    XString answer;
    // Calls end after the request has been taken, so an answer cannot come before the question.
    const auto ask = [&](const auto& end) {
        bool heard = false;
        std::thread asking([&] { heard = query.ask("first", "key", answer); });
        while (query.takeRequests().empty()) std::this_thread::yield();
        end();
        asking.join();
        return heard;
    };
    // An answer with another key also ends the wait, but without a result.
    EXPECT_FALSE(ask([&] { query.post("another key", "answer"); }));
    EXPECT_FALSE(ask([&] { query.giveUp(); }));
    EXPECT_TRUE(answer.IsEmpty());
    EXPECT_TRUE(ask([&] { query.post("key", "answer"); }));
    EXPECT_STREQ(answer, "answer");
}
