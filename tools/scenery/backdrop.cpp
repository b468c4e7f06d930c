/*
 * Paints what lies behind the ground of a map: the sky, far and near scenery, and mist. For the
 * parts of a stage that name such a layer, addBackdrop sets the scale and the picture path and
 * stores a function under that path, so the painting waits until this function is called. It then
 * makes a canvas, wraps it in a Backcloth and hands it to the sky, the mist or a painter chosen by
 * title, whose work finally sinks into haze. Settings come in map pixels and are divided by the
 * scale of the layer. On a still map the other layers are folded into the sky, which needs their
 * functions to be stored first.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/paths.h"
#include "tools/scenery/backcloth.h"
#include "tools/scenery/stage.h"

#include <cmath>
#include <utility>

using namespace palette;

namespace {

// The foot lies 30 map pixels below the horizon, where sink() covers it later. `aside` is already
// in pixels of the canvas and size() returns the same unit, so the two can be added.
void peaks(const Backcloth& cloth, const Colour& rock) {
    landscape::mountains(cloth.canvas, {cloth.horizon + 30 / cloth.scale, cloth.size("rise", 300),
                                        cloth.size("width", 190), rock, cloth.light.haze,
                                        cloth.aside + cloth.size("open", 640), cloth.seed, 0.5});
}

/** Tree trunks across the whole width, which fade into the mist. */
void trunks(const Backcloth& cloth, const Colour& rock) {
    // The order of the calls to `chance` is part of the picture: one more or one less changes all
    // that is placed after it.
    Chance chance(cloth.seed);
    const double step = cloth.size("width", 46);
    for (const double depth : {0.62, 0.34, 0.0}) {
        // The blur takes in the whole canvas, so it has to come before the next row is painted.
        // The row at 0.62 is blurred by 3.04 and then by 1, the one at 0.34 by 1 alone, and the
        // front row stays sharp.
        if (depth < 0.5) blur(cloth.canvas, 6 * depth + 1); // what is further back
        // Starts and ends one step outside the canvas, so that trunks standing beyond an edge
        // still reach into the picture.
        for (double x = -step; x < cloth.canvas.width() + step;
             x += step * chance.between(0.5, 1.5)) {
            // Nearer trunks are thicker: with a step of 46 and a depth of 0, half a trunk measures
            // about 6 to 14 pixels, at 0.62 about half of that.
            const double half = step * chance.between(0.1, 0.24) * (1.3 - depth),
                         lean = chance.between(-30, 30);
            const Colour bark = rock.mix(cloth.light.haze, depth);
            cloth.canvas.fill(
                [&](cairo_t* pen) {
                    // The trunk runs from below the horizon to above the upper edge, so neither
                    // end is seen once the haze is laid over its foot. It widens to 1.5 times at
                    // the root.
                    cairo_move_to(pen, x - half * 1.5, cloth.horizon + 30);
                    cairo_curve_to(pen, x - half, cloth.horizon * 0.7, x - half + lean,
                                   cloth.horizon * 0.3, x - half + lean, -10);
                    cairo_line_to(pen, x + half + lean, -10);
                    cairo_curve_to(pen, x + half + lean, cloth.horizon * 0.3, x + half,
                                   cloth.horizon * 0.7, x + half * 1.5, cloth.horizon + 30);
                },
                Paint::across(x - half, x + half + lean,
                              {bark.mix(cloth.light.haze, 0.35), bark, bark.mix(night, 0.25)}));
        }
    }
}

