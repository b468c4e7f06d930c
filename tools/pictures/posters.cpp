/*
 * Paints night views, building them from back to front on one canvas. All full scenes but duel
 * begin with distance(), which covers the canvas; ground or water, buildings, lights and people
 * follow, and the ornamental frame comes last so that nothing overlaps it. Pieces that need their
 * own fray or emboss are made on a blank canvas and then drawn in. Random details take fixed seed
 * numbers. The table at the end ties names and sizes to painters, and because some painters serve
 * two sizes, many positions are fractions of the canvas.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/village.h"
#include "tools/pictures/waterside.h"

#include <tuple>

using namespace palette;
using namespace landscape;

// Framed views for windows and pages that would else have only text.

namespace {

/** Sky, moon and one range of mountains, down to `foot`. */
void distance(Canvas& canvas, const Colour& haze, double foot, double moonX, double moonRadius,
              uint32_t seed) {
    // The steps below use the numbers seed to seed + 3: parade passes 831 and goes on with 835 for
    // its own marchers.
    canvas.cover(ink);
    sky(canvas, night, haze, foot, seed);
    interiors::stars(canvas, canvas.width() / 8, foot * 0.7, seed + 1);
    // The centre lies 22 lower than the radius is long, so the top of the disc stays 22 from the
    // upper edge at every size. A moonX of -200 puts the disc beyond the left edge, which is how a
    // scene gets no moon. The namespace is written out because palette has a moon and a mist as
    // well, and the bare names would be ambiguous.
    landscape::moon(canvas, moonX, moonRadius + 22, moonRadius);
    mountains(canvas, {foot, foot * 0.5, 110, ink, haze, moonX, seed + 2});
    landscape::mist(canvas, foot - 14, 34, haze.mix(palette::mist, 0.3).fade(0.6), seed + 3);
}

/** A hooded ghost with a lantern on a pole; (x, y) is the middle of its hem. */
void marcher(Canvas& canvas, double x, double y, double scale) {
    const Path robe = outline("M-20 0 C-22 -30 -18 -62 0 -66 C18 -62 22 -30 20 0 L12 -7 L5 0 "
                              "L-3 -7 L-11 0 Z");
    // The pole comes before the robe, so the robe hides its lower end. Its tip is at (-34, -82)
    // and the lantern hangs 10 units below that; the lantern's place and size are scaled by hand
    // because it does not go through moved().
    canvas.stroke(moved(outline("M-8 -24 L-34 -92 L-34 -82"), x, y, scale), 2 * scale, night);
    lantern(canvas, x - 34 * scale, y - 72 * scale, 18 * scale);
    canvas.fill(moved(robe, x, y, scale), Paint::down(y - 66 * scale, y, {ink, night}));
    // The eyes sit at -10 and 1 instead of evenly about 0, which turns the face to the left,
    // towards the lantern.
    for (const double eye : {-10.0, 1.0})
        canvas.fill(moved(oval(eye, -46, 2.6, 3.6), x, y, scale), paleGold);
}

/** The ghosts' parade in front of the town. */
void parade(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), street = height - 56;
    distance(canvas, violet.mix(vermilion, 0.35).mix(night, 0.25), street, width * 0.7, 62, 831);
    // The row grows with the width: 800 gives nine houses, 320 gives four. Heights repeat as 60,
    // 94, 128 with one, two and three storeys.
    for (int house = 0; house * 96 < width; ++house)
        pagoda(canvas, 40 + house * 96, street, 60 + house % 3 * 34, 1 + house % 3, ink, 0.9);
    canvas.fill(box(0, street, width, height - street),
                Paint::down(street, height, {violet.mix(night, 0.45), violet.mix(night, 0.75)}));
    Chance chance(835);
    // The hems lie 10 to 30 above the lower edge, so they always stand on the street, which is 56
    // high.
    for (double x = 56; x < width; x += chance.between(56, 78))
        marcher(canvas, x, height - chance.between(10, 30), chance.between(0.9, 1.3));
    ornaments::frame(canvas);
}

