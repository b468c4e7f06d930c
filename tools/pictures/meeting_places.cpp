/*
 * Paints a tea terrace by a lake at night, the cards for friends and guild members, and a faint
 * drawing of a guild house. The cards share one painter: seat makes a window above a plank, split
 * at the height called sill, and freeSeat dims the same window and puts a stool and a small
 * lantern into it. The table at the end binds a sill to the painter of each card, since a
 * picture's function is given nothing but a canvas.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/lattice.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <tuple>

using namespace palette;
using namespace landscape;

namespace {

// Declared in this namespace, so the painters here find it before a colour of that name from the
// using directives above.
constexpr Colour lacquer = 0x4a1b14;

// The brightest tone lies in the middle of the width, which makes the post look round. The cap
// goes on last: it starts 6 pixels above top, is 9 high and so hides the upper 3 pixels of the
// post.
void post(Canvas& canvas, double x, double top, double foot, double width) {
    canvas.fill(box(x - width / 2, top, width, foot - top),
                Paint::across(x - width / 2, x + width / 2,
                              {night, lacquer, lacquer.mix(ember, 0.3), lacquer, night}));
    canvas.fill(box(x - width / 2 - 3, top - 6, width + 6, 9, 3),
                Paint::across(x - width / 2, x + width / 2, {bronze, paleGold, bronze}));
}

/** A tea terrace above the lake, for the dialog of friends. */
void terrace(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), shore = 470,
                 moonX = kAside + 1010;
    // Built from back to front. moonX goes to the moon, the mountains and the shimmer alike, so
    // the gleam on the water stays below the moon. The palette has colours called moon and mist,
    // hence the landscape:: before those two calls.
    sky(canvas, night, slate.mix(violet, 0.2), shore, 271);
    landscape::moon(canvas, moonX, 230, 54);
    mountains(canvas, {shore, 210, 200, ink, slate.mix(violet, 0.25), moonX, 273, 0.5});
    landscape::mist(canvas, shore - 40, 60, dusk.mix(violet, 0.2).fade(0.6), 274);
    pagoda(canvas, kAside + 330, shore - 4, 150, 4, ink, 0.9);
    for (const double x : {-90.0, 120.0, 190.0, 470.0, 720.0, 1150.0, 1210.0, 1380.0})
        pagoda(canvas, kAside + x, shore - 2, 40, 1, ink, 0.9);
    water(canvas, shore, ink, 275);
    shimmer(canvas, moonX, shore, 120, 276);
    floatingLanterns(canvas, 26, shore, 277);
    boat(canvas, kAside + 190, 600, 190);
    // The eaves, and the lanterns that hang there
    canvas.fill(box(0, 0, width, 152), Paint::down(0, 152, {night, lacquer.mix(night, 0.6)}));
    canvas.fill(box(0, 146, width, 8), Paint::across(0, width, {bronze, gold, bronze}));
    // The counts here and below are fixed, not taken from the width: the last rafter is centred at
    // x 1690 and the last bar of the railing ends at 1703, so a wider picture needs more of them.
    for (int rafter = 0; rafter < 35; ++rafter)
        canvas.fill(
            disc(rafter * 50 - 10, 158, 11),
            Paint::around(rafter * 50 - 13, 155, 12, {bronze.mix(gold, 0.3), lacquer, night}));
    // The railing stands before the water.
    const double rail = 742;
    canvas.fill(box(0, rail + 106, width, height - rail - 106),
                Paint::down(rail + 106, height, {lacquer.mix(night, 0.45), night}));
    for (int bar = 0; bar < 43; ++bar)
        canvas.fill(box(bar * 40 + 18, rail + 14, 5, 94), lacquer.mix(night, 0.35));
    for (const double y : {rail, rail + 44, rail + 96})
        canvas.fill(box(0, y, width, 13),
                    Paint::down(y, y + 13, {lacquer.mix(ember, 0.35), lacquer, night}));
    for (int number = 0; number < 7; ++number)
        post(canvas, 110 + number * 248, rail - 26, height, 26);
    for (const double x : {kAside + 70.0, width - kAside - 70}) {
        canvas.stroke(line(x, 150, x, 196), 2, bronze);
        lantern(canvas, x, 236, 68, 0.9);
    }
    fireflies(canvas, 26, 480, 900, 278);
    petals(canvas, 16, 10, 20, 279);
    vignette(canvas, 0.75);
    grain(canvas, 0.02);
}

