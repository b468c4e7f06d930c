/*
 * Packs small archives with the project's own writer, unpacks them into a temporary folder and
 * checks both the result code and what is on disk. The tests cover placing and progress, entries
 * that try to leave the target folder, and failures that must leave the old file as it was.
 * Damaged archives are made by changing single bytes after packing.
 */
#include "framework/unzip.h"

#include "framework/whole_file.h"
#include "tests/support/temporary_folder.h"
#include "tools/packs/zip_writer.h"

#include <gtest/gtest.h>
#include <iterator>
#include <vector>

using PYX::Unzip;
using PYX::Unzipped;
using PYX::UnzipProgress;
using pyx_singlebyte::XString;

namespace fs = std::filesystem;

namespace {

class UnzipTest : public testing::Test {
protected:
    using Entries = std::vector<std::pair<std::string, std::string>>;

    void Pack(const Entries& entries) {
        // Each call starts from a fresh archive, since some tests pack several times under the
        // same name.
        fs::remove(archive);
        ZipWriter zip(archive);
        for (const auto& [name, bytes] : entries) zip.add(name, bytes);
        ASSERT_TRUE(zip.finish());
    }
    /** Inverts a byte of the archive's directory, counted from the start of its first entry. */
    void Damage(size_t offset) {
        std::string bytes = Content("a.zip");
        // Finds the signature of the first directory entry. The packed data lies before it, so it
        // must not contain the same four bytes.
        bytes[bytes.find("PK\1\2") + offset] ^= 0x55;
        folder.write("a.zip", bytes);
    }
    std::string Content(const std::string& name) { return PYX::WholeFile(folder / name); }

    TemporaryFolder folder;
    // Both paths are built from the folder, so they must be declared after it.
    const std::string archive = folder / "a.zip";
    const std::string target = folder / "out";
};

} // namespace

TEST_F(UnzipTest, PlacesFilesAndReportsProgress) {
    const std::string large(100000, 'x');
    Pack({{"folder/", ""}, {"Sub/Large.txt", large}, {"skipped", "1"}, {"hit.ogg", "la"}});
    folder.write("out/hit.og_", "old");

    std::vector<std::string> written;
    std::vector<uint64_t> progress;
    PYX::UnzipOptions options;
    // The callback decides where an entry goes, and an empty answer skips it.
    options.place = [](const char* name) {
        return strcmp(name, "skipped") ? PYX::UnpackedName(name) : XString();
    };
    options.progress = [&](const UnzipProgress& now) {
        EXPECT_EQ(now.entries, 4);
        // Entries are counted from 0, so 1 is the large file. Its 100000 bytes are reported at the
        // start, after a block of 65536 and at the end.
        if (now.entry == 1) progress.push_back(now.bytes);
        return false;
    };
    options.written = [&](const char* place, const char*) { written.push_back(place); };
    EXPECT_EQ(Unzip(archive.c_str(), target.c_str(), options), Unzipped::Done);

    EXPECT_TRUE(fs::is_directory(target + "/folder"));
    EXPECT_EQ(Content("out/Sub/Large.txt"), large);
    EXPECT_EQ(Content("out/hit.og_"), "la");
    EXPECT_FALSE(fs::exists(target + "/skipped"));
    // Only files that were really written are reported, under their new names; the folder and the
    // skipped entry are not.
    EXPECT_EQ(written, (std::vector<std::string>{"Sub/Large.txt", "hit.og_"}));
    EXPECT_EQ(progress, (std::vector<uint64_t>{0, 65536, 100000}));
}

TEST_F(UnzipTest, WritesNothingOutsideOfItsFolder) {
    for (const char* name : {"../up", "/abs", "a/../../up", "a\\..\\up", ""}) {
        Pack({{"good", "1"}, {name, "2"}});
        EXPECT_EQ(Unzip(archive.c_str(), target.c_str()), Unzipped::Damaged) << name;
        // Entries before the bad one have already been unpacked and stay.
        EXPECT_EQ(Content("out/good"), "1");
        EXPECT_FALSE(fs::exists(folder / "up"));
    }
    fs::create_directory(folder / "elsewhere");
    // The target folder exists by now because the loop above unpacked into it. The link at "file"
    // must be replaced by a real file, while an entry that leads through a linked folder is
    // refused.
    fs::create_directory_symlink(folder / "elsewhere", target + "/link");
    fs::create_symlink(folder / "elsewhere/file", target + "/file");
    Pack({{"file", "1"}, {"link/file", "2"}});
    EXPECT_EQ(Unzip(archive.c_str(), target.c_str()), Unzipped::NotCreated);
    EXPECT_EQ(Content("out/file"), "1");
    EXPECT_TRUE(fs::is_empty(folder / "elsewhere"));
}

TEST_F(UnzipTest, KeepsTheOldFileOnFailure) {
    folder.write("out/file", "old");
    const auto unzip = [this](const PYX::UnzipOptions& options = {}) {
        const Unzipped result = Unzip(archive.c_str(), target.c_str(), options);
        EXPECT_EQ(Content("out/file"), "old");
        // The old file must be the only thing in the folder, so no partial copy may be left
        // behind.
        EXPECT_EQ(std::distance(fs::directory_iterator(target), {}), 1);
        return result;
    };
    // There is no archive at all yet; after this come a file of another kind and an archive
    // without entries.
    EXPECT_EQ(unzip(), Unzipped::Unreadable);
    folder.write("a.zip", "no archive");
    EXPECT_EQ(unzip(), Unzipped::Unreadable);
    Pack({});
    EXPECT_EQ(unzip(), Unzipped::Unreadable);

    const Entries entries{{"file", std::string(100000, 'n')}};
    for (const size_t offset : {16, 24}) { // checksum, size
        Pack(entries);
        Damage(offset);
        EXPECT_EQ(unzip(), Unzipped::Damaged) << offset;
    }
    Pack(entries);
    PYX::UnzipOptions options;
    // Returning true stops the unpacking, here once part of the file has been unpacked.
    options.progress = [](const UnzipProgress& now) { return now.bytes > 0; };
    EXPECT_EQ(unzip(options), Unzipped::Stopped);

    options = {};
    // This place would need a folder where the old file stands.
    options.place = [](const char*) { return XString("file/below"); };
    EXPECT_EQ(unzip(options), Unzipped::NotCreated);
}
