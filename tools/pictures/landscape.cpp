/*
 * Paints the parts of outdoor scenes at night, from sky, moon and mountains to lanterns, boats and
 * petals. The functions keep no state between calls, and what looks random comes from the seed
 * they are given, so a scene can be repeated. Large surfaces are computed pixel by pixel from
 * noise; objects are outlines scaled to a size and filled with gradients. The caller sets the
 * order: water mirrors what is already on the canvas, while shimmer and floating lanterns belong
 * on top of it.
 */
#include "landscape.h"

#include "effects.h"
#include "noise.h"
#include "paths.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace landscape {

/// 0 below low, 1 above high, smooth in between.
static double ramp(double low, double high, double value) {
    // The curve is flat at both ends, so a fade made with it shows no edge: a quarter of the way
    // gives 0.16, the middle 0.5. The two limits must differ.
    const double share = std::clamp((value - low) / (high - low), 0.0, 1.0);
    return share * share * (3 - 2 * share);
}

static float wave(double x, double y, uint32_t seed, int octaves = 4) {
    return cloudNoise(static_cast<float>(x), static_cast<float>(y), seed, octaves);
}

// Paints the whole canvas. Below `bottom`, which must be above zero, the colour of the horizon
// goes on unchanged.
void sky(Canvas& canvas, const Colour& zenith, const Colour& horizon, double bottom,
         uint32_t seed) {
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double height = std::clamp(y / bottom, 0.0, 1.0);
        // The noise moves about three times faster down than across, which draws the clouds out
        // into flat bands.
        const double cloud = ramp(0.45, 0.8, wave(x * 0.0035, y * 0.011, seed, 5));
        // The exponent keeps the dark of the zenith far down: halfway, a third of the horizon is
        // mixed in. Clouds are weak at the top, at most 0.1, and stronger near the horizon. mist
        // and moon need palette:: here because functions of this namespace have the same names.
        pixel = toPixel(zenith.mix(horizon, std::pow(height, 1.6))
                            .mix(horizon.mix(palette::mist, 0.5), cloud * 0.35 * (0.3 + height)));
    });
}

void moon(Canvas& canvas, double x, double y, double radius) {
    // The halo comes first, over four times as wide as the disc, so that the face covers its
    // bright middle.
    canvas.fill(disc(x, y, radius * 4.2),
                Paint::around(x, y, radius * 4.2,
                              {paleGold.fade(0.5), paleGold.fade(0.22), palette::mist.fade(0.09),
                               palette::mist.fade(0.03), palette::mist.fade(0)}));
    Canvas face = canvas.blank();
    // The gradient is centred up and to the left, which makes the disc look like a ball.
    face.fill(disc(x, y, radius),
              Paint::around(x - radius * 0.25, y - radius * 0.3, radius * 1.4,
                            {white, palette::moon, palette::moon.mix(paleGold, 0.6)}));
    Canvas seas = canvas.blank();
    seas.eachPixel([&](int column, int row, uint32_t& pixel) {
        if (std::hypot(column - x, row - y) > radius) return;
        // Dividing by the radius gives a small moon spots as large in proportion as a big one.
        // They are counted from the corner of the canvas, so a moon at another place shows other
        // spots.
        const double dark = ramp(0.42, 0.8, wave(column * 1.9 / radius, row * 1.9 / radius, 5));
        pixel = toPixel(agedPaper.mix(dusk, 0.4).fade(dark * 0.3));
    });
    face.draw(seas);
    canvas.draw(face);
}

/// Height of the ridge from 0 to 1: steep, rounded peaks that stand in front of each other.
static double ridge(double x, const Range& range) {
    // Counts in peaks: every whole number owns one, and range.width is the average distance
    // between them.
    const double place = x / range.width;
    double highest = 0;
    // A peak can stand up to 0.8 past its number and reach 1.15 to either side, if speckle stays
    // between 0 and 1. Two neighbours on both sides are therefore enough; with fewer, the ridge
    // would jump.
    for (int number = static_cast<int>(std::floor(place)) - 2; number <= place + 2; ++number) {
        // The second argument picks a separate random value for place, height and breadth of the
        // same peak.
        const double middle = number + 0.8 * speckle(number, 1, range.seed);
        const double height = 0.35 + 0.65 * speckle(number, 2, range.seed);
        const double spread = 0.55 + 0.6 * speckle(number, 3, range.seed);
        const double offset = std::abs(place - middle) / spread;
        // The exponent rounds the top and leaves the sides steep: half of the way out still has
        // 0.69 of the height. Taking the highest, not the sum, lets peaks stand in front of each
        // other.
        highest = std::max(highest, height * (1 - std::pow(std::min(offset, 1.0), 1.7)));
    }
    return highest;
}

