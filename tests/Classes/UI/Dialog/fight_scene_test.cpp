/*
 * Plays recorded battles in fight scenes and compares some of them with SilentBattle, which runs
 * the same record without showing it. battle() produces a record, packetOf() puts it behind a
 * header, and open() turns it into the running scene, whose layer then shows a victory or a
 * defeat. Tests that call battle() twice rely on equal arguments giving equal records. The last
 * tests go through a server instead, and check the way back to the world, the rewards and series
 * of replays. Several tests check that the time scale is 1 again, since it belongs to the loop and
 * not to the fight.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Dialog/fights/fight_fail.h"
#include "Classes/UI/Dialog/fights/fight_failed_prompt.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/login/login_scene.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/scenes.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/battle/fight_kinds.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/formations_subject.h"
#include "server/features/companions.h"
#include "server/features/dungeons.h"
#include "server/features/fights.h"
#include "server/fight.h"
#include "server/records.h"
#include "tests/Classes/application/server_stage.h"
#include "tests/Classes/unit/hero_stage.h"
#include "tests/support/silent_battle.h"

#include <set>
#include <sstream>

using namespace Hollowmere;
using peers::record;

namespace {

constexpr int kMessageButton = 9003;

/** The record of a battle between two teams whose fighters have different skills. Companions in
 *  every second slot stand apart, those in every third one behind each other. */
std::vector<uint8_t> battle(uint32_t seed = 3, const char* leader = "渡口水猴", int apart = 2) {
    peers::Team team;
    team.formation = record<FormationIntensifyAttribute>("雁灯");
    uint8_t slot = 0;
    for (const char* name : {"石敢当", "纸童", "阿灯"}) {
        const auto* buddy = record<BuddyAttribute>(name);
        peers::Fighter& fighter = team.fighters.emplace_back();
        fighter.kind = QVBattlePlayer::kBuddy;
        fighter.record = buddy;
        fighter.statistics = buddy->BD;
        fighter.statistics.Add(BattleData_OriginAnger, {90, 0});
        fighter.slot = slot;
        // With apart 2 the companions take slots 0, 2 and 4. With 1 they take 0, 1 and 2, side by
        // side, and with 3 they take 0, 3 and 6, in line: a row has three slots.
        slot = uint8_t(slot + apart);
    }
    const _GUID imp = record<BattleNpcAttribute>("提灯小鬼")->Guid;
    const _GUID lord = record<BattleNpcAttribute>(leader)->Guid;
    // Empty GUIDs leave gaps, so the foes are at 0, 2 and 4. The leader comes last, and
    // AVictoryTellsWhatDecidedIt counts on finding it as the last state.
    const peers::Team gang = peers::monsters(std::array{imp, _GUID{}, imp, _GUID{}, lord});
    return peers::fight("battle-weidu.scene", team, gang, seed).record.bytes();
}

std::vector<uint8_t> packetOf(const std::vector<uint8_t>& record) {
    std::vector<uint8_t> packet(sizeof(Iocp::NetHeader));
    packet.insert(packet.end(), record.begin(), record.end());
    return packet;
}

bool facesAnOpponent(const QVFormationState& fighter,
                     const std::vector<QVBattlePlayer::State>& all) {
    const ActionShape& figure = *fighter.unit->GetActionShape();
    // One opponent on the side to which the figure looks is enough. A flipped figure looks left:
    // at x 400 it faces an opponent at 300, but not one at 400 or beyond.
    return std::ranges::any_of(all, [&](const auto& other) {
        const bool isLeft =
            other->unit->GetActionShape()->get_Location().x < figure.get_Location().x;
        return other->side != fighter.side && isLeft == figure.get_Flip();
    });
}

