/*
 * Shows a line of text with an icon whose distance depends on the window's width.
 */
#include "Classes/UI/Controller/loading_tips.h"

#include "engine/loop.h"

namespace Hollowmere {

bool CLoadingTips::init(const char* font, float fontSize, const char* iconPath, float offsetRatio) {
    if (!Label::init(" ", font, fontSize)) return false;
    icon_ = pane::Sprite::create(iconPath);
    if (!icon_) return false;
    addChild(icon_);
    offsetRatio_ = offsetRatio;
    return true;
}

void CLoadingTips::setText(const char* text) {
    Label::setText(text);
    // init doesn't place the icon; it gets its position with each text.
    if (icon_) icon_->setPosition(getOffsetPosition());
}

pane::Vec2 CLoadingTips::getOffsetPosition() const {
    // Negative, so left of the label's origin: ratio 0.25 in a window 800 wide gives -200.
    return {-pane::Loop::shared().windowSize().width * offsetRatio_, fontSize() / 2};
}

} // namespace Hollowmere
