/*
 * Paints a keeper with his lantern, a girl and her cat by night, and the ends of his scarf and the
 * cat's tail as pictures of their own. A painter runs inside paintFine at twice the size and
 * builds a Figure from the back to the front: drape, trim, comb and furry prepare a layer and hand
 * it to Figure::add, which rounds it and lets it cast a shadow. Figure::draw closes the work with
 * the light of the lantern, whose place is given in the figure's own coordinates. The order of the
 * calls decides what covers what.
 */
#include "tools/pictures/travellers.h"

#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/field.h"
#include "tools/painting/shine.h"

#include <algorithm>
#include <cmath>
#include <vector>

using namespace palette;

namespace {

// Paths and gradients are given in units of the final picture, as the pen is scaled by this
// number. Blurs, shifts and the reach of the relief are multiplied by it instead; a new blur or
// shift needs the factor too.
constexpr int kFine = 2; // They are painted larger and scaled down.
constexpr Colour kSkin = 0xf0bd93, kHair = 0x1b2233, kStraw = 0xc99a55, kScarf = 0xcf4630;

/** Makes a layer round: the lantern shines on its right side, the left one lies in the shade. */
void lightFromTheRight(Canvas& layer, double reach, double strength) {
    // The softening grows with the reach: 9 gives 18 / 1.7, cut to 10. The lower bound of 1 keeps
    // a small reach from ending in no softening at all.
    const int soft = std::max(1, static_cast<int>(reach * kFine / 1.7));
    const Canvas::Area area = layer.painted(3 * soft);
    if (area.right <= area.left || area.bottom <= area.top) return;
    // The opacity serves as height: once softened it is flat deep inside and slopes down at the
    // edges, and the slope tells which way the surface faces. Colours, and with them creases, have
    // no part in it.
    Field<1> heights(area);
    layer.eachPixel(area, [&](int x, int y, uint32_t pixel) {
        *heights.at(x, y) = static_cast<float>(pixel >> 24) / 255;
    });
    heights.soften(soft);
    layer.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        const double cover = (pixel >> 24) / 255.0;
        if (cover == 0) return;
        // Positive where the height falls off to the right and, as y grows downwards, towards the
        // top.
        const double right = *heights.at(x - 1, y) - *heights.at(x + 1, y),
                     up = *heights.at(x, y + 1) - *heights.at(x, y - 1);
        // A wider softening flattens the slopes, and the factor reach evens this out. With reach 9
        // and strength 1 a fall of 0.05 to the right gives 18 * 0.8 * 0.05 = 0.72 and a share of
        // 0.4; the same fall to the left gives 0.58, as shade is laid on more heavily. The limit
        // of 0.75 leaves at least a quarter of the layer's own colour.
        const double light = strength * reach * kFine * (0.8 * right + 0.55 * up);
        const Colour tone = light > 0 ? paleGold.mix(ember, 0.4) : night;
        const double share = std::clamp(light > 0 ? light * 0.55 : -light * 0.8, 0.0, 0.75);
        // Channels are stored multiplied by the opacity, so the wanted tone is multiplied too
        // before the mix. The opacity itself is kept, which leaves the outline of the layer
        // unchanged.
        const auto mixed = [&](int shift, double wanted) {
            const double value = pixel >> shift & 255;
            return static_cast<uint32_t>(value + (wanted * 255 * cover - value) * share + 0.5)
                   << shift;
        };
        pixel = (pixel & 0xff000000u) | mixed(16, tone.red) | mixed(8, tone.green) |
                mixed(0, tone.blue);
    });
}

/** Somebody who is built up from parts. Each part is round, has an inked outline and casts a shadow
 *  on those below. */
class Figure {
public:
    /** (x, y) is the origin of its coordinates. */
    Figure(const Canvas& canvas, double x, double y) : picture(canvas.blank()) {
        // Painters use the same coordinates on a layer as on the picture: the code relies on
        // blank() handing on the scale and origin of the pen.
        cairo_translate(picture.pen(), x, y);
    }

    Canvas layer() const { return picture.blank(); }