/** Figures run on until their next action. This finds those that would run past their goal. */
class Runners : public SilentBattle {
public:
    // PlayOneAction gives 0 within a step, a positive number at its end and a negative one when
    // the record is over. A unit that starts to run in step 1 moves from running_ to arriving_ at
    // the end of that step. If nothing stops it in step 2 and it gets no new goal, it is still
    // there at the end of step 2 and counts as stray.
    size_t countStray() {
        size_t stray = 0;
        for (int result; (result = PlayOneAction()) >= 0;) {
            if (result == 0) continue; // within a step
            // The attack of the step has to be handled before counting, as it stops its attacker,
            // and a skill clears everyone who was arriving.
            OnPlayAttack(attack_);
            stray += arriving_.size();
            arriving_ = std::exchange(running_, {});
        }
        return stray;
    }

protected:
    // A new run replaces the old goal, so the unit leaves arriving_ and starts again in running_.
    void OnPlayMove(const Unit& unit, int, int, bool) override {
        stop(unit);
        running_.insert(unit);
    }
    // Only a change that jumps ends the run; after others the unit is still on its way.
    void OnPlayActionChanged(const State& state, int, bool jump) override {
        if (jump) stop(state->unit);
    }
    void OnPlayAttack(AttackInfo& attack) override {
        stop(attack.attacker);
        if (attack.skill) arriving_.clear(); // while it is shown, nobody passes his goal
        SilentBattle::OnPlayAttack(attack);
    }
    void OnPlayDead(const State& state, int, int) override {
        if (state) stop(state->unit);
    }

private:
    void stop(const Unit& unit) {
        arriving_.erase(unit);
        running_.erase(unit);
    }
    std::set<Unit> running_, arriving_; // since this step, and since the last one
};

class FightSceneTest : public HeroStage {
protected:
    FightSceneTest() : HeroStage(1280, 720) {
        // These switches are static and would otherwise carry a speed over from an earlier test.
        FightLayer::s_bAccelerate = FightLayer::s_bTimeBtn = false;
        // With this award the fight counts as a victory; the tests of a defeat set the money to
        // -1.
        award.money = 120;
        award.experience = 30;
    }

    bool open(const std::vector<uint8_t>& record) {
        // The bytes live only until open() returns, so Init has to take in what it needs. After a
        // failed Init the scene isn't pushed, but stays in fight for the caller to clean up.
        const std::vector<uint8_t> packet = packetOf(record);
        fight = FightScene::create<DungeonFightScene>();
        fight->m_Award = award;
        if (!fight->Init(NetReadStream(packet.data(), uint32_t(packet.size())))) return false;
        loop().push(fight);
        surface.frames(2);
        return true;
    }
    template <class Layer>
    Layer* shown() {
        for (pane::Node* child : fight->get_FightLayer()->children())
            if (auto* layer = dynamic_cast<Layer*>(child)) return layer;
        return nullptr;
    }
    void save(const char* name) {
        std::filesystem::create_directories("pictures");
        surface.save((std::string("pictures/") + name + ".png").c_str());
    }

    NetPacket_BattleAward award;
    pane::Own<DungeonFightScene> fight;
};

TEST_F(FightSceneTest, SkippingAReplayGivesTheSameResult) {
    const std::vector<uint8_t> record = battle();
    SilentBattle silent;
    ASSERT_TRUE(silent.read(record));
    silent.playToEnd();

    ASSERT_TRUE(open(record));
    surface.untilLoaded();
    EXPECT_FLOAT_EQ(loop().timers().timeScale(), FightLayer::kUsualSpeed);
    const auto& states = fight->get_BattleScene()->get_States();
    for (const auto& state : states) EXPECT_TRUE(facesAnOpponent(*state, states)) << state->index;
    int strikes = 0;
    // Runs up to 60 * 30 * 3 = 5400 frames and looks at the fighters after every third one. The
    // loop ends after the round in which the result appears.
    for (int i = 0; i < 60 && !shown<FightResultLayer>(); ++i) {
        for (int step = 0; step < 30; ++step) {
            surface.frames(3);
            for (const auto& state : states) {
                if (state->unit->GetActionShape()->get_ActName() != ActionShape::kStrike) continue;
                // Later an opponent may run past a fighter who strikes.
                if (++strikes <= 5) EXPECT_TRUE(facesAnOpponent(*state, states)) << state->index;
            }
        }
        save(("fight_" + std::to_string(i)).c_str());
    }
    // If no strike had been seen, the check inside the loop would have proved nothing.
    EXPECT_GT(strikes, 0);
    save("fight_result");
    ASSERT_TRUE(shown<FightResultLayer>());
    EXPECT_EQ(StandingOf(*fight->get_BattleScene()), StandingOf(silent));
    for (const auto& state : fight->get_BattleScene()->get_States())
        EXPECT_EQ(state->shownLife, state->life) << "every hit was shown";
    FightResultLayer::ExitFightScene(shown<FightResultLayer>());
    // The second call must have no effect, or the screen beneath the fight would be left too.
    FightResultLayer::ExitFightScene(shown<FightResultLayer>());
    surface.frames(2);
    EXPECT_EQ(loop().runningScreen(), scene) << "leaves once";
    EXPECT_EQ(loop().timers().timeScale(), 1);

    ASSERT_TRUE(open(record));
    surface.frames(40);
    // Skipping in the middle of the fight, and twice, must still lead to the standing of the
    // silent run.
    fight->Skip();
    fight->Skip();
    surface.frames(1);
    EXPECT_TRUE(shown<FightResultLayer>());
    EXPECT_EQ(StandingOf(*fight->get_BattleScene()), StandingOf(silent));
}

