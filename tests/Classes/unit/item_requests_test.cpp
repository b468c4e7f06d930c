/*
 * Checks the hero's item requests against a small item world written as XML text. The fixture
 * loads that text into theAtt, then sets the forge and VIP tables directly in memory. A typical
 * check puts goods into a wallet, sets level and money, makes one call and compares a single
 * string: the notice shown, followed by the names of the requests sent. An empty string therefore
 * means that the call did nothing noticeable. Server replies are played in with receive(), because
 * granted slots and levels come from there and not from the request itself.
 */
#include "Classes/att/item_sets.h"
#include "Classes/rules/recharge_rules.h"
#include "tests/Classes/subject/materials.h"
#include "tests/Classes/unit/hero_stage.h"
#include "tests/support/data_files.h"

using namespace Hollowmere;

namespace {

// Different ids give different GUIDs, as the id fills the first field and the rest stays zero. The
// items start at 1, so none of them has the all-zero GUID, which TakeGiftsOnce uses for a gift
// without data.
_GUID guid(uint32_t id) {
    return {id, 0, 0, {}};
}

/** A hero of level 10 with a few items of its own world. */
class ItemRequests : public HeroStage {
protected:
    enum Item : uint32_t {
        kBlade = 1,
        kNextBlade,
        kBell,
        kNextBell,
        kRuby,
        kBigRuby,
        kOpal,
        kTea,
        kSoul
    };

    // Each add() must stand between the opening and the closing root tag, and Reload has to come
    // after both, since it reads the finished text. The blade asks for level 10, just what the
    // hero has, so that lowering the hero by one level is enough to refuse it.
    ItemRequests() {
        texts().texts["db/itemattribute.xml"] = "<L>";
        add(kBlade, "RequireProf='2' Slot='1' InlaySlotCount='3' RequireLevel='10' "
                    "GuidForge='" +
                        text(kNextBlade) + "'");
        add(kNextBlade, "Slot='1' RequireProf='4'");
        add(kBell, "RequireProf='2' Slot='7' Wallet='5' GuidForge='" + text(kNextBell) + "'");
        add(kNextBell, "Slot='7' RequireLevel='10'");
        // Both rubies have GemClassify 1 and the opal has 2, which InsertGems needs for its rule
        // of one gem per class. The ruby names the big ruby in GuidForge; the big one names
        // nothing and so is the end of its line.
        add(kRuby, "Wallet='4' GemClassify='1' StackEnable='1' MaxStackDurable='9' GuidForge='" +
                       text(kBigRuby) + "'");
        add(kBigRuby, "Wallet='4' GemClassify='1' StackEnable='1' MaxStackDurable='9'");
        add(kOpal, "Wallet='4' GemClassify='2'");
        add(kTea, "RequireProf='2' StackEnable='1' DecCountAfterUse='1' DisableAbandon='1'");
        add(kSoul, "Slot='11' Classify='10' Wallet='6' Quality='1'");
        texts().texts["db/itemattribute.xml"] += "</L>";
        theAtt.Reload(true, false, false);
        // Twelve rows make 12 the highest forge level. A step costs 100 money, and the steps from
        // 10 to 11 and from 11 to 12 take 5 stones each as well.
        theAtt.ItemForgeData[1].assign(12, {100, 0, 1});
        for (size_t step = 10; step < 12; ++step) theAtt.ItemForgeData[1][step].Stones = 5;
        theAtt.MagicEquipForgeData[7].assign(12, {7, 30, 20, 50, 1});
        theAtt.VipCapabilities.assign(1, {});
        hero->AddSubject(home);
    }

