/*
 * Paints the buttons, plates, frames and lights of the main screen. Round buttons are built in
 * layers: coin() lays the lacquered disc, a symbol painted on a small canvas of its own goes on
 * top, and function buttons get a ribbon for the name last. Plates follow a similar order of
 * shadow, fill and gilded edge. The Room at the end joins a written list of pictures with buttons
 * made from two tables; symbols are looked up by name only when a picture is painted.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

using namespace palette;

namespace {

// The coin of a function button spans y 3 to 69 and its ribbon 65 to 90, so both fit into the
// height of 92.
constexpr int kWidth = 84, kHeight = 92; // of a function button, with its name in the lower part

// Searches the collections in the order given here, so a name that occurs in two of them yields
// the symbol of the earlier one.
const Symbol& findSymbol(std::string_view name) {
    for (const auto* room : {&functionSymbols(), &gemSymbols(), &valueSymbols(), &thingSymbols(),
                             &equipmentSigns(), &skillSymbols()})
        for (const Symbol& symbol : *room)
            if (symbol.name == name) return symbol;
    return symbolNamed(thingSymbols(), name); // throws for an unknown name
}

/** A lacquered disc in a gilded ring. */
void coin(Canvas& canvas, double x, double y, double radius, const Colour& light) {
    glow(canvas, disc(x, y + 2, radius), 3, black.fade(0.7));
    // The light sits a fifth of the radius above the middle. For radius 33 at y 36 that is y 29.4,
    // with a reach of 36.3: the lower rim lies 39.6 away, beyond the last colour, while the upper
    // rim is only 26.4 away and stays lighter.
    canvas.fill(disc(x, y, radius),
                Paint::around(x, y - radius * 0.2, radius * 1.1,
                              {light.mix(slate, 0.45), light.mix(ink, 0.75), night}));
    ornaments::wire(canvas, disc(x, y, radius - 1), 4);
}

void functionButton(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    coin(canvas, kWidth / 2.0, 36, 33, colour);
    // The symbol is painted on a canvas of 50 x 50 and then placed at 17,10. It ends at y 60,
    // clear of the ribbon that starts at 65.
    Canvas sign(50, 50);
    paintSymbol(sign, symbol, colour);
    canvas.draw(sign, 1, kWidth / 2.0 - 25, 10);
    // Drawn after the coin, because it covers the coin's lowest 4 px.
    const Path ribbon = plaque(1, 65, kWidth - 2, 25, 5);
    canvas.fill(ribbon, Paint::down(65, 90, {ink.fade(0.94), night.fade(0.94)}));
    canvas.stroke(ribbon, 1.2, gold.fade(0.8));
}

/** The picture beside a setting, or on the corner of a window. */
void settingCoin(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    // Taken from the width alone, so the canvas should be square. At 76 the coin's middle is
    // 38,37, and the sign of 46 px placed at 15,14 has the same middle.
    const double middle = canvas.width() / 2.0;
    coin(canvas, middle, middle - 1, middle - 4, colour);
    Canvas sign(46, 46);
    paintSymbol(sign, symbol, colour);
    canvas.draw(sign, 1, middle - 23, middle - 24);
}

/** A switch with three bars, which the game rotates by a quarter. */
void toggle(Canvas& canvas) {
    coin(canvas, 46, 45, 40, vermilion);
    const Path bars = outline("M28 32 L64 32 M28 45 L64 45 M28 58 L64 58");
    // The bars get a canvas of their own so that the embossing shapes them alone and leaves the
    // coin as it is. Their shadow goes onto the main canvas before they are drawn there, and so
    // lies beneath them.
    Canvas mark = canvas.blank();
    mark.stroke(bars, 7, paleGold);
    emboss(mark, 2, 0.8);
    glow(canvas, moved(bars, 0, 2), 2, black.fade(0.8), 8);
    canvas.draw(mark);
}

