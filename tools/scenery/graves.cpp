#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

constexpr Colour bone = 0xd8d0b8;

Thing effigy(const Entry& wish) {
    Thing made{110, 160, 8, {22, 8}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour robe = colour(wish, "cloth", 0xc04a50);
        body.fill(outline("M-16 -104 L16 -104 L34 -6 L-34 -6 Z"),
                  Paint::across(-34, 34, {robe.mix(white, 0.35), robe, robe.mix(night, 0.35)}));
        for (const double fold : {-14.0, 0.0, 14.0})
            body.stroke(line(fold * 0.6, -100, fold * 1.6, -8), 1.4,
                        robe.mix(night, 0.5).fade(0.6));
        body.fill(outline("M-15 -100 L-44 -64 L-36 -54 L-12 -80 Z"), robe.mix(white, 0.15));
        body.fill(outline("M15 -100 L44 -64 L36 -54 L12 -80 Z"), robe.mix(night, 0.15));
        body.fill(box(-38, -8, 76, 8), paper);
        body.fill(oval(0, -122, 21, 23), Paint::down(-145, -100, {white, Colour(0xe8dcc8)}));
        body.fill(outline("M-22 -126 Q-22 -152 0 -152 Q22 -152 22 -126 Q0 -140 -22 -126 Z"),
                  Colour(0x241c20));
        for (const double side : {-1.0, 1.0}) {
            body.fill(disc(side * 12, -114, 5), Colour(0xe0605c).fade(0.85));
            body.fill(disc(side * 24, -140, 6), Colour(0x241c20));
            body.stroke(line(side * 5, -124, side * 12, -125), 2.4, night);
        }
        body.fill(oval(0, -110, 4, 2.4), vermilion);
    };
    return made;
}

Thing coffin(const Entry& wish) {
    Thing made{250, 110, 12, {100, 22}, {}, {}};
    made.written = true;
    const bool open = find(wish, "open");
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour lacquer = colour(wish, "wood", 0x5a2c24);
        for (const double x : {-76.0, 66.0}) body.fill(box(x, -16, 14, 20), wood.mix(night, 0.3));
        body.fill(
            outline("M-104 -62 L104 -52 L96 -8 L-96 -10 Z"),
            Paint::down(-62, -8, {lacquer.mix(white, 0.15), lacquer, lacquer.mix(night, 0.5)}));
        if (open) {
            body.fill(outline("M-104 -62 L104 -52 L90 -66 L-88 -78 Z"), night);
            body.fill(outline("M-60 -92 L112 -40 L120 -48 L-48 -106 Z"), lacquer.mix(white, 0.25));
        } else {
            body.fill(outline("M-110 -62 Q0 -98 110 -54 L104 -48 L-104 -56 Z"),
                      Paint::down(-88, -50, {lacquer.mix(white, 0.35), lacquer}));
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

Thing grave(const Entry& wish) {
    Thing made{130, 120, 10, {40, 14}, {}, {}};
    made.written = true;
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(oval(0, -4, 60, 24), Paint::down(-28, 10, {Colour(0x6a7a58), Colour(0x3a4636)}));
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
        const std::string words =
            text(wish, "sign", kWords[size_t(easel.chance.between(0, std::size(kWords) - 0.01))]);
        const size_t letters = words.size() / 3;
        const double size = letters > 2 ? 18 : 20, step = letters > 2 ? 21 : 26;
        for (size_t letter = 0; letter < letters; ++letter)
            body.fill(
                placed(lettering(words.substr(letter * 3, 3), 0,
                                 -44 + step * (double(letter) - (double(letters) - 1) / 2), size)),
                night.fade(0.7));
        body.fill(oval(-14, -3, 26, 5), Colour(0x55704a).fade(0.9));
    };
    return made;
}

Thing ribs(const Entry& wish) {
    const double size = number(wish, "size", 300);
    Thing made{size * 1.2, size, 12, {size * 0.42, 16}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (int pair = 0; pair < 5; ++pair) {
            const double x = (pair - 2) * size * 0.2,
                         tall = size * (0.92 - 0.13 * std::abs(pair - 1.6));
            for (const double side : {-1.0, 1.0}) {
                const Path rib = [=](cairo_t* pen) {
                    cairo_move_to(pen, x + side * size * 0.05, 4 - side * 4);
                    cairo_curve_to(pen, x + side * size * 0.19, -tall * 0.35,
                                   x + side * size * 0.17, -tall * 0.8, x - side * size * 0.015,
                                   -tall);
                };
                const Colour shade = bone.mix(night, side > 0 ? 0.12 : 0.4);
                easel.body.stroke(rib, size * 0.04, shade.mix(night, 0.35));
                easel.body.stroke(moved(rib, -2, 0), size * 0.022, shade.mix(white, 0.2));
            }
        }
        Spot last{-size * 0.52, -size * 0.5};
        for (int joint = 0; joint <= 16; ++joint) { // the spine runs over the tops
            const double pair = joint / 4.0, x = (pair - 2) * size * 0.2;
            const Spot next{x, -size * (0.92 - 0.13 * std::abs(pair - 1.6))};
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
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Paint shade = Paint::across(-size * 0.4, size * 0.4,
                                          {rock.mix(white, 0.35), rock, rock.mix(night, 0.55)});
        easel.body.fill(placed("M-44 2 L-40 -12 L40 -12 L44 2 Z"), shade);
        for (int petal = -5; petal <= 5; ++petal)
            easel.body.fill(moved(placed("M-5 0 Q-6 -10 0 -14 Q6 -10 5 0 Z"), petal * size * 0.075,
                                  -size * 0.1),
                            rock.mix(petal % 2 ? white : night, 0.14));
        easel.body.fill(
            placed(
                "M-42 -22 C-40 -34 -22 -38 0 -36 C22 -38 40 -34 42 -22 C30 -16 -30 -16 -42 -22 Z"),
            shade);
        easel.body.fill(placed("M-27 -26 C-32 -52 -22 -68 -8 -70 L8 -70 C22 -68 32 -52 27 -26 Z"),
                        shade);
        easel.body.stroke(placed("M-18 -66 C-8 -50 4 -40 18 -30 M-24 -42 C-14 -30 14 -30 24 -42 "
                                 "M-34 -24 C-14 -28 14 -28 34 -24"),
                          size * 0.012, rock.mix(night, 0.5).fade(0.7));
        easel.body.fill(placed("M-11 -74 C-14 -96 14 -96 11 -74 C9 -66 -9 -66 -11 -74 Z"), shade);
        easel.body.fill(placed("M-12 -82 C-12 -98 12 -98 12 -82 C6 -88 -6 -88 -12 -82 Z M-4 -94 "
                               "C-4 -102 4 -102 4 -94 Z"),
                        rock.mix(night, 0.35));
        for (int patch = 0; patch < 14; ++patch) {
            const double x = easel.chance.between(-0.3, 0.3) * size,
                         y = -easel.chance.between(0.02, 0.66) * size;
            easel.body.fill(oval(x, y, easel.chance.between(3, 11), easel.chance.between(2, 5)),
                            Colour(0x5c7a50).fade(0.5));
        }
    };
    return made;
}

} // namespace

Things graves() {
    return {{"effigy", effigy},
            {"coffin", coffin},
            {"grave", grave},
            {"ribs", ribs},
            {"statue", statue}};
}
