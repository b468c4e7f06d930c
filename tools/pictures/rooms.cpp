/*
 * Paints the wide backgrounds that stand behind dialogs, and a small lantern in a lit and a dark
 * state, and hands them to the gallery as one list through a static Room. A painter gets a Canvas
 * and works from back to front: sky or wall first, then the large things, floor, lights and mist.
 * Later calls cover earlier ones, so the order of the lines is the depth of the scene. The helpers
 * for cloth and ghosts paint straight onto the canvas they are given, so they too must be called
 * at the right depth.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/lattice.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <tuple>

using namespace palette;
using namespace interiors;
using namespace landscape;

// Backgrounds of single dialogs, each with its own light and one large thing. Cards and panels
// cover most of their middle, so what tells the place stands at the sides, above and below.

namespace {

// The axis of the scenes: the right curtain is the left one mirrored here, and the screen, the
// moon and the middle guardian are centred on it.
constexpr double kMiddle = kWidest / 2.0;

/** Cloth in folds inside the shape, with a gold hem along it. */
void drape(Canvas& canvas, const Path& shape, const Colour& silk, double fold) {
    // The folds are painted over a whole blank canvas and cut to the shape afterwards, so they
    // stay upright and evenly wide whatever the outline is.
    Canvas cloth = canvas.blank(), inside = canvas.blank();
    // The fold must be greater than zero, or this loop never ends. Each strip is one unit wider
    // than its step, so the next one overlaps it and no gap shows between them. Both ends of the
    // gradient are the same dark silk, which makes the seams look like the depth of a fold.
    for (double x = 0; x < canvas.width(); x += fold)
        cloth.fill(
            box(x, 0, fold + 1, canvas.height()),
            Paint::across(x, x + fold,
                          {silk.mix(night, 0.65), silk.mix(night, 0.15), silk.mix(white, 0.1),
                           silk.mix(night, 0.25), silk.mix(night, 0.65)}));
    inside.fill(shape, white);
    cloth.keepInside(inside);
    // The shadow, 8 lower than the shape, has to come before the cloth, or it would darken the
    // silk itself. The hem is stroked on the picture after the cut, so the mask does not take away
    // its outer half.
    glow(canvas, moved(shape, 0, 8), 14, black.fade(0.7));
    canvas.draw(cloth);
    canvas.stroke(shape, 5, gold.mix(bronze, 0.3));
}

/** A pair of curtains that are tied back at the sides of the screen, below a valance. */
void curtains(Canvas& canvas, const Colour& silk) {
    // The right end comes from the canvas but the mirror axis from kMiddle, so the curtains only
    // meet both sides on a canvas that is kWidest wide.
    const double right = canvas.width();
    for (const bool mirror : {false, true}) {
        // The outline runs from -20 to 990, beyond a picture 960 high, so that the hem shows only
        // along the inner edge. It is narrowest at (236, 560), which is where the tie, from 548 to
        // about 600, crosses it.
        const Path half = outline("M-20 -20 L420 -20 C390 250 300 420 236 560 C250 700 262 830 270 "
                                  "990 L-20 990 Z");
        drape(canvas, mirror ? mirrorImage(half, kMiddle) : half, silk, 46);
        const Path tie = outline("M196 548 C214 572 240 574 258 556 L262 582 C240 600 212 598 190 "
                                 "574 Z");
        solid(canvas, mirror ? mirrorImage(tie, kMiddle) : tie,
              Paint::down(548, 600, {paleGold, ember}), 3);
    }
    // The path is a function that draws the outline anew whenever it is used, and drape uses it
    // for the mask, the shadow and the hem. It therefore holds its own copy of the width and keeps
    // no state between runs.
    const Path valance = [right](cairo_t* pen) {
        constexpr double kScallop = 122, kFoot = 124, kDepth = 52;
        cairo_move_to(pen, -10, -20);
        cairo_line_to(pen, -10, kFoot);
        // Each scallop starts where the last one ended. On a width of 1000 the starts run from -10
        // to 966, and the last ends at 1088, still left of the closing corner at 1122, so the
        // closing side stays out of the picture. A curve reaches three quarters of the way to its
        // control points, so the lowest point is 124 + 39 = 163.
        for (double x = -10; x < right; x += kScallop)
            cairo_curve_to(pen, x + 12, kFoot + kDepth, x + kScallop - 12, kFoot + kDepth,
                           x + kScallop, kFoot);
        cairo_line_to(pen, right + kScallop, -20);
        cairo_close_path(pen);
    };
    // Painted last, because it hides the upper ends of both curtains.
    drape(canvas, valance, silk.mix(vermilion, 0.12), 30);
}

