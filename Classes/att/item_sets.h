#pragma once

#include "Classes/att/item_attribute.h"
#include "Classes/att/store_goods_attribute.h"

#include <array>
#include <vector>

// Lists of items: awards, drops, shops, exchanges, compositions and recipes.

namespace Hollowmere {

struct ItemCountDroprate {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsValid() const { return GuidItem && ItemCount && DropRate; }

    _GUID GuidItem;
    uint32_t ItemCount = 0;
    uint32_t DropRate = 0;
};

struct ItemSetCountDroprate {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsValid() const { return GuidItemSet && ItemSetCount && DropRate; }

    _GUID GuidItemSet;
    uint32_t ItemSetCount = 0;
    uint32_t DropRate = 0;
};

struct ItemSetAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    std::vector<ItemCountDroprate> Items;
    pyx_singlebyte::XString Image;
};

/** A list of drops that several records share. */
struct ItemDropSumListAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    std::vector<ItemCountDroprate> Items;
    std::vector<ItemSetCountDroprate> ItemSets;
};

/** One row of the treasure shop. */
struct TreasureItemAttribute : ItemCountDroprate {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsValid() const { return ItemCountDroprate::IsValid() && Money > 0; }

    MoneyClassify MoneyT = Money_Paper;
    int32_t Money = 0;
    int32_t MoneyOriginal = 0; // price before the reduction
    REF<ItemAttribute> Item;   // null when no item has that GUID
};

struct TreasureItemSetAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    uint32_t Lev = 0; // minimum level of the hero
    std::vector<TreasureItemAttribute> Items;
};

/** One row of a shop: a price in money or in another item. With both, only the item is taken. */
struct ItemSaleAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    bool IsValid() const { return Item && NItem; }

    _GUID Item;
    int32_t NItem = 0;
    MoneyClassify MoneyT = Money_Paper;
    int32_t Money = 0;
    _GUID Swap;
    int32_t NSwap = 0;
    REF<ItemAttribute> ItemRecord; // null when no item has that GUID
};

struct ItemSaleSetAttribute {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);

    std::vector<ItemSaleAttribute> Items;
};

struct RecipeAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    _GUID guidFood;
    _GUID guidRecipe;
    uint32_t water = 0;
    uint32_t rice = 0;
    uint32_t veg = 0;
    uint32_t fish = 0;
    uint32_t meat = 0;
    REF<ItemAttribute> Food; // null when no item has the GUID guidFood
};

struct ItemCompoundAttribute : Attributes {
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load) override;

    std::array<_GUID, 4> Before{};
    std::array<int32_t, 4> BeforeNum{1, 1, 1, 1};
    _GUID After;
};

} // namespace Hollowmere