TEST_F(FightSceneTest, TheStageShowsAllFighters) {
    ASSERT_TRUE(open(battle()));
    surface.untilLoaded();
    surface.frames(90);
    const auto outside = [&] {
        std::ostringstream text;
        for (const auto& state : fight->get_BattleScene()->get_States()) {
            const ActionShape& figure = *state->unit->GetActionShape();
            // Locations count from the parent of the sprite, so they are converted before they are
            // compared with the screen of 1280 by 720.
            const pane::Vec2 feet = figure.get_Sprite()->parent()->toWorld(figure.get_Location());
            if (!pane::Rect(0, 0, 1280, 720).contains(feet))
                text << state->index << " stands at " << feet.x << "," << feet.y << ". ";
        }
        return text.str();
    };
    // A skill that has just begun turns the view to its fighter for a moment.
    for (int i = 0; i < 18 && !outside().empty(); ++i) surface.frames(10);
    EXPECT_EQ(outside(), "");
}

TEST_F(FightSceneTest, FightersWithoutAFigureFightUnseen) {
    const std::array records{
        static_cast<BattleAttribute*>(record<BuddyAttribute>("石敢当")),
        static_cast<BattleAttribute*>(record<BattleNpcAttribute>("渡口水猴")),
    };
    std::array<pyx_singlebyte::XString, 2> files;
    // Other tests use the same records, so the old files are kept and put back at the end. This is
    // also why open() is checked with EXPECT: a failed ASSERT would return before that.
    for (size_t i = 0; i < files.size(); ++i) files[i] = std::exchange(records[i]->Action, "none");
    EXPECT_TRUE(open(battle()));
    surface.untilLoaded();
    for (int i = 0; i < 600 && !shown<FightResultLayer>(); ++i) surface.frames(10);
    EXPECT_TRUE(shown<FightResultLayer>());
    for (size_t i = 0; i < files.size(); ++i) records[i]->Action = files[i];
}

TEST_F(FightSceneTest, NobodyRunsPastAnOpponent) {
    for (uint32_t seed = 1; seed <= 20; ++seed) {
        Runners runners;
        ASSERT_TRUE(runners.read(battle(seed)));
        EXPECT_EQ(runners.countStray(), 0u) << seed;
    }
}

TEST_F(FightSceneTest, HighSpeedGivesTheSameResult) {
    SilentBattle silent;
    ASSERT_TRUE(silent.read(battle()));
    silent.playToEnd();
    ASSERT_TRUE(open(battle()));
    // A higher speed changes how much of the fight falls into one frame, but must not change its
    // outcome.
    loop().timers().setTimeScale(FightLayer::kHighSpeed);
    for (int i = 0; i < 40 && !shown<FightResultLayer>(); ++i) surface.frames(90);
    ASSERT_TRUE(shown<FightResultLayer>());
    EXPECT_EQ(StandingOf(*fight->get_BattleScene()), StandingOf(silent));
}

TEST_F(FightSceneTest, TheSpeedIsThatOfItsSwitch) {
    constexpr int kAccelerate = 3;
    FightLayer::s_bAccelerate = false;
    ASSERT_TRUE(open(battle()));
    auto* box = NodeUtil::getDeepChildByTag<CheckBoxButton>(fight->get_FightLayer(), kAccelerate);
    ASSERT_TRUE(box);
    for (const bool on : {true, true, false, false}) { // a swipe may set the side that it has
        box->activateBtn(on, true, true, true);
        EXPECT_EQ(loop().timers().timeScale(),
                  on ? FightLayer::kHighSpeed : FightLayer::kUsualSpeed);
    }
}

