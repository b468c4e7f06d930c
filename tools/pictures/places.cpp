/*
 * Paints the places behind dialogs and the wooden, paper and metal parts that stand in them, and
 * lists them as pictures. A background is built from far to near, and in all but the full moon a
 * shade at the borders and grain come last, so that they cover everything alike. Embossed objects
 * follow another pattern: shadow on the canvas, body on a blank layer, relief on that layer, then
 * the layer onto the canvas. A painter gets nothing but a canvas, so lambdas in the list at the
 * end bind colours, states and ranks.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/lattice.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/drapery.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/village.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

using namespace palette;
using namespace landscape;
using namespace interiors;

// Backgrounds of dialogs that look like places. They are dark and plain behind texts and panels;
// details are at the borders.

namespace {

/** Above the clouds at night. There is no moon, because it would shine through the panels. */
void nightSky(Canvas& canvas) {
    sky(canvas, night, slate.mix(violet, 0.18), 900, 201);
    // The river of stars
    Canvas river = canvas.blank();
    // A layer of its own is needed, because this loop writes each pixel anew and would erase the
    // sky.
    river.eachPixel([](int x, int y, uint32_t& pixel) {
        // Distance from a slanting axis in units of 190 px. At x = kAside the axis lies at y =
        // 610; 100 px further right it is 42 px higher, at 568.
        const double off = (y - 610 + 0.42 * (x - kAside)) / 190;
        const double cloud = cloudNoise(float(x * 0.006), float(y * 0.009), 203, 5);
        // The first factor fades the band sideways, to 37 % at a distance of 190 px. The second
        // tears it into clouds: noise up to a third gives nothing, and 0.75 or more gives full
        // light.
        const double light = std::exp(-off * off) * std::clamp(cloud * 2.4 - 0.8, 0.0, 1.0);
        pixel = toPixel(palette::mist.mix(violet, 0.35).fade(light * 0.34));
    });
    canvas.draw(river);
    stars(canvas, 420, 800, 204);
    const Colour haze = slate.mix(violet, 0.2), fog = dusk.mix(violet, 0.25);
    mountains(canvas, {900, 190, 190, ink, haze, kAside + 1080, 206, 0.4});
    // A colour in palette and a function in landscape share this name. Both namespaces are opened
    // above, so a bare mist would be ambiguous.
    landscape::mist(canvas, 850, 90, fog.fade(0.6), 207);
    landscape::mist(canvas, 920, 80, fog.mix(palette::mist, 0.2).fade(0.75), 208);
    // Flying lanterns
    constexpr double kWishes[][3] = {{118, 330, 30}, {214, 520, 17},  {70, 610, 22},
                                     {300, 250, 12}, {1190, 560, 20}, {-70, 440, 26},
                                     {1356, 380, 24}};
    for (const auto& [x, y, size] : kWishes) lantern(canvas, kAside + x, y, size, 0.8);
    vignette(canvas, 0.75);
    grain(canvas, 0.02);
}

/** The moon at its full above the town, when wishes rise: the sky behind a hero who has grown. Its
 *  lower half is dark, because texts stand there. */
void fullMoon(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, top = 330, radius = 190, shore = 790;
    canvas.cover(ink);
    sky(canvas, night, violet.mix(ember, 0.25).mix(night, 0.2), shore, 271);
    interiors::stars(canvas, 260, 620, 272);
    pool(canvas, middle, top, 760, ember, 0.4);
    landscape::moon(canvas, middle, top, radius);
    landscape::mist(canvas, 452, 60, violet.mix(palette::mist, 0.4).fade(0.34), 273);
    mountains(canvas,
              {shore, 230, 190, ink, violet.mix(ember, 0.3).mix(night, 0.35), middle, 274, 0.8});
    landscape::mist(canvas, shore - 40, 70, violet.mix(palette::mist, 0.25).fade(0.5), 275);
    water(canvas, int(shore), ink, 276);
    shimmer(canvas, middle, shore, 240, 277);
    // This shade ends exactly at a height of 960, the size in the list below. It comes before the
    // town and the lanterns, so they keep their full brightness.
    canvas.fill(box(0, 430, canvas.width(), 530),
                Paint::down(430, 960, {night.fade(0), night.fade(0.6), night.fade(0.72)}));
    Canvas town = canvas.blank();
    village(town, middle - 590, shore, true);
    canvas.draw(town);
    cairo_save(canvas.pen()); // the other shore is its mirror image
    cairo_translate(canvas.pen(), canvas.width(), 0);
    cairo_scale(canvas.pen(), -1, 1);
    // The source is set after the flip, because cairo ties it to the coordinates in force at that
    // moment; set earlier, it would not be mirrored.
    cairo_set_source_surface(canvas.pen(), cairo_get_target(town.pen()), 0, 0);
    cairo_paint(canvas.pen());
    // Without this the lanterns below would be mirrored as well.
    cairo_restore(canvas.pen());
    Chance chance(278);
    for (int wish = 0; wish < 54; ++wish) {
        const double far = chance.between(0, 1), x = chance.between(20, canvas.width() - 20);
        // Runs from 0 in the middle to 1 at a distance of 330 px. Lanterns shrink towards the
        // middle and so leave the moon and the hero free.
        const double aside = std::min(std::abs(x - middle) / 330, 1.0);
        // Squaring favours small lanterns: 0.5 gives 5 + 21 * 0.25 = 10.25, and only values near 1
        // come close to 26.
        landscape::lantern(canvas, x, chance.between(140, 760), (5 + 21 * far * far) * aside,
                           0.5 + far * 0.5);
    }
}

