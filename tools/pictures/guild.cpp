/*
 * Paints the pictures for the activities of a guild: lottery wheel, summoning circle, table with
 * gifts, shields and banner. The list at the end gives each picture a name, a size, a purpose and
 * a painter, which gets a canvas and paints from back to front. Positions on wheel and circle come
 * from onRing, so signs, niches, stones and petals agree as long as they use the same radius and
 * count of places. Parts that need relief, wear or a cut edge are painted on a blank canvas first
 * and then drawn onto the picture.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/drapery.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/unlit_lantern.h"

#include <cmath>
#include <functional>
#include <numbers>

using namespace palette;

// The activities of a guild: the wheel of its lottery, the circle in which six members summon a
// spirit, and the table for contributions.

namespace {

constexpr Colour lacquer = 0x3a1712, timber = 0x4a2d1a;
// Holds for a canvas 560 wide. The wheel uses it as it is, while memberPlace and drawLotus scale
// it: on a circle 800 wide it becomes 205 * 800 / 560, about 293.
constexpr double kRing = 205; // distance of the signs from the middle of wheel and circle

// Also serves as a pair of offsets, sideways and upwards, in fruit and ingots, which unpack it by
// the order of its fields.
struct Point {
    double x, y;
};

/** The places are counted clockwise from the top. */
Point onRing(double middle, double radius, double place, double places) {
    // Fractions are welcome: place + 0.5 lies midway between two places. Place 2 of 8 gives a
    // quarter turn, so sine 1 and cosine 0, which is the point at the far right.
    const double angle = 2 * std::numbers::pi * place / places;
    return {middle + radius * std::sin(angle), middle - radius * std::cos(angle)};
}

/** Signs along a ring, with their lower side towards the middle. */
void runes(Canvas& canvas, const std::vector<const char*>& words, double radius, double size,
           const Colour& colour) {
    // Half the width serves for both axes, so the canvas has to be square.
    const double middle = canvas.width() / 2.0;
    for (size_t i = 0; i < words.size(); ++i) {
        cairo_t* pen = canvas.pen();
        // The turn of one sign must not add to that of the next, hence save and restore around
        // each.
        cairo_save(pen);
        cairo_translate(pen, middle, middle);
        // The half step puts a gap at the top instead of a sign: twelve words start at 15 degrees,
        // four at 45.
        cairo_rotate(pen, 2 * std::numbers::pi * (double(i) + 0.5) / double(words.size()));
        // After the turn, up on the pen points away from the middle, so a height of -radius lands
        // on the ring.
        canvas.fill(lettering(words[i], 0, -radius, size), colour);
        cairo_restore(pen);
    }
}

// The wheel