void mountains(Canvas& canvas, const Range& range) {
    const double width = canvas.width();
    // The outline is worked out once for each column, because the loop over the pixels needs it in
    // every row.
    std::vector<double> tops(static_cast<size_t>(canvas.width()));
    for (size_t column = 0; column < tops.size(); ++column) {
        const double x = static_cast<double>(column);
        // Lowers the ridge around the moon so that it isn't hidden. A gap of 0.75 leaves a quarter
        // of the height right below it, and the effect fades to both sides within about a quarter
        // of the picture.
        const double open = range.gap * std::exp(-std::pow((x - range.moonX) / (width * 0.24), 2));
        // Two sizes of roughness, broad and fine. They are added after the gap, so the low part of
        // the ridge isn't smooth.
        const double rough = 0.16 * (wave(x * 5 / range.width, 0, range.seed, 5) - 0.5) +
                             0.05 * (wave(x * 0.16, 0, range.seed + 9, 3) - 0.5);
        tops[column] = range.foot - range.rise * (ridge(x, range) * (1 - open) + rough);
    }
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double depth = y - tops[static_cast<size_t>(x)];
        // Leaves the sky alone, except for one row for the soft edge. The rock goes on for half of
        // its rise below the foot, where it fades out.
        if (depth < -1 || y > range.foot + range.rise * 0.5) return;
        // Furrows run down the slopes and sway a little, as a half-dry brush draws them.
        const double sway = 26 * wave(x * 0.012, y * 0.012, range.seed + 3, 2);
        // Counts from the ridge rather than from the top of the canvas, so the furrows begin at
        // the outline and follow it down.
        const auto furrow = [&](double shift) {
            return wave((x + shift + sway) * 9 / range.width, (depth + sway) * 2.2 / range.width,
                        range.seed + 5, 4);
        };
        // Turns the light around at the moon: slopes to its left are lit from the right, and the
        // other way round.
        const double side = x < range.moonX ? 1 : -1;
        // Compares the furrows here with those a little to the right. The difference is the tilt
        // of the slope, and its sign tells light from shadow.
        const double light =
            std::clamp(side * 5.5 * (furrow(0) - furrow(range.width * 0.035)), -0.6, 0.8);
        // Measured from the highest possible ridge, where it is 0, to the foot, where it is 1. At
        // the foot 0.92 of the rock is lost in haze, which separates this range from the next one
        // in front.
        const double fog = ramp(0.12, 0.95, (y - range.foot + range.rise) / range.rise) * 0.92;
        const double rim = std::exp(-std::max(depth, 0.0) / 7) * 0.3;
        Colour rock = range.rock.mix(light > 0 ? range.haze : night, std::abs(light) * 0.62);
        rock = rock.mix(range.haze, rim).mix(range.haze, fog);
        // The first factor smooths the outline, the second lets the rock run out below the foot
        // instead of ending in a line.
        const double cover = std::clamp(depth + 1, 0.0, 1.0) *
                             (1 - ramp(range.foot, range.foot + range.rise * 0.5, y));
        const Colour under{pixel & 0xffffff};
        pixel = toPixel(under.mix(rock, cover));
    });
}

