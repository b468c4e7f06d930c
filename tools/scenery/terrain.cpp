/*
 * Turns a map's list of strips into a walk mask and a lit picture of the ground. For a point of
 * the picture, `groundAt` starts with the wild material and lets each strip paint over it in the
 * order of the map, so later strips lie on top; `walkable` searches the same list from its end.
 * `paint` then adds lamps, sky, haze and puddles to that result, smooths the edges and finally
 * adds loose things and posts. Lamps and standing things must be added before `paint`, which
 * copies them. Map coordinates count y upwards from the lower edge, while canvas rows count
 * downwards.
 */
#include "tools/scenery/terrain.h"

#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/scenery/battleground.h"
#include "tools/scenery/patterns.h"
#include "tools/scenery/strewn.h"
#include "tools/scenery/tower_floor.h"

#include <algorithm>
#include <cmath>

using namespace palette;

// Other code reads more from these numbers than their names tell. A `face` above 0 marks built
// ground, with straight edges and a kerb; at 0, the side of a raised strip becomes a bank or a
// cliff. A `rim` above 0 makes the edge sharp.
struct Terrain::Material {
    const char* name;
    bool walkable;
    Colour colour;
    double (*pattern)(double x, double y);
    Strewn strewn;
    double rim;        // width of the border
    double shine;      // share of a lamp's light that it reflects
    double face = 0;   // height above lower ground
    bool low = false;  // below the paths
    bool deep = false; // an abyss with mist

    /** Water stands on even stones. */
    bool hasPuddles() const {
        return pattern == pattern::slabs || pattern == pattern::tiles ||
               (walkable && pattern == pattern::cracked);
    }
    // A pattern value of 1 gives the plain colour. Lower values darken it towards night, and
    // higher ones add white more gently: 1.4 adds a share of 0.22, and the share stops at 0.8.
    Colour at(double x, double y) const {
        const double bright = pattern(x, y);
        return bright < 1 ? night.mix(colour, std::max(bright, 0.0))
                          : colour.mix(white, std::min((bright - 1) * 0.55, 0.8));
    }
};

// Materials are compared by address elsewhere, so this returns a reference into one static table,
// which stays valid as long as the program runs. An unknown name throws an error with the place in
// the source.
const Terrain::Material& Terrain::material(const Place& place, const std::string& name) {
    using enum Strewn;
    static const Material materials[] = {
        {"slabs", true, 0x9aa6ad, pattern::slabs, nothing, 9, 0.5, 34},
        {"tiles", true, 0xa59a8c, pattern::tiles, nothing, 8, 0.5, 40},
        {"planks", true, 0x9a7450, pattern::planks, nothing, 6, 0.25, 20},
        {"carpet", true, 0xa4382e, pattern::carpet, nothing, 7, 0.15, 3},
        {"cells", true, 0xc4c4ce, pattern::cells, nothing, 0, 0.3},
        {"earth", true, 0xa08660, pattern::earth, pebbles, 0, 0.1},
        {"sand", true, 0xb7a98a, pattern::earth, pebbles, 0, 0.1},
        {"ash", true, 0x8f8a94, pattern::earth, pebbles, 0, 0.1},
        {"turf", true, 0x86a06a, pattern::grass, tufts, 0, 0.1},
        {"snow", true, 0xdce6ee, pattern::snow, nothing, 0, 0.2},
        {"rock", true, 0x8a8a94, pattern::cracked, pebbles, 0, 0.2, 46},
        {"grass", false, 0x4d7050, pattern::grass, tufts, 0, 0.1},
        {"moss", false, 0x4a6a58, pattern::earth, tufts, 0, 0.1},
        {"water", false, 0x2c5a6a, pattern::ripples, nothing, 10, 1.3, 0, true},
        {"lava", false, 0xd0561e, pattern::ripples, nothing, 10, 1.3, 0, true},
        {"mire", false, 0x3d5648, pattern::ripples, nothing, 6, 0.7, 0, true},
        {"boulders", false, 0x50535f, pattern::cracked, pebbles, 0, 0.1},
        {"bricks", false, 0x5c6470, pattern::bricks, nothing, 0, 0.3},
        {"void", false, 0x1c2434, pattern::drifts, nothing, 0, 0, 0, true, true},
    };
    for (const Material& each : materials)
        if (name == each.name) return each;
    throw SourceError(place, "no ground is called " + name);
}

