/*
 * Titles the shop for real money and refuses its purchases with a message; an index past the end
 * fails without one.
 */
#include "Classes/UI/Dialog/shops/purchase_interface.h"

#include "Classes/application/messages.h"
#include "framework/translation.h"

namespace Hollowmere {

pyx_singlebyte::XString InAppPurchaseInterface::getTitle() const {
    return TR("付费商店");
}

bool InAppPurchaseInterface::buyGoods(unsigned index) const {
    return index < goods.size() && refuse(TR("这件商品暂时不能购买"));
}

} // namespace Hollowmere
