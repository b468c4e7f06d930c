/*
 * Builds a face from fields of the person: skin and its tones first, then relief, then nose,
 * mouth, eyes and brows on top. All positions are units around the point between the eyes, with y
 * growing downwards. The field `lashes` does more than add lashes: its presence also selects the
 * defaults for jaw, cheeks, nose, lips, brows and the size of the eyes. Parts that must not spill
 * over, such as skin tones, teeth and irises, are painted on canvases of their own and cut with a
 * mask before they are drawn.
 */
#include "tools/figures/portrait_face.h"

#include "tools/figures/brush.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"

#include <cmath>

using namespace palette;

namespace {

Colour tint(const Settings& person, const char* name) {
    return colourOf(person.line(), person, name);
}

/** A path through cubic curves: a start, and three points for each curve. */
Path smooth(const std::vector<Spot>& spots) {
    return [spots](cairo_t* pen) {
        cairo_move_to(pen, spots[0].x, spots[0].y);
        // The list must hold a start and then threes; spots left over at the end are ignored. The
        // path isn't closed, so an outline that is to be stroked all around has to repeat its
        // first spot.
        for (size_t i = 1; i + 2 < spots.size(); i += 3)
            cairo_curve_to(pen, spots[i].x, spots[i].y, spots[i + 1].x, spots[i + 1].y,
                           spots[i + 2].x, spots[i + 2].y);
    };
}

/** The face looks slightly to the right, so its far side is narrower. */
Path outlineOf(const Settings& person) {
    const bool fair = person.has("lashes");
    const double jaw = person.number("jaw", fair ? 0 : 0.35),
                 chin = person.number("chin", fair ? 0 : 3);
    return smooth({{-55, -34},
                   {-59, -10},
                   {-56 - jaw, 12},
                   {-48 - jaw * 4, 29 + jaw * 3},
                   {-41 - jaw * 4, 43 + chin},
                   {-15 - jaw * 11, 60 + chin},
                   {9 - jaw * 4, 61 + chin},
                   {19 + jaw * 8, 61 + chin},
                   {36 + jaw * 6, 45 + chin},
                   {45 + jaw * 3, 29 + jaw * 3},
                   {52 + jaw, 16},
                   {55, 4},
                   {52, -8},
                   {50, -20},
                   {54, -30},
                   {51, -44},
                   {46, -98},
                   {-52, -102},
                   {-55, -34}});
}

/** The soft tones of the skin: shade of the hair, the nose and the lips, and warm cheeks. */
void paintTones(Canvas& face, const Settings& person) {
    const Colour skin = tint(person, "skin");
    const Colour shade = skin.mix(person.has("pallor") ? Colour(0x30407a) : Colour(0x9a3a48), 0.42);
    const double age = person.number("age"),
                 blush = person.number("blush", person.has("lashes") ? 0.5 : 0.28);
    // The areas reach past the outline of the face on purpose, so that blurring leaves no pale rim
    // at its edge. `paintFace` cuts off what sticks out.
    Canvas tones = face.blank();
    const bool blank = person.has("blank");
    if (!person.has("bare_head"))
        tones.fill(outline("M-62 -100 L-62 50 L-32 62 C-46 32 -50 8 -46 -22 C-20 -36 20 -38 54 -28 "
                           "L60 -100 Z"),
                   shade.fade(0.66));
    if (!blank) {
        tones.fill(outline("M-42 -12 C-32 -20 -8 -18 1 -6 L-2 2 L-42 2 Z M19 -6 C28 -16 42 -16 "
                           "49 -8 L47 0 L19 0 Z"),
                   shade.fade(0.4));
        tones.fill(outline("M10 -4 L7 24 L14 32 L25 30 L20 22 L14 6 Z"), shade.fade(0.4));
        tones.fill(oval(11, 50, 8, 2.6), shade.fade(0.5));
    }
    tones.fill(outline("M-34 44 C-12 62 24 64 44 36 L48 72 L-44 72 Z"),
               shade.fade(0.36 + 0.2 * person.number("jaw")));
    blur(tones, 5 * kFine);
    Canvas warm = face.blank();
    const Colour cheek = person.has("pallor") ? skin.mix(azure, 0.4) : Colour(0xf0604c);
    warm.fill(oval(-31, 22, 12, 6), cheek.fade(blush * 0.64));
    warm.fill(oval(40, 21, 8, 6), cheek.fade(blush * 0.64));
    if (!blank) warm.fill(oval(17, 24, 5, 4), cheek.fade(blush * 0.7));
    blur(warm, 7 * kFine);
    // The blush lies below the shade, while the highlights that reuse this canvas come last, so
    // that the shade can't dull them.
    face.draw(warm);
    warm = face.blank();
    warm.fill(oval(34, 15, 7, 3), white.fade(0.45));
    warm.fill(oval(14, -22, 18, 6), white.fade(0.35));
    warm.fill(oval(12, 57, 6, 2.4), white.fade(0.35));
    warm.fill(oval(-27, 17, 11, 3), white.fade(0.3));
    blur(warm, 4 * kFine);
    face.draw(tones);
    face.draw(warm);
    const Colour line = shade.mix(Colour(0x4a2030), 0.45);
    const auto wrinkle = [&](std::array<Spot, 4> points, double width) {
        // Wrinkles deepen with age up to 1: an age of 0.5 gives an opacity of 0.375, and 1 or more
        // gives 0.75. They go straight onto the face, after the blurred tones, and so stay crisp.
        face.fill(taper({points}, 0.2, width, 0), line.fade(std::min(age, 1.0) * 0.75));
    };
    if (age <= 0) return;
    wrinkle({{{-3, 25}, {-11, 30}, {-14, 36}, {-12, 44}}}, 1.7);
    wrinkle({{{27, 25}, {32, 30}, {34, 36}, {31, 43}}}, 1.5);
    wrinkle({{{-38, 15}, {-30, 20}, {-18, 20}, {-8, 16}}}, 1.3);
    wrinkle({{{22, 15}, {28, 19}, {36, 19}, {43, 15}}}, 1.2);
    wrinkle({{{-42, 4}, {-47, 2}, {-50, 0}, {-53, -4}}}, 1.2);
    wrinkle({{{-42, 7}, {-47, 8}, {-50, 9}, {-53, 12}}}, 1.2);
    // The two lines across the forehead appear only from 0.6 on; younger ages have those around
    // the eyes, nose and mouth.
    if (age < 0.6) return;
    wrinkle({{{-24, -33}, {-8, -37}, {16, -37}, {36, -32}}}, 1.4);
    wrinkle({{{-18, -41}, {-4, -44}, {14, -44}, {30, -40}}}, 1.2);
}

void paintNose(Canvas& face, const Settings& person) {
    const Colour line = tint(person, "skin").mix(Colour(0x5a1c28), 0.62);
    const double broad = person.number("nose", person.has("lashes") ? 0 : 0.5);
    face.fill(oval(18, 22, 2.2 + broad, 1.8 + broad * 0.6), white.fade(0.34));
    face.fill(oval(15.5, 6, 1.4, 8), white.fade(0.25));
    face.fill(
        taper({{{{12 - broad * 2, 27}, {14, 30}, {17, 30.4}, {21 + broad, 28.4}}}}, 0.3, 1.5, 0.3),
        line.fade(0.85));
    // At 0, the default with lashes, the nose is just two highlights and the line below it. A
    // broader one also gets a line along the bridge and a wing on the left.
    if (broad <= 0) return;
    face.fill(taper({{{{19, -2}, {20.5, 8}, {23.6, 15}, {24.5 + broad, 24}}}}, 0.2, 1.2, 0.8),
              line.fade(0.5));
    face.fill(taper({{{{8 - broad * 2, 22}, {5 - broad * 2, 25}, {7 - broad * 2, 29}, {11, 28.4}}}},
                    0.2, 1.4, 0.3),
              line.fade(0.55));
}

// The corners and the middle move against each other. With the default smile of 0.4 and no lashes,
// the corners lie at about 39.6 and 39 and `dip` at 43.2. A negative smile turns this around: at
// -1 the corners sink to about 44 and `dip` rises to 39.
void paintMouth(Canvas& face, const Settings& person) {
    const double smile = person.number("smile", 0.4), open = person.number("talk"),
                 full = person.number("lips", person.has("lashes") ? 1 : 0.5),
                 red = person.number("lip_red", person.has("lashes") ? 0.55 : 0.25);
    const Colour skin = tint(person, "skin"), dark = skin.mix(Colour(0x4a1020), 0.8);
    const Colour lip = skin.mix(Colour(person.has("pallor") ? 0x8a4a80 : 0xc02a34), red);
    const double y = 41, small = person.has("lashes") ? 4 : 0;
    const Spot left = {-4 + small - smile * 2, y - smile * 3.4},
               right = {23 - small * 0.7 + smile * 1.6, y - 0.6 - smile * 3.4};
    // `low` is where the lower lip starts. It equals `dip` while the mouth is closed and sinks by
    // 12 units at a `talk` of 1.
    const double dip = y + 1 + smile * 3, low = dip + open * 12;
    face.fill(smooth({left,
                      {left.x + 5, y - 2.4 * full},
                      {7, y - 4 * full - 0.6},
                      {11, y - 2 * full},
                      {14, y - 4 * full - 0.6},
                      {right.x - 5, y - 2.2 * full},
                      right,
                      {right.x - 6, dip},
                      {left.x + 8, dip},
                      left}),
              lip.mix(night, 0.16).fade(0.9));
    // When the mouth is open, this area covers the opening too. The dark inside is painted over it
    // afterwards and leaves the lip as a rim, so the order matters.
    face.fill(smooth({left,
                      {left.x + 6, low + 6 * full},
                      {right.x - 5, low + 5.6 * full},
                      right,
                      {right.x - 6, dip},
                      {left.x + 8, dip},
                      left}),
              lip.fade(0.5 + red * 0.5));
    face.fill(oval(11.5, low + 2.8 * full, 3 * full, 0.9 * full), white.fade(0.2 + red * 0.5));
    if (open > 0) {
        const Path inside = smooth({left,
                                    {left.x + 7, dip - 1},
                                    {right.x - 6, dip - 1},
                                    right,
                                    {right.x - 6, low + 2},
                                    {left.x + 8, low + 2},
                                    left});
        face.fill(inside, Colour(0x521424));
        // The teeth are a plain box and the tongue an oval, both larger than what shows; the mask
        // gives them the shape of the opening.
        Canvas within = face.blank(), mask = face.blank();
        mask.fill(inside, white);
        within.fill(box(left.x, y - 6, right.x - left.x, 8.4 + smile * 2.2), Colour(0xfdf6ea));
        within.fill(oval(10, low + 5, 8, 5), Colour(0xd8606a));
        within.keepInside(mask);
        face.draw(within);
    }
    face.fill(
        taper({{{left, {left.x + 8, dip + 0.6}, {right.x - 6, dip + 0.6}, right}}}, 0.8, 1.5, 0.8),
        dark.fade(0.9));
    if (person.has("fangs"))
        for (const double x : {left.x + 6, right.x - 6}) {
            const Path fang = smooth({{x - 2.8, dip - 1.4},
                                      {x - 2, dip + 4},
                                      {x - 1, dip + 8},
                                      {x, dip + 10},
                                      {x + 1, dip + 8},
                                      {x + 2.4, dip + 4},
                                      {x + 2.8, dip - 1.4}});
            // The ink goes first and the fang covers the inner half of it, so 0.6 units remain
            // outside. The path is open at the top, which leaves no line across the lip.
            face.stroke(fang, 1.2, dark);
            face.fill(fang, Colour(0xfff8e4));
        }
}

// Runs from the inner end to the outer one, mirrored by `side`. A frown lowers the inner end by 5
// units and raises the outer one by 3. The height of the eye is taken before `open` narrows it, so
// brows stay in place when the lids move.
void paintBrow(Canvas& face, const Settings& person, const Eye& eye) {
    const double thick = person.number("brow_size", person.has("lashes") ? 1.05 : 1.6),
                 frown = person.number("frown", person.has("lashes") ? 0 : 0.2),
                 lift = person.number("lift");
    const Colour colour = person.has("brow") ? tint(person, "brow") : tint(person, "hair");
    const double side = eye.outer, top = eye.at.y - eye.height - 8 - lift * 4;
    const Spot inner = {eye.at.x - side * eye.width * 0.95, top + 3 + frown * 5},
               outer = {eye.at.x + side * eye.width * 1.3, top + 3 - frown * 3};
    const Curve way = {{inner,
                        {inner.x + side * eye.width * 0.6, top - 1 + frown * 2},
                        {inner.x + side * eye.width * 1.5, top - 3.6 - frown * 2},
                        outer}};
    const Colour soft = colour.mix(tint(person, "skin"), 0.16);
    // White brows would vanish on a light skin without an ink line.
    face.fill(taper(way, 2.2 * thick + 2.2, 4 * thick + 2.4, 1.6),
              tint(person, "skin").mix(Colour(0x5a2a38), 0.6).fade(0.7));
    face.fill(taper(way, 2.2 * thick, 4 * thick, 0.2), soft.fade(0.95));
    for (int hair = 0; hair < 9; ++hair) {
        // On the left eye the curve runs left and its normal points up; `side` turns it down
        // again, so on both sides the hairs are rooted in the lower part of the brow and sweep up
        // and outwards.
        const Spot root = way.at(0.06 + hair * 0.1) + way.normal(hair * 0.1) * (side * thick);
        const Spot tip = root + Spot{side * (3 + thick), -2.6 * thick};
        face.fill(
            taper({{root, root + (tip - root) * 0.3, root + (tip - root) * 0.7, tip}}, 1, 0.8, 0),
            soft.fade(0.7));
    }
}

} // namespace

