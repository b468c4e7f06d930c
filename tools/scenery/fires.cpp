/*
 * Builds the things that give light, from lampposts and lanterns to fireflies and great fires.
 * Each builder reads its wishes from the entry at once, sets the measures and lamps of a Thing,
 * and stores a paint function that holds copies of the values, so painting no longer needs the
 * entry. Painting uses two canvases, body for solid parts and glow for what shines, and within a
 * canvas later shapes cover earlier ones. Heights are negative, since y grows downward from the
 * foot at 0. The fires share burn and a few constants, so that the changing tongues fit onto the
 * steady flames of a brazier or beacon.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

Thing lamppost(const Entry& wish) {
    const double height = number(wish, "height", 190);
    Thing made{240, height + 60, 54, {12, 8}, {{{0, -6}, 210, ember}}, {}};
    made.paint = [=](Easel& easel) {
        easel.body.fill(box(-13, -12, 26, 16),
                        Paint::down(-12, 4, {stone.mix(white, 0.3), stone.mix(night, 0.3)}));
        easel.body.fill(box(-4, -height, 8, height),
                        Paint::across(-4, 4, {wood.mix(white, 0.3), wood, wood.mix(night, 0.6)}));
        easel.body.stroke(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -14, -height + 10);
                cairo_curve_to(pen, 0, -height - 12, 20, -height - 10, 30, -height + 4);
            },
            5, wood.mix(night, 0.2));
        // The lantern hangs below the end of the arm. Both are measured from height: for 190 the
        // arm ends at (30, -186) and the lantern is at (26, -152).
        landscape::lantern(easel.glow, 26, -height + 38, 34);
    };
    return made;
}

/** A pillar of stone with a lotus that carries a small lit house. */
Thing stoneLamp(const Entry& wish) {
    // Any number above 0 means lit, and so does an absent field. A word such as "yes" is not a
    // number and throws.
    const bool lit = number(wish, "lit", 1) > 0;
    Thing made{100, 150, 10, {20, 12}, {}, {}};
    if (lit) made.lamps = {{{0, -4}, 170, ember}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        // Takes half the width of a part, so that its left edge is brightest and its right edge
        // darkest whatever its size.
        const auto shade = [](double half) {
            return Paint::across(-half, half,
                                 {stone.mix(white, 0.35), stone, stone.mix(night, 0.55)});
        };
        body.fill(plaque(-22, -13, 44, 18, 4), shade(22));
        body.fill(outline("M-16 -12 Q-10 -18 -9 -26 L-8 -58 L8 -58 L9 -26 Q10 -18 16 -12 Z"),
                  shade(14));
        for (const double ring : {-26.0, -52.0}) body.fill(box(-11, ring, 22, 4, 2), shade(11));
        // The outer petals come first and the middle one last, so that it lies on top. The same
        // number moves a petal and, doubled, turns it: the one at 14 turns by 28.
        for (const double petal : {-14.0, 14.0, -7.0, 7.0, 0.0})
            body.fill(moved(outline("M-6 4 C-10 -6 -5 -12 0 -15 C5 -12 10 -6 6 4 Z"), petal, -60, 1,
                            petal * 2),
                      shade(12));
        body.fill(box(-15, -98, 30, 30, 2), shade(15));
        // Its corners point upward, and a gourd stands on its tip.
        body.fill(outline("M-31 -104 C-22 -98 -10 -96 0 -96 C10 -96 22 -98 31 -104 C18 -106 8 -114 "
                          "5 -122 L-5 -122 C-8 -114 -18 -106 -31 -104 Z"),
                  shade(28));
        body.fill(both(disc(0, -125, 6), disc(0, -134, 4)), shade(6));
        // The stone is finished here, and what follows is light alone. An unlit lamp leaves the
        // glow canvas untouched.
        if (!lit) return;
        shine(easel, 0, -84, 46, ember);
        // The dark disc is 2 wider than the bright one on it and remains visible as the frame of a
        // round window.
        easel.glow.fill(disc(0, -83, 11), Colour(0x3a2418));
        easel.glow.fill(disc(0, -83, 9), Paint::around(0, -81, 11, {white, paleGold, ember}));
    };
    return made;
}

