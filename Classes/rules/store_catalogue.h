#pragma once

#include "Classes/netpkt/store_records.h"

#include <map>

namespace Hollowmere {

/** The catalogue of goods sold for ingots. */
struct QVStoreGoodsData {
    static constexpr const char* kPagesFile = "db/storepage.xml";
    static constexpr const char* kGoodsFile = "db/storegoodsattribute.xml";

    std::vector<QVStorePageInfo> pages;
    std::map<uint32_t, StoreGoodsAttribute> goods; // by goodsID

    // Reads the catalogue's files and returns their version.
    uint32_t ReadPages(pyx_singlebyte::XmlNode& root);
    uint32_t ReadGoods(pyx_singlebyte::XmlNode& root);
};

/** The server's answer to a purchase. */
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
    kUseless = 11, // the reason is told separately
};

} // namespace Hollowmere