/** Roofs of a town with lit windows, small and many. */
void roofs(const Backcloth& cloth, const Colour& rock) {
    Chance chance(cloth.seed);
    const double unit = cloth.size("width", 120), lit = number(cloth.wish, "lit", 1);
    for (const double depth : {0.5, 0.22, 0.0})
        for (double x = -unit / 2; x < cloth.canvas.width() + unit;
             x += unit * chance.between(0.62, 1.15)) {
            // Rows further back take on more haze and stand higher, so that they look out above
            // those in front: with a unit of 120, the row at 0.5 stands 84 pixels higher than the
            // front row.
            const Colour shade = rock.mix(cloth.light.haze, depth);
            const double half = unit * chance.between(0.34, 0.5),
                         foot = cloth.horizon + 26 / cloth.scale - depth * unit * 1.4;
            const double tall = unit * chance.between(0.35, 0.85), top = foot - tall;
            if (chance.between(0, 1) < number(cloth.wish, "towers", 0.06)) {
                // Its tip stays in the picture, because high displays show more sky above it.
                landscape::pagoda(cloth.canvas, x, foot,
                                  std::min(unit * chance.between(1.7, 2.5), foot * 0.93), 5, shade,
                                  lit * 0.8);
                // A tower replaces the whole house. The step to the next x still happens, because
                // it belongs to the loop.
                continue;
            }
            // The wall goes on for one unit below its foot, which leaves no gap under the house.
            // It is narrower than the roof, whose eaves reach out to 1.22 of `half` against 0.8
            // here.
            cloth.canvas.fill(box(x - half * 0.8, top, half * 1.6, tall + unit), shade);
            cloth.canvas.fill(
                stretched(outline("M-1.22 0.02 C-0.9 0 -0.72 -0.2 -0.6 -0.5 L0.6 -0.5 C0.72 -0.2 "
                                  "0.9 0 1.22 0.02 L1 0.14 L-1 0.14 Z"),
                          x, top, half, half * 0.9),
                Paint::down(top - half * 0.5, top + half * 0.1,
                            {shade.mix(cloth.light.haze, 0.35), shade.mix(night, 0.3)}));
            // The panes begin at -0.65, -0.29, 0.07 and 0.43 of `half` from the middle and are 0.2
            // wide, so the last ends at 0.63, inside the wall. With `lit` at 0 no window is lit.
            for (int pane = 0; pane < 4; ++pane)
                if (chance.between(0, 1) < 0.6 * lit) {
                    const double left = x + (pane - 1.8) * half * 0.36;
                    cloth.canvas.fill(
                        disc(left + 4, top + tall * 0.4, unit * 0.14),
                        Paint::around(left + 4, top + tall * 0.4, unit * 0.14,
                                      {cloth.light.lamp.fade(0.45), cloth.light.lamp.fade(0)}));
                    // Painted after its glow, which would otherwise veil it. Windows further back
                    // are fainter, at half strength in the last row.
                    cloth.canvas.fill(box(left, top + tall * 0.28, half * 0.2, half * 0.28),
                                      paleGold.mix(cloth.light.lamp, 0.5).fade(1 - depth));
                }
        }
}

/** A tooth of rock below the height `root`, or a pillar from there to the ground. */
void hangingRock(const Backcloth& cloth, double x, double root, double half, double reach,
                 bool pillar, const Colour& stone) {
    // `tall` shapes a pillar and `reach` a tooth; a pillar ignores `reach`, because it has to end
    // at the ground.
    const double foot = cloth.horizon + 40, tall = foot - root;
    cloth.canvas.fill(
        [&](cairo_t* pen) {
            cairo_move_to(pen, x - half * 1.6, root);
            if (pillar) {
                cairo_curve_to(pen, x - half * 0.5, root + tall * 0.3, x - half * 0.4,
                               root + tall * 0.7, x - half * 1.2, foot);
                cairo_line_to(pen, x + half * 1.2, foot);
                cairo_curve_to(pen, x + half * 0.4, root + tall * 0.7, x + half * 0.5,
                               root + tall * 0.3, x + half * 1.6, root);
            } else {
                // The two sides bend differently, so that the tooth does not look like an even
                // cone. Its tip is at x, `reach` below the root.
                cairo_curve_to(pen, x - half * 0.5, root + reach * 0.2, x - half * 0.1,
                               root + reach * 0.6, x, root + reach);
                cairo_curve_to(pen, x + half * 0.2, root + reach * 0.6, x + half * 0.6,
                               root + reach * 0.25, x + half * 1.6, root);
            }
        },
        Paint::across(x - half, x + half,
                      {stone.mix(cloth.light.haze, 0.4), stone, stone.mix(night, 0.5)}));
}

/** Teeth of rock from the roof of a cave and pillars between them. Above the usual view, they hang
 *  over each other up to the edge. */
