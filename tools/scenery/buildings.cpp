#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

struct RoofColours {
    Colour tile, ridge;
};

RoofColours roofColours(const Entry& wish) {
    const std::string name = text(wish, "roof", "slate");
    if (name == "jade") return {0x4a7a70, 0xb08a4a};
    if (name == "red") return {0x8a4238, 0xc09050};
    if (name == "thatch") return {0x9a8458, 0x7a6238};
    if (name == "gold") return {0xb08838, 0xe0b860};
    if (name == "black") return {0x343a48, 0x5a6070};
    return {0x58687a, 0x8a8478};
}

/** A swept roof whose eave lies at the height `y`. */
void roof(Canvas& canvas, double y, double half, double rise, const RoofColours& colours) {
    const double top = half * 0.72, lift = half * 0.07 + 6;
    const Path shape = [=](cairo_t* pen) {
        cairo_move_to(pen, -half, y - lift);
        cairo_curve_to(pen, -half * 0.7, y + 3, -half * 0.4, y + 4, 0, y + 4);
        cairo_curve_to(pen, half * 0.4, y + 4, half * 0.7, y + 3, half, y - lift);
        cairo_curve_to(pen, half * 0.86, y - rise * 0.3, half * 0.78, y - rise * 0.55, top,
                       y - rise);
        cairo_line_to(pen, -top, y - rise);
        cairo_curve_to(pen, -half * 0.78, y - rise * 0.55, -half * 0.86, y - rise * 0.3, -half,
                       y - lift);
        cairo_close_path(pen);
    };
    canvas.fill(shape, Paint::down(y - rise, y + 4,
                                   {colours.tile.mix(white, 0.22), colours.tile,
                                    colours.tile.mix(night, 0.35)}));
    cairo_save(canvas.pen());
    shape(canvas.pen());
    cairo_clip(canvas.pen());
    const int ribs = int(half / 7);
    for (int rib = -ribs; rib <= ribs; ++rib) {
        const double share = rib / double(ribs);
        const double foot = y + 4 - lift * std::pow(std::abs(share), 3);
        const Path run = [=](cairo_t* pen) {
            cairo_move_to(pen, share * top, y - rise);
            cairo_curve_to(pen, share * top * 1.05, y - rise * 0.5, share * half * 0.92,
                           y - rise * 0.25, share * half, foot);
        };
        canvas.stroke(run, 2.6, colours.tile.mix(night, 0.5).fade(0.8));
        canvas.stroke(moved(run, -2.2, 0), 1.3, colours.tile.mix(white, 0.45).fade(0.55));
    }
    for (int row = 1; row < 7; ++row) // the shadows between the rows of tiles
        canvas.stroke(line(-half, y - rise * row / 7, half, y - rise * row / 7), 1,
                      night.fade(0.22));
    cairo_restore(canvas.pen());
    // Round tile ends along the eave.
    for (int rib = -ribs; rib <= ribs; ++rib) {
        const double share = rib / double(ribs);
        canvas.fill(disc(share * half, y + 4 - lift * std::pow(std::abs(share), 3), 3),
                    colours.tile.mix(white, 0.15));
    }
    const Path ridge = [=](cairo_t* pen) {
        cairo_move_to(pen, -top - 10, y - rise - 12);
        cairo_curve_to(pen, -top * 0.7, y - rise - 1, top * 0.7, y - rise - 1, top + 10,
                       y - rise - 12);
    };
    canvas.stroke(ridge, 9, colours.ridge.mix(night, 0.45));
    canvas.stroke(moved(ridge, 0, -2), 4, colours.ridge);
    for (const double side : {-1.0, 1.0}) {
        canvas.stroke(
            [=](cairo_t* pen) {
                cairo_move_to(pen, side * top, y - rise);
                cairo_curve_to(pen, side * half * 0.78, y - rise * 0.55, side * half * 0.86,
                               y - rise * 0.3, side * (half + 5), y - lift - 6);
            },
            5, colours.ridge.mix(night, 0.3));
        canvas.fill(disc(side * (top + 10), y - rise - 13, 5), colours.ridge);
    }
}

