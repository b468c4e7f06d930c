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
static void skillBand(Canvas& canvas) {
    const auto stroke = [&canvas](const char* path, const Paint& paint, uint32_t seed) {
        Canvas layer = canvas.blank();
        layer.fill(outline(path), paint);
        fray(layer, 9, 16, seed);
        canvas.draw(layer);
    };
    const double width = canvas.width();
    const auto drying = [width](const Colour& colour) {
        return Paint::across(0, width, {colour, colour, colour.fade(0.85), colour.fade(0)});
    };
    stroke("M-20 12 L330 6 L418 22 L372 34 L426 60 L360 74 L404 92 L300 104 L-20 100 Z",
           drying(vermilion.mix(night, 0.25)), 41);
    stroke("M-20 22 L306 16 L386 34 L340 46 L392 64 L330 78 L352 90 L-20 92 Z", drying(ink), 42);
    stroke("M-20 18 L250 14 L252 17 L-20 22 Z", drying(gold), 43);
    stroke("M-20 93 L280 92 L282 95 L-20 97 Z", drying(gold), 44);
}

static const Room stories([]() -> Pictures {
    return {
        {"fight/skill_band", 430, 112, "ground of the name of a skill in a fight", skillBand},
        {"story/speech",
         64,
         212,
         "ground of spoken lines in a story, as wide as the screen",
         speech,
         {8, 80, 48, 100}},
        {"fight/ribbon", 500, 108, "ground of the title of a battle's result", ribbon},
    };
});
