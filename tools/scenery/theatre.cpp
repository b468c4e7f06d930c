/*
 * Makes the props of a theatre: an open stage, a painted face, a sedan chair, an umbrella, and a
 * bell with its frame. Each maker settles the size, the blocked area and the lamps at once, but
 * leaves the drawing to a closure that runs later, when paintThing calls it. The closures copy
 * what they use, so they don't depend on the entry still being there. They draw around the middle
 * of the foot, where negative heights go up, and mostly from back to front. What goes on the glow
 * keeps its own brightness and ends up over the body, whichever was painted first.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/fronts.h"

#include <cmath>
#include <tuple>

using namespace architecture;
using namespace palette;

namespace {

/** The cloth at the back of a stage, with the moon above peonies. */
void paintBackcloth(Easel& easel, double half) {
    Canvas& body = easel.body;
    constexpr Colour silk = 0x8a2430, cloud = 0xe0b060;
    body.fill(
        box(-half, -318, half * 2, 300),
        Paint::around(0, -160, half * 1.2, {silk.mix(ember, 0.35), silk, silk.mix(night, 0.6)}));
    body.stroke(box(-half + 9, -309, half * 2 - 18, 282), 4, gold.mix(night, 0.2));
    // The gradient starts above and left of the disc's middle, so the moon looks round and lit
    // from that side.
    body.fill(disc(0, -190, 58), Paint::around(-14, -206, 84, {white, paleGold, cloud}));
    for (const auto& [x, y, size] :
         {std::tuple{-62.0, -168.0, 1.0}, {58.0, -204.0, 0.8}, {30.0, -142.0, 1.1}}) {
        const Path puffs = moved(outline("M-44 8 C-52 -4 -36 -14 -28 -6 C-26 -22 -2 -24 2 -8 C12 "
                                         "-18 30 -12 26 0 C40 -4 48 8 36 10 Z"),
                                 x, y, size);
        body.fill(puffs, Paint::down(y - 20, y + 10, {Colour(0x5a9a94), Colour(0x2c5a64)}));
        body.stroke(puffs, 2, cloud);
    }
    for (const double x : {-0.72, -0.5, 0.5, 0.72}) {
        // The comparison counts as 1 or 0: the two inner blossoms stand at -92, the two outer ones
        // at -66.
        const double at = x * half, y = -66 - 26 * (std::abs(x) < 0.6);
        // The widest ring comes first, so that the inner petals cover the outer ones. Vermilion
        // grows towards the middle, from 0 over 0.25 to 0.5. Seven petals, 51.4 degrees apart,
        // close the circle, and the 20 degrees per ring keep the petals of different rings from
        // lining up.
        for (int ring = 3; ring > 0; --ring)
            for (int petal = 0; petal < 7; ++petal)
                body.fill(moved(oval(0, -6.0 * ring, 7, 8), at, y, 1, petal * 51.4 + ring * 20),
                          Colour(0xf0a0a0).mix(vermilion, 0.25 * (3 - ring)));
        body.fill(disc(at, y, 4), gold);
    }
}

/** One of the two doors of a stage. Actors come in through the left one and leave through the
 *  other. */
void paintStageDoor(Easel& easel, double x, double width, const char* sign) {
    constexpr Colour silk = 0x2c5e66;
    Canvas& body = easel.body;
    body.fill(box(x - width / 2 - 8, -236, width + 16, 218), Colour(0x5a2a1c));
    for (int fold = 0; fold < 6; ++fold) {
        const double left = x - width / 2 + fold * width / 6;
        // The extra half unit reaches under the next fold, which is painted over it. Without it, a
        // thin seam could show between the two.
        body.fill(box(left, -226, width / 6 + 0.5, 204),
                  Paint::across(left, left + width / 6,
                                {silk.mix(white, 0.2), silk, silk.mix(night, 0.45)}));
    }
    body.fill(box(x - width / 2, -44, width, 8), gold.mix(night, 0.2));
    body.stroke(disc(x, -132, width * 0.26), 3, gold);
    body.fill(star(x, -132, width * 0.2, width * 0.1, 8), gold.mix(ember, 0.3));
    // The plate is on the glow like its letters, so both keep their contrast however dark the
    // place is.
    easel.glow.fill(box(x - 34, -268, 68, 28, 3), Colour(0x2a1210));
    easel.glow.fill(lettering(sign, x, -254, 20), paleGold);
}

