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

/** Loads the content that does not come with the game: packs, which an own thread downloads and
 *  unpacks one after the other. Everything public belongs to the engine's thread.
 *
 * A pack is installed when its folder holds "mark.txt", which comes out of the archive. Reports
 * arrive in Update; each request ends with one whose progress equals its total, or with kFailed. */
class AssembleManager {
public:
    using XString = pyx_singlebyte::XString;
    using Report = PYX::Delegate<void(int progress, int total, const XString& text)>;
    enum State { kMissing = 0, kInstalled = 1, kLoading = -1, kUnknown = 2 };
    static constexpr int kFailed = -1001; // as total

    struct AssembleInfo {
        XString name; // of the archive
        int state = kMissing;
        int level = 0;  // of the player who needs it
        XString length; // as the player reads it
        XString md5;    // when the catalogue tells it
    };

    AssembleManager() = default;
    AssembleManager(const AssembleManager&) = delete;
    AssembleManager& operator=(const AssembleManager&) = delete;
    ~AssembleManager() { Destroy(); }

    int Initialize(const XString& catalogue);
    int GetAssembleState(const XString& name, XString& length);
    int GetAssemblesByLevel(int level, std::vector<AssembleInfo>& out);
    /** The pack's state before the call; only a missing one is queued. */
    int DownloadAssemble(const XString& name, const Report& report);
    /** Who reported to this listener goes on in silence. */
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

    AssembleInfo* find(const XString& name); // under the mutex
    void run();
    void load(const AssembleInfo& pack);
    bool fetch(const AssembleInfo& pack, const XString& archive);
    bool unpack(const AssembleInfo& pack, const XString& archive);
    void tell(int progress, int total, const XString& text);
    void finish(const XString& name, int state, int progress, int total, const XString& text);

    // Set by Initialize, while no thread runs
    XString url_, installRoot_, archiveFolder_;

    std::mutex mutex_; // guards what follows; never held while loading
    std::vector<AssembleInfo> catalogue_;
    std::deque<DownloadEntry> requests_;
    std::vector<DownloadEntry> reports_;
    Report current_; // told of the pack that is being loaded
    bool running_ = false;

    std::atomic<bool> cancelled_{false};
    HttpConnect connection_;
    std::thread thread_;
};

} // namespace Hollowmere
