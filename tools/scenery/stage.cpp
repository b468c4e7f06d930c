/*
 * Turns the description of a map into layers of sprites, figures and weather, and registers a
 * function for the pictures that go with them. Nothing is painted at full size here: the functions
 * in `files.pictures` run later, and those that hold the map, the light or the files by reference
 * need these to be still alive then. `setStage` goes through the parts in order; `addThings` gives
 * a thing its sprites, `addSway` moves them and `stand` puts them on a layer. The terrain is
 * shared, so the ground is painted with the footprints and lamps that `stand` has left on it.
 */
#include "tools/scenery/stage.h"

#include "tools/painting/effects.h"
#include "tools/scenery/battleground.h"
#include "tools/scenery/chart_ground.h"
#include "tools/scenery/twins.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

/** Equal things in the same light use the same picture. */
std::string pictureName(const Entry& wish, const std::string& light, int variant) {
    // The fields are hashed in their order, so the same fields written in another order get a
    // second picture. The kind stays out of the hash because it is part of the name itself.
    std::string key = light + std::to_string(variant);
    for (const auto& [field, value] : wish.fields) key += "|" + field + "=" + value;
    // This is the 64-bit FNV-1a hash. Its two halves are folded into eight hexadecimal digits
    // below, so a name stays the same from run to run.
    uint64_t hash = 0xcbf29ce484222325;
    for (const unsigned char byte : key) hash = (hash ^ byte) * 0x100000001b3;
    char name[96];
    // A kind of more than 70 letters would be cut off here, and the extension with it.
    std::snprintf(name, sizeof name, "scene/thing/%s_%08x.png", wish.kind.c_str(),
                  unsigned(hash ^ hash >> 32));
    return name;
}

/** Fields that tell where a thing is shown and how it moves. They don't change its picture. */
const std::set<std::string, std::less<>> staging = {
    "variants", "behind", "pivot", "moves", "turns", "fades", "seconds", "phase", "passes"};

/** How far the wind turns what grows, in degrees to either side, and how slowly. */
const std::map<std::string, std::pair<double, double>, std::less<>> windy = {
    {"willow", {0.8, 6}}, {"bamboo", {0.9, 5}}, {"reeds", {1.6, 4}}, {"maple", {0.4, 8}},
    {"plum", {0.5, 7}},   {"tree", {0.4, 9}},   {"pine", {0.3, 9}},  {"seaweed", {2.4, 7}},
};

/** Lets a thing move; `height` is that of its picture. Equal things do not move in step. */
void addSway(const Entry& wish, int count, double height, Sprite& sprite) {
    // Wind goes before the entry's own movement: a plant in this table ignores `seconds`, `moves`
    // and `pivot`, unless it is `near`.
    if (const auto grows = windy.find(wish.kind); grows != windy.end() && !find(wish, "near")) {
        // The phase falls as x grows, so plants further right lag behind. At x = 600 `begin` is
        // 1.26 and the phase 1 - 0.26 = 0.74; at x = 100 it is 0.79. Taking `floor` away keeps it
        // above 0 and at most 1 for negative x too.
        const double begin = sprite.place.x * 0.0021; // gusts pass from the left to the right
        sprite.sway = {.turn = grows->second.first,
                       .seconds = grows->second.second,
                       .phase = 1 - (begin - std::floor(begin))};
        return;
    }
    // `seconds` switches all movement on. Without it even `moves` and `pivot` do nothing to the
    // sprite.
    if (!find(wish, "seconds")) return;
    const Spot way = spot(wish, "moves");
    // Only the fraction is kept: the third of several things (count 2) with phase 0.5 gets 1.24,
    // which becomes 0.24.
    const double phase = number(wish, "phase") + count * 0.37;
    sprite.sway = {.way = way,
                   .turn = number(wish, "turns"),
                   .fade = number(wish, "fades"),
                   .seconds = number(wish, "seconds"),
                   .phase = phase - std::floor(phase),
                   .passes = find(wish, "passes") != nullptr};
    // Place and anchor rise together, so the picture stays where it was and only the point it
    // turns about goes up. With height 200 and pivot 50, the place rises by 50 and the anchor by
    // 0.25, which is again 50. The bias makes up for the higher place in the drawing order.
    const double pivot = number(wish, "pivot"); // the height at which it hangs
    sprite.place.y += pivot;
    sprite.bias += int(pivot);
    sprite.anchor.y += pivot / height;
}

