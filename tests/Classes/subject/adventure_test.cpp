/*
 * Drives one hero through quests, formations, dungeons, timers, skills, item effects and the
 * functions of map characters. The tests feed server packets through receive, or documents through
 * SerializeXml, and compare the subjects' state, the events they raise and the requests they send.
 * asked() returns the names of the requests made since its previous call, so a bare asked()
 * discards earlier ones before a measured step. Sending a request and changing the state can be
 * separate steps: a skill counts as learned once the answering packet has arrived.
 */
#include "Classes/att/item_effectors.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_functions.h"
#include "Classes/att/skill_effectors.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/subject/timers_subject.h"
#include "engine/clock.h"
#include "tests/Classes/unit/hero_on_map.h"

#include <algorithm>

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

/** A hero of level 10 with its quests, formations, dungeons, timers and skills. */
class Adventure : public HeroOnMap {
protected:
    // The factories are registered before the hero is taken, so that they are in place when its
    // subjects are needed.
    Adventure() {
        QVSubjectFactory::RegisterAllFactory();
        hero = takeHero();
    }

    QVMissionSubject& missions() { return *hero->get_Mission(); }
    QVFormationSubject& formations() { return *hero->get_Formation(); }
    // Finds the subject by its name and dereferences it unchecked, so the hero must already own a
    // BattleSchedule.
    QVBattleSchedule& schedule() { return *hero->QuerySubject<QVBattleSchedule>("BattleSchedule"); }
    // Returns the first record with this name, still owned by the table, or null. The tests
    // dereference the result at once, so each name they use must exist in the loaded data.
    static MissionAttribute* quest(const char* name) {
        for (const auto& record : theAtt.List<MissionAttribute>().Records())
            if (record->Name == name) return record.get();
        return nullptr;
    }
    // The 1 makes the subject read the document; with 0 it would write.
    static void load(QVSubject& subject, const std::string& text) {
        pyx_singlebyte::XmlParse document;
        EXPECT_TRUE(document.Parse(text.c_str()));
        subject.SerializeXml(document, 1);
    }
    // Returns the shared pointer so that a test can compare the unit with the weak references held
    // in a formation.
    std::shared_ptr<QVBuddyUnit> hire(uint32_t place) {
        const auto buddy = QVBuddyUnit::make();
        buddy->Initialize(hero, buddyRecord(place));
        hero->Buddy_Add__(buddy, false);
        return buddy;
    }
};

TEST_F(Adventure, QuestsAreAcceptedCountedAndCompletedOnce) {
    std::string events;
    // Each event is noted as event:id:value, so "0:1:0 " is event 0 for quest 1 with the value 0.
    const auto listening = missions().MissionChanged.subscribe(
        [&](QVMissionSubject*, MissionEvent event, unsigned id, int value) {
            events += std::to_string(event) + ":" + std::to_string(id) + ":" +
                      std::to_string(value) + " ";
        });
    EXPECT_FALSE(missions().AcceptMission(2)) << "it requires the first quest";
    receive(PacketId::AcceptMission, NetPacket_IntInt(1, 0));
    receive(PacketId::HandInMission, NetPacket_Int(1));
    EXPECT_EQ(events, "0:1:0 3:1:0 2:1:0 ");
    // Accepting quest 1 again after its hand-in leaves it not completed, until the second hand-in
    // completes it anew.
    receive(PacketId::AcceptMission, NetPacket_IntInt(1, 0));
    EXPECT_FALSE(missions().IsCompleted(1)) << "the server refused it";
    receive(PacketId::HandInMission, NetPacket_Int(1));
    EXPECT_TRUE(missions().IsCompleted(1));
    // An ID far beyond the quests used here must simply be answered with false.
    EXPECT_FALSE(missions().IsCompleted(1 << 30));

    events.clear();
    // The same call failed at the start of the test; it works now because quest 1 is completed.
    EXPECT_TRUE(missions().AcceptMission(2));
    EXPECT_FALSE(missions().CompleteMission(2, false)) << "the quest's task is not done yet";
    asked();
    // DeleteMission sends the request and the packet confirms it. Together they must raise event 1
    // just once.
    missions().DeleteMission(2, true);
    receive(PacketId::GiveUpMission, NetPacket_Int(2));
    EXPECT_EQ(events, "0:2:0 1:2:0 ");
    EXPECT_EQ(asked(), "GiveUpMission ");

    // Amounts above the limit are ignored.
    hero->ChgCurrency(Money_Paper, HeroValues::kMostMoney, ValueChanged_Silent);
    receive(PacketId::AcceptMission, NetPacket_IntInt(2, 1));
    receive(PacketId::HandInMission, NetPacket_Int(2));
    EXPECT_TRUE(missions().LookforMission(2));
}

