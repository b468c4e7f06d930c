#pragma once

#include "Classes/att/item_sets.h"

namespace Hollowmere {

/** What a battle, a chest or a random box can give. The server draws; the client shows. */
class GoodsDropInstance {
public:
    int SerializeXml(pyx_singlebyte::XmlNode& node, int load);
    /** Takes the entries of the shared list in, once. Loads that list when needed. */
    void MergeDropItems();
    /** Adds every item that can drop, each once; answers how many `items` holds then. */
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
