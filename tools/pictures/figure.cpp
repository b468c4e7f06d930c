/*
 * Paints a half-length portrait by stacking shapes from back to front: what lies behind the body,
 * the face, the robe, the armour, then hair and jewels. Nearly every piece goes through one
 * routine that casts a shadow on what is already there, draws a contour and adds a surface. The
 * figure is built on a canvas of its own, whose painted area serves as the mask for those shadows
 * and for the light along the edge. That light and the grain therefore come last, once the outline
 * is complete.
 */
#include "tools/pictures/figure.h"

#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"

#include <cmath>

using namespace palette;

// Length of one upright unit of the pen in pixels, without the pen's offset: a pen scaled by 2
// gives 2. Measuring upright keeps the result the same when a figure is narrowed sideways only.
static double pixelsPerUnit(const Canvas& canvas) {
    double across = 0, down = 1;
    cairo_user_to_device_distance(canvas.pen(), &across, &down);
    return down;
}

/** Strands of hair or folds of cloth: bands of light and shade that fall downwards. */
static void weave(Canvas& piece, Surface surface, double scale) {
    // The noise is stretched far more in length than in width, 90 to 3.2 for hair, and that turns
    // its spots into falling strands.
    const double width = (surface == Surface::hair ? 3.2 : 26) * scale,
                 length = (surface == Surface::hair ? 90 : 170) * scale;
    const double strength = surface == Surface::hair ? 0.42 : 0.5;
    Canvas bands = piece.blank();
    bands.eachPixel([&](int x, int y, uint32_t& pixel) {
        // Shifts the sampling point sideways by a slowly changing amount, so the bands bend
        // instead of running straight.
        const double sway =
            14 * scale *
            noise(static_cast<float>(x / (60 * scale)), static_cast<float>(y / (60 * scale)), 4);
        // The sign of the band picks light or shade, and its distance from zero the strength.
        // Shade counts more: for hair, -0.2 gives night at 0.2 * 1.8 * 0.42 * 2 = 0.30, while 0.2
        // gives white at only 0.13. The cap of 0.8 lets the colour of the piece show through.
        const double band = cloudNoise(static_cast<float>((x + sway) / width),
                                       static_cast<float>(y / length), 9, 2) -
                            0.5;
        pixel = toPixel(
            (band > 0 ? white : night)
                .fade(std::min(std::abs(band) * (band > 0 ? 0.8 : 1.8) * strength * 2, 0.8)));
    });
    // The bands were computed for the whole canvas, so they must be cut to the piece before they
    // are drawn on it.
    bands.keepInside(piece);
    piece.draw(bands);
}

/** Lays a piece on the figure: it shades what lies below and has an ink contour. */
static void lay(Canvas& canvas, const Layer& layer) {
    std::vector<Path> halves = {outline(layer.shape)};
    if (layer.twice) halves.push_back(mirrorImage(halves[0], 200));
    // Paints both halves, widened by the given amount. A filled shape also gets a stroke when it
    // is widened; a stroked one just gets a thicker stroke and is not filled. With a thickness of
    // 5, a widening of 1.6 strokes at 6.6.
    const auto paint = [&](Canvas& target, const Paint& colour, double more) {
        for (const Path& half : halves) {
            if (layer.thickness + more > 0) target.stroke(half, layer.thickness + more, colour);
            if (layer.thickness == 0) target.fill(half, colour);
        }
    };
    const double scale = pixelsPerUnit(canvas);

    // The shadow is kept to what the canvas already holds, so a first piece on an empty canvas
    // casts none. It has to be drawn before the piece, which would otherwise be darkened by its
    // own shadow.
    Canvas shade = canvas.blank();
    paint(shade, night.fade(0.55), 4);
    blur(shade, 6 * scale);
    shade.keepInside(canvas);
    canvas.draw(shade, 1, 0, 5 * scale);

    const Colour& colour = layer.colour;
    // A stroke lies half on each side of its path, so of the 1.6 about 0.8 stays visible around
    // the piece drawn over it. Both halves get their contour first, so the piece also hides the
    // line where they meet.
    paint(canvas, colour.mix(night, layer.surface == Surface::hair ? 0.55 : 0.8), 1.6);
    Canvas piece = canvas.blank();
    // The light is centred at a fixed point of the field, up and to the left, and not on the
    // shape, so separate pieces look lit from one side.
    paint(piece,
          Paint::around(
              130, 60, 580,
              {colour.mix(white, 0.32), colour, colour.mix(night, 0.35), colour.mix(night, 0.75)}),
          0);
    if (layer.surface == Surface::hard)
        emboss(piece, (layer.thickness > 0 ? 2 : 5) * scale, 1);
    else
        weave(piece, layer.surface, scale);
    if (layer.surface == Surface::cloth) emboss(piece, 7 * scale, 0.35);
    canvas.draw(piece);
}

