/*
 * Paints a face from soft shades, tapered lines and ovals, which the fields of a Settings shape
 * and colour. The skin comes first, on a layer of its own; the layer's pen is then moved with the
 * head, and the marks of age, mouth, eyes, brows and nose follow in the moved place. Skin and
 * marks of age are cut to the outline of the face, while the features come after the cut and may
 * cross it. The outline goes onto the canvas before the layer, which covers its inner half.
 */
#include "tools/figures/portrait_youth.h"

#include "tools/figures/brush.h"
#include "tools/figures/portrait_brush.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"

#include <array>
#include <cmath>

using namespace palette;

namespace {

Colour tint(const Settings& person, const char* name) {
    return colourOf(person.line(), person, name);
}

/** What warms or cools the shade of the skin: blood, or the cold of a ghost. */
Colour warmth(const Settings& person) {
    return person.has("pallor") ? Colour(0x4a6ac0) : Colour(0xe0604c);
}

/** A head that is turned to the right: full cheek on the near side, the chin beyond the middle. A
 *  broad jaw (1) has corners and a longer chin than a slim one (0). */
Path face(const Settings& person) {
    // Both tables hold a start and seven curves of three points each, from the near temple round
    // the chin to the far one. They are blended index by index, so a point has to keep its place
    // in both.
    constexpr std::array<Spot, 22> slim = {
        {{-55, -34}, {-59, -12}, {-59, 6},   {-56, 20}, {-52, 38}, {-36, 49}, {-16, 56}, {-6, 59.6},
         {4, 61},    {12, 60.4}, {22, 59.6}, {32, 54},  {41, 45},  {51, 35},  {56, 24},  {55, 12},
         {54, 4},    {51, -2},   {51, -10},  {51, -18}, {54, -26}, {53, -36}}};
    constexpr std::array<Spot, 22> broad = {
        {{-55, -34}, {-58, -12}, {-58, 10}, {-55, 27}, {-53, 39}, {-45, 48}, {-33, 55}, {-20, 63},
         {-4, 70},   {11, 70},   {24, 70},  {35, 63},  {44, 52},  {50, 43},  {54, 28},  {54, 14},
         {54, 4},    {51, -2},   {51, -10}, {51, -18}, {54, -26}, {53, -36}}};
    const double jaw = person.number("jaw", person.has("lashes") ? 0 : 0.85);
    const double length = person.number("face_length"), point = person.number("point"),
                 turn = person.number("turn");
    return [=](cairo_t* pen) {
        const auto at = [&](size_t i) {
            const Spot spot = slim[i] + (broad[i] - slim[i]) * jaw;
            // Below the eyes, a long face narrows towards its chin, which a turn moves most.
            const double below = std::max(spot.y - 12, 0.0) / 50,
                         narrow = 0.2 * length + 0.3 * point * below;
            // The share `below` is 0 down to y 12 and 1 at y 62, so the upper points stay put. A
            // slim chin at 4,61 has 0.98; a length of 1 alone narrows it to x 3.2 and takes it
            // down to y 82.6.
            return Spot{spot.x * (1 - narrow * below) + (3 * point + 5 * turn) * below,
                        spot.y + 22 * length * below};
        };
        cairo_move_to(pen, at(0).x, at(0).y);
        for (size_t i = 1; i < slim.size(); i += 3)
            cairo_curve_to(pen, at(i).x, at(i).y, at(i + 1).x, at(i + 1).y, at(i + 2).x,
                           at(i + 2).y);
        // The skull is fixed: it leaves from the last point, 53,-36, and ends at the first,
        // -55,-34. Both tables share these two, so the outline closes without a step.
        cairo_curve_to(pen, 56, -84, 30, -98, 4, -98);
        cairo_curve_to(pen, -34, -98, -58, -80, -55, -34);
        cairo_close_path(pen);
    };
}

// Each kind of shade gets a fresh layer, because each is blurred by its own amount. The shapes run
// past the face and rely on paintYouth to cut them. This has to run before the pen is moved, so
// that shade and blush stay with the skin when the features turn.
void paintSkin(Canvas& layer, const Settings& person) {
    const Colour skin = tint(person, "skin"), warm = warmth(person);
    layer.fill(face(person), Paint::around(18, 4, 84,
                                           {skin.mix(white, 0.34), skin.mix(white, 0.2),
                                            skin.mix(warm, 0.1), skin.mix(warm, 0.3)}));
    Canvas soft = layer.blank();
    const Colour shade = skin.mix(warm.mix(Colour(0x7a3068), 0.4), 0.5);
    soft.fill(outline("M-64 -40 C-40 -20 -50 34 10 66 L-30 74 L-70 40 Z"),
              shade.fade(person.has("lashes") ? 0.55 : 0.4));
    soft.fill(outline("M-64 -104 L-64 -14 C-36 -26 20 -30 60 -18 L60 -104 Z"), shade.fade(0.3));
    blur(soft, 6 * kFine);
    layer.draw(soft);
    // The edge of the shade: hair above the brow, and the side of the cheek.
    soft = layer.blank();
    soft.fill(
        outline("M-64 -104 L-64 30 C-52 20 -50 2 -47 -12 C-30 -22 -24 -15 -14 -24 C-4 -17 6 -15 "
                "14 -26 C24 -16 34 -18 42 -28 L60 -10 L60 -104 Z M-62 30 C-50 46 -26 54 0 57 "
                "C16 58 34 54 50 40 L60 70 L0 90 L-62 70 Z"),
        shade.fade(0.34));
    blur(soft, 0.9 * kFine);
    layer.draw(soft);
    soft = layer.blank();
    const double blush = person.number("blush", person.has("lashes") ? 0.5 : 0.06);
    const Colour cheek = person.has("pallor") ? skin.mix(Colour(0x6a70d8), 0.5) : Colour(0xff7a6c);
    soft.fill(oval(-34, 30, 15, 7), cheek.fade(blush * 0.66));
    soft.fill(oval(44, 28, 9, 6.4), cheek.fade(blush * 0.66));
    soft.fill(oval(15, 28, 5, 3.4), cheek.fade(blush * 0.6));
    blur(soft, 8 * kFine);
    layer.draw(soft);
}

/** The bridge is lit from the right; its other side and the place below the tip are dark. */
void paintNose(Canvas& layer, const Settings& person) {
    const bool fair = person.has("lashes");
    const Colour skin = tint(person, "skin"),
                 line = skin.mix(warmth(person).mix(Colour(0x6a1c30), 0.5), 0.6),
                 shade = skin.mix(warmth(person).mix(Colour(0x7a3068), 0.4), 0.5);
    Canvas soft = layer.blank();
    soft.fill(
        outline("M8 -6 C11 4 10 14 8 20 C5 26 8 32 13 32 L22 31 C18 29 13 26 13 20 C14 12 13 4 "
                "8 -6 Z"),
        shade.fade(fair ? 0.3 : 0.44));
    soft.fill(oval(16, 33.4, 7, 2), shade.fade(0.6));
    blur(soft, 0.8 * kFine);
    layer.draw(soft);
    soft = layer.blank();
    soft.fill(taper({{{{16.4, 0}, {17, 8}, {18, 15}, {18, 23}}}}, 0, 2.4, 3.6),
              white.fade(fair ? 0.4 : 0.5));
    blur(soft, 0.9 * kFine);
    layer.draw(soft);
    layer.fill(taper({{{{10.6, 28.4}, {13.4, 31.8}, {17.6, 31.8}, {20.6, 28.6}}}}, 0.4, 2, 0.4),
               line.fade(0.9));
    layer.fill(oval(17.4, 24.6, 2.3, 1.8), white.fade(0.72));
    if (!fair)
        layer.fill(taper({{{{20, 4}, {21.4, 11}, {24, 18}, {23, 26}}}}, 0.2, 1.5, 0.5),
                   line.fade(0.6));
    // At 0 or less the small nose above is all there is. A broad one is laid over it: the patch
    // covers the old tip with its light, so that light is painted anew. At 1 the patch has radii
    // of 11 and 6.6, and the wings start at x 6 and 25.
    const double broad = person.number("nose");
    if (broad <= 0) return;
    soft = layer.blank();
    soft.fill(oval(17, 25, 7 + 4 * broad, 4.6 + 2 * broad), skin.mix(warmth(person), 0.34));
    soft.fill(oval(19, 22, 3 + broad, 2.4), white.fade(0.5));
    blur(soft, 1.4 * kFine);
    layer.draw(soft);
    layer.fill(taper({{{{9 - 3 * broad, 20}, {4 - 3 * broad, 24}, {5 - 2 * broad, 32}, {14, 32}}}},
                     0.4, 1.9, 0.5),
               line.fade(0.85));
    layer.fill(taper({{{{24 + broad, 20}, {29 + 2 * broad, 24}, {27 + 2 * broad, 31}, {19, 31.6}}}},
                     0.4, 1.8, 0.5),
               line.fade(0.85));
}

/** The lines and shadows of a face that has seen some winters. */
void paintYears(Canvas& layer, const Settings& person) {
    const double grown = person.number("grown"), lower = 9 * person.number("face_length");
    const Colour skin = tint(person, "skin"),
                 shade = skin.mix(warmth(person).mix(Colour(0x5a2048), 0.5), 0.55),
                 line = shade.mix(Colour(0x4a1828), 0.4);
    // Nothing here is drawn without a positive `grown`, the stubble included, though its strength
    // does not depend on it.
    if (grown <= 0) return;
    Canvas soft = layer.blank();
    soft.fill(outline("M-56 22 C-40 30 -34 44 -28 62 L-60 60 Z M56 20 C44 28 40 42 34 58 L58 56 Z"),
              shade.fade(0.5 * grown));
    soft.fill(oval(-20, 24, 13, 2.6), shade.fade(0.6 * grown));
    soft.fill(oval(35, 22, 9, 2.4), shade.fade(0.6 * grown));
    if (person.has("stubble"))
        soft.fill(
            outline("M-56 24 C-36 34 -18 36 -8 34 C4 30 26 30 36 34 C46 34 52 28 56 22 L52 90 "
                    "L-52 90 Z"),
            tint(person, "hair").mix(skin, 0.3).fade(0.42));
    blur(soft, 3.6 * kFine);
    layer.draw(soft);
    const auto wrinkle = [&](std::array<Spot, 4> points, double width) {
        layer.fill(taper({points}, 0.2, width, 0), line.fade(0.7 * grown));
    };
    // The folds follow the mouth, which sinks by 9 for each unit of face length. Their upper ends
    // stay beside the nose, the third points take half of the shift and the lower ends all of it:
    // at a length of 1 this one ends at y 56 instead of 47.
    wrinkle({{{2, 28}, {-7, 33}, {-10, 40 + lower / 2}, {-8, 47 + lower}}}, 1.8);
    wrinkle({{{29, 27}, {35, 32}, {37, 38 + lower / 2}, {35, 45 + lower}}}, 1.6);
    wrinkle({{{-34, 21}, {-26, 26}, {-14, 26}, {-5, 21}}}, 1.3);
    wrinkle({{{24, 20}, {30, 24}, {38, 24}, {45, 19}}}, 1.2);
    wrinkle({{{-39, 8}, {-43, 6}, {-46, 4}, {-49, 0}}}, 1.3);
    wrinkle({{{-39, 12}, {-43, 13}, {-46, 14}, {-49, 17}}}, 1.3);
}

// An open mouth and a closed one are painted in different ways. A `talk` above 0 takes the first
// branch and returns, so lip colour, corners, the shadow under the lip and fangs belong to the
// closed mouth alone.
void paintMouth(Canvas& layer, const Settings& person) {
    const bool fair = person.has("lashes");
    const double smile = person.number("smile", 0.4), open = person.number("talk"),
                 red = person.number("lip_red", fair ? 0.45 : 0.12);
    const Colour skin = tint(person, "skin"), dark = skin.mix(Colour(0x4a1020), 0.84),
                 lip = skin.mix(Colour(person.has("pallor") ? 0x8a4a90 : 0xd83444), red);
    // A negative smile lowers the corners and lifts the middle, yet widens the mouth as a positive
    // one does. With lashes, a smile of 0.4, a mouth width of 1 and a face length of 0, the half
    // width is 8.24, the corners lie at y 42.62 and 41.26, and `dip` is 44.62.
    const double y = 43.5 + 9 * person.number("face_length"),
                 half = (fair ? 7.6 : 9) * person.number("mouth_width", 1) + std::abs(smile) * 1.6;
    // One corner rises more than the other.
    const Spot left = {12 - half, y - smile * 2.2}, right = {13.4 + half, y - 0.8 - smile * 3.6};
    const double dip = y + smile * 2.8;
    const Curve line = {{left, {left.x + 5, dip + 0.4}, {right.x - 6, dip + 0.8}, right}};
    if (open > 0) {
        const double low = dip + 4 + open * 9;
        const Path inside = [=](cairo_t* pen) {
            cairo_move_to(pen, left.x, left.y);
            cairo_curve_to(pen, left.x + 5, dip, right.x - 5, dip, right.x, right.y);
            cairo_curve_to(pen, right.x - 1, low, left.x + 3, low + 1, left.x, left.y);
        };
        // The teeth follow the upper edge and the tongue sits on the lower one; both stick out of
        // the opening until the mask cuts them. The dark rim goes onto the layer afterwards and
        // keeps its full width.
        Canvas within = layer.blank(), mask = layer.blank();
        mask.fill(inside, white);
        within.fill(inside, Colour(0x7a1c30));
        const Curve teeth = {{left, {left.x + 5, dip}, {right.x - 5, dip}, right}};
        within.fill(taper(teeth, 3, 7.4, 3), Colour(0xfffaf2));
        within.fill(oval(12.6, low + 0.4, 6.6, 4.6), Colour(0xf08088));
        within.keepInside(mask);
        layer.draw(within);
        layer.stroke(inside, 1.6, dark);
        return;
    }
    if (red > 0.2) {
        const Curve below = {{Spot{left.x + 2.6, left.y + 0.4},
                              {left.x + 6, dip + 1.4},
                              {right.x - 7, dip + 1.8},
                              {right.x - 2.6, right.y + 0.6}}};
        layer.fill(taper(below, 0.4, 1.6 + red * 2.4, 0.4), lip.fade(0.9));
        layer.fill(oval(14, dip + 2.2, 2, 0.7), white.fade(0.55));
    }
    layer.fill(taper(line, 1, 1.7, 1), dark);
    layer.fill(oval(left.x, left.y, 1.1, 1.1), dark);
    layer.fill(oval(right.x, right.y, 1.1, 1.1), dark);
    Canvas soft = layer.blank();
    soft.fill(oval(13, dip + 6.4, 4.6, 1.3), skin.mix(warmth(person), 0.6).fade(0.6));
    blur(soft, 1.4 * kFine);
    layer.draw(soft);
    if (person.has("fangs")) layer.fill(outline("M19 44 L21 49 L23 43 Z"), white);
}

/** An eye as tall as it is wide. Its lower lid stays where it is when the upper one sinks. */
class YoungEye {
public:
    // `side` is -1 for the eye on the left and 1 for the one on the right, and mirrors what goes
    // through spot. The eye keeps references, so canvas and settings must outlive it. The lids are
    // computed in the body because spot needs the middle, the sizes and the person to be set.
    YoungEye(Canvas& layer, const Settings& person, Spot middle, double width, double side)
        : layer(layer), person(person), middle(middle), side(side), wide(width),
          fair(person.has("lashes")),
          high(person.number("eye_size", fair ? 18 : 13.6) * (1 - 0.3 * person.number("grown"))),
          iris(tint(person, "eyes")), line(Colour(0x2a1420).mix(tint(person, "hair"), 0.16)) {
        // Only the eye on the left squints. The corners of the upper lid stay, and its two control
        // points move: fully open (1) they are 1.2 and 1.6 eye heights above the middle, at 0.5
        // only 0.45 and 0.72.
        const double lid = person.number("open", 1) - (side < 0 ? person.number("squint") : 0);
        above = {{spot(-0.94, 0.3), spot(-0.86, 0.3 - 1.5 * lid), spot(0.36, 0.16 - 1.76 * lid),
                  spot(1.02, -0.12)}};
        const double full = 1 - 0.5 * person.number("almond");
        // This curve runs back from the outer corner to the inner one, so that it continues
        // `above` and both close to one outline. An `almond` of 1 halves the depth of its control
        // points.
        below = {{spot(1.02, -0.12), spot(0.92, 1.3 * full), spot(-0.76, 1.42 * full),
                  spot(-0.94, 0.3)}};
    }