/** A great room at night: lacquered pillars, and windows with carved leaves. */
void hall(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height(), floor = 760;
    boards(canvas, {0, 0, width, floor}, 96, true, timber.mix(night, 0.55), 221);
    // Windows let the moonlight in. Each has a wide leaf between two narrow ones.
    for (const double place : {-370.0, -80.0, 210.0, 500.0, 790.0, 1080.0, 1370.0}) {
        // Windows follow each other every 290 px. A frame is 300 px wide, from left - 10 to left +
        // 290, so it overlaps the next by 10 px and no wall shows between them.
        const double left = kAside + place;
        const double wide = 280, top = 230, tall = 400;
        canvas.fill(box(left - 10, top - 10, wide + 20, tall + 20, 4), lacquer.mix(night, 0.5));
        canvas.fill(
            box(left, top, wide, tall),
            Paint::down(top, top + tall,
                        {dusk.mix(night, 0.45), slate.mix(night, 0.3), slate.mix(ember, 0.12)}));
        const Colour wood = lacquer.mix(night, 0.55);
        // Start and width of the three leaves: 74 + 132 + 74 fills the 280 px of the window.
        for (const auto& [from, reach] : {std::pair{0.0, 74.0}, {74.0, 132.0}, {206.0, 74.0}}) {
            // The width alone tells the middle leaf from the others; a narrow leaf of more than
            // 100 px would get its pattern too.
            const Lattice lattice = reach > 100 ? Lattice::ice : Lattice::steps;
            drawLattice(canvas, lattice, left + from, top, reach, tall - 96,
                        {reach > 100 ? 30.0 : 15.0, 4, wood});
            // The lower part is solid and carved.
            canvas.fill(box(left + from, top + tall - 96, reach, 96),
                        Paint::down(top + tall - 96, top + tall, {wood.mix(bronze, 0.25), wood}));
            canvas.stroke(plaque(left + from + 12, top + tall - 82, reach - 24, 68, 8), 2,
                          gold.fade(0.3));
            canvas.stroke(box(left + from + 2, top + 2, reach - 4, tall - 4), 6, wood);
        }
    }
    boards(canvas, {0, floor, width, height}, 66, false, timber.mix(night, 0.25), 222);
    canvas.fill(box(0, floor - 16, width, 16), Paint::down(floor - 16, floor, {lacquer, night}));
    canvas.fill(box(0, floor, width, 60),
                Paint::down(floor, floor + 60, {black.fade(0.7), black.fade(0)}));
    // Beams
    canvas.fill(box(0, 0, width, 190),
                Paint::down(0, 190, {night, lacquer.mix(night, 0.55), lacquer.mix(night, 0.2)}));
    for (const double y : {128.0, 184.0})
        canvas.fill(box(0, y, width, 5),
                    Paint::across(0, width, {gold.fade(0.75), bronze.fade(0.6), gold.fade(0.75)}));
    // A scroll 35 px wide starts at -20 and is mirrored at 22, so a pair reaches from -20 to 64
    // and repeats every 128 px. Its height of 35 px fits between the gold lines at 128 and 184.
    for (int carving = 0; carving < 14; ++carving)
        canvas.stroke(
            mirrored(ornaments::scroll(carving * 128.0 - 20, 140, 0.8), carving * 128.0 + 22), 2,
            gold.fade(0.35));
    for (const double x : {width / 2 - 588.0, width / 2 + 588.0})
        pillar(canvas, x, 92, lacquer.mix(vermilion, 0.35));
    for (const double x :
         {kAside + 380.0, kAside + 900.0}) { // whole between the title and the panels
        // Light is painted before the lantern, so that it does not veil it. The second pool, at y
        // = 860, lies on the floor, which starts at 760.
        pool(canvas, x, 214, 170, ember, 0.3);
        lantern(canvas, x, 214, 38);
        pool(canvas, x, 860, 300, ember, 0.22);
    }
    vignette(canvas, 0.8);
    grain(canvas, 0.025);
}

