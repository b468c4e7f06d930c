/*
 * Starts the program with a temporary folder as its storage and checks what it takes from there
 * and from the device: configuration, profile, screen size, battery and network state. Each test
 * prepares files or the simulated phone first, because launch() reads them, and then compares
 * getters, saved files or the loop. The later tests also cover the frame interval while the
 * program runs and the message boxes of the engine.
 */
#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/menu_frame.h"
#include "Classes/UI/Controller/touch_dispatcher.h"
#include "engine/notices.h"
#include "framework/translation.h"
#include "framework/whole_file.h"
#include "tests/Classes/application/application_stage.h"

using namespace Hollowmere;

namespace {

class LaunchTest : public ApplicationStage {
protected:
    std::string content(const std::string& name) const { return PYX::WholeFile(folder / name); }
};

TEST_F(LaunchTest, FailsWithoutItsConfiguration) {
    // The resources now come from the empty test folder, so there is no configuration to read;
    // run() reports that and shows no screen.
    FileUtils::sharedFileUtils()->setResourceDirectory(folder.path().c_str());
    EXPECT_FALSE(application.run());
    EXPECT_FALSE(loop().runningScreen());
}

TEST_F(LaunchTest, ADownloadedConfigurationReplacesThatOfThePackage) {
    // This file names just the address. The language and the music still come from the package, so
    // the two files are merged entry by entry.
    folder.write("config/qk_client.xml", "<client><svrlist_net address='elsewhere'/></client>");
    launch();
    EXPECT_STREQ(application.get_ConfigText("svrlist_net/address"), "elsewhere");
    EXPECT_STREQ(application.get_ConfigText("language"), "chs");
    EXPECT_FALSE(application.get_ConfigText("LoginScene/Music").IsEmpty());
}

TEST_F(LaunchTest, ReadsAndSavesTheProfile) {
    folder.write("qk_profile.xml", "<profile><lastloginserver name='valley'/>"
                                   "<set_up music='0' low_energy='1'/><Guide a='1'/></profile>");
    launch();
    EXPECT_STREQ(application.get_LastServer().name, "valley");
    // The profile names no port, which is read as 0.
    EXPECT_EQ(application.get_LastServer().port, 0u);
    EXPECT_FALSE(application.get_CanPlayMusic());
    EXPECT_TRUE(application.get_LowEnergyModel());

    application.set_LowEnergyModel(false);
    application.saveProfile();
    const std::string saved = content("qk_profile.xml");
    // The changed setting is written back, and the parts that were not touched, such as the Guide
    // element, survive the saving.
    for (const char* part : {"valley", "music=\"0\"", "low_energy=\"0\"", "<Guide a=\"1\""})
        EXPECT_THAT(saved, testing::HasSubstr(part));
}

TEST_F(LaunchTest, KeepsACopyOfADamagedProfile) {
    // The text breaks off inside an element and cannot be parsed. Saving would overwrite it,
    // therefore the old bytes must be kept in a second file.
    const std::string damaged = "<profile><Guide a='1'";
    folder.write("qk_profile.xml", damaged);
    launch();
    application.saveProfile();
    EXPECT_EQ(content("qk_profile.xml.damaged"), damaged);
    EXPECT_THAT(content("qk_profile.xml"), testing::HasSubstr("<profile />"));
}

TEST_F(LaunchTest, TellsTheActivityOnceThatTheGameRuns) {
    struct : Activity {
        int told = 0;
        void NotifyRunMe(const char*, const char*, const char*) override { ++told; }
    } activity;
    Activity::install(&activity);
    phone.net = 0;
    launch();
    // Without a network the message is not sent, nor counted as sent: the first later call with a
    // connection delivers it, the second does nothing.
    EXPECT_EQ(activity.told, 0);
    phone.net = 1;
    application.PostRunMeNotify();
    application.PostRunMeNotify();
    EXPECT_EQ(activity.told, 1);
    // The activity is a local variable, so it must be taken out before the test returns.
    Activity::install(nullptr);
}

TEST_F(LaunchTest, FitsTheDesignIntoTheScreen) {
    const struct {
        pane::Size frame;
        pane::Resolution policy;
        pane::Rect box; // the largest 16:10 one in the middle
    } cases[] = {
        {{2560, 1440}, pane::Resolution::Fill, {64, 0, 1152, 720}},
        {{1024, 768}, pane::Resolution::Fit, {0, -40, 1280, 800}},
        {{1280, 800}, pane::Resolution::Fill, {0, -40, 1280, 800}},
    };
    for (const auto& [frame, policy, box] : cases) {
        loop().view().setFrameSize(frame);
        launch();
        EXPECT_EQ(loop().view().policy(), policy) << frame.width;
        const CMenuFrame* middle = anchorFrame(5);
        EXPECT_EQ(middle->contentSize(), box.size) << frame.width;
        EXPECT_EQ(middle->position(), box.origin) << frame.width;
        EXPECT_NEAR(c_fSlidingDistance, 38, 2) << frame.width << ": a swipe is as long everywhere";
    }
}

TEST_F(LaunchTest, SetsTheFrameRate) {
    launch();
    constexpr double usual = 1 / 30.0, saving = 0.05, loading = 0.1;
    const auto afterCheck = [&] {
        // The interval is not adjusted at once but by a repeated check, so three frames of one
        // second pass before it is read.
        surface.frames(3, 1);
        return loop().frameInterval();
    };
    phone.battery = 1 << 8;
    EXPECT_EQ(afterCheck(), usual);
    application.set_LowEnergyModel(true);
    EXPECT_EQ(afterCheck(), saving);
    phone.battery = 2 << 8 | 50; // charging
    EXPECT_EQ(afterCheck(), usual);

    // Two screens that overlap
    application.holdFrameInterval(loading);
    application.holdFrameInterval(loading);
    application.releaseFrameInterval();
    EXPECT_EQ(afterCheck(), loading);
    application.releaseFrameInterval();
    EXPECT_EQ(loop().frameInterval(), usual);
}

TEST_F(LaunchTest, ShowsMessageBoxesOfTheEngine) {
    launch();
    // The byte 0xFF never occurs in valid UTF-8. The resulting box shows the place of the call
    // that was passed along.
    PYX::Translate("\xFF", "file.cpp", 7, "f");
    surface.frames(1);
    EXPECT_EQ(answer(), "file.cpp : 7 in f");
    pane::showMessageBox("text", "title");
    surface.frames(1);
    EXPECT_EQ(answer(), "text");
    EXPECT_FALSE(question());
}

} // namespace
