/*
 * Opens the shops together with the backpack beside them. An opener frees the side panels for its
 * kind of bag, then gets its layer and stops if there is none. Ordinary shops and the arena meet
 * in showShop, which takes the goods as a PurchaseInterface; the treasure shop has no such object
 * and shows its layer directly.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/athletics_shop_layer.h"
#include "Classes/UI/Dialog/shops/buy_from_store.h"
#include "Classes/UI/Dialog/shops/goods_exchange.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/UI/Dialog/shops/treasure_shop_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

void DialogCatalogue::openShopKitbagDialog(PurchaseInterface* goods) {
    freeSidePanels(Kitbag_Store);
    if (auto* shop = getShopLayer()) showShop(*shop, goods);
}

void DialogCatalogue::openAthleticsShopKitbagDialog() {
    freeSidePanels(Kitbag_ArenaShop);
    if (auto* shop = getAthleticsShopLayer()) showShop(*shop, AthleticsShopExchange::create());
}

// The goods are set before the layer is shown, so that it does not appear with those of the
// previous shop. They may be null, as when the arena sells nothing; the ordinary backpack then
// stands beside the shop.
void DialogCatalogue::showShop(CShopLayer& shop, PurchaseInterface* goods) {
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