/** Flagstones between old walls, under the stars. */
void court(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    // The horizon. The wall, the area of the stones and the shadow on them write 520 or numbers
    // near it out, so they have to be changed together with it.
    const double ground = 520, middle = width / 2.0;
    sky(canvas, night, slate.mix(deepJade, 0.4), ground, 231);
    stars(canvas, 130, 330, 232);
    mountains(canvas,
              {470, 240, 170, slate.mix(night, 0.4), slate.mix(deepJade, 0.3), middle, 233, 0.6});
    landscape::mist(canvas, 430, 60, dusk.fade(0.6), 234);
    // Painted before the wall, which hides its lower part from the roof at y = 398 on.
    pagoda(canvas, kAside + 250, 440, 170, 5, ink, 0.9);
    // The wall and its roof
    canvas.fill(box(0, 420, width, 110),
                Paint::down(420, 530, {slate.mix(agedPaper, 0.15).mix(night, 0.35), ink}));
    canvas.fill(box(0, 398, width, 26), Paint::down(398, 424, {deepJade.mix(slate, 0.4), night}));
    for (int tile = 0; tile < 86; ++tile)
        canvas.fill(disc(tile * 20 + 4, 424, 8),
                    Paint::around(tile * 20 + 2, 421, 9, {dusk, slate, night}));
    // Stones lie in rows towards the horizon.
    canvas.eachPixel({0, 520, width, height}, [&](int x, int y, uint32_t& pixel) {
        // A simple perspective: the depth shrinks with the distance below the horizon. Adding 60
        // keeps the divisor above zero at the horizon itself. This loop also overwrites the foot
        // of the wall, which reaches to 530.
        const double depth = 150 / (y - ground + 60); // 2.5 far, 0.3 near
        // Position on the ground, counted in stones. A stone is 62 / depth px wide, about 25 px at
        // the horizon and 207 px at the lower border. Row numbers fall towards the viewer, from 22
        // to 2.
        const double across = (x - middle) * depth / 62, along = depth * 9;
        const int row = static_cast<int>(std::floor(along));
        const double shifted = across + (row % 2 ? 0.5 : 0);
        // Rounding down matters left of the middle, where values are negative: -0.3 belongs to
        // column -1, while a plain cast would give 0 and join two stones.
        const int column = static_cast<int>(std::floor(shifted));
        // Distance to the nearest joint. Dividing by the depth turns it into a share of 62 px on
        // the screen, so the limit of 0.035 below means about 2 px both near and far.
        const double seamX = std::min(shifted - column, 1 - (shifted - column)) / depth;
        // Rows also get narrower with the depth, which this division does not make up for: these
        // joints grow from about half a pixel at the horizon to about 4 px in front.
        const double seamY = std::min(along - row, 1 - (along - row)) / depth * 0.45;
        const double wear = cloudNoise(float(across * 2.6), float(along * 2.6), 236, 4);
        const double near = (y - ground) / (height - ground);
        // Wear changes within a stone, but the second tone depends on column and row alone, so it
        // is the same for the whole stone.
        Colour stone =
            slate.mix(dusk, 0.25 + 0.5 * (wear - 0.4)).mix(ink, 0.3 * speckle(column, row, 237));
        const double seam = std::min(seamX, seamY);
        if (seam < 0.035) stone = stone.mix(night, 0.8 * (1 - seam / 0.035));
        pixel = toPixel(stone.mix(night, 0.45 - 0.25 * near));
    });
    // The ring is painted onto finished stones, because the loop above would have overwritten it.
    for (const double size : {1.0, 0.9})
        canvas.stroke(oval(middle, 740, 520 * size, 130 * size), 4, gold.fade(0.28));
    canvas.fill(box(0, 518, width, 40), Paint::down(518, 558, {black.fade(0.7), black.fade(0)}));
    for (const double x : {middle - 548, middle + 548}) { // on ropes: panels would cut a post
        pool(canvas, x, 720, 300, ember, 0.3);
        canvas.fill(box(x - 1.5, 0, 3, 300), night.mix(timber, 0.4));
        lantern(canvas, x, 330, 84);
    }
    vignette(canvas, 0.8);
    grain(canvas, 0.025);
}

/** A table seen from above, with writing tools. */
void desk(Canvas& canvas) {
    boards(canvas, canvas.whole(), 160, false, timber, 241);
    pool(canvas, kWidest / 2, 440, 820, ember, 0.3);
    const auto sheet = [&](double x, double y, double width, double height, double degrees) {
        // The page is built around the origin and then moved, so it turns about its own middle.
        const Path page = moved(box(-width / 2, -height / 2, width, height, 3), x, y, 1, degrees);
        // The shadow is moved after the turn, so it falls to the lower right however the page
        // lies.
        glow(canvas, moved(page, 4, 8), 9, black.fade(0.7));
        canvas.fill(page, Paint::down(y - height / 2, y + height / 2,
                                      {paper.mix(timber, 0.15), agedPaper.mix(timber, 0.3)}));
        // Six lines at equal distances: for a width of 260 they stand 40 px apart, from -100 to
        // 100. They need the same move and turn as the page, or they would leave it.
        for (int column = 0; column < 6; ++column)
            canvas.stroke(moved(line(-width / 2 + 30 + column * (width - 60) / 5, -height / 2 + 24,
                                     -width / 2 + 30 + column * (width - 60) / 5, height / 2 - 24),
                                x, y, 1, degrees),
                          1, vermilion.fade(0.25));
    };
    sheet(kAside + 60, 240, 260, 360, -14);
    sheet(kAside + 1240, 800, 320, 300, 11);
    // The ink stone, away from the buttons
    constexpr double kStoneX = kAside + 104, kStoneY = 640;
    const Path stone = moved(box(-75, -52, 150, 104, 14), kStoneX, kStoneY, 1, 9);
    glow(canvas, moved(stone, 5, 9), 8, black.fade(0.8));
    Canvas carved = canvas.blank();
    carved.fill(stone, Paint::down(kStoneY - 55, kStoneY + 55, {slate, ink, night}));
    emboss(carved, 7, 0.9);
    canvas.draw(carved);
    canvas.fill(
        moved(oval(0, 4, 50, 32), kStoneX, kStoneY, 1, 9),
        Paint::around(kStoneX - 10, kStoneY - 10, 60, {dusk.mix(night, 0.5), night, black}));
    // The brush, wet
    const double x = kAside + 130, y = 775;
    // All parts of the brush are drawn along one axis and turned about the same point, so they fit
    // together: the handle ends at 104, where the ring starts, and the hair begins at 122, where
    // the ring ends.
    const auto part = [&](const char* shape) { return moved(outline(shape), x, y, 1, -32); };
    glow(canvas, moved(part("M-120 -8 L150 -8 L150 8 L-120 8 Z"), 6, 12), 7, black.fade(0.7));
    Canvas brush = canvas.blank();
    brush.fill(part("M-120 -8 L104 -8 L104 8 L-120 8 Z"),
               Paint::down(y - 90, y + 90, {ember.mix(bronze, 0.6), bronze}));
    brush.fill(part("M104 -10 L122 -10 L122 10 L104 10 Z M-126 -9 L-112 -9 L-112 9 L-126 9 Z"),
               gold);
    brush.fill(part("M122 -9 C146 -16 160 -6 182 3 C160 10 146 15 122 9 Z"), Paint(night));
    emboss(brush, 4, 0.9);
    canvas.draw(brush);
    petals(canvas, 12, 12, 24, 243);
    vignette(canvas, 0.95);
    grain(canvas, 0.03);
}

