/*
 * Runs the guild's lottery window from the tap on the draw button to the message about the prize.
 * A tap sends the request and locks the button; the answer comes back through GuildChanged as two
 * separate events, one with the slot and one with the prize. The slot starts a timer that moves
 * the light, while the prize is merely stored. When the light rests on its target, the button is
 * unlocked and the stored prize is told. If the window is destroyed earlier, the destructor tells
 * it instead.
 */
#include "Classes/UI/Dialog/guild/guild_lottery_layer.h"

#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/application/lead_hero.h"
#include "engine/sprite.h"

#include <algorithm>

namespace Hollowmere {

// An array part is given by its first tag: the eight slots take 29001 to 29008, directly before
// the draw button at 29009.
const LayoutNeeds GuildLotteryLayer::kNeeds =
    NeedsOf<GuildLotteryLayer>("ui/config/society/ui_config_guild_lottery.xml")
        .part(29001, &GuildLotteryLayer::slots_)
        .part(29009, &GuildLotteryLayer::draw_)
        .part(29010, &GuildLotteryLayer::contribution_)
        .part(29012, &GuildLotteryLayer::light_)
        .part(29020, &GuildLotteryLayer::price_)
        .part(29031, &GuildLotteryLayer::amounts_)
        .callback("btnClose", &GuildLotteryLayer::btnCloseCallback)
        .callback("Lottery", &GuildLotteryLayer::btnLotteryCallback);

/** The player may leave before the light stops. */
GuildLotteryLayer::~GuildLotteryLayer() {
    // Has no effect when the prize was already told, since tellPrize checks and clears isUntold_.
    tellPrize();
}

bool GuildLotteryLayer::initAfterCreate() {
    if (const auto guilds = heroSubject<QVGuildSubject>())
        ofGuild_ = guilds->GuildChanged.subscribe({this, &GuildLotteryLayer::OnGuildChanged});
    lightSlot();
    return true;
}

/** The hero's level may have changed. */
void GuildLotteryLayer::setVisible(bool visible) {
    GuildPopup::setVisible(visible);
    const auto hero = leadHero();
    if (!visible || !hero) return;
    refreshAward(hero->get_Level());
    refreshContributionValue();
}

void GuildLotteryLayer::refreshContributionValue() {
    const auto guilds = heroSubject<QVGuildSubject>();
    const int owned = guilds ? int(guilds->get_ConsumeContribution()) : 0;
    if (contribution_) contribution_->setString(std::to_string(owned).c_str());
    showPrice(price_.get(), kGuildLotteryPrice, owned);
    // The button is disabled while a draw is running, and a change of contribution in that time
    // must not unlock it.
    if (draw_ && draw_->enabled()) enableDraw();
}

// Unlocks the button even if the contribution is below the price; the balance decides only whether
// it looks ready.
void GuildLotteryLayer::enableDraw() {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!draw_) return;
    draw_->setEnabled(true);
    showReady(draw_, guilds && guilds->get_ConsumeContribution() >= kGuildLotteryPrice);
}

// Without a row for this level the slots stay as they are. A prize without a picture path still
// gets its amount.
void GuildLotteryLayer::refreshAward(int level) {
    const GuildLotteryAtt* prizes = GuildLotteryOf(level);
    for (size_t i = 0; prizes && i < kSlots; ++i) {
        const auto [icon, amount] = prizes->Prizes[i];
        SetText(amounts_[i], IconMoneyConvert(amount));
        if (const XString path = numberedPicture(Picture_GuildPrize, icon); !path.IsEmpty())
            pictures_[i].loadInto(slots_[i], path, "GuildLotteryLayer cannot show a prize");
    }
}

void GuildLotteryLayer::btnLotteryCallback(pane::Object*) {
    constexpr float kPatience = 5; // seconds without an answer until another draw is allowed
    const auto guilds = heroSubject<QVGuildSubject>();
    // If the request isn't sent, the button stays usable and no wait begins.
    if (!guilds || !guilds->Activity_Lottery()) return;
    if (draw_) draw_->setEnabled(false);
    awaitAnswerOrRefusal(*this, {this, &GuildLotteryLayer::endLottery}, kPatience);
}

void GuildLotteryLayer::OnGuildChanged(GuildEvent event, int value, const XString&) {
    if (event == Guild_ContributionChanged || event == Guild_InfoChanged)
        refreshContributionValue();
    if (event == Guild_LotterySlot) startLottery(value);
    if (event != Guild_LotteryPrize) return;
    // An earlier prize that is still waiting is told now, before the next lines overwrite it.
    tellPrize();
    // One number carries both parts: 1602 is 100 * 16 + 2, so the kind is 2 and the amount 100.
    prizeKind_ = value & 15;
    prizeAmount_ = value >> 4;
    isUntold_ = true;
    // The prize is told when the light has stopped, not when it arrives.
    const auto prize = std::ranges::find(kGuildPrizeKinds, prizeKind_, &GuildPrizeKind::kind);
    CMainGameFuncLayer* effects = CMainGameFuncLayer::shared();
    if (effects && prize != kGuildPrizeKinds.end())
        effects->changes().hideNext(ValueIconShow(prize->icon));
}

// Moving light

void GuildLotteryLayer::lightSlot() {
    if (light_ && slots_[slot_]) light_->setPosition(slots_[slot_]->position());
}

void GuildLotteryLayer::startLottery(int target) {
    // The sign is tested before the cast to size_t. With eight slots, -1 and 8 both end the draw
    // at once and unlock the button.
    if (target < 0 || size_t(target) >= kSlots) return endLottery();
    answerCame(*this);
    if (draw_) draw_->setEnabled(false); // the answer may have arrived after the time limit
    target_ = size_t(target);
    laps_ = 0;
    step_ = kStep;
    schedule(&GuildLotteryLayer::updateSecs, step_);
}

void GuildLotteryLayer::endLottery() {
    unschedule(&GuildLotteryLayer::updateSecs);
    answerCame(*this);
    enableDraw();
}

/** In the fourth round the light slows down. */
void GuildLotteryLayer::updateSecs(float) {
    constexpr int kSlowLap = 3;
    // Starting from slot 0 with target 2, the light enters its fourth round at tick 24. Ticks 24
    // to 31 each add 0.05 s, so the step grows from 0.05 to 0.45 s. Tick 32 makes laps_ 4, the
    // step stays, and tick 34 stops the light on slot 2.
    slot_ = (slot_ + 1) % kSlots;
    if (slot_ == 0) ++laps_;
    lightSlot();
    if (laps_ == kSlowLap) {
        step_ += kStep;
        // The timer is set up anew so that it runs with the longer step.
        unschedule(&GuildLotteryLayer::updateSecs);
        schedule(&GuildLotteryLayer::updateSecs, step_);
    }
    if (laps_ <= kSlowLap || slot_ != target_) return;
    endLottery();
    showLotteryAward();
}

void GuildLotteryLayer::showLotteryAward() {
    playGain(slots_[slot_], prizeAmount_);
    tellPrize();
}

void GuildLotteryLayer::tellPrize() {
    // The flag is cleared as it is read, so a stored prize is told once, whichever caller comes
    // first.
    if (!std::exchange(isUntold_, false)) return;
    CMainGameFuncLayer* effects = CMainGameFuncLayer::shared();
    const auto prize = std::ranges::find(kGuildPrizeKinds, prizeKind_, &GuildPrizeKind::kind);
    if (effects && prize != kGuildPrizeKinds.end())
        effects->changes().tell(ValueIconShow(prize->icon), std::to_string(prizeAmount_).c_str(),
                                true);
}

} // namespace Hollowmere
