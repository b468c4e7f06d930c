/*
 * Fills the kitchen page: food counters, notes on where recipes are sold, and a list with a card
 * for each recipe in the attribute table. The order of the cards is fixed by update when the page
 * opens, while kitchen and backpack events only refresh what the cards show. Those events are
 * ignored while the page is hidden, so setVisible has to bring everything up to date before it
 * appears. Other methods lead on to the raids and the food dialog or turn to the page of a given
 * recipe.
 */
#include "Classes/UI/Dialog/home/kitchen_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/recipe_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// Counts the scrolls of this recipe in the backpack. A missing hero, backpack or scroll item
// counts as 0, so the recipe is then shown as one the player does not have.
int scrollsOf(const RecipeAttribute& recipe) {
    const auto backpack = leadHero() ? leadHero()->get_Wallet(Wallet_Backpack) : nullptr;
    ItemAttribute* scroll = theAtt.Find<ItemAttribute>(recipe.guidRecipe);
    return backpack && scroll ? backpack->NumOfItem(scroll) : 0;
}

} // namespace

const LayoutNeeds CHomeKitchenLayer::kNeeds =
    NeedsOf<CHomeKitchenLayer>("ui/config/home/ui_config_home_kitchen.xml")
        .part(14301, &CHomeKitchenLayer::food_)
        .part(14310, &CHomeKitchenLayer::recipes_)
        .part(14311, &CHomeKitchenLayer::raids_)
        .part(14313, &CHomeKitchenLayer::onlyElixirs_)
        .part(14314, &CHomeKitchenLayer::elixirs_)
        .part(14312, &CHomeKitchenLayer::empty_)
        .part(14315, &CHomeKitchenLayer::shops_)
        .callback("Rob", &CHomeKitchenLayer::btnRobCallback)
        .callback("Food", &CHomeKitchenLayer::btnFoodCallback);

bool CHomeKitchenLayer::initAfterCreate() {
    if (const auto home = heroSubject<QVHomeSubject>())
        ofKitchen_ = home->KitchenChanged.subscribe({this, &CHomeKitchenLayer::onKitchenChanged});
    const auto backpack = leadHero() ? leadHero()->get_Wallet(Wallet_Backpack) : nullptr;
    if (backpack)
        ofBackpack_ = backpack->WalletChanged.subscribe({this, &CHomeKitchenLayer::OnGoodsChanged});
    update();
    return true;
}

/** While the dialog is hidden, changes are not shown; it is updated when it opens. */
void CHomeKitchenLayer::setVisible(bool shown) {
    // Only the change from hidden to shown updates, and it does so before the base class shows the
    // page, so no old values appear.
    if (shown && !visible()) update();
    CommonFullScreenFuncLayer::setVisible(shown);
}

void CHomeKitchenLayer::update() {
    const auto home = heroSubject<QVHomeSubject>();
    // Without a home, or without data for this function, the layout for elixirs alone is shown in
    // place of the pair with raids.
    const bool hasRaids = home && home->GetHomeFuncData(HomeFunc_Raids);
    SetShown(raids_.get(), hasRaids);
    SetShown(elixirs_.get(), hasRaids);
    SetShown(onlyElixirs_.get(), !hasRaids);
    showFood(food_);
    showShops();
    sortRecipes();
    updateRecipes();
}

/** Where recipes are sold; both places open at the same level. */
void CHomeKitchenLayer::showShops() {
    const int level = GhostMarketLevel();
    const auto hero = leadHero();
    // Without a hero the shops count as closed, and both texts name the level.
    const bool areOpen = hero && hero->get_Level() >= level;
    const XString later = PYX::FormatTranslated("%d级起，鬼市有菜谱", level);
    SetText(shops_, areOpen ? TR("鬼市和雾港有新菜谱") : later.c_str());
    SetText(empty_, areOpen ? XString(TR("还没有菜谱，去镇上的摊子看看吧。"))
                            : TR("还没有菜谱。") + later + "。");
}

