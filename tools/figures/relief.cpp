/*
 * Builds a picture from pieces laid one over the other and lights it at the end. A piece with an
 * edge first writes its shading, its cast shadow and the way its surface turns into a grid of
 * light values, then its ink and flat colour go onto the canvas. A later piece replaces the light
 * under it as its colour replaces the colour. When the pieces are laid, one pass mixes shade, sun,
 * street light and lamps into the pixels, which then no longer hold the flat colours.
 */
#include "tools/figures/relief.h"

#include "tools/painting/field.h"
#include "tools/painting/noise.h"

#include <algorithm>
#include <cmath>
#include <map>

using namespace palette;

Matter matterOf(const std::string& colour) {
    static const std::map<std::string, Matter> known = {
        {"skin", Matter::skin},  {"hair", Matter::hair},     {"beard", Matter::hair},
        {"mane", Matter::hair},  {"plume", Matter::hair},    {"steel", Matter::metal},
        {"gold", Matter::metal}, {"bronze", Matter::metal},  {"fur", Matter::fur},
        {"belly", Matter::fur},  {"scales", Matter::scales}, {"wood", Matter::wood}};
    // Drops the first `+` or `-` and what follows it: `skin-2` is looked up as `skin`. A name
    // without them stays whole, and an unknown one counts as cloth.
    const auto found = known.find(colour.substr(0, colour.find_first_of("+-")));
    return found == known.end() ? Matter::cloth : found->second;
}

Colour inkOf(const Colour& colour) {
    // The power makes the tone deeper and more colourful: skin gets a dark red line.
    const auto deep = [](double part) { return 0.42 * std::pow(part, 2.4); };
    Colour line = colour;
    line.red = deep(colour.red);
    line.green = deep(colour.green) * 0.72;
    line.blue = deep(colour.blue) * 0.9;
    return line.mix(night, 0.3);
}

// The length of one unit in pixels, measured along x. It converts a distance, not a point, so
// moving or turning the pen does not change it.
static double unitOf(cairo_t* pen) {
    double x = 1, y = 0;
    cairo_user_to_device_distance(pen, &x, &y);
    return std::hypot(x, y);
}

// The rows of lights stay empty until a piece touches them. The scale is read once from the pen of
// `paint`, which therefore has to be set up before it.
Relief::Relief(const Canvas& canvas)
    : paint(canvas.blank()), lights(size_t(canvas.height())), scale(unitOf(paint.pen())) {}

void Relief::lay(const Path& path, const Paint& colours, const Colour& colour, const Form& form) {
    // Without an edge the piece is only painted; its pixels keep the light of what lies under it.
    if (form.edge > 0) shine(path, form);
    const Colour line = inkOf(colour).fade(colour.alpha);
    // The line is thin where the light comes from, and thick on the other side.
    cairo_matrix_t place, aside;
    cairo_get_matrix(paint.pen(), &place);
    aside = place;
    // The offset is in pixels, as it acts after the pen's own scaling. The fill at the end covers
    // the inner halves of both lines, so what remains is thicker below and to the right.
    aside.x0 += 0.4 * scale;
    aside.y0 += 0.55 * scale;
    paint.stroke(path, 1.3, line);
    cairo_set_matrix(paint.pen(), &aside);
    paint.stroke(path, 1.5, line);
    cairo_set_matrix(paint.pen(), &place);
    paint.fill(path, colours);
}

