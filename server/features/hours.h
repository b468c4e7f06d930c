#pragma once

#include "Classes/att/event_hours.h"
#include "server/feature.h"

namespace peers {

/** Tells all features when an event begins or changes (`eventChanged`), by the hours of
 *  db/schedule.xml. Changes that were skipped, because the server was stopped or the clock was
 *  changed, are announced later, one after the other. */
class Hours : public Feature {
public:
    using Feature::Feature;

    /** Null for an event that is not in the schedule. */
    const Hollowmere::EventHours* find(std::string_view event) const;
    /** The present state of the event, which must be in the schedule. */
    Hollowmere::EventMoment moment(std::string_view event) const;

private:
    void begin() override;
    void tick() override;
    void SerializeXml(XmlNode& node, int load) override;

    std::vector<Hollowmere::EventHours> events_;
    uint64_t told_ = 0; // time up to which changes were announced
};

} // namespace peers
