/*
 * Keeps a catalogue of downloadable packs and brings missing ones onto the disk with one worker
 * thread. DownloadAssemble queues a request; run takes requests in order, and load fetches the
 * archive, compares its checksum and unpacks it. The worker never calls a listener: tell and
 * finish put reports into a queue, which Update empties on the engine's thread. Catalogue states,
 * requests and reports are shared under the mutex, which is released while a pack is loaded.
 * Initialize has to come first, since it fills the catalogue and the paths.
 */
#include "Classes/files/assemble_manager.h"

#include "Classes/files/percent.h"
#include "Classes/rules/client_identity.h"
#include "engine/file_utils.h"
#include "framework/at_work.h"
#include "framework/checksum.h"
#include "framework/data_file.h"
#include "framework/path.h"
#include "framework/translation.h"
#include "framework/unzip.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace Hollowmere {

namespace {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

int numberOf(const XmlNode& node, const char* attribute) {
    return atoi(node.FindAttribValue(attribute));
}

// Null for a code without a text of its own; fetch then shows the number.
const char* httpFailure(int code) {
    switch (code) {
    case -1:
        return TR("下载数据包失败,无法获取文件");
    case -2:
        return TR("下载数据包失败,重定向文件失败");
    case -3:
        return TR("下载数据包失败,打开本地文件失败");
    case -4:
        return TR("下载数据包失败,写入本地文件失败");
    case -5:
        return TR("下载数据包失败,下载文件失败");
    }
    return nullptr;
}

// Damage is tested first. What remains besides a stop is a file that could not be created or
// written, hence the hint about storage space.
XString verdictOn(PYX::Unzipped result, bool damaged, const char* name) {
    if (damaged) return PYX::FormatTranslated("%s数据损坏，请稍后重试", name);
    if (result == PYX::Unzipped::Stopped)
        return PYX::FormatTranslated("%s下载失败，请稍后重试", name);
    return PYX::FormatTranslated("下载%s时写入数据失败，请检查是否有足够的存储空间", name);
}

// The file that marks a complete pack. While the archive is unpacked it has another name, so that
// an interrupted program leaves no pack that looks complete.
constexpr const char *kMark = "mark.txt", *kMarkToBe = "mark.unfinished";

/** A pack's archive must be a plain file name; the folder of its content has the same name. */
bool isPackName(const XString& name) {
    // The name is appended to the archive folder and its title to the install root, so "a/b.zip"
    // is refused, as is a name whose title is empty.
    return PYX::StaysUnderFolder(name.view()) && name.Find('/') < 0 &&
           !_pyxFileGetTitleA(name).IsEmpty();
}

} // namespace

int AssembleManager::Initialize(const XString& catalogue) {
    // Joins the worker, so everything below can be set without the mutex.
    Destroy();
    catalogue_.clear();
    FileUtils& files = *FileUtils::sharedFileUtils();
    archiveFolder_ = _pyxFileFixupPathExA(files.getTempPath(), false);
    const XString downloads = _pyxFileFixupPathExA(files.getDownloadPath().front(), false);
    installRoot_ = _pyxFileGetFullPathA(downloads, "assemble/");

    XmlParse packaged, newer;
    // The packaged catalogue is required even when a newer one has been downloaded; the newer one
    // then replaces it as a whole.
    if (!LoadXmlFromFile(packaged, catalogue, false, false)) return 0;
    const XString newerPath = _pyxFileGetFullPathA(downloads, "../config/qk_assemble.xml");
    const XmlNode& root = LoadXmlFromFile(newer, newerPath, false, true) ? newer : packaged;

    int cursor = 0;
    const XmlNode* version = nullptr;
    // Takes the first "ver" whose range from min to max includes this client, both ends counted.
    // If none does, the catalogue stays empty and the result is 0.
    while ((version = root.FindNextNode(cursor, "ver")))
        if (numberOf(*version, "max") >= ClientIdentity::kClientVersion &&
            numberOf(*version, "min") <= ClientIdentity::kClientVersion)
            break;
    if (!version) return 0;
    url_ = root.FindAttribValue("url") + version->FindAttribValue("url");

    for (const XmlNode* node : version->Elements()) {
        AssembleInfo pack;
        pack.name = node->FindAttribValue("name");
        if (!(node->get_Name() == "lvl") || !isPackName(pack.name)) continue;
        const XString folder = installRoot_ + _pyxFileGetTitleA(pack.name);
        pack.state = PYX::IsRegularFile(folder + "/" + kMark) ? kInstalled : kMissing;
        pack.level = numberOf(*node, "level");
        pack.length = node->FindAttribValue("length");
        pack.md5 = node->FindAttribValue("md5");
        // Missing packs are registered too, so the folder is already known when a download fills
        // it later.
        files.addDownloadPath(folder + "/");
        catalogue_.push_back(pack);
    }
    return 1;
}