// One eye, drawn for side 1 and mirrored by a negative scale for side -1. The centres lie 26 units
// from the middle line, at 174 and 226.
static void eye(Canvas& canvas, const Figure& figure, double side) {
    const double x = 200 + side * 26, y = 176;
    cairo_t* pen = canvas.pen();
    cairo_save(pen);
    cairo_translate(pen, x, y);
    cairo_scale(pen, side * (figure.female ? 1.16 : 1.04), figure.female ? 1.32 : 0.96);
    const Path ball = outline("M-15 3 C-9 -7 8 -10 16 -3 C12 7 -4 10 -15 3 Z");
    canvas.fill(ball, Paint::down(-9, 8, {Colour(0xb9b4b8), Colour(0xfaf5ef)}));
    // The clip keeps the iris and pupil within the eyeball. It needs its own save and restore, or
    // the lids and lashes below would be cut off as well.
    cairo_save(pen);
    ball(pen);
    cairo_clip(pen);
    canvas.fill(oval(1, -0.5, 7.6, 9), Paint::down(-9, 9,
                                                   {figure.eyes.mix(night, 0.8), figure.eyes,
                                                    figure.eyes.mix(white, 0.55)}));
    canvas.fill(oval(1, -1, 3.3, 4.4), night);
    cairo_restore(pen);
    // The term with side undoes the mirroring: the highlight sits at -1 or 3 against a pupil at 1,
    // which puts it left of the pupil in both eyes.
    canvas.fill(disc(side * -2 + 1, -4, 2.1), white);
    canvas.fill(outline("M-17 4 C-10 -9 8 -13 20 -7 C18 -5 17 -4 16 -2 C8 -8 -8 -6 -17 4 Z"),
                night);
    canvas.stroke(outline("M-10 7 C-3 9.5 6 8 11 4"), 0.9, Colour(0x7a4a3c).fade(0.7));
    canvas.stroke(outline("M-13 -8 C-4 -14 8 -15 15 -11"), 0.9, Colour(0x9a6a58).fade(0.6));
    cairo_restore(pen);
    const Path brow = figure.female
                          ? outline("M-15 -22 C-4 -28 8 -28 18 -22 C8 -25 -4 -25 -15 -22 Z")
                          : outline("M-17 -14 C-6 -22 8 -26 21 -23 C10 -20 -4 -17 -16 -10 Z");
    // The brow is mirrored like the eye but not stretched with it, so changing the eye's scale
    // leaves the brow alone.
    cairo_save(pen);
    cairo_translate(pen, x, y);
    cairo_scale(pen, side, 1);
    canvas.fill(brow, figure.hair.mix(night, 0.6));
    cairo_restore(pen);
}

