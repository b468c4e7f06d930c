#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"

namespace Hollowmere {

class CTTFLabel;
class IconValueCtl;
class ItemIconCtl;

/** Shows the goods and the price again before a purchase. */
class StoreComfirmLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool shown) override;
    void UpdateGoodsInfo(unsigned goodsID, unsigned price);

private:
    void btnCallback(pane::Object* button);
    void Refresh();

    unsigned goodsID_ = 0;
    unsigned price_ = 0; // ingots
    float raised_ = 0;   // above its usual place
    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<IconValueCtl> priceIcon_;
    pane::Weak<CTTFLabel> name_, description_;
    pane::Weak<pane::Node> buttons_;
};

} // namespace Hollowmere
