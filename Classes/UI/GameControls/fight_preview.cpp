/*
 * Compares the power a fight asks for with that of the hero's team, and lists the fight's prizes.
 * Both labels take the team's power from the leading hero, so without a hero it counts as 0. The
 * prize grid is filled through a GiftGrid, which clears it first and arranges the icons when it
 * goes out of scope.
 */
#include "Classes/UI/GameControls/fight_preview.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "framework/translation.h"

#include <algorithm>
#include <functional>

namespace Hollowmere {

static int ownPower() {
    const auto hero = leadHero();
    return hero ? int(hero->GetFormationFightPower()) : 0;
}

/** The number is what careless teams need, too. With a little less, a good one often wins. */
static bool mayWin(int own, int needed) {
    // The products are 64 bits wide because ten times the power could overflow an int. For 1000
    // needed, 900 to 999 pass; 899 gives 8990 against 9000 and fails.
    return own < needed && int64_t(own) * 10 >= int64_t(needed) * 9;
}

void showNeededPower(CTTFLabel* label, int needed) {
    const int own = ownPower();
    if (!label) return;
    // mayWin is also false for a team that is strong enough, so the text with both numbers serves
    // strong and hopeless teams alike; only the color tells them apart.
    label->setText(mayWin(own, needed) ? PYX::FormatTranslated("推荐战力%d，不妨一试", needed)
                                       : PYX::FormatTranslated("推荐战力%d，现在%d", needed, own));
    label->setColor(own >= needed         ? text_colors::kPlain
                    : mayWin(own, needed) ? text_colors::kChosen
                                          : text_colors::kBad);
}

void showPowerToBeat(CTTFLabel* label, int needed) {
    if (!label) return;
    label->setText(PYX::FormatTranslated("战力%s", MoneyConvert(needed).c_str()));
    label->setColor(ownPower() < needed ? text_colors::kBad : text_colors::kGood);
}

void showFightPrize(CommonGrid* grid, pane::Node* popupParent, int money, int experience,
                    GoodsDropInstance drops) {
    constexpr uint32_t kAlways = 10'000; // drop rate
    if (!grid) return;
    GiftGrid icons(grid, popupParent, "value_icon_login");
    if (money) icons.add(ValueIcon_PaperMoney, money);
    if (experience) icons.add(ValueIcon_Experience, experience);
    drops.MergeDropItems();
    // Highest rate first, because the loop stops when the row is full; equal rates keep their
    // order.
    std::ranges::stable_sort(drops.Items, std::greater(), &ItemCountDroprate::DropRate);
    for (const ItemCountDroprate& drop : drops.Items) {
        // The icons of money and experience count, too: with five columns and both of them shown,
        // three drops fit.
        if (grid->units().size() >= grid->cells().columns) return;
        IconValueCtl* icon =
            icons.addItem(theAtt.Find<ItemAttribute>(drop.GuidItem), int(drop.ItemCount));
        if (icon && drop.DropRate < kAlways)
            UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("chance_mark", icon);
    }
}

} // namespace Hollowmere
