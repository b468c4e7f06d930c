/*
 * Maps the rows of drops, shops, recipes and compositions to XML, with one list of field names for
 * both directions. Lists hand each child to the SerializeXml of its row type. Treasure, sale and
 * recipe rows also resolve an item GUID to its record, which must come after the GUID has been
 * read. Drop entries keep only the GUID and leave the lookup to their users.
 */
#include "Classes/att/item_sets.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"

namespace Hollowmere {

namespace {

// Runs while the calling row is being serialized. An unknown GUID doesn't fail the row: the
// reference is just null, so users must test it.
REF<ItemAttribute> ItemOf(const _GUID& guid) {
    return REF<ItemAttribute>::share(theAtt.Find<ItemAttribute>(guid));
}

} // namespace

int ItemCountDroprate::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("GuidItem", GuidItem);
    fields("ItemCount", ItemCount);
    fields("DropRate", DropRate);
    return 1;
}

int ItemSetCountDroprate::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("GuidItemSet", GuidItemSet);
    fields("ItemSetCount", ItemSetCount);
    fields("DropRate", DropRate);
    return 1;
}

int ItemSetAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields("Image", Image);
    fields.Children("item", Items);
    return 1;
}

int ItemDropSumListAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    // Both groups name their entries "item", so only the parent node tells single items from sets.
    // GoodsDropInstance has no such parents and uses "item" and "itemSet" instead.
    fields.Child("items", [this, load](pyx_singlebyte::XmlNode& list) {
        XmlFields(list, load).Children("item", Items);
    });
    fields.Child("itemSets", [this, load](pyx_singlebyte::XmlNode& list) {
        XmlFields(list, load).Children("item", ItemSets);
    });
    return 1;
}

int TreasureItemAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // The base part shares the node with the price fields. It isn't virtual and is hidden by this
    // method, so it must be called by name, and before ItemOf, which needs GuidItem.
    ItemCountDroprate::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("MoneyT", MoneyT);
    fields("Money", Money);
    fields("MoneyOriginal", MoneyOriginal);
    Item = ItemOf(GuidItem);
    return 1;
}

int TreasureItemSetAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields("Lev", Lev);
    fields.Children("item", Items);
    return 1;
}

int ItemSaleAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Item", Item);
    fields("NItem", NItem);
    fields("MoneyT", MoneyT);
    fields("Money", Money);
    fields("Swap", Swap);
    fields("NSwap", NSwap);
    // Resolved again on each pass, saving included, so it follows a changed Item. Swap stays a
    // bare GUID.
    ItemRecord = ItemOf(Item);
    return 1;
}

int ItemSaleSetAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // Here the tag of each single row is "Items", unlike the "item" of the other lists.
    XmlFields(node, load).Children("Items", Items);
    return 1;
}

int StoreGoodsAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("ID", ID);
    fields("Guid", Guid);
    fields("Name", Name);
    fields("goodsID", goodsID);
    fields("gameItemID", gameItemID);
    fields("price", price);
    fields("discountedPrice", discountedPrice);
    fields("isHot", isHot);
    fields("isTimeLimit", isTimeLimit);
    fields.Seconds("timeLimitStart", timeLimitStart);
    fields.Seconds("limitLastTime", limitLastTime);
    fields("buyCount", buyCount);
    fields("buyCountPerDay", buyCountPerDay);
    fields("buyVipLevel", buyVipLevel);
    fields("buyPlayerLevel", buyPlayerLevel);
    fields("pageID", pageID);
    fields("index", index);
    fields("gameItemGUID", gameItemGUID);
    return 1;
}

int RecipeAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields("guidFood", guidFood);
    fields("guidRecipe", guidRecipe);
    fields("rice", rice);
    fields("veg", veg);
    fields("meat", meat);
    fields("fish", fish);
    fields("water", water);
    // Resolved only on load: changing guidFood later leaves Food pointing to the earlier item.
    if (load) Food = ItemOf(guidFood);
    return 1;
}

int ItemCompoundAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    // Emptied so that a repeated load keeps no ingredients from the previous one. This also
    // replaces the default counts of 1 with zeros, which the loop at the end relies on to find
    // counts that weren't given.
    if (load) {
        Before = {};
        BeforeNum = {};
    }
    XmlFields fields(node, load);
    fields("ID", ID);
    fields("Guid", Guid);
    fields("Before", Before);
    fields("BeforeNum", BeforeNum);
    fields("After", After);
    // A count that is absent or 0 means one piece: if only the first is read, as 3, the counts
    // become 3, 1, 1, 1. Unused places get 1 too, so the GUID in Before, not the count, tells
    // whether a place is used.
    for (int32_t& count : BeforeNum)
        if (count == 0) count = 1;
    return 1;
}

} // namespace Hollowmere
