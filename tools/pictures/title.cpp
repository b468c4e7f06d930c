/*
 * Paints the name of the game and the other pictures of the login screen. Some painters stack
 * shapes on blank layers and draw these in order onto the canvas; others work out the colour of
 * each pixel from noise and from its distance to a centre. The list at the end ties a name, a size
 * and a purpose to a painter, and several painters have constants that count on that size.
 */
#include "tools/pictures/title.h"

#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/calligraphy.h"
#include "tools/pictures/gallery.h"

#include <cmath>
#include <numbers>

using namespace palette;

// Offsets, sizes, line widths and blurs are multiplied by scale, so that a smaller call keeps the
// proportions.
void title(Canvas& canvas, double x, double y, double scale) {
    struct Letter {
        double x, y, size;
    };
    constexpr Letter letters[] = {{-222, -6, 158}, {-74, 12, 140}, {72, -8, 146}, {222, 6, 162}};
    Canvas contour = canvas.blank(), gilt = canvas.blank(), dry = canvas.blank();
    for (int number = 0; number < 4; ++number) {
        const Letter& letter = letters[number];
        const Path path =
            brushed(number, x + letter.x * scale, y + letter.y * scale, letter.size * scale);
        // The gradient hangs on y and not on the letter, so the four share one fall of colour
        // although they stand at different heights.
        const Paint gilding = Paint::down(y - 84 * scale, y + 84 * scale,
                                          {white, moon, paleGold, gold, ember, vermilion});
        contour.stroke(path, 17 * scale, night);
        gilt.stroke(path, 2.2 * scale, gilding);
        gilt.fill(path, gilding);
        dry.fill(
            dryStreaks(number, x + letter.x * scale, y + letter.y * scale, letter.size * scale),
            white);
    }
    // The streaks are cut out of the gilt alone: the dark contour below stays whole and shows
    // through them. Embossing follows, so that it works on the gilt with its gaps.
    gilt.keepOutside(dry, 0, 0);
    fray(contour, 3 * scale, 24 * scale, 3);
    fray(gilt, 0.9 * scale, 9 * scale, 4);
    emboss(gilt, 2.6 * scale, 0.9);
    grain(gilt, 0.06);
    Canvas light = canvas.blank();
    light.draw(contour);
    blur(light, 10 * scale);
    canvas.draw(light);
    canvas.draw(contour);
    canvas.draw(gilt);

    const double sealX = x + 322 * scale, sealY = y + 62 * scale;
    Canvas seal = canvas.blank();
    seal.fill(box(sealX - 19 * scale, sealY - 30 * scale, 38 * scale, 60 * scale, 5 * scale),
              vermilion);
    seal.fill(lettering("灯", sealX, sealY - 13 * scale, 26 * scale), paper);
    seal.fill(lettering("录", sealX, sealY + 14 * scale, 26 * scale), paper);
    fray(seal, 1.5 * scale, 5 * scale, 6);
    canvas.draw(seal);
}

/** A ring painted with a half-dry brush; white, so that the game can colour it. */
static void ring(Canvas& canvas) {
    // The middle of the width serves both axes, so the picture has to be square.
    const double middle = canvas.width() / 2.0, radius = middle * 0.82;
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // Runs from 0 to 1, clockwise from the left: atan2 gives -pi just above the left end,
        // which becomes 0; the top is 0.25 and the bottom 0.75.
        const double turn = std::atan2(y - middle, x - middle) / (2 * std::numbers::pi) + 0.5;
        const double wobble = 5 * std::sin(turn * 9);
        const double begun = std::min(turn / 0.06, 1.0); // the brush is round where it is set down
        // Half the width of the stroke, which swells over the first 6% and then thins out. Halfway
        // round a picture of 420 it is 210 * 0.15 * 0.5^0.6 + 2, about 23. The 2 keeps the
        // division below away from zero at both ends.
        const double thickness =
            middle * 0.15 * std::pow(1 - turn, 0.6) * std::sqrt(begun * (2 - begun)) + 2;
        const double offset = (std::hypot(x - middle, y - middle) - radius - wobble) / thickness;
        if (std::abs(offset) > 1) return;
        const double bristle =
            cloudNoise(static_cast<float>(offset * 7), static_cast<float>(turn * 14), 8, 3);
        // Bristles show where the noise exceeds the dryness, which climbs from 0.2 to 0.75, so the
        // stroke breaks up towards its end. The other two factors soften its sides and its start.
        const double dryness = 0.2 + 0.55 * turn;
        const double cover = std::clamp((bristle - dryness) * 7 + 0.5, 0.0, 1.0) *
                             std::clamp((1 - std::abs(offset)) * 6, 0.0, 1.0) *
                             std::clamp(turn * 60, 0.0, 1.0);
        pixel = toPixel(white.fade(cover));
    });
}

/** A bank of mist from which the title rises. */
static void titleCloud(Canvas& canvas) {
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double right = (x - canvas.width() / 2.0) / (canvas.width() / 2.0),
                     down = (y - canvas.height() * 0.6) / (canvas.height() * 0.4);
        const double cloud =
            cloudNoise(static_cast<float>(x) * 0.012f, static_cast<float>(y) * 0.03f, 14, 5);
        // The first factor makes a ragged ellipse; the second brings the cover down towards 0 at
        // the left, right and lower rim and in the top fifth, so that no cut edge shows.
        const double cover =
            std::clamp((1 - std::hypot(right, down)) * 2.2 + (cloud - 0.55) * 1.6, 0.0, 1.0) *
            std::clamp((1 - std::max(std::abs(right), std::abs(down))) * 5, 0.0, 1.0);
        pixel = toPixel(palette::mist.mix(moon, cloud * 0.8).fade(cover * 0.5));
    });
}

