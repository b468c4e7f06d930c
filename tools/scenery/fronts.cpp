/*
 * Paints one floor of a building, measured upwards from its foot, so heights are subtracted from
 * y. The wall comes first, then an odd number of bays filled with a door, an arch, shop counters
 * or windows, and last the posts and the beam that cover the seams. The painters share one easel:
 * what the place's light falls on goes to its body, what shines by itself to its glow. Later
 * strokes cover earlier ones on the same canvas, so the order of the calls matters.
 */
#include "tools/scenery/fronts.h"

#include "tools/painting/paths.h"

#include <array>
#include <cmath>

using namespace architecture;
using namespace palette;

namespace {

// Also the ground under a lit pane and the dark inside of an arch.
constexpr Colour kBar = 0x2a1a12; // a lattice before a lit window

/** Floors of a tower are lower than the first of these heights, ground floors of houses higher than
 *  the second. */
constexpr double kLow = 80, kHigh = 130;

// Adds up the three channels, so only pale walls pass: a grey of 0.64 gives 1.92 and is plaster,
// one of 0.63 gives 1.89 and is boarded. Plaster gets no boards, and moon windows instead of
// square ones.
bool isPlaster(const Colour& wall) {
    return wall.red + wall.green + wall.blue > 1.9;
}

/** Somebody or something between the lamp and the paper; (x, y) is the middle of its foot. */
void paintShadow(Easel& easel, double x, double y) {
    // Each outline stands on y = 0 around x = 0 and grows upwards, so moving it by (x, y) puts its
    // foot there.
    static constexpr const char* kShapes[] = {
        // somebody with a bun, somebody with horns, a cat
        "M-19 0 C-19 -18 -12 -24 -6 -26 C-12 -34 -10 -46 0 -47 C10 -46 12 -34 6 -26 C12 -24 19 -18 "
        "19 0 Z M-5 -45 C-6 -54 6 -54 5 -45 Z",
        "M-19 0 C-19 -18 -12 -24 -6 -26 C-12 -34 -10 -46 0 -47 C10 -46 12 -34 6 -26 C12 -24 19 -18 "
        "19 0 Z M-10 -40 L-15 -56 L-3 -46 Z M10 -40 L15 -56 L3 -46 Z",
        "M-12 0 C-16 -16 -8 -24 -6 -28 L-8 -38 L-2 -33 L4 -33 L10 -38 L8 -27 C12 -20 14 -8 12 0 Z"};
    // Cutting off the fraction turns a draw up to 2.99 into 0, 1 or 2. With a limit of 3 the draw
    // could point past the last shape.
    const auto shape = size_t(easel.chance.between(0, std::size(kShapes) - 0.01));
    easel.glow.fill(moved(outline(kShapes[shape]), x, y), Colour(0x5a2410).fade(0.5));
}

/** Paper behind a lattice, lit by a lamp inside. */
void paintPane(Easel& easel, const Front& front, const Style& style, double x, double y,
               double width, double height) {
    // The strength of the lamp only scales the opacity of the glow. At 0 nothing at all goes to
    // the glow, and the paper is a dull brown on the body.
    const bool lit = front.lit > 0;
    easel.body.fill(box(x, y, width, height), lit ? kBar : Colour(0x54483e));
    if (lit)
        easel.glow.fill(box(x, y, width, height),
                        Paint::around(x + width / 2, y + height * 0.62, std::max(width, height),
                                      {paleGold.mix(ember, 0.08).fade(0.98 * front.lit),
                                       paleGold.mix(ember, 0.62).fade(0.94 * front.lit),
                                       ember.mix(vermilion, 0.4).fade(0.85 * front.lit)}));
    const double cell = height < 40 || style.lattice == Lattice::steps ? 8 : 10;
    // The bars go on the canvas that holds the visible paper. For a lit pane that is the glow,
    // where they must follow the gradient to stay in front of it.
    drawLattice(lit ? easel.glow : easel.body, style.lattice, x, y, width, height,
                {cell, 1.9, kBar.fade(0.88)});
}

/** The frame of a leaf, in the colour of the posts. */
void paintFrame(Easel& easel, const Front& front, double x, double y, double width, double height) {
    const Colour wood = Colour(0x7a3626).mix(front.wall, 0.35);
    Canvas& canvas = front.lit > 0 ? easel.glow : easel.body;
    // The place's light does not reach what is painted with the glow.
    const Colour tone = front.lit > 0 ? wood.mix(night, 0.45) : wood;
    // The stroke is 3.2 wide and its middle lies 1.5 inside the leaf, so it reaches 0.1 beyond the
    // edge and leaves no gap between neighbouring leaves.
    canvas.stroke(box(x + 1.5, y + 1.5, width - 3, height - 3), 3.2, tone);
    canvas.stroke(line(x + 1, y + 0.6, x + width - 1, y + 0.6), 1.2, tone.mix(gold, 0.4));
}

/** A carved panel of solid wood. */
void paintPanel(Canvas& canvas, const Colour& wood, double x, double y, double width,
                double height) {
    canvas.fill(box(x, y, width, height), Paint::down(y, y + height, {wood, wood.mix(night, 0.4)}));
    canvas.stroke(plaque(x + 4, y + 4, width - 8, height - 8, 3), 1.5, wood.mix(gold, 0.45));
    // The carving needs about this much room. The strip of a door that carries the rings is 15
    // high and so gets only the plaque.
    if (height < 26) return;
    canvas.stroke(moved(outline("M-9 4 C-13 -2 -6 -7 -3 -2 C-4 -9 4 -9 3 -2 C6 -7 13 -2 9 4 Q0 9 "
                                "-9 4 Z"),
                        x + width / 2, y + height / 2, std::min(1.0, width / 34)),
                  1.5, wood.mix(gold, 0.5));
}

void paintWindow(Easel& easel, const Front& front, const Style& style, double x, double y,
                 double width, double height) {
    // Leaves are about 42 wide, and there is at least one: a window of 96 gives 2.29, rounded to
    // two leaves of 48.
    const int leaves = std::max(1, int(std::lround(width / 42)));
    for (int leaf = 0; leaf < leaves; ++leaf) {
        const double wide = width / leaves, left = x + leaf * wide;
        paintPane(easel, front, style, left, y, wide, height);
        paintFrame(easel, front, left, y, wide, height);
    }
    // The tallest figure is 56 high and stands 4 above the lower edge, so it needs 60 of the more
    // than 70 asked for here. It stands in the middle of the first leaf, in about two of five such
    // windows.
    if (front.lit > 0 && height > 70 && easel.chance.between(0, 1) < 0.4)
        paintShadow(easel, x + width / leaves / 2, y + height - 4);
}

/** A window like the full moon, in a wall of plaster. */
void paintMoonWindow(Easel& easel, const Front& front, const Style& style, double x, double y,
                     double radius) {
    // The pane is square and may be painted on either canvas, so both are clipped to the disc. A
    // clip in cairo can only shrink, therefore each save here needs its restore below, or
    // everything painted later would be cut to this circle.
    for (Canvas* canvas : {&easel.body, &easel.glow}) {
        cairo_save(canvas->pen());
        disc(x, y, radius)(canvas->pen());
        cairo_clip(canvas->pen());
    }
    paintPane(easel, front, style, x - radius, y - radius, radius * 2, radius * 2);
    for (Canvas* canvas : {&easel.body, &easel.glow}) cairo_restore(canvas->pen());
    // The ring comes after the restore, since the clip would cut it away. It covers from radius -
    // 0.5 to radius + 4.5 and so hides the edge of the clipped pane.
    easel.body.stroke(disc(x, y, radius + 2), 5, Colour(0x6a7078));
    easel.body.stroke(disc(x, y, radius + 4), 1.5, Colour(0xa8aeb2));
}

/** Wishes in ink on red paper, at both sides of a door. */
void paintCouplet(Easel& easel, double y, double reach, size_t choice) {
    // The first four signs of a row hang on the right of the door, the last four on the left, each
    // read downwards.
    static constexpr std::array<std::array<const char*, 8>, 5> kWishes = {{
        {"日", "落", "点", "灯", "日", "出", "还", "灯"},
        {"灯", "照", "平", "安", "鬼", "守", "太", "平"},
        {"有", "客", "敲", "门", "有", "鬼", "开", "门"},
        {"春", "来", "有", "信", "夜", "归", "有", "灯"},
        {"灯", "下", "说", "鬼", "锅", "里", "有", "汤"},
    }};
    // Any number is allowed, as it wraps around the rows: 167 leaves 2 and takes the third.
    const auto& wishes = kWishes[choice % kWishes.size()];
    // Four signs of 12.5 and a margin of 4 above and below make a strip 58 high.
    const double size = 12.5, height = 4 * size + 8;
    for (const int side : {0, 1}) {
        const double x = side ? -reach : reach; // one reads from the right
        easel.body.fill(box(x - 7, y, 14, height, 1),
                        Paint::down(y, y + height, {Colour(0xe0503a), Colour(0xc23a28)}));
        for (size_t sign = 0; sign < 4; ++sign)
            easel.body.fill(lettering(wishes[size_t(side) * 4 + sign], x,
                                      y + 4 + size * (double(sign) + 0.5), size),
                            Colour(0x1c0c08));
    }
}

void paintDoor(Easel& easel, const Front& front, const Style& style, double x, double y,
               double width, double height) {
    // Each leaf has lattice above, a strip of 15 for the rings and a panel below that takes the
    // rest. For a height of 120 the pane takes 69.6 and the lowest panel 31.4. The height must
    // stay above about 45.3, or nothing is left for that panel; the caller gives more than 64.
    const double wide = width / 2, pane = height * 0.58;
    const Colour wood = Colour(0x9a3f2c).mix(front.wall, style.painted ? 0.1 : 0.4);
    for (const double left : {x, x + wide}) {
        // This panel is the ground of the whole leaf, so it has to come before the pane, the frame
        // and the smaller panels.
        paintPanel(easel.body, wood, left, y, wide, height);
        paintPane(easel, front, style, left + 4, y + 4, wide - 8, pane - 4);
        paintFrame(easel, front, left + 2, y + 2, wide - 4, pane);
        paintPanel(easel.body, wood, left, y + pane + 4, wide, 15);
        paintPanel(easel.body, wood, left, y + pane + 19, wide, height - pane - 19);
    }
    // The seam and the rings lie across or beside both leaves, so they wait until the second leaf
    // is painted.
    easel.body.stroke(line(x + wide, y, x + wide, y + height), 2, night.fade(0.7));
    for (const double side : {-1.0, 1.0}) { // rings to knock with
        const double ring = x + wide + side * 8;
        easel.body.fill(disc(ring, y + pane + 9, 4), gold);
        easel.body.stroke(disc(ring, y + pane + 15, 4.6), 1.8, gold);
    }
    easel.body.fill(box(x - 3, y + height - 6, width + 6, 7), wood.mix(night, 0.45));
}

/** The low door of a tower. */
void paintArch(Easel& easel, double y, double x, double width, double height, double lit) {
    // In the parameters the foot's y comes before the middle's x. The outline is 2 wide and, as
    // its curve stays below its control points, just under 2 high, which is why both measures are
    // halved for stretching.
    const Path arch = outline("M-1 0 L-1 -1 C-1 -2.3 1 -2.3 1 -1 L1 0 Z");
    const Path opening = stretched(arch, x, y, width / 2, height / 2);
    // Half of this border falls inside the opening and is hidden by the fill that follows, leaving
    // 3 of stone around it.
    easel.body.stroke(opening, 6, Colour(0x9aa0a4));
    easel.body.fill(opening, kBar);
    if (lit > 0)
        easel.glow.fill(opening, Paint::down(y - height, y, {ember.fade(lit), paleGold.fade(lit)}));
}

/** Shelves behind a counter, under a strip of lattice. */
void paintShop(Easel& easel, const Style& style, double x, double y, double width, double height,
               const Colour& wall) {
    Canvas& glow = easel.glow;
    // At a height of 150 the shelves begin 129 above the foot and the counter is 51 high. The 78
    // between them hold two boards, at 0.56 and 0.86 of the way down.
    const double top = y - height * 0.86, counter = y - height * 0.34;
    glow.fill(box(x, top, width, counter - top),
              Paint::around(x + width / 2, top + 34, width,
                            {Colour(0xc8843c), Colour(0x7a4420), Colour(0x3a2014)}));
    for (int shelf = 1; shelf <= 2; ++shelf) {
        const double board = top + (counter - top) * (0.26 + 0.3 * shelf);
        // The steps are random but hardly let jars touch: the widest is 11.2 across, the shortest
        // step 11.
        for (double at = x + 9; at < x + width - 8; at += easel.chance.between(11, 17)) {
            const double size = easel.chance.between(4, 7);
            const Colour clay =
                Colour(0x5a3420).mix(easel.chance.between(0, 1) < 0.5 ? paleGold : paleJade, 0.35);
            glow.fill(oval(at, board - size, size * 0.8, size), clay);
            glow.fill(oval(at, board - size * 2, size * 0.4, size * 0.3), vermilion);
        }
        glow.fill(box(x + 3, board, width - 6, 3), Colour(0x4a2a18));
    }
    const double strip = height * 0.15;
    glow.fill(box(x, top, width, strip), Colour(0x2a1810).fade(0.35));
    drawLattice(glow, style.lattice, x, top, width, strip, {8, 2, Colour(0x5a2a1c)});
    glow.stroke(line(x, top + strip, x + width, top + strip), 3, Colour(0x5a2a1c));
    // The counter is on the body, unlike the shelves, so the light of the place falls on it.
    easel.body.fill(box(x, counter, width, y - counter),
                    Paint::down(counter, y, {wall.mix(gold, 0.1), wall.mix(night, 0.45)}));
    for (const double left : {x + 6, x + width / 2})
        paintPanel(easel.body, wall.mix(Colour(0x9a3f2c), 0.4), left, counter + 8, width / 2 - 6,
                   y - counter - 12);
    easel.body.fill(box(x - 2, counter - 5, width + 4, 9), wall.mix(white, 0.3));
    glow.fill(oval(x + width * 0.3, counter - 9, 7, 6), jade.mix(white, 0.25));
    glow.fill(oval(x + width * 0.62, counter - 7, 4, 3.4), paper);
    glow.fill(oval(x + width * 0.74, counter - 7, 4, 3.4), paper);
}

/** Grey bricks below a window. */
void paintBricks(Canvas& canvas, double x, double y, double width, double height) {
    const Colour brick = 0x747a80;
    canvas.fill(box(x, y, width, height),
                Paint::down(y, y + height, {brick.mix(white, 0.12), brick.mix(night, 0.3)}));
    // Joints are 18 apart and shifted by 9 in every other row. The last row may be cut: at a
    // height of 37.5 it has 5.5 instead of 8, and its joints end there too.
    for (int row = 0; row * 8 < height; ++row) {
        const double top = y + row * 8.0;
        canvas.stroke(line(x, top, x + width, top), 1, night.fade(0.32));
        for (double joint = x + (row % 2 ? 9 : 18); joint < x + width; joint += 18)
            canvas.stroke(line(joint, top, joint, std::min(top + 8, y + height)), 1,
                          night.fade(0.32));
    }
}

/** The curved piece of wood in the corner between a post and its beam. */
void paintCornerPieces(Canvas& canvas, double x, double y, double size, const Colour& tone) {
    for (const double side : {-1.0, 1.0})
        canvas.fill(
            [=](cairo_t* pen) {
                // Starts 4 from the middle of the post, inside its half width of 5, so the post
                // painted afterwards hides the joint.
                cairo_move_to(pen, x + side * 4, y);
                cairo_line_to(pen, x + side * size * 1.5, y);
                cairo_curve_to(pen, x + side * size * 1.2, y + size * 0.5, x + side * size * 0.7,
                               y + size * 0.2, x + side * size * 0.6, y + size * 0.6);
                cairo_curve_to(pen, x + side * size * 0.5, y + size, x + side * 6, y + size * 0.7,
                               x + side * 4, y + size);
                cairo_close_path(pen);
            },
            tone);
}

} // namespace