/** A lattice window with paper, lit from behind. */
void window(Easel& easel, double x, double y, double width, double height, double lit) {
    const Path frame = box(x, y, width, height);
    easel.body.fill(frame, lit > 0 ? Colour(0x2c2018) : Colour(0x54483e));
    if (lit > 0)
        easel.glow.fill(
            box(x + 2, y + 2, width - 4, height - 4),
            Paint::down(y, y + height,
                        {ember.mix(vermilion, 0.3).fade(0.75 * lit),
                         paleGold.mix(ember, 0.3).fade(0.95 * lit), ember.fade(0.85 * lit)}));
    Canvas& bars = lit > 0 ? easel.glow : easel.body;
    const Colour wood = Colour(0x2a1a12).fade(0.85);
    const int columns = std::max(2, int(width / 12)), rows = std::max(2, int(height / 15));
    for (int bar = 0; bar <= columns; ++bar)
        bars.stroke(line(x + width * bar / columns, y, x + width * bar / columns, y + height), 1.8,
                    wood);
    for (int bar = 0; bar <= rows; ++bar)
        bars.stroke(line(x, y + height * bar / rows, x + width, y + height * bar / rows), 1.8,
                    wood);
}

void board(Canvas& canvas, const std::string& words, double x, double y, double size) {
    const double width = size * 1.15 * (double(words.size()) / 3) + 16, height = size + 12;
    canvas.fill(box(x - width / 2, y - height / 2, width, height, 3), Colour(0x241610));
    canvas.stroke(box(x - width / 2 + 2, y - height / 2 + 2, width - 4, height - 4, 2), 2,
                  gold.mix(night, 0.2));
    canvas.fill(lettering(words, x, y, size), paleGold);
}

/** Shelves behind a counter, under a short curtain. */
void openBay(Easel& easel, double x, double y, double width, double height, const Colour& wall) {
    Canvas& glow = easel.glow;
    const double top = y - height * 0.86, counter = y - height * 0.34;
    glow.fill(box(x, top, width, counter - top),
              Paint::around(x + width / 2, top + 34, width,
                            {Colour(0xc8843c), Colour(0x7a4420), Colour(0x3a2014)}));
    for (int shelf = 1; shelf <= 2; ++shelf) {
        const double board = top + (counter - top) * (0.26 + 0.3 * shelf);
        for (double at = x + 9; at < x + width - 8; at += easel.chance.between(11, 17)) {
            const double size = easel.chance.between(4, 7);
            glow.fill(
                oval(at, board - size, size * 0.8, size),
                Colour(0x5a3420).mix(easel.chance.between(0, 1) < 0.5 ? paleGold : paleJade, 0.35));
        }
        glow.fill(box(x + 3, board, width - 6, 3), Colour(0x4a2a18));
    }
    const Colour cloth = Colour(0x2f5a70);
    for (int strip = 0; strip < 3; ++strip)
        glow.fill(box(x + 4 + strip * (width - 8) / 3, top, (width - 8) / 3 - 3, height * 0.15, 1),
                  Paint::down(top, top + height * 0.15, {cloth.mix(night, 0.4), cloth}));
    easel.body.fill(box(x, counter, width, y - counter),
                    Paint::down(counter, y, {wall.mix(gold, 0.1), wall.mix(night, 0.45)}));
    for (double at = x + 8; at < x + width; at += 13)
        easel.body.stroke(line(at, counter + 4, at, y), 1.4, night.fade(0.35));
    easel.body.fill(box(x - 2, counter - 5, width + 4, 9), wall.mix(white, 0.3));
    glow.fill(oval(x + width * 0.3, counter - 9, 7, 6), jade.mix(white, 0.25));
    glow.fill(oval(x + width * 0.62, counter - 7, 4, 3.4), paper);
    glow.fill(oval(x + width * 0.74, counter - 7, 4, 3.4), paper);
}