TEST_F(Adventure, TheMostUrgentQuestIsFirst) {
    const MissionAttribute& errand = *quest("修修老屋");
    const MissionAttribute& hunt = *quest("苇渡水声");
    // Five quests are read but four remain, since 999999 is dropped. The two with R='1' come
    // first, and the errand ends up last although it stands ahead of the hunt in the text.
    const std::string text = "<Mission>AgAAAA==<M ID='" + std::to_string(errand.ID) + "'/><M ID='" +
                             std::to_string(hunt.ID) +
                             "'/><M ID='999999'/><M ID='2' R='1'/><M ID='" +
                             std::to_string(quest("出谷之前")->ID) + "' R='1'/></Mission>";
    load(missions(), text);
    std::vector<std::string> names;
    for (const auto& mission : missions().get_Missions())
        names.push_back(mission->Attribute->Name.c_str());
    EXPECT_THAT(names, ElementsAre("出谷之前", "一把趁手的灯刀", "苇渡水声", "修修老屋"));
    EXPECT_TRUE(missions().IsCompleted(1));

    // Writing gives the node its original text back and one child for each quest that was kept.
    pyx_singlebyte::XmlNode written;
    missions().SerializeXml(written, 0);
    EXPECT_STREQ(written.get_Text(), "AgAAAA==");
    EXPECT_EQ(written.get_Children().size(), 4u);
}

TEST_F(Adventure, QuestsDescribeTheNextStep) {
    // Each row holds the quest's name, its Progress, the expected description and the expected
    // answer of IsPayable. In the last row a Progress of 9 is shown as 1/2, so that number is not
    // taken from the value set here.
    const struct {
        const char* quest;
        int progress;
        const char* text;
        bool payable;
    } cases[] = {
        {"新来的守灯人", 0, "拜访 阿灯的茶摊", true},
        {"一把趁手的灯刀", 0, "拜访 铁匠老锤", false},
        {"出谷之前", 1, "击败 提灯小鬼", true},
        {"镇长的灯芯", 2, "获得 灯芯草(2/5)", false},
        {"多一个帮手", 1, "招募伙伴", true},
        {"排排站", 0, "使用阵型", false},
        {"斗笠要戴正", 1, "戴上竹斗笠", true},
        {"修修老屋", 9, "升级自宅(1/2)", false}, // updated by the home
    };
    for (const auto& [name, progress, text, payable] : cases) {
        // The mission is made from its ID alone and is not added to missions(), so the subject
        // must judge the object that it is handed.
        const auto mission = QVMission::make(quest(name)->ID);
        ASSERT_TRUE(mission) << name;
        mission->Progress = progress;
        EXPECT_STREQ(mission->Attribute->Purpose->GetDescription(mission.get(), &missions(), false),
                     text);
        EXPECT_EQ(missions().IsPayable(mission.get()), payable) << name;
    }
    // On an empty map there is no character to visit.
    const NavigateRefPopulace way = quest("出谷之前")->Purpose->GetNavigateRefs({});
    EXPECT_EQ(way.kind, NavigateRefPopulace::kMonster);
    EXPECT_EQ(way.Populace, way.Target);
}

