#include "engine/canvas.h"

#include <GLES2/gl2.h>

#include <vector>

namespace pane {
namespace {

Affine transform;
Rgba drawColor;

void draw(const float* points, int count, bool strip) {
    static std::vector<float> transformed;
    transformed.clear();
    for (int i = 0; i < count; ++i) {
        const Vec2 point = transform.apply(Vec2{points[2 * i], points[2 * i + 1]});
        transformed.insert(transformed.end(), {point.x, point.y});
    }
    Canvas::shared().lines(transformed.data(), count, strip, drawColor);
}

} // namespace

void setDrawColor(Rgba color) {
    drawColor = color;
}

void setDrawColor(uint32_t packed) {
    drawColor = {uint8_t(packed), uint8_t(packed >> 8), uint8_t(packed >> 16),
                 uint8_t(packed >> 24)};
}

void setLineWidth(float pixels) {
    glLineWidth(pixels);
}

const Affine& drawTransform() {
    return transform;
}
void setDrawTransform(const Affine& to) {
    transform = to;
}

} // namespace pane

void DrawLines(const float* points, int segments) {
    if (segments > 0) pane::draw(points, segments * 2, false);
}

void DrawLineStrips(const float* points, int segments) {
    if (segments > 0) pane::draw(points, segments + 1, true);
}
