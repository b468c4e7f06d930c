/*
 * Finds out whether a newer client or patch is on offer. The version list comes from the first
 * server that delivers it and is compared with the installed patch; the choice is left in client_
 * or patch_ and the outcome is put on the board. A newer client goes before patches. Progress and
 * failures share one callback, which answers true once the worker is stopped.
 */
#include "Classes/files/percent.h"
#include "Classes/files/size_text.h"
#include "Classes/update/update_worker.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <ctime>

namespace Hollowmere {

namespace {

// Negative like the codes of HttpConnect, so that they can be passed as the total of the callback
// and share its texts.
enum Failure { kNoAddress = -1001, kListNotRead = -1002, kNoServer = -1005 };

XString FailureText(int code) {
    switch (code) {
    case HttpConnect::kNoAnswer:
        return TR("检查更新失败,无法获取文件");
    case HttpConnect::kNoLocation:
        return TR("检查更新失败,重定向文件失败");
    case HttpConnect::kFileNotOpened:
        return TR("检查更新失败,打开本地文件失败");
    case HttpConnect::kFileNotWritten:
        return TR("检查更新失败,写入本地文件失败");
    case HttpConnect::kNotContinued:
        return TR("检查更新失败,下载文件失败");
    case kNoAddress:
        return TR("检查更新失败,配置错误");
    case kListNotRead:
        return TR("检查更新失败,打开文件错误");
    case kNoServer:
        return TR("检查更新失败,无有效更新服务器");
    }
    return PYX::FormatTranslated("检查更新失败,失败代码:%d", code);
}

} // namespace

bool UpdateWorker::onCheckUpdateCallback(int done, int total) {
    // The total also carries the state: negative is a failure code, positive the size of the file.
    // With 0, a done above kCompleted shows the heading without an amount.
    if (total < 0)
        show(FailureText(total));
    else if (total > 0)
        board_.setProgress(PercentOf(done, total),
                           PYX::FormatTranslated("检查更新(%s)......", SizeText(done).c_str()));
    else if (done > HttpConnect::kCompleted)
        board_.setProgress(0, TR("检查更新"));
    return stopped_;
}

bool UpdateWorker::fetchVersionList(const XString& path) {
    const char* platform = setup_.platform.IsEmpty() ? "qm" : setup_.platform.c_str();
    for (const XString& server : setup_.servers) {
        if (stopped_) return false;
        // An empty entry counts as a wrong configuration and ends the search; the servers behind
        // it are not tried.
        if (server.IsEmpty()) {
            onCheckUpdateCallback(0, kNoAddress);
            return false;
        }
        serverBase_ = _pyxFileGetFullPathA(server, platform);
        // The suffix has to join the last name directly: a base ending in "qm/" would otherwise
        // lead to "qm/_android" instead of "qm_android". After a success, serverBase_ still names
        // the server that delivered the list.
        if (serverBase_.GetAt(serverBase_.GetLength() - 1) == '/')
            serverBase_ = serverBase_.Left(serverBase_.GetLength() - 1);
        const XString address = serverBase_ + "_android/version.xml";
        PYX::Log("get version xml path %s", address.c_str());
        if (connection_.GetFile(address, path, 0, {this, &UpdateWorker::onCheckUpdateCallback}))
            return true;
    }
    return false;
}

void UpdateWorker::_startCheckUpdate() {
    patch_ = {};
    forgetDownload();
    const XString path = setup_.temporaryFolder + "version.xml";
    const bool fetched = fetchVersionList(path);
    // Tested before the result of the fetch, because a stop also makes it fail and would otherwise
    // be shown as a missing server.
    if (stopped_) {
        board_.add(UpdateBoard::kStopped);
        return;
    }
    show(TR("开始对比更新内容"));
    if (!fetched) {
        onCheckUpdateCallback(0, kNoServer);
        stopOrAsk(TR("检查更新失败,无有效更新服务器，是否重试？"));
        return;
    }
    show(TR("读取本地更新历史"));
    const versioninfo_tuple installed = ReadInstalledPatch(setup_.downloadFolder);
    show(TR("读取最新更新历史"));
    pyx_singlebyte::XmlParse list;
    if (!LoadXmlFromFile(list, path, true, false)) {
        onCheckUpdateCallback(0, kListNotRead);
        stopOrAsk(TR("读取更新记录信息失败，是否重试？"));
        return;
    }
    show(TR("对比更新内容"));
    const UpdateOffers offers = ReadVersionList(list, installed, time(nullptr));
    client_ = offers.client;
    if (client_.version > 0) {
        show(TR("程序有更新"));
        board_.add(UpdateBoard::kClientFound);
        return;
    }
    if (offers.patches.empty()) {
        show(TR("无需更新"));
        board_.add(UpdateBoard::kFinished);
        return;
    }
    show(TR("查找合适的更新版本"));
    const versioninfo_tuple* next = ChoosePatch(offers.patches, installed.version);
    show(next ? TR("准备更新") : TR("没有更新内容"));
    // Copied, because the choice may point into the local offers, and before the board is told, so
    // that patch_ is set when the result is read. Offers without a suitable patch end like no
    // offers at all.
    if (next) patch_ = *next;
    board_.add(next ? UpdateBoard::kPatchFound : UpdateBoard::kFinished);
}

} // namespace Hollowmere