/** A lantern that has gone out, with dust on its paper. */
void deadLantern(Canvas& canvas, double x, double y, double size) {
    landscape::lantern(canvas, x, y, size, 0);
    // The veil has to follow the lantern to dull it, and the pale patch of dust has to follow the
    // veil, or it would be dulled as well.
    canvas.fill(oval(x, y, size * 0.55, size * 0.52), Colour(0x3c3850).fade(0.78));
    canvas.fill(oval(x - size * 0.14, y - size * 0.2, size * 0.22, size * 0.14), white.fade(0.14));
}

/** Lanterns on a cord between two heights. */
Thing lanterns(const Entry& wish) {
    const double width = number(wish, "width", 400), height = number(wish, "height", 260);
    // One lantern for each 80 of width, rounded down: 450 / 80 = 5.6 gives 5. Below a width of 80
    // the count is 0, the loops do not run, and the cord hangs empty.
    const int count = int(number(wish, "count", width / 80));
    const bool lit = number(wish, "lit", 1) > 0;
    Thing made{width + 100, height + 60, 110, {}, {}, {}};
    // Each lamp is in the middle of its equal share of the width. With 5 on 400 they are at -160,
    // -80, 0, 80 and 160, the same x that the painting below works out for the lanterns.
    for (int each = 0; each < count && lit; ++each)
        made.lamps.push_back({{((each + 0.5) / count - 0.5) * width, 0}, 130, ember});
    made.paint = [=](Easel& easel) {
        easel.body.stroke(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -width / 2, -height);
                // The middle of this curve hangs three quarters as deep as its control points:
                // 0.75 * 56 = 42. The lanterns use that 42 for their sag, so change both numbers
                // together.
                cairo_curve_to(pen, -width / 5, -height + 56, width / 5, -height + 56, width / 2,
                               -height);
            },
            2.2, wood.mix(night, 0.5));
        for (int each = 0; each < count; ++each) {
            // The factor 4 * share * (1 - share) is 0 at the ends and 1 in the middle, a parabola
            // that stays close to the cord. The lanterns hang 24 below it, and their sizes
            // alternate between 24 and 32.
            const double share = (each + 0.5) / count, sag = 4 * share * (1 - share) * 42;
            const double x = (share - 0.5) * width, y = -height + sag + 24,
                         size = 24 + 8 * (each % 2);
            if (lit)
                landscape::lantern(easel.glow, x, y, size, 0.9);
            else
                deadLantern(easel.body, x, y, size);
        }
    };
    return made;
}

/** A paper lantern that floats on the water. A `dry` one stands on a small raft of wood. */
Thing floatingLamp(const Entry& wish) {
    // The field's presence decides, not its value: even a dry of 0 makes the lamp dry, unlike lit
    // elsewhere.
    const bool dry = find(wish, "dry");
    Thing made{150, 70, 60, {}, {{{0, -10}, 120, ember}}, {}};
    made.paint = [=](Easel& easel) {
        easel.glow.fill(
            disc(0, -10, 58),
            Paint::around(0, -10, 58, {ember.fade(0.42), ember.fade(0.12), ember.fade(0)}));
        easel.body.fill(oval(0, 6, 24, 5), night.fade(0.55)); // where it lies in the water
        for (int wave = 0; wave < 6 && !dry; ++wave) { // its mirror image, broken by the waves
            // The stripes narrow with distance while every second one is 4 wider, which gives 14,
            // 16.3, 10.6, 12.9 and so on. The opacity falls from 0.62 to 0.17 at the sixth; from
            // the eighth stripe on it would drop below zero and the share of ember would exceed 1.
            const double wide = 14 - wave * 1.7 + 4 * (wave % 2), y = 12 + wave * 6.5;
            easel.glow.fill(oval(wave % 2 ? 3 : -2, y, wide, 1.9),
                            paleGold.mix(ember, 0.16 * wave).fade(0.62 - 0.09 * wave));
        }
        if (dry) easel.body.fill(box(-20, 2, 40, 6, 2), wood);
        // The petals that turn furthest come first, so that the steeper pair lies in front of
        // them.
        for (const double turn : {-70.0, 70.0, -40.0, 40.0})
            easel.body.fill(moved(outline("M0 0 Q-7 -12 0 -24 Q7 -12 0 0 Z"), 0, 6, 1, turn),
                            Colour(0xf4b0b0));
        easel.glow.fill(outline("M-12 -30 L12 -30 L15 4 L-15 4 Z"),
                        Paint::down(-30, 4, {vermilion, ember, paleGold, white}));
        easel.glow.stroke(line(0, -29, 0, 3), 1, vermilion.fade(0.4));
    };
    return made;
}

