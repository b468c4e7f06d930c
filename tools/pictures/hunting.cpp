/*
 * Paints four tall cards, one for each entry of a small table that pairs a trap's painter with the
 * colour of its light. A static Room is given a function that lists the pictures, and each picture
 * keeps its index in the table for when it is painted. Painting builds the night scene from back
 * to front, moves the pen's origin, lets the trap's painter draw in its own coordinates, and
 * returns to the card's coordinates for what lies in front.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <utility>

using namespace palette;
using namespace landscape;

// The hills at night with the four ways to hunt, from a small trap to a fox that comes by itself.

namespace {

constexpr Colour bamboo = 0x8fae4e, rope = 0xd8c08a, fur = 0xe8843c;

/** Adds a part of a trap: rounded, with the light of the clearing on its upper edge. */
void lay(Canvas& canvas, Canvas& part, double depth = 4) {
    // Embossing changes the part itself, so a caller must finish drawing on it before handing it
    // over.
    emboss(part, depth, 0.55);
    Canvas rim = part.blank();
    // The gold is cut twice: to the shape of the part, then by the same shape shifted 1.2 right
    // and 2 down, which leaves a thin strip at the upper left. The blur has to follow the cuts, or
    // they would sharpen the strip again.
    rim.cover(paleGold.fade(0.6));
    rim.keepInside(part);
    rim.keepOutside(part, 1.2, 2);
    blur(rim, 0.7);
    canvas.draw(part);
    canvas.draw(rim);
}

// Builds a round rod from four strokes of one path, each narrower than the last: a thickness of 10
// gives widths of 12, 10, 6.2 and 2. The last two move up and left by a share of the thickness, so
// the light keeps its proportion on thin bars too. A wider stroke drawn later would hide the
// others.
void pole(Canvas& canvas, const Path& way, double thick, const Colour& colour) {
    canvas.stroke(way, thick + 2, night.fade(0.6));
    canvas.stroke(way, thick, colour.mix(night, 0.35));
    canvas.stroke(moved(way, -thick * 0.1, -thick * 0.1), thick * 0.62, colour);
    canvas.stroke(moved(way, -thick * 0.2, -thick * 0.22), thick * 0.2, colour.mix(white, 0.55));
}

/** A radish with its leaves, which nobody can resist. */
void radish(Canvas& canvas, double x, double y) {
    Canvas bait = canvas.blank();
    // The leaves start at y - 15, just below the root's top at y - 17, and are filled first so
    // that the root hides their ends.
    for (const double turn : {-34.0, -8.0, 20.0, 44.0})
        bait.fill(
            moved(outline("M0 0 C-9 -12 -8 -28 0 -38 C8 -28 8 -12 0 0 Z"), x, y - 15, 0.8, turn),
            Paint::down(y - 48, y - 14, {paleJade, Colour(0x4f8a4c)}));
    bait.fill(
        moved(outline("M-17 -8 C-14 -20 14 -20 17 -8 C18 6 6 14 2 26 C-2 14 -18 6 -17 -8 Z"), x, y),
        Paint::across(x - 17, x + 17, {white, 0xf7d9d4, 0xe47a8c}));
    lay(canvas, bait);
}

/** Two bent rods, and a sapling that waits to snap. */
void clamp(Canvas& canvas) {
    pole(canvas, outline("M150 132 C176 70 150 14 92 26"), 6, Colour(0x7d5a3c));
    canvas.stroke(line(94, 26, 88, 84), 2, rope);
    // The rear rod comes before the bait and the front one after it, so the radish sits between
    // the two.
    pole(canvas, outline("M18 124 C30 74 142 74 154 124"), 10, bamboo.mix(night, 0.15));
    radish(canvas, 87, 108);
    pole(canvas, outline("M18 124 C36 158 136 158 154 124"), 11, bamboo);
    // The notches follow the front rod's curve, whose lowest point is 124 / 4 + 158 * 3 / 4 =
    // 149.5 at x = 86. If that rod changes, they must move too.
    for (const auto& [x, y] : {std::pair{44.0, 143.0}, {86.0, 149.0}, {128.0, 143.0}})
        canvas.stroke(line(x - 2, y - 6, x + 2, y + 6), 2, bamboo.mix(night, 0.6));
    for (const double x : {20.0, 152.0})
        for (int turn = 0; turn < 4; ++turn)
            canvas.stroke(line(x - 9, 116 + turn * 5, x + 9, 119 + turn * 5), 3.4,
                          rope.mix(night, turn % 2 * 0.25));
}

