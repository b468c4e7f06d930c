#pragma once

#include "Classes/att/attributes.h"
#include "Classes/netpkt/wire.h"

#include <cstdint>

namespace Hollowmere {

/** Goods that the store sells. Times are seconds of the server's clock. */
struct StoreGoodsAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    uint32_t goodsID = 0;
    uint32_t gameItemID = 0;
    uint32_t price = 0;
    uint32_t discountedPrice = 0; // 0: not discounted
    bool isHot = false;
    bool isTimeLimit = false;
    int64_t timeLimitStart = 0;
    int64_t limitLastTime = 0;
    uint32_t buyCount = 0; // total number of purchases allowed; 0: unlimited
    uint32_t buyCountPerDay = 0;
    uint32_t boughtToday = 0;
    uint32_t boughtInTotal = 0;
    uint32_t buyVipLevel = 0;
    uint32_t buyPlayerLevel = 0;
    uint32_t pageID = 0;
    uint32_t index = 0;
    int64_t serverTime = 0; // the server's time when it sent these goods
    _GUID gameItemGUID;     // not on the wire

    /** How often they can be bought, and have been: today, if there is a daily limit. */
    uint32_t mostPurchases() const { return buyCountPerDay ? buyCountPerDay : buyCount; }
    uint32_t purchases() const { return buyCountPerDay ? boughtToday : boughtInTotal; }
    bool isSoldOut() const { return mostPurchases() && purchases() >= mostPurchases(); }

    WIRE_ORDER(varint(goodsID, gameItemID, price, discountedPrice), byte(isHot, isTimeLimit),
               zigzag(timeLimitStart, limitLastTime),
               varint(buyCount, buyCountPerDay, boughtToday, boughtInTotal, buyPlayerLevel,
                      buyVipLevel, pageID, index),
               zigzag(serverTime))
};

} // namespace Hollowmere