double Terrain::Strip::depth(Spot point) const {
    // A rectangle needs both of its points. The nearest side decides: with a line from (100, 200)
    // to (500, 200) and a `width` of 60, the point (480, 210) is 20 from the right side and 50
    // from the upper one, so its depth is 20.
    if (square) {
        const Spot middle{(line[0].x + line[1].x) / 2, (line[0].y + line[1].y) / 2};
        return std::min(std::abs(line[1].x - line[0].x) / 2 - std::abs(point.x - middle.x),
                        width - std::abs(point.y - middle.y));
    }
    double nearest = 1e18; // the square of a distance
    // The first round measures to the first point alone, as a segment without length, so a line of
    // one point still makes a round patch. An empty line leaves the huge start value, and each
    // point is far outside.
    for (size_t end = 0; end < line.size(); ++end) {
        const Spot from = line[end ? end - 1 : 0], to = line[end];
        const double alongX = to.x - from.x, alongY = (to.y - from.y) * kSlant;
        const double x = point.x - from.x, y = (point.y - from.y) * kSlant;
        const double length = alongX * alongX + alongY * alongY;
        const double share =
            length > 0 ? std::clamp((x * alongX + y * alongY) / length, 0.0, 1.0) : 0;
        const double awayX = x - share * alongX, awayY = y - share * alongY;
        nearest = std::min(nearest, awayX * awayX + awayY * awayY);
    }
    // Heights were stretched by `kSlant` to measure on the slanted ground. Dividing by it again
    // makes `width` a vertical measure: beside a horizontal line, a point 30 units above it has a
    // depth of `width` - 30.
    return width - std::sqrt(nearest) / kSlant;
}

Terrain::Terrain(const Entry& map)
    : open_(!find(map, "closed")), fought_(find(map, "fought")), dry_(find(map, "dry")),
      wet_(number(map, "wet")), width_(spot(map, "size", {1280, 720}).x),
      wild_(&material(map.place, text(map, "wild", "grass"))) {
    // The order of the entries is kept, as it decides which strip covers another. The map gives
    // full widths and the strips store half: the default of 200 becomes 100.
    for (const Entry& part : map.parts)
        if (part.kind == "lay")
            strips_.push_back({&material(part.place, title(part)), spots(part),
                               number(part, "width", 200) / 2, find(part, "square") != nullptr,
                               number(part, "rise"), find(part, "bridge") != nullptr});
}

// Standing things block the whole rectangle around their oval. After them the topmost strip that
// holds the point by more than 4 units decides, even if it forbids what a lower one allows. The
// test uses `depth`, so the uneven painted edge does not move the border of the walk.
bool Terrain::walkable(Spot point) const {
    for (const Oval& oval : standing_)
        if (std::abs(point.x - oval.foot.x) < oval.reach.x &&
            std::abs(point.y - oval.foot.y) < oval.reach.y)
            return false;
    for (auto strip = strips_.rbegin(); strip != strips_.rend(); ++strip)
        if (strip->depth(point) > 4) return strip->material->walkable;
    return wild_->walkable;
}

double Terrain::Strip::edge(Spot point) const {
    const bool platform = rise > 0 && material->face > 0;
    if (square && (platform || material->pattern == pattern::planks)) {
        // Its sides run towards the horizon.
        const double middle = (line[0].x + line[1].x) / 2, back = point.y - line[0].y + width;
        // Moving the point outwards has the same effect as moving the side inwards: 100 units
        // behind the front edge, each side lies 14 units nearer to the middle.
        return depth({point.x + std::copysign(0.14 * back, point.x - middle), point.y});
    }
    const double straight = depth(point);
    // Only built ground has straight edges, but further away nobody sees the difference.
    constexpr double kFar = 25;
    // Noise shifts a natural edge by up to 11 units either way, so beyond 25 units it can't change
    // on which side a point lies, and it is not computed.
    if (material->face > 0 || std::abs(straight) > kFar) return straight;
    return straight + kUneven * (wave(point.x * 0.018, point.y * 0.04, 41) - 0.5);
}

