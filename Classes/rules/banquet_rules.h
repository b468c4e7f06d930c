#pragma once

#include "framework/xml_document.h"

#include <cstdint>
#include <optional>

namespace Hollowmere {

/** The hero's progress at the banquet: a document that the server writes and the client reads. */
struct DinnerState {
    static constexpr uint32_t kDishes = 18; // dishes on a table

    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsTableEmpty() const { return Dishes >= kDishes; }
    /** Whether the VIP level allows another reset today. */
    bool HasReset(int32_t vipLevel) const;
    /** Whether a reset is allowed and has an effect. */
    bool MayReset(int32_t vipLevel) const { return MostDishes && Dishes && HasReset(vipLevel); }
    /** The price of the next reset in ingots; the first of a day is free. None without a table. */
    std::optional<int32_t> ResetPrice() const;

    uint32_t MostDishes = 0; // the most dishes eaten at this table; up to here eating is automatic
    uint32_t Table = 0;
    uint32_t Dishes = 0; // eaten since the last reset
    uint32_t Resets = 0; // today
};

} // namespace Hollowmere