void cave(const Backcloth& cloth, const Colour& rock) {
    // Three layers of stone are painted from back to front, each with its roof, then its hanging
    // teeth and pillars, then the rocks on the ground.
    Chance chance(cloth.seed);
    const double step = cloth.size("width", 110), drop = cloth.size("rise", 240);
    const double width = cloth.canvas.width();
    for (const double depth : {0.55, 0.25, 0.0}) {
        const Colour stone = rock.mix(cloth.light.haze, depth);
        cloth.canvas.fill(box(0, 0, width, cloth.top), stone);
        // Goes upwards from the lower edge of the roof, so higher rows are painted over the roots
        // of lower ones. With `top` at 100 and `drop` at 240, the roots are 95, 35, -25, -85, -145
        // and -205.
        for (double root = cloth.top - 5; root > -drop; root -= drop * 0.25)
            for (double x = -step; x < width + step; x += step * chance.between(0.35, 0.8)) {
                // Teeth further back are longer, by a factor of 1.25 against 0.7 in front, so that
                // they show below the nearer ones.
                const double half = step * chance.between(0.24, 0.5),
                             reach = drop * chance.between(0.35, 1) * (0.7 + depth);
                // With any `drop` of 4 or more, just the lowest row passes the first test, since
                // its root is 5 above `top` and the next is a quarter of `drop` higher. Higher
                // rows draw no random number here.
                const bool pillar = root + 6 > cloth.top && chance.between(0, 1) < 0.12;
                hangingRock(cloth, x, root - drop * chance.between(0, 0.25), half, reach, pillar,
                            stone);
            }
        for (double x = -step; x < width + step; x += step * chance.between(0.4, 1.1)) {
            const double half = step * chance.between(0.3, 0.6),
                         tall = drop * chance.between(0.1, 0.5);
            // Rocks that rise from the ground, at most half as tall as `drop`. Their foot is below
            // the horizon, so the haze hides the straight lower edge.
            cloth.canvas.fill(
                [&](cairo_t* pen) {
                    const double foot = cloth.horizon + 50 / cloth.scale;
                    cairo_move_to(pen, x - half, foot);
                    cairo_curve_to(pen, x - half * 0.3, foot - tall * 0.3, x - half * 0.1,
                                   foot - tall * 0.7, x, foot - tall);
                    cairo_curve_to(pen, x + half * 0.2, foot - tall * 0.6, x + half * 0.4,
                                   foot - tall * 0.2, x + half, foot);
                },
                Paint::across(x - half, x + half,
                              {stone.mix(cloth.light.haze, 0.35), stone, stone.mix(night, 0.5)}));
        }
    }
}

// For a layer that shall show nothing but its haze, which is still laid over the empty canvas.
void nothing(const Backcloth&, const Colour&) {}

using Painter = void (*)(const Backcloth&, const Colour&);
// Finds the painter by the title of the wish and throws at the place of the wish if there is none.
Painter painter(const Entry& wish) {
    static const std::map<std::string, Painter> painters = {
        {"peaks", peaks}, {"trunks", trunks},    {"roofs", roofs},
        {"cave", cave},   {"shaft", paintShaft}, {"nothing", nothing}};
    const auto found = painters.find(title(wish));
    if (found == painters.end()) throw SourceError(wish.place, "unknown backdrop " + title(wish));
    return found->second;
}

void paintSky(const Backcloth& cloth) {
    Canvas& canvas = cloth.canvas;
    const Light& light = cloth.light;
    landscape::sky(canvas, light.zenith, light.horizon, cloth.horizon, cloth.seed);
    Chance chance(cloth.seed);
    // The wish counts the stars for the usual view, and a larger canvas gets more of them at the
    // same density. With a width of 1600, `aside` 160, horizon 500 and `top` 100, both divisors
    // are 0.8, and 64 stars become about 100.
    const double width = canvas.width(), usual = (width - 2 * cloth.aside) / width;
    const int stars = int(number(cloth.wish, "stars") / usual / (1 - cloth.top / cloth.horizon));
    for (int star = 0; star < stars; ++star) {
        const double x = chance.between(0, canvas.width()),
                     y = chance.between(0, cloth.horizon * 0.7);
        canvas.fill(disc(x, y, chance.between(0.6, 1.9)), moon.fade(chance.between(0.25, 0.9)));
    }
    // Without exactly three numbers there is no moon. The first two count from the corner of the
    // usual view, not of the canvas.
    if (const std::vector<double> place = numbers(cloth.wish, "moon"); place.size() == 3) {
        // The moon gets a canvas of its own, so that tint and blur leave the sky and the stars
        // alone.
        Canvas disc_ = canvas.blank();
        landscape::moon(disc_, cloth.aside + place[0], cloth.top + place[1], place[2]);
        if (find(cloth.wish, "tint")) {
            const Colour tint = colour(cloth.wish, "tint", white);
            disc_.eachPixel([&](int, int, uint32_t& pixel) {
                // Scales one channel and puts it back in its place: 200 with a share of 0.5
                // becomes 100. The product has to stay within 255, or it would spill into the next
                // channel. Alpha is kept, so the edge stays as soft as it was.
                const auto part = [&](int shift, double share) {
                    return uint32_t((pixel >> shift & 255) * share) << shift;
                };
                pixel = (pixel & 0xff000000) | part(16, tint.red) | part(8, tint.green) |
                        part(0, tint.blue);
            });
        }
        // Seen through water, it has no edge that could look out behind something.
        if (const double soft = cloth.size("soft", 0); soft > 0) blur(disc_, soft);
        canvas.draw(disc_);
    }
    grain(canvas, 0.02);
}