    void paint() {
        if (person.number("shut") > 0 || (person.number("wink") > 0 && side < 0))
            return paintShut();
        if (person.has("red_lids")) paintShadow();
        paintBall();
        layer.fill(
            taper({{below.at(0.08), below.at(0.24), below.at(0.42), below.at(0.64)}}, 1.6, 1, 0.2),
            line.fade(0.75));
        layer.fill(taper(above, fair ? 1.3 : 2.4, fair ? 4.4 : 5.2, 2.6), line);
        if (fair) {
            lash(0.97, {7, -4.6}, 3);
            lash(0.86, {5.4, -6.6}, 2.3);
        }
        const Spot lift = {0, -5};
        layer.fill(taper({{above.at(0.3) + lift, above.at(0.5) + lift, above.at(0.7) + lift,
                           above.at(0.93) + lift}},
                         0.2, 1.1, 0.2),
                   line.mix(tint(person, "skin"), 0.45));
    }

    void paintBrow() {
        const double thick = person.number("brow_size", fair ? 1 : 1.5) * (fair ? 1 : 1.4),
                     frown = person.number("frown", fair ? 0 : 0.2),
                     arch = 4 * person.number("arch");
        const double top = middle.y - high - 8.6 - person.number("lift") * 4;
        const Colour colour = tint(person, person.has("brow") ? "brow" : "hair");
        // A frown pulls the inner end down and the outer one up: they are 2 and 3.4 below `top`
        // without a frown, and 6.6 and 1 below it with a frown of 1.
        const Spot inner = {middle.x - side * wide * 0.72, top + 2 + frown * 4.6},
                   outer = {middle.x + side * wide * 1.12, top + 3.4 - frown * 2.4};
        layer.fill(taper({{inner,
                           {inner.x + side * wide * 0.5, top - 1.6 + frown * 2.4 - arch},
                           {inner.x + side * wide * 1.2, top - 3.4 - frown * 1.6 - arch},
                           outer}},
                         (fair ? 1.4 : 2) * thick, 2.5 * thick, 0.3),
                   colour.mix(Colour(0x3a1828), 0.3).fade(0.94));
    }

private:
    // Turns shares of the eye into a place: `along` goes from about -1 at the inner corner to 1 at
    // the outer one, `down` is a share of the height. A positive tilt lifts the outer side of both
    // eyes. For the left eye at -20,9 with `wide` and `high` at 18 and a tilt of 0.1, the outer
    // corner (1.02, -0.12) is at -38.36,5.
    Spot spot(double along, double down) const {
        return {middle.x + side * along * wide,
                middle.y + down * high - along * person.number("tilt", 0.1) * wide};
    }

