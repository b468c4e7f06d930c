/*
 * Paints the small signs that lie over or beside other pictures: locks, seals, stars, medals,
 * coins and quest marks. The painters work from back to front, and several hand a shape to
 * metal(), which adds the shadow and the raised edge. At start-up a static Room just registers a
 * function; gallery() calls it later to build the list of names, sizes and painters, and the
 * painting itself comes later still. Symbols are looked up by name, so one that is renamed in its
 * table has to be renamed here too.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

#include <cmath>
#include <numbers>
#include <utility>

using namespace palette;

// The body gets a canvas of its own, so that emboss() works on this shape and not on what has
// already been painted. The shading runs over the height of the canvas, not of the shape: a seal
// from y 6 to 42 on an icon of 96 goes from about 6% to 44% of the way from light to dark.
static void metal(Canvas& canvas, const Path& shape, const Colour& light, const Colour& dark) {
    glow(canvas, moved(shape, 0, 2), 3, black.fade(0.8));
    Canvas body = canvas.blank();
    body.fill(shape, Paint::down(0, canvas.height(), {light, dark}));
    emboss(body, 3, 1);
    canvas.draw(body);
}

/** A padlock of brass. */
static void padlock(Canvas& canvas) {
    // The shackle ends at y 46, two units below the upper edge of the body at 44. It has to be
    // painted first, so that the body hides its ends.
    const Path shackle = outline("M31 46 L31 34 C31 8 65 8 65 34 L65 46");
    canvas.stroke(moved(shackle, 0, 2), 13, black.fade(0.5));
    canvas.stroke(shackle, 10, Paint::across(26, 70, {slate, white, ash, slate}));
    metal(canvas, outline("M20 44 L76 44 L79 50 L77 80 C74 88 22 88 19 80 L17 50 Z"), paleGold,
          bronze);
    canvas.stroke(outline("M24 52 L72 52"), 2, bronze.mix(night, 0.3));
    canvas.fill(both(disc(48, 62, 6), outline("M45 64 L51 64 L54 78 L42 78 Z")),
                bronze.mix(night, 0.75));
}

/** Covers an icon that can't be used yet. */
static void lock(Canvas& canvas) {
    canvas.fill(box(4, 4, 88, 88, 8), night.fade(0.62));
    padlock(canvas);
}

/** The lid of a compartment, with a keyhole. Many of them lie side by side in a bag. */
static void lid(Canvas& canvas) {
    const Colour wood = Colour(0x5a2a22);
    Canvas panel = canvas.blank();
    panel.fill(box(5, 5, 86, 86, 7),
               Paint::down(5, 91, {wood.mix(gold, 0.16), wood, wood.mix(night, 0.45)}));
    emboss(panel, 4, 0.9);
    canvas.draw(panel);
    // A broad dark line with a thin gold one inside it, set half a unit lower, reads as a groove
    // in the wood.
    canvas.stroke(box(16, 16, 64, 64, 5), 2.5, night.fade(0.55));
    canvas.stroke(box(17, 17.5, 62, 62, 5), 1, gold.fade(0.45));
    metal(canvas, outline("M48 29 C60 32 62 46 57 58 L48 68 L39 58 C34 46 36 32 48 29 Z"), gold,
          bronze);
    canvas.fill(both(disc(48, 44, 4.5), outline("M46 46 L50 46 L52 57 L44 57 Z")), night);
}

// The two bars of the plus cross at 48, 48. Joined by both(), they reach metal() as one shape and
// share one shadow.
static void hole(Canvas& canvas) {
    canvas.fill(disc(48, 48, 36), Paint::around(48, 48, 38, {night, night, ink, slate}));
    ornaments::wire(canvas, disc(48, 48, 37), 4);
    metal(canvas, both(box(43, 30, 10, 36, 3), box(30, 43, 36, 10, 3)), paleJade, deepJade);
}

