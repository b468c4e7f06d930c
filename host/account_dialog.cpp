/*
 * Shows a form with up to three fields and three buttons on an XML layout, and hands what was
 * typed to the functions of its owner. open creates the layer before it stores the form; prepare
 * then arranges the parts to suit it. Clicks and the Enter key meet in press, which checks the
 * fields and calls the function of the button. After a refusal by the server the owner calls
 * refused, and the same dialog is used again.
 */
#include "host/account_dialog.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/messages.h"
#include "engine/loop.h"
#include "engine/notices.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/translation.h"
#include "host/keys.h"

#include <algorithm>
#include <utility>

namespace host {

using namespace Hollowmere;

namespace {

constexpr const char* kLayout = "ui/config/desktop_account.xml";
constexpr unsigned kLongestText = 24;

void raise(pane::Node* part, float way) {
    part->setPosition(part->position() + pane::Vec2{0, way});
}

} // namespace

// The numbers and callback names must match the layout. A new part also belongs in the null check
// of initAfterCreate.
const LayoutNeeds AccountDialog::kNeeds = NeedsOf<AccountDialog>(kLayout)
                                              .part(1, &AccountDialog::title_)
                                              .part(2, &AccountDialog::account_)
                                              .part(3, &AccountDialog::password_)
                                              .part(4, &AccountDialog::newPassword_)
                                              .part(5, &AccountDialog::passwordName_)
                                              .part(6, &AccountDialog::note_)
                                              .part(7, &AccountDialog::words_)
                                              .part(11, &AccountDialog::newPasswordRow_)
                                              .part(12, &AccountDialog::harbour_)
                                              .part(13, &AccountDialog::sheet_)
                                              .part(14, &AccountDialog::speaker_)
                                              .part(20, &AccountDialog::right_)
                                              .part(21, &AccountDialog::left_)
                                              .part(22, &AccountDialog::main_)
                                              .part(23, &AccountDialog::middle_)
                                              .callback("btnMain", &AccountDialog::btnMain)
                                              .callback("btnSecond", &AccountDialog::btnSecond)
                                              .callback("btnThird", &AccountDialog::btnThird)
                                              .callback("btnClose", &AccountDialog::btnClose);

AccountDialog* AccountDialog::open(AccountForm form) {
    auto* dialog = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<AccountDialog>(
        kLayout, pane::Loop::shared().runningScreen());
    if (!dialog) return nullptr;
    dialog->form_ = std::move(form);
    dialog->prepare();
    return dialog;
}

bool AccountDialog::initAfterCreate() {
    const pane::Node* const parts[] = {speaker_, title_,    note_,           words_, passwordName_,
                                       account_, password_, newPassword_,    main_,  left_,
                                       right_,   middle_,   newPasswordRow_, sheet_, harbour_};
    // The other methods use these pointers unchecked, so a layout that lacks a part is refused
    // here.
    if (std::find(std::begin(parts), std::end(parts), nullptr) != std::end(parts)) return false;
    for (CTextField* field : {account_, password_, newPassword_}) field->setMaxLength(kLongestText);
    pane::observe(kEnterPressed, {this, &AccountDialog::enterPressed});
    pane::observe(kTabPressed, {this, &AccountDialog::nextField});
    return true;
}

void AccountDialog::prepare() {
    const bool hasFields = form_.fields != AccountForm::None;
    showSpeaker();
    title_->setText(form_.title);
    (hasFields ? note_ : words_)->setText(form_.note);
    sheet_->setVisible(hasFields);
    harbour_->setVisible(!hasFields);
    // Comes after the visibility is set, because prepareButtons asks whether harbour_ is visible.
    prepareButtons();
    if (hasFields) prepareFields();
}

void AccountDialog::showSpeaker() {
    const std::string path = std::string("ui/image/portrait/") + form_.speaker + ".png";
    // The height on screen is taken before the texture changes, and the new scale restores it: 200
    // at scale 0.5 shows 100, so a picture 400 high gets 0.25. When no picture loads, the layout's
    // own one stays.
    const float height = speaker_->contentSize().height * speaker_->scaleY();
    pane::Texture* picture = pane::TextureStore::shared().load(path.c_str());
    if (!picture) return;
    speaker_->setTexture(picture);
    speaker_->setScale(height / speaker_->contentSize().height);
}

// Moves parts relative to where they stand, so it may run only once for a dialog. It needs one to
// three buttons: the first is read unconditionally, and others has two places.
void AccountDialog::prepareButtons() {
    const size_t count = form_.buttons.size();
    // With two buttons the second goes to the middle; with three, buttons[1] goes left and
    // buttons[2] right.
    CMenuTTFLabel* const others[] = {count == 2 ? middle_ : left_, right_};
    for (CMenuTTFLabel* button : {left_, right_, middle_}) button->parent()->setVisible(false);
    main_->setString(form_.buttons[0].text);
    for (size_t i = 1; i < count; ++i) {
        others[i - 1]->setString(form_.buttons[i].text);
        others[i - 1]->parent()->setVisible(true);
    }
    if (form_.invites) { // then the golden button stands above the sheet
        constexpr float kHigher = 296, kLower = 84;
        raise(main_->parent(), kHigher);
        for (pane::Node* part : {sheet_, left_->parent(), right_->parent()}) raise(part, -kLower);
    } else if (count == 1) {
        constexpr float kLower = 28, kInPicture = 24;
        raise(sheet_, -kLower);
        if (harbour_->visible()) raise(main_->parent(), kInPicture);
    }
}

void AccountDialog::prepareFields() {
    // Relies on the order of the enum: NewPassword and NewPasswordOnly come last.
    const bool changes = form_.fields >= AccountForm::NewPassword;
    account_->setString(form_.typed.account);
    password_->setString(form_.typed.password);
    newPasswordRow_->setVisible(changes);
    password_->inner()->setSecret(form_.fields != AccountForm::NewAccount);
    // This order is also that of the Tab key and of the search for an empty field.
    fields_ = {account_, password_};
    if (changes) {
        passwordName_->setText(TR("原密码"));
        fields_.push_back(newPassword_);
    }
    // The account is fixed here. Once out of fields_ it is skipped by Tab and by the search, but
    // press still sends its text.
    if (form_.fields == AccountForm::NewPasswordOnly) {
        account_->setTouchFlags(0);
        fields_.erase(fields_.begin());
    }
    // Most players only follow the invitation. No blinking field distracts them.
    if (!form_.invites || account_->hasContentExceptHold()) goToEmptyField();
}

// In a form without fields fields_ is empty, so this returns false and the buttons work even when
// needsAll is set.
bool AccountDialog::goToEmptyField() {
    for (CTextField* field : fields_) {
        if (!field->typedText().IsEmpty()) continue;
        field->beginEditing();
        return true;
    }
    return false;
}

void AccountDialog::nextField(pane::Object*) {
    if (fields_.empty()) return;
    const auto typedInto = std::find_if(fields_.begin(), fields_.end(), [](CTextField* field) {
        return pane::Keyboard::client() == field->inner();
    });
    // The distance to the end is 0 when none of the fields is being edited and 1 at the last; both
    // lead to the first. At the second of three it is 2, so typedInto[1] is the third.
    const bool isLast = fields_.end() - typedInto <= 1; // or there is none yet
    (isLast ? fields_.front() : typedInto[1])->beginEditing();
}

void AccountDialog::enterPressed(pane::Object*) {
    if (goToEmptyField()) return;
    // No field is empty at this point, so press won't refuse. If no button has needsAll, the first
    // one is pressed.
    const auto sends = std::ranges::find_if(form_.buttons, &AccountForm::Button::needsAll);
    press(sends == form_.buttons.end() ? 0 : size_t(sends - form_.buttons.begin()));
}

void AccountDialog::press(size_t button) {
    const AccountForm::Button& pressed = form_.buttons[button];
    if (pressed.needsAll && goToEmptyField()) {
        refuse(TR("每一栏都要填"));
        return;
    }
    // The next enter key is for the answer, which may be a message above the form.
    if (pane::Keyboard::client()) pane::Keyboard::client()->detach();
    const auto textOf = [](const CTextField& field) {
        return XString(field.hasContentExceptHold() ? field.getString() : "");
    };
    // A copy, since closing may destroy form_ together with the function that is running. Nothing
    // of the dialog may be used after the call.
    const auto act = pressed.press; // it may close the dialog
    act({account_->typedText(), textOf(*password_), textOf(*newPassword_)});
}

void AccountDialog::btnClose(pane::Object*) {
    removeFromParent();
    if (form_.leave) form_.leave();
}

void AccountDialog::refused() {
    if (!form_.afterRefusal.IsEmpty()) note_->setText(form_.afterRefusal);
    // The emptied password_ is what goToEmptyField then finds, if the account is filled in. In a
    // NewAccount form the password stays and can be corrected.
    if (form_.fields != AccountForm::NewAccount) password_->setString("");
    goToEmptyField();
}

} // namespace host
