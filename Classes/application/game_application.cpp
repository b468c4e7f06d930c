/*
 * Starts the game, drives its frames and ends it. launch prepares files, configuration, timers and
 * the view in this order and then calls initializeGame, which can run again with firstStart false
 * to return to the download screen. Two timers drive the rest: mainLoop on each update, and a
 * check every two seconds that adjusts the frame interval and saves a changed profile. Loading
 * screens override that interval through intervalHolds_, which the check respects. exitCleanUp
 * saves the profile and then takes down the hero, the scenes and the data.
 */
#include "Classes/application/game_application.h"

#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/touch_dispatcher.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/server_connection/download_scene.h"
#include "Classes/application/activity.h"
#include "Classes/application/later.h"
#include "Classes/application/margins.h"
#include "Classes/application/messages.h"
#include "Classes/files/assemble_manager.h"
#include "Classes/subject/subject_factory.h"
#include "Classes/unit/hero_unit.h"
#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/notices.h"
#include "engine/texture.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr double kUsualInterval = 1 / 30.0;
constexpr double kSavingInterval = 0.05;
constexpr float kIntervalCheckSeconds = 2;
constexpr pane::Size kDesign{1280, 720};

/** Fills the frame with the design, unless too much of it would be cropped. */
pane::Resolution policyFor(pane::Size frame) {
    // shape is the frame's ratio divided by the design's 16:9. A frame of 1920x1200 gives 1.6 /
    // 1.78 = 0.9 and is filled; one of 2340x1080 gives 2.17 / 1.78 = 1.22 and is fitted, which
    // leaves margins for paintMargins.
    const float shape = (frame.width / frame.height) / (kDesign.width / kDesign.height);
    return shape < 0.843f || shape > 1.186f ? pane::Resolution::Fit : pane::Resolution::Fill;
}

/** True when the second byte, the charging state, says charging or full. */
bool onMains() {
    const int charging = DeviceUtil::getBatteryState() >> 8;
    return charging == 2 || charging == 5;
}

/** May run on any thread; the message box is shown on the engine's thread. */
void reportBrokenLiteral(const char* file, int line, const char* function) {
    XString text;
    text.Format("%s : %d in %s", file, line, function);
    pane::showMessageBox(text, "UTF8 ERROR!!!");
}

void presentMessageBox(const char* text, const char* title) {
    tell(Asker::always(), text, nullptr, {.title = title, .isBadNews = true});
}

/** The target of the engine's timers. */
class GameApplicationScheduler : public pane::Object {
public:
    void update(float) override { GameApplication::shared()->mainLoop(); }
    // Polls the charger, so plugging it in or out changes the frame interval within about two
    // seconds when low energy is chosen.
    void onAnimationInterval(float) {
        GameApplication::shared()->customAnimationInterval();
        GameApplication::shared()->saveChangedProfile();
    }
};

} // namespace

GameApplication* GameApplication::shared() {
    return static_cast<GameApplication*>(App::shared());
}

GameConfig* GameConfig::shared() {
    return GameApplication::shared();
}

GameConnections* GameConnections::shared() {
    return GameApplication::shared();
}

GameContent* GameContent::shared() {
    return GameApplication::shared();
}

GameDialogs* GameDialogs::shared() {
    return GameApplication::shared();
}

GameLogin* GameLogin::shared() {
    return GameApplication::shared();
}

GamePayment* GamePayment::shared() {
    return GameApplication::shared();
}

GameScenes* GameScenes::shared() {
    return GameApplication::shared();
}

GameSound* GameSound::shared() {
    return GameApplication::shared();
}

// The conversion moves the pointer to this base within the one application; a null pointer stays
// null, which leadHero depends on.
GameWorld* GameWorld::shared() {
    return GameApplication::shared();
}

SceneDirectory* SceneDirectory::shared() {
    return GameApplication::shared();
}

bool GameApplication::launch() {
    // Both hooks are set first, so that trouble in the steps below is already reported.
    PYX::g_pfnBrokenLiteral = reportBrokenLiteral;
    pane::messageBoxPresenter = presentMessageBox;
    srand48(long(pane::Clock::milliseconds()));
    FileUtils& files = *FileUtils::sharedFileUtils();
    openFileCache();
    initializePak2FileSystem();
    files.setPopupNotify(false);
    // Without a configuration the launch ends here, before a timer or a screen exists.
    if (!initializeConfig()) return false;
    QVSubjectFactory::RegisterAllFactory();
    loadProfile();

    pane::Loop& loop = pane::Loop::shared();
    auto* scheduler = new GameApplicationScheduler;
    scheduler->autorelease();
    loop.timers().scheduleUpdate(scheduler, false);
    loop.timers().schedule(scheduler, &GameApplicationScheduler::onAnimationInterval,
                           kIntervalCheckSeconds, pane::Timers::kForever, kIntervalCheckSeconds,
                           false);

    const pane::Size frame = loop.view().frameSize();
    loop.view().setDesign(kDesign, policyFor(frame));
    loop.setNativeTouchDispatcher(HollowmereTouchDispatcher::create());
    // The charger is not asked here; the first interval check corrects this on a charging phone.
    loop.setFrameInterval(get_LowEnergyModel() ? kSavingInterval : kUsualInterval);
    buildAnchorFrames();
    // Needs the design set above, because it measures the visible area in pixels of the view.
    paintMargins();

    const pane::Vec2 origin = loop.visibleOrigin();
    const pane::Rect viewport = loop.view().viewport();
    PYX::Log("VisibleOrigin:%f,%f", origin.x, origin.y);
    PYX::Log("VisibleSize:%f,%f", loop.visibleSize().width, loop.visibleSize().height);
    PYX::Log("FrameSize:%f,%f", frame.width, frame.height);
    PYX::Log("ViewPort.Point:%f,%f", viewport.origin.x, viewport.origin.y);
    PYX::Log("ViewPort.Size:%f,%f", viewport.size.width, viewport.size.height);
    return initializeGame(true);
}

