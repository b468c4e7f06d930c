#pragma once

#include "framework/guid.h"
#include "framework/xstring.h"

#include <cstdint>

namespace pyx_singlebyte {
class XmlNode;
}

// Rows of the value lists in the settings documents: fields joined by '&'. Serialize returns false
// for a row with too few fields. Nothing reads the fields named ValueN.

namespace Hollowmere {

using pyx_singlebyte::XString;

struct HuntAttribute {
    bool Serialize(const XString& row);

    XString Name;
    int32_t Meat = 0;
    int32_t Seconds = 0;
    int32_t Money = 0;
    int32_t Gold = 0; // charged instead of money when it is not 0
};

struct PlantAttribute {
    bool Serialize(const XString& row);

    XString Name;
    int32_t Harvest = 0;
    int32_t Money = 0;
    int32_t Gold = 0; // charged instead of money when it is not 0
};

struct MinerAttribute {
    bool Serialize(const XString& row);

    int32_t Yields[2] = {};
    int32_t Price = 0; // above 0: ingots; else minus the paper money
    int32_t Value3 = 0;
};

struct SkySoulBDAttribute {
    bool Serialize(const XString& row);

    int32_t Kind = 0; // a BattleDataClassify; 0: the point gives the record Guid instead
    int32_t Value = 0;
    _GUID Guid;
    int32_t Price = 0; // sky soul
};

struct EarthSoulBuyAtt {
    bool Serialize(const XString& row);

    int32_t Amount = 0;
    int32_t MoneyT = 0; // a MoneyClassify
    int32_t Price = 0;
};

struct LifeSoulBDAttribute {
    bool Serialize(const XString& row);

    int32_t Kind = 0; // a BattleDataClassify
    int32_t ValuePerLevel = 0;
};

struct BuddyTrainAttribute {
    bool Serialize(const XString& row);

    uint8_t ExpRate = 0;   // per cent
    int32_t HourPrice = 0; // above 0: paper money; below: minus the ingots
    int32_t Seconds = 0;
    uint8_t Hours = 0;
};

struct NewbieReturnChargeAtt {
    bool Serialize(const XString& row);

    int32_t Gold = 0; // ingots that are paid
    int32_t Returned = 0;
    int32_t Value2 = 0;
};

struct GuildContributionAtt {
    bool Serialize(const XString& row);

    int32_t Contribution = 0;
    int32_t Prestige = 0;
    int32_t Price = 0; // above 0: ingots; else minus the paper money
};

struct MonthlyCardAttribute {
    bool Serialize(const XString& row);

    int32_t Price = 0; // yuan
    int32_t Value1 = 0;
    int32_t DailyIngots = 0;
    int32_t RenewDays = 0; // days before its end from which it can be renewed
};

/** One step of ordinary equipment. */
struct ItemForgeAttribute {
    int32_t Money = 0;
    int32_t Stones = 0;
    int32_t Bonus = 0;
};

/** The times of the ghost-soul activity: from `start` for `duration`, again every `repeat`. */
struct GhostSoulActivityAttribute {
    /** If the document has no values, the present ones are kept. */
    void SerializeXml(const pyx_singlebyte::XmlNode& node);

    uint64_t start = 0; // local time, seconds since the epoch
    uint64_t duration = 0;
    uint64_t repeat = 0;
};

} // namespace Hollowmere