static void cloud(Canvas& canvas) {
    landscape::mist(canvas, 80, 78, mist.mix(moon, 0.4).fade(0.8), 62);
    Canvas ends = canvas.blank();
    // The mask is transparent at the left and right, so the bank fades out there instead of ending
    // at the picture's edge.
    ends.cover(
        Paint::across(0, canvas.width(), {white.fade(0), white, white, white, white.fade(0)}));
    canvas.keepInside(ends);
}

/** A flash of steel. */
static void blade(Canvas& canvas) {
    const double width = canvas.width();
    const Path edge =
        stretched(outline("M0 0 Q0.5 -1 1 0 Q0.5 1 0 0 Z"), 0, canvas.height() / 2.0, width, 7);
    glow(canvas, edge, 7, paleGold);
    canvas.fill(edge, Paint::across(0, width, {white.fade(0), white, white, white.fade(0)}));
}

/** Frames of dissolving smoke, in rows of four. */
static void smoke(Canvas& canvas, int rows, double begin, double end) {
    const int width = canvas.width() / 4, height = canvas.height() / rows;
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // In smoke1 a frame is 384 by 216: the pixel (800, 230) lies in row 1, column 2, thus
        // frame 6, whose time is 0.3 * 6 / 8 = 0.225. The end itself isn't reached, so smoke2 can
        // begin at 0.3 without repeating a frame.
        const int frame = y / height * 4 + x / width;
        const double time = begin + (end - begin) * frame / (4 * rows);
        const double right = (x % width) / (width / 2.0) - 1,
                     down = (y % height) / (height / 2.0) - 1;
        const double distance = std::hypot(right, down * 0.7);
        // As time passes the noise is sampled over a smaller range and further down, so the puffs
        // grow and rise.
        const double cloud =
            cloudNoise(static_cast<float>(right * (3 - time) + 9),
                       static_cast<float>(down * (2.4 - time) + time * 1.5), 40, 7);
        // A hole opens from the middle: there this is 0.6 at time 0 and reaches 0 at about 0.42.
        // The warmth below then keeps a glow in it.
        const double opening = std::clamp((distance - time * 0.9) * 1.6 + 0.6, 0.0, 1.0);
        const double warmth = std::exp(-distance * distance * 5) * (0.3 + time);
        const Colour colour = slate.mix(mist, std::clamp((cloud - 0.3) * 1.7, 0.0, 1.0))
                                  .mix(ember, std::min(warmth * 0.7, 1.0));
        pixel = toPixel(
            colour.fade(std::clamp((cloud - 0.34) * 5, 0.0, 1.0) * opening + warmth * 0.25));
    });
}

static const Room titleParts([]() -> Pictures {
    const auto part = [](const char* name, int width, int height, const char* purpose, auto paint) {
        return Picture{std::string("login/") + name, width, height, purpose, paint};
    };
    return {
        part("logo", 740, 240, "name of the game", [](Canvas& canvas) { title(canvas, 355, 116); }),
        part("logo_small", 370, 120, "the same at half the size",
             [](Canvas& canvas) { title(canvas, 177.5, 58, 0.5); }),
        part("logo_cloud", 900, 300, "mist under the name", titleCloud),
        part("ring", 420, 420, "brush stroke that circles the moon", ring),
        part("blade", 320, 40, "flash before the name appears", blade),
        part("smoke1", 1536, 432, "frames of smoke1.tpxml",
             [](Canvas& canvas) { smoke(canvas, 2, 0, 0.3); }),
        part("smoke2", 1536, 864, "frames of smoke2.tpxml",
             [](Canvas& canvas) { smoke(canvas, 4, 0.3, 1); }),
        part("mist", 1280, 300, "mist over the lower edge",
             [](Canvas& canvas) {
                 landscape::mist(canvas, 230, 200, mist.mix(moon, 0.3).fade(0.26), 61);
             }),
        part("cloud", 900, 160, "drifting bank of mist", [](Canvas& canvas) { cloud(canvas); }),
        part("boat", 260, 130, "boat that crosses the water",
             [](Canvas& canvas) { landscape::boat(canvas, 125, 104, 190); }),
        part("lantern", 200, 200, "lantern that hangs in the air",
             [](Canvas& canvas) { landscape::lantern(canvas, 100, 100, 38); }),
        part("petal1", 32, 32, "falling petal",
             [](Canvas& canvas) { landscape::petal(canvas, 16, 16, 24, 20, 0xf3b6ae); }),
        part("petal2", 24, 24, "falling petal",
             [](Canvas& canvas) { landscape::petal(canvas, 12, 12, 17, 130, 0xf0a9a4); }),
        part("petal3", 44, 44, "near, blurred petal",
             [](Canvas& canvas) {
                 landscape::petal(canvas, 22, 22, 30, 250, 0xf6c6bc);
                 blur(canvas, 2.5);
             }),
    };
});
