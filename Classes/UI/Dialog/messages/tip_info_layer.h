#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/messages/notice_page.h"

namespace Hollowmere {

/** The only tip: a notice for some seconds, or a waiting message until the answer arrives. */
class TipInfoLayer : public CommonLayer {
public:
    static constexpr unsigned kUntilClosed = 600;

    TipInfoLayer();
    /** 0 seconds means no time limit. A blocking tip takes all touches and the back key. Any other
     *  tip is closed by the back key, which also reaches the dialog below. */
    static TipInfoLayer* create(const char* text, unsigned seconds, bool block);
    /** A blocking message until the server has answered: the back key does not close it. */
    static void hold(const char* text);
    /** A notice that answers a tap. It is shown at once, over signs. A notice that waits comes
     *  afterwards, or is dropped when it tells what came before. */
    static void answer(const char* text, unsigned seconds, bool dropsWaiting = false);
    static void closeTip();
    /** Ends this notice if it is still shown or waits. A blocking tip stays. */
    static void withdraw(const char* text);
    /** Whether there is a tip, which may still wait for its turn. */
    static bool isOpen() { return s_pSharedTipInfo && s_pSharedTipInfo->running(); }
    /** Whether a blocking tip is shown. */
    static bool Blocks();
    /** Whether the notice has just been created and was not seen yet. */
    static bool isNew();
    /** Whether the notice has been in view only for a moment. */
    static bool isBeingRead();
    /** Releases the tip at the end of the game. */
    static void purgeData();

    virtual bool init(const char* text, unsigned seconds);
    using CommonLayer::init;
    bool setConentData(const char* text);
    virtual void updateContentSize() {}
    void onCloseLayer();
    void keyBack() override {
        if (!holds_) onCloseLayer();
    }
    void update(float seconds) override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    static pane::Own<TipInfoLayer> s_pSharedTipInfo;

    void queue(const char* text, unsigned seconds);
    void place();
    bool findPages();
    void showNext();

    NoticePage page_;
    float secondsLeft_ = -1;
    float secondsSeen_ = 0;
    bool isNew_ = false;
    bool answers_ = false;
    bool holds_ = false;
};

} // namespace Hollowmere
