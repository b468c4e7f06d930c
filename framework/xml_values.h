#pragma once

#include "framework/guid.h"
#include "framework/xml_document.h"
#include "framework/xstring.h"

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

// Typed values in XML attributes. One call reads or writes a field, so that each record describes
// itself once: SerializeXml(node, load) is a list of such calls.

namespace PropertyGridEditor {

using pyx_singlebyte::XString;

/** Text form of one value: ToString(value, text) and FromString(text). */
template <class Value, class Text = XString>
struct PropertyConvert;

#define PYX_CONVERTED(Value)                                                                       \
    template <>                                                                                    \
    struct PropertyConvert<Value, XString> {                                                       \
        static void ToString(const Value& value, XString& text);                                   \
        static Value FromString(const char* text);                                                 \
    };
PYX_CONVERTED(uint32_t)
PYX_CONVERTED(int32_t)
PYX_CONVERTED(uint8_t)
PYX_CONVERTED(uint64_t)
PYX_CONVERTED(bool)
PYX_CONVERTED(float)
PYX_CONVERTED(XString)
PYX_CONVERTED(_GUID)
using GuidCount = std::pair<_GUID, int32_t>;
PYX_CONVERTED(GuidCount)
#undef PYX_CONVERTED

/** A block of bytes as Base64. The receiver owns the buffer and frees it. */
template <>
struct PropertyConvert<std::pair<void*, int32_t>, XString> {
    static std::pair<void*, int32_t> FromString(const char* text);
};

/** Each item followed by ';'. Default items are written as nothing and are not read back. */
template <class Value, class Item = PropertyConvert<Value>, class Text = XString>
struct VectorConvertEx;

/** N fields, each followed by ';'. Missing ones read as defaults. */
template <class Value, int N, class Item = PropertyConvert<Value>, class Text = XString>
struct ArrayConvertEx;

/** Local time as year/month/day hour:minute. */
template <class Text = XString>
struct DateConvert {
    static void ToString(int64_t time, XString& text);
    static int64_t FromString(const char* text);
};

/** Seconds, read from days and hours:minutes:seconds. */
template <class Integer, class Text = XString>
struct TimeSecondConvert {
    static Integer FromString(const char* text);
};

} // namespace PropertyGridEditor

namespace Hollowmere {

template <class Value>
bool _IsDefaultZeroValue_(const Value& value);

/** Reads (load != 0) or writes one attribute. Reading returns 0 for a missing attribute, whose
 *  value becomes the default; writing leaves defaults out. */
template <class Value, class Converter = PropertyGridEditor::PropertyConvert<Value>>
int SerializeXmlAttCvtEx(int load, pyx_singlebyte::XmlNode& node, const char* name, Value& value,
                         Converter = {});

int SerializeXmlAttUInt(int load, pyx_singlebyte::XmlNode& node, const char* name, uint32_t& value);
int SerializeXmlAttInt(int load, pyx_singlebyte::XmlNode& node, const char* name, int32_t& value);
int SerializeXmlAttUInt64(int load, pyx_singlebyte::XmlNode& node, const char* name,
                          uint64_t& value);
int SerializeXmlAttReuseID(int load, pyx_singlebyte::XmlNode& node, int32_t& value);
int SerializeXmlAttIID(int load, pyx_singlebyte::XmlNode& node, uint64_t& value);

} // namespace Hollowmere

/** Writes a float with at least one digit after the point; returns the end of the text. The buffer
 *  holds at least 64 bytes. */
char* __ftoa(char* buffer, float value);

#include "framework/xml_values.inl"
