/*
 * Checks that InGuise turns a keeper's file and a player's name into the same person wherever that
 * player is shown, and into different persons where players appear together. The tests compare the
 * resulting file names and collect them in sets, so that a set smaller than the number of players
 * reveals a double. Player names come from short lists or from the XML tables of residents and
 * guild guests.
 */
#include "Classes/unit/guise.h"

#include "framework/xml_document.h"
#include "tests/Classes/unit/hero_stage.h"
#include "tests/support/data_files.h"

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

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
                // The stem drops folder and extension, which leaves the part that figure, head and
                // portrait must share.
                return std::filesystem::path(InGuise(file.c_str(), player).c_str()).stem().string();
            };
            const std::string figure = shown("act/", ".act");
            EXPECT_EQ(shown("ui/image/head/", ".png"), figure);
            EXPECT_EQ(shown("ui/image/portrait/", ".png"), figure);
            persons.insert(figure);
        }
    // 6 keepers with 5 names each make 30 persons. The hero's own name is one of the five, so a
    // player who shared his figure would lower the count.
    EXPECT_EQ(persons.size(), 30u) << "nobody looks like the player's own hero";
    EXPECT_STREQ(InGuise("act/stone_guard.act", "阿芜").c_str(), "act/stone_guard.act");
}

/** They stand side by side on one page. */
TEST_F(GuiseTest, TellsTheLastSixteenOfTheTournamentApart) {
    const DataFiles assets{"package/assets"};
    const std::pair<const char*, std::vector<const char*>> kPlayers[] = {
        {"act/keeper1m.act", {"天灯老人", "秦不眠"}},
        {"act/keeper1f.act", {"叶落谁家", "宋晚来", "酒旗风"}},
        {"act/keeper2m.act", {"南柯", "祝长明", "容止", "花间一壶"}},
        {"act/keeper2f.act", {"墨鱼丸", "风铃儿"}},
        {"act/keeper3m.act", {"打更的阿福", "楚山孤"}},
        {"act/keeper3f.act", {"千山暮", "霜降", "一盏清茶"}},
    };
    for (const auto& [keeper, players] : kPlayers) {
        std::set<std::string> persons;
        // The keeper is the same for the whole row, so the names alone have to lead to different
        // persons.
        for (const char* player : players) persons.insert(InGuise(keeper, player).c_str());
        EXPECT_EQ(persons.size(), players.size()) << keeper;
    }
}

/** Lists show all members of a guild, or of one that comes from another server. */
TEST_F(GuiseTest, TellsTheMembersOfAGuildApart) {
    const DataFiles assets{"package/assets"};
    pyx_singlebyte::XmlParse residents, guests;
    LoadXmlFromFile(residents, "db/residents.xml", true, false);
    LoadXmlFromFile(guests, "db/guild_war.xml", true, false);
    std::map<std::string, std::string> keepers; // the figures of the residents
    std::map<std::string, std::set<std::string>> guilds;
    const auto join = [&](const std::string& guild, const XString& name, const XString& like) {
        const XString person = InGuise(keepers[like.c_str()].c_str(), name);
        // insert reports false if the guild already has this person, which names the member who
        // looks like another.
        EXPECT_TRUE(guilds[guild].insert(person.c_str()).second) << guild << ": " << name.c_str();
    };
    for (const auto& row : residents.get_Children()) {
        if (row->get_Name() != "resident") continue;
        const XString name = row->FindAttribValue("Name"), guild = row->FindAttribValue("Guild");
        const bool isMan = row->FindAttribValue("Sex") == "2";
        // The figure is stored before join is called, because join looks it up, here under the
        // resident's own name.
        keepers[name.c_str()] = std::string("act/keeper") +
                                row->FindAttribValue("Profession").c_str() +
                                (isMan ? "m.act" : "f.act");
        if (!guild.IsEmpty()) join(guild.c_str(), name, name);
    }
    // Guests have no figure of their own and borrow that of the resident in Like, so this loop has
    // to run after all residents are stored.
    for (const auto& guild : guests.get_Children())
        for (const auto& member : guild->get_Children())
            join(guild->FindAttribValue("Name").c_str(), member->FindAttribValue("Name"),
                 member->FindAttribValue("Like"));
    // Without guilds the checks in join would never run, so tables that turn out empty must fail
    // here.
    EXPECT_GT(guilds.size(), 16u);
}
