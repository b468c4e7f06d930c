#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/rules/home_souls_rules.h"

#include <vector>

namespace pane {
class Sprite;
class Texture;
} // namespace pane

namespace Hollowmere {

/** A reel of the machine that wins life souls: symbols in a loop, one of which stands in its
 * window, which is as high as the reel.
 *
 * It turns by a step each tenth of a second, upwards: either slower and slower until its end symbol
 * stands there, or evenly until it is told to stop. */
class LifeSoulCasinoUnitCtl : public CommonNode {
public:
    using Listener = pane::Link<pane::Node*>;

    /** `ticks`: how many steps slowing down takes, and how far an even turn goes in one. */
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
    float speed_ = 0, slowing_ = 0, left_ = 0; // in points: of a step, less each step, to go
    int end_ = 0;
    float stopDelay_ = 1;
    unsigned sound_ = 0;
    Listener listener_;
};

} // namespace Hollowmere
