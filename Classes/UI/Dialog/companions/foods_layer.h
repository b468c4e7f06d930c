#pragma once

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/held_press.h"
#include "Classes/rules/foods_rules.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class FoodsRoleLayer;
class QVFoodsSubject;
class TabBar;
class UnitColumn;

/** Elixirs permanently improve the hero and the companions; each statistic has a tab. */
class FoodsLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    FoodsLayer() { m_nNewbieGuideId = 58; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void SwitchTab(int tab);
    void ChooseUnit(int unit);
    /** For the click on an elixir of the present tab. */
    void onEatFoods(unsigned food);

private:
    using Unit = std::shared_ptr<QVEquipableUnit>;

    void collectFoods();
    void updateFoodsDetail();
    bool turnToNeeded();
    void tellUse();
    void eat(unsigned food);
    void eatWhileHeld(float seconds);
    void onTabSwitchFoods(pane::Object* tab);
    void onUnitChosen(const Unit&) { updateFoodsDetail(); }
    void onWalletChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent);
    void onFoodsChanged(QVFoodsSubject*, const Unit& unit, FoodsClassify kind, unsigned);

    std::array<std::array<ItemAttribute*, EatenFoods::kFoods>, EatenFoods::kKinds> foodItems_{};
    std::array<FoodsRoleLayer*, EatenFoods::kFoods> roleRows_{}; // children
    pane::Weak<UnitColumn> units_;
    pane::Weak<TabBar> tabs_;
    std::array<pane::Weak<CMenuTTFLabel>, EatenFoods::kKinds> tabLabels_;
    pane::Weak<CommonGrid> roles_;
    pane::Weak<pane::Node> furnace_;
    pane::Weak<CTTFLabel> use_;    // of the statistic
    pane::Weak<pane::Node> holds_; // the advice to hold a button
    HeldPress press_;
    int tab_ = Foods_Strenth;
    int total_ = 0; // the gain that is shown on this tab
    PYX::Subscription ofUnits_, ofBackpack_, ofFoods_;
};

} // namespace Hollowmere