    /** Returns the notice and the requests that the call in the argument has caused. */
    std::string after(bool) {
        // The argument has been evaluated before this body runs, so the notice and the requests
        // are already there; its value is ignored. Calls without a result are passed as (call,
        // true). The tip is read before it is closed, and closing it keeps an old notice out of
        // the next comparison.
        std::string told = tip();
        TipInfoLayer::closeTip();
        surface.frames(1);
        return told + asked();
    }
    static std::string text(uint32_t id) { return _Guid2StringA(guid(id)).c_str(); }
    // Sets the purse to the amount and does not add to it: a later call with 0 empties it.
    void money(MoneyClassify kind, int amount) {
        hero->ChgCurrency(kind, amount, ValueChanged_Silent);
    }
    // Replaces whatever lies in the slot, so a test can call it again and again for the same slot.
    // The xml holds the data of this one piece, such as its gems or forge level, while the id
    // leads to the shared record.
    std::shared_ptr<QVGoods> put(WalletClassify wallet, size_t slot, uint32_t id,
                                 const std::string& xml = "", int stack = 1) {
        auto goods = QVGoods::make(GoodsNetDefine{id, 0, uint32_t(stack), xml.c_str()});
        hero->get_Wallet(wallet)->SwapItem(slot, goods, WalletSynch_Single);
        return goods;
    }