/** Whether something stands between the viewer and a fight. */
bool isBeforeFight(const Stage& stage, Spot foot) {
    // Here y grows away from the viewer, so a small y is in front. Battle grounds are also known
    // by the start of their file name, without the `fought` field.
    const bool fought = find(stage.entry, "fought") || stage.file.starts_with(battleGroundOf(""));
    return fought && foot.y < battleground::kForeground;
}

/** Adds the thing to its layer, and its light and shadow to the ground. */
void stand(Stage& stage, const Entry& wish, const Thing& thing, Spot foot, const Sprite& sprite) {
    // The tests below go from strong to weak: `near` wins over flat things, and these win over the
    // `front` line, which is at 150 unless the map sets it.
    const bool front = foot.y < number(stage.entry, "front", 150);
    const int layer = find(wish, "near") ? Stage::foreground
                      : thing.flat || find(wish, "under") || isBeforeFight(stage, foot)
                          ? Stage::ground // where it covers nobody
                      : front ? Stage::plants
                              : Stage::people;
    stage.layers[size_t(layer)].sprites.push_back(sprite);
    // What moves or hangs in the foreground neither blocks the way nor lights the ground. The
    // flames of `tonguesOf` rely on this, or each would add the lamp of its fire again.
    if (layer == Stage::foreground || find(wish, "moves")) return;
    if (thing.reach.x > 0) stage.terrain->stand(foot, thing.reach);
    // The lamp is a copy, since its foot is relative to the thing and must be moved anew for each
    // place.
    for (Lamp lamp : thing.lamps) {
        lamp.foot = {foot.x + lamp.foot.x, foot.y + lamp.foot.y};
        if (find(stage.entry, "fought") || find(stage.entry, "closed"))
            lamp.reach *= 1.5; // as far as the fighters, or over the cells of the tower
        stage.terrain->light(lamp);
    }
}

/** Shows the thing upside down on the water before it. */
void addReflection(Stage& stage, const Thing& thing, Sprite sprite, Files& files) {
    // The upright name is kept because the picture function below starts from that picture.
    const std::string upright = sprite.file;
    const Spot place = sprite.place;
    // The water cuts each reflection differently, so the place goes into the name:
    // `willow_0123abcd.png` at 640, 300 becomes `willow_0123abcd_640_300.png`.
    sprite.file.insert(sprite.file.rfind('.'),
                       "_" + std::to_string(int(place.x)) + "_" + std::to_string(int(place.y)));
    // These two lines make the reflection begin where the thing ends. With its foot at 300 and 12
    // below it, the thing ends at 288; the mirrored foot is at 276, and the 12 that are now above
    // it reach 288 again.
    sprite.anchor.y = 1 - sprite.anchor.y;
    sprite.place.y -= 2 * thing.below;
    sprite.bias = -10000; // below everything else on the ground
    stage.layers[Stage::ground].sprites.push_back(sprite);
    // `addThings` registers the upright picture only after this call. That works because it is
    // looked up when this function runs, not now.
    files.pictures[sprite.file] = [&files, upright, sprite, terrain = stage.terrain] {
        const Canvas canvas = files.pictures.at(upright)();
        const int width = canvas.width(), height = canvas.height();
        Canvas below(width, height);
        for (int row = 0; row < height; ++row) { // the ripples bend it, more below
            const double share = row / double(height);
            // Each row is a strip of its own with its own shift. Without save and restore the
            // clips would add up, and nothing would be left from the second row on.
            cairo_save(below.pen());
            cairo_rectangle(below.pen(), 0, row, width, 1);
            cairo_clip(below.pen());
            cairo_translate(below.pen(), 5 * std::sin(row * 0.32) * share + 2 * std::sin(row * 0.9),
                            height);
            // Together with the shift by `height` this puts the lowest row of the upright picture
            // at the top, next to the thing.
            cairo_scale(below.pen(), 1, -1);
            cairo_set_source_surface(below.pen(), cairo_get_target(canvas.pen()), 0, 0);
            cairo_paint_with_alpha(below.pen(), 0.55 * (1 - 0.8 * share));
            cairo_restore(below.pen());
        }
        // The height on the map of the first row; each further row lies one lower.
        const double top = sprite.place.y + height * (1 - sprite.anchor.y);
        below.eachPixel([&](int column, int row, uint32_t& pixel) {
            // A mirrored sprite is flipped when shown, so column 10 of 100 lies 40 to the right of
            // the place, not to the left. The water must be tested there.
            const double across = (column - width / 2.0) * (sprite.mirrored ? -1 : 1);
            if (pixel && !terrain->isWater({sprite.place.x + across, top - row})) pixel = 0;
        });
        return below;
    };
}

