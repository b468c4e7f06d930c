/*
 * Keeps the numbers of eaten elixirs within the limits from the table of foods, and turns them
 * into statistics. Counts are indexed by statistic, then by food, and the effects are worked out
 * from them on each call, so nothing else has to be updated when a count changes. Loading and
 * saving use one line of text for each statistic.
 */
#include "Classes/rules/foods_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "framework/data_file.h"
#include "framework/path.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

namespace {

using Line = PropertyGridEditor::ArrayConvertEx<int32_t, int(EatenFoods::kFoods)>;

// The result can be null, so each caller checks it; without a row the limit and the effects are 0.
const FoodsAttribute* rowOf(uint32_t food) {
    return RowOrLast(theAtt.Foods, int(food));
}

} // namespace

int EatenFoods::GetLimit(uint32_t food) {
    const FoodsAttribute* row = rowOf(food);
    return row ? std::max(row->Limit(), 0) : 0;
}

int EatenFoods::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields(node, load)("id", Identity);
    if (load) {
        std::vector<XString> lines;
        _pyxSplitStringA(node.get_Text(), "\r\n", lines, true);
        // Lines beyond the known statistics are ignored, and a statistic without a line keeps its
        // present counts.
        for (size_t kind = 0; kind < std::min(kKinds, lines.size()); ++kind)
            Line::FromString(lines[kind], Counts[kind]);
        // Stored counts may not fit the present table: with a limit of 15, a stored 18 becomes 15
        // and a negative number becomes 0. Without a row the count is lost, so the table must be
        // loaded before.
        for (auto& counts : Counts)
            for (uint32_t food = 0; food < kFoods; ++food)
                counts[food] = std::clamp(counts[food], 0, GetLimit(food));
        return 1;
    }
    XString text, line;
    for (const auto& counts : Counts) {
        line.Empty();
        Line::ToString(counts, line);
        text += line + "\n";
    }
    node.set_Text(text);
    return 1;
}

// Only the upper end is limited here. The indexes are not checked, so Foods_None must not be
// passed; Exists() tells which pairs are valid.
void EatenFoods::setEatCount(FoodsClassify kind, unsigned food, int count) {
    Counts[size_t(kind)][food] = std::min(count, GetLimit(food));
}

bool EatenFoods::addEatCount(FoodsClassify kind, unsigned food) {
    int32_t& count = Counts[size_t(kind)][food];
    if (count >= GetLimit(food)) return false;
    ++count;
    return true;
}

int EatenFoods::getAddValue(FoodsClassify kind, unsigned food) const {
    const FoodsAttribute* row = rowOf(food);
    return row ? row->GetTotalValue(uint32_t(kind), Counts[size_t(kind)][food]) : 0;
}

int EatenFoods::getNextValue(FoodsClassify kind, unsigned food) const {
    const FoodsAttribute* row = rowOf(food);
    return row ? row->GetLevelValue(uint32_t(kind), Counts[size_t(kind)][food]) : 0;
}

int EatenFoods::getTotalValue(FoodsClassify kind) const {
    int total = 0;
    for (unsigned food = 0; food < kFoods; ++food) total += getAddValue(kind, food);
    return total;
}

// Replaces the former content of `out`. The totals are entered as flat values, without a bonus.
void EatenFoods::fillBattleData(BattleData& out) const {
    out = {};
    out.Add(BattleData_Strenth, {getTotalValue(Foods_Strenth)});
    out.Add(BattleData_Dexterity, {getTotalValue(Foods_Dexterity)});
    out.Add(BattleData_Intelligence, {getTotalValue(Foods_Intelligence)});
    out.Add(BattleData_MaxLife, {getTotalValue(Foods_MaxLife)});
}

// Takes the larger count, not the sum: 5 and 3 give 5. So two counts within the limit cannot
// exceed it together.
void EatenFoods::InheritFrom(EatenFoods& giver) {
    for (size_t kind = 0; kind < kKinds; ++kind)
        for (size_t food = 0; food < kFoods; ++food)
            Counts[kind][food] =
                std::max(Counts[kind][food], std::exchange(giver.Counts[kind][food], 0));
}

} // namespace Hollowmere
