#include "engine/wide_picture.h"

#include "engine/loop.h"

namespace pane {

namespace {

constexpr int kSides = 0x51de; // tags
constexpr int kTop = 0x51df;

/** Draws the picture of its parent again on both sides, as the parent looks at the moment. It fades
 *  towards the edges of the screen, so that nobody notices a second lantern. */
class MirroredSides : public Node {
public:
    void draw() override {
        const auto& picture = static_cast<const Sprite&>(*parent());
        if (!picture.texture() || picture.opacity() == 0) return;
        const Affine place = drawTransform();
        const float width = picture.contentSize().width;
        const float beyond = (Loop::shared().visibleSize().width / place.a - width) / 2;
        if (!(beyond > 0 && beyond < width)) return;
        Vertex whole[4];
        picture.corners(whole);
        // From the picture's edge to the screen's edge, and on from there for a shaking camera.
        const Column left[] = {{0, 1}, {beyond, kDark}, {width, kDark}};
        const Column right[] = {{width, 1}, {width - beyond, kDark}, {0, kDark}};
        for (const Column* columns : {left, right}) {
            Vertex quads[8];
            for (int i = 0; i < 8; ++i)
                quads[i] = mirrored(whole, columns[i / 4 + i % 2], i % 4 / 2, columns[0].x);
            toView(quads, 8, place);
            Canvas::shared().quads(picture.texture(), quads, 2, picture.blend(), picture.program());
        }
    }

private:
    static constexpr float kDark = 0.1f;
    struct Column {
        float x, light;
    };

    /** The vertex of the picture at that column, in the lower (0) or upper (1) row, behind the
     *  mirror at `edge`. */
    static Vertex mirrored(const Vertex whole[4], const Column& column, int row, float edge) {
        const Vertex &from = whole[2 * row], &to = whole[2 * row + 1];
        Vertex vertex = from;
        vertex.x = 2 * edge - column.x;
        vertex.u += (to.u - from.u) * (column.x - from.x) / (to.x - from.x);
        for (uint8_t* channel : {&vertex.color.r, &vertex.color.g, &vertex.color.b})
            *channel = uint8_t(float(*channel) * column.light);
        return vertex;
    }
};

/** Draws the uppermost line of its parent again, up to the upper edge of the screen. */
class RaisedTop : public Node {
public:
    void draw() override {
        const auto& picture = static_cast<const Sprite&>(*parent());
        if (!picture.texture() || picture.opacity() == 0) return;
        const Affine place = drawTransform();
        Vertex quad[4];
        picture.corners(quad);
        for (int i : {0, 1}) {
            quad[i].y = quad[i + 2].y;
            quad[i].v = quad[i + 2].v += 0.5f / picture.texture()->size().height;
            quad[i + 2].y = Loop::shared().visibleSize().height / place.d;
            for (uint8_t* channel :
                 {&quad[i + 2].color.r, &quad[i + 2].color.g, &quad[i + 2].color.b})
                *channel /= 2;
        }
        toView(quad, 4, place);
        Canvas::shared().quads(picture.texture(), quad, 1, picture.blend(), picture.program());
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

void continueUp(Sprite& picture) {
    const Loop& loop = Loop::shared();
    const float height = picture.contentSize().height * picture.scaleY();
    picture.removeChildByTag(kTop);
    if (height >= loop.windowSize().height && height < loop.visibleSize().height)
        picture.addChild(pooled<RaisedTop>(), 0, kTop);
}

Rect coveredBy(const Sprite& picture) {
    const auto [width, height] = picture.contentSize();
    if (!picture.childByTag(kSides)) return {0, 0, width, height};
    return {-width, 0, 3 * width, height};
}

} // namespace pane
