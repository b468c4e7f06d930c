/*
 * Implements the farm's windows for fishing, hunting and the list of those who fed the chicken.
 * The windows keep little state and ask the home subject afresh on each click or update. A paid
 * action goes through askToPay first and reaches the home only from the callback given to it. In
 * the fishing window a free and a paid button share one place, and update decides which of them is
 * seen.
 */
#include "Classes/UI/Dialog/home/farm_popups.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/farm_rows.h"
#include "Classes/UI/GameControls/follow_tip.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/names.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

// Fishing

const LayoutNeeds CHomeFishPopup::kNeeds =
    NeedsOf<CHomeFishPopup>("ui/config/home/ui_config_home_fish_popup.xml")
        .part(14231, &CHomeFishPopup::free_)
        .part(14232, &CHomeFishPopup::fish_)
        .part(14233, &CHomeFishPopup::fishForGold_)
        .part(14234, &CHomeFishPopup::river_)
        .callback("Fish", &CHomeFishPopup::btnFishCallback)
        .callback("FishUseGold", &CHomeFishPopup::btnFishUseGoldCallback);

// Counts in 64 bits and stops at 0, because more nets may have been used than are free: 3 free
// nets with 5 used give -2 and so 0.
static int freeNets(const QVHomeSubject& home) {
    return int(std::max<int64_t>(
        int64_t(home.GetHomeFuncData(HomeFunc_Fishing)) - home.GetUsedFishNetCount(), 0));
}

/** Ingots for the next net. */
static unsigned netCost(const QVHomeSubject& home) {
    return unsigned(home.Farm.GetNetCost(uint32_t(home.GetHomeFuncData(HomeFunc_Fishing))));
}

void CHomeFishPopup::setVisible(bool shown) {
    YardPopup::setVisible(shown);
    if (!shown) return;
    update();
    // Takes the present stock as the starting point, so that fish gained while the window was
    // hidden are not announced later.
    if (const auto home = heroSubject<QVHomeSubject>()) stored_ = home->GetFoodMaterial(Food_Fish);
}

void CHomeFishPopup::countFish() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || !visible()) return;
    // Stores the new stock and compares it with the old one: from 7 to 10 shows a gain of 3. Fish
    // that were used up lower stored_ silently, so the next catch is measured from there.
    const int before = std::exchange(stored_, home->GetFoodMaterial(Food_Fish));
    if (stored_ > before)
        playGain(river_, PYX::FormatTranslated("鱼 +%d", stored_ - before).c_str());
}

void CHomeFishPopup::showCatch() {
    constexpr float kRight = 90, kUp = 40; // of the middle
    // The counts and the buttons are refreshed before the effect, since the catch has used a net.
    update();
    const pane::Size all = contentSize();
    playEffect(this, kForgeEffect, {all.width / 2 + kRight, all.height / 2 + kUp});
}

void CHomeFishPopup::update() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    const int free = freeNets(*home);
    const VipCapability* vip = VipOf(leadHero().get());
    const int more = vip ? vip->FishCatches : 0;
    const bool forIngots = free == 0 && more > 0;
    // With 3 free nets, 2 more by VIP and 3 used, 3 < 5 holds and the ingot button is enabled.
    // After 5 nets 5 < 5 fails, and the button gives the reason instead.
    const bool isLeft = int64_t(home->GetUsedFishNetCount()) <
                        int64_t(home->GetHomeFuncData(HomeFunc_Fishing)) + more;
    SetText(free_, free);
    SetShown(fish_.get(), !forIngots);
    SetShown(fishForGold_.get(), forIngots);
    // Only the visible button of the two is enabled or blocked.
    enableUnless((forIngots ? fishForGold_ : fish_).get(),
                 isLeft ? "" : TR("已经没有可用的渔网了"));
}

/** Each button uses what is available, because the last free net may have been used meanwhile. */
void CHomeFishPopup::btnFishCallback(pane::Object* button) {
    const auto home = heroSubject<QVHomeSubject>();
    // The two callbacks hand over to each other on opposite conditions, none free here and some
    // free there, so a click ends in one of them and can't go round in circles.
    if (home && freeNets(*home) == 0) return btnFishUseGoldCallback(button);
    if (home && home->CatchFish()) PlaySoundOf("Sound/Fish");
}

