/*
 * Turns a staged map into the XML of a scene. writeScene goes through the layers of the stage in
 * order, and adds the walk mask to the ground layer and the figures, with the settings of their
 * placements, to the people layer. The mask and withRoomForHero share one test for ground,
 * isGround, so a change there moves fights as well as opening or closing tiles. withRoomForHero
 * needs a finished stage to test and returns an entry, which has to be staged again before it is
 * written. A larger y is farther up and farther from the viewer.
 */
#include "tools/maps/scene_file.h"

#include "framework/base64.h"
#include "framework/data_file.h"
#include "tools/scenery/twins.h"

#include <algorithm>
#include <cmath>
#include <set>

using pyx_singlebyte::XmlNode;

namespace {

constexpr uint64_t kImageShape = 0xCF00A0DA50B59577, kParticleShape = 0x6DBA452850BF246E,
                   kPopulaceShape = 0x344BE80050F68849, kActionShape = 0x860C39AD50BD7DFD;
// The edge of a walk tile in map units. The closed areas are widened by parts of it, because the
// mask tests only the middle of each tile.
constexpr int kTile = 32;

std::string write(double value) {
    // Four significant digits are enough for small numbers, but from 10000 on %g would switch to
    // an exponent: 20480 would become 2.048e+04. Numbers from 1000 on are therefore written as
    // whole numbers.
    char digits[32];
    std::snprintf(digits, sizeof digits, "%.4g", value);
    return std::abs(value) >= 1000 ? std::to_string(std::llround(value)) : digits;
}

std::string write(Spot point) {
    return write(point.x) + ";" + write(point.y);
}

void set(XmlNode& node, const char* name, const std::string& value) {
    node.AddAttrib(name) = value.c_str();
}

// The shape is already a child of the layer when it is returned, so callers only add the
// attributes of their kind.
XmlNode& addShape(XmlNode& layer, uint64_t kind, Spot place) {
    XmlNode& shape = *layer.AddNode("Shape");
    set(shape, "ClassID", std::to_string(kind));
    set(shape, "Flags", "1");
    set(shape, "Location", write(place));
    return shape;
}

void addSway(XmlNode& shape, const Sprite::Sway& sway) {
    // A sway without a duration means that the sprite stands still, and then none of the
    // attributes is written.
    if (sway.seconds <= 0) return;
    set(shape, "SwayWay", write(sway.way));
    set(shape, "SwayTurn", write(sway.turn));
    set(shape, "SwayFade", write(sway.fade));
    set(shape, "SwaySeconds", write(sway.seconds));
    set(shape, "SwayPhase", write(sway.phase));
    if (sway.passes) set(shape, "SwayPasses", "True");
}

/** Whether one of the map's ledges carries somebody there, where no sail hides him. */
bool isOnLedge(const Entry& map, Spot point) {
    // The result is remembered instead of returned at once, because a ship that comes later in the
    // list can still overrule a ledge.
    bool carried = false;
    for (const Entry& part : map.parts)
        for (const Spot& place : spots(part)) {
            const double aside = std::abs(point.x - place.x), above = point.y - place.y;
            if (part.kind == "ledge" && aside < number(part, "width") / 2 &&
                std::abs(above) < number(part, "depth") / 2)
                carried = true;
            // The sail hides a third of the ship's size to each side of its foot, at any height
            // above it. With a size of 300, that is less than 100 units aside.
            if (part.kind == "ship" && above > 0 && aside < number(part, "size") / 3) return false;
        }
    return carried;
}

/** Whether one of the map's large umbrellas carries somebody there: on the upper part of its paper,
 *  which is painted in `umbrella`. */
bool isOnUmbrella(const Entry& map, Spot point) {
    // The paper's outline is the upper half of an ellipse. kSteep is smaller than kHalf, which
    // keeps the root below real, and it leaves out the rim, where the paper slopes too much.
    constexpr double kSteep = 0.45, kRim = 0.41, kRise = 0.52, kHalf = 0.62,
                     kDeep = 0.2; // in sizes
    for (const Entry& part : map.parts) {
        if (part.kind != "umbrella" || !find(part, "under") || find(part, "hangs")) continue;
        const double size = number(part, "size", 120);
        for (const Spot& foot : spots(part)) {
            const double aside = std::abs(point.x - foot.x) / size,
                         above = (point.y - foot.y) / size;
            if (aside > kSteep) continue;
            // Above the foot the outline is at 0.41 + 0.52 = 0.93 sizes, and the strip that
            // carries reaches down to 0.73. For a size of 120 that is from 87.6 to 111.6 units
            // above the foot.
            const double outline = kRim + kRise * std::sqrt(1 - std::pow(aside / kHalf, 2));
            if (above < outline && above > outline - kDeep) return true;
        }
    }
    return false;
}

// The horizon limits only the terrain; ledges and umbrellas carry beyond it too. Without a horizon
// the height of the map takes its place, so the terrain still ends 30 units below the upper edge.
bool isGround(const Stage& stage, Spot point) {
    constexpr double kHaze = 30; // in which the far edge of the ground disappears
    const double farthest = number(stage.entry, "horizon", stage.size.y) - kHaze;
    return (point.y < farthest && stage.terrain->carries(point)) || isOnLedge(stage.entry, point) ||
           isOnUmbrella(stage.entry, point);
}

/** The nearest place for a fight or chest where the hero, who waits at its left, has ground under
 *  the feet as well. */
Spot withRoomBefore(const Stage& stage, Spot fight) {
    constexpr Spot kBefore{-118, -8}; // as in DungeonLayer::placeHero
    constexpr double kFeet = 40, kFarthest = 160, kStep = 4;
    // Both feet need ground. For a fight at 500;300 the hero stands at 382;292, so the points
    // 342;292 and 422;292 are tested for him, and 460;300 and 540;300 for the fight.
    const auto carries = [&](Spot feet) {
        return isGround(stage, {feet.x - kFeet, feet.y}) &&
               isGround(stage, {feet.x + kFeet, feet.y});
    };
    // If the search finds nothing, the fight stays where it is. It also stays if its own place is
    // good, because the grid contains the offset 0;0, which no other offset can beat.
    Spot nearest = fight;
    double way = kFarthest;
    // The search goes only to the right, up and down, never to the left. As `way` shrinks with
    // each find, the cheap comparison of distances spares most of the tests of the ground.
    for (double x = 0; x < kFarthest; x += kStep)
        for (double y = -kFarthest; y < kFarthest; y += kStep) {
            const Spot place{fight.x + x, fight.y + y};
            if (std::hypot(x, y) >= way || !carries(place) ||
                !carries({place.x + kBefore.x, place.y + kBefore.y}))
                continue;
            nearest = place;
            way = std::hypot(x, y);
        }
    return nearest;
}

/** Whether the map's stairs, ladders and bridges lead over that point. */
bool isOnWayUp(const Stage& stage, Spot point) {
    constexpr double kJoint = 12;  // they end a little beside the ground that they connect
    constexpr double kBridge = 80; // its open tiles touch each other, also where it is steep
    for (const Entry& part : stage.entry.parts) {
        const bool bridge = part.kind == "bridge", ladder = part.kind == "ladder";
        if (!bridge && !ladder && part.kind != "stairs") continue;
        // The way leads from the foot to the other end, so "to" is an offset and not a place on
        // the map.
        const Spot way =
            bridge ? spot(part, "to", {200, 0})
                   : Spot{number(part, "lean"), number(part, "height", ladder ? 200 : 90)};
        const double half = (bridge || ladder ? kBridge : number(part, "width")) / 2,
                     length = std::hypot(way.x, way.y);
        for (const Spot& foot : spots(part)) {
            const Spot offset{point.x - foot.x, point.y - foot.y};
            // The offset is split into its part along the way and its distance from the middle
            // line. On a bridge with the way 200;0, a point 210 to the right of the foot and 10
            // above it has along = 210 and aside = -10. It is within the joint of 12 on land, but
            // not over water.
            const double along = (offset.x * way.x + offset.y * way.y) / length,
                         aside = (offset.x * way.y - offset.y * way.x) / length;
            // Over water the joint is dropped, or somebody could step off the end of a bridge into
            // the water.
            const double joint = stage.terrain->isWater(point) ? 0 : kJoint;
            if (std::abs(aside) < half && along > -joint && along < length + joint) return true;
        }
    }
    return false;
}

/** Whether somebody who stands there has something below both feet. On a chart he is small. */
bool carriesFeet(const Stage& stage, Spot middle) {
    constexpr double kAside = 14, kBefore = 8;
    // Each point may be carried by something else, such as one foot by the ground and the other by
    // a bridge. Testing them separately keeps the seams between both open.
    const auto carries = [&](double x, double y) {
        const Spot point{middle.x + x, middle.y + y};
        return isGround(stage, point) || isOnWayUp(stage, point);
    };
    if (find(stage.entry, "chart")) return carries(0, 0);
    return carries(-kAside, 0) && carries(kAside, 0) && carries(0, -kBefore);
}

// A rectangle without its border: a point exactly on an edge is outside.
struct Area {
    Spot low, high;
    bool contains(Spot point) const {
        return point.x > low.x && point.x < high.x && point.y > low.y && point.y < high.y;
    }
};

/** Where nobody walks although there is ground: behind a counter, where only the seller stands;
 *  behind a tall thing, because people are drawn before it, as if he stood on its roof; and before
 *  the railing at the near edge, as if he had climbed over it. */
std::vector<Area> closedAreas(const Stage& stage) {
    constexpr double kHull = 80, kEdge = 40, kRail = 44;
    static const std::set<std::string> tall = {"house", "stall", "cart"};
    std::vector<Area> areas;
    // `before` reaches down from the foot, towards the viewer, and `behind` reaches up.
    const auto close = [&areas](Spot foot, double half, double before, double behind) {
        areas.push_back({{foot.x - half, foot.y - before}, {foot.x + half, foot.y + behind}});
    };
    for (const Entry& part : stage.entry.parts)
        for (const Spot& foot : spots(part))
            if (part.kind == "counter") {
                // The half tile is added because a tile whose middle is just outside the counter
                // would otherwise stay open and still reach into it.
                close(foot, 70 + kTile / 2, kTile / 2, 40);
            } else if (part.kind == "ship") {
                // The same third of the size as in isOnLedge, so that the mask and the search for
                // ground agree about the sail.
                close(foot, number(part, "size") / 3, 0, kHull);
            } else if (tall.contains(part.kind)) {
                const Thing thing = things().at(part.kind)(part).scaled(number(part, "scale", 1));
                // The area is as high as the scaled thing, so it has to be built here to learn its
                // size. It closes 90% of the width, which leaves a narrow margin at both sides.
                close(foot, 0.45 * thing.width, 0, thing.height);
            } else if (part.kind == "fence" && !isGround(stage, {foot.x, foot.y - kEdge})) {
                const double half = number(part, "width") / 2, climb = number(part, "climb");
                // A climbing fence is closed in pieces that follow its slope. With a width of 128
                // and a climb of 20, they are at x = -64, -32, 0, 32 and 64, raised by -10, -5, 0,
                // 5 and 10. Each is one unit wider to both sides than a tile, so neighbours
                // overlap and no point between them falls on a border, which would count as
                // outside.
                for (double x = -half; x <= half; x += kTile)
                    close({foot.x + x, foot.y + climb * x / (2 * half)}, kTile / 2 + 1, kEdge,
                          kRail);
            }
    return areas;
}

void addWalkMask(XmlNode& layer, const Stage& stage) {
    // A tile that the right or upper edge of the map cuts off gets no bit.
    const int columns = int(stage.size.x / kTile), rows = int(stage.size.y / kTile);
    const std::vector<Area> closed = closedAreas(stage);
    // One bit for each tile, rounded up to whole words. They start at zero, which means open.
    std::vector<uint32_t> words(size_t(columns * rows + 31) / 32);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const Spot middle{(column + 0.5) * kTile, (row + 0.5) * kTile};
            const uint32_t bit = uint32_t(column + row * columns);
            const bool isClosed = std::ranges::any_of(
                closed, [&](const Area& area) { return area.contains(middle); });
            // A set bit closes the tile. Rows count from the lower edge of the map, and words fill
            // from their lowest bit: with 100 columns, column 5 of row 2 is bit 205, which is bit
            // 13 of word 6.
            if (isClosed || !carriesFeet(stage, middle)) words[bit / 32] |= 1u << bit % 32;
        }
    XmlNode& mask = *layer.AddNode("walktile");
    set(mask, "Width", std::to_string(columns));
    set(mask, "Height", std::to_string(rows));
    VBase64Coder coder;
    coder.Encode(words.data(), uint32_t(words.size() * 4));
    mask.set_Text(coder.EncodedMessage());
}

