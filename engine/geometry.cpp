/*
 * Computes lengths, overlaps and affine transforms. Transforms are combined by the product, undone
 * by the inverse and applied to rectangles as bounding boxes; results depend on the operands
 * alone.
 */
#include "engine/geometry.h"

#include <algorithm>
#include <cmath>

namespace pane {

float Vec2::length() const {
    return std::hypot(x, y);
}

Rect Rect::intersection(const Rect& other) const {
    const float l = std::max(left(), other.left());
    const float b = std::max(bottom(), other.bottom());
    // Rectangles that lie apart get size 0, not a negative one: spans 0 to 10 and 20 to 30 give
    // max(0, 10 - 20) = 0.
    return {l, b, std::max(0.f, std::min(right(), other.right()) - l),
            std::max(0.f, std::min(top(), other.top()) - b)};
}

Affine Affine::operator*(const Affine& inner) const {
    const Vec2 origin = apply(Vec2{inner.tx, inner.ty});
    return {a * inner.a + c * inner.b,
            b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,
            b * inner.c + d * inner.d,
            origin.x,
            origin.y};
}

Affine Affine::inverse() const {
    const float determinant = a * d - b * c;
    const float scale = 1 / determinant;
    // A determinant as small as 1e-40 has an infinite reciprocal in float, so it counts as zero
    // too.
    if (determinant == 0 || !std::isfinite(scale)) return {0, 0, 0, 0, 0, 0};
    return {d * scale,
            -b * scale,
            -c * scale,
            a * scale,
            (c * ty - d * tx) * scale,
            (b * tx - a * ty) * scale};
}

Rect Affine::apply(const Rect& rect) const {
    // With braces minmax returns values; two plain arguments would give references to expired
    // temporaries. A negative factor swaps the ends.
    const auto [left, right] = std::minmax({a * rect.left(), a * rect.right()});
    const auto [lean1, lean2] = std::minmax({c * rect.bottom(), c * rect.top()});
    const auto [rise1, rise2] = std::minmax({b * rect.left(), b * rect.right()});
    const auto [bottom, top] = std::minmax({d * rect.bottom(), d * rect.top()});
    return {left + lean1 + tx, rise1 + bottom + ty, right - left + lean2 - lean1,
            rise2 - rise1 + top - bottom};
}

} // namespace pane
