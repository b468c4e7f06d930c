#include "engine/wide_picture.h"

#include "engine/loop.h"

namespace pane {

namespace {

constexpr int kSides = 0x51de; // tag

/** Draws the picture of its parent again on both sides, as the parent looks at the moment. */
class MirroredSides : public Node {
public:
    void draw() override {
        const auto& picture = static_cast<const Sprite&>(*parent());
        if (!picture.texture() || picture.opacity() == 0) return;
        for (const float edge : {0.f, picture.contentSize().width}) {
            Vertex quad[4];
            picture.corners(quad);
            for (Vertex& corner : quad) corner.x = 2 * edge - corner.x;
            toView(quad, 4, drawTransform());
            Canvas::shared().quads(picture.texture(), quad, 1, picture.blend(), picture.program());
        }
    }
};

} // namespace

void continueAside(Sprite& picture) {
    const Loop& loop = Loop::shared();
    const float width = picture.contentSize().width;
    picture.removeChildByTag(kSides);
    if (width >= loop.windowSize().width && width < loop.visibleSize().width)
        picture.addChild(pooled<MirroredSides>(), 0, kSides);
}

Rect coveredBy(const Sprite& picture) {
    const auto [width, height] = picture.contentSize();
    if (!picture.childByTag(kSides)) return {0, 0, width, height};
    return {-width, 0, 3 * width, height};
}

} // namespace pane
