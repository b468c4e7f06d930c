#include "Classes/UI/GameControls/gift_rows.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/item_effectors.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

ValueIconShow transItemAddClassifyToIconClassify(int added) {
    constexpr int kFirstMoney = 1, kStaminaAdded = 16;
    if (added >= kFirstMoney && added < kFirstMoney + Money_Count)
        return ValueIconShow(added - kFirstMoney);
    return added == kStaminaAdded ? ValueIcon_Stamina : ValueIcon_TextOnly;
}

namespace {

/** The icons of one gift, one after the other. */
class GiftGrid {
public:
    GiftGrid(pane::Node& row, const char* icons)
        : grid_(NodeUtil::getDeepChildByTag<CommonGrid>(&row, 300)), icons_(icons) {
        if (grid_) grid_->clear();
    }
    ~GiftGrid() {
        if (grid_) grid_->placeUnits(true);
    }

    /** Null when it can't be shown. */
    IconValueCtl* add() {
        auto* icon = grid_ ? UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<IconValueCtl>(
                                 icons_, nullptr)
                           : nullptr;
        const auto next = grid_ ? unsigned(grid_->units().size()) : 0;
        if (icon) grid_->addUnit(icon, next, int(next), false);
        return icon;
    }

private:
    CommonGrid* grid_;
    const char* icons_;
};

/** Calls back with each item in the gift and its count. */
template <class Show>
void eachItem(const _GUID& gift, Show show) {
    const auto* box = theAtt.Find<ItemAttribute>(gift);
    const auto* drops = box ? dynamic_cast<Item_Drop_Effector*>(box->Effector.get()) : nullptr;
    if (!drops) return;
    for (const ItemCountDroprate& drop : drops->Items)
        if (auto* item = theAtt.Find<ItemAttribute>(drop.GuidItem))
            show(*item, int(drop.ItemCount));
}

} // namespace

void AwardItemsUnit::initData(const LevelGiftAtt& gift, pane::Node* popupParent) {
    GiftGrid grid(*this, "lev_gift_icon_ctl");
    eachItem(gift.Item, [&](ItemAttribute& item, int count) {
        IconValueCtl* icon = grid.add();
        if (!icon) return;
        const auto* adds = dynamic_cast<Item_AddValue_Effector*>(item.Effector.get());
        const ValueIconShow value =
            adds ? transItemAddClassifyToIconClassify(adds->Classify) : ValueIcon_TextOnly;
        if (value == ValueIcon_TextOnly)
            icon->initData(&item, count, popupParent);
        else
            icon->initData(value, count * adds->Value);
    });
}

void LoginAwardItemsUnit::initData(const TotalLoginGiftAtt& gift, pane::Node* popupParent) {
    constexpr uint32_t kDoubledItem = 468; // for those above that VIP level
    constexpr int kVipLevelBefore = 4;
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    const bool doubles = hero && hero->get_SingleValue(SingleValue_VipLevel) > kVipLevelBefore;
    GiftGrid grid(*this, "total_login_gift_icon_ctl");
    eachItem(gift.Item, [&](ItemAttribute& item, int count) {
        if (IconValueCtl* icon = grid.add())
            icon->initData(&item, count, popupParent, doubles && item.ID == kDoubledItem);
    });
    auto* buddy = theAtt.Find<BuddyAttribute>(gift.Buddy);
    if (IconValueCtl* icon = buddy ? grid.add() : nullptr) icon->initData(buddy, 1, popupParent);
}

} // namespace Hollowmere