void addFunctions(XmlNode& shape, const std::vector<Entry>& parts,
                  const Hollowmere::RecordNames& names) {
    // Each part becomes a child node named after its kind, with its fields as attributes. Only
    // this one level is written, not the parts of a part.
    for (const Entry& part : parts) {
        XmlNode& node = *shape.AddNode(part.kind.c_str());
        for (const auto& [name, value] : part.fields) set(node, name.c_str(), names.Resolve(value));
    }
}

/** The placement of that name in the data, or null. */
const XmlNode* findPlacement(const Stage& stage, const Entry& figure, const Records& records) {
    // A map can use the placements of another one by naming it in "fights"; otherwise its own name
    // is the first half of the key. The result points into `records`.
    const std::string name = text(stage.entry, "fights", stage.entry.name) + "·" + title(figure);
    int cursor = 0;
    while (const XmlNode* told = records.placements.FindNextNode(cursor, "Shape"))
        if (told->FindAttribValue("Name") == name.c_str()) return told;
    return nullptr;
}

/** Adds a fight or its chest to the map, with the settings of the data. It is fought on the map's
 *  battle ground, or on the one that it names. */
void place(XmlNode& shape, const Stage& stage, const Entry& fight, const Records& records) {
    const XmlNode* told = findPlacement(stage, fight, records);
    if (!told) throw SourceError(fight.place, title(fight) + " names no fight");
    // The name only serves to find the placement, so it isn't copied to the scene.
    for (const auto& attribute : told->get_Attributes())
        if (attribute.name != "Name") shape.AddAttrib(attribute.name) = attribute.value;
    for (const auto& function : told->get_Children()) {
        XmlNode& copy = *shape.AddNode(function->get_Name());
        copy = *function;
        // Only functions that already name a scene are redirected; the others are copied as they
        // are.
        if (copy.FindAttrib("Scene"))
            set(copy, "Scene",
                "scene/" + text(fight, "ground", battleGroundOf(stage.file)) + ".scene");
    }
}

