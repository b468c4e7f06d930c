/*
 * Makes the things found among graves: a paper servant, a coffin, a gravestone, a rib cage and a
 * statue. Each maker reads its entry, fixes the measures at once and leaves behind a paint
 * function that does the drawing when it is called. That function captures by value, so it keeps
 * its own copy of the entry and outlives the maker's reference. Shapes stand on the ground at y =
 * 0 with x = 0 in the middle and grow towards negative y. Parts are painted from back to front, so
 * moving a fill changes what it hides.
 */
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

constexpr Colour bone = 0xd8d0b8;

/** A servant of folded paper, with a painted face and a good coat to be burnt in. */
Thing effigy(const Entry& wish) {
    // The figure reaches 44 to either side and about 146 up, which fits into 110 by 160.
    Thing made{110, 160, 8, {22, 8}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        // Hem and piping are mixed from the robe, so a single colour in the entry changes the
        // whole coat.
        const Colour robe = colour(wish, "cloth", 0xc04a50), hem = robe.mix(night, 0.45),
                     piping = gold.mix(robe, 0.25), hair = 0x241c20;
        body.fill(outline("M-16 -104 L16 -104 L34 -6 L-34 -6 Z"),
                  Paint::across(-34, 34, {robe.mix(white, 0.35), robe, robe.mix(night, 0.35)}));
        // The factors spread the folds with the skirt: the right one runs from 8.4 at the top to
        // 23.8 below.
        for (const double fold : {-14.0, 14.0})
            body.stroke(line(fold * 0.6, -70, fold * 1.7, -20), 1.2, hem.fade(0.6));
        body.fill(outline("M-32 -20 L32 -20 L34 -6 L-34 -6 Z"), hem);
        body.stroke(line(-32, -20, 32, -20), 1.4, piping);
        for (const double x : {-22.0, -11.0, 0.0, 11.0, 22.0})
            body.stroke(moved(outline("M-4 3 C-4 -3 4 -3 4 3 M-1.6 3 C-1.6 0 1.6 0 1.6 3"), x, -12),
                        1, piping);
        // The outlines are those of the right arm, and a horizontal factor of -1 mirrors them for
        // the left. The left one is lighter, in keeping with the robe, whose gradient also darkens
        // to the right.
        for (const double side : {-1.0, 1.0}) { // sleeves with wide cuffs
            const Colour shade = side < 0 ? robe.mix(white, 0.15) : robe.mix(night, 0.15);
            body.fill(stretched(outline("M15 -100 L44 -64 L36 -54 L12 -80 Z"), 0, 0, side, 1),
                      shade);
            // The cuff shares the two outer corners of the sleeve, so both outlines have to change
            // together.
            body.fill(stretched(outline("M37 -73 L44 -64 L36 -54 L29 -63 Z"), 0, 0, side, 1),
                      paper);
        }
        body.fill(disc(0, -44, 9.5), piping);
        body.fill(disc(0, -44, 8), robe.mix(white, 0.2));
        body.stroke(outline("M-4 -47 L4 -47 M-4 -44 L4 -44 M-4 -41 L4 -41 M0 -49 L0 -39"), 1.2,
                    piping.mix(night, 0.2));
        body.fill(box(-25, -67, 50, 7), hem);
        body.stroke(outline("M-25 -67 L25 -67 M-25 -60 L25 -60"), 1, piping);
        body.fill(outline("M-11 -104 L11 -104 L3 -72 L-3 -68 Z"), paper);
        // The left edge runs on to the other side while the right one stops short, so one half of
        // the coat lies over the other.
        body.stroke(outline("M-11 -104 L4 -70 M11 -104 L1 -80"), 2.2, hem);
        body.fill(box(-38, -8, 76, 8), paper);

        // The head ends at -99, below the neckline at -104, and must be painted after the collar
        // to cover its upper edge.
        body.fill(oval(0, -122, 21, 23), Paint::down(-145, -100, {white, Colour(0xe8dcc8)}));
        body.fill(outline("M-22 -126 Q-22 -152 0 -152 Q22 -152 22 -126 Q0 -140 -22 -126 Z"), hair);
        for (const double side : {-1.0, 1.0}) {
            body.fill(disc(side * 12, -113, 5), Colour(0xe0605c).fade(0.85));
            body.fill(disc(side * 24, -140, 6.4), hair);
            body.fill(box(side * 22 - 4, -136, 8, 3.4, 1), vermilion);
            // Eyes and brows are slanted lines, so they need mirroring. The round cheeks and buns
            // above only need their middle moved.
            body.stroke(stretched(outline("M5 -123 C8 -125 11 -125 14 -122"), 0, 0, side, 1), 2.2,
                        night);
            body.stroke(stretched(outline("M5 -130 C8 -132 11 -132 14 -130"), 0, 0, side, 1), 1.2,
                        hair);
        }
        body.fill(outline("M-4 -110 C-2 -112 -1 -112 0 -111 C1 -112 2 -112 4 -110 C2 -107 -2 -107 "
                          "-4 -110 Z"),
                  vermilion);
        body.fill(disc(0, -136, 2.2), vermilion);
    };
    return made;
}

