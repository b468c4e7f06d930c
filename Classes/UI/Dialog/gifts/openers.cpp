/*
 * Opens the dialogs of gifts and decides which buttons of the main screen carry a mark because
 * something waits behind them. The predicates that ask a subject answer no while it is missing,
 * and the table pairs them with the features whose buttons they mark. showGiftMarks() goes from
 * the inner buttons to the outer ones, since the mark of an outer button depends on the results
 * for those behind it. Messages about the treasure bowl are passed to its layer and dropped if the
 * getter returns none.
 */
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/gifts/activity_list_layer.h"
#include "Classes/UI/Dialog/gifts/gift_pages.h"
#include "Classes/UI/Dialog/gifts/login_award_layer.h"
#include "Classes/UI/Dialog/gifts/treasure_bowl_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/goods_actions.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/lead_hero.h"
#include "Classes/rules/features.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "Classes/subject/daily_missions_subject.h"
#include "Classes/subject/experience_subject.h"
#include "Classes/subject/free_places.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/wallet.h"

#include <algorithm>

namespace Hollowmere {

namespace {

bool hasDailyAward() {
    const auto missions = heroSubject<QVMissionDailySubject>();
    return missions && missions->HasAward();
}

bool hasSalary() {
    const auto rank = heroSubject<QVBuddyRankSubject>();
    return rank && !rank->SalaryTaken;
}

bool canRiseInRank() {
    const auto rank = heroSubject<QVBuddyRankSubject>();
    return rank && rank->CanRise();
}

/** It gathers no more until somebody collects it. */
bool hasFullLamp() {
    // Both conditions are needed: a lamp whose time is up but which holds 0 experience has nothing
    // to collect.
    const auto lamp = heroSubject<QVAccumulateExperience>();
    return lamp && lamp->get_RemanentTime() <= 0 && lamp->get_CurrentExperience() > 0;
}

/** A gift, or something that makes the hero stronger. */
bool hasUseInBackpack() {
    return BackpackHolds([hero = leadHero()](const QVGoods& goods) {
        return IsGiftBox(*goods.Attribute) || Strengthens(*hero, goods);
    });
}

bool hasSecretToLearn() {
    const auto skills = heroSubject<QVSkillSubject>();
    return skills && skills->CanImprove();
}

/** What a button of the main screen leads to. Some gifts also have a tip beside the chat. */
struct Gift {
    // A plain function pointer, so that gifts can stand in constexpr tables.
    bool (*waits)();
    const char* tip = nullptr; // its kind