TEST_F(FightSceneTest, ShowsTheResultOfAnIncompleteRecord) {
    std::vector<uint8_t> record = battle();
    // An eighth of the record is still enough to open the fight, which then ends early and must
    // reach its result all the same.
    record.resize(record.size() / 8);
    ASSERT_TRUE(open(record));
    for (int i = 0; i < 40 && !shown<FightResultLayer>(); ++i) surface.frames(30);
    EXPECT_TRUE(shown<FightResultLayer>());
}

TEST_F(FightSceneTest, DoesNotOpenDamagedRecords) {
    std::vector<uint8_t> record = battle();
    record.resize(60);
    EXPECT_FALSE(open(record));
    fight->cleanup();
    EXPECT_EQ(loop().timers().timeScale(), 1);
}

TEST_F(FightSceneTest, ASeriesOfReplaysEndsIfTheNextRecordIsMissing) {
    const std::vector<uint8_t> packet = packetOf(battle());
    const pane::Own<MultiBattleRecordFightScene> replay =
        FightScene::create<MultiBattleRecordFightScene>();
    replay->BattleRecordEvent = [](const XString&) { return false; }; // requests the next one
    ASSERT_TRUE(replay->Init(NetReadStream(packet.data(), uint32_t(packet.size()))));
    loop().push(replay);
    surface.frames(2);
    replay->Skip();
    surface.frames(1);
    // The next record is still awaited here, so there is no message yet. It appears once the
    // loading ends without a record.
    EXPECT_FALSE(NodeUtil::getDeepChildByTag(replay, kMessageButton));
    receive(PacketId::StopLoadingLayer, NetPacket_Null());
    EXPECT_TRUE(NodeUtil::getDeepChildByTag(replay, kMessageButton));
}

TEST_F(FightSceneTest, OnlyUnitsWithoutLifeFall) {
    ASSERT_TRUE(open(battle()));
    surface.untilLoaded();
    const auto& state = fight->get_BattleScene()->get_States()[0];
    // Lands one blow as large as the maximum on a fighter whose life is set beforehand, and tells
    // whether he fell. update(1) takes the action to its end at once. What counts is the life that
    // is left, not the amount: with 5 he stands, with 0 he falls. The standing case comes first,
    // since nothing here resets hasFallen.
    const auto land = [&](int life) {
        state->life = life;
        DamageAction::Blow blow;
        blow.state = state;
        blow.amount = state->maximumLife; // more than the remaining life
        DamageAction::create(blow)->update(1);
        return state->hasFallen;
    };
    EXPECT_FALSE(land(5));
    EXPECT_TRUE(land(0));
}

TEST_F(FightSceneTest, AVictorySaysWhatItHasCost) {
    constexpr int kReason = 6617, kRating = 6618;
    const struct {
        int fallen, percentLeft;
        const char *reason, *rating;
    } cases[] = {{0, 100, "无人倒下", "赏钱+50%"},
                 {0, 20, "血剩不到三成", "三星赏钱+50%"},
                 {1, 100, "石敢当倒在前排", "三星赏钱+50%"},
                 {2, 100, "倒下2位", "三星赏钱+50%"}};
    for (const auto& [fallen, left, reason, rating] : cases) {
        ASSERT_TRUE(open(battle()));
        QVBattleScene& stage = *fight->get_BattleScene();
        stage.SkipToEnd();
        // Counts down while the home team is walked through: with fallen 1 the first fighter gets
        // life 0 and the others keep their percentage. The first is 石敢当 from slot 0, whom the
        // expected text names.
        int still = fallen;
        for (const auto& state : stage.get_States())
            if (state->side == stage.get_HomeSide())
                state->life = still-- > 0 ? 0 : state->maximumLife * left / 100;
        fight->ShowResult();
        ASSERT_TRUE(shown<FightResultLayer>());
        const auto textOf = [this](int tag) {
            return NodeUtil::getDeepChildByTag<CTTFLabel>(shown<FightResultLayer>(), tag)->text();
        };
        EXPECT_EQ(textOf(kReason), reason);
        EXPECT_EQ(textOf(kRating), rating);
        fight->Leave();
        surface.frames(2);
    }
}

