#pragma once

#include "Classes/att/Forward.h"
#include "framework/data_file.h"
#include "framework/guid.h"
#include "framework/xstring.h"

#include <array>
#include <utility>
#include <vector>

// One row each of the tables below db/csv. FromCSV takes one cell: the table's column map in the
// store tells which cell is which field. Members called ValueN are carried for readers that know
// them by number only.

namespace Hollowmere {

using pyx_singlebyte::XString;
using ItemCounts = std::vector<std::pair<_GUID, int32_t>>;

/** Fills a table from the data rows. A row that is too short leaves the whole table empty, so that
 *  a table is complete or not there. */
template <class Row, size_t fields>
bool InitCSVContent(std::vector<Row>& table, CSVRows::const_iterator first,
                    CSVRows::const_iterator end, const std::array<uint32_t, fields>& columns) {
    table.clear();
    table.resize(end - first);
    for (Row& row : table) {
        for (uint32_t field = 0; field < fields; ++field) {
            if (columns[field] >= first->size()) {
                table.clear();
                return false;
            }
            row.FromCSV(field, (*first)[columns[field]]);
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
    int32_t TrainExp = 0; // what a buddy training's percentage applies to
};

struct BuddyRankAttribute {
    bool FromCSV(uint32_t field, const XString& cell);

    XString Name;
    int32_t Exp = 0; // rank experience that the rank needs
    int32_t Value2 = 0;
    int32_t Value3 = 0;
    int32_t Value4 = 0;
    int32_t MaxLife = 0;
    int32_t Repel = 0;
    int32_t Volition = 0;
};

/** One elixir: each further one of a kind gives less. */
struct FoodsAttribute {
    bool FromCSV(uint32_t field, const XString& cell);
    /** What `count` of them give together, 0 for a kind that does not exist. */
    int32_t GetTotalValue(uint32_t kind, int32_t count) const;
    /** What the next one gives. */
    int32_t GetLevelValue(uint32_t kind, int32_t eaten) const;
    int32_t RequireLevel() const { return values[10]; }
    int32_t Limit() const { return values[11]; }

    std::array<int32_t, 12> values{}; // pairs of base gain and decrement
};

/** What opens a function of the main screen; 0 means that the condition is not there. */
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
    XString FetchedFile; // a list file that is fetched before the page opens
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

    int32_t Value0 = 0;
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

    uint32_t Amount = 0; // ingots
    int32_t Value1 = 0;
    int32_t Value2 = 0;
    XString Text3;
    XString Text4;
};

struct BuddyRankGiftAtt {
    /** Looks a lone GUID up among the buddies, whose list it loads when needed. */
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

/** A row of plain numbers. */
template <size_t count>
struct NumberRow {
    bool FromCSV(uint32_t field, const XString& cell) {
        if (field >= count) return false;
        values[field] = atoi(cell);
        return true;
    }

    std::array<int32_t, count> values{};
};

/** By item quality: the experience at which level n becomes level n + 1. */
struct GhostSoulExpAttribute : NumberRow<10> {};

/** By level of a slot group, and five rows on for the fourth profession. */
struct GhostSoulCombineAttribute : NumberRow<10> {
    /** The levels of all souls that raise a statistic. */
    struct Need {
        int32_t statistic, levels;
    };
    std::array<Need, 2> Needs() const { return {{{values[3], values[4]}, {values[5], values[6]}}}; }
    int32_t BonusStatistic() const { return values[7]; }
    int32_t Bonus() const { return values[8]; } // per mille
    /** Whether that hole, from 0 to 2, is open: a digit for each. */
    bool IsOpen(unsigned hole) const {
        return values[9] / (hole == 0 ? 100 : hole == 1 ? 10 : 1) % 10 != 0;
    }
    int32_t RaiseMaterial() const { return values[1]; }
};

/** By ghost-soul kind: quality times 10 plus level minus 11 gives the statistic. */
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
    int32_t Classify = 0;     // what it changes, 0 to 10
    XString Name;
    XString Desc;
    int32_t Cost = 0; // skill points
    int32_t Value = 0;
    int32_t First = 0;
    int32_t Second = 0;
    uint16_t Duration = 0;
    int16_t Permillage = 0;
};

/** One step of magic equipment of one slot. */
struct MagicEquipForgeAttribute {
    bool FromCSV(uint32_t field, const XString& cell);

    int8_t Slot = 0;
    int32_t RankGold = 0;
    int32_t StarGold = 0;
    int32_t RankCrystals = 0;
    int32_t Bonus = 0;
};

} // namespace Hollowmere
