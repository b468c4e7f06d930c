#pragma once

#include "Classes/netpkt/store_records.h"

#include <map>

namespace Hollowmere {

/** What is sold for ingots. */
struct QVStoreGoodsData {
    static constexpr const char* kPagesFile = "db/storepage.xml";
    static constexpr const char* kGoodsFile = "db/storegoodsattribute.xml";

    std::vector<QVStorePageInfo> pages;
    std::map<uint32_t, StoreGoodsAttribute> goods; // by goodsID

    // From the catalogue's files, whose version they answer.
    uint32_t ReadPages(pyx_singlebyte::XmlNode& root);
    uint32_t ReadGoods(pyx_singlebyte::XmlNode& root);
};

/** How the server answers who buys. */
enum class StoreBuyResult : uint32_t {
    kBought = 1,
    kNoIngots = 2,
    kHeroLevel = 3,
    kVipLevel = 4,
    kSaleOver = 5,
    kNoneToday = 6,
    kNotSold = 7,
    kPaymentFailed = 8,
    kBackpackFull = 9,
    kNoneLeft = 10,
};

} // namespace Hollowmere
