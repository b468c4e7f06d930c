#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/athletics_shop_layer.h"
#include "Classes/UI/Dialog/shops/buy_from_store.h"
#include "Classes/UI/Dialog/shops/goods_exchange.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/UI/Dialog/shops/treasure_shop_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

/** The bag beside a shop names nobody, so its goods are for the hero at first. */
static void showHero() {
    if (const auto hero = leadHero()) hero->curEquipUnitIndex = 0;
}

void DialogCatalogue::openShopKitbagDialog(PurchaseInterface* goods) {
    freeSidePanels(Kitbag_Store);
    if (auto* shop = getShopLayer()) showShop(*shop, goods);
}

void DialogCatalogue::openAthleticsShopKitbagDialog() {
    freeSidePanels(Kitbag_ArenaShop);
    if (auto* shop = getAthleticsShopLayer()) showShop(*shop, AthleticsShopExchange::create());
}

void DialogCatalogue::showShop(CShopLayer& shop, PurchaseInterface* goods) {
    showHero();
    shop.setShopAtt(goods);
    show(shop, Fullscreen, kNoCorner, Unguided);
    showBackpack(shop, goods ? goods->getWallet() : Wallet_Backpack);
}

void DialogCatalogue::openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop,
                                           unsigned value, const _GUID& npc) {
    openShopKitbagDialog(BuyFromStore::create(shop, value, npc));
}

void DialogCatalogue::openTreasureShopKitbagDialog() {
    freeSidePanels(Kitbag_TreasureShop);
    showHero();
    if (auto* shop = getTreasureShopLayer()) {
        show(*shop, Fullscreen, kNoCorner, Unguided);
        showBackpack(*shop, Wallet_Backpack);
        display().openNewbieGuidLayer(shop, true, 0, 0);
    }
}

void DialogCatalogue::notifyTreasureShop() {
    if (auto* shop = getTreasureShopLayer(true)) shop->updateSecs();
}

} // namespace Hollowmere
