#pragma once

#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "framework/guid.h"

namespace Hollowmere {

class PopulaceFunction_Shop_Effector;

/** The goods that a character on the map sells. */
class BuyFromStore : public PurchaseInterface {
public:
    /** Null for a character without a shop. */
    static BuyFromStore* create(const PopulaceFunction_Shop_Effector* shop, unsigned unitId,
                                const _GUID& person);
    bool init() { return true; }

    XString getTitle() const override;
    XString getPortrait() const override;
    unsigned getCount() const override { return unsigned(lines_.size()); }
    using PurchaseInterface::getGoods;
    bool getGoods(unsigned index, ItemSaleAttribute& line) const override;
    bool buyGoods(unsigned index) const override;
    WalletClassify getWallet() const override { return wallet_; }

private:
    // Copied, because the character may disappear while its shop is open.
    XString title_;
    std::vector<ItemSaleAttribute> lines_;
    WalletClassify wallet_ = Wallet_Backpack;
    int function_ = 0; // index among the character's functions
    unsigned unitId_ = 0;
    _GUID person_;
};

} // namespace Hollowmere