/** A closed hole in equipment. */
static void keyhole(Canvas& canvas) {
    canvas.fill(disc(48, 48, 36), Paint::around(48, 48, 38, {ink, ink, night, slate}));
    ornaments::wire(canvas, disc(48, 48, 37), 3);
    // Cairo applies the last of these transformations first, so the padlock shrinks around the
    // centre of the icon: the foot of its shackle at x 31 comes to 48 - 17 * 0.62 = 37.46.
    // Restoring the pen keeps the scale from whatever is painted next.
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), 48, 48);
    cairo_scale(canvas.pen(), 0.62, 0.62);
    cairo_translate(canvas.pen(), -48, -48);
    padlock(canvas);
    cairo_restore(canvas.pen());
}

/** A seal in the upper right corner of an icon, where there is no text. */
static void seal(Canvas& canvas, const Colour& colour, const char* sign) {
    // The sign is given in coordinates of the icon, not of the seal, so it has to stay within this
    // disc: x 54 to 90 and y 6 to 42.
    metal(canvas, disc(72, 24, 18), colour, colour.mix(night, 0.6));
    canvas.stroke(outline(sign), 5, white);
}

// The star is drawn on a grid of 28 units, so its proportions hold at other widths. Both states
// share the same body, and the glow alone is left out when it isn't lit.
static void starMark(Canvas& canvas, bool lit) {
    const double size = canvas.width() / 28.0;
    const Path body = star(14 * size, 14.5 * size, 12 * size, 5.4 * size, 5);
    if (lit) glow(canvas, body, 2 * size, ember.fade(0.9));
    metal(canvas, body, lit ? paleGold : dusk, lit ? ember : ink);
}

/** A place for a seal on a picture, which stays visible through it. */
static void emptySeal(Canvas& canvas) {
    // It has the centre of seal(), so the two can take each other's place. The dark stroke reaches
    // from radius 11 to 17, within the seal's 18, and leaves a dark edge of 1.5 on both sides of
    // the gold one, which sets the ring off from a bright picture.
    const Path ring = disc(72, 24, 14);
    canvas.fill(ring, night.fade(0.35));
    canvas.stroke(ring, 6, night.fade(0.8));
    canvas.stroke(ring, 3, paleGold);
}

/** A star of a victory, cut like a gem, or its place above the ribbon. */
static void victoryStar(Canvas& canvas, bool lit) {
    constexpr int kCorners = 10;
    constexpr double kRound = 2 * std::numbers::pi;
    const double middle = canvas.width() / 2.0, y = middle + 2;
    // Corners are counted clockwise from the top; even ones are tips, odd ones the notches between
    // them. At a width of 128, corner 0 lies at 64, 11 and corner 1 near 80, 44. Number 10 falls
    // on corner 0 again, which closes the last facet. The radii must match those of the whole star
    // below.
    const auto corner = [&](int number) {
        const double reach = number % 2 ? 27 : 55, turn = kRound * number / kCorners;
        return std::pair{middle + reach * std::sin(turn), y - reach * std::cos(turn)};
    };
    const Path whole = star(middle, y, 55, 27, kCorners / 2);
    if (lit) glow(canvas, whole, 9, ember.fade(0.9));
    Canvas cut = canvas.blank();
    const Colour light = lit ? paleGold.mix(white, 0.25) : dusk, dark = lit ? ember : ink;
    cut.stroke(whole, 6, dark.mix(light, 0.3)); // blunt tips
    // Each facet is a triangle from the middle to two neighbouring corners, so every tip consists
    // of two of them. They cover the inner half of the stroke above, which leaves a rim of about
    // 3.
    for (int side = 0; side < kCorners; ++side) {
        // The light comes from the top left.
        const double facing = std::cos(kRound * (side + 0.5) / kCorners + 0.7);
        const Path facet = [=](cairo_t* pen) {
            cairo_move_to(pen, middle, y);
            for (const int end : {side, side + 1}) {
                const auto [across, down] = corner(end);
                cairo_line_to(pen, across, down);
            }
            cairo_close_path(pen);
        };
        // The share of light stays between 0.05 and 0.95. The facet before a tip, clockwise, has
        // an odd number and gets 0.3 more, which makes a ridge along the tip: at the top the left
        // facet (9) comes to about 0.93 and the right one (0) to 0.51.
        const Colour colour = dark.mix(light, 0.35 + 0.3 * facing + (side % 2 ? 0.3 : 0));
        cut.fill(facet, colour);
        cut.stroke(facet, 1, colour); // no gaps
    }
    brushwork(cut, lit ? 0.5 : 0.2);
    // The star is made transparent as a whole. Facets painted transparently one by one would show
    // where their strokes overlap.
    canvas.draw(cut, lit ? 1 : 0.85);
}

