#pragma once

#include "engine/label.h"

#include <string>
#include <string_view>

namespace pane {

/** Receives typed text while it is attached. */
class KeyboardClient {
public:
    virtual ~KeyboardClient(); // detaches itself
    virtual bool canAttach() { return false; }
    virtual bool canDetach() { return true; }
    virtual void insertText(const char* text, int bytes) = 0;
    virtual void deleteBackward() = 0;
    virtual void attached() {}
    virtual void detached() {}
    virtual void confirm() {}
    bool attach();
    bool detach();
};

/** Sends typed text to one client at a time. */
class Keyboard {
public:
    static KeyboardClient* client();
    /** Text that was typed or pasted since the last pump, as one insertion. */
    static void type(const char* text);
    static void backspace();
    static void enter(); // sends the text and ends editing
    /** Set by the host, which shows or hides its keyboard. */
    static void (*onClientChanged)(bool attached);
};

class TextEntry;

/** Each function returns true to refuse the change. */
class TextEntryDelegate {
public:
    virtual ~TextEntryDelegate() = default;
    virtual bool onAttach(TextEntry*) { return false; }
    virtual bool onDetach(TextEntry*) { return false; }
    virtual bool onInsert(TextEntry*, const char* text, int bytes) { return false; }
    virtual bool onDelete(TextEntry*, const char* text, int bytes) { return false; }
    virtual void afterInsert(TextEntry*) {}
    virtual void afterDelete(TextEntry*) {}
    virtual void onConfirm(TextEntry*) {}
};

/** A label for text input. With a width it shows the end of a longer text, on one line. */
class TextEntry : public Label, public KeyboardClient {
public:
    TextEntry();
    static TextEntry* create(const char* placeholder, const char* font, float fontSize,
                             Size dimensions = {}, HAlign hAlign = HAlign::Left);

    const std::string& inputText() const { return input_; }
    void setInputText(const char* text);
    int characterCount() const;
    /** The next input replaces the whole selected text. The end of editing deselects it. */
    void select(bool selected) { selected_ = selected; }
    const std::string& placeholder() const { return placeholder_; }
    void setPlaceholder(const char* text);
    Rgb placeholderColor() const { return placeholderColor_; }
    void setPlaceholderColor(Rgb color);
    void setColor(Rgb color) override;
    void setDimensions(Size dimensions) override;
    /** Whether a dot is shown for each character, as for passwords. */
    bool secret() const { return secret_; }
    void setSecret(bool secret);
    void setDelegate(TextEntryDelegate* delegate) { delegate_ = delegate; }

    bool canAttach() override;
    bool canDetach() override;
    void insertText(const char* text, int bytes) override;
    void deleteBackward() override;
    void detached() override { selected_ = false; }
    void confirm() override;

private:
    void eraseSelected();
    void refresh();
    std::string_view shownEnd(std::string_view text) const;

    std::string input_, placeholder_;
    Rgb textColor_, placeholderColor_{127, 127, 127};
    TextEntryDelegate* delegate_ = nullptr;
    bool secret_ = false;
    bool selected_ = false;
};

} // namespace pane
