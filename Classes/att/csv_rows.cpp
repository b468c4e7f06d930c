/*
 * Turns the text cells of the CSV tables into typed row fields. Most rows hand their members to
 * ReadCell, so the order of the arguments is the numbering that the column maps in csv_tables.cpp
 * rely on. Rows whose cells hold lists, or whose columns share a member, parse the text
 * themselves. The result false marks a field past the last one, and InitCSVContent depends on it:
 * it probes each row type with one field too many to find a map that is too short.
 */
#include "Classes/att/csv_rows.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/csv_cells.h"
#include "framework/path.h"

#include <algorithm>

namespace Hollowmere {

namespace {

std::vector<XString> Split(const char* text, char separator) {
    std::vector<XString> pieces;
    _pyxSplitStringA(text, separator, pieces, true);
    return pieces;
}

/** Reads alternating GUIDs and counts; pairs with an unknown item are left out. */
ItemCounts ItemsInTurns(const XString& cell) {
    const std::vector<XString> pieces = Split(cell, ';');
    ItemCounts items;
    // Stops before a GUID that has no count after it: "a;5;b" gives only the pair a and 5. Writing
    // the test as i + 1 also keeps it right for an empty list, where size() - 1 would wrap around.
    for (size_t i = 0; i + 1 < pieces.size(); i += 2)
        if (const _GUID item = _String2Guid(pieces[i]))
            items.emplace_back(item, atoi(pieces[i + 1]));
    return items;
}

/** Reads a list of GUID:count. */
ItemCounts ItemsWithCounts(const XString& cell) {
    ItemCounts items;
    for (const XString& piece : Split(cell, ';')) {
        const std::vector<XString> fields = Split(piece, ':');
        if (fields.empty()) continue;
        // A piece without a colon is still an item, with the count 0.
        if (const _GUID item = _String2Guid(fields[0]))
            items.emplace_back(item, fields.size() > 1 ? atoi(fields[1]) : 0);
    }
    return items;
}

} // namespace

bool HeroLevelTable::FromCSV(uint32_t field, const XString& cell) {
    // IdleExp is field 3 here although it stands in column 2 of the file; the map in LoadTables
    // makes up for this. Moving an argument means changing that map too.
    return ReadCell(field, cell, Exp, Value1, Value2, IdleExp, TrainExp);
}

bool BuddyRankAttribute::FromCSV(uint32_t field, const XString& cell) {
    // Translated wraps a reference to Name, so the converted text lands in the member although the
    // wrapper is a temporary.
    return ReadCell(field, cell, Translated{Name}, Exp, SalaryMoney, SalaryPrestige, Number,
                    MaxLife, Repel, Volition);
}

bool FoodsAttribute::FromCSV(uint32_t field, const XString& cell) {
    if (field >= values.size()) return false;
    values[field] = atoi(cell);
    return true;
}

int32_t FoodsAttribute::GetTotalValue(uint32_t kind, int32_t count) const {
    if (kind > 5 || count < 1) return 0;
    const int64_t base = values[2 * kind], decrement = values[2 * kind + 1];
    int64_t terms = count; // terms after the first negative one don't count
    // Elixir n, counted from 0, adds base - n * decrement, so base / decrement + 1 terms are not
    // negative. With base 100 and decrement 30 these are the four terms 100, 70, 40 and 10,
    // however large the count is. Without a positive decrement there is no limit, and no division
    // by zero.
    if (decrement > 0) terms = std::min(terms, std::max<int64_t>(base, 0) / decrement + 1);
    // The sum of an arithmetic series: 4 * 100 - 6 * 30 = 220 in the example above. The unsigned
    // arithmetic lets extreme table values wrap, where a signed overflow would be undefined.
    return int32_t(uint64_t(terms * base) - uint64_t(terms * (terms - 1) / 2) * decrement);
}

int32_t FoodsAttribute::GetLevelValue(uint32_t kind, int32_t eaten) const {
    if (kind > 5) return 0;
    // With base 100 and decrement 30, the elixir after three eaten ones still adds 10, and the one
    // after four adds 0, not -20. The product is computed in 64 bits so that it can't overflow.
    return int32_t(std::max<int64_t>(0, values[2 * kind] - int64_t(eaten) * values[2 * kind + 1]));
}

bool MainBtnOpenRuleAtt::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, CompletedMission, AcceptedMission, Level, HomeFunc);
}

