#include "tools/scenery/twins.h"

#include <algorithm>
#include <cmath>

namespace {

void set(Entry& entry, const std::string& field, const std::string& value) {
    std::erase_if(entry.fields, [&](const auto& each) { return each.first == field; });
    entry.fields.emplace_back(field, value);
}

bool isFigure(const Entry& part) {
    return part.kind == "person" || part.kind == "monster" || part.kind == "chest";
}

/** What ten levels more are worth. */
std::string worth(double first, double growth, double level) {
    return std::to_string(std::llround(first * std::pow(growth, level / 10)));
}

/** The monsters are met in their order, each a battle; who beats them all may open the chest. */
void addBattles(Entry& map, bool elite) {
    int id = 0;
    const std::vector<std::string> helpers = Split(text(map, "helpers"), ';');
    const std::string drop = "@" + text(map, "drop", "浅谷常见");
    for (Entry& part : map.parts) {
        if (part.kind != "monster" && part.kind != "chest") continue;
        ++id;
        set(part, "BID", std::to_string(id));
        set(part, "ExpendStamina", elite ? "10" : "5");
        const double level =
            number(part, "level", number(map, "MinLevel") + id + 1) + (elite ? 8 : 0);
        const double extra = elite ? 1.5 : 1;
        Entry battle{part.place, "Effector", {}, {}, {}};
        battle.fields = {{"R_Level", "1"},
                         {"R_Prof", "31"},
                         {"CommonDrop", drop},
                         {"Exp", worth(100 * extra, 2, level)},
                         {"Money", worth(180 * extra, 1.6, level)}};
        if (part.kind == "monster") {
            set(part, "MaxChallenge", elite ? "3" : "10");
            if (id > 1) set(part, "DependBattle", std::to_string(id - 1));
            const std::string front = "@战斗." + helpers.front(), back = "@战斗." + helpers.back();
            set(battle, "ID", "0xEAF1341450F37E5D");
            set(battle, "Title", "挑战");
            set(battle, "Icon", "fight");
            set(battle, "Formation",
                front + ";;" + front + ";;@战斗." + title(part) + ";;;" + back);
            set(battle, "Recommend", std::to_string(int(level)));
            set(battle, "MonsterLv", std::to_string(int(level)));
            set(battle, "Scene", "battle-" + text(map, "file") + ".scene");
        } else {
            set(battle, "ID", "0xBA8147B4515BDF87");
            set(battle, "Title", "打开");
            set(battle, "Icon", "chest");
        }
        part.parts.push_back(std::move(battle));
    }
}

Entry battleGround(const Entry& map) {
    Entry ground = map;
    std::erase_if(ground.parts, isFigure);
    set(ground, "pictures", text(map, "file")); // it shows the same ones
    set(ground, "file", "battle-" + text(map, "file"));
    set(ground, "Music", "sound/battle.wav");
    return ground;
}

Entry twin(const Entry& map) {
    Entry elite = map;
    elite.name += "·精英";
    set(elite, "file", text(map, "file") + "2");
    set(elite, "light", text(map, "twin"));
    for (Entry& part : elite.parts) {
        if (part.kind == "weather") part.name = text(map, "twinWeather", "embers");
        if (part.kind == "sky" && !find(part, "tint")) set(part, "tint", "ff8a70");
    }
    return elite;
}

} // namespace

std::vector<Entry> mapsOf(const Entry& description) {
    std::vector<Entry> maps = {description};
    // Who has no helpers is fought elsewhere.
    const bool fought = std::any_of(description.parts.begin(), description.parts.end(),
                                    [](const Entry& part) { return part.kind == "monster"; });
    if (find(description, "twin")) maps.push_back(twin(description));
    if (!fought || !find(description, "helpers")) return maps;
    for (size_t number = 0, count = maps.size(); number < count; ++number) {
        addBattles(maps[number], number > 0);
        Entry ground = battleGround(maps[number]);
        maps.push_back(std::move(ground));
    }
    return maps;
}
