/*
 * Follows the clock and passes changes of scheduled events on to the features. begin loads the
 * schedule, and each announcing tick covers the time from told_ to the present, so the next one
 * continues where it ended.
 */
#include "server/features/hours.h"

#include "framework/local_time.h"

using namespace Hollowmere;

namespace peers {

void Hours::begin() {
    events_ = LoadEventHours();
    // A world that starts during an event still announces it.
    if (!told_) told_ = uint64_t(PYX::LocalTime(PYX::LocalDay(world.now())));
}

const EventHours* Hours::find(std::string_view event) const {
    for (const EventHours& hours : events_)
        if (hours.Name.view() == event) return &hours;
    return nullptr;
}

EventMoment Hours::moment(std::string_view event) const {
    if (const EventHours* hours = find(event)) return FindMoment(*hours, world.now());
    PYX::Log("Event %s is not in the schedule", std::string(event).c_str());
    return {};
}

void Hours::tick() {
    // If the clock was set back, nothing is announced until it has passed told_ again.
    if (events_.empty() || int64_t(told_) >= world.now()) return;
    const auto changes = FindChanges(events_, int64_t(told_), world.now());
    // Moved on before the features are called, so their work doesn't belong to the span still to
    // be announced.
    told_ = uint64_t(world.now());
    for (const EventChange& change : changes) {
        world.noteChange();
        for (const auto& [name, feature] : world.features())
            feature->eventChanged(change.event->Name.c_str(), change.phase);
    }
}

void Hours::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "told", told_);
}

std::unique_ptr<Feature> make_hours(World& world) {
    return std::make_unique<Hours>(world);
}

} // namespace peers
