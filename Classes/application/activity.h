#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

/** An order as the channel's payment service receives it. */
struct PaymentOrder {
    const char* hero;
    const char* account; // the account's key on the platform
    int yuan;
    // Texts from the server, passed on unchanged; the second may be null.
    const char* first;
    const char* second;
    const char* third;
};

/** The interface to the Android activity that hosts the game. One implementation calls Java,
 *  another replaces it on the desktop. Functions that the activity lacks return false and do
 *  nothing. Methods have the activity's own names. Engine thread only. */
class Activity {
public:
    static Activity& shared();
    static void install(Activity* activity); // not owned; null for none
    virtual ~Activity() = default;

    // The activity answers these later through the application.
    virtual void ShowLoginDialog(int, int, int) {}
    /** The player has read why the server refuses his login or his new account. */
    virtual void LoginRefused() {}
    /** The account that has logged in has no hero yet. For others, see ReportRoleData. */
    virtual void AccountIsEmpty() {}
    /** The server will create a hero of this name, if it accepts him. */
    virtual void CreatesHero(const char* hero) {}
    // For somebody who has logged in
    /** The hero of the quick account now belongs to this one. */
    virtual void AccountBound(const char* account) {}
    virtual void PasswordChanged() {}
    /** The player has read why the server refuses one of the last two. */
    virtual void AccountChangeRefused() {}

    // A login service offers these in its login dialog.
    virtual void AskForNewAccount() { ShowLoginDialog(0, 0, 2); }
    virtual void AskForQuickStart() { ShowLoginDialog(0, 0, 2); }
    /** Whether it asks for an account and its new password before anybody has logged in. */
    virtual bool AskForNewPassword() { return false; }
    virtual void ShowChangePasswordDialog(int, int, int, const char* account) {}
    virtual void ShowUserCenter() {}
    virtual void PaymentAuth(const PaymentOrder&) {}
    /** For goods that the server has authorised; the first text may also be null. */
    virtual void PaymentAuthEx(const PaymentOrder&, const char* product) {}
    virtual bool IABEnable() { return false; }
    virtual void StartPurchase() {}

    /** `ends` is 1 when the game ends, 0 when the player returns to the login. */
    virtual void LogoutGame(int ends) {}
    virtual void PauseGame() {}
    virtual void ReportRoleData(int, int, const char* hero, const char* level) {}
    virtual void UpdateToken(const char*, const char*) {}
    virtual void NotifyRunMe(const char* url, const char* device, const char* channel) {}
    virtual void UpdateAppInMarket(const char* address) {}
    /** The token is a secret: the background service uses it to ask for the hero's awards. */
    virtual void SetAwardNotifyToken(const char* hero, const char* token) {}
};

/** Opens the platform's user centre. The frame rate is only low until the next regular check,
 *  because not every platform tells when the user centre was closed. */
void ShowUserCenter();
/** Starts a purchase in the app store, or tells the player that none is possible. */
void _IAP_startPurchase();

} // namespace Hollowmere
