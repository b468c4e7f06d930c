#pragma once

#include "engine/node.h"
#include "framework/xstring.h"

#include <deque>

namespace Hollowmere {

/** Plays the large effects of the main screen one after the other, so that no sign covers another.
 *
 *  The hero himself plays the effect of a new level, at once. It takes the place of the one that is
 *  playing then, which tells of the deed that has brought the level. */
class EffectQueue {
public:
    void setStage(pane::Node* stage) { stage_ = stage; }
    /** Plays the effect as soon as there is room. One that is playing already starts again. */
    void add(const pyx_singlebyte::XString& file, float scale);
    void makeRoomForLevel();
    /** Takes the present effect away; it returns if it was hardly seen. */
    void wait();
    void update(float seconds);
    bool isPlaying() const { return levelLeft_ > 0 || (stage_ && !stage_->children().empty()); }

private:
    struct Effect {
        pyx_singlebyte::XString file;
        float scale = 1;
    };

    void play(const Effect& effect);

    pane::Weak<pane::Node> stage_;
    Effect current_;
    std::deque<Effect> waiting_;
    float shown_ = 0;     // seconds of the current effect
    float levelLeft_ = 0; // seconds until the effect of a new level ends
};

} // namespace Hollowmere
