/*
 * Checks what becomes of a pending scene switch when its loading screen is replaced or removed,
 * and which dialog calls have an effect outside the game world. A switch to a map that does not
 * exist serves as a probe: each one that is carried out leaves a message, so toldOfNowhere()
 * counts finished switches by counting messages.
 */
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/netpkt/map_records.h"
#include "tests/Classes/application/application_stage.h"

using namespace Hollowmere;

namespace {

class SceneSwitchTest : public ApplicationStage {
protected:
    SceneSwitchTest() { launch(); }

    /** Enters a map that does not exist, which shows a message. */
    void enterNowhere() {
        NetPacket_EnterScene packet;
        packet.sceneFile = "nowhere.scene";
        application.SwitchTo_GameMainScene(packet, true);
    }
    /** The number of messages about a missing map. Afterwards the scene has no messages. */
    long toldOfNowhere() {
        // The result of the wait is not checked, because a switch that got lost should show up as
        // a count of 0.
        surface.until([] { return question() != nullptr; }, 5);
        const auto& children = loop().runningScreen()->children();
        const long count = std::count_if(children.begin(), children.end(), [](pane::Node* child) {
            return dynamic_cast<MessageLayer*>(child) != nullptr;
        });
        loop().replace(pane::pooled<ListeningScene>());
        surface.frames(1);
        return count;
    }
};

TEST_F(SceneSwitchTest, ALoadingScreenClosesAfterLoading) {
    int ended = 0, replaced = 0;
    const auto count = [](int& counter) {
        // The handler returns true from its first call on, since the counter is raised before it
        // is compared.
        return [&counter](int&, int&) { return ++counter > 0; };
    };
    // A screen from createAlways() stays open by itself and slows the frames to 0.1 until create()
    // takes its place. Its own finished event must not fire then, so replaced stays 0.
    LoadingLayer::createAlways("")->m_finishedEvent += count(replaced);
    surface.frames(10);
    EXPECT_TRUE(LoadingLayer::isShown());
    EXPECT_EQ(loop().frameInterval(), 0.1);
    LoadingLayer::create("")->m_finishedEvent += count(ended);
    EXPECT_TRUE(surface.until([&] { return ended; }));
    surface.frames(3);
    EXPECT_FALSE(LoadingLayer::isShown());
    EXPECT_NE(loop().frameInterval(), 0.1);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(replaced, 0);
}

TEST_F(SceneSwitchTest, AReplacedLoadingScreenLosesNoSceneSwitch) {
    enterNowhere();
    EXPECT_FALSE(question());
    EXPECT_EQ(toldOfNowhere(), 1);

    enterNowhere();
    enterNowhere(); // replaces the first loading screen
    LoadingLayer::createAlways("");
    surface.frames(5);
    EXPECT_FALSE(question()) << "waits for the newest loading screen";
    // With no loading screen left, both waiting switches are carried out, which gives two
    // messages.
    LoadingLayer::s_SetLoading(nullptr);
    EXPECT_EQ(toldOfNowhere(), 2);

    LoadingLayer::createAlways("");
    enterNowhere();
    loop().replace(pane::pooled<ListeningScene>()); // also removes the loading screen
    EXPECT_EQ(toldOfNowhere(), 1);
}

TEST_F(SceneSwitchTest, DialogsOpenOnlyInTheWorld) {
    pane::Node* dialog = pane::pooled<pane::Node>();
    scene->addChild(dialog);
    // Outside the world these calls must leave the dialog with its parent.
    application.pushCenterUI(dialog, 0);
    application.replaceCenterUI(dialog);
    application.pushFullscreenUI(dialog, 0);
    application.replaceFullscreenUI(dialog, 0);
    application.popTopmostUI(dialog);
    application.closeTopmostUI();
    EXPECT_TRUE(dialog->parent());
    // Without the second argument the same call does take the dialog out of its parent.
    application.pushCenterUI(dialog);
    EXPECT_FALSE(dialog->parent());
}

} // namespace
