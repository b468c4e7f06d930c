/*
 * Composes a still view of a stage from pictures that are already painted. Layers are drawn in the
 * order of their index, each shifted by its own share of the offset, which gives the parallax of
 * scrolling. Within a layer the background comes first, then sprites and figures sorted by depth.
 * Stage heights count up from the ground while cairo counts down, so heights are subtracted from
 * Stage::kHeight. `painted` must hold each file that the layers name, or at() throws.
 */
#include "tools/scenes/preview.h"

#include "tools/painting/paths.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace {

// The point (x, y) is between the feet, with y already counted down from the top of the picture.
// The hair comes last because it covers part of the face.
void figure(Canvas& canvas, double x, double y, const Colour& robe) {
    canvas.fill(oval(x, y, 30, 9), night.fade(0.45));
    canvas.fill(
        moved(outline("M-14 -96 C-24 -50 -30 -20 -28 0 L28 0 C30 -20 24 -50 14 -96 Z"), x, y),
        Paint::across(x - 26, x + 26, {robe.mix(white, 0.3), robe, robe.mix(night, 0.4)}));
    canvas.fill(disc(x, y - 108, 18), Colour(0xf0d2b4));
    canvas.fill(
        moved(outline("M-19 -108 C-20 -134 20 -134 19 -108 C10 -120 -10 -120 -19 -108 Z"), x, y),
        night);
}

} // namespace

Canvas preview(const Stage& stage, const Painted& painted, Spot offset, bool figures) {
    Canvas view(Stage::kWidth, Stage::kHeight);
    cairo_t* pen = view.pen();
    for (size_t index = 0; index < stage.layers.size(); ++index) {
        const Stage::Layer& layer = stage.layers[index];
        // A layer at distance 100 moves with the whole offset, farther ones with less: at a share
        // of 0.5, an offset of 300 shifts the layer by 150.
        const double share = 100 / Stage::kDistance[index];
        const auto place = [&](const std::string& file, Spot at, Spot anchor, double scale,
                               bool mirrored) {
            const Canvas& picture = *painted.at(file);
            cairo_save(pen);
            cairo_translate(pen, at.x - offset.x * share,
                            Stage::kHeight - (at.y - offset.y * share));
            // The origin is now at the anchor, so mirroring flips the picture around that point
            // and leaves it in place. Anchors count from the lower left: {0.5, 0} puts the middle
            // of the bottom edge there.
            cairo_scale(pen, mirrored ? -scale : scale, scale);
            cairo_set_source_surface(pen, cairo_get_target(picture.pen()),
                                     -anchor.x * picture.width(),
                                     -(1 - anchor.y) * picture.height());
            cairo_paint(pen);
            cairo_restore(pen);
        };
        if (!layer.background.empty()) { // it continues at both sides, for long phones
            // The width of this layer that scrolling can reveal. Centring on it gives a wider
            // picture equal margins: 400 more than `seen` starts at -200.
            const double seen = Stage::kWidth + (stage.size.x - Stage::kWidth) * share;
            const double width = painted.at(layer.background)->width() * layer.scale;
            place(layer.background, {(seen - width) / 2, 0}, {0, 0}, layer.scale, false);
        }
        std::vector<std::pair<double, std::function<void()>>> order;
        for (const Sprite& sprite : layer.sprites)
            order.emplace_back(-sprite.place.y + sprite.bias, [&] {
                place(sprite.file, sprite.place, sprite.anchor, sprite.scale, sprite.mirrored);
            });
        if (index == Stage::people && figures)
            for (const Figure& each : stage.figures)
                order.emplace_back(-each.place.y, [&] {
                    // Uses the whole offset, so figures keep pace with the sprites of this layer
                    // only while its distance is 100.
                    figure(view, each.place.x - offset.x, Stage::kHeight - each.place.y + offset.y,
                           each.entry.kind == "person" ? jade : vermilion);
                });
        if (index == Stage::people && figures && stage.figures.empty())
            for (int fighter = 0; fighter < 12; ++fighter) { // as they stand in a battle
                // Columns are 0 to 2 and 4 to 6, with a gap between the sides; rows are 0 and 2.
                // Each row step is 5% shorter than the last, so row 2 stands at 125 + 66 * 1.95,
                // about 254.
                const int column = fighter % 6 + fighter % 6 / 3, row = fighter / 6 * 2;
                const double shrink = std::pow(0.95, row);
                const double x = 640 + 125 * (column - 3) * 1.2 * shrink,
                             y = 125 + 66 * (1 - shrink) / 0.05;
                // x, y and column are copied because they are gone when the function runs, after
                // the loop.
                order.emplace_back(-y, [&view, x, y, column] {
                    figure(view, x, Stage::kHeight - y, column < 3 ? azure : vermilion);
                });
            }
        // Equal depths keep the order in which they were added, sprites before figures.
        std::stable_sort(order.begin(), order.end(),
                         [](const auto& a, const auto& b) { return a.first < b.first; });
        for (const auto& [depth, draw] : order) draw();
    }
    return view;
}