/** Paints stone steps and a wall with posts, windows and a door. Returns the height of the eave. */
double storey(Easel& easel, double y, double half, double height, const Colour& wall, double lit,
              bool door, bool open) {
    Canvas& body = easel.body;
    body.fill(box(-half, y - height, half * 2, height),
              Paint::down(y - height, y, {wall.mix(night, 0.5), wall, wall.mix(night, 0.3)}));
    for (double board = -half + 9; board < half; board += 11)
        body.stroke(line(board, y - height, board, y), 1, night.fade(0.25));
    const int bays = std::max(3, int(half * 2 / 84)) | 1;
    const double bay = half * 2 / bays;
    for (int number = 0; number < bays; ++number) {
        const double left = -half + bay * number + 7, width = bay - 14;
        const bool middle = number == bays / 2;
        if (door && middle) {
            window(easel, left, y - height * 0.8, width, height * 0.8, lit);
            easel.glow.stroke(line(0, y - height * 0.8, 0, y), 3.4, Colour(0x2a1a12));
            for (const double side : {-1.0, 1.0}) { // red paper with wishes beside the door
                const double x = side * (bay / 2 + 1) - 6;
                body.fill(box(x, y - height * 0.74, 12, height * 0.5), Colour(0xd8452f));
                for (int sign = 0; sign < 4; ++sign)
                    body.fill(box(x + 3.5, y - height * 0.71 + sign * height * 0.115, 5, 7, 1),
                              Colour(0x2a1410));
            }
        } else if (open && std::abs(number - bays / 2) <= 1) {
            openBay(easel, left - 7, y, bay, height, wall);
        } else {
            window(easel, left, y - height * 0.78, width, height * 0.46,
                   easel.chance.between(0, 1) < 0.8 ? lit : 0);
            body.stroke(box(left, y - height * 0.26, width, height * 0.2), 2, night.fade(0.35));
        }
    }
    const Colour post = Colour(0x8a3a2a).mix(wall, 0.25);
    for (int number = 0; number <= bays; ++number) {
        const double x = -half + bay * number;
        body.fill(
            box(x - 5, y - height, 10, height),
            Paint::across(x - 5, x + 5, {post.mix(white, 0.25), post, post.mix(night, 0.55)}));
        body.fill(box(x - 7, y - 7, 14, 7), Colour(0x8b9298));
    }
    body.fill(box(-half - 8, y - height - 2, half * 2 + 16, 10), post.mix(night, 0.35));
    for (double bracket = -half; bracket <= half; bracket += 21)
        body.fill(box(bracket - 3, y - height - 10, 6, 9), post.mix(gold, 0.4));
    return y - height - 8;
}

Colour wallColour(const Entry& wish) {
    return colour(wish, "wall", 0x8a6a4a);
}

Thing house(const Entry& wish) {
    const double width = number(wish, "width", 380), half = width / 2 - 34;
    const int storeys = int(number(wish, "storeys", 1));
    const double lit = number(wish, "lit", 1), rise = 58 + width * 0.09;
    const bool open = find(wish, "open");
    const double height = 22 + 160 + (storeys - 1) * 142 + rise + 36;
    Thing made{width, height, 18, {width / 2 - 26, 24}, {}, {}};
    if (lit > 0)
        for (const double x : {-half * 0.6, 0.0, half * 0.6})
            made.lamps.push_back({{x, -34}, 170 * lit, ember});
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour stone = 0x9098a0;
        body.fill(box(-half - 22, -20, half * 2 + 44, 26),
                  Paint::down(-20, 6, {stone.mix(white, 0.25), stone, stone.mix(night, 0.5)}));
        for (double joint = -half - 2; joint < half + 20; joint += 44)
            body.stroke(line(joint, -18, joint, 6), 1.2, night.fade(0.35));
        for (int step = 0; step < 3; ++step)
            body.fill(box(-46 - step * 4, -14 + step * 7, 92 + step * 8, 7),
                      Paint::down(-14 + step * 7, -7 + step * 7,
                                  {stone.mix(white, 0.35), stone.mix(night, 0.25)}));
        double eave = -20, wide = half;
        for (int level = 0; level < storeys; ++level) {
            eave = storey(easel, eave, wide, level ? 104 : 160, wallColour(wish), lit,
                          level == 0 && !open, level == 0 && open);
            const bool last = level + 1 == storeys;
            roof(body, eave, wide + 32, last ? rise : 34, roofColours(wish));
            if (!last) {
                eave -= 30;
                wide -= 26;
            }
        }
        if (lit > 0)
            for (const double x : {-half * 0.62, half * 0.62})
                landscape::lantern(easel.glow, x, -20 - 122, 26, lit);
        if (const std::string sign = text(wish, "sign"); !sign.empty()) {
            board(easel.glow, sign, 0, -20 - 94, 28); // below the panels of the main screen
        }
    };
    return made;
}

