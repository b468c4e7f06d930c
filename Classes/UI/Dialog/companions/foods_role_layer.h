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

/** An elixir: the number owned, the number eaten, and the effect of the next one. */
class FoodsRoleLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Its row in the table of foods, and the dialog that is told when it is to be eaten. */
    void setOwner(unsigned food, FoodsLayer* owner);
    void refreshData(const EatenFoods& eaten, FoodsClassify kind, ItemAttribute* food);
    const CMenuTTFLabel* button() const { return eat_.get(); }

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