namespace {

float smoothstep(float from, float to, float value) {
    const float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

/** The covered pixels of a path, from 0 to 1, in the area around it. */
struct Mask {
    // Measures the path in pixels, then fills it on a surface of one byte per pixel, as large as
    // `area`. `box` is rounded outwards, so 10.4 to 20.2 becomes 10 to 21, and both are clipped to
    // the canvas. When `box` is empty no coverage is stored, and `at` must not be called.
    Mask(const Path& path, cairo_t* pen, int margin, int width, int height) {
        cairo_save(pen);
        cairo_new_path(pen);
        path(pen);
        cairo_identity_matrix(pen);
        double left, top, right, bottom;
        cairo_path_extents(pen, &left, &top, &right, &bottom);
        cairo_restore(pen);
        const auto within = [](double value, int limit) {
            return std::clamp(static_cast<int>(value), 0, limit);
        };
        box = {within(left, width), within(top, height), within(right + 1, width),
               within(bottom + 1, height)};
        area = {std::max(box.left - margin, 0), std::max(box.top - margin, 0),
                std::min(box.right + margin, width), std::min(box.bottom + margin, height)};
        if (empty()) return;
        const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
            cairo_image_surface_create(CAIRO_FORMAT_A8, area.right - area.left,
                                       area.bottom - area.top),
            cairo_surface_destroy);
        const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> filler(cairo_create(surface.get()),
                                                                        cairo_destroy);
        cairo_matrix_t place;
        cairo_get_matrix(pen, &place);
        place.x0 -= area.left;
        place.y0 -= area.top;
        cairo_set_matrix(filler.get(), &place);
        path(filler.get());
        cairo_fill(filler.get());
        cairo_surface_flush(surface.get());
        const unsigned char* bytes = cairo_image_surface_get_data(surface.get());
        const int stride = cairo_image_surface_get_stride(surface.get());
        for (int y = area.top; y < area.bottom; ++y)
            for (int x = area.left; x < area.right; ++x)
                covered.push_back(
                    static_cast<float>(bytes[(y - area.top) * stride + x - area.left]) / 255);
    }

    bool empty() const { return box.right <= box.left || box.bottom <= box.top; }

    float at(int x, int y) const {
        return covered[size_t((y - area.top) * (area.right - area.left) + x - area.left)];
    }

    /** The path as a soft hill. */
    Field<1> hill(double radius) const {
        Field<1> field(area);
        for (int y = area.top; y < area.bottom; ++y)
            for (int x = area.left; x < area.right; ++x) *field.at(x, y) = at(x, y);
        field.soften(std::max(1, static_cast<int>(std::lround(radius / 1.7))));
        return field;
    }

    Canvas::Area box = {}, area = {};

private:
    std::vector<float> covered;
};

/** Locks that are combed down from the crown of the head, with a glossy band across them; returns
 *  the brightness of the band. */
float comb(double x, double y, const Relief::Frame& frame, float& lit) {
    // The crown lies 1.25 frame heights above the frame's own y. The angle from there picks the
    // lock, and the distance places the band: at 0.82, which in the middle is 0.43 heights above
    // the frame's y. Each lock moves it a little, so its edge is ragged.
    const double across = (x - frame.x) / frame.width, down = (y - frame.y) / frame.height + 1.25;
    const float way = static_cast<float>(std::atan2(across, down));
    const float lock = noise(way * 7, 0.5f, 11), thread = noise(way * 22, 3.5f, 5);
    lit += 0.5f * (lock - 0.5f) + 0.2f * (thread - 0.5f);
    const float far = static_cast<float>(std::hypot(across * 0.9, down)) + 0.22f * (lock - 0.5f);
    return 0.8f * smoothstep(0.15f, 0.05f, std::abs(far - 0.82f)) * (0.35f + 0.65f * thread) *
           smoothstep(0.9f, 0.1f, static_cast<float>(across));
}

/** How much brighter or darker the surface is there. */
float textureOf(Matter matter, double x, double y) {
    const auto across = static_cast<float>(x), down = static_cast<float>(y);
    if (matter == Matter::fur) // tufts that point backwards and down
        return 0.5f * (noise((across + down) * 0.55f, (down - across) * 0.16f, 21) - 0.5f);
    if (matter == Matter::wood) // the grain runs along the longer side, which is often the handle
        return 0.5f * (noise(across * 0.08f, down * 0.9f, 9) - 0.5f);
    if (matter != Matter::scales) return 0;
    constexpr float size = 6;
    // Rows are about 3.5 units high, and every second one is moved by half a scale. A scale is
    // brightened by 0.136 around the middle of its upper edge and darkened by up to 0.204 far from
    // there.
    const float row = std::floor(down / size * 1.7f);
    const float shifted = across / size + 0.5f * std::fmod(std::abs(row), 2.0f);
    const float aside = shifted - std::floor(shifted) - 0.5f, below = down / size * 1.7f - row;
    return 0.34f * (0.4f - smoothstep(0.35f, 0.62f, std::hypot(aside, 0.6f * below)));
}

} // namespace

