/*
 * Paints the pictures for the training of companions: an altar, a stream of light and a censer
 * whose sticks show the quality. Parts are painted from the back to the front. Those with a relief
 * are put together and embossed on a blank layer before they are drawn, so that the relief doesn't
 * touch what lies behind. The list at the end wraps the censer once for each quality.
 */
#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>

using namespace palette;

// The training of companions in the hall of a home.

namespace {

/** The altar for the ceremonies that train a buddy. */
void altar(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2;
    shine(canvas, middle, 90, 90, ember, 0.4);
    // Table with its cloth
    Canvas table = canvas.blank();
    table.fill(box(14, 136, width - 28, 22, 5),
               Paint::down(136, 158, {0x9a5a34, 0x5a2a1a, 0x30120c}));
    table.fill(both(box(26, 156, 22, 130), box(width - 48, 156, 22, 130)),
               Paint::across(34, width - 34, {0x5a2a1a, 0x30120c, 0x5a2a1a}));
    emboss(table, 4, 0.9);
    canvas.draw(table);
    // It hangs to the floor, so that nobody sees where the buddy's feet are.
    const double hem = canvas.height() - 12;
    Canvas cloth = canvas.blank();
    cloth.fill(
        box(44, 156, width - 88, hem - 156, 3),
        Paint::down(156, hem,
                    {vermilion, vermilion.mix(interiors::lacquer, 0.5), interiors::lacquer}));
    // The bound keeps a fold, 14 wide, inside the cloth, which ends at width - 44. At a width of
    // 420 the last fold runs from 330 to 344.
    for (double fold = 66; fold < width - 60; fold += 44)
        cloth.fill(
            box(fold, 176, 14, hem - 176),
            Paint::across(fold, fold + 14, {night.fade(0), night.fade(0.32), night.fade(0)}));
    emboss(cloth, 3, 0.7);
    canvas.draw(cloth);
    canvas.stroke(line(46, hem - 12, width - 46, hem - 12), 3, gold);
    ornaments::lotus(canvas, middle, 226, 1.5);
    // Burner
    Canvas bowl = canvas.blank();
    // Moved down by 122, the foot ends at 136, the top of the table, and the upper edge lies at
    // 82, behind the rim from 76 to 86.
    bowl.fill(moved(outline("M-52 -40 L52 -40 C50 -8 34 2 22 4 L26 14 L-26 14 L-22 4 C-34 2 -50 -8 "
                            "-52 -40 Z"),
                    middle, 122),
              Paint::across(middle - 52, middle + 52, {bronze, paleGold, gold, bronze}));
    bowl.fill(box(middle - 58, 76, 116, 10, 4),
              Paint::across(middle - 58, middle + 58, {bronze, paleGold, bronze}));
    emboss(bowl, 4, 1);
    canvas.draw(bowl);
    // The factor 1.2 makes the outer sticks lean outwards, from 18 beside the middle to 21.6.
    for (const double x : {-18.0, 0.0, 18.0}) {
        canvas.stroke(line(middle + x, 78, middle + x * 1.2, 26), 3.4, Colour(0xa0503a));
        shine(canvas, middle + x * 1.2, 25, 14, ember, 1);
        canvas.fill(disc(middle + x * 1.2, 25, 2.4), white);
    }
    for (const double x : {56.0, width - 56}) {
        canvas.fill(box(x - 9, 84, 18, 54, 3),
                    Paint::across(x - 9, x + 9, {0xf08a5c, vermilion, 0x7c1d16}));
        shine(canvas, x, 72, 32, paleGold, 0.9);
        canvas.fill(moved(outline("M0 -18 C9 -5 7 6 0 8 C-7 6 -9 -5 0 -18 Z"), x, 76), paleGold);
    }
    brushwork(canvas);
}

/** A censer with a burning stick of incense for each degree of devotion. */
void censer(Canvas& canvas, int sticks) {
    const double middle = canvas.width() / 2.0;
    const Path ground = disc(middle, middle, 42);
    canvas.fill(ground,
                Paint::around(middle, middle - 8, 46, {ember.mix(night, 0.45), 0x4a1f1a, night}));
    for (int stick = 0; stick < sticks; ++stick) {
        // Centres the row whatever the number: four sticks stand at -19.5, -6.5, 6.5 and 19.5, a
        // single one at 0. The factors 0.8 below and 1.3 above spread them into a fan. Their feet
        // reach down to 64, past the bowl's upper edge at 55; the bowl is painted later and hides
        // them.
        const double x = (stick - (sticks - 1) / 2.0) * 13, tip = middle + x * 1.3;
        canvas.stroke(line(middle + x * 0.8, 64, tip, 26), 4, vermilion.mix(ember, 0.25));
        shine(canvas, tip, 25, 13, ember, 1);
        canvas.fill(disc(tip, 25, 3), paleGold);
    }
    Canvas bowl = canvas.blank();
    bowl.fill(moved(outline("M-27 0 L27 0 C26 15 16 20 10 21 L13 27 L-13 27 L-10 21 C-16 20 -26 15 "
                            "-27 0 Z"),
                    middle, 55),
              Paint::across(middle - 27, middle + 27, {bronze, paleGold, gold, bronze}));
    emboss(bowl, 3, 1);
    canvas.draw(bowl);
    ornaments::wire(canvas, ground, 4);
}

/** Light that flows from the left to the right. */
void stream(Canvas& canvas) {
    const double width = canvas.width(), middle = canvas.height() / 2.0;
    // One generator with a fixed seed serves threads and sparks, so a change in the number of
    // threads moves the sparks as well.
    Chance chance(641);
    Canvas threads = canvas.blank();
    for (int thread = 0; thread < 46; ++thread) {
        const double bow = chance.between(-1, 1) * middle * 0.86;
        const Path path = [=](cairo_t* pen) {
            cairo_move_to(pen, 30, middle + bow * 0.1);
            // Both control points lie at the full bow, so halfway the curve reaches about 0.78 of
            // it: at most 113 units from the middle in a picture 340 high.
            cairo_curve_to(pen, width * 0.3, middle + bow, width * 0.6, middle + bow, width - 30,
                           middle + bow * 0.1);
        };
        threads.stroke(path, chance.between(0.8, 5),
                       Paint::across(20, width - 20,
                                     {jade.fade(0), jade.fade(0.16), paleJade.fade(0.3),
                                      paleGold.fade(0.4), paleGold.fade(0)}));
    }
    Canvas light = threads.blank();
    light.draw(threads);
    blur(light, 9);
    canvas.draw(light);
    canvas.draw(threads, 0.7);
    for (int spark = 0; spark < 70; ++spark) {
        const double along = chance.between(0.08, 0.94);
        // Keeps the sparks within a lens like that of the threads: 119 units to either side
        // halfway along, about 30 where the first sparks may lie.
        const double reach = middle * 0.7 * std::sin(along * 3.14159);
        shine(canvas, width * along, middle + chance.between(-reach, reach), chance.between(3, 9),
              jade.mix(paleGold, along), chance.between(0.4, 0.9));
    }
}

} // namespace

static const Room training([]() -> Pictures {
    Pictures pictures = {
        {"home/altar", 420, 290, "altar for training a buddy", altar},
        {"home/stream", 820, 340, "what a buddy passes to another", stream},
    };
    // Quality 0 to 3 gets 1 to 4 sticks. The lambda copies the number, so that it doesn't depend
    // on the loop variable when the picture is painted.
    for (int quality = 0; quality < 4; ++quality)
        pictures.push_back({"home/train" + std::to_string(quality), 96, 96, "quality of a training",
                            [quality](Canvas& canvas) { censer(canvas, quality + 1); }});
    return pictures;
});
