#include "tools/scenery/terrain.h"

#include "tools/pictures/noise.h"

#include <algorithm>
#include <cmath>

namespace {

/** Seen at a slant, the ground is this much less deep than wide. */
constexpr double kSlant = 1.7;

double ramp(double low, double high, double value) {
    const double share = std::clamp((value - low) / (high - low), 0.0, 1.0);
    return share * share * (3 - 2 * share);
}

double wave(double x, double y, uint32_t seed, int octaves = 3) {
    return cloudNoise(float(x), float(y), seed, octaves);
}

/** Brightness of a spot of the ground around 1; below 0 towards the hollows between stones. */
using Pattern = double (*)(double x, double y);

/** Rows of blocks with joints; a row is `high` deep and a block about `wide` long. */
double blocks(double x, double y, double high, double wide, double joint) {
    const double place = y / high + 0.25 * wave(x * 0.006, y * 0.02, 61, 2);
    const int row = int(std::floor(place));
    const double shifted = x / wide + speckle(row, 3, 62);
    const auto edge = [&](int column) { return column + 0.5 * (speckle(column, row, 63) - 0.5); };
    int column = int(std::floor(shifted));
    if (shifted < edge(column)) --column;
    if (shifted >= edge(column + 1)) ++column;
    const double across = std::min(shifted - edge(column), edge(column + 1) - shifted) * wide;
    const double down = (place - row) * high, up = high - down;
    const double inside = ramp(0, joint, std::min({across, down, up}));
    const double lit = 0.16 * ramp(joint * 3, joint, up) - 0.12 * ramp(joint * 3, joint, down);
    const double own = 0.82 + 0.36 * speckle(column, row, 64);
    return (own + lit) * (0.42 + 0.58 * inside) * (0.9 + 0.22 * wave(x * 0.07, y * 0.12, 65));
}

/** Flat stones of any shape, fitted to each other. */
double flags(double x, double y, double wide, double high) {
    const double column = std::floor(x / wide), row = std::floor(y / high);
    double nearest = 9, second = 9;
    int stone = 0;
    Spot middle;
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx) {
            const int atX = int(column) + dx, atY = int(row) + dy;
            const double midX = atX + 0.5 + 0.62 * (speckle(atX, atY, 81) - 0.5) + 0.5 * (atY & 1);
            const double midY = atY + 0.5 + 0.5 * (speckle(atX, atY, 82) - 0.5);
            const double away = std::hypot(x / wide - midX, y / high - midY);
            if (away < nearest) {
                second = nearest;
                nearest = away;
                stone = atX * 131 + atY;
                middle = {midX, midY};
            } else {
                second = std::min(second, away);
            }
        }
    const double joint = second - nearest;
    const double own = 0.8 + 0.24 * speckle(stone, 5, 83);
    const double tilt = 0.22 * (y / high - middle.y) * (speckle(stone, 6, 84) + 0.3);
    const double worn = 0.16 * wave(x * 0.05, y * 0.09, 85);
    return (own + tilt + worn) * (0.5 + 0.5 * ramp(0.02, 0.13, joint)) +
           0.1 * ramp(0.22, 0.12, joint) * ramp(0.06, 0.12, joint);
}

