#pragma once

#include "tools/painting/canvas.h"

#include <optional>
#include <string_view>

/** The material of a part of a symbol. `main` and `shade` use the symbol's own colour. */
enum class Stuff { main, shade, steel, gold, wood, paper, ink, bone, red, leaf, light };

struct Part {
    Stuff stuff;
    const char* shape;    // an outline on a field of 96 by 96
    double thickness = 0; // of the stroke; 0 fills the shape
    bool twice = false;   // mirrored at the upright middle line
};

struct Symbol {
    std::string_view name;
    std::vector<Part> parts;
    double degrees = 0; // rotation around the middle
    /** An item without a colour of its own takes that of its quality. */
    std::optional<Colour> colour = {};
};

/** Items. */
const std::vector<Symbol>& thingSymbols();
/** Gems, each kind with its own cut. */
const std::vector<Symbol>& gemSymbols();
/** Values: money, food, points. */
const std::vector<Symbol>& valueSymbols();
/** Skills in battles. */
const std::vector<Symbol>& skillSymbols();
/** Functions of the main screen and actions with other players. */
const std::vector<Symbol>& functionSymbols();

const Symbol& symbolNamed(const std::vector<Symbol>& symbols, std::string_view name);

/** Paints the symbol over the whole canvas. */
void paintSymbol(Canvas& canvas, const Symbol& symbol, const Colour& colour);
