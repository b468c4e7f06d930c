/*
 * Pins down the string class: when buffers are shared or copied, how indices are limited, and what
 * searching, replacing, trimming, formatting, splitting and hashing return. Comparisons of c_str()
 * with EXPECT_EQ look at addresses and thus reveal sharing, while EXPECT_STREQ looks at the
 * characters. Several tests change one string step by step, so the order of their statements
 * matters.
 */
#include "framework/xstring.h"

#include <gtest/gtest.h>

using pyx_singlebyte::_SplitString;
using pyx_singlebyte::XHashString;
using pyx_singlebyte::XString;

TEST(XString, SharesItsBufferUntilAWrite) {
    const XString first("abc");
    XString second = first;
    EXPECT_EQ(first.c_str(), second.c_str());
    // Asking for more characters than there are gives the whole text, which needs no new buffer.
    EXPECT_EQ(first.Right(10).c_str(), first.c_str());
    second += 'd';
    EXPECT_STREQ(first, "abc");
    EXPECT_STREQ(second, "abcd");
}

TEST(XString, EmptyStringsOwnNoMemory) {
    const XString empty;
    // All ways to an empty string must end at the same address, even with a null pointer or a
    // length of zero.
    for (const XString& other : {XString(nullptr), XString(""), XString("x", 0), empty + ""})
        EXPECT_EQ(other.c_str(), empty.c_str());
    XString emptied("text");
    emptied = "";
    EXPECT_EQ(emptied.c_str(), empty.c_str());
}

TEST(XString, NeverSharesALockedBuffer) {
    XString locked("abc");
    locked.LockBuffer();
    const char* buffer = locked.c_str();
    // A locked buffer may be written through its pointer at any time, so a copy has to take the
    // characters instead of sharing them.
    const XString copy = locked;
    EXPECT_NE(copy.c_str(), buffer);

    locked = XString("xy");
    // Assigning to a locked string copies into its buffer, because the pointer handed out before
    // must stay valid.
    EXPECT_EQ(locked.c_str(), buffer);
    EXPECT_STREQ(locked, "xy");
    locked.UnlockBuffer();
    EXPECT_EQ(XString(locked).c_str(), buffer);
}

TEST(XString, TakesItsOwnCharactersAsArguments) {
    XString text("abc");
    // The argument points into the buffer that is being overwritten, here and in the calls below,
    // so the characters must survive until they have been copied.
    text = text.c_str() + 1;
    EXPECT_STREQ(text, "bc");
    text += text.c_str();
    EXPECT_STREQ(text, "bcbc");
    text.Insert(1, text.c_str());
    EXPECT_STREQ(text, "bbcbccbc");
    text.Replace("b", text);
    // The text "bbcbccbc" has four "b", each replaced by all 8 characters, and four other
    // characters: 4 * 8 + 4 = 36. The brackets added next make 38.
    EXPECT_EQ(text.GetLength(), 4 * 8 + 4);
    text.Format("<%s>", text.c_str());
    EXPECT_EQ(text.GetLength(), 38);
}

TEST(XString, ClampsIndices) {
    const XString abc("abc");
    EXPECT_STREQ(abc.Mid(5, 3), "");
    EXPECT_STREQ(abc.Mid(1, 10), "bc");
    // A negative start is raised to 0 without shortening the count, so one character remains.
    EXPECT_STREQ(abc.Mid(-2, 1), "a");
    EXPECT_STREQ(abc.Left(-1), "");
    EXPECT_STREQ(abc.Right(2), "bc");

    XString text("abcdef");
    // The result is the new length. A start behind the end deletes nothing, and a count that is
    // too large stops at the end.
    EXPECT_EQ(text.Delete(10, 1), 6);
    EXPECT_EQ(text.Delete(0, 0), 6);
    EXPECT_EQ(text.Delete(1, 10), 1);
    // An index behind the end appends, and a negative one inserts at the front.
    EXPECT_EQ(text.Insert(99, "xy"), 3);
    EXPECT_EQ(text.Insert(-3, '<'), 4);
    EXPECT_STREQ(text, "<axy");
}

TEST(XString, Replaces) {
    const struct {
        const char *text, *oldText, *newText, *result;
        int count;
    } cases[] = {
        {"aaaa", "aa", "b", "bb", 2}, {"aa", "a", "aa", "aaaa", 2}, {"abc", "b", nullptr, "ac", 1},
        {"abc", "", "x", "abc", 0},   {"abc", "x", "y", "abc", 0},  {"aa", "a", "", "", 2},
    };
    for (const auto& c : cases) {
        XString text(c.text);
        // The search goes on behind each replacement, so "aa" with "a" replaced by "aa" ends at
        // four characters. A null replacement deletes, and an empty search text finds nothing.
        EXPECT_EQ(text.Replace(c.oldText, c.newText), c.count) << c.text;
        EXPECT_STREQ(text, c.result);
    }
    // The length is given because the text contains a zero, at which neither replacing nor
    // removing may stop.
    XString withNul("a\0a", 3);
    EXPECT_EQ(withNul.Replace("a", "bc"), 2);
    EXPECT_EQ(withNul.view(), std::string_view("bc\0bc", 5));
    EXPECT_EQ(withNul.Replace('b', 'd'), 2);
    EXPECT_EQ(withNul.Remove('c'), 2);
    EXPECT_EQ(withNul.GetLength(), 3);
}

