/*
 * Manages what a fighter wears and carries, and passes changes on to its values, its figure and
 * its master. A change of worn goods arrives at OnWalletChanged, which recalculates EquipBD and
 * may change the sprite; new soul levels take the same route. Wallets may be shared between units,
 * and the owner of a wallet decides who empties it. The functions at the end count items and test
 * for room over several wallets.
 */
#include "Classes/unit/equipable_unit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_statistics.h"
#include "Classes/map/action_shape.h"
#include "Classes/rules/purchase_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

void QVEquipableUnit::OnFinalDestroy() {
    QVBattleUnit::OnFinalDestroy();
    // Released before the wallets are emptied, so that nothing set off by Clear reaches the master
    // through this unit.
    master_.reset();
    leaveWallets();
}

void QVEquipableUnit::leaveWallets() {
    for (auto& wallet : wallets_) {
        // A buddy also holds wallets of its hero; emptying those would take the hero's goods, so
        // they are only let go.
        if (wallet && wallet->get_Owner() == this) wallet->Clear();
        wallet.reset();
    }
}

std::shared_ptr<QVWallet> QVEquipableUnit::get_Wallet(WalletClassify kind) const {
    // A kind outside the array gives null, and so does a negative one, which becomes a huge
    // size_t.
    return size_t(kind) < wallets_.size() ? wallets_[kind] : nullptr;
}

void QVEquipableUnit::set_Wallet(WalletClassify kind, const std::shared_ptr<QVWallet>& wallet) {
    // No range check here, unlike get_Wallet: the kind must be a valid index.
    wallets_[kind] = wallet;
}

std::shared_ptr<QVGoods> QVEquipableUnit::get_Goods(WalletClassify kind, size_t slot) const {
    const auto wallet = get_Wallet(kind);
    return wallet ? (*wallet)[slot] : nullptr;
}

std::vector<std::shared_ptr<QVGoods>> QVEquipableUnit::get_AllGoods(WalletClassify kind) const {
    std::vector<std::shared_ptr<QVGoods>> all;
    const auto wallet = get_Wallet(kind);
    for (int slot = 0; wallet && slot < wallet->get_SlotCount(); ++slot)
        if (auto goods = (*wallet)[size_t(slot)]) all.push_back(std::move(goods));
    return all;
}

uint32_t QVEquipableUnit::get_ExteriorEquipID() const {
    const auto goods = get_Goods(Wallet_Worn, kExteriorSlot);
    return goods ? goods->Attribute->ID : 0;
}

void QVEquipableUnit::OnWalletChanged(int rankId, WalletClassify kind, int slot) {
    if (kind != Wallet_Worn) return;
    // Done for every worn slot, while the figure below depends only on the clothes and the hat.
    FlushEquipAtt();
    const BattleAttribute* record = get_BattleAttribute();
    if ((slot == kExteriorSlot || slot == kHatSlot) && GetActionShape() && record)
        GetActionShape()->set_SpriteFile(DressedFigure(*this), true);
}

void QVEquipableUnit::FlushEquipAtt() {
    const BattleAttribute* record = get_BattleAttribute();
    // Calculated anew from all worn goods instead of adding a difference, so repeated calls do not
    // pile up. Without a record the values are reset.
    EquipBD = record ? WornStatistics(wornStates(), *record) : BattleData();
    if (const auto master = get_Master()) master->FormationFigtPowerChange();
}

SlotStates QVEquipableUnit::wornStates() const {
    const auto worn = get_Wallet(Wallet_Worn);
    return worn ? worn->get_States() : SlotStates();
}

// Ghost souls

uint32_t QVEquipableUnit::GetSpecSoulSlotLv(unsigned group) const {
    return group < kSoulGroups ? SoulSlotLv[group] : 0;
}

void QVEquipableUnit::SetSoulSlotLv(unsigned group, uint32_t level) {
    if (group >= kSoulGroups) return;
    // Stored even without a master; only the updates below need one.
    SoulSlotLv[group] = level;
    const auto master = get_Master();
    if (!master) return;
    // A virtual call: for a buddy it also renews the statistics. The next line reports the change
    // to the master too, unless RankId is 0.
    OnWalletChanged(RankId, Wallet_Worn, EquipSlot_GhostSoul);
    if (RankId != 0) master->OnWalletChanged(RankId, Wallet_Worn, EquipSlot_GhostSoul);
    // Listeners redraw everything, so any unit can be named. A hero without buddies fires the event
    // itself.
    if (!master->Buddy_Modify(1)) master->BuddyChanged({}, Buddy_Modified, -1);
}