    // Changes the part itself, then lays it on top. The shadow is the part's own shape in night,
    // blurred and shifted to the left and down, away from the light. It is cut to the picture
    // before the part goes on, so it falls on earlier parts alone, and the first part casts none.
    void add(Canvas& part, double round, double strength = 1) {
        lightFromTheRight(part, round, strength);
        Canvas dark = layer(), shadow = layer();
        dark.cover(night.fade(0.55));
        dark.keepInside(part);
        blur(dark, 3 * kFine);
        shadow.draw(dark, 1, -2 * kFine, 2 * kFine);
        shadow.keepInside(picture);
        picture.draw(shadow);
        picture.draw(part);
    }
    void add(const Path& shape, const Paint& paint, double round, double strength = 1) {
        Canvas part = layer();
        // The fill covers the inner half of the stroke, so about 1 unit of ink remains outside the
        // shape.
        part.stroke(shape, 2, night.fade(0.9));
        part.fill(shape, paint);
        add(part, round, strength);
    }
    void add(const char* shape, const Paint& paint, double round, double strength = 1) {
        add(outline(shape), paint, round, strength);
    }

    // For fine details: goes straight onto the picture, without relief, ink or shadow, over what
    // has been added so far.
    void line(const char* way, double thickness, const Colour& colour) {
        picture.stroke(outline(way), thickness, colour);
    }

    /** Draws the figure in the night, with the light of the lantern at (x, y) on its edges. */
    void draw(Canvas& canvas, double x, double y) {
        // Tints the figure by its distance from the lantern: warm close by, towards night farther
        // off.
        Canvas shade = layer(), rim = layer();
        shade.cover(Paint::around(x, y, 250,
                                  {ember.fade(0.2), ember.fade(0.06), night.fade(0.2),
                                   night.fade(0.4), night.fade(0.5)}));
        rim.cover(Paint::around(x, y, 300, {white, paleGold, ember.fade(0.7), ember.fade(0.3)}));
        for (Canvas* light : {&shade, &rim}) light->keepInside(picture);
        // What remains is the figure less a copy shifted to the left and down: a strip along its
        // right and upper edges. The blur has to follow the cut to soften it. Both lights are laid
        // on the picture itself, so a second call would add them again.
        rim.keepOutside(picture, -2.1 * kFine, 0.9 * kFine);
        blur(rim, 0.5 * kFine);
        picture.draw(shade);
        picture.draw(rim);
        canvas.draw(picture);
    }

private:
    Canvas picture;
};

/** Hair that falls from a crown. It parts above the notches in its lower edge, and a band of light
 *  runs around the head. */
struct Hair {
    const char* shape;
    struct Spot {
        double x, y;
    } crown;
    // Lower ends of the partings, to which the strands run from the crown.
    std::vector<Spot> notches;
    double middle, wide, shine; // place of the band, and half its width
};
void comb(Figure& figure, const Hair& hair) {
    Canvas mass = figure.layer(), shades = figure.layer(), partings = figure.layer(),
           band = figure.layer();
    const Path shape = outline(hair.shape);
    mass.stroke(shape, 2.2, night);
    mass.fill(shape, Paint::around(hair.middle + hair.wide * 0.4, hair.shine, hair.wide * 2.6,
                                   {kHair.mix(dusk, 0.35), kHair, kHair.mix(night, 0.6)}));
    const double crownX = hair.crown.x, crownY = hair.crown.y;
    // A strand leaves close to the crown, swings out early and falls nearly straight to (x, y).
    // For the crown (0, -240) and the notch (20, -162) it starts at (2.4, -240), bends towards
    // (21, -227.5) and (21.2, -201) and ends in the notch. The inner lambda copies its numbers,
    // for the path is used after this call has returned.
    const auto strand = [&](double x, double y) -> Path {
        return [=](cairo_t* pen) {
            const double side = x - crownX;
            cairo_move_to(pen, crownX + side * 0.12, crownY);
            cairo_curve_to(pen, crownX + side * 1.05, crownY + (y - crownY) * 0.16, x + side * 0.06,
                           y - (y - crownY) * 0.5, x, y);
        };
    };
    for (const auto& [x, y] : hair.notches) {
        // A parting is a broad shade, blurred below, a sharp dark line and a pale hair beside it.
        // The pale one ends 5 below the notch; what passes the edge of the hair is cut off later.
        shades.stroke(strand(x - 1.5, y), 5, night.fade(0.55));
        partings.stroke(strand(x, y), 1.3, night.fade(0.85));
        partings.stroke(strand(x + 4, y + 5), 0.7, mist.mix(azure, 0.4).fade(0.35));
    }
    blur(shades, 2 * kFine);
    band.fill(
        [&](cairo_t* pen) {
            // Here across runs from -1 to 1, and down is counted for a half width of 44: a depth
            // of 18 becomes about 5.7 on a bun with 14. The square lowers both ends, which bends
            // the band around the head.
            const auto to = [&](double across, double down) {
                cairo_line_to(pen, hair.middle + across * hair.wide,
                              hair.shine + hair.wide * 0.3 * across * across +
                                  down * hair.wide / 44);
            };
            // The upper edge goes from left to right, the toothed lower one back. The first line
            // begins the path, since cairo treats a line without a current point as a move.
            for (int step = -10; step <= 10; ++step) to(step / 10.0, 0);
            // Depths of the lower edge from right to left. There are 15, because 1 - tooth / 7 has
            // to end at -1; another count needs another divisor.
            constexpr double teeth[] = {1, 9, 4, 14, 6, 17, 8, 15, 5, 18, 7, 12, 4, 8, 1};
            for (size_t tooth = 0; tooth < std::size(teeth); ++tooth)
                to(1 - tooth / 7.0, teeth[tooth]);
            cairo_close_path(pen);
        },
        mist.mix(azure, 0.35).fade(0.55));
    blur(band, 0.9 * kFine);
    // The partings come last and cut through the band of light. The finished hair is then added as
    // a single part, with one relief and one shadow.
    for (Canvas* part : {&shades, &band, &partings}) {
        part->keepInside(mass);
        mass.draw(*part);
    }
    figure.add(mass, 9, 1);
}

