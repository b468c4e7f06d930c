/*
 * Paints the stove, the pages of the cookery book and the street of the raids, and hands them to
 * one Room. Larger objects are built in layers: a part goes onto a blank canvas, gets its texture,
 * is cut to a mask with keepInside or given relief with emboss, and is then drawn, so that these
 * effects leave the picture below alone. Coordinates are fixed pixels that fit the sizes in the
 * list at the end. The closed books come from one table, whose order also gives their numbers.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/roofs.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/dishes.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <tuple>

using namespace palette;
using namespace interiors;

// The stove of the kitchen, the pages of its cookery book, and the neighbours' street.

namespace {

/** Three bamboo baskets with steamed food. */
void steamers(Canvas& canvas, double x, double y) {
    // The baskets are 25 high and stand 26 apart, which leaves a thin gap between them. For y =
    // 126 their upper edges lie at 100, 74 and 48.
    for (int storey = 0; storey < 3; ++storey) {
        const double top = y - 26 * (storey + 1);
        solid(canvas, box(x - 46, top, 92, 25, 6),
              Paint::across(x - 46, x + 46,
                            {bronze, agedPaper.mix(gold, 0.35), paper, gold.mix(bronze, 0.4)}),
              4);
        for (const double line : {top + 6, top + 18})
            canvas.fill(box(x - 45, line, 90, 1.8), bronze.fade(0.7));
    }
    // The upper edge of the third basket, 3 times 26 above y; it has to change with the number of
    // baskets.
    const double top = y - 78;
    solid(
        canvas,
        [=](cairo_t* pen) {
            cairo_move_to(pen, x - 48, top);
            // A curve with both control points 26 above its ends rises by three quarters of that,
            // 19.5 pixels. This is why the knob sits at 20.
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
            // The control points lie 44 below the rim, so the bowl is 33 deep and its bottom
            // reaches y + 13.
            cairo_curve_to(pen, x - 56, y + 24, x + 56, y + 24, x + 72, y - 20);
            cairo_close_path(pen);
        },
        Paint::across(x - 72, x + 72, {night, slate, ash, slate, night}), 5);
    canvas.fill(oval(x, y - 20, 72, 15), Paint::down(y - 35, y - 5, {night, ink}));
    // Ten pixels narrower on each side than the opening, so that a dark rim of the pan stays
    // visible around the food.
    canvas.fill(oval(x, y - 18, 62, 11),
                Paint::around(x - 8, y - 20, 64, {paleGold, ember, vermilion.mix(bronze, 0.4)}));
    const Colour food[] = {paleJade, paper, jade, agedPaper, paleJade, vermilion.mix(paper, 0.3)};
    for (size_t i = 0; i < std::size(food); ++i) {
        // Six pieces, 18 apart and 18 wide, run from x - 46 to x + 44 and just touch. Odd ones lie
        // 5 pixels lower, which breaks up the row.
        const double at = x - 46 + 18.0 * double(i);
        canvas.fill(oval(at, y - 20 + (i % 2 ? 3 : -2), 9, 5),
                    Paint::down(y - 26, y - 14, {food[i].mix(white, 0.3), food[i]}));
    }
    for (const double side : {-1.0, 1.0})
        canvas.stroke(oval(x + side * 76, y - 22, 9, 7), 4, slate.mix(ash, 0.5));
}

