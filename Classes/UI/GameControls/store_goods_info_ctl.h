#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** A cell of the store. The dialog sets its parts; a click reports the ID of the goods. */
class StoreGoodsInfoCtl : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    PYX::MultDelegate<void(unsigned goodsId)> Clicked;

    const LayoutNeeds* needs() const override { return &kNeeds; }

    unsigned goodsId = 0;

private:
    void btnStoreGoodsClicked(pane::Object*) { Clicked(goodsId); }
};

} // namespace Hollowmere