/** An open stage: an embroidered cloth between two doors, below a painted beam and a roof. */
Thing stage(const Entry& wish) {
    // With the default width of 700 this is 310. The picture then becomes 740 wide, which leaves
    // room for the floor, as that reaches 16 beyond the outer posts, to 326 on each side.
    const double half = number(wish, "width", 700) / 2 - 40;
    Thing made{
        half * 2 + 120,
        470,
        20,
        {half, 24},
        {{{-half * 0.6, -20}, 240, ember}, {{0, -20}, 260, ember}, {{half * 0.6, -20}, 240, ember}},
        {}};
    // The sign is read only while painting, so the closure holds a copy of the whole entry, not a
    // reference to it.
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour post = 0x9a3f2c, planks = 0x6a4630;
        body.fill(box(-half, -320, half * 2, 300),
                  Paint::down(-320, -20, {planks.mix(night, 0.5), planks}));
        // The shares of the width keep cloth and doors apart. For a half of 310, the cloth ends at
        // 148.8 and the frame of a door begins at 174.9. The inner post, at 155, is painted later
        // and covers the edge of the cloth.
        paintBackcloth(easel, half * 0.48);
        paintStageDoor(easel, -half * 0.74, std::min(110.0, half * 0.3), "出将");
        paintStageDoor(easel, half * 0.74, std::min(110.0, half * 0.3), "入相");
        easel.glow.fill(disc(0, -170, half * 0.7),
                        Paint::around(0, -170, half * 0.7, {ember.fade(0.26), ember.fade(0)}));
        drawLattice(body, Lattice::coins, -half, -312, half * 2, 24,
                    {11, 2.4, gold.mix(night, 0.3)});
        // Starting 14 inside the left edge, in steps of 28: a half of 310 gives 22 tassels, from
        // -296 to 292.
        for (double tassel = -half + 14; tassel < half; tassel += 28)
            body.stroke(line(tassel, -288, tassel, -268), 4, vermilion);
        // The posts come before the floor and the beam, which hide their ends: a post reaches down
        // to -14, but the floor already starts at -22.
        for (const double x : {-half, -half * 0.5, half * 0.5, half}) {
            body.fill(
                box(x - 9, -330, 18, 316),
                Paint::across(x - 9, x + 9, {post.mix(white, 0.35), post, post.mix(night, 0.6)}));
            landscape::lantern(easel.glow, x, -234, 32);
        }
        body.fill(box(-half - 16, -22, half * 2 + 32, 28),
                  Paint::down(-22, 6, {Colour(0xc08850), Colour(0x5a3420)}));
        beam(body, -half - 14, -336, half * 2 + 28, 26, post, true);
        brackets(body, -336, half, post, true);
        // The style is looked up through an entry made just for this, so the roof is the jade one
        // whatever the stage's own entry says.
        Entry jade;
        jade.fields = {{"roof", "jade"}};
        roof(body, -351, half + 36, 76, styleOf(jade));
        if (const std::string sign = text(wish, "sign"); !sign.empty())
            nameBoard(easel.glow, sign, 0, -312, 32);
    };
    return made;
}

