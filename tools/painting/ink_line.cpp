/*
 * Surrounds the solid pixels of a picture with a soft-edged line: their mask is blurred, the blur
 * sets the strength of the ink, and the picture is drawn over the result.
 */
#include "tools/painting/ink_line.h"

#include "tools/painting/field.h"

void inkLine(Canvas& picture, double width, const Colour& colour) {
    // Three blur passes, each reaching `width` pixels, spread the mask at most this far.
    const Canvas::Area area = picture.painted(static_cast<int>(3 * width));
    if (area.right <= area.left || area.bottom <= area.top) return;
    Field<1> wide(area);
    // Light around a figure is no part of its shape.
    picture.eachPixel(area, [&](int x, int y, uint32_t pixel) {
        *wide.at(x, y) = pixel >> 24 > 200 ? 1.0f : 0.0f;
    });
    wide.soften(static_cast<int>(width));
    const uint32_t dark = toPixel(colour);
    Canvas line = picture.blank();
    line.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        // Ink is full from 0.225 on; along a straight edge the blur gives about 0.5, so no gap
        // opens there.
        const float part = std::clamp((*wide.at(x, y) - 0.1f) * 8, 0.0f, 1.0f);
        pixel = 0;
        for (int shift = 0; shift < 32; shift += 8)
            pixel |= static_cast<uint32_t>(static_cast<float>(dark >> shift & 255) * part) << shift;
    });
    line.draw(picture);
    picture = std::move(line);
}
