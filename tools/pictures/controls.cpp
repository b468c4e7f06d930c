/*
 * Paints the game's tabs, switches, bars, badges and frames, and lists them with name, size and
 * purpose for a Room at the end. The painters share no state: each draws on the canvas it is
 * given, with measures taken from it or with fixed numbers that fit the listed size, so the two
 * must be changed together. Many lay down a dark glow first, then build the solid part on a blank
 * canvas, emboss it and draw it on top.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

static void tab(Canvas& canvas, bool chosen) {
    const double width = canvas.width(), height = canvas.height();
    // Its lower edge is outside the picture, so that it looks attached to the panel.
    const Path body = plaque(6, 6, width - 12, height + 20, 12);
    glow(canvas, body, 3, black.fade(0.6));
    if (chosen)
        canvas.fill(body, Paint::down(6, height, {0xffe3a0, 0xdfa04a, 0xb87535}));
    else
        canvas.fill(body, Paint::down(6, height, {slate.mix(dusk, 0.4), slate, ink}));
    canvas.stroke(body, 2, chosen ? Paint(paleGold) : Paint(bronze.mix(gold, 0.4)));
    canvas.fill(box(22, 9, width - 44, 1.5), white.fade(chosen ? 0.6 : 0.2));
}

static void switchTrack(Canvas& canvas) {
    // Half of the body's height, so that the ends are full half circles: a height of 44 gives 19
    // for a body 38 high.
    const double width = canvas.width(), height = canvas.height(), radius = height / 2 - 3;
    const Path body = box(3, 3, width - 6, height - 6, radius);
    // Jade is at the left, so it is uncovered while the slider lies at the right; in the other
    // position the dark end shows.
    canvas.fill(body, Paint::across(0, width, {jade, deepJade, ink, night}));
    glow(canvas, body, 3, black.fade(0.7), 4);
    ornaments::wire(canvas, body, 2);
}

static void knob(Canvas& canvas, double x, double y, double radius, const Colour& light,
                 const Colour& dark) {
    // The shadow lies 2 px lower. Callers put the centre 1 px above the middle of the picture to
    // leave room for it: y is 9 in a height of 20, and 11 in 24.
    glow(canvas, disc(x, y + 2, radius), 2.5, black.fade(0.8));
    // emboss() takes a whole canvas and no shape, so the bead gets a canvas of its own; on the
    // shared one the relief would take in the shadow as well.
    Canvas bead = canvas.blank();
    // The light's centre is about 0.6 radii up and left of the middle. The far rim is therefore
    // 1.6 radii away from it, just where the gradient arrives at the dark colour.
    bead.fill(disc(x, y, radius), Paint::around(x - radius / 3, y - radius / 2, radius * 1.6,
                                                {light, light.mix(dark, 0.5), dark}));
    emboss(bead, radius / 5, 0.9);
    canvas.draw(bead);
    canvas.fill(oval(x - radius * 0.25, y - radius * 0.45, radius * 0.4, radius * 0.22),
                white.fade(0.55));
}

static void switchSlider(Canvas& canvas) {
    const Path body = box(5, 5, 54, 33, 16);
    glow(canvas, moved(body, 0, 2), 2, black.fade(0.8));
    Canvas bead = canvas.blank();
    bead.fill(body, Paint::down(5, 38, {0xffe3a0, 0xdfa04a, 0xb87535}));
    emboss(bead, 3, 0.9);
    canvas.draw(bead);
}

static void checkBox(Canvas& canvas) {
    const Path body = plaque(4, 4, 36, 36, 5);
    glow(canvas, body, 2, black.fade(0.7));
    canvas.fill(body, Paint::down(4, 40, {night, slate}));
    ornaments::wire(canvas, body, 2.2);
}

static void checkMark(Canvas& canvas) {
    // A closed shape to be filled, so that the mark can swell and taper. Its coordinates fit the
    // 44 by 44 of the check box, so the two pictures can be laid on each other without an offset.
    const Path stroke = outline("M9 22 C13 25 16 29 19 34 C23 22 30 13 40 6 C32 16 25 27 21 40 Q18 "
                                "42 16 39 C14 33 11 27 7 25 Z");
    glow(canvas, stroke, 3, ember.fade(0.9));
    Canvas mark = canvas.blank();
    mark.fill(stroke, Paint::down(6, 40, {paleGold, gold}));
    emboss(mark, 1.5, 0.8);
    canvas.draw(mark);
}

static void textField(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = box(2, 2, width - 4, height - 4, 7);
    canvas.fill(body, Paint::down(0, height, {night.fade(0.92), ink.fade(0.88), slate.fade(0.85)}));
    glow(canvas, moved(body, 0, 0), 3, black.fade(0.6), 3);
    canvas.stroke(body, 1.6, Paint::down(0, height, {bronze, gold}));
}

static void progressTrack(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    // In a height of 28 the hollow, which begins 4 px inside, is 20 high, the height of the
    // progress_fill pictures. Change one and the other must follow.
    const Path body = box(3, 3, width - 6, height - 6, height / 2 - 3);
    canvas.fill(body, Paint::down(0, height, {night, ink}));
    ornaments::wire(canvas, body, 2.4);
}

/** Glowing liquid; its right end is bright so that the progress can be seen to move. */
static void progressFill(Canvas& canvas, const Colour& light, const Colour& middle,
                         const Colour& dark) {
    const double width = canvas.width(), height = canvas.height();
    Canvas bar = canvas.blank();
    bar.fill(box(0, 0, width, height, height / 2),
             Paint::across(0, width, {dark, middle, middle.mix(light, 0.6)}));
    emboss(bar, height / 4, 0.8);
    canvas.draw(bar);
    // The shine covers the straight part between the round ends: at 600 by 20 it starts at 10 and
    // is 580 wide. A bar must be wider than high, or nothing is left for it.
    canvas.fill(box(height / 2, height * 0.16, width - height, height * 0.24, height * 0.12),
                white.fade(0.35));
}