// Panels in front of these backgrounds

/** A dark, transparent panel, through which the background is visible. */
void veil(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = plaque(5, 5, width - 10, height - 10, 12);
    glow(canvas, body, 3, black.fade(0.5));
    canvas.fill(body,
                Paint::down(0, height,
                            {slate.mix(ink, 0.25).fade(0.84), ink.fade(0.82),
                             ink.mix(night, 0.6).fade(0.82), slate.mix(night, 0.45).fade(0.84)}));
    canvas.stroke(body, 2, ornaments::gilding(0, height));
    canvas.stroke(plaque(10, 10, width - 20, height - 20, 11), 1, gold.fade(0.35));
}

/** A tray with a lining of dark red velvet. */
void tray(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = box(4, 4, width - 8, height - 8, 14);
    canvas.fill(body,
                Paint::down(0, height,
                            {lacquer.mix(night, 0.4), lacquer.mix(vermilion, 0.16).mix(night, 0.1),
                             lacquer.mix(night, 0.45)}));
    // A dark line from 5 to 9 px. The wire covers 2.5 to 5.5 px, so what remains looks like its
    // shadow on the lining.
    canvas.stroke(box(7, 7, width - 14, height - 14, 11), 4, black.fade(0.35));
    ornaments::wire(canvas, body, 3);
}

/** A plank with gilded fittings. */
void board(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    const Path body = box(5, 5, width - 10, height - 12, 7);
    glow(canvas, moved(body, 0, 2), 3, black.fade(0.8));
    // Boards fill a rectangle, so they are painted on a layer and cut to the shape of the plank.
    Canvas wood = canvas.blank(), mask = canvas.blank();
    // The board size is twice the height of the picture, so the next board would begin outside it
    // and only one plank appears.
    boards(wood, wood.whole(), height * 2, false, timber.mix(bronze, 0.25), 251);
    mask.fill(body, white);
    wood.keepInside(mask);
    // Relief after the cut follows the rounded plank; before it, it would follow the border of the
    // canvas.
    emboss(wood, 4, 0.9);
    canvas.draw(wood);
    ornaments::wire(canvas, body, 2.6);
    // The plank reaches from 5 to height - 7, so its middle is 1 px above that of the picture.
    // Mirroring with height - 2 keeps the lower scrolls as far from its edge as the upper ones.
    ornaments::wire(canvas, ornaments::corners(ornaments::scroll(10, 10, 0.42), width, height - 2),
                    1.8);
}

/** The sign of a game server: a gate lamp beside a plank for its name. */
void serverSign(Canvas& canvas) {
    board(canvas);
    const double height = canvas.height(), x = 46, y = height / 2 - 2;
    const Path niche = box(14, 13, 64, height - 28, 5);
    Canvas evening = canvas.blank(), mask = canvas.blank();
    evening.fill(niche,
                 Paint::around(x, y, 58, {ember.mix(dusk, 0.35), dusk.mix(slate, 0.4), ink}));
    landscape::lantern(evening, x, y, 30);
    mask.fill(niche, white);
    evening.keepInside(mask);
    // A negative strength turns the relief round: the niche seems to lie deeper than the plank.
    emboss(evening, 3, -0.7);
    canvas.draw(evening);
    ornaments::wire(canvas, niche, 2.2);
    // Painted last, this glow also falls on the wire and the wood. It is clear at the edge of its
    // disc, 92 px from the lamp, so no circle shows.
    canvas.fill(disc(x, y, 92),
                Paint::around(x, y, 92, {ember.fade(0.28), ember.fade(0.08), ember.fade(0)}));
}

/** Paper between two wooden rollers; it stretches horizontally. */
void rolledPaper(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    // The sheet begins at 18 px, while the rollers cover 6 to 26 on their side, so its ends are
    // hidden under them.
    const Path sheet = box(18, 14, width - 36, height - 30);
    glow(canvas, moved(sheet, 0, 3), 4, black.fade(0.7));
    canvas.fill(sheet, Paint::across(18, width - 18,
                                     {agedPaper.mix(bronze, 0.3), paper, paper.mix(white, 0.2),
                                      paper, agedPaper.mix(bronze, 0.3)}));
    for (const double y : {20.0, height - 25})
        canvas.fill(box(18, y, width - 36, 3), vermilion.mix(bronze, 0.3).fade(0.7));
    for (const double left : {6.0, width - 26}) {
        Canvas roller = canvas.blank();
        roller.fill(box(left, 6, 20, height - 14, 5),
                    Paint::across(left, left + 20, {timber, bronze.mix(gold, 0.3), timber, night}));
        roller.fill(both(box(left - 2, 4, 24, 12, 4), box(left - 2, height - 18, 24, 12, 4)),
                    Paint::across(left, left + 20, {paleGold, gold, bronze}));
        emboss(roller, 2.5, 0.8);
        glow(canvas, moved(box(left, 6, 20, height - 14, 5), 1, 3), 3, black.fade(0.7));
        canvas.draw(roller);
    }
}

