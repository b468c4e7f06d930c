/*
 * Keeps goods in numbered slots: counts them, sums their battle data, adds and takes pieces, and
 * stores them as XML. A slot holds just an item id, a stack and a text of properties; other
 * attributes are looked up in theAtt by id whenever they are needed. An id that is not found there
 * gives zero pieces and empty statistics.
 */
#include "server/wallet.h"

#include "Classes/att/goods_statistics.h"
#include "server/records.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

// The slot number travels with the goods, so that empty slots can be left out and the others still
// return to their places.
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

int32_t Goods::pieces() const {
    const ItemAttribute* kind = item();
    return !kind ? 0 : kind->StackEnable ? stack : 1;
}

// The stored text comes first; a default is filled in only where the text sets nothing. The result
// is a copy, so changes need setDetails().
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
        if (goods.itemId == item.ID) count += goods.pieces();
    return count;
}

BattleData Wallet::statistics() const {
    BattleData sum{};
    for (const Goods& goods : slots) sum += goods.statistics();
    return sum;
}

bool Wallet::add(const ItemAttribute& item, int32_t count) {
    const int32_t most = item.StackEnable ? std::max(item.MaxStackDurable, 1) : 1;
    for (Goods& goods : slots) {
        if (!item.StackEnable || goods.itemId != item.ID) continue;
        // With a limit of 99, a stack of 90 and 20 to add, 9 go here and 11 to an empty slot. The
        // count must not be negative, as std::clamp needs ordered bounds.
        const int32_t pieces = std::clamp(most - goods.stack, 0, count);
        goods.stack += pieces;
        count -= pieces;
    }
    for (Goods& goods : slots) {
        if (count <= 0) break;
        if (goods) continue;
        const int32_t pieces = std::min(count, most);
        goods = Goods(item, pieces);
        count -= pieces;
    }
    return count <= 0;
}

// Takes from the front: 5 pieces from stacks of 3 and 4 empty the first slot and leave 2 in the
// second.
bool Wallet::take(const ItemAttribute& item, int32_t count) {
    for (Goods& goods : slots) {
        if (count <= 0) break;
        if (goods.itemId != item.ID) continue;
        const int32_t pieces = item.StackEnable ? std::min(count, goods.stack) : 1;
        goods.stack -= pieces;
        count -= pieces;
        if (!item.StackEnable || goods.stack <= 0) goods = {};
    }
    return count <= 0;
}

void Wallet::SerializeXml(XmlNode& node, int load) {
    auto size = uint32_t(slots.size());
    keep(node, load, "size", size);
    std::vector<SavedGoods> saved;
    for (uint32_t slot = 0; slot < slots.size(); ++slot)
        if (slots[slot]) saved.push_back({slots[slot], slot});
    keepEach(node, load, "goods", saved);
    if (!load) return;
    // The size comes from the file, so it is capped before memory is taken for it; goods with a
    // slot beyond it are dropped.
    slots.assign(std::min(size, 1000u), {});
    for (const SavedGoods& goods : saved)
        if (goods.slot < slots.size()) slots[goods.slot] = goods;
}

} // namespace peers
