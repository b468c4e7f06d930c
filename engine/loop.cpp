#include "engine/loop.h"

#include "engine/app.h"
#include "engine/canvas.h"
#include "engine/file_utils.h"
#include "engine/motion_runner.h"
#include "engine/notices.h"
#include "engine/sheet.h"
#include "engine/texture.h"

#include <algorithm>
#include <malloc.h>

namespace pane {

namespace {
Loop* current = nullptr; // never destroyed at exit: nodes may outlive static objects
}

Loop::Loop()
    : view_(std::make_unique<View>()), timers_(std::make_unique<Timers>()),
      motions_(std::make_unique<MotionRunner>()) {}

Loop::~Loop() = default;

Loop& Loop::shared() {
    if (!current) current = new Loop;
    return *current;
}

void Loop::reset() {
    if (!current) return;
    if (!current->ended_) current->purge();
    current->setNativeTouchDispatcher(nullptr);
    drainReleasePool();
    // Code that runs while the old loop is destroyed already finds the new one.
    delete std::exchange(current, new Loop);
    drainReleasePool();
}

void Loop::run(Screen* first) {
    push(first);
}

void Loop::replace(Screen* screen) {
    if (!screen || runsNext(screen)) return;
    if (!screens_.empty()) {
        leaving_.push_back(screens_.back());
        screens_.pop_back();
    }
    push(screen);
}

void Loop::replaceAll(Screen* screen) {
    if (!screen) return;
    for (Own<Screen>& waiting : std::exchange(screens_, {}))
        if (waiting != screen) leaving_.push_back(std::move(waiting));
    push(screen);
}

void Loop::push(Screen* screen) {
    if (!screen || runsNext(screen)) return;
    std::erase(leaving_, Own<Screen>(screen)); // a screen that was about to be removed is reused
    screens_.push_back(screen);
}

void Loop::pop() {
    if (screens_.empty()) return;
    leaving_.push_back(screens_.back());
    screens_.pop_back();
    if (screens_.empty()) end();
}

bool Loop::runsNext(const Screen* screen) const {
    return !screens_.empty() && screens_.back() == screen;
}

void Loop::changeScreen() {
    const auto next = [&] { return screens_.empty() ? nullptr : screens_.back().get(); };
    if (running_ == next() && leaving_.empty()) return;
    const Own<Screen> old = running_;
    if (old && old != next() && old->running()) old->exit();

    // `exit` and `cleanup` may ask for yet another screen.
    for (const Own<Screen>& screen : std::exchange(leaving_, {})) {
        screen->cleanup();
        screen->keepForThisFrame();
    }
    if (running_ == next()) return;
    running_ = next();
    if (running_) running_->enter();
}

void Loop::setNativeTouchDispatcher(qkNativeTouchDispatcher* dispatcher) {
    if (dispatcher_ == dispatcher) return;
    const Own<qkNativeTouchDispatcher> old = std::exchange(dispatcher_, dispatcher);
    view_->setDispatcher(dispatcher);
    if (!old) return;
    old->handleTouchesCancel(0, nullptr, nullptr, nullptr);
    old->keepForThisFrame();
}

void Loop::setFrameInterval(double seconds) {
    frameInterval_ = seconds;
}

void Loop::startAnimating() {
    skipsTime_ = !animating_;
    animating_ = true;
}

/** Without this, the allocator keeps freed memory in the process. */
static void giveMemoryBack() {
#if defined(__GLIBC__)
    malloc_trim(0);
#elif defined(M_PURGE)
    mallopt(M_PURGE, 0);
#endif
}

void Loop::purgeCachedData() {
    TextureStore::shared().removeUnused();
    FileUtils::sharedFileUtils()->purgeCachedEntries();
    giveMemoryBack();
}

void Loop::pass(float seconds) {
    if (ended_) return;
    if (endRequested_) {
        purge();
        drainReleasePool();
        return;
    }
    if (!animating_) return;

    if (running_) presentMessageBoxes();
    if (std::exchange(skipsTime_, false)) seconds = 0;
    const float scaled = seconds * timers_->timeScale();
    motions_->step(scaled);
    timers_->step(scaled);
    TextureStore::shared().deliver();
    changeScreen();
    draw();
    drainReleasePool();
}

void Loop::setMargins(Node* margins) {
    margins_ = margins;
}

void Loop::draw() {
    const unsigned files = Texture::filesLoaded();
    const bool expectsPictures = std::exchange(filesSeen_, files) != files;
    Canvas::shared().frame(expectsPictures, [this] { visitAll(); });
}

void Loop::visitAll() {
    Canvas& canvas = Canvas::shared();
    canvas.pushClip({visibleOrigin(), visibleSize()}); // the design, without the bars around it
    if (running_) running_->visit();
    canvas.popClip();
    if (margins_) margins_->visit();
}

void Loop::purge() {
    ended_ = true;
    timers_->unscheduleAll();
    if (dispatcher_) dispatcher_->handleTouchesCancel(0, nullptr, nullptr, nullptr);
    if (App* app = App::shared()) app->exitCleanUp();

    if (running_ && running_->running()) running_->exit();
    running_ = nullptr;
    margins_ = nullptr;
    std::vector<Own<Screen>> screens = std::exchange(screens_, {});
    for (Own<Screen>& screen : std::exchange(leaving_, {})) screens.push_back(std::move(screen));
    for (const Own<Screen>& screen : screens) screen->cleanup();
    screens.clear();
    timers_->unscheduleAll();
    motions_->removeAll();
    purgeCachedData();
}

} // namespace pane
