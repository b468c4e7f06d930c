#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

/** The one shared tip: a notice for some seconds, or a wait that is closed when the answer comes.
 */
class TipInfoLayer : public CommonLayer {
public:
    static constexpr unsigned kUntilClosed = 600;

    TipInfoLayer();
    /** Seconds 0 has no end. A blocking tip keeps touches and the back key from what lies below.
     * The back key closes any other tip too, and goes on to the dialog below. */
    static TipInfoLayer* create(const char* text, unsigned seconds, bool block);
    static void closeTip();
    /** Ends the shared tip, at the end of the game. */
    static void purgeData();

    virtual bool init(const char* text, unsigned seconds);
    using CommonLayer::init;
    bool setConentData(const char* text);
    virtual void updateContentSize() {}
    void onCloseLayer();
    void keyBack() override { onCloseLayer(); }
    void update(float seconds) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    static pane::Own<TipInfoLayer> s_pSharedTipInfo;

    float secondsLeft_ = -1;
};

} // namespace Hollowmere