// The pointer leads into catalogue_, whose entries are added and removed only by Initialize. It
// therefore outlasts the lock, but the state behind it may be used only under the mutex.
AssembleManager::AssembleInfo* AssembleManager::find(const XString& name) {
    const auto found = std::find_if(catalogue_.begin(), catalogue_.end(),
                                    [&](const auto& pack) { return pack.name == name; });
    return found == catalogue_.end() ? nullptr : &*found;
}

int AssembleManager::GetAssembleState(const XString& name, XString& length) {
    const std::lock_guard lock(mutex_);
    const AssembleInfo* pack = find(name);
    if (!pack) return kUnknown;
    // For an unknown pack the caller's length is left as it was.
    length = pack->length;
    return pack->state;
}

int AssembleManager::GetAssemblesByLevel(int level, std::vector<AssembleInfo>& out) {
    const std::lock_guard lock(mutex_);
    out.clear();
    for (const AssembleInfo& pack : catalogue_)
        if (pack.level <= level) out.push_back(pack);
    return int(out.size());
}

int AssembleManager::DownloadAssemble(const XString& name, const Report& report) {
    std::unique_lock lock(mutex_);
    const AssembleInfo* pack = find(name);
    if (!pack) return kUnknown;
    if (pack->state != kMissing) return pack->state;
    // The state stays kMissing until the worker takes the request, so asking twice queues the pack
    // twice; run deals with the second request.
    requests_.push_back({0, 0, name, report});
    if (running_ && !cancelled_) return kMissing;
    // A thread that is ending takes no more requests, so a new one is started after it.
    lock.unlock();
    // The mutex must be free here, because the ending thread needs it to leave run. The flag is
    // cleared only after the join; otherwise the old thread could carry on with the new request.
    if (thread_.joinable()) thread_.join();
    cancelled_ = false;
    running_ = true;
    thread_ = std::thread([this, work = PYX::AtWork()] { run(); });
    return kMissing;
}

void AssembleManager::run() {
    std::unique_lock lock(mutex_);
    while (!cancelled_ && !requests_.empty()) {
        const DownloadEntry request = requests_.front();
        requests_.pop_front();
        AssembleInfo* pack = find(request.text);
        if (!pack) continue;
        // Happens when the same pack was queued twice and the first request succeeded. The
        // listener still gets a closing report, 1 of 1.
        if (pack->state == kInstalled) {
            if (request.report)
                reports_.push_back({1, 1, TR("数据包已经下载完毕"), request.report});
            continue;
        }
        pack->state = kLoading;
        current_ = request.report;
        // A copy, so that load can read the pack without holding the mutex.
        const AssembleInfo wanted = *pack;
        lock.unlock();
        load(wanted);
        lock.lock();
        current_ = nullptr;
    }
    // Set under the same lock that saw the queue empty or the cancellation, so DownloadAssemble
    // cannot add a request to a thread that has already decided to end.
    running_ = false;
}

// Takes the mutex itself, so the caller must not hold it. Without a listener, or after Withdraw,
// the report is dropped.
void AssembleManager::tell(int progress, int total, const XString& text) {
    const std::lock_guard lock(mutex_);
    if (current_) reports_.push_back({progress, total, text, current_});
}

