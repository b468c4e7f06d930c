/*
 * Tests the memory of login accounts, which is kept in a file under the device's writable path. A
 * test device points that path at a temporary folder, and nearly every call uses a fresh object,
 * so that state can pass from one step to the next through storage rather than through members.
 * The tests follow the generated quick account and the player's own account through logins,
 * binding, refusal and older file layouts.
 */
#include "engine/device.h"
#include "host/known_accounts.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

namespace {

using host::KnownAccounts;

struct Desk : pane::Device {
    TemporaryFolder folder;
    pane::XString writablePath() override { return folder.path().c_str(); }
};

/** Each step reads the file again, like a new start. */
class KnownAccountsTest : public testing::Test {
protected:
    // Installed in the body, when the desk has been constructed, and removed in the destructor's
    // body, before it is destroyed.
    KnownAccountsTest() { pane::Device::install(&desk); }
    ~KnownAccountsTest() override { pane::Device::install(nullptr); }

    Desk desk;
};

TEST_F(KnownAccountsTest, AreSavedAndReadableOnlyByTheUser) {
    const KnownAccounts::Account made = KnownAccounts().quickAccount();
    EXPECT_EQ(made.name.view().substr(0, 6), "quick-");
    EXPECT_TRUE(KnownAccounts().quickAccount().name == made.name);
    // Name and password have to be the saved ones. A newly generated password would no longer fit
    // the account.
    EXPECT_TRUE(KnownAccounts().quickAccount().password == made.password);
    EXPECT_EQ(std::filesystem::status(desk.folder / "accounts").permissions(),
              std::filesystem::perms::owner_all);
}

TEST_F(KnownAccountsTest, KeepTheWayToEachHero) {
    const auto quick = KnownAccounts().quickAccount().name;
    const struct {
        const char *account, *hero; // of a login
        const char* own;
        bool entersAtOnce, hasQuickHero;
    } steps[] = {
        {quick, "", "", false, false},         // he has gone back
        {quick, "阿九", "", true, true},       //
        {"empty", "", "empty", false, true},   // created by mistake
        {"mine", "青灯", "mine", false, true}, //
        {"empty", "", "mine", false, true},    //
        {quick, "阿九", "mine", false, true},  //
    };
    for (const auto& [account, hero, own, entersAtOnce, hasQuickHero] : steps) {
        // The steps build on each other. An own account without a hero is remembered only until
        // one with a hero appears: "mine" replaces "empty", but a later "empty" doesn't replace
        // "mine". Entering at once needs a last login by the quick account with a hero, and no own
        // name known.
        KnownAccounts().remember(account, hero);
        const KnownAccounts now;
        EXPECT_STREQ(now.ownName(), own) << account << hero;
        EXPECT_EQ(now.entersAtOnce(), entersAtOnce) << account << hero;
        EXPECT_EQ(now.hasQuickHero(), hasQuickHero) << account << hero;
    }
}

TEST_F(KnownAccountsTest, ForgetARefusedQuickAccountOnlyAfterALoginWithItsName) {
    const auto quick = KnownAccounts().quickAccount().name;
    KnownAccounts().remember(quick, "阿九");
    KnownAccounts().bindQuickAccount("mine");
    // The doubt is raised through a static function, so it doesn't depend on one of the temporary
    // objects.
    KnownAccounts::doubtQuickAccount();
    // A login with the quick account itself settles the doubt, so the following one as "mine"
    // changes nothing.
    KnownAccounts().remember(quick, "阿九"); // there was another reason
    KnownAccounts().remember("mine", "阿九");
    EXPECT_TRUE(KnownAccounts().hasQuickHero());
    KnownAccounts::doubtQuickAccount();
    // Now the doubt is still open when the bound name logs in, and the quick account is dropped.
    // The own name stays, and the next request makes another quick account.
    KnownAccounts().remember("mine", "阿九");
    EXPECT_STREQ(KnownAccounts().ownName(), "mine");
    EXPECT_FALSE(KnownAccounts().hasQuickHero());
    EXPECT_FALSE(KnownAccounts().quickAccount().name == quick);
}

TEST_F(KnownAccountsTest, ReadTheFilesOfOlderVersions) {
    const struct {
        const char* file;
        const char* own;
        bool entersAtOnce;
    } cases[] = {
        {"<accounts><last name='mine'/></accounts>", "mine", false},
        {"<accounts><last name=''/><quick name='quick-1' password='1'/></accounts>", "", true},
        {"<accounts><last name=''/><quick name='quick-1' password='1' bound='mine'/></accounts>",
         "mine", true},
        {"<accounts><last name='mine'/><quick name='quick-1' password='1'/></accounts>", "mine",
         false},
    };
    for (const auto& [file, own, entersAtOnce] : cases) {
        desk.folder.write("accounts/known.xml", file);
        EXPECT_STREQ(KnownAccounts().ownName(), own) << file;
        // An empty last name stands for the quick account, which is then entered at once even if
        // it is bound to an own name. A last name of one's own prevents that.
        EXPECT_EQ(KnownAccounts().entersAtOnce(), entersAtOnce) << file;
        KnownAccounts().remember("empty", ""); // takes no place of an account that may have a hero
        // Only the second file knows no own name, so only there does "empty" become the remembered
        // one.
        EXPECT_STREQ(KnownAccounts().ownName(), *own ? own : "empty") << file;
    }
}

} // namespace
