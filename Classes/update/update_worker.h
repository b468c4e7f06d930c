#pragma once

#include "Classes/net/thread.h"
#include "Classes/update/update_board.h"
#include "Classes/update/update_records.h"
#include "Classes/update/version_rules.h"
#include "framework/http_connect.h"
#include "framework/unzip.h"

#include <atomic>
#include <vector>

namespace Hollowmere {

/** What an update works with. Folders exist and end in a slash. */
struct UpdateSetup {
    XString downloadFolder;  // files here come before those of the package
    XString temporaryFolder; // emptied after each update
    XString packageFolder;   // takes newer client packages
    XString package;         // the installed one
    XString platform;        // folder on the update servers; empty for the usual one
    std::vector<XString> servers;
};

/** The slow work of an update, one job at a time on a thread of its own.
 *
 * A job tells its progress and its end through the board and touches nothing else of the game. What
 * it has found may be read once it has told so. Whatever moment the program is killed at, the next
 * run finds either the old or the new content of each file and does the rest again. */
class UpdateWorker {
public:
    using Job = void (UpdateWorker::*)();

    explicit UpdateWorker(UpdateSetup setup) : setup_(std::move(setup)) {}
    ~UpdateWorker() { end(); }

    void start(Job job);
    /** Stops the job and waits for its thread. */
    void end();
    UpdateBoard& board() { return board_; }

    // Jobs
    /** Copies the package's data into the download folder: what comes later can then replace it. */
    void _startCacheApk();
    /** Asks the servers for their version list and chooses what comes next. */
    void _startCheckUpdate();
    void _startDownloadUpdate();
    void _startDownloadApk();

    /** Lets the next run go on with the download that was interrupted. */
    void saveBreakDownloading();
    /** There is no interrupted download any more. */
    void forgetDownload() { transfer_ = {}; }

    /** The package's data has not been unpacked yet, or not all of it. */
    bool isFirstRun() const;
    const versioninfo_tuple& patch() const { return patch_; }
    const ClientOffer& client() const { return client_; }
    XString addressOf(const XString& file) const;
    XString clientPackage() const;
    /** Whether that package is there and is the one that was announced. */
    bool isClientPackageSound() const;
    /** A patch has brought configuration files. */
    bool configurationChanged() const { return configurationChanged_; }

private:
    void show(const char* text) { board_.setProgress(-1, text); }
    void stopOrAsk(const char* question);

    bool fetchVersionList(const XString& path);
    bool fetch(const Transfer& wanted, const XString& local, const XString& record,
               const HttpConnect::Progress& progress);
    bool _cacheApk(const XString& package);
    PYX::Unzipped _unzipUpdate(const XString& archive);
    bool saveUpdateCompleted() const;

    // Told by downloads; true ends them.
    bool onCheckUpdateCallback(int done, int total);
    bool onDownloadFileCallback(int done, int total);
    bool onDownloadApkCallback(int done, int total);
    bool onTransfer(int done, int total, const char* starting, const XString& running);
    bool onUnzipFileCallback(int index, int count);

    const UpdateSetup setup_;
    UpdateBoard board_;
    Thread thread_;
    std::atomic<bool> stopped_{false};
    HttpConnect connection_;

    // Of the running job, then of the engine's thread
    XString serverBase_; // without a slash at its end
    versioninfo_tuple patch_;
    ClientOffer client_{};
    Transfer transfer_;
    XString transferRecord_;
    bool configurationChanged_ = false;
};

} // namespace Hollowmere
