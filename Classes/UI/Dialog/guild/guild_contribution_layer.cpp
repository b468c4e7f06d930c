/*
 * Fills a grid with one cell per row of the contribution table and sends the index of the tapped
 * cell to the guild subject. The subject's answer comes back through OnGuildChanged, which plays
 * the gain and switches the cells on or off by the donated bit. The cells are built once, in
 * initAfterCreate; later events change their state but don't rebuild them.
 */
#include "Classes/UI/Dialog/guild/guild_contribution_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/GameControls/guild_rows.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

enum : int { kGifts = 1 };

} // namespace

const LayoutNeeds GuildContributionLayer::kNeeds =
    NeedsOf<GuildContributionLayer>("ui/config/society/ui_config_guild_contribution.xml")
        .part(kGifts, &GuildContributionLayer::gifts_)
        .part(2, &GuildContributionLayer::custom_)
        .part(3, &GuildContributionLayer::altar_)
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
    // Measured after clear(), so that the growth below counts just the new cells.
    const float before = gifts_->contentSize().width;
    unsigned index = 0;
    for (const GuildContributionAtt& gift : theAtt.GuildContributions) {
        auto* cell = makeFromLayout<ContributionCtl>(gifts_);
        // A cell that can't be made ends the loop; those added before it are still placed and
        // centred.
        if (!cell) break;
        // The index is the row's position in theAtt.GuildContributions. It must stay in step with
        // the table, because btnContributionCallBack sends it to the guild subject.
        cell->initData(gift, index);
        cell->setListener({this, &GuildContributionLayer::btnContributionCallBack});
        gifts_->addUnit(cell, index, int(index), false);
        ++index;
    }
    gifts_->placeUnits(true);
    const float growth = gifts_->contentSize().width - before;
    // If the width goes from 100 to 340, the growth is 240 and the grid moves 120 to the left.
    gifts_->setPosition(gifts_->position() - pane::Vec2{growth / 2, 0});
    updateShowByBit();
}

void GuildContributionLayer::updateShowByBit() {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds || !gifts_) return;
    const bool mayGive = guilds->TestChgBit(GuildBit_Donated, true);
    SetText(custom_,
            mayGive ? TR("一天一份心意，贡献归你，经验归盟") : TR("今天的心意到了，明天再来"));
    // The same bit drives the text above and the cells, so both change together.
    for (pane::Node* unit : gifts_->units())
        if (auto* gift = dynamic_cast<ContributionCtl*>(unit)) gift->setEnable(mayGive);
}

void GuildContributionLayer::btnContributionCallBack(pane::Object* button) {
    // The callback receives the button, so the cell around it has to be found before its index can
    // be read.
    const auto* gift = dynamic_cast<ContributionCtl*>(ListCell::around(button));
    const auto guilds = heroSubject<QVGuildSubject>();
    if (gift && guilds) guilds->Activity_Contribution(gift->index());
}

void GuildContributionLayer::OnGuildChanged(GuildEvent event, int value, const XString&) {
    // A hidden page plays no effect, yet the line below still refreshes it, so it is up to date
    // when shown.
    if (event == Guild_ContributionChanged && value > 0 && visible()) playGain(altar_, value);
    if (event == Guild_BitsChanged || event == Guild_InfoChanged) updateShowByBit();
}

} // namespace Hollowmere
