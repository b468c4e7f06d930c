#pragma once

#include "tools/painting/palette.h"

#include <cairo.h>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

/** An outline: a function that adds it to the path of a pen. */
using Path = std::function<void(cairo_t*)>;

/** A colour or a gradient. */
class Paint {
public:
    Paint(const Colour& colour);

    using Colours = std::initializer_list<Colour>;
    /** Gradients with evenly spaced colours. */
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

    /** An empty canvas of the same size; its pen uses the same coordinates. */
    Canvas blank() const;

    void fill(const Path& path, const Paint& paint);
    void stroke(const Path& path, double thickness, const Paint& paint);
    void cover(const Paint& paint);
    /** Draws another canvas of any size over this one, unscaled, with its corner at (x, y). */
    void draw(const Canvas& layer, double opacity = 1, double x = 0, double y = 0);
    /** Removes everything outside the painted area of the other canvas. */
    void keepInside(const Canvas& mask);
    /** Removes everything inside the painted area of the other canvas, which is moved by (x, y). */
    void keepOutside(const Canvas& mask, double x, double y);

    struct Area {
        int left, top, right, bottom; // right and bottom are exclusive
    };
    Area whole() const { return {0, 0, columns, rows}; }
    /** The smallest area with everything that was painted, plus a margin. */
    Area painted(int margin);

    /** Calls the function with each pixel: (x, y, pixel&). */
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

    /** Saves a JPEG file, for pictures without transparency, or a PNG file, depending on the name.
     *  The colours of a PNG file are reduced as long as the loss stays below `loss` (of 255). The
     *  default is invisible; small or moving pictures can lose more. */
    void save(const std::string& file, double loss = kUnseen) const;
    static constexpr double kUnseen = 1, kInPassing = 4;

private:
    void compose(const Canvas& other, cairo_operator_t operation, double x, double y);
    /** Direct access to the pixels, without the pen. */
    uint32_t* touch();

    int columns, rows;
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface;
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context;
};

uint32_t toPixel(const Colour& colour);
