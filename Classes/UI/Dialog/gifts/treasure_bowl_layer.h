#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/unit/hero_values.h"
#include "engine/menu.h"
#include "framework/xstring.h"

#include <deque>

namespace pane {
class Finite;
}

namespace Hollowmere {

class CTTFLabel;
class IconValueCtl;
class TimeCountCtl;

/** New players throw ingots into a bowl and get more back.
 *
 *  The bowl's animation is a chain of steps, each of which starts the next; parts that the layout
 *  lacks are skipped. So it always reaches its end, which shows the prize. */
class NewbieActivityTreasureBowlLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    NewbieActivityTreasureBowlLayer() { m_nNewbieGuideId = 55; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void afterClose() override;

    void ChangeNumbers(int ingots) { returned_ = ingots; }
    void PlayAnimation();
    void RefreshTime();
    /** `records` contains "name,ingots;" for each winner. */
    void RefreshRecord(const char* records);
    void InsertNewRecord(const XString& name, int ingots);

private:
    void btnStartTreasureCallback(pane::Object*);
    void callbackNoAnswer();
    void onCurrencyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);
    void RefreshData();
    void showLastWin();
    void ResetGoldAnim();
    void showAmount(IconValueCtl* icon, int amount);
    void setRecord(float);

    void throwCoins();
    void squashBowl();
    void shakeBowl();
    void settleBowl();
    void burst();
    void harvest();
    void countUp();
    void callbackAnimEnd();

    /** Stops a part's actions and moves it to its position in the layout. */
    void reset(int tag, bool visible);
    pane::Node* part(int tag) { return NodeUtil::getDeepChildByTag(this, tag); }
    void run(pane::Node* part, const std::vector<pane::Finite*>& steps,
             void (NewbieActivityTreasureBowlLayer::*next)() = nullptr);

    pane::Weak<TimeCountCtl> time_;
    pane::Weak<pane::MenuItem> start_;
    pane::Weak<IconValueCtl> ingots_, won_;
    pane::Weak<CTTFLabel> cost_, stepsLeft_, upper_, lower_;
    std::map<int, pane::Vec2> places_; // positions in the layout
    std::deque<XString> records_;
    size_t nextRecord_ = 0;
    int returned_ = 0;
    bool plays_ = false; // the prize is shown at the end of the animation
    PYX::Subscription ofMoney_;
};

} // namespace Hollowmere