/** What a thing's picture depends on, besides its entry. */
struct Influence {
    bool chance, light;
};

/** Paints the thing very small, to see whether chance has a part in it, and whether there is more
 *  than its own glow. */
Influence influenceOn(const Thing& thing) {
    constexpr uint32_t kSeed = 11;
    constexpr int kSmall = 48;
    Easel easel{{kSmall, kSmall}, {kSmall, kSmall}, Chance(kSeed)};
    for (Canvas* canvas : {&easel.body, &easel.glow}) {
        // Both canvases get the same axes: 0, 0 is the middle of the foot, y grows downwards, and
        // the whole thing fits into the small square whatever its proportions.
        cairo_scale(canvas->pen(), kSmall / thing.width, kSmall / (thing.height + thing.below));
        cairo_translate(canvas->pen(), thing.width / 2, thing.height);
    }
    thing.paint(easel);
    // Two generators with one seed give the same numbers. If the next number differs from a fresh
    // generator's first, painting has drawn some. Anything on the body means that the light
    // matters.
    return {easel.chance.between(0, 1) != Chance(kSeed).between(0, 1),
            easel.body.painted(0).right > 0};
}

// Makes the thing once and adds a sprite for each of its places. `thing` has the size on the map
// and decides layer, footprint and lamps; `painted` is larger by `fine` and is only for the
// picture, which the sprite's scale shrinks again. Sprites with the same name share one picture
// function. The sprite must be complete, sway included, before `stand` and `addReflection` copy
// it.
void addThings(const Light& light, Stage& stage, const Entry& wish, ThingMaker make, Files& files) {
    Entry look = wish;
    std::erase_if(look.fields, [](const auto& field) { return staging.contains(field.first); });
    const Thing thing = make(look).scaled(number(wish, "scale", 1));
    const double fine = number(wish, "fine", number(stage.entry, "fine", 1));
    const Thing painted = thing.scaled(fine);
    // A map's own `fine` changes the size of the picture, so it has to count in the name. A
    // thing's own is already among its fields.
    if (fine != 1 && !find(wish, "fine"))
        look.fields.emplace_back("fine", text(stage.entry, "fine"));
    const Influence influence = influenceOn(thing);
    // At least 1, because the count is divided by it below.
    const int variants = influence.chance ? std::max(1, int(number(wish, "variants", 2))) : 1;
    const std::string shownIn = influence.light ? light.name : "";
    int count = 0;
    for (const Spot& place : spots(wish)) {
        // From here on `count` is one more than the index of this place.
        const int variant = count++ % variants;
        // Dark and out of focus.
        const bool near =
            find(wish, "near") || (find(stage.entry, "fought") && !thing.flat &&
                                   thing.lamps.empty() && place.y < battleground::kForeground);
        // The height is rounded up for the anchor as well, to match a picture of whole pixels.
        Sprite sprite{pictureName(look, shownIn + (near ? "near" : ""), variant),
                      place,
                      {0.5, painted.below / std::ceil(painted.height + painted.below)}};
        sprite.bias = wish.kind == "label" ? 2000 : 0; // names are in front of everything
        if (wish.kind == "label") sprite.name = text(wish, "sign");
        // With two variants this gives four looks in turn: first, second mirrored, first mirrored,
        // second. Writing is never mirrored.
        sprite.mirrored = !thing.written && !find(wish, "sign") && count % 4 > 1;
        sprite.scale = number(wish, "near", 1) / fine;
        // This must come before `addSway`, which adds the pivot to the bias.
        if (find(wish, "behind")) sprite.bias = -15000; // but before the ground
        addSway(wish, count - 1, std::ceil(painted.height + painted.below) / fine, sprite);
        stand(stage, wish, thing, place, sprite);
        if (find(wish, "reflected")) addReflection(stage, thing, sprite, files);
        files.pictures[sprite.file] = [painted, variant, near, fine, &light] {
            Canvas canvas =
                paintThing(painted, near ? light.inShade() : light, uint32_t(variant) + 11);
            // The blur grows with `fine`, so it looks the same once the sprite is scaled down.
            if (near) blur(canvas, 2.5 * fine);
            return canvas;
        };
    }
}

