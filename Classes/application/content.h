#pragma once

#include "framework/delegate.h"
#include "framework/xstring.h"

#include <future>
#include <memory>

namespace Hollowmere {

using pyx_singlebyte::XString;

class AssembleManager;
class DownFileManager;
class QVCacheFileUtils;

/** The game's data: the tables, and files that are loaded later, as packs over HTTP or one by one
 *  over the game connection. */
class GameContent {
public:
    using ContentAnswer = PYX::Delegate<void(const XString& text, bool goOn)>;
    using FileAnswer = PYX::Delegate<void(bool ok, const XString& path)>;

    static GameContent* shared();

    /** Asks the player to download the pack if it is missing. False when the request is refused. */
    bool CheckAndDownloadAssemble(const char* pack, const ContentAnswer& answer);
    /** The same for all packs that a hero of this level needs. */
    bool CheckAndDownloadAssemble(int level, const ContentAnswer& answer);
    const std::shared_ptr<AssembleManager>& get_AssembleManager() const { return assembles_; }

    void DownFile(const char* path, const FileAnswer& answer);
    void DownListFile(const char* path, const FileAnswer& answer);
    const std::shared_ptr<DownFileManager>& get_DownFileManager() const { return downFiles_; }

    void initializePak2FileSystem();
    void uncacheFile(const char* path);
    QVCacheFileUtils* get_FileCache() const { return fileCache_.get(); }

    /** Starts a thread that loads the tables, unless one is running. */
    void initializeGlobalAtt();
    void reloadGlobalAttr();

protected:
    GameContent();
    ~GameContent();
    void openFileCache();
    void closeFileCache();
    void waitForTables();

private:
    std::unique_ptr<QVCacheFileUtils> fileCache_;
    std::shared_ptr<DownFileManager> downFiles_;
    std::shared_ptr<AssembleManager> assembles_;
    std::future<void> tableLoader_;
};

} // namespace Hollowmere
