#include "Classes/UI/Dialog/Message/message_with_value_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "tests/Classes/application_stage.h"

using namespace Hollowmere;
using testing::HasSubstr;

namespace Hollowmere {
class QVGoods {};
} // namespace Hollowmere

namespace {

struct FakeHero : QVHeroUnit {
    int64_t ingots = 0;
    std::map<int, int> values;
    std::shared_ptr<QVGoods> potion;
    int potionsUsed = 0;
    XString name = "hero";

    const XString& get_Name() const override { return name; }
    int get_Level() const override { return values.at(0); }
    int64_t get_Currency(MoneyClassify) const override { return ingots; }
    int get_SingleValue(SingleValueClassify kind) const override {
        const auto found = values.find(kind);
        return found == values.end() ? 0 : found->second;
    }
    bool Load(const NetPacket_LoadHero&) override { return true; }
    XString get_AwardToken() const override { return ""; }
    void Destroy() override {}
    std::shared_ptr<QVGoods> FindStaminaGoods() override { return potion; }
    XString get_GoodsName(const std::shared_ptr<QVGoods>&) override { return "potion"; }
    void UseGoods(const std::shared_ptr<QVGoods>&) override { ++potionsUsed; }
    bool IsMissionCompleted(uint32_t) override { return false; }
    bool HoldsMission(uint32_t) override { return false; }
    bool HasHomeFunction(int) override { return false; }
    void ShowEventStates() override {}
};

std::shared_ptr<FakeHero> hero;

class StaminaTest : public ApplicationStage {
protected:
    StaminaTest() {
        launch();
        theAtt.VipCapabilities.assign(2, {});
        theAtt.VipCapabilities[0].StaminaPurchases = 1;
        theAtt.VipCapabilities[1].StaminaPurchases = 3;
        for (VipCapability& vip : theAtt.VipCapabilities) vip.MaxStamina = 100;
        theAtt.BuyStamina = {10, 20};

        QVHeroUnit::make = []() -> std::shared_ptr<QVHeroUnit> { return hero; };
        hero = std::make_shared<FakeHero>();
        hero->ingots = 20;
        application.CreateLeadRole({});
    }
    ~StaminaTest() override { hero.reset(); }

    /** What is offered, or told. */
    std::string offer(bool isShort, int button = 2) {
        TipInfoLayer::closeTip();
        application.notifyBuyStamina(isShort);
        const std::string asked = answer(button);
        return asked.empty() ? tip() : asked;
    }
};

TEST_F(StaminaTest, OffersWhatThePlayerCanHave) {
    struct Case {
        int vip, bought, stamina, ingots;
        bool isShort;
        const char* offer;
    };
    const Case cases[] = {
        {0, 0, 50, 20, true, "体力不足,要花费10元宝购买满体力吗?"},
        {0, 0, 50, 20, false, "要花费10元宝购买满体力吗?"},
        {0, 0, 100, 20, false, "体力已满,不需要购买"},
        {0, 0, 50, 9, true, "体力不足,但现有元宝不足以购买体力"},
        {0, 1, 50, 20, false, "购买体力次数已用完,充值提高vip可以增加购买体力次数"},
        {1, 1, 50, 20, false, "要花费20元宝购买满体力吗?"},
        {9, 2, 50, 20, false, "要花费20元宝购买满体力吗?"}, // the last rows go on
    };
    for (const auto& [vip, bought, stamina, ingots, isShort, text] : cases) {
        hero->ingots = ingots;
        hero->values = {{kVipLevel, vip}, {kStaminaBought, bought}, {kStamina, stamina}};
        EXPECT_EQ(offer(isShort), text);
    }
    application.set_EnterGameValues({1, 0, 0});
    hero->values[kStaminaBought] = 3;
    EXPECT_EQ(offer(true), "体力不足，且购买次数已用完");
}

TEST_F(StaminaTest, APotionComesBeforeMoney) {
    hero->potion = std::make_shared<QVGoods>();
    EXPECT_THAT(offer(false), HasSubstr("元宝"));
    EXPECT_THAT(offer(true, 2), HasSubstr("[potion]"));
    EXPECT_EQ(hero->potionsUsed, 0);
    EXPECT_THAT(offer(true, 1), HasSubstr("[potion]"));
    EXPECT_EQ(hero->potionsUsed, 1);
}

TEST_F(StaminaTest, AsksNoMoreWhenToldSo) {
    const auto tickAndPress = [&](int button) {
        application.notifyBuyStamina(false);
        dynamic_cast<MessageWithValueLayer*>(question())->setSwitchCheckState(true);
        answer(button);
    };
    tickAndPress(2);
    EXPECT_EQ(application.get_ProfileNumber("Affirm/BuyStamina/Value"), 0);
    tickAndPress(1);
    EXPECT_EQ(application.get_Profile().FindAttribValueEx("Affirm/BuyStamina/Name"), "购买体力");
    EXPECT_EQ(offer(false), "");
    hero->ingots = 0;
    EXPECT_NE(offer(false), "");
}

} // namespace
