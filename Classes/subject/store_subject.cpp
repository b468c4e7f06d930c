/*
 * Stores the list of limited goods as numbered attributes of a single node and looks them up by
 * ID. One routine handles both directions of SerializeXml, and InsertLimitGoods updates the entry
 * with the same ID or appends a new one.
 */
#include "Classes/subject/store_subject.h"

#include "Classes/att/xml_fields.h"

#include <algorithm>

namespace Hollowmere {

int QVStoreSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    auto count = uint32_t(goods_.size());
    fields("StoreGoodsLCount", count);
    const auto move = [&](uint32_t place, LimitGoods& goods) {
        const auto field = [&](const char* name, auto& value) {
            XString key;
            // The row number is part of the name, as in SGL_2_LeftTime for the third row.
            key.Format("SGL_%u_%s", place, name);
            // Looked up before the field is moved, since saving may itself create the attribute.
            const bool found = node.FindAttrib(key) != nullptr;
            fields(key, value);
            return found;
        };
        const bool found = field("ID", goods.goodsID);
        field("ValidCountToday", goods.validToday);
        field("LeftTime", goods.timeLeft);
        field("CurrentCount", goods.current);
        return found;
    };
    if (load) goods_.clear();
    for (uint32_t place = 0; place < count; ++place) {
        if (!load) {
            move(place, goods_[place]);
            continue;
        }
        // Rows are created as they are read, because the stored count may be wrong.
        LimitGoods goods;
        // The first row without an ID ends the list: a stored count of 5 with three rows gives
        // three entries.
        if (!move(place, goods)) break;
        goods_.push_back(goods);
    }
    return 1;
}

void QVStoreSubject::InsertLimitGoods(const LimitGoods& goods) {
    const auto known = std::ranges::find(goods_, goods.goodsID, &LimitGoods::goodsID);
    if (known == goods_.end())
        goods_.push_back(goods);
    else
        *known = goods;
}

// The result points into goods_, so it must not be kept across a load or an insertion.
const QVStoreSubject::LimitGoods* QVStoreSubject::GetLimitGoodsInfo(uint32_t goodsID) const {
    const auto found = std::ranges::find(goods_, goodsID, &LimitGoods::goodsID);
    return found == goods_.end() ? nullptr : &*found;
}

} // namespace Hollowmere
