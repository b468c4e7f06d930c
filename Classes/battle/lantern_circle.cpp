/*
 * Covers a rectangle with darkness and opens a round hole in it, frame by frame. The update
 * advances openFor_, a share from 0 to 1, and draw turns it into three bands of quads around the
 * middle; inside the first ring nothing is drawn.
 */
#include "Classes/battle/lantern_circle.h"

#include "engine/canvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Hollowmere {

LanternCircle* LanternCircle::create(pane::Size size) {
    LanternCircle* circle = pane::pooled<LanternCircle>();
    circle->setContentSize(size);
    circle->scheduleUpdate();
    return circle;
}

void LanternCircle::update(float seconds) {
    constexpr float kLongest = 0.05f; // a long first frame would swallow the beginning
    constexpr float kOpening = 0.55f;
    // Divided by kOpening, so 1 means fully open. With steps capped at 0.05 seconds, even slow
    // frames need at least eleven updates.
    openFor_ += std::min(seconds, kLongest) / kOpening;
    if (openFor_ >= 1) removeFromParent();
}

void LanternCircle::draw() {
    constexpr pane::Rgba kDark{8, 9, 18, 255}, kFlame{255, 176, 84, 255}, kClear{255, 196, 110, 0};
    const auto [width, height] = contentSize();
    const float whole = std::hypot(width, height) / 2;
    // Squared, so the circle starts slowly. In a rectangle of 600 by 800, whole is 500, and half
    // the time gives a radius of only 125.
    const float open = whole * openFor_ * openFor_;
    // The light's edge, from inside to outside; the last ring reaches beyond all corners.
    const struct {
        float radius;
        pane::Rgba color;
    } rings[] = {
        {open, kClear}, {open + 16, kFlame}, {open + 70, kDark}, {open + 2 * whole, kDark}};
    constexpr int kParts = 72;
    const auto corner = [&, width = width, height = height](int part, int ring) {
        const float angle = 2 * std::numbers::pi_v<float> * float(part) / kParts;
        const auto& [radius, color] = rings[ring];
        return pane::Vertex{width / 2 + radius * std::cos(angle),
                            height / 2 + radius * std::sin(angle), 0, 0, color};
    };
    std::vector<pane::Vertex> corners;
    // Three bands of 72 parts make 216 quads. Each takes two corners on the inner ring, then two
    // on the outer one; another order would twist it.
    for (int ring = 0; ring + 1 < int(std::size(rings)); ++ring)
        for (int part = 0; part < kParts; ++part)
            for (const auto& [aside, outside] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 1}})
                corners.push_back(corner(part + aside, ring + outside));
    pane::toView(corners.data(), int(corners.size()), pane::drawTransform());
    pane::Canvas::shared().quads(nullptr, corners.data(), int(corners.size()) / 4);
    Node::draw();
}

} // namespace Hollowmere
