/*
 * Runs strings, XML documents and the translation table on several threads at once. Results are
 * compared after the threads have been joined, except for one lookup that is made during loading
 * on purpose. The tests are most telling under a thread checker, because a race may still give the
 * right text.
 */
#include "framework/data_file.h"
#include "framework/translation.h"
#include "framework/xml_document.h"

#include <cstring>
#include <gtest/gtest.h>
#include <thread>

using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

TEST(TextThreads, ShareBuffers) {
    XString shared("a text that every thread copies");
    // Each thread gets its own copy of this lambda and its string, so only the characters behind
    // the copies can be shared.
    const auto work = [copy = shared]() mutable {
        for (int i = 0; i < 2000; ++i) {
            const XString another = copy;
            copy += 'x';
            copy = another;
        }
    };
    std::thread first(work), second(work);
    shared += " and its owner writes";
    first.join();
    second.join();
    EXPECT_STREQ(shared, "a text that every thread copies and its owner writes");
}

TEST(TextThreads, ParseAndReleaseOnDifferentThreads) {
    REF<pyx_singlebyte::XmlNode> child;
    const auto parse = [&child](bool keep) {
        for (int i = 0; i < 50; ++i) {
            XmlParse document;
            ASSERT_TRUE(document.Parse("<a><b x='1'>text</b></a>"));
            // Only one thread writes the child, which outlives its document and is released by the
            // main thread.
            if (keep) child = document.get_Children()[0];
        }
    };
    std::thread first(parse, true), second(parse, false);
    first.join();
    second.join();
    EXPECT_STREQ(child->FindAttribValue("x"), "1");
}

TEST(TextThreads, SeeAllTranslationsOrNone) {
    Hollowmere::g_pfnFileLookup = [](const char* path, const char*, bool) {
        const char* text = strstr(path, "list") ? "<l><f>one</f></l>" : ":a\n>1\n:b\n>2";
        ByteArray* bytes = ByteArray::create(nullptr, strlen(text));
        memcpy(bytes->data(), text, bytes->length());
        return bytes;
    };
    std::thread loader([] {
        for (int i = 0; i < 100; ++i) __language_initialize("en");
    });
    while (*__language_translate_utf8("a") != '1') std::this_thread::yield();
    // Once a has its translation b must have one too, although the loader is still replacing the
    // table.
    EXPECT_STREQ(__language_translate_utf8("b"), "2");
    loader.join();
    __language_destroy();
    Hollowmere::g_pfnFileLookup = nullptr;
}
