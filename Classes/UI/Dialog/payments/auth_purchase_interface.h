#pragma once

#include "Classes/UI/Dialog/shops/purchase_interface.h"

namespace Hollowmere {

/** The goods that the game server allows to buy through the channel's payment service. */
class AuthPurchaseInterface : public PurchaseInterface {
public:
    using PurchaseInterface::getGoods;

    /** Sorts the goods by the number at the beginning of their title. */
    explicit AuthPurchaseInterface(std::vector<IAPSaleAttribute> goods);

    unsigned getCount() const override { return unsigned(goods_.size()); }
    bool getGoods(unsigned index, IAPSaleAttribute& line) const override;
    bool buyGoods(unsigned index) const override;

private:
    std::vector<IAPSaleAttribute> goods_;
};

} // namespace Hollowmere