double slabs(double x, double y) {
    return flags(x, y, 62, 33);
}
double tiles(double x, double y) {
    // Laid in a grid, every other one polished.
    constexpr double wide = 104, high = 44;
    const int column = int(std::floor(x / wide)), row = int(std::floor(y / high));
    const double across = x - column * wide, down = y - row * high;
    const double edge = std::min({across, wide - across, (down)*1.6, (high - down) * 1.6});
    const double own = 0.86 + 0.16 * ((column + row) & 1) + 0.1 * speckle(column, row, 91);
    const double inlay = 0.1 * ramp(7, 9, edge) - 0.12 * ramp(11, 13, edge);
    return (own + inlay + 0.14 * (wave(x * 0.03, y * 0.06, 92) - 0.5)) *
           (0.55 + 0.45 * ramp(0, 2.4, edge));
}
/** The cells of the tower, which people cross one by one. */
double cells(double x, double y) {
    const int column = int(std::floor(x / 96)), row = int(std::floor(y / 96));
    const double across = x - column * 96 - 48, down = y - row * 96 - 48;
    const double edge = 48 - std::max(std::abs(across), std::abs(down));
    const double away = std::hypot(across, down);
    const double ring =
        0.22 * ramp(2.5, 1, std::abs(away - 30)) + 0.16 * ramp(2, 1, std::abs(away - 22));
    const double own = 0.78 + 0.2 * speckle(column, row, 96) + 0.12 * ((column + row) & 1);
    return (own + ring + 0.2 * (wave(x * 0.04, y * 0.04, 97) - 0.5)) *
               (0.4 + 0.6 * ramp(1, 5, edge)) +
           0.18 * ramp(5, 6, edge) * ramp(9, 8, edge);
}
double planks(double x, double y) {
    return blocks(x, y, 15, 190, 1.8) * (0.84 + 0.34 * wave(x * 0.02, y * 0.6, 66));
}
double earth(double x, double y) {
    const double pebbles = ramp(0.7, 0.78, wave(x * 0.11, y * 0.19, 67, 2));
    return 0.66 + 0.62 * wave(x * 0.016, y * 0.04, 68, 5) + 0.28 * pebbles;
}
double grass(double x, double y) {
    const double sway = 5 * wave(x * 0.02, y * 0.03, 69, 2);
    const double blades = wave((x + sway) * 0.34, y * 0.07, 70, 2);
    return 0.28 + 0.75 * wave(x * 0.012, y * 0.03, 71, 4) + 0.75 * (blades - 0.35);
}
double ripples(double x, double y) {
    const double wavy = wave(x * 0.011, y * 0.11, 72, 4);
    return 0.62 + 0.5 * wavy + 1.6 * ramp(0.62, 0.74, wavy) * wave(x * 0.05, y * 0.3, 73, 2);
}
double drifts(double x, double y) {
    return 0.8 + 0.3 * wave(x * 0.008, y * 0.03, 74, 4) + 0.08 * wave(x * 0.2, y * 0.3, 75, 2);
}
double cracked(double x, double y) {
    return flags(x + 30 * wave(x * 0.02, y * 0.04, 93), y + 14 * wave(x * 0.02, y * 0.04, 94), 150,
                 62) *
           (0.72 + 0.5 * wave(x * 0.03, y * 0.08, 95, 4));
}

} // namespace

struct Terrain::Material {
    const char* name;
    bool walkable;
    Colour colour;
    Pattern pattern;
    double rim;       // width of the kerb or shore
    double shine;     // how much of a lamp it mirrors
    double face = 0;  // how high it stands over what lies lower
    bool low = false; // lies below the ways
};

const Terrain::Material& Terrain::material(const Place& place, const std::string& name) {
    static const Material materials[] = {
        {"slabs", true, 0x9aa6ad, slabs, 9, 0.5, 34},
        {"tiles", true, 0xa59a8c, tiles, 8, 0.5, 40},
        {"planks", true, 0x9a7450, planks, 6, 0.25, 20},
        {"cells", true, 0x9a9aac, cells, 0, 0.3},
        {"earth", true, 0xa08660, earth, 0, 0.1},
        {"sand", true, 0xb7a98a, earth, 0, 0.1},
        {"ash", true, 0x8f8a94, earth, 0, 0.1},
        {"turf", true, 0x86a06a, grass, 0, 0.1},
        {"snow", true, 0xdce6ee, drifts, 0, 0.2},
        {"rock", true, 0x8a8a94, cracked, 0, 0.2, 46},
        {"grass", false, 0x4d7050, grass, 0, 0.1},
        {"moss", false, 0x4a6a58, earth, 0, 0.1},
        {"water", false, 0x2c5a6a, ripples, 10, 1.3, 0, true},
        {"mire", false, 0x3d5648, ripples, 6, 0.7, 0, true},
        {"boulders", false, 0x50535f, cracked, 0, 0.1},
        {"void", false, 0x1c2434, drifts, 0, 0, 0, true},
    };
    for (const Material& each : materials)
        if (name == each.name) return each;
    throw SourceError(place, "no ground is called " + name);
}

