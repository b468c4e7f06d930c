#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/timers_subject.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CTTFLabel;
class CommonGrid;
class TimeCountCtl;

/** A timer in the list. A click opens the home, offers to end the timer or offers another queue. */
class TimePoolRankUnitCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    TimePoolRankUnitCtl();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setTimer(TimePoolClassify timer) { timer_ = timer; }
    void setName(const char* name);
    /** Without seconds the row is hidden: a free queue needs none. */
    void setSecs(unsigned seconds);
    /** Shows a text instead of the name and the time. */
    void setString(const char* text);
    virtual bool getEnable() const { return enabled_; }
    /** Red while the queue accepts nothing new. */
    virtual void setEnable(bool enabled);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void press();

    TimePoolClassify timer_ = TimePool_Building1;
    bool enabled_ = true;
    pane::Weak<CTTFLabel> name_, text_;
    pane::Weak<TimeCountCtl> time_;
    pane::Weak<pane::Node> canHurry_;
};

/** The building queues of the home, on the main screen. */
class CTimePoolLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void update(float) override;
    void updateAll() { updateListShow(kWholeList); }

private:
    enum : int { kWholeList = 5 };

    /** Updates one of the timers, or all. */
    void updateListShow(int timer);
    void fill(TimePoolRankUnitCtl& row, TimePoolClassify timer);
    void OnTimerChanged(TimePoolClassify timer, int seconds, int);
    void onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value, int change,
                           const XString& name, ValueChangedEvent);
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);

    pane::Weak<CommonGrid> rows_;
    std::array<PYX::Subscription, 3> subscriptions_;
};

} // namespace Hollowmere
