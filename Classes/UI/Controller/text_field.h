#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/sheet.h"
#include "engine/text_entry.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** Receives the events of text fields. */
class CTextFieldDelegate {
public:
    virtual ~CTextFieldDelegate() = default;
    virtual void onTextTooLong() {}
    /** Called when editing has ended. */
    virtual void onTextInput() {}
    /** Something was typed or deleted. */
    virtual void onInsertCharacter() {}
};

/** The length of a text in a field: Chinese characters count twice. */
int weightedLength(const char* text);

/** The label inside the field, which receives the typed text. */
class CTTFTextField : public pane::TextEntry, public UITagProtocol {
public:
    CTTFTextField();
};

/** A text field with one line. A tap starts editing; a tap elsewhere and the back key end it. */
class CTextField : public pane::ColorSheet, public pane::TextEntryDelegate, public UITagProtocol {
public:
    CTextField();
    bool initWithTextFieldData(const char* placeholder, pane::Size size, pane::HAlign hAlign,
                               pane::VAlign vAlign, const char* font, float fontSize);

    const char* getString() const;
    /** The placeholder's text counts as an empty text. */
    void setString(const char* text);
    /** A text for whoever has none of his own: what is typed replaces it. */
    void suggest(const char* text);
    /** Whether another suggestion would replace nothing that was typed. */
    bool takesSuggestion() const { return suggested_ || !hasContentExceptHold(); }
    bool hasContentExceptHold() const;
    /** The text without the placeholder, and without spaces at its ends. */
    pyx_singlebyte::XString typedText() const;
    CTTFTextField* inner() const { return inner_; }
    virtual unsigned getMaxLength() const { return maxLength_; }
    virtual void setMaxLength(const unsigned& weighted) { maxLength_ = weighted; }
    virtual CTextFieldDelegate* getDelegate() const { return delegate_; }
    virtual void setDelegate(CTextFieldDelegate* delegate) { delegate_ = delegate; }

    /** The tag of a button in the same dialog, which the enter key presses. */
    void setEnterButton(int tag) { enterButton_ = tag; }

    void setContentSize(pane::Size size) override;
    void setColor(pane::Rgb color) override;
    /** Starts editing like a tap, for dialogs that begin with an input. */
    void beginEditing();
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void exit() override;

    bool onAttach(pane::TextEntry*) override;
    bool onDetach(pane::TextEntry*) override;
    bool onInsert(pane::TextEntry*, const char* text, int bytes) override;
    bool onDelete(pane::TextEntry*, const char* text, int bytes) override;
    void afterInsert(pane::TextEntry*) override;
    void afterDelete(pane::TextEntry*) override;
    void onConfirm(pane::TextEntry*) override;

private:
    /** The placeholder, which is hidden during editing. */
    const std::string& hint() const { return editing_ ? hint_ : inner_->placeholder(); }
    void endEditing();
    void unhook();
    void restartBlink();

    pane::Own<CTTFTextField> inner_; // a child
    CTextFieldDelegate* delegate_ = nullptr;
    pane::Rgb placeholderColor_; // colour while the field is not edited
    std::string hint_;           // kept while the field is edited
    unsigned maxLength_ = ~0u;   // no limit
    int enterButton_ = kNoTag;
    bool editing_ = false;
    bool tapped_ = false; // tapped since editing began
    bool suggested_ = false;
};

} // namespace Hollowmere
