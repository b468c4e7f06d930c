/*
 * Routes keyboard input to one attached client and implements the text field that is such a
 * client. Keyboard forwards typed text, backspace and enter to that client; attach() and detach()
 * negotiate who it is and tell the host. TextEntry keeps the real input apart from the label's
 * text, and refresh() derives what is shown from it. A delegate can refuse attaching, detaching
 * and edits that come from the keyboard, but not setInputText().
 */
#include "engine/text_entry.h"

#include "engine/font.h"
#include "engine/text_layout.h"
#include "framework/utf8.h"

#include <cstring>
#include <utility>

namespace pane {

namespace {

KeyboardClient* attachedClient = nullptr;

void tellHost() {
    if (Keyboard::onClientChanged) Keyboard::onClientChanged(attachedClient != nullptr);
}

/** The index of the last character. An incomplete or stray byte counts as a character. */
size_t lastCharacter(const std::string& text) {
    // For "aé", which has three bytes, i takes the values 0 and 1, so the result is 1. An empty
    // text also gives 0.
    size_t last = 0;
    for (size_t i = 0; i < text.size(); i += PYX::Utf8Step(std::string_view(text).substr(i)))
        last = i;
    return last;
}

} // namespace

// Skips canDetach() and detached(): the derived part is already gone, so its overrides could not
// run. The host still hears of it.
KeyboardClient::~KeyboardClient() {
    if (attachedClient != this) return;
    attachedClient = nullptr;
    tellHost();
}

bool KeyboardClient::attach() {
    if (attachedClient == this) return true;
    // Asked before the old client is detached, so a refusal here leaves that one attached.
    if (!canAttach()) return false;
    // A successful change of clients tells the host false here and then true below.
    if (attachedClient && !attachedClient->detach()) return false;
    attachedClient = this;
    attached();
    tellHost();
    return true;
}

bool KeyboardClient::detach() {
    if (attachedClient != this) return true;
    if (!canDetach()) return false;
    attachedClient = nullptr;
    detached();
    tellHost();
    return true;
}

void (*Keyboard::onClientChanged)(bool attached) = nullptr;

KeyboardClient* Keyboard::client() {
    return attachedClient;
}

void Keyboard::type(const char* text) {
    if (attachedClient && text && *text)
        attachedClient->insertText(text, static_cast<int>(std::strlen(text)));
}

void Keyboard::backspace() {
    if (attachedClient) attachedClient->deleteBackward();
}

void Keyboard::enter() {
    if (attachedClient) attachedClient->confirm();
    if (attachedClient) attachedClient->detach(); // the first call may have closed the dialog
}

TextEntry::TextEntry() {
    setTouchFlags(kTouchReachable | kTouchChildren | kTouchClick | kTouchDoubleClick | kTouchSlide |
                  kTouchSlideEnd | kTouchHeld | kTouchLongPress | kTouchPress | kTouchPressMove |
                  kTouchLeave);
}

TextEntry* TextEntry::create(const char* placeholder, const char* font, float fontSize,
                             Size dimensions, HAlign hAlign) {
    TextEntry* entry = pooled<TextEntry>("", font, fontSize, dimensions, hAlign);
    // The label began with an empty text; this shows the placeholder in its own color.
    if (entry) entry->setPlaceholder(placeholder);
    return entry;
}

void TextEntry::setInputText(const char* text) {
    input_ = text ? text : "";
    refresh();
}

int TextEntry::characterCount() const {
    int count = 0;
    for (std::string_view rest = input_; !rest.empty(); rest.remove_prefix(PYX::Utf8Step(rest)))
        ++count;
    return count;
}

void TextEntry::setPlaceholder(const char* text) {
    placeholder_ = text ? text : "";
    refresh();
}

void TextEntry::setPlaceholderColor(Rgb color) {
    placeholderColor_ = color;
    refresh();
}

void TextEntry::setColor(Rgb color) {
    textColor_ = color;
    refresh();
}

void TextEntry::setSecret(bool secret) {
    secret_ = secret;
    refresh();
}

void TextEntry::setDimensions(Size dimensions) {
    // Comes first, because refresh() reads the new width through dimensions().
    Label::setDimensions(dimensions);
    refresh();
}

void TextEntry::refresh() {
    // The qualified call matters: TextEntry::setColor() would overwrite textColor_ and call
    // refresh() again without end.
    Label::setColor(input_.empty() ? placeholderColor_ : textColor_);
    if (input_.empty()) {
        setText(placeholder_.c_str());
        return;
    }
    std::string dots;
    if (secret_)
        for (int i = characterCount(); i > 0; --i) dots += "\u2022";
    setText(std::string(shownEnd(secret_ ? dots : input_)).c_str());
}

/** The end of the text that fits into the width. */
std::string_view TextEntry::shownEnd(std::string_view text) const {
    const float room = dimensions().width;
    // With room for 100 and a width of 130, leading characters of 20 and 15 are dropped: 130, 110,
    // 95. A room of 0 means no limit.
    float width = measureText(text, font(), fontSize()).width;
    while (room > 0 && width > room && !text.empty()) {
        int bytes = 0;
        width -= Font::named(font()).advance(PYX::Utf8Decode(text, bytes), fontSize());
        text.remove_prefix(size_t(bytes));
    }
    return text;
}

bool TextEntry::canAttach() {
    return !delegate_ || !delegate_->onAttach(this);
}

bool TextEntry::canDetach() {
    return !delegate_ || !delegate_->onDetach(this);
}

void TextEntry::eraseSelected() {
    // The flag is cleared before the loop, because deleteBackward() calls this function again.
    if (!std::exchange(selected_, false)) return;
    // The count is taken once, so the loop ends even if the delegate refuses deletions.
    for (int left = characterCount(); left > 0; --left) deleteBackward();
}

void TextEntry::insertText(const char* text, int bytes) {
    // Happens before the delegate is asked, so a refused insertion can still have removed the
    // selected text.
    eraseSelected();
    if (delegate_ && delegate_->onInsert(this, text, bytes)) return;
    setInputText((input_ + std::string(text, bytes)).c_str());
    if (delegate_) delegate_->afterInsert(this);
}

void TextEntry::deleteBackward() {
    eraseSelected();
    // Also ends the call when eraseSelected() has just removed everything, so afterDelete() does
    // not run for an empty input.
    if (input_.empty()) return;
    const size_t start = lastCharacter(input_);
    const std::string last = input_.substr(start);
    if (delegate_ && delegate_->onDelete(this, last.c_str(), static_cast<int>(last.size()))) return;
    setInputText(input_.substr(0, start).c_str());
    if (delegate_) delegate_->afterDelete(this);
}

void TextEntry::confirm() {
    if (delegate_) delegate_->onConfirm(this);
}

} // namespace pane
