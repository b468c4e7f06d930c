/*
 * Reads the weekly schedule of events and answers what runs at a given time, what comes next and
 * what changes within a span. LoadEventHours keeps the rows that Read accepts, and the later
 * calculations build on its checks. All of these go through eachPhase, which turns days and
 * minutes after midnight into absolute times in seconds; the callers differ in the range of days
 * they visit and in what they pick out. TellHours and WithHours load the file again on each call.
 */
#include "Classes/att/event_hours.h"

#include "framework/data_file.h"
#include "framework/local_time.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XString;

namespace Hollowmere {

namespace {

constexpr int kMinute = 60, kDay = 24 * 60 * kMinute;

bool isOn(const EventHours& event, int64_t day) {
    return event.Days.empty() ||
           std::ranges::find(event.Days, PYX::Weekday(day)) != event.Days.end();
}

XString textOf(const std::vector<int32_t>& begins) {
    XString text;
    for (const int32_t begin : begins) {
        if (!text.IsEmpty()) text += TR("和");
        XString time;
        // The times are in minutes, so kMinute serves here as the minutes of an hour: 750 becomes
        // 12:30.
        time.Format("%d:%02d", begin / kMinute, begin % kMinute);
        text += time;
    }
    return text;
}

XString weekdayName(int day) {
    constexpr const char* kNames[] = {"一", "二", "三", "四", "五", "六", "日"};
    // Days count from 1 for Monday, and Read accepts only 1 to 7, so the index stays within the
    // array.
    return TR(kNames[day - 1]);
}

/** Parses "12:30;22:00". */
std::vector<int32_t> readTimes(const XString& text) {
    std::vector<XString> pieces;
    pyx_singlebyte::_SplitString(pieces, text, ';', true);
    std::vector<int32_t> times;
    for (const XString& piece : pieces) {
        int hour, minute;
        // One bad time empties the whole list, and Read then rejects the event instead of running
        // it at only some of its hours. "24:00" is invalid; midnight is "0:00".
        if (sscanf(piece.c_str(), "%d:%d", &hour, &minute) != 2 || hour < 0 || hour > 23 ||
            minute < 0 || minute > 59)
            return {};
        times.push_back(hour * kMinute + minute);
    }
    return times;
}

/** Visits all phases of the event in the given days, in order. */
template <class Visit>
void eachPhase(const EventHours& event, int64_t firstDay, int64_t lastDay, const Visit& visit) {
    for (int64_t day = firstDay; day <= lastDay; ++day) {
        if (!isOn(event, day)) continue;
        for (const int32_t begin : event.Begins) {
            // Phases follow each other without a gap. With a begin at 23:50 and phases of 10 and
            // 30 minutes, the second runs from 0:00 to 0:30 of the next day, yet still belongs to
            // the day on which the event began.
            int64_t time = PYX::LocalTime(day, begin);
            for (size_t phase = 0; phase < event.Phases.size(); ++phase) {
                const int64_t end = time + event.Phases[phase].Minutes * kMinute;
                visit(int(phase), time, end);
                time = end;
            }
        }
    }
}

} // namespace

XString EventHours::Text() const {
    if (Days.empty()) return PYX::FormatTranslated("每天%s", textOf(Begins).c_str());
    XString days;
    // The names are joined without a separator: the days 6 and 7 give "六日".
    for (const int32_t day : Days) days += weekdayName(day);
    return PYX::FormatTranslated("每周%s%s", days.c_str(), textOf(Begins).c_str());
}

// Appends to Days and Phases, so it needs a fresh object. When it returns false, the object may be
// partly filled and should be dropped.
bool EventHours::Read(const XmlNode& node) {
    Name = node.FindAttribValue("Name");
    Title = TR(node.FindAttribValue("Title").c_str());
    const XString days = node.FindAttribValue("Days");
    // The days are written as digits in a row, such as "67" for the weekend. An empty text passes
    // and means every day.
    for (const char day : days.view()) {
        if (day < '1' || day > '7') return false;
        Days.push_back(day - '0');
    }
    Begins = readTimes(node.FindAttribValue("Begin"));
    for (const REF<XmlNode>& phase : node.get_Children()) {
        Phases.push_back({phase->FindAttribValue("Name"), atoi(phase->FindAttribValue("Minutes"))});
        // Text that isn't a number reads as 0 and is rejected too, so every phase has a positive
        // length.
        if (Phases.back().Minutes <= 0) return false;
    }
    return !Name.IsEmpty() && !Begins.empty() && !Phases.empty();
}

std::vector<EventHours> LoadEventHours() {
    std::vector<EventHours> events;
    pyx_singlebyte::XmlParse table;
    if (!LoadXmlFromFile(table, "db/schedule.xml", true, true)) return events;
    for (const REF<XmlNode>& node : table.get_Children()) {
        // The event is read in place at the end of the vector, so an invalid one must be removed
        // again, but only after its name has been logged.
        if (events.emplace_back().Read(*node)) continue;
        PYX::Log("The hours of event %s are invalid", events.back().Name.c_str());
        events.pop_back();
    }
    return events;
}

XString TellHours(const char* event, const char* usual) {
    for (const EventHours& hours : LoadEventHours())
        if (hours.Name == event)
            return PYX::FormatTranslated("%s活动%s开启", hours.Title.c_str(), hours.Text().c_str());
    return usual;
}

XString WithHours(const char* event, const char* text) {
    for (const EventHours& hours : LoadEventHours())
        if (hours.Name == event)
            return PYX::FormatTranslated("%s，%s开启", text, hours.Text().c_str());
    return text;
}

EventMoment FindMoment(const EventHours& event, int64_t time) {
    const int64_t today = PYX::LocalDay(time);
    EventMoment moment;
    // A running event may have begun yesterday; the next one begins within a week.
    eachPhase(event, today - 1, today + 7, [&](int phase, int64_t begin, int64_t end) {
        // The end is exclusive: in the second in which one phase ends, the next is already
        // running. For a phase from 20:00 to 20:10, 20:05 gives the phase and 300 seconds; 19:55
        // gives no phase and 300 seconds until the begin.
        if (begin <= time && time < end)
            moment = {phase, int32_t(end - time)};
        else if (time < begin && moment.phase < 0 && !moment.secondsLeft)
            moment.secondsLeft = int32_t(begin - time);
    });
    return moment;
}

XString NextBegin(const EventHours& event, int64_t time) {
    const int64_t today = PYX::LocalDay(time);
    int64_t begin = INT64_MAX; // it comes within a week
    // The range includes the same weekday of next week, which is needed when today's begin has
    // already passed.
    eachPhase(event, today, today + 7, [&](int phase, int64_t start, int64_t) {
        if (phase == 0 && start > time) begin = std::min(begin, start);
    });
    const int64_t day = PYX::LocalDay(begin);
    // For an event on Saturdays at 14:00, Saturday 13:00 gives "14:00", but 15:00 gives "周六", as
    // the next begin is seven days away. A daily event gets the clock time even if it begins
    // tomorrow.
    if (!event.Days.empty() && day != today)
        return PYX::FormatTranslated("周%s", weekdayName(PYX::Weekday(day)).c_str());
    return textOf({int32_t(PYX::WallClock(begin) % kDay / kMinute)});
}

std::vector<EventChange> FindChanges(const std::vector<EventHours>& events, int64_t after,
                                     int64_t until) {
    std::vector<EventChange> changes;
    const auto add = [&](int64_t time, const EventHours& event, int phase) {
        // The span excludes its start and includes its end, so calls that each continue where the
        // last one stopped report every change once. The result points into events, which must
        // outlive it unchanged.
        if (after < time && time <= until) changes.push_back({time, &event, phase});
    };
    for (const EventHours& event : events)
        eachPhase(event, PYX::LocalDay(after) - 1, PYX::LocalDay(until),
                  [&](int phase, int64_t begin, int64_t end) {
                      add(begin, event, phase);
                      // The end of an earlier phase is the beginning of the next and is already
                      // reported as that.
                      if (size_t(phase) + 1 == event.Phases.size()) add(end, event, -1);
                  });
    // The sort is stable, so when an event ends in the very second in which it begins again, the
    // end stays before the new beginning.
    std::ranges::stable_sort(changes, {}, &EventChange::time);
    return changes;
}

} // namespace Hollowmere
