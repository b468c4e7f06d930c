/*
 * Paints the inside of a round shaft as if its wall were unrolled into a flat map of panels,
 * pillars and rings. paintShaft first chooses which panels hold a niche or shelves, then colours
 * the canvas pixel by pixel: Roundness turns each pixel into a wall point, stonesAt gives its
 * brightness and warmth the light of the chosen flames. Niches and shelves are painted last, over
 * the finished wall, with Roundness used the other way round to find their place on the canvas.
 * Map lengths are divided by the scale of the backcloth to become canvas lengths.
 */
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/scenery/backcloth.h"
#include "tools/scenery/patterns.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

using namespace palette;

namespace {

// The wall consists of panels between pillars and carved rings. Lengths are in map pixels.
constexpr double kPanelWide = 356, kPanelHigh = 440, kPillar = 25, kRing = 62;

/** A light in the wall. */
struct Flame {
    Spot place; // on the wall: along it, and down
    // In map pixels; at this distance and beyond, the flame adds nothing to the wall.
    double reach;
};

/** Where a point of the unrolled wall is seen. The rings look bent, because one looks down. */
class Roundness {
public:
    explicit Roundness(const Backcloth& cloth)
        : middle_(cloth.canvas.width() / 2.0), radius_(middle_ * number(cloth.wish, "bend", 1.15)),
          scale_(cloth.scale) {}

