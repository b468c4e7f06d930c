/*
 * Draws what opens at which hero level, on a horizontal axis of levels. DrawPlan collects lists of
 * Opening from the tables, the Openings and the placements, and passes them to a Plan, which draws
 * the experience curve and below it one band for each list. Both kinds of drawing start at y_ and
 * move it down past their content, so the order of the calls is the order on the picture.
 */
#include "tools/tables/plan.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/rules/features.h"
#include "framework/data_file.h"
#include "tools/tables/drawing.h"

#include <algorithm>
#include <cmath>

using namespace Hollowmere;

namespace {

// Level 1 is at pixel 105 and level 100 at 1590, which leaves 50 pixels on the right for names
// that begin at the last level.
constexpr int kWidth = 1640, kLeft = 90, kLevel = 15; // pixels of one level
constexpr int kLast = 100, kRow = 17, kLetter = 13;

double placeOf(int level) {
    return kLeft + kLevel * level;
}

struct Opening {
    int level;
    std::string name;
};

/** Chinese letters have three bytes each. */
double widthOf(const std::string& name) {
    // Three Chinese letters are 9 bytes and give 13 * 9 / 3 + 10 = 49 pixels. The 10 covers the 6
    // pixels between the mark and the name, and a gap of 4 to the next mark.
    return kLetter * double(name.size()) / 3 + 10;
}

class Plan {
public:
    explicit Plan(int height) : drawing_(kWidth, height) {
        for (int level = 10; level <= kLast; level += 10) {
            drawing_.line({{placeOf(level), 30}, {placeOf(level), double(height)}}, "#2b4150");
            drawing_.text({placeOf(level), 22}, std::to_string(level), 14, "#8fb3c0", "middle");
        }
        drawing_.text({12, 22}, "等级", 14, "#8fb3c0");
    }

    /** Writes each name into the first row that has room for it. */
    void band(const char* title, const char* colour, std::vector<Opening> openings) {
        // Placing names in rows relies on ascending levels, because only the right end of the last
        // name in a row is remembered. The stable sort keeps the table's order within a level.
        std::ranges::stable_sort(openings, {}, &Opening::level);
        std::vector<double> ends;
        drawing_.text({12, y_ + kLetter}, title, 14, colour);
        for (const auto& [level, name] : openings) {
            // This also drops what never opens, since kNever is far beyond the scale.
            if (level < 1 || level > kLast) continue;
            // A name of three letters at level 10 covers pixels 240 to 289. One at level 12 starts
            // at 270 and goes to the second row; one at level 14 starts at 300 and fits into the
            // first row again.
            size_t row = 0;
            while (row < ends.size() && ends[row] > placeOf(level)) ++row;
            if (row == ends.size()) ends.push_back(0);
            const double y = y_ + double(row) * kRow;
            drawing_.box({placeOf(level), y + 2}, {3, kLetter}, colour);
            drawing_.text({placeOf(level) + 6, y + kLetter}, name, kLetter);
            ends[row] = placeOf(level) + widthOf(name);
        }
        // An empty band keeps the height of one row for its title.
        y_ += double(std::max<size_t>(ends.size(), 1)) * kRow + 12;
    }

    /** Draws the experience for each level, with a logarithmic scale. */
    void experience() {
        constexpr double kHeight = 120;
        // The value at index 99 defines the top of the scale. If it were 1,000,000, an experience
        // of 1,000 would be at 3 / 6, half the height. The values must be positive for the
        // logarithm, and this one above 1, as it is the divisor.
        const double most = std::log10(double(theAtt.HeroLevels[kLast - 1].Exp));
        std::vector<Drawing::Point> curve;
        for (int level = 1; level < kLast; ++level)
            curve.push_back(
                {placeOf(level),
                 y_ + kHeight * (1 - std::log10(theAtt.HeroLevels[size_t(level)].Exp) / most)});
        drawing_.text({12, y_ + kLetter}, "升级经验", 14, "#e8b45a");
        drawing_.line(curve, "#e8b45a", 2);
        // The curve begins with level 1, so the point of level 10 is curve[9], while the
        // experience table is indexed by the level itself.
        for (int level = 10; level < kLast; level += 10)
            drawing_.text({placeOf(level) + 4, curve[size_t(level) - 1].second + 16},
                          std::to_string(theAtt.HeroLevels[size_t(level)].Exp), 12, "#e8b45a");
        y_ += kHeight + 24;
    }

