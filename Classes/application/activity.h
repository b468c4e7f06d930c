#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** What the channel's payment service is told. */
struct PaymentOrder {
    const char* hero;
    const char* account; // the platform's key of it
    int yuan;
    // Passed on as the server sent them; the second may be null.
    const char* first;
    const char* second;
    const char* third;
};

/** The other side: the activity that hosts the game. One filling calls it in Java, one stands in
 * for it on a desk. What it does not offer answers false and does nothing. Methods have the names
 * that they have there. The engine's thread only. */
class Activity {
public:
    static Activity& shared();
    static void install(Activity* activity); // not owned; null for none
    virtual ~Activity() = default;

    // It answers these later through the application.
    virtual void ShowLoginDialog(int, int, int) {}
    // A login service offers these in the same dialog.
    virtual void AskForNewAccount() { ShowLoginDialog(0, 0, 2); }
    virtual void AskForQuickStart() { ShowLoginDialog(0, 0, 2); }
    virtual void ShowChangePasswordDialog(int, int, int, const char* account) {}
    virtual void ShowUserCenter() {}
    virtual void PaymentAuth(const PaymentOrder&) {}
    /** For goods that the server has authorised; the first text may be null as well. */
    virtual void PaymentAuthEx(const PaymentOrder&, const char* product) {}
    virtual bool IABEnable() { return false; }
    virtual void StartPurchase() {}

    /** 1 when the game ends, 0 when the player goes back to the login. */
    virtual void LogoutGame(int ends) {}
    virtual void PauseGame() {}
    virtual void ReportRoleData(int, int, const char* hero, const char* level) {}
    virtual void UpdateToken(const char*, const char*) {}
    virtual void NotifyRunMe(const char* url, const char* device, const char* channel) {}
    virtual void UpdateAppInMarket(const char* address) {}
    /** The token is a secret: with it the background service asks for the hero's awards. */
    virtual void SetAwardNotifyToken(const char* hero, const char* token) {}
};

/** Opens the platform's user centre and lets the game draw slowly behind it. */
void ShowUserCenter();
/** Starts a purchase in the app store, or tells the player that there can be none. */
void _IAP_startPurchase();

} // namespace Hollowmere
