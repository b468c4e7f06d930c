// Forging ordinary equipment, improving magic equipment, opening slots for ghost souls.

#include "Classes/application/lead_home.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/forging_rules.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/free_places.h"
#include "Classes/subject/home_openings.h"
#include "Classes/subject/material_stores.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

/** Packs that came before the hero had a mine remain in the bag. */
static bool hasPackedStones(const QVHeroUnit& hero) {
    using AddValue = Item_AddValue_Effector;
    // The cast gives null for goods without an effector or with one of another kind, so these are
    // passed over.
    return std::ranges::any_of(hero.get_AllGoods(Wallet_Backpack), [](const auto& goods) {
        const auto* adds = dynamic_cast<const AddValue*>(goods->Attribute->Effector.get());
        return adds && adds->Classify == AddValue::kForgeStones;
    });
}

// Chooses the hint by what the packs can do for the player. Without a home or packs he gets the
// plain text; if the home already has the function, he is told to open the packs; otherwise he
// learns the hall level that it takes.
static void refuseWithoutStones(const QVHeroUnit& hero) {
    const auto home = hero.QuerySubject<QVHomeSubject>("Home");
    const XString text = TR("你的强化石不足，强化石可通过炸矿获取");
    if (!home || !hasPackedStones(hero)) {
        refuse(text);
    } else if (home->GetHomeFuncData(HomeFunc_ForgeStones)) {
        refuse(text + TR("。背包里还有几包，拆开就有"));
    } else {
        leadHome(text + PYX::FormatTranslated("。背包里还有几包，奈何厅%d级就能拆",
                                              HallLevelThatOpens(*home, Home_Workshop)));
    }
}

// Both public tests end here and differ only in `most`. The plan is filled once the next step is
// known to be possible, so it is also valid after a refusal for money or stones; after the earlier
// refusals it stays as the caller passed it.
ForgeRefusal QVEquipableUnit::testForge(unsigned wornSlot, unsigned most, ForgePlan& plan) const {
    const auto goods = get_Goods(Wallet_Worn, wornSlot);
    // Returns without a message. The hero is required here because refuseWithoutStones
    // dereferences him at the end.
    if (!goods || !get_Master()) return Forge_NoGoods;
    if (wornSlot > EquipSlot_LastOrdinary) return Forge_NoSuchSlot;
    const ItemAttribute& item = *goods->Attribute;
    const auto refusing = [](ForgeRefusal refusal, const char* why) {
        refuse(why);
        return refusal;
    };
    // Only the very next step is judged here. How many more can follow it is left to PlanForging.
    switch (TestForgeStep(item, goods->ForgeLev, get_Level())) {
    case ForgeStep::IsLast:
        return refusing(Forge_LastStep, TR("强化等级已达到最大"));
    case ForgeStep::IsAboveUnit:
        return refusing(Forge_UnitLevel, TR("强化等级不能超过角色等级"));
    case ForgeStep::HasNoNextItem:
        return refusing(Forge_NoNextItem, TR("无下个强化等级的数据"));
    case ForgeStep::Possible:
        break;
    }

    const int stones = countForgeStones();
    plan.steps =
        PlanForging(item, goods->ForgeLev, get_Level(), most, stones, plan.money, plan.stones);
    // Money comes before stones, so a player who lacks both hears only about the money.
    if (!canPay(Money_Paper, plan.money)) {
        GamePayment::shared()->notifyGetCopper(TR("纸钱数量不足，是否前往望乡台获取?"));
        return Forge_NoMoney;
    }
    // The test for zero is needed because `stones` is -1 without a home: a step that needs no
    // stones must still pass, although -1 >= 0 is false. If the plan needs 30 stones and the hero
    // has 12, the result is Forge_NoStones.
    if (plan.stones == 0 || stones >= plan.stones) return Forge_Allowed;
    refuseWithoutStones(*get_Master());
    return Forge_NoStones;
}

/** Returns -1 while the hero has no home. */
int QVEquipableUnit::countForgeStones() const {
    const auto master = get_Master();
    const auto home = master ? master->QuerySubject<ForgeStoneStore>("Home") : nullptr;
    return home ? home->GetForgeStoneAmount() : -1;
}

// Plans a single step and drops the plan, as only the verdict matters.
ForgeRefusal QVEquipableUnit::Wallet_TestForgeGoods(unsigned wornSlot) const {
    ForgePlan plan;
    return testForge(wornSlot, 1, plan);
}

ForgeRefusal QVEquipableUnit::Wallet_TestForge5TimesGoods(unsigned wornSlot,
                                                          ForgePlan& plan) const {
    return testForge(wornSlot, kForgeStepsAtOnce, plan);
}

// Runs no test itself; the reason for a refusal comes only from Wallet_TestForgeGoods.
bool QVEquipableUnit::Wallet_ForgeGoods_Client(unsigned wornSlot, uint8_t flag) {
    return get_Master() && sendUse(wornSlot, Wallet_Worn, NetPacket_WalletUseGoods::kForge, flag);
}

bool QVEquipableUnit::Wallet_ForgeGoods5Times(unsigned wornSlot) {
    return get_Master() &&
           sendUse(wornSlot, Wallet_Worn, NetPacket_WalletUseGoods::kForgeFiveTimes);
}

// Magic equipment

bool QVEquipableUnit::Wallet_TestForgeMagicEquip(unsigned wornSlot, bool rank, bool ingots,
                                                 bool pay) const {
    const auto goods = get_Goods(Wallet_Worn, wornSlot);
    // The reverse of the slot check in testForge: a worn slot belongs either to ordinary forging
    // or to magic equipment.
    if (!goods || wornSlot <= EquipSlot_LastOrdinary) return false;
    return rank ? testMagicRank(*goods, ingots, pay) : testMagicStar(*goods, ingots, pay);
}