    void lash(double along, Spot reach, double width) {
        const Spot root = above.at(along);
        layer.fill(taper({{root, root + Spot{side * reach.x * 0.5, reach.y * 0.1},
                           root + Spot{side * reach.x * 0.8, reach.y * 0.5},
                           root + Spot{side * reach.x, reach.y}}},
                         width, width * 0.8, 0),
                   line);
    }

    void paintShut() {
        const Curve arc = {
            {spot(-0.94, 0.5), spot(-0.5, -0.52), spot(0.5, -0.6), spot(1.02, 0.34)}};
        layer.fill(taper(arc, 1.4, 3.6, 1.2), line);
        // lash takes its root from `above`, so the closed lid has to replace the open one first.
        above = arc;
        if (fair) lash(0.94, {5, -1}, 2.2);
    }

    void paintShadow() {
        Canvas soft = layer.blank();
        soft.fill(
            taper({{spot(0, -1.16), spot(0.6, -1.3), spot(1.1, -0.6), spot(1.6, -0.7)}}, 2, 6, 0),
            tint(person, person.has("eyeshade") ? "eyeshade" : "vermilion").fade(0.7));
        blur(soft, 1.8 * kFine);
        layer.draw(soft);
    }

    void paintBall() {
        const Path shape = [this](cairo_t* pen) {
            const auto& top = above.points;
            const auto& low = below.points;
            cairo_move_to(pen, top[0].x, top[0].y);
            cairo_curve_to(pen, top[1].x, top[1].y, top[2].x, top[2].y, top[3].x, top[3].y);
            cairo_curve_to(pen, low[1].x, low[1].y, low[2].x, low[2].y, low[3].x, low[3].y);
        };
        // Iris and lights are painted whole on a layer of their own and cut to the lids at the
        // end. The lights come after the shadow of the lid, which would dull them, and the glow is
        // painted before the ball so that it stays behind it.
        Canvas ball = layer.blank(), mask = layer.blank();
        mask.fill(shape, white);
        ball.cover(Paint::down(middle.y - high, middle.y + high,
                               {Colour(0xc4bcd8), Colour(0xfffcfa), white}));
        person.has("glowing") ? paintEmber(ball) : paintIris(ball);
        // The lid and its lashes throw a shadow on the ball.
        ball.fill(taper(above, 5, high * 0.62, 6), Colour(0x2a1438).fade(0.4));
        paintLights(ball);
        ball.keepInside(mask);
        if (person.has("glowing")) glow(layer, shape, 5 * kFine, iris.fade(0.9));
        layer.draw(ball);
    }

