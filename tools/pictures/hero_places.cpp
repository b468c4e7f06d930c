/*
 * Paints the backgrounds for the choice of a profession, and the stone for a small figure. `place`
 * is the frame they share: it paints sky and moon, calls the scenery of the profession, softens
 * both, and then lays the sharp terrace in front. Buildings are painted on canvases of their own
 * with plot and put into the picture by drawFar, which tints them with the air. Chance is steered
 * by seeds derived from one number for each background.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/roofs.h"
#include "tools/painting/shine.h"
#include "tools/painting/timberwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/hall.h"
#include "tools/pictures/interiors.h"

#include <algorithm>
#include <cmath>

using namespace palette;
using namespace landscape;

// Where a hero of each profession presents himself: the moon stands behind his head, and the place
// where he works below it.

namespace {

// Scenery is placed relative to kAside, just like the moon, so both shift together if it changes.
constexpr double kMoonX = kAside + 462, kMoonY = 392, kGround = 742;

/** What the professions look at: the colour of the air, and that of the light near the ground. */
struct Mood {
    // `air` tints sky, haze and mist, and `light` the glow behind the moon and on the terrace.
    Colour air, light;
};

// Uses seed to seed + 3, and `place` adds 5 and 6, so seeds of two backgrounds need to be further
// apart than that.
void sky(Canvas& canvas, const Mood& mood, uint32_t seed) {
    const Colour haze = slate.mix(mood.air, 0.5), fog = palette::mist.mix(mood.air, 0.45);
    landscape::sky(canvas, night.mix(mood.air, 0.22), haze.mix(mood.light, 0.2), 760, seed);
    shine(canvas, kMoonX, kMoonY, 640, mood.light, 0.4);
    Chance chance(seed + 1);
    // Stars come before the moon, which hides those behind it.
    for (int star = 0; star < 150; ++star)
        canvas.fill(disc(chance.between(0, canvas.width()), chance.between(0, 520),
                         chance.between(0.5, 1.6)),
                    white.fade(chance.between(0.2, 0.8)));
    landscape::moon(canvas, kMoonX, kMoonY, 212);
    mountains(canvas, {720, 330, 170, dusk.mix(slate, 0.3), haze, kMoonX, seed + 2, 0.7});
    landscape::mist(canvas, 650, 110, fog.fade(0.7), seed + 3);
}

/** Draws a building of its own coordinates, seen through the air of the night. */
void drawFar(Canvas& canvas, Canvas& building, double x, double y, double scale, const Colour& air,
             double share) {
    // The veil is cut to the shape of the building, so the air tints the building and not the
    // space around it. This changes the canvas that was passed in.
    Canvas veil = building.blank();
    veil.cover(air.fade(share));
    veil.keepInside(building);
    building.draw(veil);
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, y);
    cairo_scale(canvas.pen(), scale, scale);
    // Puts the middle of the building's lower edge on (x, y). The offset counts from the corner of
    // its surface, so a shift of the building's own pen has no effect here.
    cairo_set_source_surface(canvas.pen(), cairo_get_target(building.pen()),
                             -building.width() / 2.0, -building.height());
    cairo_paint(canvas.pen());
    cairo_restore(canvas.pen());
}

// Moves the origin to the middle of the lower edge, the same point that drawFar places, so
// painters build upwards with negative heights.
Canvas plot(int width, int height) {
    Canvas canvas(width, height);
    cairo_translate(canvas.pen(), width / 2.0, height);
    return canvas;
}

/** A wall of large stones with battlements, whose foot is at the height 0. */
void battlement(Canvas& canvas, double half, double height, uint32_t seed) {
    const Colour stone = slate.mix(ash, 0.55);
    Canvas wall = canvas.blank();
    wall.fill(box(-half, -height, 2 * half, height), stone.mix(night, 0.6));
    // Every second course starts 26, half a stone, further left. The row number is negative here,
    // but -1 % 2 is -1, which still counts as true.
    for (double y = -height; y < 0; y += 24)
        for (double x = -half - (int(y / 24) % 2 ? 26 : 0); x < half; x += 52) {
            const double tone = speckle(int(x), int(y), seed);
            // Trims stones at both ends of the wall. With half 150 a shifted course starts at
            // -176, and its first stone becomes -150 to -125.
            const double left = std::max(x, -half), right = std::min(x + 51, half);
            wall.fill(
                box(left, y, right - left, 23, 2),
                Paint::down(y, y + 24,
                            {stone.mix(white, 0.16 * tone), stone.mix(night, 0.2 + 0.3 * tone)}));
        }
    // Battlements are 34 wide with gaps of 18, and reach 2 into the wall so that no seam shows.
    for (double x = -half; x < half; x += 52)
        wall.fill(box(x, -height - 26, 34, 28, 2),
                  Paint::down(-height - 26, -height, {stone.mix(white, 0.25), stone}));
    canvas.draw(wall);
}

