/*
 * Paints the farm: fields in their stages of growth, the ground around them, a wheel with its
 * stand, and two wide views. A field is built in layers, with earth first, then ridges and weeds,
 * then the plants row by row from far to near, so that nearer rows cover farther ones. `row`
 * supplies the place and scale for both the ridges and the plants, which is what keeps them
 * together. The field painters use fixed coordinates in an area of 190 by 130, and `field`
 * enlarges them to the size of the picture.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace palette;
using namespace landscape;

// The fields at home with their plants, the river and the hills.

namespace {

constexpr Colour earth = 0x5a3b24, meadow = 0x3f6a44;

void shine(Canvas& canvas, double x, double y, double radius, const Colour& colour, double light) {
    // The colour reaches full transparency exactly at the radius, so the disc shows no edge.
    canvas.fill(disc(x, y, radius),
                Paint::around(x, y, radius,
                              {colour.fade(light), colour.fade(light * 0.35), colour.fade(0)}));
}

// A field, seen from its lower edge

Path plot() {
    return outline("M26 14 L164 14 Q172 14 174 22 L188 112 Q189 124 178 124 L12 124 Q1 124 2 112 "
                   "L16 22 Q18 14 26 14 Z");
}

constexpr int kRows = 4;

/** The height of a row of plants, and how much larger it is than the farthest one. */
struct Row {
    double y, scale;
};
Row row(int number) {
    // For the numbers 0 to 3 the heights are 40, 62.4, 89.6 and 121.6. The gaps widen from 22.4 to
    // 32 and the scale rises from 0.8 to 1.1, which makes the field recede.
    return {40 + number * (20 + number * 2.4), 0.8 + number * 0.1};
}

/** Earth with an uneven edge, over which grass hangs. */
void ground(Canvas& canvas, const Colour& far, const Colour& near, uint32_t seed) {
    // Grain and fray work on a canvas that holds only the earth, so the shadow below keeps its
    // even edge. `seed + 1` is used as well, so the seeds of different fields should not be direct
    // neighbours.
    Canvas soil = canvas.blank();
    soil.fill(plot(), Paint::down(14, 124, {far, near}));
    grain(soil, 0.1, seed);
    fray(soil, 7, 11, seed + 1);
    glow(canvas, moved(plot(), 0, 2), 4, night.fade(0.5));
    canvas.draw(soil);
}

void weeds(Canvas& canvas, uint32_t seed) {
    Chance chance(seed);
    for (int tuft = 0; tuft < 44; ++tuft) {
        // One share sets both how far down the side a tuft grows and how large it is, so nearer
        // tufts are larger. Even and odd tufts take the left and the right side.
        const double share = chance.between(0, 1), side = tuft % 2 ? 1 : -1;
        const bool front = tuft % 3 == 0;
        const double y = front ? 126 - chance.between(0, 5) : 18 + 106 * share;
        // At the sides the distance from the middle grows from 78 to 92 as the tufts come nearer,
        // which follows the slant of the field. Each third tuft stands along the lower edge
        // instead.
        const double x = front ? chance.between(8, 182) : 95 + side * (78 + 14 * share);
        const Colour colour = meadow.mix(paleJade, chance.between(0, 0.3));
        for (const double lean : {-0.5, 0.0, 0.5}) {
            const double size = 7 + 4 * share;
            // The tips are held between 1 and 189, because the area ends at 190 and a leaning
            // blade would be cut off there.
            canvas.stroke(line(x, y, std::clamp(x + lean * size, 1.0, 189.0), y - size), 1.7,
                          colour);
        }
    }
}

void soil(Canvas& canvas) {
    ground(canvas, earth.mix(night, 0.5), earth.mix(night, 0.2), 401);
    Canvas ridges = canvas.blank();
    for (int number = 0; number < kRows; ++number) {
        const auto [y, scale] = row(number);
        // The ridges reach 73 to each side in the farthest row and about 83 in the nearest, which
        // stays within the slanting sides of the plot.
        const double reach = 70 + (y - 14) * 0.12, thick = 13 * scale;
        ridges.fill(box(95 - reach, y - thick * 0.55, 2 * reach, thick, thick / 2),
                    Paint::down(y - thick * 0.55, y + thick * 0.45,
                                {earth.mix(agedPaper, 0.42), earth.mix(bronze, 0.4),
                                 earth.mix(night, 0.5)}));
    }
    fray(ridges, 3, 7, 405);
    grain(ridges, 0.12, 406);
    canvas.draw(ridges);
    weeds(canvas, 407);
}