/** Paper of the colours that a `rolledPaper` has behind it, when that is 60 px wider: there the
 *  sides keep their width, and the middle is stretched. */
void softEnd(Canvas& canvas) {
    // These repeat numbers of rolledPaper: its picture is 160 px wide with fixed sides of 44 px,
    // and its sheet starts at 18. A change there must be made here too, or the colours no longer
    // meet.
    constexpr double kRoller = 30, kSide = 44, kSheet = 18, kRolled = 160;
    const double rolled = canvas.width() + 2 * kRoller;
    // For a width of 420 the paper behind is 480 px wide, and its middle is stretched by (480 -
    // 88) / (160 - 88), about 5.4.
    const double stretch = (rolled - 2 * kSide) / (kRolled - 2 * kSide);
    const Colour shades[] = {agedPaper.mix(bronze, 0.3), paper, paper.mix(white, 0.2), paper,
                             agedPaper.mix(bronze, 0.3)};
    for (int x = 0; x < canvas.width(); ++x) {
        const double at = std::min(x + kRoller, rolled - x - kRoller); // both halves are alike
        // Goes back from the stretched paper to the original. The sides map one to one; x = 210
        // lies at 240 in the wide paper, which gives 44 + 196 / 5.44 = 80, the middle of the
        // original.
        const double source = at < kSide ? at : kSide + (at - kSide) / stretch;
        const double place = 4 * (source - kSheet) / (kRolled - 2 * kSheet);
        // The place runs from 0.39 at the border, where 30 px are already behind, to 2 in the
        // middle. So the index plus one stays at 3 or less, inside the five shades.
        const Colour shade = shades[int(place)].mix(shades[int(place) + 1], place - int(place));
        canvas.fill(box(x, 0, 1, canvas.height()),
                    Paint::down(0, 44, {shade.fade(0), shade.fade(0.75), shade}));
    }
}

/** The sign with the name of a dialog. */
void signboard(Canvas& canvas, const Colour& paint, const Colour& gleam) {
    const double width = canvas.width(), height = canvas.height();
    // The bars end at 16 px, 4 px inside the board, whose body then hides their ends.
    for (const double x : {70.0, width - 70}) canvas.stroke(line(x, 0, x, 16), 4, bronze);
    const Path body = plaque(14, 12, width - 28, height - 24, 12);
    glow(canvas, moved(body, 0, 4), 5, black.fade(0.8));
    Canvas wood = canvas.blank();
    wood.fill(body,
              Paint::down(12, height - 12, {paint.mix(gleam, 0.4), paint, paint.mix(night, 0.5)}));
    emboss(wood, 5, 0.9);
    canvas.draw(wood);
    ornaments::wire(canvas, body, 4);
    canvas.stroke(plaque(24, 21, width - 48, height - 42, 9), 1.2, gold.fade(0.6));
    // A lotus stands on its foot and is about 20 px high at this size, so 11 px below the middle
    // centres it roughly.
    for (const double x : {46.0, width - 46}) ornaments::lotus(canvas, x, height / 2 + 11, 0.62);
}

/** A hanging banner, whose lower end is a swallow's tail. */
void banner(Canvas& canvas, const Colour& colour) {
    const double width = canvas.width(), height = canvas.height();
    const Path cloth = [=](cairo_t* pen) {
        cairo_move_to(pen, 12, 10);
        cairo_line_to(pen, width - 12, 10);
        cairo_line_to(pen, width - 12, height - 10);
        cairo_line_to(pen, width / 2, height - 34);
        cairo_line_to(pen, 12, height - 10);
        cairo_close_path(pen);
    };
    glow(canvas, moved(cloth, 0, 3), 4, black.fade(0.7));
    canvas.fill(cloth, Paint::across(12, width - 12,
                                     {colour.mix(night, 0.45), colour.mix(night, 0.1), colour,
                                      colour.mix(night, 0.15), colour.mix(night, 0.5)}));
    Canvas folds = canvas.blank();
    drapery::cloth(folds, cloth, 10, 44, colour, 58);
    canvas.draw(folds, 0.35); // faint, because texts stand on them
    canvas.stroke(cloth, 3, ornaments::gilding(0, height));
    Canvas rod = canvas.blank();
    // The rod covers 4 to 16 px and is drawn last, over the upper edge of the cloth at 10.
    rod.fill(box(2, 4, width - 4, 12, 6), Paint::down(4, 16, {paleGold, gold, bronze}));
    emboss(rod, 2.5, 0.9);
    canvas.draw(rod);
}

