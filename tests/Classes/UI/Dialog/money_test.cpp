/*
 * Checks what the game says when the player wants or needs stamina: an offer to buy it, an offer
 * to use an owned potion, or a notice why neither is possible. Each test sets the hero's values
 * silently, asks the application for the offer and reads the text of the question or else of the
 * tip. Prices and daily limits come from small tables that the fixture writes itself, so the
 * expected texts do not depend on the game's data.
 */
#include "Classes/UI/Dialog/messages/message_with_value_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "tests/Classes/application/application_stage.h"

using namespace Hollowmere;
using testing::HasSubstr;

namespace {

struct Potion : ItemEffector {
    // Shared by all potions, because Clone returns a fresh object and a count kept in each object
    // could be lost. The test therefore compares it before and after an answer.
    static inline int drunk = 0;

    REF<ItemEffector> Clone() const override { return REF<ItemEffector>(new Potion); }
    int SerializeXml(pyx_singlebyte::XmlNode&, int) override { return 1; }
    int TestDoEffector(const QVEquipableUnit*, const std::shared_ptr<QVGoods>&) const override {
        return 1;
    }
    int DoEffector(QVEquipableUnit*, const std::shared_ptr<QVGoods>&, ValueChangedEvent) override {
        ++drunk;
        return 0;
    }
    pyx_singlebyte::XString GetDescription() override { return ""; }
    bool RestoresStamina() const override { return true; }
};

class StaminaTest : public ApplicationStage {
protected:
    StaminaTest() {
        launch();
        // VIP level 0 may buy once a day and level 1 three times. The first purchase costs 10 and
        // the second 20.
        theAtt.VipCapabilities.assign(2, {});
        theAtt.VipCapabilities[0].StaminaPurchases = 1;
        theAtt.VipCapabilities[1].StaminaPurchases = 3;
        for (VipCapability& vip : theAtt.VipCapabilities) vip.MaxStamina = 100;
        theAtt.BuyStamina = {10, 20};

        hero = QVHeroUnit::make();
        hero->PrepareLoad(Profession_EarthFiend, Sexuality_Male);
        application.set_LeadPlayer(hero);
        set({{SingleValue_Stamina, 50}}, 20);
    }

    // Sets absolute amounts. Values that are not listed keep what an earlier call gave them, but
    // the ingots are overwritten each time.
    void set(std::initializer_list<std::pair<SingleValueClassify, int>> values, int ingots) {
        hero->ChgCurrency(Money_Ingots, ingots, ValueChanged_Silent);
        for (const auto& [kind, value] : values)
            hero->ModifySingleValue(kind, value, ValueChanged_Silent);
    }

    /** The text of the question or the notice. */
    std::string offer(bool isShort, int button = 2) {
        TipInfoLayer::closeTip();
        application.notifyBuyStamina(isShort);
        const std::string asked = answer(button);
        return asked.empty() ? tip() : asked;
    }

