#pragma once

#include "framework/xml_document.h"

#include <cstdint>

namespace Hollowmere {

/** An entry of the list of friends or of the black list. */
struct SocietyAttribute {
    static constexpr int kMostFriends = 48;
    enum Flag : uint8_t {
        kFriend = 1, // otherwise on the black list
        kOnline = 2,
        kChickenHungry = 4,
        kCemeteryFree = 8,
    };

    /** The entry in the list's document; missing attributes keep these defaults. */
    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool operator==(const SocietyAttribute&) const = default;

    uint32_t value = 0; // stored for the server, not used here
    uint16_t level = 1;
    uint8_t look = 0; // the profession in the low three bits, the sex in the high four
    uint8_t homeLevel = 0;
    uint8_t flags = 0;
};

} // namespace Hollowmere