/** A field that is not open yet: weeds, and two stones, which lie at these shares of its width. */
void overgrown(Canvas& canvas, uint32_t seed, double farStone, double nearStone) {
    ground(canvas, meadow.mix(night, 0.6).mix(earth, 0.3), meadow.mix(night, 0.4).mix(earth, 0.4),
           seed);
    Chance chance(seed + 1);
    const auto stone = [&](double x, double y, double size) {
        Canvas rock = canvas.blank();
        rock.fill(moved(outline("M-14 6 L-11 -4 L-3 -9 L7 -8 L14 1 L13 7 Z"), x, y, size),
                  Paint::across(x - 14, x + 14, {ash.mix(white, 0.35), ash, slate}));
        emboss(rock, 3, 0.8);
        canvas.draw(rock);
        // The moss is painted after the rock has been embossed, so it lies flat on the relief.
        canvas.fill(oval(x - 2, y - 7 * size, 6 * size, 2 * size), meadow.mix(paleJade, 0.2));
    };
    // The tufts go from far to near, 2.1 lower each time, and their blades grow from 8 to almost
    // 20.
    for (int tuft = 0; tuft < 46; ++tuft) {
        const double y = 28 + tuft * 2.1, reach = 70 + (y - 14) * 0.12;
        const double x = 95 + chance.between(-reach, reach), size = 8 + tuft * 0.26;
        const Colour colour =
            meadow.mix(tuft % 3 ? paleJade : agedPaper, chance.between(0.05, 0.35));
        // Blades that lean more are shorter: at 0 they would have the full size, and at -0.7 they
        // have 0.72 of it. This rounds the top of the tuft.
        for (const double lean : {-0.7, -0.3, 0.1, 0.5})
            canvas.stroke(line(x, y, x + lean * size, y - size * (1 - 0.4 * std::abs(lean))), 1.7,
                          colour);
        if (tuft % 9 == 4)
            canvas.fill(disc(x, y - size, 2.6), tuft % 2 ? paleGold : Colour(0xf0b0c8));
        // The stones are set between tufts. Tuft 14 stands at 57.4 and the stone's middle at 62,
        // so earlier tufts lie behind the stone and later ones grow in front of it. If the spacing
        // of the tufts changes, these numbers have to follow.
        if (tuft == 14) stone(190 * farStone, 62, 1.1);
        if (tuft == 32) stone(190 * nearStone, 98, 1.5);
    }
    weeds(canvas, seed + 2);
}
void wild(Canvas& canvas) {
    overgrown(canvas, 402, 0.28, 0.68);
}
void otherWild(Canvas& canvas) {
    overgrown(canvas, 431, 0.7, 0.36);
}
void thirdWild(Canvas& canvas) {
    overgrown(canvas, 441, 0.5, 0.14);
}

/** Paints the layers of plants in each row of the field, the far rows first and smaller. */
template <class... Layers>
void sow(Canvas& canvas, const Layers&... layers) {
    constexpr int kInRow = 6;
    soil(canvas);
    for (int number = 0; number < kRows; ++number) {
        const Row here = row(number);
        // One layer is painted for the whole row before the next begins, so no plant's leaves
        // cover a neighbour's fruit in the same row. The comma fold below runs the layers in the
        // order in which they were passed.
        const auto fill = [&](const auto& plant) {
            for (int place = 0; place < kInRow; ++place)
                plant((place - (kInRow - 1) / 2.0) * 25 * (0.92 + number * 0.07) + 95, here.y,
                      here.scale);
        };
        (fill(layers), ...);
    }
}