/** A shelf for items. */
void shelf(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.fill(box(10, height - 12, width - 20, 12),
                Paint::down(height - 12, height, {black.fade(0.6), black.fade(0)}));
    Canvas wood = canvas.blank();
    wood.fill(box(2, 4, width - 4, 18, 4),
              Paint::down(4, 22, {bronze.mix(gold, 0.25), timber, timber.mix(night, 0.5)}));
    emboss(wood, 3, 0.9);
    canvas.draw(wood);
    canvas.fill(box(6, 6, width - 12, 1.6), paleGold.fade(0.5));
}

/** A carved frame around a picture, without a background. */
void pictureFrame(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    // The glow follows a line of 14 px under the wooden one of 12, so it shows on both sides of
    // the frame. Nothing fills the middle, where the picture is seen.
    glow(canvas, box(9, 9, width - 18, height - 18, 8), 4, black.fade(0.7), 14);
    Canvas wood = canvas.blank();
    wood.stroke(box(9, 9, width - 18, height - 18, 6), 12,
                Paint::down(0, height, {lacquer.mix(vermilion, 0.35), lacquer}));
    emboss(wood, 4, 1);
    canvas.draw(wood);
    ornaments::wire(canvas, box(15, 15, width - 30, height - 30, 3), 2.4);
    ornaments::wire(canvas, ornaments::corners(ornaments::scroll(6, 6, 0.7), width, height), 2.6);
}

// Only the fill and the edge line depend on the state; the outline is the same, so the tab does
// not jump when it is chosen.
void sideTab(Canvas& canvas, bool chosen) {
    const double width = canvas.width(), height = canvas.height();
    // Its right end lies outside the picture, under the panel.
    const Path body = plaque(6, 5, width + 20, height - 12, 10);
    glow(canvas, moved(body, 0, 2), 3, black.fade(0.7));
    Canvas wood = canvas.blank();
    wood.fill(body, chosen
                        ? Paint::down(5, height - 7, {0xffe3a0, 0xdfa04a, 0xb87535})
                        : Paint::down(5, height - 7,
                                      {timber.mix(bronze, 0.5), timber, timber.mix(night, 0.5)}));
    emboss(wood, 3, 0.9);
    canvas.draw(wood);
    canvas.stroke(body, 2, chosen ? Paint(paleGold) : Paint(bronze.mix(gold, 0.5)));
}

/** The large button for the main action of a dialog, such as a fight. */
void greatButton(Canvas& canvas, const Colour& light, const Colour& middle, const Colour& dark) {
    const double width = canvas.width(), height = canvas.height(), y = height / 2 - 2;
    // The factor mirrors the wing about the middle: with a width of 320 the tips are at 4 and 316,
    // the roots at 46 and 274. The body, from 24 to 296, is drawn later and hides the roots.
    for (const double side : {-1.0, 1.0}) {
        const Path wing = [=](cairo_t* pen) {
            const double root = width / 2 + side * (width / 2 - 46),
                         tip = width / 2 + side * (width / 2 - 4);
            cairo_move_to(pen, root, y - 26);
            cairo_line_to(pen, tip, y);
            cairo_line_to(pen, root, y + 26);
            cairo_close_path(pen);
        };
        Canvas metal = canvas.blank();
        metal.fill(wing, ornaments::gilding(y - 26, y + 26));
        emboss(metal, 4, 1);
        glow(canvas, wing, 3, black.fade(0.7));
        canvas.draw(metal);
    }
    const Path rim = plaque(24, 6, width - 48, height - 16, 13);
    glow(canvas, moved(rim, 0, 3), 5, black.fade(0.8));
    Canvas body = canvas.blank();
    body.fill(rim, Paint::down(6, height - 10, {light, middle, middle, dark}));
    emboss(body, 5, 1);
    canvas.draw(body);
    canvas.fill(box(44, 12, width - 88, (height - 16) * 0.34, 8),
                Paint::down(12, height * 0.42, {white.fade(0.3), white.fade(0.03)}));
    ornaments::wire(canvas, rim, 4);
    canvas.stroke(plaque(33, 14, width - 66, height - 32, 10), 1.2, paleGold.fade(0.45));
}

// Parts on these panels

/** A seal in red paste, slightly turned. `size` is that of a character, 1 for half of the seal. */
void stamp(Canvas& canvas, const char* text, const Colour& colour, double size = 0.62) {
    // Half the width serves for both directions, so the picture has to be square, as those in the
    // list are.
    const double middle = canvas.width() / 2.0;
    Canvas seal = canvas.blank();
    seal.stroke(disc(middle, middle, middle - 10), 6, colour);
    seal.stroke(disc(middle, middle, middle - 18), 1.6, colour);
    seal.fill(lettering(text, middle, middle, middle * size), colour);
    fray(seal, 1.6, 7, 261);
    Canvas worn = canvas.blank();
    // Marks worn spots in a mask. Only their opacity counts: pixels that are not set stay
    // transparent, and the seal survives there.
    worn.eachPixel([](int x, int y, uint32_t& pixel) {
        if (cloudNoise(float(x * 0.11), float(y * 0.11), 262, 3) > 0.76) pixel = 0xff000000;
    });
    seal.keepOutside(worn, 0, 0);
    // Paper keeps the ink readable on buttons and icons.
    glow(canvas, disc(middle, middle + 2, middle - 8), 3, black.fade(0.7));
    canvas.fill(disc(middle, middle, middle - 6), paper.fade(0.95));
    // The seal was painted upright and is turned as a whole, about 14 degrees to the left, around
    // the middle. The pen is not restored, so this has to stay the last step.
    cairo_translate(canvas.pen(), middle, middle);
    cairo_rotate(canvas.pen(), -0.24);
    cairo_set_source_surface(canvas.pen(), cairo_get_target(seal.pen()), -middle, -middle);
    cairo_paint(canvas.pen());
}

