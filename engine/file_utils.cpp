/*
 * Finds data files by path in several places and returns their bytes, from any thread.
 * `getFileData` asks the cache, then the packs, then either the absolute path or the download
 * folders and the package. The helpers copy what they need from the shared settings under `mutex_`
 * and read files after releasing it, so a slow read does not hold up other threads. Calls into the
 * cache, by contrast, run under the lock.
 */
#include "engine/file_utils.h"

#include "engine/device.h"
#include "engine/notices.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/zip_files.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

using pyx_singlebyte::XString;

namespace {

/** Logs each read that is slow enough for a player to notice. */
class ReadTimer {
public:
    bool slow() const { return milliseconds() > 100; }
    double milliseconds() const {
        return std::chrono::duration<double, std::milli>(Clock::now() - start_).count();
    }

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point start_ = Clock::now();
};

// Returns null for whatever is not a regular file, such as a folder or a pipe. An empty file gives
// an empty array, not null; `readFromDownloads` relies on that difference.
ByteArray* ReadFile(const char* path) {
    // Without O_NONBLOCK, opening a pipe would wait for its writer.
    const int file = open(path, O_RDONLY | O_CLOEXEC | O_NONBLOCK);
    if (file < 0) return nullptr;
    ByteArray* bytes = nullptr;
    struct stat status;
    if (fstat(file, &status) == 0 && S_ISREG(status.st_mode)) {
        const size_t size = size_t(status.st_size);
        size_t filled = 0;
        // The extra byte keeps the request above zero for an empty file, where `malloc(0)` may
        // return null.
        if (auto* data = static_cast<uint8_t*>(malloc(size + 1))) {
            while (filled < size) {
                const ssize_t count = read(file, data + filled, size - filled);
                // Zero means that the file has become shorter since `fstat`; `filled` then holds
                // the real length.
                if (count <= 0) break;
                filled += size_t(count);
            }
            bytes = ByteArray::create(data, filled);
        }
    }
    close(file);
    return bytes;
}

// "a" becomes "a/" and "a/" stays as it is. An empty text stays empty, because a slash alone would
// mean the root folder.
XString WithSlash(const char* folder) {
    XString text(folder);
    if (!text.IsEmpty() && text.GetAt(text.GetLength() - 1) != '/') text += '/';
    return text;
}

ByteArray* LookUp(const char* path, const char* mode, bool useCache) {
    return FileUtils::sharedFileUtils()->getFileData(path, mode, useCache);
}

// Runs during static initialisation and gives the framework its way to look up files; the comma
// expression only supplies a value for the constant.
const bool installed = (Hollowmere::g_pfnFileLookup = LookUp, true);

} // namespace

FileUtils* FileUtils::sharedFileUtils() {
    // Never destroyed: detached threads may still read while the program ends.
    static auto* const utils = new FileUtils;
    return utils;
}

FileUtils::FileUtils() {
    // Reads the package path once, at the first use of `sharedFileUtils`. A device installed later
    // does not change it, so the device has to be installed before.
    setResourceDirectory(pane::Device::shared().packagePath());
}

ByteArray* FileUtils::getFileData(const char* path, const char* mode, bool useCache) {
    if (!path || !mode) return nullptr;
    // Fetched before the file is opened. If the cache is purged during the read, its age no longer
    // matches, and it can refuse bytes that may be old.
    uint64_t age = 0;
    if (useCache) {
        if (ByteArray* bytes = readFromCache(path, age)) return bytes;
    }

    // Absolute paths are looked up in the packs too. If they are not there, only the file itself
    // is tried, not the downloads or the package.
    ByteArray* bytes = _IsFileNeedFirstReadFromApk(path) ? readFromPacks(path) : nullptr;
    XString searched(path);
    if (!bytes && *path == '/') {
        const ReadTimer timer;
        bytes = ReadFile(path);
        if (timer.slow()) PYX::Log("[0]Read '%s' Cost [%lf]", path, timer.milliseconds());
    } else if (!bytes) {
        bytes = readFromDownloads(path);
        if (!bytes) {
            searched = "assets/" + searched;
            bytes = readFromPackage(searched);
        }
    }

    if (!bytes) {
        if (popupNotify_)
            pane::showMessageBox("Get data from file(" + searched + ") failed!", "Notification");
        return nullptr;
    }
    if (useCache) {
        const std::lock_guard lock(mutex_);
        if (cache_) cache_->cacheFileData(path, bytes, age);
    }
    return bytes;
}

bool FileUtils::_IsFileNeedFirstReadFromApk(const char* path) {
    // Accepts "config" at position 0 or 1, so "config/a" and "/config/a" both match. A failed
    // search gives `npos`, the largest value, and so does not.
    const auto isConfiguration = [](std::string_view text) { return text.find("config") <= 1; };
    const std::string_view text(path);
    if (isConfiguration(text)) return false;
    const size_t assets = text.find("assets");
    if (assets == text.npos) return true;
    // Tests the part after "assets/" in the same way: "assets/config/a" is configuration,
    // "assets/myconfig" is not. The minimum matters for a path that ends in "assets", where
    // `substr` would otherwise throw.
    return !isConfiguration(text.substr(std::min(text.size(), assets + strlen("assets/"))));
}