Thing coffin(const Entry& wish) {
    Thing made{250, 110, 12, {100, 22}, {}, {}};
    made.written = true;
    // Settled when the coffin is made, not at each painting.
    const bool open = find(wish, "open");
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour lacquer = colour(wish, "wood", 0x5a2c24);
        // The feet reach from -16 to 4. The chest comes next and hides their upper part, so they
        // seem to stand under it.
        for (const double x : {-76.0, 66.0}) body.fill(box(x, -16, 14, 20), wood.mix(night, 0.3));
        body.fill(
            outline("M-104 -62 L104 -52 L96 -8 L-96 -10 Z"),
            Paint::down(-62, -8, {lacquer.mix(white, 0.15), lacquer, lacquer.mix(night, 0.5)}));
        // The dark inside has to come before the lid, which lies aslant across the opening and
        // hides part of it.
        if (open) {
            body.fill(outline("M-104 -62 L104 -52 L90 -66 L-88 -78 Z"), night);
            body.fill(outline("M-60 -92 L112 -40 L120 -48 L-48 -106 Z"), lacquer.mix(white, 0.25));
        } else {
            // The lower edge of the lid is 4 to 6 below the upper edge of the chest, so no gap
            // shows between them.
            body.fill(outline("M-110 -62 Q0 -98 110 -54 L104 -48 L-104 -56 Z"),
                      Paint::down(-88, -50, {lacquer.mix(white, 0.35), lacquer}));
            // The paper strip runs from -84 down to -30 and so crosses the seam between lid and
            // chest; painted before the lid it would lose its upper half.
            body.fill(outline("M-18 -84 L10 -82 L14 -30 L-14 -32 Z"), Colour(0xe0c860));
            body.stroke(
                outline("M-6 -74 L4 -74 M-1 -78 L-1 -48 M-8 -60 L6 -60 M-8 -42 Q0 -50 8 -42"), 2.4,
                vermilion);
        }
        body.fill(disc(-100, -36, 12), lacquer.mix(gold, 0.5));
        body.stroke(disc(-100, -36, 7), 2, lacquer.mix(night, 0.4));
    };
    return made;
}

/** A mound of earth, on which grass has grown. */
void paintMound(Easel& easel) {
    easel.body.fill(
        outline("M-58 5 C-56 -18 -30 -31 0 -31 C30 -31 56 -18 58 5 C30 11 -30 11 -58 5 Z"),
        Paint::down(-31, 9, {Colour(0x66684c), Colour(0x4a4c38), Colour(0x2c3026)}));
    for (int blade = 0; blade < 170; ++blade) { // the nearest are drawn last
        // Goes from 0 at the back to almost 1 in front. The row widens with the mound, from about
        // 21 to each side at the top to nearly 54 at the foot, while y goes from -27 to almost 7.
        // The root keeps the upper rows from being too narrow for the round shape.
        const double down = blade / 170.0, half = 54 * std::sqrt(0.15 + 0.85 * down),
                     x = easel.chance.between(-half, half), y = -27 + 34 * down,
                     tall = easel.chance.between(5, 12), lean = easel.chance.between(-4, 4);
        easel.body.stroke(line(x, y, x + lean, y - tall), 1.5,
                          Colour(0x33502f).mix(Colour(0x84a05e), easel.chance.between(0, 0.85)));
    }
}

