#pragma once

#include "Classes/UI/Controller/second_tap.h"
#include "engine/node.h"

#include <cstdint>
#include <map>
#include <vector>

/** How far a finger may move and still click, in the points that the dispatcher receives. */
extern float c_fSlidingDistance;

/** Recognises gestures in raw touches and sends them to nodes.
 *
 *  It follows two fingers, each in its own slot. The node that accepts a press or a slide is
 *  captured: it gets the later events of that gesture first, and a leave event when the gesture
 *  ends or another node takes it over. Observers get the events of their mask before all nodes. If
 *  an observer accepts a key, nobody else gets it, so that the back key closes one thing at a
 *  time. */
class HollowmereTouchDispatcher : public qkNativeTouchDispatcher {
public:
    static HollowmereTouchDispatcher* create();
    bool init();

    void handleTouchesBegin(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesMove(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesEnd(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesCancel(int count, int ids[], float xs[], float ys[]) override;
    void handleKeypad(int key) override;
    void hookEvents(pane::Node* node, unsigned mask) override;
    void unhookEvents(pane::Node* node) override;
    /** Sends clicks that were delayed for a double click, and long presses. */
    void update(float) override;
    /** Whether a finger that has pressed the node still lies there. */
    bool holds(const pane::Node& node) const;
    /** The node that a click at that point reaches, or null. Frames take presses, but no clicks. */
    static pane::Node* nodeAt(pane::Vec2 point, unsigned event = kTouchClick);

private:
    struct TouchInfo {
        float x = 0, y = 0;
        int id = 0;
        int index = 0;
        unsigned state = 0; // the last event; 0 when idle
        int64_t time = 0;   // time of the last change, in milliseconds
        bool isDown = false;
        pane::Own<pane::Node> captured;
        pane::Own<pane::Touch> touch;
    };
    struct Observer {
        pane::Own<pane::Node> node;
        unsigned mask;
    };
    enum class Start { Screen, Captured };
    static constexpr int kFingers = 2, kKeySlot = 2;

    TouchInfo* slotOf(int id);
    void begin(TouchInfo& slot, pane::Vec2 point);
    void move(TouchInfo& slot, pane::Vec2 point);
    void end(TouchInfo& slot, pane::Vec2 point);
    void cancel(TouchInfo& slot);
    template <class Handle>
    void eachTouch(int count, const int ids[], Handle handle);

    void invokeTouchEvent(Start start, TouchInfo& slot, unsigned event);
    void invokeTouchEvent(Start start, TouchInfo& slot, unsigned event, pane::Vec2 point);
    void deliver(pane::Node& start, TouchInfo& slot, unsigned event);
    /** Returns whether an observer takes the event. */
    bool tellObservers(pane::Vec2 point, unsigned event);
    void capture(TouchInfo& slot, pane::Node* taker);
    void leave(TouchInfo& slot);
    pane::Own<pane::Node> letGo(TouchInfo& slot);

    TouchInfo slots_[kFingers + 1];
    std::map<int, int> slotOfId_; // entries are never removed: the first two ids own the slots
    std::vector<Observer> observers_;
    Hollowmere::SecondTap secondTap_;
    bool scheduled_ = false;
};