bool QVEquipableUnit::testMagicRank(const QVGoods& goods, bool ingots, bool pay) const {
    const ItemAttribute& item = *goods.Attribute;
    // The prices are those of the level just below the one that the step leads to, not those of
    // the present level. Without such a record there is no higher rank.
    const auto* step =
        theAtt.GetMagicEquipForgeData(item.Slot, LevelAfterRankStep(goods.ForgeLev) - 1);
    if (!step) return refuse(TR("阶等已达到最大"));
    // With six stars to a rank, level 9 has 9 % 6 = 3 stars and passes, while level 8 has 2 and is
    // refused.
    if (goods.ForgeLev % kStarsOfRank < kStarsForRankStep)
        return refuse(TR("需要至少3星才能升阶至下个等级"));
    const ItemKey next(item.GuidForge);
    if (!next) return refuse(TR("无下个阶等的鬼器数据"));
    // The step turns the piece into the next item, so that item's required level counts, not the
    // present one's.
    if (uint32_t(get_Level()) < next->RequireLevel) return refuse(TR("装备需求等级将超过角色等级"));
    if (!get_Master()) return false;
    // Crystals are checked even if `pay` is false; that flag only concerns ingots.
    if (!ingots)
        return canPay(Money_GhostCrystals, step->RankCrystals) ||
               refuse(TR("你的鬼灵晶不足") + XString(TR("，精英本会掉，商城也有")));
    const VipCapability* vip = VipOf(get_Master().get());
    return payMagicStep(vip && vip->MagicRankByGold, step->RankGold, pay);
}

bool QVEquipableUnit::testMagicStar(const QVGoods& goods, bool ingots, bool pay) const {
    const auto* step = theAtt.GetMagicEquipForgeData(goods.Attribute->Slot, goods.ForgeLev);
    // The last star of a rank can't be raised by another star. With six to a rank, level 5 gives 5
    // % 6 = 5 and is refused; level 6 has 0 stars again and passes.
    if (!step || goods.ForgeLev % kStarsOfRank == kStarsOfRank - 1)
        return refuse(TR("星等已达到最大"));
    if (ingots) {
        if (!get_Master()) return false;
        const VipCapability* vip = VipOf(get_Master().get());
        return payMagicStep(vip && vip->MagicStarByGold, step->StarGold, pay);
    }
    const auto bag = get_Wallet(Wallet_MagicEquipment);
    if (!bag) return false;
    // Without ingots the step takes a second piece of the same item from the bag, at most as high
    // as the worn one: for level 4, a piece of level 4 will do, one of level 5 won't. The call
    // moves the cursor on, so the loop ends when no further piece is found.
    for (unsigned cursor = 0; const auto other = bag->FindNextSlot(cursor, goods.Attribute);)
        if (other->ForgeLev <= goods.ForgeLev) return true;
    return refuse(TR("没有找到升星辅鬼器"));
}

// The VIP right is tested first and regardless of `pay`. With `pay` false the result tells only
// whether the player may use ingots at all, not whether he has enough.
bool QVEquipableUnit::payMagicStep(bool granted, int price, bool pay) const {
    if (!granted) return refuse(TR("你的VIP等级不足"));
    return !pay || canPay(Money_Ingots, price) || refuse(TR("你的元宝不足"));
}

bool QVEquipableUnit::Wallet_ForgeMagicEquip(unsigned wornSlot, bool rank, bool ingots) {
    if (rank && ingots) return false; // the server accepts no ingots for a rank
    if (!get_Master() || !Wallet_TestForgeMagicEquip(wornSlot, rank, ingots, true)) return false;
    return Request::ForgeMagicEquipment(RankId, rank, ingots, wornSlot);
}

// Slots for ghost souls

bool QVEquipableUnit::GhostSoulSlot_TestLevelUp(unsigned group, int& needed, bool tip) const {
    const auto master = get_Master();
    const auto* row = findCombination(group, GetSpecSoulSlotLv(group));
    if (!row || !master || SoulSlotLv[group] >= kHighestSoulSlotLevel) return false;
    // From here on `needed` is valid even if the result is false. The earlier return leaves it
    // untouched, so callers should initialise it.
    needed = row->RaiseMaterial();
    const auto material = master->QuerySubject<SoulSlotMaterial>("GhostSoul");
    if (!material) return false;
    // `tip` only decides whether the player is told; the result is false either way.
    if (!CanWearSouls(*this))
        return tip && refuse(PYX::FormatTranslated("%s到%d级才戴得上魂魄", get_Name().c_str(),
                                                   OpeningLevel(Feature::GhostSouls)));
    const ItemKey item(material->get_NeedItemGUID());
    if (master->Wallet_NumOfItem(item) >= needed) return true;
    // The message needs the item's name, so an unknown material is refused silently.
    return tip && item &&
           refuse(PYX::FormatTranslated("%s数量不足", item->Name.c_str()) +
                  TR("，商城、鬼市和竞技商店都有卖"));
}

bool QVEquipableUnit::GhostSoulSlotLevelUp(unsigned group) {
    int needed = 0;
    // MayBegin comes last, so it is not asked when the test has already refused.
    if (!GhostSoulSlot_TestLevelUp(group, needed, true) || !Purchase::MayBegin()) return false;
    SendGhostSoulSlotLevelUp(group);
    return true;
}

void QVEquipableUnit::SendGhostSoulSlotLevelUp(unsigned group) {
    Request::RaiseSoulSlots(RankId, int(group));
}

} // namespace Hollowmere
