/*
 * Tests the main screen with a real town scene and a hero in it, while the test plays the server.
 * The fixture enters a town as an EnterScene packet would; tests then select characters, open
 * dialogs or deliver packets, and let frames pass before they look at the result. Many checks
 * concern order and timing: an arrival while another dialog is open, answers that are late or come
 * twice, and music that follows the page in front. Entering a scene sets world anew, so pointers
 * into the former scene must not be kept across it. Requests are read with asked(), which empties
 * its record.
 */
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_select_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/formations/formation_layer.h"
#include "Classes/UI/Dialog/home/coin_exchange_layer.h"
#include "Classes/UI/Dialog/main_screen/behind_windows.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/payments/new_charge_layer.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"
#include "Classes/application/messages.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/unit/interaction.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/audio.h"
#include "engine/loop.h"
#include "engine/menu.h"
#include "tests/Classes/subject/missions.h"
#include "tests/Classes/unit/hero_stage.h"
#include "tests/support/wave.h"

#include <filesystem>
#include <gmock/gmock.h>

using namespace Hollowmere;

namespace {

class MainSceneTest : public HeroStage {
protected:
    MainSceneTest() {
        // The missions are in place before the load is finished and the first scene is entered, so
        // both already find them.
        hero->AddSubject(missions);
        hero->FinishLoad();
        enter("");
        asked();
    }

    // Sends the hero into a scene. The command is what the server wants him to do on arrival; an
    // empty one leaves him standing at 1010,350. Three frames let the scene start before world is
    // read.
    void enter(const XString& command, const char* scene = "dengshi.scene") {
        NetPacket_EnterScene packet;
        packet.sceneFile = scene;
        packet.command = command;
        packet.x = 1010;
        packet.y = 350;
        packet.heroUnitId = 7;
        application.SwitchTo_GameMainScene(packet, false);
        surface.frames(3);
        world = application.get_MainGameScene();
    }
    // Finds a character of the current map by its displayed name; the result is empty if nobody
    // has it.
    std::shared_ptr<QVPopulaceUnit> person(const char* name) {
        for (const auto& [id, unit] : world->get_Map()->get_Populace())
            if (unit->get_Name() == name) return unit;
        return {};
    }
    InteractiveLayer& talk() { return *world->get_MainGameLayer()->getInteractiveLayer(); }
    /** The text of one of the player's answers; empty when it is hidden. */
    std::string command(int index) {
        // Each answer takes three tags: the button has 9211 + 3 * index and its text the tag two
        // above. Answer 2 thus has the button 9217 and the text 9219.
        const int tag = 9211 + 3 * index;
        if (!NodeUtil::getDeepChildByTag(&talk(), tag)->visible()) return "";
        return NodeUtil::getDeepChildByTag<CTTFLabel>(&talk(), tag + 2)->text();
    }
    // Activates the button directly, without a touch, and runs one frame for the dialog to react.
    void press(int index) {
        NodeUtil::getDeepChildByTag<pane::MenuItem>(&talk(), 9211 + 3 * index)->activate();
        surface.frames(1);
    }
    // Tests name quests by their titles, and this looks up the number. An unknown title gives 0.
    static uint32_t quest(const char* name) {
        for (const auto& record : theAtt.List<MissionAttribute>().Records())
            if (record->Name == name) return record->ID;
        return 0;
    }

