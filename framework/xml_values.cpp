/*
 * Converts typed values to and from the text of XML attributes. The PropertyConvert
 * specialisations handle one type each, while the date and duration converters collect numbers
 * with sscanf and then combine them. The SerializeXmlAtt functions hand node, name and value to
 * SerializeXmlAttCvtEx, whose default converter follows from the type of the value. Parsing
 * reports no errors, so a number that cannot be read looks the same as 0.
 */
#include "framework/xml_values.h"

#include "framework/base64.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <strings.h>

namespace PropertyGridEditor {

namespace {

/** The base of a number: 8 after a leading 0, 16 after a leading 0x. */
int BaseOf(const char* text) {
    // Base 0 lets strtoll and strtoull detect the prefix: "010" gives 8 and "0x1F" gives 31. Only
    // the first character is tested, so "-010" is read in base 10 and gives -10.
    return text[0] == '0' ? 0 : 10;
}

} // namespace

void PropertyConvert<uint32_t>::ToString(const uint32_t& value, XString& text) {
    text.Format("%u", value);
}

uint32_t PropertyConvert<uint32_t>::FromString(const char* text) {
    const int64_t value = strtoll(text, nullptr, BaseOf(text));
    constexpr int64_t kLargest = UINT32_MAX;
    // Negative text wraps, so "-1" gives 4294967295. Anything further from zero than UINT32_MAX,
    // on either side, becomes UINT32_MAX.
    return value < -kLargest || value > kLargest ? UINT32_MAX : uint32_t(value);
}

void PropertyConvert<int32_t>::ToString(const int32_t& value, XString& text) {
    text.Format("%d", value);
}

int32_t PropertyConvert<int32_t>::FromString(const char* text) {
    const int64_t value = strtoll(text, nullptr, BaseOf(text));
    // Parsing in 64 bits makes clamping possible: "3000000000" gives 2147483647 instead of a
    // wrapped negative number.
    return int32_t(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX));
}

void PropertyConvert<uint8_t>::ToString(const uint8_t& value, XString& text) {
    text.Format("%u", value);
}

uint8_t PropertyConvert<uint8_t>::FromString(const char* text) {
    return uint8_t(PropertyConvert<uint32_t>::FromString(text));
}

void PropertyConvert<uint64_t>::ToString(const uint64_t& value, XString& text) {
    text.Format("%llu", static_cast<unsigned long long>(value));
}

uint64_t PropertyConvert<uint64_t>::FromString(const char* text) {
    return strtoull(text, nullptr, BaseOf(text));
}

void PropertyConvert<bool>::ToString(const bool& value, XString& text) {
    text = value ? "True" : "False";
}

bool PropertyConvert<bool>::FromString(const char* text) {
    return strcasecmp(text, "true") == 0 || atoi(text) != 0;
}

void PropertyConvert<float>::ToString(const float& value, XString& text) {
    char buffer[64];
    __ftoa(buffer, value);
    text = buffer;
}

float PropertyConvert<float>::FromString(const char* text) {
    const float value = strtof(text, nullptr);
    // strtof accepts "nan" and "inf" and returns infinity for "1e99"; all three become 0 here.
    return std::isfinite(value) ? value : 0;
}

void PropertyConvert<XString>::ToString(const XString& value, XString& text) {
    text = value;
}

XString PropertyConvert<XString>::FromString(const char* text) {
    return text;
}

void PropertyConvert<_GUID>::ToString(const _GUID& value, XString& text) {
    text = _Guid2StringA(value);
}

_GUID PropertyConvert<_GUID>::FromString(const char* text) {
    return _String2Guid(text);
}

void PropertyConvert<GuidCount>::ToString(const GuidCount& value, XString& text) {
    text.Format("%d*%s", value.second, _Guid2StringA(value.first).c_str());
}

GuidCount PropertyConvert<GuidCount>::FromString(const char* text) {
    char* rest;
    const long count = strtol(text, &rest, 10);
    // strtol leaves rest at the separator, so in "3*" followed by a GUID the count is 3 and strspn
    // skips the star.
    return {_String2Guid(rest + strspn(rest, " *")), int32_t(count)};
}

std::pair<void*, int32_t> PropertyConvert<std::pair<void*, int32_t>>::FromString(const char* text) {
    VBase64Coder coder;
    coder.Decode(text, uint32_t(strlen(text)));
    const uint32_t length = coder.DecodedLength();
    void* block = length ? malloc(length) : nullptr;
    // Empty data and a failed allocation both give a null pointer with length 0. The block comes
    // from malloc, so it must be released with free.
    if (!block) return {};
    return {memcpy(block, coder.DecodedMessage(), length), int32_t(length)};
}

