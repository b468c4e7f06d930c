/*
 * Moves a drop list between XML and memory and flattens it to the items it can yield.
 * GetAllDropItem first merges the shared list named by CommonDrop, then opens the item sets, so
 * Items and ItemSets hold the shared entries from then on.
 */
#include "Classes/att/goods_drop.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"

#include <algorithm>

namespace Hollowmere {

int GoodsDropInstance::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("CommonDrop", CommonDrop);
    fields.Children("item", Items);
    fields.Children("itemSet", ItemSets);
    return 1;
}

void GoodsDropInstance::MergeDropItems() {
    if (merged_) return;
    // Set before the lookup, so a list that isn't found isn't looked up again.
    merged_ = true;
    const auto* shared = theAtt.Find<ItemDropSumListAttribute>(CommonDrop);
    if (!shared) return;
    Items.insert(Items.end(), shared->Items.begin(), shared->Items.end());
    ItemSets.insert(ItemSets.end(), shared->ItemSets.begin(), shared->ItemSets.end());
}

size_t GoodsDropInstance::GetAllDropItem(std::vector<_GUID>& items) {
    MergeDropItems();
    for (const ItemCountDroprate& drop : Items) items.push_back(drop.GuidItem);
    for (const ItemSetCountDroprate& drop : ItemSets)
        if (const auto* set = theAtt.Find<ItemSetAttribute>(drop.GuidItemSet))
            for (const ItemCountDroprate& item : set->Items) items.push_back(item.GuidItem);
    // unique removes only neighbours, so equal GUIDs must be adjacent. Entries the caller already
    // had take part too.
    std::sort(items.begin(), items.end(),
              [](const _GUID& a, const _GUID& b) { return memcmp(&a, &b, sizeof a) < 0; });
    items.erase(std::unique(items.begin(), items.end()), items.end());
    return items.size();
}

} // namespace Hollowmere
