#include "Classes/application/game_application.h"

#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/touch_dispatcher.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/Function/purchase_interface.h"
#include "Classes/UI/Dialog/Message/message_layer.h"
#include "Classes/UI/Dialog/SceneServerConnection/download_scene.h"
#include "Classes/application/activity.h"
#include "Classes/application/auth_query.h"
#include "Classes/application/later.h"
#include "Classes/att/attribute_content.h"
#include "Classes/files/assemble_manager.h"
#include "Classes/files/cache_file_utils.h"
#include "Classes/files/down_file_manager.h"
#include "Classes/files/pack_files.h"
#include "Classes/unit/hero_unit.h"
#include "engine/audio.h"
#include "engine/device.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/notices.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <cstdio>
#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr double kUsualInterval = 1 / 30.0;
constexpr double kSavingInterval = 0.05;
constexpr float kIntervalCheckSeconds = 2;
constexpr pane::Size kDesign{1280, 720};

XString profilePath() {
    const XString joined =
        _pyxFileGetFullPathA(FileUtils::sharedFileUtils()->getWritablePath(), "qk_profile.xml");
    return _pyxFileFixupPathExA(joined, false);
}

/** The design fills the frame as long as little is cut off by that. */
pane::Resolution policyFor(pane::Size frame) {
    const float shape = (frame.width / frame.height) / (kDesign.width / kDesign.height);
    return shape < 0.843f || shape > 1.186f ? pane::Resolution::Fit : pane::Resolution::Fill;
}

/** Charging or full, by the charging state in the second byte. */
bool onMains() {
    const int charging = DeviceUtil::getBatteryState() >> 8;
    return charging == 2 || charging == 5;
}

/** On whatever thread it was asked for, the box comes up on the engine's. */
void reportBrokenLiteral(const char* file, int line, const char* function) {
    XString text;
    text.Format("%s : %d in %s", file, line, function);
    pane::showMessageBox(text, "UTF8 ERROR!!!");
}

void presentMessageBox(const char* text, const char* title) {
    MessageLayer::create(text, kMessageButton1, title);
}

/** What the engine's timers call. */
class GameApplicationScheduler : public pane::Object {
public:
    void update(float) override { GameApplication::shared()->mainLoop(); }
    void onAnimationInterval(float) { GameApplication::shared()->customAnimationInterval(); }
};

} // namespace

GameApplication::GameApplication()
    : auth_(std::make_unique<AuthQuery>()), downFiles_(std::make_shared<DownFileManager>()),
      assembles_(std::make_shared<AssembleManager>()) {}

GameApplication::~GameApplication() = default;

GameApplication* GameApplication::shared() {
    return static_cast<GameApplication*>(App::shared());
}

XString GameApplication::get_VersionText() {
    return PYX::FormatTranslated("版本号: %d.%d.%d", kClientVersion / 10000,
                                 kClientVersion / 100 % 100, kClientVersion % 100);
}