    // The shift is not mirrored by `side`, so both eyes look the same way. At a `wide` of 18, a
    // `gaze` of 0 puts the iris 1.26 to the right and a `gaze` of 1 puts it 5.22 to the right.
    Spot irisAt() const {
        return spot(0, 0.1) + Spot{wide * (0.07 + 0.22 * person.number("gaze")),
                                   -0.3 * high * person.number("gaze_up")};
    }
    double irisHeight() const { return high * (fair ? 1.02 : 0.94); }
    // Both sizes are radii. A narrow eye limits the iris: with lashes, a `high` of 18 would give
    // 15.06, but a `wide` of 18 allows only 14.4.
    double irisWidth() const { return std::min(irisHeight() * 0.82, wide * 0.8); }

    void paintIris(Canvas& ball) const {
        const Spot at = irisAt();
        const double tall = irisHeight(), round = irisWidth();
        const auto ring = [&](double size) { return oval(at.x, at.y, round * size, tall * size); };
        ball.fill(ring(1), iris.mix(Colour(0x1a0c28), 0.8));
        ball.fill(ring(0.9),
                  Paint::down(at.y - tall, at.y + tall,
                              {iris.mix(Colour(0x1a0c28), 0.76), iris.mix(Colour(0x1a0c28), 0.3),
                               iris, iris.mix(white, 0.42)}));
        Canvas soft = ball.blank();
        soft.fill(oval(at.x, at.y + tall * 0.52, round * 0.62, tall * 0.3),
                  iris.mix(Colour(0xfff0c0), 0.66).fade(0.85));
        blur(soft, 1.3 * kFine);
        ball.draw(soft);
        // As y points down, the nine angles from 0.35 to 2.79 fan out evenly over the lower half
        // of the iris. The rays start at half the radius, just outside a round pupil, and end in
        // turn at 0.74 and 0.84 of it.
        for (int ray = 0; ray < 9; ++ray) {
            const double angle = 0.35 + ray * 0.305;
            const Spot way = {std::cos(angle) * round, std::sin(angle) * tall};
            const Spot from = at + way * 0.5, to = at + way * (ray % 2 ? 0.84 : 0.74);
            // The colons are needed: inside the class, `line` is the colour of the lids.
            ball.stroke(::line(from.x, from.y, to.x, to.y), 0.8, iris.mix(white, 0.7).fade(0.4));
        }
        const double slim = person.has("slit") ? 0.16 : 0.44;
        ball.fill(oval(at.x, at.y - tall * 0.04, round * slim, tall * (slim < 0.2 ? 0.7 : 0.46)),
                  iris.mix(Colour(0x140820), 0.92));
    }