TEST_F(Adventure, FormationsContainEachUnitOnce) {
    const auto first = hire(0), second = hire(1);
    const auto& record = *formations().get_BattleFormation()->Attribute;
    // Bit n of Layout tells whether slot n can hold a unit: a Layout of 5, binary 101, would open
    // the slots 0 and 2. The variable closed ends as the last slot whose bit is clear. The test
    // uses open[0] to open[3], hence the check for four.
    std::vector<size_t> open;
    size_t closed = 0;
    for (size_t slot = 0; slot < 10; ++slot)
        (record.Layout >> slot & 1) ? open.push_back(slot) : void(closed = slot);
    ASSERT_GE(open.size(), 4u);

    // One buddy is there twice, another one in an invalid slot, and the hero is missing.
    std::vector<std::string> slots(10, "1");
    const std::string buddy = _Guid2StringA(first->GetBuddyIdentify()).c_str();
    slots[open[1]] = slots[open[3]] = buddy;
    slots[closed] = _Guid2StringA(second->GetBuddyIdentify()).c_str();
    std::string text;
    for (const std::string& slot : slots) text += slot + ";";
    const std::string guid = _Guid2StringA(record.Guid).c_str();
    // The second unit element carries a buddy's identifier as its Prototype. That matches no
    // formation, so it is dropped and a single formation remains.
    load(formations(), "<f Cur='" + guid + "'><unit Prototype='" + guid + "'>" + text +
                           "</unit><unit Prototype='" + buddy + "'/></f>");
    const auto formation = formations().get_BattleFormation();
    ASSERT_TRUE(formation);
    EXPECT_EQ(formations().get_Formations().size(), 1u);
    // The hero is put into the first open slot, the buddy keeps the first of its two places and
    // the closed slot is emptied. Units holds weak pointers, so a free slot shows as expired.
    EXPECT_EQ(formation->Units[open[0]].lock(), hero);
    EXPECT_EQ(formation->Units[open[1]].lock(), first);
    EXPECT_TRUE(formation->Units[open[3]].expired());
    EXPECT_TRUE(formation->Units[closed].expired());
    EXPECT_FALSE(formations().InBattleFormation(second->GetBuddyIdentify()));

    std::string events;
    const auto listening =
        formations().FormationChanged.subscribe([&](FormationEvent event, int, int slot) {
            events += std::to_string(event) + ":" + std::to_string(slot) + " ";
        });
    // Packs the slot into the low 16 bits and the unit's number into the high ones: slot 3 and
    // unit 2 give 0x20003. Unit 2 is the second buddy here.
    const auto place = [](size_t slot, int unit) { return int(slot) | unit << 16; };
    const int id = int(record.ID);
    // This one is refused: the hero holds open[0] and the newcomer has no slot to give in
    // exchange. The next packet seats the buddy at open[2], after which the third can swap the
    // two.
    receive(PacketId::JoinFormation, NetPacket_IntInt(id, place(open[0], 2))); // the hero stays
    receive(PacketId::JoinFormation, NetPacket_IntInt(id, place(open[2], 2)));
    receive(PacketId::JoinFormation, NetPacket_IntInt(id, place(open[0], 2))); // they change places
    EXPECT_EQ(formation->Units[open[0]].lock(), second);
    EXPECT_EQ(formation->Units[open[2]].lock(), hero);
    // The hero cannot leave, so this packet raises no event, nor do the slot -1 and the formation
    // 999 below. Only the buddy at open[0] goes.
    receive(PacketId::LeaveFormation, NetPacket_IntInt(id, int(open[2])));
    receive(PacketId::LeaveFormation, NetPacket_IntInt(id, int(open[0])));
    receive(PacketId::LeaveFormation, NetPacket_IntInt(id, -1));
    receive(PacketId::ChooseFormation, NetPacket_Int(999));
    const auto event = [](int kind, size_t slot) {
        return std::to_string(kind) + ":" + std::to_string(slot) + " ";
    };
    // Seating the buddy raises one event of kind 1, the exchange two, one for each slot, and the
    // departure one of kind 2.
    EXPECT_EQ(events,
              event(1, open[2]) + event(1, open[0]) + event(1, open[2]) + event(2, open[0]));
    // open[1] and open[2] are still taken, so the buddy returns to open[0], the first open slot
    // that is free.
    formations().AutoJoinBattleSlot(2);
    EXPECT_EQ(formation->Units[open[0]].lock(), second);

    // The slots must survive being written and read back through the same node.
    pyx_singlebyte::XmlNode saved;
    formations().SerializeXml(saved, 0);
    formations().SerializeXml(saved, 1);
    EXPECT_EQ(formations().get_BattleFormation()->Slots, formation->Slots);
}

