#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

#include <algorithm>
#include <cmath>
#include <tuple>

using namespace palette;
using namespace interiors;

// The stove of the kitchen, the pages of its cookery book, and the neighbours' street.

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

/** The dishes of the recipes, in the order of their numbers. */
constexpr const char* kDishes[] = {"dumplings", "soup", "rice", "cake", "soup", "pot"};

/** A recipe that the player does not know yet: somebody has drawn its dish in ink, with a little
 *  colour, and knows no more. */
void unknownRecipe(Canvas& canvas, const char* name) {
    constexpr int kSize = 164;
    constexpr double kInner = 0.88; // some shapes and their shadows reach beyond their field
    page(canvas, paper.mix(agedPaper, 0.6), agedPaper.mix(timber, 0.15));
    const double x = canvas.width() / 2.0, y = 113;
    pool(canvas, x, y, 100, paleGold, 0.6);
    const auto& things = thingSymbols();
    const bool isThing =
        std::ranges::any_of(things, [&](const Symbol& symbol) { return symbol.name == name; });
    Canvas dish(kSize, kSize);
    cairo_translate(dish.pen(), kSize * (1 - kInner) / 2, kSize * (1 - kInner) / 2);
    cairo_scale(dish.pen(), kInner, kInner);
    paintSymbol(dish, symbolNamed(isThing ? things : valueSymbols(), name), clay);
    const double left = x - kSize / 2.0, top = y - kSize / 2.0;
    canvas.draw(dish, 0.34, left, top);
    for (const double side : {-1.0, 1.0}) {
        Canvas line(kSize, kSize);
        line.cover(timber.mix(night, 0.5));
        line.keepInside(dish);
        line.keepOutside(dish, side * 2.2, side * 1.6);
        fray(line, 1.2, 9, 622);
        canvas.draw(line, 0.85, left, top);
    }
    canvas.fill(lettering("?", x + 88, y + 72, 48), vermilion.mix(lacquer, 0.2));
}

/** Slabs of stone from `top` to `bottom`, which grow towards the viewer. */
void paving(Canvas& canvas, int top, int bottom, const Colour& stone, uint32_t seed) {
    const double middle = canvas.width() / 2.0;
    canvas.eachPixel({0, top, canvas.width(), bottom}, [&](int x, int y, uint32_t& pixel) {
        const double near = 1 + (y - top) / 130.0;
        const double row = 7 * std::log(near) + 0.1, number = std::floor(row);
        const double column = (x - middle) / near / 84 + (int(number) % 2 ? 0.5 : 0) + 40;
        const double across = column - std::floor(column), along = row - number;
        const double seam = std::min({across * 84 * near, (1 - across) * 84 * near,
                                      along * 18 * near, (1 - along) * 18 * near});
        const double tone = speckle(int(column), int(number), seed) - 0.5;
        const double wear = cloudNoise(float(x) * 0.03f, float(y) * 0.07f, seed, 4) - 0.5;
        Colour colour = stone.mix(tone > 0 ? agedPaper : night, std::abs(tone) * 0.3)
                            .mix(night, std::clamp(0.25 - wear, 0.0, 0.6));
        if (seam < 3) colour = colour.mix(night, 0.7 * (1 - seam / 3));
        pixel = toPixel(colour);
    });
}

/** The street of the neighbours' kitchens. Three of them stand on a terrace at y = 494, and three
 *  below it at y = 712. */
void foodStreet(Canvas& canvas) {
    constexpr int kTerrace = 462, kWall = 516, kStreet = 676;
    constexpr double kStalls[] = {kAside + 276, kAside + 640, kAside + 1004};
    const double width = canvas.width(), height = canvas.height();
    const Colour stone = slate.mix(ash, 0.35);
    // Lanterns on a rope across the street
    const auto rope = [&](double high, std::initializer_list<double> lanterns) {
        canvas.stroke(stretched(outline("M0 0 Q0.5 2 1 0"), 0, high, width, 26), 2,
                      bronze.mix(night, 0.3));
        for (const double place : lanterns) {
            const double x = kAside + place, share = x / width;
            landscape::lantern(canvas, x, high + 4 * share * (1 - share) * 26 + 26, 36, 0.9);
        }
    };
    landscape::sky(canvas, night, slate.mix(violet, 0.25), kTerrace, 641);
    rope(150, {-170, -100, 34, 94, 458, 822}); // the corner behind the buttons stays free
    landscape::moon(canvas, kAside + 1070, 190, 46);
    landscape::mountains(
        canvas, {kTerrace, 220, 210, ink, slate.mix(violet, 0.25), kAside + 1070, 642, 0.5});
    landscape::mist(canvas, 400, 70, dusk.mix(violet, 0.2).fade(0.6), 643);
    for (const auto& [x, tall, storeys] :
         {std::tuple{60.0, 210.0, 4}, {460.0, 150.0, 3}, {812.0, 170.0, 3}, {1226.0, 190.0, 4}})
        landscape::pagoda(canvas, kAside + x, kTerrace + 4, tall, storeys, ink.mix(slate, 0.4),
                          0.9);
    paving(canvas, kTerrace, kWall, stone, 644);
    bricks(canvas, {0, kWall, canvas.width(), kStreet}, stone.mix(timber, 0.3), 645);
    canvas.fill(box(0, kWall - 4, width, 12),
                Paint::down(kWall - 4, kWall + 8, {stone.mix(agedPaper, 0.4), stone, night}));
    paving(canvas, kStreet, int(height), stone.mix(timber, 0.15), 646);
    canvas.fill(
        box(0, kStreet - 20, width, 60),
        Paint::down(kStreet - 20, kStreet + 40, {black.fade(0), black.fade(0.5), black.fade(0)}));
    for (const double x : kStalls) {
        pool(canvas, x + 30, 500, 230, ember, 0.4);
        pool(canvas, x + 30, 730, 280, ember, 0.5);
        for (const double foot : {496.0, 716.0})
            glow(canvas, oval(x, foot, 170, 7), 7, black.fade(0.7));
    }
    rope(540, {-170, -100, 34, 94, 458, 822, 1186, 1246, 1380, 1450});
    landscape::fireflies(canvas, 18, 700, 900, 647);
    landscape::vignette(canvas, 0.7);
    grain(canvas, 0.02);
}

/** A paper label. It is light, because a full store is counted in pure red. */
void label(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path sheet = plaque(2, 2, width - 4, height - 4, 6);
    canvas.fill(sheet, Paint::down(0, height, {agedPaper, agedPaper.mix(bronze, 0.2)}));
    canvas.stroke(sheet, 2, bronze);
}

} // namespace

static const Room kitchen([]() -> Pictures {
    Pictures pictures = {
        {"home/stove", 340, 280, "stove of the kitchen", shining(stove)},
        {"home/food_street", kWidest, 960, "background of the raids", foodStreet},
        {"home/label", 64, 38, "ground of an amount of food", label, {16, 12, 32, 14}},
        {"home/recipe", 266, 232, "page of a recipe", recipe},
    };
    for (int number = 0; const char* dish : kDishes)
        pictures.push_back({"home/recipe_unknown" + std::to_string(++number), 266, 232,
                            "page of an unknown recipe",
                            [dish](Canvas& canvas) { unknownRecipe(canvas, dish); }});
    return pictures;
});