/** The phases of a month, above a lake. */
void month(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2, shore = 176;
    distance(canvas, slate.mix(azure, 0.3), shore, middle, 44, 841);
    water(canvas, shore, ink, 845);
    shimmer(canvas, middle, shore, 110, 846);
    for (const double side : {-1.0, 1.0})
        for (int phase = 1; phase <= 3; ++phase) {
            // The moons move outwards by 98 and sink ever faster: 118, 216 and 314 from the middle
            // at y 60, 72 and 92, an arc on both sides of the full moon that distance() painted.
            const double x = middle + side * (20 + phase * 98), y = 56 + phase * phase * 4;
            Canvas lit = canvas.blank(), dark = canvas.blank();
            lit.fill(disc(x, y, 22), palette::moon);
            dark.fill(disc(x, y, 23), black);
            // The dark disc is shifted towards the middle by 34, 22 and 10 and cut out of the lit
            // one. What stays on the outer side is 33, 21 and 9 wide, so the moons get thinner
            // with distance from the full one.
            lit.keepOutside(dark, -side * (46 - phase * 12), 0);
            // The glow goes straight onto the canvas before the cut moon is drawn, so it lies
            // behind the moon and is not cut with it.
            interiors::pool(canvas, x, y, 56, palette::moon, 0.2);
            canvas.draw(lit);
        }
    floatingLanterns(canvas, 14, shore, 847);
    boat(canvas, 150, shore + 48, 130);
    ornaments::frame(canvas);
}

/** The terrace from which the dead look at the lights of their home town. */
void hometown(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), shore = 176;
    distance(canvas, slate.mix(ember, 0.3), shore, width - 120, 34, 851);
    water(canvas, shore, ink, 855);
    // The x must match the moon given to distance() above, since this is its reflection.
    shimmer(canvas, width - 120, shore, 60, 859);
    village(canvas, width - 330, shore, true);
    floatingLanterns(canvas, 26, shore, 856);
    boat(canvas, width * 0.56, shore + 52, 120);
    // The rock gets a canvas of its own so that fray and emboss change its edge alone and leave
    // the water and lights behind it as they are.
    Canvas cliff = canvas.blank();
    cliff.fill(outline("M0 146 L196 146 L186 168 L158 180 L150 206 L118 260 L0 260 Z"),
               Paint::down(146, height, {slate, night}));
    fray(cliff, 3, 12, 857);
    emboss(cliff, 5, 0.8);
    canvas.draw(cliff);
    // The foot is at 148, two below the top of the rock at 146, so the frayed edge leaves no gap
    // under the building.
    pagoda(canvas, 76, 148, 112, 2, interiors::lacquer, 1);
    // The post stands on the rock's top edge, and its arm ends at x 190, where the lantern hangs
    // 16 below it.
    canvas.stroke(outline("M172 146 L172 92 L190 92"), 3, night);
    lantern(canvas, 190, 108, 22);
    pine(canvas, 0, 26, 130, night, 858);
    ornaments::frame(canvas);
}

/** The harbour, where one chooses a way. It is dim, because lists lie on it. */
void harbour(Canvas& canvas) {
    // Positions and sizes follow the canvas: at 940 by 436 the shore is at 270, the moon's radius
    // is about 40 and 21 lanterns float.
    const double width = canvas.width(), height = canvas.height(), shore = height * 0.62;
    distance(canvas, slate.mix(azure, 0.25), shore, width * 0.8, height / 11, 871);
    // The namespace is needed, because the bare name would find the function we are in.
    waterside::harbour(canvas, 250, shore);
    water(canvas, shore, ink, 875);
    shimmer(canvas, width * 0.8, shore, height / 4, 876);
    floatingLanterns(canvas, int(width / 44), shore, 877);
    boat(canvas, width * 0.6, height * 0.82, height * 0.36);
    // This quarter-opaque wash dims whatever was painted so far; the frame follows it and keeps
    // its full strength.
    canvas.fill(box(0, 0, width, height), night.fade(0.25));
    ornaments::frame(canvas);
}

/** The way into the town, behind a character. */
void gate(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), ground = height * 0.72;
    distance(canvas, slate.mix(ember, 0.3), ground, width - 56, 26, 881);
    // The left tower is taller and in colour, the right one lower and plain ink, so it seems
    // farther away. The space between them stays free for the character.
    pagoda(canvas, 46, ground, ground * 0.6, 3, interiors::lacquer, 1);
    pagoda(canvas, width - 34, ground, ground * 0.36, 2, ink, 1);
    canvas.fill(box(0, ground, width, height - ground),
                Paint::down(ground, height, {slate, night}));
    interiors::pool(canvas, width / 2, ground, width * 0.6, ember, 0.4);
    fireflies(canvas, 12, 90, height, 885);
    ornaments::frame(canvas);
}