TEST_F(FightSceneTest, AVictoryTellsWhatDecidedIt) {
    constexpr int kNote = 6620;
    // The same places can suit one foe and not another: against 坡上老狐, side by side without losses
    // gives 赢在站位, and in line with losses gives 亏在站位. With 渡口水猴, in line is the good choice even
    // though fighters have fallen.
    const struct {
        const char* leader; // or another foe
        int apart;          // 1: side by side, 3: in line
        bool hasFallen;
        const char* note;
    } cases[] = {{"坡上老狐", 1, false, "赢在站位"}, {"坡上老狐", 3, true, "亏在站位"},
                 {"渡口水猴", 3, true, "赢在站位"},  {"渡口水猴", 1, true, "亏在站位"},
                 {"倒影城主", 3, false, "赢在前排"}, {"卖灯老鬼", 1, false, "赢在周全"},
                 {"卖灯老鬼", 1, true, "亏在衣裳"},  {"点睛纸人", 1, true, "赢在刀快"},
                 {"听雨井娘", 3, false, "赢在站位"}, {"听雨井娘", 3, true, "亏在站位"},
                 {"义庄庄主", 1, true, "亏在衣裳"},  {"雾桥青蛇", 1, true, "亏在站位"},
                 {"狐嫁新娘", 1, false, "赢在周全"}, {"萤火大舅", 1, true, "亏在站位"},
                 {"雾桥青蛇", 1, false, "赢在站位"}, {"听雨井娘", 1, false, "赢在周全"}};
    for (const auto& [leader, apart, hasFallen, note] : cases) {
        ASSERT_TRUE(open(battle(3, leader, apart)));
        QVBattleScene& stage = *fight->get_BattleScene();
        stage.SkipToEnd();
        // This loop sets the foes as well, so the life of the leader has to be set to 0 after it.
        for (const auto& state : stage.get_States())
            state->life = hasFallen ? 0 : state->maximumLife;
        const auto& foe = stage.get_States().back();
        foe->casts = 1;
        foe->life = 0;
        stage.get_States()[0]->suffered = 1'000'000; // in the front row
        fight->ShowResult();
        ASSERT_TRUE(shown<FightResultLayer>());
        EXPECT_EQ(NodeUtil::getDeepChildByTag<CTTFLabel>(shown<FightResultLayer>(), kNote)->text(),
                  note)
            << leader;
        fight->Leave();
        surface.frames(2);
    }
}

TEST_F(FightSceneTest, ADefeatShowsAdvice) {
    award.money = -1;
    award.recommendedPower = 900;
    award.monsterLevel = 13; // the hero has 10
    ASSERT_TRUE(open(battle()));
    surface.untilLoaded();
    fight->Skip();
    surface.frames(3);
    save("fight_fail");
    ASSERT_TRUE(shown<FightFail>());
    const auto text = [this](int tag) {
        return NodeUtil::getDeepChildByTag<CTTFLabel>(shown<FightFail>(), tag)->text();
    };
    EXPECT_EQ(text(6), "推荐战力：900");
    EXPECT_EQ(text(7), "怪物等级  13级\n伤害减少  15%");
    // The remark needs a gap of more than two levels: 13 against 10 costs 15% of the damage, while
    // 12 shows nothing.
    shown<FightFail>()->SetMonsterLv(12);
    EXPECT_EQ(text(7), "");

    std::set<std::string> advice;
    // The advice differs from one prompt to the next, so many are made to meet all four texts and
    // no other.
    for (int i = 0; i < 200; ++i) advice.insert(FightFailedPrompt::create().text());
    EXPECT_EQ(advice, (std::set<std::string>{"强化", "阵型", "天魂", "招募"}));
    hero->set_Level(1);
    EXPECT_STREQ(FightFailedPrompt::create().text(), "强化") << "the button needs a text";
}