// Climbs from the point until it meets the strip; a point that is already inside gives 0. Far from
// the edge it takes long strides: at 60 units outside it skips (60 - 22) / 2 = 19 steps, or 38
// units. Strides are whole multiples of 2, and the last may pass `reach`, so callers compare with
// >=.
double Terrain::Strip::above(Spot point, double reach) const {
    constexpr double step = 2;
    double drop = 0;
    while (drop < reach) {
        const double inside = edge({point.x, point.y + drop});
        if (inside >= 0) break;
        // No edge is nearer than that, in any direction.
        drop += step * std::max(1.0, std::floor((-inside - kUneven) / step));
    }
    return drop;
}

// Decides for a whole stone at once: the distance to the end of the strip is taken from the
// stone's middle, and the random part from its column and row. A slab is missing when its middle
// is less than 36 units from the end, as it would stick out, and at a random value of 0.5 when it
// is less than 96.
bool Terrain::Strip::lacksStone(Spot point, Spot grain) const {
    const double middle = (line[0].x + line[1].x) / 2, half = std::abs(line[1].x - line[0].x) / 2;
    const bool slabs = material->pattern == pattern::slabs;
    const double stone = (slabs ? pattern::middleOfSlab : pattern::middleOfTile)(grain.x, grain.y);
    const double side = half - std::abs(point.x + stone - grain.x - middle);
    const double size = slabs ? 36 : 56; // from its middle to its corners
    const int row = int(std::floor(grain.y / (slabs ? 33 : 44)));
    return side < size + 120 * speckle(int(stone), row, 126);
}

bool Terrain::isWater(Spot point) const {
    // The wall of a path has the path's own material here, so it does not count. Everything marked
    // `low` does, lava and the void included.
    return groundAt(point, 0).material->low;
}

// Chooses between hanging grass at the top and soil below it, into which stones and then roots are
// mixed. `height` must be above 0, because it divides.
Colour Terrain::bank(const Material& own, Spot point, double height) {
    const Colour& top = own.colour;
    const double x = point.x, down = point.y, share = down / height;
    const double blades = wave(x * 0.36, down * 0.05, 120, 2);
    // Where tufts grow, the fringe follows the height of the bank: at 50 units, with both waves at
    // 0.5, it hangs down 50 * 0.27 = 13.5. Elsewhere it stays below 8 units.
    const double fringe = (own.strewn == Strewn::tufts ? height : 12) *
                          (0.1 + 0.34 * wave(x * 0.024, 2, 121, 2)) * (0.5 + blades);
    if (down < fringe)
        return night.mix(top, std::clamp(0.3 + 0.9 * (blades - 0.2) - 0.3 * share, 0.0, 1.0));
    const Colour soil = top.mix(Colour(0x7a5c42), 0.72);
    double bright = 0.42 + 0.6 * wave(x * 0.02, down * 0.09, 122, 4);
    const double stones = pattern::cracked(x * 2.3 + 500, down * 1.9 + 300);
    const double stony = ramp(0.54, 0.6, wave(x * 0.021, down * 0.03, 123, 2));
    bright = std::lerp(bright, 0.62 * stones, stony);
    const double wander = x + 34 * (wave(x * 0.006, down * 0.035, 124, 2) - 0.5) * 2;
    const double root = std::abs(wander / 46 - std::round(wander / 46)) * 46;
    const double thick =
        3.4 * (1 - share) * ramp(0.4, 0.6, wave(std::round(wander / 46), 7, 125, 1));
    bright += 0.3 * ramp(thick, thick * 0.4, root) * (thick > 0.6);
    bright *= ramp(0, 9, down - fringe) * 0.45 + 0.55; // in the shade of the grass
    return night.mix(soil.mix(Colour(0x7c848c), 0.6 * stony),
                     std::clamp(bright * (1.05 - 0.5 * share), 0.0, 1.0));
}

