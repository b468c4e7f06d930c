#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

#include <functional>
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

using pyx_singlebyte::XString;

/** What a player types into the form. */
struct TypedAccount {
    XString account, password, newPassword;
};

/** What an AccountDialog shows. */
struct AccountForm {
    enum Fields {
        None, // only the note
        Account,
        NewAccount, // the password can be read: a slip in it would lock the player out
        NewPassword,
        NewPasswordOnly, // of the account that the form names
    };
    struct Button {
        XString text;
        std::function<void(const TypedAccount&)> press;
        bool needsAll = true; // all fields must be filled
    };

    const char* speaker; // a picture in ui/image/portrait/
    const char* title;
    XString note{};
    Fields fields = None;
    TypedAccount typed{};          // what the fields contain at first
    std::vector<Button> buttons{}; // the golden one, and up to two others
    bool invites = false;   // the golden button is for those who don't want to fill in the form
    XString afterRefusal{}; // replaces the note
    std::function<void()> leave{}; // called when the player closes it
};

/** A form for accounts and passwords. It stays open until its owner closes it, or the screen
 *  changes. The enter key presses the first button that needs the fields, the tab key selects the
 *  next field. */
class AccountDialog : public Hollowmere::CommonLayer {
public:
    static AccountDialog* open(AccountForm form);
    /** The server has refused what was sent. Passwords that can't be read are typed again. */
    void refused();

    const Hollowmere::LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { btnClose(nullptr); }

private:
    static const Hollowmere::LayoutNeeds kNeeds;

    void prepare();
    void showSpeaker();
    void prepareButtons();
    void prepareFields();
    void btnMain(pane::Object*) { press(0); }
    void btnSecond(pane::Object*) { press(1); }
    void btnThird(pane::Object*) { press(2); }
    void btnClose(pane::Object*);
    void press(size_t button);
    void enterPressed(pane::Object*);
    void nextField(pane::Object*);
    /** Selects the first empty field; false when there is none. */
    bool goToEmptyField();

    AccountForm form_;
    std::vector<Hollowmere::CTextField*> fields_; // the fields in use, from the top
    // Children
    pane::Sprite* speaker_ = nullptr;
    Hollowmere::CTTFLabel* title_ = nullptr;
    Hollowmere::CTTFLabel* note_ = nullptr;
    Hollowmere::CTTFLabel* words_ = nullptr; // the note of a form without fields
    Hollowmere::CTTFLabel* passwordName_ = nullptr;
    Hollowmere::CTextField* account_ = nullptr;
    Hollowmere::CTextField* password_ = nullptr;
    Hollowmere::CTextField* newPassword_ = nullptr;
    pane::Node* newPasswordRow_ = nullptr;
    pane::Node* sheet_ = nullptr;   // the scribe's paper with the fields
    pane::Node* harbour_ = nullptr; // the view behind the words
    Hollowmere::CMenuTTFLabel* main_ = nullptr;
    Hollowmere::CMenuTTFLabel* left_ = nullptr;
    Hollowmere::CMenuTTFLabel* right_ = nullptr;
    Hollowmere::CMenuTTFLabel* middle_ = nullptr; // in place of the last two
};

} // namespace host