void torch(Canvas& canvas, double x, double y, double size) {
    shine(canvas, x, y - size, size * 6, ember, 0.5);
    canvas.stroke(line(x, y, x, y + size * 3), size * 0.3, night.mix(bronze, 0.4));
    // The outline is 36 high and scaled by size / 20, which gives the 1.8 * size that the colours
    // span.
    canvas.fill(
        moved(outline("M-10 0 C-18 -14 -4 -20 -5 -36 C6 -28 18 -14 10 0 Z"), x, y, size / 20),
        Paint::down(y - size * 1.8, y, {vermilion, ember, paleGold}));
}

/** The wall of a town, which the guard holds, with a tower at each side of the moon. */
void rampart(Canvas& canvas) {
    const Colour air = slate.mix(dusk, 0.4);
    constexpr double kTowers[][2] = {{kAside + 176, 0.8}, {kAside + 716, 1}};
    for (const auto& [x, scale] : kTowers) {
        Canvas tower = plot(460, 560);
        battlement(tower, 150, 250, 121);
        // Lifts the pen onto the wall of 250, so the hall is painted on top of it. It has to come
        // after the battlement, whose foot belongs at 0.
        cairo_translate(tower.pen(), 0, -252);
        paintHall(tower, 116, 62, 2);
        drawFar(canvas, tower, x, kGround + 24, scale, air, 0.36);
    }
    // The wall is 60 wider than the picture on both sides, so its ends stay out of sight. It
    // stands 26 lower than the towers and is painted later, which hides their feet.
    Canvas wall = plot(kWidest + 120, 200);
    battlement(wall, kWidest / 2 + 60, 132, 120);
    drawFar(canvas, wall, kWidest / 2, kGround + 50, 1, air, 0.3);
    for (const double x : {kAside + 222.0, kAside + 652.0}) {
        canvas.fill(moved(outline("M-34 0 L34 0 L34 150 L0 128 L-34 150 Z"), x, 596),
                    Paint::down(596, 746, {vermilion, vermilion.mix(night, 0.5)}));
        canvas.stroke(line(x - 40, 596, x + 40, 596), 5, bronze);
        canvas.fill(lettering("守", x, 650, 48), paleGold.fade(0.9));
    }
    for (const double x : {150.0, 300.0, 580.0}) torch(canvas, kAside + x, 640, 17);
}

/** The roofs over which the shadow comes and goes. */
void roofs(Canvas& canvas) {
    const Colour air = slate.mix(violet, 0.3);
    // Columns are x, y, scale and share of air. The first six go from far to near, with less air
    // each time (0.6 down to 0.34), because later houses cover earlier ones. The last three stand
    // further out to the sides.
    constexpr double kHouses[][4] = {
        {610, 640, 0.62, 0.6}, {250, 668, 0.72, 0.55}, {820, 690, 0.9, 0.5},
        {440, 724, 0.9, 0.45}, {40, 752, 1.15, 0.4},   {716, 790, 1, 0.34},
        {1180, 770, 1.2, 0.4}, {-90, 700, 0.9, 0.5},   {1400, 720, 1, 0.46}};
    for (const auto& [x, y, scale, share] : kHouses) {
        Canvas house = plot(620, 420);
        // Two houses are picked by their x for a second storey, so a change of 250 or 716 in the
        // table must be repeated here.
        paintHall(house, 190, 84, x == 250 || x == 716 ? 2 : 1);
        drawFar(canvas, house, kAside + x, y, scale, air, share);
        // Laid down after each house, so mist hides its foot but not the houses painted later.
        landscape::mist(canvas, y + 10, 46, palette::mist.mix(violet, 0.3).fade(0.4), uint32_t(x));
    }
    constexpr double kLamps[][3] = {{214, 330, 20}, {700, 300, 26}, {655, 470, 15}, {250, 520, 17}};
    for (const auto& [x, y, size] : kLamps) lantern(canvas, kAside + x, y, size);
    petals(canvas, 26, 7, 16, 126);
}

/** The pier from which the gunner watches the lake. */
void pier(Canvas& canvas) {
    const double shore = 640;
    water(canvas, shore, night.mix(azure, 0.18), 127);
    shimmer(canvas, kMoonX, shore, 170, 128);
    floatingLanterns(canvas, 22, shore, 129);
    boat(canvas, kAside + 236, 706, 210);
    boat(canvas, kAside + 690, 672, 120);
    const Colour wood = interiors::timber.mix(ash, 0.2);
    for (const double side : {-1.0, 1.0})
        for (int post = 0; post < 4; ++post) {
            // `near` goes from 0 to 1 over four posts. Distance from the middle grows from 120 to
            // 330, height from 690 to 760 and thickness from 9 to 18, which makes the pier come
            // towards the viewer.
            const double near = post / 3.0, x = kMoonX + side * (120 + 210 * near);
            const double y = 690 + 70 * near, thick = 9 + 9 * near;
            canvas.fill(box(x - thick / 2, y - 62 - 40 * near, thick, 120, 3),
                        Paint::across(x - thick, x + thick, {night, wood, night}));
            // Only posts 1 and 3 carry a lantern.
            if (post % 2) lantern(canvas, x, y - 40 - 40 * near, 22 + 12 * near);
        }
}

