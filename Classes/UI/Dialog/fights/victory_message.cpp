/*
 * Builds the message shown after a victory and fills it in one pass. create makes the window from
 * its layout, then adds the text, the cheering team, the prizes and the great news. Rate is a
 * separate, later step that darkens stars and gives the reason for it.
 */
#include "Classes/UI/Dialog/fights/victory_message.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/unit/dressed_figure.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds VictoryMessage::kNeeds =
    NeedsOf<VictoryMessage>("ui/config/ui_config_victory_message.xml")
        .part(9020, &VictoryMessage::halo_)
        .part(9021, &VictoryMessage::team_)
        .part(9022, &VictoryMessage::rise_)
        .part(9023, &VictoryMessage::first_)
        .part(9024, &VictoryMessage::second_)
        .part(9025, &VictoryMessage::stars_)
        .part(9028, &VictoryMessage::reason_);

// Returns null if the layout can't be made, so callers must check before they call Rate.
VictoryMessage* VictoryMessage::create(const char* text, const Gains& gains) {
    auto* message = makeFromLayout<VictoryMessage>(pane::Loop::shared().runningScreen());
    if (!message) return nullptr;
    message->init(text, Message_Button1, nullptr);
    message->setBtnText(Message_Button1, TR("关 闭"));
    message->showTeam();
    message->showGains(gains);
    return message;
}

void VictoryMessage::showTeam() {
    constexpr float kHaloRound = 30, kScale = 1.25f, kApart = 185;
    if (halo_) halo_->run(pane::Forever::create(pane::rotateBy(kHaloRound, 360)));
    if (!team_) return;
    const auto team = FightResultLayer::fighters();
    const size_t count = std::min(team.size(), kMostFigures);
    // Centres the row on the team's node: half of the gaps lie left of the middle. Three figures
    // start 185 points left of it and end 185 right of it; five start 370 points left.
    float x = team_->contentSize().width / 2 - kApart * (float(count) - 1) / 2;
    for (size_t i = 0; i < count; ++i, x += kApart)
        figures_[i].show(*team_, DressedFigure(*team[i]), kCheer, {x, 0}, kScale);
}

/** The prizes stand at both sides of the words. */
void VictoryMessage::showGains(const Gains& gains) {
    SetText(rise_, gains.rise);
    IconValueCtl* const trays[] = {first_.get(), second_.get()};
    // Walks the trays, not the prizes: a tray without a prize is hidden, and a third prize would
    // be passed over.
    for (size_t i = 0; i < std::size(trays); ++i) {
        const bool used = i < gains.prizes.size();
        SetShown(trays[i], used);
        if (used && trays[i]) trays[i]->initData(gains.prizes[i].icon, gains.prizes[i].amount);
    }
}

// Expects 0 to 3 lost stars. They go dark from the end of the row: with one lost the loop starts
// at index 2, with none at 3, so nothing changes. Stars are only darkened here, so a second call
// with a smaller number doesn't light them again.
void VictoryMessage::Rate(int starsLost, const char* reason) {
    SetText(reason_, reason);
    pane::Texture* dark = pane::TextureStore::shared().load("ui/image/fight/star_dark.png");
    for (size_t i = stars_.size() - size_t(starsLost); i < stars_.size(); ++i)
        if (stars_[i]) stars_[i]->setTexture(dark);
}

} // namespace Hollowmere
