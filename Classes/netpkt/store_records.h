#pragma once

#include "Classes/att/store_goods_attribute.h"
#include "Classes/netpkt/common_records.h"

namespace Hollowmere {

struct QVStorePageInfo {
    uint32_t index = 0; // index of the tab that shows the page
    XString title;
    uint32_t iconID = 0;
    uint8_t flag = 1;
    uint32_t visiblePlayerLevel = 0;
    uint32_t visibleVipLevel = 0;
    WIRE_ORDER(varint(index), title, varint(iconID), flag,
               varint(visiblePlayerLevel, visibleVipLevel))
};

/** The whole catalogue; an empty record requests it. If several goods have the same goodsID, the
 *  first one is used. */
struct NetPacket_StoreAll : NetRecord<NetPacket_StoreAll> {
    uint32_t firstStamp = 0, secondStamp = 0;
    std::vector<QVStorePageInfo> pages;
    std::vector<StoreGoodsAttribute> goods;
    template <class Wire>
    void fields(Wire& wire) {
        auto pageCount = int32_t(pages.size());
        auto goodsCount = int32_t(goods.size());
        wire(varint(firstStamp, secondStamp), pageCount, goodsCount);
        wire.Items(pages, pageCount);
        wire.Items(goods, goodsCount);
    }
};

/** Only the pages; an empty record requests them. */
struct NetPacket_StorePage : NetRecord<NetPacket_StorePage> {
    std::vector<QVStorePageInfo> pages;
    WIRE_ORDER(list<Zigzag>(pages))
};

/** Only the goods; an empty record requests them. */
struct NetPacket_StoreGoods : NetRecord<NetPacket_StoreGoods> {
    std::vector<StoreGoodsAttribute> goods;
    WIRE_ORDER(list<Zigzag>(goods))
};

/** A record of zeros requests the versions. */
struct NetPacket_Store_Version : NetRecord<NetPacket_Store_Version> {
    uint32_t pageVersion = 0, goodsVersion = 0;
    uint32_t firstStamp = 0, secondStamp = 0;
    WIRE_ORDER(varint(pageVersion, goodsVersion, firstStamp, secondStamp))
};

/** In a request only the goods are set. */
struct NetPacket_StoreBuy : NetRecord<NetPacket_StoreBuy> {
    explicit NetPacket_StoreBuy(uint32_t goods = 0) : goodsID(goods) {}
    uint32_t goodsID;
    uint32_t result = 0;
    uint32_t boughtToday = 0, boughtInTotal = 0;
    WIRE_ORDER(goodsID, result, boughtToday, boughtInTotal)
};

} // namespace Hollowmere
