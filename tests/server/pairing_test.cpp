/*
 * Checks pairWithNearest, in whose result the ranks at 0 and 1, 2 and 3 and so on are paired. A
 * table gives exact results for small counts, further tests check repeated rounds and an input
 * without a solution.
 */
#include "server/pairing.h"

#include <gtest/gtest.h>

#include <set>
#include <string>

using namespace peers;

namespace {

using Met = std::set<std::pair<size_t, size_t>>; // the smaller rank first

std::vector<size_t> pairs(size_t count, const Met& met) {
    return pairWithNearest(
        count, [&met](size_t one, size_t other) { return met.contains(std::minmax(one, other)); });
}

// With six, 0 takes 2; 1 with 3 would leave 4 and 5, who have met, so 1 takes 4 and 3 takes 5.
TEST(Pairing, EachMeetsTheNearestNewOne) {
    const struct {
        const char* why;
        size_t count;
        Met met;
        std::vector<size_t> pairs;
    } cases[] = {
        {"nobody", 0, {}, {}},
        {"one is alone", 1, {}, {0}},
        {"neighbours", 5, {}, {0, 1, 2, 3, 4}},
        {"the nearest new one", 4, {{0, 1}, {2, 3}}, {0, 2, 1, 3}},
        {"the last two have met", 6, {{0, 1}, {2, 3}, {4, 5}}, {0, 2, 1, 4, 3, 5}},
        {"only the first pair can help", 4, {{0, 2}, {2, 3}}, {0, 3, 1, 2}},
        {"all have met", 4, {{0, 1}, {0, 2}, {0, 3}, {1, 2}, {1, 3}, {2, 3}}, {0, 1, 2, 3}},
    };
    for (const auto& each : cases) EXPECT_EQ(pairs(each.count, each.met), each.pairs) << each.why;
}

TEST(Pairing, NobodyMeetsAgainInFiveRounds) {
    for (const size_t count : {10, 17, 60, 1001}) {
        Met met;
        for (int round = 0; round < 5; ++round) {
            const std::vector<size_t> found = pairs(count, met);
            EXPECT_EQ(std::set(found.begin(), found.end()).size(), count);
            // With an odd count the last one stays alone: for 17, the last pair starts at 14.
            for (size_t i = 0; i + 1 < count; i += 2)
                EXPECT_TRUE(met.insert(std::minmax(found[i], found[i + 1])).second) << count;
        }
    }
}

TEST(Pairing, EndsSoonWithoutASolution) {
    constexpr size_t kCount = 1000;
    Met met;
    // The last rank has met everybody, so no complete new pairing exists, and trying all
    // combinations of 1000 would practically never end.
    for (size_t other = 0; other + 1 < kCount; ++other) met.insert({other, kCount - 1});
    EXPECT_EQ(pairs(kCount, met).size(), kCount);
}

} // namespace
