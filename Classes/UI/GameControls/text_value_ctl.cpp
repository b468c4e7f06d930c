/*
 * A click on the text opens a pop-up under the stored parent and hands it a row number together
 * with the clicked text. The pop-up takes its explanation from the row and its heading from the
 * text, stacks both, and then places itself and its pointer beside the owner.
 */
#include "Classes/UI/GameControls/text_value_ctl.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/att/attribute_content.h"

namespace Hollowmere {

TextValueCtl::TextValueCtl() {
    setTouchFlags(kTakesClicks);
}

void TextValueCtl::initData(const char* text, int description, pane::Node* popupParent) {
    if (*text) setText(text);
    description_ = description;
    popupParent_ = popupParent;
}

unsigned TextValueCtl::qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch*) {
    // Events that open nothing are returned, reduced to the control's touch flags and the click
    // bit. A click that gets past this line returns 0, even if no pop-up could be created.
    if (event != kTouchClick || description_ < 0 || !popupParent_)
        return event & (touchFlags() | kTouchClick);
    auto* popup = PopupLayer::under<TextDescCtl>(
        popupParent_, "TextValueCtl::getDescLayer() failed: cannot create pDescLayer");
    if (popup) popup->setItem(description_, this);
    return 0;
}

const LayoutNeeds TextDescCtl::kNeeds = NeedsOf<TextDescCtl>("ui/config/ui_config_textdesc.xml")
                                            .part(1, &TextDescCtl::label_)
                                            .part(2, &TextDescCtl::name_)
                                            .part(3, &TextDescCtl::pointer_);

bool TextDescCtl::setItem(int description, pane::Node* owner) {
    if (!owner || !parent()) return false;
    const TextInfoDesc* row =
        description < 0 ? nullptr : RowOrLast(theAtt.TextInfoDescs, description);
    label_->setVisible(row);
    if (row) label_->setText(row->Text);
    // Only a CommonLabel has a text for the heading; with other owners the heading becomes empty.
    const auto* explained = dynamic_cast<const CommonLabel*>(owner);
    SetText(name_, explained ? explained->text().c_str() : "");
    constexpr float kMargin = 20;
    stackLines({name_.get(), label_.get()}, kMargin, kMargin);
    if (!showBeside(owner)) return false;
    if (pointer_) {
        const pane::Size size = owner->contentSize();
        // The owner's centre in the pop-up's own coordinates, so it is computed after showBeside.
        // A negative y means that the owner is below: the pointer then sits 5 under the lower
        // edge, otherwise 5 over the upper edge and turned by 180 degrees.
        const pane::Vec2 to = toLocal(owner->toWorld({size.width / 2, size.height / 2}));
        const bool isAbove = to.y < 0;
        constexpr float kOutside = 5;
        pointer_->setPosition({to.x, isAbove ? -kOutside : contentSize().height + kOutside});
        pointer_->setRotation(isAbove ? 0 : 180);
    }
    return true;
}

} // namespace Hollowmere