TEST_F(Adventure, DungeonsAreIdentifiedByTheirFiles) {
    NetPacket_SynchBattleSchedule won;
    won.scene = "WeiDu.scene";
    // The high 16 bits of an entry number the battle: 3 << 16 | 1 is 196609 and 1 << 16 is 65536.
    // The schedule sorts the entries and drops the repeated one. It also finds the scene in spite
    // of the different case and the directory in the name.
    won.battles = {3 << 16 | 1, 1 << 16, 1 << 16};
    receive(PacketId::DungeonProgress, won);
    const auto* entries = schedule().QueryScheduleScene("scene/weidu.scene");
    ASSERT_TRUE(entries);
    EXPECT_THAT(*entries, ElementsAre(1 << 16, 3 << 16 | 1));
    EXPECT_EQ(schedule().GetSweepableAttakNum("weidu.scene", 3), 1);
    EXPECT_TRUE(schedule().BattleCopyOpened("weidu.scene"));
    EXPECT_FALSE(schedule().BattleCopyOpened("weidu2.scene"));
    // With false the call names the companion scene, weidu2.scene, and with true it leads back. A
    // single entry is enough to open that scene. A name without its extension yields an empty
    // string.
    won.scene = QVBattleSchedule::GetSameStepDungeonFile("weidu.scene", false);
    won.battles = {0xFFFF0000};
    receive(PacketId::BuyChallenge, won);
    EXPECT_TRUE(schedule().BattleCopyOpened("weidu2.scene"));
    EXPECT_STREQ(QVBattleSchedule::GetSameStepDungeonFile("weidu2.scene", true), "weidu.scene");
    EXPECT_TRUE(QVBattleSchedule::GetSameStepDungeonFile("weidu", false).IsEmpty());

    asked();
    hero->ChgCurrency(Money_Ingots, 20, ValueChanged_Silent);
    // Battle 1 has 0 in its low 16 bits and is refused, while battle 3 has 1 there and is
    // accepted. The price is met by 20 ingots but not by 19, so just one request is sent.
    EXPECT_FALSE(schedule().BuyChallenge("weidu.scene", 1)) << "it was not fought today";
    EXPECT_TRUE(schedule().BuyChallenge("weidu.scene", 3));
    hero->ChgCurrency(Money_Ingots, 19, ValueChanged_Silent);
    EXPECT_FALSE(schedule().BuyChallenge("weidu.scene", 3));
    EXPECT_EQ(asked(), "BuyChallenge ");

    // A full update without entries clears the schedule, so the lookup returns null.
    receive(PacketId::AllDungeonProgress, NetPacket_SynchAllBattleSchedule());
    EXPECT_FALSE(schedule().QueryScheduleScene("weidu.scene"));
}

