#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "tools/tables/check.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using testing::IsEmpty;

class Package : public testing::Test {
protected:
    void SetUp() override {
        ReadDataFrom("package/assets");
        theAtt.Reload(true, true, true);
    }
};

TEST_F(Package, HasNoFaults) {
    EXPECT_THAT(FaultsOf("package/assets"), IsEmpty());
    EXPECT_THAT(EmptyTables(), IsEmpty());
    for (int slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
        EXPECT_TRUE(theAtt.GetItemForgeData(EquipSlotClassify(slot), 99)) << slot;
    for (int slot = EquipSlot_FirstMagic; slot <= EquipSlot_LastMagic; ++slot)
        EXPECT_TRUE(theAtt.GetMagicEquipForgeData(EquipSlotClassify(slot), 28)) << slot;
}

TEST_F(Package, FillsWhatTheGameTakesForGranted) {
    for (const auto& hero : theAtt.List<HeroAttribute>().Records()) {
        EXPECT_EQ(hero->ID, uint32_t(2 * hero->Profession - (hero->Sex == Sexuality_Female)));
        EXPECT_TRUE(theAtt.Find<SkillAttribute>(hero->SkillId));
        EXPECT_GE(hero->Backpack, 60);
    }
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        if (item->Slot)
            EXPECT_NE(item->getValidValueIndex() > 0, item->Slot >= EquipSlot_GhostSoul)
                << item->Name.c_str();
    for (const auto& dinner : theAtt.List<DinnerAttribute>().Records())
        for (const ActivityBattleAttribute& stage : dinner->Stages) EXPECT_GT(stage.Exp, 0);
    for (const auto& recipe : theAtt.List<RecipeAttribute>().Records()) EXPECT_TRUE(recipe->Food);
    EXPECT_EQ(theAtt.MainBtnOpenRules.size(), 44u);
    EXPECT_GT(theAtt.NewbieConfigs.size(), 57u);
    EXPECT_EQ(theAtt.TipInfos.size(), 24u);
    EXPECT_GE(theAtt.SkillUpLevs.size(), 43u);
}
