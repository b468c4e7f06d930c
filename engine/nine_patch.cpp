#include "engine/nine_patch.h"

#include "engine/canvas.h"

#include <algorithm>

namespace pane {
namespace {

/** The borders of the three pieces along one axis, on the node and in the texture. */
struct Cuts {
    float place[4], source[4];
};

/** `first` and `last` are the lengths of the pieces that do not stretch; they shrink when the node
 *  is shorter than their sum. */
Cuts cut(float length, float first, float last, float sourceBegin, float sourceLength) {
    const float shrink = std::min(1.f, length / std::max(first + last, 1e-6f));
    return {{0, first * shrink, length - last * shrink, length},
            {sourceBegin, sourceBegin + first, sourceBegin + sourceLength - last,
             sourceBegin + sourceLength}};
}

} // namespace

NinePatch::NinePatch() {
    setAnchor({0.5f, 0.5f});
}

NinePatch* NinePatch::create() {
    return pooled<NinePatch>();
}

NinePatch* NinePatch::create(const char* path, const Rect& part, const Rect& center) {
    return pooled<NinePatch>(path, part, center);
}

bool NinePatch::init(const char* path, const Rect& part, const Rect& center) {
    return init(TextureStore::shared().load(path), part, center);
}

bool NinePatch::init(Texture* texture, const Rect& part, const Rect& center) {
    texture_ = texture;
    if (!texture) return false;
    part_ = part.empty() ? Rect({}, texture->size()) : part;
    const Size size = part_.size;
    center_ = center.empty()
                  ? Rect(size.width / 3, size.height / 3, size.width / 3, size.height / 3)
                  : center;
    setContentSize(size);
    return true;
}

void NinePatch::draw() {
    if (texture_ && opacity() > 0) drawPieces();
    Node::draw();
}

void NinePatch::drawPieces() const {
    const Size size = contentSize();
    if (size.width <= 0 || size.height <= 0) return;
    const Cuts x = cut(size.width, center_.left(), part_.size.width - center_.right(), part_.left(),
                       part_.size.width);
    // The texture's y axis points down, the node's points up.
    const Cuts y = cut(size.height, part_.size.height - center_.top(), center_.bottom(),
                       -part_.top(), part_.size.height);

    Vertex corners[9 * 4];
    Vertex* next = corners;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (row == 1 && column == 1 && !showCenter_) continue;
            for (const int up : {0, 1})
                for (const int right : {0, 1})
                    *next++ = {x.place[column + right], y.place[row + up],
                               x.source[column + right] / float(texture_->width()),
                               -y.source[row + up] / float(texture_->height()), tint()};
        }
    toView(corners, int(next - corners), drawTransform());
    Canvas::shared().quads(texture_, corners, int(next - corners) / 4);
}

} // namespace pane
