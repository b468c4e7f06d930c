#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>

using namespace palette;
using namespace interiors;

// The stove of the kitchen, and the pages of its cookery book.

namespace {

constexpr Colour clay = 0x8a5a3c;

/** Three bamboo baskets with steamed food. */
void steamers(Canvas& canvas, double x, double y) {
    for (int storey = 0; storey < 3; ++storey) {
        const double top = y - 26 * (storey + 1);
        solid(canvas, box(x - 46, top, 92, 25, 6),
              Paint::across(x - 46, x + 46,
                            {bronze, agedPaper.mix(gold, 0.35), paper, gold.mix(bronze, 0.4)}),
              4);
        for (const double line : {top + 6, top + 18})
            canvas.fill(box(x - 45, line, 90, 1.8), bronze.fade(0.7));
    }
    const double top = y - 78;
    solid(
        canvas,
        [=](cairo_t* pen) {
            cairo_move_to(pen, x - 48, top);
            cairo_curve_to(pen, x - 40, top - 26, x + 40, top - 26, x + 48, top);
            cairo_close_path(pen);
        },
        Paint::down(top - 22, top, {paper, agedPaper.mix(gold, 0.4), bronze}), 5);
    solid(canvas, disc(x, top - 20, 6), Paint(bronze), 3);
}

void wok(Canvas& canvas, double x, double y) {
    solid(
        canvas,
        [=](cairo_t* pen) {
            cairo_move_to(pen, x - 72, y - 20);
            cairo_curve_to(pen, x - 56, y + 24, x + 56, y + 24, x + 72, y - 20);
            cairo_close_path(pen);
        },
        Paint::across(x - 72, x + 72, {night, slate, ash, slate, night}), 5);
    canvas.fill(oval(x, y - 20, 72, 15), Paint::down(y - 35, y - 5, {night, ink}));
    canvas.fill(oval(x, y - 18, 62, 11),
                Paint::around(x - 8, y - 20, 64, {paleGold, ember, vermilion.mix(bronze, 0.4)}));
    const Colour food[] = {paleJade, paper, jade, agedPaper, paleJade, vermilion.mix(paper, 0.3)};
    for (size_t i = 0; i < std::size(food); ++i) {
        const double at = x - 46 + 18.0 * double(i);
        canvas.fill(oval(at, y - 20 + (i % 2 ? 3 : -2), 9, 5),
                    Paint::down(y - 26, y - 14, {food[i].mix(white, 0.3), food[i]}));
    }
    for (const double side : {-1.0, 1.0})
        canvas.stroke(oval(x + side * 76, y - 22, 9, 7), 4, slate.mix(ash, 0.5));
}

/** The clay stove, with a fire in it. */
void stove(Canvas& canvas) {
    const double width = canvas.width(), foot = canvas.height() - 12, top = 128;
    pool(canvas, width / 2, foot - 60, 190, ember, 0.35);
    const Path body = outline("M14 128 L326 128 L336 268 L4 268 Z");
    glow(canvas, moved(body, 0, 5), 7, black.fade(0.8));
    Canvas wall = canvas.blank();
    bricks(wall, {0, int(top), canvas.width(), int(foot)}, clay.mix(ember, 0.2), 611);
    Canvas inside = canvas.blank();
    inside.fill(body, white);
    wall.keepInside(inside);
    emboss(wall, 5, 0.6);
    canvas.draw(wall);
    // Both mouths
    for (const double x : {104.0, 246.0}) {
        const Path mouth = [=](cairo_t* pen) {
            cairo_move_to(pen, x - 42, foot - 6);
            cairo_line_to(pen, x - 42, foot - 48);
            cairo_curve_to(pen, x - 40, foot - 92, x + 40, foot - 92, x + 42, foot - 48);
            cairo_line_to(pen, x + 42, foot - 6);
            cairo_close_path(pen);
        };
        canvas.stroke(mouth, 9, Paint::down(foot - 90, foot, {agedPaper.mix(clay, 0.5), clay}));
        Canvas fire = canvas.blank();
        fire.fill(mouth, Paint::down(foot - 80, foot, {night, lacquer, vermilion}));
        flames(fire, x, foot - 8, 72, 58, ember, paleGold, uint32_t(612 + x));
        Canvas hole = canvas.blank();
        hole.fill(mouth, white);
        fire.keepInside(hole);
        canvas.draw(fire);
    }
    solid(canvas, box(2, top - 10, width - 4, 20, 6),
          Paint::down(top - 10, top + 10, {agedPaper.mix(clay, 0.35), clay, clay.mix(night, 0.5)}),
          4);
    wok(canvas, 104, top - 8);
    steamers(canvas, 246, top - 8);
}

void page(Canvas& canvas, const Colour& light, const Colour& dark) {
    const double width = canvas.width(), height = canvas.height();
    const Path sheet = box(6, 5, width - 12, height - 13, 6);
    glow(canvas, moved(sheet, 1, 4), 4, black.fade(0.75));
    Canvas fibres = canvas.blank();
    fibres.fill(sheet, Paint::down(5, height - 8, {light, light, dark}));
    grain(fibres, 0.05, 621);
    canvas.draw(fibres);
    canvas.stroke(box(13, 12, width - 26, height - 27, 3), 1.4, vermilion.mix(dark, 0.45));
}

void recipe(Canvas& canvas) {
    page(canvas, paper, agedPaper);
    // Grease stains
    constexpr double kStains[][3] = {{224, 40, 26}, {238, 66, 12}, {44, 196, 20}};
    for (const auto& [x, y, size] : kStains)
        canvas.fill(disc(x, y, size), Paint::around(x, y, size,
                                                    {gold.fade(0.1), gold.fade(0.2),
                                                     bronze.fade(0.18), bronze.fade(0)}));
}

/** A vessel of a recipe that the player does not know yet. */
struct Vessel {
    const char *body, *lid;
    Colour glaze;
};

constexpr Vessel kVessels[] = {
    {"M-62 -6 C-56 48 -32 60 -28 60 L-28 68 L28 68 L28 60 C32 60 56 48 62 -6 Z",
     "M-56 -12 C-48 -46 -24 -56 -8 -57 C-12 -74 12 -74 8 -57 C24 -56 48 -46 56 -12 Z",
     jade.mix(slate, 0.35)},
    {"M-26 -40 C-78 -20 -62 44 -32 68 L32 68 C62 44 78 -20 26 -40 Z",
     "M-30 -46 L-22 -54 L-38 -70 L38 -70 L22 -54 L30 -46 Z", vermilion.mix(timber, 0.5)},
    {"M-68 -22 L68 -22 L68 62 L62 68 L-62 68 L-68 62 Z",
     "M-72 -28 C-60 -52 -30 -56 -12 -57 L-12 -68 L12 -68 L12 -57 C30 -56 60 -52 72 -28 Z",
     ash.mix(slate, 0.4)},
    {"M-38 -28 C-50 -18 -56 -6 -57 6 L-72 -24 L-90 -24 L-56 42 C-50 56 -42 64 -32 68 L32 68 "
     "C66 50 68 -4 38 -28 Z",
     "M-42 -24 C-46 -84 46 -84 42 -24 L35 -30 C36 -72 -36 -72 -35 -30 Z", dusk},
    {"M-16 -48 C-44 -42 -42 -12 -22 -2 C-70 12 -66 68 -24 68 L24 68 C66 68 70 12 22 -2 "
     "C42 -12 44 -42 16 -48 Z",
     "M-13 -52 L-9 -72 L9 -72 L13 -52 Z", gold.mix(bronze, 0.55)},
    {"M-78 40 L78 40 C66 60 40 68 0 68 C-40 68 -66 60 -78 40 Z",
     "M-66 36 C-70 0 -40 -14 -32 -12 C-34 -56 34 -56 32 -12 C40 -14 70 0 66 36 Z",
     violet.mix(slate, 0.45)},
};

void unknownRecipe(Canvas& canvas, const Vessel& vessel) {
    page(canvas, paper.mix(agedPaper, 0.6), agedPaper.mix(timber, 0.15));
    const double x = canvas.width() / 2.0, y = 119, size = 0.84;
    const Colour glazed = vessel.glaze.mix(ash, 0.45);
    canvas.fill(oval(x, y + 68 * size, 74, 8), timber.fade(0.3));
    const Paint glaze = Paint::across(
        x - 76, x + 76,
        {glazed.mix(white, 0.1), glazed.mix(white, 0.35), glazed, glazed.mix(night, 0.5)});
    for (const char* part : {vessel.body, vessel.lid})
        solid(canvas, moved(outline(part), x, y, size), glaze, 7);
    canvas.fill(lettering("?", x + 1, y + 22, 50), night.fade(0.6));
    canvas.fill(lettering("?", x, y + 20, 50), paleGold);
}

/** A paper label. It is light, because a full store is counted in pure red. */
void label(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path sheet = plaque(2, 2, width - 4, height - 4, 6);
    canvas.fill(sheet, Paint::down(0, height, {paper.mix(white, 0.4), paper}));
    canvas.stroke(sheet, 2, bronze);
}

} // namespace

static const Room kitchen([]() -> Pictures {
    Pictures pictures = {
        {"home/stove", 340, 280, "stove of the kitchen", stove},
        {"home/label", 64, 38, "ground of an amount of food", label, {16, 12, 32, 14}},
        {"home/recipe", 266, 232, "page of a recipe", recipe},
    };
    for (int number = 0; const Vessel& vessel : kVessels)
        pictures.push_back({"home/recipe_unknown" + std::to_string(++number), 266, 232,
                            "page of an unknown recipe",
                            [&vessel](Canvas& canvas) { unknownRecipe(canvas, vessel); }});
    return pictures;
});
