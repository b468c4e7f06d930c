#include "effects.h"
#include "gallery.h"
#include "ornaments.h"
#include "paths.h"
#include "symbols.h"

using namespace palette;

/// The colours that stand for the qualities 1 to 5.
static constexpr Colour qualities[] = {0xb9c4c4, 0x4fb56c, azure, violet, 0xf09a34};

/// A dark tile lit from behind the symbol.
static void tile(Canvas& canvas, const Path& shape, const Colour& light) {
    canvas.fill(shape, Paint::around(48, 44, 62,
                                     {light.mix(slate, 0.25), light.mix(ink, 0.66), ink, night}));
    Canvas wisps = canvas.blank();
    for (int wisp = 0; wisp < 4; ++wisp)
        wisps.stroke(
            moved(outline("M-50 0 C-20 -22 10 18 50 -8"), 48, 26 + wisp * 18, 1, wisp * 9 - 12), 5,
            light.mix(white, 0.4).fade(0.22));
    blur(wisps, 4);
    Canvas mask = canvas.blank();
    mask.fill(shape, white);
    wisps.keepInside(mask);
    canvas.draw(wisps);
    grain(canvas, 0.12);
    canvas.stroke(shape, 1.5, night);
}

static void thingIcon(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    tile(canvas, box(4, 4, 88, 88, 8), colour);
    Canvas thing(76, 76);
    paintSymbol(thing, symbol, colour);
    canvas.draw(thing, 1, 10, 9);
}

static void valueIcon(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    Canvas thing(56, 56);
    paintSymbol(thing, symbol, colour);
    canvas.draw(thing, 1, 4, 2);
}

static void skillIcon(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    tile(canvas, disc(48, 48, 42), colour);
    Canvas sign(66, 66);
    paintSymbol(sign, symbol, colour);
    canvas.draw(sign, 1, 15, 14);
    ornaments::wire(canvas, disc(48, 48, 42.5), 4);
}

Pictures icons() {
    Pictures pictures;
    for (const Symbol& symbol : thingSymbols())
        for (int quality = 1; quality <= 5; ++quality)
            pictures.push_back({"icon/item/" + std::string(symbol.name) + std::to_string(quality),
                                96, 96, "item in the colour of its quality",
                                [&symbol, quality](Canvas& canvas) {
                                    thingIcon(canvas, symbol, qualities[quality - 1]);
                                }});
    struct Kind {
        std::string_view name;
        Colour colour;
    };
    const Kind values[] = {
        {"ghost_crystal", 0x7ff0d0}, {"water", azure},         {"rice", azure},
        {"fish", 0x6fb2c8},          {"recipe", bronze},       {"forge_stone", 0xb8876a},
        {"sky_soul", azure},         {"earth_soul", 0x9a8a52}, {"skill_point", vermilion},
        {"bag_space", jade},         {"stamina", 0x6fe06a},    {"prestige", vermilion},
        {"experience", 0x9f7bf0},    {"phosphor", 0x8af06a},   {"life_soul", 0xf06a8a},
        {"contribution", vermilion}};
    for (const Symbol& symbol : valueSymbols()) {
        Colour colour = gold;
        for (const Kind& kind : values)
            if (kind.name == symbol.name) colour = kind.colour;
        pictures.push_back(
            {"icon/value/" + std::string(symbol.name), 64, 64, "what is counted",
             [&symbol, colour](Canvas& canvas) { valueIcon(canvas, symbol, colour); }});
    }
    const Colour arts[] = {0xff7a3a, 0xd8e4e8, 0xf4d04a, 0x86d2f4, 0x8fc84a, gold,
                           0x6fe0a0, 0x9fe0d0, violet,   0xff9a45, 0xc04a8a, 0xb07a4a};
    for (size_t number = 0; number < skillSymbols().size(); ++number)
        pictures.push_back({"icon/skill/" + std::string(skillSymbols()[number].name), 96, 96,
                            "skill", [number, colour = arts[number]](Canvas& canvas) {
                                skillIcon(canvas, skillSymbols()[number], colour);
                            }});
    return pictures;
}
