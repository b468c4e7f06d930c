/*
 * Turns cubic curves into the outlines of strokes and shades painted layers by the slopes of their
 * silhouettes. A ribbon walks a curve through its points and normals, and a taper supplies the
 * ribbon with widths. The relief functions soften the alpha of a layer into a height field, then
 * recolour pixels in place, while the shadow is laid on the picture before the layer covers it.
 * Reaches arrive in units and are multiplied by kFine here. Pixels hold colour multiplied by
 * alpha, so no channel may exceed the alpha.
 */
#include "tools/figures/portrait_brush.h"

#include "tools/painting/effects.h"
#include "tools/painting/field.h"
#include "tools/painting/paths.h"

#include <cmath>

using namespace palette;

Spot Curve::at(double part) const {
    const double rest = 1 - part;
    return points[0] * (rest * rest * rest) + points[1] * (3 * rest * rest * part) +
           points[2] * (3 * rest * part * part) + points[3] * (part * part * part);
}

// Measures the direction between two places 0.01 to either side, clamped at the ends, and turns it
// by a quarter. A curve that runs right has a normal that points down. Where both places coincide,
// the lower limit of the length avoids a division by zero and the normal is 0,0.
Spot Curve::normal(double part) const {
    const Spot way = at(std::min(part + 0.01, 1.0)) - at(std::max(part - 0.01, 0.0));
    const double length = std::max(way.length(), 1e-6);
    return {-way.y / length, way.x / length};
}

Curve Curve::mix(const Curve& other, double share) const {
    Curve mixed = *this;
    for (size_t i = 0; i < points.size(); ++i)
        mixed.points[i] = points[i] + (other.points[i] - points[i]) * share;
    return mixed;
}

// A piece of a cubic is itself a cubic, fixed by its ends and its slopes there, so the inner
// points lie a third of the scaled slope away from the ends.
Curve Curve::part(double from, double to) const {
    const auto slope = [this](double place) {
        const double rest = 1 - place;
        return (points[1] - points[0]) * (3 * rest * rest) +
               (points[2] - points[1]) * (6 * rest * place) +
               (points[3] - points[2]) * (3 * place * place);
    };
    const double third = (to - from) / 3;
    return {{at(from), at(from) + slope(from) * third, at(to) - slope(to) * third, at(to)}};
}

// Goes along one side and back along the other, 21 spots each. The widths are worked out at once,
// so whatever `half` refers to need not outlive this call. The path starts with a line, so the pen
// must have no open path.
Path ribbon(const Curve& way, const std::function<double(double)>& half) {
    constexpr int steps = 20;
    std::vector<Spot> spots;
    for (int side : {1, -1})
        for (int step = 0; step <= steps; ++step) {
            const double part = double(side > 0 ? step : steps - step) / steps;
            spots.push_back(way.at(part) + way.normal(part) * (side * half(part)));
        }
    return [spots](cairo_t* pen) {
        for (const Spot& spot : spots) cairo_line_to(pen, spot.x, spot.y);
        cairo_close_path(pen);
    };
}

// The middle term is chosen so that the curve of widths passes through `middle` at 0.5. Widths
// 0.2, 1.7 and 0 give a control value of 3.3, and 0.05 + 1.65 = 1.7 halfway, halved for the
// ribbon.
Path taper(const Curve& way, double start, double middle, double end) {
    return ribbon(way, [=](double part) {
        const double rest = 1 - part;
        return 0.5 * (start * rest * rest + 2 * (2 * middle - (start + end) / 2) * rest * part +
                      end * part * part);
    });
}

namespace {

/** The slopes of the softened silhouette of a layer. */
class Slopes {
public:
    Slopes(Canvas& layer, double reach)
        : area(layer.painted(static_cast<int>(2 * reach))), heights(area) {
        if (empty()) return;
        layer.eachPixel(area, [&](int x, int y, uint32_t pixel) {
            *heights.at(x, y) = static_cast<float>(pixel >> 24) / 255;
        });
        heights.soften(std::max(1, static_cast<int>(reach / 1.7)));
        // A wider blur makes flatter slopes, and this factor makes up for it, so one strength
        // suits small and large reaches.
        scale = static_cast<float>(reach);
    }

    bool empty() const { return area.right <= area.left || area.bottom <= area.top; }
    /** Positive where the surface faces the direction. */
    float towards(int x, int y, Spot direction) {
        const float across = *heights.at(x - 1, y) - *heights.at(x + 1, y),
                    down = *heights.at(x, y - 1) - *heights.at(x, y + 1);
        return scale *
               (across * static_cast<float>(direction.x) + down * static_cast<float>(direction.y));
    }