// A bank of mist around row y. The thickness is its half height, so it covers the rows from y -
// thickness to y + thickness.
void mist(Canvas& canvas, double y, double thickness, const Colour& colour, uint32_t seed) {
    Canvas bank = canvas.blank();
    bank.eachPixel([&](int column, int row, uint32_t& pixel) {
        const double distance = (row - y) / thickness;
        if (std::abs(distance) > 1) return;
        const double body = wave(column * 0.0042, row * 0.016, seed, 5);
        // Densest in the middle and zero at both edges: at half the thickness, 0.65 is left.
        const double envelope = std::pow(1 - distance * distance, 1.5);
        // The alpha of the given colour is multiplied in, because it is the caller's limit for how
        // dense the bank may get.
        pixel = toPixel(colour.fade(colour.alpha * envelope * ramp(0.28, 0.72, body)));
    });
    canvas.draw(bank);
}

// Turns everything below the shore into a rippled mirror of what lies above it. The shore must be
// at least one row below the top and above the lower edge.
void water(Canvas& canvas, double shore, const Colour& depth, uint32_t seed) {
    const Canvas above = [&] {
        Canvas copy = canvas.blank();
        copy.draw(canvas);
        return copy;
    }();
    // A flat copy of the picture, so that any pixel can be looked up. The index used below needs
    // eachPixel to go row by row from left to right.
    std::vector<uint32_t> mirror;
    Canvas reader = above.blank();
    reader.draw(above);
    reader.eachPixel([&](int, int, uint32_t pixel) { mirror.push_back(pixel); });
    const int width = canvas.width();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double below = y - shore;
        if (below < 0) return;
        const double near = below / (canvas.height() - shore);
        // Swings around zero. Dividing by nearness makes the waves small at the shore and long in
        // front.
        const double ripple =
            wave(x * 0.012 / (0.4 + near), below * 0.5 / (0.35 + near * 2.4), seed, 3) - 0.5;
        // The image is shifted sideways by the waves, little at the shore and more in front; the
        // clamp repeats the edge columns where the shift leads outside.
        const int sourceX =
            std::clamp(static_cast<int>(x + ripple * (8 + 50 * near)), 0, width - 1);
        // The mirrored picture is a little squeezed: with the shore at 690, row 790 shows row 605
        // when the water is still. The upper limit, the row above the shore, keeps water from
        // mirroring water.
        const int sourceY = std::clamp(static_cast<int>(shore - below * 0.85 + ripple * 60 * near),
                                       0, static_cast<int>(shore) - 1);
        const Colour image{mirror[static_cast<size_t>(sourceY * width + sourceX)] & 0xffffff};
        // The water takes on more of its own colour in front, from 0.3 to 0.7, and the crests of
        // the waves catch some mist.
        const Colour lit =
            image.mix(depth, 0.3 + 0.4 * near).mix(palette::mist, std::max(0.0, ripple) * 0.25);
        // A pale line along the shore, gone after a few rows, parts the land from its mirror
        // image.
        pixel = toPixel(lit.mix(palette::mist, 0.3 * std::exp(-below / 5)));
    });
}

// The moon's track on the lake, on a layer of its own. It must follow water, which would paint
// over it.
void shimmer(Canvas& canvas, double x, double shore, double width, uint32_t seed) {
    Canvas light = canvas.blank();
    light.eachPixel([&](int column, int row, uint32_t& pixel) {
        const double below = row - shore;
        if (below < 1) return;
        const double near = below / (canvas.height() - shore);
        // The track widens towards the viewer, from 0.35 to 1.35 times the width.
        const double offset = (column - x) / (width * (0.35 + near));
        const double ripple =
            wave(column * 0.02 / (0.3 + near), below * 0.9 / (0.35 + near * 2.4), seed, 3);
        const double glitter = ramp(0.52 + 0.16 * std::abs(offset), 0.74, ripple);
        // Fades to both sides, to about 0.14 where offset is 1, and gets weaker in front, where
        // the waves are larger.
        pixel = toPixel(
            palette::moon.fade(glitter * std::exp(-offset * offset * 2) * (0.75 - 0.35 * near)));
    });
    canvas.draw(light);
}

/// The long light of a lantern on the water below it.
static void reflection(Canvas& canvas, double x, double y, double size) {
    // The scaling turns disc and gradient together into a tall, narrow oval. It is undone at the
    // end, as later drawing uses the same pen.
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, y);
    cairo_scale(canvas.pen(), 0.6, 1.9);
    canvas.fill(disc(0, 0, size), Paint::around(0, 0, size,
                                                {ember.fade(0.6), ember.fade(0.25),
                                                 ember.fade(0.05), ember.fade(0)}));
    cairo_restore(canvas.pen());
}