// Paints from back to front: red lids, glow, eyeball, lid lines, lashes and the crease. `open`
// scales each height that is derived from `high`, so the iris gets flatter along with the lids.
void paintEye(Canvas& canvas, const Settings& person, const Eye& eye) {
    const double wide = eye.width, high = eye.height * person.number("open", 1),
                 tilt = person.number("tilt", 0.16), side = eye.outer;
    const Colour iris = tint(person, "eyes"),
                 lid = Colour(0x24121c).mix(tint(person, "hair"), 0.25);
    // Coordinates of the eye: `along` runs from -1 at the inner corner to 1 at the outer one on
    // either side, and `down` counts half heights. With a width of 18.5 and a tilt of 0.16 the
    // outer corner rises by about 3 units and the inner one sinks as much.
    const auto spot = [&](double along, double down) {
        return Spot{eye.at.x + side * along * wide, eye.at.y + down * high - along * tilt * wide};
    };
    const double arch = person.number("lashes") > 0 ? 1 : 0.9; // men's lids are flatter
    const Curve above = {
        {spot(-1, 0.34), spot(-0.62, -1.08 * arch), spot(0.5, -1.3 * arch), spot(1.02, -0.06)}};
    // Runs back from the outer corner to the inner one and shares both ends with `above`, so that
    // the two form one closed outline below.
    const Curve below = {{spot(1.02, -0.06), spot(0.72, 0.96), spot(-0.5, 1.04), spot(-1, 0.34)}};
    const double lashes = person.number("lashes");
    // The root sits on the upper lid, and `side` mirrors the reach, so a positive x leads outwards
    // on both eyes.
    const auto lash = [&](double along, Spot reach, double width) {
        const Spot root = above.at(along);
        const Spot tip = root + Spot{side * reach.x, reach.y};
        canvas.fill(taper({{root, root + Spot{side * reach.x * 0.5, reach.y * 0.1},
                            root + Spot{side * reach.x * 0.8, reach.y * 0.5}, tip}},
                          width, width * 0.8, 0),
                    lid);
    };
    // A wink closes only the eye whose outer corner is left. A closed eye ends here, without ball,
    // glow or crease.
    if (person.number("shut") > 0 || (person.number("wink") > 0 && side < 0)) {
        // A smile closes the eye to an arc.
        const Curve arc = {{spot(-1, 0.5), spot(-0.5, -0.7), spot(0.45, -0.8), spot(1.06, 0.36)}};
        canvas.fill(taper(arc, 1.2, 3.2, 1), lid);
        for (double part : {0.72, 0.86})
            if (lashes > 0)
                canvas.fill(taper({{arc.at(part), arc.at(part) + Spot{side * 2, 0.4},
                                    arc.at(part) + Spot{side * 4, -0.6},
                                    arc.at(part) + Spot{side * 6, -2.4}}},
                                  1.6, 1.2, 0),
                            lid);
        return;
    }
    const Path white_ = smooth({above.points[0], above.points[1], above.points[2], above.points[3],
                                below.points[1], below.points[2], below.points[3]});
    if (person.has("red_lids")) {
        Canvas soft = canvas.blank();
        soft.fill(
            taper({{spot(0.1, -1.1), spot(0.7, -1.2), spot(1.2, -0.5), spot(1.6, -0.7)}}, 2, 6, 0),
            Colour(0xd02c38).fade(0.75));
        blur(soft, 1.6 * kFine);
        canvas.draw(soft);
    }
    // The iris is taller than the opening and would cover the lids, so everything on the ball is
    // collected here and cut to the white before it is drawn.
    Canvas ball = canvas.blank(), mask = canvas.blank();
    mask.fill(white_, white);
    const bool glows = person.has("glowing");
    ball.cover(
        Paint::down(eye.at.y - high, eye.at.y + high,
                    glows ? Paint::Colours{iris.mix(white, 0.2), iris.mix(white, 0.75)}
                          : Paint::Colours{Colour(0xb8b0c0), Colour(0xfffaf4), Colour(0xf6ece8)}));
    // The second limit keeps the iris within narrow eyes. For the left eye, the defaults with
    // lashes give min(13.98, 12.95) = 12.95, those without give min(9, 11.9) = 9.
    const double tall = high * 1.14, round = std::min(tall * 0.84, wide * 0.7);
    // The shift isn't multiplied by `side`, so both eyes look the same way. A `gaze` of 0 already
    // leads a little to the right, and -0.5 centres the iris.
    const Spot middle = spot(0, -0.1) + Spot{wide * (0.1 + 0.2 * person.number("gaze")),
                                             -0.3 * high * person.number("gaze_up")};
    if (!glows) {
        const auto disc_ = [&](double size) {
            return oval(middle.x, middle.y, round * size, tall * size);
        };
        // Only the ring between 1.08 and 0.96 stays visible as a dark rim once the iris lies on
        // top.
        ball.fill(disc_(1.08), iris.mix(night, 0.82));
        ball.fill(disc_(0.96), Paint::down(middle.y - tall, middle.y + tall,
                                           {iris.mix(night, 0.84), iris.mix(night, 0.4), iris,
                                            iris.mix(white, 0.5)}));
        for (int ray = 0; ray < 22; ++ray) {
            // 22 steps of 0.2856 make one full turn. Odd rays are longer than even ones, and every
            // third is dark; all start at 0.42, where the round pupil ends.
            const double angle = ray * 0.2856;
            const Spot way = {std::cos(angle) * round, std::sin(angle) * tall};
            const Spot from = middle + way * 0.42, to = middle + way * (ray % 2 ? 0.86 : 0.7);
            ball.stroke(line(from.x, from.y, to.x, to.y), 0.5,
                        (ray % 3 ? iris.mix(white, 0.6) : iris.mix(night, 0.6)).fade(0.5));
        }
        if (person.has("slit"))
            ball.fill(oval(middle.x, middle.y, round * 0.16, tall * 0.82), night);
        else
            ball.fill(disc_(0.42), iris.mix(night, 0.93));
        ball.fill(oval(middle.x, middle.y + tall * 0.58, round * 0.58, tall * 0.24),
                  iris.mix(white, 0.72).fade(0.5));
    } else {
        // One sees where a ghost looks.
        const Colour dark = iris.mix(night, 0.75);
        ball.fill(oval(middle.x, middle.y, round * 0.94, tall * 0.94), iris.mix(dark, 0.6));
        ball.fill(oval(middle.x, middle.y, round * 0.8, tall * 0.8),
                  Paint::down(middle.y - tall, middle.y + tall,
                              {iris.mix(dark, 0.5), iris, iris.mix(white, 0.85)}));
        ball.fill(oval(middle.x, middle.y, round * 0.26, tall * 0.36), dark);
    }
    // The shadow of the upper lid. It is centred on the lid, and the mask removes the half above
    // it. The highlights follow it, as it would dim them.
    ball.fill(taper({{above.points[0], above.points[1], above.points[2], above.points[3]}}, 4,
                    high * 0.85, 4),
              Colour(0x28142c).fade(glows ? 0.3 : 0.42));
    ball.fill(oval(middle.x - round * 0.36, middle.y - tall * 0.36, round * 0.34, tall * 0.26),
              white);
    ball.fill(oval(middle.x + round * 0.4, middle.y + tall * 0.42, round * 0.16, tall * 0.13),
              white.fade(0.9));
    ball.keepInside(mask);
    // The glow has to come before the ball, which would otherwise be veiled by it.
    if (glows) glow(canvas, white_, 5 * kFine, iris.fade(0.9));
    canvas.draw(ball);
    canvas.fill(taper(below, 1, lashes > 0 ? 0.8 : 1, 0.3), lid.fade(0.55));
    canvas.fill(taper(above, 1.4, lashes > 0 ? 4.6 : 2.7, lashes > 0 ? 2.2 : 1.4), lid);
    if (lashes > 0) {
        // Reaches shrink in height from the second lash inwards, and only the outermost one grows
        // with the value of `lashes`: at 1 it rises 3.6 units.
        lash(0.97, {5, -1.6 - 2 * lashes}, 2.6);
        lash(0.86, {5.4, -5.4}, 2);
        lash(0.72, {4.4, -6}, 1.7);
        lash(0.55, {2.6, -5}, 1.3);
    }
    // The crease follows the upper lid at a distance, about 4.8 units for a half height of 14.6.
    // Points of the lid serve as its control points, which makes it flatter than the lid.
    const Spot lift = {0, -3.6 - high * 0.08};
    canvas.fill(taper({{above.at(0.12) + lift, above.at(0.38) + lift, above.at(0.7) + lift,
                        above.at(0.96) + lift}},
                      0.2, 1.2, 0.3),
                lid.mix(tint(person, "skin"), 0.4).fade(0.8));
}