/** The kitchen god looks on from his sheet of paper, under a small roof of his own. */
void kitchenGod(Canvas& canvas, double x, double foot, const Colour& wall) {
    // The sizes below hang from this line. The niche is 100 high, so it ends 4 pixels below
    // `foot`, where the stove's top plate covers its edge.
    const double top = foot - 96;
    solid(canvas, box(x - 42, top, 84, 100),
          Paint::across(x - 42, x + 42, {wall.mix(white, 0.2), wall, wall.mix(slate, 0.35)}), 4);
    const architecture::Style style = {slate.mix(dusk, 0.6), dusk, Lattice::coins, false, false};
    // The roof takes no x, so the pen is moved sideways alone, and the height stays that of the
    // canvas. Without the restore everything after it would be shifted too.
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, 0);
    architecture::roof(canvas, top + 4, 44, 18, style);
    cairo_restore(canvas.pen());
    const Path sheet = box(x - 27, top + 13, 54, 72, 2);
    canvas.fill(sheet, Paint::down(top + 13, top + 85, {vermilion, vermilion.mix(lacquer, 0.4)}));
    canvas.stroke(box(x - 24, top + 16, 48, 66, 1), 1.6, gold);
    canvas.fill(lettering("灶君", x, top + 26, 14), paleGold);
    // The parts of the figure are drawn around a point between head and robe and moved into place
    // together.
    const auto at = [&](const Path& part) { return moved(part, x, top + 58); };
    // The order matters from here on: the hat covers the top of the face, and the beard covers the
    // chin and the pale stripe of the robe.
    canvas.fill(at(outline("M-19 23 C-19 4 -10 1 0 1 C10 1 19 4 19 23 Z")),
                Paint::down(top + 58, top + 82, {gold, bronze}));
    canvas.fill(at(outline("M-6 2 L6 2 L3 22 L-3 22 Z")), paper);
    canvas.fill(at(disc(0, -6, 9)), paper.mix(ember, 0.35));
    canvas.fill(at(outline("M-20 -11 L20 -11 L20 -8 L-20 -8 Z M-9 -8 C-9 -20 9 -20 9 -8 Z")),
                night);
    canvas.fill(at(outline("M-5 0 C-7 8 -2 14 0 17 C2 14 7 8 5 0 C2 2 -2 2 -5 0 Z")), night);
    for (const double eye : {-3.5, 3.5}) canvas.fill(at(disc(eye, -5, 1.3)), night);
}

/** The whitewashed hearth of a village kitchen, with two fires. */
void stove(Canvas& canvas) {
    // The outline of the body below repeats these heights as plain numbers, 134 and 268. They
    // agree on a canvas 280 high; whoever changes its size has to change the outline too.
    const double width = canvas.width(), foot = canvas.height() - 12, top = 134;
    const Colour wall = paper.mix(slate, 0.18);
    pool(canvas, width / 2, foot - 60, 190, ember, 0.35);
    kitchenGod(canvas, width / 2, top - 6, wall);
    const Path body = outline("M14 134 L326 134 L332 268 L8 268 Z");
    glow(canvas, moved(body, 0, 5), 7, black.fade(0.8));
    // The wall is finished on its own layer: lime with grain, a row of bricks at the foot, then
    // the cut, then the relief.
    Canvas lime = canvas.blank(), stones = canvas.blank(), inside = canvas.blank();
    lime.fill(body, Paint::down(top, foot, {wall, wall, wall.mix(bronze, 0.25)}));
    grain(lime, 0.05, 611);
    bricks(stones, {0, int(foot) - 22, canvas.width(), int(foot)}, slate.mix(ash, 0.5), 611);
    lime.draw(stones);
    // A mask: what counts is where it is painted, not its colour.
    inside.fill(body, white);
    // The bricks run across the whole width, while the hearth has slanting sides. This cuts off
    // what sticks out, and it must come before emboss so that the relief follows the real outline.
    lime.keepInside(inside);
    emboss(lime, 5, 0.6);
    canvas.draw(lime);
    // Lines of blue paint along the edges
    const Colour blue = azure.mix(ink, 0.55);
    canvas.stroke(outline("M24 154 L316 154 M24 160 L316 160"), 1.8, blue.fade(0.8));
    for (const double x : {80.0, 260.0}) {
        const Path mouth = box(x - 36, foot - 80, 72, 58, 4);
        // The soot rises from the top of the mouth; the frame, drawn next, hides its lower edge.
        canvas.fill(
            moved(outline("M-36 0 C-40 -24 -16 -34 0 -44 C16 -34 40 -24 36 0 Z"), x, foot - 76),
            Paint::down(foot - 116, foot - 76, {night.fade(0), night.fade(0.5)})); // soot
        // A stroke lies half inside its outline. The fire later covers the inner half, so 4.5 of
        // the 9 pixels remain as a frame.
        canvas.stroke(mouth, 9,
                      Paint::down(foot - 84, foot - 20, {ash, slate.mix(ash, 0.5), slate}));
        Canvas fire = canvas.blank(), hole = canvas.blank();
        fire.fill(mouth, Paint::down(foot - 80, foot - 22, {night, lacquer, vermilion}));
        // The place is part of the seed, 692 for the left fire and 872 for the right one, so the
        // two don't burn alike.
        flames(fire, x, foot - 24, 66, 50, ember, paleGold, uint32_t(612 + x));
        hole.fill(mouth, white);
        // Keeps the flames within the mouth. The logs follow on the main canvas and aren't cut, so
        // their ends may reach over the frame.
        fire.keepInside(hole);
        canvas.draw(fire);
        for (const auto& [left, high, tilt] :
             {std::tuple{-12.0, 30.0, -8.0}, {14.0, 29.0, 10.0}, {2.0, 38.0, -3.0}}) { // firewood
            solid(canvas, moved(box(-26, -5, 52, 10, 4), x + left, foot - high, 1, tilt),
                  Paint::down(foot - high - 5, foot - high + 5,
                              {bronze.mix(ember, 0.5), bronze, lacquer}),
                  3);
        }
    }
    // A square of 50 turned by 45 degrees reaches about 35 pixels from its centre in each
    // direction, which the gradient from foot - 88 to foot - 20 nearly spans.
    const Path blessing = moved(box(-25, -25, 50, 50, 2), width / 2, foot - 54, 1, 45);
    canvas.fill(blessing,
                Paint::down(foot - 88, foot - 20, {vermilion, vermilion.mix(lacquer, 0.3)}));
    canvas.stroke(blessing, 2, gold);
    canvas.fill(lettering("福", width / 2, foot - 54, 36), night.mix(lacquer, 0.4));
    // The plate hides the upper edge of the wall and the lower end of the god's niche. The wok and
    // the baskets stand on it, so they come later.
    solid(canvas, box(2, top - 10, width - 4, 20, 6),
          Paint::down(top - 10, top + 10, {ash.mix(paper, 0.4), slate.mix(ash, 0.6), slate}), 4);
    wok(canvas, 86, top - 8);
    steamers(canvas, 264, top - 8);
    brushwork(canvas, 0.5);
}

