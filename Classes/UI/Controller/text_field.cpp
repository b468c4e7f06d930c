/*
 * Wraps an inner text entry in a sheet that handles taps, the keyboard's callbacks and the
 * placeholder. A tap or `beginEditing` hooks the field into the touch dispatcher and attaches the
 * entry; `onAttach` then swaps the placeholder for a blinking caret. Typed text passes `onInsert`,
 * which may refuse it. Every way of ending leads to `onDetach`, which restores what `onAttach`
 * saved.
 */
#include "Classes/UI/Controller/text_field.h"

#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/application/messages.h"
#include "engine/loop.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"
#include "framework/utf8.h"

#include <string_view>
#include <utility>

namespace Hollowmere {

namespace {

constexpr unsigned kEndsEditing = kTouchPress | kKeyBack;
constexpr int kBlinkMotion = 5;
constexpr pane::Rgb kCaretColor{200, 200, 200};

} // namespace

// Counts any character outside ASCII as 2, not just Chinese ones: "ab中" gives 1 + 1 + 2 = 4. Null
// counts as empty.
int weightedLength(const char* text) {
    int length = 0;
    std::string_view rest = text ? text : "";
    while (!rest.empty()) {
        length += uint8_t(rest.front()) < 0x80 ? 1 : 2;
        rest.remove_prefix(PYX::Utf8Step(rest));
    }
    return length;
}

CTTFTextField::CTTFTextField() {
    setTouchFlags(0);
}

CTextField::CTextField() {
    addTouchFlags(kTakesClicks);
}

bool CTextField::initWithTextFieldData(const char* placeholder, pane::Size size,
                                       pane::HAlign hAlign, pane::VAlign vAlign, const char* font,
                                       float fontSize) {
    const auto inner = pane::Own<CTTFTextField>::adopt(new CTTFTextField);
    // On failure `inner_` stays null, which is why the other methods test it.
    if (!inner->init("", font, fontSize, size, hAlign, vAlign)) return false;
    inner->setPlaceholder(placeholder);
    inner->setAnchor({0, 0});
    inner->setDelegate(this);
    addChild(inner);
    inner_ = inner;
    return true;
}

const char* CTextField::getString() const {
    if (!inner_) return nullptr;
    // During editing the placeholder is only the caret, so an empty field then returns its empty
    // input.
    return inner_->inputText().empty() && !editing_ ? inner_->placeholder().c_str()
                                                    : inner_->inputText().c_str();
}

void CTextField::setString(const char* text) {
    suggested_ = false;
    // Storing the placeholder's text as input would make it look typed, so it becomes an empty
    // input.
    if (inner_) inner_->setInputText(text && hint() == text ? "" : text);
}

void CTextField::suggest(const char* text) {
    setString(text);
    // Must follow `setString`, which clears the flag.
    suggested_ = true;
}

bool CTextField::hasContentExceptHold() const {
    return inner_ && !inner_->inputText().empty() && inner_->inputText() != hint();
}

pyx_singlebyte::XString CTextField::typedText() const {
    constexpr const char* kBlanks = " \t\r\n";
    pyx_singlebyte::XString text = hasContentExceptHold() ? getString() : "";
    text.TrimLeft(kBlanks);
    text.TrimRight(kBlanks);
    return text;
}

void CTextField::setContentSize(pane::Size size) {
    ColorSheet::setContentSize(size);
    if (inner_) inner_->setDimensions(size);
}

void CTextField::setColor(pane::Rgb color) {
    if (inner_) inner_->setColor(color);
}

void CTextField::beginEditing() {
    if (!inner_) return;
    // Hooking makes `hearEvent` receive presses anywhere on the screen and the back key.
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kEndsEditing);
    inner_->attach();
}

void CTextField::endEditing() {
    if (inner_) inner_->detach();
    unhook();
}

void CTextField::unhook() {
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->unhookEvents(this);
}

unsigned CTextField::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    if (event == kTouchClick && inner_) {
        SecondTap::restTarget();
        // If the dialog has started the editing, the first tap does not end it.
        if (std::exchange(tapped_, true))
            endEditing();
        else
            beginEditing();
    }
    return event & touchFlags();
}

