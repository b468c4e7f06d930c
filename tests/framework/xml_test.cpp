/*
 * Exercises the XML reader, the writer, path lookup and the editing of element trees. Texts go
 * through the parser and are either compared with their written form or queried by name and path.
 * Other tests build or merge trees by hand and check which elements are shared, copied or removed.
 * Expected texts are exact down to tabs and CRLF, so a change of the writer's layout shows up here
 * first.
 */
#include "framework/file.h"
#include "framework/xml_document.h"

#include <gtest/gtest.h>

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

namespace {

// The document goes to a memory file opened without initial content, and the result is copied out
// by length before that file is destroyed.
std::string Written(const XmlParse& document) {
    VMemFile file;
    file.Open(nullptr, 0);
    document.Write(file, 0);
    return {file.data(), file.GetLength()};
}

std::string Repeated(const char* text, int count) {
    std::string result;
    while (count--) result += text;
    return result;
}

} // namespace

TEST(Xml, ReadsAndWritesBack) {
    const struct {
        const char* text;
        const char* written;
    } cases[] = {
        {"<a/>", "<a />\r\n"},
        {"\xEF\xBB\xBF<a/>", "<a />\r\n"},
        {" < a x=12 y='1'z=\"2\", w = 3 />", "<a x=\"12\" y=\"1\" z=\"2\" w=\"3\" />\r\n"},
        {"<a b='1' a='2'></a>", "<a b=\"1\" a=\"2\" />\r\n"},
        {"<a> x y \r\n</a >", "<a>x y</a>\r\n"},
        {"<a>abc<b/>def</a>", "<a>\r\ndef\r\n\t<b />\r\n</a>\r\n"},
        {"<a><!-- two  words --><b>1</b></a>",
         "<a>\r\n\t<!-- two  words -->\r\n\t<b>1</b>\r\n</a>\r\n"},
        {"<a x='a&lt;b&tab;c'>a&lt;b&tab;c</a>", "<a x=\"a&lt;b&tab;c\">a&lt;b\tc</a>\r\n"},
        {"<a x='x&foo;y&sp;&eq;&' />", "<a x=\"x&amp;foo;y =&amp;\" />\r\n"},
        {"<?xml version='1.0' encoding=\"utf-8\"?>\n<!-- old --> <a/> rest",
         "<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n<a />\r\n"},
        {"<?xml a='1'?><?more?b ?><!DOCTYPE note SYSTEM 'x.dtd' other><note/>",
         "<?xml a=\"1\"?>\r\n<!DOCTYPE note SYSTEM \"x.dtd\" \"other\" >\r\n<note />\r\n"},
        {"<a 你='好'/>", "<a 你=\"好\" />\r\n"},
    };
    for (const auto& [text, written] : cases) {
        XmlParse document;
        ASSERT_TRUE(document.Parse(text)) << text;
        EXPECT_EQ(Written(document), written);
        // Parsing into the used document also shows that old content is replaced, and writing once
        // more proves that the written form is stable.
        ASSERT_TRUE(document.Parse(written));
        EXPECT_EQ(Written(document), written);
    }
}

TEST(Xml, RefusesMalformedText) {
    // The nesting limit lies between 256 and 257 elements: this text must fail, while the one with
    // 256 at the end of the test must pass.
    const std::string tooDeep = Repeated("<a>", 257) + Repeated("</a>", 257);
    const std::string_view cases[] = {
        "",
        " ",
        "x",
        "<",
        "<a",
        "<a ",
        "<a>",
        "<a x",
        "<a x=",
        "<a x='1",
        "<a x=1",
        "<a></b>",
        "<a></ a>",
        "<a>x",
        "<a>></a>",
        {"<a>\0</a>", 8},
        "<a><b></a>",
        "<a><!-- x</a>",
        "<a /x>",
        "<?xml version='1.0'?>",
        "<?xml",
        "<?xml version='1.0'?> ",
        "<?xml x='1'?><!DOCTYPE a b><a/>",
        "< !--a></ !--a>",
        "<!-- only -->",
        "<>",
        tooDeep,
    };
    for (const std::string_view text : cases) {
        // The text is copied to the heap, so that the address checker detects a read past its end.
        const std::vector<char> bytes(text.begin(), text.end());
        XmlParse document;
        // The length is passed explicitly because the copied bytes have no terminating zero.
        EXPECT_FALSE(document.Parse(bytes.data(), uint32_t(bytes.size()))) << text;
    }
    XmlParse document;
    EXPECT_TRUE(document.Parse((Repeated("<a>", 256) + Repeated("</a>", 256)).c_str()));
}

TEST(Xml, ReturnsThePositionAfterTheRoot) {
    const char* text = "<a><b/></a><c/>";
    XmlParse document;
    // The root takes 3 + 4 + 4 = 11 characters, so the result points at "<c/>", which isn't read.
    EXPECT_EQ(document.Parse(text), text + 11);
    EXPECT_TRUE(document.Parse("<d/>"));
    EXPECT_TRUE(document.get_Children().empty());
}

