/*
 * Brings the game up to date before the login. After two splash pictures an UpdateWorker does the
 * work and reports through a board, which update() empties in each frame. Each event either leads
 * on by itself or opens a question, and the callback for the answer starts the next task or ends
 * the program. After the preparation and after an installed patch the check begins again with a
 * new worker, until kFinished lets handOver switch to the login scene. worker_ is null until the
 * splashes are over, so code that can run earlier has to test it.
 */
#include "Classes/UI/Dialog/server_connection/download_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/messages/message_layer.h"
#include "Classes/application/activity.h"
#include "Classes/application/game_application.h"
#include "engine/device.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/progress.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <cstdlib>
#include <filesystem>

namespace Hollowmere {

namespace {

constexpr double kFrameInterval = 0.1; // a low frame rate leaves the processor to the worker
constexpr float kFirstSplashSeconds = 2;
constexpr float kSecondSplashSeconds = 4; // both start together, the first one above the second

// Returns the path with a slash at its end and creates the folder if needed. The test for an empty
// path comes first, because there is no last character to read then.
XString existingFolder(const XString& path) {
    XString folder = _pyxFileFixupPathExA(path, false);
    if (folder.IsEmpty() || folder.GetAt(folder.GetLength() - 1) != '/') folder += '/';
    _pyxFileMakeSurePathExists(folder);
    return folder;
}

// Read anew for each worker, since a patch may have changed the configuration. The servers keep
// the order of their Download nodes.
UpdateSetup currentSetup() {
    FileUtils& files = *FileUtils::sharedFileUtils();
    pane::Device& device = pane::Device::shared();
    const auto& config = GameConfig::shared()->get_Config();
    UpdateSetup setup{
        existingFolder(files.getDownloadPath().front()), existingFolder(files.getTempPath()),
        existingFolder(device.externalStorage()),        device.packagePath(),
        config.FindAttribValueEx("Platform/Url"),        {}};
    // FindNextNode moves the cursor on, so each call yields the next node until null ends the
    // loop.
    int cursor = 0;
    while (const XmlNode* server = config.FindNextNode(cursor, "Download"))
        setup.servers.push_back(server->FindAttribValue("Url"));
    return setup;
}

/** Deletes the contents of a folder; of a link only the link itself. */
void _cleardir(const XString& folder) {
    namespace fs = std::filesystem;
    std::error_code error;
    const fs::path path = fs::path(folder.c_str()).lexically_normal();
    // Refuses an empty path and the root. The path is normalized before, so "/tmp/.." is
    // recognized as "/" as well.
    if (path.relative_path().empty()) return;
    for (fs::directory_iterator entry(path, error), end; !error && entry != end;
         entry.increment(error)) {
        PYX::Log("_cleardir : d_name = %s", entry->path().filename().c_str());
        // Each entry has its own error, so one that can't be deleted doesn't end the loop.
        std::error_code kept;
        fs::remove_all(entry->path(), kept);
    }
}

/** Checks an address from the server's list, which may have been changed on its way. */
bool isPageAddress(const XString& address) {
    for (const char* scheme : {"http://", "https://", "market://"})
        if (strncasecmp(address, scheme, strlen(scheme)) == 0) return true;
    return false;
}

} // namespace

const LayoutNeeds CDownloadLayer::kNeeds =
    NeedsOf<CDownloadLayer>("ui/config/ui_config_download.xml")
        .part(91002, &CDownloadLayer::bar_)
        .part(91003, &CDownloadLayer::status_)
        .part(91005, &CDownloadLayer::version_)
        .part(91006, &CDownloadLayer::marker_)
        .part(91008, &CDownloadLayer::firstSplash_)
        .part(91009, &CDownloadLayer::secondSplash_);

CDownloadLayer* CDownloadLayer::create(pane::Node* scene) {
    return makeFromLayout<CDownloadLayer>(scene);
}

bool CDownloadLayer::initAfterCreate() {
    if (firstSplash_) firstSplash_->setVisible(true);
    if (secondSplash_) secondSplash_->setVisible(true);
    // Kept because showProgress counts from the start of the bar. Adding to the present position
    // would let the steps pile up.
    if (marker_) markerStart_ = marker_->position().x;
    SetText(version_, GameConfig::get_VersionText());
    return true;
}

void CDownloadLayer::enter() {
    CommonLayer::enter();
    scheduleUpdate();
    startFlashAuth();
}

void CDownloadLayer::exit() {
    // Leaving during the splashes finds no worker. Otherwise the task ends first, and then the
    // state of an interrupted download is saved.
    if (worker_) {
        worker_->end();
        worker_->saveBreakDownloading();
    }
    unscheduleUpdate();
    setSlowFrames(false);
    CommonLayer::exit();
}

void CDownloadLayer::setSlowFrames(bool slow) {
    // Holding and releasing stay paired, however often this is called; exit() may call it after
    // handOver has already released.
    if (slow == slowFrames_) return;
    slowFrames_ = slow;
    if (slow)
        GameApplication::shared()->holdFrameInterval(kFrameInterval);
    else
        GameApplication::shared()->releaseFrameInterval();
}

// The steps

void CDownloadLayer::startFlashAuth() {
    // Without both pictures the update starts at once. Otherwise its start hangs on the motion of
    // the second one.
    if (!firstSplash_ || !secondSplash_) {
        startUpdateFlow();
        return;
    }
    PYX::Log("开始闪屏2秒");
    // The first picture covers the seconds 0 to 2, the second is then seen from 2 to 4, and the
    // update flow starts after that.
    firstSplash_->run(pane::Sequence::create({pane::delay(kFirstSplashSeconds), pane::hide()}));
    secondSplash_->run(
        pane::Sequence::create({pane::delay(kSecondSplashSeconds), pane::hide(),
                                pane::call({this, &CDownloadLayer::startUpdateFlow})}));
}

void CDownloadLayer::startUpdateFlow() {
    setSlowFrames(true);
    worker_ = std::make_unique<UpdateWorker>(currentSetup());
    if (!worker_->isFirstRun()) {
        startCheckUpdate();
        return;
    }
    PYX::Log("为第一次运行做准备工作");
    // The check for updates waits until update() receives kPrepared.
    worker_->start(&UpdateWorker::_startCacheApk);
}

void CDownloadLayer::startCheckUpdate() {
    if (DeviceUtil::getNetState() == 0) {
        // A percentage of -1 shows the text alone and leaves the bar as it is.
        worker_->board().setProgress(-1, TR("没有网络"));
        askForNetwork(TR("没有检测到网络链接\n是否要开启网络设置？"));
        return;
    }
    worker_->start(&UpdateWorker::_startCheckUpdate);
    GameApplication::shared()->PostRunMeNotify();
}

void CDownloadLayer::handOver() {
    // The worker must have ended before its download is forgotten and the temporary folder
    // emptied.
    worker_->end();
    worker_->forgetDownload();
    unscheduleUpdate();
    _cleardir(FileUtils::sharedFileUtils()->getTempPath());
    setSlowFrames(false);
    // Comes before the attributes, maps and login scene are loaded, so that these are read from
    // the new files.
    loadNewFiles();
    GameApplication& application = *GameApplication::shared();
    application.reloadGlobalAttr();
    application.LoadSceneFromDirectory(); // the patch may contain other maps
    application.SwitchTo_LoginScene(true);
    application.initializeGlobalAtt();
}

void CDownloadLayer::loadNewFiles() {
    // First the packages, then the remembered paths, and last the layouts: they would otherwise be
    // looked up through outdated entries.
    GameContent::shared()->initializePak2FileSystem();
    FileUtils::sharedFileUtils()->purgeCachedEntries();
    UIXMLMgr& layouts = *UIXMLMgr::sharedUIXMLMgr();
    layouts.loadSceneXmlPath();
    layouts.loadCommonXmlData();
    layouts.loadUIDataXml();
}

// Events of the worker

void CDownloadLayer::update(float) {
    if (!worker_) return;
    // Events are bits, so one frame may bring several. They are handled in the order below, not in
    // that of their arrival.
    const UpdateBoard::News news = worker_->board().take();
    const auto has = [&news](UpdateBoard::Event event) { return (news.events & event) != 0; };
    if (has(UpdateBoard::kProgress)) showProgress(news);
    if (has(UpdateBoard::kFinished)) handOver();
    // The download is saved so that a later try can continue it, unlike after kPatchFailed, which
    // forgets it. A question that comes with kRetry follows when the worker has ended.
    if (has(UpdateBoard::kStopped)) {
        worker_->end();
        worker_->saveBreakDownloading();
    }
    if (has(UpdateBoard::kRetry)) askToTryAgain(news.question, TR("重  试"));
    if (has(UpdateBoard::kPatchFailed)) {
        worker_->end();
        worker_->forgetDownload();
    }
    if (has(UpdateBoard::kPatchFound))
        startDownload(&CDownloadLayer::onNoWifiCallback_DownloadUpdate);
    if (has(UpdateBoard::kClientFound)) offerClient();
    if (has(UpdateBoard::kClientFailed)) {
        worker_->end();
        askToTryAgain(TR("下载新版本失败\n请通过官网或者其它平台手动更新"), TR("重  试"));
    }
    if (has(UpdateBoard::kClientReady)) {
        loadNewFiles();
        SetText(status_, TR("等待安装新版本"));
        offerInstallation(10);
    }
    if (has(UpdateBoard::kPrepared) || has(UpdateBoard::kPatchInstalled)) {
        loadNewFiles();
        // The configuration and the language may be new, too, and name other update servers.
        GameApplication::shared()->initializeConfig();
        GameApplication::shared()->waitForLanguage();
        // The new setup needs the configuration loaded just before. The check then runs again and
        // can find a further patch.
        worker_ = std::make_unique<UpdateWorker>(currentSetup());
        startCheckUpdate();
    }
}

void CDownloadLayer::showProgress(const UpdateBoard::News& news) {
    if (news.text.IsEmpty()) return;
    if (news.percentage >= 0) {
        // At 40 percent the marker stands at its start plus 0.4 of the width of the bar.
        const float share = float(news.percentage) / 100;
        if (bar_) bar_->setPercentage(float(news.percentage));
        if (bar_ && marker_)
            marker_->setPosition(
                {markerStart_ + share * bar_->contentSize().width, marker_->position().y});
    }
    if (!status_) return;
    status_->setText(news.percentage < 0
                         ? news.text
                         : PYX::FormatTranslated("%s %d%%", news.text.c_str(), news.percentage));
}

void CDownloadLayer::offerClient() {
    const ClientOffer& client = worker_->client();
    // An address for the download comes first, then the market. With neither, the question has
    // only the button to leave, and goesOn ends the program.
    if (!client.url.IsEmpty())
        startDownload(&CDownloadLayer::onNoWifiCallback_DownloadApk);
    else if (client.marketUrl.IsEmpty())
        ask(&CDownloadLayer::onInstallApkCallback,
            TR("检测到版本有更新，请更新后再进入游戏\n请通过官网或者其他平台手动更新"),
            TR("更  新"), nullptr, TR("退  出"));
    else
        ask(&CDownloadLayer::onMarketCallback,
            TR("检测到版本有更新，请更新后再进入游戏\n立即更新吗？"), nullptr, TR("更  新"),
            TR("退  出"));
}

void CDownloadLayer::offerInstallation(float seconds) {
    ask(&CDownloadLayer::onInstallApkCallback,
        TR("检测到新版本，需要安装新版本才能继续\n安装新版本吗?"), TR("更  新"), TR("安  装"),
        TR("退  出"), seconds);
}

void CDownloadLayer::startDownload(Answer start) {
    const int network = DeviceUtil::getNetState();
    if (network == 0)
        askForNetwork(TR("没有检测到网络链接\n是否开启网络设置？"));
    else if ((network & 1) || atoi(GameConfig::shared()->get_ConfigText("no_wifi_tip")) != 0)
        (this->*start)(Message_Button1);
    else
        ask(start, TR("手机没有链接到WIFI，即将下载的更新将会花费你的网络流量\n继续更新数据吗?"),
            nullptr, TR("继  续"), TR("退  出"));
}

// Questions and their answers

void CDownloadLayer::ask(Answer answer, const char* text, const char* title, const char* button1,
                         const char* button2, float seconds) {
    // A button without text is left out. Only button 1 gets the seconds.
    MessageLayer* box = MessageLayer::create(
        text, (button1 ? Message_Button1 : 0u) | (button2 ? Message_Button2 : 0u), title);
    if (!box) return;
    if (button1) box->setBtnText(Message_Button1, button1, seconds);
    if (button2) box->setBtnText(Message_Button2, button2);
    // The cast is valid because the answers are methods of this class and are called on this
    // object.
    box->setMessageCallback(this, static_cast<pane::Callback<unsigned>>(answer));
}

/** The other button ends the program. */
void CDownloadLayer::askToTryAgain(const char* text, const char* button) {
    ask(&CDownloadLayer::onNoNetCallback, text, nullptr, button, TR("退出游戏"));
}

void CDownloadLayer::askForNetwork(const char* text) {
    askToTryAgain(text, TR("设置网络"));
}

/** Ends the program unless the player has chosen button 1. */
bool CDownloadLayer::goesOn(unsigned result) {
    // Ends the present task in both cases: before the callback starts another one, and before the
    // program ends.
    worker_->end();
    if (result & Message_Button1) return true;
    pane::Loop::shared().end();
    return false;
}

void CDownloadLayer::onNoNetCallback(unsigned result) {
    if (result == Message_Button2) {
        worker_->end();
        pane::Loop::shared().end();
    } else if (DeviceUtil::getNetState() != 0) {
        // With a network again, the game is initialized from the beginning instead of continuing
        // here.
        GameApplication::shared()->initializeGame(false);
    } else {
        // The question is put up again, so that the player finds it on return from the settings.
        DeviceUtil::showWirelessSettings();
        askForNetwork(TR("没有检测到网络链接\n是否要开启网络设置？"));
    }
}

void CDownloadLayer::onNoWifiCallback_DownloadUpdate(unsigned result) {
    if (!goesOn(result)) return;
    PYX::Log("download update %s", worker_->addressOf(worker_->patch().file).c_str());
    worker_->start(&UpdateWorker::_startDownloadUpdate);
}

void CDownloadLayer::onNoWifiCallback_DownloadApk(unsigned result) {
    if (!goesOn(result)) return;
    PYX::Log("download apk %s", worker_->addressOf(worker_->client().url).c_str());
    worker_->start(&UpdateWorker::_startDownloadApk);
}

void CDownloadLayer::onMarketCallback(unsigned result) {
    if (!goesOn(result)) return;
    // Comes before the market opens, and whatever the address is, so the player isn't left without
    // a question.
    offerClient(); // shown again if the player returns without the new version
    const XString& address = worker_->client().marketUrl;
    if (isPageAddress(address)) Activity::shared().UpdateAppInMarket(address);
}

void CDownloadLayer::onInstallApkCallback(unsigned result) {
    if (!goesOn(result)) return;
    // A second question that names the package, for an installation by hand. It has a single
    // button, so its callback ignores the result.
    ask(&CDownloadLayer::onInstallApkCallback_Affirm,
        PYX::FormatTranslated("即将安装\n%s\n如果安装失败，可进入文件浏览器手工安装",
                              worker_->clientPackage().c_str()),
        TR("安  装"), TR("确定-%s"), nullptr, 30);
}

void CDownloadLayer::onInstallApkCallback_Affirm(unsigned) {
    // Checked again, because other programs can write to the package's folder.
    if (!worker_->isClientPackageSound()) {
        // Goes through the board, so that the next update() ends the worker and offers another try
        // as after a failed download.
        worker_->board().add(UpdateBoard::kClientFailed);
        return;
    }
    PYX::Log("install apk %s", worker_->clientPackage().c_str());
    offerInstallation(0); // shown again if the player returns without installing it
    DeviceUtil::installApk(worker_->clientPackage());
}

// Can be called during the splashes, too, which is why the callback tests worker_.
void CDownloadLayer::keyBack() {
    ask(&CDownloadLayer::onBreakDownloadCallback, TR("正在更新数据\n终止更新并退出游戏吗?"),
        nullptr, TR("确定"), TR("取消"));
}

void CDownloadLayer::onBreakDownloadCallback(unsigned result) {
    // Any other answer lets the update go on, since the worker keeps running while the question is
    // open.
    if (!(result & Message_Button1)) return;
    if (worker_) worker_->end();
    pane::Loop::shared().end();
}

} // namespace Hollowmere
