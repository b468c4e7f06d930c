#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/Forward.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
struct StoreGoodsAttribute;

/** A cell of the store. A click reports the ID of the goods. */
class StoreGoodsInfoCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    PYX::MultDelegate<void(unsigned goodsId)> Clicked;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** `age` is the number of seconds since the server has sent the goods. */
    void show(const StoreGoodsAttribute& goods, int64_t age);

private:
    void btnStoreGoodsClicked(pane::Object*) { Clicked(goodsId_); }
    void showPrices(const StoreGoodsAttribute& goods);
    void showTimeLeft(const StoreGoodsAttribute& goods, int64_t age);
    void showLimit(const StoreGoodsAttribute& goods);

    unsigned goodsId_ = 0;
    pane::Weak<ItemIconCtl> icon_;
    pane::Weak<CTTFLabel> name_, limit_, vip_;
    pane::Weak<IconValueCtl> price_, discountedPrice_;
    pane::Weak<pane::Node> sale_, strike_; // on discounted goods
    pane::Weak<pane::Node> badges_, hot_, timeLimited_;
    pane::Weak<TimeCountCtl> timeLeft_;
    pane::Weak<CMenuTTFLabel> buy_;
};

} // namespace Hollowmere
