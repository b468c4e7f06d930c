#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

using namespace palette;

// The soul house: constellations of sky souls, the wheel of earth souls, the reels of life souls.

namespace {

void light(Canvas& canvas, double x, double y, double radius, const Colour& colour, double much) {
    canvas.fill(
        disc(x, y, radius),
        Paint::around(x, y, radius, {colour.fade(much), colour.fade(much * 0.4), colour.fade(0)}));
}

/** A constellation in the shape of an animal, with its stars in the order in which they open. Their
 *  positions are those of the points in the layouts, relative to the middle, y upward. */
struct Constellation {
    const char* name;
    Colour colour;
    std::array<std::pair<int, int>, 8> stars;
};
const Constellation kBeasts[] = {
    {"青龙",
     jade,
     {{{-350, -90},
       {-250, -10},
       {-150, 70},
       {-40, 90},
       {60, 20},
       {150, -70},
       {260, -40},
       {350, 70}}}},
    {"白虎",
     mist,
     {{{-350, 60},
       {-270, -60},
       {-160, -100},
       {-80, 10},
       {30, 90},
       {130, 20},
       {230, -70},
       {350, -10}}}},
    {"朱雀",
     vermilion,
     {{{-360, 90}, {-240, 50}, {-130, -10}, {0, -90}, {130, -10}, {240, 50}, {360, 90}, {0, 60}}}},
    {"玄武",
     azure,
     {{{-350, -80},
       {-230, 0},
       {-110, 80},
       {20, 100},
       {130, 40},
       {90, -70},
       {230, -100},
       {350, -20}}}},
};

void starMap(Canvas& canvas, const Constellation& beast) {
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0;
    for (const double size : {1.0, 0.72, 0.44})
        canvas.stroke(oval(x, y, 410 * size, 180 * size), 1.4, beast.colour.fade(0.16));
    for (int ray = 0; ray < 28; ++ray) {
        const double angle = ray * std::numbers::pi / 14;
        const double across = std::cos(angle), down = std::sin(angle);
        canvas.stroke(line(x + 396 * across, y + 174 * down, x + 410 * across, y + 180 * down), 2,
                      beast.colour.fade(0.4));
    }
    light(canvas, x, y, 200, beast.colour, 0.2);
    canvas.fill(lettering(beast.name, x, y, 150), beast.colour.fade(0.13));
    for (size_t i = 1; i < beast.stars.size(); ++i) {
        const auto [fromX, fromY] = beast.stars[i - 1];
        const auto [toX, toY] = beast.stars[i];
        const Path way = line(x + fromX, y - fromY, x + toX, y - toY);
        glow(canvas, way, 4, beast.colour.fade(0.6), 5);
        canvas.stroke(way, 2, moon.fade(0.6));
    }
    for (const auto& [right, up] : beast.stars) {
        light(canvas, x + right, y - up, 30, beast.colour, 0.8);
        canvas.fill(star(x + right, y - up, 10, 3.4, 4), moon);
    }
}

/** An opened star, which covers the small one of the map. */
void litStar(Canvas& canvas, const Colour& colour) {
    const double middle = canvas.width() / 2.0;
    light(canvas, middle, middle, middle, colour, 1);
    canvas.fill(disc(middle, middle, 30),
                Paint::around(middle, middle, 30, {colour.mix(white, 0.35), colour, night}));
    ornaments::wire(canvas, disc(middle, middle, 31), 4);
    const Path rays = both(star(middle, middle, 42, 6, 4), star(middle, middle, 22, 8, 8));
    glow(canvas, rays, 3, paleGold, 4);
    canvas.fill(rays, Paint::around(middle, middle, 40, {white, white, paleGold}));
}

/** A sign of three lines, the outer one first; a set bit is an unbroken line. Its lower side is
 *  towards the middle of the wheel. */
Path trigram(double x, double y, double size, int bits, double degrees) {
    Path lines = [](cairo_t*) {};
    for (int row = 0; row < 3; ++row) {
        const double top = (row - 1) * 0.34 * size - 0.1 * size;
        const Path bar = bits >> (2 - row) & 1
                             ? box(-size / 2, top, size, 0.2 * size, 2)
                             : both(box(-size / 2, top, 0.42 * size, 0.2 * size, 2),
                                    box(0.08 * size, top, 0.42 * size, 0.2 * size, 2));
        lines = both(lines, bar);
    }
    return moved(lines, x, y, 1, degrees);
}
constexpr int kTrigrams[] = {7, 6, 2, 4, 0, 1, 5, 3}; // from the top on, clockwise

void wheel(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    glow(canvas, disc(middle, middle + 6, middle - 16), 9, black.fade(0.8));
    Canvas stone = canvas.blank();
    stone.fill(disc(middle, middle, middle - 14),
               Paint::around(middle, middle - 60, middle,
                             {bronze.mix(slate, 0.5), bronze.mix(ink, 0.6), night}));
    emboss(stone, 8, 0.9);
    canvas.draw(stone);
    grain(canvas, 0.05);
    ornaments::wire(canvas, disc(middle, middle, middle - 16), 5);
    for (const double radius : {middle - 28, 112.0})
        canvas.stroke(disc(middle, middle, radius), 1.6, gold.fade(0.55));
    for (int seat = 0; seat < 8; ++seat) {
        const double angle = seat * std::numbers::pi / 4;
        const double x = middle + 165 * std::sin(angle), y = middle - 165 * std::cos(angle);
        canvas.fill(disc(x, y, 42), Paint::around(x, y, 42, {night, night.fade(0.6), ink.fade(0)}));
        canvas.fill(trigram(x, y, 46, kTrigrams[seat], seat * 45), ash.mix(bronze, 0.4).fade(0.7));
        const double edge = angle + std::numbers::pi / 8;
        canvas.stroke(line(middle + 112 * std::sin(edge), middle - 112 * std::cos(edge),
                           middle + (middle - 28) * std::sin(edge),
                           middle - (middle - 28) * std::cos(edge)),
                      1.4, gold.fade(0.35));
    }
    // Dark and light turn into each other.
    light(canvas, middle, middle, 110, ember, 0.35);
    canvas.fill(disc(middle, middle, 82), Paint::down(middle - 82, middle + 82, {paleGold, ember}));
    canvas.fill(
        [middle](cairo_t* pen) {
            cairo_arc(pen, middle, middle, 82, std::numbers::pi / 2, -std::numbers::pi / 2);
            cairo_arc(pen, middle, middle - 41, 41, -std::numbers::pi / 2, std::numbers::pi / 2);
            cairo_arc_negative(pen, middle, middle + 41, 41, -std::numbers::pi / 2,
                               std::numbers::pi / 2);
            cairo_close_path(pen);
        },
        Paint::down(middle - 82, middle + 82, {ink, night}));
    canvas.fill(disc(middle, middle - 41, 11), paleGold);
    canvas.fill(disc(middle, middle + 41, 11), night);
    ornaments::wire(canvas, disc(middle, middle, 84), 5);
}

void litTrigram(Canvas& canvas, int seat) {
    const double middle = canvas.width() / 2.0;
    light(canvas, middle, middle, middle, ember, 0.9);
    const Path sign = trigram(middle, middle, 46, kTrigrams[seat], seat * 45);
    glow(canvas, sign, 4, ember, 6);
    canvas.fill(sign, Paint::down(middle - 26, middle + 26, {white, paleGold, gold}));
}

/** A cabinet whose three windows are open. */
void reels(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), window = 134;
    const Path body = plaque(16, 16, width - 32, height - 32, 22);
    glow(canvas, moved(body, 0, 6), 8, black.fade(0.85));
    Canvas wood = canvas.blank();
    const Colour lacquer = 0x5a1d16;
    wood.fill(body, Paint::down(34, height - 16,
                                {lacquer.mix(vermilion, 0.5), lacquer, lacquer.mix(night, 0.6)}));
    emboss(wood, 7, 1);
    canvas.draw(wood);
    ornaments::wire(canvas, body, 5);
    canvas.stroke(plaque(28, 28, width - 56, height - 56, 18), 1.5, gold.fade(0.6));
    for (const double x : {52.0, width - 52}) {
        landscape::lantern(canvas, x, 120, 44, 0.9);
        ornaments::lotus(canvas, x, height - 44, 0.8);
    }
    ornaments::lotus(canvas, width / 2, 30, 1);
    Canvas open = canvas.blank();
    for (int reel = 0; reel < 3; ++reel) {
        const double x = width / 2 + (reel - 1) * 146 - window / 2, y = height / 2 + 8 - window / 2;
        open.fill(box(x, y, window, window, 8), white);
    }
    canvas.keepOutside(open, 0, 0);
    for (int reel = 0; reel < 3; ++reel) {
        const double x = width / 2 + (reel - 1) * 146 - window / 2, y = height / 2 + 8 - window / 2;
        // Shadows that make the reel look round
        canvas.fill(box(x, y, window, window, 8),
                    Paint::down(y, y + window,
                                {night.fade(0.85), night.fade(0.1), night.fade(0), night.fade(0.1),
                                 night.fade(0.85)}));
        ornaments::wire(canvas, box(x, y, window, window, 8), 6);
    }
}

