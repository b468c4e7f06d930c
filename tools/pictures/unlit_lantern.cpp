/*
 * Paints the lantern on a layer of its own and drains the colour there, so that what the canvas
 * already shows stays as it is.
 */
#include "tools/pictures/unlit_lantern.h"

#include "tools/painting/decoration.h"

void extinguish(Canvas& canvas) {
    canvas.eachPixel([](int, int, uint32_t& pixel) {
        const uint32_t alpha = pixel >> 24;
        // Green counts twice, and the sum over 4 stays within 255: white turns into 86, 102, 131.
        const uint32_t light = ((pixel >> 16 & 255) + 2 * (pixel >> 8 & 255) + (pixel & 255)) / 4;
        pixel = alpha << 24 | light * 86 / 255 << 16 | light * 102 / 255 << 8 | light * 131 / 255;
    });
}

void unlitLantern(Canvas& canvas, double x, double y, double size) {
    Canvas unlit = canvas.blank();
    landscape::lantern(unlit, x, y, size, 0);
    extinguish(unlit);
    canvas.draw(unlit);
}
