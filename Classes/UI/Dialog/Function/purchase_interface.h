#pragma once

#include "Classes/att/classify.h"
#include "Classes/att/iap_sale_attribute.h"

#include <vector>

namespace Hollowmere {

/** Goods for real money or ingots, as the shop and recharge dialogs show them. */
class PurchaseInterface {
public:
    virtual ~PurchaseInterface() = default;
    virtual int get_Count() const = 0;
    /** Where the hero keeps what he buys. */
    virtual WalletClassify getWallet() const { return Wallet_Backpack; }
};

/** What the app store sells; the activity tells it product by product. */
class InAppPurchaseInterface : public PurchaseInterface {
public:
    int get_Count() const override { return int(goods.size()); }

    std::vector<IAPSaleAttribute> goods;
};

} // namespace Hollowmere
