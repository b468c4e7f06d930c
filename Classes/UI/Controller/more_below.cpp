/*
 * Adds an arrow just below a scroll view, as a child of the view's parent, and checks every 0.2 s
 * whether it should show.
 */
#include "Classes/UI/Controller/more_below.h"

#include "engine/scroll.h"
#include "engine/sprite.h"

namespace Hollowmere {

namespace {

class MoreBelow : public pane::Sprite {
public:
    void watch(pane::ScrollView& view) {
        constexpr float kOften = 0.2f;
        view_ = &view;
        schedule(&MoreBelow::look, kOften);
        // The first check runs at once, or the arrow would keep its initial state until the timer
        // fires.
        look(0);
    }

private:
    void look(float) {
        constexpr float kNearEnd = 4;
        // The offset is negative while content remains below: at -50 the arrow shows, at -3 the
        // end counts as reached.
        setVisible(view_ && view_->contentOffset().y < -kNearEnd);
    }

    pane::Weak<pane::ScrollView> view_;
};

} // namespace

void markMoreBelow(pane::ScrollView& view) {
    constexpr float kScale = 0.7f, kBelow = 8; // in the margin of the paper
    auto* arrow = pane::pooled<MoreBelow>("ui/image/common/control/scroll_down.png");
    if (!arrow || !view.parent()) return;
    const pane::Rect place = view.boundingBox();
    arrow->setScale(kScale);
    arrow->setPosition(place.origin + pane::Vec2{place.size.width / 2, -kBelow});
    view.parent()->addChild(arrow, 1);
    arrow->watch(view);
}

} // namespace Hollowmere
