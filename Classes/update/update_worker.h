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

/** The files and folders of an update. Folders exist and end in a slash. */
struct UpdateSetup {
    XString downloadFolder;  // files here take precedence over those of the package
    XString temporaryFolder; // emptied after each update
    XString packageFolder;   // for newer client packages
    XString package;         // path of the installed package
    XString platform;        // folder on the update servers; empty: the default
    std::vector<XString> servers;
};

/** Does the slow work of an update, one job at a time on a separate thread.
 *
 *  A job reports its progress and its end to the board and uses nothing else of the game. Its
 *  results may be read after it has reported them. If the program is killed at any moment, the next
 *  run finds either the old or the new content of each file and repeats the rest. */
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
    /** Copies the package's data into the download folder, so that patches can replace it. */
    void _startCacheApk();
    /** Asks the servers for their version list and chooses the next step. */
    void _startCheckUpdate();
    void _startDownloadUpdate();
    void _startDownloadApk();

    /** Saves the interrupted download, so that the next run can resume it. */
    void saveBreakDownloading();
    /** Called when the interrupted download is no longer needed. */
    void forgetDownload() { transfer_ = {}; }

    /** True when the package's data was not unpacked completely yet. */
    bool isFirstRun() const;
    const versioninfo_tuple& patch() const { return patch_; }
    const ClientOffer& client() const { return client_; }
    XString addressOf(const XString& file) const;
    XString clientPackage() const;
    /** Whether the downloaded package exists and matches the announcement. */
    bool isClientPackageSound() const;

private:
    void show(const char* text) { board_.setProgress(-1, text); }
    void stopOrAsk(const char* question);

    /** Whether the folder can hold the whole download that many times. */
    bool hasRoom(const XString& folder, int times) const;
    /** Deletes the archive, which would fill the phone, and asks the player to make room. */
    void askForRoom(const XString& archive, int64_t size);

    bool fetchVersionList(const XString& path);
    bool fetch(const Transfer& wanted, const XString& local, const XString& record,
               const HttpConnect::Progress& progress);
    PYX::Unzipped _cacheApk(const XString& package);
    PYX::Unzipped _unzipUpdate(const XString& archive);
    bool saveUpdateCompleted() const;

    // Called by downloads; true ends them.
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

    // Used by the running job, later by the engine's thread
    XString serverBase_; // without a slash at its end
    versioninfo_tuple patch_;
    ClientOffer client_{};
    Transfer transfer_;
    XString transferRecord_;
};

} // namespace Hollowmere
