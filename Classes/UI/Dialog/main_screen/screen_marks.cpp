/*
 * Free functions through which other code changes marks, effects and cards on the main screen
 * without holding its layers. Each looks up the main screen or the function layer at the moment of
 * the call and skips the work that needs it when it is absent, so calls may come at any time.
 * Event marks share their place with a label for the next hour: one function writes that label,
 * another decides which of the two is seen. An opened box is passed on to the function layer,
 * which keeps it while its contents arrive.
 */
#include "Classes/application/screen_marks.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/companions/hired_buddy.h"
#include "Classes/UI/Dialog/companions/inheritance_offers.h"
#include "Classes/UI/Dialog/companions/inheritance_preview.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/wages.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/event_hours.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/server_time.h"
#include "Classes/rules/attribute_effects.h"
#include "Classes/unit/buddy_unit.h"
#include "Classes/unit/goods.h"
#include "framework/translation.h"

namespace Hollowmere {

/** From the tag of an event's mark to that of its next hour, which has the same place. */
static constexpr int kNextHour = 10;

// False when there is no main screen or it has no node with this tag; the label of the next hour
// is then left as it was.
bool ShowEventMark(EventMark mark, bool shown) {
    CMainGameLayer* screen = mainScreen();
    pane::Node* node = screen ? NodeUtil::getDeepChildByTag(screen, mark) : nullptr;
    if (!node) return false;
    node->setVisible(shown);
    SetShown(NodeUtil::getDeepChildByTag(screen, mark + kNextHour), !shown);
    return true;
}

// Only writes the hours. Whether they can be seen is decided by ShowEventMark(), which shows them
// while the mark itself is hidden.
void ShowNextEvents() {
    constexpr std::pair<const char*, EventMark> kEvents[] = {{"RobSoul", Mark_RobSoul},
                                                             {"GlobalBoss", Mark_GlobalBoss},
                                                             {"Match1V1", Mark_Match1V1},
                                                             {"GuildWar", Mark_GuildWar}};
    CMainGameLayer* screen = mainScreen();
    if (!screen) return;
    // Events whose name is not in the table are passed over.
    for (const EventHours& event : LoadEventHours())
        for (const auto& [name, mark] : kEvents)
            if (event.Name == name)
                SetText(NodeUtil::getDeepChildByTag<CTTFLabel>(screen, mark + kNextHour),
                        NextBegin(event, ServerTime()));
}

void ShowEventState(EventMark mark, bool running) {
    CMainGameLayer* screen = mainScreen();
    if (!screen) return;
    ShowEventMark(mark, running);
    // Daily missions light up the reward button; every other mark uses the athletics button. This
    // happens even if ShowEventMark() has found no mark.
    const int button =
        mark == Mark_DailyMissions ? ToolBars::kRewardButton : ToolBars::kAthleticsButton;
    if (MainFuncBtn* events = screen->findButton(button)) events->setRunAction(running);
    if (mark == Mark_DailyMissions) screen->showGiftMarks();
}

void ShowHireInActivityBag(bool offered) {
    if (CMainGameLayer* screen = mainScreen()) screen->setActivityBagAni(offered);
}

void ShowNewsEffect(NewsEffect effect) {
    CMainGameFuncLayer* layer = CMainGameFuncLayer::shared();
    const auto& files = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    // The effect is an index into the list of image paths; one beyond its end shows nothing.
    if (layer && effect < files.size()) layer->showEffect(files[effect], 1);
    // Independent of the picture above: a completed mission lets the wages fly even if no effect
    // could be shown.
    if (CMainGameLayer* screen = mainScreen(); screen && effect == News_MissionCompleted)
        flyWages(*screen);
}

void ShowHiredBuddy(const BuddyAttribute& buddy, int level) {
    if (CMainGameFuncLayer* layer = CMainGameFuncLayer::shared())
        HiredBuddy::showIn(*layer, buddy, level);
}

void ShowOpenedBox(ItemAttribute& box) {
    // The card starts with title and goods only. Call this before the gains arrive, since the box
    // ignores them until it is open.
    if (CMainGameFuncLayer* layer = CMainGameFuncLayer::shared())
        layer->box().open({.title = box.Name, .goods = QVGoods::make(box.ID)});
}

// If a gain has already come, the box stays awaited and its card still appears; otherwise waiting
// ends here.
void EndOpenedBox() {
    if (CMainGameFuncLayer* layer = CMainGameFuncLayer::shared()) layer->box().endAnswer();
}

void ShowInheritance(const std::shared_ptr<QVBuddyUnit>& heir, const QVBuddyUnit& giver) {
    if (!mainScreen()) return;
    // Both states are computed from the heir as he is now, so the call must come before he really
    // changes, or the gain would already be in the first value.
    const Growth before = GrowthOf(*heir), after = GrowthAfterInheritance(*heir, giver).first;
    const auto compare = [&](BattleDataClassify kind) {
        return GrownThing::Value{StatisticName(kind, true), FullStatistic(before.stats, kind),
                                 FullStatistic(after.stats, kind)};
    };
    celebrate({.title = heir->get_Name(),
               .values = {{TR("等级"), before.level, after.level},
                          compare(BattleData_MaxLife),
                          compare(BattleData_PhysicDamage)},
               .unit = heir});
    OfferPlace(*heir, giver);
}

} // namespace Hollowmere