/** A ghost who waits, seen as a shape in the mist with lit eyes. */
void waiting(Canvas& canvas, double x, double foot, double size, const Colour& mist, bool hat) {
    // The outline has its foot at 0 and its head at -124, so the position is that of the foot and
    // the size scales upwards from there. With foot 760 and size 1.5 the head is at 574. The
    // gradient below repeats the 124 and must change together with the outline.
    const Path body = outline("M-34 0 C-38 -60 -34 -118 0 -124 C34 -118 38 -60 34 0 L20 -10 L8 0 "
                              "L-6 -10 L-20 0 Z");
    // The pale light lies behind the body, so that the dark shape stands out from the mist.
    pool(canvas, x, foot - 70 * size, 120 * size, azure.mix(white, 0.5), 0.25);
    canvas.fill(
        moved(body, x, foot, size),
        Paint::down(foot - 124 * size, foot, {mist.mix(ink, 0.45), mist.mix(ink, 0.25).fade(0.2)}));
    if (hat)
        canvas.fill(moved(outline("M0 -158 C14 -142 44 -122 58 -106 C24 -98 -24 -98 -58 -106 C-44 "
                                  "-122 -14 -142 0 -158 Z"),
                          x, foot, size),
                    mist.mix(ink, 0.6));
    for (const double eye : {-11.0, 11.0})
        canvas.fill(moved(oval(eye, -88, 4, 6), x, foot, size), paleGold.fade(0.9));
}

/** The landing at which ghosts wait for somebody who hires them. */
void landing(Canvas& canvas) {
    // Sky, mountains, water, shimmer and the first mist all hang on this line. The ghosts, the
    // boards and the lanterns have fixed heights and would not move with it.
    const double shore = 600;
    canvas.cover(ink);
    sky(canvas, night, azure.mix(slate, 0.45).mix(night, 0.15), shore, 1001);
    interiors::stars(canvas, 180, 420, 1002);
    landscape::moon(canvas, kMiddle, 210, 190);
    mountains(canvas, {shore, 300, 190, ink, azure.mix(slate, 0.5), kMiddle, 1003, 0.7});
    water(canvas, int(shore), ink.mix(azure, 0.12), 1004);
    shimmer(canvas, kMiddle, shore, 300, 1005);
    // The colour and the function are both called mist, and both namespaces are opened above, so
    // each use has to name its namespace.
    const Colour haze = azure.mix(palette::mist, 0.55);
    landscape::mist(canvas, shore - 10, 90, haze.fade(0.5), 1006);
    // The lower the foot, the nearer the ghost and the larger its size, from 1.0 at 690 to 2.0 at
    // 850. The first entry fixes the types for the whole list: 40 instead of 40.0 there would make
    // every x a whole number.
    for (const auto& [x, foot, size, hat] : {std::tuple(40.0, 700.0, 1.2, true),
                                             {128.0, 760.0, 1.5, false},
                                             {232.0, 842.0, 2.0, true},
                                             {300.0, 690.0, 1.0, false},
                                             {1668.0, 710.0, 1.3, false},
                                             {1576.0, 756.0, 1.5, true},
                                             {1478.0, 850.0, 2.0, false},
                                             {1406.0, 690.0, 1.0, true}})
        waiting(canvas, x, foot, size, haze, hat);
    landscape::mist(canvas, 790, 110, haze.fade(0.42), 1007);
    // The boards begin at 830 and so cover the feet of the two largest ghosts, at 842 and 850, who
    // seem to stand behind the landing.
    boards(canvas, {0, 830, kWidest, 960}, 44, false, timber.mix(azure, 0.14).mix(night, 0.3),
           1008);
    canvas.fill(box(0, 826, kWidest, 6), haze.fade(0.5));
    for (const double x : {318.0, 1390.0}) lantern(canvas, x, 772, 44);
    vignette(canvas, 0.6);
    grain(canvas, 0.02);
}

