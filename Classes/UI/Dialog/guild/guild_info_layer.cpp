/*
 * Shows the hero's guild, its member list and the controls that the hero's position allows.
 * Showing the page asks for the members if they aren't known, then draws what is there; later
 * events, passed in through OnGuildChanged, redraw the parts they touch. A tap on a row puts the
 * shared action bar on it, and the bar in turn opens the management window for that member.
 * updateRights decides from the hero's position which buttons appear, and runs again after each
 * refill of the list.
 */
#include "Classes/UI/Dialog/guild/guild_info_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/guild/guild_member_edit.h"
#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/GameControls/crest.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/rules/names.h"
#include "Classes/unit/chat.h"
#include "engine/sprite.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

enum : int { kMembers = 26102 };

} // namespace

const LayoutNeeds GuildInfoLayer::kNeeds =
    NeedsOf<GuildInfoLayer>("ui/config/society/ui_config_guild_info.xml")
        .part(26101, &GuildInfoLayer::leave_)
        .part(kMembers, &GuildInfoLayer::members_)
        .part(26103, &GuildInfoLayer::name_)
        .part(26104, &GuildInfoLayer::level_)
        .part(26105, &GuildInfoLayer::count_)
        .part(26106, &GuildInfoLayer::rank_)
        .part(26107, &GuildInfoLayer::experience_)
        .part(26108, &GuildInfoLayer::experienceText_)
        .part(26109, &GuildInfoLayer::announcement_)
        .part(26110, &GuildInfoLayer::announce_)
        .part(26111, &GuildInfoLayer::dismiss_)
        .part(26112, &GuildInfoLayer::master_)
        .part(26113, &GuildInfoLayer::crest_)
        .callback("btnLeave", &GuildInfoLayer::btnLeaveGuildCallback)
        .callback("btnAnnouncement", &GuildInfoLayer::btnAnnouncementCallback)
        .callback("btnDismiss", &GuildInfoLayer::btnDismissGuildCallback);

bool GuildInfoLayer::initAfterCreate() {
    // A missing list is logged, but the page still opens; updateList checks members_ again before
    // using it.
    if (!members_)
        PYX::Log("GuildInfoLayer::initAfterCreate faild : cannot find node by tag[%d]", kMembers);
    // madeOnce fills a weak pointer, while actions_ owns the bar. Without that ownership the bar
    // could be destroyed once takeOff has removed it from the node tree.
    pane::Weak<GuildSocietyBtnsLayer> bar;
    actions_ = madeOnce(bar, this);
    if (actions_) {
        actions_->setListener({this, &GuildInfoLayer::onOpenEditMemeber});
        actions_->takeOff();
    }
    return true;
}

void GuildInfoLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (actions_) actions_->takeOff(); // it lies on the whole dialog, not on this page
    if (!visible) return;
    // Windows left open at the last visit are closed, so the page starts without them.
    SetShown(editor_.get(), false);
    SetShown(management_.get(), false);
    // The answer may come later. Until then the two updates below draw what is already known, and
    // Guild_MembersCame fills the list again.
    askMembers();
    updateList();
    updateInfo();
}

void GuildInfoLayer::askMembers() {
    const auto guild = guildOfHero();
    if (guild && !guild->KnowsMembers()) guild->AskMemberList();
}

void GuildInfoLayer::OnGuildChanged(GuildEvent event, int value, const XString& name) {
    switch (event) {
    case Guild_MemberJoined:
    case Guild_MemberLeft:
    case Guild_MemberChanged:
    case Guild_MembersCame:
        updateList();
        return updateMemberCount();
    case Guild_Announced:
        return updateAmmouncement(name);
    case Guild_RankChanged:
        return SetText(rank_, uint32_t(value));
    case Guild_LevelChanged:
        SetText(level_, uint32_t(value));
        // The count text also contains the limit, which depends on the level.
        return updateMemberCount();
    case Guild_ExpChanged:
        return updateExp(uint32_t(value));
    case Guild_InfoChanged:
        // A hidden page doesn't ask; setVisible does so when it is shown next.
        if (visible()) askMembers();
        return updateInfo();
    default:
        return;
    }
}

// The guild

void GuildInfoLayer::updateInfo() {
    const auto guild = guildOfHero();
    if (!guild) return;
    SetText(name_, guild->Name);
    showCrest(crest_.get(), guild->Name);
    SetText(master_, guild->Master);
    SetText(rank_, guild->Rank);
    SetText(level_, guild->Lev);
    updateMemberCount();
    updateExp(guild->Exp);
    updateRights();
}

void GuildInfoLayer::updateRights() {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds) return;
    const GuildPosition position = guilds->GetPosition();
    // The master can dismiss the guild but not leave it; for the others it is the reverse.
    SetShown(dismiss_.get(), position == GuildPosition_Master);
    SetShown(leave_.get(), position != GuildPosition_Master);
    SetShown(announce_.get(), LeadsGuild(position));
    // A hero who loses the leading position while the management window is open loses the window,
    // too.
    if (!LeadsGuild(position)) SetShown(management_.get(), false);
    if (actions_) actions_->setExpelBtnVisible(LeadsGuild(position));
    // The text shown for an empty announcement depends on the position, so it is set again here.
    if (const auto guild = guildOfHero()) updateAmmouncement(guild->Announce);
}