void sprouts(Canvas& canvas) {
    sow(canvas, [&canvas](double x, double y, double scale) {
        // Both leaves use one outline that points up to the right. Turned by -88 degrees, it
        // points up to the left.
        for (const double side : {-1.0, 1.0})
            canvas.fill(moved(outline("M0 0 C2 -8 8 -14 15 -14 C14 -6 8 -1 0 0 Z"), x, y,
                              scale * 0.8, side < 0 ? -88 : 0),
                        Paint::down(y - 12, y, {paleJade, jade}));
    });
}

/** Better seeds give brighter plants. */
constexpr Colour kQualities[] = {paleGold, paleJade, 0x9fc8ff, 0xd9a6ff};

/** Night rice, rice with dewdrops, with small moons, and with lights that never go out. */
void rice(Canvas& canvas, int quality) {
    const Colour colour = kQualities[quality];
    sow(canvas, [&](double x, double y, double scale) {
        const double height = 28 + quality * 2.5;
        for (const double lean : {-9.0, 0.0, 9.0}) {
            // The outer stalks end 3.6 units lower than the middle one, before scaling, which
            // gives the plant a rounded top.
            const double topX = x + lean * scale,
                         topY = y - (height - std::abs(lean) * 0.4) * scale;
            canvas.stroke(line(x, y, topX, topY), 2 * scale, meadow.mix(agedPaper, 0.35));
            // The best rice carries a lantern on its middle stalk, so that stalk is drawn but gets
            // no grains.
            if (quality == 3 && lean == 0) continue;
            for (int grain = 0; grain < 4; ++grain)
                canvas.fill(oval(topX + lean * 0.1 * grain, topY + grain * 4.2 * scale, 3 * scale,
                                 2.6 * scale),
                            colour.mix(ember, 0.1 * grain));
            // The four grains reach 12.6 below the tip, so the drop at 15 hangs from the last of
            // them.
            if (quality == 1) canvas.fill(disc(topX, topY + 15 * scale, 2.4 * scale), white);
        }
        const double top = y - height * scale;
        if (quality > 1) shine(canvas, x, top + 6, 15, colour, 0.35);
        if (quality == 2) canvas.fill(disc(x, top, 4.6 * scale), palette::moon);
        if (quality == 3) lantern(canvas, x, top + 2, 12 * scale, 0.35);
    });
}

/** The part of a vegetable above its leaves: a bulb, a melon, a lotus or a flower. */
void fruit(Canvas& canvas, int quality, double x, double y, double scale) {
    const Colour colour = quality ? kQualities[quality] : kQualities[0].mix(jade, 0.3);
    const Paint skin =
        Paint::around(x - 2, y - 12 * scale, 14 * scale, {white, colour, colour.mix(night, 0.3)});
    // `middle` is the height at which the petals meet. They are painted in the order of `turns`,
    // so the last one lies on top; the lotus ends with its upright petal for that reason.
    const auto petals = [&](double middle, std::initializer_list<double> turns, double size) {
        for (const double turn : turns)
            canvas.fill(moved(outline("M0 0 C-5 -5 -4 -13 0 -16 C4 -13 5 -5 0 0 Z"), x, middle,
                              size * scale, turn),
                        Paint::down(middle - 16 * scale, middle + 4,
                                    {white, colour, colour.mix(night, 0.2)}));
    };
    if (quality == 0) canvas.fill(disc(x, y - 9 * scale, 6.5 * scale), skin);
    if (quality == 1) {
        canvas.fill(oval(x, y - 8 * scale, 12 * scale, 9 * scale), skin);
        // Two narrower ovals of the same height as the melon look like ribs that run together at
        // its top and bottom.
        for (const double width : {2.0, 7.0})
            canvas.stroke(oval(x, y - 8 * scale, width * scale, 9 * scale), 1,
                          jade.mix(night, 0.3));
    }
    if (quality == 2) petals(y - 5 * scale, {-66, 66, -34, 34, 0}, 1);
    if (quality == 3) {
        canvas.stroke(line(x, y, x, y - 18 * scale), 2 * scale, meadow.mix(paleJade, 0.4));
        petals(y - 20 * scale, {0, 60, 120, 180, 240, 300}, 0.72);
        // The disc covers the point where the six petals meet, so it has to come after them.
        canvas.fill(disc(x, y - 20 * scale, 3.4 * scale), paleGold);
    }
    if (quality > 1) shine(canvas, x, y - 12 * scale, 16, colour, 0.35);
}