// Returns true when the wall covers the point, and the strip then paints nothing more there. A
// shadow alone gives false.
bool Terrain::paintFace(Ground& ground, const Strip& strip, Spot point) const {
    const Material& own = *strip.material;
    const bool cliff = own.face == 0;
    const double shadow = cliff ? 54 : 22;
    // An explicit rise wins. Without one, slabs show their full 34 units above water, 20 as a
    // rectangle on other ground, and none as a free line there.
    const double height = strip.rise > 0 ? strip.rise
                          : wild_->low   ? own.face
                          : strip.square ? std::min(own.face, 20.0)
                                         : 0;
    const double reach = height + (strip.rise > 0 || wild_->low ? shadow : 0);
    // `above` is slow, so distant points leave early. The extra 14 units leave room for a natural
    // edge, which can lie 11 units further out than `depth` tells.
    if (height == 0 || strip.depth(point) < -reach - 14) return false;
    const double drop = strip.above(point, reach);
    if (drop >= reach) return false;
    if (drop >= height) {
        // The shadow is darkest at the foot and fades out: below a built wall of 40 units, a drop
        // of 51 is halfway through the 22 units of shadow and gets 0.25.
        ground.colour = ground.colour.mix(night, 0.5 * (1 - (drop - height) / shadow));
        return false;
    }
    if (cliff && own.strewn != Strewn::nothing) {
        ground = {bank(own, {point.x, drop}, height), &own};
        ground.steep = true;
        return true;
    }
    // Below planks stand light beams, 9 units wide in each 46. Adding 4600, which is 100 times 46,
    // leaves them in place but keeps `fmod` from turning negative left of the map.
    const double stones = own.pattern == pattern::planks
                              ? 0.6 + 0.5 * (std::fmod(point.x + 4600, 46) < 9)
                          : cliff ? pattern::cracked(point.x * 1.3, (drop + 300) * 0.8)
                                  : pattern::blocks(point.x, drop + 400, 15, 44, 1.8);
    const double bright = stones * (0.66 - 0.38 * drop / height);
    Colour wall = cliff ? own.colour.mix(Colour(0x6c6a70), 0.7 * ramp(4, 16, drop)) : own.colour;
    if (wild_->low) { // what the waves reach is wet and green
        const double wet = drop + 16 * wave(point.x * 0.04, 5, 131, 2);
        wall = wall.mix(Colour(0x38584a), 0.75 * ramp(height - 8, height + 4, wet));
    }
    ground = {night.mix(wall, std::clamp(bright, 0.0, 1.0)), &own};
    ground.steep = true;
    return true;
}

void Terrain::paintCells(Ground& ground, const Strip& strip, Spot point) const {
    if (strip.depth(point) < -2 * tower::kFace) return;
    const Material& own = *strip.material;
    // The side of the stone or its shadow is painted first, and the polished top then covers it
    // where the point lies inside.
    const auto [inside, drop] = tower::seenAt(point);
    if (drop < tower::kFace)
        ground = {own.colour.mix(night, 0.46 + 0.3 * drop / tower::kFace), &own};
    else
        ground.colour = ground.colour.mix(night, 0.45);
    if (inside <= -1) return;
    ground.colour =
        ground.colour.mix(tower::polished(own.colour, point, inside), ramp(-1, 1, inside));
    ground.material = &own;
    // What lies between the stones creeps over their edges.
    const double creep = wave(point.x * 0.011, point.y * 0.019, 130, 3) -
                         0.12 * ramp(0, 30, inside) - (tower::isWay(point) ? 0.14 : 0);
    if (wild_->strewn == Strewn::tufts)
        ground.colour = ground.colour.mix(wild_->at(point.x, point.y), 0.8 * ramp(0.5, 0.6, creep));
    else if (wild_->pattern == pattern::ripples)
        ground.puddle = 0.5 * (creep - 0.66);
}