// Every name that matches none of the five comparisons, misspelt ones included, ends in the slate
// style of the last line.
Style styleOf(const Entry& wish) {
    const std::string name = text(wish, "roof", "slate");
    if (name == "jade") return {0x4a7a70, 0xb08a4a, Lattice::shells, true, false};
    if (name == "red") return {0x8a4238, 0xc09050, Lattice::coins, true, false};
    if (name == "thatch") return {0x9a8458, 0x7a6238, Lattice::lamps, false, true};
    if (name == "gold") return {0xb08838, 0xe0b860, Lattice::blossoms, true, false};
    if (name == "black") return {0x343a48, 0x5a6070, Lattice::ice, false, false};
    return {0x58687a, 0x8a8478, Lattice::steps, false, false};
}

/** What is between two posts. The middle one has `away` 0, those beside it 1. */
static void paintBay(Easel& easel, const Front& front, const Style& style, double x, double y,
                     double width, int away) {
    const auto& [half, height, wall, lit, entrance] = front;
    // A shop takes the three middle bays, which is the whole front when there are only three. It
    // gets the full width without the inset below, so neighbouring counters meet behind the posts.
    if (entrance == Entrance::shop && away <= 1)
        return paintShop(easel, style, x, y, width, height, wall);
    const double left = x + 7, wide = width - 14;
    if (entrance == Entrance::door && away == 0) {
        if (height > kLow) { // a ground floor's door is higher than people
            // A floor of 150 gets a door of 129, one of 100 a door of 80.
            const double high = height * (height > kHigh ? 0.86 : 0.8);
            return paintDoor(easel, front, style, left, y - high, wide, high);
        }
        return paintArch(easel, y, x + width / 2, std::min(wide, height * 0.7), height * 0.8, lit);
    }
    // A copy, so that only this bay goes dark and its neighbours keep their lamps. That happens to
    // about one in eight.
    Front seen = front;
    if (easel.chance.between(0, 1) > 0.88) seen.lit = 0; // nobody is there
    if (isPlaster(wall) && height > kLow)
        return paintMoonWindow(easel, seen, style, x + width / 2, y - height * 0.5,
                               std::min(wide * 0.44, height * 0.3));
    // The window reaches from 80 to 28 hundredths of the height above the foot. The bricks or the
    // panel below end at 25 or 26, so the two never overlap.
    paintWindow(easel, seen, style, left, y - height * 0.8, wide, height * 0.52);
    if (height > kHigh)
        paintBricks(easel.body, left, y - height * 0.25, wide, height * 0.25);
    else
        paintPanel(easel.body, wall.mix(Colour(0x9a3f2c), 0.3), left, y - height * 0.26, wide,
                   height * 0.24);
}

