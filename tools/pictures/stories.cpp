/*
 * Paints the grounds on which a fight or a story shows its words, and the word of a critical blow,
 * and lists them in a Room. Speech, ribbon and spoils are built from boxes and gradients. The
 * skill pictures and the critical word use brushStroke, which frays an outline on its own layer,
 * and the skill pictures add drying, which lets the colour run out to the right.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

/** The ground of spoken lines, which covers the lower end of the speakers. */
static void speech(Canvas& canvas) {
    constexpr double top = 24;
    // Each box spans the full width and its colours change only downwards, so the picture can be
    // drawn out sideways without a visible change. The first 24 rows fade in, which lets the
    // speakers sink softly into the ground.
    const double width = canvas.width(), height = canvas.height();
    canvas.fill(box(0, 0, width, top), Paint::down(0, top, {night.fade(0), night.fade(0.5)}));
    canvas.fill(box(0, top, width, height - top),
                Paint::down(top, height, {ink.fade(0.94), night.fade(0.97), black}));
    canvas.fill(box(0, top + 3, width, 40),
                Paint::down(top, top + 43, {jade.fade(0.3), jade.fade(0)}));
    canvas.fill(box(0, top, width, 3), ornaments::gilding(top, top + 3));
    canvas.fill(box(0, top + 7, width, 1), gold.fade(0.4));
}

/** A red silk ribbon with forked ends, and clouds woven into it beside the title. */
static void ribbon(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    // The tails reach inwards to 96 while the cloth starts at 66, so the cloth, drawn later, hides
    // 30 of them. The folds stick out below the cloth, which ends at 82, and look like its turned
    // back.
    const Path ends = mirrored(outline("M8 34 L96 34 L96 96 L8 96 L34 65 Z"), middle);
    const Path folds = mirrored(outline("M66 80 L96 80 L96 96 Z"), middle);
    const Path cloth = box(66, 10, canvas.width() - 132, 72, 3);
    glow(canvas, moved(both(ends, cloth), 0, 3), 4, black.fade(0.7));
    Canvas tails = canvas.blank();
    tails.fill(ends, Paint::down(34, 96, {vermilion.mix(night, 0.3), vermilion.mix(night, 0.6)}));
    emboss(tails, 3, 0.6);
    canvas.draw(tails);
    ornaments::wire(canvas, ends, 2);
    canvas.fill(folds, vermilion.mix(night, 0.8));
    Canvas silk = canvas.blank();
    silk.fill(cloth, Paint::down(10, 82,
                                 {vermilion.mix(ember, 0.35), vermilion, vermilion.mix(night, 0.2),
                                  vermilion.mix(night, 0.5)}));
    silk.fill(cloth, Paint::around(middle, 30, 190, {ember.fade(0.55), ember.fade(0)}));
    // The scrolls grow fainter towards the title: 0.34, 0.24 and 0.14, the same on both sides.
    for (const double x : {84.0, 116.0, 148.0})
        for (const double y : {22.0, 48.0})
            silk.stroke(mirrored(ornaments::scroll(x, y, 0.6), middle), 1.6,
                        paleGold.fade(0.34 - 0.1 * (x - 84) / 32));
    emboss(silk, 3, 0.7);
    canvas.draw(silk);
    canvas.stroke(box(72, 16, canvas.width() - 144, 60, 2), 1, paleGold.fade(0.5));
    ornaments::wire(canvas, cloth, 4);
}

/** The ground of what was won: dark silk between two gold cords, lit from above, with soft ends. */
static void spoils(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), top = 6, foot = height - 6;
    Canvas silk = canvas.blank();
    silk.fill(box(0, top, width, foot - top),
              Paint::down(top, foot,
                          {interiors::lacquer.mix(ember, 0.3), interiors::lacquer.mix(night, 0.25),
                           interiors::lacquer.mix(night, 0.6), night}));
    for (const double y : {top, foot}) {
        silk.fill(box(0, y - 2, width, 4), ornaments::gilding(y - 2, y + 2));
        // The fine lines are 1 high, so 7 and -8 leave the same distance of 7 to the middle of
        // each cord: 6 to 13 above, 147 to 154 below at a height of 160.
        silk.fill(box(0, y + (y == top ? 7 : -8), width, 1), paleGold.fade(0.45));
    }
    Canvas soft = canvas.blank();
    const Colour clear = white.fade(0);
    // A stencil for the silk: the clear stops at both ends make its sides fade out, and the white
    // ones between keep the middle full.
    soft.fill(box(0, 0, width, height),
              Paint::across(0, width, {clear, white, white, white, white, white, white, clear}));
    silk.keepInside(soft);
    canvas.draw(silk, 0.94);
}

