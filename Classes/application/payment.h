#pragma once

#include "Classes/UI/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/object.h"
#include "framework/xstring.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

/** Handles results of payment services, and offers purchases when the player lacks something. */
class GamePayment {
public:
    static GamePayment* shared();

    /** Reports a payment to the game server, and again after each login until the server has
     *  credited it. Until then the profile stores it, so that no crash loses it. */
    void PaymentSucceeded(const char* order, int hundredths);
    /** Called when the server has credited a payment. */
    void onCredited();
    /** Adds to the reason of a refusal what a player needs to know whose payment has just been
     *  reported, so that he doesn't pay again. Returns false if he has read it before: the server
     *  may refuse the same payment at each login. */
    bool explainRefusal(XString& reason);
    /** Requests an order from the game server, for platforms whose service begins none. One at a
     *  time: a second order would have to be paid, too, so it returns false. `product` is empty
     *  when the player has chosen the amount. */
    bool beginOrder(int hundredths, const char* product = "");
    /** Called when the game server has created the order. Only that server can credit it later. */
    void onOrderBegun(const XString& order);
    void tellKeptPayments();
    void ReportSdkUpdate(int code, const char* message);
    void IAB_ListInventory(const char* json);
    void IAB_BuyInventory(bool succeeded, const char* message, const char* title);
    void onRechargeCallback(pane::Object* sender);
    /** The goods that the server allows. Null removes them, because another server has others. */
    void set_AuthPurchase(PurchaseInterface* goods);
    PurchaseInterface* get_AuthPurchase() const { return authPurchase_.get(); }

    // These are in shortages.cpp.
    /** The text is shown as it is: translate and format it first. */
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
