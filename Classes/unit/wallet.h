#pragma once

#include "Classes/att/item_rules.h"
#include "Classes/unit/goods.h"
#include "framework/delegate.h"

#include <utility>
#include <vector>

namespace Hollowmere {

enum WalletEvent : int32_t {
    Wallet_SlotCountChanged = 0, // value: the new count
    Wallet_SlotChanged = 1,      // the slot, or -1 for all
    Wallet_Cleared = 2,          // its unit is gone
    Wallet_StackChanged = 3,     // slot * 256 + pieces; only an announcement for the player
};

enum WalletSynchClassify : int32_t {
    WalletSynch_Bulk = 0, // one of many: the caller announces them together
    WalletSynch_Single = 1,
};

/** A numbered row of slots, each empty or with one QVGoods.
 *
 * The server decides what lies where; its messages come here as changes. Every change is told to
 * the unit that owns the wallet, which works out its statistics, and then to the listeners. A slot
 * that does not exist is refused without a word. */
class QVWallet {
public:
    static constexpr int kUsualBackpack = 60;
    /** No wallet grows beyond this, whatever the server says. */
    static constexpr int kMostSlots = 4096;

    PYX::MultDelegate<void(QVWallet*, WalletEvent, int value, ValueChangedEvent)> WalletChanged;

    QVWallet(QVEquipableUnit* owner, WalletClassify kind) : kind_(kind), owner_(owner) {}
    QVWallet(const QVWallet&) = delete;

    WalletClassify get_Classify() const { return kind_; }
    QVEquipableUnit* get_Owner() const { return owner_; }
    int get_SlotCount() const { return int(slots_.size()); }
    /** Those that hold something. */
    int get_NumItemSlot() const;
    int get_FreeSlots() const { return get_SlotCount() - get_NumItemSlot(); }
    SlotStates get_States() const;
    /** Empty for an empty slot and one that does not exist. */
    std::shared_ptr<QVGoods> operator[](size_t slot) const;

    /** -1 when there is none. */
    int FindFirstSlot(const ItemKey& item) const;
    /** All goods of an item one after the other, with a cursor that starts at 0. It then stands
     *  behind what was found. */
    std::shared_ptr<QVGoods> FindNextSlot(unsigned& cursor, const ItemKey& item) const;
    int NumOfItem(const ItemKey& item) const;
    /** 0 when that many pieces fit; -1 for no item. One free slot takes any number. */
    int TestMergeItem(const ItemKey& item, int count) const;
    int TestMergeItem(const std::shared_ptr<QVGoods>& goods) const;
    /** How many slots are missing for those of the items that belong here. */
    int TestAddItem(const ItemCounts& items) const;

    // The backpack starts with some slots; the player may buy more.
    void SetDefaultBackpack(int slots);
    int get_NumBackpackAdd() const;
    /** With all that can be bought. */
    int get_MostBackpack() const { return defaultBackpack_ + int(kMostBoughtSlots); }
    bool TestAddBackpack(unsigned slots) const;
    void AddSlot(unsigned slots);
    /** Sorts first when it gets smaller; false when the goods need more room. */
    bool ResizeSlot(unsigned slots);

    /** False when the slot is taken. */
    bool PlaceItem(size_t slot, const std::shared_ptr<QVGoods>& goods);
    /** Answers what the slot held, or `goods` when there is no such slot. */
    std::shared_ptr<QVGoods> SwapItem(size_t slot, const std::shared_ptr<QVGoods>& goods,
                                      WalletSynchClassify synch);
    bool SetItemStackDurable(size_t slot, uint32_t value);
    void DelSlot(size_t slot);
    void DelAllItem();
    /** The later slots move up. */
    std::shared_ptr<QVGoods> RemoveSlot(size_t slot);
    void SortAndMerge();
    /** For each new slot, which old one comes here and with which stack. Others are dropped. */
    using SlotOrder = std::vector<std::pair<uint32_t, uint32_t>>;
    void ReOrder(const SlotOrder& order);

    void UpdateAllItems();
    void InfoItemStackChg(size_t slot, uint8_t pieces, ValueChangedEvent event);
    /** The owner ends: nothing is left, and nobody listens any more. */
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
    bool sorted_ = true; // and nothing has changed since
};

} // namespace Hollowmere