/** A lantern that has risen over a town. */
Thing skyLantern(const Entry&) {
    // The remaining members keep their defaults, so this lantern brings no lamps. It reads no
    // wishes either.
    Thing made{100, 50, 50};
    made.paint = [](Easel& easel) { landscape::skyLantern(easel.glow, 0, 0); };
    return made;
}

/** Fireflies over a meadow. */
Thing swarm(const Entry& wish) {
    const double width = number(wish, "width", 300), height = width * 0.5;
    const Colour light = colour(wish, "light", 0xd4f07a);
    Thing made{width + 60, height + 40, 50, {}, {{{0, 0}, width * 0.55, light}}, {}};
    made.paint = [=](Easel& easel) {
        cairo_t* pen = easel.glow.pen();
        cairo_save(pen);
        // Flattens the round haze to an ellipse: for a width of 300 it is 150 to each side but 60
        // up and down, and its centre moves from -20 to -8. Without the restore below, the
        // fireflies would be squashed too.
        cairo_scale(pen, 1, 0.4);
        easel.glow.fill(disc(0, -20, width * 0.5),
                        Paint::around(0, -20, width * 0.5, {light.fade(0.2), light.fade(0)}));
        cairo_restore(pen);
        // The bound is not rounded, so a width of 300 gives 34 flies, numbered 0 to 33, since 33
        // is below 33.3.
        for (int fly = 0; fly < width / 9; ++fly) {
            // The product of two draws crowds the flies toward the middle. The last factor of y
            // lowers the swarm at its sides: with a height of 150 they may rise to 150 in the
            // middle but to 45 at the edge.
            const double across = easel.chance.between(-1, 1) * easel.chance.between(0.2, 1),
                         x = across * width / 2,
                         y = -easel.chance.between(0, 1) * height * (1 - 0.7 * std::abs(across)),
                         size = easel.chance.between(1, 2.8);
            easel.glow.fill(disc(x, y, size * 6),
                            Paint::around(x, y, size * 6, {light.fade(0.5), light.fade(0)}));
            easel.glow.fill(disc(x, y, size), light.mix(white, 0.6));
        }
    };
    return made;
}

Thing jar(const Entry&) {
    const Colour light = 0xc8f07a;
    Thing made{150, 110, 40, {20, 10}, {{{0, -6}, 130, light}}, {}};
    made.paint = [=](Easel& easel) {
        shine(easel, 0, -34, 70, light);
        easel.body.fill(oval(0, 0, 30, 7), night.fade(0.4));
        easel.glow.fill(
            outline(
                "M-26 0 C-34 -20 -34 -50 -18 -62 L-18 -72 L18 -72 L18 -62 C34 -50 34 -20 26 0 Z"),
            Paint::around(0, -30, 44, {light.fade(0.65), light.fade(0.25), paleJade.fade(0.3)}));
        easel.glow.stroke(
            outline(
                "M-26 0 C-34 -20 -34 -50 -18 -62 L-18 -72 M18 -72 L18 -62 C34 -50 34 -20 26 0 Z"),
            2, white.fade(0.5));
        easel.glow.stroke(outline("M-20 -14 C-24 -30 -22 -44 -14 -52"), 3, white.fade(0.6));
        // The lid reaches from -80 down to -69 and so overlaps the rim of the glass at -72.
        easel.body.fill(box(-21, -80, 42, 11, 3), wood);
        // These ranges keep the flies within the belly of the jar, clear of its narrow neck.
        for (int fly = 0; fly < 12; ++fly)
            easel.glow.fill(disc(easel.chance.between(-20, 20), easel.chance.between(-52, -8),
                                 easel.chance.between(1.5, 3.4)),
                            white);
    };
    return made;
}

// One flame, measured in hundredths of the size of its fire: where it stands, how far it bends,
// how high and how wide it is. For {-26, -8, 50, 15} and a size of 130 the foot is at -33.8, and
// the tip is 65 higher and, by 1.8 times the lean, at about -52.5.
struct Tongue {
    double x, lean, high, wide;
};

