#include "Classes/UI/GameControls/text_value_ctl.h"

#include "Classes/att/attribute_content.h"

namespace Hollowmere {

TextValueCtl::TextValueCtl() {
    setTouchFlags(0x20000E03);
}

void TextValueCtl::initData(const char* text, int description, pane::Node* popupParent) {
    if (*text) setText(text);
    description_ = description;
    popupParent_ = popupParent;
}

unsigned TextValueCtl::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    if (event != kTouchClick || description_ < 0 || !popupParent_)
        return event & (touchFlags() | kTouchClick);
    auto* popup = PopupLayer::under<TextDescCtl>(
        popupParent_, "TextValueCtl::getDescLayer() failed: cannot create pDescLayer");
    if (popup) popup->setItem(description_, this);
    return 0;
}

const LayoutNeeds TextDescCtl::kNeeds =
    NeedsOf<TextDescCtl>("ui/config/ui_config_textdesc.xml").part(1, &TextDescCtl::label_);

bool TextDescCtl::setItem(int description, pane::Node* owner) {
    if (!owner || !parent()) return false;
    const TextInfoDesc* row =
        description < 0 ? nullptr : RowOrLast(theAtt.TextInfoDescs, description);
    label_->setVisible(row);
    if (row) label_->setText(row->Text);
    constexpr float kMargin = 20;
    stackLines({label_.get()}, kMargin, kMargin);
    return showBeside(owner);
}

} // namespace Hollowmere