void wheel(Canvas& canvas) {
    // The 8 units outside the rim leave room for the shadow. At a width of 560 the middle is 280
    // and the rim 272.
    const double middle = canvas.width() / 2.0, rim = middle - 8;
    glow(canvas, disc(middle, middle + 4, rim - 6), 7, black.fade(0.8));
    // The disc has its own canvas because the sectors are cut to its shape below, and the relief
    // is to apply to the disc alone.
    Canvas body = canvas.blank();
    body.fill(disc(middle, middle, rim - 4),
              Paint::around(middle, middle, rim,
                            {lacquer.mix(vermilion, 0.5), lacquer.mix(vermilion, 0.25), lacquer}));
    // Steps by two: four sectors get a timber colour, and the lacquer of the disc shows in the
    // four between them.
    for (int sector = 0; sector < 8; sector += 2) {
        // Half a place to both sides centres the sector on a niche, so its edges fall under the
        // spokes.
        const Point from = onRing(middle, rim - 4, sector - 0.5, 8);
        const Point to = onRing(middle, rim - 4, sector + 0.5, 8);
        // The control point of the curve lies beyond the rim. The curve passes halfway between it
        // and the chord, at about 1.05 times the radius, so it bulges past the disc and leaves no
        // sliver uncovered; keepInside then trims the surplus.
        const Point top = onRing(middle, (rim - 4) * 1.17, sector, 8);
        const auto at = [](const Point& point) {
            return std::to_string(point.x) + " " + std::to_string(point.y);
        };
        Canvas piece = canvas.blank();
        piece.fill(outline("M" + at({middle, middle}) + " L" + at(from) + " Q" + at(top) + " " +
                           at(to) + " Z"),
                   timber.mix(gold, 0.16));
        piece.keepInside(body);
        body.draw(piece);
    }
    // Relief comes after the sectors are joined, so that it follows the finished disc and not each
    // piece.
    emboss(body, 4, 0.8);
    canvas.draw(body);
    for (int place = 0; place < 8; ++place) {
        // Spokes stand at half places, between the niches. They start at 96, inside the ring of
        // 104 that is drawn last, so no gap opens there.
        const Point edge = onRing(middle, rim - 14, place + 0.5, 8);
        const Point inner = onRing(middle, 96, place + 0.5, 8);
        canvas.stroke(line(inner.x, inner.y, edge.x, edge.y), 5, bronze);
        // The narrower gold leaves 1.5 units of bronze visible on either side.
        canvas.stroke(line(inner.x, inner.y, edge.x, edge.y), 2, gold);
    }
    for (int place = 0; place < 8; ++place) {
        // Niches of radius 55 reach from 150 to 260 and so stay within the rim. Neighbours are
        // about 157 apart from middle to middle, which leaves some 47 units for the spoke.
        const Point niche = onRing(middle, kRing, place, 8);
        canvas.fill(disc(niche.x, niche.y, 55),
                    Paint::around(niche.x, niche.y, 55, {ink, night, night.mix(black, 0.5)}));
        ornaments::wire(canvas, disc(niche.x, niche.y, 55), 5);
    }
    ornaments::wire(canvas, disc(middle, middle, rim - 6), 11);
    // Nails are 15 degrees apart and start at 7.5, so the second one, at 22.5, is in line with the
    // first spoke, and then every third is in line with a spoke.
    for (int nail = 0; nail < 24; ++nail) {
        const Point point = onRing(middle, rim - 6, nail + 0.5, 24);
        canvas.fill(disc(point.x, point.y, 4.5),
                    Paint::around(point.x - 1, point.y - 1, 6, {white, paleGold, bronze}));
    }
    ornaments::wire(canvas, disc(middle, middle, 104), 6);
}

/** The wheel as a small sign, with fewer parts. */
void wheelSign(Canvas& canvas) {
    // The sign does not use onRing: cairo counts its angles from the right, so here the edges of
    // the sectors, not their middles, point right and up.
    const double middle = canvas.width() / 2.0, rim = middle - 8;
    // Has to stay even, or the last sector would get the same colour as the first one beside it.
    constexpr int kSectors = 8;
    Canvas body = canvas.blank();
    for (int sector = 0; sector < kSectors; ++sector) {
        const double from = 2 * std::numbers::pi * sector / kSectors;
        const Path piece = [=](cairo_t* pen) {
            cairo_move_to(pen, middle, middle);
            cairo_arc(pen, middle, middle, rim, from, from + 2 * std::numbers::pi / kSectors);
            cairo_close_path(pen);
        };
        // The explicit Colour gives both branches of the choice the same type.
        body.fill(piece, sector % 2 ? Colour(paleGold) : vermilion.mix(lacquer, 0.2));
    }
    emboss(body, 3, 0.5);
    canvas.draw(body);
    ornaments::wire(canvas, disc(middle, middle, rim), 6);
    canvas.fill(disc(middle, middle, 9), bronze);
    canvas.fill(disc(middle, middle, 7),
                Paint::around(middle - 2, middle - 2, 9, {white, paleGold, gold}));
}

/** Highlights the prize at which the wheel has stopped. */
void wheelLight(Canvas& canvas) {
    // At the listed width of 144 the ring has a radius of 72 - 16 = 56, one more than a niche of
    // the wheel, so it encloses the niche. The 16 units outside are for the glow.
    const double middle = canvas.width() / 2.0;
    glow(canvas, disc(middle, middle, middle - 16), 8, paleGold.fade(0.95), 9);
    canvas.stroke(disc(middle, middle, middle - 16), 6, paleGold);
    canvas.stroke(disc(middle, middle, middle - 16), 2, white);
}