/** A tablet that hangs from a belt, with the place in a ranking (from 1). */
void tablet(Canvas& canvas, int place, const Colour& metal, const Colour& cord) {
    // The place must be from 1 to 10; the checked access below throws for others. For 0 the
    // subtraction wraps to the largest number, which throws as well.
    static constexpr std::array<const char*, 10> kPlaces = {"一", "二", "三", "四", "五",
                                                            "六", "七", "八", "九", "十"};
    // Cord and tassel come first, since the plate hides where they begin: the tassel starts at 72
    // and the plate ends at 75. All numbers here are fixed for a picture of 80 x 88.
    canvas.stroke(outline("M40 14 C26 2 54 2 40 14"), 3.4, cord);
    canvas.stroke(outline("M40 72 L40 78 M40 77 L34 86 M40 77 L40 87 M40 77 L46 86"), 3,
                  Paint::down(72, 87, {cord, cord.mix(night, 0.4)}));
    const Path plate =
        outline("M40 11 C45 16 50 18 56 18 C62 18 65 22 65 27 L65 61 C65 67 61 69 56 69 C50 69 46 "
                "71 40 75 C34 71 30 69 24 69 C19 69 15 67 15 61 L15 27 C15 22 18 18 24 18 C30 18 "
                "35 16 40 11 Z");
    glow(canvas, plate, 3, black.fade(0.8));
    Canvas face = canvas.blank();
    face.fill(plate,
              Paint::around(30, 24, 62, {metal.mix(white, 0.6), metal, metal.mix(night, 0.5)}));
    emboss(face, 3, 1);
    canvas.draw(face);
    canvas.stroke(box(20.5, 24, 39, 39, 5), 1.8, metal.mix(night, 0.5));
    canvas.fill(lettering(kPlaces.at(size_t(place) - 1), 40, 43.5, 32), metal.mix(night, 0.82));
    canvas.fill(disc(40, 16, 3), cord);
}

/** A ring around a head, whose picture is below it. */
void faceRing(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    // Both sides use the width, so the ring is square. It covers 4 to 10 px; a head of 96 px in
    // the middle of 112 starts at 8, and its edge is hidden under the ring.
    ornaments::wire(canvas, box(7, 7, canvas.width() - 14, canvas.width() - 14, 12), 6);
    ornaments::lotus(canvas, middle, canvas.height() - 3, 0.6);
}

/** Lanterns along the upper edge of a dialog, with room for their light at both ends. */
void garland(Canvas& canvas) {
    constexpr double kEnd = 40;
    constexpr int kLanterns = 6;
    const double width = canvas.width() - 2 * kEnd;
    // The curve is y = 4 * x * (1 - x) with x from 0 to 1, stretched to the width and to a sag of
    // 34 px.
    canvas.stroke(stretched(outline("M0 0 Q0.5 2 1 0"), kEnd, 6, width, 34), 2.4,
                  bronze.mix(night, 0.3));
    for (int number = 0; number < kLanterns; ++number) {
        const double share = (number + 0.5) / kLanterns;
        // Repeats the formula of the string and hangs the lantern 34 px below it: the first one,
        // at a share of 1/12, gets 6 + 10.4 + 34, about 50. Change both together.
        lantern(canvas, kEnd + share * width, 6 + 4 * share * (1 - share) * 34 + 34, 38, 0.75);
    }
}

/** Rays of light behind a valuable item. */
void halo(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    for (int ray = 0; ray < 16; ++ray) {
        // Rays stand 22.5 degrees apart, long broad ones in turn with short narrow ones. The
        // second value is half the opening angle in radians.
        const double angle = ray * std::numbers::pi / 8, wide = ray % 2 ? 0.05 : 0.09;
        const double reach = middle * (ray % 2 ? 0.72 : 0.96);
        const auto tip = [&](double turn) {
            return " L" + std::to_string(middle + reach * std::cos(turn)) + " " +
                   std::to_string(middle + reach * std::sin(turn));
        };
        const std::string start = "M" + std::to_string(middle) + " " + std::to_string(middle);
        canvas.fill(outline(start + tip(angle - wide) + tip(angle + wide) + " Z"),
                    Paint::around(middle, middle, reach,
                                  {paleGold.fade(0.5), gold.fade(0.22), gold.fade(0)}));
    }
    // Laid over the point where all rays meet, which it hides in light.
    pool(canvas, middle, middle, middle * 0.7, paleGold, 0.7);
}

} // namespace

