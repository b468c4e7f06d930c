/*
 * Shows the current offer of paper money for ingots and carries out the exchange. setData redraws
 * the price, the gain and the remaining times from the subject, both when the layer is shown and
 * after each reported change. A press on the button asks the subject to exchange, and the result
 * comes back through homeTownChanged, which adds a coin animation and a message when the exchange
 * was lucky.
 */
#include "Classes/UI/Dialog/home/coin_exchange_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/subject/coin_exchange_subject.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds CoinExchangeLayer::kNeeds =
    NeedsOf<CoinExchangeLayer>("ui/config/ui_config_coin_exchange.xml")
        .part(13601, &CoinExchangeLayer::offer_)
        .part(13602, &CoinExchangeLayer::button_)
        .part(13603, &CoinExchangeLayer::price_)
        .part(13604, &CoinExchangeLayer::gain_)
        .callback("hideCallback", &CoinExchangeLayer::hideCallback)
        .callback("exchangeCallback", &CoinExchangeLayer::exchangeCallback);

bool CoinExchangeLayer::initAfterCreate() {
    if (const auto exchange = heroSubject<QVYearnHometown>())
        ofExchange_ =
            exchange->ExchangeChanged.subscribe({this, &CoinExchangeLayer::homeTownChanged});
    return true;
}

void CoinExchangeLayer::setVisible(bool shown) {
    CommonLayer::setVisible(shown);
    if (shown) setData();
}

void CoinExchangeLayer::setData() {
    const auto exchange = heroSubject<QVYearnHometown>();
    if (!exchange) return;
    if (button_) button_->setEnabled(exchange->IsEnableExchange());
    const XString gain = MoneyConvert(exchange->get_WholeMoney());
    SetText(price_, exchange->get_CostGold());
    SetText(gain_, gain);
    // Both counts are cast before the subtraction, so a count above the maximum gives a negative
    // number instead of wrapping round. A maximum of 5 with 6 exchanges gives -1, which the test
    // below treats as none left.
    const int left = int(exchange->get_MaxExchange()) - int(exchange->Exchanges);
    if (!offer_) return;
    if (left < 1) return offer_->setText(TR("今日已不可再领取"));
    offer_->setText(PYX::FormatTranslated("花费 %d 元宝领取 %s 纸钱\n还可领取 %d 次",
                                          exchange->get_CostGold(), gain.c_str(), left));
}

void CoinExchangeLayer::hideCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

void CoinExchangeLayer::exchangeCallback(pane::Object*) {
    const auto exchange = heroSubject<QVYearnHometown>();
    if (!exchange) return;
    // Having exactly the price is enough. With less, the player is offered a recharge and no
    // request is made.
    if (leadHero()->get_Currency(Money_Ingots) < exchange->get_CostGold())
        GamePayment::shared()->notifyChargeGold(TR("元宝数量不足，是否充值？"));
    else
        exchange->MakeExchanged();
}

void CoinExchangeLayer::homeTownChanged(QVYearnHometown*, bool lucky) {
    // Comes before the test for luck, because an ordinary exchange also changes the offer.
    setData();
    if (!lucky) return;
    RunLucky();
    inform(TR("今天手气好，纸钱翻倍！"));
}

/** Plays the animation of the coins. */
void CoinExchangeLayer::RunLucky() {
    constexpr float kLeap = 150;
    // The coins are added to the parent, not to this layer, so their position is worked out in the
    // parent's coordinates.
    if (!parent()) return;
    auto* coins = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CommonSprite>(
        "common_sprite_coin_burst", parent());
    if (!coins) return;
    const pane::Size size = contentSize();
    coins->setAnchor({0.5f, 0});
    // A layer of 600x300 at (100, 50) puts the coins at (400, 250), and the move then lifts them
    // by 150.
    coins->setPosition(position() + pane::Vec2{size.width / 2, size.height * 2 / 3});
    parent()->reorderChild(coins, z());
    coins->setOpacity(126);
    // The steps take 0.7 seconds in total. The last one removes the node, so nobody has to keep a
    // reference to it.
    coins->run(pane::Sequence::create({pane::delay(0.1f), pane::fadeTo(0.1f, 255),
                                       pane::moveBy(0.4f, {0, kLeap}), pane::fadeOut(0.1f),
                                       pane::removeSelf()}));
}

} // namespace Hollowmere