void Terrain::paintStrip(Ground& ground, const Strip& strip, Spot point, Spot grain) const {
    const Material& own = *strip.material;
    if (own.pattern == pattern::cells) return paintCells(ground, strip, point);
    const bool built = own.face > 0;
    const double inside = strip.edge(point);
    // Paving that ends in soft ground lacks stones at its sides.
    const double back = std::abs(point.y - strip.line[0].y);
    const double end =
        point.x < (strip.line[0].x + strip.line[1].x) / 2 ? strip.line[0].x : strip.line[1].x;
    // Stones go missing only where the nearer end lies within the map and the ground below bears
    // tufts or pebbles. A floor that runs out of the picture or lies on other paving keeps its
    // straight end.
    const bool paving = strip.square && own.hasPuddles() && strip.rise == 0 && end > 0 &&
                        end < width_ && ground.material->strewn != Strewn::nothing;
    // Leaving here keeps the ground below as it was, so a gap gets no wall, shadow or kerb.
    if (paving && back < strip.width && strip.lacksStone(point, grain)) return;
    if (inside < 0 && (built || strip.rise > 0) && paintFace(ground, strip, point)) return;
    if (inside < -14) return;

    // Comparing addresses joins strips of one water, also with a wild of the same kind: no shadow
    // or foam marks where they meet.
    const bool flows = own.low && ground.material == &own; // from one water into another
    if (own.rim > 0 && inside < 0 && !flows)
        ground.colour = ground.colour.mix(night, 0.55 * ramp(-14, 0, inside));
    const bool sharp = own.rim > 0 || strip.rise > 0;
    // A sharp edge blends over 2 units, a soft one over 16, from 9 outside to 7 inside.
    const double cover = sharp ? ramp(-1, 1, inside) : ramp(-9, 7, inside);
    if (cover <= 0) return;
    Colour colour = own.at(grain.x, grain.y);
    if (strip.bridge) { // like its sides, the joints run towards the horizon
        const double middle = (strip.line[0].x + strip.line[1].x) / 2,
                     half = std::abs(strip.line[1].x - strip.line[0].x) / 2,
                     up = point.y - strip.line[0].y + strip.width;
        // Undoes the narrowing in `edge`, so both must use the same 0.14. With a half width of
        // 100, the side is at 86 when `up` is 100, and a point 43 from the middle reads the
        // pattern at 50.
        const double across = (point.x - middle) / (half - 0.14 * up) * half;
        colour = own.at(point.y * 0.5 + 400, (across + 2000) * 0.55);
    }
    // Paving with ragged ends has its kerb along the front and back alone, since a straight one
    // would cross the gaps.
    if (own.rim > 0 && inside < own.rim + 2 && !flows &&
        !(paving && strip.width - back > own.rim)) {
        const Colour kerb = own.colour.mix(white, 0.3 * speckle(int(point.x / 46), 1, 41));
        // The joint behind the kerb is soft at both sides, or it shows steps where it is slanted.
        const double joint = ramp(2.4, 0.6, std::abs(own.rim - 1 - inside));
        colour = built ? kerb.mix(colour, ramp(own.rim - 1.6, own.rim - 0.4, inside))
                             .mix(night, 0.5 * joint)
                       : colour.mix(mist, 0.5 * ramp(own.rim, 0, inside)); // foam
    }
    ground.colour = ground.colour.mix(colour, cover);
    // The colour blends, but the material switches at half cover. Later strips, puddles, strewn
    // things and the smoothing of edges depend on this single answer.
    if (cover >= 0.5) ground.material = &own;
}

Terrain::Ground Terrain::groundAt(Spot seen, double far) const {
    // Rows of stones lie closer together further back.
    const Spot grain = fought_ ? battleground::onGrain(seen)
                               : Spot{seen.x, open_ ? seen.y * (1 + 0.45 * far) : seen.y};
    const Spot point = fought_ ? battleground::onPlan(seen) : seen;
    Ground ground{wild_->at(grain.x, grain.y), wild_};
    // Each strip sees what the earlier ones left, so `paintStrip` can ask what lies below it.
    for (const Strip& strip : strips_) paintStrip(ground, strip, point, grain);
    if (!open_) return ground;
    const auto hill = [&](double back) {
        return wave(grain.x * 0.014, (grain.y + back) * 0.026, 113, 2);
    };
    if (ground.material->strewn != Strewn::nothing && !ground.steep)
        ground.relief = 1 + 1.4 * (hill(0) - hill(8));
    if (!dry_ && !ground.steep && ground.material->hasPuddles())
        ground.puddle = 0.6 * (wave(grain.x * 0.011, grain.y * 0.036, 112, 2) - 0.76 + wet_);
    return ground;
}

/** Limits the brightness, so that ground near lamps does not become white. */
static double expose(double value) {
    // Values up to 0.7 stay as they are. Above that the curve goes on with the same slope and
    // flattens towards 1, so 1 becomes about 0.89.
    return value < 0.7 ? value : 0.7 + 0.3 * (1 - std::exp((0.7 - value) / 0.3));
}

