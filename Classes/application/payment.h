#pragma once

#include "Classes/UI/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/object.h"
#include "framework/xstring.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

/** What the payment services tell, and the offers made when the player is short of something. */
class GamePayment {
public:
    static GamePayment* shared();

    /** Tells the game server, and again after each login until it has certainly heard of it. The
     *  profile remembers it for that long, whatever happens to the program. */
    void PaymentSucceeded(const char* order, int hundredths);
    /** Asks the game server for an order, where the platform's service begins none. One at a time:
     *  a second one would have to be paid, too. The product is empty for an amount of the player's
     *  own choice. */
    void beginOrder(int hundredths, const char* product = "");
    /** The game server has begun it: it alone can credit it, however late it is paid. */
    void onOrderBegun(const XString& order);
    void tellKeptPayments();
    void ReportSdkUpdate(int code, const char* message);
    void IAB_ListInventory(const char* json);
    void IAB_BuyInventory(bool succeeded, const char* message, const char* title);
    void onRechargeCallback(pane::Object* sender);
    /** What the game server allows; null takes it away, for another server has others. */
    void set_AuthPurchase(PurchaseInterface* goods);
    PurchaseInterface* get_AuthPurchase() const { return authPurchase_.get(); }

    /** The text is ready to be shown: translate and format it first. */
    void notifyChargeGold(const char* text);
    void notifyGetCopper(const char* text);
    void onChargeGoldCallback();
    void onGetCopperCallback();
    void notifyBuyStamina(bool isShort);
    void onBuyStaminaCallback();

protected:
    GamePayment();
    ~GamePayment();

private:
    pane::Own<InAppPurchaseInterface> inAppPurchase_;
    pane::Own<PurchaseInterface> authPurchase_;
};

} // namespace Hollowmere
