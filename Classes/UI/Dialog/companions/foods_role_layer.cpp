/*
 * Shows one elixir of the present tab for the selected unit and offers it for eating. setOwner()
 * must come first, as food_ picks the count and the limit in refreshData(). The button's state set
 * there has a second use: FoodsLayer reads it to decide what a held button eats. A click passes
 * food_ to the owner, which knows the tab and the unit.
 */
#include "Classes/UI/Dialog/companions/foods_role_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/companions/foods_layer.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/application/lead_hero.h"
#include "framework/translation.h"

namespace Hollowmere {

static constexpr int kInvites = 1; // tag of a motion

const LayoutNeeds FoodsRoleLayer::kNeeds =
    NeedsOf<FoodsRoleLayer>("ui/config/ui_config_foods_role.xml")
        .part(1, &FoodsRoleLayer::icon_)
        .part(2, &FoodsRoleLayer::gain_)
        .part(3, &FoodsRoleLayer::next_)
        .part(4, &FoodsRoleLayer::eaten_)
        .part(5, &FoodsRoleLayer::held_)
        .part(6, &FoodsRoleLayer::name_)
        .part(7, &FoodsRoleLayer::limit_)
        .part(9, &FoodsRoleLayer::eat_)
        .callback("btnEatFoods", &FoodsRoleLayer::onEatGoods);

void FoodsRoleLayer::setOwner(unsigned food, FoodsLayer* owner) {
    food_ = food;
    owner_ = owner;
    // The parent is read at this moment, so the owner must already have it.
    if (icon_) icon_->setDescLayerParent(owner->parent());
}

void FoodsRoleLayer::refreshData(const EatenFoods& eaten, FoodsClassify kind, ItemAttribute* food) {
    constexpr float kShareOfOne = 100.f / 6; // per cent of the bar for one elixir
    const auto hero = leadHero();
    const int held = hero && food ? hero->Wallet_NumOfItem(food) : 0;
    const int count = eaten.Counts[size_t(kind)][food_], limit = EatenFoods::GetLimit(food_);
    const bool more = count < limit;
    SetText(name_, food ? food->Name.c_str() : "");
    SetText(held_, PYX::FormatTranslated("x %d", held));
    // With 2 eaten and a limit of 3 the bars stand at 33 and 50 per cent. Stretched by 100 / 50 =
    // 2, the limit fills the track and the eaten part two thirds of it.
    if (eaten_) eaten_->setPercentage(float(count) * kShareOfOne);
    if (limit_) limit_->setPercentage(float(limit) * kShareOfOne);
    // The last elixir that one can eat fills the track.
    for (CProgressTimer* bar : {eaten_.get(), limit_.get()})
        if (bar && limit > 0) bar->setScaleX(100 / (float(limit) * kShareOfOne));
    SetText(gain_, eaten.getAddValue(kind, food_));
    SetText(next_,
            more ? ("+" + std::to_string(eaten.getNextValue(kind, food_))).c_str() : "(MAX)");
    if (icon_) {
        icon_->setItemAtt(food, 0);
        icon_->setItemCount(unsigned(held));
    }
    if (!eat_) return;
    // The limit is tested first, so a player whose unit is full is not sent looking for more. An
    // empty text enables the button.
    enableUnless(eat_, !more        ? TR("这种丹吃满了，换下一种。")
                       : held != 0  ? ""
                       : food_ == 0 ? TR("背包里没有这种丹。杂货铺和副本里有。")
                                    : TR("背包里没有这种丹。副本、百鬼宴和黄泉路里有。"));
    // Rows are reused for other tabs and units, so a motion and its tilt from before must go
    // first.
    eat_->stopMotionByTag(kInvites);
    eat_->setRotation(0);
    if (count > 0 || !eat_->enabled()) return;
    pane::Motion* motion = callForAttention(); // nobody has explained the first one
    motion->setTag(kInvites);
    eat_->run(motion);
}

void FoodsRoleLayer::onEatGoods(pane::Object*) {
    if (owner_) owner_->onEatFoods(food_);
}

} // namespace Hollowmere
