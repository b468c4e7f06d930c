#pragma once

#include "Classes/att/Forward.h"
#include "framework/data_file.h"
#include "framework/guid.h"
#include "framework/xstring.h"

#include <array>
#include <cstdlib>
#include <utility>
#include <vector>

// The row types of the tables in db/csv. FromCSV reads one cell: the column map in the store tells
// which column belongs to which field; it returns false for a field that the row doesn't have.
// Nothing reads the fields named ValueN and TextN.

namespace Hollowmere {

using pyx_singlebyte::XString;
using ItemCounts = std::vector<std::pair<_GUID, int32_t>>;

/** Fills a table from the data rows. If a row is too short, or the map has more or fewer fields
 * than the row type, the whole table stays empty, so that no table is incomplete. */
template <class Row, size_t fields>
bool InitCSVContent(std::vector<Row>& table, CSVRows::const_iterator first,
                    CSVRows::const_iterator end, const std::array<uint32_t, fields>& columns) {
    table.clear();
    if (Row().FromCSV(fields, XString())) return false; // the map lacks a field
    table.resize(end - first);
    for (Row& row : table) {
        for (uint32_t field = 0; field < fields; ++field) {
            const uint32_t column = columns[field];
            if (column >= first->size() || !row.FromCSV(field, (*first)[column])) {
                table.clear();
                return false;
            }
        }
        ++first;
    }
    return true;
}

struct HeroLevelTable {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Exp = 0;
    int32_t Value1 = 0;
    int32_t Value2 = 0;
    int32_t IdleExp = 0;  // gathered per minute
    int32_t TrainExp = 0; // a buddy's training gives a percentage of it
};

struct BuddyRankAttribute {
    bool FromCSV(uint32_t field, const XString& cell);

    XString Name;
    int32_t Exp = 0;         // rank experience required for the rank
    int32_t SalaryMoney = 0; // paper money per day
    int32_t SalaryPrestige = 0;
    int32_t Number = 0; // shown on the rank's card
    int32_t MaxLife = 0;
    int32_t Repel = 0;
    int32_t Volition = 0;
};

/** One elixir. Each further one of the same kind has a smaller effect. */
struct FoodsAttribute {
    bool FromCSV(uint32_t field, const XString& cell);
    /** The total effect of `count` elixirs; 0 for an invalid kind. */
    int32_t GetTotalValue(uint32_t kind, int32_t count) const;
    /** The effect of the next one. */
    int32_t GetLevelValue(uint32_t kind, int32_t eaten) const;
    int32_t RequireLevel() const { return values[10]; }
    int32_t Limit() const { return values[11]; }

    std::array<int32_t, 12> values{}; // pairs of base gain and decrement
};

/** The conditions that open a function of the main screen; 0 means no condition. */
struct MainBtnOpenRuleAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t CompletedMission = 0;
    int32_t AcceptedMission = 0;
    int32_t Level = 0;
    int32_t HomeFunc = 0;
};

struct NewbieConfigAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    XString Name;
    std::array<std::vector<XString>, 3> Pages; // layout paths: first visit, help, unused
};

struct ActivityList {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Kind = 0;
    XString Name;
    XString Icon;
    XString Layout;
    XString FetchedFile; // a list of files that are downloaded before the page opens
};

struct TextInfoDesc {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Id = 0;
    XString Text;
};

struct EarthSoulBDAttribute {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Kind = 0; // a BattleDataClassify
    int32_t Value = 0;
    int32_t Price = 0; // earth soul
};

struct TipInfoAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    XString Key;
    XString Icon;
    XString Text;
};

struct LoginAwardAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t PaperMoney = 0;
    int32_t ForgeStones = 0;
    int32_t SkySouls = 0;
    ItemCounts Items;
};

struct LevelGiftAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Level = 0;
    _GUID Item;
};

struct TotalLoginGiftAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Days = 0;
    _GUID Item;
    _GUID Buddy;
};

struct ChargeReturnAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    uint32_t Amount = 0;  // ingots
    int32_t Returned = 0; // ingots; in the first row also the percentage for smaller amounts
    int32_t Value2 = 0;
    XString Text3;
    XString Text4;
};

struct BuddyRankGiftAtt {
    /** A cell with only a GUID means a buddy; the list of buddies is loaded if necessary. */
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Rank = 0;
    ItemCounts Items;
    _GUID Buddy;
};

struct LifeSoulUpLevAttribute {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Price = 0; // life soul
    int32_t Value1 = 0;
    int32_t MaxLife = 0;
    int32_t Strenth = 0;
    int32_t Dexterity = 0;
    int32_t Intelligence = 0;
};

/** A row that contains only numbers. */
template <size_t count>
struct NumberRow {
    bool FromCSV(uint32_t field, const XString& cell) {
        if (field >= count) return false;
        values[field] = atoi(cell);
        return true;
    }

    std::array<int32_t, count> values{};
};

/** By item quality: the experience at which a soul of level n reaches level n + 1. */
struct GhostSoulExpAttribute : NumberRow<10> {};

/** By level of a slot group; the fourth profession has its own rows, five further on. */
struct GhostSoulCombineAttribute : NumberRow<10> {
    /** The sum of the levels of all souls that raise a statistic. */
    struct Need {
        int32_t statistic, levels;
    };
    std::array<Need, 2> Needs() const { return {{{values[3], values[4]}, {values[5], values[6]}}}; }
    int32_t BonusStatistic() const { return values[7]; }
    int32_t Bonus() const { return values[8]; } // per mille
    /** Whether a hole (0 to 2) is open: the value has one digit for each. */
    bool IsOpen(unsigned hole) const {
        return values[9] / (hole == 0 ? 100 : hole == 1 ? 10 : 1) % 10 != 0;
    }
    int32_t RaiseMaterial() const { return values[1]; }
};

/** By ghost-soul kind. Column: quality times 10 plus level minus 11. */
struct GhostSoulForgeAttribute : NumberRow<50> {};

struct GuildLevelAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Exp = 0;
    int32_t MaxMembers = 0;
};

struct GuildLotteryAtt {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t Level = 0;
    std::array<std::pair<int32_t, int32_t>, 8> Prizes{};
};

struct SkillUpLevAttribute {
    bool FromCSV(uint32_t field, const XString& cell);

    int32_t ShowClassify = 0; // the skill slot, 0 to 7
    int32_t Classify = 0;     // the property that it changes, 0 to 10
    XString Name;
    XString Desc;
    int32_t Cost = 0; // skill points
    int32_t Value = 0;
    int32_t First = 0;
    int32_t Second = 0;
    uint16_t Duration = 0;
    int16_t Permillage = 0;
};

/** One step in which the magic equipment of a slot is improved. */
struct MagicEquipForgeAttribute {
    bool FromCSV(uint32_t field, const XString& cell);

    int8_t Slot = 0;
    int32_t RankGold = 0;
    int32_t StarGold = 0;
    int32_t RankCrystals = 0;
    int32_t Bonus = 0;
};

} // namespace Hollowmere
