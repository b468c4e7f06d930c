/*
 * Paints the pictures of a market and its shops, from stalls and a cupboard to the backpack, and
 * lists them for the gallery in a Room. A painter works from the back of its scene to the front,
 * so the order of its calls decides what hides what. Most solid pieces are built on a blank layer,
 * cut or embossed there, and then drawn over a shadow that is already on the canvas. Widths follow
 * the canvas, but many heights are fixed numbers that fit the sizes in the list at the end.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

using namespace palette;
using namespace interiors;

// The cells of the store, which are market stalls; the shelves of the shops, and the backpack.

namespace {

// The scallops of awning start at kRoof - 10 and bend towards kRoof + 4, which lets the cloth hang
// to 46.5, just past kRoof. The entry of store/stall in the list names 168 as the foot of the
// goods, so a new kCounter needs a new text there.
constexpr double kRoof = 46, kCounter = 168; // lower edge of the roof, upper edge of the counter

/** Cloth with a scalloped edge. */
Path awning(double width) {
    return [width](cairo_t* pen) {
        constexpr int kScallops = 10;
        // At a width of 300 a scallop is 29.2 wide. The roof divides by the same 10 to lay its
        // stripes on the scallops, so both numbers must change together.
        const double step = (width - 8) / kScallops;
        cairo_move_to(pen, 14, 4);
        cairo_line_to(pen, width - 14, 4);
        cairo_line_to(pen, width - 4, kRoof - 10);
        // Runs from right to left, because the pen stands at the right after the slanted edge. At
        // a width of 300 the first scallop goes from 296 to 266.8 and the last ends at 4, from
        // where closing the path leads back to the top left.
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
    // The boards fill a whole layer, and the body on a second layer serves as their stencil, so
    // its white is never seen. The relief comes after the cut, to follow the rounded outline.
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
        // Reaches down to 52, below the lowest point of the cloth. Cutting it with the folds makes
        // the stripe end in the curve of its scallop.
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
    // Starts at 30, above the edge of the roof, so that no gap shows between them, and ends
    // exactly at the counter.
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
    // Low enough for the marks of the goods, which hang on its cord; at the right are other words.
    canvas.stroke(line(38, kRoof - 8, 38, 118), 1.6, bronze);
    landscape::lantern(canvas, 38, 132, 26, 0.9);
    // Comes last, since the cloth must hide the top of the niche and the upper end of the lamp's
    // cord at kRoof - 8.
    roof(canvas, vermilion.mix(lacquer, 0.35));
}

/** A cat that sleeps on the line y, with its head at the left. */
void sleepingCat(Canvas& canvas, double x, double y) {
    const Colour fur = 0x39343f;
    // The origin of these outlines is on the line where the cat lies, and heights above it are
    // negative. The ears reach 46 up, within the gradient from y - 48 to y.
    const Path body = outline("M-46 0 C-60 -8 -60 -30 -45 -34 L-47 -46 L-36 -39 L-27 -38 L-17 -45 "
                              "L-17 -32 C6 -52 52 -42 53 -10 C54 -4 52 0 48 0 Z");
    const Path tail = outline("M50 -7 C42 5 8 4 -6 -3");
    Canvas cat = canvas.blank();
    cat.fill(moved(body, x, y), Paint::down(y - 48, y, {fur.mix(mist, 0.35), fur, night}));
    cat.stroke(moved(tail, x, y), 8, fur.mix(mist, 0.2));
    emboss(cat, 4, 0.9);
    glow(canvas, moved(body, x, y + 2), 4, black.fade(0.7));
    canvas.draw(cat);
    canvas.stroke(
        moved(outline("M-46 -22 C-43 -18 -39 -18 -37 -22 M-29 -22 C-27 -18 -23 -18 -20 -22"), x, y),
        2, paleGold);
    // The letters rise to the right, larger and paler each time: sizes 13, 17 and 21 at strengths
    // of 0.75, 0.6 and 0.45.
    for (int breath = 0; breath < 3; ++breath)
        canvas.fill(lettering("z", x - 26 + breath * 11, y - 54 - breath * 9, 13 + breath * 4),
                    paleGold.fade(0.75 - breath * 0.15));
}

/** A stall without goods, with closed shutters. */
void closedStall(Canvas& canvas, const char* words, bool guarded) {
    const double width = canvas.width(), height = canvas.height();
    frame(canvas, timber.mix(night, 0.55));
    Canvas shutters = canvas.blank();
    boards(shutters, {18, 34, canvas.width() - 18, canvas.height() - 18}, 33, true,
           slate.mix(timber, 0.4).mix(night, 0.5), 602);
    emboss(shutters, 3, 0.6);
    canvas.draw(shutters);
    // The cat of a guarded stall lies on the lower bar: its line is at 165, one below the bar's
    // top at 164. Move both together.
    for (const double y : {92.0, 164.0}) {
        Canvas bar = canvas.blank();
        bar.fill(box(12, y, width - 24, 13, 4),
                 Paint::down(y, y + 13, {timber.mix(ash, 0.25), timber.mix(night, 0.5)}));
        emboss(bar, 3, 0.8);
        canvas.draw(bar);
    }
    roof(canvas, lacquer.mix(slate, 0.45).mix(night, 0.35));
    // A veil of night over frame, shutters and roof. The sign, the cat, the broom and the lamp are
    // painted later and keep their full colours.
    canvas.fill(box(4, 2, width - 8, height - 8, 8), night.fade(0.28));
    const Path sign = plaque(44, 118, 76, 36, 6);
    canvas.stroke(both(line(58, 104, 58, 120), line(106, 104, 106, 120)), 2, bronze);
    solid(canvas, sign, Paint::down(118, 154, {timber.mix(gold, 0.3), timber, lacquer}), 3);
    canvas.fill(lettering(words, 82, 136, 22), paleGold.fade(0.9));
    if (guarded) return sleepingCat(canvas, width - 92, 165);
    // A broom, and the lamp that the shopkeeper left burning
    canvas.stroke(line(width - 42, 42, width - 54, 150), 5, bronze.mix(gold, 0.2));
    // Turned by 6 degrees to follow the handle, which moves 12 to the left on its way of 108 down.
    canvas.fill(moved(outline("M-7 0 L7 0 L20 44 L-20 44 Z"), width - 55, 148, 1, 6),
                Paint::down(148, 194, {agedPaper.mix(bronze, 0.3), bronze}));
    canvas.stroke(line(width - 108, 100, width - 108, 112), 2, bronze);
    pool(canvas, width - 108, 136, 56, ember, 0.5);
    landscape::lantern(canvas, width - 108, 134, 30, 0.9);
}

/** A piece of furniture made of boards, with rounded edges and a shadow. */
void woodwork(Canvas& canvas, const Path& shape, double board, bool upright, Colour colour,
              unsigned seed) {
    glow(canvas, moved(shape, 0, 3), 4, black.fade(0.8));
    Canvas wood = canvas.blank(), inside = canvas.blank();
    boards(wood, wood.whole(), board, upright, colour, seed);
    inside.fill(shape, white);
    wood.keepInside(inside);
    emboss(wood, 4, 0.8);
    canvas.draw(wood);
}

/** The boards of a cupboard, with what stays in a shop when its goods are sold. They lie where the
 *  rows of the goods end, which hide them. */
void emptyShelves(Canvas& canvas) {
    // Puts the boards at 111, 221, 331 and 441. This suits the height of 470 in the list, where
    // the niche ends at 450, behind the last board.
    constexpr double kFirst = 111, kStep = 110;
    const double width = canvas.width(), middle = width / 2;
    const auto board = [](int shelf) { return kFirst + shelf * kStep; };
    for (int shelf = 0; shelf < 4; ++shelf) {
        const double y = board(shelf);
        canvas.fill(box(24, y + 10, width - 48, 26),
                    Paint::down(y + 10, y + 36, {black.fade(0.5), black.fade(0)}));
        Canvas plank = canvas.blank();
        plank.fill(
            box(22, y, width - 44, 11, 3),
            Paint::down(y, y + 11, {bronze.mix(timber, 0.4), timber, timber.mix(night, 0.4)}));
        emboss(plank, 2, 0.8);
        canvas.draw(plank);
    }
    // Paints a symbol on a square canvas of its own, then sets it with its middle at x and the
    // foot of its field 5 below the top of the board. The pot, 70 wide at 92 on shelf 1, gets its
    // corner at 57 and 156. A name that thingSymbols() lacks makes symbolNamed throw.
    const auto stand = [&](std::string_view name, double x, int shelf, int size) {
        Canvas thing(size, size);
        paintSymbol(thing, symbolNamed(thingSymbols(), name), bronze);
        canvas.fill(oval(x, board(shelf), size * 0.42, 4), black.fade(0.5));
        canvas.draw(thing, 0.8, x - size / 2.0, board(shelf) - size + 5);
    };
    stand("pot", 92, 1, 70);
    stand("soup", width - 100, 1, 62);
    /** A cord on a nail in the back wall, low enough to be hidden by a row of goods. */
    const auto cord = [&](double x, int shelf, double foot) {
        const double nail = board(shelf) + 24;
        canvas.stroke(line(x, nail, x, foot), 2, bronze);
        canvas.fill(disc(x, nail, 3), gold);
    };
    // The first row of goods hides all of it.
    const double signTop = board(0) - 66;
    const Path sign = plaque(middle - 96, signTop, 192, 48, 7);
    // Shelf -1 counts as a board at 1, so the nails are at 25. The cords run 2 into the sign,
    // which is painted over their ends.
    for (const double x : {middle - 70, middle + 70}) cord(x, -1, signTop + 2);
    solid(canvas, sign,
          Paint::down(signTop, signTop + 48, {timber.mix(gold, 0.3), timber, lacquer}), 3);
    canvas.fill(lettering("后悔药缺货", middle, signTop + 24, 28), paleGold.fade(0.9));
    stand("book", 92, 2, 66);
    stand("scroll", 158, 2, 62);
    // Light, cord and lamp share one x and must come in this order, so that the lamp hangs in
    // front of its own light.
    pool(canvas, width - 112, board(2) - 40, 110, ember, 0.45);
    cord(width - 112, 1, board(2) - 62);
    landscape::lantern(canvas, width - 112, board(2) - 42, 34, 0.9);
    sleepingCat(canvas, middle + 30, board(3) + 1);
}

/** The cupboard behind a counter, lit by lamps at its upper corners. */
void shelves(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = box(8, 10, width - 16, height - 18, 6);
    woodwork(canvas, body, 62, true, timber.mix(lacquer, 0.45), 611);
    const Path niche = box(20, 26, width - 40, height - 46, 4);
    // No colour here is stronger than 0.85, so the boards of the cupboard still show through as
    // its back wall.
    canvas.fill(niche, Paint::down(26, height,
                                   {ember.mix(lacquer, 0.75).fade(0.7),
                                    lacquer.mix(night, 0.6).fade(0.8), night.fade(0.85)}));
    canvas.stroke(niche, 2, night.fade(0.8));
    for (const double x : {70.0, width - 70}) pool(canvas, x, 40, 190, ember, 0.22);
    emptyShelves(canvas);
    Canvas counter = canvas.blank();
    counter.fill(box(2, 4, width - 4, 18, 5),
                 Paint::down(4, 22, {gold.mix(timber, 0.35), bronze, timber}));
    emboss(counter, 3, 0.9);
    glow(canvas, box(2, 9, width - 4, 18, 5), 5, black.fade(0.75));
    canvas.draw(counter);
}

/** One board of the cupboard, on which goods stand in the light of a lamp. */
void shelfOfGoods(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    // At the listed height of 108 the niche ends at 96 and the plank starts at 94. The overlap of
    // 2 keeps the background from showing between them.
    const Path niche = box(2, 2, width - 4, height - 14, 6);
    canvas.fill(niche, Paint::around(70, 44, 330,
                                     {ember.mix(timber, 0.4), bronze.mix(lacquer, 0.35),
                                      lacquer.mix(timber, 0.4), lacquer.mix(night, 0.25)}));
    canvas.fill(box(2, 2, width - 4, 12, 6), Paint::down(2, 14, {black.fade(0.5), black.fade(0)}));
    canvas.stroke(niche, 1.5, gold.mix(bronze, 0.5).fade(0.6));
    glow(canvas, box(2, height - 9, width - 4, 8, 3), 3, black.fade(0.8));
    Canvas plank = canvas.blank();
    plank.fill(box(0, height - 14, width, 11, 3),
               Paint::down(height - 14, height - 3, {gold.mix(timber, 0.45), bronze, timber}));
    emboss(plank, 2, 0.9);
    canvas.draw(plank);
}

/** A cloud of gold thread in each cell. */
void embroidery(Canvas& canvas) {
    constexpr double kFirst = 62, kAcross = 101, kDown = 100;
    const Path cloud =
        outline("M-26 12 C-36 12 -36 -4 -24 -4 C-24 -16 -8 -18 -4 -8 C2 -18 20 -14 18 -2 "
                "C32 -4 32 12 22 12 M-16 4 C-22 4 -20 -2 -16 0 M6 2 C0 4 -2 -6 6 -6 C12 "
                "-6 12 2 8 2");
    // Four rows of five cells: cell 7 is column 2 of row 1, so its cloud is at 264 and 162. The
    // row depends on cell / 5 being a division of whole numbers.
    for (int cell = 0; cell < 20; ++cell)
        canvas.stroke(moved(cloud, kFirst + cell % 5 * kAcross, kFirst + cell / 5 * kDown), 2,
                      gold.fade(0.2));
}

/** The open trunk of a traveller: a wooden rim with brass corners, lined with silk. */
void trunk(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = box(4, 3, width - 8, height - 9, 12);
    woodwork(canvas, body, 200, false, timber.mix(bronze, 0.3), 612);
    const Path lining = box(12, 11, width - 24, height - 25, 7);
    Canvas silk = canvas.blank();
    silk.fill(lining, Paint::around(width / 2, height * 0.35, width * 0.62,
                                    {vermilion.mix(lacquer, 0.62), lacquer.mix(vermilion, 0.14),
                                     lacquer.mix(night, 0.35)}));
    Canvas picture = canvas.blank();
    embroidery(picture);
    picture.keepInside(silk);
    silk.draw(picture);
    canvas.draw(silk);
    canvas.fill(box(12, 11, width - 24, 16, 7),
                Paint::down(11, 27, {black.fade(0.6), black.fade(0)}));
    canvas.stroke(lining, 2, night.fade(0.8));
    Canvas brass = canvas.blank();
    // The corners get height - 4 because the body is not centred: it starts at 3 but ends 6 above
    // the foot. The rivets below follow the same rule, 8 from the top and 12 from the foot.
    brass.fill(
        ornaments::corners(outline("M3 2 L52 2 Q46 12 36 12 L20 12 Q13 12 13 19 L13 35 Q13 45 3 "
                                   "51 Z"),
                           width, height - 4),
        ornaments::gilding(0, height));
    emboss(brass, 2.5, 1);
    canvas.draw(brass);
    for (const double x : {9.0, width - 9})
        for (const double y : {8.0, height - 12})
            canvas.fill(disc(x, y, 2.2), bronze.mix(night, 0.3));
}

} // namespace

// An entry holds name, size, purpose and painter. The painters contain numbers made for these
// sizes, so check them when a size changes. The closed stalls share one painter, wrapped because
// it needs more than a canvas.
static const Room store([]() -> Pictures {
    return {
        {"store/stall", 300, 230, "stall for one of the goods, which stand at 58..168 from the top",
         shining(openStall)},
        {"store/closed", 300, 230, "stall without goods",
         shining([](Canvas& canvas) { closedStall(canvas, "打烊", true); })},
        {"store/closed_lamp", 300, 230, "another one",
         shining([](Canvas& canvas) { closedStall(canvas, "早歇", false); })},
        {"store/shelves", 504, 470, "cupboard behind the counter of a shop", shining(shelves)},
        {"store/shelf", 452, 108, "row of a shop", shining(shelfOfGoods)},
        {"store/trunk", 528, 424, "the backpack, behind its cells", shining(trunk)},
    };
});
