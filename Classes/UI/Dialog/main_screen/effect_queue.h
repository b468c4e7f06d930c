#pragma once

#include "engine/node.h"
#include "framework/xstring.h"

#include <deque>

namespace Hollowmere {

/** Plays the large effects of the main screen one after the other, so that no sign covers another.
 *
 *  A new level is celebrated alone: it takes the place of the effect that is playing then, which
 *  tells of the deed that has brought the level. */
class EffectQueue {
public:
    void setStage(pane::Node* stage) { stage_ = stage; }
    /** Plays the effect as soon as there is room. One that is playing already starts again. */
    void add(const pyx_singlebyte::XString& file, float scale);
    /** While a new level is celebrated, or is about to be, nothing else is played. */
    void setCelebrating(bool celebrating);
    bool isCelebrating() const { return celebrating_; }
    /** Takes the present effect away; it returns if it was hardly seen. */
    void wait();
    void update(float seconds);
    bool isPlaying() const { return celebrating_ || (stage_ && !stage_->children().empty()); }

private:
    struct Effect {
        pyx_singlebyte::XString file;
        float scale = 1;
    };

    void play(const Effect& effect);

    pane::Weak<pane::Node> stage_;
    Effect current_;
    std::deque<Effect> waiting_;
    float shown_ = 0; // seconds of the current effect
    bool celebrating_ = false;
};

} // namespace Hollowmere