// The circle

/** Rings and signs; only these rotate during the ceremony. */
void drawRings(Canvas& canvas, const Colour& colour) {
    // Offsets from the edge stay fixed, while the inner radii grow with unit. At a width of 800
    // the rings lie at 388, 350 and about 169.
    const double middle = canvas.width() / 2.0, unit = canvas.width() / 560.0;
    // The limit of 200 separates the two outer rings, which get the thicker line, from the inner
    // one at that size.
    for (const double radius : {middle - 12, middle - 50, 118 * unit})
        canvas.stroke(disc(middle, middle, radius), radius > 200 ? 3.5 : 2.5, colour);
    canvas.stroke(disc(middle, middle, middle - 18), 1.2, colour.fade(0.7));
    canvas.stroke(disc(middle, middle, 108 * unit), 1.2, colour.fade(0.7));
    // These twelve sit at 368, in the band between the rings of 350 and 388.
    runes(canvas, {"天", "地", "玄", "黄", "宇", "宙", "洪", "荒", "日", "月", "盈", "昃"},
          middle - 32, 26, colour);
    // Four larger signs at 84 * 1.43 = 120 stay inside the thin inner ring at about 154.
    runes(canvas, {"唤", "魔", "归", "来"}, 84 * unit, 30 * unit, colour);
}

/** Where the six members stand: two at the far side, two at the near side. */
Point memberPlace(const Canvas& canvas, int place) {
    // The half step turns the six places so that 0 and 5 are at the top, 1 and 4 at the sides, and
    // 2 and 3 at the bottom. Stones and petals both rely on this.
    return onRing(canvas.width() / 2.0, kRing * canvas.width() / 560.0, place + 0.5, 6);
}

/** A lotus: the tip of each petal is a place. */
void drawLotus(Canvas& canvas, double thickness, const Colour& colour) {
    const double middle = canvas.width() / 2.0, reach = kRing * canvas.width() / 560.0;
    // Takes the radius as a share of the distance to the tips, so the petals keep their form at
    // other sizes.
    const auto bend = [&](double radius, double place) {
        return onRing(middle, reach * radius, place, 6);
    };
    for (int place = 0; place < 6; ++place) {
        const Point tip = memberPlace(canvas, place);
        // The two edges of a petal are mirror images that share the middle and the tip.
        for (const double side : {-1, 1}) {
            // One place is 60 degrees. For place 0 and side 1 the first handle lies at place 1.5,
            // 60 degrees beside the tip at half reach, and the second at place 1, 30 degrees
            // beside it at 0.86. The edge thus swings out and closes in on the tip.
            const Point from = bend(0.5, place + 0.5 + side),
                        to = bend(0.86, place + 0.5 + 0.5 * side);
            const Path edge = [=](cairo_t* pen) {
                cairo_move_to(pen, middle, middle);
                cairo_curve_to(pen, from.x, from.y, to.x, to.y, tip.x, tip.y);
            };
            canvas.stroke(edge, thickness, colour);
        }
    }
}

/** The circle for the ceremony, cut into an old stone floor. */
void circle(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    canvas.fill(disc(middle, middle, middle - 4),
                Paint::around(middle, middle, middle - 4,
                              {violet.mix(slate, 0.35), slate.mix(violet, 0.2),
                               slate.mix(night, 0.3), night.fade(0.7)}));
    // Carved lines get their own canvas so that the wear applies to them and not to the floor.
    Canvas lines = canvas.blank();
    drawRings(lines, violet.mix(mist, 0.45));
    drawLotus(lines, 3, violet.mix(mist, 0.45));
    fray(lines, 1.3, 6, 611);
    canvas.draw(lines, 0.85);
    // Stones come after the lines and hide the tips of the petals. Each spans 231 to 355 from the
    // middle, so it also covers a piece of the ring at 350.
    for (int place = 0; place < 6; ++place) {
        const Point stone = memberPlace(canvas, place);
        canvas.fill(disc(stone.x, stone.y, 62),
                    Paint::around(stone.x, stone.y, 62, {slate, ink, night}));
        canvas.stroke(disc(stone.x, stone.y, 62), 5, bronze);
        canvas.stroke(disc(stone.x, stone.y, 62), 2, gold);
    }
}

