#include "tools/pictures/decoration.h"
#include "tools/pictures/effects.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/paths.h"

using namespace palette;

/** The shape of a formation as it stands in the dialog: rows of three, the first one before the
 *  enemy. */
static void formation(Canvas& canvas, int layout, const char* name) {
    constexpr int kPlaces = 10, kAcross = 3;
    const Path body = plaque(5, 5, 166, 206, 12);
    canvas.fill(body, Paint::down(5, 211, {slate, ink, night}));
    ornaments::wire(canvas, body, 3);
    canvas.stroke(outline("M74 27 L88 18 L102 27"), 4, vermilion);
    for (int place = 0; place < kPlaces; ++place) {
        const double x = 44 + 44 * (place % kAcross), y = 47 + 34 * (place / kAcross);
        if (layout >> place & 1)
            landscape::lantern(canvas, x, y, 22);
        else
            canvas.fill(disc(x, y, 4), dusk.fade(0.6));
    }
    const Path text = lettering(name, 88, 187, 26);
    canvas.stroke(text, 4, night);
    canvas.fill(text, Paint::down(172, 202, {white, paleGold, gold}));
}

/** A stamp on the formation that fights. */
static void fightSeal(Canvas& canvas) {
    Canvas stamp = canvas.blank();
    stamp.fill(box(6, 6, 76, 76, 10), vermilion);
    stamp.stroke(box(13, 13, 62, 62, 5), 2.5, moon);
    stamp.fill(lettering("出战", 44, 45, 27), moon);
    fray(stamp, 1.5, 5, 11);
    glow(canvas, box(6, 8, 76, 76, 10), 3, black.fade(0.6));
    canvas.draw(stamp);
}

Pictures formations() {
    Pictures pictures = {
        {"formation/fights", 88, 88, "lies on the formation that fights", fightSeal}};
    const struct {
        const char *file, *name;
        int layout;
    } shapes[] = {
        {"line", "一字灯", 31},   {"goose", "雁灯", 341}, {"hearth", "围炉", 186},
        {"bridges", "双桥", 455}, {"lone", "孤灯", 496},  {"ever", "长明阵", 1023},
    };
    for (const auto& shape : shapes)
        pictures.push_back(
            {std::string("formation/") + shape.file, 176, 216, "shape of a formation",
             [shape](Canvas& canvas) { formation(canvas, shape.layout, shape.name); }});
    return pictures;
}
