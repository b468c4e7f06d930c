/*
 * Fills and serves two windows for those who lead a guild: one for a single member, one for the
 * announcement. The member window shows the data given to initData and offers just the actions
 * that the hero's position allows towards that member. Its buttons then act on the name stored
 * there, in most cases after a question to the player. The announcement window filters the typed
 * text, sends it and hides itself if the sending succeeded.
 */
#include "Classes/UI/Dialog/guild/guild_member_edit.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/chat.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

// A member

const LayoutNeeds GuildMemberEdit::kNeeds =
    NeedsOf<GuildMemberEdit>("ui/config/society/ui_config_guild_member_edit.xml")
        .part(200, &GuildMemberEdit::name_)
        .part(201, &GuildMemberEdit::level_)
        .part(202, &GuildMemberEdit::position_)
        .part(204, &GuildMemberEdit::contribution_)
        .part(205, &GuildMemberEdit::presence_)
        .part(210, &GuildMemberEdit::master_)
        .part(211, &GuildMemberEdit::officer_)
        .part(212, &GuildMemberEdit::member_)
        .part(213, &GuildMemberEdit::expel_)
        .callback("btnClose", &GuildMemberEdit::btnCloseCallback)
        .callback("btnMaster", &GuildMemberEdit::btnMasterCallback)
        .callback("btnViceMaster", &GuildMemberEdit::btnViceMasterCallback)
        .callback("btnNewbie", &GuildMemberEdit::btnNewbieCallback)
        .callback("btnKickout", &GuildMemberEdit::btnKickoutCallback);

// Can be called again for another member, as it sets the texts and the state of the buttons anew.
// Without a guild subject it returns before player_ changes, so the window keeps its former
// member.
void GuildMemberEdit::initData(const QVGuildMemberInfo& member) {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds) return;
    player_ = member.name;
    constexpr int kFigure = 203;
    // The figure is looked up by its tag here instead of being listed in kNeeds.
    showFigure(NodeUtil::getDeepChildByTag<pane::Sprite>(this, kFigure), picture_,
               Face::of(member.profession, player_));
    SetText(name_, player_);
    SetText(level_, PYX::FormatTranslated("%d级  %s", int(member.level),
                                          ProfessionName(Face::of(member.profession).profession)));
    SetText(position_, PYX::FormatTranslated("职务：%s", PositionName(member.get_Position())));
    // A position of zero counts as that of a plain member, so the rules below get a real position
    // for the hero.
    const GuildPosition hero = guilds->GetPosition() ? guilds->GetPosition() : GuildPosition_Member;
    const GuildPosition other = member.get_Position();
    SetText(contribution_, member.contribution);
    SetText(presence_, member.get_Online() ? TR("在线") : TR("不在线"));
    if (presence_)
        presence_->setColor(member.get_Online() ? text_colors::kGood : text_colors::kNote);
    // Sets both properties in both directions, so a button hidden for one member comes back for
    // the next. A button that the layout lacks is skipped.
    const auto offer = [](pane::MenuItem* button, bool allowed) {
        if (!button) return;
        button->setEnabled(allowed);
        button->setVisible(allowed);
    };
    // The right to an action depends on both positions, the hero's and the member's, not on the
    // hero's alone.
    offer(master_.get(), MayMakeMaster(hero, other));
    offer(officer_.get(), MayPromote(hero, other));
    offer(member_.get(), MayDemote(hero, other));
    offer(expel_.get(), MayExpel(hero, other));
}

// The question keeps its own copy of the name. If initData puts another member into the window
// before the player answers, the action still goes to the one named in the question. The subject
// is also fetched only when the player agrees, because it may be gone by then.
void GuildMemberEdit::btnMasterCallback(pane::Object*) {
    ask(this, PYX::FormatTranslated("确定要将盟主的位置让位给【%s】么？", player_.c_str()),
        [name = player_] {
            if (const auto guilds = heroSubject<QVGuildSubject>()) guilds->Abdicate(name);
        },
        {.title = TR("让出盟主"),
         .picture = "ui/image/icon/item/contribution.png",
         .discards = true});
}

// Asks first because, as the text says, the new position has the same rights as the master's. The
// name is copied as in btnMasterCallback.
void GuildMemberEdit::btnViceMasterCallback(pane::Object*) {
    ask(this,
        PYX::FormatTranslated("确定要将【%s】升至老鬼职位么？\n老鬼将与盟主拥有相同的操作权限",
                              player_.c_str()),
        [name = player_] {
            if (const auto guilds = heroSubject<QVGuildSubject>())
                guilds->ChangePosition(name, GuildPosition_Officer);
        },
        {.title = TR("升为老鬼"), .picture = "ui/image/icon/item/contribution.png"});
}

// Unlike the other three actions this one is sent at once, without a question, so it can use
// player_ directly.
void GuildMemberEdit::btnNewbieCallback(pane::Object*) {
    if (const auto guilds = heroSubject<QVGuildSubject>())
        guilds->ChangePosition(player_, GuildPosition_Member);
}

// Marked both as discarding something and as bad news, whereas giving up the master's position
// carries only the first mark.
void GuildMemberEdit::btnKickoutCallback(pane::Object*) {
    ask(this, PYX::FormatTranslated("确定要开除【%s】么？", player_.c_str()),
        [name = player_] {
            if (const auto guilds = heroSubject<QVGuildSubject>()) guilds->ExpelMember(name);
        },
        {.title = TR("逐出鬼盟"),
         .picture = "ui/image/icon/item/contribution.png",
         .discards = true,
         .isBadNews = true});
}

// The announcement

const LayoutNeeds EditAnnouncementLayer::kNeeds =
    NeedsOf<EditAnnouncementLayer>("ui/config/society/ui_config_guild_edit_announcement.xml")
        .part(26261, &EditAnnouncementLayer::text_)
        .callback("btnClose", &EditAnnouncementLayer::btnCloseCallback)
        .callback("EditConfirm", &EditAnnouncementLayer::btnConfirmCallback);

void EditAnnouncementLayer::btnConfirmCallback(pane::Object*) {
    const auto guilds = heroSubject<QVGuildSubject>();
    if (!guilds || !text_) return;
    XString text = text_->typedText();
    // Filtering comes before the test for emptiness, so a text of which nothing remains is refused
    // too.
    QVBaseChat::replaceKeywords(text);
    // The window closes only if the announcement was sent; otherwise it stays open and the player
    // can try again.
    if (text.IsEmpty())
        refuse(TR("请输入公告内容"));
    else if (guilds->PublicAnnouncement(text, false))
        setVisible(false);
}

} // namespace Hollowmere
