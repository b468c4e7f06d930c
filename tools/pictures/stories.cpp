#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

/** The ground of spoken lines, which covers the lower end of the speakers. */
static void speech(Canvas& canvas) {
    constexpr double top = 24;
    const double width = canvas.width(), height = canvas.height();
    canvas.fill(box(0, 0, width, top), Paint::down(0, top, {night.fade(0), night.fade(0.5)}));
    canvas.fill(box(0, top, width, height - top),
                Paint::down(top, height, {ink.fade(0.94), night.fade(0.97), black}));
    canvas.fill(box(0, top + 3, width, 40),
                Paint::down(top, top + 43, {jade.fade(0.3), jade.fade(0)}));
    canvas.fill(box(0, top, width, 3), ornaments::gilding(top, top + 3));
    canvas.fill(box(0, top + 7, width, 1), gold.fade(0.4));
}

/** A red ribbon with forked ends. */
static void ribbon(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    const Path ends = mirrored(outline("M8 34 L96 34 L96 96 L8 96 L34 65 Z"), middle);
    const Path folds = mirrored(outline("M66 80 L96 80 L96 96 Z"), middle);
    const Path cloth = box(66, 10, canvas.width() - 132, 72, 3);
    glow(canvas, moved(both(ends, cloth), 0, 3), 4, black.fade(0.7));
    canvas.fill(ends, Paint::down(34, 96, {vermilion.mix(night, 0.3), vermilion.mix(night, 0.6)}));
    ornaments::wire(canvas, ends, 2);
    canvas.fill(folds, vermilion.mix(night, 0.8));
    canvas.fill(cloth, Paint::down(10, 82, {vermilion, vermilion.mix(night, 0.45)}));
    ornaments::wire(canvas, cloth, 4);
}

/** A stroke of a wide brush that begins at the left edge and runs dry at the right. */
static void brushStroke(Canvas& canvas, const char* path, const Paint& paint, uint32_t seed) {
    Canvas layer = canvas.blank();
    layer.fill(outline(path), paint);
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
    canvas.stroke(word, 7, night);
    canvas.stroke(word, 2, paleGold);
    canvas.fill(word, Paint::down(10, height - 10, {white, paleGold, ember}));
}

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
    };
});
