#pragma once

#include "framework/delegate.h"
#include "framework/http_connect.h"
#include "framework/xstring.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Hollowmere {

/** Loads content that is not part of the installed game: packs, which a separate thread downloads
 *  and unpacks one after the other. All public functions belong to the engine's thread.
 *
 *  A pack is installed when its folder contains "mark.txt", which is part of the archive. Update
 *  delivers the reports. The last report has progress equal to total, or the total kFailed. */
class AssembleManager {
public:
    using XString = pyx_singlebyte::XString;
    using Report = PYX::Delegate<void(int progress, int total, const XString& text)>;
    enum State { kMissing = 0, kInstalled = 1, kLoading = -1, kUnknown = 2 };
    static constexpr int kFailed = -1001; // value of `total` after a failure

    struct AssembleInfo {
        XString name; // name of the archive
        int state = kMissing;
        int level = 0;  // hero level that needs the pack
        XString length; // size as shown to the player
        XString md5;    // empty when the catalogue has none
    };

    AssembleManager() = default;
    AssembleManager(const AssembleManager&) = delete;
    AssembleManager& operator=(const AssembleManager&) = delete;
    ~AssembleManager() { Destroy(); }

    int Initialize(const XString& catalogue);
    int GetAssembleState(const XString& name, XString& length);
    int GetAssemblesByLevel(int level, std::vector<AssembleInfo>& out);
    /** Returns the pack's state before the call; only a missing pack is queued. */
    int DownloadAssemble(const XString& name, const Report& report);
    /** Stops the reports to this listener; the download goes on. */
    void Withdraw(const Report& report);
    void Update();
    int CancelDownloadAssemble(bool join);
    void Destroy();

private:
    struct DownloadEntry {
        int progress;
        int total;
        XString text;
        Report report;
    };

    AssembleInfo* find(const XString& name); // requires the mutex
    void run();
    void load(const AssembleInfo& pack);
    bool fetch(const AssembleInfo& pack, const XString& archive);
    bool unpack(const AssembleInfo& pack, const XString& archive);
    void tell(int progress, int total, const XString& text);
    void finish(const XString& name, int state, int progress, int total, const XString& text);

    // Set by Initialize, while no thread runs
    XString url_, installRoot_, archiveFolder_;

    std::mutex mutex_; // guards the members below; not held during a download
    std::vector<AssembleInfo> catalogue_;
    std::deque<DownloadEntry> requests_;
    std::vector<DownloadEntry> reports_;
    Report current_; // receives the reports of the pack that is being loaded
    bool running_ = false;

    std::atomic<bool> cancelled_{false};
    HttpConnect connection_;
    std::thread thread_;
};

} // namespace Hollowmere
