// Wearing, using and throwing away goods, and buying more slots.

#include "Classes/application/messages.h"
#include "Classes/application/screen_marks.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/equipable_unit.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

bool QVEquipableUnit::canPay(MoneyClassify kind, int64_t price) const {
    const auto master = get_Master();
    // A price of 0 passes even without a master. Otherwise the price is tested as a negative
    // change of the master's currency.
    return price == 0 || (master && master->TestChgCurrency(kind, -price, false));
}

bool QVEquipableUnit::sendUse(unsigned slot, WalletClassify wallet, uint8_t operation,
                              uint8_t argument) {
    NetPacket_WalletUseGoods request(RankId, wallet, operation, slot);
    request.argument = argument;
    return Request::UseGoods(request);
}

QVEquipableUnit::Unfit QVEquipableUnit::findUnfit(const ItemAttribute& item) const {
    const auto master = get_Master();
    // The kind of item decides whose level and profession count: the master's for items meant for
    // the hero, otherwise those of this unit. Without a master or a battle record nobody can be
    // judged. The level is compared first, so it is the reason given when both are wrong.
    const QVEquipableUnit* unit = IsForTheHero(item.Classify) ? master.get() : this;
    const BattleAttribute* record = unit ? unit->get_BattleAttribute() : nullptr;
    if (!record) return Unfit::Nobody;
    if (uint32_t(record->Level) < item.RequireLevel) return Unfit::Level;
    return AllowsProfession(item.RequireProf, record->Profession) ? Unfit::None : Unfit::Profession;
}

bool QVEquipableUnit::Wallet_TestEquipGoods(const std::shared_ptr<QVGoods>& goods) const {
    if (!goods) return refuse(TR("当前角色不能装备这件物品"));
    const ItemAttribute& item = *goods->Attribute;
    switch (findUnfit(item)) {
    case Unfit::Nobody:
        return false;
    case Unfit::Level:
        return refuse(TR("等级不符合装备要求"));
    case Unfit::Profession:
        return refuse(TR("职业不符合装备要求"));
    case Unfit::None:
        break;
    }
    // Only slots from the first ordinary one to the last ghost soul can be equipped; refuse is
    // reached just for the others and supplies the negative result.
    return (item.Slot >= EquipSlot_FirstOrdinary && item.Slot <= EquipSlot_LastGhostSoul) ||
           refuse(TR("当前角色不能装备这件物品"));
}

bool QVEquipableUnit::Wallet_TestDismountGoods(unsigned wornSlot) const {
    const auto goods = get_Goods(Wallet_Worn, wornSlot);
    if (!goods) return false;
    const auto bag = get_Wallet(BagOfEquipment(goods->Attribute->Slot));
    // The bag depends on the slot for which the equipment is made. Only 0 means that the whole
    // stack fits, so both -1 and a positive result forbid taking it off.
    return bag && bag->TestMergeItem(goods) == 0;
}

bool QVEquipableUnit::Wallet_TestUseGoods(const std::shared_ptr<QVGoods>& goods) const {
    if (!goods) return false;
    const ItemAttribute& item = *goods->Attribute;
    switch (findUnfit(item)) {
    case Unfit::Nobody:
        return false;
    case Unfit::Level:
        return refuse(TR("角色等级低于使用要求"));
    case Unfit::Profession:
        return refuse(TR("角色职业不符合使用要求"));
    case Unfit::None:
        break;
    }
    if (item.DecCountAfterUse && goods->get_Stack() < 1) return false;
    // Goods without an effector have nothing more to test; otherwise any result but 0 allows the
    // use.
    return !item.Effector || item.Effector->TestDoEffector(this, goods) != 0;
}

bool QVEquipableUnit::Wallet_UseGoods(unsigned slot, WalletClassify wallet) {
    const auto goods = get_Goods(wallet, slot);
    // Some effects change the hero at once, so the request must be possible before they run.
    if (!Wallet_TestUseGoods(goods) || !Purchase::MayBegin()) return false;
    const REF<ItemEffector> effector = goods->Attribute->Effector;
    // A result of 0 ends the use here without a request. Any other result, and goods without an
    // effector, go on to sendUse.
    if (effector && effector->DoEffector(this, goods, ValueChanged_Shown) == 0) return true;
    sendUse(slot, wallet, NetPacket_WalletUseGoods::kUse);
    WhenAllIsAnswered(EndOpenedBox);
    return true;
}

bool QVEquipableUnit::Wallet_TestAbandonGoods(unsigned slot, WalletClassify wallet) const {
    const auto goods = get_Goods(wallet, slot);
    return goods && !goods->Attribute->DisableAbandon;
}

bool QVEquipableUnit::Wallet_TestBackpackAdd(unsigned slots, bool pay) const {
    const auto backpack = get_Wallet(Wallet_Backpack);
    if (!get_Master() || !backpack) return false;
    if (!backpack->TestAddBackpack(slots)) return refuse(TR("非法开启背包数"));
    // With pay false, the price is left out and only the limit of the backpack counts. The limit
    // is tested first, so an impossible number of slots is refused for that reason and not for
    // lack of money.
    return !pay || canPay(Money_Ingots, BackpackPrice(slots)) || refuse(TR("你的元宝不足"));
}

void QVEquipableUnit::PressBackPackAdd(unsigned slots) {
    const auto master = get_Master();
    if (!master) return;
    const auto price = unsigned(BackpackPrice(slots));
    // This only asks. The agreement runs SendBackPackAdd on the master, which tests the limit and
    // the money at that time, because both may have changed while the question was open.
    askToPay(
        master, PYX::FormatTranslated("要花费%d元宝解锁%d个包裹吗?", int(price), int(slots)), price,
        {"wallet/backpackadd"}, [hero = master.get(), slots] { hero->SendBackPackAdd(slots); },
        {.yes = TR("确 定"), .title = TR("扩充背包"), .picture = "ui/image/icon/item/bag3.png"});
}

void QVEquipableUnit::SendBackPackAdd(unsigned slots) {
    // Sends the request but adds no slots; that is the part of Wallet_BackpackAdd.
    if (Wallet_TestBackpackAdd(slots, true)) Request::BuyBackpackSlots(int(slots));
}

bool QVEquipableUnit::Wallet_BackpackAdd(unsigned slots) {
    const auto backpack = get_Wallet(Wallet_Backpack);
    // Tests the limit again, which also turns away 0 slots, but shows no message and asks for no
    // money. AddSlot then announces the new size to the listeners of the wallet.
    if (!backpack || !backpack->TestAddBackpack(slots)) return false;
    backpack->AddSlot(slots);
    return true;
}

} // namespace Hollowmere
