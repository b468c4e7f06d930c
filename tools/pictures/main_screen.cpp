#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

using namespace palette;

namespace {

constexpr int kWidth = 84, kHeight = 92; // of a function button, with its name in the lower part

/** Symbols of functions for which there is no symbol of an item, a value or a skill. */
const std::vector<Symbol>& functionSymbols() {
    using enum Stuff;
    static const std::vector<Symbol> symbols = {
        {"house",
         {{wood, "M20 44 L76 44 L76 88 L20 88 Z"},
          {paper, "M28 52 L42 52 L42 68 L28 68 Z M54 52 L68 52 L68 68 L54 68 Z"},
          {red, "M44 60 L52 60 L52 88 L44 88 Z"},
          {main, "M48 8 C56 26 74 36 94 40 L88 50 L8 50 L2 40 C22 36 40 26 48 8 Z"},
          {gold, "M2 40 C22 36 40 26 48 8 C56 26 74 36 94 40", 4}},
         0,
         jade},
        {"gear",
         {{steel, "M48 8 L48 88 M8 48 L88 48 M20 20 L76 76 M76 20 L20 76", 15},
          {main,
           "M48 16 C66 16 80 30 80 48 C80 66 66 80 48 80 C30 80 16 66 16 48 C16 30 30 16 48 16 Z"},
          {ink,
           "M48 34 C56 34 62 40 62 48 C62 56 56 62 48 62 C40 62 34 56 34 48 C34 40 40 34 48 34 "
           "Z"}},
         0,
         mist},
        {"map",
         {{paper, "M8 20 L34 12 L34 78 L8 86 Z M62 20 L88 12 L88 78 L62 86 Z"},
          {bone, "M34 12 L62 20 L62 86 L34 78 Z"},
          {leaf, "M16 36 C22 28 28 34 26 44 C24 50 16 48 16 36 Z"},
          {red, "M18 70 C34 50 44 74 54 54 C60 42 70 48 76 32", 4},
          {red, "M70 20 L84 34 M84 20 L70 34", 4}}},
        {"talk",
         {{paper,
           "M48 12 C76 12 92 26 92 44 C92 62 74 74 50 74 L26 92 L30 71 C14 66 4 56 4 44 C4 26 20 "
           "12 48 12 Z"},
          {main, "M28 44 L28 44.1 M48 44 L48 44.1 M68 44 L68 44.1", 12}},
         0,
         deepJade},
        {"tower",
         {{wood, "M34 26 L62 26 L66 90 L30 90 Z"},
          {main,
           "M48 2 L70 24 L26 24 Z M30 40 L66 40 L80 54 L16 54 Z M26 64 L70 64 L88 80 L8 80 Z"},
          {gold, "M26 24 L70 24 M16 54 L80 54 M8 80 L88 80", 4},
          {ink, "M48 30 L48 37 M48 57 L48 62 M48 83 L48 90", 6}},
         0,
         vermilion},
        {"lots",
         {{main, "M8 42 L88 42 C86 66 74 84 60 88 L36 88 C22 84 10 66 8 42 Z"},
          {gold, "M20 40 C24 22 38 20 48 24 C58 20 72 22 76 40 Z"},
          {light, "M32 32 L32 32.1 M48 30 L48 30.1 M62 33 L62 33.1", 7},
          {gold, "M6 42 L90 42 M34 88 L62 88", 6}},
         0,
         vermilion},
        {"people",
         {{main, "M34 12 C44 12 50 20 50 30 C50 40 44 48 34 48 C24 48 18 40 18 30 C18 20 24 12 34 "
                 "12 Z M34 50 C52 50 62 62 62 84 L6 84 C6 62 16 50 34 50 Z"},
          {gold, "M66 22 C74 22 80 29 80 37 C80 45 74 52 66 52 C58 52 53 45 53 37 C53 29 58 22 66 "
                 "22 Z M66 54 C82 54 90 66 90 84 L66 84 C66 70 62 62 54 56 Z"}},
         0,
         azure},
        {"eye",
         {{paper, "M4 48 C20 20 76 20 92 48 C76 76 20 76 4 48 Z"},
          {main, "M48 28 C60 28 68 37 68 48 C68 59 60 68 48 68 C36 68 28 59 28 48 C28 37 36 28 48 "
                 "28 Z"},
          {ink, "M48 39 C54 39 57 43 57 48 C57 53 54 57 48 57 C42 57 39 53 39 48 C39 43 42 39 48 "
                "39 Z"},
          {light, "M42 41 L42 41.1", 7},
          {gold, "M4 48 C20 20 76 20 92 48 C76 76 20 76 4 48 Z", 4}},
         0,
         jade},
        {"newcomer",
         {{main, "M38 10 C49 10 56 19 56 30 C56 41 49 50 38 50 C27 50 20 41 20 30 C20 19 27 10 38 "
                 "10 Z M38 53 C58 53 70 66 70 88 L6 88 C6 66 18 53 38 53 Z"},
          {gold, "M62 38 L92 38 M77 23 L77 53", 9}},
         0,
         jade},
        {"leaver",
         {{main, "M38 10 C49 10 56 19 56 30 C56 41 49 50 38 50 C27 50 20 41 20 30 C20 19 27 10 38 "
                 "10 Z M38 53 C58 53 70 66 70 88 L6 88 C6 66 18 53 38 53 Z"},
          {gold, "M62 38 L92 38", 9}},
         0,
         vermilion},
        {"fold", {{main, "M18 56 L48 28 L78 56 M18 80 L48 52 L78 80", 11}}, 0, mist},
        {"key",
         {{gold, "M48 40 L48 90 M48 76 L62 76 M48 88 L64 88", 7},
          {gold, "M48 6 C64 6 68 18 66 26 C64 38 54 42 48 42 C42 42 32 38 30 26 C28 18 32 6 48 6",
           7},
          {main, "M48 16 L56 24 L48 33 L40 24 Z"}},
         36},
        {"flame",
         {{main, "M50 6 C56 26 82 36 78 62 C76 80 64 90 48 90 C32 90 18 80 18 62 C18 48 30 42 32 "
                 "28 C40 34 42 40 42 46 C50 36 52 20 50 6 Z"},
          {light, "M50 44 C56 54 64 58 62 70 C60 80 54 84 48 84 C40 84 34 78 34 70 C34 62 40 60 42 "
                  "54 C46 58 46 60 46 62 C50 56 51 50 50 44 Z"}},
         0,
         0xff7a3a},
        {"quake",
         {{wood, "M4 70 L22 58 L40 68 L56 54 L74 66 L92 56 L92 90 L4 90 Z"},
          {main, "M30 52 L38 8 L50 46 Z M52 48 L68 20 L72 56 Z M10 54 L18 32 L26 50 Z"},
          {light, "M40 90 L48 76 L42 72 L50 58", 4}},
         0,
         0xb07a4a},
        {"list",
         {{paper, "M18 8 L78 8 L78 90 L18 90 Z"},
          {main, "M28 26 L34 32 L44 20 M28 48 L34 54 L44 42 M28 70 L34 76 L44 64", 5},
          {ink, "M52 28 L68 28 M52 50 L68 50 M52 72 L68 72", 5}},
         0,
         vermilion},
    };
    return symbols;
}

const Symbol& findSymbol(std::string_view name) {
    for (const auto* room : {&functionSymbols(), &valueSymbols(), &thingSymbols(), &skillSymbols()})
        for (const Symbol& symbol : *room)
            if (symbol.name == name) return symbol;
    return symbolNamed(thingSymbols(), name); // throws for an unknown name
}

/** A lacquered disc in a gilded ring. */
void coin(Canvas& canvas, double x, double y, double radius, const Colour& light) {
    glow(canvas, disc(x, y + 2, radius), 3, black.fade(0.7));
    canvas.fill(disc(x, y, radius),
                Paint::around(x, y - radius * 0.2, radius * 1.1,
                              {light.mix(slate, 0.45), light.mix(ink, 0.75), night}));
    ornaments::wire(canvas, disc(x, y, radius - 1), 4);
}

void functionButton(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    coin(canvas, kWidth / 2.0, 36, 33, colour);
    Canvas sign(50, 50);
    paintSymbol(sign, symbol, colour);
    canvas.draw(sign, 1, kWidth / 2.0 - 25, 10);
    const Path ribbon = plaque(1, 65, kWidth - 2, 25, 6);
    canvas.fill(ribbon, Paint::down(65, 90, {ink.fade(0.94), night.fade(0.94)}));
    canvas.stroke(ribbon, 1.2, gold.fade(0.8));
}

/** A switch with three bars, which the game rotates by a quarter. */
void toggle(Canvas& canvas) {
    coin(canvas, 46, 45, 40, vermilion);
    const Path bars = outline("M28 32 L64 32 M28 45 L64 45 M28 58 L64 58");
    Canvas mark = canvas.blank();
    mark.stroke(bars, 7, paleGold);
    emboss(mark, 2, 0.8);
    glow(canvas, moved(bars, 0, 2), 2, black.fade(0.8), 8);
    canvas.draw(mark);
}

/** The background of the hero's values, with a frame for the portrait at its left end. */
void heroPlate(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = plaque(52, 8, width - 58, height - 18, 9);
    const Path frame = box(5, 6, 112, 112, 12);
    glow(canvas, both(body, frame), 4, black.fade(0.6));
    canvas.fill(body, Paint::across(60, width, {ink.fade(0.95), ink.fade(0.9), slate.fade(0.85)}));
    canvas.stroke(body, 1.6, gold.fade(0.75));
    canvas.fill(body, Paint::down(8, 46, {gold.fade(0.2), gold.fade(0)}));
    for (const Path& value :
         {plaque(272, 16, 140, 28, 7), plaque(122, 52, 142, 28, 7), plaque(272, 52, 140, 28, 7)}) {
        canvas.fill(value, night.fade(0.85));
        canvas.stroke(value, 1, gold.fade(0.4));
    }
    canvas.fill(frame, Paint::down(6, 118, {slate, night}));
}

/** The frame around the portrait. */
void portraitFrame(Canvas& canvas) {
    ornaments::wire(canvas, box(6, 6, canvas.width() - 12, canvas.height() - 12, 10), 7);
}

void levelCoin(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    coin(canvas, middle, middle, middle - 4, vermilion);
}

/** An arrow that points down. */
void guideArrow(Canvas& canvas) {
    const Path shape = outline("M20 6 L44 6 L44 36 L60 36 L32 70 L4 36 L20 36 Z");
    glow(canvas, shape, 5, ember.fade(0.8), 4);
    Canvas body = canvas.blank();
    body.fill(shape, Paint::down(6, 70, {paleGold, gold, ember}));
    emboss(body, 4, 1);
    canvas.draw(body);
    canvas.stroke(shape, 2, bronze);
}

/** Lamplight around something that a guide explains, which shows through the middle. */
void guideLight(Canvas& canvas) {
    const Path frame = box(14, 14, canvas.width() - 28, canvas.height() - 28, 5);
    for (int reach = 1; reach <= 13; ++reach) canvas.stroke(frame, 2 * reach, ember.fade(0.055));
    canvas.stroke(frame, 3.4, gold);
    canvas.stroke(frame, 1.2, paleGold);
}

/** The margin at the top and the bottom keeps rows apart. */
void rowPlate(Canvas& canvas) {
    const Path body = box(1, 2, canvas.width() - 2, canvas.height() - 4, 7);
    canvas.fill(body, ink.fade(0.9));
    canvas.stroke(body, 1.2, gold.fade(0.6));
}

/** Lacquer with lamplight at the left end, where the face is, in a gilded wire. */
void questPlate(Canvas& canvas) {
    const Path body = box(3, 4, canvas.width() - 6, canvas.height() - 8, 9);
    glow(canvas, body, 3, black.fade(0.6));
    canvas.fill(body, Paint::across(0, canvas.width(),
                                    {vermilion.mix(ink, 0.35), vermilion.mix(ink, 0.72), ink}));
    canvas.fill(body, Paint::down(4, canvas.height() / 2.0, {gold.fade(0.22), gold.fade(0)}));
    ornaments::wire(canvas, body, 3.4);
}

/** Lamplight behind a figure, and its shadow on the ground. */
void speakerLight(Canvas& canvas) {
    canvas.fill(disc(110, 104, 100),
                Paint::around(110, 104, 100, {ember.fade(0.5), ember.fade(0.2), ember.fade(0)}));
    glow(canvas, oval(110, 184, 62, 9), 5, black.fade(0.7));
}

/** The background of a tip's icon. */
void tipPlate(Canvas& canvas) {
    const Path frame = box(6, 10, kWidth - 12, kWidth - 12, 10);
    glow(canvas, moved(frame, 0, 2), 3, black.fade(0.7));
    canvas.fill(frame, Paint::around(kWidth / 2.0, 44, 50, {ember.mix(slate, 0.45), ink, night}));
    ornaments::wire(canvas, frame, 4);
}

struct Function {
    const char* name; // of the file
    const char* symbol;
    Colour colour;
};
constexpr Function functions[] = {
    {"role", "helmet", vermilion},
    {"formation", "banner", azure},
    {"bag", "bag_space", jade},
    {"treasure", "mirror", violet},
    {"forge", "blade", ember},
    {"gems", "gem", azure},
    {"magic", "ring", violet},
    {"ghost_soul", "soul", paleJade},
    {"draw_souls", "ghost_crystal", paleJade},
    {"souls", "experience", violet},
    {"sky_soul", "sky_soul", azure},
    {"earth_soul", "earth_soul", gold},
    {"life_soul", "life_soul", 0xf06a8a},
    {"people", "people", azure},
    {"guild", "contribution", vermilion},
    {"friends", "talisman", jade},
    {"tasks", "scroll", vermilion},
    {"settings", "gear", mist},
    {"ranking", "prestige", gold},
    {"to_do", "list", vermilion},
    {"account", "key", jade},
    {"home", "house", jade},
    {"rewards", "chest", vermilion},
    {"fights", "daggers", ember},
    {"tips", "bell", gold},
    {"activities", "sky_lamp", ember},
    {"store", "bag", violet},
    {"bowl", "lots", vermilion},
    {"experience", "skill_point", azure},
    {"map", "map", gold},
    {"daily", "recipe", jade},
    {"lamps", "flame", ember},
    {"hometown", "paper_money", mist},
    {"rank", "power_up", violet},
    {"salary", "gold_ingot", gold},
    {"login", "herb", 0xf06a8a},
    {"long_login", "pill", azure},
    {"tower", "tower", vermilion},
    {"friend_fight", "slash", paleJade},
    {"hell_road", "shadow", violet},
    {"banquet", "rice", azure},
    {"boss", "curse", 0xc04a8a},
    {"rob_souls", "soul", azure},
    {"match", "ward", jade},
    {"arena", "fan", vermilion},
    {"guild_war", "quake", ember},
};

// Buttons for actions on another player
constexpr Function actions[] = {
    {"look", "eye", jade},       {"talk", "talk", deepJade}, {"befriend", "newcomer", azure},
    {"fight", "daggers", ember}, {"manage", "list", gold},   {"remove", "leaver", vermilion},
    {"fold", "fold", mist},
};

} // namespace