bool GameApplication::launch() {
    PYX::g_pfnBrokenLiteral = reportBrokenLiteral;
    pane::messageBoxPresenter = presentMessageBox;
    FileUtils& files = *FileUtils::sharedFileUtils();
    if (!fileCache_) {
        fileCache_ = std::make_unique<QVCacheFileUtils>();
        files.setCache(fileCache_.get());
    }
    initializePak2FileSystem();
    files.setPopupNotify(false);
    if (!initializeConfig()) return false;
    loadProfile();
    lowEnergy_ = get_ProfileNumber("set_up/low_energy") != 0;

    pane::Loop& loop = pane::Loop::shared();
    loop.setNativeTouchDispatcher(HollowmereTouchDispatcher::create());
    auto* scheduler = new GameApplicationScheduler;
    scheduler->autorelease();
    loop.timers().scheduleUpdate(scheduler, false);
    loop.timers().schedule(scheduler, &GameApplicationScheduler::onAnimationInterval,
                           kIntervalCheckSeconds, pane::Timers::kForever, kIntervalCheckSeconds,
                           false);

    const pane::Size frame = loop.view().frameSize();
    loop.view().setDesign(kDesign, policyFor(frame));
    loop.setFrameInterval(lowEnergy_ ? kSavingInterval : kUsualInterval);
    buildAnchorFrames();

    const pane::Vec2 origin = loop.visibleOrigin();
    const pane::Rect viewport = loop.view().viewport();
    PYX::Log("VisibleOrigin:%f,%f", origin.x, origin.y);
    PYX::Log("VisibleSize:%f,%f", loop.visibleSize().width, loop.visibleSize().height);
    PYX::Log("FrameSize:%f,%f", frame.width, frame.height);
    PYX::Log("ViewPort.Point:%f,%f", viewport.origin.x, viewport.origin.y);
    PYX::Log("ViewPort.Size:%f,%f", viewport.size.width, viewport.size.height);
    return initializeGame(true);
}

bool GameApplication::initializeConfig() {
    // The worker may still be reading the language that an earlier configuration named.
    worker_.Join();
    config_.Clear();
    if (!LoadXmlFromFile(config_, "config/qk_client.xml", true, true)) return false;

    const XString downloads =
        _pyxFileFixupPathExA(FileUtils::sharedFileUtils()->getDownloadPath().front(), false);
    XString channelFile;
    channelFile.Format("config/qk_client_%s.xml", kChannel);
    const XString overlays[] = {channelFile,
                                _pyxFileGetFullPathA(downloads, "../config/qk_client.xml"),
                                "config/qk_client_game.xml"};
    for (const XString& path : overlays) {
        XmlParse overlay;
        if (LoadXmlFromFile(overlay, path, false, true)) config_.Merge(overlay);
    }
    assembles_->Initialize("config/qk_assemble.xml");

    XString language = config_.FindAttribValue("language");
    if (language.IsEmpty()) language = "chs";
    worker_.Start([language] { __language_initialize(language); });
    return true;
}

bool GameApplication::initializeGame(bool firstStart) {
    // Names are translated when a record loads, so the language has to be there first.
    worker_.Join();

    lastServer_ = {};
    lastServer_.name = profile_.FindAttribValueEx("lastloginserver/name");
    if (!lastServer_.name.IsEmpty()) {
        lastServer_.address = profile_.FindAttribValueEx("lastloginserver/host");
        lastServer_.port = uint32_t(get_ProfileNumber("lastloginserver/port"));
    }

    gameClient_.OnConnected = {this, &GameApplication::onNewClientConnect};
    gameClient_.OnClosed = {this, &GameApplication::onCloseClientConnect};
    gameClient_.OnPacket = {this, &GameApplication::onReceiveClientData};
    svrlistClient_.OnConnected = {this, &GameApplication::onNewSvrlistConnect};
    svrlistClient_.OnClosed = {this, &GameApplication::onCloseSvrlistConnect};
    svrlistClient_.OnPacket = {this, &GameApplication::onReceiveSvrlistData};

    const XString music = profile_.FindAttribValueEx("set_up/music");
    set_CanPlayMusic(music.IsEmpty() || atoi(music) != 0);
    if (firstStart)
        PostRunMeNotify();
    else
        UIXMLMgr::sharedUIXMLMgr()->loadCommonXmlData();

    CDownloadScene* scene = CDownloadScene::create();
    if (!scene) return false;
    if (firstStart)
        pane::Loop::shared().run(scene);
    else
        pane::Loop::shared().replace(scene);
    return true;
}

void GameApplication::initializePak2FileSystem() {
    _InitPak2_FileSys();
}

void GameApplication::initializeGlobalAtt() {
    using namespace std::chrono_literals;
    if (tableLoader_.valid() && tableLoader_.wait_for(0s) != std::future_status::ready) return;
    tableLoader_ = std::async(std::launch::async, ConfigLoaderThread);
}

