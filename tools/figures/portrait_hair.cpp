/*
 * Paints hair in two ways: as single locks, each a ribbon with its own tone, shade and hairs, and
 * as a whole mane, given by an outline and a crown. For a mane, the outline is flattened into
 * points, the dents between its tips become partings, and evenly spaced places on it become the
 * ends of hairs that fall from the crown. Its blurred and sharp strokes are collected on two
 * canvases and cut to the outline. They only tint what is there, so the mane's flat colour must
 * already be on the canvas.
 */
#include "tools/figures/portrait_hair.h"

#include "tools/painting/effects.h"
#include "tools/painting/paths.h"

#include <cmath>
#include <numbers>

using namespace palette;

constexpr double pi = std::numbers::pi;

namespace {

/** The colour between hairs: nearly black in dark hair, a cool grey in white hair. */
Colour shadeOf(const Colour& hair) {
    const double bright = (hair.red + hair.green + hair.blue) / 3;
    return hair.mix(night.mix(Colour(0x5a6088), bright * bright), 0.62 - 0.12 * bright);
}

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
        // The lower edge hangs down to `to` at 0.2 across and climbs on both sides. For a band
        // from 0.27 to 0.43 it is back at about 0.29 at the left end.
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

    // Only a reference: the curve has to outlive this object, as `lock.way` does below.
    const Curve& way;
    std::function<double(double)> half;
};

} // namespace

void paint(Canvas& canvas, const Lock& lock, const Colour& colour, Chance& chance) {
    const Curve& way = lock.way;
    // Where on the sine the width begins. A lock that sprouts starts at about 9 % of its full
    // width, any other at about half of it; blunt ones ignore this and widen from 80 % to 100 %.
    const double root = lock.sprouts ? 0.01 : 0.12;
    const auto half = [&](double part) {
        const double full = lock.width / 2;
        return lock.blunt ? full * (0.8 + 0.2 * part)
                          : full * std::pow(std::sin(pi * (root + (1 - root) * part)), 0.7);
    };
    const Path outline = ribbon(way, half);
    const Colour dark = shadeOf(colour), light = colour.mix(white, 0.5);
    // Stroked before the lock is filled, so only the outer half of the line remains.
    if (!lock.smooth) canvas.stroke(outline, 1.5, dark.fade(lock.sprouts ? 0.5 : 0.85));
    const auto [start, first, second, tip] = way.points;
    const std::shared_ptr<cairo_pattern_t> tone(
        cairo_pattern_create_linear(start.x, start.y, tip.x, tip.y), cairo_pattern_destroy);
    const Colour tones[] = {colour.mix(dark, 0.4), colour, colour.mix(white, 0.07),
                            colour.mix(dark, 0.2)};
    for (int stop = 0; stop < 4; ++stop)
        cairo_pattern_add_color_stop_rgb(tone.get(), stop / 3.0, tones[stop].red, tones[stop].green,
                                         tones[stop].blue);
    // The ribbon begins with a line, which would join any path left on the pen.
    cairo_new_path(canvas.pen());
    outline(canvas.pen());
    cairo_set_source(canvas.pen(), tone.get());
    cairo_fill(canvas.pen());
    if (lock.smooth) return;
    // A lock is round: one side lies in the shade, and the other one catches the light.
    const Stripes stripes(way, half);
    // The four stripes share an edge and differ in reach, so they add up to a soft gradient: shade
    // grows to about 43 % at one edge and light to about 20 % near the other.
    for (const double reach : {0.25, 0.5, 0.75, 1.0}) {
        canvas.fill(stripes.between(1, 1 - reach, 0, 1), dark.fade(0.13));
        canvas.fill(stripes.between(-0.86, -0.86 + reach * 0.6, 0.12, 0.9), light.fade(0.055));
    }
    const int hairs = 1 + static_cast<int>(lock.width / 5);
    for (int number = 0; number < hairs; ++number) {
        // One unit across is half the width of the lock, so dividing by the width makes each hair
        // 0.5 to 1 units wide, whatever the lock. The latest end is 0.35 + 0.62 = 0.97, short of
        // the tip.
        const double across = chance.between(-0.8, 0.8), from = chance.between(0.03, 0.35),
                     wide = chance.between(1, 2) / lock.width;
        const bool lit = number % 3 == 2;
        canvas.fill(stripes.between(across, across + wide, from, from + chance.between(0.4, 0.62)),
                    lit ? light.fade(0.34) : dark.fade(0.46));
    }
    if (lock.gloss >= 0.5) // together, the bands of a mass of hair run around it
        for (const double slim : {0.0, 0.022})
            canvas.fill(stripes.band(0.27 + slim, 0.43 - slim),
                        light.fade(0.2 * std::min(lock.gloss, 1.2)));
}