/** Creases of a cloth: dark ones, each with a lit ridge at its right. */
void crease(Canvas& cloth, std::initializer_list<const char*> ways, double wide) {
    Canvas creases = cloth.blank();
    for (const char* way : ways) {
        const Path path = outline(way);
        // The lit ridge lies to the right and is painted first, so that the dark crease covers the
        // overlap. The cut to the cloth follows the blur, which would otherwise spill over the
        // edge.
        creases.stroke(moved(path, wide * 0.8, 0), wide * 0.7, white.fade(0.16));
        creases.stroke(path, wide, night.fade(0.6));
    }
    blur(creases, wide * 0.4 * kFine);
    creases.keepInside(cloth);
    cloth.draw(creases);
}

/** A piece of cloth with its creases. */
void drape(Figure& figure, const char* shape, const Paint& paint,
           std::initializer_list<const char*> creases, double round, double wide = 3) {
    Canvas cloth = figure.layer();
    cloth.stroke(outline(shape), 2, night.fade(0.9));
    cloth.fill(outline(shape), paint);
    crease(cloth, creases, wide);
    figure.add(cloth, round);
}

/** A trimming along the edge of a cloth. */
void trim(Figure& figure, const char* way, double thickness, const Colour& colour) {
    Canvas edge = figure.layer();
    edge.stroke(outline(way), thickness + 1.6, night.fade(0.8));
    edge.stroke(outline(way), thickness, colour);
    figure.add(edge, 1.5, 0.8);
}

// The lantern on the keeper's staff, as seen from his feet
constexpr double kLanternX = 105, kLanternY = -243;

/** An end of his scarf in the wind. */
void scarfEnd(Canvas& canvas, double x, double y, const char* shape,
              std::initializer_list<const char*> creases) {
    // The shape is written in the keeper's own coordinates, so the place of his lantern holds for
    // it too.
    Figure silk(canvas, x, y);
    drape(silk, shape,
          Paint::across(-166, 0,
                        {kScarf.mix(night, 0.45), kScarf, kScarf.mix(night, 0.35),
                         kScarf.mix(ember, 0.25), kScarf.mix(night, 0.4), kScarf,
                         kScarf.mix(night, 0.2), kScarf.mix(ember, 0.2)}),
          creases, 7, 2);
    silk.draw(canvas, kLanternX, kLanternY);
}

/** The lamp keeper: straw hat, cloak, scarf, his knife across the back and a lantern on his staff.
 *  About 270 high. */
