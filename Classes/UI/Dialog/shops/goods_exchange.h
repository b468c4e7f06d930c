#pragma once

#include "Classes/UI/Dialog/shops/purchase_interface.h"

namespace Hollowmere {

/** Goods whose purchase is a request of its own kind, as in the arena:
 *
 *      display->openShopKitbagDialog(
 *          GoodsExchange::of<AthleticsShopExchange>(lines, keys)); */
class GoodsExchange : public PurchaseInterface {
public:
    /** The keys identify the rows in requests, in the same order. */
    template <class Source>
    static Source* of(std::vector<ItemSaleAttribute> lines, std::vector<uint32_t> keys) {
        auto* source = pane::pooled<Source>();
        source->lines_ = std::move(lines);
        source->keys_ = std::move(keys);
        return source;
    }
    /** The goods of the first records together. A key has the index of the record in its lower half
     *  and that of the row in its upper half. */
    template <class Source, class Records>
    static Source* ofFirst(const Records& records, size_t count) {
        std::vector<ItemSaleAttribute> lines;
        std::vector<uint32_t> keys;
        for (size_t record = 0; record < records.size() && record < count; ++record)
            for (size_t line = 0; line < records[record]->Exchange.Items.size(); ++line) {
                lines.push_back(records[record]->Exchange.Items[line]);
                keys.push_back(uint32_t(record | line << 16));
            }
        return of<Source>(std::move(lines), std::move(keys));
    }
    bool init() { return true; }

    unsigned getCount() const override { return unsigned(lines_.size()); }
    using PurchaseInterface::getGoods;
    bool getGoods(unsigned index, ItemSaleAttribute& line) const override;
    bool buyGoods(unsigned index) const override;

private:
    virtual void request(uint32_t key) const = 0;

    std::vector<ItemSaleAttribute> lines_;
    std::vector<uint32_t> keys_;
};

/** The goods of the arena. A key is the index of the row. */
class AthleticsShopExchange : public GoodsExchange {
public:
    /** All goods; null when there are none. */
    static AthleticsShopExchange* create();
    XString getTitle() const override;

private:
    void request(uint32_t key) const override;
};

/** The goods of the banquet's tables. In requests the lower half of a key comes first. */
class DungeonBanquetExchange : public GoodsExchange {
public:
    XString getTitle() const override;

private:
    void request(uint32_t key) const override;
};

/** The goods of the hell road, with keys like those of the banquet. */
class DungeonHellRoadExchange : public GoodsExchange {
public:
    XString getTitle() const override;
    WalletClassify getWallet() const override { return Wallet_MagicEquipment; }

private:
    void request(uint32_t key) const override;
};

} // namespace Hollowmere
