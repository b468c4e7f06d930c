#include "tools/pictures/spirits.h"

#include "tools/painting/paths.h"
#include "tools/painting/shine.h"

using namespace palette;

namespace spirits {

void fire(Canvas& canvas, double x, double y, const Colour& colour, double scale) {
    const auto at = [&](const Path& path) { return moved(path, x, y, scale); };
    shine(canvas, x, y + 5 * scale, 86 * scale, colour, 0.85);
    const auto tongue = [&](double size, double top, double bottom, Paint::Colours colours) {
        canvas.fill(moved(outline("M0 -74 C10 -44 40 -30 38 6 C36 36 18 48 0 48 C-18 48 -36 36 "
                                  "-38 6 C-37 -10 -24 -18 -22 -38 C-10 -30 -6 -48 0 -74 Z"),
                          x, y, size * scale),
                    Paint::down(y + top * scale, y + bottom * scale, colours));
    };
    tongue(1.3, -96, 65, {colour.fade(0.5), colour, colour.mix(azure, 0.4)});
    tongue(0.96, -65, 47, {colour.mix(white, 0.3).fade(0.6), colour.mix(white, 0.55)});
    tongue(0.66, -49, 35, {white.fade(0.6), colour.mix(white, 0.85)});
    for (const double side : {-1.0, 1.0}) {
        canvas.fill(at(oval(side * 13, 10, 5, 7.4)), night);
        canvas.fill(at(disc(side * 13 + 1.6, 7, 1.9)), white);
        canvas.fill(at(oval(side * 22, 21, 5.5, 3)), vermilion.fade(0.35));
    }
    canvas.stroke(at(outline("M-6 24 Q0 30 6 24")), 2.6 * scale, night);
}

} // namespace spirits
