/*
 * Downloads single files over the game connection and tells the asker how each one ended. A
 * request gets a number and a pending entry; arriving chunks are matched to it by that number and
 * written to a new file. The entry leaves the map when the download finishes, stalls or is ended
 * with all others, and that removal ensures that it is answered only once. A list file is
 * downloaded the same way, and then each file it names.
 */
#include "Classes/application/down_file_manager.h"

#include "Classes/application/connections.h"
#include "Classes/application/content.h"
#include "Classes/application/later.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "engine/file_utils.h"
#include "framework/checksum.h"
#include "framework/data_file.h"
#include "framework/fresh_file.h"
#include "framework/path.h"

namespace Hollowmere {

namespace {

XString targetPath(const char* path) {
    const XString downloads = FileUtils::sharedFileUtils()->getDownloadPath().front();
    return _pyxFileGetFullPathA(_pyxFileFixupPathExA(downloads, false), path);
}

// Zero stands for a file that cannot be read, so a request for a file not yet present carries 0.
uint32_t checksumOf(const char* path) {
    const FileBytes bytes(getFileData(path, "rb", false));
    return bytes ? CRC32_Generate(0, bytes->data(), bytes->length()) : 0;
}

} // namespace

struct DownFileManager::DownFileEntry {
    Answer answer;
    XString path;
    std::unique_ptr<PYX::FreshFile> fresh; // created when the first chunk arrives
    // Serves both as the offset expected of the next chunk and as the sign of progress that watch
    // looks for.
    uint64_t written = 0;
    bool broken = false;

    void write(uint32_t offset, const char* data, size_t length) {
        if (broken) return;
        if (!fresh) {
            const XString target = targetPath(path);
            _pyxFileMakeSurePathExists(_pyxFileGetRootA(target));
            fresh = std::make_unique<PYX::FreshFile>(target);
        }
        // Chunks must follow each other without gaps. After chunks of 100 and 50 bytes the next
        // offset has to be 150; with 100, nothing is written and the entry is broken for good.
        // Later chunks are then ignored, so the count stands still and complete returns false.
        broken = !fresh->IsOpen() || offset != written || !fresh->Write({data, length});
        written += length;
    }
    /** True when the new file is in its place, or when there was nothing to download. */
    bool complete() { return !broken && (!fresh || fresh->Keep()); }
};

DownFileManager::DownFileManager() = default;
DownFileManager::~DownFileManager() = default;

// Goes through callLater so that the asker is not called back while DownFile or endAll is still
// running.
void DownFileManager::answerLater(const Answer& answer, bool ok, const XString& path) {
    if (answer) callLater(0, [answer, ok, path] { answer(ok, path); });
}

void DownFileManager::DownFile(const char* path, const Answer& answer) {
    GameConnections& connections = *GameConnections::shared();
    // Paths may come from a list that the server sent, so they must stay below the download folder.
    if (!PYX::StaysUnderFolder(path) || !connections.get_Connected()) {
        answerLater(answer, false, path);
        return;
    }
    auto entry = std::make_unique<DownFileEntry>();
    entry->answer = answer;
    entry->path = path;
    const uint32_t request = nextRequest_++;
    // Entered before the request is sent, so that a reply finds its entry.
    pending_[request] = std::move(entry);
    Request::DownloadFile(int(request), int(checksumOf(path)), path);
    watch(request, 0);
}

// Suppose the count is 0 at first and 4096 ten seconds later: the watch starts again with 4096. If
// the next look still finds 4096, the download is ended as failed.
void DownFileManager::watch(uint32_t request, uint64_t written) {
    constexpr float kPatience = 10; // seconds without a byte
    // Keeps the number and not the entry, since the entry may be gone when the timer fires; the
    // lookup then finds nothing and the watch ends.
    const auto judge = [request, written] {
        DownFileManager& files = *GameContent::shared()->get_DownFileManager();
        const auto found = files.pending_.find(request);
        if (found == files.pending_.end()) return;
        const uint64_t now = found->second->written;
        now == written ? files.DownFileFinished(request, false) : files.watch(request, now);
    };
    callLater(kPatience, [judge] { WhenAllIsAnswered(judge); });
}

void DownFileManager::WriteFile(uint32_t request, uint32_t offset, const char* data, int length) {
    const auto found = pending_.find(request);
    // Chunks for a request that has already ended are dropped.
    if (found != pending_.end()) found->second->write(offset, data, size_t(length));
}

void DownFileManager::DownFileFinished(uint32_t request, bool ok) {
    const auto found = pending_.find(request);
    if (found == pending_.end()) return;
    // Taken out of the map before the answer is called, because the answer may start new
    // downloads, as that of DownListFile does.
    const std::unique_ptr<DownFileEntry> entry = std::move(found->second);
    pending_.erase(found);
    // After a failure complete is not called, so the new file is not put in place.
    ok = ok && entry->complete();
    // Comes before the answer, so that an asker who reads the file at once does not get the old
    // contents.
    GameContent::shared()->uncacheFile(entry->path);
    if (entry->answer) entry->answer(ok, entry->path);
}

void DownFileManager::endAll() {
    // The map is emptied first, so a chunk or a watch that comes later finds no entry and no
    // second answer is given.
    for (auto& [request, entry] : std::exchange(pending_, {}))
        answerLater(entry->answer, false, entry->path);
}

void DownFileManager::DownListFile(const char* path, const Answer& answer) {
    // The result is ignored: if the list could not be downloaded but a copy can be read, that copy
    // is used.
    DownFile(path, [this, answer](bool, const XString& listPath) {
        _ParseListFileAndDownAll(listPath, answer);
    });
}

void DownFileManager::_ParseListFileAndDownAll(const XString& listPath, const Answer& answer) {
    const FileBytes bytes(getFileData(listPath, "rb", false));
    if (!bytes) {
        answerLater(answer, false, listPath);
        return;
    }
    XString text;
    _pyxParseString(text, reinterpret_cast<const char*>(bytes->data()), int(bytes->length()));
    std::vector<XString> paths;
    _pyxSplitStringA(text, "\r\n", paths, true);

    struct Progress {
        size_t left;
        bool allCame = true;
    };
    // Shared by the callbacks of all files. With three files the count goes from 3 to 0 and the
    // answer comes once, after the last; a single failure makes it false. An empty list has no
    // callbacks, so it is answered separately as a success.
    const auto progress = std::make_shared<Progress>(Progress{paths.size()});
    if (paths.empty()) answerLater(answer, true, listPath);
    // Requests the files from last to first. The test comes before the decrement takes effect, so
    // the unsigned index ends after 0 without wrapping into the loop body.
    for (size_t i = paths.size(); i-- > 0;)
        DownFile(paths[i], [progress, answer, listPath](bool ok, const XString&) {
            progress->allCame &= ok;
            if (--progress->left == 0 && answer) answer(progress->allCame, listPath);
        });
}

} // namespace Hollowmere