void paintFace(Canvas& canvas, const Settings& person) {
    const Colour skin = tint(person, "skin");
    const Path shape = outlineOf(person);
    Canvas face = canvas.blank();
    face.fill(shape, Paint::across(
                         -60, 60, {skin.mix(Colour(0x8a3a48), 0.14), skin, skin.mix(white, 0.16)}));
    Canvas mask = face.blank();
    mask.fill(shape, white);
    paintTones(face, person);
    // Has to precede `model`, which reads the relief from the alpha: tones beyond the outline
    // would shift the edges. The features come after both, so they get no relief and lashes may
    // pass the edge of the face.
    face.keepInside(mask);
    model(face, 7, 0.5);
    const double high = person.number("eye_size", person.has("lashes") ? 14.6 : 9.4);
    const double wide = person.has("lashes") ? 18.5 : 17;
    // The right eye is the far one, so it is narrower: 14.6 units against 18.5 with lashes.
    const Eye eyes[] = {{{-23, 4}, wide, high, -1}, {{34, 3}, wide * 0.79, high * 0.97, 1}};
    if (!person.has("blank")) {
        paintNose(face, person);
        if (!person.has("mouthless")) paintMouth(face, person);
        // Each brow follows its eye and thus lies above the lashes.
        for (const Eye& eye : eyes) {
            if (!person.has("eyeless")) paintEye(face, person, eye);
            if (!person.has("browless")) paintBrow(face, person, eye);
        }
    }
    // Stroked on the canvas below the face, which then hides the inner half, so 1.4 units of the
    // line show around it.
    canvas.stroke(shape, 2.8, skin.mix(Colour(0x3a1420), 0.7));
    canvas.draw(face);
}
