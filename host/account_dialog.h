#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {
class CMenuTTFLabel;
class CTextField;
class CTTFLabel;
} // namespace Hollowmere

namespace host {

/** Asks for an account and its password, or for a new password. */
class AccountDialog : public Hollowmere::CommonLayer {
public:
    static void askForLogin();
    static void askForNewPassword(const char* account);

    const Hollowmere::LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { btnClose(nullptr); }

private:
    static const Hollowmere::LayoutNeeds kNeeds;

    static AccountDialog* open();
    void btnLogin(pane::Object* sender);
    void btnRegister(pane::Object* sender);
    void btnQuick(pane::Object* sender);
    void btnClose(pane::Object* sender);
    bool read(const char*& account, const char*& password);

    bool changesPassword_ = false;
    Hollowmere::CTTFLabel* title_ = nullptr;
    Hollowmere::CTextField* account_ = nullptr;
    Hollowmere::CTextField* password_ = nullptr;
    Hollowmere::CMenuTTFLabel* register_ = nullptr;
    Hollowmere::CMenuTTFLabel* quick_ = nullptr;
};

} // namespace host
