#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <numbers>

using namespace palette;

// The table of the banquet, with its guests and dishes.

namespace {

constexpr Colour lacquer = 0x5a1d16, porcelain = 0xe9eef0;

/** A guest behind the table; (x, y) is the middle of the neck. */
struct Guest {
    double x, y, size;
    const char* head; // an outline around (0, 0), the neck below it
    Colour colour;
    Colour eyes;
};

constexpr const char *kHorned = "M-34 6 C-42 -30 -30 -50 -26 -72 C-16 -60 -12 -56 0 -56 C12 -56 16 "
                                "-60 26 -72 C30 -50 42 -30 34 6 Z",
                     *kHatted = "M-58 -54 L-58 -44 L-30 -44 C-36 -22 -32 -2 -24 8 L24 8 C32 -2 36 "
                                "-22 30 -44 L58 -44 L58 -54 L26 -54 L22 -92 L-22 -92 L-26 -54 Z",
                     *kFox = "M-30 8 C-46 -12 -40 -34 -38 -78 L-14 -50 L14 -50 L38 -78 C40 -34 46 "
                             "-12 30 8 L0 22 Z",
                     *kBald = "M-32 8 C-48 -20 -40 -66 0 -68 C40 -66 48 -20 32 8 Z",
                     *kVeiled = "M-40 18 C-44 -30 -34 -64 0 -70 C34 -64 44 -30 40 18 L0 28 Z";

void guest(Canvas& canvas, const Guest& who) {
    const auto shape = [&](const char* text) {
        return moved(outline(text), who.x, who.y, who.size);
    };
    const Path body =
        shape("M-18 0 L18 0 C28 22 74 22 84 64 L96 170 L-96 170 L-84 64 C-74 22 -28 22 "
              "-18 0 Z");
    const double top = who.y - 90 * who.size, bottom = who.y + 120 * who.size;
    const Paint cloth = Paint::down(
        top, bottom,
        {who.colour.mix(mist, 0.1), who.colour.mix(night, 0.3), who.colour.mix(night, 0.75)});
    glow(canvas, both(body, shape(who.head)), 7, ember.fade(0.22));
    canvas.fill(body, cloth);
    canvas.stroke(shape("M-14 10 L0 60 L14 10"), 3 * who.size, who.colour.mix(paleGold, 0.35));
    canvas.fill(shape(who.head), cloth);
    for (const double side : {-1.0, 1.0}) {
        const double x = who.x + side * 14 * who.size, y = who.y - 22 * who.size;
        canvas.fill(disc(x, y, 11 * who.size),
                    Paint::around(x, y, 11 * who.size, {who.eyes.fade(0.7), who.eyes.fade(0)}));
        canvas.fill(moved(oval(0, 0, 6, 3.6), x, y, who.size, side * 14), who.eyes.mix(white, 0.5));
    }
}

void guests(Canvas& canvas) {
    const Colour coat = slate.mix(violet, 0.25);
    const Guest all[] = {
        {88, 112, 0.95, kHatted, coat, ember},
        {250, 126, 0.9, kFox, lacquer.mix(night, 0.3), paleGold},
        {408, 110, 1.05, kBald, deepJade, paleJade},
        {574, 122, 0.95, kHorned, coat.mix(vermilion, 0.2), vermilion},
        {736, 108, 1.05, kVeiled, ash.mix(night, 0.35), azure},
        {902, 124, 0.9, kFox, deepJade.mix(night, 0.2), paleJade},
        {1056, 112, 1, kHorned, lacquer.mix(violet, 0.3), ember},
    };
    for (const Guest& who : all) guest(canvas, who);
}

/** The table, seen slightly from above, with a cloth that hangs down at the front. */
void table(Canvas& canvas) {
    const double width = canvas.width(), edge = 128, foot = canvas.height() - 22;
    canvas.fill(outline("M70 6 L1130 6 L1196 128 L4 128 Z"),
                Paint::down(6, edge,
                            {lacquer.mix(night, 0.35), lacquer.mix(vermilion, 0.3),
                             lacquer.mix(ember, 0.35)}));
    for (const double x : {210.0, 600.0, 990.0})
        canvas.fill(oval(x, 74, 170, 46),
                    Paint::around(x, 74, 170, {paleGold.fade(0.28), paleGold.fade(0)}));
    canvas.stroke(outline("M104 18 L1096 18 L1150 112 L50 112 Z"), 2, gold.fade(0.5));
    // The cloth falls in folds.
    canvas.eachPixel({4, int(edge), int(width) - 4, int(foot)}, [&](int x, int y, uint32_t& pixel) {
        const double fall = (y - edge) / (foot - edge);
        const double fold = std::sin(x / 21.0 + 1.6 * noise(float(x / 60.0), 0, 301)) * fall;
        const Colour cloth = vermilion.mix(lacquer, 0.45 + 0.35 * fall);
        pixel = toPixel(fold > 0 ? cloth.mix(ember, 0.18 * fold) : cloth.mix(night, -0.5 * fold));
    });
    for (const double y : {edge + 16, foot - 12})
        canvas.fill(box(4, y, width - 8, 4),
                    Paint::across(0, width, {bronze, gold, paleGold, gold, bronze}));
    for (int tassel = 0; tassel < 60; ++tassel) {
        const double x = 14 + tassel * 20.0;
        canvas.fill(box(x - 3, foot - 4, 6, 22, 3),
                    Paint::down(foot - 4, foot + 18, {gold, bronze}));
    }
    canvas.fill(box(0, edge - 8, width, 14, 7),
                Paint::down(edge - 8, edge + 6, {paleGold, gold, bronze}));
}

/** A plate with its middle at (110, 118). */
void plate(Canvas& canvas, const Colour& rim) {
    canvas.fill(oval(110, 134, 100, 22),
                Paint::around(110, 134, 100, {black.fade(0.7), black.fade(0)}));
    Canvas china = canvas.blank();
    china.fill(oval(110, 118, 98, 30),
               Paint::down(88, 150, {porcelain, porcelain.mix(azure, 0.25), dusk}));
    emboss(china, 4, 0.9);
    canvas.draw(china);
    canvas.stroke(oval(110, 116, 88, 25), 3, rim);
    canvas.fill(oval(110, 115, 70, 18),
                Paint::down(97, 133, {porcelain.mix(dusk, 0.4), porcelain}));
}

/** A dish that was not eaten yet, under a lid. */
void dish(Canvas& canvas) {
    plate(canvas, azure.mix(ink, 0.2));
    Canvas lid = canvas.blank();
    lid.fill(outline("M36 112 C36 58 66 34 110 34 C154 34 184 58 184 112 C160 124 60 124 36 112 Z"),
             Paint::across(36, 184, {dusk, porcelain, white, porcelain.mix(azure, 0.2), dusk}));
    lid.fill(disc(110, 28, 12), Paint::around(106, 23, 15, {paleGold, gold, bronze}));
    emboss(lid, 5, 0.9);
    canvas.draw(lid);
    canvas.stroke(outline("M37 108 C62 120 158 120 183 108"), 4, gold);
    canvas.stroke(outline("M48 78 C76 90 144 90 172 78"), 2, azure.mix(ink, 0.3));
    ornaments::lotus(canvas, 110, 74, 0.95);
}

/** Every sixth dish, in a large pot. */
void greatDish(Canvas& canvas) {
    plate(canvas, gold);
    Canvas bronzePot = canvas.blank();
    bronzePot.fill(outline("M34 62 C34 112 62 126 110 126 C158 126 186 112 186 62 Z"),
                   Paint::across(34, 186, {bronze.mix(night, 0.4), gold, paleGold, gold, bronze}));
    for (const double x : {30.0, 190.0})
        bronzePot.stroke(disc(x, 74, 13), 7, Paint::down(60, 90, {paleGold, bronze}));
    emboss(bronzePot, 4, 1);
    canvas.draw(bronzePot);
    canvas.fill(oval(110, 62, 78, 20), Paint::down(42, 82, {bronze.mix(night, 0.5), gold}));
    canvas.fill(oval(110, 63, 69, 16), Paint::around(110, 63, 69, {ember, vermilion, lacquer}));
    constexpr double kInSoup[][3] = {
        {80, 58, 12}, {112, 54, 14}, {142, 60, 11}, {98, 66, 10}, {126, 67, 10}};
    const Colour food[] = {paper, jade, ember.mix(paper, 0.4), vermilion.mix(paper, 0.5), paleJade};
    for (size_t i = 0; i < std::size(food); ++i)
        canvas.fill(disc(kInSoup[i][0], kInSoup[i][1], kInSoup[i][2]),
                    Paint::around(kInSoup[i][0] - 4, kInSoup[i][1] - 4, kInSoup[i][2] * 1.4,
                                  {food[i].mix(white, 0.4), food[i], food[i].mix(night, 0.4)}));
    ornaments::lotus(canvas, 110, 112, 0.9);
}

/** The mark around the next dish. */
void selection(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    const Path ring = disc(middle, middle, middle - 22);
    glow(canvas, ring, 10, ember.fade(0.95), 12);
    glow(canvas, ring, 4, paleGold, 5);
    canvas.stroke(ring, 3, white.fade(0.85));
    for (int spark = 0; spark < 12; ++spark) {
        const double angle = spark * std::numbers::pi / 6;
        const double x = middle + (middle - 22) * std::cos(angle);
        const double y = middle + (middle - 22) * std::sin(angle);
        canvas.fill(star(x, y, spark % 3 ? 6 : 13, spark % 3 ? 2 : 3.4, 4),
                    paleGold.mix(white, 0.4));
    }
}

void steam(Canvas& canvas) {
    Canvas wisps = canvas.blank();
    for (const double x : {20.0, 36.0, 52.0})
        wisps.stroke(moved(outline("M0 74 C-14 58 14 46 0 30 C-10 18 6 12 0 4"), x, 0), 6,
                     Paint::down(4, 76, {white.fade(0.1), white.fade(0.85), white.fade(0.2)}));
    blur(wisps, 2.2);
    canvas.draw(wisps);
}

} // namespace

static const Room banquet([]() -> Pictures {
    return {
        {"banquet/guests", 1150, 290, "guests of the banquet; the table covers their lower part",
         guests},
        {"banquet/table", 1200, 300, "table of the banquet; dishes stand 60 px below its far edge",
         table},
        {"banquet/dish", 220, 160, "dish of the banquet", dish},
        {"banquet/great_dish", 220, 160, "every sixth dish", greatDish},
        {"banquet/select", 240, 240, "ring around the next dish", selection},
        {"banquet/steam", 72, 80, "steam above a pot", steam},
    };
});
