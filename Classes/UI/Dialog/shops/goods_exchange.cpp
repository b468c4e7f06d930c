/*
 * Sells rows of goods through requests that differ from shop to shop. A row and its key stand at
 * the same index of two lists. A purchase tests the row against the hero, then hands the key to
 * the subclass, which turns it into the arguments of its own request. Success means that the
 * request was made, not that the goods have arrived.
 */
#include "Classes/UI/Dialog/shops/goods_exchange.h"

#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/netpkt/requests.h"
#include "framework/translation.h"

#include <numeric>

namespace Hollowmere {

using pyx_singlebyte::XString;

bool GoodsExchange::getGoods(unsigned index, ItemSaleAttribute& line) const {
    if (index < lines_.size()) line = lines_[index];
    return index < lines_.size();
}

bool GoodsExchange::buyGoods(unsigned index) const {
    // The two lists are handed over separately, so the index must lie within both.
    if (index >= lines_.size() || index >= keys_.size()) return false;
    const auto hero = leadHero();
    if (!hero || !hero->PopulaceFunction_TestBuyGoods(lines_[index])) return false;
    request(keys_[index]);
    return true;
}

/** The first record contains all goods. */
AthleticsShopExchange* AthleticsShopExchange::create() {
    const auto& records = theAtt.List<AthleticsAwardAttribute>().Records();
    if (records.empty()) return nullptr;
    const auto& lines = records.front()->Exchange.Items;
    std::vector<uint32_t> keys(lines.size());
    std::iota(keys.begin(), keys.end(), 0);
    return of<AthleticsShopExchange>(lines, keys);
}

XString AthleticsShopExchange::getTitle() const {
    return TR("竞技商店");
}

void AthleticsShopExchange::request(uint32_t key) const {
    Request::BuyInArena(int32_t(key));
}

XString DungeonBanquetExchange::getTitle() const {
    return TR("百鬼夜宴");
}

// Undoes the packing of ofFirst: row 3 of record 2 has the key 2 | 3 << 16 = 196610, which is sent
// as 2 and 3.
void DungeonBanquetExchange::request(uint32_t key) const {
    Request::BuyAtBanquet(int32_t(key & 0xFFFF), int32_t(key >> 16));
}

XString DungeonHellRoadExchange::getTitle() const {
    return TR("地狱道");
}

void DungeonHellRoadExchange::request(uint32_t key) const {
    Request::BuyInHell(int32_t(key & 0xFFFF), int32_t(key >> 16));
}

} // namespace Hollowmere