void vegetables(Canvas& canvas, int quality) {
    const auto leaves = [&](double x, double y, double scale) {
        // The leaves go from the outermost to the upright one, which therefore lies in front and
        // is also mixed paler.
        for (const double turn : {-62.0, 62.0, -30.0, 30.0, 0.0})
            canvas.fill(
                moved(outline("M0 0 C-9 -8 -9 -20 0 -26 C9 -20 9 -8 0 0 Z"), x, y, scale, turn),
                Paint::down(y - 26 * scale, y,
                            {meadow.mix(paleJade, turn == 0 ? 0.6 : 0.3), meadow.mix(night, 0.2)}));
    };
    // Two layers are passed, so `sow` paints all the leaves of a row before its fruits.
    sow(canvas, leaves,
        [&](double x, double y, double scale) { fruit(canvas, quality, x, y, scale); });
}

/** Trodden earth around and between the four fields. */
void paths(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), slant = 34;
    // The sides start 34 from the border at the top and 10 at the bottom, so the ground narrows
    // with distance like the fields on it.
    const Path shape = [=](cairo_t* pen) {
        cairo_move_to(pen, slant, 10);
        cairo_line_to(pen, width - slant, 10);
        cairo_line_to(pen, width - 10, height - 10);
        cairo_line_to(pen, 10, height - 10);
        cairo_close_path(pen);
    };
    const Colour clay = earth.mix(agedPaper, 0.3);
    Canvas trodden = canvas.blank();
    trodden.fill(shape, Paint::down(0, height, {clay.mix(night, 0.35), clay.mix(night, 0.12)}));
    grain(trodden, 0.14, 451);
    fray(trodden, 9, 13, 452);
    canvas.draw(trodden);
}

// Variables of one source file are initialised from top to bottom, so this colour has to stay
// above the Room at the end.
const Colour wheelWood = bronze.mix(slate, 0.35);

/** The wheel that lifts water, in the light of the moon. */
void wheel(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    Canvas frame = canvas.blank();
    for (int spoke = 0; spoke < 12; ++spoke) {
        // The step of 0.5236 radians is 30 degrees, which is the turn given to the paddles below,
        // so the two have to change together. A paddle's outer corners reach about 112.4 from the
        // middle, just inside the 113 of a picture 226 wide, so nothing is cut off when it turns.
        const double turn = spoke * 0.5236, x = std::cos(turn), y = std::sin(turn);
        frame.stroke(line(middle, middle, middle + x * 98, middle + y * 98), 5, wheelWood);
        frame.fill(
            moved(box(-12, -9, 24, 18, 3), middle + x * 100, middle + y * 100, 1, spoke * 30.0),
            wheelWood.mix(night, 0.3));
    }
    for (const double radius : {96.0, 74.0})
        frame.stroke(disc(middle, middle, radius), 8, wheelWood.mix(agedPaper, 0.12));
    frame.fill(disc(middle, middle, 14), wheelWood.mix(night, 0.3));
    emboss(frame, 3, 0.9);
    canvas.draw(frame);
}

/** The legs in front of the wheel, which carry its axle. */
void trestle(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, axle = 18, foot = canvas.height() - 4;
    const Colour wood = wheelWood.mix(agedPaper, 0.22);
    Canvas frame = canvas.blank();
    // At this height the legs are 28 from the middle, so a bar that reaches 30 ends within their
    // width. The legs are painted after it and cover its ends.
    frame.stroke(line(middle - 30, foot - 34, middle + 30, foot - 34), 8, wood);
    for (const double side : {-1.0, 1.0})
        frame.stroke(line(middle, axle, middle + side * 42, foot), 12, wood);
    frame.fill(disc(middle, axle, 14), wood.mix(night, 0.2));
    frame.fill(disc(middle, axle, 6), gold.mix(bronze, 0.4));
    emboss(frame, 4, 1);
    canvas.draw(frame);
}

// Views

