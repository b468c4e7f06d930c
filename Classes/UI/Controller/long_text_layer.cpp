#include "Classes/UI/Controller/long_text_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/optional_part.h"
#include "engine/sprite.h"

namespace Hollowmere {

const LayoutNeeds LongTextLayer::kLongText = NeedsOf<LongTextLayer>("")
                                                 .part(1001, &LongTextLayer::text_)
                                                 .part(1002, &LongTextLayer::scroll_)
                                                 .callback("btnClose", &LongTextLayer::btnClose);

bool LongTextLayer::initAfterCreate() {
    if (!scroll_ || !text_) return false;
    scroll_->fitText(*text_);
    addArrow();
    return true;
}

/** It stands on the lower edge of the view, in the margin of the paper. */
void LongTextLayer::addArrow() {
    constexpr float kScale = 0.7f, kBelow = 8, kOften = 0.2f;
    pane::Sprite* arrow = pane::Sprite::create("ui/image/common/control/scroll_down.png");
    if (!arrow || !scroll_->parent()) return;
    const pane::Rect view = scroll_->boundingBox();
    arrow->setScale(kScale);
    arrow->setPosition(view.origin + pane::Vec2{view.size.width / 2, -kBelow});
    scroll_->parent()->addChild(arrow, 1);
    arrow_ = arrow;
    showArrow(0);
    schedule(&LongTextLayer::showArrow, kOften);
}

void LongTextLayer::showArrow(float) {
    constexpr float kNearEnd = 4;
    SetShown(arrow_.get(), scroll_ && scroll_->contentOffset().y < -kNearEnd);
}

void LongTextLayer::showText(const char* text) {
    if (!scroll_ || !text_) return;
    text_->setText(text);
    scroll_->fitText(*text_);
    scroll_->updateDefaultOffset();
}

} // namespace Hollowmere