void GameApplication::reloadGlobalAttr() {
    theAtt.Reload(true, true, true);
}

void GameApplication::PostRunMeNotify() {
    if (runNotified_ || DeviceUtil::getNetState() == 0) return;
    runNotified_ = true;
    PYX::Log("NotifyRunMe");
    Activity::shared().NotifyRunMe(get_ConfigText("NotifyRunMe/Url"),
                                   DeviceUtil::getDeviceDescript(), kChannel);
}

void GameApplication::loadProfile() {
    const XString path = profilePath();
    if (LoadXmlFromFile(profile_, path, false, true)) return;
    profile_.Clear();
    // A file that can't be read may still be mended by hand: the next save must not replace it.
    if (PYX::IsRegularFile(path)) rename(path, path + ".damaged");
}

int GameApplication::get_ProfileNumber(const char* key) const {
    return atoi(profile_.FindAttribValueEx(key));
}

bool GameApplication::saveProfile() {
    profile_.set_Name("profile");
    if (lastServer_.name.IsEmpty()) {
        profile_.DelNode("lastloginserver", false);
    } else {
        XString port;
        port.Format("%u", lastServer_.port);
        set_ProfileText("lastloginserver/name", lastServer_.name);
        set_ProfileText("lastloginserver/host", lastServer_.address);
        set_ProfileText("lastloginserver/port", port);
    }
    SaveXmlToFile(profile_, profilePath());
    return true;
}

void GameApplication::set_LowEnergyModel(bool on) {
    lowEnergy_ = on;
    set_ProfileText("set_up/low_energy", on ? "1" : "0");
}

void GameApplication::mainLoop() {
    // What arrives while scenes change is for the next one: it waits until that is on stage.
    const pane::Loop& loop = pane::Loop::shared();
    if (!loop.changesScreen()) gameClient_.Update();
    if (!loop.changesScreen()) svrlistClient_.Update();
    if (!loop.changesScreen()) assembles_->Update();
    sendAuthQueries();
}

void GameApplication::customAnimationInterval() {
    if (intervalHolds_ > 0) return;
    pane::Loop::shared().setFrameInterval(lowEnergy_ && !onMains() ? kSavingInterval
                                                                   : kUsualInterval);
}

void GameApplication::holdFrameInterval(double seconds) {
    ++intervalHolds_;
    pane::Loop::shared().setFrameInterval(seconds);
}

void GameApplication::releaseFrameInterval() {
    if (intervalHolds_ > 0) --intervalHolds_;
    customAnimationInterval();
}

void GameApplication::enterBackground() {
    pane::Loop::shared().stopAnimating();
    pane::Audio::pauseMusic();
    Activity::shared().PauseGame();
}

void GameApplication::enterForeground() {
    pane::Loop::shared().startAnimating();
    pane::Audio::resumeMusic();
}

void GameApplication::DelayEndGame(int seconds) {
    callLater(float(seconds), [] { pane::Loop::shared().end(); });
}

void GameApplication::exitCleanUp() {
    Activity::shared().LogoutGame(1);
    FileUtils& files = *FileUtils::sharedFileUtils();
    if (fileCache_) {
        files.setCache(nullptr);
        fileCache_.reset();
    }
    pane::Loop::shared().setNativeTouchDispatcher(nullptr);
    saveProfile();
    mainGameScene_ = nullptr;
    hudLayer_ = nullptr;
    if (leadPlayer_) {
        leadPlayer_->Destroy();
        leadPlayer_.reset();
    }
    releaseAnchorFrames();
    UIMgr::endGame();
    files.ClosePak2FileSys();
    assembles_->Destroy();
    worker_.Join();
    if (tableLoader_.valid()) tableLoader_.wait(); // it reads the translations
    __language_destroy();
}

} // namespace Hollowmere