Thing grave(const Entry& wish) {
    Thing made{130, 120, 12, {40, 14}, {}, {}};
    made.written = true;
    const bool bare = find(wish, "bare");
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        if (!bare) paintMound(easel);
        // Drawn once and used for every piece of the stone, which therefore tilts as a whole.
        // Mound and grass do not go through this helper and stay level.
        const double lean = easel.chance.between(-9, 9);
        const auto placed = [&](Path path) { return moved(std::move(path), 0, 0, 1, lean); };
        const Paint slab =
            Paint::across(-30, 30, {stone.mix(white, 0.35), stone, stone.mix(night, 0.5)});
        body.fill(placed(box(-23, -86, 46, 88)), slab);
        body.stroke(placed(box(-17, -79, 34, 72)), 1.6, night.fade(0.4));
        body.fill(placed(box(-31, -7, 62, 11, 2)), slab);
        // A small roof keeps the rain off the name.
        body.fill(
            placed(outline("M-38 -88 C-28 -89 -18 -96 -14 -104 L14 -104 C18 -96 28 -89 38 -88 L35 "
                           "-81 L-35 -81 Z")),
            Paint::down(-104, -80, {stone.mix(white, 0.25), stone.mix(night, 0.4)}));
        body.fill(placed(box(-18, -108, 36, 6, 2)), slab);
        // Nobody knows who lies here, but the stones know what they want.
        static constexpr const char* kWords[] = {"无名氏", "歇会儿", "出门了", "莫敲门"};
        // The argument is worked out even when the entry has a sign of its own, so a number is
        // drawn in either case. The limit of 3.99 keeps the index at 3 or below.
        const std::string words =
            text(wish, "sign", kWords[size_t(easel.chance.between(0, std::size(kWords) - 0.01))]);
        // Takes three bytes for each sign, as UTF-8 needs for common Chinese ones. Text with
        // shorter or longer characters would be cut in the wrong places, and one or two bytes left
        // at the end are dropped. An empty text writes nothing.
        const size_t letters = words.size() / 3;
        // The column is centred on -44. Three signs stand at -65, -44 and -23, two larger ones at
        // -57 and -31. A fourth would run over the carved border, which goes from -79 to -7. The
        // count is turned into a double before the subtraction, because an unsigned one would wrap
        // below zero.
        const double size = letters > 2 ? 18 : 20, step = letters > 2 ? 21 : 26;
        for (size_t letter = 0; letter < letters; ++letter)
            body.fill(
                placed(lettering(words.substr(letter * 3, 3), 0,
                                 -44 + step * (double(letter) - (double(letters) - 1) / 2), size)),
                night.fade(0.7));
        // This grass comes after the stone and hides the line where it enters the ground. A bare
        // grave has neither it nor the mound.
        for (int blade = 0; blade < 16 && !bare; ++blade) {
            const double x = easel.chance.between(-32, 32);
            body.stroke(line(x, 5, x + easel.chance.between(-4, 4), -easel.chance.between(4, 12)),
                        1.6, Colour(0x4a6a40).mix(Colour(0x84a05e), easel.chance.between(0, 1)));
        }
    };
    return made;
}