/** Lets the figure look to the left. */
void addTurn(XmlNode& shape, const Figure& figure) {
    // The presence of the field is enough; its value isn't read.
    if (find(figure.entry, "MirrorX")) set(shape, "MirrorX", "True");
}

/** A figure that only stands there: it has no name, and a tap goes through it. */
void addBystander(XmlNode& layer, const Figure& figure) {
    XmlNode& shape = addShape(layer, kActionShape, figure.place);
    set(shape, "m_strFile", "act/" + title(figure.entry) + ".act");
    set(shape, "ActName", text(figure.entry, "act", "待机"));
    set(shape, "Scale", text(figure.entry, "Scale", "1"));
    addTurn(shape, figure);
}

void addFigures(XmlNode& layer, const Stage& stage, const Records& records) {
    static const std::map<std::string, std::string> lists = {
        {"person", "居民"}, {"monster", "妖怪"}, {"chest", "机关"}};
    // Numbers follow the order of the figures, and only people, monsters and chests take one. With
    // ids=500, a person, a fight and a chest give 501 for the person and 502 for the chest.
    // Inserting a figure therefore changes the numbers of those after it.
    int id = int(number(stage.entry, "ids"));
    for (const Figure& figure : stage.figures) {
        if (figure.entry.kind == "bystander") {
            addBystander(layer, figure);
            continue;
        }
        XmlNode& shape = addShape(layer, kPopulaceShape, figure.place);
        if (const std::string* scale = find(figure.entry, "Scale")) set(shape, "Scale", *scale);
        if (figure.entry.kind == "fight") {
            place(shape, stage, figure.entry, records);
            continue;
        }
        const std::string name = lists.at(figure.entry.kind) + "." + title(figure.entry);
        set(shape, "Populace", _Guid2StringA(records.names.Guid(name)).c_str());
        set(shape, "BID", std::to_string(++id));
        addTurn(shape, figure);
        addFunctions(shape, figure.entry.parts, records.names);
        // Here a placement is optional, unlike for a fight. Its functions are added after those
        // from the map's own description.
        if (const XmlNode* told = findPlacement(stage, figure.entry, records))
            for (const auto& function : told->get_Children())
                *shape.AddNode(function->get_Name()) = *function;
    }
}

} // namespace