    // The sine of the angle by which the wall turns away from the viewer. The clamp keeps asin and
    // the square root in range when a small "bend" makes the radius shorter than half the canvas.
    double across(double x) const { return std::clamp((x - middle_) / radius_, -0.99, 0.99); }
    double facing(double across) const { return std::sqrt(1 - across * across); }
    // Undoes the projection of seen(), so the two must be changed together, or lamps would no
    // longer sit in the light they throw on the stones.
    Spot onWall(double x, double y) const {
        const double share = across(x);
        return {std::asin(share) * radius_ * scale_, y * scale_ - kSag * (1 - facing(share))};
    }
    Spot seen(Spot wall) const {
        const double turn = wall.x / scale_ / radius_;
        return {middle_ + std::sin(turn) * radius_,
                (wall.y + kSag * (1 - std::cos(turn))) / scale_};
    }
    // How much a thing on the wall shrinks sideways: 1 in the middle, 0.5 at a turn of 60 degrees.
    double narrower(Spot wall) const { return std::cos(wall.x / scale_ / radius_); }
    double reach() const { return std::numbers::pi / 2 * radius_ * scale_; }

private:
    // How far, in map pixels, a ring would drop at a quarter turn. At 60 degrees it is 150 * (1 -
    // 0.5) = 75.
    static constexpr double kSag = 150;
    double middle_, radius_, scale_;
};

/** Squares within squares, as they are carved into a ring. */
double carving(double along, double down) {
    // Equal to the height of the carved band in stonesAt, from 9 to 47, so exactly one row of
    // squares fits.
    constexpr double side = 38;
    const double x = std::abs(along / side - std::floor(along / side) - 0.5),
                 y = std::abs(down / side - 0.5);
    // The larger of the two distances from the centre makes the outlines square instead of round;
    // the factor sets how closely they follow each other.
    const double line = std::max(x, y) * 5;
    return 0.72 + 0.5 * ramp(0.2, 0.5, std::abs(line - std::round(line)));
}

/** The brightness of the stones at a point of the wall: around 1. */
double stonesAt(Spot wall) {
    // floor, unlike a plain remainder, also works above the top of the map, where the sag takes
    // the upper corners: -76 becomes 364, the lower part of the panel above.
    const double down = wall.y - std::floor(wall.y / kPanelHigh) * kPanelHigh;
    const double worn = 0.7 + 0.5 * wave(wall.x * 0.006, wall.y * 0.008, 98, 4);
    if (down < 9) return 1.5 * worn;
    if (down < 47) return carving(wall.x, down - 9) * worn;
    if (down < kRing) return (down < 56 ? 1.25 : 0.6) * worn;

    // Pillars stand at whole multiples of the panel width. At wall.x = 400 the nearest is at 356,
    // so aside is 44: past the pillar's half width of 25 and within its shadow.
    const double column = wall.x / kPanelWide,
                 aside = (column - std::round(column)) * kPanelWide; // from the nearest pillar
    double bright = pattern::blocks(wall.x + 9000, wall.y + 900, 32, 88, 2.6) * worn;
    // The light comes from the left: the factor falls from 1.7 at the left edge of a pillar to 0.8
    // at the right, and only the stones to the right get a shadow.
    if (std::abs(aside) < kPillar)
        bright *= (1.25 - 0.45 * aside / kPillar) * ramp(kPillar, kPillar - 3, std::abs(aside));
    else if (aside > 0)
        bright *= 0.55 + 0.45 * ramp(kPillar, kPillar + 46, aside); // its shadow
    return bright * (0.45 + 0.55 * ramp(kRing, kRing + 70, down));  // the shadow of the ring
}

/** An arch with a lamp behind somebody who sits there. */
void paintNiche(const Backcloth& cloth, const Roundness& round, Spot wall, const Colour& rock) {
    const Spot place = round.seen(wall);
    const double high = 42 / cloth.scale, wide = high * round.narrower(wall);
    const Path arch = outline("M-1 1.6 L-1 -0.6 C-1 -1.9 1 -1.9 1 -0.6 L1 1.6 Z");
    // Shapes here are drawn in units of the niche, around its centre; this brings them to the
    // canvas and narrows them towards the sides. Gradients don't pass through it and need canvas
    // coordinates.
    const auto at = [&](const Path& path, double size) {
        return stretched(path, place.x, place.y, wide * size, high * size);
    };
    Canvas& canvas = cloth.canvas;
    const Colour lamp = cloth.light.lamp, dark = rock.mix(night, 0.72);
    canvas.fill(at(arch, 1.4), Paint::down(place.y - high * 2, place.y + high * 2,
                                           {rock.mix(white, 0.34), rock.mix(night, 0.3)}));
    for (const double turn : {-66.0, -33.0, 0.0, 33.0, 66.0}) // the stones of the arch
        canvas.stroke(at(moved(line(0, -1, 0, -1.5), 0, -0.45, 1, turn), 1), 1.6 / cloth.scale,
                      dark);
    // Comes after the joints, to cover their inner ends.
    canvas.fill(at(arch, 1.1), dark);
    canvas.fill(at(arch, 1), Paint::around(place.x, place.y + high * 0.1, high * 1.9,
                                           {white, paleGold, lamp, lamp.mix(dark, 0.55), dark}));
    canvas.fill(
        at(outline("M-0.78 1.6 C-0.86 1.28 -0.6 1.16 -0.42 1.14 C-0.46 0.8 -0.4 0.56 -0.16 0.5 "
                   "C-0.3 0.36 -0.3 0.08 -0.1 0 C-0.08 -0.12 0.08 -0.12 0.1 0 C0.3 0.08 0.3 0.36 "
                   "0.16 0.5 C0.4 0.56 0.46 0.8 0.42 1.14 C0.6 1.16 0.86 1.28 0.78 1.6 Z"),
           1),
        lamp.mix(dark, 0.86));
    // The sill goes on last and hides the lower edge of the arch and of the figure, both at 1.6.
    canvas.fill(at(box(-1.6, 1.5, 3.2, 0.42), 1),
                Paint::down(place.y + high * 1.5, place.y + high * 1.95,
                            {rock.mix(lamp, 0.5), rock.mix(night, 0.5)}));
}

constexpr double kShelfHigh = 58, kLampApart = 25;

/** Shelves full of small lamps, each lit for somebody. */
void paintShelves(const Backcloth& cloth, const Roundness& round, Spot wall, const Colour& rock) {
    // Seeding by place gives each set of shelves its own pattern, whatever else is painted. The
    // step through int matters: wall.x can be negative, and converting a negative double straight
    // to unsigned is undefined.
    Chance chance(cloth.seed + uint32_t(int(wall.x * 3 + wall.y)));
    const double half = kPanelWide / 2 - kPillar - 24, unit = 1 / cloth.scale;
    Canvas& canvas = cloth.canvas;
    for (double y = wall.y - 2 * kShelfHigh; y < wall.y + 3 * kShelfHigh; y += kShelfHigh) {
        // Three points are enough to let a board bend with the rings.
        const Spot from = round.seen({wall.x - half, y}), middle = round.seen({wall.x, y}),
                   end = round.seen({wall.x + half, y});
        const auto board = [&](double lower, double thick, const Colour& shade) {
            canvas.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, from.x, from.y + lower);
                    cairo_line_to(pen, middle.x, middle.y + lower);
                    cairo_line_to(pen, end.x, end.y + lower);
                },
                thick, shade);
        };
        board(5 * unit, 12 * unit, night.fade(0.5));
        board(0, 7 * unit, Colour(0x7a4a2c).mix(rock, 0.2));
        board(-2.6 * unit, 1.6 * unit, cloth.light.lamp.mix(paleGold, 0.4));
        for (double x = wall.x - half + 12; x < wall.x + half; x += kLampApart) {
            const Spot foot = round.seen({x, y - 4});
            canvas.fill(oval(foot.x, foot.y - 3 * unit, 6 * unit, 4 * unit), Colour(0x8a5a34));
            // The bowl is already painted, so about one in eight stays there without glow or
            // flame.
            if (chance.between(0, 1) < 0.12) continue; // nobody has come for a long time
            const double high = unit * chance.between(9, 13);
            canvas.fill(disc(foot.x, foot.y - 9 * unit, 19 * unit),
                        Paint::around(foot.x, foot.y - 9 * unit, 19 * unit,
                                      {cloth.light.lamp.fade(0.55), cloth.light.lamp.fade(0.13),
                                       cloth.light.lamp.fade(0)}));
            canvas.fill(stretched(outline("M0 -1 C0.5 -0.5 0.42 0 0 0 C-0.42 0 -0.5 -0.5 0 -1 Z"),
                                  foot.x, foot.y - 5 * unit, high * 0.75, high),
                        Paint::down(foot.y - 5 * unit - high, foot.y - 5 * unit,
                                    {cloth.light.lamp, paleGold, white}));
        }
    }
}

