/*
 * Covers a screen while files and textures load, and asks a wait condition on each update whether
 * it may go. createIn installs everythingLoaded as that condition; createAlways replaces it with
 * one that is never true. s_SetLoading keeps the single current layer in s_pLoading and removes
 * the one before it. Once the condition holds, update takes the layer off the screen, calls the
 * listeners and then reports to GameScenes.
 */
#include "Classes/UI/Dialog/loading/loading_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/loading_tips.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/application/game_application.h"
#include "Classes/application/later.h"
#include "Classes/files/cache_file_utils.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/data_file.h"
#include "framework/path.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr double kFrameInterval = 0.1; // leaves processor time to the loading threads

bool everythingLoaded(int& done, int& total) {
    const QVCacheFileUtils* cache = GameContent::shared()->get_FileCache();
    // Queued files are checked first, as the texture counts alone could look complete while files
    // are still waiting. In that case done and total keep the caller's values.
    if (cache && cache->hasQueuedFiles()) return false;
    const pane::TextureStore::Report report = pane::TextureStore::shared().report();
    done = report.held;
    total = report.total;
    // Nothing to load, 0 of 0, counts as finished.
    return report.held == report.total;
}

} // namespace

const LayoutNeeds LoadingLayer::kNeeds = NeedsOf<LoadingLayer>("ui/config/ui_config_loading.xml")
                                             .part(90010, &LoadingLayer::spinner_)
                                             .part(90004, &LoadingLayer::tipLabel_)
                                             .part(90020, &LoadingLayer::place_);
pane::Own<LoadingLayer> LoadingLayer::s_pLoading;

LoadingLayer* LoadingLayer::createIn(pane::Node* screen) {
    auto* loading = makeFromLayout<LoadingLayer>(screen);
    if (loading) loading->m_waitCondition = everythingLoaded;
    return loading;
}

LoadingLayer* LoadingLayer::create(const char* text, int) {
    LoadingLayer* loading = createIn(pane::Loop::shared().runningScreen());
    if (!loading) return nullptr;
    loading->text_ = text;
    loading->setTips();
    s_SetLoading(loading);
    return loading;
}

LoadingLayer* LoadingLayer::goOnAbove(pane::Node& screen, const LoadingLayer* before) {
    LoadingLayer* loading = before ? createIn(&screen) : nullptr;
    if (!loading) return nullptr;
    // Advice and picture are copied before s_SetLoading runs, since that call may release the
    // layer they come from.
    if (before->tipLabel_) SetText(loading->tipLabel_, before->tipLabel_->text().c_str());
    if (before->place_ && before->place_->texture())
        loading->showPicture(*before->place_->texture());
    s_SetLoading(loading);
    return loading;
}

LoadingLayer* LoadingLayer::createAlways(const char* text, int seconds) {
    LoadingLayer* loading = create(text, seconds);
    if (loading) loading->m_waitCondition = [](int&, int&) { return false; };
    return loading;
}

void LoadingLayer::s_SetLoading(LoadingLayer* loading) {
    // The static already holds the new layer when the old one is removed, so code that runs during
    // the removal sees the new one as current. The local owner keeps the old layer alive until
    // then.
    const pane::Own<LoadingLayer> before = std::exchange(s_pLoading, loading);
    if (before) before->removeFromParent();
}

bool LoadingLayer::initAfterCreate() {
    if (!tips_.load()) return false;
    if (place_ && place_->texture()) showPicture(*place_->texture());
    scheduleUpdate();
    if (spinner_) spinner_->run(pane::Forever::create(pane::rotateBy(2, 360)));
    return true;
}

void LoadingLayer::enter() {
    CommonLayer::enter();
    // Paired with the release in exit, so the slower frames end with the layer, whichever way it
    // is removed.
    GameApplication::shared()->holdFrameInterval(kFrameInterval);
}

void LoadingLayer::exit() {
    GameApplication::shared()->releaseFrameInterval();
    CommonLayer::exit();
    // Always called, also when the scene was removed, because steps may be waiting for it.
    callLater(0, [] { GameScenes::shared()->onLoadingEnded(); });
}

void LoadingLayer::setTips() {
    SetText(tipLabel_, tips_.random());
}

void LoadingLayer::showPlace(const XString& sceneFile) {
    XString path;
    path.Format("ui/image/zone/%s.jpg", _pyxFileGetTitleA(sceneFile).c_str());
    pane::Texture* view =
        place_ && hasDataFile(path) ? pane::TextureStore::shared().load(path) : nullptr;
    if (view) showPicture(*view);
}

void LoadingLayer::showPicture(pane::Texture& view) {
    if (!place_) return;
    place_->setTexture(&view);
    const pane::Size screen = pane::Loop::shared().visibleSize(), picture = place_->contentSize();
    // The larger ratio makes the picture cover the screen without gaps and keeps its proportions.
    // A picture of 1000 x 750 on a screen of 1500 x 900 is scaled by 1.5, not 1.2, and becomes
    // 1500 x 1125; the extra height lies outside the screen.
    place_->setScale(std::max(screen.width / picture.width, screen.height / picture.height));
}

void LoadingLayer::update(float) {
    // A condition that doesn't set the two numbers leaves 0 of 100, and the listeners then get
    // these.
    int done = 0;
    int total = 100;
    if (!m_waitCondition(done, total)) return;
    const pane::Own<LoadingLayer> held = this; // a listener may replace this layer
    setVisible(false);
    unscheduleUpdate();
    // s_pLoading still owns the layer after this. That is why isShown also asks whether it is
    // running, and why goOnAbove can be given a layer that has ended.
    removeFromParent();
    m_finishedEvent(done, total);
    m_finishedEvent.clear();
    // The removal above runs exit, which queues a further call, so onLoadingEnded is called twice
    // for a normal end.
    GameScenes::shared()->onLoadingEnded();
}

} // namespace Hollowmere
