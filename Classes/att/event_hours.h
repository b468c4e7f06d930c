#pragma once

#include "framework/xstring.h"

#include <cstdint>
#include <vector>

namespace pyx_singlebyte {
class XmlNode;
}

namespace Hollowmere {

/** The hours of an event for all players. Server and client read them from db/schedule.xml. */
struct EventHours {
    struct Phase {
        pyx_singlebyte::XString Name;
        int32_t Minutes = 0;
    };

    pyx_singlebyte::XString Name, Title;
    std::vector<int32_t> Days;   // days of the week, 1 is Monday; empty: every day
    std::vector<int32_t> Begins; // minutes after midnight
    std::vector<Phase> Phases;

    /** For example "每天12:30和22:00" or "每周六18:00". */
    pyx_singlebyte::XString Text() const;

    bool Read(const pyx_singlebyte::XmlNode& node);
};

/** For example "百鬼夜行活动每天20:00开启"; returns `usual` when the table lacks the event. */
pyx_singlebyte::XString TellHours(const char* event, const char* usual);
/** For example "鬼道会暂未开始，每周六14:00开启"; only the text when the table lacks the event. */
pyx_singlebyte::XString WithHours(const char* event, const char* text);

/** Invalid rows are left out and logged. */
std::vector<EventHours> LoadEventHours();

/** The state of an event at a given time. */
struct EventMoment {
    int phase = -1;          // index of the running phase; -1: none
    int32_t secondsLeft = 0; // until the phase ends, or until the event begins
};
EventMoment FindMoment(const EventHours& event, int64_t time);
/** When the event begins the next time, in a few letters: "20:00", or "周六" for a later day of the
 *  week. */
pyx_singlebyte::XString NextBegin(const EventHours& event, int64_t time);

/** The beginning of a phase, or the end of the event. */
struct EventChange {
    int64_t time;
    const EventHours* event;
    int phase; // -1: the event ends
};
/** Returns all changes after the first time, up to and including the second, in order. */
std::vector<EventChange> FindChanges(const std::vector<EventHours>& events, int64_t after,
                                     int64_t until);

} // namespace Hollowmere