static const Room mainScreen([]() -> Pictures {
    Pictures pictures = {
        {"main/hero", 424, 128, "background of the hero's values; the portrait's middle is 61,62",
         heroPlate},
        {"main/portrait", 112, 112, "frame of the portrait; a press shows the hero", portraitFrame},
        {"main/level", 48, 48, "background of a level", levelCoin},
        {"main/toggle", 92, 92, "opens and closes the tool bars; turns by a quarter", toggle},
        {"main/arrow", 64, 76, "arrow for new players", shining(guideArrow)},
        {"main/light",
         64,
         64,
         "frame around what a guide explains; glows 14 px outwards",
         guideLight,
         {28, 28, 8, 8}},
        {"main/plate", 64, 48, "ground of a quest or a timer", rowPlate, {20, 12, 24, 24}},
        {"main/quest", 200, 64, "ground of the main quest", questPlate, {80, 28, 32, 32}},
        {"main/speaker", 220, 204, "behind the person in a talk", speakerLight},
        {"main/tip", kWidth, kHeight, "ground of a tip's icon", tipPlate},
        {"main/chat", kWidth, kHeight, "opens the chat",
         [](Canvas& canvas) { functionButton(canvas, findSymbol("talk"), deepJade); }},
    };
    const auto add = [&](const char* folder, const Function& function, const char* purpose) {
        pictures.push_back({std::string(folder) + function.name, kWidth, kHeight, purpose,
                            [&function](Canvas& canvas) {
                                functionButton(canvas, findSymbol(function.symbol),
                                               function.colour);
                            }});
    };
    for (const Function& function : functions)
        add("main/", function, "function of the main screen; its name stands in the lower 25 px");
    for (const Function& action : actions)
        add("common/action/", action, "action with another player; its name as above");
    return pictures;
});