bool NewbieConfigAtt::FromCSV(uint32_t field, const XString& cell) {
    if (field == 0) Name = cell;
    // Fields 1 and 2 fill the first two page lists; the third stays empty.
    if (field == 1 || field == 2) Pages[field - 1] = Split(cell, ';');
    return field < 3;
}

bool ActivityList::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Kind, Translated{Name}, Icon, Layout, FetchedFile);
}

bool TextInfoDesc::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Id, Translated{Text});
}

bool EarthSoulBDAttribute::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Kind, Value, Price);
}

bool TipInfoAtt::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Key, Icon, Text);
}

bool LoginAwardAtt::FromCSV(uint32_t field, const XString& cell) {
    if (field == 3) Items = ItemsInTurns(cell);
    // Field 3 must not reach ReadCell, which has only three members here and would reject it, and
    // with it the whole table.
    return field == 3 || ReadCell(field, cell, PaperMoney, ForgeStones, SkySouls);
}

bool LevelGiftAtt::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Level, Item);
}

bool TotalLoginGiftAtt::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Days, Item, Buddy);
}

bool ChargeReturnAtt::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Amount, Returned, Value2, Text3, Translated{Text4});
}

bool BuddyRankGiftAtt::FromCSV(uint32_t field, const XString& cell) {
    if (field != 1) return ReadCell(field, cell, Rank);
    const _GUID lone = _String2Guid(cell);
    // A GUID counts as a buddy only if the buddy list contains it; otherwise the cell is read as a
    // list of items. Each case clears the other member, so a row never has both a buddy and items.
    Buddy = lone && theAtt.Find<BuddyAttribute>(lone) ? lone : _GUID{};
    Items = Buddy ? ItemCounts{} : ItemsWithCounts(cell);
    return true;
}

bool LifeSoulUpLevAttribute::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Price, Value1, MaxLife, Strenth, Dexterity, Intelligence);
}

bool GuildLevelAtt::FromCSV(uint32_t field, const XString& cell) {
    return ReadCell(field, cell, Exp, MaxMembers);
}

bool GuildLotteryAtt::FromCSV(uint32_t field, const XString& cell) {
    if (field == 0) return ReadCell(field, cell, Level);
    if (field > Prizes.size()) return false;
    const std::vector<XString> pieces = Split(cell, ';');
    // Prize n is field n, so "3;50" in field 1 becomes the pair 3 and 50 at index 0. A cell with
    // fewer than two numbers leaves the pair at zero but is accepted, because false would empty
    // the whole table.
    if (pieces.size() > 1) Prizes[field - 1] = {atoi(pieces[0]), atoi(pieces[1])};
    return true;
}

bool SkillUpLevAttribute::FromCSV(uint32_t field, const XString& cell) {
    if (field < 6)
        return ReadCell(field, cell, ShowClassify, Classify, Translated{Name}, Translated{Desc},
                        Cost, Value);
    // Second and First each have two columns: the later one replaces the earlier unless it is -1.
    const int32_t number = atoi(cell);
    // The columns 6 and 8 with "5" and "-1" give 5, with "5" and "7" they give 7. An empty cell
    // reads as 0 and does replace the earlier number. A skipped -1 must still report whether the
    // field exists.
    if (number == -1) return field < 12;
    switch (field) {
    case 6:
    case 8:
        Second = number;
        return true;
    case 7:
    case 9:
        First = number;
        return true;
    case 10:
        Duration = uint16_t(number);
        return true;
    case 11:
        Permillage = int16_t(number);
        return true;
    default:
        return false;
    }
}

bool MagicEquipForgeAttribute::FromCSV(uint32_t field, const XString& cell) {
    // Slot is an int8_t, but SetFromCell treats it as a number like the other integers, so "3"
    // becomes 3 and not the character code.
    return ReadCell(field, cell, Slot, RankGold, StarGold, RankCrystals, Bonus);
}

} // namespace Hollowmere
