/*
 * Keeps goods in numbered slots and reports what happens to them. Placing, swapping and deleting
 * go through put, which stamps the goods with their place and tells the owner; the caller then
 * announces the change to the listeners, for one slot or with -1 for all. RemoveSlot and arrange
 * move the pointers themselves and therefore renumber the goods afterwards. The flag sorted_
 * spares a repeated sort and has to be cleared by whatever changes the slots or stacks.
 */
#include "Classes/unit/wallet.h"

#include "Classes/att/item_rules.h"
#include "Classes/unit/equipable_unit.h"

#include <algorithm>

namespace Hollowmere {

void QVWallet::announce(WalletEvent event, int value, ValueChangedEvent how) {
    WalletChanged(this, event, value, how);
}

void QVWallet::tellOwner(int slot) {
    if (owner_) owner_->OnWalletChanged(owner_->RankId, kind_, slot);
}

/** Does everything that a change of a slot requires, except the announcement. */
void QVWallet::put(size_t slot, const std::shared_ptr<QVGoods>& goods) {
    // The goods carry their own address, which has to match the slot. Goods that are pushed out
    // keep their old one.
    if (goods) {
        goods->PacketWallet = kind_;
        goods->PacketSlot = uint32_t(slot);
    }
    slots_[slot] = goods;
    sorted_ = false;
    tellOwner(int(slot));
}

int QVWallet::get_NumItemSlot() const {
    return int(slots_.size() - std::count(slots_.begin(), slots_.end(), nullptr));
}

std::shared_ptr<QVGoods> QVWallet::operator[](size_t slot) const {
    return slot < slots_.size() ? slots_[slot] : nullptr;
}

int QVWallet::FindFirstSlot(const ItemKey& item) const {
    unsigned cursor = 0;
    return FindNextSlot(cursor, item) ? int(cursor) - 1 : -1;
}

// Goods match when they share the same attribute record. After the last match the cursor is moved
// to the end, so a further call finds nothing either; an unknown item ends the search at once.
std::shared_ptr<QVGoods> QVWallet::FindNextSlot(unsigned& cursor, const ItemKey& item) const {
    while (item && cursor < slots_.size()) {
        const auto& goods = slots_[cursor++];
        if (goods && goods->Attribute.get() == item.get()) return goods;
    }
    cursor = unsigned(slots_.size());
    return {};
}

int QVWallet::NumOfItem(const ItemKey& item) const {
    int64_t count = 0;
    for (unsigned cursor = 0; const auto goods = FindNextSlot(cursor, item);)
        count += goods->get_Stack();
    return int(std::min<int64_t>(count, INT32_MAX));
}

int QVWallet::SlotsOf(const ItemKey& item, int count) const {
    int freed = 0;
    for (unsigned cursor = 0; const auto goods = FindNextSlot(cursor, item);) {
        // A slot counts only if its whole stack is used up. Removing 16 pieces from stacks of 5,
        // 10 and 20 leaves 11, then 1, then -19, so two slots become free.
        count -= goods->get_Stack();
        if (count < 0) break;
        ++freed;
    }
    return freed;
}

int QVWallet::TestMergeItem(const ItemKey& item, int count) const {
    if (!item) return -1;
    if (count <= 0) return 0;
    int taken = 0;
    for (unsigned cursor = 0; const auto goods = FindNextSlot(cursor, item);) {
        const int room = std::max(goods->get_MaxStack() - goods->get_Stack(), 0);
        taken += std::min(room, count - taken);
        if (taken == count) return 0;
    }
    // A positive result is one more than the number of pieces that fit, so 1 means none. With
    // stacks of 90 and 95, a maximum of 99 and 20 pieces to add, 9 + 4 = 13 fit and the result is
    // 14.
    return get_FreeSlots() > 0 ? 0 : 1 + taken;
}

int QVWallet::TestMergeItem(const std::shared_ptr<QVGoods>& goods) const {
    return goods ? TestMergeItem(goods->Attribute, goods->get_Stack()) : -1;
}

int QVWallet::TestAddItem(const ItemCounts& items) const {
    int64_t needed = 0;
    for (const auto& [guid, count] : items) {
        const ItemKey item(guid);
        if (!item || item->Wallet != kind_ || count <= 0) continue;
        const int64_t most = QVGoods::get_MaxStack(*item.get());
        int64_t left = count;
        for (unsigned cursor = 0; const auto goods = FindNextSlot(cursor, item);)
            left -= std::max<int64_t>(most - goods->get_Stack(), 0);
        // Rounded up for each item, since two items cannot share a slot. 50 pieces with a maximum
        // of 20 and one stack of 15 leave 45, which need (45 + 19) / 20 = 3 slots; with one free
        // slot, 2 are missing.
        needed += (std::max<int64_t>(left, 0) + most - 1) / most;
    }
    return int(std::clamp<int64_t>(needed - get_FreeSlots(), 0, INT32_MAX));
}

void QVWallet::SetDefaultBackpack(int slots) {
    defaultBackpack_ = slots < 1 ? kUsualBackpack : slots;
}

int QVWallet::get_NumBackpackAdd() const {
    return std::max(get_SlotCount() - defaultBackpack_, 0);
}

bool QVWallet::TestAddBackpack(unsigned slots) const {
    return slots != 0 && int64_t(slots) + get_SlotCount() <= get_MostBackpack();
}

void QVWallet::AddSlot(unsigned slots) {
    // Capped here, because ResizeSlot refuses a larger number altogether.
    if (slots != 0) ResizeSlot(unsigned(std::min<size_t>(slots_.size() + slots, kMostSlots)));
}

bool QVWallet::ResizeSlot(unsigned slots) {
    if (slots > kMostSlots) return false;
    if (slots < slots_.size()) {
        // Sorting may free the slots that are about to go. If goods still lie behind the new end,
        // the size stays, but the new order has already been applied and announced.
        SortAndMerge();
        if (std::any_of(slots_.begin() + slots, slots_.end(), [](auto& goods) { return !!goods; }))
            return false;
    }
    slots_.resize(slots);
    announce(Wallet_SlotCountChanged, int(slots));
    return true;
}

bool QVWallet::PlaceItem(size_t slot, const std::shared_ptr<QVGoods>& goods) {
    if (!goods || slot >= slots_.size() || slots_[slot]) return false;
    SwapItem(slot, goods, WalletSynch_Single);
    return true;
}

std::shared_ptr<QVGoods> QVWallet::SwapItem(size_t slot, const std::shared_ptr<QVGoods>& goods,
                                            WalletSynchClassify synch) {
    if (slot >= slots_.size()) return goods;
    const auto before = slots_[slot];
    put(slot, goods);
    // A bulk change is silent only towards the listeners; put has told the owner already.
    if (synch != WalletSynch_Bulk) announce(Wallet_SlotChanged, int(slot));
    return before;
}

bool QVWallet::SetItemStackDurable(size_t slot, uint32_t value) {
    QVGoods* goods = find(slot);
    if (!goods) return false;
    goods->set_Stack(value);
    sorted_ = false;
    announce(Wallet_SlotChanged, int(slot));
    return true;
}

void QVWallet::DelSlot(size_t slot) {
    if (find(slot)) SwapItem(slot, nullptr, WalletSynch_Single);
}

void QVWallet::DelAllItem() {
    for (size_t slot = 0; slot < slots_.size(); ++slot)
        if (slots_[slot]) put(slot, nullptr);
    UpdateAllItems();
}

std::shared_ptr<QVGoods> QVWallet::RemoveSlot(size_t slot) {
    if (kind_ == Wallet_Worn || slot >= slots_.size()) return {};
    const auto removed = slots_[slot];
    slots_.erase(slots_.begin() + ptrdiff_t(slot));
    // An empty slot at the end makes up for the erased one, so the number of slots stays the same.
    slots_.emplace_back();
    sorted_ = false;
    renumber();
    UpdateAllItems();
    return removed;
}

SlotStates QVWallet::get_States() const {
    SlotStates states;
    for (const auto& goods : slots_) states.push_back(goods ? goods->get_State() : GoodsState());
    return states;
}

void QVWallet::SortAndMerge() {
    if (kind_ == Wallet_Worn) return; // each slot has a fixed purpose
    if (!sorted_) {
        arrange(SortedBag(get_States()));
        sorted_ = true;
    }
    UpdateAllItems();
}

void QVWallet::ReOrder(const SlotOrder& order) {
    arrange(order);
    tellOwner(-1);
    UpdateAllItems();
}

void QVWallet::arrange(const SlotOrder& order) {
    std::vector<std::shared_ptr<QVGoods>> ordered(slots_.size());
    for (size_t slot = 0; slot < std::min(order.size(), ordered.size()); ++slot) {
        const auto [from, stack] = order[slot];
        // An entry whose old slot is invalid, empty or already taken leaves the new slot empty, so
        // a slot listed twice cannot duplicate its goods. The order {2, 5}, {0, 3} moves slot 2 to
        // slot 0 with 5 pieces and slot 0 to slot 1 with 3.
        if (!find(from)) continue;
        ordered[slot] = std::exchange(slots_[from], nullptr);
        ordered[slot]->set_Stack(stack);
    }
    slots_ = std::move(ordered);
    // The order may come from outside and need not be sorted. SortAndMerge sets the flag again
    // after its own call.
    sorted_ = false;
    renumber();
}

void QVWallet::renumber() {
    for (size_t slot = 0; slot < slots_.size(); ++slot)
        if (slots_[slot]) slots_[slot]->PacketSlot = uint32_t(slot);
}

void QVWallet::UpdateAllItems() {
    announce(Wallet_SlotChanged, -1);
}

void QVWallet::InfoItemStackChg(size_t slot, uint8_t pieces, ValueChangedEvent event) {
    // Slot 3 with 5 pieces is sent as 773. The pieces are below 256, so both parts can be
    // recovered.
    if (slot < slots_.size()) announce(Wallet_StackChanged, int(slot) * 256 + pieces, event);
}

void QVWallet::Clear() {
    slots_.clear();
    owner_ = nullptr;
    sorted_ = true;
    // Listeners hear this while the wallet is already empty and without an owner; they are removed
    // last, or the event would reach nobody.
    announce(Wallet_Cleared, 0);
    WalletChanged.clear();
}

} // namespace Hollowmere