/** A place at the table: a window as high as `sill`, with a plank below it for the name. */
void seat(Canvas& canvas, double sill, double light) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = box(5, 4, width - 10, height - 11, 9);
    glow(canvas, moved(body, 0, 2), 3, black.fade(0.8));
    Canvas wall = canvas.blank(), mask = canvas.blank();
    wall.fill(box(0, 0, width, sill),
              Paint::around(width * 0.6, sill * 0.55, width * 0.7,
                            {slate.mix(ember.mix(gold, 0.4), 0.65 * light),
                             slate.mix(ember, 0.25 * light), slate.mix(night, 0.2), ink}));
    drawLattice(wall, Lattice::steps, 0, 0, width, sill, {sill / 8, 3, night.fade(0.4)});
    // The plank takes what the sill leaves: a friend's card 196 high with its sill at 114 keeps 82
    // pixels for the name, a free seat with 152 keeps 44.
    Canvas plank(int(width), int(height - sill));
    interiors::boards(plank, plank.whole(), 90, false, interiors::timber.mix(bronze, 0.25), 253);
    wall.draw(plank, 1, 0, sill);
    mask.fill(body, white);
    // Lattice and plank run into the square corners, so the layer is cut to the rounded body
    // before it is embossed; the other way round the relief would be worked out on the square
    // sheet.
    wall.keepInside(mask);
    emboss(wall, 3, 0.7);
    canvas.draw(wall);
    canvas.fill(box(6, sill - 2, width - 12, 3.5), ornaments::gilding(sill - 2, sill + 2));
    ornaments::wire(canvas, body, 3);
}

/** A drum stool with a cushion; (x, y) is the middle of its foot. */
void stool(Canvas& canvas, double x, double y, double size) {
    // A path can be a function that draws with a cairo pen. The foot is 0.72 of size wide and the
    // top 0.8; the control points at 0.56 push the sides out to about 0.515 from the middle, which
    // gives the drum its belly.
    const auto drum = [=](cairo_t* pen) {
        cairo_move_to(pen, x - size * 0.36, y);
        cairo_curve_to(pen, x - size * 0.56, y - size * 0.22, x - size * 0.56, y - size * 0.4,
                       x - size * 0.4, y - size * 0.62);
        cairo_line_to(pen, x + size * 0.4, y - size * 0.62);
        cairo_curve_to(pen, x + size * 0.56, y - size * 0.4, x + size * 0.56, y - size * 0.22,
                       x + size * 0.36, y);
        cairo_close_path(pen);
    };
    canvas.fill(oval(x, y, size * 0.6, size * 0.07), black.fade(0.5));
    interiors::solid(canvas, drum,
                     Paint::across(x - size / 2, x + size / 2,
                                   {night, lacquer.mix(vermilion, 0.3), lacquer, night}),
                     size * 0.06);
    for (const double side : {-0.24, 0.0, 0.24})
        canvas.fill(oval(x + side * size, y - size * 0.31, size * 0.08, size * 0.17),
                    night.fade(0.75));
    for (const double high : {0.06, 0.56})
        canvas.stroke(line(x - size * 0.43, y - size * high, x + size * 0.43, y - size * high),
                      size * 0.035, gold.mix(bronze, 0.3));
    interiors::solid(canvas, box(x - size * 0.5, y - size * 0.8, size, size * 0.2, size * 0.1),
                     Paint::down(y - size * 0.8, y - size * 0.6, {jade, deepJade}), size * 0.06);
}

