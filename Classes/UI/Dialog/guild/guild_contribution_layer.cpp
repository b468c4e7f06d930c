#include "Classes/UI/Dialog/guild/guild_contribution_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/GameControls/guild_rows.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {

enum : int { kGifts = 1 };

} // namespace

const LayoutNeeds GuildContributionLayer::kNeeds =
    NeedsOf<GuildContributionLayer>("ui/config/society/ui_config_guild_contribution.xml")
        .part(kGifts, &GuildContributionLayer::gifts_)
        .callback("btnClose", &GuildContributionLayer::btnCloseCallback);

bool GuildContributionLayer::initAfterCreate() {
    if (gifts_)
        initContributionCtls();
    else
        PYX::Log("GuildContributionLayer::initAfterCreate faild : cannot find node by tag[%d]",
                 kGifts);
    if (const auto guilds = heroSubject<QVGuildSubject>())
        ofGuild_ = guilds->GuildChanged.subscribe({this, &GuildContributionLayer::OnGuildChanged});
    return true;
}

/** Centres the controls, whatever their number. */
void GuildContributionLayer::initContributionCtls() {
    gifts_->clear();
    const float before = gifts_->contentSize().width;
    unsigned index = 0;
    for (const GuildContributionAtt& gift : theAtt.GuildContributions) {
        auto* cell = makeFromLayout<ContributionCtl>(gifts_);
        if (!cell) break;
        cell->initData(gift, index);
        cell->setListener({this, &GuildContributionLayer::btnContributionCallBack});
        gifts_->addUnit(cell, index, int(index), false);
        ++index;
    }
    gifts_->placeUnits(true);
    const float growth = gifts_->contentSize().width - before;
    gifts_->setPosition(gifts_->position() - pane::Vec2{growth / 2, 0});
    updateShowByBit();
}

void GuildContributionLayer::updateShowByBit() {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds || !gifts_) return;
    for (pane::Node* unit : gifts_->units())
        if (auto* gift = dynamic_cast<ContributionCtl*>(unit))
            gift->setEnable(guilds->TestChgBit(GuildBit_Donated, true));
}

void GuildContributionLayer::btnContributionCallBack(pane::Object* button) {
    const auto* gift = dynamic_cast<ContributionCtl*>(ListCell::around(button));
    const auto guilds = heroSubject<QVGuildSubject>();
    if (gift && guilds) guilds->Activity_Contribution(gift->index());
}

void GuildContributionLayer::OnGuildChanged(GuildEvent event, int, const XString&) {
    if (event == Guild_BitsChanged || event == Guild_InfoChanged) updateShowByBit();
}

} // namespace Hollowmere