/** Somebody who sits on a jetty, seen from behind; (x, y) is the middle of the seat. */
void sitter(Canvas& canvas, double x, double y, bool wearsHat) {
    // The lit colour goes to the right edge of somebody with a hat and to the left edge of
    // somebody without. Placed with the hat on the left, as in jetty, two sitters are lit from the
    // space between them.
    const Colour lit = slate.mix(ember, 0.35);
    canvas.fill(moved(outline("M-34 2 C-36 -34 -24 -52 0 -54 C24 -52 36 -34 34 2 Z"), x, y),
                Paint::across(x - 34, x + 34, {wearsHat ? ink : lit, ink, wearsHat ? lit : ink}));
    canvas.fill(disc(x, y - 66, 22), Paint::down(y - 88, y - 44, {ink, night}));
    if (wearsHat)
        canvas.fill(moved(outline("M0 -106 C12 -94 34 -82 46 -68 C20 -60 -20 -60 -46 -68 "
                                  "C-34 -82 -12 -94 0 -106 Z"),
                          x, y),
                    Paint::across(x - 46, x + 46, {ink, bronze.mix(ink, 0.4), gold.mix(ink, 0.4)}));
    else { // a knot of hair with a pin
        // The knot reaches 106 above the seat, as high as the tip of the hat, so both kinds of
        // sitter are equally tall.
        canvas.fill(disc(x + 4, y - 94, 12), Paint::down(y - 106, y - 82, {ink, night}));
        canvas.stroke(line(x - 14, y - 100, x + 22, y - 88), 2.6, gold.mix(ink, 0.3));
    }
}

/** The night market as those see it who stand at the back and talk: stalls along the street,
 *  lanterns above it, and other people's hats. Its middle is dim, because the words stand there. */
void market(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const double street = height * 0.7;
    distance(canvas, violet.mix(ember, 0.4).mix(night, 0.3), street, -200, 34, 961);
    // The first entry names the tuple type, and the braced ones after it are converted to that
    // type. Here x and tall are fractions of the canvas.
    for (const auto& [x, tall, storeys] : {std::tuple(0.06, 0.6, 3),
                                           {0.2, 0.44, 2},
                                           {0.33, 0.3, 2},
                                           {0.5, 0.52, 5},
                                           {0.66, 0.28, 2},
                                           {0.79, 0.42, 2},
                                           {0.94, 0.62, 3}})
        pagoda(canvas, width * x, street, height * tall, storeys, interiors::lacquer.mix(ink, 0.4),
               1);
    canvas.fill(box(0, street, width, height - street),
                Paint::down(street, height, {bronze.mix(ink, 0.45), ink, night}));
    interiors::pool(canvas, middle, street + 6, width * 0.42, ember, 0.7);
    for (const double side : {-1.0, 1.0})
        for (int stall = 0; stall < 3; ++stall) {
            // Stalls farther from the middle are larger and stand lower: 110, 258 and 406 away, at
            // size 0.7, 1 and 1.3. That gives the street depth and leaves its middle open.
            const double x = middle + side * (110 + stall * 148), size = 0.7 + stall * 0.3;
            const double foot = street + 8 + stall * 16;
            const Colour cloth = stall % 2 ? jade : vermilion;
            interiors::pool(canvas, x, foot - 40 * size, 84 * size, ember, 0.6);
            canvas.fill(moved(box(-44, -34, 88, 34), x, foot, size),
                        Paint::down(foot - 34 * size, foot, {bronze, interiors::timber, night}));
            canvas.fill(moved(box(-40, -76, 80, 42), x, foot, size),
                        Paint::down(foot - 76 * size, foot - 34 * size, {paleGold, ember, bronze}));
            // The awning is painted after the lit opening and hangs over it: the cloth ends
            // between 70 and 64 above the foot, while the opening starts at 76.
            interiors::solid(
                canvas,
                moved(outline("M-40 -96 L40 -96 L56 -70 L42 -64 L28 -70 L14 -64 L0 -70 L-14 -64 "
                              "L-28 -70 L-42 -64 L-56 -70 Z"),
                      x, foot, size),
                Paint::down(foot - 96 * size, foot - 64 * size, {cloth, cloth.mix(night, 0.5)}), 2);
        }
    for (int cord = 0; cord < 3; ++cord) {
        const double top = 18 + cord * 36;
        // Lower cords carry fewer and smaller lanterns, 11, 9 and 7 of size 22, 17 and 12, and so
        // look farther off.
        const int lanterns = 11 - cord * 2;
        for (int i = 0; i < lanterns; ++i) {
            // The half step keeps the outer lanterns half a gap from the edges. The sag is a
            // parabola, 0 at both ends and 1 in the middle, so the middle lantern of the first
            // cord hangs at 18 + 38 = 56.
            const double along = (i + 0.5) / lanterns, sag = 4 * along * (1 - along);
            lantern(canvas, width * along, top + sag * 38, 22 - cord * 5, 0.9);
        }
    }
    // The veil is strongest in the middle heights and clear at the bottom. It must come before the
    // sitters, who would otherwise be dimmed too.
    canvas.fill(box(0, 0, width, height),
                Paint::down(0, height,
                            {night.fade(0.3), night.fade(0.5), night.fade(0.45), night.fade(0)}));
    Chance chance(965);
    const double wall = height - 88; // the controls lie on it
    bool wearsHat = true;
    // Hats alternate from one sitter to the next, and the random step keeps the row uneven. The
    // seats lie 8 to 22 below the top of the wall, so the planks drawn afterwards hide the lower
    // part of each person.
    for (double x = 52; x < width; x += chance.between(96, 134), wearsHat = !wearsHat) {
        interiors::pool(canvas, x, wall - 60, 70, ember, 0.3);
        sitter(canvas, x, wall + chance.between(8, 22), wearsHat);
        if (chance.between(0, 1) > 0.55) lantern(canvas, x + 54, wall - 44, 30);
    }
    Canvas planks = canvas.blank();
    interiors::boards(planks, {0, int(wall), int(width), int(height)}, 30, false,
                      interiors::timber.mix(ink, 0.25), 966);
    emboss(planks, 3, 0.8);
    canvas.draw(planks);
    ornaments::frame(canvas);
}