/** It guards the fields, with a lantern for a head; (x, y) is the foot of its pole. */
void scarecrow(Canvas& canvas, double x, double y, double scale) {
    const auto placed = [&](const char* shape) { return moved(outline(shape), x, y, scale); };
    canvas.stroke(placed("M0 0 L0 -104 M-48 -78 L48 -82"), 5 * scale, earth.mix(night, 0.3));
    Canvas clothes = canvas.blank();
    clothes.fill(placed("M-50 -88 L-12 -94 L12 -94 L50 -92 L52 -66 L22 -68 L26 -22 L14 -28 L6 -18 "
                        "L-4 -28 L-14 -18 L-26 -26 L-20 -66 L-52 -62 Z"),
                 Paint::down(y - 94 * scale, y - 20 * scale,
                             {vermilion.mix(slate, 0.45), vermilion.mix(night, 0.65)}));
    clothes.fill(placed("M-24 -56 L24 -58 L25 -49 L-25 -47 Z"), gold.mix(earth, 0.4));
    emboss(clothes, 3, 0.7);
    canvas.draw(clothes);
    // The lantern covers the top of the pole and the collar, and the hat painted afterwards covers
    // the lantern's top. This order joins the figure without visible seams.
    lantern(canvas, x, y - 112 * scale, 40 * scale);
    Canvas hat = canvas.blank();
    hat.fill(placed("M-42 -124 Q-10 -156 0 -160 Q10 -156 42 -124 Q0 -112 -42 -124 Z"),
             Paint::down(y - 160 * scale, y - 116 * scale, {agedPaper, bronze.mix(night, 0.3)}));
    emboss(hat, 4, 0.9);
    canvas.draw(hat);
}

void valley(Canvas& canvas) {
    const double width = canvas.width();
    sky(canvas, ink, ember.mix(dusk, 0.55), 170, 411);
    interiors::stars(canvas, 90, 120, 416);
    landscape::moon(canvas, 838, 66, 32);
    // The mountains get 838, the same horizontal position as the moon, so both have to be moved
    // together.
    mountains(canvas, {166, 100, 150, slate, dusk.mix(ember, 0.25), 838, 412, 0.6});
    for (int house = 0; house < 5; ++house)
        pagoda(canvas, 60 + house * 46, 158, 30 + house % 3 * 16, 1 + house % 2, ink, 1);
    landscape::mist(canvas, 156, 24, agedPaper.mix(dusk, 0.4).fade(0.5), 413);
    // The meadow begins at 146, above the feet of the houses at 158, and is painted later, so it
    // hides where they and the mist end.
    grass(canvas, 146, meadow, 414);
    // The path to the fields, and the lanterns beside it
    for (const double x : {30.0, width - 30}) {
        canvas.stroke(line(x, 232, x, 146), 4, earth.mix(night, 0.4));
        interiors::pool(canvas, x, 236, 150, ember, 0.3);
        lantern(canvas, x, 154, 30);
    }
    interiors::pool(canvas, width / 2, 190, 190, ember, 0.35);
    scarecrow(canvas, width / 2, 204, 0.92);
    fireflies(canvas, 34, 150, canvas.height() - 20, 415);
    canvas.fill(box(0, canvas.height() - 90, width, 90),
                Paint::down(canvas.height() - 90, canvas.height(),
                            {night.fade(0), night.fade(0.6), night.fade(0.8)}));
    ornaments::frame(canvas);
}

