/*
 * Draws a red frame along the borders of its rectangle that fades towards the middle. Whoever owns
 * it sets the strength, and draw turns that into the opacity of the outer corners.
 */
#include "Classes/battle/red_edges.h"

#include "engine/canvas.h"

namespace Hollowmere {

RedEdges* RedEdges::create(pane::Size size) {
    RedEdges* edges = pane::pooled<RedEdges>();
    edges->setContentSize(size);
    return edges;
}

void RedEdges::draw() {
    constexpr float kWidth = 0.22f; // of the screen's height
    constexpr float kOpacity = 115;
    // At zero strength the whole method is skipped, including the drawing of the base class.
    if (strength_ <= 0) return;
    const auto [width, height] = contentSize();
    const float inset = kWidth * height;
    // Full strength gives an opacity of 115, half gives 57. The inner corners keep the same red at
    // opacity 0, so only the opacity changes across the edge.
    const pane::Rgba red{214, 24, 16, uint8_t(kOpacity * strength_)}, clear{214, 24, 16, 0};
    // Around the screen; the fourth edge ends where the first one begins.
    const pane::Vec2 outside[] = {{0, 0}, {width, 0}, {width, height}, {0, height}, {0, 0}};
    const pane::Vec2 inside[] = {{inset, inset},
                                 {width - inset, inset},
                                 {width - inset, height - inset},
                                 {inset, height - inset},
                                 {inset, inset}};
    std::vector<pane::Vertex> corners;
    // Each edge is a quad of two outer and two inner corners. Neighbours share their slanted
    // sides, so they meet without overlapping.
    for (int edge = 0; edge < 4; ++edge) {
        for (const int end : {edge, edge + 1})
            corners.push_back({outside[end].x, outside[end].y, 0, 0, red});
        for (const int end : {edge, edge + 1})
            corners.push_back({inside[end].x, inside[end].y, 0, 0, clear});
    }
    pane::toView(corners.data(), int(corners.size()), pane::drawTransform());
    pane::Canvas::shared().quads(nullptr, corners.data(), int(corners.size()) / 4);
    Node::draw();
}

} // namespace Hollowmere