TEST_F(Adventure, TimersUseTheWallClock) {
    QVTimePoolSubject& timers = *hero->get_TimePool();
    const auto building = TimePool_Building1, traps = TimePool_HuntingTraps;
    pane::Clock::set(5'000'000'000'000); // beyond the range of 32 bits
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(building, 100));
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(traps, 3600));
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(TimePool_Daily, 50)); // stays as it is
    EXPECT_LE(timers.GetTimerLastSecs(TimePool_Daily), 0);
    // Both timers are running, but the one of the hunting traps is not meant to be shown.
    EXPECT_TRUE(timers.IsTimerShow(building));
    EXPECT_FALSE(timers.IsTimerShow(traps));
    // The clock advances in seconds: 30 of the 100 pass and 70 remain.
    pane::Clock::advance(30);
    EXPECT_EQ(timers.GetTimerLastSecs(building), 70);
    EXPECT_EQ(timers.GetTimerPassedSecs(building), 30);

    asked();
    hero->ChgCurrency(Money_Ingots, 2, ValueChanged_Silent);
    // The figures fit a price of one ingot for each minute begun: 70 seconds cost 2, and the 3570
    // seconds left for the traps cost 60.
    EXPECT_TRUE(timers.SpeedUp(building));
    EXPECT_FALSE(timers.SpeedUp(traps)) << "60 ingots are missing";
    // 130 seconds have now gone by for a timer of 100, so the passed time stops at 100. A duration
    // of 0 from the server ends the timer altogether, which is reported as -1.
    pane::Clock::advance(100);
    EXPECT_FALSE(timers.SpeedUp(building)) << "it is over";
    EXPECT_EQ(asked(), "SpeedUpTimer ");
    EXPECT_EQ(timers.GetTimerPassedSecs(building), 100);
    receive(PacketId::TimerSecsChg, NetPacket_IntInt(building, 0));
    EXPECT_EQ(timers.GetTimerPassedSecs(building), -1);
    // The clock is set through static calls and outlives this test, so it must follow the system
    // again for later ones. The checks above are all EXPECT, since a failed ASSERT would return
    // before this line.
    pane::Clock::useSystem();
}

TEST_F(Adventure, SkillsAreLearnedOneForEachSlot) {
    QVSkillSubject& skills = *hero->HeroSubjects::get_Skill();
    const auto& rows = theAtt.SkillUpLevs;
    EXPECT_TRUE(skills.IsActive(42));
    EXPECT_FALSE(skills.IsActive(200));
    EXPECT_FALSE(skills.Active(64));
    asked();
    // One point too few refuses the skill and the exact cost is enough. LearnSkill sends a
    // request, and until the packet arrives ForgetSkill has nothing to forget.
    hero->ModifySingleValue(SingleValue_SkillPoints, rows[0].Cost - 1, ValueChanged_Silent);
    EXPECT_FALSE(skills.LearnSkill(0));
    hero->ModifySingleValue(SingleValue_SkillPoints, rows[0].Cost, ValueChanged_Silent);
    EXPECT_TRUE(skills.LearnSkill(0));
    EXPECT_EQ(asked(), "ChangeSkill ");
    EXPECT_FALSE(skills.ForgetSkill(0));
    receive(PacketId::ChangeSkill, NetPacket_IntInt(rows[0].ShowClassify, 0));
    // 8 is one past the last of the eight places in Learned. The skill from the packet before must
    // stay learned.
    receive(PacketId::ChangeSkill, NetPacket_IntInt(8, 0));
    EXPECT_FALSE(skills.LearnSkill(0));
    EXPECT_TRUE(skills.ForgetSkill(0));
    EXPECT_EQ(asked(), "ChangeSkill ");
    // Three values are read and the remaining five places are filled with 0.
    load(skills, "<s Index='255;255;3'/>");
    EXPECT_THAT(skills.get_Learned(), ElementsAre(255, 255, 3, 0, 0, 0, 0, 0));
    EXPECT_FALSE(skills.IsActive(0));
}

