#pragma once

#include "Classes/att/store_goods_attribute.h"
#include "Classes/netpkt/common_records.h"

namespace Hollowmere {

struct QVStorePageInfo {
    uint32_t index = 0; // the tab that shows the page
    XString title;
    uint32_t iconID = 0;
    uint8_t flag = 1;
    uint32_t visiblePlayerLevel = 0;
    uint32_t visibleVipLevel = 0;
    WIRE_ORDER(varint(index), title, varint(iconID), flag,
               varint(visiblePlayerLevel, visibleVipLevel))
};

/** The whole catalogue; empty, it asks for it. Of several goods with one goodsID the first counts.
 */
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

/** The pages alone; empty, it asks for them. */
struct NetPacket_StorePage : NetRecord<NetPacket_StorePage> {
    std::vector<QVStorePageInfo> pages;
    WIRE_ORDER(list<Zigzag>(pages))
};

/** The goods alone; empty, it asks for them. */
struct NetPacket_StoreGoods : NetRecord<NetPacket_StoreGoods> {
    std::vector<StoreGoodsAttribute> goods;
    WIRE_ORDER(list<Zigzag>(goods))
};

/** Zeros ask for it. */
struct NetPacket_Store_Version : NetRecord<NetPacket_Store_Version> {
    uint32_t pageVersion = 0, goodsVersion = 0;
    uint32_t firstStamp = 0, secondStamp = 0;
    WIRE_ORDER(varint(pageVersion, goodsVersion, firstStamp, secondStamp))
};

/** The request fills in the goods only. */
struct NetPacket_StoreBuy : NetRecord<NetPacket_StoreBuy> {
    explicit NetPacket_StoreBuy(uint32_t goods = 0) : goodsID(goods) {}
    uint32_t goodsID;
    uint32_t result = 0;
    uint32_t boughtToday = 0, boughtInTotal = 0;
    WIRE_ORDER(goodsID, result, boughtToday, boughtInTotal)
};

} // namespace Hollowmere
