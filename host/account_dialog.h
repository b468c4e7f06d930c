#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {
class CMenuTTFLabel;
class CTextField;
class CTTFLabel;
} // namespace Hollowmere

namespace pane {
class Sprite;
}

namespace host {

class KnownAccounts;

/** Asks for the data that a login needs, in place of a phone's login service. The enter key sends
 *  the form, the tab key selects the next field. */
class AccountDialog : public Hollowmere::CommonLayer {
public:
    /** The last two are for somebody who plays. */
    enum class Purpose { Login, Register, QuickStart, ChangePassword, Bind, ChangeOwnPassword };
    /** With what the fields contain at first. */
    static AccountDialog* open(Purpose purpose, const char* account = "",
                               const char* password = "");
    /** Logs in with the quick account of this device. */
    static void startAtOnce();
    /** The account that the player has typed last, until the server accepts a login. */
    static const pyx_singlebyte::XString& triedAccount() { return tried_.account; }
    static void accepted() { tried_ = {}; }
    /** Opens the form again, with the same name. */
    static void refused();
    /** The hero has the account now: closes the dialog that has asked for it. */
    static void bound();

    const Hollowmere::LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { btnClose(nullptr); }

private:
    static const Hollowmere::LayoutNeeds kNeeds;

    void prepare(Purpose purpose);
    void prepareFields();
    void showSpeaker(const char* name);
    void offerQuickHero(const KnownAccounts& known);
    void arrangeLogin(const KnownAccounts& known, bool wantsNewHero);
    void btnLogIn(pane::Object* sender);
    void btnRegister(pane::Object* sender);
    void btnMain(pane::Object* sender);
    void btnClose(pane::Object* sender);
    void enterPressed(pane::Object* sender);
    void nextField(pane::Object* sender);
    void putMainButtonFirst();
    void hideMainButton();
    /** Selects the first empty field; false when there is none. */
    bool goToEmptyField();
    /** If a field is empty, selects it and tells the player. */
    bool isFilled();
    /** Closes the dialog when all fields are filled, and keeps the name in case of a refusal. */
    bool finish(Purpose purpose);
    void logIn();
    void createAccount();
    void changePassword();
    void bind();
    void changeOwnPassword();

    struct Attempt {
        Purpose purpose;
        pyx_singlebyte::XString account; // empty for the quick one
    };
    static inline Attempt tried_{};
    static inline pane::Weak<AccountDialog> binding_;

    Purpose purpose_ = Purpose::Login;
    std::vector<Hollowmere::CTextField*> fields_; // the fields in use, from the top
    // Children
    pane::Sprite* speaker_ = nullptr;
    Hollowmere::CTTFLabel* title_ = nullptr;
    Hollowmere::CTTFLabel* note_ = nullptr;
    Hollowmere::CTTFLabel* passwordName_ = nullptr;
    Hollowmere::CTextField* account_ = nullptr;
    Hollowmere::CTextField* password_ = nullptr;
    Hollowmere::CTextField* newPassword_ = nullptr;
    pane::Node* form_ = nullptr;
    pane::Node* newPasswordRow_ = nullptr;
    pane::Node* sheet_ = nullptr;   // the scribe's paper with the form
    pane::Node* promise_ = nullptr; // explains the quick start
    Hollowmere::CMenuTTFLabel* go_ = nullptr;
    Hollowmere::CMenuTTFLabel* register_ = nullptr;
    Hollowmere::CMenuTTFLabel* main_ = nullptr;
    Hollowmere::CMenuTTFLabel* goInstead_ = nullptr; // for somebody who has an account
};

} // namespace host