void keeper(Canvas& canvas, double x, double y) {
    Figure body(canvas, x, y);
    const Colour cloak = 0x2c5680, leather = 0x6a3a24;
    // The staff comes first, since the hand and the fingers close over it later.
    body.add("M68 4 L72 -250 C73 -286 98 -292 108 -272 L103 -268 C96 -280 79 -278 78 -250 L74 4 Z",
             Paint::across(66, 80, {bronze.mix(night, 0.4), bronze.mix(gold, 0.4)}), 3);
    for (const double side : {-17.0, 19.0}) {
        body.add(moved(outline("M-13 -54 L13 -54 L13 -12 Q22 -4 16 2 L-12 2 Q-17 -2 -14 -10 Z"),
                       side, 0),
                 Paint::down(-54, 2, {leather, leather.mix(night, 0.55)}), 6);
        body.add(moved(outline("M-14 -38 L14 -38 L14 -31 L-14 -31 Z"), side, 0), gold, 2);
    }
    // The wind lifts the cloak on the left.
    drape(body,
          "M-32 -160 C-48 -122 -62 -82 -98 -54 Q-82 -56 -72 -42 Q-56 -50 -44 -34 Q-28 -44 -12 -30 "
          "Q6 -42 22 -29 Q38 -40 54 -36 C56 -84 52 -130 34 -160 Q0 -180 -32 -160 Z",
          Paint::across(-96, 56,
                        {cloak.mix(night, 0.5), cloak.mix(night, 0.2), cloak, cloak.mix(night, 0.3),
                         cloak.mix(azure, 0.3), cloak, cloak.mix(azure, 0.45)}),
          {"M-18 -140 C-28 -100 -46 -66 -70 -44", "M-8 -140 C-12 -100 -22 -66 -42 -36",
           "M4 -140 C4 -100 0 -66 -11 -32", "M16 -140 C20 -100 22 -66 22 -31",
           "M26 -130 C36 -100 42 -70 42 -36"},
          13, 4);
    trim(body,
         "M-96 -55 Q-82 -57 -72 -43 Q-56 -51 -44 -35 Q-28 -45 -12 -31 Q6 -43 22 -30 Q38 -41 53 -37",
         3.4, gold);
    // The arm, and a hand whose fingers close around the staff.
    drape(body,
          "M20 -156 C46 -156 62 -142 76 -128 L70 -96 C60 -92 52 -94 46 -100 C38 -108 28 -112 20 "
          "-112 Z",
          Paint::across(20, 76, {cloak.mix(night, 0.25), cloak.mix(azure, 0.4)}),
          {"M40 -146 C46 -130 48 -116 50 -100", "M54 -140 C60 -128 62 -112 62 -96"}, 8, 2.6);
    trim(body, "M76 -128 L70 -96", 5, gold);
    body.add("M70 -122 C80 -126 86 -120 86 -112 C86 -102 78 -98 70 -101 Z", kSkin, 4);
    for (int finger = 0; finger < 4; ++finger)
        body.add(moved(oval(0, 0, 6.4, 3.4), 80, -121 + finger * 5.9, 1, -8), kSkin, 2.4);
    // A short cape over the shoulders.
    drape(body,
          "M-30 -166 C-46 -156 -56 -136 -60 -116 Q-44 -110 -30 -104 Q-4 -96 22 -102 Q38 -106 50 "
          "-114 C50 -134 44 -156 30 -166 Z",
          Paint::across(-58, 50,
                        {cloak.mix(night, 0.65), cloak.mix(night, 0.4), cloak.mix(night, 0.15)}),
          {"M-24 -150 C-34 -136 -40 -122 -44 -108", "M-4 -150 C-8 -134 -12 -118 -14 -98",
           "M18 -150 C24 -136 26 -120 26 -102"},
          9);
    trim(body, "M-59 -116 Q-44 -110 -30 -104 Q-4 -96 22 -102 Q38 -106 49 -114", 3, gold);
    // The knife.
    body.add("M-52 -76 L-42 -68 L26 -140 L14 -150 Z",
             Paint::across(-52, 26, {leather.mix(night, 0.4), vermilion.mix(night, 0.35)}), 5);
    for (const char* ring :
         {"M-53 -77 L-41 -67 L-34 -75 L-46 -85 Z", "M-14 -120 L-2 -110 L4 -116 L-8 -126 Z",
          "M8 -144 L22 -133 L28 -140 L14 -151 Z"})
        body.add(ring, gold, 3);
    body.add("M18 -150 L28 -142 L52 -168 Q50 -178 40 -176 Z", leather, 4);
    body.add(moved(oval(0, 0, 14, 4), 23, -146, 1, 40), gold, 3);
    // Hair, and the scarf around his neck.
    comb(
        body,
        {"M-38 -206 L38 -206 C42 -184 36 -166 28 -154 L20 -162 L14 -150 L4 -160 L-6 -149 L-12 -160 "
         "L-24 -152 L-28 -164 C-38 -174 -42 -190 -38 -206 Z",
         {0, -240},
         {{-24, -152}, {-12, -160}, {4, -160}, {20, -162}},
         0,
         36,
         -190});
    drape(body,
          "M-38 -174 Q0 -158 40 -176 C46 -164 44 -150 36 -144 Q0 -130 -34 -144 C-42 -152 -42 -166 "
          "-38 -174 Z",
          Paint::down(-176, -134, {kScarf.mix(ember, 0.25), kScarf, kScarf.mix(night, 0.4)}),
          {"M-34 -164 Q0 -148 38 -166", "M-32 -152 Q0 -138 34 -154"}, 7, 2.2);
    // The hat.
    const char* cone = "M-84 -200 C-52 -220 -18 -248 2 -272 Q6 -277 11 -272 C28 -250 58 -224 88 "
                       "-206 C66 -174 -52 -168 -84 -200 Z";
    // The hat is woven on a layer of its own, so that ribs and rings share its relief instead of
    // casting shadows on it.
    Canvas hat = body.layer();
    hat.stroke(outline(cone), 2.4, night.fade(0.9));
    hat.fill(outline(cone), Paint::across(-84, 88,
                                          {kStraw.mix(night, 0.6), kStraw.mix(night, 0.35), kStraw,
                                           kStraw.mix(paleGold, 0.5)}));
    Canvas weave = hat.blank();
    for (int rib = -9; rib <= 9; ++rib) {
        // Equal steps of an angle up to 1.5, almost a quarter turn, crowd the ribs at the sides as
        // on a round cone. The feet spread by nearly 86 to either side of 2, and the middle one
        // hangs lowest, at -178.
        const double across = rib / 9.0, footX = 2 + 86 * std::sin(across * 1.5),
                     footY = -204 + 26 * std::cos(across * 1.5);
        weave.stroke(line(6, -274, footX, footY), 1.5, bronze.mix(night, 0.4).fade(0.75));
        weave.stroke(line(7.5, -274, footX + 2, footY), 0.8, paleGold.fade(0.4));
    }
    // Starts at 1, as 1 / share would divide by zero at 0. The rings grow evenly from the tip; the
    // eighth is the brim, thicker and of bronze.
    for (int ring = 1; ring < 9; ++ring) {
        const double share = ring / 8.0;
        weave.stroke(moved(outline("M-90 68 C-58 104 60 98 82 66"), 6, -274 + 2 * share, share),
                     ring == 8 ? 5 : 1 / share, ring == 8 ? bronze : night.fade(0.35));
    }
    weave.keepInside(hat);
    hat.draw(weave);
    body.add(hat, 13, 1.1);
    body.draw(canvas, kLanternX, kLanternY);
}