/** Tongues of fire around (0, 0), as high as their numbers say for a size of 100. */
void burn(Easel& easel, const std::vector<Tongue>& tongues, double y, double size,
          const Colour& light) {
    const auto tongue = [&](const Tongue& each, double part) {
        // Copies its values, because the reference to the tongue must not be needed when the path
        // is drawn later.
        return [=](cairo_t* pen) {
            // The part shrinks height and width but not place or lean, so the inner layers grow
            // from the same foot and bend the same way.
            const double unit = size / 100, middle = each.x * unit, wide = each.wide * unit * part,
                         high = each.high * unit * part, lean = each.lean * unit;
            cairo_move_to(pen, middle, y);
            cairo_curve_to(pen, middle - wide * 1.5, y - high * 0.12, middle - wide,
                           y - high * 0.46, middle - wide * 0.1 + lean, y - high * 0.64);
            cairo_curve_to(pen, middle + wide * 0.1 + lean, y - high * 0.78, middle + lean * 0.4,
                           y - high * 0.9, middle + lean * 1.8, y - high);
            cairo_curve_to(pen, middle + wide * 0.9 + lean, y - high * 0.78, middle + wide * 1.6,
                           y - high * 0.3, middle, y);
            cairo_close_path(pen);
        };
    };
    // Fills the whole set of tongues in one layer before the next begins. If each tongue were
    // finished by itself, its outer colour would cover the bright core of its neighbour.
    const auto paint = [&](double part, const Paint& colours) {
        for (const Tongue& each : tongues) easel.glow.fill(tongue(each, part), colours);
    };
    // Three layers, from large and reddish to small and white. Each gradient spans the fire and
    // not the single tongue, so the colour depends on the height above y, and low tongues do not
    // reach the faded top.
    paint(1, Paint::down(y - size, y,
                         {light.mix(vermilion, 0.5).fade(0.5), light.mix(vermilion, 0.25), light}));
    paint(0.74, Paint::down(y - size * 0.74, y, {light, light.mix(paleGold, 0.7), paleGold}));
    paint(0.46, Paint::down(y - size * 0.46, y, {paleGold, white, white}));
}

/** What always burns of a fire. The `tongues` above it come and go. */
void flames(Easel& easel, double y, double size, const Colour& light) {
    shine(easel, 0, y - size * 0.4, size * 1.1, light);
    // No tongue here is higher than 78, which leaves the space above to the changing ones.
    burn(easel,
         {{-26, -8, 50, 15},
          {25, 9, 52, 15},
          {-15, 5, 66, 17},
          {14, -5, 70, 18},
          {-2, 3, 78, 20},
          {-21, 3, 40, 12},
          {20, -4, 44, 12},
          {2, -3, 62, 15}},
         y, size, light);
}

/** The cage of a beacon. Each of its bars has a bright side. */
void paintBars(Canvas& cage, double size, const Colour& metal) {
    for (const double bend : {-30.0, -12.0, 12.0, 30.0})
        for (const bool bright : {false, true})
            cage.stroke(
                [=](cairo_t* pen) {
                    const double shift = bright ? -size * 0.004 : 0;
                    // Each bar bulges between foot and top. For a bend of 30 and a size of 100 it
                    // starts at x = 21 and ends at 12.
                    cairo_move_to(pen, bend * size * 0.007 + shift, -size * 0.22);
                    cairo_curve_to(pen, bend * size * 0.014 + shift, -size * 0.42,
                                   bend * size * 0.013 + shift, -size * 0.8,
                                   bend * size * 0.004 + shift, -size * 1.04);
                },
                size * (bright ? 0.005 : 0.017),
                bright ? metal.mix(white, 0.6) : metal.mix(night, 0.4));
    for (const char* ring : {"M-29 -50 Q0 -44 29 -50", "M-27 -78 Q0 -72 27 -78"}) {
        const Path bent = stretched(outline(ring), 0, 0, size / 100, size / 100);
        cage.stroke(bent, size * 0.016, metal.mix(night, 0.4));
        cage.stroke(bent, size * 0.006, metal.mix(white, 0.5));
    }
}

// Shared with tongues, which must find the same foot as the steady fire. For a brazier of 130 that
// is y = -91; for a beacon of 380 it is y = -91.2, with flames of size 296.4.
constexpr double kBowl = 0.7, kCage = 0.24, kCaged = 0.78; // where flames stand, and their size
constexpr Colour kCageMetal = 0xb08a48;

