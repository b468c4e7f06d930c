#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

using namespace palette;
using namespace interiors;

// The cells of the store: market stalls, one for each of the goods.

namespace {

constexpr double kRoof = 46, kCounter = 168; // lower edge of the roof, upper edge of the counter

/** Cloth with a scalloped edge. */
Path awning(double width) {
    return [width](cairo_t* pen) {
        constexpr int kScallops = 10;
        const double step = (width - 8) / kScallops;
        cairo_move_to(pen, 14, 4);
        cairo_line_to(pen, width - 14, 4);
        cairo_line_to(pen, width - 4, kRoof - 10);
        for (int scallop = kScallops; scallop > 0; --scallop) {
            const double right = 4 + scallop * step, left = right - step;
            cairo_curve_to(pen, right - 2, kRoof + 4, left + 2, kRoof + 4, left, kRoof - 10);
        }
        cairo_close_path(pen);
    };
}

void frame(Canvas& canvas, const Colour& wood) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = box(8, 12, width - 16, height - 20, 6);
    glow(canvas, moved(body, 0, 3), 5, black.fade(0.8));
    Canvas planks = canvas.blank();
    boards(planks, planks.whole(), 34, true, wood, 601);
    Canvas inside = canvas.blank();
    inside.fill(body, white);
    planks.keepInside(inside);
    emboss(planks, 4, 0.8);
    canvas.draw(planks);
}

void roof(Canvas& canvas, const Colour& cloth) {
    const double width = canvas.width();
    const Path shape = awning(width);
    glow(canvas, moved(shape, 0, 5), 5, black.fade(0.75));
    Canvas folds = canvas.blank();
    folds.fill(shape,
               Paint::down(4, kRoof, {cloth.mix(night, 0.25), cloth, cloth.mix(ember, 0.2)}));
    const double step = (width - 8) / 10;
    for (int stripe = 1; stripe < 10; stripe += 2) {
        Canvas band = canvas.blank();
        band.fill(box(4 + stripe * step, 0, step, kRoof + 6), night.fade(0.22));
        band.keepInside(folds);
        folds.draw(band);
    }
    emboss(folds, 3, 0.7);
    canvas.draw(folds);
    canvas.stroke(shape, 1.8, gold.fade(0.8));
}

/** A stall with goods, which its lamp lights from above. */
void openStall(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    frame(canvas, timber.mix(bronze, 0.35));
    const Path niche = box(18, 30, width - 36, kCounter - 30, 4);
    canvas.fill(niche, Paint::around(middle, 96, 190,
                                     {ember.mix(timber, 0.25), bronze.mix(lacquer, 0.45),
                                      lacquer.mix(night, 0.55), night}));
    canvas.stroke(niche, 2, night.fade(0.8));
    canvas.fill(box(18, kCounter - 10, width - 36, 10),
                Paint::down(kCounter - 10, kCounter, {black.fade(0), black.fade(0.55)}));
    Canvas counter = canvas.blank();
    counter.fill(box(2, kCounter, width - 4, 12, 4),
                 Paint::down(kCounter, kCounter + 12, {gold.mix(timber, 0.35), bronze, timber}));
    emboss(counter, 3, 0.9);
    glow(canvas, box(2, kCounter + 3, width - 4, 12, 4), 4, black.fade(0.7));
    canvas.draw(counter);
    canvas.fill(box(14, kCounter + 14, width - 28, height - kCounter - 26, 5), night.fade(0.5));
    for (const double x : {38.0, width - 38}) landscape::lantern(canvas, x, 72, 26, 0.9);
    roof(canvas, vermilion.mix(lacquer, 0.35));
}

/** A stall without goods, with closed shutters. */
void closedStall(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    frame(canvas, timber.mix(night, 0.55));
    Canvas shutters = canvas.blank();
    boards(shutters, {18, 34, canvas.width() - 18, canvas.height() - 18}, 33, true,
           slate.mix(timber, 0.4).mix(night, 0.5), 602);
    emboss(shutters, 3, 0.6);
    canvas.draw(shutters);
    for (const double y : {92.0, 164.0}) {
        Canvas bar = canvas.blank();
        bar.fill(box(12, y, width - 24, 13, 4),
                 Paint::down(y, y + 13, {timber.mix(ash, 0.25), timber.mix(night, 0.5)}));
        emboss(bar, 3, 0.8);
        canvas.draw(bar);
    }
    ornaments::lotus(canvas, width / 2, 144, 0.9);
    roof(canvas, lacquer.mix(slate, 0.45).mix(night, 0.35));
    canvas.fill(box(4, 2, width - 8, height - 8, 8), night.fade(0.28));
}

} // namespace

static const Room store([]() -> Pictures {
    return {
        {"store/stall", 300, 230, "stall for one of the goods, which stand at 58..168 from the top",
         openStall},
        {"store/closed", 300, 230, "stall without goods", closedStall},
    };
});