static void scrollHint(Canvas& canvas, bool downward) {
    const Path chevrons = outline(downward ? "M12 8 L28 18 L44 8 M12 18 L28 28 L44 18"
                                           : "M12 18 L28 8 L44 18 M12 28 L28 18 L44 28");
    glow(canvas, chevrons, 3, black.fade(0.8), 6);
    // The chevron in front is the brighter one: the lower for down, the upper for up.
    canvas.stroke(
        chevrons, 3.5,
        Paint::down(6, 30, {paleGold.fade(downward ? 0.5 : 1), paleGold.fade(downward ? 1 : 0.5)}));
}

static void separator(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2;
    // The outline runs from -1 to 1, so the last two numbers are half extents: a diamond 400 long
    // and 2.8 thick in the middle, which tapers to a point at both ends.
    canvas.fill(stretched(outline("M-1 0 L0 -1 L1 0 L0 1 Z"), middle, 8, middle, 1.4),
                Paint::across(0, width, {gold.fade(0), gold, gold, gold.fade(0)}));
    Canvas gem = canvas.blank();
    gem.fill(star(middle, 8, 7, 7, 2), ornaments::gilding(1, 15));
    emboss(gem, 1.5);
    canvas.draw(gem);
}

static void badge(Canvas& canvas, const std::string& text, const Colour& light,
                  const Colour& dark) {
    const double width = canvas.width(), height = canvas.height();
    const Path body =
        stretched(outline("M0 0 L1 0 L0.9 0.5 L1 1 L0 1 Z"), 4, 4, width - 8, height - 8);
    glow(canvas, moved(body, 0, 1.5), 2, black.fade(0.7));
    Canvas ribbon = canvas.blank();
    ribbon.fill(body, Paint::down(4, height - 4, {light, dark}));
    emboss(ribbon, 2, 0.8);
    canvas.draw(ribbon);
    canvas.stroke(body, 1, paleGold.fade(0.7));
    // The notch takes space at the right, so the text sits 3 px left of the middle: at 25 in a
    // width of 56, where the uncut part of the ribbon has its middle at 25.6.
    const Path letters = lettering(text, width / 2 - 3, height / 2, height * 0.58);
    glow(canvas, letters, 1.2, black.fade(0.8), 2);
    canvas.fill(letters, white);
}