TEST_F(FightSceneTest, ADefeatTellsWhoStoodInTheSweptRow) {
    constexpr int kTip = 9002;
    hero->set_Level(14); // opens the formation
    const auto formations = std::make_shared<QVFormationSubject>();
    hero->AddSubject(formations);
    formations->AddUnit(record<FormationIntensifyAttribute>("一字灯")->Guid);
    hero->FinishLoad();
    award.money = -1;
    // The recommended power is just 1 and the monsters are a level below the hero's 14, so what
    // remains to explain the defeat is how the team stood.
    award.recommendedPower = 1;
    award.monsterLevel = 13;
    // Apart 3 puts the companions in slots 0, 3 and 6, one behind the other, where the sweep of
    // this leader meets them. The tip names the first two.
    ASSERT_TRUE(open(battle(3, "坡上老狐", 3)));
    surface.untilLoaded();
    fight->Skip();
    surface.frames(3);
    ASSERT_TRUE(shown<FightFail>());
    EXPECT_EQ(NodeUtil::getDeepChildByTag<CTTFLabel>(shown<FightFail>(), kTip)->text(),
              "它一招扫一条线：\n石敢当和纸童\n别一前一后站着");
}

TEST_F(FightSceneTest, TheLastThirdOfTheActionBarIsForCommands) {
    pane::Node* bar = pane::Node::create();
    bar->setContentSize({300, 10});
    const struct {
        int value, x;
    } cases[] = {{0, 0}, {1000, 100}, {2000, 200}, {2250, 250}, {2500, 300}, {9000, 300}};
    // On a bar of 300, values up to 2000 share the first 200: 1000 * 200 / 2000 = 100. The next
    // 500 share the last 100: 2250 gives 200 + 250 * 100 / 500 = 250. Larger values stay at the
    // end, and without a bar the place is 0.
    for (const auto& [value, x] : cases) EXPECT_EQ(QVBattleScene::GetActionBarX(value, bar), x);
    EXPECT_EQ(QVBattleScene::GetActionBarX(1000, nullptr), 0);
}

class FightFromTheWorld : public ServerStage {
protected:
    // Gives null while another screen, such as the world, is running, so until() can wait for a
    // fight with it.
    FightScene* running() { return dynamic_cast<FightScene*>(loop().runningScreen()); }
};

TEST_F(FightFromTheWorld, TheWorldReturnsAfterAFight) {
    create();
    pane::Screen* world = loop().runningScreen();
    order("fight battle-weidu.scene 提灯小鬼");
    ASSERT_TRUE(surface.until([this] { return running(); }));
    const pane::Own<FightScene> fight = running();
    EXPECT_EQ(fight->get_BattleScene()->get_States().size(), 2u);
    constexpr int kOffersQuest = 2;
    const auto& people = application.get_Map()->get_Populace();
    // The giver is found before the fight and used again after it, so the people of the map must
    // outlast the fight, together with the mark that he carries.
    const auto giver = std::ranges::find_if(people, [&](const auto& person) {
        return person.second->FindIndicatorEffect(kOffersQuest) != nullptr;
    });
    ASSERT_NE(giver, people.end());
    application.get_MainGameScene()->FlushBattleVisible(); // a quest changes meanwhile
    fight->Skip();
    surface.frames(1);
    FightResultLayer::ExitFightScene(fight->get_FightLayer());
    surface.frames(2);
    EXPECT_EQ(loop().runningScreen(), world);
    EXPECT_TRUE(giver->second->FindIndicatorEffect(kOffersQuest));

    // The first two monsters of the first dungeon
    constexpr int32_t kFirst = int32_t(0x80000001), kSecond = int32_t(0x80000002);
    application.netSend(PacketId::Fight, NetPacket_IntString(kSecond, "weidu.scene"));
    EXPECT_TRUE(surface.until([] { return question() != nullptr; })) << "not yet";
    answer();
    order("companion 石敢当");
    constexpr int32_t kCompanionInFront = 1 << 16;
    application.netSend(PacketId::JoinFormation,
                        NetPacket_IntInt(int32_t(record<FormationIntensifyAttribute>("一字灯")->ID),
                                         kCompanionInFront));
    peers::World& theWorld = servers.world();
    const auto experienceNow = [&] {
        // The data of the server is read under its mutex. The lock ends with the call, so it isn't
        // held while the next fight is requested.
        const std::lock_guard lock(theWorld.mutex);
        return theWorld.findHero("无名")->value(peers::Value_Experience);
    };
    const int32_t before = experienceNow();
    application.netSend(PacketId::Fight, NetPacket_IntString(kFirst, "weidu.scene"));
    ASSERT_TRUE(surface.until([this] { return running(); }));
    // Leaving at once doesn't lose the victory, as the checks below show: experience and the won
    // dungeon don't wait for the replay to end.
    running()->Leave();
    surface.frames(2);
    const int32_t learned = experienceNow() - before;
    EXPECT_GT(learned, 0);
    {
        const std::lock_guard lock(theWorld.mutex);
        const peers::Hero& hero = *theWorld.findHero("无名");
        EXPECT_TRUE(theWorld.get<peers::Dungeons>().isWon(hero, "weidu.scene", uint32_t(kFirst)));
        EXPECT_LT(hero.value(peers::Value_Stamina), 100);
        EXPECT_EQ(theWorld.get<peers::Companions>().find(hero, 1)->experience, learned);
    }

    order("fight nowhere.scene 提灯小鬼");
    EXPECT_TRUE(surface.until([] { return tip() == "战斗场景加载失败"; }));
    EXPECT_EQ(loop().timers().timeScale(), 1);
}

