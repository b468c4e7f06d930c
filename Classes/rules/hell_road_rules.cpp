/*
 * Derives the hero's next fight from the stored road and hell. FindNext keeps both within the road
 * table and steps to the next road once the present one is crossed and the level suffices.
 * CrossedRoads counts from the same pair.
 */
#include "Classes/rules/hell_road_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/xml_fields.h"

#include <algorithm>

namespace Hollowmere {

void HellroadState::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("CH", Hell);
    fields("CL", Road);
    fields("LNL", Kept);
}

HellroadState::Next HellroadState::FindNext(int32_t level) const {
    const auto& roads = theAtt.List<HellroadAttribute>().Records();
    Next next;
    if (roads.empty()) return next;
    const auto last = uint32_t(roads.size() - 1);
    next.number = std::min(Road, last);
    next.hell = std::min(Hell, kHells - 1);
    next.finished = Road > last || (Road == last && IsCrossed());
    if (!next.finished && IsCrossed()) {
        // This row exists, since a crossed road that is not the last leaves Road below `last`.
        // With Road 2, Hell 8 and enough level, the result is road 3, hell 0.
        const int32_t needed = roads[next.number + 1]->MinLevel;
        if (level < needed) {
            next.levelOfNext = needed;
        } else {
            ++next.number;
            next.hell = 0;
        }
    }
    next.road = roads[next.number].get();
    return next;
}

uint32_t HellroadState::CrossedRoads() const {
    const auto all = uint32_t(theAtt.List<HellroadAttribute>().Records().size());
    return Road >= all ? all : Road + IsCrossed();
}

} // namespace Hollowmere