void Relief::shine(const Path& path, const Form& form) {
    const int width = paint.width(), height = paint.height();
    const int margin = static_cast<int>(std::ceil(6 * scale));
    const Mask mask(path, paint.pen(), margin, width, height);
    if (mask.empty()) return;
    const auto [left, top, right, bottom] = mask.box;
    const double thickness = std::min(right - left, bottom - top);

    // Thick pieces stand out further, so their shadows are longer.
    const double far = std::clamp(0.13 * thickness, 0.8 * scale, 5.4 * scale);
    // A piece 20 pixels thick at a scale of 1 has a `far` of 2.6: its shadow falls 1 pixel to the
    // right and 3 down. A longer shadow is also softer.
    Field<1> shadow = mask.hill(0.6 * far);
    const int aside = static_cast<int>(std::lround(0.45 * far)),
              below = static_cast<int>(std::lround(far));
    const double edge = std::min(form.edge * 1.5 * scale, 0.4 * thickness);
    Field<1> hill = mask.hill(edge);

    cairo_matrix_t inward;
    cairo_get_matrix(paint.pen(), &inward);
    // The product leads from the piece's own place through the pen to the pixels. Inverted, it
    // finds the spot on the piece for a pixel, so the texture moves with the piece.
    if (form.place) cairo_matrix_multiply(&inward, form.place, &inward);
    cairo_matrix_invert(&inward);
    const bool combed = form.place && form.matter == Matter::hair;

    const float halfWidth = static_cast<float>(right - left) / 2,
                halfHeight = static_cast<float>(bottom - top) / 2;
    // A wide edge rises less from pixel to pixel; multiplying by its width gives narrow and wide
    // edges a similar slope.
    const float slope = static_cast<float>(2.2 * edge);
    for (int y = mask.area.top; y < mask.area.bottom; ++y) {
        std::vector<Light>& row = lights[size_t(y)];
        row.resize(size_t(width));
        for (int x = mask.area.left; x < mask.area.right; ++x) {
            Light& light = row[size_t(x)];
            const float inside = mask.at(x, y);
            if (inside < 1) {
                // The shadow comes from the cover above and to the left of the pixel. The larger
                // shadow wins, so shadows that overlap do not add up.
                const float thrown = 0.62f * *shadow.at(x - aside, y - below);
                light.dark = std::max(light.dark, std::min(thrown, 0.8f));
                light.bright *= 1 - thrown;
            }
            if (inside <= 0) continue;
            // The edges are rounded, and the whole is a little arched.
            const float across = (static_cast<float>(x - left) - halfWidth) / halfWidth,
                        down = (static_cast<float>(y - top) - halfHeight) / halfHeight;
            const float rightwards = slope * 0.5f * (*hill.at(x + 1, y) - *hill.at(x - 1, y)),
                        downwards = slope * 0.5f * (*hill.at(x, y + 1) - *hill.at(x, y - 1));
            // Positive where the surface faces up and to the left, towards the light: at a left
            // edge the hill rises to the right.
            float lit = 0.6f * rightwards + 0.8f * downwards - 0.2f * across - 0.34f * down;
            double u = x + 0.5, v = y + 0.5;
            cairo_matrix_transform_point(&inward, &u, &v);
            float gloss = 0;
            if (combed)
                gloss = comb(u, v, form.frame, lit);
            else if (form.place)
                lit += textureOf(form.matter, u, v);
            float dark = 0, bright = 0;
            if (form.matter == Matter::metal) {
                // Polished: the light comes back in bands.
                const float band = std::sin(static_cast<float>(u * 0.16 + v * 0.34));
                dark = 0.75f * smoothstep(0.0f, -0.5f, lit + 0.3f * band);
                bright = smoothstep(0.1f, 0.55f, lit + 0.34f * band);
            } else {
                dark =
                    (form.matter == Matter::skin ? 0.5f : 0.78f) * smoothstep(-0.1f, -0.55f, lit);
                bright = std::max(0.42f * smoothstep(0.12f, 0.8f, lit), gloss);
            }
            // A fully covered pixel takes the values of this piece and forgets what was there,
            // shadows included; one that is half covered takes the mean.
            light.dark += (dark - light.dark) * inside;
            light.bright += (bright - light.bright) * inside;
            light.right += (0.4f * across - rightwards - light.right) * inside;
            light.down += (0.4f * down - downwards - light.down) * inside;
            light.solid += (1 - light.solid) * inside;
        }
    }
}

