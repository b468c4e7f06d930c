/*
 * Runs a series of sweeps against one monster and adds up what they bring. OnShow() sets the
 * monster and proposes a number of rounds, AttackCallback() starts or stops the series, and a
 * timer calls QuickAttack(), which sends one request per round. A nonzero rounds_ means that a
 * series is running; showRound() derives the picker, the text and the button from it and has to
 * follow each change. Awards come in separately through AddAward(). Hiding the page, a new
 * monster, a second tap and a failed condition all end the series through CancelAttack().
 */
#include "Classes/UI/Dialog/dungeons/dungeon_sweep_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/wheel_scroll.h"
#include "Classes/UI/Dialog/dungeons/fight_again.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/messages/message_layer.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_functions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/battle/fight_story.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/purchase.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/loop.h"
#include "framework/translation.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr const char* kPicked = "DungeonSweep/SweepIndex"; // key in the profile
constexpr int kUsualPick = 2;                              // index of "three rounds"
constexpr int kMostNamed = 10; // the entry after ten rounds is "as many as possible"
constexpr float kRoundSeconds = 2;

/** How many victories over that monster the player's quests still want. */
int countWanted(const QVPopulaceUnit& monster) {
    const auto missions = heroSubject<QVMissionSubject>();
    int wanted = 0;
    if (!missions) return wanted;
    // Takes the largest need, not the sum: quests that lack 3 and 5 victories give 5. Starting
    // from 0 keeps a quest beyond its count from giving a negative number.
    for (const auto& [mission, kill] : missions->Underway<MissionPurpose_KillMonster>())
        if (kill->IsTarget(monster.get_Attribute()->Guid))
            wanted = std::max(wanted, kill->Count - mission->Progress);
    return wanted;
}

/** After a lost connection, the award of the last round is not shown any more. */
bool tellLastRound(int strengthBefore) {
    const auto hero = leadHero();
    // A strength below the value noted at sending shows that the round was paid for and so took
    // place. Otherwise nothing is told.
    const bool counts = hero && FightRequest::StrengthOf(*hero) < strengthBefore;
    if (counts) inform(TR("断线前那轮扫荡算数"));
    return counts;
}

int storedPick() {
    const XString stored = GameConfig::shared()->get_Profile().FindAttribValueEx(kPicked);
    // Picks count from 0. atoi() turns text without a leading number into 0, which means one
    // round.
    return stored.IsEmpty() ? kUsualPick : atoi(stored);
}

} // namespace

const LayoutNeeds DungeonSweepLayer::kNeeds =
    NeedsOf<DungeonSweepLayer>("ui/config/ui_config_dungeon_attack_sweep.xml")
        .part(12, &DungeonSweepLayer::clearing_)
        .part(13, &DungeonSweepLayer::broom_)
        .part(1000, &DungeonSweepLayer::name_)
        .part(80300, &DungeonSweepLayer::moneyIcon_)
        .part(80301, &DungeonSweepLayer::experienceIcon_)
        .part(80302, &DungeonSweepLayer::awards_)
        .part(80304, &DungeonSweepLayer::start_)
        .part(80305, &DungeonSweepLayer::running_)
        .part(80307, &DungeonSweepLayer::picker_)
        .part(80501, &DungeonSweepLayer::drops_)
        .part(80502, &DungeonSweepLayer::nothing_)
        .callback("AttackCallback", &DungeonSweepLayer::AttackCallback)
        .callback("attackOnceCallback", &DungeonSweepLayer::attackOnceCallback)
        .callback("hideCallback", &DungeonSweepLayer::hideCallback)
        .callback("btnQuestion", &DungeonSweepLayer::btnQuestion);

void DungeonSweepLayer::setVisible(bool visible) {
    // Stops the timer first, so that no further rounds are paid for behind a hidden page.
    if (!visible) CancelAttack();
    CommonLayer::setVisible(visible);
}

void DungeonSweepLayer::OnShow(const std::shared_ptr<QVPopulaceUnit>& monster,
                               const REF<PopulaceFunctionEffector>& battle) {
    // Must come before monster_ changes, since QuickAttack() reads it at each tick and would go on
    // against the new one.
    CancelAttack();
    monster_ = monster;
    if (name_ && monster) name_->setText(monster->get_Name());
    if (monster) ShowFoe(foe_, clearing_, *monster);
    // Who comes for a quest would otherwise pay for more rounds than it wants.
    const int wanted = monster ? countWanted(*monster) : 0;
    // Turns victories into an index of the picker: 4 wanted give 3, and 25 are cut to ten rounds,
    // index 9, not to the entry without a limit.
    forQuest_ = wanted > 0 ? std::min(wanted, kMostNamed) - 1 : kNoQuest;
    if (picker_) picker_->SetChoose(wanted > 0 ? forQuest_ : storedPick());
    ClearAward();
    const bool drops = ShowDrops(drops_, battle);
    if (nothing_) nothing_->setVisible(!drops);
    showRound();
}

// Awards

void DungeonSweepLayer::AddAward(const NetPacket_BattleAward& award) {
    money_ += award.money;
    experience_ += award.experience;
    showTotals();
    for (const auto& [id, count] : award.items) {
        auto* item = theAtt.Find<ItemAttribute>(id);
        AddItemIcon(awards_, item, unsigned(AmountWon(item, count)));
    }
    if (awards_) awards_->placePages(true, false, CommonPageScroll::kShowLast);
    // Money and experience alone leave the broom in place; it gives way to the first items.
    if (!award.items.empty()) SetShown(broom_, false);
}