namespace {

/** The points of an outline, close to each other. */
std::vector<Spot> pointsOf(const Path& outline) {
    const Canvas scratch(1, 1);
    outline(scratch.pen());
    const std::shared_ptr<cairo_path_t> flat(cairo_copy_path_flat(scratch.pen()),
                                             cairo_path_destroy);
    std::vector<Spot> spots;
    // Entries vary in size, so the index moves by the length in each header. After flattening only
    // moves and lines carry a point; closing has none and must be skipped.
    for (int i = 0; i < flat->num_data; i += flat->data[i].header.length)
        if (flat->data[i].header.type != CAIRO_PATH_CLOSE_PATH)
            spots.push_back({flat->data[i + 1].point.x, flat->data[i + 1].point.y});
    return spots;
}

/** The places where an outline turns up between two tips, below this height. */
std::vector<Spot> notches(const std::vector<Spot>& outline, double below) {
    std::vector<Spot> found;
    // As y grows downwards, a dent is a spot higher than its neighbours. Of two equal spots only
    // the first counts: heights 90, 70, 70, 95 give one notch.
    for (size_t i = 1; i + 1 < outline.size(); ++i)
        if (outline[i].y > below && outline[i].y < outline[i - 1].y &&
            outline[i].y <= outline[i + 1].y)
            found.push_back(outline[i]);
    return found;
}

/** The places on an outline where single hairs end, this far from each other. */
std::vector<Spot> ends(const std::vector<Spot>& outline, double apart) {
    std::vector<Spot> found;
    double walked = 0;
    for (size_t i = 1; i < outline.size(); ++i) {
        const Spot way = outline[i] - outline[i - 1];
        const double length = way.length();
        // `walked` carries the rest over corners, so spacing is measured along the whole outline.
        // With 2.6 apart, a stretch of 4 has ends at 0 and 2.6, and the next one starts at 1.2.
        // Stretches of length 0 add nothing and are never divided by.
        for (; walked < length; walked += apart)
            found.push_back(outline[i - 1] + way * (walked / length));
        walked -= length;
    }
    return found;
}

/** The way of a hair from the crown over the head to this end. */
Curve fallTo(const Mane& mane, Spot end) {
    const Spot way = end - mane.crown;
    return {{mane.crown + way * 0.12, mane.crown + Spot{way.x * mane.bulge, way.y * 0.16},
             end - Spot{way.x * 0.06, way.y * 0.5}, end}};
}

/** The height of the band of light, which bends around the head. */
double bandAt(const Mane& mane, double x) {
    const double across = (x - mane.crown.x + 4) / 50;
    // Lowest in value 4 units left of the crown, 24 units further down at 50 to the side, and at
    // most 38.4 further down beyond about 63.
    return mane.shine + 24 * std::min(across * across, 1.6);
}

/** The area of the band. */
Path bandOfLight(const Mane& mane) {
    return [=](cairo_t* pen) {
        const double middle = mane.crown.x - 4;
        for (int x = -56; x <= 56; x += 4)
            cairo_line_to(pen, middle + x, bandAt(mane, middle + x) + 1);
        for (int x = 56; x >= -56; x -= 4)
            cairo_line_to(pen, middle + x, bandAt(mane, middle + x) + 12);
        cairo_close_path(pen);
    };
}

/** Each hair shines where it crosses the band, a little longer or shorter than its neighbours. */
void paintGloss(Canvas& sharp, const Mane& mane, const Curve& hair, const Colour& light,
                Chance& chance) {
    const double above = chance.between(-1, 3), below = chance.between(6, 20);
    double from = -1, to = -1;
    for (int step = 0; step <= 40; ++step) {
        const double part = step / 40.0;
        const Spot spot = hair.at(part);
        const double down = spot.y - bandAt(mane, spot.x);
        // Keeps the first and last of 41 places within the band. If none or only one lies inside,
        // `to` doesn't exceed `from` and the hair stays dull.
        if (down < above || down > below) continue;
        if (from < 0) from = part;
        to = part;
    }
    if (to <= from) return;
    sharp.fill(taper(hair.part(from, to), 0.4, chance.between(1.2, 2.8), 0.2),
               light.fade(chance.between(0.16, 0.46) * mane.gloss));
}

} // namespace