    std::shared_ptr<QVHeroUnit> hero;
};

// Full stamina is reported before a used-up limit, as the fourth case shows. Nine ingots fall
// short of the price of 10. Level 9 and a third purchase both lie past the end of their tables, so
// the last limit, 3, and the last price, 20, apply.
TEST_F(StaminaTest, OffersStaminaWithinTheDailyLimit) {
    struct Case {
        int vip, bought, stamina, ingots;
        bool isShort;
        const char* offer;
    };
    const Case cases[] = {
        {0, 0, 50, 20, true, "体力不足，要花费10元宝购买满体力吗？"},
        {0, 0, 50, 20, false, "要花费10元宝购买满体力吗？\n现在还差50点。"},
        {0, 0, 100, 20, false, "体力已满，不需要购买"},
        {0, 1, 100, 20, false, "体力已满，不需要购买"},
        {0, 0, 50, 9, true, "体力不足，但现有元宝不足以购买体力"},
        {0, 1, 50, 20, false, "购买体力次数已用完，充值提高vip可以增加购买体力次数"},
        {1, 1, 50, 20, true, "体力不足，要花费20元宝购买满体力吗？"},
        {9, 2, 50, 20, true, "体力不足，要花费20元宝购买满体力吗？"}, // the last row applies
    };
    for (const auto& [vip, bought, stamina, ingots, isShort, text] : cases) {
        set({{SingleValue_VipLevel, vip},
             {SingleValue_StaminaBought, bought},
             {SingleValue_Stamina, stamina}},
            ingots);
        EXPECT_EQ(offer(isShort), text);
    }
    application.set_EnterGameValues({1, 0, 0});
    set({{SingleValue_StaminaBought, 3}}, 20);
    // Level 9 and 50 stamina are left from the last case. Three purchases now reach its limit of
    // 3.
    EXPECT_EQ(offer(true), "体力不足，且购买次数已用完");
}

TEST_F(StaminaTest, OffersAnOwnedPotionFirst) {
    const REF<ItemAttribute> item(new ItemAttribute);
    item->Name = "potion";
    item->RequireProf = 0xFF;
    item->Effector = REF<ItemEffector>(new Potion);
    const auto potion = QVGoods::make(item);
    hero->get_Wallet(Wallet_Backpack)->PlaceItem(3, potion);
    // With 20 ingots the purchase is still offered and the potion only mentioned. With none, the
    // question is about the potion itself.
    EXPECT_THAT(offer(false), HasSubstr("背包里的potion也能补"));
    set({}, 0);
    EXPECT_EQ(offer(false), "背包里有「potion」，现在吃吗？") << "instead of a recharge";
    EXPECT_THAT(offer(true, 2), HasSubstr("「potion」"));
    EXPECT_EQ(Potion::drunk, 0);
    EXPECT_THAT(offer(true, 1), HasSubstr("「potion」"));
    EXPECT_EQ(Potion::drunk, 1);

    application.notifyBuyStamina(true);
    // The potion is taken away between question and answer. The test still holds the object, so it
    // is not enough that the potion exists: the answer must look for it in the backpack again.
    hero->get_Wallet(Wallet_Backpack)->DelSlot(3);
    answer(1);
    EXPECT_EQ(Potion::drunk, 1) << "the potion was removed during the question";
}

TEST_F(StaminaTest, TheQuestionCanBeSwitchedOff) {
    const auto tickAndPress = [&](int button) {
        application.notifyBuyStamina(true);
        dynamic_cast<MessageWithValueLayer*>(question())->setSwitchCheckState(true);
        answer(button);
    };
    // Ticking the switch counts only together with a yes. After a refusal nothing is stored and
    // the next call asks again.
    tickAndPress(2);
    EXPECT_EQ(application.get_ProfileNumber("Affirm/BuyStamina/Value"), 0);
    tickAndPress(1);
    EXPECT_EQ(application.get_Profile().FindAttribValueEx("Affirm/BuyStamina/Name"), "购买体力");
    EXPECT_EQ(offer(true), "");
    EXPECT_NE(offer(false), "") << "who has stamina left may have touched the button by mistake";
    set({{SingleValue_StaminaBought, 1}, {SingleValue_VipLevel, 1}}, 20);
    // The consent was given at a price of 10. One purchase later, at VIP level 1, the price is 20,
    // which needs a new question.
    EXPECT_NE(offer(true), "") << "the price has risen";

    NetPacket_LoadHero packet;
    const auto player = hero->get_Name();
    // The same hero is loaded first and must keep the consent, then one with another name, who
    // must not inherit it. In the reverse order the first load would already have cleared it.
    for (const auto& next : {player, player + "的妹妹"}) {
        packet.name = next;
        application.CreateLeadRole(packet);
        EXPECT_EQ(application.get_ProfileNumber("Affirm/BuyStamina/Value") > 0, next == player)
            << "another hero has not agreed to anything";
    }
}

} // namespace
