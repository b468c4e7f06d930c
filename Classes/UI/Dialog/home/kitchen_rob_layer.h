/*
 * Declares the list of kitchens to raid and the cell for one target. The layer receives the
 * targets and passes one to each cell; a cell keeps the player's name for looking at that player,
 * but asks for a raid by its row.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Dialog/home/food_counters.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/rules/home_functions.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class CommonPageScroll;
struct KitchenRobUnitInfo;
struct NetPacket_KitchenRobUnitList;
// The fixed underlying type lets the enum be passed by value without its full definition, and it
// must agree with that definition.
enum TimePoolClassify : int32_t;

/** A neighbour's kitchen and the materials that can be taken. */
class CHomeKitchenRobUnitLayer : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetTargetUnitInfo(const KitchenRobUnitInfo& target);

private:
    void btnIco(pane::Object*);
    void btnRob(pane::Object*);

    // Set by SetTargetUnitInfo, so btnIco has a name only after the cell was filled.
    pyx_singlebyte::XString player_;
    pane::Weak<pane::Sprite> face_;
    pane::Weak<CTTFLabel> name_, level_;
    pane::Weak<IconValueCtl> loot_;
    // Both lie in the same place, so at most one of them is shown.
    pane::Weak<pane::Node> closed_, raided_;
    pane::Weak<CMenuTTFLabel> rob_;
};

/** Raids on other kitchens, and the protection of the player's own kitchen. */
class CHomeKitchenRobLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeKitchenRobLayer() { m_nNewbieGuideId = 40; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    // Replaces the shown targets and makes a pending second tap start over.
    void FillTargetUnitList(const NetPacket_KitchenRobUnitList& list);

private:
    void btnAvoidWarCallback(pane::Object*);
    void btnRefreshTarget(pane::Object*);
    void onKitchenChanged(HomeKitchenEvent, FoodMaterialClassify, int, ValueChangedEvent);
    void onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value, int change,
                           const pyx_singlebyte::XString& name, ValueChangedEvent);
    // Called by timer events and also directly by update; timers other than the two of the kitchen
    // have no effect.
    void OnTimerCallback(TimePoolClassify timer, int seconds, int);
    void update();
    void showRaidsLeft();

    FoodCounters food_;
    pane::Weak<CommonPageScroll> targets_;
    pane::Weak<CTTFLabel> raidsLeft_;
    std::array<pane::Weak<CMenuTTFLabel>, 2>
        prices_;                   // buttons: to close the kitchen, for new targets
    pane::Weak<pane::Node> close_; // closes the player's own kitchen
    // Clocks, unlike the plain node closed_ of a cell. Each is visible only while its timer runs.
    pane::Weak<TimeCountCtl> closed_, peace_;
    // In order: kitchen, home functions, timers. The last stays empty if the hero has no time
    // pool.
    std::array<PYX::Subscription, 3> subscriptions_;
};

} // namespace Hollowmere