TEST_F(Adventure, LearnedSkillsImproveTheHerosSkill) {
    // Must come before the parsing, because the effectors are created from the class IDs in the
    // text.
    SkillEffector::RegisterEffectors();
    pyx_singlebyte::XmlParse text;
    text.Parse("<s CmdSpeed='10'><TargetEffector ID='0xCD8A2493513D875B'><Effector>"
               "<SubEffector ClassID='0xFB68152C513D8762' Mul='1500' Thump='1'/>"
               "<SubEffector ClassID='5'/><SubEffector ClassID='0xCD8A2493513D875B'>"
               "<SubEffector ClassID='0x18215908513D877D'/></SubEffector>"
               "</Effector></TargetEffector></s>");
    const REF<SkillAttribute> skill(new SkillAttribute);
    skill->SerializeXml(text, 1);
    const auto& combo = static_cast<SkillEffector_Combo&>(*skill->TargetEffector.Effector);
    const auto& damage = static_cast<SkillEffector_Damage&>(*combo.Slots[0].effector);
    EXPECT_TRUE(damage.Thump);
    // No effector belongs to the class ID 5, so its slot stays empty and reading goes on.
    EXPECT_FALSE(combo.Slots[1].effector);
    // The clone is taken before the skill is improved. Its factor is still 1500 at the end, which
    // shows that the nested effectors were copied and not shared.
    const REF<SkillEffector> copy = combo.Clone();

    enum { kDamageFactor = 1, kOwnState = 4, kDrain = 8 };
    QVSkillSubject& skills = *hero->HeroSubjects::get_Skill();
    const auto& row = theAtt.SkillUpLevs[0];
    hero->ModifySingleValue(SingleValue_SkillPoints, 100, ValueChanged_Silent);
    EXPECT_TRUE(skills.ChgOwnerSkillUnit(skill.get(), kDamageFactor, 0, true));
    // Value counts in thousandths: a Value of 100 would give 1500 * 1100 / 1000 = 1650. The
    // reference points into the skill itself, so the change is visible without fetching the
    // effector again.
    EXPECT_EQ(damage.Mul, 1500 * (1000 + row.Value) / 1000);
    EXPECT_FALSE(skills.ChgOwnerSkillUnit(skill.get(), kOwnState, 0, true))
        << "the skill has no such effect";
    EXPECT_FALSE(skills.ChgOwnerSkillUnit(skill.get(), kDrain, 0, false)) << "nothing is learned";
    // Just the one successful call is paid for; the two refused ones leave the points alone.
    EXPECT_EQ(hero->get_SingleValue(SingleValue_SkillPoints), 100 - row.Cost);
    const auto& kept = static_cast<SkillEffector_Combo&>(*copy);
    EXPECT_EQ(static_cast<SkillEffector_Damage&>(*kept.Slots[0].effector).Mul, 1500);
}

TEST_F(Adventure, ItemsHaveDescriptionsAndConditions) {
    // The ID selects the effector's class, and the other attributes are read afterwards. Base 0
    // lets strtoull accept the 0x prefix.
    const auto make = [](const char* text) {
        pyx_singlebyte::XmlParse node;
        EXPECT_TRUE(node.Parse(text));
        const auto effect =
            ItemEffector::CreateEffector(strtoull(node.FindAttribValue("ID"), nullptr, 0));
        effect->SerializeXml(node, 1);
        return effect;
    };
    const auto goods = QVGoods::make(ItemKey(5001));
    // test is the expected answer of TestDoEffector; a hero who already knows the skill gives 0,
    // as does a null hero. Large amounts are shortened to whole units of 10000, so 123456 reads
    // 12万. A null description is not compared.
    const struct {
        const char* text;
        int test;
        const char* description;
    } cases[] = {
        {"<e ID='0x1FBFB3A9512C247F' Classify='16' Value='20;0'/>", 1, "使用后获得20体力"},
        {"<e ID='0x1FBFB3A9512C247F' Classify='1' Value='123456' AutoUse='True' WholeTeam='1'/>",
         -1, "使用后全队获得12万纸钱"},
        {"<e ID='0x1FBFB3A9512C247F' Classify='39' Value='1'/>", 0, "使用后获得1强化石"}, // no home
        {"<e ID='0xF2AD357C512D6D14'/>", -1, "无作用文字"},
        {"<e ID='0xF2AD357C512D6D14'><Effector0 ID='0x1FBFB3A9512C247F' Classify='0' Value='5'/>"
         "<Effector1 ID='0x67B17DF25273676E' SkillIndex='0'/></e>",
         0, nullptr}, // the skill is known
        {"<e ID='0xA12A856F5184B2B1' FreeSlot='9999' desc='大吃一惊'/>", 0, "使用后大吃一惊"},
        {"<e ID='0x8E83D875526F7461'/>", 0, ""},
        {"<e ID='0x5A6731A4527AFB77'/>", 0, ""},
    };
    for (const auto& [text, test, description] : cases) {
        // The clone is tested instead of the original, so a field that Clone leaves out would show
        // up here.
        const auto effect = make(text)->Clone();
        EXPECT_EQ(effect->TestDoEffector(hero.get(), goods), test) << text;
        EXPECT_EQ(effect->TestDoEffector(nullptr, goods), 0);
        if (description) EXPECT_STREQ(effect->GetDescription(), description);
    }
    // Percent counts in ten-thousandths: 1000 * 2500 / 10000 is 250, and the fixed 5 makes 255.
    // For INT32_MAX the product exceeds 32 bits, so a wider calculation is needed to reach
    // 536870911 + 5.
    Item_AddValue_Effector share;
    share.Value = 5;
    share.Percent = 2500;
    EXPECT_EQ(share.GetWholeValue(1000), 255);
    EXPECT_EQ(share.GetWholeValue(INT32_MAX), 5 + INT32_MAX / 4);
}

