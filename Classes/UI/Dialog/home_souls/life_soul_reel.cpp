/*
 * Turns a loop of symbol sprites upwards, one step per timer call, and brings a chosen symbol to
 * rest in the window. After init has built the sprites, a roll begins in setData, which slows down
 * by a computed amount, or in setDataInfinite, which keeps its speed until setInfiniteEndIndex has
 * given it an end. Both shift the sprites through move, which keeps symbols_ ordered so that its
 * front is the one in the window. halt ends either kind of roll and also cancels a start that is
 * still waiting.
 */
#include "Classes/UI/Dialog/home_souls/life_soul_reel.h"

#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/application/config.h"
#include "Classes/application/sound.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "engine/texture.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

namespace {

constexpr float kStep = 0.1f; // seconds
constexpr int kStartMotion = 1;

} // namespace

void LifeSoulCasinoUnitCtl::init(float ticks) {
    constexpr float kNoTicks = 0.001f;
    height_ = contentSize().height;
    // setData divides by ticks_, so a value near zero is refused; without symbols, prepare then
    // keeps the reel from turning.
    if (std::fabs(ticks) < kNoTicks || height_ <= 0) return;
    ticks_ = ticks;
    for (int symbol = 0; symbol < LifeSoulPull::kSymbols; ++symbol) {
        const auto path = numberedPicture(Picture_LifeSoul, symbol);
        pane::Texture* picture = path.IsEmpty() ? nullptr : pane::TextureStore::shared().load(path);
        if (!picture) continue;
        pane::Sprite* sprite = pane::Sprite::create(picture);
        addChild(sprite, 0, symbol);
        symbols_.push_back(sprite);
    }
    layOut();
}

/** Stops all actions. */
bool LifeSoulCasinoUnitCtl::prepare() {
    halt();
    layOut();
    return symbols_.size() > 1;
}

bool LifeSoulCasinoUnitCtl::setData(int endSymbol, float delay) {
    constexpr int kTurns = 3;
    if (!prepare() || !childByTag(endSymbol)) return false;
    const int count = int(symbols_.size());
    const int way = (endSymbol - symbols_.front()->tag() + count) % count;
    end_ = endSymbol;
    // Three full turns plus the way to the end symbol, less half a symbol. With 8 symbols, 6 in
    // front and 1 wanted, way is (1 - 6 + 8) % 8 = 3 and the distance 3 + 24 - 0.5 = 26.5 heights.
    left_ = (float(way + kTurns * count) - 0.5f) * height_;
    // Steps of ticks_, ticks_ - 1, ... 1 times slowing_ add up to left_. For 2650 points and 50
    // ticks, slowing_ is about 2.08 and the first step about 104 points.
    slowing_ = 2 * left_ / (ticks_ * (ticks_ + 1));
    speed_ = ticks_ * slowing_;
    start(delay, &LifeSoulCasinoUnitCtl::beginSlowing);
    return true;
}

void LifeSoulCasinoUnitCtl::setDataInfinite(float delay) {
    if (!prepare()) return;
    speed_ = ticks_;
    end_ = kNone;
    start(delay, &LifeSoulCasinoUnitCtl::beginEven);
}

// Must follow setDataInfinite, which resets end_ to kNone. The delay is counted down only by the
// timer, so it begins when the reel starts to turn, not at this call.
void LifeSoulCasinoUnitCtl::setInfiniteEndIndex(int endSymbol, float delay) {
    end_ = endSymbol;
    stopDelay_ = delay;
    left_ = 0;
}

void LifeSoulCasinoUnitCtl::start(float delay, void (LifeSoulCasinoUnitCtl::*begin)()) {
    if (delay <= 0) return (this->*begin)();
    auto* wait =
        pane::Sequence::create({pane::delay(delay), pane::call(pane::Link<>(this, begin))});
    wait->setTag(kStartMotion);
    run(wait);
}

void LifeSoulCasinoUnitCtl::beginSlowing() {
    schedule(&LifeSoulCasinoUnitCtl::updateSecs, kStep);
    playSound();
}

void LifeSoulCasinoUnitCtl::beginEven() {
    schedule(&LifeSoulCasinoUnitCtl::updateSecsInfinite, kStep);
    playSound();
}

void LifeSoulCasinoUnitCtl::playSound() {
    sound_ = GameSound::shared()->PlaySound(
        GameConfig::shared()->get_ConfigText("Sound/LifeSoulRoll"), true);
}

void LifeSoulCasinoUnitCtl::updateSecs(float) {
    constexpr float kSlowest = 2;
    const float way = speed_;
    left_ -= speed_;
    // The speed is not reduced to kSlowest or below: the reel must still creep through the half
    // symbol that left_ leaves out.
    if (speed_ - slowing_ > kSlowest) speed_ -= slowing_;
    move(way);
    // The tag in front decides the stop, not the distance alone; layOut then removes the small
    // overshoot of the last step.
    if (left_ >= 0 || symbols_.front()->tag() != end_) return;
    halt();
    layOut();
    listener_(this);
}

void LifeSoulCasinoUnitCtl::updateSecsInfinite(float seconds) {
    if (end_ == kNone || stopDelay_ > 0) {
        if (end_ != kNone) stopDelay_ -= seconds;
        move(speed_);
        return;
    }
    stop();
}

void LifeSoulCasinoUnitCtl::stop() {
    halt();
    rotateTo(end_);
}

/** Symbols that have left the window at the top return from below. */
void LifeSoulCasinoUnitCtl::move(float distance) {
    for (pane::Sprite* symbol : symbols_)
        symbol->setPosition({symbol->position().x, symbol->position().y + distance});
    const float loop = height_ * float(symbols_.size());
    // A step can be longer than one symbol, hence the loop. With 5 symbols of height 100, a front
    // at 150 goes to -350, just below the last one at -250.
    while (symbols_.front()->position().y >= 1.5f * height_) {
        pane::Sprite* front = symbols_.front();
        front->setPosition({front->position().x, front->position().y - loop});
        std::rotate(symbols_.begin(), symbols_.begin() + 1, symbols_.end());
    }
}

void LifeSoulCasinoUnitCtl::layOut() {
    const float middle = contentSize().width / 2;
    for (size_t i = 0; i < symbols_.size(); ++i)
        symbols_[i]->setPosition({middle, height_ / 2 - float(i) * height_});
}

/** If no symbol is given, the one in front stays. */
void LifeSoulCasinoUnitCtl::rotateTo(int symbol) {
    const auto found = std::ranges::find(symbols_, symbol, &pane::Node::tag);
    if (found != symbols_.end()) std::rotate(symbols_.begin(), found, symbols_.end());
    layOut();
}

void LifeSoulCasinoUnitCtl::halt() {
    stopMotionByTag(kStartMotion);
    unschedule(&LifeSoulCasinoUnitCtl::updateSecs);
    unschedule(&LifeSoulCasinoUnitCtl::updateSecsInfinite);
    if (sound_) GameSound::shared()->StopSound(sound_);
    sound_ = 0;
}

pane::Sprite* LifeSoulCasinoUnitCtl::getEndUnit() const {
    return symbols_.empty() ? nullptr : symbols_.front();
}

pane::Texture* LifeSoulCasinoUnitCtl::getEndIndexTexture() const {
    return symbols_.empty() ? nullptr : symbols_.front()->texture();
}

void LifeSoulCasinoUnitCtl::exit() {
    halt();
    CommonNode::exit();
}

} // namespace Hollowmere
