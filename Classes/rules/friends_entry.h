#pragma once

#include "framework/xml_document.h"

#include <cstdint>

namespace Hollowmere {

/** What is known of a friend, or of somebody on the black list. */
struct SocietyAttribute {
    static constexpr int kMostFriends = 48;
    enum Flag : uint8_t {
        kFriend = 1, // else on the black list
        kOnline = 2,
        kChickenHungry = 4,
        kCemeteryFree = 8,
    };

    /** Its attribute in the document of the list; what is missing there reads as it is here. */
    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool operator==(const SocietyAttribute&) const = default;

    uint32_t value = 0; // only kept for the server
    uint16_t level = 1;
    uint8_t look = 0; // the profession in the low three bits, the sex in the high four
    uint8_t homeLevel = 0;
    uint8_t flags = 0;
};

} // namespace Hollowmere
