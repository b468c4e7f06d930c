/*
 * Fills the tables of AttributeContent from the files in db/csv. Each call of Load joins a file
 * name, a target vector and a column map; the size of the map must equal the number of fields that
 * the row's FromCSV accepts, or the table ends up empty. LoadTables ignores the results, so a bad
 * file costs only its own table. A few tables need a further step after loading: transposing,
 * sorting or moving the rows into another container.
 */
#include "Classes/att/attribute_content.h"

#include <algorithm>

namespace Hollowmere {

namespace {

template <size_t fields>
using Columns = std::array<uint32_t, fields>;

/** The map of a table whose field n is column n + first of the file. */
template <size_t fields>
constexpr Columns<fields> From(uint32_t first) {
    Columns<fields> columns{};
    // From<3>(1) gives the columns 1, 2 and 3.
    for (uint32_t& column : columns) column = first++;
    return columns;
}

/** Returns the rows with the header, or none when there are no data rows. */
CSVRows RowsOf(const char* name) {
    XString path;
    path.Format("db/csv/%s.csv", name);
    CSVRows rows;
    LoadCSVFromFile(rows, path);
    // A lone header counts as nothing, so callers that have checked for empty rows may start at
    // begin() + 1.
    if (rows.size() < 2) rows.clear();
    return rows;
}

/** If the file is missing, the old contents are kept. */
template <class Row, size_t fields>
bool Load(std::vector<Row>& table, const char* name, const Columns<fields>& columns) {
    const CSVRows rows = RowsOf(name);
    // Unlike a missing file, a file with a bad row does lose the old contents, because
    // InitCSVContent clears the table first.
    return !rows.empty() && InitCSVContent(table, rows.begin() + 1, rows.end(), columns);
}

/** In vip.csv the columns are VIP levels. This maps each field to its row. */
constexpr Columns<58> kVipRows = {0,  1,  3,  4,  5,  6,  7,  8,  9,  11, 12, 13, 14, 15, 16,
                                  17, 18, 20, 21, 22, 23, 24, 25, 27, 28, 29, 30, 31, 32, 34,
                                  35, 36, 37, 38, 40, 41, 42, 44, 45, 46, 47, 48, 49, 50, 51,
                                  52, 53, 55, 56, 57, 59, 60, 61, 62, 63, 64, 65, 66};

} // namespace

void AttributeContent::LoadTables() {
    Load(HeroLevels, "level", Columns<5>{1, 3, 4, 2, 5});
    Load(BuddyRanks, "buddy_rank", From<8>(1));
    // Transposing turns every VIP level into a row. The first column of the file thereby becomes
    // the first row and is skipped like a header.
    if (CSVRows rows = RowsOf("vip"); !rows.empty() && TransposeTwoDimensional(rows, rows))
        InitCSVContent(VipCapabilities, rows.begin() + 1, rows.end(), kVipRows);
    Load(Foods, "foods", From<12>(1));
    Load(VipCapabilityDescs, "vip_desc", From<3>(0));
    Load(MainBtnOpenRules, "main_btn_open_rule", From<4>(2));
    Load(NewbieConfigs, "newbie_guid", From<3>(0));
    LoadActivityLists();
    Load(TextInfoDescs, "text_desc", Columns<2>{0, 2});
    Load(EarthSoulBDs, "earth_soul_uplev", From<3>(1));

    std::vector<TipInfoAtt> tips;
    Load(tips, "tipinfo", From<3>(0));
    // Load fills only vectors, so the tips take a detour through a local one before they are
    // stored by key.
    for (const TipInfoAtt& tip : tips) TipInfos.emplace(tip.Key, tip);

    Load(LoginAwards, "login_award", From<4>(1));
    Load(LevelGifts, "level_gift", From<2>(0));
    Load(TotalLoginGifts, "total_login_gift", From<3>(0));
    Load(ChargeReturns, "charge_return", From<5>(0));
    // The first row also holds the percentage for smaller amounts, so it must be the one with the
    // lowest Amount, whatever the order in the file.
    std::sort(ChargeReturns.begin(), ChargeReturns.end(),
              [](const auto& a, const auto& b) { return a.Amount < b.Amount; });
    // Reading field 1 looks up buddies through theAtt while this method is still running.
    Load(BuddyRankGifts, "buddy_rank_gift", From<2>(0));
    Load(LifeSoulUpLevs, "life_soul_uplev", From<6>(1));
    Load(GhostSoulExps, "ghostsoul_exp", From<10>(1));
    // The index is one less than the number in the file name.
    Load(GhostSoulCombines[0], "ghoussoul_combine_1", From<10>(1));
    Load(GhostSoulCombines[1], "ghoussoul_combine_2", From<10>(1));
    Load(GhostSoulCombines[2], "ghoussoul_combine_3", From<10>(1));
    Load(GuildLevels, "guild_level", From<2>(1));
    Load(GuildLotteries, "guild_lottery", From<9>(0));
    Load(SkillUpLevs, "skill_up_level", From<12>(0));
    Load(GhostSoulForges, "ghostsoul_level", From<50>(1));

    std::vector<MagicEquipForgeAttribute> steps;
    // Column 1 is left out. If loading fails, steps stays empty and the loop adds nothing;
    // otherwise the steps reach the reader in file order.
    Load(steps, "magic_equip_forge", Columns<5>{0, 2, 3, 4, 5});
    ForgeStepsReader<MagicEquipForgeAttribute> forge(MagicEquipForgeData);
    for (const MagicEquipForgeAttribute& step : steps) forge.Add(step.Slot, step);
}

void AttributeContent::LoadActivityLists() {
    // Can run without the other tables; if the file is missing, the current list stays.
    Load(ActivityLists, "activity_list", From<5>(0));
}

} // namespace Hollowmere