/** The girl of the tea stall, who points at the lamp. About 215 high. */
void girl(Canvas& canvas, double x, double y) {
    Figure body(canvas, x, y);
    const Colour dress = 0x2a7d6c, cream = 0xf3e6cb, red = 0xc8402e;
    for (const double side : {-13.0, 14.0})
        body.add(moved(outline("M-9 -34 L9 -34 L9 -8 Q14 -2 10 2 L-9 2 Q-13 -2 -10 -8 Z"), side, 0),
                 Paint::down(-34, 2, {red.mix(night, 0.25), red.mix(night, 0.6)}), 5);
    drape(
        body,
        "M-21 -90 C-26 -66 -36 -46 -46 -28 Q-34 -18 -22 -24 Q-10 -14 2 -22 Q14 -14 24 -23 Q36 -18 "
        "46 -28 C38 -46 28 -66 21 -90 Z",
        Paint::across(
            -46, 46,
            {dress.mix(night, 0.5), dress, dress.mix(night, 0.25), dress, dress.mix(jade, 0.7)}),
        {"M-10 -82 C-14 -60 -20 -40 -23 -25", "M2 -82 C2 -60 2 -40 2 -22",
         "M12 -82 C16 -60 22 -40 24 -24"},
        8);
    trim(body, "M-45 -30 Q-34 -20 -22 -26 Q-10 -16 2 -24 Q14 -16 24 -25 Q36 -20 45 -30", 3, gold);
    // One sleeve hangs, the other one rises towards the mountain.
    body.add(moved(oval(0, 0, 6.5, 7.5), -43, -62), kSkin.mix(night, 0.15), 4);
    drape(body, "M-18 -114 C-34 -108 -44 -90 -54 -68 Q-44 -58 -32 -64 C-26 -76 -20 -84 -14 -90 Z",
          Paint::across(-54, -14, {cream.mix(dusk, 0.6), cream.mix(dusk, 0.2)}),
          {"M-24 -104 C-34 -92 -38 -78 -42 -64"}, 7, 2.4);
    trim(body, "M-54 -69 Q-44 -59 -32 -65", 4, red);
    body.add(
        "M-24 -114 C-28 -102 -25 -92 -23 -84 L23 -84 C25 -92 28 -102 24 -114 Q0 -124 -24 -114 Z",
        Paint::across(-26, 26, {dress.mix(night, 0.4), dress, dress.mix(jade, 0.5)}), 8);
    // The hand, with its first finger stretched.
    body.add("M76 -142 C82 -147 92 -153 101 -157 Q106 -157 104 -152 C97 -146 88 -140 82 -136 Z",
             kSkin, 2.4);
    body.add(
        "M64 -140 C70 -148 82 -148 87 -141 C90 -133 84 -125 76 -124 C68 -124 62 -132 64 -140 Z",
        kSkin, 5);
    for (int finger = 0; finger < 3; ++finger)
        body.add(moved(oval(0, 0, 5.6, 3.2), 84.5 - finger * 1.6, -137 + finger * 5.2, 1, 24),
                 kSkin, 2.4);
    body.add("M72 -146 C76 -152 82 -152 84 -148 C82 -144 78 -142 74 -141 Z", kSkin, 2.4);
    drape(body,
          "M14 -114 C30 -116 46 -132 58 -150 L78 -126 C76 -108 66 -90 52 -82 C42 -90 28 -88 18 -86 "
          "Z",
          Paint::across(14, 78, {cream.mix(dusk, 0.25), cream, white}),
          {"M28 -106 C42 -108 54 -122 62 -138", "M34 -94 C48 -98 60 -112 68 -128"}, 8, 2.4);
    trim(body, "M58 -150 L78 -126 C76 -108 66 -90 52 -82", 4, red);
    // The sash with its bow.
    drape(body, "M-23 -93 Q0 -88 23 -93 L24 -79 Q0 -73 -24 -79 Z",
          Paint::across(-24, 24, {red.mix(night, 0.35), red, red.mix(ember, 0.3)}),
          {"M-22 -86 Q0 -81 22 -86"}, 4, 1.6);
    for (const char* end : {"M-2 -82 C-10 -70 -10 -56 -18 -40 L-6 -36 C0 -50 2 -66 3 -80 Z",
                            "M1 -82 C8 -70 10 -58 20 -44 L10 -38 C2 -50 0 -66 -2 -80 Z"})
        drape(body, end, Paint::down(-82, -38, {red.mix(night, 0.3), red}), {}, 3);
    // Both creases are handed to both loops; the one meant for the other side lies outside the
    // cloth and is cut off in crease.
    for (const char* loop : {"M0 -84 C-10 -100 -28 -100 -27 -86 C-27 -74 -10 -74 0 -82 Z",
                             "M0 -84 C10 -100 28 -100 27 -86 C27 -74 10 -74 0 -82 Z"})
        drape(body, loop, red, {"M-4 -84 Q-12 -88 -20 -87", "M4 -84 Q12 -88 20 -87"}, 5, 1.6);
    body.add(moved(oval(0, 0, 5, 6), 0, -83), red.mix(ember, 0.2), 3);
    // Her neck, an ear and a cheek, since she turns to the lamp.
    body.add("M-10 -122 L12 -122 L14 -108 Q0 -102 -12 -108 Z", kSkin.mix(night, 0.3), 4);
    body.add("M10 -176 C40 -178 50 -164 50 -152 Q50 -147 53 -143 C53 -128 38 -113 14 -115 Z",
             Paint::around(49, -134, 16, {kSkin.mix(vermilion, 0.4), kSkin}), 9, 0.6);
    body.line("M47 -158 Q51 -159 53 -164 M48 -155 Q53 -156 56 -160", 1.3, night);
    // The buns mirror each other: side flips the crown, the partings and the band. They come
    // before the main hair, which overlaps them.
    for (const double side : {-1.0, 1.0})
        comb(body, {side < 0 ? "M-56 -194 C-58 -214 -22 -218 -20 -196 C-18 -176 -54 -174 -56 -194 Z"
                             : "M56 -194 C58 -214 22 -218 20 -196 C18 -176 54 -174 56 -194 Z",
                    {side * 30, -218},
                    {{side * 46, -180}, {side * 34, -176}},
                    side * 38,
                    14,
                    -206});
    comb(body,
         {"M-47 -152 C-49 -186 -27 -200 0 -200 C26 -200 46 -189 45 -164 C44 -154 39 -148 36 -140 "
          "C40 "
          "-126 38 -112 30 -99 Q25 -104 24 -112 Q18 -98 8 -93 Q9 -102 6 -109 Q-4 -95 -16 -92 Q-13 "
          "-102 -16 -110 Q-26 -98 -38 -97 Q-34 -106 -37 -114 C-45 -126 -47 -138 -47 -152 Z",
          {2, -206},
          {{-37, -114}, {-16, -110}, {6, -109}, {24, -112}},
          0,
          44,
          -178});
    body.add(moved(oval(0, 0, 5, 8), 39, -145, 1, 12), kSkin, 3);
    body.line("M41 -149 Q36 -149 38 -142", 1, kSkin.mix(vermilion, 0.6));
    for (const char* band : {"M-47 -178 Q-35 -180 -23 -193", "M47 -178 Q35 -180 23 -193"})
        trim(body, band, 5, red);
    for (const char* end :
         {"M-45 -178 C-62 -172 -64 -156 -78 -146 L-72 -138 C-58 -148 -52 -164 -41 "
          "-174 Z",
          "M-45 -178 C-54 -164 -52 -148 -60 -132 L-51 -130 C-46 -146 -46 -162 -40 "
          "-174 Z"})
        drape(body, end, Paint::down(-178, -130, {red, red.mix(night, 0.3)}), {}, 3);
    body.draw(canvas, -36, -230);
}