    void save(const std::string& file) const { drawing_.save(file); }

private:
    Drawing drawing_;
    // The upper edge of the next free area; it starts below the level numbers at the top.
    double y_ = 40;
};

template <class Record>
std::vector<Opening> OfRecords(int first) {
    std::vector<Opening> all;
    for (const auto& record : theAtt.List<Record>().Records())
        all.push_back({std::max(first, record->MinLevel), record->Name.c_str()});
    return all;
}

/** Reads the names of the functions from the file, because the game does not load them. */
std::vector<Opening> OfFunctions(const Openings& openings) {
    constexpr size_t kName = 1;
    std::vector<Opening> all;
    CSVRows table;
    LoadCSVFromFile(table, "db/csv/main_btn_open_rule.csv");
    // Row 0 of the file is the header, so its row 1 is rule 0 for OfFunction. Functions that are
    // there from level 1 are left out of the plan.
    for (size_t row = 1; row < table.size(); ++row)
        if (const int level = openings.OfFunction(row - 1); level > 1)
            all.push_back({level, table[row][kName].c_str()});
    return all;
}

/** "轮回塔·一·戏台龙套" is on the first floor; all monsters there have the level of the floor. */
std::vector<Opening> OfFloors(const World& world) {
    std::vector<Opening> all;
    for (const Entry& entry : world.Placements()) {
        const std::string floor = entry.name.substr(0, entry.name.rfind("·"));
        // The comparison with the last floor only removes neighbours, so the monsters of a floor
        // have to follow one another in the placements.
        if (!entry.name.starts_with("轮回塔·") || (!all.empty() && all.back().name == floor))
            continue;
        // Reads the level from the entry's first part, which must exist; std::stoi throws if the
        // value doesn't begin with a number.
        for (const auto& [field, value] : entry.parts.front().fields)
            if (field == "MonsterLv") all.push_back({std::stoi(value), floor});
    }
    return all;
}

} // namespace

void DrawPlan(const Places& places, const Openings& openings, const std::string& file) {
    // The height is fixed and also the limit of the viewBox, so it has to grow when the bands need
    // more rows.
    Plan plan(730);
    plan.experience();
    std::vector<Opening> dungeons, quests, gifts, markets;
    // Unlike Openings::OfMonster, this counts only the quest that opens the dungeon, not its band
    // of ten levels.
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
        if (zone->Sort && !zone->Elite)
            dungeons.push_back(
                {zone->Mission ? openings.OfQuest(zone->Mission) : 1, zone->ZoneName.key.c_str()});
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        quests.push_back({openings.OfQuest(quest->ID), quest->Name.c_str()});
    for (const LevelGiftAtt& gift : theAtt.LevelGifts) gifts.push_back({gift.Level, "贺礼"});
    for (const auto& market : theAtt.List<TreasureItemSetAttribute>().Records())
        markets.push_back({int(market->Lev), market->Name.c_str()});
    plan.band("功能", "#7fd0c0", OfFunctions(openings));
    plan.band("副本", "#f08a5a", dungeons);
    plan.band("任务", "#c8a0e8", quests);
    plan.band("百鬼宴", "#f0c060",
              OfRecords<DinnerAttribute>(openings.OfFunction(functionOf(Feature::Banquet))));
    plan.band("黄泉路", "#e06a6a",
              OfRecords<HellroadAttribute>(openings.OfFunction(functionOf(Feature::HellRoad))));
    plan.band("轮回塔", "#80a8f0", OfFloors(places.Sources()));
    plan.band("鬼市", "#d0b0a0", markets);
    plan.band("等级礼包", "#a8d870", gifts);
    plan.save(file);
}