/** A stroke of a wide brush that begins at the left edge and runs dry at the right. */
static void brushStroke(Canvas& canvas, const char* path, const Paint& paint, uint32_t seed) {
    Canvas layer = canvas.blank();
    layer.fill(outline(path), paint);
    // The layer holds this stroke alone, so fraying cannot touch what is already on the canvas.
    fray(layer, 10, 18, seed);
    canvas.draw(layer);
}

static Paint drying(const Canvas& canvas, const Colour& colour) {
    return Paint::across(0, canvas.width(),
                         {colour, colour, colour, colour.fade(0.8), colour.fade(0)});
}

/** Gets the colour of the skill, so it is white. */
static void skillLight(Canvas& canvas) {
    brushStroke(
        canvas,
        "M-20 60 L300 34 L560 8 L634 14 L566 40 L638 66 L540 92 L600 118 L420 150 L-20 178 Z",
        drying(canvas, white.fade(0.9)), 41);
    brushStroke(canvas, "M380 10 L620 -2 L632 4 L390 22 Z", drying(canvas, white), 45);
    brushStroke(canvas, "M300 166 L560 138 L566 146 L310 176 Z", drying(canvas, white), 46);
}

// Fits inside skillLight, which has the same size: at the left edge the band covers 74 to 164 and
// the light 60 to 178, so 14 of light shows above and below.
static void skillBand(Canvas& canvas) {
    brushStroke(
        canvas,
        "M-20 74 L300 48 L530 28 L590 34 L520 54 L600 74 L490 96 L540 114 L400 136 L-20 164 Z",
        drying(canvas, ink), 42);
    brushStroke(canvas, "M-20 84 L280 60 L470 44 L474 48 L290 66 L-20 91 Z",
                drying(canvas, dusk.fade(0.7)), 43);
}

/** Stands above the number of a critical blow. */
static void criticalWord(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, height = canvas.height();
    brushStroke(canvas, "M2 44 L40 20 L128 10 L150 18 L132 30 L148 42 L112 56 L20 62 Z",
                Paint::across(0, canvas.width(), {vermilion, vermilion.mix(night, 0.45)}), 47);
    const Path word = moved(lettering("暴击", 0, 0, 50), middle, height / 2, 1, -5);
    // The wider stroke must come first. Half of each lies outside the letters, which leaves 1 of
    // gold and 2.5 of night around them, and the fill covers the inner halves.
    canvas.stroke(word, 7, night);
    canvas.stroke(word, 2, paleGold);
    canvas.fill(word, Paint::down(10, height - 10, {white, paleGold, ember}));
}

// The four numbers at the end of an entry are a centre as x, y, width and height. That of the
// spoils runs from 130 to 510 and leaves out the soft ends.
static const Room stories([]() -> Pictures {
    return {
        {"fight/skill_band", 640, 190, "ground of the name of a skill in a fight", skillBand},
        {"fight/critical", 152, 72, "word above the number of a critical blow", criticalWord},
        {"fight/skill_light", 640, 190, "light around it", shining(skillLight)},
        {"story/speech",
         64,
         212,
         "ground of spoken lines in a story, as wide as the screen",
         speech,
         {8, 80, 48, 100}},
        {"fight/ribbon", 500, 108, "ground of the title of a battle's result", ribbon},
        {"fight/spoils",
         640,
         160,
         "ground of what was won in a battle",
         spoils,
         {130, 40, 380, 80}},
    };
});
