#pragma once

#include "Classes/att/item_attribute.h"

#include <optional>
#include <vector>

namespace Hollowmere {

/** What is particular to some goods, as the XML text of a GoodsNetDefine tells it. */
struct GoodsDetails {
    /** False, and nothing changes, for a text that can't be read. */
    bool FromString(const pyx_singlebyte::XString& xml);
    /** Empty when there is nothing to tell. */
    pyx_singlebyte::XString ToString() const;

    /** The records of the gems, one for each hole. */
    std::vector<REF<ItemAttribute>> FindGems() const;

    // On offer in a shop
    uint32_t Money = 0;  // 0: not for sale
    uint32_t MoneyO = 0; // before reduction
    MoneyClassify MoneyT = Money_Paper;
    bool InBuy = false; // bought already

    uint32_t Forge = 0;
    std::optional<std::vector<_GUID>> Gems; // zero for a free hole; without a list, as the item is
    uint32_t GhostSoulAttType = 0;
    uint32_t GhostSoulLv = 0;
    uint32_t GhostExp = 0; // in all

private:
    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
};

} // namespace Hollowmere
