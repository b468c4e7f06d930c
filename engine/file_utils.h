#pragma once

#include "framework/data_file.h"
#include "framework/xstring.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

namespace PYX {
class ZipFiles;
}

/** A cache in front of the file lookup; the game installs its own. Called on any thread. */
class CacheFileUtils {
public:
    virtual ~CacheFileUtils() = default;
    /** The caller owns one reference of the result. Null when the path is not cached. */
    virtual ByteArray* getFileData(const char* path) = 0;
    /** Increases whenever cached files are dropped, which happens when files change. */
    virtual uint64_t age() const = 0;
    /** Retains the bytes, unless the path is cached already or the age has changed since the file
     *  was opened: then the bytes may be old. */
    virtual void cacheFileData(const char* path, ByteArray* bytes, uint64_t ageAtOpening) = 0;
    virtual void purgeCachedEntries() = 0;
};

/** Archives whose files take precedence over all others. Immutable, so any thread may read. */
class ResourcePacks {
public:
    virtual ~ResourcePacks() = default;
    /** The caller owns one reference of the result. Null when there is no such file. */
    virtual ByteArray* getFileData_Pak2(const char* path) const = 0;
};

/** The only lookup of data files. Its order: cache, packs, absolute paths, download folders, the
 *  package. Every thread may use it. Purge the cache after changing the packs. */
class FileUtils {
public:
    using XString = pyx_singlebyte::XString;

    static FileUtils* sharedFileUtils();

    /** The caller owns one reference. Null when nothing is found. Files are only read, whatever the
     *  mode says. */
    ByteArray* getFileData(const char* path, const char* mode, bool useCache);
    ByteArray* getFileDataFromZip(const char* archive, const char* entry);

    /** Folders end in a slash. Downloads are written to the first folder; there is always one. */
    std::vector<XString> getDownloadPath();
    void addDownloadPath(const char* path);
    void removeDownloadPath(const char* path);
    XString getTempPath();
    XString getWritablePath() const;
    /** A folder or a package archive that replaces the application package. Both contain
     *  `assets/`. */
    void setResourceDirectory(const char* path);

    /** Not owned. When this returns, no thread uses the old cache any more. */
    void setCache(CacheFileUtils* cache);
    void purgeCachedEntries();
    void setPacks(std::shared_ptr<const ResourcePacks> packs);
    void ClosePak2FileSys() { setPacks(nullptr); }
    void setPopupNotify(bool notify) { popupNotify_ = notify; }
    bool isPopupNotify() const { return popupNotify_; }

private:
    FileUtils();
    /** Configuration files never come from packs. */
    static bool _IsFileNeedFirstReadFromApk(const char* path);
    ByteArray* readFromCache(const char* path, uint64_t& age);
    ByteArray* readFromPacks(const char* path);
    ByteArray* readFromDownloads(const char* path);
    ByteArray* readFromPackage(const char* entry);

    mutable std::mutex mutex_; // guards the members below; it is not held while a file is read
    std::vector<XString> downloadPaths_;
    XString resources_;                            // an archive or a folder with its slash
    std::shared_ptr<const PYX::ZipFiles> package_; // the opened archive
    std::shared_ptr<const ResourcePacks> packs_;
    CacheFileUtils* cache_ = nullptr;
    std::atomic<bool> popupNotify_{true};
};
