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
};

constexpr View kViews[] = {
    {"arena", "place/arena", 160, 150, 960},        {"forge", "place/forge", 480, 130, 832},
    {"graves", "place/graves", 240, 200, 800},      {"field", "home/valley", 150, 0, 750},
    {"kitchen", "home/food_street", 160, 190, 960}, {"mine", "home/underground", 0, 240, 1280},
    {"souls", "place/souls", 160, 200, 960},        {"moon", "place/ghost_souls", 160, 100, 960},
    {"vault", "place/vault", 160, 300, 960},        {"stairs", "place/stairs", 240, 60, 800},
    {"valleys", "dungeons/valleys", 160, 120, 960}, {"town", "poster/hometown", 290, 6, 460},
    {"parade", "poster/parade", 290, 6, 490},       {"lake", "place/terrace", 160, 160, 960},
};

void paintView(Canvas& canvas, const View& view) {
    const Pictures all = gallery();
    const auto source =
        std::ranges::find(all, std::string_view(view.source),
                          [](const Picture& picture) { return std::string_view(picture.file); });
    if (source == all.end()) throw std::runtime_error("no picture " + std::string(view.source));
    Canvas whole(source->width, source->height);
    source->paint(whole);
    const double scale = canvas.width() / view.width;
    const double left = view.left + (source->width == kWidest ? kAside : 0);
    cairo_save(canvas.pen());
    cairo_scale(canvas.pen(), scale, scale);
    cairo_set_source_surface(canvas.pen(), cairo_get_target(whole.pen()), -left, -view.top);
    cairo_pattern_set_filter(cairo_get_source(canvas.pen()), CAIRO_FILTER_GOOD);
    cairo_paint(canvas.pen());
    cairo_restore(canvas.pen());
}

} // namespace

static const Room views([]() -> Pictures {
    Pictures pictures;
    for (const View& view : kViews)
        pictures.push_back({std::string("view/") + view.name, 320, 180,
                            "small view of a place, on a button that leads there",
                            [&view](Canvas& canvas) { paintView(canvas, view); }});
    return pictures;
});
