/*
 * Paints small signs for a game's interface: ingots and bills for the shop, life and anger bars,
 * VIP ribbons and lamp trees, tags for a drawer, and the signs and cards of professions. Most
 * painters take a rank, a count, a flag or colours, and the function at the end wraps them in
 * lambdas that fix these, often in a loop that also numbers the names. Those numbers start at 1,
 * while the arrays behind them start at 0. Parts that need relief or shade of their own are built
 * on a blank layer first.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

#include <algorithm>

using namespace palette;

/** A gilded coin with the weapon of a profession. */
static void professionSign(Canvas& canvas, std::string_view weapon, const Colour& colour,
                           bool chosen) {
    // Half the width serves as centre and radius in both directions, so the canvas must be square;
    // the pictures below are 72 by 72.
    const double middle = canvas.width() / 2.0;
    canvas.fill(
        disc(middle, middle, middle - 4),
        Paint::around(middle, middle * 0.7, middle, {colour, colour.mix(night, 0.4), night}));
    ornaments::wire(canvas, disc(middle, middle, middle - 5), 4);
    Canvas sign(canvas.width() - 20, canvas.height() - 20);
    paintSymbol(sign, symbolNamed(equipmentSigns(), weapon), colour);
    canvas.draw(sign, 1, 10, 9);
    if (chosen) canvas.stroke(disc(middle, middle, middle - 3.5), 5, paleGold);
}

/** The names of the VIP levels, as in tables/vip.txt. */
static constexpr const char* kGuests[] = {"熟客", "常客", "座上客", "贵客",   "雅客",   "上宾",
                                          "知己", "故交", "夜航人", "引灯人", "掌灯人", "长明客"};

// rank runs from 1 to 12 and is reduced by 1 to reach its name, so 0 or 13 would read outside
// kGuests. The metal changes after every third rank: 1 to 3 are jade, 4 to 6 azure, 7 to 9 violet
// and 10 to 12 vermilion.
static void rankRibbon(Canvas& canvas, int rank) {
    const Colour metal = rank < 4 ? jade : rank < 7 ? azure : rank < 10 ? violet : vermilion;
    const Path body = plaque(4, 4, 76, 30, 6);
    glow(canvas, moved(body, 0, 1.5), 2, black.fade(0.7));
    canvas.fill(body, Paint::down(4, 34, {metal.mix(white, 0.2), metal, metal.mix(night, 0.6)}));
    ornaments::wire(canvas, body, 2.2);
    const Path text = lettering(kGuests[rank - 1], 42, 19, 20);
    // The dark outline is stroked first, so the filling covers its inner half and the characters
    // keep their full weight.
    canvas.stroke(text, 3, night.fade(0.7));
    canvas.fill(text, Paint::down(10, 28, {white, paleGold}));
}

/** A tag at the edge of the screen with an arrow. */
static void drawer(Canvas& canvas, bool opens) {
    Canvas tag = canvas.blank();
    tag.fill(box(4, 4, 32, 64, 8), Paint::down(4, 68, {jade, deepJade}));
    emboss(tag, 3, 0.9);
    glow(canvas, box(4, 5, 32, 64, 8), 2, black.fade(0.7));
    canvas.draw(tag);
    canvas.stroke(outline(opens ? "M24 24 L15 36 L24 48" : "M16 24 L25 36 L16 48"), 5, paleGold);
}