void Terrain::paintPosts(Canvas& canvas, const Light& light, double fine, double aside) const {
    constexpr double kApart = 92, kHalf = 6, kAbove = 13, kDeep = 34;
    const double height = canvas.height() / fine;
    const Colour dark = night.mix(light.surface, 0.12), wood = dark.mix(Colour(0xc09468), 0.55);
    cairo_save(canvas.pen());
    cairo_scale(canvas.pen(), fine, fine);
    // From here on shapes are in units of the map, but with y counting downwards, hence the
    // `height -` below.
    cairo_translate(canvas.pen(), aside, 0);
    for (const Strip& strip : strips_) {
        if (!strip.square || strip.bridge || strip.material->pattern != pattern::planks) continue;
        const double front = strip.line[0].y - strip.width,
                     foot = front - (strip.rise > 0 ? strip.rise : strip.material->face);
        const double left = strip.line[0].x + 10, wide = strip.line[1].x - 10 - left;
        // The gaps are stretched to fill the front: 300 units hold 3 of them, so 4 posts stand 100
        // apart. Even a short pier gets 2.
        const int count = std::max(1, int(wide / kApart));
        for (int post = 0; post <= count; ++post) {
            const double x = left + wide * post / count, top = height - front - kAbove,
                         water = height - foot + 5;
            // Looks just below the foot of the wall, for each post by itself, so a pier that
            // reaches the shore has posts only over the water.
            if (!isWater({x, foot - 8})) continue;
            canvas.fill(box(x - kHalf, water, 2 * kHalf, kDeep, 3),
                        Paint::down(water, water + kDeep, {dark.fade(0.6), dark.fade(0)}));
            canvas.fill(box(x - kHalf, top, 2 * kHalf, water - top, 3),
                        Paint::across(x - kHalf, x + kHalf, {wood, wood.mix(dark, 0.3), dark}));
            canvas.fill(oval(x, top + 2, kHalf, 2.6), wood.mix(white, 0.25));
        }
    }
    cairo_restore(canvas.pen());
}

/** What a puddle shows: the sky, and the lamps behind it. */
static Colour reflection(const Light& light, Spot point, double far, double flame) {
    const double ripple = wave(point.x * 0.012, point.y * 0.05, 115, 1);
    // Far puddles show more haze and near ones more of the zenith, as the share falls from 0.6 to
    // 0.2 over the distance.
    const Colour sky = light.haze.mix(light.zenith, 0.6 - 0.4 * far - 0.3 * (ripple - 0.5));
    return sky.mix(light.lamp.mix(white, 0.3), std::min(0.8 * flame, 0.8));
}

/** Takes several samples of the pixels at the edges of a material, which would show steps. */
static void paintSmoothly(Canvas& canvas, const auto& seenAt) {
    const int width = canvas.width(), height = canvas.height();
    std::vector<const void*> kinds(size_t(width) * size_t(height));
    const auto kind = [&](int column, int row) -> const void*& {
        return kinds[size_t(row) * size_t(width) + size_t(column)];
    };
    // The first pass must be complete before the second, which compares each pixel with neighbours
    // to the right and below too. The kinds serve for comparison alone and are never followed as
    // pointers.
    canvas.eachPixel([&](int column, int row, uint32_t& pixel) {
        pixel = toPixel(seenAt(column, row, kind(column, row)));
    });
    canvas.eachPixel([&](int column, int row, uint32_t& pixel) {
        const void* own = kind(column, row);
        if (kind(std::max(column - 1, 0), row) == own &&
            kind(std::min(column + 1, width - 1), row) == own &&
            kind(column, std::max(row - 1, 0)) == own &&
            kind(column, std::min(row + 1, height - 1)) == own)
            return;
        Colour mixed = night;
        for (int sample = 0; sample < 9; ++sample) {
            // The extra samples must not write to `kinds`, which later pixels still compare.
            const void* ignored;
            const Colour seen = seenAt(std::max(0.0, column + (sample % 3 - 1) * 0.4),
                                       std::max(0.0, row + (sample / 3 - 1) * 0.4), ignored);
            // Shares of 1, 1/2, 1/3 and so on make a running average in which the 9 samples count
            // equally. The first replaces the start colour completely.
            mixed = mixed.mix(seen, 1.0 / (sample + 1));
        }
        pixel = toPixel(mixed);
    });
}