/** The background below the graves: roots, stones and a weak light. */
void underground(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    // Raised parts of the rock are brighter.
    const auto rock = [](double x, double y) {
        const double folds = cloudNoise(float(x * 0.006 + y * 0.002), float(y * 0.011), 301, 6);
        return 1 - std::abs(2 * folds - 1);
    };
    canvas.eachPixel([=](int x, int y, uint32_t& pixel) {
        const double slope = rock(x, y) - rock(x + 3, y + 4);
        const double off = std::hypot((x - width / 2.0) / 700, (y - height / 2.0) / 460);
        const double lit = std::clamp(1.1 - off, 0.0, 1.0);
        Colour stone = slate.mix(bronze, 0.55 * lit + 0.15).mix(night, 0.78 - 0.42 * lit);
        stone = slope > 0 ? stone.mix(agedPaper, std::min(slope * 3.2, 0.5) * (0.3 + 0.7 * lit))
                          : stone.mix(black, std::min(-slope * 6, 0.75));
        pixel = toPixel(stone);
    });
    light(canvas, width / 2.0 - 60, height / 2.0, 420, ember, 0.22);
    Chance chance(303);
    for (int root = 0; root < 26; ++root) {
        const double x = chance.between(0, width), sway = chance.between(-70, 70);
        const double long_ = chance.between(0.4, 1) * (140 + 260 * std::abs(x / width - 0.5));
        const double thick = chance.between(3, 11);
        const Path strand = stretched(outline("M0 0 C0.2 0.3 0.9 0.5 1 1"), x, 0, sway, long_);
        canvas.stroke(strand, thick + 2, black.fade(0.6));
        canvas.stroke(strand, thick, bronze.mix(night, 0.55));
    }
    for (int crystal = 0; crystal < 26; ++crystal) {
        const double side = chance.between(0, 1);
        const double x = crystal % 2 ? 210 * side : width - 210 * side;
        const double y = height - 150 - 190 * (1 - side) * chance.between(0.2, 1);
        const double tall = chance.between(34, 110);
        const Colour colour = crystal % 3 ? jade : gold;
        light(canvas, x, y, tall * 1.7, colour, 0.3);
        const double lean = (crystal % 2 ? 1 : -1) * chance.between(4, 26);
        const Path body = moved(stretched(outline("M0 1 L0.12 0.2 L0.5 0 L0.86 0.26 L1 1 Z"),
                                          -tall * 0.17, -tall / 2, tall * 0.34, tall),
                                x, y, 1, lean);
        glow(canvas, moved(body, 2, 4), 4, black.fade(0.7));
        canvas.fill(body, Paint::across(x - tall * 0.2, x + tall * 0.2,
                                        {colour.mix(white, 0.55), colour, colour.mix(night, 0.7)}));
    }
    landscape::fireflies(canvas, 46, 180, height - 120, 304);
    landscape::vignette(canvas, 0.85);
    grain(canvas, 0.03);
}

} // namespace

static const Room soulHouse([]() -> Pictures {
    Pictures pictures = {
        {"home/underground", 1280, 960, "place of earth souls", underground},
        {"home/earth_wheel", 440, 440, "wheel of earth souls, with eight seats", wheel},
        {"home/reels", 600, 300, "cabinet of the reels; its windows are open", reels},
    };
    for (int beast = 0; beast < 4; ++beast) {
        const std::string number = std::to_string(beast + 1);
        pictures.push_back({"home/star_map" + number, 860, 400, "constellation of sky souls",
                            [beast](Canvas& canvas) { starMap(canvas, kBeasts[beast]); }});
        pictures.push_back({"home/sky_soul" + number, 96, 96, "lit star of that constellation",
                            [beast](Canvas& canvas) { litStar(canvas, kBeasts[beast].colour); }});
    }
    for (int seat = 0; seat < 8; ++seat)
        pictures.push_back({"home/earth_point" + std::to_string(seat), 96, 96,
                            "lit seat of the wheel, from the top on",
                            [seat](Canvas& canvas) { litTrigram(canvas, seat); }});
    return pictures;
});
