#include "Classes/UI/Dialog/shops/goods_exchange.h"

#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/requests.h"
#include "framework/translation.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

bool GoodsExchange::getGoods(unsigned index, ItemSaleAttribute& line) const {
    if (index < lines_.size()) line = lines_[index];
    return index < lines_.size();
}

bool GoodsExchange::buyGoods(unsigned index) const {
    if (index >= lines_.size() || index >= keys_.size()) return false;
    const auto hero = leadHero();
    if (!hero || !hero->PopulaceFunction_TestBuyGoods(lines_[index])) return false;
    request(keys_[index]);
    return true;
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
