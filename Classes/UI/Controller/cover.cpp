/*
 * Tells whether a dialog hides what is below it, and whether a node can be seen within a screen.
 * One picture must cover everything alone; several that do so together don't count.
 */
#include "Classes/UI/Controller/cover.h"

#include "engine/loop.h"
#include "engine/sprite.h"

#include <algorithm>

namespace Hollowmere {

static bool isSolid(const pane::Sprite& picture) {
    return picture.visible() && picture.opacity() == 255 && picture.texture() &&
           picture.texture()->solid() && !picture.program() && picture.blend() == pane::Blend();
}

static bool fillsScreen(const pane::Sprite& picture) {
    const pane::Loop& loop = pane::Loop::shared();
    const pane::Vec2 low = loop.visibleOrigin();
    const auto [width, height] = loop.visibleSize();
    const pane::Affine world = picture.worldTransform();
    const pane::Rect place = world.apply({{}, picture.contentSize()});
    // Without rotation or skew the rectangle is exact, and two opposite corners are enough. The
    // bounds of a turned picture could contain the screen while its corners leave gaps.
    return world.b == 0 && world.c == 0 && place.contains(low) &&
           place.contains(low + pane::Vec2{width, height});
}

bool coversScreen(const pane::Node& dialog) {
    return dialog.visible() && std::ranges::any_of(dialog.children(), [](const pane::Node* child) {
               const auto* picture = dynamic_cast<const pane::Sprite*>(child);
               return picture && isSolid(*picture) && fillsScreen(*picture);
           });
}

bool isShownIn(const pane::Node& screen, const pane::Node* node) {
    while (node && node != &screen && node->visible()) node = node->parent();
    // The walk stops early at a hidden node or at null, and both give false.
    return node == &screen;
}

} // namespace Hollowmere
