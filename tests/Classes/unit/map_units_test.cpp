/*
 * Runs units on a small tile map and checks where they stand, what they show and which requests
 * they send. Movement advances only as far as the tests step it, either with map->update or with
 * walk(), which takes a unit to the end of its way. Packets played in with receive() move and
 * change other units. The visibility tests pass victories and quests to FlushBattleVisible and
 * read the outcome from the figures and their marks. The last tests need no open map: they read
 * scene records from a directory and follow the destruction of a node tree.
 */
#include "Classes/att/feature_attributes.h"
#include "Classes/unit/interaction.h"
#include "Classes/unit/scene_directory.h"
#include "engine/progress.h"
#include "framework/path.h"
#include "tests/Classes/subject/missions.h"
#include "tests/Classes/unit/hero_on_map.h"

using namespace Hollowmere;
using pane::Vec2;

namespace {

// Ten rows of twenty tiles, 32 units to a tile. A dot can be walked on and # cannot.
const std::vector<std::string> kOpen(10, "....................");
/** A map whose only way leads around the wall on the right. */
const std::vector<std::string> kWall = {
    "....................", "....................", "....................",
    "....................", "################....", "....................",
    "....................", "....................", "....................",
};

class MapUnitsTest : public HeroOnMap {
protected:
    /** V: visible, G: grey, -: hidden; in the order of their BIDs. */
    std::string seen() const {
        std::string letters;
        for (const auto& [id, unit] : map->get_Populace()) {
            // Being hidden is tested first, so a figure that is both hidden and grey counts as
            // hidden.
            const ActionShape& figure = *unit->GetActionShape();
            letters += !figure.get_Visible() ? '-' : figure.get_Gray() ? 'G' : 'V';
        }
        return letters;
    }
};

// Walking

TEST_F(MapUnitsTest, TheHeroWalksAroundObstaclesToATappedCharacter) {
    // The entry closes the quote of the location itself and leaves the one of BID open, as openMap
    // places it between quotes.
    openMap(kWall, {"80;250' BID='1"});
    placeHero({80, 40});
    const auto person = placed(1);
    person->set_Flags(QVPopulaceUnit::kServerAnswers);

    // Selecting the character sends the hero off and announces the walk at once. The Interact
    // request may only follow on arrival, which is why the requests are read once before and once
    // after walk().
    EXPECT_TRUE(map->set_SelectedUnit(person->GetActionShape()));
    EXPECT_EQ(asked(), "WalkTo ");
    const std::vector<Vec2> way = walk(*hero);
    // The wall covers columns 0 to 15, so the way has to reach x = 512; one unit is allowed for
    // the edge of the tile.
    EXPECT_GT(std::ranges::max(way, {}, &Vec2::x).x, 16 * 32.f - 1) << "round the wall";
    EXPECT_LE((way.back() - Vec2{80, 200}).length(), kWaitsAside) << "beside the character";
    EXPECT_EQ(hero->GetActionShape()->get_ActName(), "待机");
    EXPECT_EQ(asked(), "Interact ") << "talks";

    // Only 59 units separate the hero from the character at y = 250, so the talk begins without a
    // walk.
    hero->GetActionShape()->set_Location({80, 191});
    person->OnSelect(person);
    EXPECT_FALSE(hero->get_Move().get_Moving()) << "near enough";
    EXPECT_EQ(asked(), "Interact ");
}

TEST_F(MapUnitsTest, TheSpeedDependsOnTheSizeOfTheFigure) {
    openMap(kOpen, {});
    placeHero({100, 100});
    UnitMove& move = hero->get_Move();
    hero->GetActionShape()->set_Scale(0.5f);
    move.Init({400, 100}, nullptr, hero.get(), false);
    // The update of zero seconds comes before the measured one, so that exactly one second counts:
    // at half size the hero gets from 100 to 250.
    map->update(0);
    map->update(1);
    EXPECT_NEAR(placeOf(*hero).x, 250, 1);
    // One more second would do for the remaining 150 units. The long step shows that the hero
    // stops on the goal and does not run past it.
    map->update(60);
    EXPECT_EQ(placeOf(*hero), (Vec2{400, 100}));
    EXPECT_FALSE(move.get_Moving());
}

TEST_F(MapUnitsTest, AUnitOnABlockedTileWalksToAnOpenOne) {
    openMap(kWall, {});
    // The middle of row 4, which is wall here. The search must cope with a start that cannot
    // itself be walked on.
    placeHero({80, 4.5f * 32}); // in the wall
    hero->get_Move().Init({80, 40}, nullptr, hero.get(), false);
    walk(*hero);
    EXPECT_EQ(placeOf(*hero), (Vec2{80, 40}));
}

TEST_F(MapUnitsTest, WithoutAPathTheOldGoalIsDropped) {
    openMap(kOpen, {});
    placeHero({80, 80});
    UnitMove& move = hero->get_Move();
    move.Init({300, 80}, nullptr, hero.get(), false);
    // Without the ground layer no way can be found. The second Init must then also clear the way
    // of the first, or the hero would go on towards a goal that no longer holds.
    map->get_Layer(MapLayer_Ground)->Detach();
    move.Init({300, 80}, nullptr, hero.get(), false);
    EXPECT_TRUE(move.get_Path().empty());
    EXPECT_FALSE(move.get_Moving());
}

TEST_F(MapUnitsTest, FightersRunThroughTheirTarget) {
    openMap(kOpen, {});
    placeHero({0, 0});
    const struct {
        int fromX, fromY, toX, toY;
    } cases[] = {{1024, 0, 1536, 0}, {1536, 0, 1024, 0}, {1024, 0, 1024, 512}};
    for (const auto& [fromX, fromY, toX, toY] : cases) {
        // Positions in a fight have their own coordinates. Putting the hero on the target first
        // and reading its place gives the target in map units without repeating the conversion
        // here.
        hero->SetPosAndScale_Fight(toX, toY);
        const Vec2 target = placeOf(*hero);
        hero->SetPosAndScale_Fight(fromX, fromY);
        const Vec2 start = placeOf(*hero);
        // The time comes from the distance in fight units at 900 a second: 512 / 900 is about 0.57
        // seconds.
        EXPECT_NEAR(hero->MoveTo_Fight(toX, toY, true), 512 / 900.f, 0.001f);
        // Four seconds are far more than the run takes, so the hero has come to rest. It ends 0.7
        // of the distance beyond the target, on the line from the start.
        for (int i = 0; i < 40; ++i) map->update(0.1f);
        const Vec2 end = target + (target - start) * 0.7f;
        EXPECT_NEAR(placeOf(*hero).x, end.x, 0.1f) << toX << " " << toY;
        EXPECT_NEAR(placeOf(*hero).y, end.y, 0.1f) << toX << " " << toY;
        // Calls the fighter back from beyond the target; afterwards it has to show the waiting
        // pose of a fight, not the one used on maps.
        hero->get_Move().StayOnTarget();
        map->update(1);
        EXPECT_EQ(hero->GetActionShape()->get_ActName(), "战斗待机");
    }
    hero->SetPosAndScale_Fight(1280, 256);
    EXPECT_NEAR(placeOf(*hero).x, 758.75f, 0.01f);
    EXPECT_NEAR(placeOf(*hero).y, 191, 0.01f);
    EXPECT_NEAR(hero->GetActionShape()->get_Scale(), 0.95f, 0.001f);
    // The hero already stands there, so the run takes no time and has no path. The next update
    // must leave the place alone.
    EXPECT_EQ(hero->MoveTo_Fight(1280, 256, true), 0);
    map->update(1);
    EXPECT_NEAR(placeOf(*hero).x, 758.75f, 0.01f) << "without a path the hero stays";
    // With false the time is a fixed 0.1 seconds, however far the way.
    EXPECT_EQ(hero->MoveTo_Fight(0, 0, false), 0.1f);
}

// Others

TEST_F(MapUnitsTest, FollowsOtherPlayersByPackets) {
    openMap(kWall, {});
    placeHero({80, 40});
    NetPacket_LoadPlayer packet;
    packet.unitId = kOther;
    packet.level = 12;
    packet.x = 100;
    packet.y = 40;
    packet.name = "路人";
    // The profession is in the upper four bits and the sex in the lower four. With 0xFF no hero
    // record matches, and no player is created.
    packet.professionAndSex = 1 << 4 | Sexuality_Female;
    ASSERT_TRUE(map->CreatePlayer(packet));
    packet.professionAndSex = 0xFF;
    packet.unitId = 9;
    EXPECT_FALSE(map->CreatePlayer(packet)) << "there is no such hero record";

    const auto other = map->FindUnit(kOther);
    NetPacket_Server_MoveTo move;
    move.unitId = kOther;
    move.x = 100;
    move.y = 250;
    receive(PacketId::WalkTo, move);
    walk(*other);
    EXPECT_EQ(placeOf(*other), (Vec2{100, 250}));

    receive(PacketId::WalkTo, move);
    // The jump arrives after another walk order and must win: a second later the unit still stands
    // at the new place and waits.
    NetPacket_Server_TransmitTo jump;
    jump.unitId = kOther;
    jump.x = 300;
    jump.y = 60;
    receive(PacketId::TransmitTo, jump);
    map->update(1);
    EXPECT_EQ(placeOf(*other), (Vec2{300, 60}));
    EXPECT_EQ(other->GetActionShape()->get_ActName(), "待机");

    receive(PacketId::SynchPlayerGuildName, NetPacket_IntString(kOther, "夜灯盟"));
    EXPECT_EQ(other->GetGuildName(), "夜灯盟");
    // The name is stored bare; only the label puts it in angle brackets.
    const auto* guild =
        static_cast<CTTFLabel*>(other->get_HeadNode()->childByTag(QVUnit::kGuildLabel));
    EXPECT_EQ(guild->text(), "<夜灯盟>");

    // Packets about a known unit need no question to the server. Each of the two packets for the
    // unknown unit 99 asks for it once.
    EXPECT_EQ(asked(), "");
    move.unitId = 99;
    receive(PacketId::WalkTo, move);
    receive(PacketId::SynchPlayerGuildName, NetPacket_IntString(99, "?"));
    EXPECT_EQ(asked(), "Unit Unit ") << "requests the unknown unit";

    // Hides the other players but never the player's own hero.
    map->set_HideOrShowOtherPlayers(true);
    EXPECT_FALSE(other->GetActionShape()->get_Visible());
    EXPECT_TRUE(hero->GetActionShape()->get_Visible());
}

TEST_F(MapUnitsTest, ARepeatedPacketReplacesTheUnit) {
    openMap(kOpen, {});
    NetPacket_LoadPopulace packet;
    packet.unitId = 20;
    packet.populaceId = person()->ID;
    packet.scale = 0;
    packet.flags = 2;
    for (int i = 0; i < 2; ++i) {
        // Moves the place by 50 for each packet, so that x = 100 proves that the second one took
        // effect. The single shape in the layer shows that the first figure is gone.
        packet.x += 50;
        ASSERT_TRUE(map->CreatePopulace(packet));
    }
    const auto unit = map->get_Populace().at(20);
    EXPECT_EQ(placeOf(*unit), (Vec2{100, 0}));
    // A scale of 0 in the packet stands for the normal size, as the figure would vanish otherwise.
    EXPECT_EQ(unit->GetActionShape()->get_Scale(), 1);
    EXPECT_EQ(unit->get_Flags(), 2);
    EXPECT_EQ(map->get_Layer(MapLayer_Characters)->get_Shapes().size(), 1u);

    NetPacket_SyncPopulaceBlood blood;
    blood.unitId = 20;
    // The packet carries a ratio from 0 to 1 and the bar shows percent: 0.25 becomes 25.
    blood.lifeRatio = 0.25f;
    EXPECT_TRUE(map->SyncPopulaceBlood(blood));
    const pane::Node* bar = unit->get_HeadNode()->childByTag(QVUnit::kBloodBar);
    ASSERT_TRUE(bar);
    EXPECT_EQ(static_cast<const pane::ProgressBar*>(bar)->percentage(), 25);

    packet.populaceId = 99999;
    EXPECT_FALSE(map->CreatePopulace(packet));
}

TEST_F(MapUnitsTest, ReportsTheSelectedUnit) {
    openMap(kOpen, {"100;50' BID='1"});
    std::string heard;
    const auto listening =
        map->SelectedUnitChanged.subscribe([&](const std::shared_ptr<QVUnit>& unit) {
            heard += unit ? unit->get_Name().c_str() : "nobody";
            heard += "; ";
        });
    const auto unit = placed(1);
    const std::string name = unit->get_Name().c_str();
    EXPECT_TRUE(map->set_SelectedUnit(unit->GetActionShape()));
    EXPECT_EQ(map->get_SelectedUnit().lock(), unit);
    // Deleting the selected unit also ends the selection, so listeners get a null unit. A second
    // call finds nothing and returns false.
    EXPECT_TRUE(map->DeleteUnit(unit->get_UnitId()));
    EXPECT_FALSE(map->DeleteUnit(unit->get_UnitId()));
    EXPECT_EQ(heard, name + "; nobody; ");
    // The local pointer keeps the unit itself alive, but its figure has been taken off the map and
    // released.
    EXPECT_FALSE(unit->GetActionShape());
    EXPECT_TRUE(map->get_Layer(MapLayer_Characters)->get_Shapes().empty());
}

TEST_F(MapUnitsTest, TheHeroIsKeptWhenItsMapIsDestroyed) {
    openMap(kOpen, {});
    placeHero({80, 80});
    // The hero is still walking when the next openMap destroys its map. It must lose its scene,
    // survive an update without one and get its label back on the new map.
    hero->get_Move().Init({300, 80}, nullptr, hero.get(), true);
    openMap(kOpen, {});
    EXPECT_FALSE(hero->get_Scene());
    hero->update(1);
    placeHero({90, 90});
    EXPECT_TRUE(hero->get_HeadNode()->childByTag(QVUnit::kNameLabel));
}

// Visibility of units

TEST_F(MapUnitsTest, ShowsTheNextGuardAfterAVictory) {
    openMap(kOpen,
            {
                "10;10' BID='1", "20;10' BID='2' DependBattle='1", "30;10' BID='3' DependBattle='2",
                "40;10' BID='4' DependBattle='1", "50;10' BID='5' DependBattle='4",
                "60;10' BID='6' DependBattle='5",
                "70;10' BID='7' DependBattle='99", // no such character
                "80;10' BID='8' DependBattle='9", "90;10' BID='9' DependBattle='8", // in a circle
            },
            "Classify='3'");
    // Guard 4 hides those behind it until it is beaten, where others leave them grey. Guard 5 is
    // therefore hidden at first, and so is 6, which depends on 5.
    placed(4)->GetActionShape()->set_Flags(Shape::kVisible | Shape::kBlocksDependents);
    // A victory carries the BID in its upper 16 bits. The 2 in the lower half of 1 << 16 | 2 is no
    // BID, so guard 3 stays grey there. A beaten guard is itself shown: winning 9 reveals 8, which
    // depends on it, and also 9, although 8 is not beaten.
    const struct {
        std::vector<uint32_t> won;
        const char* seen;
    } cases[] = {
        {{}, "VGGG--GGG"},
        {{1 << 16 | 2}, "VVGV--GGG"},
        {{1 << 16, 2 << 16}, "VVVV--GGG"},
        {{1 << 16, 4 << 16}, "VVGVVGGGG"},
        {{4 << 16, 5 << 16, 9 << 16}, "VGGVVVGVV"},
    };
    // The cases share one map, so each flush must also take back what the one before has shown:
    // guard 3 turns grey again in the fourth.
    for (const auto& [won, expected] : cases) {
        map->FlushBattleVisible(won, nullptr);
        EXPECT_EQ(seen(), expected) << testing::PrintToString(won);
        // Index 2 is guard 3. It carries the light while it is grey and must lose it when it is
        // shown in full.
        EXPECT_EQ(placed(3)->get_Effects().empty(), expected[2] == 'V') << "ghost light";
    }
}

TEST_F(MapUnitsTest, QuestsShowAndHideCharacters) {
    openMap(kOpen, {
                       "10;10' BID='1' DependMission='5",                  // unless accepted
                       "20;10' BID='2' DependMission='5' HideClassify='1", // once accepted
                       "30;10' BID='3' DependMission='5' HideClassify='2", // once completed
                       "40;10' BID='4",
                   });
    Missions missions;
    map->FlushBattleVisible({}, &missions);
    EXPECT_EQ(seen(), "-VVV");
    missions.accept(5);
    map->FlushBattleVisible({}, &missions);
    EXPECT_EQ(seen(), "V-VV");
    // The quest stays accepted when it is completed, so the character hidden on acceptance does
    // not come back, and the third one now goes as well.
    missions.completed = 5;
    map->FlushBattleVisible({}, &missions);
    EXPECT_EQ(seen(), "V--V");
}

TEST_F(MapUnitsTest, MarksCharactersWithAQuestOrABattle) {
    // A kill quest reduced to the one answer needed here: the placed character is its target.
    struct Hunt : MissionPurpose {
        int SerializeXml(XmlNode&, int) override { return 1; }
        bool IsPayable(QVMission*, const QVMissionSubject*) const override { return false; }
        XString GetDescription(QVMission*, QVMissionSubject*, bool) const override { return {}; }
        bool IsTarget(const _GUID& populace) const override { return populace == person()->Guid; }
    };
    openMap(kOpen, {"10;10' BID='1"}, "Classify='3'");
    const auto unit = placed(1);
    const uint32_t quest = theAtt.List<MissionAttribute>().Records()[0]->ID;
    unit->get_PopulaceAttribute()->AcceptMission = {quest};
    unit->get_PopulaceAttribute()->CompleteMission = {7, 8};
    // Returns the numbers of the marks in rising order, so two marks at once read as one string
    // such as \"13\".
    const auto marks = [&](const std::vector<uint32_t>& won, Missions& missions) {
        map->FlushBattleVisible(won, &missions);
        std::string numbers;
        for (int id = 0; id < 5; ++id)
            if (unit->FindIndicatorEffect(id)) numbers += std::to_string(id);
        return numbers;
    };
    Missions missions;
    EXPECT_EQ(marks({}, missions), "0") << "a battle";
    EXPECT_EQ(marks({1 << 16}, missions), "") << "won";
    // Quest 8 is one that this character completes. Of the three quest marks only one is shown:
    // ready to hand in (3) goes before on offer (2), and that before underway (4).
    missions.accept(8);
    EXPECT_EQ(marks({1 << 16}, missions), "4") << "a quest is underway";
    missions.offered = {quest};
    EXPECT_EQ(marks({1 << 16}, missions), "2") << "offers one";
    missions.payable = {8};
    EXPECT_EQ(marks({1 << 16}, missions), "3") << "accepts a completed quest";
    const REF<MissionAttribute> hunt(new MissionAttribute);
    hunt->PurposeType = MissionPurpose_Kill;
    hunt->Purpose = REF<MissionPurpose>(new Hunt);
    // The record is passed as a plain pointer, and hunt keeps it alive. The mark for a target is
    // independent of the others, so 1 joins the 3.
    missions.accept(9, hunt.get());
    EXPECT_EQ(marks({1 << 16}, missions), "13") << "and is a quest's target";
}

TEST_F(MapUnitsTest, ThePartsOfALabelDoNotOverlap) {
    openMap(kOpen, {});
    placeHero({80, 80});
    const pane::Node& head = *hero->get_HeadNode();
    const auto height = [&](int tag) { return head.childByTag(tag)->position().y; };
    hero->SetNameLabel(true);
    const float name = height(QVUnit::kNameLabel);
    EXPECT_EQ(height(QVUnit::kBloodBar), 0);
    EXPECT_GT(name, 0);
    // The state 3 is added twice but gets one icon, hence three icons for four calls.
    for (const int state : {0x81, 0x82, 3, 3}) hero->AddBuffer(state);
    std::vector<float> icons;
    for (const pane::Node* child : head.children())
        if (child->tag() == pane::Node::kNoTag) icons.push_back(child->position().x);
    ASSERT_EQ(icons.size(), 3u);
    // The icons are centred above the unit: the middle one at 0 and the outer ones equally far to
    // both sides.
    EXPECT_EQ(icons[1], 0);
    EXPECT_EQ(icons[0], -icons[2]);
    const float lifted = height(QVUnit::kBloodBar);
    EXPECT_GT(lifted, 0);
    // The row of icons lifts the bar, and the name must rise by the same amount to keep clear of
    // it.
    EXPECT_EQ(height(QVUnit::kNameLabel), name + lifted);

    // Leaving and entering builds on a label that is already lifted; the lift must not be added a
    // second time.
    scene->getBackScene()->onExit(); // the map is covered for a while
    scene->getBackScene()->onEnter();
    EXPECT_EQ(height(QVUnit::kNameLabel), name + lifted);

    EXPECT_FALSE(hero->DelBuffer(4));
    // One removal is enough for the state that was added twice, after which the name sinks back to
    // its first height.
    for (const int state : {0x81, 0x82, 3}) EXPECT_TRUE(hero->DelBuffer(state));
    EXPECT_EQ(height(QVUnit::kNameLabel), name);
}

// Maps that are not shown

TEST_F(MapUnitsTest, FindsCharactersOnOtherMaps) {
    const std::string record = _Guid2StringA(person()->Guid).c_str();
    folder.write("download/scene/far.scene",
                 "<Scene Classify='3' MinLevel='0x10' BornLocation='12.9, -3.7'>"
                 "<Layer Index='5'><Shape Populace='" +
                     record + "' BID='5' Flags='010'/><Shape Populace='" + record +
                     "' BID='5'/><Shape/></Layer><Layer Index='3'><Shape Populace='" + record +
                     "' BID='6'/></Layer></Scene>");
    SceneDirectory directory;
    // The path differs from the written file in its capital letters and its backslash; both must
    // lead to the same scene.
    EXPECT_TRUE(directory.LoadSceneFromXmlFile("Scene\\Far.scene", false));
    const auto far = directory.FindScene("far.scene");
    ASSERT_TRUE(far);
    EXPECT_EQ(far->DesignNumPlayer, 99999);
    // Numbers may be hexadecimal: 0x10 is 16. Fractions are cut towards zero, so -3.7 becomes -3
    // and not -4.
    EXPECT_EQ(far->MinLevel, 16);
    EXPECT_EQ(far->BornLocation, (std::array<int32_t, 2>{12, -3}));
    // Two of the four shapes count. The one without a character is skipped, and so is the one in
    // layer 3.
    ASSERT_EQ(far->Populace.size(), 2u);
    // A BID on an unshown map gets its top bit set, so 5 becomes 0x80000005. The Flags are read as
    // octal, 010 being 8, and bit 0 is set as well. The second shape with BID 5 cannot share the
    // key and receives one from the upper end of the range.
    EXPECT_EQ(far->Populace.at(0x80000005)->get_Flags() & 9, 9);
    EXPECT_EQ(far->Populace.at(0xFFFFFFFE)->BID, 0xFFFFFFFE);
    EXPECT_FALSE(directory.LoadSceneFromXmlFile("scene/none.scene", true));

    // Reading the directory replaces what was loaded by hand, and it takes its scenes from the
    // zone records.
    directory.LoadSceneFromDirectory();
    EXPECT_FALSE(directory.FindScene("far.scene")) << "it belongs to no zone";
    EXPECT_TRUE(
        directory.FindScene(_pyxFileGetNameA(theAtt.List<ZoneAttribute>().Records()[0]->Scene)));
}

TEST(ModelNode, EndsInTwoSteps) {
    // Logs each callback under the node's name before it calls the base class, so the log shows
    // the order in which a tree is taken down.
    struct Probe : QVNode {
        std::string& log;
        const char* name;
        Probe(std::string& log, const char* name) : log(log), name(name) {}
        void OnDestroy() override { tell("-"), QVNode::OnDestroy(); }
        void OnFinalDestroy() override { tell("!"), QVNode::OnFinalDestroy(); }
        void OnDelChild(QVNode*) override { tell("del"); }
        void tell(const char* what) { log += std::string(name) + what + " "; }
    };
    std::string log;
    const auto root = std::make_shared<Probe>(log, "root"), a = std::make_shared<Probe>(log, "a"),
               b = std::make_shared<Probe>(log, "b"), leaf = std::make_shared<Probe>(log, "leaf");
    EXPECT_TRUE(root->AddChild(a) && root->AddChild(b) && b->AddChild(leaf));
    // The leaf already has b as its parent and cannot get a second one; a null child is refused
    // too.
    EXPECT_FALSE(root->AddChild(leaf));
    EXPECT_FALSE(root->AddChild({}));
    // The second call must not report the end again. Destroy only announces it; the final step and
    // the removal from the parent wait for the next update of the root.
    a->Destroy();
    a->Destroy();
    root->update(0);
    EXPECT_EQ(std::exchange(log, {}), "a- a! rootdel ");
    EXPECT_EQ(root->get_ChildCount(), 1);
    // The announcement runs from the parent down to the children, and the update repeats that
    // order for the final step. A further update adds nothing.
    root->Destroy();
    EXPECT_EQ(std::exchange(log, {}), "root- b- leaf- ");
    root->update(0);
    root->update(0);
    EXPECT_EQ(log, "root! b! leaf! ");
    // The local pointers still hold both nodes, so their links to the parents must have been cut
    // explicitly.
    EXPECT_FALSE(b->get_Parent() || leaf->get_Parent());
}

} // namespace
