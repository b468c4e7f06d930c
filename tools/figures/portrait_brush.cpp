#include "tools/figures/portrait_brush.h"

#include "tools/painting/effects.h"
#include "tools/painting/field.h"
#include "tools/painting/paths.h"

#include <cmath>
#include <functional>
#include <numbers>

using namespace palette;

constexpr double pi = std::numbers::pi;

Spot Curve::at(double part) const {
    const double rest = 1 - part;
    return points[0] * (rest * rest * rest) + points[1] * (3 * rest * rest * part) +
           points[2] * (3 * rest * part * part) + points[3] * (part * part * part);
}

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

/** The area along a curve, whose half width is a function of the place. */
static Path ribbon(const Curve& way, const std::function<double(double)>& half) {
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

Path taper(const Curve& way, double start, double middle, double end) {
    return ribbon(way, [=](double part) {
        const double rest = 1 - part;
        return 0.5 * (start * rest * rest + 2 * (2 * middle - (start + end) / 2) * rest * part +
                      end * part * part);
    });
}

void paint(Canvas& canvas, const Lock& lock, const Colour& colour, Chance& chance) {
    const Curve& way = lock.way;
    const double root = lock.sprouts ? 0.01 : 0.12;
    const auto half = [&](double part) {
        const double full = lock.width / 2;
        return lock.blunt ? full * (0.8 + 0.2 * part)
                          : full * std::pow(std::sin(pi * (root + (1 - root) * part)), 0.7);
    };
    const Path outline = ribbon(way, half);
    const Colour dark = colour.mix(night, 0.62), light = colour.mix(white, 0.5);
    if (!lock.smooth) canvas.stroke(outline, 1.3, dark.fade(0.85));
    const auto [start, first, second, tip] = way.points;
    const std::shared_ptr<cairo_pattern_t> tone(
        cairo_pattern_create_linear(start.x, start.y, tip.x, tip.y), cairo_pattern_destroy);
    const Colour tones[] = {colour.mix(night, 0.34), colour, colour.mix(white, 0.05),
                            colour.mix(night, 0.16)};
    for (int stop = 0; stop < 4; ++stop)
        cairo_pattern_add_color_stop_rgb(tone.get(), stop / 3.0, tones[stop].red, tones[stop].green,
                                         tones[stop].blue);
    cairo_new_path(canvas.pen());
    outline(canvas.pen());
    cairo_set_source(canvas.pen(), tone.get());
    cairo_fill(canvas.pen());
    if (lock.smooth) return;
    const auto hair = [&](double offset, double from, double to, double width, Colour tint) {
        constexpr int steps = 12;
        canvas.stroke(
            [&](cairo_t* pen) {
                for (int step = 0; step <= steps; ++step) {
                    const double part = from + (to - from) * step / steps;
                    const Spot spot = way.at(part) + way.normal(part) * (offset * half(part));
                    cairo_line_to(pen, spot.x, spot.y);
                }
            },
            width, tint);
    };
    const int hairs = static_cast<int>(lock.width * 0.7) + 2;
    for (int number = 0; number < hairs; ++number) {
        const double offset = chance.between(-0.88, 0.88), from = chance.between(0, 0.4);
        const bool bright = chance.between(0, 1) < 0.4;
        hair(offset, from, from + chance.between(0.35, 0.6), chance.between(0.5, 1.1),
             bright ? light.fade(0.16) : dark.fade(0.34));
    }
    if (lock.gloss <= 0) return;
    if (lock.gloss > 1) { // a band of light runs around smooth young hair
        const Curve band = {{way.at(0.25), way.at(0.31), way.at(0.37), way.at(0.43)}};
        canvas.fill(taper(band, 0, lock.width * 0.74, 0), light.fade(0.36));
    }
    for (int number = 0; number < hairs; ++number) {
        const double offset = chance.between(-0.7, 0.7),
                     middle = 0.34 + chance.between(-0.04, 0.04);
        const double reach = 0.1 * (1 - 0.6 * std::abs(offset));
        hair(offset, middle - reach, middle + reach, chance.between(0.7, 1.5),
             light.fade(0.42 * lock.gloss));
    }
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

    Canvas::Area area;

private:
    Field<1> heights;
    float scale = 1;
};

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

} // namespace

void model(Canvas& layer, double reach, double strength) {
    Slopes slopes(layer, reach * kFine);
    if (slopes.empty()) return;
    layer.eachPixel(slopes.area, [&](int x, int y, uint32_t& pixel) {
        if (pixel >> 24 == 0) return;
        const float light = static_cast<float>(strength) * slopes.towards(x, y, {0.62, -0.78});
        const float shade = std::min(std::max(-light, 0.0f) * 1.1f, 0.85f);
        pixel = toned(pixel, {1 - shade * 0.72f, 1 - shade * 0.78f, 1 - shade * 0.5f},
                      std::clamp(light * 0.42f, 0.0f, 0.42f));
    });
}

void lightEdge(Canvas& picture, double reach, Spot direction, const Colour& colour) {
    Slopes slopes(picture, reach * kFine);
    if (slopes.empty()) return;
    const std::array<double, 3> tint = {colour.red, colour.green, colour.blue};
    picture.eachPixel(slopes.area, [&](int x, int y, uint32_t& pixel) {
        const float full = static_cast<float>(pixel >> 24);
        if (full == 0) return;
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
    const int blurred = static_cast<int>(reach * kFine / 1.7), aside = blurred, down = 2 * blurred;
    if (blurred > 0) {
        const Canvas::Area area = layer.painted(3 * blurred);
        if (area.right <= area.left || area.bottom <= area.top) return;
        Field<1> shadow(area);
        layer.eachPixel(area, [&](int x, int y, uint32_t pixel) {
            *shadow.at(x, y) = static_cast<float>(pixel >> 24) / 255;
        });
        shadow.soften(blurred);
        picture.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
            const float dark = *shadow.at(x + aside, y - down) * 0.5f;
            if (pixel >> 24 > 0 && dark > 0)
                pixel = toned(pixel, {1 - dark * 0.95f, 1 - dark, 1 - dark * 0.8f}, 0);
        });
    }
    picture.draw(layer);
}
