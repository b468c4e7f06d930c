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

/** A cache in front of the file lookup; the game installs its own. Any thread may call it. */
class CacheFileUtils {
public:
    virtual ~CacheFileUtils() = default;
    /** With a reference for the caller, or null. */
    virtual ByteArray* getFileData(const char* path) = 0;
    /** Grows whenever files are forgotten, as they are when they change. */
    virtual uint64_t age() const = 0;
    /** Keeps a reference of its own, unless the path is known already or the cache has aged since
     *  the file was opened: the bytes may be old. */
    virtual void cacheFileData(const char* path, ByteArray* bytes, uint64_t ageAtOpening) = 0;
    virtual void purgeCachedEntries() = 0;
};

/** Archives whose files come before all others. Never changes: any thread reads at any time. */
class ResourcePacks {
public:
    virtual ~ResourcePacks() = default;
    /** With a reference for the caller, or null. */
    virtual ByteArray* getFileData_Pak2(const char* path) const = 0;
};

/** The one data-file lookup: packs, cache, absolute paths, download folders, the package. Every
 *  thread may use it. */
class FileUtils {
public:
    using XString = pyx_singlebyte::XString;

    static FileUtils* sharedFileUtils();

    /** One reference belongs to the caller. Null when nothing is found. Files are only ever read,
     *  whatever the mode says. */
    ByteArray* getFileData(const char* path, const char* mode, bool useCache);
    ByteArray* getFileDataFromZip(const char* archive, const char* entry);

    /** Folders end in a slash. The first download folder is the one that is written; there is
     *  always one. */
    std::vector<XString> getDownloadPath();
    void addDownloadPath(const char* path);
    void removeDownloadPath(const char* path);
    XString getTempPath();
    XString getWritablePath() const;
    /** A folder, or a package archive, that stands for the application package. Either holds
     *  `assets/`. */
    void setResourceDirectory(const char* path);

    /** Not owned; the old one is out of use when this returns. */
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

    mutable std::mutex mutex_; // guards what follows; no file is read under it
    std::vector<XString> downloadPaths_;
    XString resources_;                            // an archive, or a folder with its slash
    std::shared_ptr<const PYX::ZipFiles> package_; // the archive
    std::shared_ptr<const ResourcePacks> packs_;
    CacheFileUtils* cache_ = nullptr;
    std::atomic<bool> popupNotify_{true};
};