/** The background of the hero's values, with a frame for the portrait at its left end. */
void heroPlate(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    // Starts at x 88 although the frame reaches to 117, so that no gap shows between them; the
    // frame is filled last and hides this end.
    const Path body = plaque(88, 8, width - 94, height - 18, 9); // from behind the level's coin
    const Path frame = box(5, 6, 112, 112, 12);
    glow(canvas, both(body, frame), 4, black.fade(0.6));
    canvas.fill(body, Paint::across(60, width, {ink.fade(0.95), ink.fade(0.9), slate.fade(0.85)}));
    canvas.stroke(body, 1.6, gold.fade(0.75));
    // A sheen over the first fill; it fades to nothing at y 46 and so leaves no edge.
    canvas.fill(body, Paint::down(8, 46, {gold.fade(0.2), gold.fade(0)}));
    // Fields for three values, in columns at 122 and 272 and rows at 16 and 52, with 8 px between
    // them. The left place of the upper row stays free. These positions are fixed and fit a plate
    // 424 wide: the right column ends at 412, the body at 418.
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
    // Embossed on a separate canvas, so that the relief doesn't touch the glow already painted.
    // The bronze line comes last and keeps the edge sharp.
    Canvas body = canvas.blank();
    body.fill(shape, Paint::down(6, 70, {paleGold, gold, ember}));
    emboss(body, 4, 1);
    canvas.draw(body);
    canvas.stroke(shape, 2, bronze);
}

/** Lamplight around something that a guide explains, which shows through the middle. */
void guideLight(Canvas& canvas) {
    const Path frame = box(14, 14, canvas.width() - 28, canvas.height() - 28, 5);
    // Builds a soft glow from overlapping strokes. A stroke of width 2 * reach covers reach px on
    // either side of the frame, so 13 faint layers add up to about 52 % beside the line, three of
    // them to about 16 % at 10.5 px, and none remain beyond 13 px. The frame's inset of 14 has to
    // stay larger than the widest reach, or the glow would be cut off at the border.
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
    // The sheen ends halfway down, at y 32 of 64, and uses the same body so that it keeps to the
    // rounded corners.
    canvas.fill(body, Paint::down(4, canvas.height() / 2.0, {gold.fade(0.22), gold.fade(0)}));
    ornaments::wire(canvas, body, 3.4);
}

/** Lamplight behind a figure, and its shadow on the ground. */
void speakerLight(Canvas& canvas) {
    // The gradient has the same middle and radius as the disc, so the light is fully transparent
    // at the rim and no circle shows. The numbers are fixed for a canvas of 220 x 204.
    canvas.fill(disc(110, 104, 100),
                Paint::around(110, 104, 100, {ember.fade(0.5), ember.fade(0.2), ember.fade(0)}));
    glow(canvas, oval(110, 184, 62, 9), 5, black.fade(0.7));
}

/** The ground before the feet of the people in a talk. It goes dark where the map may end. */
void talkGround(Canvas& canvas) {
    constexpr double kEdge = 80;
    canvas.fill(box(0, 0, canvas.width(), canvas.height(), 0),
                Paint::down(0, kEdge, {night.fade(0), night.fade(0.55), night}));
}

/** The background of a tip's icon. */
void tipPlate(Canvas& canvas) {
    // The width serves for both sides, which makes a square of 72 px in a picture that is 92 high.
    const Path frame = box(6, 10, kWidth - 12, kWidth - 12, 10);
    glow(canvas, moved(frame, 0, 2), 3, black.fade(0.7));
    canvas.fill(frame, Paint::around(kWidth / 2.0, 44, 50, {ember.mix(slate, 0.45), ink, night}));
    ornaments::wire(canvas, frame, 4);
}

