/*
 * Runs the program against a scripted update server and follows an update from the splash pictures
 * to the login screen, the installer, the market page or the end of the program. A temporary
 * folder takes the place of the phone's storage, while Phone and Browser write down what the
 * program asks of the system. A test describes the offer with list(), offerPatch() or script,
 * calls start(), and works through the questions with answer(), which waits for a question,
 * presses a button and returns the text for checking.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Dialog/login/login_scene.h"
#include "Classes/UI/Dialog/messages/message_layer.h"
#include "Classes/application/activity.h"
#include "Classes/application/game_application.h"
#include "engine/device.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/progress.h"
#include "host/offscreen.h"
#include "tests/Classes/update/update_server.h"
#include "tests/support/client_configuration.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pane::XString;
using peers::Fault;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Phone : pane::Device {
    std::string folder;
    // With 0 the program finds no connection, with 1 it downloads without a question, and with 2
    // it asks first.
    int net = 1;
    int settingsShown = 0;
    std::vector<std::string> installed;

    XString path(const char* name) const { return (folder + name).c_str(); }
    int netState() override { return net; }
    void showWirelessSettings() override { ++settingsShown; }
    void installPackage(const char* package) override { installed.push_back(package); }
    XString downloadPath() override { return path("download/"); }
    XString writablePath() override { return path(""); }
    XString externalStorage() override { return path("packages/"); }
    XString packagePath() override { return path("game.apk"); }
};

struct Browser : Activity {
    std::vector<std::string> pages;
    void UpdateAppInMarket(const char* address) override { pages.push_back(address); }
};

/** The whole program from its start, with its own update server. */
class DownloadSceneTest : public testing::Test, protected UpdateServer {
protected:
    DownloadSceneTest() {
        phone.folder = folder.path();
        pane::Device::install(&phone);
        Activity::install(&browser);
        FileUtils::sharedFileUtils()->setResourceDirectory("package/");
        serve();
        folder.write("config/qk_client.xml", ClientConfiguration(url, nobody.number()));
        zip("game.apk", {{"AndroidManifest.xml", "manifest"}, {"assets/first.txt", "1"}});
        list("");
    }
    ~DownloadSceneTest() override {
        // The loop ends while the phone and the browser are still installed, because the program
        // may call them in its last frames. The members are destroyed after this body in reverse
        // order: the application goes before the surface, and both go before the phone and the
        // browser.
        pane::Loop::shared().end();
        surface.until([] { return pane::Loop::shared().ended(); });
        Activity::install(nullptr);
        pane::Device::install(nullptr);
    }

    bool isDownloaded(const char* name) {
        return std::filesystem::exists(folder / "download/" + name);
    }

    /** Starts the program and waits until the splash pictures have ended. */
    void start() {
        application.run();
        surface.frames(6, 1);
    }
    static bool isAtLogin() {
        return dynamic_cast<LoginScene*>(pane::Loop::shared().runningScreen()) != nullptr;
    }
    bool reachesLogin() { return surface.until(isAtLogin); }
    MessageLayer* question() {
        pane::Screen* screen = pane::Loop::shared().runningScreen();
        // Without a running screen there is nothing to search and the result is null. Only direct
        // children of the screen are looked at, and the first box wins.
        for (pane::Node* child : screen ? screen->children() : std::vector<pane::Node*>())
            if (auto* box = dynamic_cast<MessageLayer*>(child)) return box;
        return nullptr;
    }
    /** Waits for a question and presses one of its buttons. */
    std::string answer(int button) {
        // Returning a text instead of stopping here makes the caller's comparison fail and print
        // it.
        if (!surface.until([this] { return question() != nullptr; })) return "no question";
        MessageLayer* box = question();
        // The text is copied before the press, since the press may remove the box. The label has
        // tag 9002 and the buttons follow it, so button 1 is 9003 and button 2 is 9004.
        const std::string text = NodeUtil::getDeepChildByTag<CTTFLabel>(box, 9002)->text();
        box->defaultCallback(NodeUtil::getDeepChildByTag(box, 9002 + button));
        surface.frames(2);
        return text;
    }
    void save(const char* name) {
        surface.untilLoaded();
        surface.frames(1);
        std::filesystem::create_directories("pictures");
        EXPECT_TRUE(surface.save((std::string("pictures/") + name + ".png").c_str()));
    }

    const loopback::ReservedPort nobody; // refuses connections to the server list
    Phone phone;
    Browser browser;
    host::Offscreen surface;
    GameApplication application;
};

