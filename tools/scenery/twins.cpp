/*
 * Turns one map description into the maps that come from it: the description itself, a twin if it
 * names one, and a battle ground for each of them if the description has fights. Each variant
 * starts as a copy, so the description given stays as it was. The twin is made first, so that it
 * gets a battle ground too.
 */
#include "tools/scenery/twins.h"

#include <algorithm>

// Drops the old pairs of that name before it adds the new one, so one value is left. The value
// must not refer into the entry's own fields, since the erasing would move or destroy it.
static void set(Entry& entry, const std::string& field, const std::string& value) {
    std::erase_if(entry.fields, [&](const auto& each) { return each.first == field; });
    entry.fields.emplace_back(field, value);
}

static bool isFigure(const Entry& part) {
    return part.kind == "person" || part.kind == "monster" || part.kind == "fight";
}

std::string battleGroundOf(const std::string& file) {
    return "battle-" + file;
}

/** Without the things in the foreground, which would cover the fighters when the view zooms in. */
static Entry battleGround(const Entry& map) {
    Entry ground = map;
    std::erase_if(ground.parts,
                  [](const Entry& part) { return isFigure(part) || find(part, "near"); });
    set(ground, "pictures", text(map, "file")); // uses the pictures of the map
    set(ground, "file", battleGroundOf(text(map, "file")));
    set(ground, "Music", "sound/battle.wav");
    return ground;
}

/** The elite twin: it has another light, and no fights at the 路口 and in the 深处. */
static Entry twin(const Entry& map) {
    Entry elite = map;
    elite.name += "·精英";
    set(elite, "fights", "精英" + map.name);
    set(elite, "file", text(map, "file") + "2");
    set(elite, "light", text(map, "twin"));
    std::erase_if(elite.parts, [](const Entry& part) {
        return part.kind == "fight" && (title(part) == "路口" || title(part) == "深处");
    });
    for (Entry& part : elite.parts) {
        if (part.kind == "weather") part.name = text(map, "twinWeather", "embers");
        if (part.kind == "sky" && !find(part, "tint")) set(part, "tint", "ff8a70");
        if (const std::string* ground = find(part, "ground")) set(part, "ground", *ground + "2");
        if (part.kind == "fight" && title(part) == "岔道")
            part.name.replace(0, title(part).size(), "门前");
    }
    return elite;
}

std::vector<Entry> mapsOf(const Entry& description, bool ownBattleGround) {
    std::vector<Entry> maps = {description};
    if (find(description, "twin")) maps.push_back(twin(description));
    if (ownBattleGround) return maps;
    const bool fought = std::any_of(description.parts.begin(), description.parts.end(),
                                    [](const Entry& part) { return part.kind == "fight"; });
    // The count is taken before the loop, which adds to the same list and would otherwise make
    // grounds of grounds without end. A file "a" with a twin gives a, a2, battle-a, battle-a2.
    for (size_t number = 0, count = maps.size(); fought && number < count; ++number) {
        Entry ground = battleGround(maps[number]);
        maps.push_back(std::move(ground));
    }
    return maps;
}