TEST(XString, Searches) {
    const XString text("abcabc");
    EXPECT_EQ(text.Find('b', 2), 4);
    EXPECT_EQ(text.Find('b', 6), -1);
    EXPECT_EQ(text.Find("ca"), 2);
    EXPECT_EQ(text.Find("ca", 7), -1);
    EXPECT_EQ(text.ReverseFind('a'), 3);
    EXPECT_EQ(text.FindOneOf("xc"), 2);
    EXPECT_STREQ(text.SpanIncluding("ab"), "ab");
    EXPECT_STREQ(text.SpanExcluding("c"), "ab");
}

TEST(XString, ComparesTexts) {
    const XString b("b"), a("a"), alsoB(XString("ab").Right(1)); // the addresses differ
    EXPECT_TRUE(b > a && a < b && b >= alsoB && b <= alsoB && b == alsoB);
    // Equal texts in different buffers must count as equal, so that the second member of the pair
    // decides.
    EXPECT_LT(std::pair(b, 1), std::pair(alsoB, 2));
    EXPECT_GT(std::pair(b, 1), std::pair(a, 2));
}

TEST(XString, Trims) {
    // The no-break space, C2 A0, isn't trimmed and also protects the blank behind it.
    XString text(" \t\xC2\xA0 x \r\n");
    text.TrimLeft();
    text.TrimRight();
    EXPECT_STREQ(text, "\xC2\xA0 x");
    XString blank("   ");
    blank.TrimRight();
    EXPECT_TRUE(blank.IsEmpty());
    XString quoted("((a))");
    quoted.TrimLeft('(');
    // The argument is a set of characters, not a suffix: both brackets go, although "()" doesn't
    // occur at the end.
    quoted.TrimRight("()");
    EXPECT_STREQ(quoted, "a");
}

TEST(XString, FormatsTextsOfAnyLength) {
    for (const int length : {0, 127, 128, 5000}) {
        XString text;
        text.Format("%*d", length, 7);
        EXPECT_EQ(text.GetLength(), std::max(length, 1));
        EXPECT_EQ(text.GetAt(text.GetLength() - 1), '7');
    }
}

TEST(XString, GivesRoomForDirectWriting) {
    XString text("ab");
    // Writing directly leaves the stored length behind, so ReleaseBuffer has to follow, which
    // takes it from the terminating zero.
    strcpy(text.GetBuffer(10), "wide");
    text.ReleaseBuffer();
    EXPECT_STREQ(text, "wide");
    EXPECT_EQ(text.GetBufferSetLength(2), text.c_str());
    EXPECT_STREQ(text, "wi");
    text.FreeExtra();
    EXPECT_STREQ(text, "wi");
}

TEST(XString, Splits) {
    const auto split = [](const char* text, bool skipEmpty, const char* end = nullptr) {
        std::vector<XString> pieces;
        EXPECT_EQ(_SplitString(pieces, text, ',', skipEmpty, end), int(pieces.size()));
        std::string joined;
        for (const XString& piece : pieces) joined += "[" + std::string(piece) + "]";
        return joined;
    };
    // A separator at the end opens no further piece, whereas those at the start give empty pieces
    // unless they are skipped.
    EXPECT_EQ(split("a,b,", false), "[a][b]");
    EXPECT_EQ(split(",,a", false), "[][][a]");
    EXPECT_EQ(split(",,a", true), "[a]");
    EXPECT_EQ(split("", false), "");
    const char* text = "a,bc,d";
    EXPECT_EQ(split(text, false, text + 3), "[a][b]");
    // An end equal to the start means an empty range, while a null end means the whole text.
    EXPECT_EQ(split(text, false, text), "");
}

TEST(XString, Hashes) {
    EXPECT_EQ(PYX::hash_string()(""), 0x811C9DC5u);
    // The multiplication comes first and wraps at 32 bits, and then the character is combined by
    // exclusive or. Swapping the two gives other keys.
    EXPECT_EQ(PYX::hash_string()("a"), 0x811C9DC5u * 16777619u % (uint64_t(1) << 32) ^ 'a');
    EXPECT_EQ(XHashString().hashcode(0), 0x7FED7FEDu);
    // The published key of the archive format that this hash comes from.
    EXPECT_EQ(pyx_singlebyte::_pyxHashString("(HASH TABLE)", 3), 0xC3AF3770u);
    XHashString text("a");
    text = "b";
    // After an assignment the hash must be that of the new text, the same as for a fresh string.
    EXPECT_EQ(text.hashcode(2), XHashString("b").hashcode(2));
}
