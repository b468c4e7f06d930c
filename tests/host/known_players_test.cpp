#include "engine/device.h"
#include "host/known_players.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

namespace {

using host::KnownPlayer;
using host::KnownPlayers;

struct Desk : pane::Device {
    TemporaryFolder folder;
    pane::XString writablePath() override { return folder.path().c_str(); }
};

/** Each step reads the file again, like a new start. */
class KnownPlayersTest : public testing::Test {
protected:
    KnownPlayersTest() { pane::Device::install(&desk); }
    ~KnownPlayersTest() override { pane::Device::install(nullptr); }

    /** The listed players, as "account/hero", with "+" for a pass. */
    static std::string listed() {
        std::string text;
        for (const KnownPlayer& each : KnownPlayers().listed())
            text += std::string(text.empty() ? "" : " ") + each.account.c_str() + "/" +
                    each.hero.c_str() + (each.pass ? "+" : "");
        return text;
    }

    Desk desk;
};

TEST_F(KnownPlayersTest, ThePassOfANewcomerIsSavedUntilSomebodyPlaysWithIt) {
    KnownPlayer first = KnownPlayers().newcomer();
    EXPECT_TRUE(first.pass.name.view().starts_with("quick-"));
    EXPECT_TRUE(KnownPlayers().put(first));
    EXPECT_EQ(std::filesystem::status(desk.folder / "accounts").permissions(),
              std::filesystem::perms::owner_all);
    EXPECT_EQ(listed(), "") << "he has only tried to begin";
    EXPECT_TRUE(KnownPlayers().newcomer().pass.name == first.pass.name);
    EXPECT_TRUE(KnownPlayers().newcomer().pass.password == first.pass.password);
    first.hero = "大哥";
    KnownPlayers().put(first);
    EXPECT_FALSE(KnownPlayers().newcomer().pass.name == first.pass.name);
}

TEST_F(KnownPlayersTest, EachPlayerIsListedOnceTheNewestFirst) {
    const host::Pass one{"quick-1", "1"}, two{"quick-2", "2"};
    const struct {
        KnownPlayer player;
        const char* listed;
    } steps[] = {
        {{.hero = "大哥", .pass = one}, "/大哥+"},
        {{.account = "Sister"}, "Sister/ /大哥+"},
        {{.account = "Sister", .hero = "妹妹"}, "Sister/妹妹 /大哥+"},
        {{.account = " sister "}, " sister /妹妹 /大哥+"}, // on another server she has no hero
        {{.hero = "大哥", .pass = two}, "/大哥+  sister /妹妹 /大哥+"}, // another one of that name
        {{.account = "brother", .pass = one}, "brother/大哥+ /大哥+  sister /妹妹"},
        {{.account = "brother", .hero = "大哥"}, "brother/大哥+ /大哥+  sister /妹妹"},
        {{.account = "sister", .pass = two}, "sister/大哥+ brother/大哥+"},
    };
    for (const auto& [player, expected] : steps) {
        KnownPlayers().put(player);
        EXPECT_EQ(listed(), expected);
    }
    KnownPlayers().dropPass({.account = "BROTHER"});
    EXPECT_EQ(listed(), "sister/大哥+ brother/大哥");
}

TEST_F(KnownPlayersTest, AHeroWhomTheServerHasRefusedIsForgotten) {
    KnownPlayers().put({.account = "mine", .hero = "taken", .isHeroAwaited = true});
    EXPECT_EQ(listed(), "mine/taken");
    KnownPlayers().put({.account = "mine"});
    EXPECT_EQ(listed(), "mine/");
}

TEST_F(KnownPlayersTest, FilesOfOlderVersionsAreRead) {
    const std::pair<const char*, const char*> cases[] = {
        {"<accounts><last name='mine'/></accounts>", "mine/记住的角色"},
        {"<accounts><last name=''/><quick name='quick-1' password='1'/></accounts>",
         "/记住的角色+"},
        {"<accounts><last name='mine'/><quick name='quick-1' password='1'/></accounts>",
         "mine/记住的角色 /记住的角色+"},
        {"<accounts><quick name='quick-1' password='1' hero='阿九' bound='mine'/></accounts>",
         "mine/阿九+"},
        {"<accounts><last name='Mine' hero='阿九'/>"
         "<quick name='quick-1' password='1' hero='阿九' bound='mine'/></accounts>",
         "Mine/阿九+"},
        {"<accounts><last name='mine' hero=''/><quick name='quick-1' password='1' hero=''/>"
         "</accounts>",
         "mine/"},
    };
    for (const auto& [file, expected] : cases) {
        desk.folder.write("accounts/known.xml", file);
        EXPECT_EQ(listed(), expected) << file;
        KnownPlayers().put({.account = "new"});
        EXPECT_EQ(listed(), "new/ " + std::string(expected)) << "after the first change";
    }
}

TEST_F(KnownPlayersTest, SayWhenNothingCanBeSaved) {
    desk.folder.write("accounts", "a file in the place of the folder");
    EXPECT_FALSE(KnownPlayers().put(KnownPlayers().newcomer()));
}

TEST_F(KnownPlayersTest, AFileThatCannotBeReadIsKept) {
    for (const char* name : {"known.xml.damaged", "known.xml.damaged2"}) {
        desk.folder.write("accounts/known.xml", "<players><pla");
        EXPECT_TRUE(KnownPlayers().put({.account = "mine"}));
        EXPECT_EQ(std::filesystem::file_size(desk.folder / "accounts/" + name), 13u) << name;
    }
}

} // namespace