TEST(Xml, FindsByNameAndPath) {
    XmlParse document;
    ASSERT_TRUE(document.Parse("<r v='0'><x i='1' i='2'><y z='3'/></x><y/><x i='4'/></r>"));
    // The last part of a path names the attribute and the parts before it name child elements. The
    // root's own name isn't part of the path.
    EXPECT_STREQ(document.FindAttribValueEx("x/y/z"), "3");
    EXPECT_STREQ(document.FindAttribValueEx("v"), "0");
    // The attribute occurs twice in the text, and the first one wins.
    EXPECT_STREQ(document.FindAttribValueEx("x", "i"), "1");
    // A path that leads nowhere gives an empty text, not null, whereas the searches for nodes and
    // attributes give null.
    EXPECT_STREQ(document.FindAttribValueEx("x/none/z"), "");
    EXPECT_STREQ(document.FindFirstNodeEx("x/y")->FindAttribValue("z"), "3");
    EXPECT_FALSE(document.FindFirstNodeEx("y/x"));
    EXPECT_FALSE(document.FindAttrib("w"));

    // The cursor is left one behind the match: the elements named x have the indices 0 and 2, so
    // it becomes 1 and then 3. A search without a match moves it too, to 4, although there are
    // only three children.
    int cursor = 0;
    EXPECT_TRUE(document.FindNextNode(cursor, "x"));
    EXPECT_EQ(cursor, 1);
    EXPECT_STREQ(document.FindNextNode(cursor, "x")->FindAttribValue("i"), "4");
    EXPECT_EQ(cursor, 3);
    EXPECT_FALSE(document.FindNextNode(cursor, "x"));
    EXPECT_EQ(cursor, 4);
}

TEST(Xml, BuildsAndRemovesElements) {
    XmlNode root(XString("r"));
    root.AddAttrib(XString("b")) = "1";
    root.AddAttrib(XString("a")) = "2";
    // Adding a name that exists returns the present attribute, so "b" gets the value 3 but keeps
    // its place before "a".
    root.AddAttrib(XString("b")) = "3";
    root.AddNodeEx("a/b");
    // The path's leading element is reused, but its last one is added anew each time, which gives
    // one "a" with two "b" inside.
    root.AddNodeEx("a/b");
    root.AddAttribEx("a/c/v") = "4";
    XString text;
    root.ToString(text);
    EXPECT_STREQ(text, "<r b=\"3\" a=\"2\">\r\n\t<a>\r\n\t\t<b />\r\n\t\t<b />\r\n"
                       "\t\t<c v=\"4\" />\r\n\t</a>\r\n</r>\r\n");

    XmlNode* a = root.FindFirstNode("a");
    // This child has an attribute and therefore doesn't count as empty. The result is the number
    // of removed elements.
    EXPECT_EQ(a->DelNodeIfEmpty(a->FindFirstNode("c")), 0);
    EXPECT_EQ(a->DelNodeIfEmpty(a->FindFirstNode("b")), 1);
    EXPECT_EQ(a->DelNode("b", true), 1);
    EXPECT_EQ(a->DelNode("b", false), 0);
    // Only "c" is left by now, so index 1 is out of range and nothing is removed.
    EXPECT_EQ(a->DelNode(1), 0);
    EXPECT_EQ(a->DelNode(0), 1);
    EXPECT_TRUE(a->get_Children().empty());
}

TEST(Xml, CopiesDeeplyAndMergesShared) {
    XmlParse base, over;
    ASSERT_TRUE(base.Parse("<r a='1'><k v='old'/></r>"));
    ASSERT_TRUE(over.Parse("<r a='2' b='3'><k v='new'/><l/></r>"));
    // Taken before the merge to prove that the copy has a child list of its own, which stays at
    // one element.
    const XmlNode before = base;
    // Attributes already present keep their values and only absent ones are added. Children are
    // not matched by name: those of the other tree are put in front, so a search by name finds the
    // new "k" first, and the count is 2 + 1 = 3.
    base.Merge(over);
    EXPECT_STREQ(base.FindAttribValue("a"), "1");
    EXPECT_STREQ(base.FindAttribValue("b"), "3");
    EXPECT_STREQ(base.FindAttribValueEx("k/v"), "new");
    // Compares the references themselves: a merge shares the elements instead of copying them.
    EXPECT_EQ(base.get_Children()[0], over.get_Children()[0]);
    EXPECT_EQ(base.get_Children().size(), 3u);
    EXPECT_EQ(before.get_Children().size(), 1u);

    // A child outlives its tree, and an element can be replaced by one below it.
    const REF<XmlNode> child = over.get_Children()[1];
    over.Clear();
    EXPECT_STREQ(child->get_Name(), "l");
    // The source hangs in the child list that this assignment replaces, so it has to stay alive
    // until its content has been taken over.
    static_cast<XmlNode&>(base) = *base.get_Children()[0];
    EXPECT_STREQ(base.FindAttribValue("v"), "new");
}

TEST(Xml, SharesEqualTextsOfOneDocument) {
    XmlParse document;
    ASSERT_TRUE(document.Parse("<r><a name='value'/><a name='value'/></r>"));
    const auto& children = document.get_Children();
    // These are plain character pointers, so the comparison is about addresses: both attributes
    // must use one buffer for "value".
    EXPECT_EQ(children[0]->FindAttrib("name")->c_str(), children[1]->FindAttrib("name")->c_str());
}
