#pragma once

#include <cstdint>

// Numbers shared by data files, packets and the program. The program never interprets kinds without
// a name here.

namespace Hollowmere {

/** In requirement masks, bit n stands for profession n. */
enum ProfessionClassify : int32_t {
    Profession_None = 0,
    Profession_EarthFiend = 1,
    Profession_SpiritShadow = 2,
    Profession_DarkGun = 3,
    Profession_GhostFlame = 4,
};

enum SexualityClassify : int32_t { Sexuality_Female = 1, Sexuality_Male = 2 };

/** The slot in which an item is worn; each range has its own rules. */
enum EquipSlotClassify : int32_t {
    EquipSlot_None = 0,
    EquipSlot_FirstOrdinary = 1,
    EquipSlot_LastOrdinary = 6,
    EquipSlot_FirstMagic = 7,
    EquipSlot_LastMagic = 10,
    EquipSlot_GhostSoul = 11,
    EquipSlot_LastGhostSoul = 19,
};

/** Their names are in server/award.cpp, server/hero.cpp, Classes/UI/GameControls/value_names.cpp,
 *  Classes/UI/Dialog/equipment/item_effectors.cpp and tools/tables/trades.cpp. */
enum MoneyClassify : int32_t {
    Money_Paper = 0,
    Money_Ingots = 1,
    Money_GhostCrystals = 2,
    Money_Count = 8,
};

enum WalletClassify : int32_t {
    Wallet_Worn = 0,
    Wallet_Backpack = 1,
    Wallet_BuyBack = 2,
    Wallet_TreasureOffer = 3,
    Wallet_Gems = 4,
    Wallet_MagicEquipment = 5,
    Wallet_GhostSouls = 6,
    Wallet_None = 7,
};

/** The bag that receives equipment when it is taken off. */
constexpr WalletClassify BagOfEquipment(EquipSlotClassify slot) {
    return slot <= EquipSlot_LastOrdinary ? Wallet_Backpack
           : slot <= EquipSlot_LastMagic  ? Wallet_MagicEquipment
                                          : Wallet_GhostSouls;
}

/** The bag of a configured item: the backpack, unless its kind has a special bag. */
constexpr WalletClassify WalletOfConfigured(int32_t wallet) {
    return wallet >= Wallet_Gems && wallet <= Wallet_GhostSouls ? WalletClassify(wallet)
                                                                : Wallet_Backpack;
}

} // namespace Hollowmere
