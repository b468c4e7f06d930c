#include "Classes/UI/GameControls/gift_rows.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"

namespace Hollowmere {

static CommonGrid* gridOf(pane::Node& row) {
    return NodeUtil::getDeepChildByTag<CommonGrid>(&row, 300);
}

void AwardItemsUnit::initData(const LevelGiftAtt& gift, pane::Node* popupParent) {
    GiftGrid(gridOf(*this), popupParent).addContents(gift.Item);
}

void LoginAwardItemsUnit::initData(const TotalLoginGiftAtt& gift, pane::Node* popupParent) {
    constexpr uint32_t kDoubledItem = 468; // for those above that VIP level
    constexpr int kVipLevelBefore = 4;
    const auto hero = leadHero();
    const bool doubles = hero && hero->get_SingleValue(SingleValue_VipLevel) > kVipLevelBefore;
    GiftGrid gifts(gridOf(*this), popupParent, "total_login_gift_icon_ctl");
    for (const auto& [item, count] : ContentsOf(gift.Item))
        gifts.addItem(item, count, doubles && item->ID == kDoubledItem);
    gifts.add(theAtt.Find<BuddyAttribute>(gift.Buddy));
}

} // namespace Hollowmere