/** A part of the cat, with its stripes. */
void furry(Figure& cat, const char* shape, std::initializer_list<const char*> stripes,
           double thickness) {
    const Colour fur = 0xd08b45, stripe = 0x6b3818;
    Canvas part = cat.layer(), marks = cat.layer();
    part.stroke(outline(shape), 2, night.fade(0.9));
    part.fill(outline(shape),
              Paint::across(-30, 30, {fur.mix(night, 0.35), fur, fur.mix(paleGold, 0.3)}));
    for (const char* mark : stripes) marks.stroke(outline(mark), thickness, stripe);
    // Stripes may reach past the shape, so they are frayed first and then cut to it, which keeps
    // the outline smooth. They join the part before it is added and share its relief. With an
    // empty list, as for the ears, the thickness has no effect.
    fray(marks, 1.5, 5, 75);
    marks.keepInside(part);
    part.draw(marks);
    cat.add(part, 6);
}

// From the cat's feet at 56 this is 276 across, next to 172 + 105 = 277 where the lantern hangs;
// the girl's -36 from 310 gives 274. Whoever moves a figure in travellers has to adapt these
// numbers.
constexpr double kCatsLanternX = 220, kCatsLanternY = -243;

/** Her striped cat, without its tail. About 90 high. */
void cat(Canvas& canvas, double x, double y) {
    Figure body(canvas, x, y);
    furry(body, "M-25 0 C-32 -22 -22 -46 0 -48 C22 -46 32 -22 25 0 Q0 5 -25 0 Z",
          {"M0 -46 L0 -18", "M-26 -30 Q-14 -32 -7 -26", "M26 -30 Q14 -32 7 -26",
           "M-30 -18 Q-16 -21 -7 -15", "M30 -18 Q16 -21 7 -15"},
          4);
    for (const char* ear : {"M-20 -66 C-22 -80 -20 -88 -17 -90 C-10 -86 -5 -80 -2 -74 Z",
                            "M22 -66 C25 -80 24 -88 21 -90 C14 -86 9 -80 6 -74 Z"})
        furry(body, ear, {}, 0);
    // The whiskers go on before the head, which then covers their inner ends.
    for (const char* whiskers :
         {"M-20 -52 L-42 -56 M-20 -49 L-41 -48", "M24 -52 L46 -56 M24 -49 L45 -48"})
        body.line(whiskers, 0.9, paper);
    furry(body,
          "M2 -80 C20 -80 27 -70 28 -60 L35 -54 L28 -52 L31 -46 L23 -46 C14 -38 -10 -38 -19 -46 "
          "L-27 -46 L-24 -52 L-31 -54 L-24 -60 C-23 -70 -14 -80 2 -80 Z",
          {"M2 -82 L2 -62", "M-8 -82 Q-8 -72 -6 -66", "M12 -82 Q12 -72 10 -66", "M-30 -58 L-16 -57",
           "M34 -58 L20 -57"},
          3.4);
    body.draw(canvas, kCatsLanternX, kCatsLanternY);
}