double Terrain::Strip::depth(Spot point) const {
    if (square) {
        const Spot middle{(line[0].x + line[1].x) / 2, (line[0].y + line[1].y) / 2};
        return std::min(std::abs(line[1].x - line[0].x) / 2 - std::abs(point.x - middle.x),
                        width - std::abs(point.y - middle.y));
    }
    double nearest = 1e9;
    for (size_t end = 0; end < line.size(); ++end) {
        const Spot from = line[end ? end - 1 : 0], to = line[end];
        const double alongX = to.x - from.x, alongY = (to.y - from.y) * kSlant;
        const double x = point.x - from.x, y = (point.y - from.y) * kSlant;
        const double length = alongX * alongX + alongY * alongY;
        const double share =
            length > 0 ? std::clamp((x * alongX + y * alongY) / length, 0.0, 1.0) : 0;
        nearest = std::min(nearest, std::hypot(x - share * alongX, y - share * alongY));
    }
    return width - nearest / kSlant;
}

Terrain::Terrain(const Entry& map)
    : open_(!find(map, "closed")), wild_(&material(map.place, text(map, "wild", "grass"))) {
    for (const Entry& part : map.parts)
        if (part.kind == "lay")
            strips_.push_back({&material(part.place, title(part)), spots(part),
                               number(part, "width", 200) / 2, find(part, "square") != nullptr});
}

bool Terrain::walkable(Spot point) const {
    for (const Oval& oval : blocked_)
        if (std::abs(point.x - oval.foot.x) < oval.reach.x &&
            std::abs(point.y - oval.foot.y) < oval.reach.y)
            return false;
    for (auto strip = strips_.rbegin(); strip != strips_.rend(); ++strip)
        if (strip->depth(point) > 4) return strip->material->walkable;
    return wild_->walkable;
}

void Terrain::block(Spot foot, Spot reach) {
    blocked_.push_back({foot, reach});
}