/** The round terrace on which the hero stands, in the light of the place behind it. */
void terrace(Canvas& canvas, const Mood& mood) {
    constexpr double kMiddle = kWidest / 2, kReach = 1250;
    const Path edge = oval(kMiddle, 930, kReach, 190);
    Canvas floor = canvas.blank();
    floor.fill(edge, Paint::down(740, 930, {slate.mix(palette::mist, 0.28), slate, ink}));
    Canvas slabs = canvas.blank();
    Chance chance(131);
    for (int ring = 0; ring < 5; ++ring) {
        // The rings shrink by 0.17 each, from 1 to 0.32, and the joints of a ring end where the
        // next one begins.
        const double size = 1 - ring * 0.17;
        slabs.stroke(oval(kMiddle, 930, kReach * size, 190 * size), 2.2, night.fade(0.6));
        for (int joint = 0; joint < 44; ++joint) {
            // 44 steps of 0.1428 make one full turn. A random shift of up to half a step keeps the
            // joints of neighbouring rings from lining up.
            const double turn = (joint + chance.between(0, 0.5)) * 0.1428, inner = size - 0.17;
            slabs.stroke(
                line(kMiddle + kReach * size * std::cos(turn), 930 + 190 * size * std::sin(turn),
                     kMiddle + kReach * inner * std::cos(turn), 930 + 190 * inner * std::sin(turn)),
                1.8, night.fade(0.5));
        }
    }
    floor.draw(slabs);
    floor.draw(slabs, 0.25, 0, 1.6);
    grain(floor, 0.1, 132);
    // The light is cut to the floor, or it would spill onto the scenery behind the edge.
    Canvas light = canvas.blank();
    shine(light, kMoonX, 800, 420, mood.light, 0.5);
    shine(light, kAside + 722, 800, 190, paleGold, 0.4);
    light.keepInside(floor);
    floor.draw(light);
    canvas.draw(floor);
    canvas.stroke(edge, 3, gold.fade(0.5));
}

// The order matters: blur takes in what is on the canvas so far, so sky and scenery come before
// it, and the terrace after it stays sharp. Vignette and grain go over the finished picture.
void place(Canvas& canvas, const Mood& mood, void (*scenery)(Canvas&), uint32_t seed) {
    sky(canvas, mood, seed);
    scenery(canvas);
    blur(canvas, 0.7); // the hero is in focus
    landscape::mist(canvas, 742, 46, palette::mist.mix(mood.air, 0.3).fade(0.55), seed + 5);
    terrace(canvas, mood);
    fireflies(canvas, 26, 420, 900, seed + 6);
    vignette(canvas, 0.75);
    grain(canvas, 0.025);
}

/** A stone in the light, for the hero as he walks through the game. */
void pedestal(Canvas& canvas) {
    const double x = canvas.width() / 2.0;
    Canvas stone = canvas.blank();
    // Box and lower oval together form the side of the stone. The oval at 30, painted later,
    // closes it as the top.
    stone.fill(both(oval(x, 46, 84, 22), box(x - 84, 30, 168, 16)),
               Paint::across(x - 84, x + 84, {slate, ash.mix(agedPaper, 0.3), slate, ink}));
    emboss(stone, 4, 0.8);
    canvas.draw(stone);
    canvas.fill(
        oval(x, 30, 84, 22),
        Paint::around(x, 26, 90, {paleGold.mix(ash, 0.25), ash.mix(agedPaper, 0.4), slate}));
    canvas.stroke(oval(x, 30, 70, 17), 2, gold.fade(0.8));
}

} // namespace

static const Room heroPlaces([]() -> Pictures {
    // Seeds are 160, 210 and 260 for the professions 1 to 3, far enough apart for the offsets used
    // above. The painter keeps copies of mood and scenery, as it runs after this function has
    // returned.
    const auto background = [](int profession, const char* purpose, Mood mood,
                               void (*scenery)(Canvas&)) {
        return Picture{
            "login/createrole/place" + std::to_string(profession), kWidest, 960, purpose,
            [=](Canvas& canvas) { place(canvas, mood, scenery, 110 + uint32_t(profession) * 50); }};
    };
    return {
        background(1, "role creation: the wall that the first profession guards",
                   {vermilion, ember}, rampart),
        background(2, "role creation: the roofs of the second one", {violet, violet}, roofs),
        background(3, "role creation: the pier of the third one", {azure, azure}, pier),
        {"login/createrole/pedestal", 172, 72, "stone for the small figure", pedestal},
    };
});
