/*
 * Paints with cairo on a surface of 32-bit pixels and saves it as PNG or JPEG. Shapes are
 * functions that draw a path into the canvas's context, and a Paint gives their colour or
 * gradient. Whole canvases are combined pixel by pixel, whatever their transformations, while
 * painted and the writers read the pixels directly. Colours are stored multiplied by their alpha,
 * and all code that handles pixels here relies on that.
 */
#include "tools/painting/canvas.h"

#include "tools/painting/few_colours.h"
#include "tools/painting/png_file.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <jpeglib.h>
#include <stdexcept>

Paint::Paint(const Colour& colour)
    : handle(cairo_pattern_create_rgba(colour.red, colour.green, colour.blue, colour.alpha),
             cairo_pattern_destroy) {}

// Takes over the pattern and spreads the colours evenly: three are placed at 0, 0.5 and 1. For a
// single colour the maximum avoids a division by zero.
Paint::Paint(cairo_pattern_t* owned, Colours colours) : handle(owned, cairo_pattern_destroy) {
    double place = 0;
    const double step = 1.0 / std::max<size_t>(1, colours.size() - 1);
    for (const Colour& colour : colours) {
        cairo_pattern_add_color_stop_rgba(owned, place, colour.red, colour.green, colour.blue,
                                          colour.alpha);
        place += step;
    }
}

// The coordinates are those of the canvas's transformation when the paint is used. Above the top
// and below the bottom, the first and last colour continue.
Paint Paint::down(double top, double bottom, Colours colours) {
    return {cairo_pattern_create_linear(0, top, 0, bottom), colours};
}

Paint Paint::across(double left, double right, Colours colours) {
    return {cairo_pattern_create_linear(left, 0, right, 0), colours};
}

// The first colour is in the middle, the last at the radius and beyond.
Paint Paint::around(double x, double y, double radius, Colours colours) {
    return {cairo_pattern_create_radial(x, y, 0, x, y, radius), colours};
}

Canvas::Canvas(int width, int height)
    : columns(width), rows(height),
      surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
              cairo_surface_destroy),
      context(cairo_create(surface.get()), cairo_destroy) {
    cairo_set_line_join(pen(), CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(pen(), CAIRO_LINE_CAP_ROUND);
}

// The same size and transformation let a path land on the same pixels in both canvases, as a mask
// or a layer needs. The picture and the other settings of the pen aren't copied.
Canvas Canvas::blank() const {
    Canvas empty(columns, rows);
    cairo_matrix_t place;
    cairo_get_matrix(pen(), &place);
    cairo_set_matrix(empty.pen(), &place);
    return empty;
}

void Canvas::fill(const Path& path, const Paint& paint) {
    // Removes what an earlier path may have left, or it would be filled too.
    cairo_new_path(pen());
    path(pen());
    // The source is set after the path has run, so a transformation that the path leaves behind
    // also applies to the paint, and to later calls.
    cairo_set_source(pen(), paint.pattern());
    cairo_fill(pen());
}

void Canvas::stroke(const Path& path, double thickness, const Paint& paint) {
    cairo_new_path(pen());
    path(pen());
    cairo_set_line_width(pen(), thickness);
    cairo_set_source(pen(), paint.pattern());
    cairo_stroke(pen());
}

void Canvas::cover(const Paint& paint) {
    cairo_set_source(pen(), paint.pattern());
    cairo_paint(pen());
}

void Canvas::draw(const Canvas& layer, double opacity, double x, double y) {
    cairo_save(pen());
    // The layer's pixels already contain its transformation. Without this reset, a canvas scaled
    // by 2 would enlarge the layer once more. So x and y count pixels.
    cairo_identity_matrix(pen());
    cairo_set_source_surface(pen(), layer.surface.get(), x, y);
    cairo_paint_with_alpha(pen(), opacity);
    cairo_restore(pen());
}

// Each pixel is multiplied by the alpha of the mask: where that is 0.25, a quarter of the picture
// remains. The colours of the mask don't matter.
void Canvas::keepInside(const Canvas& mask) {
    compose(mask, CAIRO_OPERATOR_DEST_IN, 0, 0);
}

// The reverse: an alpha of 0.25 leaves three quarters. Where a shifted mask doesn't reach, the
// picture stays as it is.
void Canvas::keepOutside(const Canvas& mask, double x, double y) {
    compose(mask, CAIRO_OPERATOR_DEST_OUT, x, y);
}

void Canvas::compose(const Canvas& other, cairo_operator_t operation, double x, double y) {
    cairo_save(pen());
    cairo_identity_matrix(pen());
    cairo_set_operator(pen(), operation);
    cairo_set_source_surface(pen(), other.surface.get(), x, y);
    cairo_paint(pen());
    // This also brings back the normal operator; otherwise the next stroke would erase instead of
    // paint.
    cairo_restore(pen());
}

Canvas::Area Canvas::painted(int margin) {
    // Starts inside out, so that the first painted row sets all four sides. Right and bottom are
    // exclusive: pixels at x = 10 and 20 in row 5 give 10, 5, 21, 6.
    Area area = {columns, rows, 0, 0};
    const uint32_t* row = touch();
    for (int y = 0; y < rows; ++y, row += columns) {
        uint32_t all = 0; // of the bits in the row, because most rows are empty
        for (int x = 0; x < columns; ++x) all |= row[x];
        if (all == 0) continue;
        area.top = std::min(area.top, y);
        area.bottom = y + 1;
        // Only columns outside the area found so far are searched, and the assignment ends the
        // loop, as it does in the next one.
        for (int x = 0; x < area.left; ++x)
            if (row[x] != 0) area.left = x;
        for (int x = columns; x > area.right; --x)
            if (row[x - 1] != 0) area.right = x;
    }
    if (area.right == 0) return {0, 0, 0, 0};
    return {std::max(area.left - margin, 0), std::max(area.top - margin, 0),
            std::min(area.right + margin, columns), std::min(area.bottom + margin, rows)};
}

uint32_t* Canvas::touch() {
    // Completes pending drawing, so that the caller sees all of it. After more drawing, touch has
    // to be called again.
    cairo_surface_flush(surface.get());
    cairo_surface_mark_dirty(surface.get());
    return reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface.get()));
}

