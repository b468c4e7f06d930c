/*
 * Draws part of a sprite's picture by building quads from its texture, without asking the sprite
 * to draw itself. The layout and the percentage decide which part `draw` shows: `addBar` makes one
 * rectangle, `addSweep` a fan of triangles around the midpoint. Both work in fractions of the
 * picture and leave it to `at` to turn these into positions and texture coordinates. Colour and
 * opacity are kept by the sprite alone, so the bar only passes them on.
 */
#include "engine/progress.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pane {
namespace {

struct Layout {
    ProgressBar::Kind kind;
    Vec2 midpoint, changeRate;
    bool reversed;
};
// The position in this table is the number that `setLayoutType` takes, so the order matters. A
// change rate of 0 along an axis shows the whole extent there; radial layouts don't use the rate.
constexpr Layout layouts[] = {
    {ProgressBar::Radial, {0.5f, 0.5f}, {}, false}, // clockwise
    {ProgressBar::Radial, {0.5f, 0.5f}, {}, true},  // counter-clockwise
    {ProgressBar::Bar, {0, 0}, {1, 0}, false},      // from left
    {ProgressBar::Bar, {1, 0}, {1, 0}, false},      // from right
    {ProgressBar::Bar, {0, 0}, {0, 1}, false},      // from the bottom
    {ProgressBar::Bar, {0, 1}, {0, 1}, false},      // from the top
};

/** Begin and end of the shown part along one axis, as fractions. */
std::pair<float, float> span(float midpoint, float changeRate, float share) {
    // With a rate of 1 and a share of 0.25, a quarter is shown: 0 to 0.25 from midpoint 0, 0.75 to
    // 1 from midpoint 1, and 0.375 to 0.625 from the middle. A rate of 0 gives 0 to 1 for any
    // share.
    const float shown = 1 - changeRate * (1 - share);
    return {midpoint * (1 - shown), midpoint + (1 - midpoint) * shown};
}

/** Where the ray from `from` meets the edge of the unit square; angle 0 is up, then clockwise. */
Vec2 edgePoint(Vec2 from, float angle) {
    const Vec2 way{std::sin(angle), std::cos(angle)};
    const auto reach = [](float at, float step) {
        // A ray parallel to this pair of sides never meets them; the huge reach lets the other
        // axis win and avoids a division by almost 0.
        if (std::abs(step) < 1e-6f) return 1e6f;
        return ((step > 0 ? 1 : 0) - at) / step;
    };
    // The nearer side is the one that the ray hits. From the centre, a quarter turn reaches the
    // right side after 0.5, at (1, 0.5).
    return from + way * std::min(reach(from.x, way.x), reach(from.y, way.y));
}

} // namespace

ProgressBar::ProgressBar() {
    setAnchor({0.5f, 0.5f});
}

ProgressBar* ProgressBar::create(Sprite* sprite) {
    return pooled<ProgressBar>(sprite);
}

bool ProgressBar::init(Sprite* sprite) {
    setSprite(sprite);
    return true;
}

void ProgressBar::setPercentage(float percentage) {
    percentage_ = std::clamp(percentage, 0.f, 100.f);
}

void ProgressBar::setSprite(Sprite* sprite) {
    // The sprite isn't made a child here; it only supplies picture, colour and size. Without one
    // the content size stays as it was, and `draw` shows no picture.
    sprite_ = sprite;
    if (!sprite) return;
    const Size size = sprite->contentSize();
    setContentSize({size.width * sprite->scaleX(), size.height * sprite->scaleY()});
}

void ProgressBar::setLayoutType(int type) {
    const bool known = type >= 0 && type < int(std::size(layouts));
    // Unknown numbers mean layout 2, from the left. The layout replaces the midpoint too, so a
    // midpoint of one's own has to be set afterwards.
    const Layout& layout = layouts[known ? type : 2];
    kind_ = layout.kind;
    midpoint_ = layout.midpoint;
    changeRate_ = layout.changeRate;
    reversed_ = layout.reversed;
}

Rgb ProgressBar::color() const {
    return sprite_ ? sprite_->color() : Rgb{};
}
void ProgressBar::setColor(Rgb color) {
    if (sprite_) sprite_->setColor(color);
}
uint8_t ProgressBar::opacity() const {
    return sprite_ ? sprite_->opacity() : 255;
}
void ProgressBar::setOpacity(uint8_t opacity) {
    if (sprite_) sprite_->setOpacity(opacity);
}

void ProgressBar::draw() {
    if (sprite_ && sprite_->texture() && percentage_ > 0) {
        static std::vector<Vertex> corners; // static, so that its memory is reused
        corners.clear();
        kind_ == Bar ? addBar(corners) : addSweep(corners);
        toView(corners.data(), int(corners.size()), drawTransform());
        Canvas::shared().quads(sprite_->texture(), corners.data(), int(corners.size() / 4),
                               sprite_->blend(), sprite_->program());
    }
    Node::draw();
}

/** The vertex of the picture at a fraction of its width and height. */
Vertex ProgressBar::at(Vec2 fraction) const {
    // Corners 0 and 3 are taken as the opposite ones at fractions (0, 0) and (1, 1). Interpolating
    // between them stays within the sprite's part of a shared texture: u from 0.25 to 0.75 gives
    // 0.5 in the middle. The caller makes sure that there is a sprite.
    Vertex whole[4];
    sprite_->corners(whole);
    const Size size = contentSize();
    return {fraction.x * size.width, fraction.y * size.height,
            std::lerp(whole[0].u, whole[3].u, fraction.x),
            std::lerp(whole[0].v, whole[3].v, fraction.y), whole[0].color};
}

void ProgressBar::addBar(std::vector<Vertex>& corners) const {
    // Both axes go the same way. At 25 percent from the left, x runs from 0 to 0.25 while y, with
    // its rate of 0, runs from 0 to 1.
    const auto [left, right] = span(midpoint_.x, changeRate_.x, percentage_ / 100);
    const auto [bottom, top] = span(midpoint_.y, changeRate_.y, percentage_ / 100);
    for (const float y : {bottom, top})
        for (const float x : {left, right}) corners.push_back(at({x, y}));
}

// Goes round from straight above the midpoint and adds a triangle for each corner of the picture
// that it passes, then a last one up to the exact end. At 30 percent the end is at 108 degrees:
// from the centre, the corner at 45 is passed, the one at 135 is not, so two triangles are made.
void ProgressBar::addSweep(std::vector<Vertex>& corners) const {
    constexpr float kRound = 2 * std::numbers::pi_v<float>;
    const float end = kRound * percentage_ / 100;
    const float turn = reversed_ ? -1 : 1;
    Vec2 last = edgePoint(midpoint_, 0);
    const auto addUpTo = [&](Vec2 next) {
        // A triangle is a quad with two equal corners.
        for (const Vec2 corner : {midpoint_, last, next, next}) corners.push_back(at(corner));
        last = next;
    };
    const Vec2 clockwise[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
    for (int i = 0; i < 4; ++i) {
        // The corners must come in the order in which the sweep meets them, since the first one
        // beyond the end stops the loop.
        const Vec2 corner = clockwise[reversed_ ? 3 - i : i];
        const Vec2 way = corner - midpoint_;
        float angle = turn * std::atan2(way.x, way.y);
        // `atan2` gives angles from minus to plus half a turn; the top left corner at -45 degrees
        // becomes 315, the last in a clockwise sweep.
        if (angle < 0) angle += kRound;
        if (angle >= end) break;
        addUpTo(corner);
    }
    addUpTo(edgePoint(midpoint_, turn * end));
}

} // namespace pane