void paint(Canvas& canvas, const Mane& mane, const Colour& colour) {
    Canvas soft = canvas.blank(), sharp = canvas.blank(), mask = canvas.blank();
    const Colour dark = shadeOf(colour), light = colour.mix(Colour(0xe8ecff), 0.5);
    const std::vector<Spot> outline = pointsOf(mane.outline);
    // The gradient is at least 130 units long, so short hair doesn't get the full light that
    // belongs to long tips.
    double low = mane.crown.y + 150;
    for (const Spot& spot : outline) low = std::max(low, spot.y);
    // The tips catch the light of the sky from below.
    soft.fill(mane.outline,
              Paint::down(mane.crown.y + 20, low,
                          {colour.fade(0), colour.mix(Colour(0x8a8ae0), 0.2).fade(0.4),
                           colour.mix(Colour(0xa8a0ff), 0.38).fade(0.75)}));
    // The limit leaves out dents near the top of the head. Each parting gets a thin dark line and
    // a broad shade that is blurred below.
    for (const Spot& notch : notches(outline, mane.crown.y + 34)) {
        const Curve parting = fallTo(mane, notch);
        sharp.fill(taper(parting, 0.2, 1.4, 2.4), dark.fade(0.75));
        soft.fill(taper(parting, 0, 11, 3), dark.fade(0.4));
    }
    soft.fill(bandOfLight(mane), light.fade(0.2 * mane.gloss));
    blur(soft, 2 * kFine);
    // The seed is the number of points, so the same outline gets the same hairs on each run.
    // Changing the outline may rearrange all of them.
    Chance chance(static_cast<uint32_t>(outline.size()));
    for (const Spot& end : ends(outline, 2.6)) {
        if (end.y < mane.crown.y + 30) continue;
        const Curve hair = fallTo(mane, end);
        // `from` ends where 0.5 is and `to` begins at 0.7, so a piece of hair always runs towards
        // its tip.
        const double from = chance.between(0, 0.5), to = chance.between(0.7, 1);
        const bool lit = chance.between(0, 1) < 0.45;
        sharp.fill(taper(hair.part(from, to), 0.1, chance.between(0.5, 1.1), 0.1),
                   (lit ? light : dark).fade(chance.between(0.12, lit ? 0.3 : 0.5)));
        if (mane.gloss > 0) paintGloss(sharp, mane, hair, light, chance);
    }
    mask.fill(mane.outline, white);
    for (Canvas* layer : {&soft, &sharp}) {
        // Done after the blur, which would otherwise spread colour past the outline again. The
        // sharp hairs are drawn last and stay clear of the soft tones.
        layer->keepInside(mask);
        canvas.draw(*layer);
    }
}