    /** Where a tip is in view, a mark on a button would only repeat it. */
    bool isTold() const {
        // Without a hero or a tip the gift counts as untold, so its mark depends on waits() alone.
        const auto hero = leadHero();
        return hero && tip && hero->get_Tipinfo().FindTipinfo(tip);
    }
    bool needsMark() const { return !isTold() && waits(); }
};
// kDaily and kOfDays count for two buttons, that of the rewards and that of the activities.
// kOfLevel counts only for the latter.
constexpr Gift kDaily{HasLoginAward, "LoginGift"}, kOfDays{HasTotalLoginGift, "TotalLoginGift"},
    kOfLevel{HasLevelGift, "LevelGift"}, kSalary{hasSalary, "GetRankReward"};

/** The activities behind the button of the rewards. */
constexpr struct {
    Feature feature;
    Gift gift;
} kRewards[] = {
    {Feature::LoginAward, kDaily},         {Feature::DailyMissions, {hasDailyAward}},
    {Feature::TotalLoginAward, kOfDays},   {Feature::BuddySalary, kSalary},
    {Feature::BuddyRank, {canRiseInRank}}, {Feature::Experience, {hasFullLamp}},
};

} // namespace

bool DialogCatalogue::openActivityListDialog(const char* name, int kind) {
    auto* activities = getActivityListLayer();
    if (!activities) return false;
    if (const auto owner = leadHero()) owner->ServerSimpleInfo();
    // A name or a kind other than 0 keeps the kind as given: ("x", 0) opens kind 0. Only (nullptr,
    // 0) leaves the choice to ActivityWithGift().
    activities->openLater(name, name || kind ? kind : ActivityWithGift());
    show(*activities, Fullscreen, kNoCorner, Unguided);
    return true;
}

void DialogCatalogue::btnLoginAwardCallback(pane::Object*) {
    // Comes before the getter, so it takes effect even when there is no layer to show.
    display().closeScdBtns(false);
    if (auto* award = getLoginAwardLayer()) show(*award, Centred, kDefaultCorners, Unguided);
}

void DialogCatalogue::btnTotalLoginAwardCallback(pane::Object*) {
    display().closeScdBtns(false);
    if (auto* award = getTotalLoginAwardLayer()) show(*award, Centred, kDefaultCorners, Unguided);
}

void DialogCatalogue::showGiftMarks() {
    constexpr int kMark = 10;
    if (auto* activities = getActivityListLayer(true)) activities->VisibleBtnAnima();
    // Sets or clears the mark and tells whether an outer button should count it. A missing or
    // invalid button gives false, so that an outer mark never leads to a button that can't be
    // used.
    const auto mark = [this](int tag, bool waits) {
        MainFuncBtn* button = display().findButton(tag);
        if (button) button->setWaiting(waits);
        return waits && button && button->getValid();
    };
    // mark() stands to the left of && and |= doesn't stop early, so the button of each reward is
    // updated even after one has been found. A gift with a tip in view still marks its own button,
    // but adds nothing to that of the rewards.
    bool hasReward = false;
    for (const auto& [feature, gift] : kRewards)
        hasReward |= mark(buttonOf(feature), gift.waits()) && !gift.isTold();
    mark(ToolBars::kRewardButton, hasReward);
    const auto hero = leadHero();
    // Kept for the mark of the treasures' button below, which follows this one.
    const bool hasMagic = mark(buttonOf(Feature::MagicEquipment), hero && FreeMagicSlots(*hero));
    // These buttons lie behind that of the menu.
    const bool marks[] = {mark(buttonOf(Feature::Bag), hasUseInBackpack()),
                          mark(buttonOf(Feature::Role), hasSecretToLearn()),
                          mark(ToolBars::kTreasuresButton, hasMagic)};
    // Filling the array has already updated the three buttons. The menu gets the number of marks
    // among them, for example 1 for {false, true, false}.
    if (pane::Node* menu = NodeUtil::getDeepChildByTag(&display(), ToolBars::kToggleButton))
        SetShown(menu->childByTag(kMark), std::ranges::count(marks, true));
    mark(buttonOf(Feature::Activities),
         kOfLevel.needsMark() || kOfDays.needsMark() || kDaily.needsMark() || HasCardGold());
}

// Messages about the treasure bowl also come while it is closed.

bool DialogCatalogue::showTreasureReturn(int ingots) {
    auto* bowl = getNewbieActivityTreasureBowlLayer(true);
    // False means that nothing was shown: the stored prize is unchanged and no animation has
    // started.
    if (!bowl || !bowl->visible()) return false;
    // Must come before PlayAnimation(), because the end of the animation and afterClose() both
    // read this number.
    bowl->ChangeNumbers(ingots);
    bowl->PlayAnimation();
    return true;
}

void DialogCatalogue::showTreasureTime() {
    if (auto* bowl = getNewbieActivityTreasureBowlLayer(true)) bowl->RefreshTime();
}

void DialogCatalogue::showTreasureRecords(const XString& records) {
    if (auto* bowl = getNewbieActivityTreasureBowlLayer(true)) bowl->RefreshRecord(records);
}

void DialogCatalogue::showTreasureRecord(const XString& winner, int ingots) {
    // A single new record is only for a bowl in view, whereas the time and the whole list also
    // reach a hidden layer.
    if (auto* bowl = getNewbieActivityTreasureBowlLayer(true); bowl && bowl->visible())
        bowl->InsertNewRecord(winner, ingots);
}

} // namespace Hollowmere