/** The painted face of an actor on a pole. The plainest one has narrow eyes and a red mouth. */
Thing mask(const Entry& wish) {
    Thing made{110, 210, 8, {12, 8}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        // The default is drawn from the easel's chance, so the same seed gives the same face. It
        // is drawn even if the entry names a face. The remainder below wraps a 4 round to the
        // first colour.
        const int kind = int(number(wish, "face", int(easel.chance.between(0, 4))));
        constexpr Colour kFaces[] = {0xf0e8dc, 0xc83c30, 0xf0e8dc, 0x3c7c8c};
        const Colour face = colour(wish, "cloth", kFaces[kind % 4]);
        body.fill(box(-3, -140, 6, 144), wood);
        body.fill(outline("M-36 -170 C-38 -210 38 -210 36 -170 C34 -132 16 -112 0 -110 C-16 -112 "
                          "-34 -132 -36 -170 Z"),
                  Paint::across(-36, 36, {face.mix(white, 0.4), face, face.mix(night, 0.3)}));
        const Colour pale = 0xf4ece0;
        // Shapes are given for the right half only; their mirror image at x = 0 makes the left
        // half.
        const auto pair = [&](const char* shape, const Colour& tone) {
            body.fill(mirrored(outline(shape), 0), tone);
        };
        // This face is finished here and skips the large eye patches. The other kinds share those;
        // apart from the cloth, only the colour of the cheeks (kind 2) and of the mark on the
        // forehead (kind 1) tells them apart.
        if (kind == 0) {
            pair("M6 -161 Q18 -174 30 -167 Q18 -163 6 -161 Z", night);
            pair("M9 -180 Q19 -190 29 -181 Q19 -184 9 -180 Z", night);
            pair("M17 -146 Q26 -156 30 -146 Q26 -138 17 -146 Z", Colour(0xe8a8a0));
            body.fill(disc(0, -184, 4), vermilion);
            body.fill(outline("M-9 -131 Q-4 -137 0 -133 Q4 -137 9 -131 Q0 -121 -9 -131 Z"),
                      vermilion);
            return;
        }
        pair("M4 -164 C8 -178 22 -184 35 -182 C32 -168 24 -152 10 -154 Z", pale);
        pair("M6 -162 C10 -172 22 -178 32 -176 C28 -164 20 -156 10 -156 Z", night);
        pair("M12 -163 Q18 -168 24 -166 Q19 -160 12 -163 Z", white);
        pair("M5 -174 C10 -192 22 -194 32 -190 C22 -188 14 -182 9 -172 Z", night);
        pair("M3 -150 C10 -146 20 -148 26 -142 C20 -132 10 -136 5 -142 Z",
             kind == 2 ? Colour(0xe0a0a0) : pale);
        body.fill(outline("M0 -196 C8 -186 6 -176 0 -170 C-6 -176 -8 -186 0 -196 Z"),
                  kind == 1 ? gold : vermilion);
        body.fill(outline("M-12 -126 Q0 -133 12 -126 Q0 -117 -12 -126 Z"), vermilion);
        body.stroke(line(-11, -126, 11, -126), 1.5, night);
    };
    return made;
}

