/*
 * Fills the page of guild activities and switches between its three sub-pages. Showing the page
 * hides the sub-page that was open, reads the values afresh and then offers the guide. Afterwards,
 * guild events refresh just the values they concern. The update methods keep no copies: they read
 * the hero's guild data at each call and fall back to zero when there is none.
 */
#include "Classes/UI/Dialog/guild/guild_activity_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/guild/guild_ceremony_layer.h"
#include "Classes/UI/Dialog/guild/guild_contribution_layer.h"
#include "Classes/UI/Dialog/guild/guild_lottery_layer.h"
#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/server_time.h"
#include "framework/local_time.h"

namespace Hollowmere {

const LayoutNeeds GuildActivityLayer::kNeeds =
    NeedsOf<GuildActivityLayer>("ui/config/society/ui_config_guild_activity.xml")
        .part(26310, &GuildActivityLayer::saving_)
        .part(26311, &GuildActivityLayer::clearing_)
        .part(26312, &GuildActivityLayer::own_)
        .part(26313, &GuildActivityLayer::spiritsPlace_)
        .callback("Contribution", &GuildActivityLayer::btnContributionCallback)
        .callback("Lottery", &GuildActivityLayer::btnLotteryCallback)
        .callback("Ceremony", &GuildActivityLayer::btnCeremonyCallback)
        .callback("btnQuestion", &GuildActivityLayer::btnQuestionCallback);

void GuildActivityLayer::setVisible(bool visible) {
    constexpr float kSpiritsScale = 1.25f;
    CommonLayer::setVisible(visible);
    if (!visible) return;
    // Zero is none of the Activity values, so this hides the sub-page left open last time and
    // builds none.
    openActivitySubLayer(0);
    updateSavingContribution();
    updateClearGuildTime();
    updateResumeContribution();
    if (spiritsPlace_)
        spirit_.show(*spiritsPlace_, GuildCeremonyLayer::kSpirit, ActionShape::kNear, {},
                     kSpiritsScale);
    // Section 0 with `first` set opens the guide by itself, once; the question button passes false
    // and section 1 to get the help pages at any time.
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(this, true, 0, 0);
}

void GuildActivityLayer::btnQuestionCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(this, false, 0, 1);
}

// Hides all three before it shows one, so two never overlap. A sub-page is made when it is first
// wanted; until then its pointer is null, and SetShown has to accept that.
void GuildActivityLayer::openActivitySubLayer(int activity) {
    SetShown(contribution_.get(), false);
    SetShown(lottery_.get(), false);
    SetShown(ceremony_.get(), false);
    if (activity == kContribution) SetShown(madeOnce(contribution_, this), true);
    if (activity == kLottery) SetShown(madeOnce(lottery_, this), true);
    if (activity == kCeremony) SetShown(madeOnce(ceremony_, this), true);
}

void GuildActivityLayer::OnGuildChanged(GuildEvent event) {
    const bool all = event == Guild_Joined || event == Guild_InfoChanged;
    if (all || event == Guild_SavingChanged) updateSavingContribution();
    if (all || event == Guild_ClearTimeChanged) updateClearGuildTime();
    if (all || event == Guild_ContributionChanged) updateResumeContribution();
}

void GuildActivityLayer::updateSavingContribution() {
    const auto guild = guildOfHero();
    SetText(saving_, guild ? guild->Saving : 0);
}

/** The server sends the local time of the reset as if it were UTC. */
void GuildActivityLayer::updateClearGuildTime() {
    const auto guild = guildOfHero();
    if (!clearing_) return;
    // Once the reset has passed, the difference is negative and the clamp makes it 0: 90 seconds
    // ahead stay 90, 5 seconds past give -5 and so 0. Without the clamp, the cast to unsigned
    // would turn -5 into more than four billion.
    const int64_t left = guild ? PYX::FromWallClock(int64_t(guild->ClearTime)) - ServerTime() : 0;
    clearing_->setSecs(unsigned(std::clamp<int64_t>(left, 0, INT32_MAX)), TimeCountCtl::kCountDown,
                       WaitFormat(left));
}

void GuildActivityLayer::updateResumeContribution() {
    // This number belongs to the hero, so it comes from the subject and not from the guild's
    // record like the other two.
    const auto guilds = heroSubject<QVGuildSubject>();
    if (own_)
        own_->setString(std::to_string(guilds ? guilds->get_ConsumeContribution() : 0).c_str());
}

} // namespace Hollowmere
