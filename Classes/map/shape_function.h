#pragma once

#include "Classes/map/shape.h"
#include "engine/sprite.h"

/** Functions that shapes share with other code that shows pictures of the map. */
namespace Hollowmere::ShapeFunction {

/** A sprite that repeats the animation for ever; null when the file or its texture is missing. */
pane::Sprite* CreateFromTpxml(const char* path);
/** Plays an animation once at a point of a node, without its first seconds, and returns its sprite;
 *  null without a node. A still picture disappears in the next frame. */
pane::Sprite* AddDelayRemoveShape(pane::Node* node, const XString& file, pane::Vec2 point, int z,
                                  float scale, bool mirrored, float first = 0);

/** `box` is relative to the location. */
Shape::Hit HitTestByTexture(pane::Vec2 point, pane::Vec2 location, const pane::Sprite* sprite,
                            const pane::Rect& box);
/** In whole points, relative to the sprite's position. */
pane::Rect BoundBox(const pane::Sprite& sprite);

} // namespace Hollowmere::ShapeFunction
