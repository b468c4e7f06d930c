/*
 * Declares the window that describes one building and offers to improve it or to enter it. It is
 * created once and then pointed at a building with setFuncData, which may be called again to
 * refresh the view. It sends no request itself; raiseButton gives other code access to the button.
 */
#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/yard_layer.h"
#include "Classes/att/classify.h"
#include "Classes/rules/home_functions.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;

/** A building: its level, and the cost and the gains of the next one. */
class HomeFuncPopupLayer : public YardPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** Returns false for an invalid building. */
    bool setFuncData(HomeMainFuncClassify building);
    HomeMainFuncClassify building() const { return building_; }
    const CMenuTTFLabel* raiseButton() const;

private:
    void showButtons(bool enters, bool raises);
    void showWay(int level, int goal);
    float showView(HomeMainFuncClassify building);
    void OnMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);

    // Home_Whole stands for no building: the value before the first successful setFuncData and
    // after a failed one.
    HomeMainFuncClassify building_ = Home_Whole;
    // The level last shown, compared on the next setFuncData to notice a finished improvement.
    int level_ = 0; // of the building
    pane::Weak<CTTFLabel> name_, cost_, time_, mostRest_, next_, steps_;
    LayoutFormat mostRestFormat_;
    pane::Weak<CProgressTimer> way_;
    pane::Weak<pane::Node> view_, frame_, buttons_, price_;
    pane::Weak<CMenuTTFLabel> raise_, enter_;
    pane::Weak<IconValueCtl> money_, ingots_;
    PYX::Subscription ofMoney_;
};

} // namespace Hollowmere
