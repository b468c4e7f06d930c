/*
 * Follows a new player through the guide pages, the quest list and the story scenes on a running
 * main screen. The fixture enters a town and closes what opened by itself. The tests then open a
 * guide, list or scene through the display, send it taps or the back key and look at which layer
 * is left. Several of them change the global data tables and must put them back, as later tests
 * read the same tables. The story tests also follow a fight's story from the request, over a lost
 * connection, to the moment it is played.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Dialog/guide/newbie_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/missions/mission_layer.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/login.h"
#include "Classes/battle/fight_request.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/missed_answers.h"
#include "tests/Classes/subject/missions.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;

namespace {

class NewcomerTest : public HeroStage {
protected:
    // The subject must be attached before loading finishes, and the display can be fetched only
    // after the switch to the town, which creates it.
    NewcomerTest() : HeroStage(1280, 720) {
        hero->AddSubject(missions);
        hero->FinishLoad();
        NetPacket_EnterScene packet;
        packet.sceneFile = "dengshi.scene";
        packet.heroUnitId = 7;
        application.SwitchTo_GameMainScene(packet, false);
        surface.frames(3);
        display = application.get_MainGameLayer();
        display->closeAllUI(true); // the activity centre has opened
    }
    // Hands the tap straight to the layer, whatever lies above it. A tap can remove the layer, so
    // a caller that needs it afterwards has to hold it.
    void click(CommonLayer& layer) {
        layer.qkOnNativeTouchEvent({}, kTouchClick, nullptr);
        surface.frames(1);
    }
    CNewbieLayer* page() {
        for (pane::Node* child : display->children())
            if (auto* found = dynamic_cast<CNewbieLayer*>(child)) return found;
        return nullptr;
    }
    // A missing or hidden label counts as empty, so a text left behind in an invisible label does
    // not pass for a visible one.
    std::string textOf(pane::Node* layer, int tag) {
        const auto* label = NodeUtil::getDeepChildByTag<pane::Label>(layer, tag);
        return label && label->visible() ? label->text() : "";
    }

    std::shared_ptr<Missions> missions = std::make_shared<Missions>();
    CMainGameLayer* display;
};

// The guide

TEST_F(NewcomerTest, AGuideIsShownOncePageByPage) {
    auto* dialog = pane::pooled<CommonLayer>();
    dialog->m_nNewbieGuideId = 0;
    display->addChild(dialog);
    // The stored 0 marks the guide as not yet seen. Without it a guide seen earlier would not
    // open.
    GameConfig::shared()->set_ProfileText("Guide/无名/newbie_0/Value", "0");
    GameLogin::shared()->set_PlatformAccountKey("7");
    // Replaces the second page by one with a node tagged 21000. That page ignores a tap and turns
    // only at the end of a slide.
    theAtt.NewbieConfigs[0].Pages[0][1] =
        folder
            .write("slide.xml", "<guide common_type='guide_page'><child ctype='node' t='21000'/>"
                                "</guide>")
            .c_str();
    display->openNewbieGuidLayer(dialog, true, 0, 0);
    ASSERT_TRUE(page());
    page()->keyBack();
    ASSERT_TRUE(page()) << "the back key does nothing";
    // Holding the page keeps its memory in use. A new page could otherwise get the same address,
    // and the comparison of pointers would fail to notice the change.
    const pane::Own<CNewbieLayer> first = page();
    click(*first);
    const pane::Own<CNewbieLayer> second = page();
    ASSERT_TRUE(second && second != first);
    click(*second);
    EXPECT_EQ(page(), second) << "this page needs a slide";
    second->qkOnNativeTouchEvent({}, kTouchSlideEnd, nullptr);
    ASSERT_TRUE(page() && page() != second);
    EXPECT_TRUE(NewbieGuide::hasSeenGuide(0));
    EXPECT_STREQ(GameConfig::shared()->get_Profile().FindAttribValueEx("Guide/无名/account"), "7");
    click(*page());
    EXPECT_FALSE(page()) << "without a help button it ends at once";
    // The guide has been seen to its end, so the same request now opens nothing.
    display->openNewbieGuidLayer(dialog, true, 0, 0);
    EXPECT_FALSE(page());

    // A dialog with a guide opens while the guide of another one is visible.
    constexpr int kSky = 5, kLife = 7;
    dialog->m_nNewbieGuideId = kSky;
    display->openNewbieGuidLayer(dialog, true, 0, 0);
    const pane::Own<CNewbieLayer> older = page();
    auto* next = pane::pooled<CommonLayer>();
    next->m_nNewbieGuideId = kLife;
    display->pushCenterUI(next);
    // The new dialog's guide takes the place of the older page instead of waiting for it, and it
    // counts as seen as soon as it is shown.
    display->openNewbieGuidLayer(next, true, 0, 0);
    EXPECT_TRUE(next->visible());
    ASSERT_TRUE(page() && page() != older);
    EXPECT_TRUE(NewbieGuide::hasSeenGuide(kLife));
    display->closeAllUI(true);
    // Reads the tables again, which undoes the page written above.
    theAtt.Reload(true, true, true);
}

// The parameter is the page's "tried" attribute: with true the tap goes on to the lit control,
// with false it only turns the page.
class TapOnLight : public NewcomerTest, public testing::WithParamInterface<bool> {};

TEST_P(TapOnLight, ReachesTheControlIfThePageAsksForIt) {
    const std::string tried = GetParam() ? "1" : "0";
    theAtt.NewbieConfigs[0].Pages[0] = {
        folder
            .write("lit.xml", "<guide common_type='guide_page'><child common_type='guide_light' "
                              "of='4600' tried='" +
                                  tried + "'/></guide>")
            .c_str()};
    GameConfig::shared()->set_ProfileText("Guide/无名/newbie_0/Value", "0");
    display->explain(0);
    surface.frames(2);
    ASSERT_TRUE(page());
    // The tool bar must start closed, or its being open at the end would not prove that the tap
    // arrived.
    ASSERT_FALSE(display->toolBar().isOpen());
    surface.tap(1230, 670);
    surface.frames(2);
    EXPECT_FALSE(page());
    EXPECT_EQ(display->toolBar().isOpen(), GetParam());
    theAtt.Reload(true, true, true);
}

INSTANTIATE_TEST_SUITE_P(Guides, TapOnLight, testing::Bool());

// The list of quests

TEST_F(NewcomerTest, TheListShowsTheNextStepOfEachQuest) {
    std::vector<MissionAttribute*> records;
    for (uint32_t id : {1, 2, 3}) {
        records.push_back(theAtt.Find<MissionAttribute>(id));
        missions->accept(id, records.back());
    }
    records[1]->HideOnUI = true;
    display->openMissionDialog();
    CMissionLayer* list = display->getMissionLayer(true);
    ASSERT_TRUE(list);
    // Three quests are accepted, but the second is hidden and does not count.
    EXPECT_EQ(textOf(list, 13006), "2/10");
    EXPECT_EQ(textOf(list, 13010), "【主】" + std::string(records[0]->Name.c_str()));
    EXPECT_EQ(textOf(list, 13014), "未完成");
    missions->payable.insert(3);
    list->onMissionListUnitClicked(3);
    EXPECT_EQ(textOf(list, 13014), "已完成");
    pane::Node* details = NodeUtil::getDeepChildByTag(list, 13002);
    missions->MissionChanged(missions.get(), Mission_Progressed, 3, 1);
    EXPECT_TRUE(details->visible()) << "also when it is fulfilled meanwhile";

    const auto given = missions->CompleteMission(3, true);
    missions->MissionChanged(missions.get(), Mission_Removed, 3, 0);
    EXPECT_EQ(textOf(list, 13006), "1/10");
    // The quest being shown has been removed, so the list falls back to the first one.
    EXPECT_EQ(textOf(list, 13010), "【主】" + std::string(records[0]->Name.c_str()));
    records[1]->HideOnUI = false;
}

// The story

TEST_F(NewcomerTest, AStoryIsPlayedOnlyAfterItsFight) {
    const _GUID story{7};
    // A story is remembered from Begin on. If loading stops before Came, it is dropped. After Came
    // even a lost connection keeps it, and TakeStory hands it out once and then returns an empty
    // value.
    FightRequest::Begin(story);
    receive(PacketId::StopLoadingLayer, NetPacket_Null()); // there will be no fight
    EXPECT_FALSE(FightRequest::TakeStory());
    FightRequest::Begin(story);
    FightRequest::Came();
    FightRequest::Miss(); // the connection is lost, but the fight goes on
    EXPECT_EQ(FightRequest::TakeStory(), story);
    EXPECT_FALSE(FightRequest::TakeStory());
}

TEST_F(NewcomerTest, TheStoryOfAMissedVictoryIsPlayedAfterTheReturn) {
    const _GUID story = theAtt.List<MissionAnimateAttribute>().Records().front()->Guid;
    // With true the getter may return null instead of creating a layer, so looking does not start
    // a scene.
    const auto stage = [this] {
        surface.frames(1);
        const MissionAnimateLayer* layer = display->getMissionAnimateLayer(true);
        return layer && layer->visible();
    };
    // In both rounds the stamina falls from 100 to 90, so a fight took place. Whether it was won
    // is seen from the money: with 0 earned the defeat is told at once, with 50 the story starts
    // and the news waits until it is over.
    for (const int earned : {0, 50}) {
        hero->ModifySingleValue(SingleValue_Stamina, 100, ValueChanged_Silent);
        FightRequest::Begin(story);
        FightRequest::Miss();
        hero->ModifySingleValue(SingleValue_Stamina, 90, ValueChanged_Silent);
        hero->ChgCurrency(Money_Paper, earned, ValueChanged_Silent);
        MissedAnswers::Tell();
        EXPECT_EQ(stage(), earned > 0);
        EXPECT_EQ(tip(), earned ? "" : "断线时那一场打输了，再试一次吧");
    }
    display->getMissionAnimateLayer(true)->keyBack();
    EXPECT_FALSE(stage());
    EXPECT_EQ(tip(), "断线时那一场打赢了");
}

TEST_F(NewcomerTest, TapsContinueASceneAndTheBackKeySkipsIt) {
    const auto& all = theAtt.List<MissionAnimateAttribute>().Records();
    MissionAnimateAttribute& script = *all.front();
    // The script is edited in place in the global table, so its lines are copied here and put back
    // at the end.
    const auto before = script.Talks;
    script.Talks.assign(4, {});
    MissionAnimate_Role actor;
    actor.ID = 7;
    actor.File = "act/mayor.act";
    actor.Show = 1;
    script.Talks[0].Roles = {actor};
    script.Talks[0].Words.key = "很长很长的一句话";
    script.Talks[0].Head = "ui/image/portrait/mayor.png";
    script.Talks[0].Name = "灯叔";
    actor.Show = 0;
    script.Talks[1].Roles = {actor};
    script.Talks[1].Head = "hide";
    script.Talks[1].Color = 0xFF0000;
    script.Talks[2].Head = "no such battle";
    script.Talks[2].Name = "zhandou";
    script.Talks[3].Head = "hero";
    script.Talks[3].Location.x = 900; // speaks on the right

    int ended = 0;
    MissionAnimateLayer* stage = display->getMissionAnimateLayer();
    ASSERT_TRUE(stage);
    // Set before the scene starts, so that its end cannot be missed.
    stage->m_finishedCallback = [&ended] { ++ended; };
    display->PlayMissionAnimate(script.Guid);
    // The actor has the number 7, like the hero's unit in the town, so the search is limited to
    // the map inside the stage.
    const auto isThere = [&] {
        for (pane::Node* child : stage->children())
            if (auto* map = dynamic_cast<CopyLayer*>(child))
                return map->get_Scene()->FindUnit(7) != nullptr;
        return false;
    };
    EXPECT_TRUE(isThere());
    EXPECT_EQ(textOf(stage, 202), "灯叔");
    click(*stage);
    EXPECT_EQ(textOf(stage, 1), "很长很长的一句话") << "the first tap shows the whole line";
    click(*stage);
    EXPECT_FALSE(isThere());
    // The line's colour 0xFF0000 splits into 255 red, 0 green and 0 blue.
    EXPECT_EQ(NodeUtil::getDeepChildByTag<pane::Label>(stage, 81)->color(), (pane::Rgb{255, 0, 0}));
    click(*stage);
    click(*stage);
    click(*stage);
    // Five taps have led to the last line. Its head is "hero", so the name shown is the player's
    // own, and it stands in the label for speakers on the right.
    EXPECT_EQ(textOf(stage, 302), "无名");
    EXPECT_EQ(ended, 0);
    click(*stage);
    click(*stage);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(display->hasOpenDialogs());

    EXPECT_FALSE(display->getMissionAnimateLayer(true))
        << "the story must not continue while hidden";

    int skipped = 0;
    // The first scene is over and its layer gone, so the stage has to be fetched again and given
    // its callback anew.
    stage = display->getMissionAnimateLayer();
    stage->m_skipCallback = [&skipped] { ++skipped; };
    display->PlayMissionAnimate(script.Guid);
    stage->keyBack();
    EXPECT_EQ(skipped, 1);
    stage->keyBack();
    EXPECT_FALSE(display->hasOpenDialogs());
    script.Talks = before;
}

} // namespace