// Makes line work glow. It calls `draw` twice, first on a blank canvas for the blurred light and
// then sharply on top, so `draw` must give the same shape for canvases of the same size and use
// the colour it is handed.
void burning(Canvas& canvas, const std::function<void(Canvas&, const Colour&)>& draw) {
    Canvas light = canvas.blank();
    draw(light, paleJade);
    blur(light, 6);
    // Blurring thins the colour out, and drawing the light twice makes it denser.
    canvas.draw(light);
    canvas.draw(light);
    draw(canvas, white.mix(paleJade, 0.4));
}

/** The rings during the ceremony, when they rotate. */
void burningRings(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    // The light fades to nothing at the edge of the disc, so no border is seen. The rings come
    // from the same drawRings as in the circle and cover the carved ones at equal size.
    canvas.fill(
        disc(middle, middle, middle - 4),
        Paint::around(middle, middle, middle - 4,
                      {paleJade.fade(0.75), jade.fade(0.35), jade.fade(0.1), jade.fade(0)}));
    burning(canvas, drawRings);
}

// Kept apart from the rings because it does not rotate with them. Its lines are 5 thick against 3
// in the stone, so they cover the carved ones.
void burningLotus(Canvas& canvas) {
    burning(canvas, [](Canvas& target, const Colour& colour) { drawLotus(target, 5, colour); });
}

/** A place in the circle: the lamp hangs there until its bearer comes. */
void heartLamp(Canvas& canvas) {
    const double x = canvas.width() / 2.0, foot = canvas.height() - 10;
    canvas.fill(oval(x, foot, 34, 8), black.fade(0.55));
    interiors::solid(canvas, box(x - 22, foot - 12, 44, 13, 5),
                     Paint::down(foot - 12, foot + 1, {slate.mix(bronze, 0.4), night}), 3);
    // The post ends at foot - 10, two units below the upper edge of its base, so the two join
    // without a gap.
    interiors::solid(canvas, box(x - 5, 4, 10, foot - 14, 4),
                     Paint::across(x - 5, x + 5, {lacquer, timber, lacquer}), 3);
    unlitLantern(canvas, x, 52, 62);
}

/** Light that rises from the circle. */
void rising(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // Sampling at the middle of a pixel keeps both halves equal. `aside` runs from 0 in the
        // middle to 1 at the sides, and `up` from 0 at the bottom to 1 at the top.
        const double aside = std::abs(2 * (x + 0.5) / width - 1), up = 1 - (y + 0.5) / height;
        // Dims the last 30 rows, so the light does not end in a hard edge: the lowest row gets
        // 1/30 of its strength.
        const double foot = std::min(1.0, (height - y) / 30);
        // The limit at 0 keeps a negative base out of pow, which has no real result for the
        // exponent 1.6. Halfway up the middle column the light is about 0.41, which makes an
        // opacity near 0.24.
        const double light = std::pow(std::max(0.0, 1 - aside), 1.6) * std::pow(1 - up, 1.3) * foot;
        // Replaces the pixel instead of blending with it, so anything painted earlier would be
        // lost.
        pixel = toPixel(paleJade.mix(white, 0.3 * light).fade(0.6 * light));
    });
}

// The table

