#pragma once

#include "Classes/UI/Dialog/shops/purchase_interface.h"

namespace Hollowmere {

/** What the game server allows to be bought through the channel's payment service. */
class AuthPurchaseInterface : public PurchaseInterface {
public:
    using PurchaseInterface::getGoods;

    /** By the number that each title begins with. */
    explicit AuthPurchaseInterface(std::vector<IAPSaleAttribute> goods);

    unsigned getCount() const override { return unsigned(goods_.size()); }
    bool getGoods(unsigned index, IAPSaleAttribute& line) const override;
    bool buyGoods(unsigned index) const override;

private:
    std::vector<IAPSaleAttribute> goods_;
};

} // namespace Hollowmere