void Terrain::paint(Canvas& canvas, const Light& light, double fine, double aside) const {
    const double height = canvas.height() / fine;
    std::vector<Lamp> lamps = lamps_; // in the coordinates of the canvas
    std::vector<Oval> standing = standing_;
    for (Lamp& lamp : lamps) lamp.foot.x += aside;
    for (Oval& oval : standing) oval.foot.x += aside;
    const Lighting lighting(lamps, standing, int(canvas.width() / fine), int(height));
    // What is seen at a point of the canvas; `kind` differs between neighbours at an edge.
    const auto seenAt = [&](double pixelColumn, double pixelRow, const void*& kind) {
        const int column = int(pixelColumn / fine), row = int(pixelRow / fine);
        const double x = pixelColumn / fine - aside, y = height - pixelRow / fine, far = y / height;
        const Ground ground = groundAt({x, y}, far);
        // One byte more tells the side of a terrace from its top, which has the same material, so
        // the edge between them is smoothed too.
        kind = reinterpret_cast<const char*>(ground.material) + ground.steep;
        const double lit = fought_ ? battleground::litAt({x, y}) : 1;
        // An abyss is made of haze and rock alone, so lamps and puddles are skipped.
        if (ground.material->deep) {
            const double bank = ramp(0.4, 0.75, wave(x * 0.004, y * 0.016, 47, 4));
            return light.haze.mix(light.rock, 0.6 * (1 - far))
                .mix(light.haze, 0.8 * bank)
                .mix(night, 0.5 * (1 - lit) * (1 - far));
        }
        double warm = lighting.warm(column, row);
        double streak = 0;
        if (ground.material->low || ground.puddle > 0) { // ripples break the light of the lamps
            const double sway = 26 * (wave(x * 0.03, y * 0.17, 50, 2) - 0.5);
            streak = lighting.streak(column + int(sway)) *
                     ramp(0.3, 0.62, wave(x * 0.02, y * 0.21, 49, 2));
        }
        if (ground.material->low) warm += streak * 0.75;
        double sky = (0.88 + 0.3 * wave(x * 0.0028, y * 0.006, 46, 2)) * (0.72 + 0.4 * far) *
                     (1 - 0.62 * lighting.dark(column, row));
        sky *= ground.relief;
        if (fought_) {
            sky *= std::lerp(0.36, 1.02, lit);
            warm = 0.62 * warm + 0.26 * lit * lit;
        }
        // The far edge fades into the haze of the layer behind it.
        double distance = open_ ? 0.1 * far : 0;
        // The wave adds up to 10 units to a fade that begins 44 below the upper edge, so nothing
        // lower than 54 can be reached.
        if (open_ && y > height - 54)
            distance += 0.94 * ramp(height - 44, height - 2, y + 10 * wave(x * 0.02, 0, 44, 2));
        // The ground darkens slightly before the water begins, like a wet margin. The default of
        // -1 leaves it dry.
        const Colour damp = ground.colour.mix(night, 0.4 * ramp(-0.05, 0.01, ground.puddle));
        const auto shone = [&](double Colour::*part) {
            const double flame = light.lamp.*part * warm;
            // Lamps count twice: once tinted by the ground, and once as a gloss that depends on
            // `shine` and not on the colour below.
            const double value = damp.*part * (light.surface.*part * sky + flame * 0.6) +
                                 0.07 * ground.material->shine * flame;
            return std::lerp(expose(value), light.haze.*part, distance);
        };
        Colour seen = ground.colour;
        for (const auto part : {&Colour::red, &Colour::green, &Colour::blue})
            seen.*part = shone(part);
        if (ground.puddle > 0) {
            const Colour sheen = reflection(light, {x, y}, far, 0.2 * warm + streak);
            seen = seen.mix(sheen, (0.24 + 0.3 * lit) * ramp(0, 0.03, ground.puddle));
        }
        return seen;
    };
    paintSmoothly(canvas, seenAt);
    // `strew` counts x from the left of the canvas, so `aside` is taken off again.
    const auto kindAt = [&](Spot point) {
        const Ground ground = groundAt({point.x - aside, point.y}, point.y / height);
        return ground.steep ? Strewn::nothing : ground.material->strewn;
    };
    const auto sizeAt = [&](double y) { return fought_ ? battleground::sizeAt(y) : 0.8; };
    if (!open_) return;
    // This reads the colours of finished pixels and therefore has to follow `paintSmoothly`. Posts
    // come last and cover what is strewn.
    strew(canvas, fine, kindAt, sizeAt);
    if (!fought_) paintPosts(canvas, light, fine, aside);
}