Thing ribs(const Entry& wish) {
    const double size = number(wish, "size", 300);
    Thing made{size * 1.2, size, 12, {size * 0.42, 16}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (int pair = 0; pair < 5; ++pair) {
            // The pairs are a fifth of the size apart, and the tallest is the third. At a size of
            // 300 they stand at -120 to 120 and are 213.6, 252.6, 260.4, 221.4 and 182.4 high.
            const double x = (pair - 2) * size * 0.2,
                         tall = size * (0.92 - 0.13 * std::abs(pair - 1.6));
            for (const double side : {-1.0, 1.0}) {
                // Four control points of a curve that bulges outwards. The upper end lies slightly
                // past the middle, so the two ribs of a pair cross there and the right one,
                // painted second, is on top.
                const Spot from{x + side * size * 0.05, 4 - side * 4},
                    low{x + side * size * 0.19, -tall * 0.35},
                    high{x + side * size * 0.17, -tall * 0.8}, to{x - side * size * 0.015, -tall};
                // A cubic Bézier curve worked out by hand, because the blade needs single points
                // to give it a changing width: 0 is the foot, 1 the top.
                const auto at = [=](double part) {
                    const double rest = 1 - part, first = rest * rest * rest,
                                 second = 3 * rest * rest * part, third = 3 * rest * part * part,
                                 last = part * part * part;
                    return Spot{first * from.x + second * low.x + third * high.x + last * to.x,
                                first * from.y + second * low.y + third * high.y + last * to.y};
                };
                // Pointed at the ground, and flat like a blade in the middle.
                const auto blade = [=](double left, double right) -> Path {
                    return [=](cairo_t* pen) {
                        constexpr int kParts = 24;
                        // Runs up one edge and down the other: steps 0 to 24 go from foot to top,
                        // steps 25 to 49 back again. Step 25 repeats the top with the other
                        // factor, which gives the tip its width.
                        for (int step = 0; step <= 2 * kParts + 1; ++step) {
                            const bool back = step > kParts;
                            const double part =
                                double(back ? 2 * kParts + 1 - step : step) / kParts;
                            // For a size of 300 the factor is 1.8 at the foot, 9 a little above
                            // the middle and about 7.6 from 0.8 upwards, where the sine is held.
                            const double wide =
                                size * (0.006 + 0.024 * std::sin(std::min(part * 1.25, 1.) * 2.2));
                            const Spot middle = at(part);
                            // Without a current point cairo treats the first of these as a move,
                            // so the outline needs no separate start.
                            cairo_line_to(pen, middle.x + wide * (back ? right : left), middle.y);
                        }
                        cairo_close_path(pen);
                    };
                };
                const Colour shade = bone.mix(night, side > 0 ? 0.08 : 0.42);
                // Three layers of one shape: a wider dark one that remains as an outline, the bone
                // itself, and a light streak along its left half.
                easel.body.fill(blade(-1.25, 1.25), shade.mix(night, 0.75));
                easel.body.fill(blade(-1, 1),
                                Paint::down(-tall, 0, {shade, shade.mix(night, 0.45)}));
                easel.body.fill(blade(-0.8, -0.1), shade.mix(white, side > 0 ? 0.5 : 0.25));
            }
        }
        Spot last{-size * 0.52, -size * 0.5};
        for (int joint = 0; joint <= 16; ++joint) { // the spine runs over the tops
            // Four joints to a pair, so joints 0, 4, 8, 12 and 16 sit on the ribs. Position and
            // height repeat the formulas for the pairs above; change both together, or the spine
            // leaves the tops.
            const double pair = joint / 4.0, x = (pair - 2) * size * 0.2;
            const Spot next{x, -size * (0.92 - 0.13 * std::abs(pair - 1.6))};
            // The first joint has nothing before it to be connected with.
            if (joint)
                easel.body.stroke(line(last.x, last.y, next.x, next.y), size * 0.03,
                                  bone.mix(night, 0.3));
            easel.body.fill(oval(next.x, next.y, size * 0.027, size * 0.038),
                            bone.mix(white, joint % 2 ? 0 : 0.3));
            last = next;
        }
    };
    return made;
}