void candle(Canvas& canvas, double x, double foot) {
    // The halo comes first to lie behind the candle. Its middle, 74 above the foot, is about that
    // of the flame, which spans 58 to 88.
    canvas.fill(
        disc(x, foot - 74, 44),
        Paint::around(x, foot - 74, 44, {paleGold.fade(0.7), ember.fade(0.25), ember.fade(0)}));
    canvas.fill(box(x - 8, foot - 58, 16, 58, 3),
                Paint::across(x - 8, x + 8, {vermilion.mix(white, 0.2), vermilion, lacquer}));
    canvas.fill(moved(outline("M0 0 C-9 -10 -3 -20 0 -30 C3 -20 9 -10 0 0 Z"), x, foot - 58),
                Paint::down(foot - 88, foot - 58, {white, paleGold, ember}));
}

/** A bowl of incense that stands on (x, foot). */
void incense(Canvas& canvas, double x, double foot) {
    // Sticks fan out: 9 apart at the tip, 5.4 at the lower end. That end lies 4 below the edge of
    // the bowl, which is painted later and hides it.
    for (const double stick : {-9.0, 0.0, 9.0}) {
        canvas.stroke(line(x + stick, foot - 88, x + stick * 0.6, foot - 36), 2.4, vermilion);
        canvas.fill(disc(x + stick, foot - 88, 3.5), paleGold);
    }
    Canvas bowl = canvas.blank();
    // The outline is drawn in a unit square and stretched to 54 by 40, with its lower side on the
    // foot.
    bowl.fill(stretched(outline("M0 0 Q0.06 0.9 0.3 1 L0.7 1 Q0.94 0.9 1 0 Z"), x - 27, foot - 40,
                        54, 40),
              Paint::across(x - 27, x + 27, {bronze, gold, paleGold, gold, bronze}));
    emboss(bowl, 3, 1);
    canvas.draw(bowl);
}

// The lower two rest on the foot and touch each other, as 14 is both their radius and their
// distance from the middle. The third is painted last and overlaps both a little.
void fruit(Canvas& canvas, double x, double foot) {
    for (const auto& [aside, up] : {Point{-14, 14}, Point{14, 14}, Point{0, 36}})
        canvas.fill(disc(x + aside, foot - up, 14),
                    Paint::around(x + aside - 4, foot - up - 5, 17, {paleGold, ember, vermilion}));
}

// The upper ingot comes first, so the lower two lie in front of it. Offsets are scaled along with
// the ingots, which keeps the pile together and on its foot.
void ingots(Canvas& canvas, double x, double foot, double scale) {
    for (const auto& [aside, up] : {Point{0, 44}, Point{-26, 15}, Point{26, 15}})
        ornaments::ingot(canvas, x + aside * scale, foot - up * scale, scale);
}

void altar(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2, top = 176;
    canvas.fill(
        disc(middle, 106, 104),
        Paint::around(middle, 106, 104, {ember.fade(0.35), ember.fade(0.1), ember.fade(0)}));
    // Fruit between a bowl of incense and money. The incense stands beside whoever sits behind it.
    incense(canvas, middle - 66, top);
    fruit(canvas, middle, top);
    ingots(canvas, middle + 70, top, 0.55);
    candle(canvas, 48, top);
    candle(canvas, width - 48, top);
    // The cloth hangs down to the carved feet.
    const double hem = canvas.height() - 26;
    // Feet start 10 above the hem and are painted before the cloth, which hides their upper ends.
    for (const double x : {20.0, width - 44})
        canvas.fill(box(x, hem - 10, 24, 34, 4), Paint::down(hem, hem + 24, {bronze, lacquer}));
    Canvas cloth = canvas.blank();
    cloth.fill(box(10, top, width - 20, hem - top, 4),
               Paint::down(top, hem, {vermilion, vermilion.mix(lacquer, 0.4), lacquer}));
    // At a width of 300 the folds start at 34, 72 and so on up to 262, so the last one ends at
    // 274, well within the cloth.
    for (double fold = 34; fold < width - 20; fold += 38)
        cloth.fill(box(fold, top + 30, 12, hem - top - 30),
                   Paint::across(fold, fold + 12, {night.fade(0), night.fade(0.3), night.fade(0)}));
    emboss(cloth, 3, 0.8);
    canvas.draw(cloth);
    canvas.fill(box(10, hem - 22, width - 20, 4), gold);
    // The table top is painted after the gifts and covers their lowest 4 units, which makes them
    // stand behind its front edge.
    canvas.fill(box(4, top - 4, width - 8, 14, 5),
                Paint::down(top - 4, top + 10, {paleGold, gold, bronze}));
    // The fringe crosses the hem, from 4 above to 8 below, and so hides the straight edge of the
    // cloth.
    for (double x = 18; x < width - 12; x += 11)
        canvas.stroke(line(x, hem - 4, x, hem + 8), 3.4, gold);
    ornaments::lotus(canvas, middle, top + 84, 1.8);
    brushwork(canvas);
}

