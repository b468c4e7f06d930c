#include "Classes/UI/Dialog/shops/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

void DialogCatalogue::openShopKitbagDialog(PurchaseInterface* goods) {
    freeSidePanels(Kitbag_Store);
    with(getShopLayer(), [&](auto& shop) { showShop(shop, goods); });
}

void DialogCatalogue::openAthleticsShopKitbagDialog() {
    freeSidePanels(Kitbag_ArenaShop);
    with(getAthleticsShopLayer(),
         [&](auto& shop) { showShop(shop, AthleticsShopExchange::create()); });
}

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
    with(getTreasureShopLayer(), [&](auto& shop) {
        show(shop, Fullscreen, kNoCorner, Unguided);
        showBackpack(shop, Wallet_Backpack);
        display().openNewbieGuidLayer(&shop, true, 0, 0);
    });
}

void DialogCatalogue::notifyTreasureShop() {
    with(getTreasureShopLayer(true), [](auto& shop) { shop.updateSecs(); });
}

} // namespace Hollowmere
