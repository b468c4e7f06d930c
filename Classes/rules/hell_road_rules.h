#pragma once

#include "Classes/att/Forward.h"
#include "framework/xml_document.h"

#include <cstdint>

namespace Hollowmere {

/** How far a hero has come on the hell road: a document that the server writes and the client
 *  reads. */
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
