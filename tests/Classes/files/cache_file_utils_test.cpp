/*
 * Checks that files are cached in the background, that bytes already cached for a path are kept,
 * and that uncacheFile drops them and shuts out bytes read before it.
 */
#include "Classes/files/cache_file_utils.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using namespace Hollowmere;

namespace {

TEST(FileCache, ReadsFilesInAdvanceAndDropsThem) {
    const TemporaryFolder folder;
    const pyx_singlebyte::XString path(folder.write("table.csv", "old").c_str());
    QVCacheFileUtils cache;
    const auto cached = [&] {
        const FileBytes bytes(cache.getFileData(path));
        return bytes ? std::string(bytes->view()) : "";
    };

    cache.cacheFile(path);
    while (cache.hasQueuedFiles()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(cached(), "old");

    const FileBytes other(ByteArray::create(nullptr, 1));
    const uint64_t ageAtOpening = cache.age();
    cache.cacheFileData(path, other.operator->(), ageAtOpening);
    EXPECT_EQ(cached(), "old");
    cache.uncacheFile(path);
    EXPECT_EQ(cached(), "");
    // ageAtOpening was taken before uncacheFile, so these bytes could be the file's former content
    // and are refused. The same call with the current age is accepted.
    cache.cacheFileData(path, other.operator->(), ageAtOpening);
    EXPECT_FALSE(FileBytes(cache.getFileData(path))) << "read before the file changed";
    cache.cacheFileData(path, other.operator->(), cache.age());
    EXPECT_TRUE(FileBytes(cache.getFileData(path)));
}

} // namespace
