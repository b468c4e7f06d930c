#include "Classes/application/margins.h"

#include "engine/loop.h"
#include "engine/sprite.h"

namespace Hollowmere {

namespace {

/** `side`: where the picture lies, seen from the middle of the game. */
void addPicture(pane::Node& margins, const char* file, pane::Vec2 side, bool mirrored = false) {
    pane::Sprite* picture = pane::Sprite::create(file);
    if (!picture) return;
    const pane::Loop& loop = pane::Loop::shared();
    const auto [width, height] = loop.visibleSize();
    // A window may have changed its shape after the game was laid out for it.
    const float scale =
        side.x == 0 ? width / picture->contentSize().width : height / picture->contentSize().height;
    const pane::Size size = picture->contentSize() * scale;
    picture->setPosition(loop.visibleOrigin() +
                         pane::Vec2{width / 2 + side.x * (width + size.width) / 2,
                                    height / 2 + side.y * (height + size.height) / 2});
    picture->setScaleX(mirrored ? -scale : scale);
    picture->setScaleY(scale);
    margins.addChild(picture);
}

} // namespace

void paintMargins() {
    pane::Loop& loop = pane::Loop::shared();
    const pane::Vec2 corner =
        loop.view().toPixels({loop.visibleOrigin(), loop.visibleSize()}).origin;
    constexpr float kPixel = 1; // rounding of the frame
    if (corner.x < kPixel && corner.y < kPixel) return loop.setMargins(nullptr);
    pane::Node* margins = pane::Node::create();
    if (corner.y >= kPixel) {
        addPicture(*margins, "ui/image/margin/top.png", {0, 1});
        addPicture(*margins, "ui/image/margin/bottom.png", {0, -1});
    } else {
        addPicture(*margins, "ui/image/margin/side.png", {-1, 0});
        addPicture(*margins, "ui/image/margin/side.png", {1, 0}, true);
    }
    loop.setMargins(margins);
}

} // namespace Hollowmere