void Terrain::paint(Canvas& canvas, const Light& light, uint32_t seed) const {
    // Lamps and shadows are soft: every eighth pixel is enough.
    constexpr int step = 8;
    const int columns = canvas.width() / step + 2, rows = canvas.height() / step + 2;
    std::vector<float> glow(size_t(columns * rows)), shadow(glow);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const double x = column * step, y = canvas.height() - row * step;
            double warm = 0, dark = 0;
            for (const Lamp& lamp : lamps_) {
                const double away =
                    std::hypot(x - lamp.foot.x, (y - lamp.foot.y) * kSlant) / lamp.reach;
                if (away < 1) warm += (1 - away * away) * (1 - away * away) * (1 - 0.35 * away);
            }
            for (const Oval& oval : shadows_) {
                const double away = std::hypot((x - oval.foot.x) / (oval.reach.x * 1.25),
                                               (y - oval.foot.y) / (oval.reach.y * 1.8));
                dark = std::max(dark, 1 - ramp(0.55, 1, away));
            }
            glow[size_t(row * columns + column)] = float(warm);
            shadow[size_t(row * columns + column)] = float(dark);
        }
    std::vector<float> streaks(size_t(canvas.width()));
    for (const Lamp& lamp : lamps_)
        for (int x = std::max(0, int(lamp.foot.x) - 60);
             x < std::min(canvas.width(), int(lamp.foot.x) + 60); ++x)
            streaks[size_t(x)] += float(std::exp(-std::pow((x - lamp.foot.x) / 17, 2)));
    const auto soft = [&](const std::vector<float>& grid, int x, int y) {
        const int column = x / step, row = y / step;
        const double right = x % step / double(step), down = y % step / double(step);
        const float* at = &grid[size_t(row * columns + column)];
        return (at[0] * (1 - right) + at[1] * right) * (1 - down) +
               (at[columns] * (1 - right) + at[columns + 1] * right) * down;
    };

    canvas.eachPixel([&](int column, int row, uint32_t& pixel) {
        const double x = column, y = canvas.height() - row;
        // Rows of stones lie closer together further back.
        const double far = y / canvas.height();
        const double depth = open_ ? y * (1 + 0.45 * far) : y;
        const double wobble = 14 * (wave(x * 0.018, y * 0.04, seed, 3) - 0.5);

        const auto paintOf = [&](const Material& each) {
            const double shade = each.pattern(x, depth);
            const Colour& base = each.colour;
            return shade < 1 ? palette::night.mix(base, std::max(shade, 0.0))
                             : base.mix(palette::white, std::min((shade - 1) * 0.55, 0.8));
        };
        Colour ground = paintOf(*wild_);
        bool chasm = std::string_view(wild_->name) == "void";
        double shine = wild_->shine, mirror = wild_->low ? wild_->shine : 0;
        for (const Strip& strip : strips_) {
            const Material& own = *strip.material;
            const double raised = wild_->low ? own.face : std::min(own.face, 20.0) * !own.low;
            if (const double edge = strip.depth({x, y});
                raised > 0 && edge < 0 && (wild_->low || strip.square)) {
                // Below its front edge one sees the wall that carries it.
                if (strip.depth({x, y + raised}) > 0) {
                    double drop = 0;
                    while (drop < raised && strip.depth({x, y + drop}) < 0) drop += 2;
                    const double stones = own.pattern == planks
                                              ? 0.6 + 0.5 * (std::fmod(x, 46) < 9)
                                              : blocks(x, drop + 400, 15, 44, 1.8);
                    ground = palette::night.mix(
                        own.colour, std::clamp(stones * (0.62 - 0.38 * drop / raised), 0.0, 1.0));
                    shine = 0.1;
                    mirror = 0;
                    chasm = false;
                    continue;
                }
            }
            const double inside =
                strip.depth({x, y}) + (own.face > 0 || (own.rim && own.walkable) ? 0 : wobble);
            if (inside < -14) continue;
            const double cover = own.rim ? ramp(-1, 1, inside) : ramp(-9, 7, inside);
            if (own.rim && inside < 0)
                ground = ground.mix(palette::night, 0.55 * ramp(-14, 0, inside));
            if (cover <= 0) continue;
            Colour colour = paintOf(own);
            if (own.rim && inside < own.rim) {
                if (own.walkable) // a kerb of its own stones
                    colour = own.colour.mix(palette::white, 0.3 * speckle(int(x / 46), 1, seed))
                                 .mix(palette::night, inside > own.rim - 2 ? 0.5 : 0);
                else // foam and wet stones
                    colour = colour.mix(palette::mist, 0.5 * ramp(own.rim, 0, inside));
            }
            ground = ground.mix(colour, cover);
            if (cover < 0.5) continue;
            shine = own.shine;
            mirror = own.low ? own.shine : 0;
            chasm = false;
        }
        // Lamps draw long lights on water, broken by the ripples.
        double streak = 0;
        if (mirror > 0.5) {
            const int shifted =
                std::clamp(column + int(26 * (wave(x * 0.03, y * 0.17, seed + 9, 2) - 0.5)), 0,
                           canvas.width() - 1);
            streak = streaks[size_t(shifted)] *
                     ramp(0.3, 0.62, wave(x * 0.02, y * 0.21, seed + 8, 2)) * 0.75;
        }
        const double warm = soft(glow, column, row) + streak, dark = soft(shadow, column, row);
        const double moon = 0.88 + 0.3 * wave(x * 0.0028, y * 0.006, seed + 5, 2);
        const double sky = moon * (1 - 0.62 * dark) * (0.72 + 0.4 * far);
        // At its far edge the ground melts into the haze that lies behind it.
        const double distance = !open_ ? 0
                                       : 0.94 * ramp(canvas.height() - 44, canvas.height() - 2,
                                                     y + 10 * wave(x * 0.02, 0, seed + 3, 2)) +
                                             0.1 * far;
        const auto lit = [&](double own, double air, double flame, double haze) {
            const double value =
                own * (air * sky + flame * warm * 0.6) + 0.07 * shine * flame * warm;
            const double shown =
                value < 0.7 ? value : 0.7 + 0.3 * (1 - std::exp((0.7 - value) / 0.3));
            return shown + (haze - shown) * distance;
        };
        Colour seen = ground;
        seen.red = lit(ground.red, light.surface.red, light.lamp.red, light.haze.red);
        seen.green = lit(ground.green, light.surface.green, light.lamp.green, light.haze.green);
        seen.blue = lit(ground.blue, light.surface.blue, light.lamp.blue, light.haze.blue);
        if (chasm) // nothing but mist down there
            seen = light.haze.mix(light.rock, 0.6 * (1 - far))
                       .mix(light.haze,
                            0.8 * ramp(0.4, 0.75, wave(x * 0.004, y * 0.016, seed + 6, 4)));
        pixel = toPixel(seen);
    });
}