struct Function {
    // Joined to a folder to give the picture's name, so it has to be unique within its table; two
    // equal names would be saved to one file.
    const char* name; // of the file
    // Looked up by findSymbol() and independent of the name: "souls" shows the symbol
    // "experience", while "experience" shows "sleeper". Several entries may share one symbol, as
    // "fights" and "fight" do.
    const char* symbol;
    Colour colour;
};
constexpr Function functions[] = {
    {"role", "keeper", vermilion},
    {"formation", "board", azure},
    {"bag", "bag_space", jade},
    {"treasure", "ghost_mirror", azure},
    {"forge", "anvil", ember},
    {"gems", "kite", azure},
    {"magic", "gourd", violet},
    {"ghost_soul", "soul", paleJade},
    {"draw_souls", "ghost_crystal", paleJade},
    {"souls", "experience", violet},
    {"sky_soul", "sky_soul", azure},
    {"earth_soul", "earth_soul", gold},
    {"life_soul", "life_soul", 0xf06a8a},
    {"people", "people", azure},
    {"guild", "contribution", vermilion},
    {"friends", "pals", jade},
    {"tasks", "errand", vermilion},
    {"settings", "gear", mist},
    {"ranking", "podium", vermilion},
    {"to_do", "list", vermilion},
    {"account", "key", jade},
    {"home", "house", jade},
    {"rewards", "chest", vermilion},
    {"fights", "daggers", ember},
    {"tips", "bell", gold},
    {"activities", "festival_lantern", vermilion},
    {"store", "stall", violet},
    {"bowl", "treasure_bowl", vermilion},
    {"experience", "sleeper", azure},
    {"map", "map", gold},
    {"daily", "chores", jade},
    {"lamps", "sky_lamp", azure},
    {"hometown", "terrace", azure},
    {"rank", "rank_tablet", jade},
    {"salary", "gold_ingot", gold},
    {"login", "lotus_lamp", 0xf06a8a},
    {"long_login", "moon_calendar", azure},
    {"tower", "tower", vermilion},
    {"friend_fight", "helper", jade},
    {"hell_road", "nether_gate", violet},
    {"banquet", "meat", azure},
    {"boss", "ogre", 0x8a5ad0},
    {"rob_souls", "soul_jar", azure},
    {"match", "tripod", jade},
    {"arena", "drum", vermilion},
    {"guild_war", "crossed_flags", azure},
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
        {"main/talk_ground", 32, 240, "darkness below a talk", talkGround, {12, 100, 8, 40}},
        {"main/tip", kWidth, kHeight, "ground of a tip's icon", tipPlate},
        {"main/set_sound", 76, 76, "setting of the sound",
         [](Canvas& canvas) { settingCoin(canvas, findSymbol("drum"), vermilion); }},
        {"main/set_people", 76, 76, "setting of the other players",
         [](Canvas& canvas) { settingCoin(canvas, findSymbol("people"), azure); }},
        {"main/set_power", 76, 76, "setting that saves power",
         [](Canvas& canvas) { settingCoin(canvas, findSymbol("sky_lamp"), ember); }},
        {"main/set_seeds", 76, 76, "mark of the seeds",
         [](Canvas& canvas) { settingCoin(canvas, findSymbol("vegetable"), jade); }},
        {"main/chat", kWidth, kHeight, "opens the chat",
         [](Canvas& canvas) { functionButton(canvas, findSymbol("talk"), deepJade); }},
    };
    // Turns a table entry into a picture: the folder "main/" and the name "role" give "main/role",
    // in the common size of function buttons.
    const auto add = [&](const char* folder, const Function& function, const char* purpose) {
        pictures.push_back({std::string(folder) + function.name, kWidth, kHeight, purpose,
                            [&function](Canvas& canvas) {
                                // Keeps a reference to the entry and runs long after add() has
                                // returned. That works because both tables exist for the whole run
                                // of the program; a temporary Function passed to add() would be
                                // gone by then.
                                functionButton(canvas, findSymbol(function.symbol),
                                               function.colour);
                            }});
    };
    for (const Function& function : functions)
        add("main/", function, "function of the main screen; its name stands in the lower 25 px");
    // These go to another folder, so an action may have the same name as a function of the main
    // screen.
    for (const Function& action : actions)
        add("common/action/", action, "action with another player; its name as above");
    return pictures;
});