/** A net that hangs from a branch, with a hare who finds it comfortable. */
void net(Canvas& canvas) {
    pole(canvas, outline("M-10 22 C40 6 100 20 182 2"), 11, Colour(0x6a4c34));
    canvas.stroke(line(87, 16, 87, 52), 4, rope);
    const Path bag =
        outline("M87 44 C58 58 34 82 34 112 C34 150 140 150 140 112 C140 82 116 58 87 44 "
                "Z");
    Canvas hare = canvas.blank();
    for (const double turn : {-26.0, 4.0})
        hare.fill(
            moved(outline("M-7 0 C-12 -20 -8 -40 0 -44 C8 -40 10 -20 7 0 Z"), 72, 94, 0.8, turn),
            Paint::down(56, 94, {0xf2d2cc, white, ash.mix(white, 0.5)}));
    hare.fill(both(oval(98, 118, 37, 22), disc(70, 104, 20)),
              Paint::down(84, 140, {white, 0xe6e2da, 0x9ea6b0}));
    lay(canvas, hare, 6);
    for (const double eye : {60.0, 74.0})
        canvas.stroke(moved(outline("M-4 0 Q0 4 4 0"), eye, 104), 2, night);
    canvas.fill(disc(67, 110, 2.4), Colour(0xe07a80));
    // The threads run well past the bag and are cut to it by the clip. The restore must come
    // before the outline, or the clip would take away the outer half of that stroke.
    cairo_save(canvas.pen());
    bag(canvas.pen());
    cairo_clip(canvas.pen());
    for (int cord = -9; cord <= 9; ++cord)
        for (const double side : {-1.0, 1.0}) {
            // The two signs of side give the crossing slants: cord 0 runs from 41, 40 to 133, 150
            // and from 133, 40 to 41, 150.
            const Path thread =
                line(87 + cord * 15 - side * 46, 40, 87 + cord * 15 + side * 46, 150);
            canvas.stroke(moved(thread, 1, 1.4), 2, night.fade(0.5));
            canvas.stroke(thread, 1.7, rope);
        }
    cairo_restore(canvas.pen());
    canvas.stroke(bag, 3.6, rope.mix(night, 0.12));
    pole(canvas, line(78, 50, 96, 50), 7, vermilion);
}

/** An iron cage with its door open, and a supper inside. */
void cage(Canvas& canvas) {
    const Colour iron = 0x8494a2;
    canvas.fill(box(24, 54, 126, 86), Paint::around(87, 112, 80, {ember.mix(bronze, 0.4), night}));
    for (int bar = 0; bar < 8; ++bar)
        canvas.stroke(line(38 + bar * 14, 56, 38 + bar * 14, 124), 3, iron.mix(night, 0.6));
    lantern(canvas, 58, 92, 26, 0.8);
    Canvas supper = canvas.blank();
    supper.fill(oval(102, 128, 26, 6), paper);
    supper.fill(outline("M84 122 C80 104 100 94 114 104 C126 112 122 124 110 126 Z"),
                Paint::down(98, 128, {0xf09a5c, 0xa8482c}));
    supper.stroke(line(116, 106, 130, 94), 5, paper);
    lay(canvas, supper);
    // The door is pulled up.
    for (int bar = 0; bar < 5; ++bar)
        pole(canvas, line(60 + bar * 14, 14, 60 + bar * 14, 56), 3, iron);
    pole(canvas, line(54, 14, 122, 14), 5, iron);
    // The front has no uprights between 40 and 134, which is what leaves the cage open below the
    // raised door.
    for (const double x : {26.0, 40.0, 134.0, 148.0}) pole(canvas, line(x, 54, x, 142), 5, iron);
    for (const double y : {54.0, 142.0}) pole(canvas, line(20, y, 154, y), 8, iron);
    for (const double x : {24.0, 150.0}) canvas.fill(disc(x, 54, 5), gold);
}