void floatingLanterns(Canvas& canvas, int count, double shore, uint32_t seed) {
    Chance chance(seed);
    // The depth of the water in rows, over which the lanterns are spread.
    const double reach = canvas.height() - shore;
    for (int number = 0; number < count; ++number) {
        // From far to near, so that near ones cover far ones.
        const double near = std::pow((number + 0.5) / count, 1.8);
        // Keeps the lanterns off the shore line and the lower edge: they lie between 0.04 and 0.94
        // of the water. The exponent above crowds them at the back; of 30, about half lie in the
        // farthest quarter.
        const double x = chance.between(0, canvas.width()), y = shore + reach * (0.04 + 0.9 * near);
        // Grows from about 5 to 31 pixels with nearness, which gives the lake its depth.
        const double size = 5 + 26 * near;
        // The light on the water comes first, then the glow, the body and the petals, so the lotus
        // hides the lower edge of the lantern.
        reflection(canvas, x, y + size * 1.1, size);
        canvas.fill(
            disc(x, y, size * 2.4),
            Paint::around(x, y, size * 2.4, {ember.fade(0.5), ember.fade(0.16), ember.fade(0)}));
        // The outlines are drawn for a lantern of 100 units, hence the division.
        canvas.fill(moved(outline("M-36 -62 L36 -62 L46 4 L-46 4 Z"), x, y, size / 100),
                    Paint::down(y - size * 0.62, y, {vermilion, ember, paleGold, white}));
        canvas.fill(moved(outline("M0 26 C-40 30 -74 12 -84 -18 C-62 -18 -48 -8 -40 2 C-36 -8 -28 "
                                  "-14 -20 -18 C-12 -12 -4 -2 0 6 C4 -2 12 -12 20 -18 C28 -14 36 "
                                  "-8 40 2 C48 -8 62 -18 84 -18 C74 12 40 30 0 26 Z"),
                          x, y, size / 100),
                    Paint::down(y - size * 0.18, y + size * 0.28,
                                {Colour(0xf9cfc0), vermilion, vermilion.mix(night, 0.5)}));
    }
}

