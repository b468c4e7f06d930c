#pragma once

#include "framework/xstring.h"

#include <cstdint>
#include <vector>

namespace pyx_singlebyte {
class XmlNode;
}

namespace Hollowmere {

/** When something is on for all players, as db/schedule.xml tells it to the server and to them. */
struct EventHours {
    struct Phase {
        pyx_singlebyte::XString Name;
        int32_t Minutes = 0;
    };

    pyx_singlebyte::XString Name, Title;
    std::vector<int32_t> Days;   // of the week, 1 is Monday; empty: every day
    std::vector<int32_t> Begins; // minutes after midnight
    std::vector<Phase> Phases;

    /** "每天12:30和22:00", "每周六18:00" */
    pyx_singlebyte::XString Text() const;

    bool Read(const pyx_singlebyte::XmlNode& node);
};

/** "百鬼夜行活动每天20:00开启"; the usual text when the table doesn't know the event. */
pyx_singlebyte::XString TellHours(const char* event, const char* usual);

/** A row that makes no sense is left out, with a line in the log. */
std::vector<EventHours> LoadEventHours();

/** What an event does at some time. */
struct EventMoment {
    int phase = -1;          // counted from 0; -1: nothing
    int32_t secondsLeft = 0; // of the phase, or until the event begins
};
EventMoment FindMoment(const EventHours& event, int64_t time);

/** A phase that begins, or the end of the event. */
struct EventChange {
    int64_t time;
    const EventHours* event;
    int phase; // -1: the end
};
/** All that come after one time, up to the other one, in their order. */
std::vector<EventChange> FindChanges(const std::vector<EventHours>& events, int64_t after,
                                     int64_t until);

} // namespace Hollowmere
