/*
 * Checks the JSON reader and writer mostly by round trip: a text is parsed, written back and
 * compared with the expected spelling. Further tests read typed values out of a parsed document,
 * build and change documents by hand, and load files. The last one goes below the accessor and
 * looks at the parser's raw values.
 */
#include "framework/json.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using pyx_singlebyte::XString;

namespace {

// Gives the compact form of the text, or "malformed" when Parse returns null. The argument -1 asks
// for output without line breaks.
std::string Rewritten(const std::string& text) {
    JsonAccessor document;
    // The text has no terminating NUL, so the parser must use the length.
    const std::vector<char> bytes(text.begin(), text.end());
    const char* end = document.Parse(bytes.data(), int(bytes.size()));
    return end ? std::string(document.ToJsonString(-1)) : "malformed";
}

TEST(Json, ReadsAndWrites) {
    // Members come out sorted by name, so b before a is written as a before b. Parsing ends after
    // the first complete value, which is why " true story" gives just true. Empty arrays and
    // objects count as malformed.
    const std::pair<const char*, const char*> cases[] = {
        // relaxed syntax of hand-written files
        {"{title:'Gold', price:'6.00',}", "{\"price\":\"6.00\",\"title\":\"Gold\"}"},
        {"[1;2;3]", "[1,2,3]"},
        {"[TRUE, Null, false]", "[true,null,false]"},
        {" true story", "true"},
        {"{\"b\":1,\"a\":2}", "{\"a\":2,\"b\":1}"},
        // numbers
        {"0x1F", "0x1F"},
        {"017", "017"},
        {"08", "8"},
        {"0b101", "0B101"},
        {"0b0", "0B"},
        {"-7", "-7"},
        {"+7", "7"},
        {"0.5", "0.500000"},
        {"-1.5e2", "-150.000000"},
        {"99999999999999999999", "-1"},
        {"-99999999999999999999", "-9223372036854775808"},
        // texts
        {"'a\\u0041'", "\"au0041\""},
        {"\"x\\/y\"", "\"x\\/y\""},
        {"'\\t\\\"\\\\'", "\"\\t\\\"\\\\\""},
        {"'\\b\\n\\f\\r'", "\"\\b\\n\\f\\r\""},
        {"'it\\'s'", "\"it's\""},
        {"'钱'", "\"钱\""},
        // malformed
        {"", "malformed"},
        {"[]", "malformed"},
        {"{}", "malformed"},
        {"[1,,2]", "malformed"},
        {"[1", "malformed"},
        {"[1,", "malformed"},
        {"{\"a b\":1}", "malformed"},
        {"{\"a':1}", "malformed"},
        {"{a 1}", "malformed"},
        {"{a:", "malformed"},
        {"'open", "malformed"},
        {"'open\\", "malformed"},
        {"tru", "malformed"},
        {"-", "malformed"},
        {"-x", "malformed"},
        {"0x", "malformed"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Rewritten(text), expected) << text;
    // Nesting must work at 100 levels and be refused at 100000, so that a hostile depth ends in an
    // error and not in an exhausted stack.
    for (const int depth : {100, 100000})
        EXPECT_EQ(Rewritten(std::string(size_t(depth), '[') + "1" +
                            std::string(size_t(depth), ']')) == "malformed",
                  depth > 128);
}

// Sorting by name must be stable: b moves from the front to the end, while the forty members
// called a keep their order from 0 to 39. With only a few members, an unstable sort could pass by
// luck.
TEST(Json, KeepsTheOrderOfEqualNames) {
    std::string members;
    for (int i = 0; i < 40; ++i) members += "\"a\":" + std::to_string(i) + ",";
    EXPECT_EQ(Rewritten("{\"b\":0," + members + "}"), "{" + members + "\"b\":0}");
}

// Level 0 asks for one item per line, indented by tabs, with a nested array starting on its own
// line below its name. The second Parse replaces the first document.
TEST(Json, WritesLines) {
    JsonAccessor document;
    document.Parse("{b:1,a:2}");
    EXPECT_STREQ(document.ToJsonString(0), "{\n\t\"a\":2,\n\t\"b\":1\n}");
    document.Parse("{a:[1]}");
    EXPECT_STREQ(document.ToJsonString(0), "{\n\t\"a\":\n\t[\n\t\t1\n\t]\n}");
}

TEST(Json, ReadsValues) {
    JsonAccessor document;
    const char* text = "{n:'12x',d:2.9,l:4294967297,a:[1],b:true} rest";
    // Parse returns the place just behind the value, so a caller can go on reading there.
    EXPECT_STREQ(document.Parse(text), " rest");
    struct Case {
        const char* name;
        bool isNumber;
        double number;
        int integer;
        bool isText;
        const char* text;
    };
    // Reading '12x' as a number takes the leading digits. As an int, 2.9 is cut to 2, and
    // 4294967297, which is 2^32 + 1, keeps its low 32 bits, 1. A missing member is no number, yet
    // it reads successfully as an empty text, while an array fails as both.
    const Case cases[] = {
        {"n", true, 12, 12, true, "12x"},
        {"d", true, 2.9, 2, true, "2.900000"},
        {"l", true, 4294967297, 1, true, "4294967297"},
        {"a", false, 0, 0, false, ""},
        {"b", true, 1, 1, true, "true"},
        {"missing", false, 0, 0, true, ""},
    };
    for (const Case& expected : cases) {
        const JsonAccessor value(document->FindObject(expected.name));
        // The outputs start at 5 to show that a failed read overwrites them too, with zero or an
        // empty text.
        double number = 5;
        int integer = 5;
        XString written = "5";
        EXPECT_EQ(value->GetValue(number), expected.isNumber) << expected.name;
        EXPECT_EQ(number, expected.number);
        EXPECT_EQ(value->GetValue(integer), expected.isNumber);
        EXPECT_EQ(integer, expected.integer);
        EXPECT_EQ(value->GetValue(written), expected.isText);
        EXPECT_STREQ(written, expected.text);
    }
}

TEST(Json, ChangesDocuments) {
    const auto object = JsonBase::_CreateJsonBase_(JSON_Object, nullptr);
    const auto one = JsonBase::_CreateJsonBase_(int64_t(1));
    // A number made from text keeps its spelling, so it is written as 0x2 and not as 2.
    const auto two = JsonBase::_CreateJsonBase_(JSON_Integer, "0x2");
    EXPECT_TRUE(object->Insert("b", one.get(), false));
    EXPECT_TRUE(object->Insert("a", two.get(), false));
    // With false as the last argument an existing name is left alone and the call fails; with true
    // its value is replaced.
    EXPECT_FALSE(object->Insert("a", one.get(), false));
    EXPECT_STREQ(JsonAccessor(object.get()).ToJsonString(-1), "{\"a\":0x2,\"b\":1}");
    EXPECT_TRUE(object->Insert("a", one.get(), true));
    EXPECT_TRUE(object->Remove("b"));
    EXPECT_FALSE(object->Remove("b"));
    EXPECT_STREQ(JsonAccessor(object.get()).ToJsonString(-1), "{\"a\":1}");

    const auto array = JsonBase::_CreateJsonBase_(JSON_Array, nullptr);
    EXPECT_TRUE(array->Insert(9, one.get()));
    // Index 9 in the empty array simply appended, and index 0 now puts 0x2 in front of the 1. The
    // suffix in 0u matters because a plain 0 could also mean a null pointer.
    EXPECT_TRUE(array->Insert(0u, two.get()));
    EXPECT_FALSE(array->Remove(2u));
    EXPECT_FALSE(array->Insert("name", one.get(), true));
    EXPECT_STREQ(JsonAccessor(array.get()).ToJsonString(-1), "[0x2,1]");
}

TEST(Json, ReadsFiles) {
    const TemporaryFolder folder;
    JsonAccessor document;
    EXPECT_TRUE(document.ParseFile(folder.write("a.json", "\xEF\xBB\xBF[1]").c_str()));
    EXPECT_EQ(document->NumMembers(), 1u);
    // A failed load drops the earlier document, and the accessor can still be asked for its
    // members.
    EXPECT_FALSE(document.ParseFile((folder / "none.json").c_str()));
    EXPECT_EQ(document->NumMembers(), 0u);
}

TEST(Json, ListsElementsInTheOrderOfTheText) {
    JSON_Parser parser;
    const JSON_Value* elements[2] = {};
    // The text has three elements but there is room for two, so the count must limit what is
    // filled in.
    JSON_FillArrayElements(parser.Parse(256, "['a','b','c']"), elements, 2);
    for (const char* expected : {"a", "b"}) {
        const JSON_Value::Text& text = elements[*expected - 'a']->text;
        EXPECT_EQ(std::string(text.begin, text.end), expected);
    }
}

} // namespace
