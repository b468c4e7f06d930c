/*
 * Tests the translation table, the check of translated format strings, and the keys made from
 * player names. The fixture replaces the file lookup with a map in memory, so a test fills the map
 * first and then initialises a language. Its destructor empties the table and removes the hook, so
 * that nothing leaks into the next test.
 */
#include "framework/translation.h"

#include "framework/data_file.h"

#include <gtest/gtest.h>
#include <map>

using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

namespace {

// Has to be global because the lookup lambda can capture nothing if it is to become a plain
// function pointer.
std::map<std::string, std::string> files;

class TranslationTest : public testing::Test {
protected:
    TranslationTest() {
        Hollowmere::g_pfnFileLookup = [](const char* path, const char*, bool) -> ByteArray* {
            const auto found = files.find(path);
            if (found == files.end()) return nullptr;
            ByteArray* bytes = ByteArray::create(nullptr, found->second.size());
            found->second.copy(reinterpret_cast<char*>(bytes->data()), bytes->length());
            return bytes;
        };
        // The list names "none", which no test supplies: a missing file must not keep "two" from
        // being read.
        files = {{"language/en/list.xml", "<l><f>one</f><f>none</f><f>two</f></l>"}};
    }
    ~TranslationTest() override {
        __language_destroy();
        Hollowmere::g_pfnFileLookup = nullptr;
    }
};

int broken;

} // namespace

TEST_F(TranslationTest, ReadsTheListedFiles) {
    // A colon starts a source text and > its translation; other lines and a translation before the
    // first source are ignored. The first translation wins, so 你好 gives Hello and not again. An
    // empty or absent one leaves the source text. \p stands for a space, which keeps blanks at the
    // end of a line visible.
    files["language/en/one"] =
        ">early\r\n:你好\r\n note\r>Hello\r\n>again\n:same\n>\n:lost\n:kept\n"
        "> kept \\p\n:\\pa\\tb\\\\\n>x\\ny\\";
    files["language/en/two"] = ":你好\n>Hi\n:二\n>two";
    const char* text = "你好";
    // Compares addresses: without a translation the caller gets back the very pointer it passed.
    EXPECT_EQ(__language_translate_utf8(text), text);
    EXPECT_EQ(__language_initialize("en"), 1);
    const struct {
        const char *source, *translation;
    } cases[] = {
        {"你好", "Hello"}, {"same", "same"},      {"lost", "lost"}, {"kept", " kept  "},
        {"二", "two"},     {" a\tb\\", "x\ny\\"}, {"note", "note"},
    };
    for (const auto& [source, translation] : cases) EXPECT_STREQ(TR(source), translation);

    // A missing list empties the table; earlier results stay valid.
    const char* hello = __language_translate_utf8(text);
    EXPECT_EQ(__language_initialize("fr"), 0);
    EXPECT_EQ(__language_translate_utf8(text), text);
    EXPECT_STREQ(hello, "Hello");
}

TEST_F(TranslationTest, FormatsOnlyWithTheSameConversions) {
    files["language/en/one"] = ":%s有%d%%\n>%s has %d%%!\n:等%d秒\n>wait %s";
    __language_initialize("en");
    EXPECT_STREQ(PYX::FormatTranslated("%s有%d%%", "Li", 5), "Li has 5%!");
    // The translation expects a string where the source passes a number, so the source text is
    // used as the format instead.
    EXPECT_STREQ(PYX::FormatTranslated("等%d秒", 5), "等5秒");

    // The types must agree in order, and %% takes no argument. Numbered conversions may swap or
    // repeat arguments, but "%2$d" alone is refused because it skips the first, as is a mixture of
    // numbered and plain ones. A position too large for an integer must be refused as well.
    const struct {
        const char *format, *other;
        bool same;
    } cases[] = {
        {"%d of %s", "%d von %s", true},
        {"%d of %s", "%s: %d", false},
        {"%d", "%ld", false},
        {"%s", "%s%n", false},
        {"none", "100%%", true},
        {"none", "100%", false},
        {"%d", "%*d", false},
        {"%.2f", "%.2f%%", true},
        {"%s: %d", "%2$d of %1$s, %1$s", true},
        {"%s: %d", "%1$d of %2$s", false},
        {"%s: %d", "%2$d", false},
        {"%s: %d", "%2$d %s", false},
        {"%d", "%9999999999999$d", false},
    };
    for (const auto& c : cases)
        EXPECT_EQ(PYX::SameConversions(c.format, c.other), c.same) << c.other;
}

TEST_F(TranslationTest, ReportsABrokenLiteral) {
    PYX::g_pfnBrokenLiteral = [](const char*, int line, const char*) { broken = line; };
    // These are the first two bytes of a three-byte UTF-8 character. The next line computes this
    // line's number, so the two must stay together.
    EXPECT_STREQ(TR("\xE4\xBD"), "\xE4\xBD");
    EXPECT_EQ(broken, __LINE__ - 1);
    PYX::g_pfnBrokenLiteral = nullptr;
}

// A character that can't stand in a name becomes an underscore and two hex digits, so a space
// gives _20. An underscore is itself escaped only where two hex digits follow; otherwise "a_20b"
// and "a b" would get keys that look alike.
TEST(ProfileKey, IsAlwaysAValidElementName) {
    const struct {
        const char *name, *key;
    } cases[] = {
        {"Li-2", "Li-2"},
        {"小龙", "小龙"},
        {"a b/c", "a_20b_2Fc"},
        {"a_b", "a_b"},
        {"a_20b", "a_5F20b"},
        {"!--x", "_21--x"},
        {"<&>=\",\n", "_3C_26_3E_3D_22_2C_0A"},
        {"", "_00"},
    };
    for (const auto& [name, key] : cases) {
        EXPECT_STREQ(PYX::ProfileKey(name), key);
        XmlParse profile;
        profile.set_Name("r");
        // The key is one step of a path divided by slashes, so an unescaped slash in the name
        // would create another level.
        profile.AddAttribEx("Chat/" + PYX::ProfileKey(name) + "/Value") = "1";
        XString text;
        profile.ToString(text);
        XmlParse again;
        ASSERT_TRUE(again.Parse(text)) << text;
        EXPECT_STREQ(again.FindAttribValueEx("Chat/" + PYX::ProfileKey(name) + "/Value"), "1");
    }
}
