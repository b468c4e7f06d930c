#pragma once

#include "Classes/att/item_sets.h"

namespace Hollowmere {

/** The possible contents of a battle award, a chest or a random box. The server draws. */
class GoodsDropInstance {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    /** Adds the entries of the shared list, once. Loads that list if necessary. */
    void MergeDropItems();
    /** Adds each item that can drop to `items`, once; returns the size of `items`. */
    size_t GetAllDropItem(std::vector<_GUID>& items);

    _GUID CommonDrop;
    std::vector<ItemCountDroprate> Items;
    std::vector<ItemSetCountDroprate> ItemSets;

private:
    bool merged_ = false;
};

/** A drop list as a part of a record. */
struct GoodsDropAttribute : GoodsDropInstance {};

} // namespace Hollowmere
