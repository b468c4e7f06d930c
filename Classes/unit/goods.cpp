/*
 * Creates goods from item records, server messages or lists of counts, and works out the
 * statistics that forging, gems and souls add to them. The other make functions go through the one
 * that takes an ItemKey, so new pieces start from the same constructor. For goods from the server,
 * set_Xml then reads the individual properties and passes levels to the setters, which keep each
 * level and its statistics in step. Writing a level field directly would leave the old statistics
 * in place.
 */
#include "Classes/unit/goods.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/netpkt/goods_details.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/ghost_souls_rules.h"
#include "framework/data_file.h"
#include "framework/log.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kGhostSoulItems = 10; // value of Classify

} // namespace

ItemKey::ItemKey(uint32_t id) : record_(theAtt.Find<ItemAttribute>(id)) {}
ItemKey::ItemKey(const _GUID& guid) : record_(theAtt.Find<ItemAttribute>(guid)) {}

// A new piece has full durability, or a stack of one, and one free hole if its item can take gems.
// Magic equipment can begin at a level given by its record, which has to go through the setter to
// fill ForgeBD.
QVGoods::QVGoods(const REF<ItemAttribute>& item)
    : Attribute(item), StackDurable(item->StackEnable ? 1 : item->MaxStackDurable),
      Gems(item->InlaySlotCount ? 1 : 0) {
    if (item->Slot > EquipSlot_LastOrdinary && item->ForgeLev) set_ForgeLev(item->ForgeLev);
}

std::shared_ptr<QVGoods> QVGoods::make() {
    auto goods = make(ItemAttribute::Placeholder());
    goods->StackDurable = 0;
    return goods;
}

std::shared_ptr<QVGoods> QVGoods::make(const ItemKey& item) {
    if (!item) return {};
    return std::shared_ptr<QVGoods>(new QVGoods(REF<ItemAttribute>::share(item.get())));
}

// PacketWallet stays Wallet_None here; the message's slot alone doesn't tell the wallet.
std::shared_ptr<QVGoods> QVGoods::make(const GoodsNetDefine& define) {
    auto goods = make(define.itemId);
    if (!goods) {
        PYX::Log("There is no item %u", define.itemId);
        return {};
    }
    goods->PacketSlot = define.slot;
    goods->set_Stack(define.stack);
    goods->set_Xml(define.xml);
    return goods;
}

std::vector<std::shared_ptr<QVGoods>> QVGoods::make(const ItemCounts& items) {
    std::vector<std::shared_ptr<QVGoods>> all;
    for (const auto& [guid, count] : items) {
        const ItemKey item(guid);
        if (!item) continue;
        // For 250 pieces and stacks of 99 this makes 99, 99 and 52. Goods that don't stack count
        // as one each and keep their durability. A count of zero or less makes nothing.
        for (int left = count; left > 0;) {
            const auto& goods = all.emplace_back(make(item));
            if (item->StackEnable) goods->StackDurable = std::min(left, goods->get_MaxStack());
            left -= goods->get_Stack();
        }
    }
    return all;
}

bool QVGoods::isEquipAvailable(const std::shared_ptr<QVGoods>& goods) {
    return goods && ItemAttribute::isEquipment(goods->Attribute.get());
}

bool QVGoods::isUseAvailable(const std::shared_ptr<QVGoods>& goods) {
    return goods && ItemAttribute::isUsableItem(goods->Attribute.get());
}

bool QVGoods::isSellAvailable(const std::shared_ptr<QVGoods>& goods) {
    return goods && !goods->Attribute->DisableSale;
}

int QVGoods::get_MaxStack(const ItemAttribute& item) {
    // The minimum of 1 also keeps the loop in make above finite, as an empty stack would never
    // reduce `left`.
    return item.StackEnable ? std::max(item.MaxStackDurable, 1) : 1;
}

GoodsState QVGoods::get_State() const {
    BattleData made = ForgeBD;
    made += InlayGemBD;
    return {Attribute.get(), StackDurable, ForgeLev,   GhostSoulAttType,
            GhostSoulLv,     made,         GhostSoulBD};
}

void QVGoods::set_ForgeLev(uint32_t level) {
    ForgeLev = level;
    ForgeBD = ForgeStatistics(*Attribute, level);
}

void QVGoods::set_GhostSoulLv(uint32_t level) {
    GhostSoulLv = level;
    // Depends on GhostSoulAttType, which must be set before the level.
    GhostSoulBD = GhostSoulStatistics(*Attribute, GhostSoulAttType, level);
}

void QVGoods::add_GhostExp(uint32_t experience) {
    const SoulGrowth grown = FeedSoul(*Attribute, {GhostSoulLv, GhostExp}, experience);
    GhostExp = grown.experience;
    // The statistics depend on the level, not on the experience, so they are renewed only when it
    // changes.
    if (grown.level != GhostSoulLv) set_GhostSoulLv(grown.level);
}

BattleData::Pair QVGoods::getValue() const {
    const int kind = Attribute->getValidValueIndex();
    BattleData::Pair value = Attribute->BD.Get(kind);
    value.value += ForgeBD.Get(kind).value;
    value.bonus += ForgeBD.Get(kind).bonus;
    return value;
}

void QVGoods::set_Xml(const XString& text) {
    xml_ = text;
    GoodsDetails details;
    // If the text can't be read, it is kept but the properties stay as they were.
    if (!details.FromString(text)) return;
    Money = details.Money;
    MoneyO = details.MoneyO;
    MoneyT = details.MoneyT;
    InBuy = details.InBuy;
    // Zero leaves the level that the constructor may have set.
    if (details.Forge) set_ForgeLev(details.Forge);
    if (details.Gems) {
        Gems = details.FindGems();
        // Gems beyond the item's limit are dropped before the statistics are summed, so they add
        // nothing.
        Gems.resize(std::min(Gems.size(), size_t(Attribute->InlaySlotCount)));
        InlayGemBD = GemStatistics(Gems);
    }
    if (Attribute->Classify != kGhostSoulItems) return;
    GhostSoulAttType = details.GhostSoulAttType;
    GhostExp = details.GhostExp;
    set_GhostSoulLv(std::max(details.GhostSoulLv, 1u));
}

} // namespace Hollowmere