void pagoda(Canvas& canvas, double x, double y, double height, int storeys, const Colour& wall,
            double lit) {
    // The walls take up `storeys` parts and the rest is for roof and spire. The tip ends slightly
    // above the given height: 138 with 4 storeys gives parts of 28.2 and a tip about 142 above y.
    const double storey = height / (storeys + 0.9);
    // `lit` scales the glow and the windows; at 0 the tower stands dark.
    canvas.fill(disc(x, y - height * 0.45, height * 0.8),
                Paint::around(x, y - height * 0.45, height * 0.8,
                              {ember.fade(0.3 * lit), ember.fade(0.1 * lit), ember.fade(0)}));
    Canvas tower = canvas.blank();
    // The windows are kept apart from the walls, because they are drawn twice, sharp and blurred.
    Canvas lights = canvas.blank();
    for (int level = 0; level < storeys; ++level) {
        const double foot = y - level * storey;
        // Each storey is narrower than the one below: with four of them the factor falls from 0.95
        // to 0.575. Starting with 0.5 keeps the division from being one of whole numbers.
        const double half = storey * (0.95 - 0.5 * level / storeys);
        tower.fill(box(x - half * 0.72, foot - storey, half * 1.44, storey),
                   Paint::across(x - half, x + half, {wall, wall.mix(dusk, 0.25), wall}));
        const double top = foot - storey;
        // Gives a point of the path as text, counted in half widths from the axis and in storeys
        // above the wall. Negative `up` lies below the top of the wall.
        const auto at = [&](double right, double up) {
            return std::to_string(x + right * half) + " " + std::to_string(top - up * storey) + " ";
        };
        // The eaves reach 1.55 half widths out and turn up at their ends. The wall of the next
        // storey is painted later and covers the middle of this roof, so it seems to stand on it.
        const std::string roof = "M" + at(-1.55, 0.2) + "C" + at(-1.1, 0.0) + at(-0.7, 0.25) +
                                 at(-0.55, 0.5) + "L" + at(0.55, 0.5) + "C" + at(0.7, 0.25) +
                                 at(1.1, 0.0) + at(1.55, 0.2) + "C" + at(1.2, -0.22) +
                                 at(0.6, -0.18) + at(0, -0.18) + "C" + at(-0.6, -0.18) +
                                 at(-1.2, -0.22) + at(-1.55, 0.2) + "Z";
        tower.fill(outline(roof), Paint::down(top - storey * 0.5, top + storey * 0.2,
                                              {wall.mix(dusk, 0.5), wall.mix(night, 0.6)}));
        // The outer windows end at 0.55 of the half width, inside the wall at 0.72, and all begin
        // below the eaves.
        for (int window = -1; window <= 1; ++window)
            lights.fill(box(x + window * half * 0.42 - half * 0.13, foot - storey * 0.62,
                            half * 0.26, storey * 0.45),
                        Paint::down(foot - storey * 0.62, foot - storey * 0.1,
                                    {paleGold.fade(lit), ember.fade(lit)}));
    }
    // Sits a little below the highest point of the last roof, so that no gap shows under the
    // spire.
    const double top = y - storeys * storey - storey * 0.45;
    tower.fill(outline("M" + std::to_string(x - storey * 0.1) + " " + std::to_string(top) + " L" +
                       std::to_string(x) + " " + std::to_string(top - storey * 0.6) + " L" +
                       std::to_string(x + storey * 0.1) + " " + std::to_string(top) + " Z"),
               wall);
    canvas.draw(tower);
    // The blurred copy is drawn over the sharp windows and spills light onto wall and roofs. Its
    // blur grows with the storey, so small towers don't dissolve.
    Canvas shine = canvas.blank();
    shine.draw(lights);
    blur(shine, storey * 0.3);
    canvas.draw(lights);
    canvas.draw(shine);
}

// `light` changes the halo alone; the paper body keeps its colours even at 0. A caller who wants a
// dead lantern has to darken it afterwards.
void lantern(Canvas& canvas, double x, double y, double size, double light) {
    canvas.fill(disc(x, y, size * 2.6),
                Paint::around(x, y, size * 2.6,
                              {ember.fade(0.55 * light), ember.fade(0.2 * light),
                               vermilion.fade(0.05 * light), vermilion.fade(0)}));
    const double half = size * 0.5;
    // Counts in half sizes from the centre, downwards positive, so the whole lantern scales with
    // `size`.
    const auto at = [&](double right, double down) {
        return std::to_string(x + right * half) + " " + std::to_string(y + down * half) + " ";
    };
    // The control points lie at 1.25, but the curve itself bulges to about 1.06 half sizes.
    const Path body =
        outline("M" + at(-0.5, -1) + "C" + at(-1.25, -0.7) + at(-1.25, 0.7) + at(-0.5, 1) + "L" +
                at(0.5, 1) + "C" + at(1.25, 0.7) + at(1.25, -0.7) + at(0.5, -1) + "Z");
    canvas.fill(body, Paint::around(x, y + half * 0.25, size * 0.75,
                                    {palette::moon, paleGold, ember, vermilion.mix(ember, 0.3),
                                     vermilion.mix(night, 0.25)}));
    // Has a lower limit, reached below a size of 24, so that the ribs of distant lanterns don't
    // vanish.
    const double line = std::max(0.6, size * 0.025);
    // Two ribs on one side, mirrored at x for the other, follow the bulge of the body.
    for (const double bulge : {0.35, 0.75})
        canvas.stroke(mirrored(outline("M" + at(bulge * 0.5, -1) + "C" + at(bulge * 1.1, -0.6) +
                                       at(bulge * 1.1, 0.6) + at(bulge * 0.5, 1)),
                               x),
                      line, vermilion.mix(night, 0.3).fade(0.5));
    // The metal bands cover the ends of the ribs, and thread and tassel start at their outer
    // edges.
    canvas.fill(both(box(x - half * 0.55, y - half * 1.16, half * 1.1, half * 0.2),
                     box(x - half * 0.55, y + half * 0.96, half * 1.1, half * 0.2)),
                Paint::across(x - half * 0.55, x + half * 0.55, {bronze, gold, bronze}));
    canvas.stroke(outline("M" + at(0, -1.16) + "L" + at(0, -1.7)), line * 1.4, gold);
    canvas.stroke(outline("M" + at(0, 1.16) + "L" + at(0.05, 2.1) + "M" + at(-0.12, 1.3) + "L" +
                          at(-0.12, 2) + "M" + at(0.16, 1.3) + "L" + at(0.2, 2)),
                  line * 1.6, vermilion);
}