namespace {

int64_t LocalTime(const int (&fields)[6]) {
    tm time{};
    // A tm counts years from 1900 and months from 0, so 2024/3/5 becomes 124, 2 and 5.
    time.tm_year = fields[0] > 1900 ? fields[0] - 1900 : 0;
    time.tm_mon = fields[1] > 0 ? fields[1] - 1 : fields[1];
    time.tm_mday = fields[2];
    time.tm_hour = fields[3];
    time.tm_min = fields[4];
    time.tm_sec = fields[5];
    time.tm_isdst = -1; // mktime determines it
    return mktime(&time);
}

} // namespace

template <class Text>
void DateConvert<Text>::ToString(int64_t time, XString& text) {
    tm local{};
    const time_t seconds = time;
    if (time && localtime_r(&seconds, &local)) {
        local.tm_year += 1900;
        local.tm_mon += 1;
    }
    text.Format("%4.4d/%2.2d/%2.2d %2.2d:%2.2d", local.tm_year, local.tm_mon, local.tm_mday,
                local.tm_hour, local.tm_min);
}

template <class Text>
int64_t DateConvert<Text>::FromString(const char* text) {
    int fields[6] = {};
    int* const to = fields;
    // A result below 2 means that the separator after the year did not match; the next form then
    // overwrites the year already stored. A missing time leaves its fields 0, so "2024-3-5" is
    // midnight.
    if (sscanf(text, "%d/%d/%d%*[ \t]%d:%d:%d", to, to + 1, to + 2, to + 3, to + 4, to + 5) < 2 &&
        sscanf(text, "%d-%d-%d%*[ \t]%d:%d:%d", to, to + 1, to + 2, to + 3, to + 4, to + 5) < 2)
        sscanf(text, "%d.%d.%d%*[ \t]%d:%d:%d", to, to + 1, to + 2, to + 3, to + 4, to + 5);
    return LocalTime(fields);
}
template struct DateConvert<XString>;

template <class Integer, class Text>
Integer TimeSecondConvert<Integer, Text>::FromString(const char* text) {
    int fields[4] = {};
    int* const to = fields;
    if (sscanf(text, "%d天%d时%d分%d秒", to, to + 1, to + 2, to + 3) < 4) {
        // The failed attempt may have stored some fields: "5天2时" leaves 5 and 2, and without
        // clearing, the 2 would still count as hours.
        std::fill(std::begin(fields), std::end(fields), 0);
        sscanf(text, "%d%*[ \t]%d:%d:%d", to, to + 1, to + 2, to + 3);
    }
    constexpr uint32_t kSeconds[] = {86400, 3600, 60, 1};
    uint32_t sum = 0;
    for (int i = 0; i < 4; ++i) sum += uint32_t(fields[i]) * kSeconds[i];
    // "1 02:03:04" gives 86400 + 7200 + 180 + 4 = 93784. The step through int32_t keeps a negative
    // total negative when Integer is wider.
    return Integer(int32_t(sum));
}
// The template body is in this source file, so an integer type without a line here would fail to
// link.
template struct TimeSecondConvert<uint64_t>;
template struct TimeSecondConvert<uint32_t>;
template struct TimeSecondConvert<int32_t>;

} // namespace PropertyGridEditor

namespace Hollowmere {

using pyx_singlebyte::XmlNode;

int SerializeXmlAttUInt(int load, XmlNode& node, const char* name, uint32_t& value) {
    return SerializeXmlAttCvtEx(load, node, name, value);
}

int SerializeXmlAttInt(int load, XmlNode& node, const char* name, int32_t& value) {
    return SerializeXmlAttCvtEx(load, node, name, value);
}

int SerializeXmlAttUInt64(int load, XmlNode& node, const char* name, uint64_t& value) {
    return SerializeXmlAttCvtEx(load, node, name, value);
}

int SerializeXmlAttReuseID(int load, XmlNode& node, int32_t& value) {
    return SerializeXmlAttCvtEx(load, node, "ReuseID", value);
}

int SerializeXmlAttIID(int load, XmlNode& node, uint64_t& value) {
    return SerializeXmlAttCvtEx(load, node, "IID", value);
}

} // namespace Hollowmere

char* __ftoa(char* buffer, float value) {
    // The longest finite float takes 47 characters with its sign, which fits. The loop then turns
    // "1.500000" into "1.5" and "2.000000" into "2.0", keeping one digit after the point.
    char* end = buffer + snprintf(buffer, 64, "%f", double(value));
    while (end[-1] == '0' && end[-2] != '.') --end;
    *end = 0;
    return end;
}
