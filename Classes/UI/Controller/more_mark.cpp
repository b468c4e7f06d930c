/*
 * Keeps an arrow just below a scroll view by reading the view's state and box again on each
 * update, so that it follows a view that moves or is hidden.
 */
#include "Classes/UI/Controller/more_mark.h"

namespace Hollowmere {

void MoreMark::addTo(pane::ScrollView& view) {
    constexpr float kScale = 0.7f;
    constexpr const char* kArrow = "ui/image/common/control/scroll_down.png";
    auto* mark = pane::pooled<MoreMark>();
    if (!view.parent() || !mark->init(kArrow)) return;
    mark->view_ = &view;
    mark->setScale(kScale);
    view.parent()->addChild(mark, view.z() + 1);
    mark->update(0);
    mark->scheduleUpdate();
}

void MoreMark::update(float) {
    constexpr float kNearEnd = 4, kBelow = 8; // in the margin of a paper or panel
    setVisible(view_ && view_->visible() && view_->contentOffset().y < -kNearEnd);
    // A hidden arrow needs no place: the update that shows it again also positions it.
    if (!visible()) return;
    const pane::Rect box = view_->boundingBox();
    setPosition(box.origin + pane::Vec2{box.size.width / 2, -kBelow});
}

} // namespace Hollowmere
