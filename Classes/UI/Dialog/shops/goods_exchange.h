#pragma once

#include "Classes/UI/Dialog/shops/purchase_interface.h"

namespace Hollowmere {

/** The goods of a place that deals with them itself:
 *
 *      display->openShopKitbagDialog(
 *          GoodsExchange::of<AthleticsShopExchange>(lines, keys)); */
class GoodsExchange : public PurchaseInterface {
public:
    /** The keys name the lines to the server, in the same order. */
    template <class Source>
    static Source* of(std::vector<ItemSaleAttribute> lines, std::vector<uint32_t> keys) {
        auto* source = pane::pooled<Source>();
        source->lines_ = std::move(lines);
        source->keys_ = std::move(keys);
        return source;
    }
    /** What the first records offer together. A key has the place of the record in its lower half
     *  and that of the line in the upper one. */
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

/** What the arena offers. A key is the place of its line. */
class AthleticsShopExchange : public GoodsExchange {
public:
    /** All of it; null when there is nothing. */
    static AthleticsShopExchange* create();
    XString getTitle() const override;

private:
    void request(uint32_t key) const override;
};

/** What the tables of the banquet offer. The lower half of a key goes first on the wire. */
class DungeonBanquetExchange : public GoodsExchange {
public:
    XString getTitle() const override;

private:
    void request(uint32_t key) const override;
};

/** What the hells offer, with keys like those of the banquet. */
class DungeonHellRoadExchange : public GoodsExchange {
public:
    XString getTitle() const override;
    WalletClassify getWallet() const override { return Wallet_MagicEquipment; }

private:
    void request(uint32_t key) const override;
};

} // namespace Hollowmere
