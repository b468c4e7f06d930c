#pragma once

#include "Classes/att/Forward.h"
#include "framework/xml_document.h"

#include <cstdint>
#include <optional>

// The banquet and the hell road: how far a hero has come, and what comes next. Both are documents
// that the server writes and the client reads.

namespace Hollowmere {

struct DinnerState {
    static constexpr uint32_t kDishes = 18; // on a table

    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsTableEmpty() const { return Dishes >= kDishes; }
    /** The VIP level allows one more reset today. */
    bool HasReset(int32_t vipLevel) const;
    /** And there is something to reset. */
    bool MayReset(int32_t vipLevel) const { return MostDishes && Dishes && HasReset(vipLevel); }
    /** Of the next reset, in ingots: the first one of a day is free. None when nobody knows. */
    std::optional<int32_t> ResetPrice() const;

    uint32_t MostDishes = 0; // that were eaten on this table: so far it goes by itself
    uint32_t Table = 0;
    uint32_t Dishes = 0; // eaten since the last reset
    uint32_t Resets = 0; // today
};

struct HellroadState {
    static constexpr uint32_t kHells = 8; // on a road

    /** Where the hero fights next. */
    struct Next {
        const HellroadAttribute* road = nullptr; // null without any
        uint32_t number = 0;                     // of the road
        uint32_t hell = 0;
        bool finished = false;   // all roads are crossed
        int32_t levelOfNext = 0; // the next road waits for that level
        bool isOpen() const { return road && !finished && !levelOfNext; }
    };

    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsCrossed() const { return Hell >= kHells; }
    /** While no way is open it is the hell that was crossed last. */
    Next FindNext(int32_t level) const;
    /** How many roads lie behind the hero. */
    uint32_t CrossedRoads() const;

    uint32_t Hell = 0; // kHells and more: the road is crossed
    uint32_t Road = 0;
    uint32_t Kept = 0; // the client only keeps it for the server
};

} // namespace Hollowmere