/** The golden light in which a chest stands, so that nobody takes it for a foe. */
Entry glowOf(const Entry& chest) {
    // The copy keeps the chest's place, while its fields are all replaced.
    Entry beam = chest;
    beam.kind = "beam";
    beam.fields = {{"width", "150"}, {"height", "250"}, {"light", "ffd070"}, {"strength", "0.5"}};
    return beam;
}

/** The flames that come and go above a fire, so that it burns. Each has its own time. */
std::vector<Entry> tonguesOf(const Entry& fire) {
    std::vector<Entry> all;
    if (number(fire, "lit", 1) <= 0) return all;
    // The three periods have no short common multiple, so the flames seldom repeat the same
    // pattern together.
    for (const auto& [shape, seconds, phase] :
         {std::tuple{"1", "0.83", "0"}, {"2", "1.13", "0.35"}, {"3", "1.49", "0.7"}}) {
        Entry tongues = fire;
        tongues.kind = "tongues";
        if (fire.kind == "beacon") tongues.fields.emplace_back("caged", "1");
        // Only `shape` changes the picture; the others are staging fields that `addThings` takes
        // out before naming it. `seconds` is what makes `addSway` act.
        for (const auto& [field, value] : {std::pair{"shape", shape},
                                           {"seconds", seconds},
                                           {"phase", phase},
                                           {"variants", "1"},
                                           {"fades", "1"},
                                           {"moves", "0,3"}})
            tongues.fields.emplace_back(field, value);
        all.push_back(tongues);
    }
    return all;
}

/** Mist between the fighters and what stands behind them. */
void addHaze(const Light& light, Stage& stage, Files& files) {
    // The mist is soft, so a quarter of the size is enough: 30 rows cover 120 on the map, from 340
    // to 460.
    constexpr double kScale = 4, kFoot = 340, kHeight = 120;
    const std::string file = "scene/" + stage.pictures() + "/haze.png";
    stage.layers[Stage::people].sprites.push_back({.file = file,
                                                   .place = {-stage.aside(), kFoot},
                                                   .anchor = {},
                                                   .bias = -35,
                                                   .scale = kScale});
    files.pictures[file] = [&light, width = int((stage.size.x + 2 * stage.aside()) / kScale)] {
        Canvas canvas(width, int(kHeight / kScale));
        // The mist is thickest at 0.4 of its height and fades towards both edges, so no border
        // shows. The noise runs three times as fast down as across, which draws the clouds out
        // sideways.
        canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
            const double up = 1 - y / double(canvas.height());
            const double thick =
                ramp(0, 0.4, up) * ramp(1, 0.4, up) *
                ramp(0.25, 0.75, cloudNoise(float(x * 0.02), float(y * 0.06), 114));
            pixel = toPixel(light.haze.fade(0.5 * thick));
        });
        return canvas;
    };
}

} // namespace

