/*
 * Makes small button pictures by painting a whole picture afresh and showing a part of it, scaled
 * to the button. The table says which part; paintView fetches the source through painted, which
 * looks it up in the gallery by name. A second picture can be laid over the middle.
 */
#include "tools/pictures/gallery.h"

#include <algorithm>
#include <stdexcept>
#include <string_view>

namespace {

/** A part of another picture, 16 to 9; of a background, a part of what all screens show. */
struct View {
    const char* name;
    const char* source;
    double left, top, width;
    const char* thing = nullptr; // a picture that stands in the middle of this part
};

constexpr View kViews[] = {
    {"arena", "place/arena", 160, 150, 960},
    {"forge", "place/forge", 480, 130, 832},
    {"graves", "place/graves", 240, 200, 800},
    {"field", "home/valley", 150, 0, 750},
    {"kitchen", "home/food_street", 160, 190, 960},
    {"mine", "home/underground", 0, 240, 1280},
    {"souls", "place/souls", 160, 200, 960},
    {"moon", "place/ghost_souls", 160, 100, 960},
    {"stairs", "place/stairs", 240, 60, 800},
    {"valleys", "dungeons/valleys", 160, 120, 960},
    {"town", "poster/hometown", 290, 6, 460},
    {"parade", "poster/parade", 290, 6, 490},
    {"lake", "place/terrace", 160, 160, 960},
    {"month", "poster/month", 190, 6, 420},
    {"treasure", "poster/treasure", 155, 7, 490, "place/treasure_bowl"},
};

Canvas painted(std::string_view file) {
    const Pictures all = gallery();
    // `picture` points into `all`, so this list has to live until the painting is done.
    const auto picture = std::ranges::find(
        all, file, [](const Picture& each) { return std::string_view(each.file); });
    if (picture == all.end()) throw std::runtime_error("no picture " + std::string(file));
    Canvas canvas(picture->width, picture->height);
    picture->paint(canvas);
    return canvas;
}

void paintView(Canvas& canvas, const View& view) {
    // For the arena 320 / 960 is a third, so the 180 rows of the button show 540 of the source.
    const double scale = canvas.width() / view.width;
    const auto draw = [&](const Canvas& whole, double x, double y) {
        cairo_save(canvas.pen());
        // Scaling comes before the source is set, as cairo fixes the place of a source by the
        // scale in force at that moment. x and y thus count in units of the source.
        cairo_scale(canvas.pen(), scale, scale);
        cairo_set_source_surface(canvas.pen(), cairo_get_target(whole.pen()), x, y);
        cairo_pattern_set_filter(cairo_get_source(canvas.pen()), CAIRO_FILTER_GOOD);
        cairo_paint(canvas.pen());
        cairo_restore(canvas.pen());
    };
    const Canvas source = painted(view.source);
    // `left` counts from kAside in the widest pictures and from the edge in others.
    draw(source, -view.left - (source.width() == kWidest ? kAside : 0), -view.top);
    if (!view.thing) return;
    const Canvas thing = painted(view.thing);
    draw(thing, (view.width - thing.width()) / 2, (canvas.height() / scale - thing.height()) / 2);
}

} // namespace

static const Room views([]() -> Pictures {
    Pictures pictures;
    // The painter keeps a reference and runs later. That works because it refers to an entry of
    // kViews, which lasts as long as the program; a copy made in this loop would be gone.
    for (const View& view : kViews)
        pictures.push_back({std::string("view/") + view.name, 320, 180,
                            "small view of a place, on a button that leads there",
                            [&view](Canvas& canvas) { paintView(canvas, view); }});
    return pictures;
});