Records::Records(const std::string& package) : names(package + "/names.txt") {
    if (!placements.ParseFromFile((package + "/placements.xml").c_str()))
        throw std::runtime_error("the fights of the maps are missing");
}

Entry withRoomForHero(const Stage& stage) {
    Entry map = stage.entry;
    for (Entry& part : map.parts) {
        // All other parts keep their places.
        if (part.kind != "fight") continue;
        std::string name = title(part);
        for (const Spot& place : spots(part)) {
            const Spot roomy = withRoomBefore(stage, place);
            // The new places go back into the name, behind the title, because the name is all that
            // is changed before the map is staged again. One place moved from 500,300 by 8 to the
            // right gives the title followed by " 508,300".
            name += " " + write(roomy.x) + "," + write(roomy.y);
        }
        part.name = name;
    }
    return map;
}

void writeScene(const Stage& stage, const Records& records, const std::string& file) {
    pyx_singlebyte::XmlParse document;
    document.set_Name("Scene");
    const Entry& map = stage.entry;
    set(document, "Version", "1");
    set(document, "Size", write(stage.size));
    set(document, "BattleOrigin", "640;128");
    set(document, "BornLocation", write(spot(map, "born", {stage.size.x / 2, 300})));
    set(document, "SceneName", map.name);
    // These are written only if the map has them, so a missing field leaves no empty attribute.
    for (const char* field : {"Classify", "MinLevel", "MaxLevel", "DependAssemble", "Music"})
        if (const std::string* value = find(map, field)) set(document, field, *value);

    // The pictures of all layers, for the list at the end. The set keeps each once and in sorted
    // order, so the list doesn't depend on the order of the sprites.
    std::set<std::string> shown;
    for (size_t index = 0; index < stage.layers.size(); ++index) {
        const Stage::Layer& layer = stage.layers[index];
        XmlNode& node = *document.AddNode("Layer");
        set(node, "Index", std::to_string(index));
        set(node, "Flags", "1");
        set(node, "Scale", write(layer.scale));
        set(node, "Distance", write(Stage::kDistance[index]));
        if (!layer.background.empty()) {
            set(node, "Background", layer.background);
            shown.insert(layer.background);
        }
        if (index == Stage::ground) addWalkMask(node, stage);
        for (const Sprite& sprite : layer.sprites) {
            XmlNode& shape = addShape(node, kImageShape, sprite.place);
            if (!sprite.name.empty()) set(shape, "Name", sprite.name);
            // Attributes that would only repeat a neutral value, such as no bias or a scale of 1,
            // are left out.
            if (sprite.bias) set(shape, "ZBias", std::to_string(sprite.bias));
            set(shape, "AnchorPoint", write(sprite.anchor));
            set(shape, "m_strFile", sprite.file);
            if (sprite.scale != 1) set(shape, "ConstantScale", write(sprite.scale));
            if (sprite.mirrored) set(shape, "MirrorX", "True");
            addSway(shape, sprite.sway);
            shown.insert(sprite.file);
        }
        for (const Weather& weather : layer.weather) {
            XmlNode& shape = addShape(node, kParticleShape, weather.place);
            set(shape, "ZBias", weather.behind ? "-5000" : "5000");
            set(shape, "AnchorPoint", "0.5;0.5");
            set(shape, "Scale", "1");
            set(shape, "m_strFile", weather.file);
        }
        if (index == Stage::people) addFigures(node, stage, records);
    }
    // The list can only be written now, after all layers have added to it. Each name is on its own
    // line, with a line break before the first and after the last.
    std::string refs;
    for (const std::string& each : shown) refs += "\n" + each;
    document.AddNode("Refs")->set_Text((refs + "\n").c_str());
    Hollowmere::SaveXmlToFile(document, file.c_str());
}
