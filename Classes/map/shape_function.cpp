/*
 * Helpers that play animations outside a layer and measure or hit sprites in map coordinates.
 * AddDelayRemoveShape builds a shape without a layer and leaves its life to a timed step on the
 * node. HitTestByTexture takes a box relative to the location, such as BoundBox computes.
 */
#include "Classes/map/shape_function.h"

#include "Classes/map/image_shape.h"
#include "Classes/map/shape_actions.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/data_file.h"

#include <cmath>
#include <cstdlib>

namespace Hollowmere::ShapeFunction {

pane::Sprite* CreateFromTpxml(const char* path) {
    XmlParse document;
    if (!LoadXmlFromFile(document, path, true, true)) return nullptr;
    TpxmlAnimate* animation = TpxmlAnimate::create(document, loadTpxmlTexture(path, document));
    if (!animation) return nullptr;
    pane::Sprite* sprite = pane::Sprite::create();
    animation->runForeverOn(sprite);
    return sprite;
}

pane::Sprite* AddDelayRemoveShape(pane::Node* node, const XString& file, pane::Vec2 point, int z,
                                  float scale, bool mirrored, float first) {
    if (!node) return nullptr;
    const REF<ImageShape> shape(new ImageShape);
    shape->set_Location(point);
    shape->set_ConstantScale(scale);
    shape->set_MirrorX(mirrored);
    shape->playOnce(first);
    shape->set_SpriteFile(file);
    // No layer adds the sprite, so it is done by hand, with the shape's own z order on top of z.
    node->addChild(shape->get_Sprite(), z + shape->get_ZOrder());
    constexpr float kEmpty = 0.04f; // seconds at the end, when hardly anything is left to see
    // An animation of 1500 ms with first 0.2 is removed after 1.5 - 0.2 - 0.04 = 1.26 seconds.
    // Until then the step's reference keeps the shape alive.
    node->run(
        pane::Sequence::create({pane::delay(float(shape->get_Duration()) / 1000 - first - kEmpty),
                                RemoveShapeAction::create(shape)}));
    return shape->get_Sprite();
}

Shape::Hit HitTestByTexture(pane::Vec2 point, pane::Vec2 location, const pane::Sprite* sprite,
                            const pane::Rect& box) {
    const pane::Vec2 local = point - location;
    if (!sprite || !box.contains(local) || sprite->scaleX() == 0 || sprite->scaleY() == 0)
        return Shape::kOutside;
    if (!sprite->texture()) return Shape::kInBox;
    // Undoes scale and mirroring, then counts from the sprite's corner: local (20, 10) at scale 2
    // with the anchor at (32, 32) gives (42, 37).
    const pane::Vec2 inSprite = pane::Vec2{local.x / sprite->scaleX(), local.y / sprite->scaleY()} +
                                sprite->anchorInPoints();
    const pane::Rect& part = sprite->textureRect(); // the texture's y axis points down
    return sprite->texture()->hitTest(int(part.left() + inSprite.x), int(part.top() - inSprite.y))
               ? Shape::kOpaque
               : Shape::kInBox;
}

pane::Rect BoundBox(const pane::Sprite& sprite) {
    const auto [width, height] = sprite.contentSize();
    const auto along = [](float length, float anchor, float scale, float& origin) {
        const float size = std::abs(std::trunc(scale * length));
        // A negative scale mirrors the box about the anchor: length 100 with anchor 0.25 spans -25
        // to 75 at scale 1, and -75 to 25 at scale -1.
        origin = scale > 0 ? -size * anchor : size * anchor - size;
        return size;
    };
    pane::Rect box;
    box.size.width = along(width, sprite.anchor().x, sprite.scaleX(), box.origin.x);
    box.size.height = along(height, sprite.anchor().y, sprite.scaleY(), box.origin.y);
    return box;
}

} // namespace Hollowmere::ShapeFunction
