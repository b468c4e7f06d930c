/*
 * Three threads read one packed file again and again, one of them through the cache, while the
 * main thread keeps replacing the pack list and purging cached entries. Each read must still
 * deliver the complete, unscrambled text.
 */
#include "Classes/files/cache_file_utils.h"
#include "Classes/files/pack_files.h"
#include "Classes/rules/pack_scramble.h"
#include "tests/support/temporary_folder.h"
#include "tools/packs/zip_writer.h"

#include <gtest/gtest.h>

using namespace Hollowmere;

namespace {

TEST(FilesOnThreads, CanBeReadWhileAnUpdateChangesThePacks) {
    const TemporaryFolder folder;
    const std::string archive = folder / "pack.zip";
    std::string text(5000, 'x');
    ScramblePackFile("table.xml", reinterpret_cast<uint8_t*>(text.data()), text.size());
    ZipWriter writer(archive);
    writer.add("table.xml", text);
    ASSERT_TRUE(writer.finish());

    FileUtils* const files = FileUtils::sharedFileUtils();
    QVCacheFileUtils cache;
    files->setCache(&cache);
    const auto publish = [&] {
        // Each call builds a new PackFiles and hands it over, so a reader may be in the middle of
        // the list that was just replaced.
        auto packs = std::make_shared<PackFiles>();
        packs->AddPak2_FileName_Zip(1, archive.c_str());
        files->setPacks(packs);
    };
    publish();

    std::vector<std::thread> readers;
    for (const bool useCache : {false, false, true}) {
        readers.emplace_back([=] {
            for (int i = 0; i < 100; ++i) {
                const FileBytes bytes(files->getFileData("table.xml", "rb", useCache));
                ASSERT_TRUE(bytes);
                ASSERT_EQ(bytes->view(), std::string(5000, 'x'));
            }
        });
    }
    for (int i = 0; i < 30; ++i) {
        publish();
        cache.cacheFile("table.xml");
        files->purgeCachedEntries();
    }
    // The cache lives on this stack frame, so the readers have to end before it is taken from the
    // shared FileUtils.
    for (std::thread& reader : readers) reader.join();
    files->setCache(nullptr);
    files->ClosePak2FileSys();
}

} // namespace