/** The kitchen in the light of its hearth. */
void hearth(Canvas& canvas) {
    bricks(canvas, {0, 0, kWidest, 800}, bronze.mix(lacquer, 0.35), 1011);
    boards(canvas, {0, 800, kWidest, 960}, 60, false, timber.mix(ember, 0.12), 1012);
    // This darkening must come before the hearths, or it would dull their fire as well.
    canvas.fill(box(0, 0, kWidest, 960),
                Paint::down(0, 960, {night.fade(0.75), night.fade(0.35), night.fade(0.3)}));
    for (const double x : {kAside + 40.0, kWidest - kAside - 40.0}) {
        const Path mouth =
            moved(outline("M-140 0 L-140 -150 C-140 -250 140 -250 140 -150 L140 0 Z"), x, 830);
        // The frame is filled before the mouth, though it is declared after it. It is 36 wider on
        // each side, and that margin is what remains visible as the surround.
        solid(canvas,
              moved(outline("M-176 0 L-176 -160 C-176 -296 176 -296 176 -160 L176 0 Z"), x, 832),
              Paint::down(540, 832, {bronze.mix(ash, 0.4), lacquer.mix(bronze, 0.5), night}), 6);
        canvas.fill(mouth,
                    Paint::around(x, 800, 220, {ember, vermilion.mix(night, 0.3), night, black}));
        flames(canvas, x, 828, 210, 170, vermilion, paleGold, 1013 + uint32_t(x));
        pool(canvas, x, 720, 620, ember, 0.5);
    }
    // Pots and smoked fish hang from the beam.
    solid(canvas, box(-10, 128, kWidest + 20, 26, 4),
          Paint::down(128, 154, {bronze, timber, night}), 4);
    Chance chance(1015);
    // The step is drawn in the head of the loop, so the things skipped in the middle still move x
    // on. All draws come from one Chance, so one more or one fewer changes everything that hangs
    // further right.
    for (double x = 250; x < kWidest - 200; x += chance.between(74, 112)) {
        if (std::abs(x - kMiddle) < 250) continue;
        const double drop = chance.between(26, 56);
        canvas.stroke(line(x, 150, x, 154 + drop), 3, night);
        const bool fish = chance.between(0, 1) > 0.5;
        const Path thing =
            fish ? outline("M0 0 C16 14 18 44 4 64 L14 82 L-14 82 L-4 64 C-18 44 -16 14 0 0 Z")
                 : outline("M-30 6 C-34 40 -20 56 0 56 C20 56 34 40 30 6 Z");
        // A bare list in braces cannot stand in a conditional expression, so both choices name
        // Paint::Colours.
        solid(canvas, moved(thing, x, 152 + drop),
              Paint::down(150 + drop, 236 + drop,
                          fish ? Paint::Colours{ember, bronze, lacquer}
                               : Paint::Colours{ash, slate, ink}),
              3);
    }
    for (int wisp = 0; wisp < 4; ++wisp)
        landscape::mist(canvas, 300 + wisp * 130, 70, agedPaper.mix(ember, 0.4).fade(0.14),
                        1016 + uint32_t(wisp));
    vignette(canvas, 0.6);
    grain(canvas, 0.025);
}