    /** A ghost's eye glows, but one sees where it looks. */
    void paintEmber(Canvas& ball) const {
        const Colour dark = iris.mix(Colour(0x1a0c28), 0.72);
        ball.cover(Paint::down(middle.y - high, middle.y + high,
                               {iris.mix(white, 0.1), iris.mix(white, 0.72)}));
        const Spot at = irisAt();
        const double tall = irisHeight(), round = irisWidth();
        const auto ring = [&](double size) { return oval(at.x, at.y, round * size, tall * size); };
        ball.fill(ring(0.94), iris.mix(dark, 0.6));
        ball.fill(ring(0.82), Paint::down(at.y - tall, at.y + tall,
                                          {iris.mix(dark, 0.5), iris, iris.mix(white, 0.85)}));
        ball.fill(oval(at.x, at.y - tall * 0.04, round * 0.26, tall * 0.36), dark);
    }

    void paintLights(Canvas& ball) const {
        const Spot at = irisAt();
        const double tall = irisHeight(), round = irisWidth();
        ball.fill(oval(at.x + round * 0.34, at.y - tall * 0.4, round * 0.36, tall * 0.27), white);
        ball.fill(oval(at.x - round * 0.42, at.y + tall * 0.42, round * 0.17, tall * 0.13),
                  white.fade(0.92));
    }

