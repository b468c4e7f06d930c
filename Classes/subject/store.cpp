/*
 * Holds the one catalogue of the program and keeps it current. A version message is compared with
 * the stored versions and stamps, and a mismatch requests everything; the full answer then
 * replaces the data and informs listeners. Purchases are only requested and reported here, without
 * changing the catalogue.
 */
#include "Classes/subject/store.h"

#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/store_records.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

QVStore* QVStore::shared() {
    // Created on the first call and kept until the program ends.
    static QVStore store;
    return &store;
}

void QVStore::RequestStoreVersion() {
    Request::StoreVersion();
}

void QVStore::RequestStoreAllData() {
    Request::WholeStore();
}

void QVStore::RequestStorePage() {
    Request::StorePages();
}

void QVStore::RequestStoreGoods() {
    Request::StoreGoods();
}

bool QVStore::RequestBuyGoods(uint32_t goodsID) {
    return Request::BuyFromStore(goodsID);
}

void QVStore::OnSyncStoreVersion(const NetPacket_Store_Version& version) {
    // The exchange stands first so that the page version is stored even when a later comparison is
    // skipped. Stamps may be older than the held ones: with 10 held, 9 is known and 12 causes a
    // request. They are not stored here but together with the data they belong to.
    const bool known = std::exchange(pageVersion_, version.pageVersion) == version.pageVersion &&
                       goodsVersion_ == version.goodsVersion && firstStamp_ >= version.firstStamp &&
                       secondStamp_ >= version.secondStamp;
    goodsVersion_ = version.goodsVersion;
    if (!known) RequestStoreAllData();
}

void QVStore::OnSyncStoreAll(QVStoreGoodsData&& data, uint32_t firstStamp, uint32_t secondStamp) {
    firstStamp_ = firstStamp;
    secondStamp_ = secondStamp;
    data_ = std::move(data);
    StoreGoodsSynched(data_);
}

void QVStore::OnBuyGoodsComplete(const NetPacket_StoreBuy& packet) {
    BuyGoodsCompleted(packet.goodsID, packet.boughtToday, packet.boughtInTotal,
                      BuyResult(packet.result));
}

const StoreGoodsAttribute* QVStore::GetGoodsInfo(uint32_t goodsID) const {
    const auto found = data_.goods.find(goodsID);
    return found == data_.goods.end() ? nullptr : &found->second;
}

/** Goods without a discount are sold at their normal price. */
bool QVStore::IsValidDeal(const QVHeroUnit& hero, uint32_t goodsID) const {
    const StoreGoodsAttribute* goods = GetGoodsInfo(goodsID);
    if (!goods) return false;
    // A discounted price of 0 means no discount: price 100 with discount 80 needs 80 ingots, with
    // discount 0 it needs 100.
    const uint32_t price = goods->discountedPrice ? goods->discountedPrice : goods->price;
    return int64_t(hero.get_Level()) >= goods->buyPlayerLevel &&
           uint32_t(hero.get_SingleValue(SingleValue_VipLevel)) >= goods->buyVipLevel &&
           int64_t(hero.get_Currency(Money_Ingots)) >= price;
}

} // namespace Hollowmere