// The sheet shared by recipe pages: a shadow, paper with grain, and a red border. It leaves a few
// pixels free around it, most of them below, where the shadow falls.
void page(Canvas& canvas, const Colour& light, const Colour& dark) {
    const double width = canvas.width(), height = canvas.height();
    const Path sheet = box(6, 5, width - 12, height - 13, 6);
    glow(canvas, moved(sheet, 1, 4), 4, black.fade(0.75));
    Canvas fibres = canvas.blank();
    // The light colour is given twice, so that the paper darkens towards its lower end rather than
    // all the way down.
    fibres.fill(sheet, Paint::down(5, height - 8, {light, light, dark}));
    grain(fibres, 0.05, 621);
    canvas.draw(fibres);
    canvas.stroke(box(13, 12, width - 26, height - 27, 3), 1.4, vermilion.mix(dark, 0.45));
}

void recipe(Canvas& canvas) {
    page(canvas, paper, agedPaper);
    // Grease stains
    constexpr double kStains[][3] = {{224, 40, 26}, {238, 66, 12}, {44, 196, 20}};
    // The stain is faint in the middle, stronger further out and clear at its edge, as grease
    // dries on paper.
    for (const auto& [x, y, size] : kStains)
        canvas.fill(disc(x, y, size), Paint::around(x, y, size,
                                                    {gold.fade(0.1), gold.fade(0.2),
                                                     bronze.fade(0.18), bronze.fade(0)}));
}

/** The dishes of the recipes, in the order of their numbers, and the silk of their books. */
struct Dish {
    // Paints the dish around the origin of the brush, which unknownRecipe sets to the middle of
    // the medallion.
    void (*paint)(InkedBrush&);
    Colour silk;
};
// The position in this table becomes the number in the picture's name: the first dish is
// recipe_unknown1. New dishes belong at the end, or the later ones change their numbers.
constexpr Dish kDishes[] = {
    {dishes::dumplings, 0x2c6a58},      {dishes::lanternFishSoup, 0x2f5680},
    {dishes::nightRice, 0x584482},      {dishes::weddingCakes, 0x8a3430},
    {dishes::soupOfOblivion, 0x34506a}, {dishes::ghostPot, 0x80561f},
};

/** A recipe that the player does not know yet: a closed book with its name on a slip of paper, and
 *  its dish on the silk. */
