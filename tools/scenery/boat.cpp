/*
 * Builds the boat as a Thing whose look is painted later by a stored function. That function puts
 * the shadow, the roof, the hull and the pole on the body of the easel, and then the lit opening,
 * the ferryman with his oar and the lantern on its glow. The helpers share one system of
 * coordinates, in which y grows downwards and 100 units are the length, so shapes from different
 * helpers meet only as long as their numbers agree.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/inked_brush.h"
#include "tools/scenery/thing.h"

using namespace palette;

// The boat of the ferrymen, with its lantern at the right. It is drawn like the figures around it:
// flat colours, one darker side, and a line of ink. Distances are parts of a hundred of its length.

namespace {

constexpr Colour kInk = InkedBrush::kInk;

void paintHull(InkedBrush& brush) {
    const Colour plank = 0xa56a3e;
    brush.part("M-54 -15 C-36 -5 30 -5 56 -18 C50 -1 39 5 27 5 L-28 5 C-41 5 -49 -2 -54 -15 Z",
               plank);
    // Both dark shapes lie inside the hull and share its bottom line, so the planks darken in
    // steps towards the water. The lighter one has to come first.
    brush.spot("M-51 -9 C-34 2 28 2 52 -11 C47 0 38 5 27 5 L-28 5 C-40 5 -47 0 -51 -9 Z",
               plank.mix(kInk, 0.35));
    brush.spot("M-44 0 C-30 3.4 28 3.4 43 -1 C38 3.6 33 5 27 5 L-28 5 C-36 5 -41 3 -44 0 Z",
               plank.mix(kInk, 0.6));
    brush.stroke("M-51.5 -9.4 C-34 1.6 28 1.6 52.5 -11.4", 0.6, kInk);
    brush.stroke("M-20 -7.2 L-20 -0.8 M11 -7.4 L11 -1 M33 -9.6 L33 -3.6", 0.5, kInk.fade(0.6));
    // Follows the same curve as the upper edge of the hull. Change both together, or the rim
    // leaves the planks.
    brush.rod("M-54 -15 C-36 -5 30 -5 56 -18", 1.8, 0xd79a5c);
}

/** The roof of woven bamboo, open towards the lantern. */
void paintRoof(InkedBrush& brush) {
    const Colour mat = 0x8a6a44;
    // The bright inside comes first, then its shaded part, and the mat is laid over the left of
    // both.
    brush.part("M12 -8 C12 -22 16 -29 21 -29 C27 -29 29 -20 29 -9 Z", 0xf2a850);
    brush.spot("M12 -8 C12 -22 16 -29 21 -29 C23 -24 20 -16 20 -8 Z", 0x9a4a30);
    brush.part("M-19 -8 C-20 -24 -14 -31 -8 -31 L21 -30 C15 -28 12.5 -20 13 -8 Z", mat);
    brush.spot("M-19 -8 C-20 -24 -14 -31 -8 -31 C-13 -26 -14 -18 -13 -14 L12.6 -13 L13 -8 Z",
               mat.mix(kInk, 0.38));
    brush.stroke("M-16 -20 L14 -19 M-12 -26 L16 -25.4 M-18 -14 L13 -13.4", 0.5, kInk.fade(0.45));
    brush.rod("M-9.5 -8 C-10 -23 -6 -29 0 -30.4 M1.5 -8 C1 -22 4 -28 10 -30.2", 0.8, 0xd2a868);
}

// Paints from the back to the front: the mouth lies on the beard and the light of the nose on its
// shadow. The hat comes later and covers the top of the head.
void paintFace(InkedBrush& brush, const Colour& skin) {
    const Colour beard = 0xe4e0d8;
    brush.roundPart(-32.6, -27.4, 8.4, 7.6, skin);
    // The hat hides most of this. What still shows below the brim is its shadow, widest at the
    // left.
    brush.spot("M-41 -28 C-38 -31 -34 -31.6 -24.4 -30 L-25 -35 L-40 -35 Z", skin.mix(kInk, 0.3));
    brush.part("M-40 -24.6 C-38 -22.6 -35 -23.4 -31 -23.2 C-28 -23.4 -26 -23.6 -24.4 -25 C-24 -19 "
               "-28 -15 -31 -12.4 C-36 -15 -40 -18 -40 -24.6 Z",
               beard);
    brush.spot("M-40 -24.6 C-38 -19 -35 -17 -31 -12.4 C-36 -15 -40 -18 -40 -24.6 Z",
               beard.mix(kInk, 0.25));
    brush.spot(
        "M-40.4 -29 C-41 -27 -40.6 -25.4 -39.8 -24.4 L-37.8 -23.6 C-38.8 -26 -38.4 -28 -37.6 -31 Z",
        skin.mix(kInk, 0.2));
    brush.roundSpot(-35.4, -24.6, 1.6, 0.8, Colour(0xe87a60).fade(0.5));
    brush.roundSpot(-26.4, -24.9, 1, 0.7, Colour(0xe87a60).fade(0.5));
    brush.spot(
        "M-30.6 -27.4 C-29 -27.4 -27.8 -25.2 -28.2 -23.6 C-29.2 -22.4 -32 -22.4 -32.6 -23.6 Z",
        skin.mix(kInk, 0.35)); // the nose, with its light
    brush.spot("M-30.8 -27.2 C-29.6 -27 -28.6 -25.2 -28.9 -23.9 C-29.8 -23 -31.6 -23 -32.1 -23.8 Z",
               skin.mix(white, 0.16));
    // The smile of the other ferrymen
    brush.stroke("M-35.8 -26 Q-33.6 -28.2 -31.6 -26 M-29 -26.2 Q-27.4 -28 -25.6 -26.2", 0.8, kInk);
    brush.stroke("M-36.4 -28.8 Q-34 -30.4 -31.6 -29 M-29.2 -29 Q-27.2 -30.2 -25.2 -28.8", 0.9,
                 beard);
    brush.stroke("M-32.4 -21 Q-30.4 -19.2 -28.4 -21", 0.8, 0x8a3a34);
}