TEST_F(Adventure, FunctionsCheckTheirConditions) {
    // CheckInteraction answers 0 when the function is available and -1 when it is not. The
    // conditions are added in turn: quest 1 has to be accepted first, and level 11 is above the
    // hero's 10.
    PopulaceFunction_FireBuddy_Effector farewell;
    EXPECT_EQ(farewell.CheckInteraction(hero), 0);
    EXPECT_EQ(farewell.CheckInteraction(nullptr), -1);
    farewell.R_Mission = 1;
    EXPECT_EQ(farewell.CheckInteraction(hero), -1);
    missions().AcceptMission(1);
    EXPECT_EQ(farewell.CheckInteraction(hero), 0);
    farewell.R_Level = 11;
    EXPECT_EQ(farewell.CheckInteraction(hero), -1);
    // Reading an empty node differs from a new object: with no profession named nobody is
    // admitted, whereas the new object above accepted the hero.
    pyx_singlebyte::XmlNode nothing;
    farewell.SerializeXml(nothing, 1);
    EXPECT_EQ(farewell.CheckInteraction(hero), -1) << "for no profession";

    // The offer stands while it names a buddy whom the hero has not hired, so both the empty list
    // and the hired buddy give -1.
    PopulaceFunction_HireBuddy_Effector offer;
    EXPECT_EQ(offer.CheckInteraction(hero), -1);
    offer.Buddies = {buddyRecord(0)->Guid};
    EXPECT_EQ(offer.CheckInteraction(hero), 0);
    hire(0);
    EXPECT_EQ(offer.CheckInteraction(hero), -1);
}

TEST_F(Adventure, ChestsOpenAfterTheirGuardsAreBeaten) {
    // The quote inside each string ends the position and begins a BID attribute, the number that
    // placed() is asked for.
    openMap({"..........", "..........", ".........."}, {"50;50' BID='1", "150;50' BID='5"});
    const auto chest = placed(5);
    placed(1)->PlacedFunction = REF<PopulaceFunctionEffector>(new PopulaceFunction_Battle_Effector);
    const PopulaceFunction_FinishBattleCopy_Effector box;
    asked();
    // Each call sets the scene's entries before the chest is touched. The high half names a
    // character: 1 << 16 | 3 stands for the beaten guard 1, and 5 << 16 for the chest itself.
    const auto open = [&](std::vector<uint32_t> won) {
        schedule().SetScheduleScene("yard.scene", won);
        box.OnInteraction(hero, chest);
        return asked();
    };
    EXPECT_EQ(open({}), "");
    EXPECT_EQ(open({1 << 16 | 3}), "Fight ");
    EXPECT_EQ(open({1 << 16 | 3, 5 << 16}), "") << "it was taken";
    chest->ExpendStamina = 10;
    EXPECT_EQ(open({1 << 16 | 3}), "") << "the hero has no stamina";
}

} // namespace