// Call it once, after the last piece: it changes `paint` itself, and a second call would shade the
// shaded pixels again. The canvas it returns belongs to the Relief. Lamps are placed in the units
// of the pen.
Canvas& Relief::lit(const std::vector<Lamp>& lamps) {
    struct Shine {
        float x, y, reach, red, green, blue;
    };
    std::vector<Shine> shines;
    for (const Lamp& lamp : lamps) {
        double x = lamp.x, y = lamp.y;
        cairo_user_to_device(paint.pen(), &x, &y);
        const auto part = [&](double value) { return static_cast<float>(value * lamp.strength); };
        shines.push_back({static_cast<float>(x), static_cast<float>(y),
                          static_cast<float>(lamp.reach * scale), part(lamp.colour.red),
                          part(lamp.colour.green), part(lamp.colour.blue)});
    }
    double left = 0, ground = 0;
    cairo_user_to_device(paint.pen(), &left, &ground);
    const float high = static_cast<float>(30 * scale);

    paint.eachPixel([&](int x, int y, uint32_t& pixel) {
        const uint32_t alpha = pixel >> 24;
        if (alpha == 0 || lights[size_t(y)].empty()) return;
        const Light& light = lights[size_t(y)][size_t(x)];
        if (light.dark <= 0 && light.bright <= 0 && light.solid <= 0) return;
        const float whole = static_cast<float>(alpha);
        // Little light reaches what is close to the ground.
        const float low = 0.4f * light.solid *
                          smoothstep(static_cast<float>(ground) - high, static_cast<float>(ground),
                                     static_cast<float>(y));
        const float dark = light.dark + low * (1 - light.dark);
        // The lanterns of the street light what is turned to the right.
        const float street =
            0.85f * light.solid * smoothstep(0.2f, 0.9f, light.right + 0.25f * light.down);
        float glow[] = {street, 0.66f * street, 0.34f * street};
        for (const Shine& shine : shines) {
            const float across = shine.x - static_cast<float>(x),
                        down = shine.y - static_cast<float>(y), far = std::hypot(across, down);
            if (far >= shine.reach) continue;
            const float near = 1 - far / shine.reach;
            const float turned = (light.right * across + light.down * down) / std::max(far, 1.0f);
            // Half-way to the end of its reach, a lamp has a quarter of its strength. Surfaces
            // that turn slightly away are still lit, until `turned` falls below about -0.54.
            const float strength =
                light.solid * near * near * std::clamp(0.7f + 1.3f * turned, 0.0f, 2.0f);
            glow[0] += shine.red * strength;
            glow[1] += shine.green * strength;
            glow[2] += shine.blue * strength;
        }
        // Shadows are cool and keep their colour; light is warm.
        constexpr float shadow[] = {0.80f, 0.70f, 0.90f}, sun[] = {1, 0.95f, 0.82f},
                        sky[] = {0.03f, 0.05f, 0.12f};
        uint32_t result = alpha << 24;
        for (int part = 0; part < 3; ++part) {
            const int shift = 16 - 8 * part;
            // Cairo keeps colours multiplied by their alpha, so this divides by it, and the last
            // step multiplies again.
            const float own = static_cast<float>(pixel >> shift & 255) / whole;
            // At full darkness a middle grey of 0.5 becomes 0.31 in red and 0.435 in blue.
            const float shaded = own * (0.42f + 0.56f * own) * shadow[part] + sky[part];
            float value = own + (shaded - own) * dark;
            value += (sun[part] - value) * light.bright * (0.42f + 0.58f * own);
            value += (1 - value) * std::min(glow[part] * (0.12f + 0.88f * own), 0.9f);
            result |= static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * whole + 0.5f) << shift;
        }
        pixel = result;
    });
    return paint;
}