/** The fox who comes by himself, with his own lantern. */
void fox(Canvas& canvas) {
    // The gradient spans the height of the whole figure rather than of one part, so tail, body and
    // head agree in colour wherever they overlap.
    const Paint coat =
        Paint::down(20, 150, {fur.mix(paleGold, 0.4), fur, fur.mix(vermilion, 0.45)});
    Canvas tail = canvas.blank();
    tail.fill(
        outline("M96 142 C140 152 172 126 158 76 C152 60 140 60 140 72 C142 100 124 112 96 116 Z"),
        coat);
    tail.fill(
        outline("M158 80 C154 60 140 58 140 72 C141 82 139 90 134 96 C146 100 156 94 158 80 Z"),
        Paint::down(62, 98, {white, paper}));
    // Fraying comes before lay, so that the shading and the gold rim follow the ragged edge.
    fray(tail, 3, 6, 441);
    lay(canvas, tail, 7);
    Canvas body = canvas.blank();
    body.fill(outline("M62 80 C42 100 36 132 42 150 L116 150 C122 130 114 98 100 80 Z"), coat);
    body.fill(outline("M80 84 C64 100 64 128 80 142 C96 128 98 100 80 84 Z"),
              Paint::down(84, 142, {white, paper, agedPaper}));
    // Here x places nothing and just picks an outline: 58 gives the left leg, 82 the right.
    for (const double x : {58.0, 82.0})
        body.fill(outline(x < 60 ? "M54 148 L54 118 Q64 112 72 118 L74 150 Q62 156 54 148 Z"
                                 : "M84 150 L86 118 Q96 112 104 118 L106 148 Q96 156 84 150 Z"),
                  Paint::down(112, 152, {fur, fur.mix(night, 0.2), 0x3a2420}));
    fray(body, 1.6, 5, 442);
    lay(canvas, body, 7);
    Canvas head = canvas.blank();
    head.fill(
        outline("M38 18 C50 22 60 30 64 36 Q80 31 96 36 C100 30 110 22 122 18 C128 40 126 58 118 "
                "70 C108 84 92 94 80 98 C68 94 52 84 42 70 C34 58 32 40 38 18 Z"),
        coat);
    head.fill(mirrored(outline("M38 66 C54 62 70 74 80 97 C64 92 48 82 38 66 Z"), 80),
              Paint::down(62, 98, {white, paper}));
    head.fill(mirrored(outline("M43 28 C50 32 55 37 57 41 L46 48 C43 42 42 34 43 28 Z"), 80),
              Colour(0x4a2620));
    lay(canvas, head, 6);
    for (const double side : {-1.0, 1.0}) {
        canvas.stroke(moved(outline("M-8 2 Q0 -8 8 2"), 80 + side * 20, 62), 3, night);
        canvas.fill(oval(80 + side * 29, 73, 6, 3.4), vermilion.fade(0.35));
    }
    canvas.fill(oval(80, 87, 5.4, 4), night);
    canvas.stroke(outline("M70 92 Q75 97 80 92 Q85 97 90 92"), 2, night);
    lantern(canvas, 24, 122, 30, 0.9);
}

