/*
 * Runs a market whose goods lie in a wallet of the hero and are renewed when a countdown ends.
 * Showing the layer or reaching the end of the countdown asks the server for the time; waits_ then
 * disables the buy buttons until updateSecs is called with the answer. Changes in the wallet
 * redraw the list through updateGoods, which reads both the goods and waits_. Buying and paid
 * renewal first ask the player to confirm the price, and send their request only afterwards.
 */
#include "Classes/UI/Dialog/shops/treasure_shop_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/shops/wallet_offers.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/treasure_shop_rules.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

const LayoutNeeds CTreasureShopLayer::kNeeds =
    NeedsOf<CTreasureShopLayer>("ui/config/ui_config_treasureshop.xml")
        .part(12502, &CTreasureShopLayer::time_)
        .part(12504, &CTreasureShopLayer::renewal_)
        .part(12505, &CTreasureShopLayer::lines_)
        .callback("UpdateCallback", &CTreasureShopLayer::btnUpdateCallback);

bool CTreasureShopLayer::initAfterCreate() {
    const auto hero = leadHero();
    // Without a hero the layer is still created, but it has no goods and follows no changes.
    if (!hero) return true;
    offers_ = hero->get_Wallet(Wallet_TreasureOffer);
    if (offers_)
        ofOffers_ = offers_->WalletChanged.subscribe({this, &CTreasureShopLayer::OnWalletChanged});
    ofValues_ =
        hero->SingleValueChanged.subscribe({this, &CTreasureShopLayer::onSingleValueChanged});
    if (time_) time_->setListener({this, &CTreasureShopLayer::onTimerEnd});
    showRenewal();
    updateGoods();
    updateSecs();
    // This comes last because updateSecs clears waits_; called after askForGoods, it would enable
    // the buttons before the answer.
    if (hero->WalletUpdateSecs == 0) askForGoods();
    return true;
}

void CTreasureShopLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) askForGoods();
}

/** The server may renew the goods now, so nothing can be bought until it has answered. */
void CTreasureShopLayer::askForGoods() {
    if (!time_) return;
    Request::TreasureTime(0);
    // Set before the list is redrawn, since the cells read it to enable their buttons.
    waits_ = true;
    updateGoods();
}

void CTreasureShopLayer::updateSecs() {
    // The flag is cleared before the redraw, so the buttons come back enabled. If nothing was
    // awaited, only the countdown is set and the list stays as it is.
    if (std::exchange(waits_, false)) updateGoods();
    const auto hero = leadHero();
    if (hero && time_)
        time_->setSecs(hero->WalletUpdateSecs, TimeCountCtl::kCountDown, TimeFormat_Clock);
}

void CTreasureShopLayer::onTimerEnd() {
    // A hidden layer does not ask; setVisible does so when it is shown again.
    if (visible()) askForGoods();
}

void CTreasureShopLayer::showRenewal() {
    const VipCapability* vip = VipOf(leadHero().get());
    if (renewal_) renewal_->setVisible(vip && vip->GetValueForDesc(VipDesc_TreasureRenewal));
}

void CTreasureShopLayer::onSingleValueChanged(SingleValueClassify kind, int, int,
                                              ValueChangedEvent) {
    // A new VIP level can unlock the paid renewal, so its part is checked again while the layer
    // exists.
    if (kind == SingleValue_VipLevel) showRenewal();
}

// The goods

void CTreasureShopLayer::updateGoods() {
    ShowOffers(lines_, offers_.get(),
               [this](ItemIconCtlForSell& cell, const std::shared_ptr<QVGoods>& goods) {
                   cell.setTreasureGoods(goods, parent());
                   cell.setSaleButtonData({this, &CTreasureShopLayer::btnBuyCallback},
                                          goods->InBuy ? TR("已购买") : TR("购买"),
                                          !goods->InBuy && !waits_);
               });
}

void CTreasureShopLayer::OnWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent) {
    if (event == Wallet_SlotChanged) updateGoods();
}

void CTreasureShopLayer::btnBuyCallback(pane::Object* button) {
    const auto hero = leadHero();
    const auto goods = OfferOf(button, offers_.get());
    if (!hero || !hero->PopulaceFunction_TestBuyTreasureGoods(goods)) return;
    // The callback holds its own shared pointer to the goods, so they stay alive while the
    // question is open, even if their slot changes meanwhile. For goods priced in anything but
    // ingots the amount passed on is 0.
    askToPay(this, PYX::FormatTranslated("购买%s需花费", goods->Attribute->Name.c_str()),
             goods->MoneyT == Money_Ingots ? unsigned(goods->Money) : 0,
             {"TreasureBuy/Value", TR("鬼市购物")},
             [goods] { SendForGoods(goods, NetPacket_WalletUseGoods::kBuyOffer); },
             {.yes = TR("购买"), .picture = goods->Attribute->IconPath});
}

void CTreasureShopLayer::btnUpdateCallback(pane::Object*) {
    askToPay(this, TR("刷新鬼市商品需花费"), kTreasureRenewalPrice,
             {"TreasureRefreshShop/Value", TR("刷新鬼市")}, {this, &CTreasureShopLayer::renew},
             {.yes = TR("刷 新"), .picture = "ui/image/icon/matter/stall.png"});
}

void CTreasureShopLayer::renew() {
    const auto hero = leadHero();
    if (!hero) return;
    // The balance is tested only after the player has agreed, so money spent while the question
    // was open is taken into account.
    if (hero->TestChgCurrency(Money_Ingots, -kTreasureRenewalPrice, false))
        Request::RenewTreasures();
    else
        refuse(TR("您的货币不足"), 2);
}

} // namespace Hollowmere