// A sedan chair on two carrying poles, of a fixed look: the entry is not read, so settings have no
// effect on it.
Thing sedan(const Entry&) {
    Thing made{330, 230, 12, {70, 22}, {{{0, -10}, 190, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        const Colour silk = 0xc0302c;
        body.fill(box(-156, -66, 312, 8, 4), Paint::down(-66, -58, {wood.mix(white, 0.4), wood}));
        // The cabin covers the middle of the pole, which therefore shows only beyond 56 on either
        // side.
        body.fill(box(-56, -150, 112, 142),
                  Paint::across(-56, 56, {silk.mix(white, 0.25), silk, silk.mix(night, 0.45)}));
        body.fill(outline("M-30 -132 L30 -132 L24 -14 L-24 -14 Z"), silk.mix(night, 0.5));
        // The same outline as the dark opening on the body, so the light stays within it and looks
        // as if it came from inside.
        easel.glow.fill(outline("M-30 -132 L30 -132 L24 -14 L-24 -14 Z"),
                        Paint::around(0, -70, 60, {ember.fade(0.6), ember.fade(0.1)}));
        easel.glow.fill(lettering("囍", 0, -76, 44), paleGold);
        for (const double x : {-56.0, 56.0})
            body.fill(box(x - 5, -154, 10, 158), gold.mix(night, 0.25));
        body.fill(outline("M-78 -148 C-44 -160 -20 -184 0 -212 C20 -184 44 -160 78 -148 Z"),
                  Paint::down(-212, -148, {silk.mix(gold, 0.4), silk}));
        // Thirteen tassels, 11.5 apart, from -69 to 69, which keeps them within the eaves that end
        // at 78.
        for (int tassel = -6; tassel <= 6; ++tassel)
            body.stroke(line(tassel * 11.5, -148, tassel * 11.5, -132), 3, gold);
        body.fill(disc(0, -214, 7), gold);
        for (const double x : {-74.0, 74.0}) landscape::lantern(easel.glow, x, -120, 20);
    };
    return made;
}

/** Blossoms and a branch, painted on the oiled paper of an umbrella of the size 100. */
void paintBranch(Canvas& canvas, const Colour& tone) {
    canvas.stroke(outline("M-50 -8 C-36 -18 -30 -34 -12 -36 C0 -38 10 -30 26 -34 M-27 -28 C-24 -18 "
                          "-16 -14 -6 -14 M8 -34 C14 -24 20 -20 32 -18"),
                  1.5, tone.mix(night, 0.35).fade(0.7));
    for (const auto& [x, y, size] : {std::tuple{-40.0, -17.0, 0.8},
                                     {-27.0, -30.0, 1.15},
                                     {-11.0, -37.0, 0.9},
                                     {-7.0, -14.0, 1.0},
                                     {10.0, -33.0, 1.2},
                                     {25.0, -35.0, 0.8},
                                     {31.0, -18.0, 1.0}}) {
        // The inner move turns a petal around the middle of its blossom, and the outer one brings
        // it to its place; the other way round, it would swing around the origin. Adding x to the
        // angle turns each blossom differently.
        for (int petal = 0; petal < 5; ++petal)
            canvas.fill(moved(moved(oval(0, -3.1, 2.1, 2.9), 0, 0, 1, petal * 72 + x), x, y, size),
                        tone.fade(0.92));
        canvas.fill(disc(x, y, 1.3 * size), vermilion.mix(gold, 0.5));
    }
}

/** An umbrella of oiled paper. It stands on the ground, or hangs in the air. */
Thing umbrella(const Entry& wish) {
    const double size = number(wish, "size", 120), tilt = number(wish, "tilt", 0);
    const Colour cloth = colour(wish, "cloth", 0xc8503c);
    const bool hangs = find(wish, "hangs"), lit = find(wish, "lit");
    // A hanging umbrella blocks no width on the ground. A standing one of the size 120 blocks 36
    // to either side.
    Thing made{size * 1.7, size * 1.3, size * 0.5, {hangs ? 0 : size * 0.3, 8}, {}, {}};
    if (lit) made.lamps = {{{0, 0}, 130, ember}};
    made.paint = [=](Easel& easel) {
        // The umbrella is drawn as if its size were 100. Cairo applies the last of these calls
        // first, so a point is scaled, then tilted, then lifted, and the lift is in units of the
        // picture. The end of the handle lies about 36 below the origin, so lifting by 35 brings
        // it close to the ground. Both canvases need the same steps, or the light would leave its
        // place under the paper.
        for (Canvas* canvas : {&easel.body, &easel.glow}) {
            cairo_translate(canvas->pen(), 0, hangs ? 0 : -size * 0.35);
            cairo_rotate(canvas->pen(), tilt * 0.0174533);
            cairo_scale(canvas->pen(), size / 100, size / 100);
        }
        Canvas& body = easel.body;
        const Colour bamboo = 0xa8814e;
        body.stroke(line(0, -40, 0, 32), 2.4, Paint::across(-1.4, 1.4, {bamboo, wood}));
        body.stroke(outline("M0 31 Q0 37 5 36"), 2.4, wood);
        if (lit) shine(easel, 0, -2, 46, ember);
        // The left half of the paper from the outside to the middle. The last panel is symmetrical
        // and spans the middle itself.
        static constexpr const char* kPanels[] = {
            "M0 -58 C-34 -52 -58 -30 -64 -6 Q-54 -9 -49 -1 C-46 -26 -28 -48 0 -58 Z",
            "M0 -58 C-28 -48 -46 -26 -49 -1 Q-36 -5 -29 4 C-28 -22 -18 -44 0 -58 Z",
            "M0 -58 C-18 -44 -28 -22 -29 4 Q-18 -1 -10 6 C-10 -20 -7 -42 0 -58 Z",
            "M0 -58 C-7 -42 -10 -20 -10 6 Q0 0 10 6 C10 -20 7 -42 0 -58 Z"};
        // Hands over seven panels: three with their mirror images, and the middle one once. The
        // second argument tells how far a panel is from the middle, negative on the left: -1 and 1
        // for the outermost, then two thirds, one third, and 0. The tint of the paper follows from
        // it, at most 0.2 at the outside and none in the middle.
        const auto halves = [&](auto&& paint) {
            for (int panel = 0; panel < 4; ++panel)
                for (const double side : {-1.0, 1.0})
                    if (panel < 3 || side < 0)
                        paint(side < 0 ? outline(kPanels[panel])
                                       : mirrorImage(outline(kPanels[panel]), 0),
                              side * (3 - panel) / 3.0);
        };
        // Light comes from the left; at the rim, the paper is lit from below.
        halves([&](const Path& panel, double aside) {
            const Colour tone = cloth.mix(aside < 0 ? white : night, 0.2 * std::abs(aside));
            body.fill(panel, Paint::down(-58, 4,
                                         {tone.mix(white, 0.26), tone, tone.mix(night, 0.2),
                                          lit ? tone.mix(ember, 0.4) : tone}));
        });
        // Keeps the blossoms, the rim and the cap on the paper. The panels are joined into one
        // path, which must start empty, or leftovers would widen the clip. Cairo can only narrow a
        // clip, so the saved state is what lifts it again.
        cairo_save(body.pen());
        cairo_new_path(body.pen());
        halves([&](const Path& panel, double) { panel(body.pen()); });
        cairo_clip(body.pen());
        // The drawing grows with the umbrella: at 200, a single branch would have twice its usual
        // size. Two of them at 0.56 come to 1.12 instead, one on each side, and the negative scale
        // mirrors the left one.
        if (size < 200) {
            paintBranch(body, paper);
        } else { // smaller blossoms on a large one
            for (const double side : {-1.0, 1.0}) {
                cairo_save(body.pen());
                cairo_translate(body.pen(), side * 25, -8);
                cairo_scale(body.pen(), side * 0.56, 0.56);
                paintBranch(body, paper);
                cairo_restore(body.pen());
            }
        }
        const Path rim = outline("M-64 -6 Q-54 -9 -49 -1 Q-36 -5 -29 4 Q-18 -1 -10 6 Q0 0 10 6 Q18 "
                                 "-1 29 4 Q36 -5 49 -1 Q54 -9 64 -6");
        // Only the half of this stroke that lies on the paper passes the clip, so the border is
        // 4.5 wide. The thin light line, moved up by 5.5, runs just above it.
        body.stroke(rim, 9, cloth.mix(night, 0.42));
        body.stroke(moved(rim, 0, -5.5), 1, paleGold.fade(0.7));
        body.fill(oval(0, -57, 12, 9), cloth.mix(night, 0.42));
        cairo_restore(body.pen());
        // Drawn after the clip is lifted, as the seams and the knob on top reach beyond the paper.
        halves([&](const Path& panel, double) { body.stroke(panel, 0.7, cloth.mix(night, 0.6)); });
        body.fill(box(-2, -64, 4, 8, 1), Paint::across(-2, 2, {bamboo, wood}));
    };
    return made;
}

/** The frame in which a bell hangs. */
Thing belfry(const Entry& wish) {
    Thing made{370, 390, 14, {130, 26}, {{{0, -20}, 160, ember}}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour post = 0x8a4030;
        body.fill(box(-140, -16, 280, 20),
                  Paint::down(-16, 4, {stone.mix(white, 0.3), stone.mix(night, 0.3)}));
        for (const double x : {-118.0, 118.0})
            body.fill(
                box(x - 10, -266, 20, 252),
                Paint::across(x - 10, x + 10, {post.mix(white, 0.25), post, post.mix(night, 0.6)}));
        beam(body, -138, -262, 276, 18, post, true);
        brackets(body, -262, 130, post, true);
        roof(body, -277, 150, 74, styleOf(wish));
        // The log starts at 80, clear of the bell, whose rim reaches to 66 when both stand on the
        // same spot.
        body.stroke(line(80, -120, 150, -126), 13, wood);
    };
    return made;
}

// A bell without its frame. It ends 66 above the origin, so it needs no picture below the foot and
// blocks nothing. Its entry is not read.
Thing bell(const Entry&) {
    Thing made{150, 250, 0, {}, {}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        const Colour bronze_ = 0x6f8a78;
        body.stroke(line(0, -246, 0, -222), 8, wood);
        body.fill(
            outline("M-34 -214 Q0 -234 34 -214 C42 -160 48 -110 66 -66 L-66 -66 C-48 -110 -42 -160 "
                    "-34 -214 Z"),
            Paint::across(-66, 66, {bronze_.mix(white, 0.4), bronze_, bronze_.mix(night, 0.65)}));
        // The bands widen with the bell: their halves are 40, 50.4 and 60 long.
        for (const double y : {-184.0, -132.0, -84.0})
            body.stroke(line(-40 - (y + 184) * 0.2, y, 40 + (y + 184) * 0.2, y), 3,
                        bronze_.mix(night, 0.45));
        // Three rows of five, by whole division and remainder: knob 7 is in column 2 of row 1, at
        // (0, -158). The rows fit between the two upper bands.
        for (int knob = 0; knob < 15; ++knob)
            body.fill(disc(-28 + knob % 5 * 14, -172 + knob / 5 * 14, 3.4),
                      bronze_.mix(white, 0.45));
    };
    return made;
}

} // namespace

// The names by which entries ask for these things. A new maker has to be listed here to be found
// through things().
Things theatre() {
    return {{"stage", stage},       {"mask", mask}, {"sedan", sedan},
            {"umbrella", umbrella}, {"bell", bell}, {"belfry", belfry}};
}
