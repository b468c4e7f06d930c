/*
 * Declares the kitchen page, which lists recipes and reacts to changes in the kitchen and the
 * backpack. Opening it rebuilds the order of the recipes; the two event handlers refresh only the
 * content.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/home/food_counters.h"
#include "Classes/att/Forward.h"
#include "Classes/rules/home_functions.h"
#include "Classes/unit/hero_values.h"
#include "Classes/unit/wallet.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

class CTTFLabel;
class CommonPageScroll;

/** The kitchen: first the recipes in the backpack, then the outlines of recipes that the player
 *  does not have yet. */
class CHomeKitchenLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeKitchenLayer() { m_nNewbieGuideId = 29; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void btnCloseCallback(pane::Object* sender) override;
    /** Opens the page with that recipe. */
    void setRecipe(unsigned recipe);

private:
    void btnRobCallback(pane::Object*);
    void btnFoodCallback(pane::Object*);
    void onKitchenChanged(HomeKitchenEvent, FoodMaterialClassify, int, ValueChangedEvent);
    void OnGoodsChanged(QVWallet*, WalletEvent event, int slot, ValueChangedEvent);
    // Runs at creation and at each opening, and is the only caller of sortRecipes.
    void update();
    void showShops();
    void sortRecipes();
    void updateRecipes();

    FoodCounters food_;
    // Points into the attribute table and owns nothing, so the table's records must outlive this
    // layer's use of them.
    std::vector<const RecipeAttribute*> sorted_;
    pane::Weak<CommonPageScroll> recipes_;
    // The first two are shown together, the third in their place while there are no raids.
    pane::Weak<pane::Node> raids_, elixirs_, onlyElixirs_;
    pane::Weak<CTTFLabel> empty_, shops_;
    PYX::Subscription ofKitchen_, ofBackpack_;
};

} // namespace Hollowmere
