/*
 * Passes the server's account and payment messages on to Activity, GameLogin and GamePayment. An
 * order arrives with an amount and three texts: GamePayment is told the first text, then Activity
 * gets all three together with the hero's name and the account key.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/payments/auth_purchase_interface.h"
#include "Classes/application/activity.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/store_records.h"
#include "framework/translation.h"

namespace Hollowmere {

/** The account's identifier and the platform's token, which is a secret. */
void ProcessPacket_UpdateAuthToken(TcpClient*, NetPacket_StringString& packet) {
    Activity::shared().UpdateToken(packet.first, packet.second);
    GameLogin::shared()->set_AccountId(packet.first);
}

/** The server has begun an order for the goods that the player has chosen. */
void ProcessPacket_UpdatePaymentOrderId(TcpClient*, NetPacket_PaymentOrderId& packet) {
    // The input dialog closes even if the check below then drops the order.
    if (CMainGameLayer* display = mainScreen()) display->closeChargeInputDialog();
    const auto hero = leadHero();
    if (packet.amount <= 0 || !hero) return;
    GamePayment::shared()->onOrderBegun(packet.texts[0]);
    // The amount counts hundredths, so 600 is passed on as 6 yuan.
    Activity::shared().PaymentAuth({.hero = hero->get_Name(),
                                    .account = GameLogin::shared()->get_PlatformAccountKey(),
                                    .yuan = packet.amount / 100,
                                    .first = packet.texts[0],
                                    .second = packet.texts[1],
                                    .third = packet.texts[2]});
}

void ProcessPacket_AppleInAppPurchase(TcpClient*, NetPacket_IntStringString& packet) {
    TipInfoLayer::closeTip();
    // The tip is closed in either case; an empty second text just means that no message follows.
    if (!packet.second.IsEmpty()) tell(packet.second, TR("购 买"));
}

void ProcessPacket_AuthGoodsInfo(TcpClient*, NetPacket_AuthGoodsInfo& packet) {
    GamePayment* payment = GamePayment::shared();
    // The first list wins: while an AuthPurchase is set, later packets are ignored.
    if (payment->get_AuthPurchase()) return;
    // The goods are handed over with std::move, so nothing may read packet.goods after this.
    const auto goods =
        pane::Own<PurchaseInterface>::adopt(new AuthPurchaseInterface(std::move(packet.goods)));
    payment->set_AuthPurchase(goods.get());
}

} // namespace Hollowmere
