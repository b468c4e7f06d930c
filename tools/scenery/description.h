#pragma once

#include "tools/notation/source.h"
#include "tools/painting/palette.h"

#include <optional>

// The parsed descriptions of maps. notation.md describes their format.

/** A point of a map: x to the right, y upward from the lower edge. */
struct Spot {
    double x = 0, y = 0;
};

/** The field's text, or none. */
const std::string* find(const Entry& entry, std::string_view field);
std::string text(const Entry& entry, std::string_view field, std::string_view otherwise = "");
double number(const Entry& entry, std::string_view field, double otherwise = 0);
std::vector<double> numbers(const Entry& entry, std::string_view field);
Spot spot(const Entry& entry, std::string_view field, Spot otherwise = {});
Colour colour(const Entry& entry, std::string_view field, const Colour& otherwise);

/** The points "x,y x,y ..." at the end of the entry's name. */
std::vector<Spot> spots(const Entry& entry);
/** The name without its points. */
std::string title(const Entry& entry);

/** The colours of a place at some hour of the day. */
struct Light {
    std::string name;
    Colour zenith = 0, horizon = 0;
    Colour rock = 0;    // of the mountains
    Colour haze = 0;    // colour of very distant things
    Colour surface = 0; // light on near things; white leaves their colours unchanged
    Colour lamp = 0;    // of lanterns and windows

    /** The same colours for things in the foreground, which are in the shade. */
    Light inShade() const;
};

struct Descriptions {
    std::vector<Light> lights;
    std::vector<Entry> maps;

    const Light& light(const Entry& user) const;
};

/** The text files of a folder by name. */
std::vector<std::string> textsIn(const std::string& folder);
Descriptions readDescriptions(const std::vector<std::string>& files);
