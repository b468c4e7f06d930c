/*
 * Pins down the path functions with tables of inputs and exact results: normalising, taking apart,
 * joining, relating and splitting. These work on the text alone. The later tests use a temporary
 * folder, where they follow a link, create folders and replace a file. Many expected values are
 * edge cases that callers may rely on, so a changed result here means changed behaviour elsewhere.
 */
#include "framework/path.h"

#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using pyx_singlebyte::XString;

// Backslashes become slashes, repeated slashes shrink to one except at the start, and ASCII
// letters become lower case while other UTF-8 bytes stay. A ".." removes the name before it: in
// "a/../../b" the first one cancels a and the second has nothing left, giving "../b". Below a root
// such a leftover is dropped, so "/a/../b" is "/b".
TEST(Path, Normalises) {
    const struct {
        const char* path;
        const char* normal;
    } cases[] = {
        {"A\\B\\//./c/../D", "a/b/d"},
        {"a/b/", "a/b/"},
        {"../x", "../x"},
        {"../../x", "../../x"},
        {"a/../b", "b"},
        {"a/../../b", "../b"},
        {"./x/.hidden/..y", "./x/.hidden/..y"},
        {"/a/../b", "/b"},
        {"a/b/..", "a"},
        {"//Host/../x", "//x"},
        {"\xC3\x84/B", "\xC3\x84/b"},
        {"", ""},
    };
    for (const auto& [path, normal] : cases) EXPECT_STREQ(_pyxFileFixupPathA(path), normal) << path;
    // Here false keeps the capitals and 3 limits the input to its first three characters.
    EXPECT_STREQ(_pyxFileFixupPathExA("A/B/C", false, 3), "A/B");
}

// Only a dot in the last name starts an extension, so "a.b/c" has none, and of several dots the
// last one counts. A name like ".profile" is all extension with an empty title. A closing slash is
// ignored when looking for root and name.
TEST(Path, ReturnsItsParts) {
    const struct {
        const char *path, *root, *name, *title, *extension, *withoutExtension;
    } cases[] = {
        {"/x", "/", "x", "x", "", "/x"},
        {"x", "", "x", "x", "", "x"},
        {"a/b/", "a", "b", "b", "", "a/b/"},
        {"a.b/c", "a.b", "c", "c", "", "a.b/c"},
        {"d/a.tar.gz", "d", "a.tar.gz", "a.tar", "gz", "d/a.tar"},
        {".profile", "", ".profile", "", "profile", ""},
        {"//host/x.y", "//host", "x.y", "x", "y", "//host/x"},
        {"", "", "", "", "", ""},
    };
    for (const auto& c : cases) {
        EXPECT_STREQ(_pyxFileGetRootA(c.path), c.root) << c.path;
        EXPECT_STREQ(_pyxFileGetNameA(c.path), c.name) << c.path;
        EXPECT_STREQ(_pyxFileGetTitleA(c.path), c.title) << c.path;
        EXPECT_STREQ(_pyxFileGetExtA(c.path), c.extension) << c.path;
        EXPECT_STREQ(_pyxFileRemoveExtA(c.path), c.withoutExtension) << c.path;
    }
}

// The base always counts as a folder, even "a/b.png". Each leading ".." of the path takes one name
// off it, but a ".." further inside is left as it is. An absolute path replaces the base except
// for its drive, so "C:\dir" with "/abs" gives "C:/abs".
TEST(Path, JoinsAndRelates) {
    const struct {
        const char *base, *path, *full;
    } joined[] = {
        {"dir/sub", "../x.png", "dir/x.png"},
        {"dir", "../x.png", "../x.png"},
        {"", "/abs", "/abs"},
        {"/tmp/w", "/abs", "/abs"},
        {"C:\\dir", "/abs", "C:/abs"},
        {"dir/", "./a/../b", "dir/a/../b"},
        {"/", "../x", "/x"},
        {"a/b.png", "../", "a"},
        {"a", "..b", "a/..b"},
    };
    for (const auto& c : joined)
        EXPECT_STREQ(_pyxFileGetFullPathA(c.base, c.path), c.full) << c.base << " + " << c.path;

    // Names are compared without regard to case. The result has one "../" for each folder of the
    // base that the path doesn't share, so from "scene/x/z" to "scene/y" there are two. Without a
    // common start the path is returned unchanged.
    const struct {
        const char *base, *path, *relative;
    } related[] = {
        {"scene/", "scene/a/b.png", "a/b.png"},
        {"Scene", "scene/a", "a"},
        {"scene/x/", "scene/y.png", "../y.png"},
        {"scene/x/z", "scene/y", "../../y"},
        {"scene", "scene", ""},
        {"scene/a/b", "scene", "../../"},
        {"a", "b", "b"},
    };
    for (const auto& c : related)
        EXPECT_STREQ(_pyxFileGetRelativePathA(c.base, c.path), c.relative) << c.base << c.path;
}