/** Paints at a larger scale, and the result on the canvas. */
void paintFine(Canvas& canvas, const std::function<void(Canvas&)>& paint) {
    Canvas fine(canvas.width() * kFine, canvas.height() * kFine);
    cairo_scale(fine.pen(), kFine, kFine);
    paint(fine);
    // Saving and restoring gives the canvas its own scale back. The scale must be set before the
    // source, because cairo ties a pattern to the transformation in force at that moment, and the
    // filter after it, because the filter belongs to that pattern.
    cairo_save(canvas.pen());
    cairo_scale(canvas.pen(), 1.0 / kFine, 1.0 / kFine);
    cairo_set_source_surface(canvas.pen(), cairo_get_target(fine.pen()), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(canvas.pen()), CAIRO_FILTER_GOOD);
    cairo_paint(canvas.pen());
    cairo_restore(canvas.pen());
}

} // namespace

void travellers(Canvas& canvas, double ground) {
    constexpr double kKeeper = 172;
    paintFine(canvas, [&](Canvas& fine) {
        cat(fine, 56, ground);
        keeper(fine, kKeeper, ground);
        girl(fine, 310, ground);
    });
    // The lantern is painted last and at normal size, right on the canvas. It takes the same
    // numbers with which the keeper was lit, so that the light on him and its source stay
    // together.
    landscape::lantern(canvas, kKeeper + kLanternX, ground + kLanternY, 36);
}