/** Two friends with one lantern at the water, for a talk between two. Its upper part is dim and has
 *  no moon, because the words stand there. */
void jetty(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), shore = height * 0.5;
    // The pair is placed from the right and lower edges, which leaves the left side open.
    const double middle = width - 150, seat = height - 34;
    distance(canvas, slate.mix(violet, 0.3), shore, -200, 46, 891);
    waterside::bridge(canvas, 226, shore, 360);
    water(canvas, shore, ink, 895);
    floatingLanterns(canvas, 18, shore, 897);
    Canvas planks = canvas.blank();
    // The planks start 4 above the seat line and run out at the right and lower edges. They are
    // painted before the sitters, who are thus on top of them.
    interiors::boards(planks, {int(middle) - 132, int(seat) - 4, int(width), int(height)}, 15,
                      false, interiors::timber.mix(ink, 0.3), 898);
    emboss(planks, 2, 0.8);
    canvas.draw(planks);
    interiors::pool(canvas, middle, seat - 26, 130, ember, 0.55);
    // The one with the hat must be on the left: sitter() lights that figure from the right and the
    // other from the left, where the lantern stands between them.
    sitter(canvas, middle - 56, seat, true);
    sitter(canvas, middle + 56, seat, false);
    lantern(canvas, middle, seat - 22, 34);
    // The veil covers the people as well, but it thins out towards the bottom, so the lantern and
    // the planks stay brighter than the sky.
    canvas.fill(box(0, 0, width, height),
                Paint::down(0, height, {night.fade(0.6), night.fade(0.45), night.fade(0)}));
    ornaments::frame(canvas);
}

/** The sky above the tower when everybody lets a wish fly. Its lower part lies behind controls, and
 *  the moon stands between the places of the first two lanterns. */
