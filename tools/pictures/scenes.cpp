/*
 * Paints the wide backgrounds of the splash, update and server screens and lists them for the
 * gallery. Each landscape is built from back to front: sky and light, then mountain ranges with
 * bands of mist between them, then whatever stands or floats in front, and last a vignette and
 * grain over the whole. Both splash screens share the sleeping valley and add their lettering
 * after it is finished, so the vignette and grain do not touch the letters. Moving a call changes
 * what hides what.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/calligraphy.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/title.h"

using namespace palette;
using namespace landscape;

// Every background is 960 high, for screens of 4:3; the middle 720 rows are on every screen.

/** The gorge at dawn, shown while the game prepares its data. */
static void dawn(Canvas& canvas) {
    const double sunX = kAside + 880;
    // Within this function glow is a colour and hides the function glow that shiningText calls.
    const Colour glow = Colour(0xf2b98a), haze = Colour(0x8fa9ae), fog = Colour(0xe9d3b4);
    sky(canvas, slate.mix(dusk, 0.5), glow, 640, 71);
    canvas.fill(disc(sunX, 520, 420),
                Paint::around(sunX, 520, 420,
                              {paleGold.fade(0.9), glow.fade(0.45), glow.fade(0.1), glow.fade(0)}));
    canvas.fill(disc(sunX, 500, 58), Paint::around(sunX, 500, 58, {white, paleGold}));
    mountains(canvas, {640, 300, 130, haze.mix(dusk, 0.2), fog, sunX, 73, 0.6});
    // The namespace has to be written out: palette has a colour called mist and landscape a
    // function, and with both namespaces in use the bare name would be ambiguous.
    landscape::mist(canvas, 590, 90, fog.fade(0.8), 74);
    mountains(canvas, {720, 420, 190, dusk, haze.mix(fog, 0.5), sunX, 75, 0.85});
    pagoda(canvas, kAside + 432, 626, 130, 5, slate, 0.8);
    landscape::mist(canvas, 660, 90, fog.fade(0.8), 76);
    mountains(canvas, {850, 520, 280, slate, dusk.mix(haze, 0.5), sunX, 78, 0.98});
    landscape::mist(canvas, 800, 110, haze.mix(fog, 0.5).fade(0.75), 79);
    mountains(canvas, {1060, 380, 330, ink, slate, kAside + 760, 80, 0.7});
    pine(canvas, kWidest + 20, 190, -460 - kAside, night, 81);
    petals(canvas, 40, 8, 26, 82);
    vignette(canvas, 0.7);
    grain(canvas, 0.03);
}

/** A cord with lanterns from edge to edge; its ends are at the height y. */
static void lanternString(Canvas& canvas, double y, double sag, double size, int count) {
    const double width = canvas.width();
    // On this curve x runs evenly from 0 to 1 and y is 4x(1 - x), which peaks at exactly 1 in the
    // middle. Stretched, the cord therefore hangs sag below its ends at its lowest point.
    canvas.stroke(stretched(outline("M0 0 Q0.5 2 1 0"), 0, y, width, sag), size * 0.05,
                  bronze.mix(night, 0.4));
    for (int number = 0; number < count; ++number) {
        const double share = (number + 0.5) / count;
        // The same parabola as the cord, so a change to one needs the other. For y 90, sag 70 and
        // size 60, the middle one of five lanterns has share 0.5: the cord is at 160 there and the
        // lantern is placed at 211.
        lantern(canvas, share * width, y + 4 * share * (1 - share) * sag + size * 0.85, size, 0.9);
    }
}

/** A river between cliffs under strings of lanterns. */
static void lanternGorge(Canvas& canvas) {
    const double shore = 640, middle = canvas.width() / 2.0;
    const Colour haze = deepJade.mix(dusk, 0.6), fog = palette::mist.mix(ember, 0.25);
    sky(canvas, night, deepJade.mix(dusk, 0.5), shore, 91);
    mountains(canvas,
              {660, 380, 170, slate.mix(deepJade, 0.4), haze.mix(fog, 0.3), middle, 92, 0.9});
    landscape::mist(canvas, 600, 90, fog.fade(0.5), 93);
    pagoda(canvas, middle - 460, 600, 240, 5, ink, 1);
    pagoda(canvas, middle + 440, 610, 180, 4, ink, 1);
    mountains(canvas, {700, 340, 240, ink, slate, middle, 95, 1});
    landscape::mist(canvas, 640, 50, fog.fade(0.6), 96);
    water(canvas, shore, night.mix(deepJade, 0.5), 97);
    floatingLanterns(canvas, 34, shore, 98);
    boat(canvas, middle + 60, 720, 170);
    // The strings go from small, many and low to large, few and high, so the nearest is painted
    // last.
    lanternString(canvas, 240, 40, 24, 11);
    lanternString(canvas, 165, 70, 38, 8);
    lanternString(canvas, 90, 70, 60, 5);
    vignette(canvas, 0.9);
    grain(canvas, 0.03);
}

