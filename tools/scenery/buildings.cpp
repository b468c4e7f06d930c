/*
 * Draws the houses, archways, pagodas and garden walls of the scenery. Each builder reads its
 * measures from an Entry, sets the size and lamps of a Thing, and leaves the drawing to a paint
 * function that runs later. The painters share one frame: x is 0 in the middle, y is 0 at the
 * ground and grows downwards, so heights are negative. Parts go on from back to front and storeys
 * from the bottom up, each one starting from the eave that paintFront returned for the storey
 * below. The table at the end ties the builders to their names.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/fronts.h"

#include <cmath>

using namespace architecture;
using namespace palette;

namespace {

// Houses and pagodas share this fallback; the gate and the garden wall have wall colours of their
// own.
Colour wallColour(const Entry& wish) {
    return colour(wish, "wall", 0x8a6a4a);
}

/** White walls at both ends, which rise above the roof in steps and keep a fire out. */
void paintGables(Canvas& canvas, double ground, double eave, double half, double rise,
                 const Style& style) {
    const Colour plaster = 0xd8d4c8;
    for (const double side : {-1.0, 1.0})
        for (int step = 2; step >= 0; --step) { // the farthest one is the highest
            // Each step back moves 3 towards the middle, narrows by 1.5 on both sides and rises by
            // 0.36 of the roof. With a half width of 156 and a rise of 92.2, step 2 spans 158 to
            // 178 and ends about 80 above the eave, while step 0 spans 161 to 187 and ends 14
            // above it.
            const double x = side * (half + 18 - step * 3), wide = 13 - step * 1.5;
            const double top = eave - 14 - step * rise * 0.36, foot = step ? eave : ground;
            canvas.fill(box(x - wide, top, wide * 2, foot - top),
                        Paint::across(x - wide, x + wide,
                                      {plaster.mix(night, 0.06 * step), plaster.mix(night, 0.3)}));
            // The cap is drawn for a wall of half width 13, so the narrower steps shrink it in
            // proportion.
            canvas.fill(moved(outline("M-20 0 Q-16 -6 -15 -12 L15 -12 Q16 -6 20 0 Q0 5 -20 0 Z"), x,
                              top, wide / 13),
                        Paint::down(top - 12, top + 3, {style.tile.mix(white, 0.2), style.tile}));
            canvas.fill(box(x - wide - 4, top - 15, wide * 2 + 8, 4, 2), style.ridge);
        }
}

/** The stones under a house, with steps to its door. */
void paintPlatform(Canvas& canvas, double half) {
    // The top at -20 is also where house() starts its first front; change both together.
    canvas.fill(box(-half - 22, -20, half * 2 + 44, 26),
                Paint::down(-20, 6, {stone.mix(white, 0.25), stone, stone.mix(night, 0.5)}));
    for (double joint = -half - 2; joint < half + 20; joint += 44)
        canvas.stroke(line(joint, -18, joint, 6), 1.2, night.fade(0.35));
    // Each step lies 7 lower and reaches 4 further on both sides: tops at -14, -7 and 0, widths
    // 92, 100 and 108.
    for (int step = 0; step < 3; ++step)
        canvas.fill(box(-46 - step * 4, -14 + step * 7, 92 + step * 8, 7),
                    Paint::down(-14 + step * 7, -7 + step * 7,
                                {stone.mix(white, 0.35), stone.mix(night, 0.25)}));
}

constexpr double kGroundFloor = 182; // its door is higher than people