// The lower the eave's number, the higher it is: with the foot at 0, a front of 70 returns -76 and
// one of 150 returns -165.
double paintFront(Easel& easel, double y, const Front& front, const Style& style) {
    const auto& [half, height, wall, lit, entrance] = front;
    Canvas& body = easel.body;
    body.fill(box(-half, y - height, half * 2, height),
              Paint::down(y - height, y, {wall.mix(night, 0.5), wall, wall.mix(night, 0.3)}));
    if (!isPlaster(wall))
        for (double board = -half + 9; board < half; board += 11)
            body.stroke(line(board, y - height, board, y), 1, night.fade(0.25));
    // Setting the lowest bit makes the number odd, so that one bay is exactly in the middle for
    // the entrance. A half of 220 gives 4, made 5, bays of 88; there are never fewer than three.
    const int bays = std::max(3, int(half * 2 / 110)) | 1;
    const double bay = half * 2 / bays;
    for (int number = 0; number < bays; ++number)
        paintBay(easel, front, style, -half + bay * number, y, bay, std::abs(number - bays / 2));
    const Colour post = Colour(0x8a3a2a).mix(wall, 0.25);
    // One post more than there are bays, as both ends need one. They come after the bays, whose
    // contents they border.
    for (int number = 0; number <= bays; ++number) {
        const double x = -half + bay * number;
        if (height > kLow) paintCornerPieces(body, x, y - height + 12, 11, post.mix(gold, 0.3));
        body.fill(
            box(x - 5, y - height, 10, height),
            Paint::across(x - 5, x + 5, {post.mix(white, 0.25), post, post.mix(night, 0.55)}));
        if (height > kHigh) body.fill(box(x - 8, y - 9, 16, 10, 4), Colour(0x8b9298));
    }
    // Neighbours differ in width or style, and so in their wishes.
    if (entrance == Entrance::door && height > kHigh)
        paintCouplet(easel, y - height * 0.74, bay / 2 + 1, size_t(half) + size_t(style.lattice));
    // Painted last over the posts, whose tops it hides, and 8 longer than the wall at each end.
    // The corner pieces start 12 below the top, just within its thickness of 13.
    beam(body, -half - 8, y - height, half * 2 + 16, height > kLow ? 13 : 7, post, style.painted);
    if (height < kLow) return y - height - 6;
    brackets(body, y - height, half, post, style.painted);
    return y - height - 15;
}
