/*
 * Paints a flight of five steps before a night landscape, and a separate cover that makes one step
 * look lit. The landscape is laid down from the sky forward, then come the steps, the plants
 * beside them and the frame. Both painters measure from the lower edge of their canvas and share
 * the rise of a step, so a change of that rise moves the stairs and the cover together.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

// The stairs to the moon: the common bonus of a group of souls grows with each step.

namespace {

constexpr int kSteps = 5, kRise = 60;
// Each step is 32 narrower than the one below it: 800 for the lowest, 672 for the fifth.
constexpr double kLowest = 800, kNarrower = 32;
constexpr Colour soulBlue = 0x8fd8ff;

/** A step: its tread from above, and below it the riser, which holds a text. */
void step(Canvas& canvas, double x, double top, double width, const Colour& stone,
          const Colour& light) {
    constexpr double kTread = 13;
    const Path tread = [=](cairo_t* pen) {
        // The back edge is narrower than the front by kNarrower, which is just the width of the
        // next step. As that step's foot is at this top, its riser stands exactly on the back
        // edge.
        cairo_move_to(pen, x - width / 2 + kNarrower / 2, top);
        cairo_line_to(pen, x + width / 2 - kNarrower / 2, top);
        cairo_line_to(pen, x + width / 2, top + kTread);
        cairo_line_to(pen, x - width / 2, top + kTread);
        cairo_close_path(pen);
    };
    const double foot = top + kRise;
    Canvas block = canvas.blank();
    block.fill(box(x - width / 2, top + kTread, width, kRise - kTread),
               Paint::down(top + kTread, foot, {stone, stone.mix(night, 0.45)}));
    // The height serves as the seed, so each step frays differently. It must not be negative,
    // because such a value can't be converted to an unsigned number.
    fray(block, 1.2, 9, uint32_t(top));
    emboss(block, 3, 0.7);
    canvas.draw(block);
    canvas.fill(tread, Paint::across(x - width / 2, x + width / 2,
                                     {stone.mix(light, 0.2), light, stone.mix(light, 0.2)}));
    // This bright line covers the seam between tread and riser.
    canvas.fill(box(x - width / 2, top + kTread - 1, width, 2), light.mix(white, 0.3).fade(0.7));
}

void stairs(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2, foot = canvas.height() - 14;
    // With a height of 452 the foot is at 438 and the highest tread at 138; the shore at 182 is
    // thus hidden behind the upper steps in the middle.
    const double shore = foot - kSteps * kRise + 44;
    landscape::sky(canvas, night.mix(violet, 0.14), slate.mix(violet, 0.55), shore, 541);
    interiors::stars(canvas, 120, shore, 542);
    landscape::moon(canvas, middle, 74, 62);
    landscape::mountains(canvas, {shore + 6, 108, 120, ink.mix(violet, 0.22),
                                  slate.mix(violet, 0.4), middle, 543, 1.0});
    landscape::mist(canvas, shore - 16, 40, dusk.mix(violet, 0.4).fade(0.8), 544);
    landscape::water(canvas, shore, ink.mix(violet, 0.26), 545);
    interiors::pool(canvas, middle, shore - 40, 260, soulBlue, 0.34);
    // Counts from 4 down to 0, so the highest step is painted first and the lower ones come in
    // front of it.
    for (int number = kSteps; number-- > 0;)
        step(canvas, middle, foot - (number + 1) * kRise, kLowest - number * kNarrower,
             slate.mix(violet, 0.22).mix(dusk, 0.1 * number), dusk.mix(mist, 0.12 * number));
    for (const double side : {-1.0, 1.0}) {
        ornaments::lotus(canvas, middle + side * (kLowest / 2 + 6), foot + 2, 1.1);
        // The pines are placed 16 outside the left and right edges, with the seeds 546 and 548.
        landscape::pine(canvas, middle + side * (middle + 16), 36, -side * 170, night,
                        uint32_t(547 + side));
    }
    landscape::fireflies(canvas, 16, 20, foot - kSteps * kRise - 10, 549);
    canvas.fill(box(0, foot, width, canvas.height() - foot), night.fade(0.6));
    grain(canvas, 0.025);
    ornaments::frame(canvas);
}

/** Covers the riser of a step that was reached: light from below, and a candle at each end. */
void litStep(Canvas& canvas) {
    // The lower edge of this picture is the foot of the step, so the riser begins at 88 - 60 + 13
    // = 41. The 13 repeats kTread in step() and must change with it.
    const double width = canvas.width(), height = canvas.height(), top = height - kRise + 13;
    canvas.fill(box(20, top, width - 40, height - top - 1),
                Paint::down(top, height, {bronze.mix(gold, 0.2), bronze.mix(night, 0.5)}));
    canvas.fill(box(20, top - 2, width - 40, 4), paleGold);
    for (const double x : {36.0, width - 36}) {
        shine(canvas, x, top - 14, 34, ember, 0.8);
        canvas.fill(box(x - 6, top - 6, 12, 18, 2),
                    Paint::across(x - 6, x + 6, {paper, white, agedPaper}));
        canvas.fill(moved(outline("M0 -17 C9 -4 7 4 0 5 C-7 4 -9 -4 0 -17 Z"), x, top - 9),
                    Paint::down(top - 26, top - 4, {white, paleGold, ember}));
    }
}

} // namespace

static const Room soulStairs([]() -> Pictures {
    return {
        {"soul/stairs", 868, 452, "the five steps of a group's common bonus", stairs},
        {"soul/step_lit",
         300,
         88,
         "covers the front of a step that was reached",
         litStep,
         {80, 40, 140, 20}},
    };
});
