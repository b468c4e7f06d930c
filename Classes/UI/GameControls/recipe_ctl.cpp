/*
 * Shows a recipe as a list cell, with its dish, what eating it gains, the materials and two
 * buttons for cooking. `initData` fills in what the recipe's record holds; the owner then reports
 * stock and possibilities through the setters, which change only the look and the buttons. Both
 * buttons end in the static `cook`, the one for ingots after a test and a question about the
 * payment. For an unknown recipe an outline replaces the dish and the first button, and a click on
 * it tells where to get the recipe.
 */
#include "Classes/UI/GameControls/recipe_ctl.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/screen_marks.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr pane::Rgb kMissing = text_colors::kBadOnPaper;

std::shared_ptr<QVHomeSubject> home() {
    // Null without a lead hero, so callers test the result before they use the kitchen.
    const auto hero = leadHero();
    return hero ? hero->get_Home() : nullptr;
}

/** In ingots, for a dish without its ingredients. */
int directPrice(const RecipeAttribute& recipe) {
    // The price grows with the level of the dish: one of level 3 costs three times `kDishPrice`. A
    // recipe without a dish gives 0.
    return recipe.Food ? HomeKitchen::kDishPrice * int(recipe.Food->Level) : 0;
}

void celebrate() {
    PlaySoundOf("Sound/Cook");
    ShowNewsEffect(News_Cooked);
}

} // namespace

const LayoutNeeds RecipeCtl::kNeeds =
    NeedsOf<RecipeCtl>("kitchen_recipe")
        .part(1, &RecipeCtl::name_)
        .part(2, &RecipeCtl::experience_)
        .part(3, &RecipeCtl::bonus_)
        .part(4, &RecipeCtl::cook_)
        .part(5, &RecipeCtl::count_)
        .part(6, &RecipeCtl::dish_)
        .part(7, &RecipeCtl::unknown_)
        .part(10, &RecipeCtl::materials_)
        .part(20, &RecipeCtl::cookDirect_)
        .callback("cook", &RecipeCtl::btnCookCallback)
        .callback("cookdirect", &RecipeCtl::btnCookDirectCallback);

bool RecipeCtl::initData(const RecipeAttribute* recipe) {
    if (!recipe) return false;
    recipe_ = recipe->ID;
    if (name_ && !recipe->Name.IsEmpty()) name_->setText(recipe->Name);
    if (recipe->Food) showGain(*recipe->Food);
    if (dish_) dish_->setItem(QVGoods::make(recipe->guidFood));
    // The order has to match the value icons from `ValueIcon_Water` on, because the loop adds the
    // index to that constant: fish has index 3 and gets `ValueIcon_Water + 3`. `setValidMaterial`
    // uses the same indices.
    const uint32_t amounts[] = {recipe->water, recipe->rice, recipe->veg, recipe->fish,
                                recipe->meat};
    for (int i = 0; i < kMaterials; ++i) {
        if (!materials_[i]) continue;
        materials_[i]->initData(ValueIconShow(ValueIcon_Water + i), int(amounts[i]));
        if (!amounts[i]) materials_[i]->setValue(0);
    }
    if (count_) count_->initData(ValueIcon_Recipes, 0);
    if (cookDirect_)
        cookDirect_->setString(PYX::FormatTranslated("%d元宝做", directPrice(*recipe)));
    return true;
}

// Takes the numbers from the row of the foods table for the effect's level. Columns 0 to 3 hold
// the gain of the statistic that `Classify` selects, column 4 the experience. An effect of another
// class shows only its own description, and without a row the labels keep their texts.
void RecipeCtl::showGain(const ItemAttribute& food) {
    static constexpr const char* kGains[] = {"气力", "身法", "灵根", "生命"};
    constexpr int kExperience = 4;
    const auto* effect = dynamic_cast<Item_Foods_Effector*>(food.Effector.get());
    if (!effect && food.Effector && bonus_) bonus_->setText(food.Effector->GetDescription());
    const FoodsAttribute* row = effect ? RowOrLast(theAtt.Foods, int(effect->Lev)) : nullptr;
    if (!row) return;
    SetText(experience_, PYX::FormatTranslated("经验 +%d", row->GetLevelValue(kExperience, 0)));
    // `Classify` is both the column and the index into `kGains`, so it is checked against the
    // array first. With 1 and a gain of 30 the text is "增加30身法"; a value outside leaves the label
    // as it is.
    if (bonus_ && effect->Classify >= 0 && effect->Classify < int(std::size(kGains)))
        bonus_->setText(PYX::FormatTranslated("增加%d%s",
                                              row->GetLevelValue(uint32_t(effect->Classify), 0),
                                              TR(kGains[effect->Classify])));
}

