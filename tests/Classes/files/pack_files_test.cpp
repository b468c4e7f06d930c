/*
 * Writes zip packs and their index into a temporary folder, opens them and reads single files back
 * through the shared FileUtils. The installed device reports that folder as the download path, so
 * packs and index have to be written before _InitPak2_FileSys is called. The last test looks at
 * the scrambling alone.
 */
#include "Classes/files/pack_files.h"
#include "Classes/rules/pack_scramble.h"
#include "engine/device.h"
#include "engine/notices.h"
#include "framework/whole_file.h"
#include "tests/support/temporary_folder.h"
#include "tools/packs/zip_writer.h"

#include <gtest/gtest.h>

using namespace Hollowmere;

namespace {

struct FolderDevice : pane::Device {
    std::string folder;
    pane::XString downloadPath() override { return folder.c_str(); }
};

class Packs : public testing::Test {
protected:
    Packs() {
        device.folder = folder.path();
        pane::Device::install(&device);
        files->setPopupNotify(false);
    }
    // FileUtils and the installed device are shared by the whole process, so the packs are closed
    // and the pointer to this fixture's device is cleared before the fixture goes.
    ~Packs() override {
        files->ClosePak2FileSys();
        pane::Device::install(nullptr);
    }

    void writePack(const char* file,
                   std::initializer_list<std::pair<const char*, std::string>> entries) {
        ZipWriter writer(folder / file);
        // Taken by value, because the elements of an initializer_list are const and the scrambling
        // changes the bytes in place.
        for (auto [name, bytes] : entries) {
            ScramblePackFile(name, reinterpret_cast<uint8_t*>(bytes.data()), bytes.size());
            writer.add(name, bytes);
        }
        ASSERT_TRUE(writer.finish());
    }
    void writeIndex(const std::string& range,
                    std::initializer_list<std::pair<int, const char*>> packs) {
        std::string text = "<root><pak2res " + range + "/>";
        for (const auto& [number, file] : packs) {
            // The pack's number becomes the element's name, as in <3 filename=".../three.zip"/>.
            const std::string name = std::to_string(number);
            text += "<" + name + " filename=\"" + folder / file + "\"/>";
        }
        folder.write("qk_client_pak2_file.xml", text + "</root>");
    }
    std::string read(const char* path) {
        const FileBytes bytes(files->getFileData(path, "rb", false));
        return bytes ? std::string(bytes->view()) : "none";
    }

    TemporaryFolder folder;
    FolderDevice device;
    FileUtils* const files = FileUtils::sharedFileUtils();
};

TEST_F(Packs, TheHighestNumberWinsAndBrokenPacksAreSkipped) {
    writePack("one.zip", {{"ui/a.xml", "a1"}, {"ui/b.png", "b1"}});
    writePack("three.zip", {{"ui/a.xml", "a3"}});
    writePack("beyond.zip", {{"ui/b.png", "b9"}});
    folder.write("damaged.zip", "PK nothing");
    // Pack 0 lies below min, so its b9 must not appear. Packs 2 and 4 cannot be opened and must
    // not stop the others. ui/a.xml is in packs 1 and 3 and comes from 3; ui/b.png falls back to
    // pack 1.
    writeIndex("min=\"1\" max=\"2147483647\"", {{0, "beyond.zip"},
                                                {1, "one.zip"},
                                                {2, "damaged.zip"},
                                                {3, "three.zip"},
                                                {4, "missing.zip"}});
    ASSERT_TRUE(_InitPak2_FileSys());

    EXPECT_EQ(read("ui/a.xml"), "a3");
    EXPECT_EQ(read("/ui/a.xml"), "a3");
    EXPECT_EQ(read("assets/ui/a.xml"), "a3");
    EXPECT_EQ(read("ui/b.png"), "b1");
    EXPECT_EQ(read("ui/c.png"), "none");
    files->ClosePak2FileSys();
    EXPECT_EQ(read("ui/a.xml"), "none");
}

TEST_F(Packs, ASingleBrokenPackIsIgnored) {
    // The presenter captures nothing, so it can count only in a static variable, which is set back
    // in case the test is repeated.
    static int boxes;
    boxes = 0;
    pane::messageBoxPresenter = [](const char*, const char*) { ++boxes; };
    folder.write("damaged.zip", "PK nothing");
    writeIndex("min=\"1\" max=\"1\"", {{1, "damaged.zip"}});
    EXPECT_TRUE(_InitPak2_FileSys());
    pane::presentMessageBoxes();
    EXPECT_EQ(boxes, 0);
    pane::messageBoxPresenter = nullptr;
}

TEST_F(Packs, WithoutAnIndexThereAreNone) {
    EXPECT_FALSE(_InitPak2_FileSys());
}

TEST_F(Packs, ADamagedFileIsNotFound) {
    const std::string text(2000, 'x');
    writePack("pack.zip", {{"a.bin", text}, {"b.bin", text}});
    std::string bytes = PYX::WholeFile(folder / "pack.zip");
    // The local header of a zip entry takes 30 bytes and the name "a.bin" 5, so data can begin at
    // byte 35. The damage must stay with this entry: b.bin is still readable.
    bytes[60] ^= 0x55; // inside the first file's data
    folder.write("pack.zip", bytes);
    writeIndex("min=\"1\" max=\"1\"", {{1, "pack.zip"}});
    ASSERT_TRUE(_InitPak2_FileSys());
    EXPECT_EQ(read("a.bin"), "none");
    EXPECT_EQ(read("b.bin"), text);
}

TEST(PackScramble, ScramblesTextsCompletelyAndTheBeginningOfOtherFiles) {
    const struct {
        const char* name;
        size_t changed;
    } cases[] = {{"a.xml", 1000},    {"a.csv", 1000},    {"a.tpxml", 1000},   {"a.png", 256},
                 {"a.xml.bak", 256}, {"a.xml.csv", 256}, {"a.csv.tpxml", 256}};
    for (const auto& [name, changed] : cases) {
        // All bytes start as x, so the first x that is left marks the end of the scrambled part:
        // position 256 for a.png, none for a.xml. A name with two extensions, even a.xml.csv,
        // counts as another file.
        std::string bytes(1000, 'x');
        ScramblePackFile(name, reinterpret_cast<uint8_t*>(bytes.data()), bytes.size());
        EXPECT_EQ(bytes.find('x'), changed == bytes.size() ? bytes.npos : changed) << name;
    }
}

} // namespace