// The state changes before the last report is queued, so a listener that asks for it on that
// report finds the new one. The inner block frees the mutex for tell.
void AssembleManager::finish(const XString& name, int state, int progress, int total,
                             const XString& text) {
    {
        const std::lock_guard lock(mutex_);
        if (AssembleInfo* pack = find(name)) pack->state = state;
    }
    tell(progress, total, text);
}

void AssembleManager::load(const AssembleInfo& pack) {
    const XString archive = _pyxFileGetFullPathA(archiveFolder_, pack.name);
    if (!fetch(pack, archive)) {
        // The partial download is kept, so that the next attempt can resume it.
        finish(pack.name, kMissing, 0, kFailed,
               PYX::FormatTranslated("%s下载失败，请稍后重试", pack.name.c_str()));
        return;
    }
    // Upper and lower case of the checksum do not matter. A wrong archive is deleted because the
    // next fetch would otherwise continue from its size.
    if (!pack.md5.IsEmpty() && strcasecmp(pack.md5, PYX::FileMd5(archive)) != 0) {
        remove(archive);
        finish(pack.name, kMissing, 0, kFailed,
               PYX::FormatTranslated("%s数据损坏，请稍后重试", pack.name.c_str()));
        return;
    }
    // No else is needed: unpack has already reported its own failure.
    if (unpack(pack, archive))
        finish(pack.name, kInstalled, 100, 100,
               PYX::FormatTranslated("%s下载成功", pack.name.c_str()));
}

bool AssembleManager::fetch(const AssembleInfo& pack, const XString& archive) {
    const char* name = pack.name;
    int progress = 0;
    int total = 0;
    const auto onProgress = [&](int done, int size) {
        progress = done;
        // One more than the size, so that a full download does not look like the last report: 500
        // of 500 bytes is told as 500 of 501. A negative size is an error code and gives a total
        // of 0 or less, which Update never skips.
        total = size == 0 ? 1 : size + 1;
        if (size > 0) {
            tell(progress, total,
                 PYX::FormatTranslated("%s(%d%%)......", name, PercentOf(done, size)));
        } else if (size == 0) {
            tell(progress, total, PYX::FormatTranslated("%s(0)......", name));
        } else {
            const char* known = httpFailure(size);
            tell(progress, total,
                 known ? XString(known)
                       : PYX::FormatTranslated("下载数据包失败,失败代码:%d", size));
        }
        return cancelled_.load();
    };
    _pyxFileMakeSurePathExists(archiveFolder_);
    const XString address = _pyxFileGetFullPathA(url_, pack.name);
    // The size of what is already on disk is passed along as the point to resume from. The flag is
    // tested again because a cancellation may come just as the transfer succeeds.
    if (!connection_.GetFile(address, archive, int(PYX::FileSize(archive)), onProgress) ||
        cancelled_)
        return false;
    tell(progress, total, PYX::FormatTranslated("%s下载完毕", name));
    return true;
}

