#pragma once

#include "Classes/att/classify.h"
#include "Classes/att/iap_sale_attribute.h"
#include "Classes/att/item_sets.h"
#include "engine/object.h"

#include <vector>

namespace Hollowmere {

/** The goods of a shop, independent of their source. Each row is either an item or something for
 *  real money, as `getGoods` tells. */
class PurchaseInterface : public pane::Object {
public:
    using XString = pyx_singlebyte::XString;

    virtual XString getTitle() const { return {}; }
    /** The portrait of the person who sells; empty when it is nobody in particular. */
    virtual XString getPortrait() const { return {}; }
    virtual unsigned getCount() const = 0;
    virtual bool getGoods(unsigned, ItemSaleAttribute&) const { return false; }
    virtual bool getGoods(unsigned, IAPSaleAttribute&) const { return false; }
    /** Sends the request; false when the player was told why it is not possible. */
    virtual bool buyGoods(unsigned) const { return false; }
    /** The bag that receives the goods. */
    virtual WalletClassify getWallet() const { return Wallet_Backpack; }
};

/** The goods of the app store. The activity reports them one by one, and handles the purchase. */
class InAppPurchaseInterface : public PurchaseInterface {
public:
    using PurchaseInterface::getGoods;
    XString getTitle() const override;
    /** Tells the player that the goods can't be bought here. */
    bool buyGoods(unsigned index) const override;
    unsigned getCount() const override { return unsigned(goods.size()); }
    bool getGoods(unsigned index, IAPSaleAttribute& line) const override {
        if (index < goods.size()) line = goods[index];
        return index < goods.size();
    }

    std::vector<IAPSaleAttribute> goods;
};

} // namespace Hollowmere