void unknownRecipe(Canvas& canvas, const Dish& dish) {
    // At a width of 266, x is 121, about the middle of the cloth between its left edge at 6 and
    // the seam at 238.
    const double width = canvas.width(), height = canvas.height(), x = width / 2 - 12, y = 136;
    const Path cover = box(6, 5, width - 12, height - 13, 5);
    glow(canvas, moved(cover, 1, 4), 4, black.fade(0.75));
    // The lower edge comes first and is darker, 0.42 night against 0.26, so that the second one
    // covers most of it and two thin steps remain below the cover.
    for (const double page : {4.0, 2.0}) // the edges of its pages
        canvas.fill(moved(cover, -page * 0.4, page), agedPaper.mix(night, 0.1 + page * 0.08));
    Canvas cloth = canvas.blank();
    cloth.fill(cover, Paint::around(x, y, 200,
                                    {dish.silk.mix(white, 0.1), dish.silk.mix(night, 0.18),
                                     dish.silk.mix(night, 0.55)}));
    // The rows are staggered: row 20 begins at column 20, row 54 at column 44, half a step of 48
    // further on.
    for (double row = 20; row < height; row += 34) // a pattern of small clouds in the weave
        for (double column = 20 + (int(row / 34) % 2) * 24; column < width; column += 48)
            cloth.stroke(
                moved(outline("M-9 3 C-9 -4 -2 -4 -2 1 C-1 -7 9 -6 7 2 C12 3 10 7 6 6 L-7 6"),
                      column, row),
                1.1, white.fade(0.07));
    grain(cloth, 0.07, 621);
    emboss(cloth, 3, 0.5);
    canvas.draw(cloth);
    // The binding: a line down the cover, and threads from it to the right edge. A height of 232
    // gives five of them, at 26, 70, 114, 158 and 202.
    const double seam = width - 28;
    canvas.stroke(line(seam, 6, seam, height - 9), 2.2, paper.mix(dish.silk, 0.25));
    for (double stitch = 26; stitch < height - 12; stitch += 44)
        canvas.stroke(line(seam, stitch, width - 7, stitch), 2.2, paper.mix(dish.silk, 0.25));
    const Path medallion = disc(x, y, 72);
    canvas.fill(medallion, Paint::around(x, y - 10, 84,
                                         {gold.mix(bronze, 0.45), bronze.mix(night, 0.4), night}));
    canvas.stroke(medallion, 2.4, ornaments::gilding(y - 72, y + 72));
    canvas.stroke(disc(x, y, 66), 1, gold.fade(0.4));
    // The light lies on the medallion before the dish is drawn, so it shines from behind the food.
    pool(canvas, x, y + 14, 62, ember, 0.45);
    // The dish has its own layer, because relief, light and brushwork are meant for it and not for
    // the silk.
    Canvas food = canvas.blank();
    InkedBrush brush(food, x, y, 1.2, 1.2);
    dish.paint(brush);
    emboss(food, 7, 0.7);
    Canvas light = canvas.blank(), shape = canvas.blank(); // as warm as that of the stove
    // Warm at the upper left and dark towards the lower right. It fills the whole medallion at
    // first and is then cut to the shape of the dish.
    light.fill(medallion, Paint::around(x - 26, y - 34, 120,
                                        {paleGold.fade(0.4), ember.fade(0.06), night.fade(0.55)}));
    shape.draw(food);
    light.keepInside(shape);
    food.draw(light);
    brushwork(food, 0.5);
    // The shadow goes onto the book just before the dish, which then stands on it.
    canvas.fill(oval(x, y + 46, 54, 12),
                Paint::around(x, y + 46, 54, {black.fade(0.7), black.fade(0)}));
    canvas.draw(food);
    // Covers rows 13 to 49, while the medallion begins at 136 - 72 = 64, so the name never touches
    // the dish.
    const Path slip = box(13, 13, seam - 21, 36, 2); // behind the name that the dialog writes
    glow(canvas, moved(slip, 1, 2), 2, black.fade(0.6));
    canvas.fill(slip, Paint::down(13, 49, {paper, agedPaper}));
    canvas.stroke(box(16, 16, seam - 27, 30, 1), 1.2, vermilion.mix(agedPaper, 0.3));
}

/** The street of the neighbours' kitchens. Three of them stand on a terrace at y = 494, and three
 *  below it at y = 712. */
