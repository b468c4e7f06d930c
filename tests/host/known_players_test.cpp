/*
 * Tests the list of players remembered for each game server. Players are put in through one object
 * and read back through another, so the saved file is part of every round trip. An entry may have
 * an account, a hero and a pass, and the tests fix when two entries count as the same player,
 * which server they belong to and how older files are taken over. Further cases cover a folder
 * that can't be made and a file that can't be parsed.
 */
#include "engine/device.h"
#include "host/known_players.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

namespace {

using host::GameServer;
using host::KnownPlayer;
using host::KnownPlayers;

struct Desk : pane::Device {
    TemporaryFolder folder;
    pane::XString writablePath() override { return folder.path().c_str(); }
};

/** Each step reads the file again, like a new start. */
class KnownPlayersTest : public testing::Test {
protected:
    // Both have the same host and differ only in port and name, so matching by host alone would
    // mix up their players.
    static inline const GameServer kValley{"valley", "1.2.3.4:5000"}, kTown{"town", "1.2.3.4:5001"};

    KnownPlayersTest() { pane::Device::install(&desk); }
    ~KnownPlayersTest() override { pane::Device::install(nullptr); }

    /** The listed players, as "account/hero", with "+" for a pass. */
    static std::string listed(const GameServer& server = kValley) {
        std::string text;
        for (const KnownPlayer& each : KnownPlayers(server).listed())
            text += std::string(text.empty() ? "" : " ") + each.account.c_str() + "/" +
                    each.hero.c_str() + (each.pass ? "+" : "");
        return text;
    }

    Desk desk;
};

TEST_F(KnownPlayersTest, ThePassOfANewcomerIsSavedUntilSomebodyPlaysWithIt) {
    KnownPlayer first = KnownPlayers(kValley).newcomer();
    EXPECT_TRUE(first.pass.name.view().starts_with("quick-"));
    // Saved with neither account nor hero, the entry keeps the pass for the next attempt but
    // doesn't appear in the list.
    EXPECT_TRUE(KnownPlayers(kValley).put(first));
    EXPECT_EQ(std::filesystem::status(desk.folder / "accounts").permissions(),
              std::filesystem::perms::owner_all);
    EXPECT_EQ(listed(), "") << "he has only tried to begin";
    EXPECT_TRUE(KnownPlayers(kValley).newcomer().pass.name == first.pass.name);
    EXPECT_TRUE(KnownPlayers(kValley).newcomer().pass.password == first.pass.password);
    first.hero = "大哥";
    KnownPlayers(kValley).put(first);
    // With a hero the pass is in use, so the next newcomer must get a different one.
    EXPECT_FALSE(KnownPlayers(kValley).newcomer().pass.name == first.pass.name);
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
        {{.account = " sister "}, " sister / /大哥+"},              // her hero is gone
        {{.hero = "大哥", .pass = two}, "/大哥+  sister / /大哥+"}, // another one of that name
        {{.account = "brother", .hero = "大哥", .pass = one}, "brother/大哥+ /大哥+  sister /"},
        {{.account = "brother", .hero = "大哥"}, "brother/大哥+ /大哥+  sister /"},
        {{.account = "sister", .hero = "大哥", .pass = two}, "sister/大哥+ brother/大哥+"},
    };
    // The steps share one file. Account names match regardless of case and surrounding blanks, so
    // " sister " replaces "Sister". Without an account the pass decides, which keeps two heroes of
    // the same name apart. An entry with both absorbs the one that had only the pass, as "brother"
    // does with quick-1. Putting "brother" again without a pass keeps the saved one.
    for (const auto& [player, expected] : steps) {
        KnownPlayers(kValley).put(player);
        EXPECT_EQ(listed(), expected);
    }
    // Finds the account regardless of case and removes only the pass, so the player stays in the
    // list at his place.
    KnownPlayers(kValley).dropPass({.account = "BROTHER"});
    EXPECT_EQ(listed(), "sister/大哥+ brother/大哥");
}