/** A stage for shadow plays: red curtains before a lit paper screen. */
void shadowStage(Canvas& canvas) {
    canvas.cover(Paint::around(kMiddle, 420, 900,
                               {ember.mix(paleGold, 0.3).mix(night, 0.5), ember.mix(night, 0.66),
                                lacquer.mix(vermilion, 0.2), night}));
    pagoda(canvas, 560, 800, 360, 5, lacquer.mix(ember, 0.1), 0);
    pagoda(canvas, 1180, 800, 280, 3, lacquer.mix(ember, 0.1), 0);
    boards(canvas, {0, 800, kWidest, 960}, 40, false, timber.mix(vermilion, 0.2), 1021);
    pool(canvas, kMiddle, 830, 620, ember, 0.4);
    // The curtains reach below the picture, so they come after the boards, and the lamps come
    // after the curtains so that their light falls on the cloth.
    curtains(canvas, vermilion.mix(lacquer, 0.35));
    for (double x = 120; x < kWidest; x += 184) { // lamps along the edge of the stage
        pool(canvas, x, 846, 120, paleGold, 0.45);
        solid(canvas, moved(outline("M-26 0 C-26 -22 26 -22 26 0 Z"), x, 862),
              Paint::down(840, 862, {paleGold, ember, bronze}), 3);
    }
    vignette(canvas, 0.55);
    grain(canvas, 0.02);
}

/** The room for honoured guests: violet silk, and a golden screen with cranes' clouds. */
void guestRoom(Canvas& canvas) {
    canvas.cover(Paint::around(kMiddle, 380, 980,
                               {violet.mix(night, 0.35), violet.mix(night, 0.65), night}));
    for (int panel = 0; panel < 8; ++panel) {
        // Eight panels at steps of 155 take 1240, which is why the first starts 620 left of the
        // middle. Each is 152 wide and leaves a gap of 3. Odd panels hang 12 lower with their
        // gradient turned round, which gives the look of a folded screen.
        const double x = kMiddle - 620 + panel * 155, y = 190 + panel % 2 * 12;
        solid(canvas, box(x, y, 152, 560, 4),
              Paint::across(x, x + 152,
                            panel % 2
                                ? Paint::Colours{gold.mix(night, 0.35), bronze.mix(night, 0.35)}
                                : Paint::Colours{bronze.mix(night, 0.3), gold.mix(night, 0.25)}),
              4);
        for (int cloud = 0; cloud < 5; ++cloud)
            canvas.stroke(ornaments::scroll(x + 26 + cloud % 2 * 50, y + 40 + cloud * 104, 1.5), 3,
                          lacquer.fade(0.5));
    }
    boards(canvas, {0, 760, kWidest, 960}, 70, false, timber.mix(violet, 0.25), 1031);
    // A shadow at the foot of the wall, which fades out over 60 and sets the floor apart from the
    // wall.
    canvas.fill(box(0, 760, kWidest, 60), Paint::down(760, 820, {black.fade(0.7), black.fade(0)}));
    curtains(canvas, violet.mix(lacquer, 0.35));
    for (const double x : {330.0, 1378.0}) {
        pool(canvas, x, 300, 240, ember, 0.5);
        lantern(canvas, x, 300, 58);
    }
    vignette(canvas, 0.55);
    grain(canvas, 0.02);
}