/** A tree of bronze with twelve lanterns, of which one is lit for each VIP level. */
static void lampTree(Canvas& canvas, int lit) {
    const double middle = canvas.width() / 2.0, foot = canvas.height() - 10;
    struct Bough {
        int lanterns;
        double y, reach;
    };
    // The lowest bough comes first, so the first levels light it; five, four and three lanterns
    // make the twelve. reach is the distance from the trunk to the outermost lantern.
    const Bough boughs[] = {{5, 98, 148}, {4, 52, 108}, {3, 8, 60}};
    const Path stand = both(line(middle, 12, middle, foot - 4), oval(middle, foot, 46, 5));
    glow(canvas, moved(stand, 0, 3), 4, black.fade(0.6), 8);
    ornaments::wire(canvas, stand, 7);
    for (const Bough& bough : boughs)
        ornaments::wire(canvas,
                        mirrored(
                            [&](cairo_t* pen) {
                                cairo_move_to(pen, middle, bough.y + 22);
                                cairo_curve_to(pen, middle + bough.reach * 0.4, bough.y + 20,
                                               middle + bough.reach * 0.7, bough.y - 2,
                                               middle + bough.reach, bough.y + 4);
                            },
                            middle),
                        4);
    int number = 0;
    for (const Bough& bough : boughs)
        for (int place = 0; place < bough.lanterns; ++place) {
            // From the middle outwards, by turns to the left and to the right
            const int step = (place + bough.lanterns % 2) / 2, side = place % 2 ? 1 : -1;
            // The lanterns share the width 2 * reach evenly, so a bough needs at least two. Four
            // at reach 108 are 72 apart and, with the half step, hang 36 and 108 from the middle;
            // five at 148 are 74 apart, and the first hangs in the middle itself.
            const double apart = 2 * bough.reach / (bough.lanterns - 1);
            const double x = middle + side * (step + (bough.lanterns % 2 ? 0 : 0.5)) * apart;
            Canvas lantern = canvas.blank();
            // number runs on across the boughs and also counts lanterns that stay dark. With lit
            // at 7 the whole lowest bough burns, and the two inner lanterns of the next.
            const bool burns = number++ < lit;
            landscape::lantern(lantern, x, bough.y + 28, 30, burns ? 0.8 : 0);
            if (!burns) {
                // Darkens the lantern alone: the sheet of ink is cut to what the lantern covers,
                // which works because the lantern has a layer to itself. On the canvas it would
                // dull the tree as well.
                Canvas shade = canvas.blank();
                shade.cover(ink.fade(0.66));
                shade.keepInside(lantern);
                lantern.draw(shade);
            }
            canvas.draw(lantern);
        }
}

static void lifeBar(Canvas& canvas, const Colour& light, const Colour& main, const Colour& dark) {
    canvas.fill(box(0, 0, 100, 12, 5), night);
    Canvas blood = canvas.blank();
    blood.fill(box(1.5, 1.5, 97, 9, 4), Paint::down(1, 11, {light, main, dark}));
    emboss(blood, 2, 0.5);
    canvas.draw(blood);
}

/** A card that lasts for a month, with an ingot for each day. */
static void monthCard(Canvas& canvas) {
    const Path card = moved(box(-28, -36, 56, 72, 6), 60, 50, 1, -6);
    glow(canvas, moved(card, 1, 4), 4, black.fade(0.75));
    Canvas body = canvas.blank();
    body.fill(card, Paint::down(14, 86, {violet.mix(white, 0.3), violet, violet.mix(night, 0.55)}));
    emboss(body, 4, 0.8);
    canvas.draw(body);
    ornaments::wire(canvas, card, 3.4);
    canvas.fill(disc(58, 41, 23), Paint::around(58, 41, 23, {moon.fade(0.9), moon.fade(0)}));
    canvas.fill(disc(58, 41, 16), Paint::around(53, 36, 21, {white, moon, paleGold}));
    // Moved to the middle of the moon and tilted by the same -6 degrees as the card, so that it
    // seems printed there.
    canvas.fill(moved(lettering("月", 0, 0, 20), 58, 41, 1, -6), violet.mix(night, 0.6));
    ornaments::ingot(canvas, 62, 75, 0.5, -6);
}

/** A bill whose amount the brush has still to write. */
static const Symbol blankBill{"blank_bill",
                              {{Stuff::paper, "M10 14 L66 6 L76 82 L20 90 Z"},
                               {Stuff::red, "M18 22 L60 16 L68 75 L26 81 Z", 2.6},
                               {Stuff::ink, "M31 66 L58 62", 3},
                               {Stuff::wood, "M90 5 L64 40", 7},
                               {Stuff::ink, "M68 45 L58 37 L44 60 Z"}}};

