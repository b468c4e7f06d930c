#include "Classes/unit/guise.h"

#include "tests/support/data_files.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <set>

using namespace Hollowmere;

/** Lists show the head or portrait of another player; in a fight, the same person must stand there.
 */
TEST(Guise, IsTheSamePersonInAllPictures) {
    const DataFiles assets{"package/assets"};
    std::set<std::string> persons;
    for (const char* keeper :
         {"keeper1m", "keeper1f", "keeper2m", "keeper2f", "keeper3m", "keeper3f"})
        for (const char* player : {"a", "b", "c", "d", ""}) {
            const auto shown = [&](const std::string& folder, const char* type) {
                const std::string file = folder + keeper + type;
                return std::filesystem::path(InGuise(file.c_str(), player).c_str()).stem().string();
            };
            const std::string figure = shown("act/", ".act");
            EXPECT_EQ(shown("ui/image/head/", ".png"), figure);
            EXPECT_EQ(shown("ui/image/portrait/", ".png"), figure);
            persons.insert(figure);
        }
    EXPECT_EQ(persons.size(), 30u);
    EXPECT_STREQ(InGuise("act/stone_guard.act", "a").c_str(), "act/stone_guard.act");
}