/** The higher flames of a brazier or, behind the bars, of a beacon. Several of them, shown in turn
 *  above the same fire, let it burn. */
Thing tongues(const Entry& wish) {
    const bool caged = find(wish, "caged");
    // These defaults equal those of beacon and brazier. If one of them is given another size, its
    // tongues need the same size to fit.
    const double size = number(wish, "size", caged ? 380 : 130);
    const Colour flame = colour(wish, "flame", ember);
    Thing made{size * 1.7, size * (caged ? 1.3 : 2.1), 2};
    made.paint = [=, shape = uint32_t(number(wish, "shape"))](Easel& easel) {
        // A generator of its own, seeded anew at each painting, gives the same tongues for the
        // same shape. Using easel.chance would make them depend on whatever was painted before.
        Chance chance(shape);
        const double high = caged ? size * kCaged : size, foot = -size * (caged ? kCage : kBowl);
        std::vector<Tongue> licks;
        // Tongues get lower toward the sides: the one at 1 is between 72.6 and 124.6 high, the one
        // at 23 between 41.8 and 93.8. The draws come in a fixed order, so inserting or swapping
        // one changes the flames of every shape.
        for (const double x : {-22.0, -11.0, 1.0, 12.0, 23.0})
            licks.push_back({x + chance.between(-5, 5), chance.between(-11, 11),
                             chance.between(74, 126) - std::abs(x) * 1.4, chance.between(12, 19)});
        shine(easel, 0, foot - high * 0.5, high * 0.6, flame.fade(0.5));
        burn(easel, licks, foot, high, flame);
        for (int spark = 0; spark < 7; ++spark)
            easel.glow.fill(disc(chance.between(-0.36, 0.36) * high,
                                 foot - chance.between(0.7, 1.2) * high,
                                 chance.between(0.006, 0.013) * high),
                            flame.mix(paleGold, 0.5));
        // The higher flames would hide the bars of the beacon they are laid over, so the bars are
        // painted again in front. They take the full size, not the smaller size of the flames, to
        // coincide with those of the beacon.
        if (caged) paintBars(easel.glow, size, kCageMetal);
    };
    return made;
}

