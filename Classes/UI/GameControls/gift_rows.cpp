/*
 * Fills the grid of a gift row from the gift's table entry; GiftGrid does the work and also copes
 * with a row that has no grid.
 */
#include "Classes/UI/GameControls/gift_rows.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/recharge_rules.h"

namespace Hollowmere {

static CommonGrid* gridOf(pane::Node& row) {
    return NodeUtil::getDeepChildByTag<CommonGrid>(&row, 300);
}

void AwardItemsUnit::initData(const LevelGiftAtt& gift, pane::Node* popupParent) {
    // The temporary GiftGrid dies at the end of this statement, and that arranges the icons.
    GiftGrid(gridOf(*this), popupParent).addContents(gift.Item);
}

void LoginAwardItemsUnit::initData(const TotalLoginGiftAtt& gift, pane::Node* popupParent) {
    const auto hero = leadHero();
    const int vipLevel = hero ? hero->get_SingleValue(SingleValue_VipLevel) : 0;
    GiftGrid gifts(gridOf(*this), popupParent, "total_login_gift_icon_ctl");
    // addItem instead of add, because only it can carry the mark of a doubled gift.
    for (const auto& [item, count] : ContentsOf(gift.Item))
        gifts.addItem(item, count, DoublesLoginGift(*item, vipLevel));
    gifts.add(theAtt.Find<BuddyAttribute>(gift.Buddy));
}

} // namespace Hollowmere
