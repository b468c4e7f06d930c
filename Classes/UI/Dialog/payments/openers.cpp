#include "Classes/UI/Dialog/payments/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::openVIPDialog() {
    if (GameWorld::shared()->get_HidesVip()) {
        GamePayment::shared()->onRechargeCallback(nullptr);
        return;
    }
    with(getNewVipLayer(), [&](auto& vip) { show(vip, Fullscreen, kNoCorner, Unguided); });
}

void DialogCatalogue::openNewChargeDialog(PurchaseInterface* goods) {
    with(getNewChargeLayer(), [&](auto& charge) {
        if (!goods || !goods->getCount()) {
            refuse(TR("未从应用商店取得商品信息"));
            return;
        }
        charge.setShopAtt(goods);
        show(charge, Fullscreen, kNoCorner, Unguided);
    });
}

void DialogCatalogue::refreshNewChargeDialog() {
    with(getNewChargeLayer(true), [](auto& charge) {
        if (charge.visible()) charge.refreshDoubleState();
    });
}

void DialogCatalogue::closeChargeInputDialog() {
    with(getChargeInputLayer(true), [this](auto& input) { display().popTopmostUI(&input); });
}

} // namespace Hollowmere
