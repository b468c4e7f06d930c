#include "tools/figures/portrait_hair.h"

#include "tools/painting/effects.h"
#include "tools/painting/paths.h"

#include <cmath>
#include <numbers>

using namespace palette;

constexpr double pi = std::numbers::pi;

namespace {

/** The area of a lock between two places across it (-1 to 1) and along it. */
class Stripes {
public:
    Stripes(const Curve& way, std::function<double(double)> half)
        : way(way), half(std::move(half)) {}

    Spot at(double part, double across) const {
        return way.at(part) + way.normal(part) * (across * half(part));
    }

    /** Pointed at both ends. */
    Path between(double one, double other, double from, double to) const {
        constexpr int steps = 14;
        std::vector<Spot> spots;
        for (const bool back : {false, true})
            for (int step = 0; step <= steps; ++step) {
                const double share = double(back ? steps - step : step) / steps;
                const double open = std::pow(std::sin(pi * share), 0.6);
                spots.push_back(
                    at(from + (to - from) * share, back ? one + (other - one) * open : one));
            }
        return closed(spots);
    }

    /** A band around the lock, whose lower edge has a tooth. */
    Path band(double from, double to) const {
        std::vector<Spot> spots;
        for (const double across : {-0.86, -0.4, 0.0, 0.4, 0.86})
            spots.push_back(at(from + 0.03 * across * across, across));
        for (const double across : {0.86, 0.44, 0.2, -0.1, -0.5, -0.86})
            spots.push_back(at(to - (to - from) * std::abs(across - 0.2) * 0.8, across));
        return closed(spots);
    }

private:
    static Path closed(const std::vector<Spot>& spots) {
        return [spots](cairo_t* pen) {
            cairo_new_sub_path(pen);
            for (const Spot& spot : spots) cairo_line_to(pen, spot.x, spot.y);
            cairo_close_path(pen);
        };
    }

    const Curve& way;
    std::function<double(double)> half;
};

} // namespace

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
    if (!lock.smooth) canvas.stroke(outline, 1.5, dark.fade(lock.sprouts ? 0.5 : 0.85));
    const auto [start, first, second, tip] = way.points;
    const std::shared_ptr<cairo_pattern_t> tone(
        cairo_pattern_create_linear(start.x, start.y, tip.x, tip.y), cairo_pattern_destroy);
    const Colour tones[] = {colour.mix(night, 0.26), colour, colour.mix(white, 0.07),
                            colour.mix(night, 0.12)};
    for (int stop = 0; stop < 4; ++stop)
        cairo_pattern_add_color_stop_rgb(tone.get(), stop / 3.0, tones[stop].red, tones[stop].green,
                                         tones[stop].blue);
    cairo_new_path(canvas.pen());
    outline(canvas.pen());
    cairo_set_source(canvas.pen(), tone.get());
    cairo_fill(canvas.pen());
    if (lock.smooth) return;
    // A lock is round: one side lies in the shade, and the other one catches the light.
    const Stripes stripes(way, half);
    for (const double reach : {0.25, 0.5, 0.75, 1.0}) {
        canvas.fill(stripes.between(1, 1 - reach, 0, 1), dark.fade(0.13));
        canvas.fill(stripes.between(-0.86, -0.86 + reach * 0.6, 0.12, 0.9), light.fade(0.055));
    }
    const int hairs = lock.width > 12 ? 2 : 1;
    for (int number = 0; number < hairs; ++number) {
        const double across = chance.between(-0.5, 0.6), from = chance.between(0.05, 0.3);
        canvas.fill(stripes.between(across, across + 1.8 / lock.width, from, from + 0.6),
                    dark.fade(0.5));
    }
    if (lock.gloss >= 0.5) // together, the bands of a mass of hair run around it
        for (const double slim : {0.0, 0.022})
            canvas.fill(stripes.band(0.27 + slim, 0.43 - slim),
                        light.fade(0.2 * std::min(lock.gloss, 1.2)));
}

namespace {

/** The places where an outline turns up between two tips, below this height. */
std::vector<Spot> notches(const Path& outline, double below) {
    const Canvas scratch(1, 1);
    outline(scratch.pen());
    const std::shared_ptr<cairo_path_t> flat(cairo_copy_path_flat(scratch.pen()),
                                             cairo_path_destroy);
    std::vector<Spot> spots, found;
    for (int i = 0; i < flat->num_data; i += flat->data[i].header.length)
        if (flat->data[i].header.type != CAIRO_PATH_CLOSE_PATH)
            spots.push_back({flat->data[i + 1].point.x, flat->data[i + 1].point.y});
    for (size_t i = 1; i + 1 < spots.size(); ++i)
        if (spots[i].y > below && spots[i].y < spots[i - 1].y && spots[i].y <= spots[i + 1].y)
            found.push_back(spots[i]);
    return found;
}

/** An arc around the head with a smooth upper and a jagged lower edge. */
Path bandOfLight(double middle, double high) {
    return [=](cairo_t* pen) {
        const auto to = [=](double across, double down) {
            constexpr double wide = 50, bend = 26;
            cairo_line_to(pen, middle + across * wide, high + bend * across * across + down);
        };
        for (int step = -10; step <= 10; ++step) to(step / 10.0, 0);
        constexpr double teeth[] = {2, 9, 5, 15, 7, 19, 9, 17, 6, 20, 8, 14, 5, 10, 2};
        double across = 1;
        for (const double tooth : teeth) {
            to(across, tooth * (1 - 0.5 * across * across));
            across -= 2.0 / (std::size(teeth) - 1);
        }
        cairo_close_path(pen);
    };
}

} // namespace

void paint(Canvas& canvas, const Mane& mane, const Colour& colour) {
    Canvas soft = canvas.blank(), sharp = canvas.blank(), mask = canvas.blank();
    const Colour dark = colour.mix(night, 0.6), light = colour.mix(white, 0.55);
    const Spot crown = mane.crown;
    for (const Spot& notch : notches(mane.outline, crown.y + 34)) {
        const Spot way = notch - crown;
        const Curve parting = {{crown + way * 0.12, crown + Spot{way.x * mane.bulge, way.y * 0.16},
                                notch - Spot{way.x * 0.06, way.y * 0.5}, notch}};
        sharp.fill(taper(parting, 0.2, 1.4, 2.4), dark.fade(0.75));
        soft.fill(taper(parting, 0, 9, 2), dark.fade(0.34));
    }
    blur(soft, 2 * kFine);
    const double gloss = 0.46 * mane.gloss;
    soft.fill(bandOfLight(crown.x - 4, mane.shine),
              Paint::down(mane.shine - 2, mane.shine + 34,
                          {light.fade(0), light.fade(gloss), light.fade(gloss * 0.6)}));
    blur(soft, 0.7 * kFine);
    mask.fill(mane.outline, white);
    for (Canvas* layer : {&soft, &sharp}) {
        layer->keepInside(mask);
        canvas.draw(*layer);
    }
}