    Canvas& layer;
    const Settings& person;
    Spot middle;
    double side, wide;
    // Has to be declared before `high`, whose first value depends on it: members are set up in the
    // order of their declaration.
    bool fair;
    double high;
    Colour iris, line;
    Curve above{}, below{};
};

void paintFeatures(Canvas& layer, const Settings& person) {
    if (!person.has("mouthless")) paintMouth(layer, person);
    // The far eye looks narrower, the more the head is turned.
    const double turn = person.number("turn"), apart = person.number("apart"),
                 wide = person.has("lashes") ? 18 : 16.4;
    // With lashes and an `apart` of 0, a turn of 1 gives the right eye a width of 12.6 at x 33.5,
    // a turn of -1 one of 16.2 at x 36.5. The left eye does not change.
    for (YoungEye eye :
         {YoungEye(layer, person, {-20 - apart, 9}, wide, -1),
          YoungEye(layer, person, {35 + apart - 1.5 * turn, 8}, wide * (0.8 - 0.1 * turn), 1)}) {
        if (!person.has("eyeless")) eye.paint();
        if (!person.has("browless")) eye.paintBrow();
    }
    const Spot ahead = featuresAt(person); // the nose stands out from the face
    // This adds to the shift that paintYouth has made, so at a turn of 1 the nose moves by 7.8 and
    // the eyes by 6. The pen is not put back, so the nose has to come last.
    cairo_translate(layer.pen(), 0.3 * ahead.x, 0.4 * ahead.y);
    paintNose(layer, person);
}

} // namespace

Spot featuresAt(const Settings& person) {
    return {6 * person.number("turn"), 5 * person.number("lowered")};
}

void paintYouth(Canvas& canvas, const Settings& person) {
    Canvas layer = canvas.blank(), mask = canvas.blank();
    paintSkin(layer, person);
    mask.fill(face(person), white);
    const Spot moved = featuresAt(person);
    cairo_translate(layer.pen(), moved.x, moved.y);
    paintYears(layer, person);
    // Cuts the shade and the stubble that run past the face. Features painted before this would
    // lose what crosses the cheek, such as the tips of lashes.
    layer.keepInside(mask);
    if (!person.has("blank")) paintFeatures(layer, person);
    // The layer hides the half of this line that lies inside the face. Painted after the layer,
    // the line would look twice as thick and cross the features.
    canvas.stroke(face(person), 3.4, tint(person, "skin").mix(Colour(0x5a1c28), 0.72));
    canvas.draw(layer);
}
