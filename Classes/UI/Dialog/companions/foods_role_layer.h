#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/rules/foods_rules.h"

namespace Hollowmere {

struct ItemAttribute;
class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;
class FoodsLayer;
class ItemIconCtl;

/** One elixir in the dialog of foods: how many there are, how many were eaten, and what the next
 *  one gives. */
class FoodsRoleLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Its row in the table of foods, and whom it tells that it is to be eaten. */
    void setOwner(unsigned food, FoodsLayer* owner);
    void refreshData(const EatenFoods& eaten, FoodsClassify kind, ItemAttribute* food);

private:
    void onEatGoods(pane::Object*);

    unsigned food_ = 0;
    pane::Weak<FoodsLayer> owner_;
    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<CTTFLabel> gain_, next_, held_, name_;
    pane::Weak<CProgressTimer> eaten_, limit_;
    pane::Weak<CMenuTTFLabel> eat_;
};

} // namespace Hollowmere
