/*
 * Forwards the game's requests to static methods of the Java activity. Nearly all go through tell,
 * which expects no result, so the game isn't told when a call fails. The C++ types of the
 * arguments choose the Java signature: three ints and a text become (IIILjava/lang/String;)V.
 * Changing a type or the order here therefore needs the same change in Java.
 */
#pragma once

#include "Classes/application/activity.h"
#include "jni/java.h"

/** The game's activity in Java. A method is not called if one of its string arguments is null. */
class JavaActivity : public Hollowmere::Activity {
public:
    void ShowLoginDialog(int a, int b, int c) override { tell("ShowLoginDialog", a, b, c); }
    void ShowChangePasswordDialog(int a, int b, int c, const char* account) override {
        if (account) tell("ShowChangePasswordDialog", a, b, c, account);
    }
    void ShowUserCenter() override { tell("ShowUserCenter"); }
    void PaymentAuth(const Hollowmere::PaymentOrder& order) override {
        if (order.hero && order.account && order.first && order.third)
            tell("PaymentAuth", order.hero, order.account, order.yuan, order.first, order.second,
                 order.third);
    }
    /* Here product follows the amount, and first, second and third each move back one place
       compared with PaymentAuth. */
    void PaymentAuthEx(const Hollowmere::PaymentOrder& order, const char* product) override {
        if (order.hero && order.account && product && order.third)
            tell("PaymentAuthEx", order.hero, order.account, order.yuan, product, order.first,
                 order.second, order.third);
    }
    /* Asked as an int, because the Java method is looked up with the result type I; bool would
       look for Z. */
    bool IABEnable() override { return java::call<int>(java::activity, "IABEnable") != 0; }
    void StartPurchase() override { tell("StartPurchase"); }

    void LogoutGame(int ends) override { tell("LogoutGame", ends); }
    void PauseGame() override { tell("PauseGame"); }
    void ReportRoleData(int a, int b, const char* hero, const char* level) override {
        tell("ReportRoleData", a, b, hero, level);
    }
    void UpdateToken(const char* a, const char* b) override {
        if (a && b) tell("UpdateToken", a, b);
    }
    void NotifyRunMe(const char* url, const char* device, const char* channel) override {
        if (url && device && channel) tell("NotifyRunMe", url, device, channel);
    }
    void UpdateAppInMarket(const char* address) override {
        /* An empty address is dropped like a null one. */
        if (address && *address) tell("UpdateAppInMarket", address);
    }
    void SetAwardNotifyToken(const char* hero, const char* token) override {
        if (hero && token) tell("SetAwardNotifyToken", hero, token);
    }

private:
    template <class... Arguments>
    void tell(const char* method, Arguments... arguments) {
        java::call(java::activity, method, arguments...);
    }
};