void DungeonSweepLayer::showTotals() {
    if (moneyIcon_) moneyIcon_->setString(std::to_string(money_).c_str());
    if (experienceIcon_) experienceIcon_->setString(std::to_string(experience_).c_str());
    for (IconValueCtl* total : {moneyIcon_.get(), experienceIcon_.get()}) SetShown(total, true);
}

void DungeonSweepLayer::ClearAward() {
    money_ = experience_ = 0;
    for (IconValueCtl* total : {moneyIcon_.get(), experienceIcon_.get()}) {
        if (total) total->setString("");
        SetShown(total, false);
    }
    if (awards_) awards_->clear();
    SetShown(broom_, true);
}

// The rounds

int DungeonSweepLayer::GetAttackNum() const {
    const int picked = picker_ ? picker_->getChoose() : -1;
    // Index 9 gives 10 rounds, and index 10 gives INT_MAX, which AttackCallback() cuts to what is
    // possible. Without a picker, -1 gives 0 and no series starts.
    return picked < kMostNamed ? picked + 1 : INT_MAX;
}

void DungeonSweepLayer::AttackCallback(pane::Object*) {
    const auto hero = leadHero();
    if (!hero || !monster_) return;
    // Comes before MayBegin(), so that a series can be stopped even while a new purchase is not
    // allowed.
    if (CancelAttack()) return SecondTap::rest();
    if (!Purchase::MayBegin()) return; // the last round of a series that was stopped
    // A pick equal to the quest's proposal is not stored, so that the quest does not replace the
    // player's usual number.
    if (picker_ && picker_->getChoose() != forQuest_)
        GameConfig::shared()->set_ProfileText(kPicked,
                                              std::to_string(picker_->getChoose()).c_str());
    if (!MayFightAgain(*this, monster_)) return;
    // The series ends with the stamina or the last challenge of today.
    BeginAttack(std::min({GetAttackNum(), FightRequest::CountPayable(*hero, *monster_),
                          CountChallenges(*monster_)}));
    SecondTap::rest();
}

void DungeonSweepLayer::BeginAttack(int rounds) {
    // The caller passes the least of three limits: 5 picked, 3 payable and 8 challenges give 3.
    // With 0, the earlier awards stay in view, as ClearAward() is not reached.
    if (rounds < 1) return;
    ClearAward();
    rounds_ = rounds;
    round_ = 1;
    showRound();
    schedule(&DungeonSweepLayer::QuickAttack, kRoundSeconds);
}

bool DungeonSweepLayer::CancelAttack() {
    if (!rounds_) return false;
    unschedule(&DungeonSweepLayer::QuickAttack);
    // Together with enabling the button, this undoes awaitLastRound(). A round already sent is not
    // called back, and AddAward() still takes its award.
    answerCame(*this);
    if (start_) start_->setEnabled(true);
    round_ = rounds_ = 0;
    showRound();
    return true;
}

void DungeonSweepLayer::QuickAttack(float) {
    const auto hero = leadHero();
    // Checked again at each tick, because stamina, challenges or the scene can change after the
    // start. monster_ is not null here: AttackCallback() has tested it, and OnShow() cancels
    // before replacing it.
    if (!hero || !monster_->get_Scene() || MessageLayer::isOpen() ||
        FightRequest::CountPayable(*hero, *monster_) < 1 || !CountChallenges(*monster_)) {
        CancelAttack();
        return;
    }
    // If a round leaves at 2 seconds and its answer comes at 5, the tick at 4 does nothing and the
    // one at 6 sends the next round.
    if (Purchase::IsWaiting()) return; // the next round follows the answer
    Request::Sweep(0, int32_t(monster_->get_UnitId()), FightRequest::SceneOf(*monster_));
    TellIfMissed([before = FightRequest::StrengthOf(*hero)] { return tellLastRound(before); });
    // Compared after sending, so that the last round goes out too: with rounds_ at 3, requests
    // leave at round_ 1, 2 and 3, and the third leads to the final wait.
    if (round_ == rounds_) return awaitLastRound();
    ++round_;
    showRound();
}

/** Until the awards have come, the page would look idle, although it refuses another series. */
void DungeonSweepLayer::awaitLastRound() {
    // rounds_ keeps its value, so the page still shows a running series, and CancelAttack() can
    // end it if the page is hidden meanwhile.
    unschedule(&DungeonSweepLayer::QuickAttack);
    if (start_) start_->setEnabled(false);
    awaitAnswerOrRefusal(*this, {this, &DungeonSweepLayer::endSeries});
}

void DungeonSweepLayer::showRound() {
    const bool runs = rounds_ > 0;
    if (running_) {
        running_->setVisible(runs);
        if (runs) running_->setText(PYX::FormatTranslated("第%d轮进行中", round_));
    }
    if (picker_) picker_->setVisible(!runs);
    if (start_) start_->setString(runs ? TR("停止扫荡") : TR("扫荡"));
}

// Other buttons

void DungeonSweepLayer::attackOnceCallback(pane::Object*) {
    // Both tests come before the closing, so a refusal leaves the page open.
    if (!FightRequest::MayBegin() || !MayFightAgain(*this, monster_)) return;
    GameDialogs::shared()->popTopmostUI(this);
    FightAfterStory(monster_);
}

void DungeonSweepLayer::btnQuestion(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(this, false, 0, 1);
}

void DungeonSweepLayer::hideCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
