/*
 * Loads the same page and goods fields as the readers of QVStoreGoodsData, but into the store's
 * own data, and keeps the versions in members instead of returning them. A field added to one set
 * of readers has to be added to the other as well.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/xml_fields.h"
#include "Classes/subject/store.h"

// The files of the catalogue, which the server reads too

namespace Hollowmere {

void QVStore::SerializeStorePage(XmlNode& root) {
    XmlFields(root, 1)("version", pageVersion_);
    data_.pages.clear();
    for (XmlNode* child : root.Elements()) {
        QVStorePageInfo page;
        XmlFields fields(*child, 1);
        fields("index", page.index);
        fields.Translated("title", page.title);
        fields("iconID", page.iconID);
        fields("visiblePlayerLevel", page.visiblePlayerLevel);
        fields("visibleVipLevel", page.visibleVipLevel);
        data_.pages.push_back(page);
    }
}

void QVStore::SerializeStoreGoods(XmlNode& root) {
    XmlFields(root, 1)("version", goodsVersion_);
    data_.goods.clear();
    for (XmlNode* child : root.Elements()) {
        StoreGoodsAttribute goods;
        goods.SerializeXml(*child, 1);
        const ItemAttribute* item = theAtt.Find<ItemAttribute>(goods.gameItemGUID);
        // The ID is found through the GUID, so the item table must be filled earlier; 0 marks an
        // item that isn't there.
        goods.gameItemID = item ? item->ID : 0;
        data_.goods.emplace(goods.goodsID, goods);
    }
}

} // namespace Hollowmere