Thing brazier(const Entry& wish) {
    const double size = number(wish, "size", 130);
    const Colour flame = colour(wish, "flame", ember);
    Thing made{size * 2.2, size * 1.8, size * 0.2, {size * 0.3, 14}, {{{0, 0}, size * 2, flame}},
               {}};
    made.paint = [=](Easel& easel) {
        // The outlines are drawn for a size of 100 and scaled to the wish, by 1.3 for the default
        // of 130.
        const auto placed = [&](const char* shape) {
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Colour metal = 0x7a6a4a;
        // Spans the full width of the bowl, from -46 to 46 in its outline. The legs share it, so
        // they are lit from the same side.
        const Paint round = Paint::across(
            -size * 0.46, size * 0.46,
            {metal.mix(white, 0.45), metal, metal.mix(night, 0.3), metal.mix(night, 0.65)});
        // The far leg is the darkest and comes first, so that the near legs and the bowl can cover
        // it.
        easel.body.fill(placed("M-4 0 L-3 -32 L7 -32 L8 0 Z"), metal.mix(night, 0.65));
        easel.body.fill(placed("M-34 6 C-26 -4 -28 -20 -20 -38 L-8 -36 C-16 -20 -14 -4 -20 6 Z M34 "
                               "6 C26 -4 28 -20 20 -38 L8 -36 C16 -20 14 -4 20 6 Z"),
                        round);
        easel.body.fill(placed("M-46 -64 L46 -64 C42 -38 22 -26 0 -26 C-22 -26 -42 -38 -46 -64 Z"),
                        round);
        easel.body.stroke(placed("M-41 -52 Q0 -40 41 -52"), size * 0.02, metal.mix(gold, 0.6));
        for (const double x : {-24.0, 0.0, 24.0})
            easel.body.stroke(moved(outline("M-5 3 C-5 -5 5 -5 5 1 C5 4 0 4 0 1"), x * size / 100,
                                    (-36 + std::abs(x) * 0.12) * size / 100, size / 90),
                              1.6, metal.mix(gold, 0.7));
        easel.body.fill(placed("M-50 -71 L50 -71 L48 -60 L-48 -60 Z"),
                        Paint::across(-size / 2, size / 2,
                                      {metal.mix(gold, 0.8).mix(white, 0.3), metal.mix(gold, 0.6),
                                       metal.mix(night, 0.4)}));
        // The embers rest at -70, the height that kBowl gives to the foot of the flames, and take
        // part of their colour from the flame.
        easel.glow.fill(
            placed("M-42 -70 Q-30 -82 -20 -74 Q-8 -84 4 -75 Q18 -84 26 -74 Q36 -80 42 -70 Z"),
            vermilion.mix(flame, 0.4));
        flames(easel, -size * kBowl, size, flame);
    };
    return made;
}

/** A flame as high as a house, in a golden cage. */
Thing beacon(const Entry& wish) {
    const double size = number(wish, "size", 380);
    Thing made{size * 1.6, size * 1.3, size * 0.1, {size * 0.34, 26}, {{{0, 0}, size * 1.5, ember}},
               {}};
    const bool lit = number(wish, "lit", 1) > 0;
    // An unlit beacon keeps its measures but brings no lamps. Painting leaves out its flames as
    // well.
    if (!lit) made.lamps.clear();
    made.paint = [=](Easel& easel) {
        const auto placed = [&](const char* shape) {
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Colour metal = kCageMetal;
        const Paint shade = Paint::across(-size * 0.4, size * 0.4,
                                          {metal.mix(white, 0.35), metal, metal.mix(night, 0.6)});
        // Takes hundredths of the size. The width is half * size / 50, twice the half: slab(42,
        // -5, 4) at 380 starts at x = -159.6 and is 319.2 wide and 34.2 high.
        const auto slab = [&](double half, double top, double bottom) {
            easel.body.fill(box(-half * size / 100, top * size / 100, half * size / 50,
                                (bottom - top) * size / 100, 3),
                            shade);
            easel.body.stroke(line(-half * size / 100, (top + 1.4) * size / 100, half * size / 100,
                                   (top + 1.4) * size / 100),
                              size * 0.007, metal.mix(white, 0.5));
        };
        // Each step starts where the one below ends, at -5 and then -13, so changing one edge
        // means changing its neighbour too.
        slab(42, -5, 4);
        slab(36, -13, -5);
        slab(31, -20, -13);
        // Nine petals, with the outermost centres at 29.6 on either side, just within the 31 of
        // the top step. They stand on it at -20 and reach up to -32, where their gradient begins.
        for (int petal = -4; petal <= 4; ++petal)
            easel.body.fill(moved(outline("M-5 0 C-6 -7 -2 -9 0 -12 C2 -9 6 -7 5 0 Z"),
                                  petal * 7.4 * size / 100, -20 * size / 100, size / 100),
                            Paint::down(-size * 0.32, -size * 0.2,
                                        {metal.mix(white, 0.4), metal.mix(night, 0.45)}));
        // The flames come before the bars, which have to stand in front of them.
        if (lit) flames(easel, -size * kCage, size * kCaged, ember);
        // A lit cage goes onto the glow canvas because the flames are there, and the bars can
        // cover them only on the same one. An unlit cage is plain metal and belongs to the body.
        Canvas& cage = lit ? easel.glow : easel.body;
        paintBars(cage, size, metal);
        // The roof follows the bars and hides their upper ends at -104.
        cage.fill(
            placed("M-28 -101 C-30 -106 -22 -106 -18 -109 C-10 -113 -4 -116 0 -125 C4 -116 10 "
                   "-113 18 -109 C22 -106 30 -106 28 -101 Q0 -96 -28 -101 Z"),
            shade);
        cage.stroke(placed("M-26 -102 Q0 -97 26 -102 M-10 -101 Q-7 -112 0 -121 M10 -101 Q7 -112 0 "
                           "-121"),
                    size * 0.006, metal.mix(night, 0.5));
    };
    return made;
}

} // namespace

// The builders are in an unnamed namespace, so other sources reach them through this table, and a
// new one has to be added here. Some names differ from the function, such as floatlamp for
// floatingLamp.
Things fires() {
    return {{"lamppost", lamppost},
            {"stonelamp", stoneLamp},
            {"lanterns", lanterns},
            {"floatlamp", floatingLamp},
            {"skylantern", skyLantern},
            {"swarm", swarm},
            {"jar", jar},
            {"brazier", brazier},
            {"beacon", beacon},
            {"tongues", tongues}};
}
