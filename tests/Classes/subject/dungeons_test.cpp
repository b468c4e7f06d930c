/*
 * Feeds won battles to a hero's schedule and checks which scenes are open, which challenges can be
 * bought and when a chest leads to a fight. The entries are 32-bit numbers with the battle or
 * character in the high half, and asked() lists the requests sent since its last call.
 */
#include "Classes/att/populace_functions.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/subject/dungeons_subject.h"
#include "tests/Classes/subject/hero_with_subjects.h"

using namespace Hollowmere;
using testing::ElementsAre;

namespace {

struct DungeonsTest : HeroWithSubjects {
    QVBattleSchedule& schedule() { return *hero->QuerySubject<QVBattleSchedule>("BattleSchedule"); }
};

TEST_F(DungeonsTest, DungeonsAreIdentifiedByTheirFiles) {
    NetPacket_SynchBattleSchedule won;
    won.scene = "WeiDu.scene";
    // The repeated entry is dropped and the others are sorted, so 65536 comes before 196609.
    won.battles = {3 << 16 | 1, 1 << 16, 1 << 16};
    receive(PacketId::DungeonProgress, won);
    const auto* entries = schedule().QueryScheduleScene("scene/weidu.scene");
    ASSERT_TRUE(entries);
    EXPECT_THAT(*entries, ElementsAre(1 << 16, 3 << 16 | 1));
    EXPECT_EQ(schedule().GetSweepableAttakNum("weidu.scene", 3), 1);
    EXPECT_TRUE(schedule().BattleCopyOpened("weidu.scene"));
    EXPECT_FALSE(schedule().BattleCopyOpened("weidu2.scene"));
    won.scene = QVBattleSchedule::GetSameStepDungeonFile("weidu.scene", false);
    won.battles = {0xFFFF0000};
    receive(PacketId::BuyChallenge, won);
    EXPECT_TRUE(schedule().BattleCopyOpened("weidu2.scene"));
    EXPECT_STREQ(QVBattleSchedule::GetSameStepDungeonFile("weidu2.scene", true), "weidu.scene");
    EXPECT_TRUE(QVBattleSchedule::GetSameStepDungeonFile("weidu", false).IsEmpty());

    asked();
    hero->ChgCurrency(Money_Ingots, 20, ValueChanged_Silent);
    // Battle 1 has 0 in its low half and is refused even with enough ingots; battle 3 has 1 there
    // and is accepted.
    EXPECT_FALSE(schedule().BuyChallenge("weidu.scene", 1)) << "it was not fought today";
    EXPECT_TRUE(schedule().BuyChallenge("weidu.scene", 3));
    hero->ChgCurrency(Money_Ingots, 19, ValueChanged_Silent);
    EXPECT_FALSE(schedule().BuyChallenge("weidu.scene", 3));
    EXPECT_EQ(asked(), "BuyChallenge ");

    // An update without entries empties the schedule, so the lookup returns null.
    receive(PacketId::AllDungeonProgress, NetPacket_SynchAllBattleSchedule());
    EXPECT_FALSE(schedule().QueryScheduleScene("weidu.scene"));
}

TEST_F(DungeonsTest, ChestsOpenAfterTheirGuardsAreBeaten) {
    openMap({"..........", "..........", ".........."}, {"50;50' BID='1", "150;50' BID='5"});
    const auto chest = placed(5);
    placed(1)->PlacedFunction = REF<PopulaceFunctionEffector>(new PopulaceFunction_Battle_Effector);
    const PopulaceFunction_FinishBattleCopy_Effector box;
    asked();
    // Sets the entries, touches the chest and returns the resulting requests. Guard 1 must be
    // among the entries and the chest's own number 5 must not.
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
