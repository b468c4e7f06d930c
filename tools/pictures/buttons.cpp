/*
 * Builds the pictures of buttons: three colours of plaque in two sizes, and round medallions with
 * a sign, raised and pressed. The list at the end pairs names and sizes with small functions that
 * call one of two painters. Those functions keep references to the constant looks and signs of
 * this file instead of copies, so these must outlive them. Both painters stack shadow, rim, face
 * and details in that order.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

namespace {

struct Look {
    Colour light, middle, dark;
};

constexpr Look goldLook = {0xffe3a0, 0xdfa04a, 0xa9662b};
constexpr Look jadeLook = {0x7fcfb4, 0x2f8477, 0x155049};
constexpr Look rustLook = {0xc98a72, 0x8a4236, 0x52221f};

void button(Canvas& canvas, const Look& look) {
    const double width = canvas.width(), height = canvas.height();
    // Insets are in pixels, not shares, so large and small buttons get borders of equal width. The
    // space left below is for the shadow, which is shifted down by 3.
    const Path rim = plaque(5, 4, width - 10, height - 11, 8);
    glow(canvas, moved(rim, 0, 3), 3, black.fade(0.75));
    canvas.fill(rim, Paint::down(4, height, {bronze.mix(night, 0.3), night}));
    Canvas body = canvas.blank();
    // Lies 2 px inside the rim on each side, so the dark rim stays visible around it.
    body.fill(plaque(7, 6, width - 14, height - 15, 8),
              Paint::down(6, height - 9, {look.light, look.middle, look.middle, look.dark}));
    emboss(body, 3);
    canvas.draw(body);
    canvas.fill(box(18, 9, width - 36, (height - 15) * 0.36, 5),
                Paint::down(9, height * 0.42, {white.fade(0.32), white.fade(0.04)}));
    canvas.stroke(plaque(11, 10, width - 22, height - 23, 7), 1,
                  look.dark.mix(night, 0.5).fade(0.6));
    // The light line is 1 px below the dark one and drawn after it; together they look like a
    // groove.
    canvas.stroke(plaque(11, 11, width - 22, height - 23, 7), 1, look.light.fade(0.5));
}

/** A round, gilded medallion with a sign on it. */
void medallion(Canvas& canvas, const Path& sign, bool outlined, const Colour& colour,
               bool pressed) {
    // The numbers below are for a picture of 64 by 64, and the scale fits them to others.
    cairo_scale(canvas.pen(), canvas.width() / 64.0, canvas.height() / 64.0);
    glow(canvas, disc(32, 34, 27), 3, black.fade(0.75));
    Canvas rim = canvas.blank();
    rim.fill(disc(32, 32, 27), ornaments::gilding(5, 59));
    emboss(rim, 3, 1);
    canvas.draw(rim);
    Canvas face = canvas.blank();
    face.fill(disc(32, 32, 22.5), Paint::around(26, 22, 34,
                                                {colour.mix(white, pressed ? 0 : 0.25), colour,
                                                 colour.mix(night, 0.6)}));
    // The negative strength turns the relief round, so a pressed face looks sunk; the highlight is
    // dropped for it above as well.
    emboss(face, 4, pressed ? -0.9 : 0.9);
    canvas.draw(face);
    canvas.stroke(disc(32, 32, 22.5), 1.5, night.fade(0.7));
    // Signs made of open lines have no area to fill and must be stroked; letters and dots are
    // filled.
    Canvas mark = canvas.blank();
    if (outlined)
        mark.stroke(sign, 5.5, paleGold);
    else
        mark.fill(sign, paleGold);
    emboss(mark, 1.5, 0.8);
    // The sign's shadow, 1.5 lower, has to come before the mark or it would darken it.
    glow(canvas, moved(sign, 0, 1.5), 1.5, black.fade(0.8), outlined ? 6.5 : 2);
    canvas.draw(mark);
}

struct Sign {
    const char* name;
    const char* purpose;
    Colour colour;
    Path path;
    bool outlined;
};

// `outlined` must suit the path: true for the bare lines of the cross and the plus, false for
// closed shapes. The dice is five dots joined into one path.
const Sign signs[] = {
    {"close", "closes a window", vermilion, outline("M24 24 L40 40 M40 24 L24 40"), true},
    {"question", "help", jade, lettering("?", 32, 32, 36), false},
    {"plus", "more, buy", jade, outline("M22 32 L42 32 M32 22 L32 42"), true},
    {"dice", "a random name", azure.mix(deepJade, 0.4),
     both(both(disc(25, 25, 3.4), disc(39, 25, 3.4)),
          both(disc(32, 32, 3.4), both(disc(25, 39, 3.4), disc(39, 39, 3.4)))),
     false},
};

} // namespace

// Objects at this level are initialised in the order of the file, so `signs` above is complete
// before this one is built.
static const Room buttons([]() -> Pictures {
    Pictures pictures;
    const auto add = [&](const char* colour, const char* use, const Look& look) {
        // Captures the look that was passed in, not the parameter, so it stays valid after `add`
        // returns. A temporary look would be gone by the time of painting.
        const auto paint = [&look](Canvas& canvas) { button(canvas, look); };
        const std::string name = std::string("common/button/") + colour;
        pictures.push_back({name + "_large", 240, 76, use, paint, {30, 28, 180, 20}});
        pictures.push_back({name + "_small", 148, 58, use, paint, {30, 24, 88, 10}});
    };
    add("gold", "the main action", goldLook);
    add("jade", "any other action", jadeLook);
    add("rust", "what can't be undone", rustLook);
    // Gives two pictures per sign, such as "common/button/close" and
    // "common/button/close_pressed".
    for (const Sign& sign : signs)
        for (const bool pressed : {false, true})
            pictures.push_back(
                {std::string("common/button/") + sign.name + (pressed ? "_pressed" : ""), 64, 64,
                 sign.purpose, [&sign, pressed](Canvas& canvas) {
                     medallion(canvas, sign.path, sign.outlined, sign.colour, pressed);
                 }});
    return pictures;
});
