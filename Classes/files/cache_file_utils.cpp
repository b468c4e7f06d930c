/*
 * Keeps file contents in a map that callers and one background thread share under a single mutex.
 * Requested paths wait in a queue; the thread takes them in order and gives up the lock while it
 * reads. An entry may be null, which marks a file that yielded no bytes. Uncaching and purging
 * raise the age, which shows that bytes read before are out of date.
 */
#include "Classes/files/cache_file_utils.h"

namespace Hollowmere {

QVCacheFileUtils::~QVCacheFileUtils() {
    {
        const std::lock_guard lock(mutex_);
        stopped_ = true;
    }
    wake_.notify_all();
    if (loader_.joinable()) loader_.join();
}

ByteArray* QVCacheFileUtils::getFileData(const char* path) {
    const std::lock_guard lock(mutex_);
    const auto found = files_.find(path);
    if (found == files_.end() || !found->second) return nullptr;
    // The caller gets a reference of its own, taken under the lock so that a purge can't release
    // the last one first.
    found->second->retain();
    return found->second.get();
}

uint64_t QVCacheFileUtils::age() const {
    const std::lock_guard lock(mutex_);
    return age_;
}

void QVCacheFileUtils::cacheFileData(const char* path, ByteArray* bytes, uint64_t ageAtOpening) {
    const std::lock_guard lock(mutex_);
    if (age_ != ageAtOpening) return;
    const auto [entry, isNew] = files_.try_emplace(path);
    if (!isNew || !bytes) return;
    bytes->retain();
    entry->second.reset(bytes);
}

void QVCacheFileUtils::purgeCachedEntries() {
    const std::lock_guard lock(mutex_);
    ++age_;
    queue_.clear();
    // An empty name tells `load` to drop the result of the read under way.
    loading_.Empty();
    files_.clear();
}

void QVCacheFileUtils::cacheFile(const XString& path) {
    {
        const std::lock_guard lock(mutex_);
        if (files_.contains(path)) return;
        queue_.push_back({path, {}});
        if (!loader_.joinable()) loader_ = std::thread(&QVCacheFileUtils::load, this);
    }
    wake_.notify_one();
}

void QVCacheFileUtils::uncacheFile(const XString& path) {
    const std::lock_guard lock(mutex_);
    ++age_;
    std::erase_if(queue_, [&](const Wanted& file) { return file.path == path; });
    if (loading_ == path) loading_.Empty();
    files_.erase(path);
}

void QVCacheFileUtils::load() {
    std::unique_lock lock(mutex_);
    while (true) {
        wake_.wait(lock, [this] { return stopped_ || !queue_.empty(); });
        if (stopped_) return;
        const Wanted wanted = std::move(queue_.front());
        const XString& path = wanted.path;
        queue_.pop_front();
        if (files_.contains(path)) continue;

        loading_ = path;
        lock.unlock();
        Bytes bytes(FileUtils::sharedFileUtils()->getFileData(path, "rb", false));
        lock.lock();
        // If the path was uncached and requested again meanwhile, this result is dropped and the
        // new queue entry reads the file afresh.
        if (!loading_.IsEmpty()) files_.try_emplace(path, std::move(bytes));
        loading_.Empty();
    }
}

bool QVCacheFileUtils::hasQueuedFiles() const {
    const std::lock_guard lock(mutex_);
    return !queue_.empty() || !loading_.IsEmpty();
}

} // namespace Hollowmere
