/*
 * Paints six dishes with an InkedBrush, in units around its origin and with y growing downwards.
 * Later shapes cover earlier ones, so the order of the calls is the order of depth: steam first,
 * then the vessel, its filling and the details. The bowls, the pot and the balls of dough are lit
 * from the upper right, so their shade lies at the left. Where a dish uses both, bowl() must come
 * before soup(), or the rim would hide the broth.
 */
#include "tools/pictures/dishes.h"

using namespace palette;

namespace dishes {

namespace {

constexpr Colour kInk = InkedBrush::kInk;

// Called before the rest of a dish, so that tall food hides the lower ends at -24: the top
// dumpling, for example, reaches up to -25.5.
void steam(InkedBrush& brush) {
    brush.stroke("M-15 -24 C-22 -31 -8 -37 -15 -46 M1 -27 C-6 -35 8 -41 1 -52 M17 -24 C10 -31 24 "
                 "-37 17 -46",
                 3, white.fade(0.45));
}

/** An empty bowl; its rim is 80 units wide, at a height of -6. */
void bowl(InkedBrush& brush, const Colour& glaze, const Colour& band) {
    // The foot begins at 32, above the bottom of the body at 35, which is painted over it and
    // hides the joint.
    brush.part("M-13 32 L13 32 L15 41 L-15 41 Z", glaze.mix(kInk, 0.2));
    brush.part("M-40 -6 C-39 18 -24 35 -12 35 L12 35 C24 35 39 18 40 -6 Z", glaze);
    brush.spot("M-40 -6 C-39 18 -24 35 -12 35 L4 35 C-14 30 -26 16 -28 -2 Z", glaze.mix(kInk, 0.2));
    brush.stroke("M-35 12 C-20 20 20 20 35 12", 4.5, band);
    brush.stroke("M-28 22 C-16 28 16 28 28 22", 1.6, band);
    // Comes last to cover the straight upper edge of the body; its ends at -40 and 40 meet the
    // points where the sides begin.
    brush.roundPart(0, -6, 40, 11, glaze.mix(white, 0.4));
}

void soup(InkedBrush& brush, const Colour& broth) {
    // This darker oval shows 2.5 units behind the broth but only 0.5 in front of it, which looks
    // like the shadow of the far wall.
    brush.roundSpot(0, -5, 35, 8, broth.mix(kInk, 0.3));
    brush.roundSpot(0, -4, 33, 6.5, broth);
    brush.stroke("M-24 -3 Q-16 0 -6 1", 1.8, broth.mix(white, 0.6));
}

} // namespace

void dumplings(InkedBrush& brush) {
    const Colour dough = 0x7cb45a, leaf = 0x2f7a58;
    steam(brush);
    brush.roundPart(0, 24, 48, 13, 0xe8e2d2);
    brush.roundSpot(0, 22, 40, 9, 0xc4c8c0);
    brush.part("M-46 18 C-28 2 20 0 46 14 C28 32 -20 34 -46 18 Z", leaf);
    brush.stroke("M-40 18 C-16 12 16 12 40 14", 1.2, leaf.mix(white, 0.3));
    // The ball at the back comes first: it reaches down to 7.5 and the front ones up to -6.5, so
    // they overlap it. Each is finished, shine included, before the next begins.
    constexpr double kBalls[][2] = {{0, -9}, {-19, 10}, {19, 10}};
    for (const auto& [x, y] : kBalls) {
        brush.roundPart(x, y, 18.5, 16.5, dough);
        // The lighter oval that follows lies 3 units further right and 4 higher, so a shaded
        // crescent remains at the lower left.
        brush.roundSpot(x - 2, y + 5, 15, 10, dough.mix(kInk, 0.2));
        brush.roundSpot(x + 1, y + 1, 15, 11.5, dough);
        brush.roundSpot(x + 5, y - 7, 5.5, 3, dough.mix(white, 0.65));
    }
}

void lanternFishSoup(InkedBrush& brush) {
    const Colour fish = 0xf08a48;
    steam(brush);
    bowl(brush, 0xf2efe6, 0x3a78b0);
    soup(brush, 0xf6d890);
    brush.part("M-23 -2 C-20 -18 -2 -24 12 -14 C18 -10 22 -16 29 -21 C28 -12 28 -6 25 0 C10 4 -12 "
               "4 -23 -2 Z",
               fish);
    // Repeats the lower curve of the fish's outline, so the pale belly ends exactly at its edge.
    brush.spot("M-23 -2 C-14 -6 8 -6 25 0 C10 4 -12 4 -23 -2 Z", 0xfbe4c0);
    brush.stroke("M-6 -17 Q-1 -11 -4 -5 M4 -14 Q7 -11 6 -8", 1.4, fish.mix(kInk, 0.5));
    brush.roundSpot(-13, -9, 2.2, 2.6, kInk);
    brush.rod("M-8 -18 C-12 -32 -24 -34 -28 -26", 1, fish);
    brush.roundPart(-28, -23, 4, 4.6, paleGold); // the fish's own light
    for (const double x : {-28.0, 17.0, 30.0}) brush.roundSpot(x, -3, 3, 1.8, 0x5aa04a);
}

void nightRice(InkedBrush& brush) {
    const Colour rice = 0x4a3a6a;
    bowl(brush, 0xdfe8ee, 0x6a5aa8);
    // The heap is 70 wide in a rim of 80, so the rim stays visible beside and in front of it.
    brush.part("M-35 -5 C-34 -30 -16 -42 0 -42 C16 -42 34 -30 35 -5 C20 4 -20 4 -35 -5 Z", rice);
    brush.spot("M-35 -5 C-34 -30 -16 -42 -4 -42 C-20 -32 -24 -16 -18 0 C-26 -1 -31 -3 -35 -5 Z",
               rice.mix(kInk, 0.4));
    brush.stroke("M-14 -24 L-10 -26 M-2 -14 L3 -13 M14 -22 L18 -19 M-22 -10 L-18 -8 M6 -4 L11 -5 "
                 "M2 -30 L6 -31 M22 -9 L25 -11 M-8 -5 L-5 -7",
                 3, rice.mix(white, 0.35));
    // Sesame seeds, like stars around a slice of radish for the moon
    constexpr double kSeeds[][2] = {{-20, -20}, {-8, -34}, {-4, -20},
                                    {24, -18},  {8, -12},  {-14, -3}};
    for (const auto& [x, y] : kSeeds) brush.roundSpot(x, y, 1.7, 1.7, paleGold);
    brush.roundPart(13, -29, 7, 6.4, paleGold.mix(white, 0.4));
}

void weddingCakes(InkedBrush& brush) {
    const Colour crust = 0xe8a84e, red = 0xd0402e;
    brush.roundPart(0, 26, 48, 13, red);
    brush.roundSpot(0, 24, 41, 9, red.mix(kInk, 0.35));
    // The origin of a cake is the middle of its upper face; the side hangs 20 units below and is
    // painted first, so that the face covers its straight edge.
    const auto cake = [&](double x, double y) {
        InkedBrush here = brush.at(x, y);
        here.part("M-24 0 C-26 16 -14 20 0 20 C14 20 26 16 24 0 Z", crust.mix(0xa85a28, 0.5));
        here.stroke("M-14 10 L-13 16 M-5 12 L-5 18 M5 12 L5 18 M14 10 L13 16", 1.6, kInk.fade(0.4));
        here.roundPart(0, 0, 25, 11, crust);
        here.roundSpot(3, -3, 17, 5, crust.mix(white, 0.35));
    };
    cake(-20, 10);
    cake(20, 10);
    // The bride is a fox.
    brush.part("M-22 -20 L-20 -42 L-4 -27 Z M22 -20 L20 -42 L4 -27 Z", crust);
    brush.spot("M-17 -24 L-17 -35 L-9 -27 Z M17 -24 L17 -35 L9 -27 Z", red);
    // Has to follow the ears: its upper face, from -29 to -7, hides their lower ends.
    cake(0, -18);
    brush.roundSpot(0, -18, 10, 5.4, red);
    brush.stroke("M-5 -20 L-1 -20 M1 -20 L5 -20 M-5 -17 L-1 -17 M1 -17 L5 -17 M-3 -21.5 L-3 -15 "
                 "M3 -21.5 L3 -15",
                 1.1, paleGold);
}

void soupOfOblivion(InkedBrush& brush) {
    const Colour broth = 0x58b8a8;
    brush.stroke("M-6 -18 C-30 -26 -14 -46 0 -38 C10 -32 2 -24 -4 -29 M12 -16 C26 -24 12 -34 22 "
                 "-46",
                 3.4, paleJade.fade(0.7)); // a memory that leaves
    bowl(brush, 0x5a4a78, 0xc0a0e0);
    soup(brush, broth);
    brush.stroke("M-18 -5 C-8 -10 14 -9 12 -4 C8 0 -6 -1 -4 -4", 1.8, broth.mix(white, 0.7));
    const Colour petal = 0xe0483c; // of a red spider lily
    brush.rod("M24 -7 C20 -14 18 -18 12 -18 M24 -7 C24 -16 24 -20 20 -25 M24 -7 C28 -16 30 -20 34 "
              "-24 M24 -7 C30 -12 34 -14 39 -13",
              2, petal);
}

void ghostPot(InkedBrush& brush) {
    const Colour copper = 0xd07840, broth = 0xd84a30, ghost = 0xeaf4f4;
    // Legs and handles begin inside the outline of the pot, which is painted over their ends.
    brush.rod("M-22 28 L-28 44 M22 28 L28 44", 4, copper.mix(kInk, 0.35));
    brush.rod("M-40 2 C-54 -2 -54 16 -40 14 M40 2 C54 -2 54 16 40 14", 3, 0xe8b858);
    brush.part("M-42 -6 C-42 22 -24 34 0 34 C24 34 42 22 42 -6 Z", copper);
    brush.spot("M-42 -6 C-42 22 -24 34 0 34 C-18 28 -30 14 -30 -2 Z", copper.mix(kInk, 0.3));
    brush.stroke("M-37 12 C-20 22 20 22 37 12", 2.4, 0xf2c878);
    brush.roundPart(0, -7, 43, 12, 0xe8a060);
    brush.roundSpot(0, -6, 37, 9, broth.mix(kInk, 0.35));
    brush.roundSpot(0, -5, 35, 7.5, broth);
    brush.part("M-8 -8 L-6 -38 L6 -38 L8 -8 C4 -5 -4 -5 -8 -8 Z", copper);
    brush.spot("M-8 -8 L-6 -38 L-1 -38 L-2 -6 C-4 -6 -6 -7 -8 -8 Z", copper.mix(kInk, 0.3));
    brush.roundPart(0, -38, 7, 2.6, ember);
    // The guests bathe before they are eaten, or the other way round.
    for (const double x : {-22.0, 22.0}) {
        InkedBrush here = brush.at(x, 0);
        // The body ends near y = -1, within the broth, so the guest seems to sit in it.
        here.part("M-10 -3 C-12 -20 -8 -27 0 -27 C8 -27 12 -20 10 -3 C4 0 -4 0 -10 -3 Z", ghost);
        here.spot("M-10 -3 C-12 -20 -8 -27 -2 -27 C-7 -18 -6 -8 -4 -1 Z", ghost.mix(kInk, 0.18));
        for (const double eye : {-3.0, 4.0}) here.roundSpot(eye, -16, 1.6, 2.2, kInk);
        here.stroke("M-1 -10 Q0.5 -8 2 -10", 1.5, kInk);
        here.stroke("M-9 -22 L-4 -27 L6 -27", 3.2, 0x58a0c0); // a folded towel
    }
}

} // namespace dishes