/** How much the flames light a point of the wall. */
double warmth(const std::vector<Flame>& flames, Spot wall) {
    double sum = 0;
    for (const Flame& flame : flames) {
        const double away =
            std::hypot(wall.x - flame.place.x, wall.y - flame.place.y) / flame.reach;
        // Squared, so that the light fades out softly: halfway to the reach a flame gives 0.25,
        // and overlapping flames add up to the limit below.
        if (away < 1) sum += (1 - away) * (1 - away);
    }
    return std::min(sum, 1.1);
}

} // namespace

void paintShaft(const Backcloth& cloth, const Colour& rock) {
    Canvas& canvas = cloth.canvas;
    const Roundness round(cloth);
    const double deep = number(cloth.wish, "depth", 0.75), // how dark it is at the foot
        damp = number(cloth.wish, "damp"), lit = number(cloth.wish, "lit", 0.5);
    const double mouth = find(cloth.wish, "mouth") ? cloth.top + cloth.size("mouth", 0) : 0;

    std::vector<Flame> niches, shelves;
    Chance chance(cloth.seed);
    // Rounded up, so that the panels on both sides cover a full quarter turn.
    const int columns = int(round.reach() / kPanelWide) + 1;
    for (int row = int(mouth * cloth.scale / kPanelHigh);
         row * kPanelHigh < cloth.horizon * cloth.scale; ++row)
        for (int column = -columns; column < columns; ++column) {
            const Spot middle{(column + 0.5) * kPanelWide, row * kPanelHigh + kPanelHigh * 0.56};
            // Drawn for every panel visited, even one that is skipped or gets shelves. That way
            // "lit" and "shelves" don't shift the draws of the other panels.
            const double draw = chance.between(0, 1);
            // Leaves out panels that the mouth cuts into by more than about 26 map pixels, since
            // the middle lies 0.56 of the way down.
            if (middle.y - kPanelHigh / 2 < mouth * cloth.scale) continue;
            // A chequerboard; for negative columns the remainder is -1, which counts as true as
            // well.
            if (find(cloth.wish, "shelves") && (row + column) % 2)
                shelves.push_back({middle, 300});
            else if (draw < lit)
                niches.push_back({middle, 250});
        }
    std::vector<Flame> flames = niches;
    flames.insert(flames.end(), shelves.begin(), shelves.end());

    const Colour moss = 0x4c7a4e;
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        if (y < mouth) return;
        const Spot wall = round.onWall(x, y);
        // In the middle this runs from 1.05 * 1.12 = 1.18 at the top to 0.39 at the foot with the
        // default depth.
        const double light = (0.3 + 0.75 * round.facing(round.across(x))) *
                             (1.12 - deep * y / double(canvas.height()));
        double stones = stonesAt(wall);
        double green = 0;
        if (damp > 0) { // water has run down from the rings
            // The noise changes over twenty times faster along the wall than down it, which draws
            // it out into upright streaks.
            const double run = wave(wall.x * 0.05, wall.y * 0.0022, 141, 3);
            stones *= 1 - damp * 0.34 * ramp(0.5, 0.68, run);
            green = damp * ramp(0.52, 0.7, wave(wall.x * 0.016, wall.y * 0.01, 142, 4));
        }
        const double warm = warmth(flames, wall);
        const Colour shade = rock.mix(moss, 0.4 * green).mix(cloth.light.lamp, 0.5 * warm);
        // Up to 1 the colour rises out of night; above that it moves towards white, by a quarter
        // at most. Stones of 1.2 in light of 0.39 give 0.47, but 1.37 with a warmth of 1.
        const double bright = std::clamp(stones * (light + 0.75 * warm), 0.0, 1.5);
        pixel =
            toPixel(bright < 1 ? night.mix(shade, bright) : shade.mix(white, (bright - 1) * 0.5));
    });
    for (const Flame& shelf : shelves) paintShelves(cloth, round, shelf.place, rock);
    for (const Flame& niche : niches) paintNiche(cloth, round, niche.place, rock);
}