bool CTextField::hearEvent(pane::Vec2 point, unsigned event) {
    const bool outside = !visible() || !pane::Rect({}, contentSize()).contains(point);
    const bool isUnmeant = SecondTap::follows(pane::Loop::shared().flip(toWorld(point)));
    if (event == kKeyBack || (outside && !isUnmeant)) endEditing();
    // Only the back key counts as taken, so that it does not also reach the nodes. A press outside
    // still goes to whatever it hits.
    return event == kKeyBack;
}

void CTextField::exit() {
    endEditing();
    ColorSheet::exit();
}

bool CTextField::onAttach(pane::TextEntry*) {
    // Saved before the caret replaces it; from here on `hint()` answers with this copy.
    hint_ = inner_->placeholder();
    editing_ = true;
    placeholderColor_ = inner_->placeholderColor();
    inner_->setPlaceholderColor(kCaretColor);
    inner_->setPlaceholder("|"); // it blinks; an empty field would look idle
    restartBlink();
    return false;
}

/** The text is visible at the start of each blink. */
void CTextField::restartBlink() {
    // Without the stop, each typed character would add another blinking motion. The old one may
    // have stopped while the text was hidden, hence `setVisible`.
    inner_->stopMotionByTag(kBlinkMotion);
    inner_->setVisible(true);
    pane::Motion* blinking =
        pane::Forever::create(pane::Sequence::create({pane::delay(0.2f), pane::blink(2, 5)}));
    blinking->setTag(kBlinkMotion);
    inner_->run(blinking);
}

bool CTextField::onDetach(pane::TextEntry*) {
    editing_ = tapped_ = false;
    unhook(); // the keyboard may have ended the editing
    inner_->setPlaceholder(hint_.c_str());
    inner_->setPlaceholderColor(placeholderColor_);
    inner_->stopMotionByTag(kBlinkMotion);
    inner_->setVisible(true);
    // Comes last, so the delegate finds the field with its placeholder back and `editing_` false.
    if (delegate_) delegate_->onTextInput();
    return false;
}

// Returns true to refuse the whole insertion; nothing is cut to fit. With a limit of 12, four
// Chinese characters and five letters make 13 and are refused, and the message names 6 Chinese
// characters or 12 letters.
bool CTextField::onInsert(pane::TextEntry*, const char* text, int bytes) {
    if (std::exchange(suggested_, false)) inner_->setInputText("");
    const std::string inserted(text, size_t(bytes));
    const unsigned wanted =
        unsigned(weightedLength(inserted.c_str()) + weightedLength(inner_->inputText().c_str()));
    if (wanted <= maxLength_) return false;
    if (delegate_)
        delegate_->onTextTooLong();
    else
        refuse(PYX::FormatTranslated("太长了，这里最多写%u个汉字或%u个字母", maxLength_ / 2,
                                     maxLength_));
    return true;
}

bool CTextField::onDelete(pane::TextEntry*, const char*, int) {
    // A suggestion that is shortened becomes the user's own text, so the next character no longer
    // replaces it.
    suggested_ = false;
    restartBlink();
    return inner_->inputText().empty();
}

void CTextField::afterInsert(pane::TextEntry*) {
    restartBlink();
    if (delegate_) delegate_->onInsertCharacter();
}

void CTextField::afterDelete(pane::TextEntry*) {
    if (delegate_) delegate_->onInsertCharacter();
}

// Climbs from the parent and searches below each ancestor, so the nearest button with the tag
// wins. The search ends at that button even if it is hidden or disabled and thus not pressed.
void CTextField::onConfirm(pane::TextEntry*) {
    if (enterButton_ == kNoTag) return;
    for (pane::Node* around = parent(); around; around = around->parent()) {
        auto* button =
            dynamic_cast<pane::MenuItem*>(NodeUtil::getDeepChildByTag(around, enterButton_));
        if (!button) continue;
        if (button->visible() && button->enabled()) button->activate();
        return;
    }
}

} // namespace Hollowmere
