/*
 * Makes the signs of statistics, the signs on the reels of life souls, and two panels that stand
 * behind groups of values. A table joins each statistic's number to a symbol and a colour, and the
 * symbols come from several lists, one of which is here. At registration the loops just store
 * painters; the symbols are looked up when a picture is painted. The first rows of the table serve
 * twice, for the statistics and for the life souls.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

using namespace palette;

namespace {

constexpr Colour kRage = 0xf0703c, kCharm = 0xb98cf0, kWind = 0x7fd8c0;

/** Statistics that no item or skill stands for. */
const std::vector<Symbol>& ownSymbols() {
    static const std::vector<Symbol> symbols = {
        {"flame",
         {{Stuff::shade,
           "M50 4 C58 26 84 36 82 62 C80 82 64 92 48 92 C30 92 14 80 14 60 C14 44 26 38 28 "
           "22 C36 30 38 36 38 42 C46 32 50 18 50 4 Z"},
          {Stuff::main, "M52 30 C58 44 70 50 68 66 C66 78 58 86 48 86 C36 86 28 76 28 64 C28 56 36 "
                        "52 38 46 C42 50 44 52 44 56 C50 48 52 40 52 30 Z"},
          {Stuff::light, "M48 58 C54 64 58 68 56 76 C54 82 42 82 40 76 C38 70 44 66 48 58 Z"}}},
        {"charm",
         {{Stuff::bone, "M48 4 L86 16 C86 54 74 78 48 92 C22 78 10 54 10 16 Z"},
          {Stuff::main, "M48 14 L77 23 C76 52 66 70 48 81 C30 70 20 52 19 23 Z"},
          {Stuff::light, "M48 22 L54 40 L70 46 L54 52 L48 70 L42 52 L26 46 L42 40 Z"}}},
        {"hammer",
         {{Stuff::wood, "M42 40 L54 40 L56 92 L40 92 Z"},
          {Stuff::steel, "M10 12 L86 12 L90 44 L6 44 Z"},
          {Stuff::gold, "M36 8 L60 8 L62 48 L34 48 Z"}}},
        {"burst",
         {{Stuff::red,
           "M48 2 L58 28 L82 12 L70 38 L94 48 L70 58 L82 84 L58 70 L48 94 L38 70 L14 84 "
           "L26 58 L2 48 L26 38 L14 12 L38 28 Z"},
          {Stuff::gold, "M48 24 L55 40 L72 48 L55 56 L48 72 L41 56 L24 48 L41 40 Z"}}},
    };
    return symbols;
}

struct Statistic {
    int kind; // its number in the block of statistics
    // A function instead of the list itself: the table can then be a constant, and no list is
    // needed before a picture is painted.
    const std::vector<Symbol>& (*symbols)();
    const char* symbol;
    Colour colour;
};

// The numbers have gaps and become part of the picture's name, such as icon/statistic/19. The
// order counts too: the first seven rows are also home/life_soul0 to home/life_soul6, so a new row
// must not go among them.
constexpr Statistic kStatistics[] = {
    {1, valueSymbols, "life_soul", 0xf06a6a},  {4, equipmentSigns, "blade", 0xd8e4ea},
    {5, skillSymbols, "ward", azure},          {6, ownSymbols, "flame", kRage},
    {7, ownSymbols, "charm", kCharm},          {8, skillSymbols, "gale", kWind},
    {9, equipmentSigns, "fan", kWind},         {10, thingSymbols, "eye", gold},
    {11, ownSymbols, "burst", kRage},          {12, valueSymbols, "earth_soul", 0xc8a070},
    {13, equipmentSigns, "daggers", 0xd8e4ea}, {14, skillSymbols, "slash", kRage},
    {19, equipmentSigns, "banner", gold},      {21, ownSymbols, "hammer", gold},
    {22, equipmentSigns, "boots", kWind},      {23, thingSymbols, "herb", 0x8fe08a},
};

/** Life souls are shown as the statistics that they raise, in the order of the settings. */
constexpr int kLifeSouls = 7;

/** Without a background, because the sign also appears enlarged above its reel. */
void reelSign(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    const double middle = canvas.width() / 2.0;
    // The disc fades to nothing at its edge, so no border shows when the sign is enlarged.
    canvas.fill(disc(middle, middle, middle),
                Paint::around(middle, middle, middle, {colour.fade(0.4), colour.fade(0)}));
    // Multiplied before it is divided, as these are whole numbers: 96 gives 84, which leaves a
    // margin of 6 on each side.
    const int size = canvas.width() * 7 / 8;
    Canvas sign(size, size);
    paintSymbol(sign, symbol, colour);
    canvas.draw(sign, 1, middle - size / 2.0, middle - size / 2.0);
}

/** A panel for one group of values, with its sign pale behind them. */
void valuePanel(Canvas& canvas, const char* sign, const Colour& colour) {
    const double width = canvas.width(), height = canvas.height();
    canvas.cover(Paint::down(
        0, height, {colour.mix(night, 0.68), colour.mix(night, 0.8), colour.mix(night, 0.88)}));
    shine(canvas, width / 2, height * 0.55, width * 0.7, colour, 0.22);
    Canvas symbol(230, 230);
    // The first letter chooses the list: "blade" is looked up among the equipment, "ward" among
    // the skills. Another sign needs this choice checked, and the name must not be empty.
    paintSymbol(symbol, symbolNamed(*sign == 'b' ? equipmentSigns() : skillSymbols(), sign),
                colour);
    // On a panel of 248 by 304 the symbol lies at (9, 54) and ends 20 above the lower edge.
    canvas.draw(symbol, 0.13, (width - 230) / 2, height - 250);
    canvas.fill(box(0, 0, width, 40), Paint::down(0, 40, {colour.fade(0.4), colour.fade(0.05)}));
    grain(canvas, 0.02);
    ornaments::frame(canvas);
}

} // namespace

static const Room statistics([]() -> Pictures {
    Pictures pictures;
    // The painter runs after this loop has ended. Its reference stays valid, because it refers to
    // a row of the constant table and not to a copy.
    for (const Statistic& statistic : kStatistics)
        pictures.push_back({"icon/statistic/" + std::to_string(statistic.kind), 56, 56,
                            "statistic of a unit", [&statistic](Canvas& canvas) {
                                paintSymbol(canvas,
                                            symbolNamed(statistic.symbols(), statistic.symbol),
                                            statistic.colour);
                            }});
    // Here too the painter holds on to the row and not to the counter, which is gone by the time
    // it paints.
    for (int soul = 0; soul < kLifeSouls; ++soul)
        pictures.push_back({"home/life_soul" + std::to_string(soul), 96, 96,
                            "symbol on the reels of life souls",
                            [&statistic = kStatistics[soul]](Canvas& canvas) {
                                reelSign(canvas, symbolNamed(statistic.symbols(), statistic.symbol),
                                         statistic.colour);
                            }});
    pictures.push_back({"statistic/attack", 248, 304, "behind the values for attacks",
                        [](Canvas& canvas) { valuePanel(canvas, "blade", vermilion); }});
    pictures.push_back({"statistic/defence", 248, 304, "behind the values for defence",
                        [](Canvas& canvas) { valuePanel(canvas, "ward", azure); }});
    return pictures;
});
