#pragma once

#include <string>
#include <utility>
#include <vector>

/** A picture in SVG format for the documentation. */
class Drawing {
public:
    using Point = std::pair<double, double>; // from the upper left corner

    Drawing(int width, int height);
    void line(const std::vector<Point>& points, const char* colour, double width = 1);
    void box(Point corner, Point size, const char* colour);
    /** The anchor is "start", "middle" or "end". */
    void text(Point place, const std::string& words, int size = 13, const char* colour = "#dfe6ea",
              const char* anchor = "start");
    /** Does not write a file that has the same content already. */
    void save(const std::string& file) const;

private:
    std::string text_;
};