    // Must be declared before `heights`, which is built from it.
    Canvas::Area area;

private:
    Field<1> heights;
    float scale = 1;
};

// Multiplies each channel, then moves it towards white, which for a premultiplied pixel is its
// alpha. With alpha 128, value 100, factor 0.5 and 0.2 added, 50 becomes 65.6 and is stored as 66.
uint32_t toned(uint32_t pixel, const std::array<float, 3>& factors, float added) {
    const uint32_t alpha = pixel >> 24;
    uint32_t result = alpha << 24;
    for (int channel = 0; channel < 3; ++channel) {
        const int shift = 16 - 8 * channel;
        const float value = static_cast<float>(pixel >> shift & 255);
        const float lit = value * factors[static_cast<size_t>(channel)];
        const float full = static_cast<float>(alpha);
        result |= static_cast<uint32_t>(std::clamp(lit + (full - lit) * added, 0.0f, full) + 0.5f)
                  << shift;
    }
    return result;
}

/** Light and shade have an edge, as if they had been laid on with two brushes. */
float stepped(float light) {
    constexpr float kEdge = 0.2f, kSoft = 0.035f;
    // Up to 0.165 the result is 0, from 0.235 on it is 1, and 0.2 gives 0.5. Negative light gives
    // 0, so a pixel in `model` never gets both light and shade.
    const float part = std::clamp((light - kEdge + kSoft) / (2 * kSoft), 0.0f, 1.0f);
    return part * part * (3 - 2 * part);
}

} // namespace

void model(Canvas& layer, double reach, double strength) {
    Slopes slopes(layer, reach * kFine);
    if (slopes.empty()) return;
    layer.eachPixel(slopes.area, [&](int x, int y, uint32_t& pixel) {
        if (pixel >> 24 == 0) return;
        const float light = static_cast<float>(strength) * slopes.towards(x, y, {0.62, -0.78});
        const float shade = 0.72f * stepped(-light);
        // Blue is dimmed least, which cools the shade: at its full 0.72, red keeps 0.48, green
        // 0.44 and blue 0.64.
        pixel = toned(pixel, {1 - shade * 0.72f, 1 - shade * 0.78f, 1 - shade * 0.5f},
                      0.2f * stepped(light));
    });
}

void lightEdge(Canvas& picture, double reach, Spot direction, const Colour& colour) {
    Slopes slopes(picture, reach * kFine);
    if (slopes.empty()) return;
    const std::array<double, 3> tint = {colour.red, colour.green, colour.blue};
    picture.eachPixel(slopes.area, [&](int x, int y, uint32_t& pixel) {
        const float full = static_cast<float>(pixel >> 24);
        if (full == 0) return;
        // Light sets in at a slope of about 0.23 and is full at 0.68; the alpha of the colour is
        // its strength.
        const float light = std::clamp(slopes.towards(x, y, direction) * 2.2f - 0.5f, 0.0f, 1.0f) *
                            static_cast<float>(colour.alpha);
        uint32_t result = pixel & 0xff000000u;
        for (int channel = 0; channel < 3; ++channel) {
            const int shift = 16 - 8 * channel;
            const float value = static_cast<float>(pixel >> shift & 255);
            const float wanted = full * static_cast<float>(tint[static_cast<size_t>(channel)]);
            result |=
                static_cast<uint32_t>(
                    std::clamp(value + std::max(wanted - value * 0.4f, 0.0f) * light, 0.0f, full) +
                    0.5f)
                << shift;
        }
        pixel = result;
    });
}

void cast(Canvas& picture, Canvas& layer, double reach) {
    // A reach of 4 gives a blur of 4 pixels and a wide shadow moved 4 to the left and 8 down.
    // Below a reach of 0.85 the blur is 0, and the layer is drawn without a shadow.
    const int blurred = static_cast<int>(reach * kFine / 1.7), aside = blurred, down = 2 * blurred;
    if (blurred > 0) {
        const Canvas::Area area = layer.painted(3 * blurred);
        if (area.right <= area.left || area.bottom <= area.top) return;
        Field<1> wide(area);
        layer.eachPixel(area, [&](int x, int y, uint32_t pixel) {
            *wide.at(x, y) = static_cast<float>(pixel >> 24) / 255;
        });
        // Copied before `wide` is softened, so that the narrow shadow starts from the sharp
        // silhouette too.
        Field<1> narrow = wide;
        wide.soften(blurred);
        narrow.soften(std::max(1, blurred / 5));
        const int near = std::max(1, blurred / 2);
        picture.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
            const float dark = *wide.at(x + aside, y - down) * 0.2f +
                               *narrow.at(x + near / 2, y - near * 3 / 2) * 0.5f;
            // Unpainted pixels stay empty, so the shadow never enlarges the silhouette of the
            // picture.
            if (pixel >> 24 > 0 && dark > 0)
                pixel = toned(pixel, {1 - dark * 0.82f, 1 - dark, 1 - dark * 0.72f}, 0);
        });
    }
    picture.draw(layer);
}
