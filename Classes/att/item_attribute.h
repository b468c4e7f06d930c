#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"
#include "Classes/att/classify.h"
#include "Classes/att/item_effector.h"

#include <atomic>
#include <vector>

namespace Hollowmere {

/** One kind of item. All bags, shops and awards refer to these records. */
struct ItemAttribute : Attributes {
    /** Replaces a missing item: usable by every profession, kept in the backpack. */
    static REF<ItemAttribute> Placeholder();

    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    BattleData::Pair getValueByIndex(uint32_t kind) const { return BD.Get(int32_t(kind)); }
    /** The index of the first statistic that is not zero; 0 when there is none. */
    int32_t getValidValueIndex() const;
    static bool isEquipment(const ItemAttribute* item) { return item && item->Slot; }
    static bool isUsableItem(const ItemAttribute* item) { return item && item->Effector; }

    uint32_t Level = 0;
    uint32_t RequireLevel = 0;
    int32_t RequireProf = 0; // bit n: profession n may use it; 0: no profession
    EquipSlotClassify Slot = EquipSlot_None;
    int32_t Classify = 0;
    int32_t GemClassify = 0; // not 0: a gem
    int32_t Quality = 0;
    WalletClassify Wallet = Wallet_Worn;
    uint32_t GhostSoulRand = 0;
    std::vector<int32_t> GhostSoulKinds; // the indices of the bits 0 to 9 set in GhostSoulRand
    _GUID AddBuddy;
    uint32_t ValidSecs = 0;
    uint64_t ExpireSecs = 0;
    LString Desc;
    LString Treasure;
    pyx_singlebyte::XString IconPath;
    uint32_t SellPrice = 0;
    uint32_t BuyPrice = 0;
    bool StackEnable = false;
    bool DecCountAfterUse = false;
    bool DeleteOnZeroStack = false;
    bool DisableSale = false;
    bool DisableAbandon = false;
    uint8_t InlaySlotCount = 0;
    uint8_t ForgeLev = 0;
    int32_t MaxStackDurable = 0; // largest stack; for goods that do not stack: the durability
    uint32_t Unique = 0;
    _GUID GuidForge; // the next item of its forging chain
    BattleData BD;
    pyx_singlebyte::XString ActFile; // file of the figure that wears it
    REF<ItemEffector> Effector;      // null: the item can't be used
    std::vector<_GUID> RefPopulace;

private:
    // -1: not computed yet. All threads compute the same value.
    mutable std::atomic<int32_t> firstValue_{-1};
};

} // namespace Hollowmere
