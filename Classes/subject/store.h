#pragma once

#include "Classes/rules/store_catalogue.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <utility>

namespace Hollowmere {

/** The catalogue of goods sold for ingots. It belongs to the program, not to a hero, and is
 *  requested again when the server has a newer version. */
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
    /** False while another payment waits for its answer. */
    bool RequestBuyGoods(uint32_t goodsID);

    /** Requests the whole catalogue unless the version is known. */
    void OnSyncStoreVersion(const NetPacket_Store_Version& version);
    void OnSyncStoreAll(QVStoreGoodsData&& data, uint32_t firstStamp, uint32_t secondStamp);
    void OnBuyGoodsComplete(const NetPacket_StoreBuy& packet);

    /** Replaces the catalogue without calling listeners; `data` is empty afterwards. */
    void UpdateStoreData(QVStoreGoodsData& data) { data_ = std::exchange(data, {}); }

    const QVStoreGoodsData& get_Data() const { return data_; }
    /** Null for goods that are not sold. Valid until the catalogue changes. */
    const StoreGoodsAttribute* GetGoodsInfo(uint32_t goodsID) const;
    bool IsValidDeal(const QVHeroUnit& hero, uint32_t goodsID) const;
    uint32_t GetStorePageVersion() const { return pageVersion_; }
    uint32_t GetStoreGoodsVersion() const { return goodsVersion_; }

    /** Reads the catalogue's files. */
    void SerializeStorePage(XmlNode& root) { pageVersion_ = data_.ReadPages(root); }
    void SerializeStoreGoods(XmlNode& root) { goodsVersion_ = data_.ReadGoods(root); }

private:
    uint32_t pageVersion_ = 0, goodsVersion_ = 0;
    uint32_t firstStamp_ = 0, secondStamp_ = 0;
    QVStoreGoodsData data_;
};

} // namespace Hollowmere