bool GameApplication::initializeGame(bool firstStart) {
    // Names are translated when a record is loaded, so the language must be loaded first.
    waitForLanguage();
    kitbagMode = Kitbag_Equipment;
    LoadSceneFromDirectory();
    loadLastServer();
    const XString music = get_Profile().FindAttribValueEx("set_up/music");
    // A profile without the entry means music on; a 0 turns it off, and so does text that is no
    // number, since atoi then gives 0.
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

void GameApplication::PostRunMeNotify() {
    // Without a network the flag stays false, so a later call can still send the notice; after one
    // has gone out, further calls do nothing.
    if (runNotified_ || DeviceUtil::getNetState() == 0) return;
    runNotified_ = true;
    PYX::Log("NotifyRunMe");
    Activity::shared().NotifyRunMe(get_ConfigText("NotifyRunMe/Url"),
                                   DeviceUtil::getDeviceDescript(), kChannel);
}

void GameApplication::mainLoop() {
    updateConnections();
    // Assembling pauses while the screen changes, but the connections go on being updated.
    if (!pane::Loop::shared().changesScreen()) get_AssembleManager()->Update();
}

void GameApplication::customAnimationInterval() {
    if (intervalHolds_ > 0) return;
    pane::Loop::shared().setFrameInterval(get_LowEnergyModel() && !onMains() ? kSavingInterval
                                                                             : kUsualInterval);
}

// Holds are counted and their intervals are not remembered. If two loading screens overlap, the
// count goes 1, 2, 1, 0: the newest interval applies until the end, and only the release that
// reaches 0 restores the usual one.
void GameApplication::holdFrameInterval(double seconds) {
    ++intervalHolds_;
    pane::Loop::shared().setFrameInterval(seconds);
}

void GameApplication::releaseFrameInterval() {
    // Stops at zero, or a surplus release would cancel out the next hold.
    if (intervalHolds_ > 0) --intervalHolds_;
    customAnimationInterval();
}

unsigned GameApplication::PlaySound(const char* name, bool loop) {
    // The qualified name is needed; the plain one would call this method again without end.
    return GameSound::PlaySound(name, loop);
}

void GameApplication::enterBackground() {
    pane::Loop::shared().stopAnimating();
    pane::TextureStore::shared().removeUnused(); // the phone ends programs with much memory first
    pane::Audio::pause();
    saveChangedProfile(); // the phone may end a hidden game
    hiddenSince_ = pane::Clock::seconds();
    Activity::shared().PauseGame();
}

void GameApplication::enterForeground() {
    constexpr int kLongAbsence = 180; // seconds
    pane::Loop::shared().startAnimating();
    pane::Audio::resume();
    // If the player has set the clock, forward or back, all countdowns are wrong.
    const bool wasLong = std::abs(pane::Clock::seconds() - hiddenSince_) > kLongAbsence;
    // An absence of 181 seconds reads the scene anew, one of 180 does not; a clock set back by an
    // hour counts as 3600.
    if (wasLong && get_MainGameScene()) get_MainGameScene()->readAnew();
}

void GameApplication::DelayEndGame(int seconds) {
    callLater(float(seconds), [] { pane::Loop::shared().end(); });
}

void GameApplication::exitCleanUp() {
    Activity::shared().LogoutGame(1);
    FileUtils& files = *FileUtils::sharedFileUtils();
    closeFileCache();
    pane::Loop::shared().setNativeTouchDispatcher(nullptr);
    saveProfile();
    forgetMainGameScene(get_MainGameScene());
    set_LeadPlayer(nullptr);
    ClearSceneDirectory();
    QVSubjectFactory::ClearAllFactory();
    releaseAnchorFrames();
    UIMgr::endGame();
    files.ClosePak2FileSys();
    get_AssembleManager()->Destroy();
    // Both waits precede the destruction of the translations, which the loading may still use.
    waitForLanguage();
    waitForTables(); // the thread that loads the tables reads the translations
    __language_destroy();
}

} // namespace Hollowmere
