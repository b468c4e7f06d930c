#pragma once

#include "Classes/UI/Dialog/shops/shop_layer.h"

namespace Hollowmere {

/** The shop of the arena. The player can't sell here, so there is nothing to buy back. */
class CAthleticsShopLayer : public CShopLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void openTab() override { showGoods(); }
};

} // namespace Hollowmere