/** The banner that a generous member gives to the guild. */
void newBanner(Canvas& canvas, double x, double foot) {
    ornaments::wire(canvas, line(x - 26, foot, x - 26, foot - 96), 5);
    // Coordinates of the flag start at its own corner. Moving it to x - 24 puts that corner just
    // beside the pole at x - 26.
    const Path flag = moved(outline("M0 0 L58 4 L46 24 L58 44 L0 48 Z"), x - 24, foot - 92);
    drapery::cloth(canvas, flag, foot - 92, 22, azure.mix(ink, 0.2), 92);
    canvas.stroke(flag, 2, gold);
    ornaments::lotus(canvas, x - 2, foot - 58, 0.7);
}

/** A gift on the table of the altar, in a round window. */
void gift(Canvas& canvas, const std::function<void(Canvas&)>& paint) {
    // At a width of 150 the table begins at 109. The gifts in the list have their foot at 114 to
    // 118, so they stand on it and not at its edge.
    const double middle = canvas.width() / 2.0, radius = middle - 6, table = middle + 34;
    const Path window = disc(middle, middle, radius);
    Canvas view = canvas.blank(), mask = canvas.blank();
    view.cover(Paint::around(middle, middle, radius, {bronze, lacquer.mix(night, 0.3), night}));
    view.fill(box(0, table, canvas.width(), middle),
              Paint::down(table, table + middle / 2, {vermilion, lacquer}));
    view.fill(box(0, table - 2, canvas.width(), 5), ornaments::gilding(table - 2, table + 3));
    // `paint` gets a view as large as the whole picture, so it uses the same coordinates as the
    // window.
    paint(view);
    brushwork(view);
    mask.fill(window, white);
    // The scene is cut to the circle only when it is complete. The wire follows on the picture
    // itself, so it lies over the cut edge.
    view.keepInside(mask);
    canvas.draw(view);
    ornaments::wire(canvas, window, 5);
}

/** The shield on which a guild has the first character of its name. */
void crest(Canvas& canvas, const Colour& cloth) {
    const double middle = canvas.width() / 2.0;
    // These are fixed points around (56, 56), so the canvas has to be 112 wide for `middle` to
    // agree with them.
    const Path shield = outline("M56 6 C74 6 84 16 86 26 C96 28 106 38 106 56 C106 74 96 84 86 86 "
                                "C84 96 74 106 56 106 C38 106 28 96 26 86 C16 84 6 74 6 56 "
                                "C6 38 16 28 26 26 C28 16 38 6 56 6 Z");
    glow(canvas, moved(shield, 0, 2), 4, black.fade(0.8));
    Canvas body = canvas.blank();
    body.fill(shield, Paint::around(middle - 12, 34, 86,
                                    {cloth.mix(white, 0.22), cloth, cloth.mix(night, 0.55)}));
    emboss(body, 4, 0.8);
    canvas.draw(body);
    // This darker disc stays empty for the character.
    canvas.fill(disc(middle, 56, 37),
                Paint::down(19, 93, {cloth.mix(night, 0.62), cloth.mix(night, 0.4)}));
    canvas.stroke(disc(middle, 56, 37), 1.6, paleGold.fade(0.6));
    ornaments::wire(canvas, shield, 5);
}

