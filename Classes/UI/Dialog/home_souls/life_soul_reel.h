#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/rules/home_souls_rules.h"

#include <vector>

namespace pane {
class Sprite;
class Texture;
} // namespace pane

namespace Hollowmere {

/** A reel of the machine that wins life souls: a loop of symbols.
 *
 *  The reel is as high as its window, which shows one of them. It moves upwards by one step every
 *  tenth of a second: either slower and slower until its end symbol is in the window, or at a
 *  constant speed until it is stopped. */
class LifeSoulCasinoUnitCtl : public CommonNode {
public:
    using Listener = pane::Link<pane::Node*>;

    /** `ticks`: the steps of slowing down, and the distance of a constant turn in one step. */
    void init(float ticks);
    /** Slows down to that symbol, then calls the listener. False when the reel can't turn. */
    bool setData(int endSymbol, float delay);
    /** Turns at a constant speed. */
    void setDataInfinite(float delay);
    /** Stops a constant turn at that symbol, without calling the listener. */
    void setInfiniteEndIndex(int endSymbol, float delay);
    void setRollEndListener(Listener listener) { listener_ = listener; }
    /** Stops at the end symbol at once, without calling the listener. */
    void stop();

    /** The symbol in the window; null without symbols. */
    pane::Sprite* getEndUnit() const;
    pane::Texture* getEndIndexTexture() const;
    void exit() override;

private:
    static constexpr int kNone = LifeSoulPull::kSymbols;

    bool prepare();
    void start(float delay, void (LifeSoulCasinoUnitCtl::*begin)());
    void beginSlowing();
    void beginEven();
    void playSound();
    void updateSecs(float);
    void updateSecsInfinite(float seconds);
    void move(float distance);
    void layOut();
    void rotateTo(int symbol);
    void halt();

    std::vector<pane::Sprite*> symbols_; // children; the first one is in front
    float ticks_ = 0, height_ = 0;
    float speed_ = 0, slowing_ = 0, left_ = 0; // in points: step, its reduction per step, rest
    int end_ = 0;
    float stopDelay_ = 1;
    unsigned sound_ = 0;
    Listener listener_;
};

} // namespace Hollowmere