TEST_F(FightFromTheWorld, ASeriesOfReplaysEndsWhereTheServerRefuses) {
    create();
    pane::Screen* world = loop().runningScreen();
    MultiFightRecord& waiting = GameScenes::shared()->get_MainGameScene()->Records;
    // This one must be dropped when the new series arrives; otherwise it would be played first or
    // still be waiting at the end.
    waiting.PushBattleRecordFight({1}); // of an earlier series
    {
        const std::lock_guard lock(servers.world().mutex);
        peers::Hero& hero = *servers.world().findHero("无名");
        auto& fights = servers.world().get<peers::Fights>();
        const peers::Team imp =
            peers::monsters(std::array{record<BattleNpcAttribute>("提灯小鬼")->Guid});
        const _GUID stored = fights.remember(peers::fight("battle-weidu.scene", imp, imp, 1), "");
        NetPacket_PlayWarRecord series;
        // The first two can be played, the server refuses {2}, and the fourth must not be reached
        // although its record exists.
        series.records = {stored, stored, {2}, stored};
        hero.send(PacketId::PlayWarRecord, series);
    }
    pane::Own<FightScene> watched;
    for (int replay = 0; replay < 2; ++replay) {
        ASSERT_TRUE(surface.until([&] { return running() && running() != watched; })) << replay;
        // Holding the old scene keeps its address in use, so a new scene can't be mistaken for it
        // in the comparison above.
        watched = running();
        watched->Skip();
    }
    ASSERT_TRUE(surface.until([] { return question() != nullptr; }));
    EXPECT_TRUE(surface.until([&] {
        if (question()) answer(); // the end of the series, and the server's reason
        return loop().runningScreen() == world;
    }));
    EXPECT_FALSE(waiting.PopBattleRecordFight());
}

TEST_F(FightFromTheWorld, ADamagedRecordEndsASeriesOfReplays) {
    create();
    pane::Screen* world = loop().runningScreen();
    GameScenes& scenes = *GameScenes::shared();
    const auto play = [&](std::vector<uint8_t> record) {
        const std::vector<uint8_t> packet = packetOf(record);
        NetReadStream stream(packet.data(), uint32_t(packet.size()));
        scenes.PlayBattleRecord(stream, "");
    };
    // The server doesn't answer the request for the waiting record {1}, so that the test can
    // deliver a damaged one in its place.
    servers.script().Add("OldBattle", {peers::Fault::Silence, 0, {}});
    scenes.get_MainGameScene()->Records.PushBattleRecordFight({1});
    play(battle());
    ASSERT_TRUE(surface.until([this] { return running(); }));
    running()->Skip();
    surface.frames(2);
    EXPECT_FALSE(question()) << "another one follows";
    play({1, 2, 3});
    EXPECT_EQ(tip(), "战斗场景加载失败");
    ASSERT_TRUE(surface.until([] { return question() != nullptr; }));
    answer();
    surface.frames(2);
    EXPECT_EQ(loop().runningScreen(), world);

    play(battle());
    ASSERT_TRUE(surface.until([this] { return running(); }));
    // Leaving for the login in the middle of a fight must also put an end to its speed.
    scenes.SwitchTo_LoginScene(false);
    surface.frames(2);
    EXPECT_TRUE(dynamic_cast<LoginScene*>(loop().runningScreen()));
    EXPECT_EQ(loop().timers().timeScale(), 1);
}

} // namespace