void foodStreet(Canvas& canvas) {
    // The rows at which the ground changes: sky above 462, terrace down to 516, brick wall down to
    // 676, street below. The kitchens' feet at 494 and 712 must stay on the two paved strips.
    constexpr int kTerrace = 462, kWall = 516, kStreet = 676;
    constexpr double kStalls[] = {kAside + 276, kAside + 640, kAside + 1004};
    const double width = canvas.width(), height = canvas.height();
    const Colour stone = slate.mix(ash, 0.35);
    // Lanterns on a rope across the street
    const auto rope = [&](double high, std::initializer_list<double> lanterns) {
        // The control point at 2 pulls the middle of the curve down by 1, which is 26 pixels after
        // stretching.
        canvas.stroke(stretched(outline("M0 0 Q0.5 2 1 0"), 0, high, width, 26), 2,
                      bronze.mix(night, 0.3));
        for (const double place : lanterns) {
            // Places count from kAside, so negative ones hang in the margin that wide screens
            // show.
            const double x = kAside + place, share = x / width;
            // 4 * share * (1 - share) is the same curve as that of the rope, so a lantern follows
            // the sag: 26 pixels in the middle, none at the ends. The other 26 let it hang below;
            // its thread is about 31 long and crosses the rope.
            landscape::lantern(canvas, x, high + 4 * share * (1 - share) * 26 + 26, 36, 0.9);
        }
    };
    landscape::sky(canvas, night, slate.mix(violet, 0.25), kTerrace, 641);
    rope(150, {-170, -100, 34, 94, 458, 822}); // the corner behind the buttons stays free
    landscape::moon(canvas, kAside + 1070, 190, 46);
    // Takes the same x as the moon above, so that the gap in the ridge and the lit slopes fit it.
    landscape::mountains(
        canvas, {kTerrace, 220, 210, ink, slate.mix(violet, 0.25), kAside + 1070, 642, 0.5});
    landscape::mist(canvas, 400, 70, dusk.mix(violet, 0.2).fade(0.6), 643);
    // The towers stand 4 pixels below the edge of the terrace. The paving is painted after them
    // and covers their feet.
    for (const auto& [x, tall, storeys] :
         {std::tuple{60.0, 210.0, 4}, {460.0, 150.0, 3}, {812.0, 170.0, 3}, {1226.0, 190.0, 4}})
        landscape::pagoda(canvas, kAside + x, kTerrace + 4, tall, storeys, ink.mix(slate, 0.4),
                          0.9);
    paving(canvas, kTerrace, kWall, stone, 644);
    bricks(canvas, {0, kWall, canvas.width(), kStreet}, stone.mix(timber, 0.3), 645);
    // The kerb lies over the seam between paving and bricks, so it has to follow both.
    canvas.fill(box(0, kWall - 4, width, 12),
                Paint::down(kWall - 4, kWall + 8, {stone.mix(agedPaper, 0.4), stone, night}));
    paving(canvas, kStreet, int(height), stone.mix(timber, 0.15), 646);
    // A shadow that fades to both sides hides the hard line where the wall meets the street.
    canvas.fill(
        box(0, kStreet - 20, width, 60),
        Paint::down(kStreet - 20, kStreet + 40, {black.fade(0), black.fade(0.5), black.fade(0)}));
    // Both rows of kitchens share these three columns. Light comes first and the flat shadows
    // after it, so that the ground is still dark right under a kitchen.
    for (const double x : kStalls) {
        pool(canvas, x + 30, 500, 230, ember, 0.4);
        pool(canvas, x + 30, 730, 280, ember, 0.5);
        for (const double foot : {496.0, 716.0})
            glow(canvas, oval(x, foot, 170, 7), 7, black.fade(0.7));
    }
    // A second rope, nearer to the viewer, is painted after the ground and its light and hangs in
    // front of the wall.
    rope(540, {-170, -100, 34, 94, 458, 822, 1186, 1246, 1380, 1450});
    landscape::fireflies(canvas, 18, 700, 900, 647);
    landscape::vignette(canvas, 0.7);
    grain(canvas, 0.02);
}

} // namespace

static const Room kitchen([]() -> Pictures {
    Pictures pictures = {
        {"home/stove", 340, 280, "stove of the kitchen", shining(stove)},
        {"home/food_street", kWidest, 960, "background of the raids", foodStreet},
        {"home/recipe", 266, 232, "page of a recipe", recipe},
    };
    // The number is raised before use, so it starts at 1. The painter keeps a reference to its
    // dish, which stays valid because the table lives as long as the program.
    for (int number = 0; const Dish& dish : kDishes)
        pictures.push_back({"home/recipe_unknown" + std::to_string(++number), 266, 232,
                            "page of an unknown recipe",
                            [&dish](Canvas& canvas) { unknownRecipe(canvas, dish); }});
    return pictures;
});
