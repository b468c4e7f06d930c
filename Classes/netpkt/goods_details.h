#pragma once

#include "Classes/att/item_attribute.h"

#include <optional>
#include <vector>

namespace Hollowmere {

/** The individual properties of goods, as the XML text of a GoodsNetDefine contains them. */
struct GoodsDetails {
    /** Returns false, and changes nothing, when the text can't be parsed. */
    bool FromString(const pyx_singlebyte::XString& xml);
    /** Empty when there are no individual properties. */
    pyx_singlebyte::XString ToString() const;

    /** The records of the gems, one for each hole; null for a free hole. */
    std::vector<REF<ItemAttribute>> FindGems() const;

    // For goods in a shop
    uint32_t Money = 0;  // 0: not for sale
    uint32_t MoneyO = 0; // price before the reduction
    MoneyClassify MoneyT = Money_Paper;
    bool InBuy = false; // already bought

    uint32_t Forge = 0;
    std::optional<std::vector<_GUID>> Gems; // zero: a free hole; no value: as in the item's record
    uint32_t GhostSoulAttType = 0;
    uint32_t GhostSoulLv = 0;
    uint32_t GhostExp = 0; // total experience

private:
    void SerializeXml(pyx_singlebyte::XmlNode& node, int load);
};

} // namespace Hollowmere
