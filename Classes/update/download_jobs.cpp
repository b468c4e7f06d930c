// Patches and newer client packages: download, check, unpack.

#include "Classes/files/percent.h"
#include "Classes/files/size_text.h"
#include "Classes/update/update_worker.h"
#include "framework/checksum.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <cstdio>
#include <filesystem>
#include <strings.h>

namespace Hollowmere {

namespace {

constexpr int kClientAttempts = 8;   // each goes on where the last one has ended
constexpr int kDamagedDownloads = 2; // each costs the whole package again
constexpr int kArchiveAndFiles = 2;  // a patch needs room for both; its files are hardly smaller

enum Failure { kNoArchive = -2001, kNotUnpacked = -2002, kDamaged = -2004 };

XString FailureText(int code) {
    switch (code) {
    case HttpConnect::kNoAnswer:
        return TR("更新失败,无法获取文件");
    case HttpConnect::kNoLocation:
        return TR("更新失败,重定向文件失败");
    case HttpConnect::kFileNotOpened:
        return TR("更新失败,打开本地文件失败");
    case HttpConnect::kFileNotWritten:
        return TR("更新失败,写入本地文件失败");
    case HttpConnect::kNotContinued:
        return TR("更新失败,下载文件失败");
    case kNoArchive:
        return TR("更新失败,无法打开压缩文件");
    case kNotUnpacked:
        return TR("更新失败,打开本地文件失败");
    case kDamaged:
        return TR("更新失败,无法读取压缩文件");
    }
    return PYX::FormatTranslated("更新失败,失败代码:%d", code);
}

/** A server may send any text as identification; only 32 hexadecimal digits are a digest. */
bool DigestFits(const XString& md5, const char* path) {
    const std::string_view text = md5.view();
    // Such text says nothing about the file, so it counts as fitting and the file is not read. A
    // text of 31 digits is treated this way, too.
    if (text.size() != 32 || text.find_first_not_of("0123456789abcdefABCDEF") != text.npos)
        return true;
    // Ignores the case of the digits, since the test above accepts both.
    return strcasecmp(md5, PYX::FileMd5(path)) == 0;
}

} // namespace

bool UpdateWorker::onTransfer(int done, int total, const char* starting, const XString& running) {
    if (total < 0) {
        show(FailureText(total));
    } else if (total > 0) {
        // hasRoom needs the current offset, so it is kept on every report. The record is written
        // only when the length changes, which is usually once per download.
        transfer_.offset = done;
        // Saved at once, so that a killed program can resume, too.
        if (std::exchange(transfer_.length, total) != total)
            WriteTransfer(transferRecord_, transfer_);
        board_.setProgress(PercentOf(done, total), running);
    } else if (done > HttpConnect::kCompleted) {
        board_.setProgress(0, starting);
    }
    return stopped_;
}

bool UpdateWorker::onDownloadFileCallback(int done, int total) {
    // The order matters: onTransfer stores the offset and length from which hasRoom then
    // calculates. Either a stop or a lack of room ends the download by answering true.
    return onTransfer(done, total, TR("下载数据中......"),
                      PYX::FormatTranslated("下载数据中(%s)......", SizeText(done).c_str())) ||
           !hasRoom(setup_.temporaryFolder, kArchiveAndFiles);
}

bool UpdateWorker::onDownloadApkCallback(int done, int total) {
    return onTransfer(done, total, TR("下载安装包......"),
                      PYX::FormatTranslated("下载安装包(%s)......", SizeText(done).c_str())) ||
           !hasRoom(setup_.packageFolder, 1);
}

bool UpdateWorker::hasRoom(const XString& folder, int times) const {
    std::error_code unknown;
    const auto space = std::filesystem::space(folder.c_str(), unknown);
    // The part that has arrived already takes up its share, so it is added to the free space. A
    // patch of 100 MB needs 200 MB; with 40 MB loaded, 160 MB free are enough. Room is assumed
    // when the system cannot tell, and a length of 0 always passes.
    return unknown ||
           int64_t(space.available) + transfer_.offset >= int64_t(transfer_.length) * times;
}

void UpdateWorker::askForRoom(const XString& archive, int64_t size) {
    // Removing the archive gives its room back, but leaves the next try nothing to resume.
    remove(archive);
    board_.askForRetry(
        PYX::FormatTranslated("手机空间不够，更新至少需要%s", SizeText(size).c_str()));
}

/** Downloads into a local file; resumes an interrupted download of the same file. */
bool UpdateWorker::fetch(const Transfer& wanted, const XString& local, const XString& record,
                         const HttpConnect::Progress& progress) {
    const Transfer before = ReadTransfer(record);
    // The local file may only be continued if the record names the same file and the same
    // identification. Otherwise its beginning would belong to something else, so it is removed.
    const bool goesOn = before.file == wanted.file && before.md5 == wanted.md5;
    if (!goesOn) remove(local);
    // Set before the connection starts, because the progress callbacks read and update both.
    transfer_ = wanted;
    transferRecord_ = record;
    const int size = int(PYX::FileSize(local));
    // A file that has reached the recorded length is complete and needs no connection. This is why
    // callers have to remove a damaged file: it would be taken as finished again.
    if (goesOn && size > 0 && size == before.length) return true;
    // Tested on both sides of the call, because a stop can come before the transfer or during it.
    if (stopped_ || !connection_.GetFile(addressOf(wanted.file), local, size, progress) || stopped_)
        return false;
    saveBreakDownloading();
    return true;
}

void UpdateWorker::_startDownloadUpdate() {
    show(TR("开始下载更新包"));
    const XString archive = setup_.temporaryFolder + _pyxFileGetNameA(patch_.file);
    if (!fetch({patch_.file, patch_.md5}, archive, setup_.temporaryFolder + "downloading.xml",
               {this, &UpdateWorker::onDownloadFileCallback})) {
        // The download gives the same result for a lost connection and a full disk, so the room is
        // calculated again to choose the right question.
        if (hasRoom(setup_.temporaryFolder, kArchiveAndFiles))
            stopOrAsk(TR("下载更新包失败，是否重试？"));
        else
            askForRoom(archive, int64_t(transfer_.length) * kArchiveAndFiles);
        return;
    }
    const PYX::Unzipped result =
        DigestFits(patch_.md5, archive) ? _unzipUpdate(archive) : PYX::Unzipped::Damaged;
    switch (result) {
    case PYX::Unzipped::Done:
        board_.add(UpdateBoard::kPatchInstalled);
        return;
    case PYX::Unzipped::Stopped:
        board_.add(UpdateBoard::kStopped);
        return;
    case PYX::Unzipped::NotCreated:
    case PYX::Unzipped::NotWritten:
        show(FailureText(kNotUnpacked));
        // The size is an argument and so is read before askForRoom removes the archive. Files that
        // cannot be created or written are treated as a lack of room.
        askForRoom(archive, PYX::FileSize(archive) * kArchiveAndFiles);
        break;
    case PYX::Unzipped::Unreadable:
    case PYX::Unzipped::Damaged:
        show(FailureText(result == PYX::Unzipped::Damaged ? kDamaged : kNoArchive));
        // Without this, the next fetch would find the full length and return the same damaged
        // archive.
        remove(archive);
        board_.askForRetry(TR("下载的更新包发现损坏，是否重试？"));
    }
    board_.add(UpdateBoard::kPatchFailed);
}

XString UpdateWorker::clientPackage() const {
    return setup_.packageFolder + _pyxFileGetNameA(client_.url);
}

bool UpdateWorker::isClientPackageSound() const {
    return PYX::IsRegularFile(clientPackage()) && DigestFits(client_.md5, clientPackage());
}

void UpdateWorker::_startDownloadApk() {
    const XString package = clientPackage();
    // Packages of different versions may have the same address.
    XString identity;
    // Takes the place of the digest in the transfer record, so fetch tells the versions apart.
    // When version 12 becomes 13 at the same address, the identity differs and the old file is
    // removed. The digest itself is tested by isClientPackageSound.
    identity.Format("%d %s", client_.version, client_.md5.c_str());
    int damaged = 0;
    for (int attempt = 0; attempt < kClientAttempts && !stopped_; ++attempt) {
        if (!fetch({client_.url, identity}, package, package + ".xml",
                   {this, &UpdateWorker::onDownloadApkCallback})) {
            // Ends the job, since further attempts would fill the disk again. After other failures
            // the partial file stays, and the next attempt resumes it.
            if (!hasRoom(setup_.packageFolder, 1)) return askForRoom(package, transfer_.length);
            continue;
        }
        const PYX::Unzipped result =
            isClientPackageSound() ? _cacheApk(package) : PYX::Unzipped::Damaged;
        // Without room for its files, the package can still be installed. It unpacks them later.
        if (result == PYX::Unzipped::Done || result == PYX::Unzipped::NotCreated ||
            result == PYX::Unzipped::NotWritten) {
            board_.add(UpdateBoard::kClientReady);
            return;
        }
        // Tested before the removal, so that a stop while unpacking does not cost the whole
        // package.
        if (stopped_) break;
        remove(package);
        // Damage is counted apart from broken connections: the second damaged package ends the
        // loop even if attempts are left.
        if (++damaged == kDamagedDownloads) break;
    }
    board_.add(stopped_ ? UpdateBoard::kStopped : UpdateBoard::kClientFailed);
}

} // namespace Hollowmere