// A covered boat with a boatman, seen from the side. y is the water line, and `length` is split
// into 100 units, in which the shapes are given.
void boat(Canvas& canvas, double x, double y, double length) {
    const double unit = length / 100;
    const auto placed = [&](const char* shape) { return moved(outline(shape), x, y, unit); };
    // The dark shape on the water lies below the hull and is painted first.
    canvas.fill(placed("M-46 0 C-30 5 30 5 46 0 C30 12 -30 12 -46 0 Z"), night.fade(0.55));
    canvas.fill(
        placed("M-52 -14 C-36 -5 30 -5 54 -17 C48 -2 38 3 26 3 L-28 3 C-40 3 -48 -4 -52 -14 Z"),
        Paint::down(y - 17 * unit, y + 3 * unit, {bronze.mix(night, 0.35), night}));
    canvas.fill(placed("M-24 -8 C-22 -30 14 -30 18 -8 Z"),
                Paint::across(x - 24 * unit, x + 18 * unit,
                              {night, bronze.mix(slate, 0.5), bronze.mix(ember, 0.35)}));
    canvas.stroke(
        placed(
            "M-16 -9 C-14 -24 -10 -26 -6 -26 M-4 -9 C-2 -24 0 -26 2 -25 M8 -9 C8 -20 8 -22 9 -23"),
        0.8 * unit, night.fade(0.6));
    canvas.fill(placed("M-40 -10 C-41 -20 -38 -25 -35 -26 C-31 -25 -29 -20 -30 -10 Z M-44 -26 L-35 "
                       "-34 L-26 -26 Z"),
                night);
    // The oar runs from the man's hands to 8 units below the water line.
    canvas.stroke(placed("M-32 -20 L-50 8"), 1.3 * unit, night);
    canvas.stroke(placed("M40 -12 C42 -26 44 -34 50 -36"), 1.4 * unit, night);
    // Hangs from the pole at the bow: the thread is 1.7 times 5.5, about 9 units long, and so ends
    // at the tip of the pole, 36 units up.
    lantern(canvas, x + 51 * unit, y - 26 * unit, 11 * unit);
}

