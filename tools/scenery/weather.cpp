/*
 * Turns a weather entry of a map into particle effects: a texture, a property list with the
 * emitter's settings, and the places where emitters stand. A table gives each kind its texture,
 * the region where its particles start, their density and a recipe of settings. addWeather looks
 * the kind up, copies its recipe and adds what depends on the size of the map. The results go into
 * the caller's Files: the settings as finished text, the texture as a function that calls
 * paintTexture later.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/stage.h"

#include <cmath>

using namespace palette;

namespace {

// Decides which measurements addWeather uses: above starts particles in a strip at the top edge,
// ground spreads them over the area, sky puts them between area.y and top, and spotOnly takes the
// points of the entry and ignores the size of the area.
enum Source { above, ground, sky, spotOnly };

struct Kind {
    // Also the file name without its ending. A name that has no branch in paintTexture becomes a
    // round glow.
    const char* texture;
    Source source;
    double many; // for each million square pixels, or at each point
    // Fields as key=value with one space between them. Where a recipe is split into several
    // literals, each but the last must end with a space, or two fields run together.
    const char* recipe;
};

// Angles are degrees counterclockwise from the right, so the kinds that start above fall to the
// left with 238 to 262, and souls rise with 90.
const std::map<std::string, Kind, std::less<>> kinds = {
    {"petals",
     {"petal", above, 60,
      "startSize=15 startSizeVariance=6 finishSize=12 angle=238 angleVariance=16 speed=78 "
      "speedVariance=26 gravityX=5 lifespan=13 finishAlpha=0.8"}},
    {"leaves",
     {"leaf", above, 70,
      "startSize=22 startSizeVariance=7 finishSize=16 angle=246 angleVariance=20 speed=84 "
      "speedVariance=30 gravityX=7 lifespan=12 finishAlpha=0.9"}},
    {"snow",
     {"flake", above, 450,
      "startSize=8 startSizeVariance=4 finishSize=8 angle=262 angleVariance=12 speed=88 "
      "speedVariance=32 lifespan=11 finishAlpha=0.9"}},
    {"rain",
     {"drop", above, 700,
      "startSize=30 startSizeVariance=8 finishSize=30 angle=262 speed=900 speedVariance=120 "
      "lifespan=1.2 startAlpha=0.45 finishAlpha=0.3"}},
    {"paper",
     {"money", above, 55,
      "startSize=20 startSizeVariance=5 finishSize=20 angle=250 angleVariance=24 speed=70 "
      "speedVariance=24 gravityX=-5 lifespan=14 finishAlpha=0.9"}},
    {"ash",
     {"flake", above, 220,
      "startSize=6 startSizeVariance=3 finishSize=4 angle=255 angleVariance=30 speed=55 "
      "speedVariance=25 lifespan=16 startRed=0.6 startGreen=0.55 startBlue=0.6 finishRed=0.4 "
      "finishGreen=0.35 finishBlue=0.4 finishAlpha=0.3"}},
    {"fireflies",
     {"spark", ground, 70,
      "startSize=17 startSizeVariance=7 finishSize=7 angleVariance=180 speed=14 speedVariance=10 "
      "gravityY=3 lifespan=5 lifespanVariance=2 startRed=0.85 startGreen=1 startBlue=0.45 "
      "finishRed=0.8 finishGreen=1 finishBlue=0.4 additive=1"}},
    {"embers",
     {"spark", ground, 90,
      "startSize=13 startSizeVariance=6 finishSize=2 angle=84 angleVariance=22 speed=62 "
      "speedVariance=30 gravityX=6 lifespan=6 lifespanVariance=2 startGreen=0.6 startBlue=0.25 "
      "finishGreen=0.25 finishBlue=0.1 additive=1"}},
    {"souls",
     {"spark", ground, 55,
      "startSize=22 startSizeVariance=9 finishSize=34 angle=90 angleVariance=14 speed=30 "
      "speedVariance=14 lifespan=7 lifespanVariance=2 startRed=0.35 startGreen=0.95 startBlue=0.95 "
      "finishRed=0.3 finishGreen=0.6 finishBlue=1 additive=1"}},
    {"mist",
     {"veil", ground, 16,
      "startSize=460 startSizeVariance=140 finishSize=680 angle=0 angleVariance=8 speed=22 "
      "speedVariance=10 lifespan=14 lifespanVariance=4 startAlpha=0.2 startRed=0.75 "
      "startGreen=0.85 startBlue=0.9 finishRed=0.75 finishGreen=0.85 finishBlue=0.9"}},
    {"bubbles",
     {"bubble", ground, 60,
      "startSize=13 startSizeVariance=7 finishSize=20 angle=90 angleVariance=10 speed=52 "
      "speedVariance=22 lifespan=9 lifespanVariance=3 startAlpha=0.9 finishAlpha=0.3"}},
    {"skylamps",
     {"skylamp", sky, 16,
      "startSize=4 startSizeVariance=3 finishSize=52 angle=84 angleVariance=16 speed=15 "
      "speedVariance=7 lifespan=26 lifespanVariance=6 finishAlpha=0.5"}},
    {"birds",
     {"bird", sky, 9,
      "startSize=5 startSizeVariance=4 finishSize=44 angle=14 angleVariance=12 speed=46 "
      "speedVariance=14 gravityY=1 lifespan=15 lifespanVariance=4 finishAlpha=0.4"}},
    {"smoke",
     {"puff", spotOnly, 12,
      "startSize=20 startSizeVariance=8 finishSize=110 angle=76 angleVariance=8 speed=30 "
      "speedVariance=8 gravityX=3 lifespan=6 lifespanVariance=1 startAlpha=0.34 startRed=0.6 "
      "startGreen=0.66 startBlue=0.74 finishRed=0.7 finishGreen=0.78 finishBlue=0.86"}},
    {"steam",
     {"puff", spotOnly, 9,
      "startSize=14 startSizeVariance=5 finishSize=52 angle=86 angleVariance=10 speed=22 "
      "speedVariance=6 lifespan=3 lifespanVariance=1 startAlpha=0.5 finishAlpha=0"}},
};

Canvas paintTexture(const std::string& name) {
    const bool large = name == "puff" || name == "veil";
    // The shapes below have fixed coordinates for these sizes; only the glow in the last branch
    // adapts to another size.
    const int side = large ? 128 : name == "skylamp" || name == "bird" ? 64 : 32;
    Canvas canvas(side, side);
    if (name == "petal") {
        landscape::petal(canvas, 16, 16, 28, 30, 0xf3b6ae);
    } else if (name == "leaf") {
        canvas.fill(moved(outline("M0 -14 Q9 -4 0 14 Q-9 -4 0 -14 Z"), 16, 16, 1, 35),
                    Paint::down(2, 30, {Colour(0xf0a24c), Colour(0xa8402a)}));
        // The vein needs the same shift and turn as the blade, or it slips off the leaf.
        canvas.stroke(moved(line(0, -12, 0, 14), 16, 16, 1, 35), 1, Colour(0x6a2a1a));
    } else if (name == "drop") {
        // The lean matches the angle of the rain, 262, which is 8 degrees off the vertical: over
        // 30 pixels that makes about 4 to the left. The opaque end is the lower one, which leads
        // the fall.
        canvas.stroke(line(18, 1, 14, 31), 1.2, Paint::down(0, 32, {white.fade(0), white}));
    } else if (name == "money") { // burnt paper money: round with a square hole
        canvas.fill(moved(oval(0, 0, 13, 9), 16, 16, 1, 24), paper);
        canvas.stroke(moved(oval(0, 0, 10.5, 7), 16, 16, 1, 24), 0.8, agedPaper);
        // The hole is painted, not transparent, and is flattened about as much as the coin: 6 by 4
        // against 13 by 9.
        canvas.fill(moved(box(-3, -2, 6, 4), 16, 16, 1, 24), bronze);
    } else if (name == "skylamp") { // a paper bag with a flame below it
        const Path bag = outline("M16 18 C20 8 44 8 48 18 L43 50 L21 50 Z");
        canvas.fill(disc(32, 32, 31), Paint::around(32, 34, 31, {ember.fade(0.5), ember.fade(0)}));
        canvas.fill(bag, Paint::down(10, 52, {ember.mix(vermilion, 0.5), ember, paleGold}));
        canvas.stroke(outline("M27 12 L28 50 M37 12 L36 50"), 1, vermilion.fade(0.5));
        canvas.fill(oval(32, 50, 9, 3), white);
    } else if (name == "bird") {
        canvas.fill(outline("M4 20 C14 16 24 20 31 32 C36 20 46 14 60 16 C50 20 42 28 38 37 "
                            "L50 44 L34 42 L22 46 L28 37 C22 28 14 22 4 20 Z"),
                    Paint::down(14, 46, {white, Colour(0xb8c8d0)}));
    } else if (name == "veil") { // so flat and thin that nobody looks faded behind it
        constexpr int kLayers = 20;
        for (int layer = 1; layer <= kLayers; ++layer) {
            // The ovals overlap, so opacity builds up inwards: the rim has one layer with 0.07,
            // the centre all 20, which gives 1 - 0.93^20, about 0.77.
            const double size = double(layer) / kLayers;
            canvas.fill(oval(64, 64, 62 * size, 15 * size), white.fade(0.07));
        }
    } else if (name == "bubble") {
        canvas.stroke(disc(16, 16, 12), 1.6, white.fade(0.7));
        canvas.fill(disc(11, 11, 3), white);
    } else {
        // Draws flake, spark and puff. The glow is white, so kinds that share it, such as
        // fireflies and embers, get their colours from their recipes. It fades to nothing at the
        // edge, which hides the square canvas.
        const double middle = canvas.width() / 2.0;
        canvas.cover(Paint::around(
            middle, middle, middle,
            {white, white.fade(large ? 0.55 : 0.7), white.fade(0.18), white.fade(0)}));
    }
    return canvas;
}

} // namespace

// An unknown name throws before anything is added to files. The returned places refer to the
// settings by file name.
std::vector<Weather> addWeather(const Entry& weather, Spot area, double top, Files& files) {
    const std::string name = title(weather);
    const auto found = kinds.find(name);
    if (found == kinds.end()) throw SourceError(weather.place, "there is no weather " + name);
    const Kind& kind = found->second;
    const bool local = kind.source == spotOnly;
    const int width = local ? 0 : int(area.x),
              height = kind.source == sky ? int(top - area.y) : int(area.y);
    const std::string file = "scene/weather/" + name + std::to_string(width) + ".plist";
    const std::string texture = std::string(kind.texture) + ".png";
    // The function owns a copy of the name because it is called after addWeather has returned.
    // Kinds with the same texture share this key, so the picture is listed once.
    files.pictures["scene/weather/" + texture] = [name = std::string(kind.texture)] {
        return paintTexture(name);
    };

    std::string dict = "\t\t<key>textureFileName</key><string>" + texture + "</string>\n";
    const auto add = [&](const std::string& key, const std::string& value) {
        dict += "\t\t<key>" + key + "</key><real>" + value + "</real>\n";
    };
    for (const std::string& field : Split(kind.recipe, ' ')) {
        const size_t sign = field.find('=');
        // A field needs its equals sign: without one, npos + 1 wraps to 0 and the whole field
        // becomes both key and value.
        add(field.substr(0, sign), field.substr(sign + 1));
    }
    // The product starts with a double, so a large area can't overflow an int. Petals over 2000 by
    // 640 give 60 * 1.28 = 76.8, rounded up to 77.
    const double many = local ? kind.many : std::ceil(kind.many * width * height / 1e6);
    add("maxParticles", std::to_string(int(many)));
    // A variance reaches to both sides of the emitter, which stands at half the width. For a width
    // of 2000 it is 1060, so particles also start up to 60 beyond each end.
    add("sourceVarianceX", std::to_string(local ? 4 : width / 2 + 60));
    // Together with the heights returned below, above covers top to top + 40, ground 5% to 105% of
    // area.y, and sky 15% to 75% of the band between area.y and top.
    add("sourceVarianceY",
        std::to_string(local                  ? 2
                       : kind.source == above ? 20
                                              : int(height * (kind.source == sky ? 0.3 : 0.5))));
    files.texts[file] = "<plist>\n\t<dict>\n" + dict + "\t</dict>\n</plist>\n";
    if (!local)
        return {{file,
                 {area.x / 2, kind.source == above ? top + 20
                              : kind.source == sky ? area.y + height * 0.45
                                                   : area.y * 0.55},
                 kind.source == sky}};
    // The points can share one file because nothing in it depends on a point.
    std::vector<Weather> sources;
    for (const Spot& point : spots(weather)) sources.push_back({file, point});
    return sources;
}
