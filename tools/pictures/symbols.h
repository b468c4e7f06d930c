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
    double scale = 1; // below 1 for parts that leave their field
};

/** Items that are no equipment. */
const std::vector<Symbol>& thingSymbols();
/** Plain equipment, as a sign for something else. */
const std::vector<Symbol>& equipmentSigns();
/** Gems, each kind with its own cut. */
const std::vector<Symbol>& gemSymbols();
/** Values: money, food, points. */
const std::vector<Symbol>& valueSymbols();
/** Skills in battles. */
const std::vector<Symbol>& skillSymbols();
/** Functions of the main screen and actions with other players. */
const std::vector<Symbol>& functionSymbols();

const Symbol& symbolNamed(const std::vector<Symbol>& symbols, std::string_view name);

/** A gradient over the shape, with light from the top left. */
Paint litFrom(const Path& shape, cairo_t* pen, const Colour& light, const Colour& dark);

/** Paints a part, whose outline is given, on an empty layer. */
using PaintPart = std::function<void(Canvas& layer, const Part& part, const Path& shape)>;
/** Paints the parts over the whole canvas, with contours, relief, light and a shadow. */
void paintParts(Canvas& canvas, const std::vector<Part>& parts, double degrees,
                const PaintPart& paintPart);

/** The tile of an item, 96 wide and high. */
extern const Path kTile;
/** Paints the tile in the light of a quality; precious things send out rays. */
void paintTile(Canvas& canvas, const Colour& light, bool isPrecious);
/** A star of light on something that shines. */
void glint(Canvas& canvas, double x, double y, double size);
/** The silhouette of a thing in one colour. */
Canvas silhouette(const Canvas& thing, const Colour& colour);

/** Paints the symbol over the whole canvas. */
void paintSymbol(Canvas& canvas, const Symbol& symbol, const Colour& colour);