void river(Canvas& canvas) {
    sky(canvas, night, dusk.mix(violet, 0.2), 118, 421);
    landscape::moon(canvas, 430, 52, 24);
    mountains(canvas, {116, 70, 110, ink, dusk.mix(slate, 0.4), 430, 422, 0.5});
    landscape::mist(canvas, 110, 16, palette::mist.fade(0.4), 423);
    water(canvas, 118, slate.mix(deepJade, 0.4), 424);
    // The shimmer shares 430 with the moon and the mountains, and 118 with the sky and the upper
    // edge of the water. If one of these moves, the reflection no longer lies below the moon.
    shimmer(canvas, 430, 118, 60, 425);
    boat(canvas, 170, 196, 190);
    // Fish circle below the net, between leaves of water lilies.
    for (const double size : {1.0, 0.7, 0.4})
        canvas.stroke(oval(376, 204, 76 * size, 22 * size), 1.6, palette::mist.fade(0.5));
    // Each entry holds the position of a fish and its turn in degrees.
    constexpr double kFish[][3] = {{344, 200, 18}, {402, 196, -12}, {384, 214, 170}};
    for (const auto& [x, y, turn] : kFish)
        canvas.fill(moved(outline("M-16 0 C-8 -6 6 -6 12 0 L20 -5 L20 5 L12 0 C6 6 -8 6 -16 0 Z"),
                          x, y, 1, turn),
                    night.fade(0.6));
    constexpr double kLeaves[][3] = {
        {468, 226, 26}, {512, 208, 18}, {524, 234, 20}, {446, 206, 13}};
    for (const auto& [x, y, size] : kLeaves) {
        // The leaf is drawn with a radius of 1 and a notch on its right side, so the size from the
        // list is its radius in the picture.
        canvas.fill(
            moved(outline("M0 0 L0.9 -0.16 C0.8 -0.5 -1 -0.5 -1 0 C-1 0.5 0.8 0.5 0.96 0.1 Z"), x,
                  y, size),
            Paint::down(y - size / 2, y + size / 2, {jade.mix(palette::mist, 0.2), deepJade}));
        // Only leaves of size 20 or more carry a flower, which are the first and the third.
        if (size < 20) continue;
        for (const double turn : {-50.0, -25.0, 25.0, 50.0, 0.0})
            canvas.fill(moved(outline("M0 0 C-5 -6 -4 -14 0 -18 C4 -14 5 -6 0 0 Z"), x - 4, y - 2,
                              0.9, turn),
                        Paint::down(y - 20, y, {white, 0xf0a8c0}));
    }
    floatingLanterns(canvas, 5, 128, 427);
    fireflies(canvas, 16, 90, 240, 426);
    ornaments::frame(canvas);
}

} // namespace

/** Fields are painted on an area of 190 by 130, and shown larger in their window. */
static Picture field(const std::string& file, const std::string& purpose,
                     const std::function<void(Canvas&)>& paint) {
    // The scale turns 190 by 130 into 237.5 by 162.5, which is rounded up to the 238 by 163 below.
    // A new scale needs new sizes there.
    constexpr double kScale = 1.25;
    // The painter is copied into the lambda, because `paint` is only a reference and may be gone
    // when the picture is painted.
    return {file, 238, 163, purpose, [paint](Canvas& canvas) {
                cairo_scale(canvas.pen(), kScale, kScale);
                paint(canvas);
            }};
}

static const Room farm([]() -> Pictures {
    Pictures pictures = {
        field("home/plot", "an empty field", soil),
        field("home/wild", "a field that is not open yet", wild),
        field("home/wild2", "another one beside it", otherWild),
        field("home/wild3", "a third one", thirdWild),
        field("home/sprouts", "a field with young plants", sprouts),
        {"home/paths", 424, 282, "the ground around the four fields", paths},
        {"home/wheel", 226, 226, "the wheel of the farm, which turns", wheel},
        {"home/trestle", 110, 124, "what carries the wheel", trestle},
        {"home/valley", 1032, 424, "view of the fields", valley},
        {"home/river", 560, 250, "view of the river, for fishing", river},
    };
    const std::string purpose = "a ripe field: four kinds of rice, four of vegetables";
    for (int quality = 0; quality < 4; ++quality) {
        // Crops 1 to 4 are the rice and 5 to 8 the vegetables, each in rising quality, so quality
        // 2 gives crop3 and crop7. The quality is copied because the loop's variable is gone when
        // the painter runs.
        pictures.push_back(field("home/crop" + std::to_string(1 + quality), purpose,
                                 [quality](Canvas& canvas) { rice(canvas, quality); }));
        pictures.push_back(field("home/crop" + std::to_string(5 + quality), purpose,
                                 [quality](Canvas& canvas) { vegetables(canvas, quality); }));
    }
    return pictures;
});
