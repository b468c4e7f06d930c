/*
 * Declares the farm screen, which owns no game data: it reads the home subject and redraws when
 * that reports a change. The layout fills the controls, while initAfterCreate creates the four
 * windows and the subscriptions. Public methods let other code open the windows and switch the
 * smoke; the private show methods are driven by events.
 */
#pragma once

#include "Classes/UI/Dialog/home/food_counters.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/yard_layer.h"
#include "Classes/rules/home_functions.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

class CFeedChickenInfoPopup;
class CHomeFarmLandLayer;
class CHomeFishPopup;
class CHomeHuntPopup;
class CLabelSpriteCtl;
class CTTFLabel;
class QVHomeSubject;
enum TimePoolClassify : int32_t;

/** The farm: fields, the golden chicken, the river and the hills, each with a window of its own. */
class CHomeFarmLayer : public YardLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeFarmLayer() { m_nNewbieGuideId = 28; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    void openFarmlandDialog();
    void openHuntDialog();
    void OpenFishDialog();
    /** Smoke above the kitchen: something can be cooked. */
    void SetFarmAnimateVisible(bool visible);

private:
    // Indexes spots_, so the order must match the order of the controls there. Spots comes last
    // and is the number of places, 5.
    enum Spot { Fields, Chicken, River, Hills, Well, Spots };

    void btnOpenGoToKitchenCallback(pane::Object*);
    void btnOpenFriendCallback(pane::Object*);
    void btnOpenFeedInfoCallback(pane::Object*);
    void btnHuntDecTimeCallback(pane::Object*);
    void onFuncCtlClicked(pane::Node* spot);
    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value,
                           int change, const XString& name, ValueChangedEvent how);
    void onKitchenChanged(HomeKitchenEvent, FoodMaterialClassify, int, ValueChangedEvent);
    void OnTimerCallback(TimePoolClassify timer, int seconds, int);
    void hidePopups();
    void updateFuncCtls();
    void updateChickenShow(const QVHomeSubject& home);
    void showFields();
    void showField(size_t field);
    void showHatching(int seconds);
    void showTrap(int seconds);
    void feedOwnChicken();

    std::array<pane::Weak<CLabelSpriteCtl>, Spots> spots_;
    std::array<pane::Weak<pane::Sprite>, 4> crops_;
    // Entry i loads the picture for crops_[i], so both arrays must keep the same length.
    std::array<PictureRequest, 4> pictures_;
    FoodCounters food_;
    pane::Weak<CTTFLabel> feedings_;
    // Countdowns for the egg and for the trap, hidden while no time is left.
    pane::Weak<TimeCountCtl> hatching_, trap_;
    pane::Weak<pane::Node> egg_, resting_, hungry_, clearTrap_, cooking_;
    pane::Weak<CHomeFarmLandLayer> fields_;
    pane::Weak<CHomeFishPopup> fishing_;
    pane::Weak<CHomeHuntPopup> hunting_;
    pane::Weak<CFeedChickenInfoPopup> feeders_;
    // Slots 0 and 1 follow the home and the kitchen, slot 2 the timers. They stay unset without a
    // home subject.
    std::array<PYX::Subscription, 3> subscriptions_;
};

} // namespace Hollowmere