    // Member initialisers run before the constructor body, so the subject exists when the body
    // gives it to the hero. Tests change its stones through this pointer.
    std::shared_ptr<Materials> home = std::make_shared<Materials>("Home");

private:
    DataFiles& texts() { return files_; }
    // Derives the Guid from the id with text(), the same function that fills GuidForge, so that
    // records can name each other before both are written.
    void add(uint32_t id, const std::string& fields) {
        files_.texts["db/itemattribute.xml"] +=
            "<item ID='" + std::to_string(id) + "' Guid='" + text(id) + "' " + fields + "/>";
    }
    DataFiles files_{"package/assets"};
};

// Missing goods and goods whose record has no Slot, like the tea, get the same refusal. Profession
// and level have notices of their own.
TEST_F(ItemRequests, CheckTheConditionsOfItems) {
    EXPECT_EQ(after(hero->Wallet_TestEquipGoods(nullptr)), "当前角色不能装备这件物品");
    EXPECT_EQ(after(hero->Wallet_TestEquipGoods(QVGoods::make(uint32_t(kNextBlade)))),
              "职业不符合装备要求");
    EXPECT_EQ(after(hero->Wallet_TestEquipGoods(QVGoods::make(uint32_t(kTea)))),
              "当前角色不能装备这件物品");
    const auto blade = QVGoods::make(uint32_t(kBlade));
    EXPECT_TRUE(hero->Wallet_TestEquipGoods(blade));
    hero->set_Level(9);
    EXPECT_EQ(after(hero->Wallet_TestEquipGoods(blade)), "等级不符合装备要求");

    put(Wallet_Backpack, 3, kTea);
    EXPECT_EQ(after(hero->Wallet_UseGoods(3, Wallet_Backpack)), "UseGoods ");
    // Using an empty slot is silent: neither a notice nor a request.
    EXPECT_EQ(after(hero->Wallet_UseGoods(4, Wallet_Backpack)), "");
    EXPECT_FALSE(hero->Wallet_TestAbandonGoods(3, Wallet_Backpack));
    // A stack of 0 still occupies the slot but cannot be used.
    put(Wallet_Backpack, 3, kTea, "", 0);
    EXPECT_FALSE(hero->Wallet_UseGoods(3, Wallet_Backpack));
    put(Wallet_Worn, 1, kBlade);
    EXPECT_TRUE(hero->Wallet_TestDismountGoods(1));
    EXPECT_FALSE(hero->Wallet_TestDismountGoods(2));
}

// A slot costs 10 ingots, so 49 are one short of five slots. For 41 slots the notice is about the
// number, although 410 ingots are missing too: the count is checked before the money.
TEST_F(ItemRequests, BuySlotsForIngots) {
    money(Money_Ingots, 49);
    EXPECT_EQ(after((hero->SendBackPackAdd(5), true)), "你的元宝不足");
    EXPECT_EQ(after((hero->SendBackPackAdd(41), true)), "非法开启背包数");
    money(Money_Ingots, 50);
    hero->PressBackPackAdd(5);
    EXPECT_EQ(answer(), "要花费50元宝解锁5个格子吗？");
    EXPECT_EQ(asked(), "BuyBackpackSlots ");
    // The stored text is the price the player has agreed to. At 50 the same purchase goes out
    // without a question, while six slots for 60 ask again.
    application.set_ProfileText("Affirm/wallet/backpackadd", "50");
    hero->PressBackPackAdd(5);
    EXPECT_EQ(asked(), "BuyBackpackSlots ");
    money(Money_Ingots, 60);
    hero->PressBackPackAdd(6);
    EXPECT_EQ(answer(), "要花费60元宝解锁6个格子吗？") << "more than the player has agreed to";
    EXPECT_EQ(asked(), "BuyBackpackSlots ");
    // The server has taken the ingots before it grants the room.
    money(Money_Ingots, 0);
    const int before = hero->get_Wallet(Wallet_Backpack)->get_SlotCount();
    // Only the first reply changes the backpack. A negative count must not shrink it and a huge
    // one must not overflow the slot count, so the sum stays at before + 5.
    receive(PacketId::BuyBackpackSlots, NetPacket_Int(5));
    receive(PacketId::BuyBackpackSlots, NetPacket_Int(-5));
    receive(PacketId::BuyBackpackSlots, NetPacket_Int(INT32_MAX));
    EXPECT_EQ(hero->get_Wallet(Wallet_Backpack)->get_SlotCount(), before + 5);
}

// In the Gems text each semicolon ends one hole: ';' is a single empty hole, and a GUID followed
// by ';;' is a filled hole and an empty one. The first argument of Wallet_InlayGem is the worn
// slot, the second the slot in the gem wallet.
TEST_F(ItemRequests, InsertGems) {
    put(Wallet_Gems, 0, kRuby, "", 2);
    put(Wallet_Gems, 1, kOpal);
    put(Wallet_Worn, 1, kBlade, "<g Gems=';'/>");
    EXPECT_EQ(after(hero->Wallet_InlayGem(1, 0)), "InlayGem ");
    EXPECT_EQ(after(hero->Wallet_InlayGem(2, 0)), "");
    put(Wallet_Worn, 1, kBlade, "<g Gems='" + text(kBigRuby) + ";;'/>");
    // A free hole is left, but the big ruby already inlaid has the class of the ruby. The opal, of
    // another class, is accepted for the same blade.
    EXPECT_EQ(after(hero->Wallet_InlayGem(1, 0)), "装备上已镶嵌了同类别的宝石");
    EXPECT_EQ(after(hero->Wallet_InlayGem(1, 1)), "InlayGem ");
    put(Wallet_Worn, 1, kBlade, "<g Gems='" + text(kRuby) + ";'/>");
    // The only hole is taken by the ruby, so even a gem of another class finds no place.
    EXPECT_EQ(after(hero->Wallet_InlayGem(1, 1)), "装备上已没有可镶嵌的位置");
    EXPECT_EQ(after(hero->Wallet_DismountGem(1, 0)), "InlayGem ");
    // The blade has no second hole, so there is nothing to take out and the call stays silent.
    EXPECT_EQ(after(hero->Wallet_DismountGem(1, 1)), "");

    EXPECT_EQ(after(hero->Wallet_ComposeGems(kRuby, -1, -1)), "ComposeGems ");
    EXPECT_EQ(after(hero->Wallet_AKeyComposeGems(kRuby, -1, -1)), "ComposeAllGems ");
    put(Wallet_Gems, 0, kRuby, "", 1);
    // Composing needs two equal gems. One is left in the wallet; naming worn slot 1 and hole 0
    // adds the inlaid ruby, and 1 + 1 is enough. The pair -1, -1 means that no inlaid gem takes
    // part.
    EXPECT_EQ(after(hero->Wallet_ComposeGems(kRuby, -1, -1)), "宝石数量不足");
    EXPECT_EQ(after(hero->Wallet_ComposeGems(kRuby, 1, 0)), "ComposeGems ")
        << "with the inlaid one";
    EXPECT_EQ(after(hero->Wallet_ComposeGems(kRuby, 1, 1)), "");
    put(Wallet_Gems, 0, kBigRuby, "", 2);
    EXPECT_EQ(after(hero->Wallet_ComposeGems(kBigRuby, -1, -1)), "宝石已达到最大等级");

    money(Money_Ingots, 20);
    // The blade has one hole here and 20 ingots allow the next. With two holes the request fails
    // for money, and with three the InlaySlotCount of the blade is reached.
    EXPECT_EQ(after(hero->Wallet_DigHole(1)), "DigHole ");
    put(Wallet_Worn, 1, kBlade, "<g Gems=';;'/>");
    EXPECT_EQ(after(hero->Wallet_DigHole(1)), "你的货币不足");
    put(Wallet_Worn, 1, kBlade, "<g Gems=';;;'/>");
    EXPECT_EQ(after(hero->Wallet_DigHole(1)), "没有可以打孔的位置了");
}

TEST_F(ItemRequests, ForgeEquipment) {
    // The field once is the answer for a single step and five the one for up to five steps in a
    // row; steps is the length of the plan, also when it is refused.
    struct Case {
        int forged, level, money, stones;
        ForgeRefusal once, five;
        unsigned steps;
        const char* told;
    };
    // The plan is cut by the hero's level: from 0 at level 3 it has 3 steps. It also stops before
    // steps whose stones are missing: from 8 without stones only two steps remain, for 200 money,
    // while 10 stones allow all four up to 12. Money does not shorten it: with 100 money the five
    // steps are refused as a whole, though a single one is allowed.
    const Case cases[] = {
        {0, 10, 500, 0, Forge_Allowed, Forge_Allowed, 5, ""},
        {0, 3, 500, 0, Forge_Allowed, Forge_Allowed, 3, ""},
        {0, 10, 100, 0, Forge_Allowed, Forge_NoMoney, 5, ""},
        {8, 12, 200, 0, Forge_Allowed, Forge_Allowed, 2, ""},
        {8, 12, 900, 10, Forge_Allowed, Forge_Allowed, 4, ""},
        {10, 12, 900, 4, Forge_NoStones, Forge_NoStones, 2, "你的强化石不足，强化石可通过炸矿获取"},
        {10, 10, 900, 9, Forge_UnitLevel, Forge_UnitLevel, 0, "强化等级不能超过角色等级"},
        {12, 20, 900, 9, Forge_LastStep, Forge_LastStep, 0, "强化等级已达到最大"},
    };
    for (const Case& now : cases) {
        SCOPED_TRACE(std::to_string(now.forged) + " at level " + std::to_string(now.level));
        put(Wallet_Worn, 1, kBlade, "<g Forge='" + std::to_string(now.forged) + "'/>");
        hero->set_Level(now.level);
        money(Money_Paper, now.money);
        home->stones = now.stones;
        // A new plan for each case, so that 0 steps in a refused case cannot be hidden by the
        // count of the case before.
        ForgePlan plan;
        EXPECT_EQ(hero->Wallet_TestForgeGoods(1), now.once);
        EXPECT_EQ(hero->Wallet_TestForge5TimesGoods(1, plan), now.five);
        EXPECT_EQ(plan.steps, now.steps);
        EXPECT_EQ(after(true), now.told);
        answer(2);
    }
    EXPECT_EQ(hero->Wallet_TestForgeGoods(2), Forge_NoGoods);
    put(Wallet_Worn, 7, kBell);
    // The bell is no goods for this kind of forging; Wallet_ForgeMagicEquip raises it.
    EXPECT_EQ(hero->Wallet_TestForgeGoods(7), Forge_NoSuchSlot);
    // This blade names no successor in GuidForge, and the step from 10 needs one. Level 20 keeps
    // the level check from answering first.
    put(Wallet_Worn, 1, kNextBlade, "<g Forge='10'/>");
    hero->set_Level(20);
    EXPECT_EQ(hero->Wallet_TestForgeGoods(1), Forge_NoNextItem);
    // The notice does not stop the call: the request follows it in the same string.
    EXPECT_EQ(after(hero->Wallet_ForgeGoods_Client(1, 0)), "无下个强化等级的数据UseGoods ")
        << "the dialog checks this earlier";
}

TEST_F(ItemRequests, RaiseMagicEquipment) {
    // Puts a fresh bell of the given forge level on before each call, so the order of the checks
    // below does not matter for the worn piece.
    const auto raise = [&](int level, bool rank, bool ingots) {
        put(Wallet_Worn, 7, kBell, "<g Forge='" + std::to_string(level) + "'/>");
        return after(hero->Wallet_ForgeMagicEquip(7, rank, ingots));
    };
    EXPECT_EQ(raise(1, false, false), "没有找到升星辅鬼器");
    // The second bell serves as material only if it is not better than the worn one: its level 2
    // is refused for a worn 1 and accepted for a worn 2.
    put(Wallet_MagicEquipment, 4, kBell, "<g Forge='2'/>");
    EXPECT_EQ(raise(1, false, false), "没有找到升星辅鬼器") << "that one is better";
    EXPECT_EQ(raise(2, false, false), "ForgeMagicEquipment ");
    EXPECT_EQ(raise(5, false, false), "星等已达到最大");
    EXPECT_EQ(raise(2, false, true), "你的VIP等级不足");
    // The hero has no VIP level yet, so row 0 applies. Before this line the VIP notice came
    // although the ingots were missing too, which shows that the right is checked before the
    // money.
    theAtt.VipCapabilities[0].MagicStarByGold = theAtt.VipCapabilities[0].MagicRankByGold = true;
    EXPECT_EQ(raise(2, false, true), "你的元宝不足");
    money(Money_Ingots, 30);
    EXPECT_EQ(raise(2, false, true), "ForgeMagicEquipment ");
    EXPECT_EQ(raise(3, true, true), "") << "only for crystals";

    // Two stars are one too few for a rank. With three the check moves on to the crystals, of
    // which 50 are enough.
    EXPECT_EQ(raise(2, true, false), "需要至少3星才能升阶至下个等级");
    EXPECT_EQ(raise(3, true, false), "你的鬼灵晶不足，精英本会掉，商城也有");
    money(Money_GhostCrystals, 50);
    EXPECT_EQ(raise(3, true, false), "ForgeMagicEquipment ");
    EXPECT_EQ(raise(10, true, false), "阶等已达到最大");
    // The next bell requires level 10. At level 9 the hero could no longer wear the result, so the
    // rank is refused even though stars and crystals suffice.
    hero->set_Level(9);
    EXPECT_EQ(raise(3, true, false), "装备需求等级将超过角色等级");
}

TEST_F(ItemRequests, OpenSoulSlots) {
    for (auto& table : theAtt.GhostSoulCombines) table.assign(1, {});
    // Opening the first level in group 1 takes three pieces of the material. Each table has just
    // this one row, so there is no price for any later level.
    theAtt.GhostSoulCombines[1][0].values[1] = 3;
    EXPECT_FALSE(hero->GhostSoulSlotLevelUp(1)) << "the material is unknown";
    const auto souls = std::make_shared<Materials>("GhostSoul");
    souls->material = guid(kTea);
    hero->AddSubject(souls);
    put(Wallet_Backpack, 0, kTea, "", 2);
    // Two pieces are also too few, but the level is checked first; at level 30 the same two pieces
    // bring the notice about the number.
    hero->set_Level(29);
    EXPECT_THAT(after(hero->GhostSoulSlotLevelUp(1)), testing::HasSubstr("30级才戴得上魂魄"));
    hero->set_Level(30);
    EXPECT_EQ(after(hero->GhostSoulSlotLevelUp(1)), "数量不足，商城、鬼市和竞技商店都有卖");
    put(Wallet_Backpack, 0, kTea, "", 3);
    EXPECT_EQ(after(hero->GhostSoulSlotLevelUp(1)), "RaiseSoulSlots ");
    // The reply raises slot 1 to level 2. The table has no row for that level, so the next attempt
    // ends silently.
    receive(PacketId::SynchBuddySoulSlotLv, NetPacket_4Int({0, 1, 2, 0}));
    EXPECT_EQ(hero->GetSpecSoulSlotLv(1), 2u);
    EXPECT_EQ(after(hero->GhostSoulSlotLevelUp(1)), "");
}

TEST_F(ItemRequests, GhostSoulsHaveACommonBonus) {
    theAtt.GhostSoulForges.assign(10, {});
    theAtt.GhostSoulForges[7].values.fill(100);
    for (auto& table : theAtt.GhostSoulCombines) {
        // The 99 is the sum of soul levels a tier needs, which these souls cannot reach; the tier
        // lowered to 10 below is the only one that can apply.
        table.assign(10, {});
        for (auto& row : table) row.values = {0, 0, 0, BattleData_Strenth, 99, 0, 0, 0, 500, 0};
    }
    // From the second tier on: ten levels that raise strength
    theAtt.GhostSoulCombines[0][1].values[4] = 10;
    const auto strength = [this] { return hero->EquipBD.Get(BattleData_Strenth); };

    const auto soul = [](int level) {
        return "<g GhostSoulAttType='7' GhostSoulLv='" + std::to_string(level) + "'/>";
    };
    put(Wallet_Worn, 11, kSoul, soul(3));
    put(Wallet_Worn, 12, kSoul, soul(3));
    // Each soul gives 100 whatever its level, so three give 300. Slot 14 belongs to another group:
    // its level 9 does not help the first group, which stands at 3 + 3 = 6 and misses the 10.
    put(Wallet_Worn, 14, kSoul, soul(9));
    EXPECT_EQ(strength(), (BattleData::Pair{300, 0}));
    // The third soul of the group brings it to 3 + 3 + 4 = 10, so the bonus of 500 appears as the
    // second value, next to 4 * 100.
    put(Wallet_Worn, 13, kSoul, soul(4));
    EXPECT_EQ(strength(), (BattleData::Pair{400, 500}));
    EXPECT_EQ(hero->GetSpecGhostSoulSlot_Fit1Value(0), 10u);
    EXPECT_FALSE(hero->CheckSpecGhostSoulSlot_FitAdd(1, 1)) << "another group";

    ItemKey(kSoul)->AddBuddy = hero->get_Attribute()->Guid;
    // The record was changed behind the wallet's back, so the sums must be built anew: 2 * 400 =
    // 800.
    hero->FlushEquipAtt();
    EXPECT_EQ(strength().value, 800) << "souls that belong to their wearer count twice";
}

TEST_F(ItemRequests, TakeGiftsOnce) {
    const _GUID tea = guid(kTea);
    theAtt.LoginAwards.assign(7, {});
    // Only the first row has a gift, and a million teas cannot fit into the backpack. The notice
    // about room therefore proves that the value 2 leads to that row.
    theAtt.LoginAwards[0].Items = {{tea, 1'000'000}};
    const auto today = [&](int value) {
        hero->ModifySingleValue(SingleValue_DailyLogin, value, ValueChanged_Silent);
        return after((hero->TakeLoginAward(), true));
    };
    EXPECT_EQ(today(6), "LoginAward ");
    EXPECT_EQ(today(0), "LoginAward ") << "the last row";
    EXPECT_EQ(today(2), "背包空间不足");
    EXPECT_EQ(today(1), "今天的奖励已领取过了");

    // At level 10 the first gift can be taken, the second is reached but has no item, and the
    // third is one level too high. Bit 0 of the single value marks row 0 as taken.
    theAtt.LevelGifts = {{5, tea}, {10, _GUID()}, {11, tea}};
    hero->ModifySingleValue(SingleValue_LevelGifts, 0, ValueChanged_Silent);
    EXPECT_EQ(after(hero->AwardLevelGift(0)), "LevelGift ");
    EXPECT_EQ(after(hero->AwardLevelGift(1)), "未找到礼包数据");
    EXPECT_EQ(after(hero->AwardLevelGift(2)), "");
    hero->ModifySingleValue(SingleValue_LevelGifts, 1, ValueChanged_Silent);
    EXPECT_EQ(after(hero->AwardLevelGift(0)), "你已经领过这个等级的奖励了");

    theAtt.VipCapabilities.assign(34, {});
    for (auto& vip : theAtt.VipCapabilities) vip.Gifts.fill(tea);
    EXPECT_EQ(after(hero->AwardVipGift(1)), "需要达到VIP1级才可领取该礼包");
    hero->ModifySingleValue(SingleValue_VipLevel, 33, ValueChanged_Silent);
    // The value 3 has bits 0 and 1 set. A shift by 33 that wrapped round at 32 would land on bit 1
    // and wrongly report gift 33 as taken.
    hero->ModifySingleValue(SingleValue_VipGifts, 3, ValueChanged_Silent);
    EXPECT_EQ(after(hero->AwardVipGift(1)), "你已经领过该VIP礼包了");
    EXPECT_EQ(after(hero->AwardVipGift(33)), "VipGift ") << "the value has no such bit";

    // There are 70 rows, yet 63 is the last index that works: the limit is not the length of the
    // table.
    theAtt.TotalLoginGifts.assign(70, {0, tea, {}});
    EXPECT_EQ(after(hero->AwardTotalLoginGift(63)), "TotalLoginGift ");
    EXPECT_EQ(after(hero->AwardTotalLoginGift(64)), "");

    theAtt.NewbieReturnCharge.assign(3, {100, 150, 1});
    EXPECT_EQ(after(hero->NewbieActivity_ReturnCharge(1)), "需要先完成前一档的反馈");
    money(Money_Ingots, 100);
    EXPECT_EQ(after(hero->NewbieActivity_ReturnCharge(0)), "ReturnCharge ");
    EXPECT_EQ(after(hero->SubmitRedeemCode("")), "");
    EXPECT_EQ(after(hero->SubmitRedeemCode("x")), "RedeemCode ");
}

TEST_F(ItemRequests, CheckPurchases) {
    money(Money_Paper, 10);
    ItemSaleAttribute line;
    line.Item = guid(kTea);
    // The line has no count yet, and buying nothing is refused.
    EXPECT_FALSE(hero->PopulaceFunction_TestBuyGoods(line));
    line.NItem = 1;
    line.Money = 10;
    EXPECT_TRUE(hero->PopulaceFunction_TestBuyGoods(line));
    line.Money = 11;
    EXPECT_EQ(after(hero->PopulaceFunction_TestBuyGoods(line)), "你的货币不足");
    // The price still stands at 11 with 10 in the purse, but a line with a Swap item is paid in
    // goods: one opal is enough. The brackets in the notice are empty because the opal's record
    // has no name.
    line.Swap = guid(kOpal);
    line.NSwap = 1;
    EXPECT_EQ(after(hero->PopulaceFunction_TestBuyGoods(line)), "你的「」不足");
    put(Wallet_Gems, 0, kOpal);
    EXPECT_TRUE(hero->PopulaceFunction_TestBuyGoods(line));
    hero->get_Wallet(Wallet_Backpack)->ResizeSlot(0);
    EXPECT_EQ(after(hero->PopulaceFunction_TestBuyGoods(line)), "你的背包已满");

    // Offers a ruby whose price stands in its own data. Without a price nothing happens; otherwise
    // the level for gems is checked before the money.
    const auto offer = [&](const char* xml) {
        const auto goods = QVGoods::make(GoodsNetDefine{kRuby, 0, 1, xml});
        return after(hero->PopulaceFunction_TestBuyTreasureGoods(goods));
    };
    EXPECT_EQ(offer("<g/>"), "");
    EXPECT_EQ(offer("<g Money='10' MoneyT='0'/>"), "宝石31级才镶得上，到时再买");
    hero->set_Level(31);
    EXPECT_EQ(offer("<g Money='11' MoneyT='0'/>"), "你的货币不足");
    // The price of 1 is affordable, so only the InBuy mark can cause this refusal.
    EXPECT_EQ(offer("<g Money='1' InBuy='true'/>"), "不可重复购买");

    // An amount takes the highest row it reaches, so 499 still counts as 100. Below the first row
    // that row applies all the same: 50 * 10 / 100 = 5.
    theAtt.ChargeReturns = {{100, 10, 2, "", ""}, {500, 60, 20, "", ""}};
    EXPECT_EQ(_ChargeReturnGold(50).Returned, 5);
    EXPECT_EQ(_ChargeReturnGold(50).Value2, 100);
    EXPECT_EQ(_ChargeReturnGold(499).Amount, 100u);
    EXPECT_EQ(_ChargeReturnGold(UINT32_MAX).Amount, 500u);
}

} // namespace