/** A gateway of posts and small roofs. */
Thing gate(const Entry& wish) {
    const double width = number(wish, "width", 420), half = width / 2 - 40;
    Thing made{
        width, 400, 16, {0, 0}, {{{-half * 0.6, -10}, 190, ember}, {{half * 0.6, -10}, 190, ember}},
        {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour post = colour(wish, "wall", 0x9a3f2c);
        for (const double x : {-half, -half * 0.5, half * 0.5, half}) {
            const double top = std::abs(x) < half ? -270 : -210;
            body.fill(
                box(x - 10, top, 20, -top),
                Paint::across(x - 10, x + 10, {post.mix(white, 0.3), post, post.mix(night, 0.6)}));
            body.fill(box(x - 17, -34, 34, 38, 4),
                      Paint::across(x - 17, x + 17,
                                    {Colour(0xb0b6ba), Colour(0x787f88), Colour(0x484e58)}));
        }
        for (const auto& [x, y, length] : {std::tuple{-half - 12, -196.0, half * 0.5 + 24},
                                           {half * 0.5 - 12, -196.0, half * 0.5 + 24},
                                           {-half * 0.5 - 14, -250.0, half + 28}}) {
            body.fill(box(x, y, length, 26),
                      Paint::down(y, y + 26,
                                  {post.mix(jade, 0.6), Colour(0x2f5a5a), post.mix(night, 0.4)}));
            body.stroke(box(x + 4, y + 4, length - 8, 18), 1.6, gold);
        }
        const RoofColours colours = roofColours(wish);
        for (const double side : {-1.0, 1.0}) {
            cairo_save(body.pen());
            cairo_translate(body.pen(), side * half * 0.76, 0);
            roof(body, -204, half * 0.25 + 34, 40, colours);
            cairo_restore(body.pen());
        }
        roof(body, -262, half * 0.5 + 48, 62, colours);
        if (const std::string sign = text(wish, "sign"); !sign.empty()) {
            // It hangs from the beam, so that the buttons of the main screen leave it in view.
            for (const double x : {-34.0, 34.0})
                body.stroke(line(x, -226, x, -150), 3, Colour(0x3a2a20));
            board(easel.glow, sign, 0, -140, 30);
        }
        for (const double x : {-half * 0.75, half * 0.75})
            landscape::lantern(easel.glow, x, -146, 30);
        for (const double x : {-half * 0.28, half * 0.28})
            landscape::lantern(easel.glow, x, -180, 26);
    };
    return made;
}

Thing pagodaTower(const Entry& wish) {
    const double height = number(wish, "height", 460), lit = number(wish, "lit", 1);
    const int storeys = int(number(wish, "storeys", 5));
    Thing made{height * 0.62, height, 14, {height * 0.2, 24}, {{{0, -20}, 220 * lit, ember}}, {}};
    made.paint = [=](Easel& easel) {
        double foot = -16, half = height * 0.2;
        const double each = (height - 70) / storeys;
        easel.body.fill(box(-half - 22, -18, half * 2 + 44, 24),
                        Paint::down(-18, 6, {Colour(0xaab0b4), Colour(0x6a7078)}));
        for (int level = 0; level < storeys; ++level) {
            const double eave =
                storey(easel, foot, half, each * 0.62, wallColour(wish), lit, level == 0, false);
            roof(easel.body, eave, half + 28, each * 0.36, roofColours(wish));
            foot = eave - each * 0.26;
            half *= 0.86;
        }
        easel.body.stroke(line(0, foot, 0, foot - 42), 5, gold);
        for (int ring = 0; ring < 3; ++ring)
            easel.body.fill(oval(0, foot - 14 - ring * 9, 9 - ring * 2, 3), gold);
    };
    return made;
}

/** A white wall with a cap of tiles. */
Thing wall(const Entry& wish) {
    const double width = number(wish, "width", 300), height = number(wish, "height", 120);
    Thing made{width, height + 20, 8, {width / 2, 14}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour plaster = colour(wish, "wall", 0xb8b4a4), tile = roofColours(wish).tile;
        body.fill(
            box(-width / 2, -height, width, height + 4),
            Paint::down(-height, 4, {plaster.mix(night, 0.35), plaster, plaster.mix(night, 0.4)}));
        for (int stain = 0; stain < width / 24; ++stain) {
            const double x = easel.chance.between(-width / 2, width / 2),
                         long_ = easel.chance.between(20, height * 0.8);
            body.fill(box(x, -height, easel.chance.between(3, 14), long_),
                      Paint::down(-height, -height + long_, {night.fade(0.22), night.fade(0)}));
        }
        body.fill(box(-width / 2, -16, width, 20), Colour(0x6f777e));
        body.fill(
            box(-width / 2, -height - 12, width, 16),
            Paint::down(-height - 12, -height + 4, {tile.mix(white, 0.25), tile.mix(night, 0.4)}));
        for (double x = -width / 2 + 4; x < width / 2; x += 11) {
            body.stroke(line(x, -height - 12, x, -height + 3), 2.2, tile.mix(night, 0.5));
            body.fill(disc(x + 5, -height + 4, 3.2), tile.mix(white, 0.1));
        }
        body.fill(box(-width / 2, -height - 17, width, 7), tile.mix(white, 0.3));
    };
    return made;
}

} // namespace

Things buildings() {
    return {{"house", house}, {"gateway", gate}, {"pagoda", pagodaTower}, {"wall", wall}};
}