static const Room places([]() -> Pictures {
    // Adds the common prefix to the name. The painter is auto, so functions, lambdas and what
    // shining returns all fit; a picture without a centre gets an empty one.
    const auto plain = [](const char* name, int width, int height, const char* purpose, auto paint,
                          Picture::Centre centre = {}) {
        return Picture{std::string("place/") + name, width, height, purpose, paint, centre};
    };
    Pictures pictures = {
        plain("board", 160, 72,
              "plank with gilded fittings, for rows and headings in wooden places", board,
              {40, 28, 80, 14}),
        {"server/sign", 296, 92, "a game server; its name stands from x = 86 on",
         shining(serverSign)},
        plain("veil", 96, 96, "panel through which the place can be felt, for lists and details",
              veil, {32, 32, 32, 32}),
        plain("tray", 96, 96, "ground of the things that are being worked on, apart from the bag",
              tray, {20, 20, 56, 56}),
        plain("scroll", 160, 120, "paper between two rollers, for long dark texts", rolledPaper,
              {44, 36, 72, 44}),
        plain("scroll_end", 420, 48, "soft lower edge of a long text on such paper", softEnd),
        plain("signboard", 420, 92, "sign with the name of the place",
              [](Canvas& canvas) { signboard(canvas, lacquer, vermilion); }, {120, 30, 180, 26}),
        {"common/bg/namebg(46,31,15,1,115,70)",
         420,
         92,
         "the same for an elite dungeon",
         [](Canvas& canvas) { signboard(canvas, violet.mix(night, 0.6), violet); },
         {120, 30, 180, 26}},
        plain("frame", 120, 120, "carved frame without a background", pictureFrame,
              {46, 46, 28, 28}),
        plain("shelf", 120, 36, "shelf for items; it is 18 px thick", shelf, {30, 8, 60, 6}),
        plain("banner_red", 120, 220, "hanging banner",
              [](Canvas& canvas) { banner(canvas, vermilion.mix(lacquer, 0.3)); },
              {30, 40, 60, 120}),
        plain("banner_jade", 120, 220, "hanging banner",
              [](Canvas& canvas) { banner(canvas, jade.mix(deepJade, 0.4)); }, {30, 40, 60, 120}),
        plain("banner_blue", 120, 220, "hanging banner",
              [](Canvas& canvas) { banner(canvas, azure.mix(ink, 0.45)); }, {30, 40, 60, 120}),
        plain("tab", 190, 68, "tab at the left side of a panel, which covers its right end",
              [](Canvas& canvas) { sideTab(canvas, false); }, {40, 26, 120, 12}),
        plain("tab_chosen", 190, 68, "the chosen one",
              [](Canvas& canvas) { sideTab(canvas, true); }, {40, 26, 120, 12}),
        plain("great_red", 320, 96, "the main action of a place: fight, draw, start",
              [](Canvas& canvas) { greatButton(canvas, 0xf08a5c, vermilion, 0x7c1d16); },
              {110, 36, 100, 20}),
        plain("great_jade", 320, 96, "the same in quieter places",
              [](Canvas& canvas) { greatButton(canvas, 0x7fcfb4, 0x2f8477, 0x155049); },
              {110, 36, 100, 20}),
        plain("stamp_taken", 120, 120, "lies on a gift that was taken",
              [](Canvas& canvas) { stamp(canvas, "收讫", vermilion.mix(lacquer, 0.2)); }),
        plain("stamp_done", 120, 120, "covers finished tasks",
              [](Canvas& canvas) { stamp(canvas, "完成", vermilion.mix(lacquer, 0.2)); }),
        plain("stamp_eaten", 120, 120, "on the empty plates of the banquet",
              [](Canvas& canvas) { stamp(canvas, "吃光", vermilion.mix(lacquer, 0.2)); }),
        plain("stamp_won", 88, 88, "on the winner of an old fight",
              [](Canvas& canvas) { stamp(canvas, "胜", vermilion, 1); }),
        plain("stamp_lost", 88, 88, "on the loser of an old fight",
              [](Canvas& canvas) { stamp(canvas, "负", ash.mix(slate, 0.3), 1); }),
        plain("medal1", 80, 88, "for the first three",
              [](Canvas& canvas) { tablet(canvas, 1, 0xf2c04e, vermilion); }),
        plain("medal2", 80, 88, "for the first three",
              [](Canvas& canvas) { tablet(canvas, 2, 0xb9e0cc, vermilion); }),
        plain("medal3", 80, 88, "for the first three",
              [](Canvas& canvas) { tablet(canvas, 3, 0xc9824a, vermilion); }),
        plain("face", 112, 112, "frame around a head of 96x96", faceRing),
        plain("garland", 720, 150, "lanterns for the upper edge of a place", shining(garland)),
        plain("halo", 256, 256, "light around something precious", halo),
        plain("night", kWidest, 960, "place of souls, stars and wishes", nightSky),
        plain("full_moon", kWidest, 960, "behind a hero who has reached a new level", fullMoon),
        plain("hall", kWidest, 960, "place of merchants", hall),
        plain("court", kWidest, 960, "place of fights and rankings", court),
        plain("desk", kWidest, 960, "place of letters, tasks and lists", desk),
    };
    // The same three values as in medal1 to medal3 above.
    const Colour metals[] = {0xf2c04e, 0xb9e0cc, 0xc9824a}; // gold, jade and bronze
    // Names count from 0 and places from 1, so rank0 shows the character for one and rank9 that
    // for ten. The painters capture copies, because they stay in the list after the loop and the
    // array of metals are gone.
    for (int place = 0; place < 10; ++place)
        pictures.push_back({"guild/rank" + std::to_string(place), 80, 88,
                            "place of a guild in the march of a hundred ghosts",
                            [place, metal = place < 3 ? metals[place] : dusk,
                             cord = place < 3 ? vermilion : slate](Canvas& canvas) {
                                tablet(canvas, place + 1, metal, cord);
                            }});
    return pictures;
});
