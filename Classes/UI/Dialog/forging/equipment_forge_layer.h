#pragma once

#include "Classes/UI/Dialog/forging/enhancement_layer.h"
#include "Classes/UI/Dialog/forging/improved_piece.h"
#include "Classes/UI/Dialog/forging/next_piece.h"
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
    /** Begins with the clothes of the selected fighter, for who was advised to dress him well. */
    void chooseClothes();

private:
    enum Side { kNow, kNext, kSides };

    void updateEquipmentData() override;
    void onWornChanged(int slot) override;
    WornPiece selectedPiece() const { return {unit(), chosenGoods()}; }
    void select(const WornPiece& piece);
    void enableForging(bool enabled);
    void placeButtons(bool hasPiece);
    void showCost(int64_t money, int64_t stones);
    void showNote(const pyx_singlebyte::XString& note);
    void showBlow();
    void showBlows();
    bool isAllDone() const;
    void placeWayToGems();
    void chooseNext(const std::shared_ptr<QVEquipableUnit>& wearer);
    void chooseWanted();

    void btnForgeCallback(pane::Object*);
    void btnForge5TimesCallback(pane::Object*);
    void btnMineFieldCallback(pane::Object*);
    void btnGoToGemCallback(pane::Object*);
    void blow(unsigned most);
    void strikeWhileHeld(float seconds);
    void forge(unsigned most);
    void swingHammer();
    void strike();
    void endSong(float);
    void onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int amount, int change,
                           const pyx_singlebyte::XString&, ValueChangedEvent);
    void showStones(bool fell);

    pane::Weak<ItemIconCtl> nowItem_, nextItem_;
    pane::Weak<CTTFLabel> nowStatistic_, nextStatistic_;
    std::array<pane::Weak<CTTFLabel>, kSides> levels_;
    pane::Weak<IconValueCtl> stones_, moneyCost_, stoneCost_, moneyOfFive_, stonesOfFive_;
    pane::Weak<CMenuTTFLabel> forge_, five_;
    pane::Weak<CTTFLabel> neededLevel_, note_;
    pane::Weak<pane::Node> oneStep_, mine_, anvil_, fiveTimes_, cost_, costPlate_, toGems_, pieces_,
        hint_, costOfFive_;
    float left_ = 0;        // place of the main button beside the second one
    pane::Vec2 besideMine_; // place of the way to the gems beside the way to the mine
    ImprovedPiece piece_;
    int holes_ = -1;          // number of holes of the shown item
    size_t tone_ = 0;         // of the song that the blows play
    int64_t moneyToKeep_ = 0; // while a button is held
    unsigned heldBlows_ = 0;  // since the button was pressed
    bool blowWaits_ = false;  // tapped before the last one was answered
    PYX::Subscription ofHome_, ofUnits_;
};

} // namespace Hollowmere