void CHomeFishPopup::btnFishUseGoldCallback(pane::Object* button) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    if (freeNets(*home) > 0) return btnFishCallback(button);
    // The home checks the catch before the player is asked for a price.
    if (home->TestCatchFish(false))
        // The button has no price, and takes the place of the free one.
        askToPay(this, TR("每次元宝捕鱼需花费"), netCost(*home), {},
                 {this, &CHomeFishPopup::fishForIngots},
                 {.yes = TR("确 定"),
                  .title = TR("额外捕鱼"),
                  .picture = "ui/image/icon/item/fish.png"});
}

void CHomeFishPopup::fishForIngots() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    // Runs after the question, so the price and the ingots are read again. If they fall short, the
    // player is offered a purchase and no net is cast.
    if (leadHero()->get_Currency(Money_Ingots) < int64_t(netCost(*home)))
        GamePayment::shared()->notifyChargeGold(TR("元宝数量不足，是否需要充值？"));
    else
        home->CatchFish();
}

// Hunting

const LayoutNeeds CHomeHuntPopup::kNeeds =
    NeedsOf<CHomeHuntPopup>("ui/config/home/ui_config_home_hunt_popup.xml")
        .part(1, &CHomeHuntPopup::traps_)
        .callback("Hunt", &CHomeHuntPopup::btnHuntCallback);

bool CHomeHuntPopup::initAfterCreate() {
    unsigned index = 0;
    fillList<CFarmHuntCtl>(
        traps_.get(), theAtt.HomeHuntData, [&index](CFarmHuntCtl& cell, const HuntAttribute& trap) {
            // A trap without a price in money is sold for ingots, so Money 0 and Gold 20 show as
            // 20 ingots. The index follows the order of HomeHuntData.
            const bool inIngots = trap.Money == 0;
            cell.setData(index++, trap.Name, unsigned(trap.Meat), unsigned(trap.Seconds), inIngots,
                         unsigned(inIngots ? trap.Gold : trap.Money));
        });
    return true;
}

void CHomeHuntPopup::setVisible(bool shown) {
    YardPopup::setVisible(shown);
    if (!shown) followTip("Hunt");
}

void CHomeHuntPopup::btnHuntCallback(pane::Object* button) {
    const auto home = heroSubject<QVHomeSubject>();
    // The tag of the button serves as the index into HomeHuntData. TestHunt comes before the table
    // is read for the price, and a refusal leaves the window open.
    const auto trap = unsigned(static_cast<pane::Node*>(button)->tag());
    if (!home || !home->TestHunt(trap)) return; // another trap may be cheaper
    askToPay(
        this, TR("这次狩猎需花费"), unsigned(theAtt.HomeHuntData[trap].Gold),
        {"HuntSpend/TrapValue", TR("狩猎")}, [home, trap] { home->Hunt(trap); },
        {.yes = TR("狩猎"), .title = TR("设下陷阱"), .picture = "ui/image/icon/item/meat.png"});
    setVisible(false);
}

// Feeding

const LayoutNeeds CFeedChickenInfoPopup::kNeeds =
    NeedsOf<CFeedChickenInfoPopup>("ui/config/home/ui_config_home_feed_chicken_info.xml")
        .part(1003, &CFeedChickenInfoPopup::none_)
        .with(kLongText);

void CFeedChickenInfoPopup::setVisible(bool shown) {
    const auto home = heroSubject<QVHomeSubject>();
    if (shown && home) {
        // The list is built anew each time the window is shown, before the base class makes it
        // visible. Without a home subject the earlier text stays.
        XString text;
        unsigned count = 0;
        for (const XString& name : home->Farm.Feeders) {
            // The hero's own entry gets a wording without a name. The counter rises for either
            // kind, so the second feeder reads 2 out of kFeedings.
            const bool own = IsSameName(name, leadHero()->get_Name());
            ++count;
            text += own ? PYX::FormatTranslated("我喂食了自己的金鸡（%u/%u）\n\n", count,
                                                HomeFarm::kFeedings)
                        : PYX::FormatTranslated("%s喂食了你的金鸡（%u/%u）\n\n", name.c_str(),
                                                count, HomeFarm::kFeedings);
        }
        showText(text);
        // With no feeders the text is empty and the notice takes its place.
        SetShown(none_, count == 0);
    }
    LongTextLayer::setVisible(shown);
}

} // namespace Hollowmere
