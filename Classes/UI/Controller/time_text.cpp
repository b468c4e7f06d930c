/*
 * Turns a number of seconds into text, as a clock or in translated words. `TimeText` splits the
 * time once and passes the parts on; units that are zero are left out of the words, so a time of 0
 * gives an empty text there.
 */
#include "Classes/UI/Controller/time_text.h"

#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

XString words(int hours, int minutes, int seconds) {
    XString text;
    if (hours) text += PYX::FormatTranslated("%d小时", hours);
    if (minutes) text += PYX::FormatTranslated("%d分", minutes);
    if (!hours && seconds) text += PYX::FormatTranslated("%d秒", seconds);
    return text;
}

// Seconds disappear from one day on: 90061 is 1 day, 1 hour, 1 minute and 1 second, and shows only
// the first three.
XString longWords(int days, int hours, int minutes, int seconds) {
    XString text;
    if (days) text += PYX::FormatTranslated("%d天", days);
    if (hours) text += PYX::FormatTranslated("%d时", hours);
    if (minutes) text += PYX::FormatTranslated("%d分", minutes);
    if (!days && seconds) text += PYX::FormatTranslated("%d秒", seconds);
    return text;
}

} // namespace

XString TimeText(int64_t time, TimeFormat format) {
    const int hours = int(time / 3600), minutes = int(time / 60 % 60), seconds = int(time % 60);
    switch (format) {
    case TimeFormat_Clock: {
        XString text;
        // Hours are not wrapped into days: 90000 gives 25:00:00.
        text.Format("%02d:%02d:%02d", hours, minutes, seconds);
        return text;
    }
    case TimeFormat_Words:
        return words(hours, minutes, seconds);
    case TimeFormat_LongWords:
        return longWords(hours / 24, hours % 24, minutes, seconds);
    case TimeFormat_Seconds:
        return PYX::FormatTranslated("%d秒", int(time));
    }
    return {};
}

} // namespace Hollowmere