/** A seated statue with folded hands, without a face. */
Thing statue(const Entry& wish) {
    const double size = number(wish, "size", 300);
    const Colour rock = colour(wish, "stone", 0x8c9490);
    Thing made{size * 0.95, size * 1.06, 12, {size * 0.36, 20}, {}, {}};
    made.paint = [=](Easel& easel) {
        const auto placed = [&](const char* shape) {
            // The outlines are drawn in hundredths of the size, so at 300 every coordinate is
            // tripled.
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Paint shade = Paint::across(-size * 0.4, size * 0.4,
                                          {rock.mix(white, 0.35), rock, rock.mix(night, 0.55)});
        easel.body.fill(placed("M-44 2 L-40 -12 L40 -12 L44 2 Z"), shade);
        // Eleven petals, 22.5 apart at a size of 300. The remainder of a negative odd number is
        // -1, which also counts as true, so the shades alternate on both sides of the middle.
        for (int petal = -5; petal <= 5; ++petal)
            easel.body.fill(moved(placed("M-5 0 Q-6 -10 0 -14 Q6 -10 5 0 Z"), petal * size * 0.075,
                                  -size * 0.1),
                            rock.mix(petal % 2 ? white : night, 0.14));
        easel.body.fill(
            placed(
                "M-42 -22 C-40 -34 -22 -38 0 -36 C22 -38 40 -34 42 -22 C30 -16 -30 -16 -42 -22 Z"),
            shade);
        const Colour dark = rock.mix(night, 0.62), moonlit = rock.mix(white, 0.62);
        const auto carve = [&](const char* lines) { // a groove with a lit edge
            easel.body.stroke(placed(lines), size * 0.014, dark);
            // The lit line is shifted right and down by a little less than the groove's width, and
            // has to come second to show on its edge.
            easel.body.stroke(moved(placed(lines), size * 0.009, size * 0.007), size * 0.006,
                              moonlit.fade(0.5));
        };
        easel.body.fill(placed("M-27 -26 C-32 -52 -22 -68 -8 -70 L8 -70 C22 -68 32 -52 27 -26 Z"),
                        shade);
        easel.body.fill(placed("M-9 -70 C-6 -56 4 -46 14 -40 L10 -34 L-10 -34 C-14 -48 -14 -60 -9 "
                               "-70 Z"),
                        rock.mix(night, 0.3)); // the chest between the folds
        for (const double side : {-1.0, 1.0}) {
            // Here the outline is that of the left arm, so the mirroring factor is -side, the
            // opposite of the paper servant's.
            const Path sleeve = stretched(outline("M-18 -67 C-32 -62 -35 -42 -33 -28 C-24 -20 -10 "
                                                  "-22 -3 -27 L-4 -33 C-14 -34 -20 -46 -18 -67 Z"),
                                          0, 0, -side * size / 100, size / 100);
            easel.body.fill(sleeve, side < 0 ? Paint::across(-size * 0.36, 0, {moonlit, rock, dark})
                                             : Paint::across(0, size * 0.36, {rock, dark}));
            easel.body.stroke(sleeve, size * 0.008, dark.fade(0.8));
        }
        easel.body.fill(placed("M-11 -27 C-10 -34 10 -34 11 -27 C8 -22 -8 -22 -11 -27 Z"), shade);
        // The grooves wait until robe, sleeves and hands are filled, since each of those would
        // cover them.
        carve(
            "M-8 -28 Q0 -25 8 -28 M-29 -50 C-27 -40 -22 -33 -13 -29 M-32 -38 C-28 -31 -22 -27 -16 "
            "-26 M29 -50 C27 -40 22 -33 13 -29 M-36 -21 C-18 -25 -8 -21 0 -19 C8 -21 18 -25 36 "
            "-21 M-14 -66 C-8 -52 2 -44 15 -39");
        easel.body.fill(
            placed("M-12 -78 L-14 -88 L-10 -92 L-9 -76 Z M12 -78 L14 -88 L10 -92 L9 -76 Z"),
            rock.mix(night, 0.35)); // long ears
        // Painted after the ears, so that it hides their inner edges.
        easel.body.fill(placed("M-11 -74 C-14 -96 14 -96 11 -74 C9 -66 -9 -66 -11 -74 Z"), shade);
        easel.body.fill(placed("M-12 -83 C-13 -99 13 -99 12 -83 C6 -88 -6 -88 -12 -83 Z M-5 -95 "
                               "C-5 -104 5 -104 5 -95 Z"),
                        rock.mix(night, 0.45));
        for (int row = 0; row < 4; ++row) // curls of stone
            for (int curl = 0; curl < 7 - row; ++curl) {
                // Rows of 7, 6, 5 and 4 curls, each centred, so every row is shifted by half a
                // step against the one below. The square lowers the outer ones: in the first row x
                // reaches 9.9 and adds 2.9, which bends the row around the skull.
                const double x = (curl - (6 - row) / 2.0) * 3.3, y = -87 - row * 3.2 + x * x * 0.03;
                easel.body.fill(disc(x * size / 100, y * size / 100, size * 0.014),
                                rock.mix(x < 0 ? white : night, 0.25));
            }
        easel.body.stroke(placed("M-42 -23 C-40 -33 -36 -35 -34 -36 M-35 -44 C-34 -58 -28 -64 -18 "
                                 "-68 M-11 -74 C-12 -80 -12 -84 -11 -86 M-44 1 L-40 -12"),
                          size * 0.012, moonlit.fade(0.85));
        for (int patch = 0; patch < 70; ++patch) { // moss lies on what looks up
            // Places where moss can lie, in hundredths of the size like the outlines. The 70
            // patches take turns, ten for each.
            constexpr Spot kLedges[] = {{-24, -64}, {22, -64},  {-30, -30}, {30, -29},
                                        {0, -34},   {-30, -12}, {26, -12}};
            const Spot ledge = kLedges[patch % std::size(kLedges)];
            const double x = (ledge.x + easel.chance.between(-8, 8)) * size / 100,
                         y = (ledge.y + easel.chance.between(-1.5, 4)) * size / 100;
            // Only the position grows with the statue. The patches keep their own measures, so
            // they look finer on a large one.
            easel.body.fill(oval(x, y, easel.chance.between(2, 6), easel.chance.between(1.5, 3)),
                            Colour(0x4c6c48).mix(Colour(0x9cb878), easel.chance.between(0, 0.6)));
        }
    };
    return made;
}

} // namespace

// The makers are local to this file, so a new one can be reached from elsewhere only through an
// entry here.
Things graves() {
    return {{"effigy", effigy},
            {"coffin", coffin},
            {"grave", grave},
            {"ribs", ribs},
            {"statue", statue}};
}
