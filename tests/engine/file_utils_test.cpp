/*
 * Looks up files by relative and absolute paths and checks which source answers: packs, download
 * folders, the package or the cache. Fakes stand in for packs, cache and device, while the folders
 * and the archive are real files in a temporary folder. The file contents name their source, so a
 * test compares one word. FileUtils is shared by the process, so the fixture installs its fakes
 * before a test and takes them out afterwards.
 */
#include "engine/device.h"
#include "engine/file_utils.h"
#include "tests/support/temporary_folder.h"
#include "tools/packs/zip_writer.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <map>

namespace {

// Turns a null result into "none", which keeps a missing file apart from an empty one, read as "".
std::string Read(const char* path, bool useCache = false) {
    const FileBytes bytes(Hollowmere::getFileData(path, "rb", useCache));
    return bytes ? std::string(bytes->view()) : "none";
}

ByteArray* Bytes(std::string_view text) {
    ByteArray* bytes = ByteArray::create(nullptr, text.size());
    text.copy(reinterpret_cast<char*>(bytes->data()), text.size());
    return bytes;
}

struct FakePacks : ResourcePacks {
    // Answers for any path that contains "packed", so a lookup that ends elsewhere shows that the
    // packs were not asked.
    ByteArray* getFileData_Pak2(const char* path) const override {
        return std::string_view(path).find("packed") == std::string_view::npos ? nullptr
                                                                               : Bytes("pack");
    }
};

// Holds one reference to each stored array and gives a further one to the caller of getFileData.
struct FakeCache : CacheFileUtils {
    std::map<std::string, ByteArray*> files;

    ~FakeCache() override { purgeCachedEntries(); }
    ByteArray* getFileData(const char* path) override {
        const auto found = files.find(path);
        if (found == files.end()) return nullptr;
        found->second->retain();
        return found->second;
    }
    uint64_t age() const override { return 0; }
    void cacheFileData(const char* path, ByteArray* bytes, uint64_t) override {
        // Retains only when the path was new. An entry that exists keeps its old bytes, and a
        // second retain would never be balanced.
        if (files.emplace(path, bytes).second) bytes->retain();
    }
    void purgeCachedEntries() override {
        for (const auto& [path, bytes] : files) bytes->release();
        files.clear();
    }
};

struct FolderDevice : pane::Device {
    std::string folder;
    pane::XString downloadPath() override { return folder.c_str(); }
};

class FileLookup : public testing::Test {
protected:
    FileLookup() {
        device.folder = folder / "first/";
        pane::Device::install(&device);
        // Adds the same folder twice on purpose; the list must hold it once.
        for (int i = 0; i < 2; ++i) files->addDownloadPath((folder / "second").c_str());
        files->setResourceDirectory((folder / "package").c_str());
        files->setPacks(std::make_shared<FakePacks>());
        files->setPopupNotify(false);
    }
    // The device is a member and dies with the fixture, so the process-wide pointer to it has to
    // be cleared here.
    ~FileLookup() override {
        files->setCache(nullptr);
        files->setPacks(nullptr);
        pane::Device::install(nullptr);
    }

    TemporaryFolder folder;
    FolderDevice device;
    FileUtils* const files = FileUtils::sharedFileUtils();
};

TEST_F(FileLookup, SearchesPacksThenDownloadFoldersThenThePackage) {
    for (const char* name : {"packed.xml", "config/packed.xml", "both.xml"})
        folder.write(std::string("first/") + name, "first");
    for (const char* name : {"both.xml", "second.xml"})
        folder.write(std::string("second/") + name, "second");
    for (const char* name : {"both.xml", "packaged.xml"})
        folder.write(std::string("package/assets/") + name, "package");
    folder.write("absolute.xml", "absolute");

    // The packs would answer for each name with "packed", and the first folder holds two of these
    // files. Plain "packed.xml" comes from the pack, but a path that starts with "config/" skips
    // the packs and comes from the folder. "/config/" and "assets/config/" skip them too and then
    // find nothing, while "../config/" and "ui/config/" do reach the pack.
    const struct {
        std::string path;
        const char* source;
    } cases[] = {
        {"packed.xml", "pack"},
        {"config/packed.xml", "first"},
        {"/config/packed.xml", "none"},
        {"assets/config/packed.xml", "none"},
        {"../config/packed.xml", "pack"},
        {"ui/config/packed.xml", "pack"},
        {"both.xml", "first"},
        {"second.xml", "second"},
        {"packaged.xml", "package"},
        {folder / "absolute.xml", "absolute"},
        {"missing.xml", "none"},
        {"", "none"}, // would match the folder itself
        {"../first", "none"},
    };
    for (const auto& [path, source] : cases) EXPECT_EQ(Read(path.c_str()), source) << path;
    const auto folders = files->getDownloadPath();
    // The folder was added without a slash at its end and is kept with one.
    EXPECT_EQ(std::ranges::count(folders, pyx_singlebyte::XString(folder / "second/")), 1)
        << "added twice";
    // A null path or a null mode gives no data and must not crash.
    EXPECT_EQ(Hollowmere::getFileData(nullptr, "rb", true), nullptr);
    EXPECT_EQ(Hollowmere::getFileData("both.xml", nullptr, true), nullptr);
}

TEST_F(FileLookup, ReadsThePackageFromAnArchive) {
    const std::string archive = folder / "game.apk";
    ZipWriter writer(archive);
    writer.add("assets/ui/panel.xml", "panel");
    writer.add("assets/empty", "");
    // The archive has to be complete before the lookup opens it.
    ASSERT_TRUE(writer.finish());
    // The resource directory may be an archive instead of a folder; names are then looked up below
    // "assets/" inside it.
    files->setResourceDirectory(archive.c_str());

    EXPECT_EQ(Read("ui/panel.xml"), "panel");
    // Names in the archive are matched with their case.
    EXPECT_EQ(Read("ui/Panel.xml"), "none");
    EXPECT_EQ(Read("empty"), "");
    // Takes the full name of the entry, without the added "assets/".
    const FileBytes entry(files->getFileDataFromZip(archive.c_str(), "assets/ui/panel.xml"));
    EXPECT_TRUE(entry);
    EXPECT_EQ(files->getFileDataFromZip((folder / "no.apk").c_str(), "x"), nullptr);
}

TEST_F(FileLookup, CachesOnlyWhenAskedTo) {
    FakeCache cache;
    files->setCache(&cache);
    const std::string path = folder.write("first/table.csv", "old");

    // A read without the cache must not fill it either, as the next line checks.
    EXPECT_EQ(Read("table.csv", false), "old");
    EXPECT_TRUE(cache.files.empty());
    EXPECT_EQ(Read("table.csv", true), "old");
    folder.write("first/table.csv", "new");
    // Still the old text, because the cache answers before the changed file is looked at. The
    // uncached read below goes to the disk, and after the purge the cached one does as well.
    EXPECT_EQ(Read("table.csv", true), "old");
    EXPECT_EQ(Read("table.csv", false), "new");
    files->purgeCachedEntries();
    EXPECT_EQ(Read("table.csv", true), "new");
}

} // namespace