void pine(Canvas& canvas, double x, double y, double length, const Colour& colour, uint32_t seed) {
    Chance chance(seed);
    // The sign of the length gives the direction in which the tree grows, and its amount the size.
    const double size = std::abs(length), way = length < 0 ? -1 : 1;
    // Draws a branch as seven straight pieces with needles. All limbs draw from the same Chance,
    // so a change to one also changes those after it.
    const auto limb = [&](double fromX, double fromY, double reach, double rise, double thickness) {
        double lastX = fromX, lastY = fromY;
        const int joints = 7;
        for (int joint = 1; joint <= joints; ++joint) {
            const double share = joint / static_cast<double>(joints);
            const double nextX = fromX + way * reach * share;
            // Rows count downwards, so a positive rise lets the branch sink. It is lowest at about
            // two thirds of its reach and lifts again at the tip.
            const double nextY =
                fromY + rise * std::sin(share * 2.4) + chance.between(-0.02, 0.02) * size;
            // The branch tapers from about its full thickness to a quarter of it.
            canvas.stroke(outline("M" + std::to_string(lastX) + " " + std::to_string(lastY) + " L" +
                                  std::to_string(nextX) + " " + std::to_string(nextY)),
                          thickness * (1.1 - share * 0.85), colour);
            lastX = nextX;
            lastY = nextY;
            // The first piece stays bare, so the wood shows where the branch begins.
            if (share < 0.25) continue;
            for (int tuft = 0; tuft < 2; ++tuft) {
                const double middleX = nextX + chance.between(-0.05, 0.05) * size,
                             middleY = nextY + chance.between(-0.05, 0.01) * size;
                const double spread = size * chance.between(0.05, 0.085);
                for (int needle = 0; needle < 60; ++needle) {
                    // The angles cover the upper half circle and a little more, as negative sines
                    // point up.
                    const double angle = chance.between(-3.3, 0.15),
                                 reachOut = spread * chance.between(0.6, 1);
                    // The height is cut to 0.55, which gives flat cushions of needles. The lower
                    // limit of 0.8 keeps the strokes visible on small trees.
                    canvas.stroke(
                        outline("M" + std::to_string(middleX) + " " + std::to_string(middleY) +
                                " L" + std::to_string(middleX + reachOut * std::cos(angle)) + " " +
                                std::to_string(middleY + reachOut * 0.55 * std::sin(angle))),
                        std::max(0.8, size * 0.0032),
                        colour.mix(deepJade, chance.between(0, 0.55)));
                }
            }
        }
    };
    limb(x, y, size, size * 0.16, size * 0.045);
    // The side branches begin on the main one: at 0.3 of its reach it has sunk by about 0.105 of
    // the size, at 0.15 by 0.056. If its curve changes, these starts must follow, or the branches
    // float.
    limb(x + way * size * 0.3, y + size * 0.1, size * 0.5, size * 0.24, size * 0.022);
    limb(x + way * size * 0.15, y + size * 0.05, size * 0.45, -size * 0.1, size * 0.02);
}

// The outline is turned by `degrees`, while the gradient stays upright, so the light comes from
// above on all petals.
void petal(Canvas& canvas, double x, double y, double size, double degrees, const Colour& colour) {
    canvas.fill(moved(outline("M0 -50 C34 -40 40 8 6 50 L0 42 L-6 50 C-40 8 -34 -40 0 -50 Z"), x, y,
                      size / 100, degrees),
                Paint::around(x, y - size * 0.2, size * 0.7,
                              {colour.mix(white, 0.5), colour, colour.mix(vermilion, 0.35)}));
}

void petals(Canvas& canvas, int count, double smallest, double largest, uint32_t seed) {
    Chance chance(seed);
    for (int number = 0; number < count; ++number) {
        const double size = chance.between(smallest, largest);
        // Twice the size and a margin leave room for a petal at any angle and for the blur around
        // it.
        Canvas leaf(static_cast<int>(size * 2) + 8, static_cast<int>(size * 2) + 8);
        petal(leaf, leaf.width() / 2.0, leaf.height() / 2.0, size, chance.between(0, 360),
              Colour(0xf3b6ae));
        // The largest petals count as close to the viewer and out of focus; the blur grows with
        // their size.
        if (size > largest * 0.75) blur(leaf, size / 12);
        canvas.draw(leaf, chance.between(0.5, 0.95), chance.between(0, canvas.width()),
                    chance.between(0, canvas.height()));
    }
}

void fireflies(Canvas& canvas, int count, double top, double bottom, uint32_t seed) {
    Chance chance(seed);
    for (int number = 0; number < count; ++number) {
        const double x = chance.between(0, canvas.width()), y = chance.between(top, bottom);
        const double size = chance.between(3, 11);
        // A white core in a glow that has faded to nothing at the edge, so the dots have no
        // outline.
        canvas.fill(disc(x, y, size), Paint::around(x, y, size,
                                                    {white.fade(0.95), paleGold.fade(0.6),
                                                     ember.fade(0.16), ember.fade(0)}));
    }
}

void vignette(Canvas& canvas, double strength) {
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0;
    // The radius is the distance from the centre to a corner, so the full strength is reached in
    // the corners alone. The first two colours are both clear, which leaves the middle of the
    // picture as it was.
    canvas.cover(Paint::around(
        x, y, std::hypot(x, y),
        {night.fade(0), night.fade(0), night.fade(strength * 0.3), night.fade(strength)}));
}

} // namespace landscape
