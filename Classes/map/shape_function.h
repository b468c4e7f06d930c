#pragma once

#include "Classes/map/shape.h"
#include "engine/sprite.h"

/** What shapes have in common with all that shows pictures of the map. */
namespace Hollowmere::ShapeFunction {

/** A sprite that plays the animation for ever; null when anything is missing. */
pane::Sprite* CreateFromTpxml(const char* path);
/** Plays an animation once at a point of a node. A still picture is gone in the next frame. */
void AddDelayRemoveShape(pane::Node* node, const XString& file, pane::Vec2 point, int z,
                         float scale, bool mirrored);

/** `box` is relative to the location. */
Shape::Hit HitTestByTexture(pane::Vec2 point, pane::Vec2 location, const pane::Sprite* sprite,
                            const pane::Rect& box);
/** In whole points, relative to where the sprite is. */
pane::Rect BoundBox(const pane::Sprite& sprite);

} // namespace Hollowmere::ShapeFunction
