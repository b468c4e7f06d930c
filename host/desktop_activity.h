#pragma once

#include "Classes/application/activity.h"
#include "host/login_service.h"

#include <memory>
#include <string>

namespace host {

/** Replaces the Android activity on a desktop: it asks for accounts and payments in dialogs of the
 *  game's own window. There is no channel service; accounts are those of the game server. */
class DesktopActivity : public Hollowmere::Activity {
public:
    void ShowLoginDialog(int, int, int) override { login_.enterGame(); }
    void AskForQuickStart() override { login_.startAnew(); }
    void AskForNewAccount() override { login_.createAccount(); }
    bool AskForNewPassword() override;
    void ShowUserCenter() override;

    void LoginRefused() override { login_.refused(); }
    void AccountChangeRefused() override { login_.changeRefused(); }
    void UpdateToken(const char* account, const char*) override { login_.named(account); }
    void AccountIsEmpty() override { login_.hasNoHero(); }
    void CreatesHero(const char* hero) override { login_.createsHero(hero); }
    void ReportRoleData(int, int, const char* hero, const char*) override { login_.entered(hero); }
    void PauseGame() override { login_.saveProgress(); }
    void LogoutGame(int) override { login_.saveProgress(); }
    void AccountBound(const char* account) override { login_.bound(account); }
    void PasswordChanged() override { login_.passwordChanged(); }

    void UpdateAppInMarket(const char* address) override;
    bool IABEnable() override { return true; }
    void StartPurchase() override;
    void PaymentAuth(const Hollowmere::PaymentOrder& order) override;
    void PaymentAuthEx(const Hollowmere::PaymentOrder& order, const char* product) override;

private:
    LoginService login_;
    std::weak_ptr<int> paying_; // the amount in the open question, in hundredths
    std::string ordered_;       // the product of the last order
};

} // namespace host
