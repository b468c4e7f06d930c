#pragma once

#include "tools/painting/palette.h"

#include <cairo.h>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

/** An outline: whoever is given a pen adds it to the pen's path. */
using Path = std::function<void(cairo_t*)>;

/** A colour or a gradient. */
class Paint {
public:
    Paint(const Colour& colour);

    using Colours = std::initializer_list<Colour>;
    /** Gradients whose colours stand at equal distances. */
    static Paint down(double top, double bottom, Colours colours);
    static Paint across(double left, double right, Colours colours);
    static Paint around(double x, double y, double radius, Colours colours);

    cairo_pattern_t* pattern() const { return handle.get(); }

private:
    Paint(cairo_pattern_t* owned, Colours colours);
    std::shared_ptr<cairo_pattern_t> handle;
};

/** A transparent picture to paint on. The pixels are premultiplied ARGB words, row by row. */
class Canvas {
public:
    Canvas(int width, int height);

    int width() const { return columns; }
    int height() const { return rows; }
    cairo_t* pen() const { return context.get(); }

    /** An empty canvas of the same size whose pen uses the same coordinates. */
    Canvas blank() const;

    void fill(const Path& path, const Paint& paint);
    void stroke(const Path& path, double thickness, const Paint& paint);
    void cover(const Paint& paint);
    /** Lays another canvas of any size over this one, pixel on pixel, from (x, y) on. */
    void draw(const Canvas& layer, double opacity = 1, double x = 0, double y = 0);
    /** Keeps only what lies inside the other canvas's painted area. */
    void keepInside(const Canvas& mask);
    /** Keeps only what lies outside the other canvas's painted area, moved by (x, y). */
    void keepOutside(const Canvas& mask, double x, double y);

    struct Area {
        int left, top, right, bottom; // right and bottom lie outside
    };
    Area whole() const { return {0, 0, columns, rows}; }
    /** The smallest area that holds everything painted, widened by a margin. */
    Area painted(int margin);

    /** Gives every pixel to a function (x, y, pixel&). */
    template <typename Function>
    void eachPixel(Function&& change) {
        eachPixel(whole(), change);
    }
    template <typename Function>
    void eachPixel(const Area& area, Function&& change) {
        uint32_t* pixels = touch();
        for (int y = area.top; y < area.bottom; ++y)
            for (int x = area.left; x < area.right; ++x) change(x, y, pixels[y * columns + x]);
    }

    /** As JPEG, for pictures without transparency, or as PNG, by the name. A PNG has its colours
     *  reduced as long as they change by less than `loss` of 255. By the usual loss nobody sees it;
     *  what is small or moves bears more. */
    void save(const std::string& file, double loss = kUnseen) const;
    static constexpr double kUnseen = 1, kInPassing = 4;

private:
    void saveJpeg(const std::string& file) const;
    void compose(const Canvas& other, cairo_operator_t operation, double x, double y);
    /** The pixels, for reading and writing past the pen. */
    uint32_t* touch();

    int columns, rows;
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface;
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context;
};

uint32_t toPixel(const Colour& colour);