ByteArray* FileUtils::readFromCache(const char* path, uint64_t& age) {
    const std::lock_guard lock(mutex_);
    if (!cache_) return nullptr;
    age = cache_->age();
    return cache_->getFileData(path);
}

ByteArray* FileUtils::readFromPacks(const char* path) {
    // The copied pointer keeps the packs alive while they are read, even if `setPacks` replaces
    // them meanwhile.
    std::shared_ptr<const ResourcePacks> packs;
    {
        const std::lock_guard lock(mutex_);
        packs = packs_;
    }
    return packs ? packs->getFileData_Pak2(path) : nullptr;
}

// The first folder with a file that is not empty wins. After an empty one the search goes on, so
// an intact copy in a later folder or in the package can still be found.
ByteArray* FileUtils::readFromDownloads(const char* path) {
    const ReadTimer timer;
    for (const XString& folder : getDownloadPath()) {
        const XString file = folder + path;
        ByteArray* bytes = ReadFile(file);
        if (!bytes) continue;
        if (bytes->length() == 0) { // a power cut during an update leaves such files
            bytes->release();
            continue;
        }
        if (timer.slow())
            PYX::Log("[0]Read '%s' Cost [%lf] in '%s'", path, timer.milliseconds(), file.c_str());
        return bytes;
    }
    return nullptr;
}

ByteArray* FileUtils::readFromPackage(const char* entry) {
    const ReadTimer timer;
    XString resources;
    std::shared_ptr<const PYX::ZipFiles> package;
    {
        // Both are copied under one lock, because `setResourceDirectory` changes them together and
        // they must match.
        const std::lock_guard lock(mutex_);
        resources = resources_;
        package = package_;
    }
    if (resources.IsEmpty()) return nullptr;
    ByteArray* bytes = package ? package->read(entry) : ReadFile(resources + entry);
    if (bytes && timer.slow())
        PYX::Log("[1]Read '%s' Cost [%lf] in '%s'", entry, timer.milliseconds(), resources.c_str());
    return bytes;
}

// Opens the archive anew for each call and uses neither the cache nor the search order.
ByteArray* FileUtils::getFileDataFromZip(const char* archive, const char* entry) {
    if (!archive || !entry) return nullptr;
    const auto files = PYX::ZipFiles::open(archive);
    return files ? files->read(entry) : nullptr;
}

// Returns a copy, so callers can go through it without the lock. If the list is empty, also after
// removals, the device's folder is put in first.
std::vector<XString> FileUtils::getDownloadPath() {
    const std::lock_guard lock(mutex_);
    if (downloadPaths_.empty()) downloadPaths_.push_back(pane::Device::shared().downloadPath());
    return downloadPaths_;
}

void FileUtils::addDownloadPath(const char* path) {
    // Must stand before the lock: it takes the same mutex, which is not recursive.
    getDownloadPath(); // makes sure that the device's own folder stays the first
    const std::lock_guard lock(mutex_);
    const XString added = WithSlash(path);
    // "/a" and "/a/" both become "/a/" and are stored once.
    if (std::ranges::find(downloadPaths_, added) == downloadPaths_.end())
        downloadPaths_.push_back(added);
}

void FileUtils::removeDownloadPath(const char* path) {
    const std::lock_guard lock(mutex_);
    std::erase(downloadPaths_, WithSlash(path));
}

XString FileUtils::getTempPath() {
    return getDownloadPath().front() + ".tmfs/";
}

XString FileUtils::getWritablePath() const {
    pane::Device& device = pane::Device::shared();
    const XString path = device.writablePath();
    if (!path.IsEmpty()) return path;
    const XString package = device.packageName();
    return package.IsEmpty() ? XString("/data/data/") : "/data/data/" + package + "/";
}

void FileUtils::setResourceDirectory(const char* path) {
    // A regular file is taken for an archive, anything else for a folder. The archive is opened
    // before the lock is taken, so that other threads need not wait for the disk.
    const bool isArchive = PYX::IsRegularFile(path);
    auto package = isArchive ? PYX::ZipFiles::open(path) : nullptr;
    const std::lock_guard lock(mutex_);
    resources_ = isArchive ? XString(path) : WithSlash(path);
    package_ = std::move(package);
}

void FileUtils::setCache(CacheFileUtils* cache) {
    // Waits for a running cache call to end, as those hold the same mutex; after that the owner
    // can delete the old cache.
    const std::lock_guard lock(mutex_);
    cache_ = cache;
}

void FileUtils::purgeCachedEntries() {
    const std::lock_guard lock(mutex_);
    if (cache_) cache_->purgeCachedEntries();
}

void FileUtils::setPacks(std::shared_ptr<const ResourcePacks> packs) {
    const std::lock_guard lock(mutex_);
    packs_.swap(packs); // the old packs are closed after the lock is released
}
