/*
 * Checks effects of items and functions of townspeople, both of which say by a number whether a
 * hero may use them. Items are built from XML through the same factory by ID, then tested and
 * described; the functions are given one more condition at a time, and the answer is checked after
 * each step.
 */
#include "Classes/att/item_effectors.h"
#include "Classes/att/populace_functions.h"
#include "tests/Classes/subject/hero_with_subjects.h"

using namespace Hollowmere;

namespace {

using EffectorsTest = HeroWithSubjects;

TEST_F(EffectorsTest, ItemsHaveDescriptionsAndConditions) {
    const auto make = [](const char* text) {
        pyx_singlebyte::XmlParse node;
        EXPECT_TRUE(node.Parse(text));
        // Base 0 lets strtoull accept the 0x in front of the IDs. The ID alone picks the class,
        // and the node is then read a second time for its fields.
        const auto effect =
            ItemEffector::CreateEffector(strtoull(node.FindAttribValue("ID"), nullptr, 0));
        effect->SerializeXml(node, 1);
        return effect;
    };
    const auto goods = QVGoods::make(ItemKey(5001));
    // The expected number is the answer for the prepared hero, and a null description is not
    // compared. Large sums are shortened to whole units of 万: 123456 / 10000 gives 12万.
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
        // Works on a clone, so a field that Clone() left out would show up as a wrong answer or
        // text.
        const auto effect = make(text)->Clone();
        EXPECT_EQ(effect->TestDoEffector(hero.get(), goods), test) << text;
        EXPECT_EQ(effect->TestDoEffector(nullptr, goods), 0);
        if (description) EXPECT_STREQ(effect->GetDescription(), description);
    }
    Item_AddValue_Effector share;
    share.Value = 5;
    share.Percent = 2500;
    // Percent counts in ten-thousandths: 5 + 1000 * 2500 / 10000 = 255.
    EXPECT_EQ(share.GetWholeValue(1000), 255);
    // The product with 2500 does not fit into 32 bits, so the calculation needs a wider type on
    // the way.
    EXPECT_EQ(share.GetWholeValue(INT32_MAX), 5 + INT32_MAX / 4);
}

TEST_F(EffectorsTest, FunctionsCheckTheirConditions) {
    PopulaceFunction_FireBuddy_Effector farewell;
    EXPECT_EQ(farewell.CheckInteraction(hero), 0);
    EXPECT_EQ(farewell.CheckInteraction(nullptr), -1);
    farewell.R_Mission = 1;
    // The mission has not been accepted yet; accepting it is enough to turn the answer to 0.
    EXPECT_EQ(farewell.CheckInteraction(hero), -1);
    missions().AcceptMission(1);
    EXPECT_EQ(farewell.CheckInteraction(hero), 0);
    farewell.R_Level = 11;
    EXPECT_EQ(farewell.CheckInteraction(hero), -1);
    pyx_singlebyte::XmlNode nothing;
    // Reading an empty node replaces the conditions set above, and a missing profession admits
    // nobody.
    farewell.SerializeXml(nothing, 1);
    EXPECT_EQ(farewell.CheckInteraction(hero), -1) << "for no profession";

    PopulaceFunction_HireBuddy_Effector offer;
    // An offer without companions is refused, and so is one whose only companion the hero already
    // has.
    EXPECT_EQ(offer.CheckInteraction(hero), -1);
    offer.Buddies = {buddyRecord(0)->Guid};
    EXPECT_EQ(offer.CheckInteraction(hero), 0);
    hire(0);
    EXPECT_EQ(offer.CheckInteraction(hero), -1);
}

} // namespace