/** Fades into the haze towards the horizon and covers everything below it. */
void sink(const Backcloth& cloth, double above, double strength) {
    const Colour& haze = cloth.light.haze;
    // With the horizon at 600, `above` at 130 and a scale of 1, the haze begins at 470 and reaches
    // its full strength at 594, a little above the ground line.
    const double top = cloth.horizon - above / cloth.scale, foot = cloth.horizon - 6 / cloth.scale;
    cloth.canvas.fill(
        box(0, top, cloth.canvas.width(), foot - top),
        Paint::down(top, foot, {haze.fade(0), haze.fade(strength * 0.45), haze.fade(strength)}));
    // Has the same strength as the end of the fade, so no seam shows. The box is taller than what
    // is left, and the canvas cuts it off.
    cloth.canvas.fill(box(0, foot, cloth.canvas.width(), cloth.canvas.height()),
                      haze.fade(strength));
}

/** Paints the layers behind the ground into the picture of the sky. One opaque picture is decoded
 *  and drawn much faster than four, of which three are transparent. */
void flatten(Stage& stage, Files& files) {
    const std::string& sky = stage.layers[Stage::sky].background;
    if (sky.empty()) throw SourceError(stage.entry.place, "a still map needs a sky");
    // A reference into the map, which stays valid while other entries are taken out. Each round
    // replaces the function by one that first calls the previous one, so the order of the loop,
    // from far to near, is the order of painting.
    std::function<Canvas()>& paint = files.pictures[sky];
    for (const int index : {Stage::far, Stage::mist, Stage::near}) {
        // Leaves an empty layer behind, so that the stage no longer refers to a picture that is
        // taken out of the map below.
        const Stage::Layer layer = std::exchange(stage.layers[size_t(index)], {});
        if (layer.background.empty()) continue;
        paint = [below = paint, above = files.pictures.extract(layer.background).mapped(),
                 scale = layer.scale] {
            Canvas canvas = below();
            const Canvas picture = above();
            cairo_save(canvas.pen());
            // Brings the layer from its own pixels to those of the map. This fits a sky with a
            // scale of 1, which is its default.
            cairo_scale(canvas.pen(), scale, scale);
            cairo_set_source_surface(canvas.pen(), cairo_get_target(picture.pen()), 0, 0);
            // Repeats the outermost pixels, so that the enlarged picture neither fades at its
            // edges nor leaves a gap there.
            cairo_pattern_set_extend(cairo_get_source(canvas.pen()), CAIRO_EXTEND_PAD);
            cairo_paint(canvas.pen());
            cairo_restore(canvas.pen());
            return canvas;
        };
    }
}

} // namespace