bool AssembleManager::unpack(const AssembleInfo& pack, const XString& archive) {
    const char* name = pack.name;
    int entries = 0;
    PYX::UnzipOptions options;
    options.place = [](const char* entry) {
        XString place = entry;
        // Lower case first, so that "Mark.txt" in an archive is recognised as the mark too.
        place.MakeLower();
        return place == kMark ? XString(kMarkToBe) : PYX::UnpackedName(place);
    };
    options.progress = [&](const PYX::UnzipProgress& at) {
        entries = at.entries;
        // Reports an entry only while its byte count is 0, not for each further piece of it.
        if (at.bytes == 0)
            tell(at.entry, at.entries + 1,
                 PYX::FormatTranslated("解压 %s(%d/%d)......", name, at.entry, at.entries));
        return cancelled_.load();
    };
    const XString folder = installRoot_ + _pyxFileGetTitleA(pack.name) + "/";
    // The mark gets its real name only after everything has been unpacked; if that fails, the pack
    // counts as not written.
    PYX::Unzipped result = PYX::Unzip(archive, folder, options);
    if (result == PYX::Unzipped::Done && PYX::IsRegularFile(folder + kMarkToBe) &&
        rename(folder + kMarkToBe, folder + kMark) != 0)
        result = PYX::Unzipped::NotWritten;

    struct {
        PYX::Unzipped result;
        int total;
        const char* text;
    } const failures[] = {
        {PYX::Unzipped::Unreadable, -2001, TR("解压数据包失败,无法打开压缩文件")},
        {PYX::Unzipped::Damaged, -2004, TR("解压数据包失败,无法读取压缩文件")},
        {PYX::Unzipped::NotCreated, -2002, TR("解压数据包失败,打开本地文件失败")},
        {PYX::Unzipped::NotWritten, -2003, TR("解压数据包失败,写入本地文件失败")},
    };
    // Gives the precise cause first; finish then sends kFailed, which ends the request. A stop is
    // not in the table and gets only the final report.
    for (const auto& failure : failures)
        if (failure.result == result) tell(0, failure.total, failure.text);
    if (result != PYX::Unzipped::Done) {
        const bool damaged =
            result == PYX::Unzipped::Unreadable || result == PYX::Unzipped::Damaged;
        // Only a bad archive is deleted. After a stop or a write error it stays for the next
        // attempt.
        if (damaged) remove(archive);
        finish(pack.name, kMissing, 0, kFailed, verdictOn(result, damaged, name));
        return false;
    }
    tell(entries, entries + 1, PYX::FormatTranslated("解压 %s(完成)......", name));
    remove(archive);
    return true;
}

void AssembleManager::Update() {
    std::vector<DownloadEntry> reports;
    {
        const std::lock_guard lock(mutex_);
        if (reports_.empty()) return;
        // The listeners are called without the mutex, so they may call back into the manager, for
        // example to start another download.
        reports.swap(reports_);
    }
    const auto underWay = [](const DownloadEntry& entry) {
        return entry.total > 0 && entry.progress != entry.total;
    };
    // Of 10/101, 20/101 and 100/100 the first is skipped; the last is no longer under way, so
    // 20/101 is still delivered.
    for (size_t i = 0; i < reports.size(); ++i) {
        // Of successive progress reports only the newest is passed on.
        if (i + 1 < reports.size() && underWay(reports[i]) && underWay(reports[i + 1])) continue;
        if (reports[i].report)
            reports[i].report(reports[i].progress, reports[i].total, reports[i].text);
    }
}

// A listener can be in three places: at waiting requests, at undelivered reports and at the pack
// being loaded. Requests lose only their listener and remain queued.
void AssembleManager::Withdraw(const Report& report) {
    const std::lock_guard lock(mutex_);
    for (DownloadEntry& entry : requests_)
        if (entry.report == report) entry.report = nullptr;
    std::erase_if(reports_, [&](const DownloadEntry& entry) { return entry.report == report; });
    if (current_ == report) current_ = nullptr;
}

int AssembleManager::CancelDownloadAssemble(bool join) {
    {
        const std::lock_guard lock(mutex_);
        cancelled_ = true;
        // Waiting requests will never reach load, so their failure is reported here. The pack
        // being loaded reports its own end from the worker.
        for (const DownloadEntry& entry : requests_)
            if (entry.report)
                reports_.push_back(
                    {0, kFailed,
                     PYX::FormatTranslated("%s下载失败，请稍后重试", entry.text.c_str()),
                     entry.report});
        requests_.clear();
    }
    connection_.Close();
    // The mutex has been released by now, since the worker needs it to finish. Without join the
    // thread ends by itself, and the next DownloadAssemble joins it.
    if (join && thread_.joinable()) thread_.join();
    return 1;
}

void AssembleManager::Destroy() {
    CancelDownloadAssemble(true);
    // No thread is left, so no lock is needed. The failure reports that the cancellation has just
    // queued are thrown away with the rest, and listeners do not hear of them.
    reports_.clear();
    cancelled_ = false;
}

} // namespace Hollowmere