void upperScarfEnd(Canvas& canvas) {
    paintFine(canvas, [](Canvas& fine) {
        // (172, 193) stands for the keeper's feet, so the silk begins 172 higher, at y 21. To meet
        // his neck, that point of the picture has to lie on his feet; for the lower end it is
        // (150, 168).
        scarfEnd(fine, 172, 193,
                 "M0 -172 C-36 -184 -64 -158 -96 -174 C-124 -188 -136 -170 -162 -184 L-157 -158 "
                 "C-140 -148 -126 -166 -102 -152 C-70 -132 -40 -156 0 -150 Z",
                 {"M-4 -164 C-40 -172 -66 -148 -98 -164 C-124 -176 -138 -160 -158 -171",
                  "M-10 -156 C-40 -160 -66 -140 -94 -152"});
    });
}

void lowerScarfEnd(Canvas& canvas) {
    paintFine(canvas, [](Canvas& fine) {
        scarfEnd(fine, 150, 168,
                 "M-10 -160 C-44 -160 -62 -132 -88 -138 C-108 -144 -116 -122 -138 -126 L-146 -108 "
                 "C-120 -104 -112 -122 -92 -118 C-64 -112 -46 -136 -10 -142 Z",
                 {"M-14 -151 C-50 -148 -64 -122 -90 -128 C-108 -132 -118 -114 -138 -116"});
    });
}

void catsTail(Canvas& canvas) {
    paintFine(canvas, [](Canvas& fine) {
        // The origin is again the place of the cat's feet, so that the tail is drawn in the
        // coordinates of its body and is lit from the same lantern.
        Figure tail(fine, 58, 54);
        furry(tail,
              "M-2 -4 C-30 6 -56 -8 -54 -32 C-53 -44 -41 -48 -38 -40 C-36 -34 -43 -32 -42 -26 C-40 "
              "-12 -20 -12 -4 -15 C4 -15 4 -6 -2 -4 Z",
              {"M-12 2 L-12 -18", "M-24 2 L-22 -16", "M-36 -2 L-31 -16", "M-48 -8 L-39 -18",
               "M-56 -22 L-40 -25", "M-56 -34 L-36 -34"},
              4);
        tail.draw(fine, kCatsLanternX, kCatsLanternY);
    });
}
