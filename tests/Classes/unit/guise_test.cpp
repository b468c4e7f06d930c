#include "Classes/unit/guise.h"

#include "tests/Classes/unit/hero_stage.h"
#include "tests/support/data_files.h"

#include <filesystem>
#include <set>

using namespace Hollowmere;

class GuiseTest : public HeroStage {};

/** Lists show the head or portrait of another player; in a fight, the same person must stand
 *  there. */
TEST_F(GuiseTest, IsTheSamePersonInAllPictures) {
    const DataFiles assets{"package/assets"};
    const std::string own = hero->get_Name().c_str();
    std::set<std::string> persons;
    for (const char* keeper :
         {"keeper1m", "keeper1f", "keeper2m", "keeper2f", "keeper3m", "keeper3f"})
        for (const char* player : {"阿芜", "柳三更", "南柯", "小满", own.c_str()}) {
            const auto shown = [&](const std::string& folder, const char* type) {
                const std::string file = folder + keeper + type;
                return std::filesystem::path(InGuise(file.c_str(), player).c_str()).stem().string();
            };
            const std::string figure = shown("act/", ".act");
            EXPECT_EQ(shown("ui/image/head/", ".png"), figure);
            EXPECT_EQ(shown("ui/image/portrait/", ".png"), figure);
            persons.insert(figure);
        }
    EXPECT_EQ(persons.size(), 30u) << "nobody looks like the player's own hero";
    EXPECT_STREQ(InGuise("act/stone_guard.act", "阿芜").c_str(), "act/stone_guard.act");
}