    std::shared_ptr<Missions> missions = std::make_shared<Missions>();
    MainGameScene* world = nullptr;
};

// A command needs a known verb and a complete place. Without the second coordinate or with an
// unknown verb the hero stays where he is. A talk with an unknown character still leads him to the
// place, but no conversation opens there.
TEST_F(MainSceneTest, TheHeroFollowsTheServersCommand) {
    const auto mayor = person("镇长灯叔");
    ASSERT_TRUE(mayor);
    const std::string place = " 1240,380";
    const struct {
        std::string command;
        bool walks, talks;
    } cases[] = {
        {"goto" + place, true, false},
        {"goto 1240", false, false},
        {"dance" + place, false, false},
        {"talk " + std::string(_Guid2StringA(mayor->get_Attribute()->Guid).c_str()) + place, true,
         true},
        {"talk {00000000-0000-0000-0000-000000000000}" + place, true, false},
    };
    for (const auto& [text, walks, talks] : cases) {
        // Enters the town again for each command, so that a walk or a conversation from the case
        // before can't affect the next one.
        enter(text.c_str());
        world->get_MainGameLayer()->closeAllUI(true); // the player comes to talk
        EXPECT_EQ(hero->get_Move().get_Moving(), walks) << text;
        // Enough time to get from 1010,350 to 1240,380, so the conversation is looked for after
        // the arrival.
        surface.frames(60);
        EXPECT_EQ(talk().visible(), talks) << text;
    }
}

TEST_F(MainSceneTest, AnArrivalLeavesOtherDialogsOpen) {
    CMainGameLayer* display = world->get_MainGameLayer();
    const auto mayor = person("镇长灯叔");
    // Selecting the mayor sends the hero on his way; the conversation would begin on arrival.
    mayor->OnSelect(mayor);
    ASSERT_TRUE(hero->get_Move().get_Moving());
    // The map opens while the hero is still walking. He must arrive all the same, but his arrival
    // may neither open the conversation nor close the map.
    display->openOrCloseBigMap(true);
    surface.frames(60);
    EXPECT_FALSE(hero->get_Move().get_Moving());
    EXPECT_FALSE(talk().visible());
    EXPECT_TRUE(display->getBigMap(true)->visible());
    display->openOrCloseBigMap(false);
    // Two frames suffice this time, since no way is left to walk.
    mayor->OnSelect(mayor);
    surface.frames(2);
    EXPECT_TRUE(talk().visible()) << "the hero stands before him";
}

TEST_F(MainSceneTest, AStoryThatComesAgainIsShort) {
    CMainGameLayer* display = world->get_MainGameLayer();
    const _GUID story = theAtt.Find<MissionAttribute>(quest("苇渡水声"))->guidAnimate;
    // Plays the story and tells whether it was over after a single line. The two taps complete
    // that line and go past it; a longer story is still visible then and is ended with the back
    // key, so that the next play starts from its beginning.
    const auto hasOneLine = [&] {
        display->PlayMissionAnimate(story);
        // Holds the layer, so that it stays valid for the checks even if the main screen lets go
        // of it when the story ends.
        const pane::Own<MissionAnimateLayer> stage = display->getMissionAnimateLayer();
        for (int tap = 0; tap < 2; ++tap) // the first one completes the line
            stage->qkOnNativeTouchEvent({}, kTouchClick, nullptr);
        const bool isOver = !stage->visible();
        if (!isOver) stage->keyBack();
        surface.frames(2);
        return isOver;
    };
    EXPECT_FALSE(hasOneLine());
    EXPECT_TRUE(hasOneLine());
}

TEST_F(MainSceneTest, VisitorsStandWhereTheyCoverNobody) {
    for (const char* town :
         {"dengshi.scene", "wugang.scene", "taying.scene", "baiguiyexing.scene"}) {
        enter("", town);
        const auto& people = world->get_Map()->get_Populace();
        ASSERT_FALSE(people.empty());
        for (const auto& [id, host] : people)
            for (int visit = 0; visit < 20; ++visit) { // the place differs a little each time
                // Comes from the left and from the right in turn, because the place before a
                // character depends on where the hero stands.
                const float from = visit % 2 ? -300 : 300;
                const pane::Vec2 place = host->GetActionShape()->get_Location();
                hero->GetActionShape()->set_Location(place + pane::Vec2{from, 0});
                const float apart = WaitingDistance(*host->GetActionShape());
                const pane::Vec2 visitor = PlaceBefore(place, *hero, apart);
                // The place varies by up to this much, so the distance may fall short of the
                // wanted one by 10 but not by more.
                constexpr float kScatter = 10;
                EXPECT_GE(std::abs(visitor.x - place.x), apart - kScatter)
                    << town << ": hidden by " << host->get_Name().c_str();
                for (const auto& [other, neighbour] : people) {
                    // A neighbour is in the way only if he is near in both directions, within 80
                    // across and 60 up or down. The host is one of these people as well, so the
                    // visitor must keep clear of him, too.
                    const pane::Vec2 away = neighbour->GetActionShape()->get_Location() - visitor;
                    EXPECT_FALSE(std::abs(away.x) < 80 && std::abs(away.y) < 60)
                        << town << ": " << neighbour->get_Name().c_str() << " is in the way to "
                        << host->get_Name().c_str();
                }
            }
    }
}

TEST_F(MainSceneTest, EachTaskHasAWayFromEachTown) {
    for (const char* town : {"dengshi.scene", "wugang.scene", "taying.scene"}) {
        enter("", town);
        for (const auto& quest : theAtt.List<MissionAttribute>().Records()) {
            if (quest->PurposeType == 0) continue; // a visit is done at once
            // The way depends on who lives in the current town, so each quest is tried from each
            // town. It leads either to a function, which then needs a target other than 0, or to a
            // character in the table who has directions of his own.
            const auto way = quest->Purpose->GetNavigateRefs(world->get_Map()->get_Populace());
            const auto* person = theAtt.Find<PopulaceAttribute>(way.Populace);
            EXPECT_TRUE(way.kind == NavigateRefPopulace::kFunction
                            ? way.Target.Data1 != 0
                            : person && !person->Navigate.empty())
                << town << ": " << quest->Name.c_str();
        }
    }
}

TEST_F(MainSceneTest, TheWorldMapLeadsToTheListOfDungeons) {
    CMainGameLayer* display = world->get_MainGameLayer();
    const auto& zone = *DungeonZones(1, false).at(1);
    // Opens the map and clicks on the house, which is found 40 above the shape that carries the
    // zone's name. The point is converted from the map's layer to the screen and handed to the
    // CopyLayer among the map's children.
    const auto tap = [&] {
        display->openOrCloseBigMap(true);
        surface.frames(2);
        BigMap* map = display->getBigMap(true);
        const Shape* name = map->get_Map()->FindShapeByName(MapLayer_Characters, zone.CopyName.key);
        const pane::Vec2 house = name->get_Location() + pane::Vec2{0, 40};
        for (pane::Node* child : map->children())
            if (auto* ground = dynamic_cast<CopyLayer*>(child))
                ground->qkOnNativeTouchEvent(
                    map->get_Map()->get_Layer(MapLayer_Characters)->LayerToWorld(house),
                    kTouchClick, nullptr);
        surface.frames(2);
    };
    // The zone's quest has not been accepted yet. The click must only explain this, and the list
    // of dungeons is not even created.
    tap();
    EXPECT_EQ(tip(), "接到「萤火坡的老邻居」就开放");
    EXPECT_FALSE(display->getDungeonSelectLayer(true));
    // Accepting the quest is the only change between the two clicks, so it alone must open the
    // zone.
    missions->accept(zone.Mission);
    tap();
    ASSERT_TRUE(display->getDungeonSelectLayer(true));
    EXPECT_TRUE(display->getDungeonSelectLayer(true)->visible());
}

TEST_F(MainSceneTest, AnOpenDungeonKeepsItsMusic) {
    // SDL's dummy driver plays without a sound device, so that the test also runs on machines that
    // have none.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::string town = folder / "download/sound/town.wav";
    folder.write("download/sound/cave.wav", SilentWave());
    // Finds out which music is current without listening. The town's file is deleted and the music
    // is switched off and on: if the town's track is the current one, it can't start again and
    // nothing plays. The cave's file is still there, so that track would go on. The deleted file
    // is written again for the next call.
    const auto playsTown = [&] {
        std::filesystem::remove(town); // so that a restart of the music fails
        application.set_CanPlayMusic(false);
        application.set_CanPlayMusic(true);
        const bool plays = !pane::Audio::musicPlaying();
        folder.write("download/sound/town.wav", SilentWave());
        return plays;
    };
    folder.write("download/sound/town.wav", SilentWave());
    CMainGameLayer* display = world->get_MainGameLayer();
    display->openOrCloseDungeon(true, "scene/weidu.scene");
    DungeonLayer* dungeon = display->getDungeonLayer(true);
    // The dungeon's map is loaded over several frames, and its music can be set only once it
    // exists.
    surface.until([&] { return dungeon->get_Map(); });
    world->get_Map()->Music = "sound/town.wav";
    dungeon->get_Map()->Music = "sound/cave.wav";

    pane::Node* bag = display->getKitbagLayer();
    // A full page covers the dungeon, and the town's music returns. When the page is closed, the
    // dungeon is in front again and so is its music.
    display->pushFullscreenUI(bag, 0);
    EXPECT_TRUE(playsTown());
    display->popTopmostUI(bag);
    EXPECT_FALSE(playsTown());

    // An empty scene on top stands for a fight. Coming back from it restarts the music, which must
    // be that of the open dungeon and not that of the town below it.
    auto* fight = new CommonScene;
    fight->autorelease();
    pane::Loop::shared().push(fight);
    surface.frames(2);
    pane::Loop::shared().pop();
    surface.frames(2);
    EXPECT_FALSE(playsTown()) << "after a fight";
    display->openOrCloseDungeon(false, {});
    EXPECT_TRUE(playsTown());
}

TEST_F(MainSceneTest, ANewLevelIsOldNewsOnTheNextPage) {
    CMainGameLayer* display = world->get_MainGameLayer();
    // Clears the view first, so that the celebration can be seen to start before a page covers it.
    display->closeAllUI(true);
    surface.frames(10);
    hero->SingleValueChanged(SingleValue_HeroLevel, 11, 0, ValueChanged_Shown);
    surface.frames(30);
    const CMainGameFuncLayer* layer = world->get_MainGameFuncLayer();
    EXPECT_TRUE(layer->isCelebrating());
    // Opening a full page must end the celebration, rather than leave it to go on behind the page.
    display->pushFullscreenUI(display->getKitbagLayer(), 0);
    surface.frames(5);
    EXPECT_FALSE(layer->isCelebrating());
}

TEST_F(MainSceneTest, TheHeroReturnsToTheEntranceOfAWonDungeon) {
    const auto fights = std::make_shared<QVBattleSchedule>();
    hero->AddSubject(fights);
    CMainGameLayer* display = world->get_MainGameLayer();
    // Opens the dungeon, waits for its map and the hero's figure on it, and closes it again, so
    // that each call places the hero anew. The result is 0 if there is no figure, which is why the
    // first value is checked to be larger.
    const auto placeOfHero = [&] {
        display->openOrCloseDungeon(true, "scene/weidu.scene");
        const DungeonLayer* dungeon = display->getDungeonLayer(true);
        surface.until([&] { return dungeon->get_Map(); });
        surface.frames(5);
        const auto avatar = dungeon->get_Map()->FindUnit(SceneWithRole::kAvatar);
        const float place = avatar ? avatar->GetActionShape()->get_Location().x : 0;
        display->openOrCloseDungeon(false, {});
        return place;
    };
    const float entrance = placeOfHero();
    EXPECT_GT(entrance, 0);
    // The schedule now lists five entries for this dungeon. The hero must stand where he stood
    // when nothing was recorded.
    fights->SetScheduleScene("weidu.scene", {0x10001, 0x20001, 0x30001, 0x40001, 0x50001});
    EXPECT_EQ(placeOfHero(), entrance);
}

TEST_F(MainSceneTest, AsksWhatToDoWithoutAConnection) {
    // Losing the server list is no reason to ask the player anything. Only the connection to the
    // game server matters here, and when it is made the client reports back with ComeBack.
    world->onNetEvent(NetEvent_ServerList, Net_Closed);
    EXPECT_EQ(answer(), "");
    world->onNetEvent(NetEvent_GameServer, Net_Connected);
    EXPECT_EQ(asked(), "ComeBack ");
    world->onNetEvent(NetEvent_GameServer, Net_Closed);
    // Choosing answer 2 in the question about the lost connection ends the game scene, which takes
    // two frames.
    EXPECT_TRUE(answer(2).starts_with("与游戏服务器的连接已断开"));
    surface.frames(2);
    EXPECT_FALSE(application.get_MainGameScene()) << "back to the login";
}

TEST_F(MainSceneTest, CharactersOfferTheirQuests) {
    const auto mayor = person("镇长灯叔");
    const uint32_t first = quest("新来的守灯人"), home = quest("修修老屋"),
                   wicks = quest("镇长的灯芯");
    // Sets up one quest to be handed in and two that are offered. The order of the four answers is
    // then completed, offered, the character's functions.
    missions->offered = {first, home};
    missions->AcceptMission(wicks);
    missions->payable = {wicks};
    application.showNpcInteraction(mayor, true);
    EXPECT_EQ(command(0), "镇长的灯芯") << "a completed quest comes first";
    EXPECT_EQ(command(1), "新来的守灯人");
    EXPECT_EQ(command(2), "修修老屋");
    EXPECT_EQ(command(3), "查看鬼品") << "the character's own functions come last";
    asked();

    missions->hasRoom = false;
    // Opens the text of the completed quest. The news that follow concern another quest and the
    // hero's level; they must not throw the player back to the list.
    press(0);
    missions->MissionChanged(missions.get(), Mission_Accepted, first, 0);
    hero->SingleValueChanged(SingleValue_HeroLevel, 10, 0, ValueChanged_Silent);
    EXPECT_EQ(command(0), "那我晚点睡。") << "other news don't interrupt its text";
    // Without room for the award nothing is sent, and the text stays open, so the same answer
    // works as soon as there is room.
    press(0);
    EXPECT_EQ(asked(), "") << "no room for the award";
    missions->hasRoom = true;
    press(0);
    EXPECT_EQ(asked(), "HandInMission ");

    // Once the quest is handed in, the first answer is the next offered quest. Accepting it shows
    // a scene of the story first, and the request is sent only when that is over; the back key
    // ends it here.
    press(0);
    EXPECT_EQ(command(0), "魂还在路上。");
    press(0);
    EXPECT_EQ(asked(), "") << "first a scene of the story";
    surface.back();
    EXPECT_EQ(asked(), "AcceptMission ");
    // The conversation closes after a quest is accepted and has to be opened again for the next
    // one.
    EXPECT_FALSE(world->get_MainGameLayer()->hasOpenDialogs());
    application.showNpcInteraction(mayor, true);
    EXPECT_EQ(command(0), "修修老屋") << "the character's next quest";

    // Fills the list up to ten quests with made-up numbers. At that limit the client refuses by
    // itself and sends no request.
    for (uint32_t id = 1000; missions->get_Missions().size() < 10; ++id) missions->accept(id);
    press(0);
    press(0);
    EXPECT_EQ(tip(), "不能再接取更多任务了");
    EXPECT_EQ(asked(), "");
}

TEST_F(MainSceneTest, ShowsMessagesOfTheServer) {
    receive(PacketId::SynchSingleData, NetPacket_4Int({SingleValue_Stamina, 7}));
    // The text goes on with the maximum after the slash, which this test doesn't depend on.
    EXPECT_THAT(
        NodeUtil::getDeepChildByTag<CTTFLabel>(world->get_MainGameLayer(), 4107)->text().c_str(),
        testing::StartsWith("7/"));

    NetPacket_AuthGoodsInfo offer;
    offer.goods.resize(2);
    offer.goods[0].title = "60元宝";
    offer.goods[1].title = "180元宝";
    receive(PacketId::AuthGoodsInfo, offer);
    // Opens the recharge dialog, which takes its cells from the offers received just before.
    application.onRechargeCallback(nullptr);
    // Counts the offers whose mark in node 6 is visible, that is, those still doubled for a first
    // recharge.
    const auto countDoubled = [this] {
        pane::Node* dialog = world->get_MainGameLayer()->getNewChargeLayer(true);
        const auto& cells = NodeUtil::getDeepChildByTag<CommonGrid>(dialog, 6)->units();
        return std::ranges::count_if(cells, [](pane::Node* cell) {
            return NodeUtil::getDeepChildByTag(cell, 6)->visible();
        });
    };
    EXPECT_EQ(countDoubled(), 2);
    // The record names 60, so only the offer of that size loses its mark, while the dialog is
    // open.
    receive(PacketId::SynchChargeRecord, NetPacket_IntString(60, "vy"));
    EXPECT_EQ(countDoubled(), 1) << "the first recharge was used";

    world->get_MainGameLayer()->closeAllUI(true); // announcements wait until the map is in view
    surface.frames(1);
    auto* line = NodeUtil::getDeepChildByTag<CRollLabel>(world->get_MainGameLayer(), 4701);
    // The %s must appear as it was sent: the notice is plain text and must not be used as a
    // format.
    receive(PacketId::Notice, NetPacket_String("今晚起雾，%s 出门请带灯。"));
    EXPECT_EQ(line->text(), "今晚起雾，%s 出门请带灯。");
    const float begin = line->position().x;
    // The line moves to the left while it is shown, so its x has to become smaller.
    surface.frames(30);
    EXPECT_LT(line->position().x, begin);
}

TEST_F(MainSceneTest, ShowsTheProfileOfAnotherPlayer) {
    NetPacket_SynchPlayer player;
    player.name = "阿青";
    player.profession = 1;
    player.sex = Sexuality_Male;
    receive(PacketId::Player, player);
    NetPacket_SynchBuddyOfPlayer buddy;
    // Two buddies unknown to the tables and one known, each sent twice. The repetition has the
    // same index and must not add a second entry, but it is still followed by a request.
    for (const uint32_t id : {999998u, 999999u, buddyRecord(0)->ID}) {
        buddy.buddyId = id;
        ++buddy.index;
        receive(PacketId::PlayerBuddies, buddy);
        receive(PacketId::PlayerBuddies, buddy); // twice
    }
    // A packet without a buddy ends the list. The profile makes seven requests for buddies, one
    // after the player and one after each of the six answers, and only then asks for the goods.
    receive(PacketId::PlayerBuddies, NetPacket_SynchBuddyOfPlayer());
    const auto& buddies = world->get_MainGameLayer()->ViewedPlayer->Buddies;
    ASSERT_EQ(buddies.size(), 3u) << "including unknown buddies";
    EXPECT_EQ(asked(), "PlayerBuddies PlayerBuddies PlayerBuddies PlayerBuddies PlayerBuddies "
                       "PlayerBuddies PlayerBuddies PlayerGoods ");

    NetPacket_SynchPlayersItems goods;
    goods.goods = {{.itemId = 5001, .slot = 1}, {.itemId = 999999, .slot = 2}};
    // Unit 3 is buddies[2], so 0 is not a buddy and the numbers are one ahead of the list. This is
    // why unknown buddies keep their places: without them, the goods would go to the wrong one.
    // Units 4 and INT32_MAX don't exist and are ignored, but the next goods are still requested.
    for (const int unit : {0, 3, 4, INT32_MAX}) {
        goods.unitIndex = unit;
        receive(PacketId::PlayerGoods, goods);
    }
    EXPECT_EQ(asked(), "PlayerGoods PlayerGoods PlayerGoods PlayerGoods ");
    // No goods were sent for unit 2, so this buddy has nothing on.
    EXPECT_FALSE(buddies[1]->get_Goods(Wallet_Worn, 1));
    EXPECT_TRUE(buddies[2]->get_Goods(Wallet_Worn, 1));
    // The unit -1 marks the end of the goods, and with it of this look at the player.
    goods.unitIndex = -1;
    receive(PacketId::PlayerGoods, goods);

    // Two looks are begun before any buddy arrives, so two answers are on their way. The first is
    // dropped because its look is outdated; the second is stored and leads to the next request.
    for (int look = 0; look < 2; ++look) receive(PacketId::Player, player);
    asked();
    receive(PacketId::PlayerBuddies, buddy);
    EXPECT_EQ(asked(), "") << "it belongs to the first look";
    receive(PacketId::PlayerBuddies, buddy);
    EXPECT_EQ(asked(), "PlayerBuddies ");
    EXPECT_EQ(world->get_MainGameLayer()->ViewedPlayer->Buddies.size(), 1u);
}

TEST_F(MainSceneTest, ALateAnswerOpensNoDialog) {
    NetPacket_LoadPlayer neighbour;
    neighbour.unitId = 9;
    neighbour.name = "阿青";
    neighbour.professionAndSex = 0x11;
    // Puts the neighbour on the map, where he can be selected as a target by his number.
    receive(PacketId::LoadPlayer, neighbour);
    CMainGameLayer& display = *world->get_MainGameLayer();
    NetPacket_SynchPlayer player;
    player.name = neighbour.name;
    player.profession = 1;
    player.sex = Sexuality_Male;
    NetPacket_SynchPlayersItems end;
    end.unitIndex = -1;
    // Runs the same answers twice: once while the player waits, which opens the other's equipment,
    // and once after he has opened his own bag in the meantime, which must open nothing.
    for (const bool movesOn : {false, true}) {
        display.setTargetUnit(world->get_Map()->FindUnit(neighbour.unitId));
        display.acquireTargetDetails();
        receive(PacketId::Player, player);
        if (movesOn) display.openEquipKitbagDialog();
        receive(PacketId::PlayerGoods, end);
        EXPECT_EQ(display.getTargetEquipLayer(true) != nullptr, !movesOn);
        // A second end without a request changes nothing, whether the dialog is open or not.
        receive(PacketId::PlayerGoods, end); // not requested
        EXPECT_EQ(display.getTargetEquipLayer(true) != nullptr, !movesOn);
        // Also discards the dialog of the first round; the second one relies on there being none
        // at the start.
        display.closeAllUI(true);
    }
}

TEST_F(MainSceneTest, OnlyTheUpperWindowIsDrawn) {
    CMainGameLayer& display = *world->get_MainGameLayer();
    // Waits until a window has fully come before it asks what lies behind, since the state may
    // differ while it is still moving in.
    const auto behind = [&] {
        constexpr int kComing = 15; // frames
        surface.frames(kComing);
        return behindWindows(*world, display);
    };
    pane::Node *page = display.getFormationLayer(), *window = display.getCoinExchangeLayer();
    display.pushFullscreenUI(page, 0);
    EXPECT_THAT(behind(), testing::IsEmpty());
    // The window covers only the middle of the page, and the page's signboard is what is then
    // reported behind it. A message on top adds the window itself, and closing the message takes
    // it off the list again.
    display.pushCenterUI(window);
    EXPECT_THAT(behind(), testing::ElementsAre(page->childByTag(kSignboard)));
    tell("今天卖完了");
    EXPECT_THAT(behind(), testing::UnorderedElementsAre(page->childByTag(kSignboard), window));
    // The back key closes only the message at the top; the window below it stays.
    surface.back();
    EXPECT_THAT(behind(), testing::ElementsAre(page->childByTag(kSignboard)));
}

TEST_F(MainSceneTest, TheBackKeyReachesTheMainScreen) {
    CMainGameLayer& display = *world->get_MainGameLayer();
    // A plain node can't handle the key itself, so the main screen must receive it and close the
    // node.
    display.pushCenterUI(pane::pooled<pane::Node>()); // has no key events
    surface.back();
    EXPECT_FALSE(display.hasOpenDialogs());
}

} // namespace
