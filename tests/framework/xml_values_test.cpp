/*
 * Checks how typed values turn into attribute texts and back. A helper sends a value through the
 * serializer in both directions, while other tests call the converters directly with texts that
 * are short, malformed or out of range. The results fix the rules of the format: what is left out,
 * what is cut off and what falls back to a default.
 */
#include "framework/xml_values.h"

#include <gtest/gtest.h>

using namespace PropertyGridEditor;
using Hollowmere::SerializeXmlAttCvtEx;
using pyx_singlebyte::XmlNode;

namespace {

/** Writes a value into an attribute and reads that back. */
template <class Value, class Converter = PropertyConvert<Value>>
void ExpectText(const Value& value, const char* text, const Value& readBack) {
    XmlNode node;
    Value copy = value;
    // The first argument chooses the direction: 0 writes the value into the node and 1 reads it
    // from there.
    EXPECT_EQ(SerializeXmlAttCvtEx(0, node, "a", copy, Converter()), 1);
    ASSERT_TRUE(node.FindAttrib("a")) << text;
    EXPECT_STREQ(*node.FindAttrib("a"), text);
    // Cleared so that a reading call that does nothing can't pass with the value left over from
    // writing.
    copy = Value{};
    EXPECT_EQ(SerializeXmlAttCvtEx(1, node, "a", copy, Converter()), 1);
    EXPECT_EQ(copy, readBack) << text;
}

template <class Value, class Converter = PropertyConvert<Value>>
void ExpectText(const Value& value, const char* text) {
    ExpectText<Value, Converter>(value, text, value);
}

const _GUID kGuid{1, 2, 3, {4}};
const char kGuidText[] = "00000001-0002-0003-0400-000000000000";

} // namespace

TEST(XmlValues, WriteAndReadBack) {
    ExpectText(uint64_t(12345678901), "12345678901");
    ExpectText(-5, "-5");
    ExpectText(uint8_t(200), "200");
    ExpectText(true, "True");
    ExpectText(3.0f, "3.0");
    ExpectText(0.125f, "0.125");
    ExpectText(-1.5f, "-1.5");
    ExpectText(kGuid, kGuidText);
    ExpectText(GuidCount(kGuid, 5), (std::string("5*") + kGuidText).c_str());
    using Numbers = std::vector<uint32_t>;
    // Zeros are written as empty fields, and a vector skips these when reading, so {1, 0, 3} comes
    // back as {1, 3}. A fixed array keeps the positions and gets its zero back.
    ExpectText<Numbers, VectorConvertEx<uint32_t>>({1, 0, 3}, "1;;3;", {1, 3});
    ExpectText<Numbers, VectorConvertEx<uint32_t>>({0, 0}, ";;", {});
    ExpectText<std::array<int, 3>, ArrayConvertEx<int, 3>>({5, 0, 7}, "5;;7;");
}

TEST(XmlValues, LeavesDefaultsOutAndReadsMissingOnesAsDefaults) {
    XmlNode node;
    bool flag = false;
    XString text;
    // Writing a default counts as success, although no attribute is added.
    EXPECT_EQ(SerializeXmlAttCvtEx(0, node, "flag", flag), 1);
    EXPECT_EQ(SerializeXmlAttCvtEx(0, node, "text", text), 1);
    EXPECT_TRUE(node.get_Attributes().empty());
    flag = true;
    text = "x";
    // Without the attribute the result is 0, and the variable is still set to its default instead
    // of keeping the old value.
    EXPECT_EQ(SerializeXmlAttCvtEx(1, node, "flag", flag), 0);
    EXPECT_FALSE(flag);
    node.AddAttrib(XString("text"));
    // An attribute that is present but empty counts as read, unlike an absent one.
    EXPECT_EQ(SerializeXmlAttCvtEx(1, node, "text", text), 1);
    EXPECT_TRUE(text.IsEmpty());
}

TEST(XmlValues, ReadsNumbersInTheirBase) {
    const struct {
        const char* text;
        int signedValue;
        uint32_t unsignedValue;
    } cases[] = {
        {"0x1F", 31, 31},
        {"017", 15, 15},
        {"09", 0, 0},
        {"12abc", 12, 12},
        {"", 0, 0},
        {"-2", -2, 0xFFFFFFFE},
        {"3000000000", INT32_MAX, 3000000000},
        {"99999999999", INT32_MAX, UINT32_MAX},
    };
    for (const auto& c : cases) {
        // The prefix selects the base: 017 is 1 * 8 + 7 = 15, and 09 ends at the 9, which is no
        // octal digit, and gives 0. Numbers that are too large stop at the type's limit, but -2
        // wraps around when read as unsigned.
        EXPECT_EQ(PropertyConvert<int>::FromString(c.text), c.signedValue) << c.text;
        EXPECT_EQ(PropertyConvert<uint32_t>::FromString(c.text), c.unsignedValue) << c.text;
    }
    // Small types aren't limited but cut to their low bits: 257 - 256 = 1.
    EXPECT_EQ(PropertyConvert<uint8_t>::FromString("257"), 1);
    EXPECT_TRUE(PropertyConvert<bool>::FromString("TRUE"));
    EXPECT_TRUE(PropertyConvert<bool>::FromString("2"));
    EXPECT_FALSE(PropertyConvert<bool>::FromString("abc"));
}

TEST(XmlValues, ReadsShortAndLongArrays) {
    std::array<int, 3> items{9, 9, 9};
    // Elements for which the text has no field become 0, and surplus fields are ignored. An
    // entirely empty text leaves the array as it was, hence the {1, 2, 3} at the end.
    ArrayConvertEx<int, 3>::FromString("4", items);
    EXPECT_EQ(items, (std::array{4, 0, 0}));
    ArrayConvertEx<int, 3>::FromString("1;2;3;4;5", items);
    ArrayConvertEx<int, 3>::FromString("", items);
    EXPECT_EQ(items, (std::array{1, 2, 3}));
}

TEST(XmlValues, ReadsDatesAndDurations) {
    const int64_t time = DateConvert<>::FromString("2014/05/03 08:09:10");
    EXPECT_EQ(DateConvert<>::FromString("2014-05-03 08:09:10"), time);
    EXPECT_EQ(DateConvert<>::FromString("2014.05.03 08:09:10"), time);
    XString text;
    DateConvert<>::ToString(time, text);
    // Seconds are read but not written, so a time loses them on its way through a text.
    EXPECT_STREQ(text, "2014/05/03 08:09");
    DateConvert<>::ToString(0, text);
    EXPECT_STREQ(text, "0000/00/00 00:00");
    // Both notations mean 86400 + 2 * 3600 + 3 * 60 + 4 = 93784 seconds.
    for (const char* duration : {"1天2时3分4秒", "1 02:03:04"})
        EXPECT_EQ(TimeSecondConvert<uint64_t>::FromString(duration), 93784u);
}

TEST(XmlValues, ReadsABlockOfBytes) {
    // The text is Base64 for the bytes 0, 1 and 2. The caller owns the returned block and has to
    // free it.
    const auto [block, length] = PropertyConvert<std::pair<void*, int32_t>>::FromString("AAEC");
    EXPECT_EQ(std::string(static_cast<char*>(block), size_t(length)), std::string("\0\1\2", 3));
    free(block);
}

TEST(XmlValues, FloatsFitTheirBuffer) {
    char buffer[64];
    const char* end = __ftoa(buffer, -3.4028234e38f);
    // A sign, 39 digits before the point and ".0" make 42 characters, and the returned pointer
    // stands on the terminating zero behind them.
    EXPECT_EQ(end - buffer, 42);
    EXPECT_EQ(*end, 0);
}