/** Only when the page appears: a card that moved later would put another one below the finger. */
void CHomeKitchenLayer::sortRecipes() {
    sorted_.clear();
    for (const auto& recipe : theAtt.List<RecipeAttribute>().Records())
        sorted_.push_back(recipe.get());
    // The partition is stable, so both groups keep the order of the table: with scrolls for B and
    // D, the list A, B, C, D becomes B, D, A, C.
    std::stable_partition(sorted_.begin(), sorted_.end(),
                          [](const auto* recipe) { return scrollsOf(*recipe) > 0; });
}

void CHomeKitchenLayer::updateRecipes() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    // Shown when no recipe has a scroll; the outlines are listed all the same.
    SetShown(empty_.get(),
             std::ranges::none_of(sorted_, [](const auto* recipe) { return scrollsOf(*recipe); }));
    fillList<RecipeCtl>(recipes_.get(), sorted_, [&home](RecipeCtl& cell, const auto* recipe) {
        // The order must match that of Kitchen.Materials, because both are read with the same
        // index below.
        const uint32_t needs[] = {recipe->water, recipe->rice, recipe->veg, recipe->fish,
                                  recipe->meat};
        const int count = scrollsOf(*recipe);
        cell.initData(recipe);
        cell.setRecipeCounts(unsigned(count));
        // Marks each material on its own, so the card shows which one is short; the next call
        // judges the recipe as a whole.
        for (int i = 0; i < RecipeCtl::kMaterials; ++i)
            cell.setValidMaterial(i, home->Kitchen.Materials[size_t(i)] >= needs[i]);
        cell.setVailedCook(home->Kitchen.HasMaterials(*recipe));
        // A card whose last scroll is gone keeps its place until the page is opened again, but
        // loses its button and turns into an outline.
        cell.setDirecctBtnVisible(count > 0);
        cell.setKnown(count > 0);
    });
}

void CHomeKitchenLayer::setRecipe(unsigned recipe) {
    if (!recipes_) return;
    // The walk ends at the first row that yields no recipe card. Row 7 with 3 cards per page gives
    // page 2, counted from 0; an unknown recipe leaves the page as it is.
    for (unsigned row = 0; auto* cell = dynamic_cast<RecipeCtl*>(recipes_->getUnit(row)); ++row)
        if (cell->recipe() == recipe)
            return recipes_->setChoosedPageIndex(row / recipes_->getUnitCountsPerGridPage(), false,
                                                 true);
}

void CHomeKitchenLayer::onKitchenChanged(HomeKitchenEvent, FoodMaterialClassify, int,
                                         ValueChangedEvent) {
    if (!visible()) return;
    showFood(food_);
    updateRecipes();
}

void CHomeKitchenLayer::OnGoodsChanged(QVWallet*, WalletEvent event, int, ValueChangedEvent) {
    // Other wallet events do not touch the cards. The order is not sorted anew here either.
    if (visible() && event == Wallet_SlotChanged) updateRecipes();
}

void CHomeKitchenLayer::btnCloseCallback(pane::Object* sender) {
    const auto home = heroSubject<QVHomeSubject>();
    // The main screen learns on closing whether something can be cooked now, as the materials may
    // have changed in the meantime.
    if (CMainGameLayer* display = mainScreen(); display && home)
        display->SetCokeAnimate(home->testCanCook());
    CommonFullScreenFuncLayer::btnCloseCallback(sender);
}

void CHomeKitchenLayer::btnRobCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openKitchenRobDialog();
}

/** Opens the page of the first dish in the backpack. */
void CHomeKitchenLayer::btnFoodCallback(pane::Object*) {
    constexpr int kBestFood = 7;
    const auto hero = leadHero();
    if (!hero) return;
    // Passed on as -1 if no dish fits, so the dialog is opened even with an empty backpack.
    int page = -1;
    for (const auto& goods : hero->get_AllGoods(Wallet_Backpack)) {
        const auto* food = dynamic_cast<Item_Foods_Effector*>(goods->Attribute->Effector.get());
        // Goods that are not food, kinds from 4 up and levels above 7 are passed over. A dish of
        // kind 2 and level 7 opens page 2, one of level 8 does not count.
        if (!food || food->Classify >= 4 || int(food->Lev) > kBestFood) continue;
        page = int(food->Classify);
        break;
    }
    CMainGameLayer* display = mainScreen();
    if (display && !display->openFoodsDialog(page)) refuse(TR("功能尚未开放"));
}

} // namespace Hollowmere