Thing house(const Entry& wish) {
    // Half of the front, not of the whole house: the 34 left on each side make room for a roof
    // that reaches up to 32 past the wall.
    const double width = number(wish, "width", 380), half = width / 2 - 34;
    const int storeys = int(number(wish, "storeys", 1));
    const double lit = number(wish, "lit", 1), rise = 58 + width * 0.09;
    const bool open = find(wish, "open"), gables = find(wish, "gables");
    // The default house comes to 22 + 182 + 92.2 + 50 = 346.2. A further storey counts as 142, a
    // little more than its front of 104 and the 30 it starts above the lower eave.
    const double height = 22 + kGroundFloor + (storeys - 1) * 142 + rise + 50;
    Thing made{width + 30, height, 18, {width / 2 - 26, 24}, {}, {}};
    made.written = true;
    // With lit at 0 the house stays dark: it gets neither these lamps nor the lanterns of the
    // paint function.
    if (lit > 0)
        for (const double x : {-half * 0.6, 0.0, half * 0.6})
            made.lamps.push_back({{x, -34}, 170 * lit, ember});
    // The capture copies the Entry behind the reference as well as the numbers. Capturing by
    // reference would leave them dangling once house() has returned.
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Style style = styleOf(wish);
        paintPlatform(body, half);
        double eave = -20, wide = half;
        for (int level = 0; level < storeys; ++level) {
            // An entrance belongs to the ground floor alone, and there an open shop takes the
            // place of the door.
            const Entrance entrance = level > 0 ? Entrance::none
                                      : open    ? Entrance::shop
                                                : Entrance::door;
            const double foot = eave;
            eave = paintFront(easel, foot,
                              {wide, level ? 104.0 : kGroundFloor, wallColour(wish), lit, entrance},
                              style);
            const bool last = level + 1 == storeys;
            // Gables and ridge are for the topmost roof; those in between always get the storey
            // crown, whatever the wish says.
            const Crown crown = !last ? Crown::storey : gables ? Crown::gables : Crown::ridge;
            // Between gables the roof reaches just 14 past the front, so that it ends inside the
            // thickness of the end walls. These are painted after it and cover its edge.
            roof(body, eave, wide + (crown == Crown::gables ? 14 : 32), last ? rise : 34, style,
                 crown);
            if (crown == Crown::gables) paintGables(body, foot, eave, wide, rise, style);
            if (!last) {
                // The next front starts 30 above this eave, less than the 34 given to the roof as
                // its rise, so no gap opens between them. It is also 26 narrower on each side.
                eave -= 30;
                wide -= 26;
            }
        }
        if (!open && !style.thatched) drums(body, -10, 58, 11);
        if (lit > 0)
            for (const double x : {-half * 0.62, half * 0.62})
                landscape::lantern(easel.glow, x, -20 - 140, 26, lit);
        // The size counts bytes, and a Chinese character takes three in UTF-8, so a sign of two or
        // more characters gets the smaller lettering.
        if (const std::string sign = text(wish, "sign"); !sign.empty())
            // below the panels of the main screen
            nameBoard(easel.glow, sign, 0, -20 - 134, sign.size() > 3 ? 26 : 28);
    };
    return made;
}

/** A post of an archway, between two drums of stone. */
void paintGatePost(Canvas& canvas, double x, double height, const Colour& post) {
    canvas.fill(box(x - 10, -height, 20, height),
                Paint::across(x - 10, x + 10, {post.mix(white, 0.3), post, post.mix(night, 0.6)}));
    canvas.fill(
        box(x - 15, -30, 30, 34, 3),
        Paint::across(x - 15, x + 15, {stone.mix(white, 0.3), stone, stone.mix(night, 0.5)}));
    // The call to drums carries no x of the post, so the pen moves there instead. Without the
    // restore, the shift would add up from post to post.
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, 0);
    drums(canvas, 0, 20, 11);
    cairo_restore(canvas.pen());
}

/** The beams and the roof between two posts, whose middle is x. */
void paintGateRoof(Canvas& canvas, double x, double y, double half, double rise, const Colour& post,
                   const Style& style) {
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, 0);
    // Here y is the top of the main beam, which is 26 high: the lattice hangs from its lower edge
    // and the roof starts 14 above it.
    drawLattice(canvas, style.lattice, -half, y + 26, half * 2, 16, {8, 2, post});
    beam(canvas, -half - 4, y, half * 2 + 8, 26, post, true);
    brackets(canvas, y, half, post, true);
    roof(canvas, y - 14, half + 28, rise, style);
    cairo_restore(canvas.pen());
}

