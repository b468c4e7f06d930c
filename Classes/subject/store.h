#pragma once

#include "Classes/rules/store_catalogue.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <utility>

namespace Hollowmere {

/** The catalogue of what is sold for ingots. It belongs to the program, not to a hero, and is asked
 *  for anew when the server's is younger. */
class QVStore {
public:
    using BuyResult = StoreBuyResult;

    static constexpr const char* XML_FILE_NAME_STORE_PAGE = QVStoreGoodsData::kPagesFile;
    static constexpr const char* XML_FILE_NAME_STORE_GOODS = QVStoreGoodsData::kGoodsFile;

    static QVStore* shared();

    PYX::MultDelegate<void(QVStoreGoodsData&)> StoreGoodsSynched;
    PYX::MultDelegate<void(uint32_t goodsID, uint32_t today, uint32_t inTotal, BuyResult)>
        BuyGoodsCompleted;

    void RequestStoreVersion();
    void RequestStoreAllData();
    void RequestStorePage();
    void RequestStoreGoods();
    void RequestBuyGoods(uint32_t goodsID);

    /** Asks for the whole catalogue unless it is known. */
    void OnSyncStoreVersion(const NetPacket_Store_Version& version);
    void OnSyncStoreAll(QVStoreGoodsData&& data, uint32_t firstStamp, uint32_t secondStamp);
    void OnBuyGoodsComplete(const NetPacket_StoreBuy& packet);

    /** Takes another catalogue without telling anybody; the given one is empty then. */
    void UpdateStoreData(QVStoreGoodsData& data) { data_ = std::exchange(data, {}); }

    const QVStoreGoodsData& get_Data() const { return data_; }
    /** Null for what is not sold. Good until the next catalogue. */
    const StoreGoodsAttribute* GetGoodsInfo(uint32_t goodsID) const;
    bool IsValidDeal(const QVHeroUnit& hero, uint32_t goodsID) const;
    uint32_t GetStorePageVersion() const { return pageVersion_; }
    uint32_t GetStoreGoodsVersion() const { return goodsVersion_; }

    /** From the catalogue's files. */
    void SerializeStorePage(XmlNode& root) { pageVersion_ = data_.ReadPages(root); }
    void SerializeStoreGoods(XmlNode& root) { goodsVersion_ = data_.ReadGoods(root); }

private:
    uint32_t pageVersion_ = 0, goodsVersion_ = 0;
    uint32_t firstStamp_ = 0, secondStamp_ = 0;
    QVStoreGoodsData data_;
};

} // namespace Hollowmere
