/*
 * Paints a lantern, the light inside it and a group of ghosts below it as three separate pictures.
 * The lantern's window is cut out and stays transparent, so the light can be shown behind it and
 * moved on its own. Within a picture the order of painting does the joining: roofs, tables and
 * frames are painted late, over the edges where earlier parts end.
 */
#include "tools/painting/effects.h"
#include "tools/painting/lattice.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/spirits.h"

using namespace palette;

namespace {

constexpr Colour lacquer = 0x3a1712, timber = 0x5a3520;

/** A palace lantern with a transparent window, behind which the light is shown. */
void lantern(Canvas& canvas) {
    // Everything below is given in units of 320 by 280, which the scale turns into the picture's
    // 368 by 322. The window of 240 by 116 becomes 276 by about 133, the size stated in the list,
    // so a change here has to be repeated there.
    constexpr double kScale = 1.15, kWidth = 320, kMiddle = kWidth / 2;
    cairo_scale(canvas.pen(), kScale, kScale);
    canvas.stroke(disc(kMiddle, 13, 9), 4, gold);
    // The body has its own canvas, since the window is cut out of it. The cut comes before emboss,
    // so that the relief is worked out for the shape with its opening.
    Canvas body = canvas.blank();
    body.fill(box(26, 92, kWidth - 52, 156, 6),
              Paint::across(24, kWidth - 24,
                            {lacquer, vermilion.mix(lacquer, 0.5), vermilion.mix(ember, 0.1),
                             vermilion.mix(lacquer, 0.5), lacquer}));
    Canvas window = canvas.blank();
    window.fill(box(40, 116, 240, 116, 3), black);
    body.keepOutside(window, 0, 0);
    emboss(body, 4, 1);
    canvas.draw(body);
    // The wire follows the same box as the opening and covers its cut edge. The lattice begins 2
    // further in, and the gaps between its bars stay transparent.
    ornaments::wire(canvas, box(40, 116, 240, 116, 3), 5);
    drawLattice(canvas, Lattice::lamps, 42, 118, 236, 112, {20, 3, lacquer.mix(gold, 0.25)});
    // This base starts at 242 and the roof ends at 98, while the body reaches from 92 to 248. Both
    // overlap it by 6, and both have to be painted after it to hide its ends.
    interiors::solid(canvas, outline("M14 242 L306 242 L298 262 Q160 274 22 262 Z"),
                     Paint::down(242, 270, {timber.mix(gold, 0.35), timber, lacquer}), 4);
    interiors::solid(
        canvas,
        outline("M160 20 C176 46 232 70 296 74 L317 58 Q314 84 306 98 L14 98 Q6 84 3 58 "
                "L24 74 C88 70 144 46 160 20 Z"),
        Paint::down(20, 98, {vermilion.mix(ember, 0.25), vermilion.mix(lacquer, 0.4), lacquer}), 5);
    ornaments::wire(canvas, line(16, 97, 304, 97), 4.5);
    for (const double x : {10.0, 310.0}) {
        canvas.stroke(line(x, 76, x, 118), 2, gold);
        canvas.fill(disc(x, 118, 4.5), paleGold);
        canvas.fill(box(x - 4, 122, 8, 30, 3), Paint::down(122, 152, {vermilion, lacquer}));
    }
    ornaments::lotus(canvas, kMiddle, 88, 1.1);
    brushwork(canvas);
}

/** A ghost that has nothing to do; (x, y) is the middle of its hem. */
void idler(Canvas& canvas, double x, double y, double scale, const spirits::Worker& ghost) {
    cairo_save(canvas.pen());
    // The ghost is painted in its own coordinates, where (60, 122) is the middle of its hem.
    // Moving by that much, scaled, before scaling puts the hem on (x, y). The saved state keeps
    // the scale from reaching whatever is painted next.
    cairo_translate(canvas.pen(), x - 60 * scale, y - 122 * scale);
    cairo_scale(canvas.pen(), scale, scale);
    spirits::paintWorker(canvas, ghost);
    cairo_restore(canvas.pen());
}

/** Ghosts that idle below the lantern, with tea and a game of tiles. */
void company(Canvas& canvas) {
    using spirits::Hat, spirits::Mood;
    const double width = canvas.width(), table = canvas.height() - 58;
    cairo_save(canvas.pen());
    // The hems lie 24 or 26 below the top of the table, so the clip cuts the ghosts off 8 below
    // it. The table top, 17 thick and painted later, covers that cut. The clip has to be lifted
    // first, or the table would be cut too.
    cairo_rectangle(canvas.pen(), 0, 0, width, table + 8); // the table hides the rest
    cairo_clip(canvas.pen());
    idler(canvas, 78, table + 26, 1.12, {0xe6efee, 0x47617a, Hat::cap, Mood::asleep});
    idler(canvas, width - 80, table + 26, 1.16, {0xc9a6f0, 0x4a3a78, Hat::official, Mood::merry});
    idler(canvas, width / 2 - 4, table + 24, 0.98, {0x9fdcc3, 0x8a4a34, Hat::cloth, Mood::glad});
    cairo_restore(canvas.pen());
    const Path top = box(16, table, width - 32, 17, 6);
    // The front starts 3 above the lower edge of the table top and is painted before it, so the
    // top overlaps it.
    interiors::solid(canvas, box(44, table + 14, width - 88, 40, 4),
                     Paint::down(table + 14, table + 54, {lacquer.mix(timber, 0.5), lacquer}), 4);
    interiors::solid(canvas, top, Paint::down(table, table + 17, {timber.mix(ember, 0.35), timber}),
                     4);
    // Cups, a pot, and the tiles of a game that nobody finishes
    for (const double x : {126.0, width - 140}) {
        interiors::solid(canvas,
                         moved(outline("M-13 -15 L13 -15 C13 -4 8 0 4 0 L-4 0 C-8 0 -13 -4 "
                                       "-13 -15 Z"),
                               x, table + 3),
                         Paint::down(table - 12, table + 3, {moon, jade}), 3);
    }
    for (int tile = 0; tile < 9; ++tile) {
        // Tiles are 14 wide and 16 apart. From the seventh on they move 9 further, which splits
        // the row into six and three.
        const double x = width / 2 - 74 + tile * 16 + (tile > 5 ? 9 : 0);
        interiors::solid(canvas, box(x, table - 17, 14, 20, 2.5),
                         Paint::down(table - 17, table + 3, {moon, agedPaper, jade}), 2);
        canvas.fill(disc(x + 7, table - 9, 2.4), tile % 2 ? vermilion : deepJade);
    }
    brushwork(canvas, 0.2);
}

/** The light that fills the lantern; its upper edge shines into the dark above. */
void light(Canvas& canvas) {
    // Above this height the light fades in from nothing, and below it the fill is opaque. A hard
    // upper edge would show in the window while the light stands lower than its top.
    constexpr double kEdge = 30;
    const int width = canvas.width(), height = canvas.height();
    canvas.fill(box(0, 0, width, kEdge),
                Paint::down(0, kEdge, {ember.fade(0), ember.fade(0.35), paleGold.fade(0.8)}));
    canvas.fill(box(0, kEdge, width, height - kEdge),
                Paint::down(kEdge, height, {paleGold, gold, ember, ember.mix(bronze, 0.5)}));
    for (const double x : {0.2, 0.5, 0.8})
        canvas.cover(Paint::around(width * x, kEdge + 8, 34, {white.fade(0.5), white.fade(0)}));
    Canvas sparks = canvas.blank();
    // The second argument of speckle separates the values for place, height and size, so that
    // these do not rise and fall together. The fixed 77 repeats the same sparks each time.
    for (int number = 0; number < 30; ++number)
        sparks.fill(disc(width * speckle(number, 1, 77),
                         12 + (height - 14) * speckle(number, 2, 77),
                         1 + 2 * speckle(number, 3, 77)),
                    white.fade(0.7));
    canvas.draw(sparks);
}

} // namespace

static const Room experienceLantern([]() -> Pictures {
    return {
        {"experience/lantern", 368, 322,
         "lantern with an empty window of 276x133, in which light rises", lantern},
        {"experience/light", 182, 136, "light in the lantern", light},
        {"experience/company", 500, 190, "ghosts that idle below the lantern", company},
    };
});
