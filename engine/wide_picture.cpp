/*
 * Fills the space around a picture on screens that show more than the design, by adding child
 * nodes that draw there. Each function removes its earlier child by tag and adds a new one only if
 * the sizes call for it, so it can be called again after a change without stacking children. The
 * mirrored sides and the raised top read the parent's corners, blend and program at every draw, so
 * they follow its changes.
 */
#include "engine/wide_picture.h"

#include "engine/loop.h"

namespace pane {

namespace {

constexpr int kSides = 0x51de; // tags
constexpr int kTop = 0x51df;
constexpr int kDarkness = 0x51e0;

/** Draws the picture of its parent again on both sides, as the parent looks at the moment. */
class MirroredSides : public Node {
public:
    void draw() override {
        // The cast is unchecked: this node may only be a child of a Sprite, which holds because
        // the functions below add it to nothing else.
        const auto& picture = static_cast<const Sprite&>(*parent());
        if (!picture.texture() || picture.opacity() == 0) return;
        for (const float edge : {0.f, picture.contentSize().width}) {
            Vertex quad[4];
            picture.corners(quad);
            // Reflects x at the edge. For a width of 1280, the left copy spans -1280 to 0 and the
            // right one 1280 to 2560. The corners are fetched anew for each side, since this
            // changes them.
            for (Vertex& corner : quad) corner.x = 2 * edge - corner.x;
            toView(quad, 4, drawTransform());
            Canvas::shared().quads(picture.texture(), quad, 1, picture.blend(), picture.program());
        }
    }
};

/** Darkness from both sides of its area to the edges of the screen. */
class DarkSides : public Node {
public:
    void draw() override {
        const Affine place = drawTransform();
        const auto [width, height] = contentSize();
        // Dividing by the horizontal scale turns the visible width into this node's units. With
        // 1600 visible, scale 1 and width 1280, 160 remain on each side.
        const float beyond = (Loop::shared().visibleSize().width / place.a - width) / 2;
        if (beyond <= 0) return;
        const auto* picture = dynamic_cast<const Sprite*>(parent());
        const int opacity = picture ? picture->opacity() : 255;
        // The last part is for a shaking camera.
        const struct {
            float distance;
            int dark;
        } columns[] = {{0, 0}, {beyond / 2, 170}, {beyond, 230}, {beyond * 2, 230}};
        for (const bool right : {false, true}) {
            Vertex quads[12];
            for (int i = 0; i < 12; ++i) {
                // Three quads share four columns: quad 0 uses columns 0 and 1, quad 1 uses 1 and
                // 2, quad 2 uses 2 and 3. With 160 beyond, they lie at distances 0, 80, 160 and
                // 320.
                const auto [distance, dark] = columns[i / 4 + i % 2];
                quads[i] = {right ? width + distance : -distance,
                            i % 4 < 2 ? 0 : height,
                            0,
                            0,
                            {0, 0, 0, uint8_t(dark * opacity / 255)}};
            }
            toView(quads, 12, place);
            Canvas::shared().quads(nullptr, quads, 3);
        }
    }
};

/** Draws the uppermost line of its parent again above it, and fades there. */
class RaisedTop : public Node {
public:
    void draw() override {
        const auto& picture = static_cast<const Sprite&>(*parent());
        if (!picture.texture() || picture.opacity() == 0) return;
        Vertex quad[4];
        picture.corners(quad);
        for (int i : {0, 1}) {
            // The lower corners become copies of the upper ones before those are raised, so both
            // rows have the same v and one line of the texture is stretched over 130 points. Only
            // the raised corners are cleared, which makes the fade.
            Vertex &lower = quad[i], &upper = quad[i + 2];
            upper.v += 0.5f / picture.texture()->size().height; // the middle of that line
            lower = upper;
            upper.y += 130;
            upper.color = {0, 0, 0, 0};
        }
        toView(quad, 4, drawTransform());
        Canvas::shared().quads(picture.texture(), quad, 1, picture.blend(), picture.program());
    }
};

} // namespace

void continueAside(Sprite& picture) {
    const Loop& loop = Loop::shared();
    const float width = picture.contentSize().width;
    picture.removeChildByTag(kSides);
    // A narrower picture is no full background, and one as wide as the visible area leaves no gap.
    if (width >= loop.windowSize().width && width < loop.visibleSize().width)
        picture.addChild(pooled<MirroredSides>(), 0, kSides);
}

void continueLayerAside(Sprite& background) {
    const Loop& loop = Loop::shared();
    background.removeChildByTag(kSides);
    if (loop.visibleSize().width > loop.windowSize().width)
        background.addChild(pooled<MirroredSides>(), 0, kSides);
}

void darkenAside(Node& node, Size area, int z) {
    const Loop& loop = Loop::shared();
    node.removeChildByTag(kDarkness);
    if (area.width < loop.windowSize().width || area.width >= loop.visibleSize().width) return;
    auto* sides = pooled<DarkSides>();
    sides->setContentSize(area);
    node.addChild(sides, z, kDarkness);
}

void continueUp(Sprite& picture) {
    const Loop& loop = Loop::shared();
    // The height counts as scaled: 480 at a scale of 1.5 is compared as 720.
    const float height = picture.contentSize().height * picture.scaleY();
    picture.removeChildByTag(kTop);
    if (height >= loop.windowSize().height && height < loop.visibleSize().height)
        picture.addChild(pooled<RaisedTop>(), 0, kTop);
}

Rect coveredBy(const Sprite& picture) {
    const auto [width, height] = picture.contentSize();
    if (!picture.childByTag(kSides)) return {0, 0, width, height};
    // One copy of the full width lies on each side, so a width of 1280 covers -1280 to 2560.
    return {-width, 0, 3 * width, height};
}

} // namespace pane
