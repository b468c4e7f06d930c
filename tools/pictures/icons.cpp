/*
 * Lists square icons named by kind and name, and paints them in three layouts: a thing on a lit
 * tile, a bare symbol for use beside text or amounts, and a symbol on a round medallion. The
 * tables decide which icons exist and in what light, while the shapes come from symbol lists
 * looked up by name or position. The painters run after the list has been built and mostly hold
 * references to symbols, so those lists must stay alive and in place.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

#include <algorithm>
#include <tuple>
#include <utility>

using namespace palette;

/** The light behind items of the qualities 1 to 5. */
static constexpr Colour qualities[] = {0x8cb4c8, 0x45b06c, 0x3f8ce0, 0x9a62dc, 0xf09230};

/** The colours of the gems, by their kind. */
static constexpr Colour gems[] = {0xa4b456, 0x45b06c, 0x3f8ce0, 0x9a62dc, 0xf06a3a};

/** A dark tile lit from behind the symbol. */
static void tile(Canvas& canvas, const Path& shape, const Colour& light) {
    canvas.fill(shape, Paint::around(48, 44, 62,
                                     {light.mix(slate, 0.1), light.mix(ink, 0.4),
                                      light.mix(ink, 0.7), night}));
    // The wisps get a sheet of their own so that the blur leaves the tile alone. The blur also
    // spreads them past the edge, so the mask has to come after it.
    Canvas wisps = canvas.blank();
    // The four strokes start 18 apart, at heights 26 to 80, and turn from -12 to 15 in steps of 9,
    // so they do not run parallel.
    for (int wisp = 0; wisp < 4; ++wisp)
        wisps.stroke(
            moved(outline("M-50 0 C-20 -22 10 18 50 -8"), 48, 26 + wisp * 18, 1, wisp * 9 - 12), 5,
            light.mix(white, 0.4).fade(0.22));
    blur(wisps, 4);
    Canvas mask = canvas.blank();
    mask.fill(shape, white);
    wisps.keepInside(mask);
    canvas.draw(wisps);
    grain(canvas, 0.06);
    canvas.stroke(shape, 1.5, night);
}

/** A thing in its own colours, before the light of its quality. */
static void thingIcon(Canvas& canvas, const Symbol& symbol, const Colour& light, bool isPrecious) {
    paintTile(canvas, light, isPrecious);
    constexpr int kSize = 82;
    // The symbol is painted on a canvas of 82 and set on one of 96 at 7, 6, one pixel above the
    // middle. The larger sheet gives the blurred aura room around it.
    Canvas drawn(kSize, kSize), thing = canvas.blank();
    paintSymbol(drawn, symbol, symbol.colour.value_or(light));
    thing.draw(drawn, 1, (96 - kSize) / 2.0, (96 - kSize) / 2.0 - 1);
    // The aura is made from the finished thing but drawn before it, so that it shows only around
    // the outline and through clear parts.
    Canvas aura = silhouette(thing, light.mix(white, 0.45));
    blur(aura, 6);
    canvas.draw(aura, 0.6);
    canvas.draw(thing);
    if (isPrecious) glint(canvas, 70, 26, 8);
}

// Paints no tile, so the background stays clear. The colour given is a fallback for symbols that
// have none of their own; the canvas of 56 leaves 4 at each side of an icon of 64.
static void valueIcon(Canvas& canvas, const Symbol& symbol, const Colour& colour = gold) {
    Canvas thing(56, 56);
    paintSymbol(thing, symbol, symbol.colour.value_or(colour));
    canvas.draw(thing, 1, 4, 2);
}

static void skillIcon(Canvas& canvas, const Symbol& symbol) {
    const Colour colour = symbol.colour.value_or(gold);
    tile(canvas, disc(48, 48, 42), colour);
    Canvas sign(66, 66);
    paintSymbol(sign, symbol, colour);
    canvas.draw(sign, 1, 15, 14);
    // The wire's radius of 42.5 lies on the rim of the tile at 42, so it is drawn last to cover
    // that edge.
    ornaments::wire(canvas, disc(48, 48, 42.5), 4);
}

/** The skills that stand for the slots of the cemetery's secrets. */
static constexpr const char* kSlotSkills[] = {"shine",  "slash", "gale", "embers",
                                              "shadow", "curse", "twin", "thunder"};

/** The qualities in which a thing exists as an item: the build stops if a record names another. */
static constexpr std::pair<const char*, std::string_view> kQualities[] = {
    {"soul", "12345"},
    {"pill", "12345"},
    {"swift_pill", "12345"},
    {"sprouting_pill", "12345"},
    {"heart_pill", "12345"},
    {"chest", "12345"},
    {"bag", "12345"},
    {"cookbook", "12345"},
    {"scroll", "1234"},
    {"book", "234"},
    {"cake", "13"},
    {"notes", "12"},
    {"soup", "24"},
    {"talisman", "4"},
    {"ledger", "1"},
    {"ore", "4"},
    {"tea", "2"},
    {"wick", "1"},
    {"lunch", "2"},
    {"dumplings", "1"},
    {"pot", "5"},
    {"shard_east", "3"},
    {"shard_south", "3"},
    {"shard_west", "3"},
    {"string", "2"},
    {"eye", "1"},
    {"fish", "1"},
};

