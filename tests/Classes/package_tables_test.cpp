/*
 * Loads the game's own configuration from the package's assets and checks that the global theAtt
 * holds what the game relies on. The fixture runs the loader before each test, and the tests then
 * only read. The first one asks whether anything is there at all, the second whether the records
 * agree with each other and with the sizes the game expects.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "tests/support/data_files.h"

#include <gtest/gtest.h>

using namespace Hollowmere;

class Package : public testing::Test {
protected:
    // The tests read theAtt right after this call, so the loader has to be finished when it
    // returns. It needs the data files, which as a member of the fixture exist before SetUp runs.
    void SetUp() override { ConfigLoaderThread(); }

    DataFiles files{"package/assets"};
};

template <class Record>
static size_t Count() {
    return theAtt.List<Record>().Records().size();
}

TEST_F(Package, HoldsEveryListAndTable) {
    // Built inside the test, because the counts are right only after the loader has run. The three
    // GhostSoulCombines are counted apart, so that a full one cannot hide an empty one. The
    // ghost-soul activity is a single record instead of a list; a duration above 0 shows that it
    // was read.
    const std::pair<const char*, size_t> sizes[] = {
        {"heroes", Count<HeroAttribute>()},
        {"items", Count<ItemAttribute>()},
        {"populace", Count<PopulaceAttribute>()},
        {"formations", Count<FormationIntensifyAttribute>()},
        {"skills", Count<SkillAttribute>()},
        {"missions", Count<MissionAttribute>()},
        {"buddies", Count<BuddyAttribute>()},
        {"zones", Count<ZoneAttribute>()},
        {"monsters", Count<BattleNpcAttribute>()},
        {"drops", Count<ItemDropSumListAttribute>()},
        {"item sets", Count<ItemSetAttribute>()},
        {"treasure", Count<TreasureItemSetAttribute>()},
        {"recipes", Count<RecipeAttribute>()},
        {"banquets", Count<DinnerAttribute>()},
        {"hell roads", Count<HellroadAttribute>()},
        {"arena awards", Count<AthleticsAwardAttribute>()},
        {"bosses", Count<GlobalBossAttribute>()},
        {"animations", Count<MissionAnimateAttribute>()},
        {"daily missions", Count<MissionDailyAttribute>()},
        {"daily awards", Count<MissionDailyAwardAttribute>()},
        {"compounds", Count<ItemCompoundAttribute>()},
        {"store goods", Count<StoreGoodsAttribute>()},
        {"BuddyRanks", theAtt.BuddyRanks.size()},
        {"VipCapabilities", theAtt.VipCapabilities.size()},
        {"HeroLevels", theAtt.HeroLevels.size()},
        {"VipCapabilityDescs", theAtt.VipCapabilityDescs.size()},
        {"MainBtnOpenRules", theAtt.MainBtnOpenRules.size()},
        {"ActivityLists", theAtt.ActivityLists.size()},
        {"Foods", theAtt.Foods.size()},
        {"NewbieConfigs", theAtt.NewbieConfigs.size()},
        {"TextInfoDescs", theAtt.TextInfoDescs.size()},
        {"SkillUpLevs", theAtt.SkillUpLevs.size()},
        {"EarthSoulBDs", theAtt.EarthSoulBDs.size()},
        {"LoginAwards", theAtt.LoginAwards.size()},
        {"LevelGifts", theAtt.LevelGifts.size()},
        {"TotalLoginGifts", theAtt.TotalLoginGifts.size()},
        {"ChargeReturns", theAtt.ChargeReturns.size()},
        {"BuddyRankGifts", theAtt.BuddyRankGifts.size()},
        {"LifeSoulUpLevs", theAtt.LifeSoulUpLevs.size()},
        {"GhostSoulExps", theAtt.GhostSoulExps.size()},
        {"GuildLotteries", theAtt.GuildLotteries.size()},
        {"GuildLevels", theAtt.GuildLevels.size()},
        {"GhostSoulForges", theAtt.GhostSoulForges.size()},
        {"GhostSoulCombines 1", theAtt.GhostSoulCombines[0].size()},
        {"GhostSoulCombines 2", theAtt.GhostSoulCombines[1].size()},
        {"GhostSoulCombines 3", theAtt.GhostSoulCombines[2].size()},
        {"TipInfos", theAtt.TipInfos.size()},
        {"HomeHuntData", theAtt.HomeHuntData.size()},
        {"FarmPlantData", theAtt.FarmPlantData.size()},
        {"MinerData", theAtt.MinerData.size()},
        {"SkySoul_BD", theAtt.SkySoul_BD.size()},
        {"SkySoul2_BD", theAtt.SkySoul2_BD.size()},
        {"EarthSoulBuys", theAtt.EarthSoulBuys.size()},
        {"LifeSoul_BD", theAtt.LifeSoul_BD.size()},
        {"Buddy_Train_Data", theAtt.Buddy_Train_Data.size()},
        {"NewbieReturnCharge", theAtt.NewbieReturnCharge.size()},
        {"GuildContributions", theAtt.GuildContributions.size()},
        {"MonthlyCards", theAtt.MonthlyCards.size()},
        {"ghost-soul activity", theAtt.GhostSoulActivity.duration},
    };
    // The check does not stop the test, so one run names every table that is empty.
    for (const auto& [name, size] : sizes) EXPECT_GT(size, 0u) << name;
    // Both ends belong to the range. Going through the plain numbers means that each value between
    // the first and the last slot needs forge data, here at 99 and for the magic slots at 28. The
    // printed slot tells which one lacks it.
    for (int slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
        EXPECT_TRUE(theAtt.GetItemForgeData(EquipSlotClassify(slot), 99)) << slot;
    for (int slot = EquipSlot_FirstMagic; slot <= EquipSlot_LastMagic; ++slot)
        EXPECT_TRUE(theAtt.GetMagicEquipForgeData(EquipSlotClassify(slot), 28)) << slot;
}

TEST_F(Package, FillsWhatTheGameTakesForGranted) {
    for (const auto& hero : theAtt.List<HeroAttribute>().Records()) {
        // Each profession takes two IDs in a row, the female hero first: profession 1 has 1 and 2,
        // profession 3 has 5 and 6. A new profession has to continue this numbering.
        EXPECT_EQ(hero->ID, uint32_t(2 * hero->Profession - (hero->Sex == Sexuality_Female)));
        EXPECT_TRUE(theAtt.Find<SkillAttribute>(hero->SkillId));
        EXPECT_GE(hero->Backpack, 60);
    }
    // Items without a slot are passed over. For the others exactly one side must be true: slots
    // before EquipSlot_GhostSoul need an index above 0, and from there on it must not be above 0.
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        if (item->Slot)
            EXPECT_NE(item->getValidValueIndex() > 0, item->Slot >= EquipSlot_GhostSoul)
                << item->Name.c_str();
    // A single stage without experience fails the test, even if the other stages of the dinner
    // have some.
    for (const auto& dinner : theAtt.List<DinnerAttribute>().Records())
        for (const ActivityBattleAttribute& stage : dinner->Stages) EXPECT_GT(stage.Exp, 0);
    // Food must be set in each recipe once loading is done.
    for (const auto& recipe : theAtt.List<RecipeAttribute>().Records()) EXPECT_TRUE(recipe->Food);
    // These two exact sizes change with the data: whoever adds or removes a rule or a tip must
    // adjust them here. The other two are lower bounds and allow growth. More than 57 entries
    // means that index 57 still exists, and at least 43 that index 42 does.
    EXPECT_EQ(theAtt.MainBtnOpenRules.size(), 44u);
    EXPECT_GT(theAtt.NewbieConfigs.size(), 57u);
    EXPECT_EQ(theAtt.TipInfos.size(), 24u);
    EXPECT_GE(theAtt.SkillUpLevs.size(), 43u);
}
