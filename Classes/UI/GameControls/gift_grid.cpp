/*
 * Turns gifts into lists of items and fills a grid with an icon for each. A gift's GUID is
 * resolved by ContentsOf into items and counts; each add then decides whether the item appears as
 * itself or as the value it adds, and gets its icon from next, which appends it to the grid. The
 * icons are arranged only when the GiftGrid is destroyed.
 */
#include "Classes/UI/GameControls/gift_grid.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/item_sets.h"

#include <map>

namespace Hollowmere {

// Numbers from 1 on map to the money icons in order, so 1 becomes icon kind 0 and 2 becomes 1.
// This relies on ValueIconShow listing the kinds of money first and in the same order. 16 is
// stamina; 0 and other numbers give ValueIcon_TextOnly.
ValueIconShow transItemAddClassifyToIconClassify(int added) {
    constexpr int kFirstMoney = 1, kStaminaAdded = 16;
    if (added >= kFirstMoney && added < kFirstMoney + Money_Count)
        return ValueIconShow(added - kFirstMoney);
    return added == kStaminaAdded ? ValueIcon_Stamina : ValueIcon_TextOnly;
}

bool IsGiftBox(const ItemAttribute& item) {
    // An item without an effector gives a null pointer here and thus false.
    return dynamic_cast<Item_Drop_Effector*>(item.Effector.get());
}

/** A set in the form of an item: nobody knows which of its items will be drawn. */
static ItemAttribute* itemOf(const ItemSetAttribute& set) {
    constexpr int kAnybody = 0x1F; // a bit for each profession
    // Keeps one made item for each set ID, so repeated calls return the same pointer and it stays
    // valid after the call. Callers don't own it.
    static std::map<uint32_t, REF<ItemAttribute>> made;
    REF<ItemAttribute>& item = made[set.ID];
    if (item) return item.get();
    item = REF<ItemAttribute>(new ItemAttribute);
    item->Name = set.Name;
    item->IconPath = set.Image;
    item->RequireProf = kAnybody;
    item->Desc.key = "里面是哪一样，打开才知道。";
    return item.get();
}

// An unknown gift gives an empty list, an item that is no box gives itself once. For a box the
// single items come first, then the sets; entries whose GUID isn't found are skipped.
std::vector<std::pair<ItemAttribute*, int>> ContentsOf(const _GUID& gift) {
    std::vector<std::pair<ItemAttribute*, int>> contents;
    auto* box = theAtt.Find<ItemAttribute>(gift);
    if (!box) return contents;
    const auto* drops = dynamic_cast<Item_Drop_Effector*>(box->Effector.get());
    if (!drops) return {{box, 1}};
    for (const ItemCountDroprate& drop : drops->Items)
        if (auto* item = theAtt.Find<ItemAttribute>(drop.GuidItem))
            contents.emplace_back(item, int(drop.ItemCount));
    for (const ItemSetCountDroprate& drop : drops->ItemSets)
        if (const auto* set = theAtt.Find<ItemSetAttribute>(drop.GuidItemSet))
            contents.emplace_back(itemOf(*set), int(drop.ItemSetCount));
    return contents;
}

GiftGrid::GiftGrid(CommonGrid* grid, pane::Node* popupParent, const char* icons)
    : grid_(grid), popupParent_(popupParent), icons_(icons) {
    if (grid_) grid_->clear();
}

GiftGrid::~GiftGrid() {
    if (grid_) grid_->placeUnits(true);
}

IconValueCtl* GiftGrid::next() {
    auto* icon =
        grid_
            ? UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<IconValueCtl>(icons_, nullptr)
            : nullptr;
    // The count before adding is the index of the new icon: the third one gets 2.
    const auto place = grid_ ? unsigned(grid_->units().size()) : 0;
    if (icon) grid_->addUnit(icon, place, int(place), false);
    return icon;
}

IconValueCtl* GiftGrid::add(ValueIconShow kind, int amount, bool doubled) {
    IconValueCtl* icon = next();
    if (icon) icon->initData(kind, amount, doubled);
    return icon;
}

static const Item_AddValue_Effector* additionOf(const ItemAttribute* item) {
    return item ? dynamic_cast<const Item_AddValue_Effector*>(item->Effector.get()) : nullptr;
}

/** The value that the item turns into as soon as it arrives, or ValueIcon_TextOnly. */
static ValueIconShow valueAtOnce(const Item_AddValue_Effector* adds) {
    // Without AutoUse the item stays in the backpack as an item, so it has no value at once.
    return adds && adds->AutoUse ? transItemAddClassifyToIconClassify(adds->Classify)
                                 : ValueIcon_TextOnly;
}

int AmountWon(const ItemAttribute* item, int count) {
    const auto* adds = additionOf(item);
    // Materials count by their value even without AutoUse: three items with a Value of 100 give
    // 300. For other items the count stays 3.
    const bool isValue = adds && (adds->IsMaterial() || valueAtOnce(adds) != ValueIcon_TextOnly);
    return isValue ? count * adds->Value : count;
}

IconValueCtl* GiftGrid::add(ItemAttribute* item, int count) {
    const auto* adds = additionOf(item);
    const ValueIconShow value =
        adds ? transItemAddClassifyToIconClassify(adds->Classify) : ValueIcon_TextOnly;
    // `adds` can't be null in the second branch, since only an existing effect yields another
    // value than ValueIcon_TextOnly. Unlike addItem, this doesn't ask for AutoUse.
    return value == ValueIcon_TextOnly ? addItem(item, count) : add(value, count * adds->Value);
}

IconValueCtl* GiftGrid::addItem(ItemAttribute* item, int count, bool doubled) {
    const auto* adds = additionOf(item);
    const ValueIconShow value = valueAtOnce(adds);
    if (value != ValueIcon_TextOnly) return add(value, count * adds->Value, doubled);
    // next already puts the icon into the grid, so it must not run for a null item, or a blank
    // icon would remain.
    IconValueCtl* icon = item ? next() : nullptr;
    if (icon) icon->initData(item, count, popupParent_, doubled);
    return icon;
}

IconValueCtl* GiftGrid::add(BuddyAttribute* buddy) {
    IconValueCtl* icon = buddy ? next() : nullptr;
    if (icon) icon->initData(buddy, 1, popupParent_);
    return icon;
}

void GiftGrid::addContents(const _GUID& gift) {
    for (const auto& [item, count] : ContentsOf(gift)) add(item, count);
}

} // namespace Hollowmere
