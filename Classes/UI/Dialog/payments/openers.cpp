/*
 * Opens the VIP page and the recharge dialog, refreshes the latter while it is in view and closes
 * the charge input.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/payments/charge_input_layer.h"
#include "Classes/UI/Dialog/payments/new_charge_layer.h"
#include "Classes/UI/Dialog/payments/new_vip_layer.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::openVIPDialog() {
    // With VIP hidden, the request leads straight to the recharge; no button was pressed for it,
    // hence the null.
    if (GameWorld::shared()->get_HidesVip()) {
        GamePayment::shared()->onRechargeCallback(nullptr);
        return;
    }
    if (auto* vip = getNewVipLayer()) show(*vip, Fullscreen, kNoCorner, Unguided);
}

void DialogCatalogue::openNewChargeDialog(PurchaseInterface* goods) {
    // A null list and an empty one are refused alike, with a message, before the dialog is
    // fetched.
    if (!goods || !goods->getCount()) {
        refuse(TR("未从应用商店取得商品信息"));
        return;
    }
    if (auto* charge = getNewChargeLayer()) {
        // The goods must be set before show, as the dialog takes them up when it opens.
        charge->setShopAtt(goods);
        show(*charge, Fullscreen, kNoCorner, Unguided);
    }
}

void DialogCatalogue::refreshNewChargeDialog() {
    if (auto* charge = getNewChargeLayer(true); charge && charge->visible())
        charge->refreshDoubleState();
}

void DialogCatalogue::closeChargeInputDialog() {
    if (auto* input = getChargeInputLayer(true)) display().popTopmostUI(input);
}

} // namespace Hollowmere
