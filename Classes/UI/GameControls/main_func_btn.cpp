/*
 * Decides when a button of the main screen opens and how it calls for attention. initValid sets
 * the state at the start; later onEvent only answers whether an event opens a closed button, and
 * its caller then has to call open. Wiggling and waiting awards are separate states that share one
 * mark.
 */
#include "Classes/UI/GameControls/main_func_btn.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"

namespace Hollowmere {

namespace {

constexpr int kWiggle = 1001; // tag of the motion
constexpr int kAttentionMark = 10;
// The function of the activity for new players, and that of the activity that replaces it.
constexpr unsigned kNewbieFunction = 42, kAfterNewbieFunction = 43;

} // namespace

MainFuncBtn* MainFuncBtn::create(const char* picture, pane::Link<pane::Object*> callback) {
    // An empty path or a picture that can't be loaded gives no button; the pointer itself must not
    // be null, as its first character is read.
    pane::Node* normal = *picture ? pane::Sprite::create(picture) : nullptr;
    return normal
               ? pane::pooled<MainFuncBtn>(normal, pane::Sprite::create(picture), nullptr, callback)
               : nullptr;
}

void MainFuncBtn::setValid(bool valid) {
    valid_ = valid;
    // Closing hides the button at once, but opening leaves visibility to the owner, who places it.
    if (!valid)
        setVisible(false);
    else
        showMark();
}

void MainFuncBtn::showMark() {
    if (pane::Node* mark = childByTag(kAttentionMark)) mark->setVisible(attention_ || waits_);
}

void MainFuncBtn::setWaiting(bool waits) {
    waits_ = waits;
    showMark();
}

void MainFuncBtn::open() {
    setValid(true);
    // Calls setValid and not open, so opening goes one link far and two buttons linked to each
    // other can't recurse endlessly.
    if (linked_) linked_->setValid(true);
}

void MainFuncBtn::initValid(const QVHeroUnit& hero) {
    if (ownerManaged_ || valid_) return;
    bool opens = hero.IsFuncOpened(function_);
    const bool vipIsHidden = GameWorld::shared()->get_HidesVip();
    // NewbieEndTime separates the pair: while it is set only function 42 can open, and once it is
    // zero only 43. Hidden VIP keeps 42 closed as well.
    if (function_ == kNewbieFunction) opens = opens && hero.NewbieEndTime && !vipIsHidden;
    if (function_ == kAfterNewbieFunction) opens = opens && !hero.NewbieEndTime;
    opens ? open() : setValid(false);
}

bool MainFuncBtn::onEvent(MissionEvent event, unsigned mission, int heroLevel,
                          int homeFunction) const {
    if (valid_ || function_ >= theAtt.MainBtnOpenRules.size()) return false;
    const MainBtnOpenRuleAtt& rule = theAtt.MainBtnOpenRules[function_];
    const int asked = event == Mission_Accepted    ? rule.AcceptedMission
                      : event == Mission_Completed ? rule.CompletedMission
                                                   : 0;
    // A zero in the table means no condition, and a level counts from 2. One fulfilled condition
    // is enough, and the level is checked for every event: a rule with level 10 opens for a hero
    // of level 12 even when the event is about another mission.
    return (asked && unsigned(asked) == mission) || (rule.Level > 1 && rule.Level <= heroLevel) ||
           (rule.HomeFunc && rule.HomeFunc == homeFunction);
}

void MainFuncBtn::setRunAction(bool attention) {
    attention_ = attention;
    wiggle();
    showMark();
}

/** Resets the rotation, and restarts the wiggle if the button calls for attention. */
void MainFuncBtn::wiggle() {
    // Stopping by tag first keeps a second wiggle from running on top of the old one.
    stopMotionByTag(kWiggle);
    setRotation(0);
    if (!attention_) return;
    pane::Motion* motion = callForAttention();
    motion->setTag(kWiggle);
    run(motion);
}

void MainFuncBtn::activate() {
    setRotation(0);
    ImageButton::activate();
}

void MainFuncBtn::enter() {
    ImageButton::enter();
    if (attention_) wiggle();
}

} // namespace Hollowmere