TEST_F(DownloadSceneTest, WithoutUpdatesTheLoginFollows) {
    application.run();
    surface.frames(1);
    save("update_splash1");
    surface.frames(5, 0.5);
    save("update_splash2");
    EXPECT_FALSE(isDownloaded("first.txt"));
    // The bar is held here because the last pass of the lambda below still reads it, when the
    // login screen has already replaced the screen it belonged to.
    const pane::Own<pane::ProgressBar> bar(NodeUtil::getDeepChildByTag<pane::ProgressBar>(
        pane::Loop::shared().runningScreen(), 91002));
    float furthest = 0; // the next step begins anew
    EXPECT_TRUE(surface.until([&] {
        furthest = std::max(furthest, bar->percentage());
        return isAtLogin();
    }));
    EXPECT_GT(furthest, 0);
    EXPECT_TRUE(isDownloaded("first.txt"));
    // Both files come out of the game.apk that the constructor packed: first.txt lies under assets
    // there, and the manifest is stored under a name with the number 20335.
    EXPECT_TRUE(isDownloaded("AndroidManifest_20335.xml"));
    EXPECT_NEAR(pane::Loop::shared().frameInterval(), 1 / 30.0, 0.001);
}

TEST_F(DownloadSceneTest, AsksBeforeADownloadOverMobileData) {
    phone.net = 2;
    offerPatch({{"config/qk_client_game.xml", "<client><News Text='fresh'/></client>"}});
    start();
    // answer() would close the question at once, so the test waits for it separately to take the
    // picture first.
    ASSERT_TRUE(surface.until([this] { return question() != nullptr; }));
    save("update_question");
    EXPECT_THAT(answer(1), HasSubstr("花费你的流量"));
    EXPECT_TRUE(reachesLogin());
    EXPECT_STREQ(application.get_ConfigText("News/Text"), "fresh");
}

TEST_F(DownloadSceneTest, EachFailureOffersAnotherTry) {
    script.Add("/qm_android/version.xml", {Fault::Refuse, 0, "Busy"});
    start();
    EXPECT_THAT(answer(1), HasSubstr("更新服务器没有回应"));

    // The name leads out of the download folder, and the program reports such a patch as damaged.
    offerPatch({{"../outside", "1"}});
    phone.net = 1;
    EXPECT_THAT(answer(1), HasSubstr("发现损坏"));

    list("");
    phone.net = 0;
    EXPECT_THAT(answer(1), HasSubstr("没有检测到网络连接"));
    // This is checked before the next press, so the count belongs to the one press made while net
    // was 0.
    EXPECT_EQ(phone.settingsShown, 1);
    phone.net = 1;
    // The same question stands again after the settings, although net is 1 by now. Pressing it
    // this time leads on to the login.
    EXPECT_THAT(answer(1), HasSubstr("没有检测到网络连接"));
    EXPECT_TRUE(reachesLogin());
}

TEST_F(DownloadSceneTest, StartsTheInstallerOnlyForAVerifiedPackage) {
    zip("server/qm/new.apk", {{"AndroidManifest.xml", "new"}});
    // 20336 is one above the 20335 of the installed client, which makes the whole package due and
    // not just a patch.
    list(R"(<c ClientVersion="20336" ClientUrl="new.apk"/>)");
    start();
    EXPECT_THAT(answer(1), HasSubstr("需要安装新版本"));
    // The first press has not started the installer. The second question names the finished file
    // in the external storage, and it takes the press on that one to hand the file over.
    EXPECT_THAT(phone.installed, IsEmpty());
    EXPECT_THAT(answer(1), HasSubstr("packages/new.apk"));
    EXPECT_THAT(phone.installed, ElementsAre(folder / "packages/new.apk"));
    EXPECT_THAT(answer(2), HasSubstr("需要安装新版本")) << "asks again if it was not installed";
    EXPECT_TRUE(pane::Loop::shared().ended());
}

TEST_F(DownloadSceneTest, OpensOnlyWebAddresses) {
    list(R"(<c ClientVersion="20336" MarketUrl="https://store/game"/>)");
    start();
    EXPECT_THAT(answer(1), HasSubstr("立即更新吗"));
    EXPECT_THAT(browser.pages, ElementsAre("https://store/game"));
    EXPECT_TRUE(question()) << "asks again when the player returns";
    // The program starts its update again and reads the new list. The question looks the same, but
    // the press opens no page for a file address, so the count stays at 1.
    list(R"(<c ClientVersion="20336" MarketUrl="file:///bin/sh"/>)");
    application.initializeGame(false);
    surface.frames(6, 1);
    EXPECT_THAT(answer(1), HasSubstr("立即更新吗"));
    EXPECT_EQ(browser.pages.size(), 1u);
}

TEST_F(DownloadSceneTest, TheBackKeyAsksBeforeTheProgramEnds) {
    // A server that stays silent keeps the update running, which leaves time to press the back key
    // in the middle of it.
    script.Add("/qm_android/version.xml", {Fault::Silence, 0, {}});
    start();
    save("update_running");
    surface.back();
    save("update_end");
    EXPECT_THAT(answer(1), HasSubstr("终止更新并退出游戏吗"));
    EXPECT_TRUE(surface.until([] { return pane::Loop::shared().ended(); }, 3));
}

} // namespace