/** A shrine at night: incense, candles, and the shapes of guardians in green smoke. */
void guardians(Canvas& canvas) {
    const Colour smoke = jade.mix(palette::mist, 0.35);
    bricks(canvas, {0, 0, kWidest, 780}, slate.mix(deepJade, 0.5), 1041);
    canvas.fill(box(0, 0, kWidest, 780), Paint::down(0, 780, {night.fade(0.8), night.fade(0.45)}));
    pool(canvas, kAside + 420, 420, 560, jade, 0.5);
    for (const double x :
         {kAside + 40.0, kMiddle, kWidest - kAside - 40.0}) { // niches with guardians
        canvas.fill(
            moved(outline("M-130 0 L-130 -330 C-130 -450 130 -450 130 -330 L130 0 Z"), x, 720),
            Paint::around(x, 520, 300, {deepJade, deepJade.mix(night, 0.6), night}));
        // The curve of the head peaks at about -241, which at a scale of 1.15 is about 278 above
        // the foot at 720, so near 442. The eyes at 468 are fixed and not scaled, so a change of
        // the scale must move them too.
        canvas.fill(
            moved(outline("M-96 0 C-100 -70 -84 -150 -56 -186 C-64 -260 64 -260 56 -186 C84 -150 "
                          "100 -70 96 0 Z"),
                  x, 720, 1.15),
            Paint::down(440, 720, {slate.mix(jade, 0.3), night}));
        for (const double eye : {-16.0, 16.0}) canvas.fill(oval(x + eye, 468, 6, 4), paleGold);
    }
    boards(canvas, {0, 780, kWidest, 960}, 64, false, timber.mix(deepJade, 0.4), 1042);
    canvas.fill(box(0, 780, kWidest, 50), Paint::down(780, 830, {black.fade(0.7), black.fade(0)}));
    Chance chance(1043);
    for (double x = 20; x < kWidest; x += chance.between(44, 80)) {
        // The candles stand on 812 and grow upwards. Steps of at least 44 keep these bodies, 14
        // wide, apart, and the flame starts one unit inside the top so that no gap shows.
        const double tall = chance.between(24, 70);
        pool(canvas, x, 806 - tall, 70, ember, 0.5);
        canvas.fill(box(x - 7, 812 - tall, 14, tall, 3),
                    Paint::across(x - 7, x + 7, {vermilion, vermilion.mix(night, 0.5)}));
        canvas.fill(moved(outline("M0 0 C-7 -8 -4 -18 0 -26 C4 -18 7 -8 0 0 Z"), x, 811 - tall),
                    paleGold);
    }
    for (int wisp = 0; wisp < 7; ++wisp)
        landscape::mist(canvas, 190 + wisp * 92, 54, smoke.fade(0.2), 1044 + uint32_t(wisp));
    vignette(canvas, 0.7);
    grain(canvas, 0.025);
}

/** The inside of a tomb: slabs with signs that glow as green as the flame that lives here. */
void tomb(Canvas& canvas) {
    bricks(canvas, {0, 0, kWidest, 800}, ash.mix(deepJade, 0.55).mix(night, 0.3), 1051);
    canvas.fill(box(0, 0, kWidest, 800), Paint::down(0, 800, {night.fade(0.7), night.fade(0.2)}));
    for (const double x : {kAside + 42.0, kWidest - kAside - 42.0}) {
        solid(canvas, moved(outline("M-92 0 L-92 -470 C-60 -530 60 -530 92 -470 L92 0 Z"), x, 800),
              Paint::down(290, 800, {ash.mix(deepJade, 0.45), slate.mix(deepJade, 0.4), night}), 6);
        // Starts again for each slab, so both carry their signs at the same heights: 372, 476, 580
        // and 684.
        int row = 0;
        for (const char* sign : {"灯", "影", "归", "火"}) {
            const Path cut = lettering(sign, x, 372 + row++ * 104, 72);
            glow(canvas, cut, 12, jade.mix(white, 0.2), 4);
            canvas.fill(cut, jade.mix(white, 0.6));
        }
        pool(canvas, x, 540, 460, jade, 0.4);
    }
    paving(canvas, 800, 960, ash.mix(deepJade, 0.5), 1052);
    canvas.fill(box(0, 800, kWidest, 60), Paint::down(800, 860, {black.fade(0.7), black.fade(0)}));
    Chance chance(1053);
    for (int fire = 0; fire < 16; ++fire) {
        // Separate declarations fix the order of the three draws; as arguments of a single call
        // their order would be left open. The flame below is drawn for a size of 14, hence the
        // division.
        const double x = chance.between(0, kWidest), y = chance.between(130, 820),
                     size = chance.between(6, 17);
        pool(canvas, x, y, size * 5, jade.mix(white, 0.2), 0.5);
        canvas.fill(moved(outline("M0 -18 C6 -6 12 0 9 8 C6 15 -6 15 -9 8 C-12 0 -5 -6 0 -18 Z"), x,
                          y, size / 14),
                    Paint::down(y - size, y + size, {white, jade.mix(white, 0.4)}));
    }
    landscape::mist(canvas, 800, 80, jade.mix(palette::mist, 0.5).fade(0.3), 1054);
    vignette(canvas, 0.7);
    grain(canvas, 0.03);
}