void RecipeCtl::setRecipeCounts(unsigned count) {
    if (!count_) return;
    // The number owned stands before the one needed: "3/1" for three recipes. With 0 the text
    // takes the colour for missing things, otherwise it returns to the colour of the layout.
    count_->setString((std::to_string(count) + "/1").c_str());
    count_->setStringColor(count ? count_->layoutColor() : kMissing);
}

void RecipeCtl::setValidMaterial(int material, bool enough) {
    IconValueCtl* value =
        material >= 0 && material < kMaterials ? materials_[material].get() : nullptr;
    if (value) value->setStringColor(enough ? value->layoutColor() : kMissing);
}

void RecipeCtl::setVailedCook(bool possible) {
    enableUnless(cook_.get(), possible ? "" : TR("还缺材料。农场能种菜、捕鱼、狩猎，也能去抢食。"));
}

void RecipeCtl::setDirecctBtnVisible(bool visible) {
    if (!cookDirect_) return;
    cookDirect_->setVisible(visible);
    cookDirect_->setEnabled(visible);
}

void RecipeCtl::setKnown(bool known) {
    constexpr unsigned kDishes = 6;
    if (auto* page = dynamic_cast<pane::Sprite*>(unknown_.get()); page && !known) {
        XString file;
        // The six outlines repeat with the recipe's ID: 1 gives picture 1, 6 gives 6 and 7 gives 1
        // again. Adding 5 instead of subtracting 1 keeps an ID of 0 from wrapping around; it gives
        // 6. The ID comes from `initData`, which therefore has to run first.
        file.Format("ui/image/home/recipe_unknown%u.png", (recipe_ + kDishes - 1) % kDishes + 1);
        // If the picture can't be loaded, the outline keeps the texture it has.
        if (auto* picture = pane::TextureStore::shared().load(file)) page->setTexture(picture);
    }
    SetShown(unknown_.get(), !known);
    SetShown(cook_.get(), known);
    SetShown(dish_.get(), known); // a tap on the outline tells where the recipe is sold
    // The flag isn't taken back when the recipe becomes known, so `qkOnNativeTouchEvent` also
    // checks that the outline is visible.
    if (!known) addTouchFlags(kTakesClicks);
}

unsigned RecipeCtl::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event == kTouchClick && unknown_ && unknown_->visible()) {
        const int level = GhostMarketLevel();
        const auto hero = leadHero();
        // A hero below the market's level is told that level. Without a hero, or with one who has
        // reached it, the text names the places that have recipes. The event goes on to the base
        // class in either case.
        refuse(hero && hero->get_Level() < level
                   ? PYX::FormatTranslated("还不会做。%d级起，鬼市有菜谱。", level).c_str()
                   : TR("还不会做。鬼市和雾港渔婆那里有菜谱。"));
    }
    return ListCell::qkOnNativeTouchEvent(point, event, touch);
}

/** After a lost connection, the card may show another recipe than the one that was asked about. */
void RecipeCtl::btnCookDirectCallback(pane::Object*) {
    const auto kitchen = home();
    const auto* record = theAtt.Find<RecipeAttribute>(recipe_);
    // The test comes before the question, so nobody is asked to pay for a dish that fails it.
    if (!kitchen || !record || !kitchen->TestCook(recipe_, true, false, true)) return;
    askToPay(
        this, TR("直接制作此道菜肴需要花费"), unsigned(directPrice(*record)),
        {"Cook/Value", TR("制作食物")}, [recipe = recipe_] { cook(recipe, true); },
        {.yes = TR("制 作"), .picture = record->Food ? record->Food->IconPath.c_str() : nullptr});
}

// Gets the ID as a parameter and uses nothing of the cell, which may have changed by the time the
// question is answered. For the same reason the kitchen is looked up anew. Sound and news follow
// only if `Cook` succeeds.
void RecipeCtl::cook(uint32_t recipe, bool forIngots) {
    const auto kitchen = home();
    if (kitchen && kitchen->Cook(recipe, forIngots)) celebrate();
}

} // namespace Hollowmere