/** Values that only stand beside amounts, and never on the tile of an item. */
static constexpr std::string_view kNoItems[] = {"experience", "skill_point", "bag_space",
                                                "power_up", "power_down"};

/** Functions that questions are about, in the light of their buttons. */
static constexpr std::pair<std::string_view, Colour> kMatters[] = {
    {"anvil", ember},      {"drum", vermilion},  {"house", jade},    {"key", jade},
    {"errand", vermilion}, {"ogre", 0x8a5ad0},   {"sleeper", azure}, {"soul_jar", azure},
    {"stall", violet},     {"tower", vermilion},
};

/** What a tip is about if that is no value, with the colour of those that have none. */
static const std::tuple<std::string_view, const std::vector<Symbol>& (*)(), Colour> kTips[] = {
    {"chest", thingSymbols, gold},        {"scroll", thingSymbols, gold},
    {"soul", thingSymbols, qualities[2]}, {"robe", equipmentSigns, qualities[2]},
    {"octagon", gemSymbols, gems[2]},
};

static const Room icons([]() -> Pictures {
    Pictures pictures;
    const auto add = [&](const char* kind, std::string name, int size, const char* purpose,
                         auto paint) {
        // The inner brackets make the sum start from a std::string, since two plain character
        // pointers cannot be added. An item "soul1" becomes "icon/item/soul1".
        pictures.push_back({"icon/" + (kind + ("/" + name)), size, size, purpose, paint});
    };
    for (const auto& [name, existing] : kQualities)
        for (const char quality : existing)
            add("item", std::string(name) + quality, 96, "item in the light of its quality",
                [&symbol = symbolNamed(thingSymbols(), name), quality](Canvas& canvas) {
                    // Qualities are characters: '4' - '1' = 3 picks the fourth light, and '4' and
                    // '5' count as precious, which adds the glint.
                    thingIcon(canvas, symbol, qualities[quality - '1'], quality > '3');
                });
    // gemSymbols() must hold at least as many entries as gems, in the same order, because one
    // index serves both.
    for (size_t kind = 0; kind < std::size(gems); ++kind)
        add("item", "gem" + std::to_string(kind + 1), 96, "gem, by its kind",
            [kind](Canvas& canvas) { thingIcon(canvas, gemSymbols()[kind], gems[kind], true); });
    for (const Symbol& symbol : valueSymbols()) {
        add("value", std::string(symbol.name), 64, "kind of value beside an amount",
            [&symbol](Canvas& canvas) { valueIcon(canvas, symbol); });
        // Skips just the item; the small value icon has already been added.
        if (std::ranges::find(kNoItems, symbol.name) != std::end(kNoItems)) continue;
        add("item", std::string(symbol.name), 96, "item or activity that gives this value",
            [&symbol](Canvas& canvas) {
                // A symbol without a colour of its own is painted in this dimmed gold too, since
                // thingIcon falls back to the light.
                thingIcon(canvas, symbol, symbol.colour.value_or(gold).mix(dusk, 0.6), false);
            });
    }
    // The colour is copied into the painter while the symbol is kept by reference, found once as
    // the list is built.
    for (const auto& [name, light] : kMatters)
        add("matter", std::string(name), 96, "function that a question is about",
            [&symbol = symbolNamed(functionSymbols(), name), light = light](Canvas& canvas) {
                thingIcon(canvas, symbol, light, false);
            });
    // The table holds functions rather than lists, so a symbol list is first asked for here and
    // not while the table is set up.
    for (const auto& [name, symbols, colour] : kTips)
        add("tip", std::string(name), 64, "thing that a tip is about",
            [&symbol = symbolNamed(symbols(), name), colour = colour](Canvas& canvas) {
                valueIcon(canvas, symbol, colour);
            });
    for (const Symbol& symbol : skillSymbols())
        add("skill", std::string(symbol.name), 96, "skill",
            [&symbol](Canvas& canvas) { skillIcon(canvas, symbol); });
    // The position in kSlotSkills is the slot's number: "slot1" shows the sign of "slash".
    // Reordering the names changes what existing icons show.
    for (size_t slot = 0; slot < std::size(kSlotSkills); ++slot)
        add("skill", "slot" + std::to_string(slot), 96, "slot of a secret of the cemetery",
            [slot](Canvas& canvas) {
                skillIcon(canvas, symbolNamed(skillSymbols(), kSlotSkills[slot]));
            });
    return pictures;
});