const GhostSoulCombineAttribute* QVEquipableUnit::findCombination(unsigned group,
                                                                  unsigned tier) const {
    const BattleAttribute* record = get_BattleAttribute();
    return record ? FindSoulCombination(group, record->Profession, tier) : nullptr;
}

bool QVEquipableUnit::CheckSpecGhostSoulSlot_FitAdd(unsigned group, unsigned tier) const {
    const BattleAttribute* record = get_BattleAttribute();
    return record && get_Wallet(Wallet_Worn) &&
           ReachesSoulTier(wornStates(), group, record->Profession, tier);
}

uint32_t QVEquipableUnit::GetSpecGhostSoulSlot_Fit1Value(unsigned group) const {
    // Tiers count from 0, so this is the highest one. It only tells which statistic its first need
    // asks for; the sum covers the worn souls, whatever tier they reach.
    const auto* best = findCombination(group, kSoulTiers - 1);
    return best ? SumSouls(wornStates(), group, best->Needs()[0].statistic) : 0;
}

uint32_t QVEquipableUnit::GetSpecGhostSoulSlot_Fit2Value(unsigned group) const {
    // As above, with the statistic of the second need.
    const auto* best = findCombination(group, kSoulTiers - 1);
    return best ? SumSouls(wornStates(), group, best->Needs()[1].statistic) : 0;
}

// Search in all bags

int QVEquipableUnit::Wallet_NumOfItem(const ItemKey& item) const {
    // Added up in 64 bits and then capped: two wallets with 2000000000 each give 2147483647, not a
    // negative number.
    int64_t count = 0;
    for (const auto kind : {Wallet_Worn, Wallet_Backpack, Wallet_Gems, Wallet_MagicEquipment})
        if (const auto wallet = get_Wallet(kind)) count += wallet->NumOfItem(item);
    return int(std::min<int64_t>(count, INT32_MAX));
}

bool QVEquipableUnit::usesOnArrival(const ItemAttribute& item) const {
    const auto master = get_Master();
    const auto home = master ? master->get_Home() : nullptr;
    // Without a master or a home, the item is judged against a default HomeState.
    return IsUsedOnArrival(item, home ? static_cast<const HomeState&>(*home) : HomeState());
}

int QVEquipableUnit::Wallet_TestMergeItem(const ItemKey& item, int count) const {
    // Goods used on arrival need no slot, so 0 is returned before a wallet is looked up; -1 stands
    // for no item or no wallet.
    if (item && usesOnArrival(*item.get())) return 0;
    const auto wallet = item ? get_Wallet(item->Wallet) : nullptr;
    return wallet ? wallet->TestMergeItem(item, count) : -1;
}

int QVEquipableUnit::Wallet_TestMergeItem(const std::shared_ptr<QVGoods>& goods) const {
    return goods ? Wallet_TestMergeItem(goods->Attribute, goods->get_Stack()) : -1;
}

int QVEquipableUnit::Wallet_TestAddItem(ItemCounts items, const ItemKey& given, int count) const {
    // The list is passed by value, so the caller's stays whole. Keys without an item remain in it.
    std::erase_if(items, [this](const auto& one) {
        const ItemKey item(one.first);
        return item && usesOnArrival(*item.get());
    });
    int missing = 0;
    for (const auto kind : {Wallet_Backpack, Wallet_Gems, Wallet_MagicEquipment})
        if (const auto wallet = get_Wallet(kind)) {
            const int freed = given && given->Wallet == kind ? wallet->SlotsOf(given, count) : 0;
            // Limited to 0 for each bag, because slots freed in one do not help another: if the
            // backpack lacks 2 and the gems 1, giving away 3 slots of the backpack leaves 1
            // missing, not 0.
            missing += std::max(wallet->TestAddItem(items) - freed, 0);
        }
    return missing;
}

} // namespace Hollowmere
