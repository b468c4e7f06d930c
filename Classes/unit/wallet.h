#pragma once

#include "Classes/att/item_rules.h"
#include "Classes/unit/goods.h"
#include "framework/delegate.h"

#include <utility>
#include <vector>

namespace Hollowmere {

enum WalletEvent : int32_t {
    Wallet_SlotCountChanged = 0, // value: the new number of slots
    Wallet_SlotChanged = 1,      // value: the slot, or -1 for all
    Wallet_Cleared = 2,          // its unit has ended
    Wallet_StackChanged = 3,     // value: slot * 256 + pieces; only tells the player
};

enum WalletSynchClassify : int32_t {
    WalletSynch_Bulk = 0, // one of several changes, which the caller announces together
    WalletSynch_Single = 1,
};

/** A list of slots, each empty or with one QVGoods.
 *
 *  The server decides about its contents and sends the changes. The wallet passes every change to
 *  its unit, which updates its statistics, and then to the listeners. Invalid slots are refused
 *  silently. */
class QVWallet {
public:
    static constexpr int kUsualBackpack = 60;
    /** Limits the number of slots that the server sends. */
    static constexpr int kMostSlots = 4096;

    PYX::MultDelegate<void(QVWallet*, WalletEvent, int value, ValueChangedEvent)> WalletChanged;

    QVWallet(QVEquipableUnit* owner, WalletClassify kind) : kind_(kind), owner_(owner) {}
    QVWallet(const QVWallet&) = delete;

    WalletClassify get_Classify() const { return kind_; }
    QVEquipableUnit* get_Owner() const { return owner_; }
    int get_SlotCount() const { return int(slots_.size()); }
    /** The number of occupied slots. */
    int get_NumItemSlot() const;
    int get_FreeSlots() const { return get_SlotCount() - get_NumItemSlot(); }
    SlotStates get_States() const;
    /** Empty for an empty or invalid slot. */
    std::shared_ptr<QVGoods> operator[](size_t slot) const;

    /** Returns -1 when there is none. */
    int FindFirstSlot(const ItemKey& item) const;
    /** Iterates over all goods of an item with a cursor that starts at 0 and then points behind the
     *  result. */
    std::shared_ptr<QVGoods> FindNextSlot(unsigned& cursor, const ItemKey& item) const;
    int NumOfItem(const ItemKey& item) const;
    /** 0 when that many pieces fit; -1 for an unknown item. One free slot takes any number. */
    int TestMergeItem(const ItemKey& item, int count) const;
    int TestMergeItem(const std::shared_ptr<QVGoods>& goods) const;
    /** The number of slots that become free when that many pieces are removed. */
    int SlotsOf(const ItemKey& item, int count) const;
    /** The number of missing slots for those items that belong into this wallet, after its stacks
     *  are full. */
    int TestAddItem(const ItemCounts& items) const;

    // The backpack starts with this number of slots; the player can buy more.
    void SetDefaultBackpack(int slots);
    int get_NumBackpackAdd() const;
    /** Including all slots that can be bought. */
    int get_MostBackpack() const { return defaultBackpack_ + int(kMostBoughtSlots); }
    bool TestAddBackpack(unsigned slots) const;
    void AddSlot(unsigned slots);
    /** Sorts before the wallet gets smaller; false when the goods need more room. */
    bool ResizeSlot(unsigned slots);

    /** Returns false when the slot is occupied. */
    bool PlaceItem(size_t slot, const std::shared_ptr<QVGoods>& goods);
    /** Returns the former goods of the slot, or `goods` when the slot is invalid. */
    std::shared_ptr<QVGoods> SwapItem(size_t slot, const std::shared_ptr<QVGoods>& goods,
                                      WalletSynchClassify synch);
    bool SetItemStackDurable(size_t slot, uint32_t value);
    void DelSlot(size_t slot);
    void DelAllItem();
    /** The following slots move up. */
    std::shared_ptr<QVGoods> RemoveSlot(size_t slot);
    void SortAndMerge();
    /** For each new slot, the old slot and the stack. Slots that are not listed are dropped. */
    using SlotOrder = std::vector<std::pair<uint32_t, uint32_t>>;
    void ReOrder(const SlotOrder& order);

    void UpdateAllItems();
    void InfoItemStackChg(size_t slot, uint8_t pieces, ValueChangedEvent event);
    /** Called when the owner ends: removes all goods and listeners. */
    void Clear();

private:
    QVGoods* find(size_t slot) const { return slot < slots_.size() ? slots_[slot].get() : nullptr; }
    void announce(WalletEvent event, int value, ValueChangedEvent how = ValueChangedEvent(0));
    void tellOwner(int slot);
    void put(size_t slot, const std::shared_ptr<QVGoods>& goods);
    void arrange(const SlotOrder& order);
    void renumber();

    const WalletClassify kind_;
    QVEquipableUnit* owner_;
    std::vector<std::shared_ptr<QVGoods>> slots_;
    int defaultBackpack_ = kUsualBackpack;
    bool sorted_ = true; // sorted, and not changed since
};

} // namespace Hollowmere
