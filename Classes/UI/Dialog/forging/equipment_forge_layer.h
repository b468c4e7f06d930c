#pragma once

#include "Classes/UI/Dialog/forging/enhancement_layer.h"
#include "Classes/UI/Dialog/forging/improved_piece.h"
#include "Classes/rules/home_functions.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CMenuTTFLabel;

/** The forge: improves worn equipment by one or five steps, for paper money and stones. */
class CEquipmentForgeLayer : public EnhancementLayer {
public:
    static const LayoutNeeds kNeeds;

    CEquipmentForgeLayer()
        : EnhancementLayer(kForgeTab, EquipSlot_FirstOrdinary, EquipSlot_LastOrdinary,
                           ItemIcon_Display) {
        m_nNewbieGuideId = 3;
    }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    enum Side { kNow, kNext, kSides };

    void updateEquipmentData() override;
    void onWornChanged(int slot) override;
    void showCost(int money, int stones);
    void showCostOfFive();
    void showNeededLevel(int level);
    void placeWayToGems();

    void btnForgeCallback(pane::Object*);
    void btnForge5TimesCallback(pane::Object*);
    void btnMineFieldCallback(pane::Object*);
    void btnGoToGemCallback(pane::Object*);
    void playForging();
    void swingHammer();
    void strike();
    void goOn(float);
    void onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int amount, int change,
                           const pyx_singlebyte::XString&, ValueChangedEvent);
    void showStones(bool fell);

    pane::Weak<ItemIconCtl> nowItem_, nextItem_;
    pane::Weak<CTTFLabel> nowStatistic_, nextStatistic_;
    std::array<pane::Weak<CTTFLabel>, kSides> levels_;
    pane::Weak<IconValueCtl> stones_, moneyCost_, stoneCost_, moneyOfFive_, stonesOfFive_;
    pane::Weak<CMenuTTFLabel> forge_, five_;
    pane::Weak<CTTFLabel> neededLevel_, wanted_;
    pane::Weak<pane::Node> oneStep_, mine_, anvil_, fiveTimes_, cost_, costPlate_, toGems_, pieces_,
        hint_;
    float left_ = 0;        // place of the main button beside the second one
    pane::Vec2 besideMine_; // place of the way to the gems beside the way to the mine
    ImprovedPiece piece_;
    int holes_ = -1; // number of holes of the shown item
    PYX::Subscription ofHome_;
};

} // namespace Hollowmere
