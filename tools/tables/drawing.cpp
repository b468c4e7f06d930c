/*
 * Builds an SVG picture as one growing string. The constructor opens the root element and paints
 * the background, and line, box and text append an element each, so later shapes cover earlier
 * ones. Only save adds the closing tag, and to a copy, so drawing can go on afterwards.
 */
#include "tools/tables/drawing.h"

#include "framework/whole_file.h"

#include <cmath>
#include <filesystem>
#include <fstream>

namespace {

std::string number(double value) {
    // Rounds to whole pixels, 22.5 to 23 for example; std::to_string would write six decimals for
    // a double.
    return std::to_string(std::lround(value));
}

} // namespace

Drawing::Drawing(int width, int height)
    : text_("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 " + number(width) + " " +
            number(height) + "\" font-family=\"LXGW WenKai, Noto Sans CJK SC, sans-serif\">\n") {
    box({0, 0}, {width, height}, "#14222c");
}

void Drawing::line(const std::vector<Point>& points, const char* colour, double width) {
    // SVG fills the area of a polyline unless told otherwise, hence the fill of "none".
    text_ += "<polyline fill=\"none\" stroke=\"" + std::string(colour) + "\" stroke-width=\"" +
             number(width) + "\" points=\"";
    for (const auto& [x, y] : points) text_ += number(x) + "," + number(y) + " ";
    text_ += "\"/>\n";
}

void Drawing::box(Point corner, Point size, const char* colour) {
    text_ += "<rect x=\"" + number(corner.first) + "\" y=\"" + number(corner.second) +
             "\" width=\"" + number(size.first) + "\" height=\"" + number(size.second) +
             "\" fill=\"" + colour + "\"/>\n";
}

void Drawing::text(Point place, const std::string& words, int size, const char* colour,
                   const char* anchor) {
    text_ += "<text x=\"" + number(place.first) + "\" y=\"" + number(place.second) +
             "\" font-size=\"" + number(size) + "\" fill=\"" + colour + "\" text-anchor=\"" +
             anchor + "\">" + words + "</text>\n";
}

void Drawing::save(const std::string& file) const {
    const std::string whole = text_ + "</svg>\n";
    // The comparison must come first, because opening the stream empties the file.
    if (!std::filesystem::exists(file) || PYX::WholeFile(file) != whole)
        std::ofstream(file) << whole;
}