/** A paper lantern, around which the spinner's light turns. */
static void spinner(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    // Each petal stands 36 degrees further and is a tenth more opaque, from 0.1 to 1. The
    // strongest ends up beside the faintest, and this jump makes the turning visible. The tips lie
    // 42 px from the middle, which leaves 6 px for the glow.
    for (int petal = 0; petal < 10; ++petal) {
        const double share = (petal + 1) / 10.0;
        const Path leaf = moved(outline("M0 -42 C9 -34 8 -24 0 -18 C-8 -24 -9 -34 0 -42 Z"), middle,
                                middle, 1, petal * 36);
        glow(canvas, leaf, 3, ember.fade(0.5 * share));
        canvas.fill(leaf,
                    Paint::around(middle, middle, 44,
                                  {vermilion.fade(share), gold.fade(share), paleGold.fade(share)}));
    }
}

static void qualityFrame(Canvas& canvas, const Colour& colour) {
    const Path edge = box(4, 4, 88, 88, 8);
    glow(canvas, edge, 4, colour.fade(0.9), 5);
    Canvas metal = canvas.blank();
    metal.stroke(edge, 5,
                 Paint::down(0, 96,
                             {colour.mix(white, 0.55), colour, colour.mix(night, 0.45),
                              colour.mix(white, 0.2)}));
    metal.fill(ornaments::corners(outline("M2 2 L20 2 L13 8 L8 13 L2 20 Z"), 96, 96),
               colour.mix(white, 0.3));
    emboss(metal, 2, 1);
    canvas.draw(metal);
}

/** A lacquered plate for the name of an item or a buddy of that quality. */
static void namePlate(Canvas& canvas, const Colour& colour) {
    const double width = canvas.width(), height = canvas.height();
    // Leaves 7 px free below but 5 above, for the shadow that is moved down by 2.
    const Path plate = plaque(5, 5, width - 10, height - 12, 9);
    glow(canvas, moved(plate, 0, 2), 2.5, black.fade(0.8));
    // A quarter of the quality's colour is left at the sides and a tenth in the middle, so the
    // plate stays dark under the name.
    canvas.fill(plate, Paint::across(5, width - 5,
                                     {colour.mix(night, 0.75), colour.mix(night, 0.9),
                                      colour.mix(night, 0.9), colour.mix(night, 0.75)}));
    ornaments::wire(canvas, plate, 2.4);
    canvas.stroke(plaque(10, 10, width - 20, height - 22, 7), 1.2, colour.fade(0.8));
}

