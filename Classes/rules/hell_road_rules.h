#pragma once

#include "Classes/att/Forward.h"
#include "framework/xml_document.h"

#include <cstdint>

namespace Hollowmere {

/** The hero's progress on the hell road: a document that the server writes and the client reads. */
struct HellroadState {
    static constexpr uint32_t kHells = 8; // hells of one road

    /** The next fight of the hero. */
    struct Next {
        const HellroadAttribute* road = nullptr; // null without a table
        uint32_t number = 0;                     // number of the road
        uint32_t hell = 0;
        bool finished = false;   // all roads are crossed
        int32_t levelOfNext = 0; // above 0: the level required for the next road
        bool isOpen() const { return road && !finished && !levelOfNext; }
    };

    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsCrossed() const { return Hell >= kHells; }
    /** If no road is open, the result is the last hell that was crossed. */
    Next FindNext(int32_t level) const;
    /** The number of completed roads. */
    uint32_t CrossedRoads() const;

    uint32_t Hell = 0; // kHells or more: the road is completed
    uint32_t Road = 0;
    uint32_t Kept = 0; // stored for the server, not used here
};

} // namespace Hollowmere
