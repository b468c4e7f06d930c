/*
 * Turns numbers into names, texts and colours for the player. Names from the tables here are
 * translated at each call, and statistics get their titles from BattleDataTitle.
 */
#include "Classes/UI/GameControls/value_names.h"

#include "Classes/UI/GameControls/text_colors.h"
#include "framework/translation.h"

namespace Hollowmere {

template <class Entry, size_t count>
static const Entry& entryOrFirst(const Entry (&table)[count], int index) {
    // The table's size comes from its type, so a longer table needs no other change. Of the five
    // professions, 4 gives "幽炎", while 5 and -1 give "无".
    return table[index >= 0 && index < int(count) ? index : 0];
}

const char* ValueName(ValueIconShow kind) {
    static constexpr const char* kNames[] = {
        "纸钱", "元宝",   "鬼灵精",   "",     "",     "",     "",       "",
        "清水", "米",     "蔬菜",     "鲜鱼", "鲜肉", "食谱", "强化石", "鬼灵晶",
        "天魂", "技能点", "背包空间", "天灯", "地魂", "体力", "声望",   "经验",
        "磷粉", "命魂",   "鬼盟贡献", "",     "",     ""};
    const char* name = entryOrFirst(kNames, kind);
    // Kinds without a name return the empty text itself, without a translation.
    return *name ? TR(name) : name;
}

const char* ProfessionName(int profession) {
    static constexpr const char* kNames[] = {"无", "地煞", "灵影", "冥铳", "幽炎"};
    return TR(entryOrFirst(kNames, profession));
}

const char* StatisticName(int kind, bool unified) {
    return TR(BattleDataTitle(kind, unified));
}

int FirstStatistic(const BattleData& block) {
    for (int kind = BattleData_None + 1; kind < BattleData_End; ++kind)
        if (block.Get(kind).value) return kind;
    return BattleData_None;
}

pyx_singlebyte::XString StatisticText(int kind, BattleData::Pair pair) {
    pyx_singlebyte::XString text;
    // A bonus takes precedence over the value and is stored in tenths of a percent; the division
    // drops the remainder, so 125 is shown as 12%.
    if (pair.bonus)
        text.Format("%s %d%%", StatisticName(kind, true), pair.bonus / 10);
    else
        text.Format("%s %d", StatisticName(kind, true), pair.value);
    return text;
}

pane::Rgb QualityColor(int quality) {
    return entryOrFirst(text_colors::kQualities, quality);
}

} // namespace Hollowmere