/** A heap of `count` ingots. */
static void heap(Canvas& canvas, int count) {
    constexpr double kBeside = 0.66, kAbove = 0.4; // fractions of an ingot's size
    // Finds the shortest bottom row of a triangle that holds count ingots: 6 need a row of 3, 5 do
    // too, and 21 need 6. A count of 0 leaves 1 here and draws nothing below.
    int lowest = 1;
    while (lowest * (lowest + 1) / 2 < count) ++lowest;
    // The bottom row fills the width if the height allows it. For 6 ingots in 120 by 96 the size
    // is 120 / 2.32, about 51.7, and they start at x 0, 34.1 and 68.3; a single one is limited by
    // the height to 81.6.
    const double width = canvas.width(),
                 size = std::min(width / (1 + kBeside * (lowest - 1)), canvas.height() * 0.85);
    const int side = int(size);
    Canvas ingot(side, side);
    paintSymbol(ingot, symbolNamed(valueSymbols(), "gold_ingot"), gold);
    // The top of the lowest row, moved down by half of what the rows above add, so that a full
    // triangle is centred: for 6 it is about 42.8, and the rows above start at 22.1 and 1.4.
    const double middle = (canvas.height() - size) / 2 + kAbove * size * (lowest - 1) / 2;
    for (int row = 0; count > 0; ++row) {
        // Rows get shorter by one until count is used up, so 5 lie as 3 and 2. Higher rows are
        // drawn later and overlap the lower ones.
        const int here = std::min(count, lowest - row);
        for (int i = 0; i < here; ++i)
            canvas.draw(ingot, 1, (width - size) / 2 + (i - (here - 1) / 2.0) * kBeside * size,
                        middle - row * kAbove * size);
        count -= here;
    }
}

// strengths follows the order of words in callingCard, so the two must change together.
struct Calling {
    const char *name, *manner;
    Colour colour;
    int strengths[4]; // of five
};
constexpr Calling callings[] = {
    {"地煞", "前排 · 挡刀", vermilion, {5, 3, 2, 1}},
    {"灵影", "近身 · 快攻", violet, {3, 4, 5, 1}},
    {"冥铳", "后排 · 远射", azure, {2, 5, 3, 5}},
};

/** How a profession plays: its name in large letters, its place in a fight, and four strengths. */
static void callingCard(Canvas& canvas, const Calling& calling) {
    const double width = canvas.width(), height = canvas.height();
    const Path ground = box(2, 2, width - 4, height - 4, 10);
    canvas.fill(ground, Paint::across(0, width,
                                      {calling.colour.mix(ink, 0.45).fade(0.95),
                                       calling.colour.mix(ink, 0.8).fade(0.8), ink.fade(0.4)}));
    canvas.stroke(ground, 1.4, gold.fade(0.6));
    const Path name = lettering(calling.name, 92, 66, 70);
    glow(canvas, moved(name, 0, 3), 4, black.fade(0.8));
    canvas.fill(name, ornaments::gilding(30, 102));
    const Path ribbon = plaque(18, 118, 148, 32, 6);
    canvas.fill(ribbon, calling.colour.mix(ink, 0.2));
    canvas.stroke(ribbon, 1.2, gold);
    canvas.fill(lettering(calling.manner, 92, 134, 20), paper);
    const char* words[] = {"生命", "攻击", "身法", "射程"};
    for (int row = 0; row < 4; ++row) {
        const double y = 26 + row * 37.0;
        canvas.fill(lettering(words[row], 212, y, 23), paleGold);
        for (int step = 0; step < 5; ++step) {
            const Path lamp = plaque(246 + step * 36.0, y - 8, 31, 16, 5);
            const bool lit = step < calling.strengths[row];
            if (lit) glow(canvas, lamp, 4, calling.colour.fade(0.7));
            // A strength of 3 lights steps 0, 1 and 2. The explicit Paint gives both sides of the
            // choice one type, since the dark side is a plain colour.
            canvas.fill(lamp, lit ? Paint::down(y - 8, y + 8,
                                                {calling.colour.mix(white, 0.45), calling.colour})
                                  : Paint(ink.fade(0.8)));
            canvas.stroke(lamp, 1, gold.fade(lit ? 0.9 : 0.35));
        }
    }
}