// Entry, file and size come first, since `aside()` and `pictures()` read them, and the terrain
// must exist before things stand on it.
Stage setStage(const Descriptions& all, const Entry& map, Files& files) {
    Stage stage;
    stage.entry = map;
    stage.file = text(map, "file");
    stage.size = spot(map, "size", {Stage::kWidth, Stage::kHeight});
    stage.terrain = std::make_shared<Terrain>(map);
    const Light& light = all.light(map);
    const double horizon = number(map, "horizon", stage.size.y * 0.58);
    addBackdrop(all, stage, horizon, files);

    // These kinds are passed over here without an error. Any other kind that has no maker stops
    // the work.
    static const std::vector<std::string> others = {"lay", "sky", "far", "mist", "near", "trail"};
    for (const Entry& part : map.parts) {
        if (part.kind == "person" || part.kind == "monster" || part.kind == "chest" ||
            part.kind == "fight" || part.kind == "bystander") {
            for (const Spot& place : spots(part)) stage.figures.push_back({place, part});
            // The title decides, not the kind, so only figures with this title get the beam.
            if (title(part) == "宝箱")
                addThings(light, stage, glowOf(part), things().at("beam"), files);
        } else if (part.kind == "weather") {
            // Nothing flies before the names and numbers of a fight.
            const bool behind = find(map, "fought");
            for (const Weather& each :
                 addWeather(part, {stage.size.x, horizon}, stage.size.y, files))
                stage.layers[behind || each.behind ? Stage::people : Stage::plants]
                    .weather.push_back(each);
        } else if (const auto maker = things().find(part.kind); maker != things().end()) {
            addThings(light, stage, part, maker->second, files);
            if (part.kind == "brazier" || part.kind == "beacon")
                for (const Entry& each : tonguesOf(part))
                    addThings(light, stage, each, things().at(each.kind), files);
        } else if (std::find(others.begin(), others.end(), part.kind) == others.end()) {
            throw SourceError(part.place, "unknown part of a map: " + part.kind);
        }
    }

    if (find(map, "fought")) addHaze(light, stage, files);

    const std::string ground = "scene/" + stage.pictures() + "/ground.jpg";
    const double fine = number(map, "fine", 1);
    // Given a `fine` field, `aside()` is 0, so the sprite can start at the map's left edge. Its
    // bias puts it below reflections (-10000) and things marked `behind` (-15000).
    if (fine == 1)
        stage.layers[Stage::ground].background = ground;
    else // below everything else; a scaled layer would have a scaled walk mask
        stage.layers[Stage::ground].sprites.push_back(
            {.file = ground, .place = {}, .anchor = {}, .bias = -20000, .scale = 1 / fine});
    // A map 1280 wide and 720 high gets 214 more at each side, so 1708 by 417: the ground ends at
    // the horizon, 417.6, cut to whole pixels.
    files.pictures[ground] = [terrain = stage.terrain, &map, &light, fine, aside = stage.aside(),
                              width = int((stage.size.x + 2 * stage.aside()) * fine),
                              height = int(horizon * fine)] {
        Canvas canvas(width, height);
        if (find(map, "chart"))
            paintChart(canvas, map, light);
        else
            terrain->paint(canvas, light, fine, aside);
        return canvas;
    };
    return stage;
}
