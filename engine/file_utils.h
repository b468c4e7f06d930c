#pragma once

#include "framework/data_file.h"
#include "framework/xstring.h"

#include <vector>

/** A cache in front of the file lookup; the game installs its own. */
class CacheFileUtils {
public:
    virtual ~CacheFileUtils() = default;
    /** With a reference for the caller, or null. */
    virtual ByteArray* getFileData(const char* path) = 0;
    virtual void purgeCachedEntries() = 0;
};

/** The one data-file lookup: packs, cache, absolute paths, download folders, the package. Reading
 * is allowed on every thread; everything that sets something belongs to the engine's. */
class FileUtils {
public:
    static FileUtils* sharedFileUtils();

    /** One reference belongs to the caller. Null when nothing is found. */
    ByteArray* getFileData(const char* path, const char* mode, bool useCache);
    ByteArray* getFileDataFromZip(const char* archive, const char* entry);

    /** Folders end in a slash. The first download folder is the one that is written. */
    const std::vector<pyx_singlebyte::XString>& getDownloadPath() const { return downloadPaths_; }
    void addDownloadPath(const char* path);
    void removeDownloadPath(const char* path);
    pyx_singlebyte::XString getTempPath() const;
    pyx_singlebyte::XString getWritablePath() const;
    /** A folder, or a package archive, that stands for the application package. */
    void setResourceDirectory(const char* path) { resources_ = path; }
    const pyx_singlebyte::XString& resourceDirectory() const { return resources_; }

    void setCache(CacheFileUtils* cache) { cache_ = cache; }
    void purgeCachedEntries();
    void setPopupNotify(bool notify) { popupNotify_ = notify; }
    bool isPopupNotify() const { return popupNotify_; }

private:
    std::vector<pyx_singlebyte::XString> downloadPaths_;
    pyx_singlebyte::XString resources_;
    CacheFileUtils* cache_ = nullptr;
    bool popupNotify_ = true;
};