/** The street of lanterns at dusk, when the day's errands are done. */
void festival(Canvas& canvas) {
    const double street = 700;
    canvas.cover(ink);
    sky(canvas, violet.mix(night, 0.55), ember.mix(vermilion, 0.35).mix(violet, 0.25), street,
        1061);
    interiors::stars(canvas, 120, 340, 1062);
    mountains(canvas, {street, 260, 200, ink, violet.mix(ember, 0.45).mix(night, 0.15), kMiddle,
                       1063, 0.6});
    landscape::mist(canvas, street - 60, 80, ember.mix(violet, 0.4).fade(0.45), 1064);
    for (const auto& [x, tall, storeys] : {std::tuple(60.0, 470.0, 3),
                                           {214.0, 330.0, 2},
                                           {372.0, 250.0, 2},
                                           {1336.0, 250.0, 2},
                                           {1494.0, 330.0, 2},
                                           {1648.0, 470.0, 3},
                                           {kMiddle, 420.0, 5}})
        pagoda(canvas, x, street + 60, tall, storeys, ink.mix(lacquer, 0.5), 1);
    // The paving starts at the foot of the pagodas and is laid after them, so their lower edge
    // ends cleanly on the street.
    paving(canvas, int(street) + 60, 960, ash.mix(ember, 0.25), 1065);
    pool(canvas, kMiddle, 800, 800, ember, 0.4);
    for (int cord = 0; cord < 2; ++cord)
        for (int i = 0; i < 15; ++i) {
            // The second cord is shifted by half a step, so its lanterns hang between those of the
            // first. The product along * (1 - along) makes the cord sag: almost nothing at the
            // ends, and up to 150 / 4 = 37.5 in the middle.
            const double along = (i + 0.5 * cord + 0.25) / 15, x = kWidest * along;
            lantern(canvas, x, 150 + cord * 52 + 150 * along * (1 - along), 34 - cord * 9);
        }
    vignette(canvas, 0.6);
    grain(canvas, 0.02);
}

/** A tall lantern for a group of daily missions; the lit one fills the dark one from below. */
void dayLantern(Canvas& canvas, bool lit) {
    // Only the height is stretched, so the centre at 58 lands at about 77 in the picture. Without
    // the restore, whatever is drawn afterwards would be stretched too.
    cairo_save(canvas.pen());
    cairo_scale(canvas.pen(), 1, 1.32);
    lantern(canvas, canvas.width() / 2.0, 58, 88, 0);
    cairo_restore(canvas.pen());
    if (lit) return;
    // The veil is cut to what is already painted, so the space around the lantern stays empty and
    // the dark picture keeps exactly the outline of the lit one. Inside this function the name
    // hides the colour ash.
    Canvas ash = canvas.blank();
    ash.cover(night.mix(slate, 0.5).fade(0.74));
    ash.keepInside(canvas);
    canvas.draw(ash);
}

} // namespace

static const Room rooms([]() -> Pictures {
    // Gives every room the same folder and size. The painters rely on that size, since they use
    // kWidest, kMiddle and a height of 960 as fixed numbers. The two lanterns are listed without
    // it because they are 108 by 170.
    const auto room = [](const char* name, const char* purpose, void (*paint)(Canvas&)) {
        return Picture{std::string("place/") + name, kWidest, 960, purpose, paint};
    };
    return {
        room("landing", "where ghosts wait to be hired", landing),
        room("hearth", "behind the recipes", hearth),
        room("shadow_stage", "behind the lanterns of the seven souls", shadowStage),
        room("guest_room", "behind the rights of honoured guests", guestRoom),
        room("guardians", "where companions are taught", guardians),
        room("tomb", "behind the secrets of the cemetery", tomb),
        {"daily/lantern", 108, 170, "progress of a group of daily missions",
         [](Canvas& canvas) { dayLantern(canvas, true); }},
        {"daily/lantern_dark", 108, 170, "the same before it is lit",
         [](Canvas& canvas) { dayLantern(canvas, false); }},
        room("festival", "behind the daily missions", festival),
    };
});