static void face(Canvas& canvas, const Figure& figure) {
    lay(canvas, {Surface::hard, figure.skin.mix(bronze, 0.12),
                 "M180 214 L221 214 C220 250 226 268 246 280 L200 330 L154 280 C174 268 180 250 "
                 "180 214 Z"});
    const char* cheek = figure.female ? "M199 104 C236 104 254 132 251 170 C249 194 236 214 221 "
                                        "228 C213 235 207 239 199 239 Z"
                                      : "M199 104 C238 104 255 132 253 170 C252 194 245 210 230 "
                                        "227 C220 238 210 244 199 244 Z";
    // Half a face, mirrored. It begins at 199, one unit beyond the middle line at 200, so the
    // halves overlap and leave no seam.
    lay(canvas, {Surface::hard, figure.skin, cheek, 0, true});
    for (const double side : {-1.0, 1.0}) {
        canvas.fill(disc(200 + side * 33, 200, 20),
                    Paint::around(200 + side * 33, 200, 20,
                                  {Colour(0xe8806a).fade(figure.female ? 0.4 : 0.15),
                                   Colour(0xe8806a).fade(0)}));
        eye(canvas, figure, side);
    }
    canvas.fill(outline("M198 190 C203 198 207 205 203 209 C200 211 197 210 195 208 C200 207 201 "
                        "201 198 190 Z"),
                Colour(0xb87860).fade(0.55));
    canvas.fill(outline("M187 221 C193 218 197 219 200 220 C203 219 207 218 213 221 C207 224 193 "
                        "224 187 221 Z"),
                figure.female ? Colour(0xb8323a) : Colour(0xa0604e));
    canvas.fill(outline("M189 222 C195 224 205 224 211 222 C207 229 193 229 189 222 Z"),
                figure.female ? Colour(0xdc5a58) : Colour(0xc98a74));
}

/** A robe that closes to the right, with wide sleeves and a sash. */
static void robe(Canvas& canvas, const Figure& figure) {
    using enum Surface;
    // The order is what closes the robe: the fourth panel covers the trim before it, the next trim
    // edges that panel, and the sash, from 434 down, hides the ends of both at 446.
    const Layer layers[] = {
        {cloth, figure.robe,
         "M160 268 C130 282 104 292 92 320 L84 570 L316 570 L308 320 C296 292 270 282 240 268 L200 "
         "372 Z"},
        {cloth, white.mix(agedPaper, 0.3),
         "M163 258 L200 348 L237 258 L248 264 L202 380 L152 264 Z"},
        {cloth, figure.trim,
         "M250 256 C228 300 192 366 166 446 L138 438 C164 362 204 296 226 252 Z"},
        {cloth, figure.robe, "M146 268 C178 304 214 372 238 446 L96 446 L100 300 Z"},
        {cloth, figure.trim,
         "M150 256 C172 300 208 366 234 446 L262 438 C236 362 196 296 174 252 Z"},
        {cloth, figure.sash,
         "M100 434 C160 448 240 448 300 434 L302 488 C240 502 160 502 98 488 Z"},
        {cloth, figure.sleeve,
         "M266 276 C306 282 332 306 340 350 C352 420 368 490 384 570 L300 570 C304 500 296 420 286 "
         "372 C280 336 272 310 258 288 Z",
         0, true},
    };
    for (const Layer& layer : layers) lay(canvas, layer);
}

/** Light of the figure's spirit along its right edge. */
static void rim(Canvas& canvas, const Colour& colour) {
    const double scale = pixelsPerUnit(canvas);
    Canvas light = canvas.blank();
    // Light fills the canvas, is cut to the figure, and then loses what a shifted copy of the
    // figure covers, which leaves a strip along one edge. The blur spreads beyond the outline,
    // hence the second cut.
    light.cover(colour.mix(white, 0.35));
    light.keepInside(canvas);
    light.keepOutside(canvas, -4 * scale, 3 * scale);
    blur(light, 2 * scale);
    light.keepInside(canvas);
    canvas.draw(light, 0.85);
}

void paintFigure(Canvas& canvas, const Figure& figure) {
    Canvas body = canvas.blank();
    for (const Layer& layer : figure.behind) lay(body, layer);
    face(body, figure);
    cairo_t* pen = body.pen();
    cairo_save(pen);
    // Narrows the shoulders of a woman about the middle line: 100 moves to 114, while 200 stays.
    // This reaches the robe and armour only; the restore below brings the front pieces back to the
    // width of the face.
    if (figure.female) {
        cairo_translate(pen, 200, 0);
        cairo_scale(pen, 0.86, 1);
        cairo_translate(pen, -200, 0);
    }
    robe(body, figure);
    for (const Layer& layer : figure.armour) lay(body, layer);
    cairo_restore(pen);
    for (const Layer& layer : figure.front) lay(body, layer);
    rim(body, figure.aura);
    grain(body, 0.03);
    canvas.draw(body);
}