static const Room namedByCode([]() -> Pictures {
    const auto valueSign = [](const char* name) {
        return [name](Canvas& canvas) {
            paintSymbol(canvas, symbolNamed(valueSymbols(), name), gold);
        };
    };
    Pictures pictures = {
        {"function/iap/gold", 96, 96, "gold ingots in the shop", valueSign("gold_ingot")},
        {"function/fight/bloodheart2", 100, 12, "life above a head",
         [](Canvas& canvas) { lifeBar(canvas, 0xff8a6a, vermilion, 0x7c1d16); }},
        {"fight/life_own", 100, 12, "life above the head of an own fighter",
         [](Canvas& canvas) { lifeBar(canvas, 0xb8f59a, 0x4fb45a, 0x1c5a34); }},
        {"fight/anger", 100, 12, "anger below the life of a fighter",
         [](Canvas& canvas) { lifeBar(canvas, 0xffe9a0, 0xffb23c, 0x8a4a14); }},
        {"main/tasktrackbtn02", 40, 72, "opens the list of tasks",
         [](Canvas& canvas) { drawer(canvas, true); }},
        {"main/tasktrackbtn03", 40, 72, "closes the list of tasks",
         [](Canvas& canvas) { drawer(canvas, false); }},
        {"/fx/shadow/shade", 96, 40, "shadow under a figure",
         [](Canvas& canvas) { glow(canvas, oval(48, 20, 34, 10), 5, black.fade(0.65)); }},
    };
    int number = 0;
    // The number in the name is the place in this list, not the count: gold5 shows 6 ingots and
    // gold8 shows 21.
    for (const int count : {1, 2, 3, 5, 6, 10, 15, 21})
        pictures.push_back({"function/iap/gold" + std::to_string(++number), 120, 96,
                            "ingots for sale, few to many",
                            [count](Canvas& canvas) { heap(canvas, count); }});
    pictures.push_back({"function/iap/typed", 96, 96, "an amount that the player types",
                        [](Canvas& canvas) { paintSymbol(canvas, blankBill, gold); }});
    pictures.push_back({"function/iap/month", 120, 96, "card for a month", monthCard});
    for (int rank = 1; rank <= 12; ++rank)
        pictures.push_back({"function/vip/rights/v" + std::to_string(rank), 84, 38, "VIP level",
                            [rank](Canvas& canvas) { rankRibbon(canvas, rank); }});
    for (int rank = 1; rank <= 12; ++rank)
        pictures.push_back({"function/vip/lamps" + std::to_string(rank), 360, 170,
                            "a lantern for each VIP level",
                            shining([rank](Canvas& canvas) { lampTree(canvas, rank); })});
    pictures.push_back({"function/vip/new_line", 404, 27, "light behind what a VIP level adds",
                        [](Canvas& canvas) {
                            canvas.fill(box(1, 2, 402, 23, 11),
                                        Paint::across(0, canvas.width(),
                                                      {gold.fade(0.5), gold.fade(0.3),
                                                       gold.fade(0.12), gold.fade(0)}));
                        }});
    // The number comes from the address of the entry within the array, so the loop must run over
    // callings itself and not over a copy. The function may keep a reference, because callings
    // lasts as long as the program.
    for (const Calling& calling : callings)
        pictures.push_back({"login/createrole/plays" + std::to_string(&calling - callings + 1), 440,
                            168, "how a profession plays",
                            [&calling](Canvas& canvas) { callingCard(canvas, calling); }});
    // Both arrays end with this function, so the loop copies weapon and colour into the function
    // of each picture.
    const char* weapons[] = {"blade", "daggers", "musket", "fan"};
    const Colour colours[] = {vermilion, violet, azure, ember};
    for (int profession = 0; profession < 4; ++profession)
        for (const bool chosen : {false, true})
            pictures.push_back(
                {"login/createrole/prof0" + std::to_string(profession + 1) +
                     (chosen ? "_chosen" : ""),
                 72, 72, chosen ? "the same, selected" : "sign of a profession",
                 [weapon = weapons[profession], colour = colours[profession],
                  chosen](Canvas& canvas) { professionSign(canvas, weapon, colour, chosen); }});
    return pictures;
});
