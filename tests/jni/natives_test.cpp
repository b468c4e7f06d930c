/*
 * Calls the game's native methods from Java, as the Android part of the program would, while
 * servers in the same process answer. One test walks through the whole life of the game; its
 * sections build on each other, since the account, the running screen and the log of Java calls
 * carry over. The other asks the servers for an award without starting the game. Effects are
 * checked in the game, in the servers' world and in the calls that Java received.
 */
#include "Classes/application/activity.h"
#include "Classes/application/game_application.h"
#include "engine/loop.h"
#include "engine/notices.h"
#include "engine/text_entry.h"
#include "engine/texture.h"
#include "framework/guid.h"
#include "host/offscreen.h"
#include "server/features/accounts.h"
#include "server/features/entering.h"
#include "server/features/payments.h"
#include "server/features/tips.h"
#include "server/peers.h"
#include "tests/jni/java_test.h"
#include "tests/support/client_configuration.h"
#include "tests/support/temporary_folder.h"

using Hollowmere::GameApplication;

namespace {

struct Listener : qkNativeTouchDispatcher {
    std::string heard;
    int returns = 0;

    void handleTouchesBegin(int, int ids[], float xs[], float ys[]) override {
        heard += "begin " + std::to_string(ids[0]) + " " + std::to_string(int(xs[0])) + " " +
                 std::to_string(int(ys[0])) + ",";
    }
    void handleTouchesMove(int, int[], float[], float[]) override { heard += "move,"; }
    void handleTouchesEnd(int, int[], float[], float[]) override { heard += "end,"; }
    void handleTouchesCancel(int, int[], float[], float[]) override {}
    void handleKeypad(int key) override { heard += "key " + std::to_string(key); }
    void hookEvents(pane::Node*, unsigned) override {}
    void unhookEvents(pane::Node*) override {}
    void onReturn(pane::Object*) { ++returns; }
};

// Marks erasing and confirming with words, so that their order relative to the text shows.
struct Writer : pane::KeyboardClient {
    std::string heard;