/** The valley at night, before anybody has arrived: the moon over its lake, the first lanterns. */
static void sleepingValley(Canvas& canvas, double moonX, double moonY, double moonSize) {
    const double shore = 690;
    const Colour haze = dusk.mix(violet, 0.25), fog = palette::mist.mix(violet, 0.2);
    sky(canvas, night, slate.mix(violet, 0.3), shore, 101);
    // The halo grows with the moon and fades to nothing at the rim of its disc, so no edge shows.
    // It must come before the moon, which lies on top.
    canvas.fill(disc(moonX, moonY, moonSize * 3.4),
                Paint::around(moonX, moonY, moonSize * 3.4,
                              {palette::moon.fade(0.32), fog.fade(0.12), fog.fade(0)}));
    landscape::moon(canvas, moonX, moonY, moonSize);
    mountains(canvas, {690, 330, 150, dusk.mix(slate, 0.5), haze, moonX, 102, 0.9});
    landscape::mist(canvas, 630, 110, fog.fade(0.6), 104);
    mountains(canvas, {730, 330, 230, ink, slate.mix(haze, 0.35), moonX, 103, 0.98});
    landscape::mist(canvas, 690, 60, fog.fade(0.6), 108);
    water(canvas, shore, night.mix(dusk, 0.25), 109);
    floatingLanterns(canvas, 26, shore, 110);
    boat(canvas, kAside + 940, 790, 150);
    pine(canvas, -20, 190, kAside + 420, night, 105);
    pine(canvas, kWidest + 20, 130, -300 - kAside, night, 112);
    fireflies(canvas, 30, 420, 900, 113);
    vignette(canvas, 0.9);
    grain(canvas, 0.03);
}

/** Gilded letters with the light of lanterns around them. */
static void shiningText(Canvas& canvas, const char* text, double x, double y, double size) {
    const Path letters = lettering(text, x, y, size);
    // The wide dark glow goes first to set the letters off from the picture; the ember light then
    // lies on it, and the gilding on both.
    glow(canvas, letters, size * 0.16, night.fade(0.95), size * 0.12);
    glow(canvas, letters, size * 0.1, ember.fade(0.8));
    canvas.fill(letters, ornaments::gilding(y - size / 2, y + size / 2));
}

static void splashName(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    sleepingValley(canvas, middle, 424, 238); // whole on long phones, too
    Canvas brush = canvas.blank(), dry = canvas.blank(), bled = canvas.blank();
    for (int number = 0; number < 4; ++number) {
        const double y = 259 + number * 111;
        brush.fill(brushed(number, middle, y, 109), night);
        dry.fill(dryStreaks(number, middle, y, 109), white);
    }
    // The streaks are cut out of the ink and never drawn themselves. This comes before the copy
    // into bled, so that the soft edge has the same gaps.
    brush.keepOutside(dry, 0, 0);
    fray(brush, 0.8, 4, 106);
    // The paper draws the ink a little outwards.
    bled.draw(brush);
    fray(bled, 4, 7, 108);
    blur(bled, 3);
    // The blurred copy lies faintly under the sharp strokes, which follow at full strength.
    canvas.draw(bled, 0.4);
    canvas.draw(brush);
    Canvas seal = canvas.blank();
    seal.fill(box(middle + 86, 526, 46, 84, 5), vermilion);
    seal.fill(both(lettering("灯", middle + 109, 548, 32), lettering("录", middle + 109, 587, 32)),
              paper);
    // The seal has its own canvas so that the fraying wears its box and letters together and
    // leaves the background alone.
    fray(seal, 2, 6, 107);
    canvas.draw(seal);
}

static void splashAdvice(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    // A smaller moon, moved away from the middle, where the lines of text stand.
    sleepingValley(canvas, kAside + 1010, 380, 92);
    const char* lines[] = {"抵制不良游戏，拒绝盗版游戏。", "注意自我保护，谨防受骗上当。",
                           "适度游戏益脑，沉迷游戏伤身。", "合理安排时间，享受健康生活。"};
    shiningText(canvas, "健康游戏忠告", middle, 330, 54);
    for (int number = 0; number < 4; ++number) {
        const Path line = lettering(lines[number], middle, 424 + number * 58, 34, Weight::regular);
        glow(canvas, line, 5, night, 4);
        canvas.fill(line, paper);
    }
}

// The size given here is that of the canvas a painter receives. Some painters place things by
// kWidest and others by the width of the canvas, so the two must stay equal.
static const Room scenes([]() -> Pictures {
    return {
        {"update/splash1", kWidest, 960, "first splash: the name", splashName},
        {"update/splash2", kWidest, 960, "second splash: advice on healthy playing", splashAdvice},
        {"update/background", kWidest, 960, "update screen", dawn},
        {"server/background", kWidest, 960, "choice of a server, loading screen", lanternGorge},
    };
});
