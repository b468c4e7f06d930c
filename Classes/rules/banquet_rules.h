#pragma once

#include "framework/xml_document.h"

#include <cstdint>
#include <optional>

namespace Hollowmere {

/** How far a hero has come at the banquet: a document that the server writes and the client reads.
 */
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

} // namespace Hollowmere