TEST(Path, Splits) {
    for (const bool skipEmpty : {false, true}) {
        std::vector<XString> pieces;
        // The text gives a, an empty piece and b. Nothing is added after the final separator, even
        // when empty pieces are kept.
        EXPECT_EQ(_pyxSplitStringA("a;;b;", ';', pieces, skipEmpty), skipEmpty ? 2 : 3);
        EXPECT_STREQ(pieces.back(), "b");
    }
    std::vector<XString> pieces;
    // Given a string of separators, any one of its characters splits, so comma and space each end
    // a piece.
    EXPECT_EQ(_pyxSplitStringA("a,b c", ", ", pieces, false), 3);
    EXPECT_EQ(_pyxSplitStringA("", ';', pieces, false), 0);
}

TEST(Path, DropsTheByteOrderMark) {
    XString text;
    // The literal is in two parts because a directly after \xBF would be read as another hex
    // digit.
    EXPECT_STREQ(_pyxParseString(text,
                                 "\xEF\xBB\xBF"
                                 "a",
                                 4),
                 "a");
    // Two bytes are not a whole mark and stay in the text.
    EXPECT_EQ(_pyxParseString(text, "\xEF\xBB", 2).GetLength(), 2);
}

TEST(Path, ChecksThatAPathStaysBelowAFolder) {
    for (const char* path : {"a", "a/b.png", "..a/b..", "./a", "a//b"})
        EXPECT_TRUE(PYX::StaysUnderFolder(path)) << path;
    // Any ".." as a whole name is refused, even in "a/../b", which would stay inside, and a
    // backslash separates names like a slash.
    for (const char* path : {"", "/a", "..", "../a", "a/..", "a/../b", "a\\..\\b", "c:a", "a\nb"})
        EXPECT_FALSE(PYX::StaysUnderFolder(path)) << path;
    // The length is passed because a C string would end at the NUL and look like the harmless "a".
    EXPECT_FALSE(PYX::StaysUnderFolder({"a\0b", 3}));
}

TEST(Path, FollowsTheLinkToTheProgram) {
    const TemporaryFolder folder;
    const std::string link = folder / "link";
    // The target doesn't have to exist, since a link stores its path as plain text.
    std::filesystem::create_symlink("/opt/Game/bin", link);
    EXPECT_STREQ(_pyxFileGetModulePathA(link.c_str()), "/opt/Game");
    EXPECT_STREQ(_pyxFileGetModuleNameA(link.c_str()), "bin");
    EXPECT_STREQ(_pyxFileGetModuleNameA("/none"), "");
    EXPECT_EQ(std::filesystem::path(_pyxFileGetCurrentPathA().c_str()),
              std::filesystem::current_path());
}

TEST(Path, ComparesAndCuts) {
    EXPECT_TRUE(_pyxFileComparePathA("Db/A.xml", "db/a.XML"));
    EXPECT_FALSE(_pyxFileComparePathA("db/a", "db/b"));
    XString path("scene/town.png");
    // The last name of the first argument is not part of the folder: "scene/x" cuts "scene/" from
    // the path, in place.
    _pyxCutFilePath("scene/x", path);
    EXPECT_STREQ(path, "town.png");
    char left[] = "abc", right[] = "xyz";
    memswp(left, right, 2);
    EXPECT_STREQ(left, "xyc");
    EXPECT_STREQ(right, "abz");
}

TEST(Path, MakesFolders) {
    const TemporaryFolder folder;
    const std::string path = folder / "A/./b//c/";
    EXPECT_TRUE(_pyxFileMakeSurePathExists(path.c_str()));
    // A folder that already exists counts as success.
    EXPECT_TRUE(_pyxFileMakeSurePathExists(path.c_str()));
    EXPECT_TRUE(std::filesystem::is_directory(folder / "A/b/c"));

    const std::string file = folder / "file";
    EXPECT_TRUE(PYX::ReplaceFile(file.c_str(), {"x"}));
    EXPECT_FALSE(_pyxFileMakeSurePathExists((file + "/below").c_str()));
}

// The new content is first written next to the file, under its name with ".new" added. A folder of
// that name therefore makes the replacement fail before the old file is touched.
TEST(Path, ReplacesAFileCompletelyOrNotAtAll) {
    const TemporaryFolder folder;
    const std::string file = folder / "profile";
    ASSERT_TRUE(PYX::ReplaceFile(file.c_str(), {"old ", "text"}));
    EXPECT_EQ(std::filesystem::file_size(file), 8u);

    // If the new copy can't be written, the old one is kept.
    std::filesystem::create_directory(file + ".new");
    EXPECT_FALSE(PYX::ReplaceFile(file.c_str(), {"new"}));
    EXPECT_EQ(std::filesystem::file_size(file), 8u);
    EXPECT_TRUE(PYX::IsRegularFile(file.c_str()));
    EXPECT_FALSE(PYX::IsRegularFile(folder.path().c_str()));
}