void wishes(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), shore = height * 0.74;
    const double moonX = width * 0.35;
    distance(canvas, violet.mix(ember, 0.35).mix(night, 0.35), shore, moonX, 46, 951);
    // Unlike in market, tall is in pixels, and the first entry makes it an int: a height such as
    // 84.5 further on would be cut to 84.
    for (const auto& [x, tall, storeys] :
         {std::tuple(0.07, 300, 9), {0.16, 84, 2}, {0.86, 168, 5}, {0.77, 70, 2}, {0.94, 92, 3}})
        pagoda(canvas, width * x, shore, tall, storeys, ink, 1);
    water(canvas, shore, ink, 955);
    shimmer(canvas, moonX, shore, 120, 956);
    Chance chance(957);
    for (int wish = 0; wish < 46; ++wish) {
        // Size and opacity both grow with far. Squaring it favours small lanterns: 0.5 gives 9.25,
        // not the 13.5 halfway between 5 and 22.
        const double far = chance.between(0, 1), size = 5 + 17 * far * far;
        lantern(canvas, chance.between(20, width - 20), chance.between(70, shore - 30), size,
                0.5 + far * 0.4);
    }
    floatingLanterns(canvas, 20, shore, 958);
    ornaments::frame(canvas);
}

/** A signpost at a fork of the road, with nothing on its boards yet. Either half can be covered. */
void crossroads(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), ground = height * 0.6;
    distance(canvas, slate.mix(ember, 0.22), ground, width * 0.84, 22, 901);
    pagoda(canvas, width * 0.2, ground, 62, 3, ink, 1);
    pagoda(canvas, width * 0.29, ground, 34, 1, ink, 0.9);
    canvas.fill(box(0, ground, width, height - ground),
                Paint::down(ground, height, {slate.mix(deepJade, 0.5), night}));
    grass(canvas, int(ground) + 4, deepJade.mix(slate, 0.35), 904);
    Canvas road = canvas.blank();
    // The outline has fixed coordinates from y 136 to 228. They fit a height of 228, where the
    // ground starts at 136.8; another size would need another outline.
    road.fill(
        outline("M188 228 C244 200 262 178 222 162 C186 149 158 142 152 136 L160 136 C184 146 250 "
                "150 268 166 C306 148 404 146 452 136 L460 136 C434 154 336 158 306 178 C298 196 "
                "318 212 338 228 Z"),
        Paint::down(ground, height, {agedPaper.mix(slate, 0.55), bronze.mix(agedPaper, 0.25)}));
    fray(road, 3, 9, 907);
    canvas.draw(road);
    // This second strip of grass comes after the road, so it overlaps the near end, while the
    // first one lies behind the road.
    grass(canvas, int(height) - 14, deepJade.mix(night, 0.45), 905);
    // A stone lantern in the left half, the signpost in the right one
    const double foot = height - 16, stone = width * 0.25, post = width * 0.74;
    interiors::pool(canvas, stone, foot - 66, 120, ember, 0.5);
    const Colour rock = ash.mix(slate, 0.35);
    interiors::solid(
        canvas,
        moved(outline("M-20 0 L20 0 L14 -12 L8 -14 L8 -44 L20 -50 L20 -56 L-20 -56 L-20 -50 L-8 "
                      "-44 L-8 -14 L-14 -12 Z"),
              stone, foot),
        Paint::across(stone - 20, stone + 20, {rock.mix(night, 0.3), rock, rock.mix(night, 0.5)}),
        3);
    // The light fills the gap between the base, whose top is at 56 above the foot, and the roof.
    // Bars and roof are painted after it, and the roof covers its upper 6 units.
    canvas.fill(box(stone - 15, foot - 82, 30, 26, 2),
                Paint::around(stone, foot - 68, 22, {palette::moon, paleGold, ember, vermilion}));
    for (const double bar : {-15.0, -2.0, 11.0})
        canvas.fill(box(stone + bar, foot - 82, 4, 26), rock.mix(night, 0.4));
    interiors::solid(
        canvas,
        moved(outline("M-34 -80 C-20 -84 -8 -92 0 -104 C8 -92 20 -84 34 -80 L30 -76 L-30 -76 Z"),
              stone, foot),
        Paint::down(foot - 104, foot - 76, {rock, rock.mix(night, 0.4)}), 3);
    interiors::pool(canvas, post + 40, foot - 96, 130, ember, 0.4);
    const Colour plank = interiors::timber.mix(ember, 0.18);
    interiors::solid(canvas, box(post - 6, foot - 150, 12, 152, 3),
                     Paint::across(post - 6, post + 6, {plank, interiors::timber.mix(night, 0.4)}),
                     3);
    // The upper board points left and ends 104 above the foot; the lower one points right and
    // starts at 98, so a gap of 6 shows the post. The gradients have to be moved along with the
    // boards, since they use canvas coordinates.
    interiors::solid(
        canvas, moved(outline("M-78 -16 L-60 -32 L30 -30 L32 -2 L-60 0 Z"), post, foot - 104),
        Paint::down(foot - 136, foot - 104, {plank.mix(gold, 0.25), plank, interiors::timber}), 3);
    interiors::solid(
        canvas, moved(outline("M74 -16 L58 -32 L-28 -28 L-30 0 L58 2 Z"), post, foot - 66),
        Paint::down(foot - 98, foot - 66, {plank.mix(gold, 0.25), plank, interiors::timber}), 3);
    canvas.stroke(line(post + 6, foot - 142, post + 40, foot - 142), 3, night);
    lantern(canvas, post + 40, foot - 122, 20);
    fireflies(canvas, 14, 60, height, 906);
    // The wash dims the whole scene, lanterns and fireflies included.
    canvas.fill(box(0, 0, width, height), night.fade(0.18));
    ornaments::frame(canvas);
}