struct Trap {
    void (*paint)(Canvas&);
    Colour light; // of the clearing; better traps have a brighter one
};
// The order matters: the index gives the picture's number, the seeds and the sides of tree and
// bush, and the last entry gets the moon.
constexpr Trap kTraps[] = {{clamp, paleGold}, {net, paleJade}, {cage, 0x8fb8ff}, {fox, 0xd08aff}};

/** A bush with the eyes of somebody who is curious. */
void bush(Canvas& canvas, double x, double y, double size, const Colour& leaves) {
    for (const double part : {-0.6, 0.6, 0.0})
        canvas.fill(disc(x + part * size, y + std::abs(part) * 12, size * 0.55),
                    Paint::down(y - size * 0.6, y + size * 0.5, {leaves.mix(night, 0.25), night}));
    for (const double eye : {-8.0, 8.0}) {
        interiors::pool(canvas, x + eye, y - 4, 10, ember, 0.6);
        canvas.fill(oval(x + eye, y - 4, 4, 3), paleGold);
        canvas.fill(oval(x + eye, y - 4, 1.2, 2.8), night);
    }
}

/** The clearing where the trap lies. */
void clearing(Canvas& canvas, int choice) {
    constexpr Colour leaves = 0x3f6a44;
    const auto& [paintTrap, light] = kTraps[choice];
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const int ground = 150;
    // Steps of 10 leave room for the offsets up to 6 below: the first card uses 430 to 436, the
    // second 440 to 446.
    const auto seed = uint32_t(430 + choice * 10);
    // Odd choices put this point on the left and pine and bush on the right, even ones the
    // reverse. The mountains use it even on cards without a moon.
    const double moonX = choice % 2 ? 52 : width - 54;
    sky(canvas, night, slate.mix(light, 0.28), ground, seed);
    interiors::stars(canvas, 30, 100, seed + 1);
    // The cards stand side by side, and there is only one moon.
    if (choice + 1 == std::size(kTraps)) landscape::moon(canvas, moonX, 84, 20);
    mountains(canvas,
              {ground + 8.0, 74, 80, palette::ink, slate.mix(light, 0.3), moonX, seed + 2, 0.5});
    landscape::mist(canvas, ground, 22, palette::mist.mix(light, 0.5).fade(0.5), seed + 3);
    grass(canvas, ground, leaves.mix(light, 0.12), seed + 4);
    pine(canvas, choice % 2 ? width + 8 : -8, 74, choice % 2 ? -120 : 120, night, seed + 5);
    bush(canvas, choice % 2 ? width - 34 : 34, ground + 14, 40, leaves);
    interiors::pool(canvas, middle, 216, 150, light, 0.5);
    canvas.fill(oval(middle, 242, 88, 15), night.fade(0.5));
    cairo_save(canvas.pen());
    // Puts x = 87 of the trap at the middle of the card: for a width of 245 the shift is 35.5.
    // Fireflies and shade need the card's own origin again, hence the restore.
    cairo_translate(canvas.pen(), middle - 87, 88);
    paintTrap(canvas);
    cairo_restore(canvas.pen());
    fireflies(canvas, 12, 90, 270, seed + 6);
    canvas.fill(box(0, 236, width, height - 236),
                Paint::down(236, height,
                            {night.fade(0), night.fade(0.75), night.fade(0.88), night.fade(0.9)}));
    canvas.fill(box(0, 0, width, 64), Paint::down(0, 64, {night.fade(0.7), night.fade(0)}));
    ornaments::frame(canvas);
}

} // namespace

static const Room hunting([]() -> Pictures {
    Pictures pictures;
    // The painter copies choice, because the loop variable is gone by the time the list is
    // returned.
    for (int choice = 0; choice < int(std::size(kTraps)); ++choice)
        pictures.push_back({"home/trap" + std::to_string(1 + choice), 245, 400,
                            "card of a trap: jaws, net, cage, or a fox that comes by itself",
                            [choice](Canvas& canvas) { clearing(canvas, choice); }});
    return pictures;
});