static void medal(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    const double middle = canvas.width() / 2.0;
    canvas.fill(disc(middle, middle, middle - 4),
                Paint::around(middle, middle * 0.8, middle,
                              {colour.mix(slate, 0.3), colour.mix(ink, 0.7), night}));
    ornaments::wire(canvas, disc(middle, middle, middle - 5), 4);
    // The symbol takes two thirds of the width and is centred: on an icon of 96 its canvas
    // measures 64 and starts at 16.
    const int size = canvas.width() * 2 / 3;
    Canvas sign(size, size);
    paintSymbol(sign, symbol, colour);
    canvas.draw(sign, 1, middle - size / 2.0, middle - size / 2.0);
}

// As metal() shades over the height of the picture, the coins differ in tone: the one at y 22 of
// 120 is about 18% ember in its middle, the lowest one at 92 about 77%.
static void coins(Canvas& canvas) {
    for (const auto& [x, y] :
         {std::pair(40, 84), {80, 92}, {120, 82}, {60, 50}, {102, 46}, {82, 22}}) {
        metal(canvas, disc(x, y, 17), paleGold, ember);
        canvas.fill(box(x - 5, y - 5, 10, 10, 1), bronze);
    }
}

static void times(Canvas& canvas, int multiplier) {
    const Path text = lettering("×" + std::to_string(multiplier), 32, 22, 34);
    glow(canvas, text, 3, vermilion, 5);
    canvas.fill(text, Paint::down(4, 40, {white, paleGold, ember}));
}

/** The mark above the head of somebody with a quest. */
static void questMark(Canvas& canvas, const char* sign, const Colour& light, const Colour& dark) {
    const Path text = lettering(sign, 32, 32, 52);
    // Stroke and fill share one paint, so the sign grows bolder by a unit all around without a
    // visible outline.
    const Paint paint = Paint::down(8, 56, {light, dark});
    glow(canvas, text, 2, night, 10);
    canvas.stroke(text, 2, paint);
    canvas.fill(text, paint);
}