/** A place that nobody has taken yet: a stool beside a small light, which is at the right or, in
 *  every other place, at the left. */
void freeSeat(Canvas& canvas, double sill, double side) {
    seat(canvas, sill, 0.22);
    // side is 1 or -1 and swaps the two things about the middle. In a card 216 wide the offset is
    // 36.72, so with 1 the lantern hangs at about x 145 and the stool stands at 71.
    const double x = canvas.width() / 2.0, aside = side * canvas.width() * 0.17;
    const double room = std::min(sill, double(canvas.width())); // for things, also in a tall card
    const double size = room * (side > 0 ? 0.3 : 0.24), cord = sill * (side > 0 ? 0.12 : 0.26);
    // Cord and lantern share a layer, so that they fade to 0.6 as one drawing.
    Canvas light = canvas.blank();
    light.stroke(line(x + aside, 8, x + aside, cord), 1.5, bronze);
    lantern(light, x + aside, cord + size * 0.5, size, 0.2);
    canvas.draw(light, 0.6);
    stool(canvas, x - aside, sill - 8, room * 0.42);
}

/** The guild's house in faint ink, at the foot of its announcement. */
void guildHouse(Canvas& canvas) {
    const double width = canvas.width(), foot = canvas.height() - 6;
    const Colour ground = bronze.mix(night, 0.5);
    // The strengths multiply: a hill at 0.35 on the layer comes out at 0.14 on the canvas, because
    // the whole layer is drawn at 0.4.
    Canvas drawing = canvas.blank();
    drawing.fill(outline("M0 96 C30 70 44 40 70 44 C96 50 100 74 130 78 L130 96 Z"),
                 ground.fade(0.35));
    drawing.fill(outline("M150 96 C176 76 196 34 218 40 C238 46 244 80 260 86 L260 96 Z"),
                 ground.fade(0.3));
    // The first entry names the type that the bare lists after it take on. The tall house is
    // painted first, so the lower ones stand in front of it.
    for (const auto& [x, tall, storeys] :
         {std::tuple{132.0, 84.0, 3}, {84.0, 46.0, 1}, {182.0, 46.0, 1}})
        pagoda(drawing, x, foot, tall, storeys, ground, 0.5);
    drawing.fill(box(10, foot - 1, width - 20, 2), ground.fade(0.6));
    canvas.draw(drawing, 0.4);
}

} // namespace

static const Room meetingPlaces([]() -> Pictures {
    const auto card = [](const char* name, int width, int height, const char* purpose, auto paint,
                         double sill) {
        // paint and sill are copied into the function, because it outlives this call.
        return Picture{name, width, height, purpose,
                       [paint, sill](Canvas& canvas) { paint(canvas, sill); }};
    };
    const auto taken = [](Canvas& canvas, double sill) { seat(canvas, sill, 1); };
    const auto isFree = [](Canvas& canvas, double sill) { freeSeat(canvas, sill, 1); };
    const auto isAlsoFree = [](Canvas& canvas, double sill) { freeSeat(canvas, sill, -1); };
    return {{"place/terrace", kWidest, 960, "background of friends and chat", terrace},
            card("place/friend_card", 216, 196, "a player in the list of friends", taken, 114),
            card("place/friend_seat", 216, 196, "room for a friend", isFree, 152),
            card("place/friend_seat2", 216, 196, "room for a friend, beside it", isAlsoFree, 152),
            card("place/member_card", 200, 236, "a member of the guild", taken, 164),
            {"guild/house", 260, 100, "drawing on the guild's announcement", shining(guildHouse)},
            card("place/member_seat", 200, 236, "room for a member", isFree, 190),
            card("place/member_seat2", 200, 236, "room for a member, beside it", isAlsoFree, 190)};
});
