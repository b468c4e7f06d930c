#pragma once

#include "Classes/application/activity.h"

#include <memory>
#include <string>

namespace host {

/** Replaces the Android activity on a desktop: it asks for accounts and payments in dialogs of the
 *  game's own window. There is no channel service; accounts are those of the game server. */
class DesktopActivity : public Hollowmere::Activity {
public:
    void ShowLoginDialog(int, int, int) override;
    void LoginRefused() override;
    void AccountIsEmpty() override { rememberPlayer(""); }
    void AccountBound(const char* account) override;
    pyx_singlebyte::XString KnownAccount() override;
    void AskForNewAccount() override;
    void AskForQuickStart() override;
    void ShowChangePasswordDialog(int, int, int, const char* account) override;
    void ShowUserCenter() override;
    void ReportRoleData(int, int, const char* hero, const char*) override { rememberPlayer(hero); }
    void UpdateToken(const char* account, const char*) override;
    void UpdateAppInMarket(const char* address) override;
    bool IABEnable() override { return true; }
    void StartPurchase() override;
    void PaymentAuth(const Hollowmere::PaymentOrder& order) override;
    void PaymentAuthEx(const Hollowmere::PaymentOrder& order, const char* product) override;

private:
    void rememberPlayer(const char* hero);

    std::weak_ptr<int> paying_; // the amount in the open question, in hundredths
    std::string ordered_;       // the product of the last order
};

} // namespace host