/** Layers of soft light and shade take strength from the colours below them; this gives it back. */
static std::vector<uint32_t> enriched(const uint32_t* pixels, size_t count) {
    constexpr float kStrength = 1.22f;
    std::vector<uint32_t> rich(pixels, pixels + count);
    for (uint32_t& pixel : rich) {
        const auto alpha = float(pixel >> 24), red = float(pixel >> 16 & 255),
                   green = float(pixel >> 8 & 255), blue = float(pixel & 255);
        // The weights add up to 1, so grey pixels stay as they are. The other channels move away
        // from the grey: 200, 100, 100 has the grey 130 and becomes 215, 93, 93.
        const float grey = 0.3f * red + 0.6f * green + 0.1f * blue;
        const auto part = [&](float value) {
            // No channel may exceed the alpha that it was multiplied by, so that is the upper
            // limit and not 255.
            return uint32_t(std::clamp(grey + (value - grey) * kStrength, 0.f, alpha) + 0.5f);
        };
        pixel = (pixel & 0xff000000) | part(red) << 16 | part(green) << 8 | part(blue);
    }
    return rich;
}

static void saveJpeg(const std::string& file, int columns, std::vector<uint32_t>& picture) {
    std::FILE* stream = std::fopen(file.c_str(), "wb");
    if (!stream) throw std::runtime_error(file + " cannot be written");
    jpeg_compress_struct encoder;
    jpeg_error_mgr errors;
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    jpeg_stdio_dest(&encoder, stream);
    encoder.image_width = unsigned(columns);
    encoder.image_height = unsigned(picture.size()) / unsigned(columns);
    encoder.input_components = 4;
    // The bytes of a pixel are blue, green, red and alpha on a little-endian machine. The alpha is
    // ignored, so transparent parts look as if they were on black.
    encoder.in_color_space = JCS_EXT_BGRX;
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, 84, true);
    jpeg_start_compress(&encoder, true);
    auto* row = reinterpret_cast<JSAMPROW>(picture.data());
    for (unsigned y = 0; y < encoder.image_height; ++y, row += columns * 4)
        jpeg_write_scanlines(&encoder, &row, 1);
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    std::fclose(stream);
}

void Canvas::save(const std::string& file, double loss) const {
    cairo_surface_flush(surface.get());
    // A copy is enriched, so the canvas keeps its colours and saving it twice doesn't strengthen
    // them twice.
    std::vector<uint32_t> picture =
        enriched(reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface.get())),
                 size_t(columns) * size_t(rows));
    if (file.ends_with(".jpg")) return saveJpeg(file, columns, picture);
    const FewColours reduced(picture);
    // The picture with few colours is used only if its error stays below the loss that the caller
    // accepts. JPEG files ignore that limit.
    if (reduced.error < loss)
        savePng(file, columns, reduced.pixels, reduced.colours);
    else
        savePng(file, columns, picture);
}

uint32_t toPixel(const Colour& colour) {
    const auto part = [](double value) {
        return static_cast<uint32_t>(std::clamp(value, 0.0, 1.0) * 255 + 0.5);
    };
    // Clamped before the multiplication, so that the result has the pixel format of the canvas.
    // Red 1, green 0.5, blue 0 with alpha 0.5 give 0x80804000.
    const double alpha = std::clamp(colour.alpha, 0.0, 1.0);
    return part(alpha) << 24 | part(colour.red * alpha) << 16 | part(colour.green * alpha) << 8 |
           part(colour.blue * alpha);
}
