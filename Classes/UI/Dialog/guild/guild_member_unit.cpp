/*
 * Shows one guild member in a list row and handles the bar of actions that opens beside such a
 * row. The row paints its labels in the layout's colours for a member who is online and in a pale
 * one otherwise. The bar opens for a name other than the hero's and passes the wish to manage that
 * player on to a listener.
 */
#include "Classes/UI/Dialog/guild/guild_member_unit.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/rules/names.h"
#include "Classes/subject/guild_subject.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

// A member

const LayoutNeeds GuildMemberUnit::kNeeds = NeedsOf<GuildMemberUnit>("guild_mem_unit")
                                                .part(100, &GuildMemberUnit::labels_)
                                                .part(105, &GuildMemberUnit::figure_);

void GuildMemberUnit::initData(const QVGuildMemberInfo& member) {
    constexpr pane::Rgb kAway{212, 206, 190};
    constexpr size_t kContribution = 3, kPosition = 4;
    player_ = member.name;
    const XString texts[kLabels] = {member.name, std::to_string(member.level).c_str(),
                                    ProfessionName(Face::of(member.profession).profession),
                                    std::to_string(member.contribution).c_str(),
                                    PositionName(member.get_Position())};
    for (size_t i = 0; i < kLabels; ++i) {
        CTTFLabel* label = labels_[i];
        if (!label) continue;
        // The layout's colour is recorded once, on the first fill. Later the label may already
        // have the pale colour, which would then be taken for the original.
        if (!colors_[i]) colors_[i] = label->color();
        if (!texts[i].IsEmpty()) label->setText(texts[i]);
        // The position is painted in the colour of the contribution. Index 3 comes before 4 in
        // this loop, so that colour is already recorded; if its label is missing, the position's
        // own colour is used.
        const auto& color = colors_[i == kPosition ? kContribution : i];
        label->setColor(member.get_Online() ? color.value_or(*colors_[i]) : kAway);
    }
    showFigure(figure_.get(), picture_, Face::of(member.profession, player_), member.get_Online());
}

// Bar with actions

const LayoutNeeds GuildSocietyBtnsLayer::kNeeds =
    NeedsOf<GuildSocietyBtnsLayer>("ui/config/society/ui_config_guild_society_btns.xml")
        .part(26054, &GuildSocietyBtnsLayer::manage_)
        .callback("btnDetail", &GuildSocietyBtnsLayer::btnLook)
        .callback("btnChat", &GuildSocietyBtnsLayer::btnTalk)
        .callback("btnFriend", &GuildSocietyBtnsLayer::btnBefriend)
        .callback("btnExpel", &GuildSocietyBtnsLayer::btnExpelCallback);

void GuildSocietyBtnsLayer::setExpelBtnVisible(bool visible) {
    SetShown(manage_.get(), visible);
}

// Without a hero or a name the bar is taken off. For the hero's own row the player gets a message
// and the bar is left as it was.
void GuildSocietyBtnsLayer::toggleFor(pane::Node& row, const XString& name) {
    const auto hero = leadHero();
    if (!hero || name.IsEmpty())
        takeOff();
    else if (IsSameName(hero->get_Name(), name))
        refuse(TR("这是我自己"));
    else
        openBeside(row, name);
}

void GuildSocietyBtnsLayer::btnExpelCallback(pane::Object*) {
    // The listener may remove the bar from its parent. This reference keeps it alive until takeOff
    // has returned.
    const pane::Own<GuildSocietyBtnsLayer> held = this;
    listener_(this);
    takeOff();
}

} // namespace Hollowmere