// The function captures nothing, which lets it convert to the plain pointer that Room takes. The
// centre of the name shade, x 44 to 52, lies in the straight part of its box between 27 and 69, so
// stretching leaves the round ends as they are.
static const Room gameMarks([]() -> Pictures {
    Pictures pictures = {
        {"common/mark/quest_offer", 64, 64, "this character offers a quest",
         [](Canvas& canvas) { questMark(canvas, "!", paleGold, ember); }},
        {"common/mark/quest_underway", 64, 64, "an accepted quest that is not finished",
         [](Canvas& canvas) { questMark(canvas, "?", mist, ash); }},
        {"common/mark/quest_done", 64, 64, "a quest that can be handed in",
         [](Canvas& canvas) { questMark(canvas, "?", paleGold, ember); }},
        {"common/mark/name_shade",
         96,
         40,
         "behind the name of somebody on the map",
         [](Canvas& canvas) { glow(canvas, box(20, 13, 56, 14, 7), 8, night, 2); },
         {44, 19, 8, 2}},
        {"common/mark/lock", 96, 96, "covers an icon that can't be used yet", lock},
        {"common/mark/padlock", 96, 96, "somebody needs his password", padlock},
        {"common/mark/hole", 96, 96, "a place that can be opened", hole},
        {"common/mark/lid", 96, 96, "covers a place in a bag that is closed", lid},
        {"common/mark/keyhole", 96, 96, "a slot that can be opened", keyhole},
        {"common/mark/chosen", 96, 96, "frame of a selected icon",
         [](Canvas& canvas) { seal(canvas, 0x4fb56c, "M63 24 L70 31 L82 16"); }},
        {"common/mark/not_chosen", 96, 96, "the same, not selected", emptySeal},
        {"common/mark/barred", 96, 96, "the same, can't be selected",
         [](Canvas& canvas) { seal(canvas, vermilion, "M64 16 L80 32 M80 16 L64 32"); }},
        {"common/mark/star", 28, 28, "a star that was earned",
         [](Canvas& canvas) { starMark(canvas, true); }},
        {"common/mark/star_dark", 28, 28, "a star still to be earned",
         [](Canvas& canvas) { starMark(canvas, false); }},
        {"common/mark/fight", 96, 96, "news of a fight",
         [](Canvas& canvas) {
             medal(canvas, symbolNamed(equipmentSigns(), "daggers"), vermilion);
         }},
        {"common/mark/souls", 96, 96, "news of souls",
         [](Canvas& canvas) { medal(canvas, symbolNamed(thingSymbols(), "soul"), jade); }},
        {"fight/star", 128, 128, "star for a victory",
         [](Canvas& canvas) { victoryStar(canvas, true); }},
        {"fight/star_dark", 128, 128, "place of a star that was not earned",
         [](Canvas& canvas) { victoryStar(canvas, false); }},
    };
    // A name's position in the list gives both the number of its file and its colour. Repeated
    // names therefore hold a place, and a name put in or taken out would shift all files after it.
    const auto medals = [&](const std::string& file, int first, const char* purpose,
                            const std::vector<Symbol>& symbols,
                            std::initializer_list<const char*> names, auto paint) {
        const Colour colours[] = {mist, jade, azure, violet, gold, ember, vermilion, paleJade};
        int number = 0;
        for (const char* name : names) {
            const Symbol& symbol = symbolNamed(symbols, name);
            // The eight colours start over: "water" at position 8 is mist again, and the second
            // "ghost_crystal" at 15 is paleJade where the first at 2 is azure.
            const Colour colour = colours[number % std::size(colours)];
            // The painter keeps a reference to the symbol in its table, not a copy, so the table
            // has to outlive the pictures. The colour is copied, as it ends with this round of the
            // loop.
            pictures.push_back({file + std::to_string(first + number++), 96, 96, purpose,
                                [=, &symbol](Canvas& canvas) { paint(canvas, symbol, colour); }});
        }
    };
    // The icons shown beside amounts, indexed by the kind of value. Not all kinds are used.
    medals("guild/prize", 0, "prize of the guild's lottery", valueSymbols(),
           {"paper_money",   "gold_ingot",  "ghost_crystal", "prestige",   "prestige",
            "prestige",      "prestige",    "prestige",      "water",      "rice",
            "vegetable",     "fish",        "meat",          "recipe",     "forge_stone",
            "ghost_crystal", "sky_soul",    "skill_point",   "bag_space",  "sky_lamp",
            "earth_soul",    "stamina",     "prestige",      "experience", "phosphor",
            "life_soul",     "contribution"},
           medal);
    pictures.push_back({"home/coins", 160, 120, "coins for a lucky bonus", coins});
    // The multiplier is captured by value, since the loop is long over when the picture gets
    // painted.
    for (int multiplier : {2, 3, 4})
        pictures.push_back({"home/double" + std::to_string(multiplier), 64, 44,
                            "factor for the next yield of the mine",
                            [multiplier](Canvas& canvas) { times(canvas, multiplier); }});
    return pictures;
});
