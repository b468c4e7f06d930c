#include "server/wallet.h"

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
    for (const Goods& goods : slots)
        if (const ItemAttribute* item = goods.item()) sum += item->BD;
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