void addBackdrop(const Descriptions& all, Stage& stage, double horizon, Files& files) {
    const Light& light = all.light(stage.entry);
    for (const Entry& wish : stage.entry.parts) {
        static const std::map<std::string, int, std::less<>> layers = {
            {"sky", Stage::sky}, {"far", Stage::far}, {"mist", Stage::mist}, {"near", Stage::near}};
        const auto found = layers.find(wish.kind);
        // Parts of other kinds are passed over without an error.
        if (found == layers.end()) continue;
        const int index = found->second;
        Stage::Layer& layer = stage.layers[size_t(index)];
        const double usualScale = stage.size.x > 2000 ? 2 : 1;
        layer.scale = number(wish, "scale",
                             index == Stage::sky    ? 1
                             : index == Stage::mist ? 4
                                                    : usualScale);
        // What hides everything behind it needs no transparency.
        const bool opaque = index == Stage::sky || (title(wish) == "shaft" && !find(wish, "mouth"));
        layer.background =
            "scene/" + stage.pictures() + "/" + wish.kind + (opaque ? ".jpg" : ".png");

        // The part of the layer that becomes visible while the hero crosses the map.
        const double share = 100 / Stage::kDistance[size_t(index)];
        const bool fought = find(stage.entry, "fine"); // its ground is enlarged on long phones
        const double view = fought ? Stage::kWidth : Stage::kWidest;
        // A map narrower than the view still gets a layer as wide as the view. With a view of
        // 1600, a map of 2600 and a share of 0.5, the layer is 2100 wide.
        const double width = view + std::max(stage.size.x - view, 0.0) * share;
        const double aside = (width - Stage::kWidth - (stage.size.x - Stage::kWidth) * share) / 2;
        constexpr double above = Stage::kHighest - Stage::kHeight;
        const double height = Stage::kHighest + (stage.size.y - Stage::kHeight) * share;
        // The height of the view when the end of the ground is seen. High ground is only seen from
        // the top.
        const double usual =
            (stage.size.y - Stage::kHeight) * (horizon > Stage::kHeight ? 1 : 0.45);
        // Puts the ground line where it meets the real ground once the view has risen by `usual`.
        // If that is 180 and the share 0.5, the layer has moved by 90 only, so its line is painted
        // 90 lower to make up for the rest.
        const double foot = height - (horizon - usual * (1 - share));
        const double scale = layer.scale;
        const uint32_t seed = uint32_t(number(wish, "seed", index * 7 + 3));
        // Called for its error alone: an unknown title is reported now and not when the picture is
        // painted.
        if (index == Stage::far || index == Stage::near) painter(wish);
        // The wish and the numbers are copied, because the function runs after this loop has
        // ended. The light is held by reference and has to live until then.
        files.pictures[layer.background] = [=, &light] {
            Canvas canvas(int(std::ceil(width / scale)), int(std::ceil(height / scale)));
            const Backcloth cloth{canvas, light,         wish,          foot / scale,
                                  scale,  aside / scale, above / scale, seed};
            if (index == Stage::sky) {
                paintSky(cloth);
            } else if (index == Stage::mist) {
                // Three banks, each higher and thinner than the one before: at 0.2 of `thick`
                // below the horizon, then 0.6 and 1.4 above it, with 1.2, 1 and 0.8 of the
                // thickness.
                const double thick = number(wish, "thick", 90) / scale;
                for (int bank = 0; bank < 3; ++bank)
                    landscape::mist(canvas, cloth.horizon - (bank * 0.8 - 0.2) * thick,
                                    thick * (1.2 - bank * 0.2),
                                    light.haze.mix(white, 0.12).fade(number(wish, "strength", 0.7)),
                                    seed + uint32_t(bank));
            } else {
                const bool near = index == Stage::near;
                painter(wish)(cloth,
                              colour(wish, "rock", light.rock.mix(light.haze, near ? 0.04 : 0.32)));
                if (find(wish, "hanging")) { // the same rocks also hang from the roof
                    // The canvas is about to be painted on, so the source has to be a copy of it.
                    Canvas upright = canvas.blank();
                    upright.draw(canvas);
                    cairo_save(canvas.pen());
                    cairo_scale(canvas.pen(), 1, -1);
                    // Mirrors the picture between `top` and the horizon: with these at 100 and
                    // 600, a point at 600 lands at 100 and one at 500 at 200.
                    cairo_set_source_surface(canvas.pen(), cairo_get_target(upright.pen()), 0,
                                             -cloth.horizon - cloth.top);
                    cairo_paint_with_alpha(canvas.pen(), 0.85);
                    cairo_restore(canvas.pen());
                }
                // Comes after the mirrored rocks, or the haze would be mirrored with them and hang
                // from the roof.
                sink(cloth, number(wish, "fog", near ? 130 : 170), near ? 1 : 0.9);
            }
            return canvas;
        };
    }
    if (find(stage.entry, "still")) flatten(stage, files);
}
