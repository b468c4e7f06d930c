/*
 * Serves a shop window from a copy of a character's goods. create takes the copy, the getters read
 * it, and buyGoods checks a purchase locally before requesting it from the server.
 */
#include "Classes/UI/Dialog/shops/buy_from_store.h"

#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

BuyFromStore* BuyFromStore::create(const PopulaceFunction_Shop_Effector* shop, unsigned unitId,
                                   const _GUID& person) {
    if (!shop) return nullptr;
    auto* store = pane::pooled<BuyFromStore>();
    store->title_ = shop->Title.Translate();
    store->lines_ = shop->Goods.Items;
    store->wallet_ = shop->Wallet;
    store->function_ = shop->Index;
    store->unitId_ = unitId;
    store->person_ = person;
    return store;
}

pyx_singlebyte::XString BuyFromStore::getTitle() const {
    return title_;
}

pyx_singlebyte::XString BuyFromStore::getPortrait() const {
    // The portrait is not copied but looked up on each call, and is empty once the character can't
    // be found.
    const auto* seller = theAtt.Find<PopulaceAttribute>(person_);
    return seller ? seller->MainHeadIcon : pyx_singlebyte::XString();
}

bool BuyFromStore::getGoods(unsigned index, ItemSaleAttribute& line) const {
    // For an index past the end, line is left untouched and the result is false.
    if (index < lines_.size()) line = lines_[index];
    return index < lines_.size();
}

bool BuyFromStore::buyGoods(unsigned index) const {
    const auto hero = leadHero();
    if (!hero || index >= lines_.size() || !hero->PopulaceFunction_TestBuyGoods(lines_[index]))
        return false;
    // Packs two numbers into one: the goods index above bit 16, the function index below. Index 2
    // with function 3 gives 131072 + 3 = 131075, so the function index must stay below 65536.
    return Request::BuyGoods(int32_t(unitId_), int32_t(index << 16 | unsigned(function_)), person_);
}

} // namespace Hollowmere
