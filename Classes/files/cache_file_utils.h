#pragma once

#include "engine/file_utils.h"
#include "framework/at_work.h"

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>

namespace Hollowmere {

/** Caches requested files, and reads files in advance on a thread of its own. */
class QVCacheFileUtils : public CacheFileUtils {
public:
    using XString = pyx_singlebyte::XString;

    QVCacheFileUtils() = default;
    ~QVCacheFileUtils() override;

    ByteArray* getFileData(const char* path) override;
    uint64_t age() const override;
    void cacheFileData(const char* path, ByteArray* bytes, uint64_t ageAtOpening) override;
    void purgeCachedEntries() override;

    /** Reads the file in advance. A missing file is not tried again until it is uncached. */
    void cacheFile(const XString& path);
    void uncacheFile(const XString& path);
    /** Whether files are still waiting to be read. */
    bool hasQueuedFiles() const;

private:
    struct Release {
        void operator()(ByteArray* bytes) const { bytes->release(); }
    };
    using Bytes = std::unique_ptr<ByteArray, Release>;

    struct Wanted {
        XString path;
        PYX::AtWork work;
    };

    void load();

    mutable std::mutex mutex_; // guards all members below; not held while a file is read
    std::condition_variable wake_;
    std::unordered_map<XString, Bytes, PYX::hash_string, PYX::equal_string> files_;
    std::deque<Wanted> queue_;
    uint64_t age_ = 0;
    XString loading_; // cleared when the result is no longer wanted
    bool stopped_ = false;
    std::thread loader_;
};

} // namespace Hollowmere