    bool canAttach() override { return true; }
    void insertText(const char* text, int) override { heard += text; }
    void deleteBackward() override { heard += " erase"; }
    void confirm() override { heard += " enter"; }
};

class Natives : public JavaTest {
protected:
    // The constructor of the base class has already set `env` when these members are initialized.
    const java::Class renderer = known("GameRenderer");
    const java::Class helper = known("GameHelper");
    const java::Class player = known("Player");
    // Declared before the servers, which get its path and are destroyed before it.
    TemporaryFolder folder;
    peers::Peers servers{{.httpFolder = folder.path()}};

private:
    java::Class known(const std::string& name) {
        return {"", env->FindClass(("com/tallowbrook/hollowmere/" + name).c_str())};
    }
};

TEST_F(Natives, PlayTheGameFromItsStartToItsEnd) {
    // Can be written only now, since it contains the ports of the running servers, and must be
    // there before the game starts.
    folder.write("config/qk_client.xml",
                 ClientConfiguration("http://127.0.0.1:" + std::to_string(servers.httpPort()) + "/",
                                     servers.listPort()));
    folder.write("qm_android/version.xml", "<version/>");
    std::filesystem::create_directory(folder / "download");
    java::call(helper, "setFolders", (folder / "download").c_str(), "/sdcard", "");
    host::Offscreen surface(640, 360);
    pane::Loop& loop = pane::Loop::shared();

    // The start, and a lost context
    java::call(renderer, "init", 640, 360);
    GameApplication* const game = GameApplication::shared();
    ASSERT_TRUE(game);
    const auto listener = pane::Own<Listener>::adopt(new Listener);
    pane::observe("event_come_to_foreground", {listener.get(), &Listener::onReturn});
    // The second `init` must keep the running game and count as a return to the foreground.
    java::call(renderer, "init", 640, 360);
    EXPECT_EQ(GameApplication::shared(), game);
    EXPECT_EQ(listener->returns, 1);
    ASSERT_TRUE(surface.until([&] { return !game->get_LastServer().name.IsEmpty(); }, 60));
    // Drops the calls made during the start.
    takeCalls();

    java::call(java::activity, "CreateAccount", "新人", "");
    java::call(java::activity, "CreateAccount", "新人", "secret");
    EXPECT_TRUE(surface.until([&] {
        // Locked anew for each try, so that the servers can work between the tries.
        const std::lock_guard lock(servers.world().mutex);
        return servers.world().get<peers::Accounts>().contains("新人");
    }));
    // Each try empties the log, so this passes only if the call is alone in it.
    EXPECT_TRUE(surface.until([] { return takeCalls() == "UpdateToken(新人, )"; }));
    // No order was begun under this name. The payment after it must still succeed.
    java::call(player, "pay", "nothing", 0);
    peers::Hero* payer;
    std::string order;
    {
        const std::lock_guard lock(servers.world().mutex);
        payer = servers.world().get<peers::Entering>().create("付款人", 1, 1);
        order = servers.world().get<peers::Payments>().begin(*payer, 1999);
    }
    java::call(player, "pay", order.c_str(), 1999);
    EXPECT_TRUE(surface.until([&] {
        const std::lock_guard lock(servers.world().mutex);
        return payer->value(peers::Value_TotalGold) == 190;
    }));
    java::call(java::activity, "CreateAccountFast");
    EXPECT_STREQ(game->get_AccountName(), "");
    EXPECT_EQ(takeCalls(), "ShowLoginDialog(0, 0, 2)");
    // Kept only for comparison, because the screen may be gone after the next frame.
    pane::Screen* const login = loop.runningScreen();
    java::call(java::activity, "LogoutAuth", -1);
    surface.frames(1);
    EXPECT_NE(loop.runningScreen(), login);

    // To the background and back
    Hollowmere::ShowUserCenter();
    EXPECT_EQ(loop.frameInterval(), 0.5);
    java::call(java::activity, "ReturnGame");
    EXPECT_LT(loop.frameInterval(), 0.1);
    // Loaded without a node that shows it, so that pausing can drop it from the store.
    constexpr const char* kUnused = "ui/image/place/banner_red.png";
    EXPECT_TRUE(pane::TextureStore::shared().load(kUnused));
    surface.frames(1);
    java::call(renderer, "pause");
    EXPECT_FALSE(loop.animating());
    EXPECT_FALSE(pane::TextureStore::shared().find(kUnused));
    java::call(renderer, "resume");
    EXPECT_TRUE(loop.animating());
    EXPECT_EQ(takeCalls(), "ShowUserCenter() PauseGame()");

    // Calls without an effect
    EXPECT_EQ(java::call<int>(java::activity, "EnableDataGather"), 1);
    // None of the calls from here on may reach Java; otherwise the next takeCalls() would return
    // more than the calls for the keyboard.
    java::call(java::activity, "InputOver", 7, "text");
    java::call(java::activity, "LoginAuth", 0, "", "", "");
    java::call(java::activity, "ChangeAccountPassword", "", "new", false, true);
    java::call(java::activity, "ReportSdkUpdate", 1, "");
    // The cast gives the null a type, which a bare nullptr lacks, so that it is passed as a text.
    java::call(java::activity, "IABListInventory", static_cast<const char*>(nullptr));
    java::call(java::activity, "IABBuyInventory", true, "", "");

    Writer writer;
    writer.attach();
    java::call(renderer, "insertText", "你好");
    java::call(renderer, "deleteBackward");
    java::call(renderer, "insertText", "\n");
    EXPECT_EQ(writer.heard, "你好 erase enter");
    // The writer still exists here, so it isn't its destruction that hides the keyboard.
    EXPECT_EQ(takeCalls(), "showKeyboard(true) showKeyboard(false)");

    loop.setNativeTouchDispatcher(listener);
    // The range goes beyond the phases of a touch, and only three of the six calls may leave an
    // entry. The place 320, 90 arrives doubled.
    for (int phase = -1; phase <= 4; ++phase) java::call(player, "touch", phase, 1, 320, 90);
    EXPECT_TRUE(java::call<bool>(renderer, "key", 4));
    constexpr int kVolumeUp = 24;
    // The answer false says that the game has no use for the key.
    EXPECT_FALSE(java::call<bool>(renderer, "key", kVolumeUp));
    EXPECT_EQ(listener->heard, "begin 1 640 180,move,end,key 1");

    java::call(java::activity, "SdkExitGame");
    java::call(renderer, "frame");
    EXPECT_TRUE(loop.ended());
    EXPECT_EQ(takeCalls(), "LogoutGame(1)");
}

TEST_F(Natives, TheServiceAsksForAwards) {
    peers::Hero& hero = *servers.world().addHero("无名");
    servers.world().get<peers::Tips>().add(hero, "AthleticsAward", "礼", "物");
    const std::string profile =
        folder.write("profile.xml", "<profile><lastloginserver host=\"127.0.0.1\" port=\"" +
                                        std::to_string(servers.gamePort()) + "\"/></profile>");
    const auto ask = [&](const char* token, const std::string& path) {
        return java::call<java::XString>(player, "askForAward", hero.name.c_str(), token,
                                         path.c_str());
    };
    // The hero's own token gets the award and another one an empty answer. "no query" sets apart
    // the case in which there is no profile to name a server.
    EXPECT_STREQ(ask(_Guid2StringA(hero.awardToken), profile),
                 "{title:\"礼\",content:\"物\",id:1}");
    EXPECT_STREQ(ask("another", profile), "");
    EXPECT_STREQ(ask("any", folder / "none"), "no query");
}

} // namespace