/** An archway of honour: four posts on stone feet, beams between them, and three roofs. */
Thing gate(const Entry& wish) {
    const double width = number(wish, "width", 420), half = width / 2 - 40;
    Thing made{width + 30,
               420,
               16,
               {0, 0},
               {{{-half * 0.6, -10}, 190, ember}, {{half * 0.6, -10}, 190, ember}},
               {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour post = colour(wish, "wall", 0x9a3f2c);
        const Style style = styleOf(wish);
        // With a width of 420, half is 170: the posts stand at 85 and 170 on each side. The side
        // roofs centre on about 129 and their beams run from about 75 to 184, past both posts.
        for (const double side : {-1.0, 1.0}) {
            paintGatePost(body, side * half, 210, post);
            paintGatePost(body, side * half * 0.5, 270, post);
            paintGateRoof(body, side * half * 0.76, -200, half * 0.25 + 8, 40, post, style);
        }
        // This beam ties the inner posts together from -209 to -193, and the cords of the sign
        // start inside it at -194.
        beam(body, -half * 0.5, -209, half, 16, post, true);
        // The middle roof comes last because it reaches past the inner posts and has to lie over
        // the side roofs.
        paintGateRoof(body, 0, -252, half * 0.5 + 14, 62, post, style);
        if (const std::string sign = text(wish, "sign"); !sign.empty()) {
            // It hangs from the beam, so that the buttons of the main screen leave it in view.
            for (const double x : {-34.0, 34.0})
                body.stroke(line(x, -194, x, -150), 3, Colour(0x3a2a20));
            nameBoard(easel.glow, sign, 0, -140, 30);
        }
        for (const double x : {-half * 0.75, half * 0.75})
            landscape::lantern(easel.glow, x, -134, 30);
        for (const double x : {-half * 0.28, half * 0.28})
            landscape::lantern(easel.glow, x, -166, 26);
    };
    return made;
}

Thing pagodaTower(const Entry& wish) {
    const double height = number(wish, "height", 460), lit = number(wish, "lit", 1);
    const int storeys = int(number(wish, "storeys", 5));
    Thing made{height * 0.62 + 24,
               height + 24,
               14,
               {height * 0.2, 24},
               {{{0, -20}, 220 * lit, ember}},
               {}};
    made.paint = [=](Easel& easel) {
        const Style style = styleOf(wish);
        double foot = -16, half = height * 0.2;
        // The 70 taken off leave room for the base and the spire. By default each storey gets (460
        // - 70) / 5 = 78.
        const double each = (height - 70) / storeys;
        easel.body.fill(box(-half - 22, -18, half * 2 + 44, 24),
                        Paint::down(-18, 6, {Colour(0xaab0b4), Colour(0x6a7078)}));
        for (int level = 0; level < storeys; ++level) {
            const Entrance entrance = level ? Entrance::none : Entrance::door;
            const double eave = paintFront(
                easel, foot, {half, each * 0.62, wallColour(wish), lit, entrance}, style);
            const bool last = level + 1 == storeys;
            roof(easel.body, eave, half + 28, each * (last ? 0.7 : 0.36), style,
                 last ? Crown::tip : Crown::storey);
            // Below the top, the next storey starts at 0.28 of a share above the eave, inside a
            // roof of 0.36, so that they overlap. After the last one, foot is the peak of the
            // roof, where the spire begins.
            foot = eave - each * (last ? 0.7 : 0.28);
            // The storeys shrink by a constant factor, from 92 to about 79, 68, 59 and 50 in the
            // default tower.
            half *= 0.86;
        }
        easel.body.stroke(line(0, foot, 0, foot - 42), 5, gold);
        for (int ring = 0; ring < 3; ++ring)
            easel.body.fill(oval(0, foot - 14 - ring * 9, 9 - ring * 2, 3), gold);
    };
    return made;
}

/** A window in a garden wall: a lattice of tiles, round or like a plaque. */
void paintOpenwork(Canvas& canvas, Lattice lattice, double x, double y, double reach, bool round) {
    const Path opening =
        round ? disc(x, y, reach) : plaque(x - reach, y - reach, reach * 2, reach * 2, reach * 0.3);
    canvas.fill(opening, Colour(0x2c3848));
    // The clip cuts the square lattice to the shape of the opening. It must be gone before the
    // frame is stroked, or the outer half of that line would be cut off too.
    cairo_save(canvas.pen());
    opening(canvas.pen());
    cairo_clip(canvas.pen());
    drawLattice(canvas, lattice, x - reach, y - reach, reach * 2, reach * 2,
                {11, 3, Colour(0xa8a89c)});
    cairo_restore(canvas.pen());
    canvas.stroke(opening, 4, Colour(0x848a8e));
}

/** The brick pier at which a wall ends, with a small roof. */
void paintPier(Canvas& canvas, double x, double height, const Colour& tile) {
    constexpr double kHalf = 17;
    const Colour brick = 0x8a8e90;
    canvas.fill(
        box(x - kHalf, -height, kHalf * 2, height + 4),
        Paint::across(x - kHalf, x + kHalf, {brick.mix(white, 0.3), brick, brick.mix(night, 0.5)}));
    // Joints between the courses of brick, 9 apart, counted from the top down.
    for (double y = -height + 9; y < 0; y += 9)
        canvas.stroke(line(x - kHalf, y, x + kHalf, y), 1, night.fade(0.28));
    canvas.fill(box(x - kHalf - 4, -18, kHalf * 2 + 8, 23, 2),
                Paint::down(-18, 5, {stone.mix(white, 0.25), stone.mix(night, 0.4)}));
    canvas.fill(box(x - kHalf - 3, -height - 4, kHalf * 2 + 6, 7), brick.mix(white, 0.35));
    canvas.fill(
        moved(outline("M-30 0 Q-20 -7 -12 -22 L12 -22 Q20 -7 30 0 L27 6 L-27 6 Z"), x, -height - 6),
        Paint::down(-height - 28, -height, {tile.mix(white, 0.3), tile.mix(night, 0.35)}));
    canvas.fill(box(x - 14, -height - 32, 28, 7, 3), tile.mix(white, 0.3));
}

/** A white wall with a cap of tiles, between two piers. */
Thing wall(const Entry& wish) {
    const double width = number(wish, "width", 300), height = number(wish, "height", 120);
    // The width of the wall ends at the middle of its piers, whose roofs reach 30 further; 64
    // leaves room for both.
    Thing made{width + 64, height + 40, 8, {width / 2, 14}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour plaster = colour(wish, "wall", 0xb8b4a4), tile = styleOf(wish).tile;
        body.fill(
            box(-width / 2, -height, width, height + 4),
            Paint::down(-height, 4, {plaster.mix(night, 0.35), plaster, plaster.mix(night, 0.4)}));
        // The stains run down from the top and come before windows, base and cap, which therefore
        // stay free of them.
        for (int stain = 0; stain < width / 24; ++stain) {
            const double x = easel.chance.between(-width / 2, width / 2),
                         long_ = easel.chance.between(20, height * 0.8);
            body.fill(box(x, -height, easel.chance.between(3, 14), long_),
                      Paint::down(-height, -height + long_, {night.fade(0.22), night.fade(0)}));
        }
        const int windows = int(width / 130);
        // The windows sit in the middle of equal shares, plaques and discs by turns. A width of
        // 300 gives two, at -75 and 75; a wall narrower than 130 has none.
        for (int each = 0; each < windows; ++each)
            paintOpenwork(body, styleOf(wish).lattice, (each + 0.5) / windows * width - width / 2,
                          -height * 0.54, std::min(34.0, height * 0.26), each % 2);
        body.fill(box(-width / 2, -16, width, 20), Colour(0x6f777e));
        body.fill(
            box(-width / 2, -height - 12, width, 16),
            Paint::down(-height - 12, -height + 4, {tile.mix(white, 0.25), tile.mix(night, 0.4)}));
        for (double x = -width / 2 + 4; x < width / 2; x += 11) {
            body.stroke(line(x, -height - 12, x, -height + 3), 2.2, tile.mix(night, 0.5));
            body.fill(disc(x + 5, -height + 4, 3.2), tile.mix(white, 0.1));
        }
        body.fill(box(-width / 2, -height - 17, width, 7), tile.mix(white, 0.3));
        // The piers come last to hide the ends of the cap, where the last round tile can stick out
        // a little.
        for (const double x : {-width / 2, width / 2}) paintPier(body, x, height + 8, tile);
    };
    return made;
}

} // namespace

Things buildings() {
    // The names on the left are what a description uses, and they need not match the function:
    // "gateway" is gate.
    return {{"house", house}, {"gateway", gate}, {"pagoda", pagodaTower}, {"wall", wall}};
}