/** The ring at night before the first blow: where a list of fights ends. */
void ring(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const double ground = height * 0.62;
    distance(canvas, violet.mix(vermilion, 0.3).mix(night, 0.25), ground, middle, height * 0.17,
             971);
    for (const double side : {-1.0, 1.0}) {
        pagoda(canvas, middle + side * width * 0.4, ground, height * 0.42, 3, ink, 1);
        pagoda(canvas, middle + side * width * 0.25, ground, height * 0.24, 2, ink, 1);
    }
    canvas.fill(box(0, ground, width, height - ground),
                Paint::down(ground, height, {violet.mix(night, 0.5), ink, night}));
    interiors::pool(canvas, middle, height * 0.86, width * 0.46, ember, 0.6);
    Chance chance(975);
    // Each spectator is a head with a rounded box as shoulders, three times the head's radius in
    // width. The random step, height and shade keep the row from looking regular.
    for (double x = 8; x < width; x += chance.between(13, 24)) { // the audience behind the ring
        const double size = chance.between(7, 11), y = ground + chance.between(2, 16);
        canvas.fill(both(disc(x, y, size), box(x - size * 1.5, y + size * 0.7, size * 3, 30, 8)),
                    ink.mix(night, chance.between(0, 0.7)));
    }
    const double edge = height * 0.78;
    // The outline is in units of the stage: 1 wide and 1 high, with its origin in the middle of
    // the back edge. The part down to 0.4 is the floor, narrower at the back; below it is the
    // front face. At a width of 736 the back edge is 506 long and the front 633.
    const Path stage = stretched(outline("M-0.5 0.4 L-0.4 0 L0.4 0 L0.5 0.4 L0.5 1 L-0.5 1 Z"),
                                 middle, edge, width * 0.86, height - edge);
    interiors::solid(
        canvas, stage,
        Paint::down(edge, height, {ash.mix(ember, 0.3), slate.mix(ember, 0.15), ink, night}), 4);
    // The floor takes the upper 0.4 of the stage, so 0.2 is its middle. Both rings share one
    // proportion because their height is scaled with size / 0.2.
    const double centre = edge + (height - edge) * 0.2;
    for (const double size : {0.2, 0.14})
        canvas.stroke(oval(middle, centre, width * size, (height - edge) * 0.13 * size / 0.2), 2,
                      paleGold.fade(0.55));
    for (const double side : {-1.0, 1.0}) {
        const double x = middle + side * width * 0.36, foot = edge + 6;
        interiors::pool(canvas, x, foot - 60, 110, ember, 0.7);
        // The fire starts 4 below the rim of the bowl, and the bowl is painted after it, so its
        // root is hidden. The two sides take different seeds so that they are not given the same
        // fire.
        interiors::flames(canvas, x, foot - 36, 44, 66, vermilion, ember, side > 0 ? 976 : 977);
        interiors::solid(canvas,
                         moved(outline("M-26 -40 L26 -40 L16 -22 L8 -18 L12 0 L-12 0 L-8 "
                                       "-18 L-16 -22 Z"),
                               x, foot),
                         Paint::down(foot - 40, foot, {gold.mix(bronze, 0.5), bronze, night}), 3);
        const double pole = middle + side * width * 0.47;
        canvas.stroke(line(pole, height * 0.2, pole, edge + 20), 4, interiors::timber);
        // The two outlines mirror each other so that both banners hang inwards from their poles.
        // Blue is on the right and red on the left, the same sides as in duel. Paint::Colours is
        // spelled out because a bare braced list cannot be an operand of the conditional operator.
        interiors::solid(canvas,
                         moved(outline(side > 0 ? "M0 0 L-44 6 L-40 52 L-44 96 L-22 84 L0 92 Z"
                                                : "M0 0 L44 6 L40 52 L44 96 L22 84 L0 92 Z"),
                               pole, height * 0.22, 1, 0),
                         Paint::down(height * 0.22, height * 0.22 + 96,
                                     side > 0
                                         ? Paint::Colours{azure, azure.mix(night, 0.5)}
                                         : Paint::Colours{vermilion, vermilion.mix(night, 0.5)}),
                         2);
    }
    ornaments::frame(canvas);
}

