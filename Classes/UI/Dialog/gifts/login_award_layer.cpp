/*
 * Shows the awards for consecutive entries of the login table and lets the player take the one for
 * the current day. The award icons are filled in once at creation, while buttons, stamps and
 * frames are derived again from the hero's daily login value. That value is followed only while
 * the layer is visible, and taking an award shows on screen once it changes.
 */
#include "Classes/UI/Dialog/gifts/login_award_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// Days count from 1 and are added to these bases, so values use 22001 to 22010 and buttons start
// at 22011. An eleventh day of values would hit the first button.
enum : int { kValues = 22000, kButtons = 22010, kStamps = 22020, kFrames = 22030, kItems = 22040 };
constexpr size_t kMostDays = 10; // with more days the tags would overlap

int days() {
    return int(std::min(theAtt.LoginAwards.size(), kMostDays));
}

} // namespace

const LayoutNeeds CLoginAwardLayer::kNeeds =
    NeedsOf<CLoginAwardLayer>("ui/config/ui_config_login_award.xml")
        .callback("takeAward", &CLoginAwardLayer::btnTakeAwardCallback)
        .callback("btnClose", &CLoginAwardLayer::btnCloseCallback);

bool CLoginAwardLayer::initAfterCreate() {
    for (int day = 1; day <= days(); ++day) fillDay(day, theAtt.LoginAwards[size_t(day) - 1]);
    refreshBtnState();
    return true;
}

void CLoginAwardLayer::fillDay(int day, const LoginAwardAtt& award) {
    // refreshBtnState reads an enabled button as a day that was waiting. Starting disabled keeps
    // awards taken earlier from playing their stamps on the first refresh.
    if (auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, kButtons + day))
        button->setEnabled(false);
    const auto grid = [&](int first) {
        return GiftGrid(NodeUtil::getDeepChildByTag<CommonGrid>(this, first + day), parent(),
                        "value_icon_login");
    };
    GiftGrid values = grid(kValues), items = grid(kItems);
    if (award.PaperMoney) values.add(ValueIcon_PaperMoney, award.PaperMoney);
    if (award.ForgeStones) values.add(ValueIcon_ForgeStones, award.ForgeStones);
    if (award.SkySouls) values.add(ValueIcon_SkySoul, award.SkySouls);
    for (const auto& [item, count] : award.Items)
        if (count) items.addItem(theAtt.Find<ItemAttribute>(item), count);
}

void CLoginAwardLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto hero = visible ? leadHero() : nullptr;
    // A hidden layer keeps no subscription, so showing it has to refresh first to catch up on
    // changes it did not hear.
    ofValues_ = {};
    if (!hero) return;
    refreshBtnState();
    ofValues_ = hero->SingleValueChanged.subscribe({this, &CLoginAwardLayer::onSingleValueChanged});
}

void CLoginAwardLayer::onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent) {
    if (kind == SingleValue_DailyLogin) refreshBtnState();
}

void CLoginAwardLayer::btnTakeAwardCallback(pane::Object*) {
    if (const auto hero = leadHero()) hero->TakeLoginAward();
}

void CLoginAwardLayer::refreshBtnState() {
    const auto hero = leadHero();
    if (!hero) return;
    const int login = hero->get_SingleValue(SingleValue_DailyLogin);
    // The low bit marks today's award as taken and the rest is the day: 6 makes day 3 wait, 7
    // makes it taken. Past the last day the number is capped, so with 10 days 24 lets day 10 wait
    // and 25 marks all as taken. At 0 no day matches.
    const int today = std::min(days(), login >> 1);
    for (int day = 1; day <= days(); ++day) {
        auto* button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, kButtons + day);
        if (!button) continue;
        pane::Node* stamp = NodeUtil::getDeepChildByTag(this, kStamps + day);
        const bool taken = day < today || (day == today && login & 1);
        const bool waits = day == today && !taken;
        // This test needs the button's state from the previous refresh, so setEnabled must stay
        // below it.
        if (taken && button->enabled())
            playStamp(stamp);
        else if (stamp)
            stamp->setVisible(taken);
        button->setString(taken ? TR("已领取") : waits ? TR("领取") : TR("未开启"));
        button->setEnabled(waits);
        SetShown(NodeUtil::getDeepChildByTag(this, kFrames + day), waits);
    }
}

} // namespace Hollowmere
