#include "framework/data_file.h"

#include "framework/log.h"
#include "framework/resource.h"
#include "framework/whole_file.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace Hollowmere;
using pyx_singlebyte::XmlParse;

namespace {

std::string Joined(const CSVRows& rows) {
    std::string joined;
    for (const auto& row : rows) {
        for (const auto& field : row) joined += "[" + std::string(field) + "]";
        joined += "|";
    }
    return joined;
}

int logged;

} // namespace

TEST(Csv, ReadsRowsAndFields) {
    const struct {
        std::string_view text;
        const char* rows;
    } cases[] = {
        {"", ""},
        {"a,b\nc,d\n", "[a][b]|[c][d]|"},
        {"a,b\r\nc,d", "[a][b]|[c][d]|"},
        {"a,,b,", "[a][][b][]|"},
        {"a\n\nb", "[a]|[]|[b]|"},
        {"\"ab\"\r\nc", "[ab]|[c]|"},
        {"\"a,\n\"\"b\"\"\",c", "[a,\n\"b\"][c]|"},
        {"a\"b\"\"c,d", "[a\"b\"c][d]|"},
        {"\"open,\n", "[open,\n]|"},
        {"\"", "[]|"},
        {{"a\0b,c", 5}, "[a][c]|"},
    };
    for (const auto& [text, expected] : cases) {
        const std::vector<char> bytes(text.begin(), text.end());
        CSVRows rows(1);
        LoadCSVFromString(rows, bytes.data(), int(bytes.size()));
        EXPECT_EQ(Joined(rows), expected) << text;
    }
}

TEST(Csv, Transposes) {
    CSVRows rows, turned;
    LoadCSVFromString(rows, "1,2,3\n4,5,6", 11);
    EXPECT_TRUE(TransposeTwoDimensional(rows, turned));
    EXPECT_EQ(Joined(turned), "[1][4]|[2][5]|[3][6]|");
    LoadCSVFromString(rows, "1,2\n3", 5);
    EXPECT_FALSE(TransposeTwoDimensional(rows, turned));
    EXPECT_EQ(turned.size(), 3u);
    EXPECT_TRUE(TransposeTwoDimensional({}, turned));
    EXPECT_TRUE(turned.empty());
}

TEST(DataFile, SavesAndLoadsADocument) {
    const std::string path = testing::TempDir() + "data_file_test.xml";
    XmlParse document;
    ASSERT_TRUE(document.Parse("<a x='1'><b>text</b></a>"));
    SaveXmlToFile(document, path.c_str());
    EXPECT_EQ(PYX::WholeFile(path), "\xEF\xBB\xBF<a x=\"1\">\r\n\t<b>text</b>\r\n</a>\r\n");

    XmlParse loaded;
    EXPECT_TRUE(loaded.ParseFromFile(path.c_str()));
    EXPECT_STREQ(loaded.FindFirstNode("b")->get_Text(), "text");
    std::filesystem::remove(path);
    EXPECT_FALSE(loaded.ParseFromFile(path.c_str()));
}

TEST(DataFile, LogsAFailureOnlyWhenAsked) {
    PYX::SetLogSink([](const char*) { ++logged; });
    XmlParse document;
    EXPECT_FALSE(LoadXmlFromFile(document, "none.xml", false, true));
    EXPECT_EQ(logged, 0);
    EXPECT_FALSE(LoadXmlFromFile(document, "none.xml", true, true));
    g_pfnFileLookup = [](const char*, const char*, bool) { return ByteArray::create(nullptr, 0); };
    EXPECT_FALSE(LoadXmlFromFile(document, "broken.xml", true, true));
    EXPECT_EQ(logged, 2);
    g_pfnFileLookup = nullptr;
    PYX::SetLogSink(nullptr);
}

TEST(Resource, HoldsAFileWhileItIsLocked) {
    const std::string path = testing::TempDir() + "resource_test.txt";
    std::ofstream(path) << "0123456789";
    VFile2Memory file;
    ASSERT_TRUE(file.Create(path.c_str(), 0));
    EXPECT_EQ(file.Length(), 10u);
    EXPECT_STREQ(file.Ptr(), "0123456789");
    EXPECT_EQ(file.Ptr(), file.AsynPtr());
    EXPECT_FALSE(file.Reload());

    VSubRes2Memory window;
    EXPECT_FALSE(window.Attach(&file, 8, 3));
    EXPECT_TRUE(window.Attach(&file, 8, 2));
    EXPECT_STREQ(window.Ptr(), "89");
    window.Detach();
    for (int i = 0; i < 4; ++i) file.Free();
    EXPECT_STREQ(file.Ptr(), "0123456789");
    file.Free();

    FILE* open = fopen(path.c_str(), "rb");
    VFile2Memory part;
    EXPECT_TRUE(part.Create(fileno(open), 2, 5));
    fclose(open);
    EXPECT_EQ(std::string(part.Ptr(), part.Length()), "234");
    EXPECT_TRUE(part.Create(file.Name(), 0));

    // A file that has become shorter can't be read completely.
    std::filesystem::resize_file(path, 3);
    EXPECT_FALSE(part.Ptr());

    VFile2ResFactory factory(testing::TempDir().c_str());
    EXPECT_STREQ(factory.NormalizeName("Sub/../Resource_Test.txt"), "resource_test.txt");
    const REF<VRes2Memory> made(factory.CreateRes("Resource_Test.txt", 0));
    ASSERT_TRUE(made);
    EXPECT_STREQ(made->Ptr(), "012");
    made->Free();
    EXPECT_FALSE(factory.CreateRes("none.txt", 0));
    VMemoryResPtr copy;
    EXPECT_TRUE(copy.Create(path.c_str()));
    EXPECT_EQ(std::string(copy.Ptr(), copy.Length()), "012");
    EXPECT_TRUE(copy.Create("lamp", nullptr, 4));
    EXPECT_EQ(copy.Length(), 4u);
    EXPECT_STREQ(copy.Name(), "lamp");
    std::filesystem::remove(path);
    EXPECT_FALSE(part.Create(path.c_str(), 0));
}
