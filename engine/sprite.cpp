/*
 * Draws a rectangle of a texture as one tinted quad. The create functions lead to an init, which
 * ends in setTexture() and, for a part, setTextureRect(). That rectangle sets both the content
 * size and the texture coordinates that corners() computes for draw().
 */
#include "engine/sprite.h"

namespace pane {

Sprite::Sprite() {
    setAnchor({0.5f, 0.5f});
}

Sprite* Sprite::create() {
    return pooled<Sprite>();
}
Sprite* Sprite::create(const char* path) {
    return pooled<Sprite>(path);
}
Sprite* Sprite::create(const char* path, const Rect& rect) {
    return pooled<Sprite>(path, rect);
}
Sprite* Sprite::create(Texture* texture) {
    return pooled<Sprite>(texture);
}
Sprite* Sprite::create(Texture* texture, const Rect& rect) {
    return pooled<Sprite>(texture, rect);
}

bool Sprite::init(const char* path) {
    return init(TextureStore::shared().load(path));
}

bool Sprite::init(const char* path, const Rect& rect) {
    return init(TextureStore::shared().load(path), rect);
}

bool Sprite::init(Texture* texture) {
    setTexture(texture);
    return texture != nullptr;
}

bool Sprite::init(Texture* texture, const Rect& rect) {
    // This selects the whole texture, so the given rectangle has to be set after it.
    if (!init(texture)) return false;
    setTextureRect(rect);
    return true;
}

void Sprite::setTexture(Texture* texture) {
    texture_ = texture;
    setTextureRect({{}, texture ? texture->size() : Size{}});
}

void Sprite::setTextureRect(const Rect& rect) {
    rect_ = rect;
    setContentSize(rect.size);
}

void Sprite::setCutout(Cutout* cutout) {
    // Without a cutout the texture becomes null and the size empty.
    setTexture(cutout ? cutout->texture() : nullptr);
    if (cutout) setTextureRect(cutout->rect());
}

void Sprite::corners(Vertex out[4]) const {
    // The size 1 x 1 avoids a division by zero when there is no texture.
    const Size whole = texture_ ? texture_->size() : Size{1, 1};
    // In a 100 x 200 texture, a rectangle at (10, 20) of 30 x 40 gives left 0.1, right 0.4, top
    // 0.1 and bottom 0.3.
    const float left = rect_.left() / whole.width, right = rect_.right() / whole.width;
    const float top = rect_.origin.y / whole.height; // the texture's y axis points down
    const float bottom = (rect_.origin.y + rect_.size.height) / whole.height;
    const auto [width, height] = rect_.size;
    out[0] = {0, 0, left, bottom, tint()};
    out[1] = {width, 0, right, bottom, tint()};
    out[2] = {0, height, left, top, tint()};
    out[3] = {width, height, right, top, tint()};
}

void Sprite::draw() {
    if (texture_ && opacity() > 0) {
        Vertex quad[4];
        corners(quad);
        // Changes the local copy, so corners() keeps giving positions in node space.
        toView(quad, 4, drawTransform());
        Canvas::shared().quads(texture_, quad, 1, blend_, program_);
    }
    Node::draw();
}

} // namespace pane