// Shows members and limit, such as "12/30", or "0/0" without a guild.
void GuildInfoLayer::updateMemberCount() {
    const auto guild = guildOfHero();
    if (!count_) return;
    XString text;
    text.Format("%u/%u", guild ? guild->Count : 0, guild ? guild->GetMaxMemberCount() : 0);
    count_->setText(text);
}

void GuildInfoLayer::updateAmmouncement(const XString& text) {
    // Keywords are replaced in a copy, so the guild's own announcement stays as it was. The test
    // for emptiness comes afterwards and sees the filtered text.
    XString shown = text;
    QVBaseChat::replaceKeywords(shown);
    const auto guilds = heroSubject<QVGuildSubject>();
    const bool isMaster = guilds && guilds->GetPosition() == GuildPosition_Master;
    if (shown.IsEmpty())
        shown = isMaster ? TR("点「写公告」，给大家留句话") : TR("你家盟主很懒，什么公告都没发布");
    SetText(announcement_, shown);
}

void GuildInfoLayer::updateExp(uint32_t experience) {
    const auto guild = guildOfHero();
    const GuildLevelAtt* level = guild ? RowOrLast(theAtt.GuildLevels, guild->Lev) : nullptr;
    // With 250 of 1000 points the share is 25 and the text "25.00%". Without a guild or level row,
    // or with a level that needs 0 points, the share is 0, which also avoids a division by zero.
    const float share = level && level->Exp > 0 ? float(experience) / float(level->Exp) * 100 : 0;
    if (experience_) experience_->growTo(share);
    XString text;
    text.Format("%.2f%%", double(share));
    SetText(experienceText_, text);
}

/** Asks before contributions are lost for good. */
static void askToEnd(GuildInfoLayer* owner, const char* title, const char* question,
                     bool (QVGuildSubject::*end)()) {
    ask(owner, question,
        [end] {
            // The subject is looked up when the action runs, not captured with the question, since
            // it may be gone by then.
            if (const auto guilds = heroSubject<QVGuildSubject>()) (guilds.get()->*end)();
        },
        {.title = title,
         .picture = "ui/image/icon/item/contribution.png",
         .discards = true,
         .isBadNews = true});
}

void GuildInfoLayer::btnLeaveGuildCallback(pane::Object*) {
    askToEnd(this, TR("离开鬼盟"), TR("确定要离开鬼盟么？\n你的贡献值将被清空！"),
             &QVGuildSubject::LeaveGuild);
}

void GuildInfoLayer::btnDismissGuildCallback(pane::Object*) {
    askToEnd(this, TR("解散鬼盟"),
             TR("确定要解散鬼盟么？\n鬼盟的等级经验以及成员的贡献值都将被清空！"),
             &QVGuildSubject::DismissGuild);
}

void GuildInfoLayer::btnAnnouncementCallback(pane::Object*) {
    // The editor is created at the first tap and shown again at later ones.
    SetShown(madeOnce(editor_, this), true);
}

// Its members

void GuildInfoLayer::updateList() {
    // The bar is taken off before the refill, because the row it lies on may show another member
    // afterwards or be gone.
    if (actions_) actions_->takeOff();
    const auto guild = guildOfHero();
    if (!members_) return;
    if (!guild) return members_->clear();
    fillList<GuildMemberUnit>(members_, guild->Members,
                              [this](GuildMemberUnit& row, const QVGuildMemberInfo& member) {
                                  row.initData(member);
                                  row.setListener({this, &GuildInfoLayer::onListUnitClicked});
                                  // An open management window gets the new data of its member
                                  // while the rows are filled, so the two don't disagree.
                                  if (management_ && management_->visible() &&
                                      IsSameName(management_->player(), member.name))
                                      management_->initData(member);
                              });
    // If the managed player is no longer in the guild, the window has nobody to act on and closes.
    if (management_ && !guild->HasMember(management_->player())) management_->setVisible(false);
    updateRights();
}

void GuildInfoLayer::onListUnitClicked(pane::Node* row) {
    const auto* member = dynamic_cast<GuildMemberUnit*>(row);
    if (!member || !actions_) return;
    // The management window may belong to another member, so it closes before the bar goes to the
    // tapped row.
    SetShown(management_.get(), false);
    actions_->toggleFor(*row, member->player());
}

void GuildInfoLayer::onOpenEditMemeber(pane::Node* bar) {
    const auto* actions = dynamic_cast<GuildSocietyBtnsLayer*>(bar);
    const auto guild = guildOfHero();
    QVGuildMemberInfo member;
    // The bar knows just the player's name. The data is looked up afresh, and if the player has
    // left in the meantime, nothing opens.
    if (!actions || !guild || !guild->FindMemberData(actions->player(), member)) return;
    if (!madeOnce(management_, this)) return;
    management_->initData(member);
    management_->setVisible(true);
}

} // namespace Hollowmere
