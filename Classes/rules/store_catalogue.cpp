/*
 * Fills the store's catalogue from two parsed XML documents, one with pages and one with goods.
 * Each reader empties its container first, so a second reading replaces the old content, and
 * returns the version found at the root.
 */
#include "Classes/rules/store_catalogue.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/xml_fields.h"

namespace Hollowmere {

using pyx_singlebyte::XmlNode;

uint32_t QVStoreGoodsData::ReadPages(XmlNode& root) {
    pages.clear();
    for (XmlNode* child : root.Elements()) {
        QVStorePageInfo page;
        XmlFields fields(*child, 1);
        fields("index", page.index);
        fields.Translated("title", page.title);
        fields("iconID", page.iconID);
        fields("visiblePlayerLevel", page.visiblePlayerLevel);
        fields("visibleVipLevel", page.visibleVipLevel);
        pages.push_back(page);
    }
    uint32_t version = 0;
    XmlFields(root, 1)("version", version);
    return version;
}

uint32_t QVStoreGoodsData::ReadGoods(XmlNode& root) {
    goods.clear();
    for (XmlNode* child : root.Elements()) {
        StoreGoodsAttribute sold;
        sold.SerializeXml(*child, 1);
        const ItemAttribute* item = theAtt.Find<ItemAttribute>(sold.gameItemGUID);
        // The goods name their item by GUID, so the item attributes must be loaded before. An
        // unknown item leaves the ID 0, and the goods are still listed.
        sold.gameItemID = item ? item->ID : 0;
        // emplace keeps the first entry when a goodsID occurs twice.
        goods.emplace(sold.goodsID, sold);
    }
    uint32_t version = 0;
    XmlFields(root, 1)("version", version);
    return version;
}

} // namespace Hollowmere