/** A red and a blue fire that meet, behind the names of two sides. */
void duel(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    // The sizes are ints here, so the 2.0 keeps the half of an odd width.
    const double middle = width / 2.0;
    canvas.cover(Paint::across(0, width,
                               {vermilion.mix(night, 0.45), interiors::lacquer.mix(vermilion, 0.25),
                                night, azure.mix(night, 0.72), azure.mix(night, 0.5)}));
    for (int flame = 0; flame < 9; ++flame) {
        // The flames rise outwards in waves of three: 0.5, 0.67 and 0.84 of the height, then 0.65
        // again, up to 1.14 for the last, which passes the upper edge. Their base is 8 below the
        // canvas, out of sight.
        const double away = 40 + flame * 46.0,
                     tall = height * (0.5 + 0.05 * flame + 0.12 * (flame % 3));
        interiors::flames(canvas, middle - away, height + 8, 84, tall, vermilion, ember,
                          911 + flame);
        interiors::flames(canvas, middle + away, height + 8, 84, tall, azure, 0xd9f4ff,
                          931 + flame);
    }
    // The veil quiets the fires behind the names. The bolt is painted after it and so stays the
    // brightest part.
    canvas.fill(box(0, 0, width, height),
                Paint::down(0, height, {night.fade(0.5), night.fade(0.15)}));
    const Path bolt = outline("M0.08 0 L-0.05 0.4 L0.05 0.44 L-0.09 1 L0.0 0.54 L-0.1 0.5 Z");
    // Adding 120 to the height keeps the bolt from getting too thin on a low canvas: it spans 0.18
    // of that sum, about 45 at a height of 128 and 86 at 356.
    const Path strike = stretched(bolt, middle, 0, 120 + height, height);
    glow(canvas, strike, 12, paleGold.fade(0.9), 6);
    canvas.fill(strike, Paint::down(0, height, {white, paleGold}));
    ornaments::frame(canvas);
}

} // namespace

// Each row gives path, width, height, description and painter. parade, ring and duel appear in two
// sizes and have to look right in both. month and hometown keep their shore at 176, and crossroads
// has a fixed road, so a new height there means changing the painter too.
static const Room posters([]() -> Pictures {
    return {
        {"poster/parade", 800, 290, "announces the world boss", parade},
        {"poster/parade_narrow", 320, 330, "behind the world boss after a fight", parade},
        {"poster/month", 800, 250, "announces the monthly card", month},
        {"poster/hometown", 788, 274, "view of the exchange of coins", hometown},
        {"poster/harbour", 940, 436, "behind the list of servers", harbour},
        {"poster/market", 950, 516, "behind the talk of many players", market},
        {"poster/jetty", 652, 364, "behind a talk between two players", jetty},
        {"poster/gate", 250, 360, "behind the host of a window", gate},
        {"poster/wishes", 908, 528, "the sky into which wishes fly", wishes},
        {"poster/crossroads", 544, 228, "where a list of ways ends", crossroads},
        {"poster/rivals", 716, 356, "behind the cards of two sides", duel},
        {"poster/ring", 736, 488, "where a list of fights ends", ring},
        {"poster/ring_middle", 736, 356, "the same for a shorter list", ring},
        {"poster/duel", 736, 128, "behind the names of two sides", duel},
    };
});