/** The banner of a guild, which hangs in the hall with the others. */
void guildBanner(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2, foot = canvas.height() - 8;
    // The lower edge runs to a point: the sides end 34 above the foot, which the middle reaches.
    const Path cloth = [=](cairo_t* pen) {
        cairo_move_to(pen, 8, 18);
        cairo_line_to(pen, width - 8, 18);
        cairo_line_to(pen, width - 8, foot - 34);
        cairo_line_to(pen, middle, foot);
        cairo_line_to(pen, 8, foot - 34);
        cairo_close_path(pen);
    };
    glow(canvas, moved(cloth, 0, 4), 5, black.fade(0.8));
    Canvas silk = canvas.blank();
    silk.fill(cloth, Paint::down(18, foot,
                                 {vermilion.mix(night, 0.25), vermilion.mix(night, 0.45),
                                  interiors::lacquer.mix(night, 0.3)}));
    silk.fill(cloth, Paint::around(middle, 130, 130, {ember.fade(0.6), ember.fade(0)}));
    // At a height of 376 this gives five rows, from 46 to 302. Only the left scroll is described,
    // and mirroring adds the right one.
    for (double y = 46; y < foot - 60; y += 64)
        silk.stroke(mirrored(ornaments::scroll(16, y, 0.55), middle), 1.4, paleGold.fade(0.3));
    // Laid over the scrolls, so it subdues the row at 302.
    silk.fill(box(14, 256, width - 28, 82, 5), night.fade(0.4));
    emboss(silk, 3, 0.6);
    canvas.draw(silk);
    ornaments::wire(canvas, cloth, 3);
    // The rod comes last and covers the top edge of the cloth by 2 units.
    interiors::solid(canvas, box(0, 8, width, 12, 5), ornaments::gilding(8, 20), 3);
}

} // namespace

static const Room guildThings([]() -> Pictures {
    // The painter runs after this function has returned, so it must hold a copy of the colour. A
    // captured reference would point to a mixed colour that no longer exists.
    const auto shield = [](int number, const Colour& cloth) {
        return Picture{"guild/crest" + std::to_string(number), 112, 112,
                       "shield for the first character of a guild's name",
                       [=](Canvas& canvas) { crest(canvas, cloth); }};
    };
    // Sizes are tied to the painters: the wheel needs 560 for its unscaled kRing, a crest needs
    // 112, and the circle, its lit rings and the lit lotus share 800 so that they match when laid
    // over each other.
    return {
        shield(0, vermilion.mix(lacquer, 0.25)),
        shield(1, jade.mix(deepJade, 0.35)),
        shield(2, violet.mix(night, 0.15)),
        shield(3, azure.mix(night, 0.2)),
        shield(4, gold.mix(bronze, 0.4)),
        {"guild/banner", 146, 376, "a guild in the list of all", guildBanner},
        {"guild/wheel", 560, 560, "wheel of the lottery, with eight niches for prizes", wheel},
        {"guild/wheel_sign", 76, 76, "sign of the lottery", wheelSign},
        {"guild/wheel_light", 144, 144, "highlights the prize at which the wheel has stopped",
         wheelLight},
        {"guild/circle", 800, 800, "circle of the guild's ceremony, seen from above", circle},
        {"guild/circle_lit", 800, 800, "covers the circle during the ceremony, and rotates",
         burningRings},
        {"guild/lotus_lit", 800, 800, "the same without rotation", burningLotus},
        {"guild/heart_lamp", 110, 130, "a free place in the circle", shining(heartLamp)},
        {"guild/rising", 256, 320, "light in which the spirit appears", rising},
        {"guild/altar", 300, 340, "table with gifts", altar},
        {"guild/donation0", 150, 150, "gift to the guild: incense",
         [](Canvas& canvas) { gift(canvas, [](Canvas& view) { incense(view, 75, 114); }); }},
        {"guild/donation1", 150, 150, "gift to the guild: gold",
         [](Canvas& canvas) { gift(canvas, [](Canvas& view) { ingots(view, 75, 116, 1); }); }},
        {"guild/donation2", 150, 150, "gift to the guild: a banner",
         [](Canvas& canvas) { gift(canvas, [](Canvas& view) { newBanner(view, 75, 118); }); }},
    };
});