// The beard has to fall over the cape and the hat has to cover the forehead, hence the order of
// coat, cape, face and hat.
void paintFerryman(InkedBrush& brush) {
    const Colour straw = 0xd2a85e, skin = 0xe8b084, coat = 0x44707e;
    brush.part("M-41 -12.6 C-42 -18 -39 -22 -33 -22 C-27 -22 -24 -17 -25 -11 Z", coat);
    brush.spot("M-41 -12.6 C-42 -18 -39 -22 -35 -22 C-38 -17 -37 -14 -36 -12 Z",
               coat.mix(kInk, 0.4));
    brush.part("M-43 -14 C-42 -20 -37 -23 -33 -23 C-29 -23 -24 -20 -23 -13 L-26 -14.6 L-28.4 -13 "
               "L-31 -15 L-34 -13 L-36.6 -15 L-39.6 -13 Z",
               straw.mix(0x8a6030, 0.35)); // a cape of straw
    paintFace(brush, skin);
    brush.part("M-48 -33 C-42 -37 -36 -43 -32.6 -46 C-29 -43 -23 -38 -17 -33.6 C-27 -30.4 -38 "
               "-30 -48 -33 Z",
               straw);
    brush.spot("M-48 -33 C-42 -37 -36 -43 -32.6 -46 C-35 -40 -38 -35 -39 -31.2 C-42 -31.4 -45 -32 "
               "-48 -33 Z",
               straw.mix(0x6a4424, 0.45));
    brush.stroke("M-32.6 -45 L-33 -31 M-32.4 -45 L-26 -31.8 M-32.8 -45 L-40 -32", 0.45,
                 kInk.fade(0.5));
}

// Comes after the ferryman, so that the shaft passes in front of him. The hands are painted last
// and sit on its line: at x -35.6 the shaft is at about -9.1, and the hand at -9.4.
void paintOar(InkedBrush& brush) {
    brush.rod("M-27 -19 L-47 4", 1.3, 0xd8a068);
    brush.part("M-45.4 0.6 L-43.2 2.4 L-50 12.6 L-54 9.6 Z", 0xd8a068);
    // The skin is the same colour as in paintFerryman and has to change with it.
    const Colour sleeve = 0x588a98, skin = 0xe8b084;
    brush.rod("M-38 -17.4 Q-39 -12 -36.6 -10", 3, sleeve);
    brush.roundPart(-35.6, -9.4, 1.9, 1.8, skin);
    brush.roundPart(-28.4, -17, 1.9, 1.8, skin);
}

Thing boat(const Entry& wish) {
    const double length = number(wish, "length", 300);
    const bool empty = find(wish, "empty");
    // The drawing reaches from the hat, 46 units above the water line, to the oar, about 13 below
    // it, just within the factors 0.5 and 0.14. A length of 300 gives 498, 150 and 42, while the
    // 20 and the 170 do not grow with the boat.
    Thing made{length * 1.66,
               length * 0.5,
               length * 0.14,
               {length * 0.5, 20},
               {{{length * 0.5, 0}, 170, ember}},
               {}};
    // Copies the length and `empty`, since the wish may be gone when the boat is painted.
    made.paint = [=](Easel& easel) {
        InkedBrush brush(easel.body, 0, 0, length / 100, 0.65);
        brush.spot("M-52 4 C-30 10 30 10 50 3 C36 13 -36 14 -52 4 Z", night.fade(0.5));
        // The roof comes before the hull, which covers its lower edge: that ends at about -8,
        // where the rim passes.
        paintRoof(brush);
        paintHull(brush);
        brush.rod("M42 -12 C44 -26 46 -36 52 -39", 1.2, 0xa56a3e);
        // Figures are always in the light.
        InkedBrush lit(easel.glow, 0, 0, length / 100, 0.65);
        // The opening of the roof once more, a little smaller, so that a border of the first one
        // remains around the light.
        lit.spot("M20 -11 C20 -17 22.6 -24 21.6 -28.4 C26.6 -28.4 28.4 -20 28.4 -11.4 Z", 0xf2a850);
        // An empty boat keeps its light and its lantern and loses just the man and the oar.
        if (!empty) {
            paintFerryman(lit);
            paintOar(lit);
        }
        landscape::lantern(easel.glow, length * 0.53, length * -0.27, length * 0.12);
    };
    return made;
}

} // namespace

Things boats() {
    return {{"boat", boat}};
}