TEST_F(KnownPlayersTest, EachServerHasItsOwnPlayers) {
    const host::Pass one{"quick-1", "1"};
    KnownPlayers(kValley).put({.hero = "大哥", .pass = one});
    EXPECT_EQ(listed(kTown), "");
    // A pass saved for one server isn't offered to newcomers on another.
    EXPECT_FALSE(KnownPlayers(kTown).newcomer().pass.name == one.name);
    KnownPlayers(kTown).put({.account = "mine", .hero = "阿九", .pass = {"quick-2", "2"}});
    KnownPlayers(kValley).put({.account = "mine", .hero = "大哥", .pass = one});
    EXPECT_EQ(listed(kValley), "mine/大哥+");
    EXPECT_EQ(listed(kTown), "mine/阿九+");

    const GameServer renamed{"lake", kValley.address}, moved{"lake", "5.6.7.8:5000"};
    // The address is enough to find the players under a new server name.
    EXPECT_EQ(listed(renamed), "mine/大哥+");
    KnownPlayers(renamed).put({.account = "new"});
    // This address is new, but the name came with the last change, so the name leads to the new
    // player and to the older one.
    EXPECT_EQ(listed(moved), "new/ mine/大哥+");
    EXPECT_EQ(listed(kTown), "mine/阿九+");
    // Here the name "valley" has to do, since the address is unknown. The player "new" was put in
    // under the name "lake" and isn't listed.
    EXPECT_EQ(listed({"valley", "5.6.7.8:5001"}), "mine/大哥+") << "the other has only his address";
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
        {"<players><player hero='大哥' pass='quick-1' password='1' server='valley'/></players>",
         "/大哥+"},
    };
    for (const auto& [file, expected] : cases) {
        desk.folder.write("accounts/known.xml", file);
        // A file that doesn't mention a hero yields a placeholder name, while an empty hero
        // attribute means that there is none. A quick account bound to the last account, in
        // whatever case, forms one entry with it.
        EXPECT_EQ(listed(), expected) << file;
        KnownPlayers(kValley).put({.account = "new"});
        EXPECT_EQ(listed(), "new/ " + std::string(expected)) << "after the first change";
        // The old entries remain visible for the other server, but "new" was put in for one server
        // only and must not show up here.
        EXPECT_EQ(listed(kTown), expected) << "the same account may have a hero there, too";
    }
    desk.folder.write("accounts/known.xml", cases[1].first);
    // The old entry has just this pass and is absorbed by the account. Dropping the pass
    // afterwards must not bring that entry back.
    KnownPlayers(kValley).put({.account = "mine", .hero = "阿九", .pass = {"quick-1", "1"}});
    KnownPlayers(kValley).dropPass({.account = "mine"});
    EXPECT_EQ(listed(), "mine/阿九") << "the locked pass isn't offered again";
}

TEST_F(KnownPlayersTest, SayWhenNothingCanBeSaved) {
    // A plain file blocks the folder's name, so the folder can't be created and put has to report
    // the failure.
    desk.folder.write("accounts", "a file in the place of the folder");
    EXPECT_FALSE(KnownPlayers(kValley).put(KnownPlayers(kValley).newcomer()));
}

TEST_F(KnownPlayersTest, AFileThatCannotBeReadIsKept) {
    // The second round writes another broken file. It must get a name of its own instead of
    // overwriting the one kept in the first round.
    for (const char* name : {"known.xml.damaged", "known.xml.damaged2"}) {
        desk.folder.write("accounts/known.xml", "<players><pla");
        EXPECT_TRUE(KnownPlayers(kValley).put({.account = "mine"}));
        // The size of 13 bytes is that of "<players><pla", which shows that the broken text was
        // kept unchanged.
        EXPECT_EQ(std::filesystem::file_size(desk.folder / "accounts/" + name), 13u) << name;
    }
}

} // namespace
