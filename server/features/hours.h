#pragma once

#include "Classes/att/event_hours.h"
#include "server/feature.h"

namespace peers {

/** Tells all features when something begins for everybody (`eventChanged`), by the hours of
 *  db/schedule.xml. What a stopped server or an order for the clock has skipped is made up for, one
 *  change after another. */
class Hours : public Feature {
public:
    using Feature::Feature;

    /** Null for what doesn't stand in the schedule. */
    const Hollowmere::EventHours* find(std::string_view event) const;
    /** What the event does now; it must stand in the schedule. */
    Hollowmere::EventMoment moment(std::string_view event) const;

private:
    void begin() override;
    void tick() override;
    void SerializeXml(XmlNode& node, int load) override;

    std::vector<Hollowmere::EventHours> events_;
    uint64_t told_ = 0; // until when
};

} // namespace peers
