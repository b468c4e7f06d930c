/*
 * Checks which kinds of speech may be heard together in the main scene. A dialog, a gain or a new
 * level is started, and takeTurn then tells which voices have to hold back. The fixture enters the
 * scene through a packet and returns to silence with quiet(), so that one case leaves nothing open
 * for the next. The second test follows a line of gains over time against a notice and an answer.
 */
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;

namespace {

class VoicesTest : public HeroStage {
protected:
    VoicesTest() {
        NetPacket_EnterScene packet;
        packet.sceneFile = "dengshi.scene";
        packet.heroUnitId = 7;
        application.SwitchTo_GameMainScene(packet, false);
        surface.frames(3);
        display = application.get_MainGameScene()->get_MainGameLayer();
        display->closeAllUI(true);
        quiet();
    }
    ~VoicesTest() override { TipInfoLayer::purgeData(); }

    // A second counts as 30 frames and the fraction is dropped: 0.5f runs 15 frames, and less than
    // a thirtieth of a second runs none.
    void wait(float seconds) { surface.frames(int(seconds * 30)); }
    void quiet() {
        display->closeAllUI(true);
        display->closeScdBtns(false);
        CMainGameFuncLayer::shared()->changes().line().end();
        TipInfoLayer::purgeData();
        wait(0.1f);
    }
    /** The names of all who have to wait now. */
    static std::string waiting() {
        // The order here fixes the order of names in the expected strings, and each name brings
        // its own trailing space, as in "flight arrow ".
        constexpr std::pair<Voice, const char*> kNames[] = {
            {Voice::Growth, "growth "},
            {Voice::Card, "card "},
            {Voice::Flight, "flight "},
            {Voice::Notice, "notice "},
            {Voice::Answer, "answer "},
            {Voice::Arrow, "arrow "},
            {Voice::LastingArrow, "lasting arrow "}};
        std::string names;
        for (const auto& [voice, name] : kNames)
            if (!takeTurn(voice)) names += name;
        return names;
    }

    CMainGameLayer* display;
};

TEST_F(VoicesTest, SpeakOneAfterTheOther) {
    const struct {
        const char* name;
        std::function<void()> speak;
        const char* waiting;
    } cases[] = {
        {"nobody", [] {}, ""},
        {"dialog", [this] { display->openSetUpDialog(); }, "flight arrow "},
        {"column", [this] { display->openRewardScdTools(true); }, "lasting arrow "},
        {"guide", [this] { display->explain(NewbieGuide::kTipsGuide); },
         "growth flight notice answer arrow "},
        {"gains", [this] { hero->ChgCurrency(Money_Ingots, 20, ValueChanged_Shown); },
         "notice answer "},
        {"new level", [] { CMainGameFuncLayer::shared()->rise(11); }, "card flight notice "},
    };
    for (const auto& [name, speak, expected] : cases) {
        // Without this, the line or dialog of one row could still hold back voices in the next.
        // The row "nobody" checks that silence leaves no voice waiting.
        quiet();
        speak();
        EXPECT_EQ(waiting(), expected) << name;
    }
}

TEST_F(VoicesTest, GainsMakeRoomWhenTheyCouldBeRead) {
    const auto gain = [&] {
        hero->ChgCurrency(Money_Ingots, hero->get_Currency(Money_Ingots) + 20, ValueChanged_Shown);
    };
    const auto& line = CMainGameFuncLayer::shared()->changes().line();
    gain();
    inform("有新的消息", 3);
    wait(0.3f);
    EXPECT_TRUE(line.isShown()) << "the same deed may bring more";
    // 15 frames after the first 9: by now the gains have been shown long enough and give way to
    // the notice.
    wait(0.5f);
    EXPECT_FALSE(line.isShown());
    gain();
    wait(0.7f);
    EXPECT_TRUE(line.isShown()) << "the notice was seen before, and returns after them";
    // No frame runs before the check, so the line has to vanish within this call.
    refuse("还不行");
    EXPECT_FALSE(line.isShown()) << "an answer comes at once";
}

} // namespace
