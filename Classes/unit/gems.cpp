// Holes in equipment, and the gems in them.

#include "Classes/application/connections.h"
#include "Classes/application/messages.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/equipable_unit.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

// A null entry in Gems is a hole that is free, so the size of the list is the number of holes dug,
// not of gems.
bool QVEquipableUnit::Wallet_TestInlayGem(unsigned wornSlot, unsigned gemSlot) const {
    const auto gem = get_Goods(Wallet_Gems, gemSlot);
    const auto equipment = get_Goods(Wallet_Worn, wornSlot);
    if (!gem || !equipment || wornSlot > EquipSlot_LastOrdinary) return false;
    const auto& holes = equipment->Gems;
    const auto isAlike = [&](const REF<ItemAttribute>& other) {
        return other && other->GemClassify == gem->Attribute->GemClassify;
    };
    // A piece holds one gem of a class at most. With one hole filled and one free, a second gem of
    // the same class is refused, but one of another class passes.
    if (std::any_of(holes.begin(), holes.end(), isAlike))
        return refuse(TR("装备上已镶嵌了同类别的宝石"));
    // Equipment without holes has an empty list, counts 0 free ones and is refused as well.
    return std::count(holes.begin(), holes.end(), nullptr) > 0 ||
           refuse(TR("装备上已没有可镶嵌的位置"));
}

bool QVEquipableUnit::Wallet_InlayGem(unsigned wornSlot, unsigned gemSlot) {
    if (!Wallet_TestInlayGem(wornSlot, gemSlot)) return false;
    // The flag tells inlaying from removal. The last argument is the gem's slot in its bag here,
    // but the hole in Wallet_DismountGem.
    return Request::InlayGem(RankId, true, wornSlot, gemSlot);
}

// Null for missing equipment, for a free hole and for a hole out of range. A hole of -1 becomes a
// huge unsigned number and fails the range check too.
ItemAttribute* QVEquipableUnit::findInlaidGem(unsigned wornSlot, unsigned hole) const {
    const auto equipment = get_Goods(Wallet_Worn, wornSlot);
    return equipment && hole < equipment->Gems.size() ? equipment->Gems[hole].get() : nullptr;
}

bool QVEquipableUnit::Wallet_TestDismountGem(unsigned wornSlot, unsigned hole) const {
    ItemAttribute* const gem = findInlaidGem(wornSlot, hole);
    if (!gem) return false;
    const auto bag = get_Wallet(Wallet_Gems);
    // TestMergeItem returns 0 if the gem fits. A missing bag is reported like a full one.
    return (bag && bag->TestMergeItem(gem, 1) == 0) || refuse(TR("宝石背包空间不足"));
}

bool QVEquipableUnit::Wallet_DismountGem(unsigned wornSlot, unsigned hole) {
    if (!Wallet_TestDismountGem(wornSlot, hole)) return false;
    return Request::InlayGem(RankId, false, wornSlot, hole);
}

bool QVEquipableUnit::Wallet_TestDigHole(unsigned wornSlot, bool pay) const {
    const auto equipment = get_Goods(Wallet_Worn, wornSlot);
    if (!equipment || !get_Master()) return false;
    const size_t holes = equipment->Gems.size();
    // The record gives the limit. A piece with 3 places and 1 hole passes, one with 3 holes is
    // refused; an item without places has 0 of 0 and is refused too.
    if (holes >= equipment->Attribute->InlaySlotCount) return refuse(TR("没有可以打孔的位置了"));
    return !pay || canPay(Money_Ingots, DigHolePrice(holes)) || refuse(TR("你的货币不足"));
}

bool QVEquipableUnit::Wallet_DigHole(unsigned wornSlot) {
    if (!Wallet_TestDigHole(wornSlot, true)) return false;
    return Request::DigHole(RankId, int(wornSlot));
}

/** Two gems become one of the next level. A gem in a hole counts as one of them. */
bool QVEquipableUnit::testCompose(uint32_t gemId, int wornSlot, int hole, int needed) const {
    // A slot of -1 means that both gems come from the bag. Otherwise the hole must really contain
    // the gem named in the request.
    if (wornSlot >= 0) {
        const ItemAttribute* inlaid = findInlaidGem(unsigned(wornSlot), unsigned(hole));
        if (!inlaid || inlaid->ID != gemId) return false;
    }
    const ItemKey gem(gemId);
    const auto bag = get_Wallet(Wallet_Gems);
    if (!bag || bag->NumOfItem(gem) < needed) return refuse(TR("宝石数量不足"));
    const ItemKey next(gem->GuidForge);
    if (!next) return refuse(TR("宝石已达到最大等级"));
    // Only a gem composed in the bag needs room there; the result of an inlaid one takes no place
    // in it.
    return wornSlot >= 0 || bag->TestMergeItem(next, 1) == 0 || refuse(TR("宝石背包空间不足"));
}

bool QVEquipableUnit::Wallet_TestComposeGems(uint32_t gemId, int wornSlot, int hole) const {
    // The inlaid gem is one of the two, so the bag must supply just one more.
    return testCompose(gemId, wornSlot, hole, wornSlot >= 0 ? 1 : 2);
}

bool QVEquipableUnit::Wallet_TestAKeyComposeGems(uint32_t gemId, int wornSlot, int hole) const {
    return testCompose(gemId, wornSlot, hole, 2);
}

bool QVEquipableUnit::Wallet_ComposeGems(uint32_t gemId, int wornSlot, int hole) {
    return get_Master() && Wallet_TestComposeGems(gemId, wornSlot, hole) &&
           Request::ComposeGems(RankId, gemId, wornSlot, hole);
}

bool QVEquipableUnit::Wallet_AKeyComposeGems(uint32_t gemId, int wornSlot, int hole) {
    return get_Master() && Wallet_TestComposeGems(gemId, wornSlot, hole) &&
           Request::ComposeAllGems(RankId, gemId, wornSlot, hole);
}

} // namespace Hollowmere