static const Room controls([]() -> Pictures {
    // The type of `paint` is left open so that functions and lambdas both fit. Pictures outside
    // common/control/ are built without this helper, because it puts that folder before the name.
    const auto plain = [](const char* name, int width, int height, const char* purpose, auto paint,
                          Picture::Centre centre = {}) {
        return Picture{
            std::string("common/control/") + name, width, height, purpose, paint, centre};
    };
    // The four numbers that close some entries are left, top, width and height of the centre. It
    // leaves equal margins at both sides, as in tab: 36 + 48 + 36 = 120.
    Pictures pictures = {
        plain("tab", 120, 60, "tab", [](Canvas& canvas) { tab(canvas, false); }, {36, 26, 48, 20}),
        plain("tab_chosen", 120, 60, "the chosen tab", [](Canvas& canvas) { tab(canvas, true); },
              {36, 26, 48, 20}),
        plain("switch_track", 104, 44, "track of a switch; jade shows while it is on", switchTrack,
              {24, 18, 56, 8}),
        plain("switch_slider", 64, 44, "slider of a switch; carries its title in dark letters",
              switchSlider, {24, 18, 16, 8}),
        plain("check_box", 44, 44, "empty check box", checkBox),
        plain("check_mark", 44, 44, "mark that lies on the check box", checkMark),
        plain("text_field", 64, 48, "background of a text field", textField, {16, 16, 32, 16}),
        plain("progress_track", 64, 28, "track of a progress bar; its hollow begins 4 px inside",
              progressTrack, {20, 12, 24, 4}),
        plain("progress_fill", 600, 20, "filling of a progress bar",
              [](Canvas& canvas) { progressFill(canvas, paleGold, ember, vermilion); }),
        plain("progress_fill_jade", 600, 20, "the same for experience and stamina",
              [](Canvas& canvas) { progressFill(canvas, paleJade, jade, deepJade); }),
        plain("page_dot", 20, 20, "mark of another page",
              [](Canvas& canvas) { knob(canvas, 10, 9, 5, dusk, ink); }),
        plain("page_dot_chosen", 20, 20, "mark of the current page",
              [](Canvas& canvas) { knob(canvas, 10, 9, 7, paleGold, ember); }),
        plain("scroll_up", 56, 36, "more above", [](Canvas& canvas) { scrollHint(canvas, false); }),
        plain("scroll_down", 56, 36, "more below",
              [](Canvas& canvas) { scrollHint(canvas, true); }),
        plain("separator", 400, 16, "line between two parts of a panel", separator),
        plain("red_dot", 24, 24, "mark for something new",
              [](Canvas& canvas) { knob(canvas, 12, 11, 8, 0xff9a7a, vermilion); }),
        plain("badge_hot", 56, 28, "goods that many players buy",
              [](Canvas& canvas) { badge(canvas, "热", vermilion, 0x7c1d16); }),
        plain("badge_limited", 56, 28, "for a limited time",
              [](Canvas& canvas) { badge(canvas, "限", violet, 0x432a74); }),
        plain("badge_open", 56, 28, "running event",
              [](Canvas& canvas) { badge(canvas, "开", ember, vermilion); }),
        plain("badge_sale", 56, 28, "reduced",
              [](Canvas& canvas) { badge(canvas, "惠", jade, deepJade); }),
        plain("spinner", 96, 96, "turns while the player waits", spinner),
    };
    struct Arrow {
        const char* name;
        double degrees;
    };
    // The first element names its type, from which the compiler deduces that of the list. The
    // angle is copied into the painter, because the list is gone after the loop.
    for (const auto& [name, degrees] : {Arrow{"arrow_left", 0}, {"arrow_right", 180}})
        pictures.push_back(plain(name, 56, 56, "turns a page", [turn = degrees](Canvas& canvas) {
            // The sign is symmetrical above and below, so half a turn mirrors it. It is turned
            // before it is gilded and embossed, so both arrows get their light from the same side.
            const Path sign = moved(outline("M-14 0 L8 -19 L4 -6 L4 6 L8 19 Z"), 28, 28, 1, turn);
            glow(canvas, sign, 4, black.fade(0.9));
            Canvas metal = canvas.blank();
            metal.fill(sign, ornaments::gilding(8, 48));
            emboss(metal, 3);
            canvas.draw(metal);
        }));
    // The texts are literals, which live as long as the program, so a painter may keep a copy of
    // the bare pointers.
    struct Ribbon {
        const char* name;
        const char* text;
        Colour light, dark;
    };
    for (const Ribbon& ribbon : {Ribbon{"state0", "流畅", 0x58b98b, deepJade},
                                 {"state1", "繁忙", gold, bronze},
                                 {"state2", "爆满", 0xe4694d, 0x8c2418},
                                 {"state3", "维护", ash, 0x39444c},
                                 {"special1", "新服", ember, vermilion},
                                 {"special2", "推荐", violet, 0x432a74}})
        pictures.push_back(
            {std::string("server/") + ribbon.name, 76, 32, "state of a game server",
             [ribbon](Canvas& canvas) { badge(canvas, ribbon.text, ribbon.light, ribbon.dark); }});
    const Colour qualities[] = {ash,      0xd5dbd6, jade.mix(0x59d068, 0.5), azure, violet,
                                0xf09a34, 0xe0442f};
    // The bound must equal the length of the array above. The colour is copied into the painter,
    // since the array ends with this function.
    for (int quality = 0; quality < 7; ++quality)
        pictures.push_back(
            {"common/quality/q" + std::to_string(quality), 96, 96,
             "frame of an item of this quality",
             [colour = qualities[quality]](Canvas& canvas) { qualityFrame(canvas, colour); }});
    // Not the same scale as the frames: the near-white step is absent here, so azure is name2 but
    // q3. Equal numbers do not mean equal colours.
    const Colour names[] = {ash, jade.mix(0x59d068, 0.5), azure, violet, gold, 0xf08034};
    for (int quality = 0; quality < 6; ++quality)
        pictures.push_back(
            {"common/quality/name" + std::to_string(quality),
             256,
             48,
             "background of the name of an item or a buddy of this quality",
             [colour = names[quality]](Canvas& canvas) { namePlate(canvas, colour); },
             {110, 10, 36, 28}});
    return pictures;
});
