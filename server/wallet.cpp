#include "server/wallet.h"

#include "Classes/att/goods_statistics.h"
#include "server/records.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

struct SavedGoods : Goods {
    uint32_t slot = 0;
    void SerializeXml(XmlNode& node, int load) {
        keep(node, load, "slot", slot);
        keep(node, load, "item", itemId);
        keep(node, load, "stack", stack);
        keep(node, load, "xml", xml);
    }
};

} // namespace

const ItemAttribute* Goods::item() const {
    return theAtt.Find<ItemAttribute>(itemId);
}

GoodsDetails Goods::details() const {
    GoodsDetails details;
    details.FromString(XString(xml));
    const ItemAttribute* kind = item();
    if (!kind) return details;
    if (!details.Gems && kind->InlaySlotCount) details.Gems.emplace(1);
    if (!details.Forge && kind->Slot > EquipSlot_LastOrdinary) details.Forge = kind->ForgeLev;
    return details;
}

void Goods::setDetails(const GoodsDetails& details) {
    xml = details.ToString().c_str();
}

BattleData Goods::statistics() const {
    const ItemAttribute* kind = item();
    if (!kind) return {};
    const GoodsDetails made = details();
    BattleData sum = kind->BD;
    sum += ForgeStatistics(*kind, made.Forge);
    sum += GemStatistics(made.FindGems());
    sum += GhostSoulStatistics(*kind, made.GhostSoulAttType, made.GhostSoulLv);
    return sum;
}

GoodsNetDefine Goods::describe(size_t slot) const {
    return {itemId, uint32_t(slot), uint32_t(stack), XString(xml)};
}

int32_t Wallet::count(const ItemAttribute& item) const {
    int32_t count = 0;
    for (const Goods& goods : slots)
        if (goods.itemId == item.ID) count += item.StackEnable ? goods.stack : 1;
    return count;
}

BattleData Wallet::statistics() const {
    BattleData sum{};
    for (const Goods& goods : slots) sum += goods.statistics();
    return sum;
}

int32_t Wallet::room(const ItemAttribute& item) const {
    const int32_t most = item.StackEnable ? std::max(item.MaxStackDurable, 1) : 1;
    int64_t room = 0;
    for (const Goods& goods : slots) {
        if (!goods)
            room += most;
        else if (item.StackEnable && goods.itemId == item.ID)
            room += std::max(most - goods.stack, 0);
    }
    return int32_t(std::min<int64_t>(room, INT32_MAX));
}

void Wallet::SerializeXml(XmlNode& node, int load) {
    auto size = uint32_t(slots.size());
    keep(node, load, "size", size);
    std::vector<SavedGoods> saved;
    for (uint32_t slot = 0; slot < slots.size(); ++slot)
        if (slots[slot]) saved.push_back({slots[slot], slot});
    keepEach(node, load, "goods", saved);
    if (!load) return;
    slots.assign(std::min(size, 1000u), {});
    for (const SavedGoods& goods : saved)
        if (goods.slot < slots.size()) slots[goods.slot] = goods;
}

} // namespace peers
