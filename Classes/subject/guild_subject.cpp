/*
 * Stands between the server's notices, the hero and the guild object, which exists only while the
 * hero is in a guild. Requests inside a guild mostly go through inGuild, which refuses without one
 * and otherwise hands the guild and the hero's name to an action; the rules are largely tested in
 * QVGuild. Notices bring the stored state up to date, tell the player where it matters, and raise
 * GuildChanged after the change, so that listeners read the new values. The list of all guilds and
 * the hero's open applications are kept here as well and need no guild.
 */
#include "Classes/subject/guild_subject.h"

#include "Classes/application/messages.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/rules/names.h"
#include "Classes/unit/chat.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr unsigned kNoticeSeconds = 5;

void tip(const XString& text) {
    inform(text, kNoticeSeconds);
}

auto findName(const std::vector<XString>& names, const XString& name) {
    return std::ranges::find_if(names, [&](const XString& each) { return IsSameName(each, name); });
}

} // namespace

const char* PositionName(GuildPosition position) {
    switch (position) {
    case GuildPosition_None:
        return TR("无");
    case GuildPosition_Master:
        return TR("盟主");
    case GuildPosition_Officer:
        return TR("老鬼");
    case GuildPosition_Member:
        return TR("小鬼");
    }
    // Reached by values outside the enum, which can occur because a position is read from three
    // bits.
    return "";
}

template <class Action>
bool QVGuildSubject::inGuild(const Action& action) {
    // Refusing here gives the same message for each of these requests and lets action rely on a
    // guild being there.
    if (!guild_) return refuse(TR("你还未加入任何鬼盟"));
    return action(*guild_, heroName());
}

/** The document contains the whole guild or only its name. It is never written. */
int QVGuildSubject::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    // Must be read before the guild is replaced below, since the event at the end compares both
    // states.
    const bool hadGuild = HasGuild();
    if (load) {
        XmlNode* whole = node.FindFirstNode("guild");
        const XString name = node.FindAttribValue("Name");
        // Neither a guild node nor a name means no guild. A name alone creates or keeps the object
        // and sets just its name; the node loads the whole guild. An existing object is reused, so
        // its content stays until it is overwritten.
        if (!whole && name.IsEmpty())
            guild_ = nullptr;
        else if (!guild_)
            guild_ = QVGuild::make();
        if (whole)
            guild_->SerializeXml(*whole, load);
        else if (guild_)
            guild_->Name = name;
    }
    fields("Apply", applications_);
    fields("Contribute", contribution_);
    fields("ConsumeCon", spendable_);
    fields("Bit", bits_);
    // The document is sent again after a lost connection; the data may have changed meanwhile.
    if (load)
        GuildChanged(!guild_ ? Guild_Left : hadGuild ? Guild_InfoChanged : Guild_Joined, 0, {});
    return 1;
}

// Takes the same way as a notice about a member, so the hero's own entry in the list follows his
// level.
void QVGuildSubject::OnOwnerLevelChanged(int level) {
    MemberLevelChanged(heroName(), level);
}

// Queries

XString QVGuildSubject::heroName() const {
    return Owner ? Owner->get_Name() : XString();
}

bool QVGuildSubject::isHero(const XString& name) const {
    return IsSameName(name, heroName());
}

bool QVGuildSubject::IsGuildMaster() const {
    return guild_ && guild_->IsGuildMaster(heroName());
}

GuildPosition QVGuildSubject::GetPosition() const {
    // The master is known by name as soon as the guild is, even before the member list; any other
    // position is None until the hero's entry has come.
    if (IsGuildMaster()) return GuildPosition_Master;
    QVGuildMemberInfo hero;
    return guild_ && guild_->FindMemberData(heroName(), hero) ? hero.get_Position()
                                                              : GuildPosition_None;
}

bool QVGuildSubject::HasApplyGuild(const XString& guild) const {
    return findName(applications_, guild) != applications_.end();
}

// Requests

bool QVGuildSubject::CreateNewGuild(const XString& name) {
    if (name.IsEmpty() || !Owner) return false;
    if (guild_) return refuse(TR("退出当前所在鬼盟才能建立新的鬼盟"));
    if (!Owner->TestChgCurrency(Money_Ingots, -kGuildFoundingPrice, false))
        return refuse(TR("你的元宝不足"));
    return Request::FoundGuild(name);
}

/** Scrolling back requests a page again, to check whether the list has changed. */
void QVGuildSubject::AskGuildList(unsigned start) {
    // Going back or staying sends the stamp, moving on sends 0: after a request for 40, asking for
    // 20 sends the stamp and asking for 60 sends 0. The comparison needs the old lastStart_, so it
    // is overwritten afterwards.
    Request::GuildList(int(lastStart_ >= start ? listStamp_ : 0), int(start));
    lastStart_ = start;
}

bool QVGuildSubject::ApplyGuild(const XString& guild, bool notice) {
    if (guild.IsEmpty()) return false;
    if (notice) {
        // A repeated notice adds no second entry, but the event and the tip still come.
        if (!HasApplyGuild(guild)) applications_.push_back(guild);
        GuildChanged(Guild_Applied, 0, guild);
        tip(PYX::FormatTranslated("你向鬼盟<%s>递交了加入申请", guild.c_str()));
        return true;
    }
    if (applications_.size() >= kMostGuildApplications)
        return refuse(
            PYX::FormatTranslated("最多只能向%d个鬼盟递交申请", int(kMostGuildApplications)));
    if (HasApplyGuild(guild)) return refuse(TR("已向该鬼盟递交过申请了"));
    return Request::ApplyToGuild(guild);
}

bool QVGuildSubject::CancelApply(const XString& guild, bool notice) {
    const auto application = findName(applications_, guild);
    const bool applied = application != applications_.end();
    if (!notice) {
        if (guild.IsEmpty()) return false;
        return applied ? Request::CancelGuildApplication(guild)
                       : refuse(TR("你未向该鬼盟递交过申请"));
    }
    if (!applied) return false;
    applications_.erase(application);
    GuildChanged(Guild_ApplicationEnded, 0, guild);
    tip(PYX::FormatTranslated("你取消了向鬼盟<%s>递交的加入申请", guild.c_str()));
    return true;
}

bool QVGuildSubject::LeaveGuild() {
    return inGuild([](QVGuild& guild, const XString& hero) {
        return guild.IsGuildMaster(hero) ? refuse(TR("盟主不能离开鬼盟")) : Request::LeaveGuild();
    });
}

bool QVGuildSubject::DismissGuild() {
    return inGuild([](QVGuild& guild, const XString& hero) {
        return guild.IsGuildMaster(hero) ? Request::DismissGuild()
                                         : refuse(TR("只有盟主才能执行此操作"));
    });
}

bool QVGuildSubject::Talk(const XString& text) {
    return !text.IsEmpty() && inGuild([&](QVGuild&, const XString& hero) {
        NetPacket_Msg message;
        message.chatType = Chat_Guild;
        message.vipLevel = uint32_t(Owner->get_SingleValue(SingleValue_VipLevel));
        message.text = text;
        message.sender = hero;
        return SendLine(message);
    });
}

// The result tells whether there is a guild, not whether a request was sent: QVGuild drops
// repeated calls.
bool QVGuildSubject::AskMemberList() {
    if (guild_) guild_->AskMemberList();
    return HasGuild();
}

bool QVGuildSubject::AskApplicantList() {
    if (guild_) guild_->AskApplicantList(heroName());
    return HasGuild();
}

bool QVGuildSubject::Abdicate(const XString& name) {
    return inGuild([&](QVGuild& guild, const XString& hero) { return guild.Abdicate(hero, name); });
}

bool QVGuildSubject::ChangePosition(const XString& name, GuildPosition position) {
    return inGuild([&](QVGuild& guild, const XString& hero) {
        return guild.ChangePosition(hero, name, position);
    });
}

bool QVGuildSubject::ExpelMember(const XString& name) {
    return inGuild(
        [&](QVGuild& guild, const XString& hero) { return guild.ExpelMember(hero, name, false); });
}

bool QVGuildSubject::AgreeApplicant(const XString& name) {
    return !name.IsEmpty() && inGuild([&](QVGuild& guild, const XString& hero) {
        return guild.AgreeApplicant(hero, name);
    });
}

bool QVGuildSubject::DenyApplicant(const XString& name, bool notice) {
    if (name.IsEmpty()) return false;
    const bool done = inGuild([&](QVGuild& guild, const XString& hero) {
        return guild.DenyApplicant(hero, name, notice);
    });
    // For a notice, done is true only if the name was in the list, so an unknown applicant raises
    // no event.
    if (done && notice) GuildChanged(Guild_ApplicantDenied, 0, name);
    return done;
}

bool QVGuildSubject::ChangeApplyState(bool refuseAll, bool notice) {
    if (!notice)
        return inGuild([&](QVGuild& guild, const XString& hero) {
            return guild.ChangeApplyState(hero, refuseAll, false);
        });
    // Without a guild the notice has nothing to change; listeners are told that the hero has none.
    if (!guild_) {
        GuildChanged(Guild_Left, 0, {});
        return true;
    }
    guild_->ChangeApplyState({}, refuseAll, true);
    inform(refuseAll ? TR("已禁止其他玩家申请加入鬼盟") : TR("已允许其他玩家申请加入鬼盟"));
    GuildChanged(Guild_ApplyStateChanged, 0, {});
    return true;
}

bool QVGuildSubject::PublicAnnouncement(const XString& text, bool notice) {
    // Empty text is turned down only as a request; a notice may clear the announcement.
    if (!notice)
        return !text.IsEmpty() && inGuild([&](QVGuild& guild, const XString& hero) {
            return guild.PublicAnnouncement(hero, text, false);
        });
    if (!guild_) {
        GuildChanged(Guild_Left, 0, {});
        return true;
    }
    guild_->PublicAnnouncement({}, text, true);
    say(XString(TR("[公告]")) + text);
    GuildChanged(Guild_Announced, 0, text);
    return true;
}

bool QVGuildSubject::Activity_CeremonyJoin() {
    return inGuild(
        [](QVGuild& guild, const XString& hero) { return guild.Activity_CeremonyJoin(hero); });
}

bool QVGuildSubject::Activity_CeremonyCallMonster() {
    return inGuild([](QVGuild& guild, const XString& hero) {
        return guild.Activity_CeremonyCallMonster(hero);
    });
}

bool QVGuildSubject::Activity_TestContribution(unsigned row, bool checkMoney) {
    return inGuild([&](QVGuild& guild, const XString& hero) {
        return guild.Activity_TestContribution(hero, row, checkMoney);
    });
}

bool QVGuildSubject::Activity_Contribution(unsigned row) {
    return inGuild([&](QVGuild& guild, const XString& hero) {
        return guild.Activity_Contribution(hero, row);
    });
}

bool QVGuildSubject::Activity_Lottery() {
    return inGuild([](QVGuild& guild, const XString&) { return guild.Activity_Lottery(); });
}

// Notices about the hero

void QVGuildSubject::say(const XString& line) const {
    if (Owner) Owner->Chat_receivedNewMsg({.type = Chat_Guild, .text = line});
}

void QVGuildSubject::UpdateGuildInfo(const NetPacket_SynchGuildInfo& packet) {
    // Read before the object is made: the first packet means joining, a later one only new
    // figures.
    const bool isNew = !guild_;
    if (isNew) guild_ = QVGuild::make();
    guild_->initByNetPacket(packet);
    contribution_ = packet.ownContribution;
    applications_.clear();
    if (Owner) Owner->SetNameLabel(false);
    // A master is not told that he joined. The packet must be applied before this test, because it
    // brings the name of the master.
    if (isNew && !IsGuildMaster())
        tip(PYX::FormatTranslated("你加入了鬼盟<%s>", packet.name.c_str()));
    GuildChanged(isNew ? Guild_Joined : Guild_InfoChanged, 0, {});
}

void QVGuildSubject::dropGuild() {
    guild_ = nullptr;
    contribution_ = 0;
}

void QVGuildSubject::GuildDismissed() {
    // The guild goes first, so listeners of the event and the name label already find none.
    dropGuild();
    GuildChanged(Guild_Dismissed, 0, {});
    tell(Asker::always(), TR("你所在的鬼盟被解散了"), {},
         {.yes = TR("确  定"),
          .title = TR("鬼盟散了"),
          .picture = "ui/image/icon/item/contribution.png",
          .isBadNews = true});
    if (Owner) Owner->SetNameLabel(false);
}

void QVGuildSubject::ApplyDenied(const XString& guild) {
    const auto application = findName(applications_, guild);
    if (application == applications_.end()) return;
    applications_.erase(application);
    // The -1 tells a refusal from the hero's own withdrawal, which sends 0.
    GuildChanged(Guild_ApplicationEnded, -1, guild);
    tip(PYX::FormatTranslated("鬼盟<%s>拒绝了你递交的加入申请", guild.c_str()));
}

void QVGuildSubject::ChgContribution(int32_t spendable) {
    const auto before = uint32_t(std::exchange(spendable_, spendable));
    // Unsigned subtraction wraps where a signed one could overflow, and the cast gives the signed
    // change. From 50 to 30 it is 4294967276, which becomes -20.
    const auto change = int32_t(uint32_t(spendable) - before);
    GuildChanged(Guild_ContributionChanged, change, {});
}

void QVGuildSubject::ChgBit(int32_t bits) {
    bits_ = bits;
    GuildChanged(Guild_BitsChanged, bits, {});
}

void QVGuildSubject::ContributionChanged(uint32_t contribution) {
    if (!guild_) return;
    // This is the hero's contribution inside the guild; spendable_ is kept apart and changes
    // through ChgContribution.
    contribution_ = contribution;
    GuildChanged(Guild_OwnContribution, int(contribution), {});
}

// Notices about the list of guilds

void QVGuildSubject::UpdateGuildList(const NetPacket_SynchGuildList& page) {
    // Limits how far a packet can make list_ grow. For example, a total of 50000 with start 40 and
    // 20 guilds becomes 40 + 20 = 60.
    constexpr uint32_t kMostGuilds = 10'000;
    // A larger total must be wrong: then only the received guilds count.
    const uint32_t total = page.total <= kMostGuilds
                               ? page.total
                               : std::min(page.start, kMostGuilds) + uint32_t(page.guilds.size());
    if (page.start == 0) listStamp_ = page.stamp;
    // Cut before the test below, so a list that has become shorter also shrinks on a closing page.
    if (total < list_.size()) list_.resize(total);
    // A page that starts at the total lies behind the last guild: no entry is stored, and -1 tells
    // listeners that the list has ended. With lastStart_ back at 0, a request for a later page
    // sends no stamp.
    if (page.start == total) {
        lastStart_ = 0;
        GuildChanged(Guild_ListCame, -1, {});
        return;
    }
    // Makes room for the whole list; entries of other pages stay as they were, or empty if not yet
    // received. With 50 in total and 20 guilds from start 20, places 20 to 39 are filled.
    list_.resize(total);
    // The second condition stops a page that reaches beyond the total from writing past the end.
    for (size_t i = 0; i < page.guilds.size() && page.start + i < total; ++i)
        list_[page.start + i] = page.guilds[i];
    if (page.start == 0) {
        ranking_.clear();
        pyx_singlebyte::_SplitString(ranking_, page.ranking, ';', true);
    }
    GuildChanged(Guild_ListCame, int(page.start), {});
}

// Notices about the guild

void QVGuildSubject::UpdateMemberList(const NetPacket_SynchGuildMemberList& page) {
    if (guild_ && guild_->UpdateMemberList(page)) GuildChanged(Guild_MembersCame, 0, {});
}

void QVGuildSubject::UpdateApplicantList(const NetPacket_SynchApplicantList& page) {
    if (guild_ && guild_->UpdateApplicnatList(page)) GuildChanged(Guild_ApplicantsCame, 0, {});
}

void QVGuildSubject::ApplicantAdded(const NetPacket_SynchApplicant& packet) {
    if (!guild_) return;
    const XString& name = packet.applicant.name;
    // The tip is only for a new name; the event also follows a renewed entry.
    if (guild_->ApplicantAdded(packet))
        tip(PYX::FormatTranslated("【%s】申请加入鬼盟", name.c_str()));
    GuildChanged(Guild_ApplicantAdded, 0, name);
}

void QVGuildSubject::ApplicantCanceled(const XString& name) {
    if (guild_ && guild_->ApplicantCanceled(name)) GuildChanged(Guild_ApplicantGone, 0, name);
}

void QVGuildSubject::MemberJoinGuild(const GuildMemberNetDefine& member) {
    // A notice about a known member ends here without a line or event.
    if (!guild_ || !guild_->MemberJoinGuild(member)) return;
    say(PYX::FormatTranslated("【%s】加入了鬼盟，大家鼓爪欢迎~", member.name.c_str()));
    GuildChanged(Guild_MemberJoined, 0, member.name);
}

void QVGuildSubject::MemberLeaveGuild(const XString& name) {
    leave(name, false);
}

void QVGuildSubject::MemberBeExpeled(const XString& name) {
    leave(name, true);
}

void QVGuildSubject::leave(const XString& name, bool expelled) {
    if (name.IsEmpty()) return;
    if (isHero(name)) {
        // The tips need the guild's name, so they come before dropGuild.
        if (guild_)
            tip(expelled ? PYX::FormatTranslated("你被开除出了鬼盟<%s>", guild_->Name.c_str())
                         : PYX::FormatTranslated("你离开了鬼盟<%s>", guild_->Name.c_str()));
        dropGuild();
        spendable_ = 0;
        GuildChanged(Guild_Left, 0, {});
        if (Owner) Owner->SetNameLabel(false);
    } else if (!guild_) {
        // Somebody else left, but there is no guild here, so listeners are told that state
        // instead.
        GuildChanged(Guild_Left, 0, {});
    } else {
        // name may refer to the member's own entry, which MemberLeave erases; the copy stays valid
        // for the line and the event.
        const XString gone = name;
        guild_->MemberLeave(gone);
        say(expelled
                ? PYX::FormatTranslated("【%s】被踢出了鬼盟，大家欢送。。。", gone.c_str())
                : PYX::FormatTranslated("【%s】离开了鬼盟，从此成为孤魂野鬼。。。", gone.c_str()));
        GuildChanged(Guild_MemberLeft, 0, gone);
    }
}

void QVGuildSubject::MemberContributionChanged(const XString& name, uint32_t contribution,
                                               int experience, int kind) {
    // Any other kind changes the numbers without a line in the chat.
    enum Kind { kGift = 1, kCeremony = 2 };
    if (!guild_) return;
    // The hero's own ceremony is tested before the general case, otherwise he would get the line
    // meant for the others.
    if (guild_->HasMember(name) && kind == kCeremony && isHero(name)) {
        const XString line =
            PYX::FormatTranslated("恭喜唤魔成功，获得今天的唤魔奖励：%d贡献值", experience);
        say(line);
        inform(line);
    } else if (guild_->HasMember(name) && kind == kCeremony) {
        say(PYX::FormatTranslated("【%s】通过唤魔，为鬼盟增加了【%d】经验值", name.c_str(),
                                  experience));
    } else if (guild_->HasMember(name) && kind == kGift) {
        say(PYX::FormatTranslated("【%s】通过捐献，为鬼盟增加了【%d】经验值", name.c_str(),
                                  experience));
    }
    if (experience != 0) {
        // experience is added to the total, while contribution below replaces the member's value.
        // With Saving 1000, 30 gives 1030; a negative number wraps to a subtraction, so -30 gives
        // 970.
        guild_->Saving += uint32_t(experience);
        GuildChanged(Guild_SavingChanged, int(guild_->Saving), {});
    }
    guild_->MemberContributionChange(name, contribution);
    GuildChanged(Guild_MemberChanged, 0, name);
}

void QVGuildSubject::MemberPositionChanged(const XString& name, int position) {
    if (!guild_ || position < GuildPosition_None || position > GuildPosition_Member) return;
    const auto next = GuildPosition(position);
    QVGuildMemberInfo member;
    // While the members are unknown, the kind of change tells the old position.
    const GuildPosition old = guild_->FindMemberData(name, member) ? member.get_Position()
                              : next == GuildPosition_Member       ? GuildPosition_Officer
                                                                   : GuildPosition_Member;
    // A larger value is a lower rank. For an unknown member who becomes Member, old is Officer, so
    // he falls; one who becomes Officer is taken to rise from Member.
    const bool falls = next > old;
    if (next != old && isHero(name))
        tip(falls ? PYX::FormatTranslated("你被降职为【%s】", PositionName(next))
                  : PYX::FormatTranslated("你被升职为【%s】", PositionName(next)));
    // Must come before the call below, which overwrites Master: the line names the old master and
    // the new one.
    if (next == GuildPosition_Master)
        say(PYX::FormatTranslated("【%s】指定【%s】为新一任盟主！", guild_->Master.c_str(),
                                  name.c_str()));
    else if (next != old)
        say(falls
                ? PYX::FormatTranslated("【%s】被降职为【%s】", name.c_str(), PositionName(next))
                : PYX::FormatTranslated("【%s】被升职为【%s】", name.c_str(), PositionName(next)));
    guild_->MemberPositionChanged(name, next);
    GuildChanged(Guild_MemberChanged, 0, name);
    if (next == GuildPosition_Master) GuildChanged(Guild_InfoChanged, 0, {});
}

void QVGuildSubject::MemberOnlineChanged(const XString& name, bool online) {
    if (!guild_) return;
    guild_->MemberOnlineChanged(name, online);
    GuildChanged(Guild_MemberChanged, 0, name);
}

void QVGuildSubject::MemberLevelChanged(const XString& name, int level) {
    if (!guild_) return;
    guild_->MemberLevelChanged(name, level);
    GuildChanged(Guild_MemberChanged, 0, name);
}

void QVGuildSubject::UpdateGuildLevel(uint32_t level) {
    if (!guild_) return;
    guild_->Lev = uint8_t(level);
    say(PYX::FormatTranslated("鬼盟成功升至【%d级】，大家鼓爪庆祝啊~", int(level)));
    GuildChanged(Guild_LevelChanged, int(level), {});
}

void QVGuildSubject::UpdateGuildExp(uint32_t experience) {
    if (!guild_) return;
    guild_->Exp = experience;
    GuildChanged(Guild_ExpChanged, int(experience), {});
}

void QVGuildSubject::UpdateGuildRank(uint32_t rank) {
    if (!guild_) return;
    // The old rank is needed for the line. A smaller number is better: from 5 to 3 is a rise.
    const uint32_t old = std::exchange(guild_->Rank, rank);
    if (rank < old) // an unchanged rank is announced as a fall
        say(PYX::FormatTranslated("鬼盟排名从【第%d名】升到了【第%d名】，大家鼓爪庆祝啊~", int(old),
                                  int(rank)));
    else
        say(PYX::FormatTranslated("鬼盟排名从【第%d名】降到了【第%d名】，大家要努力啊。。。",
                                  int(old), int(rank)));
    GuildChanged(Guild_RankChanged, int(rank), {});
}

void QVGuildSubject::UpdateGuildSavingContribution(uint32_t saving) {
    if (!guild_) return;
    guild_->Saving = saving;
    GuildChanged(Guild_SavingChanged, int(saving), {});
}

void QVGuildSubject::UpdateGuildClearTime(uint64_t time) {
    if (!guild_) return;
    guild_->ClearTime = time;
    // The saved contribution starts again from 0. This raises its own event, and listeners of it
    // already see the new time.
    UpdateGuildSavingContribution(0);
    GuildChanged(Guild_ClearTimeChanged, 0, {});
}

// Activities

void QVGuildSubject::Activity_CeremonyOnJoin(const XString& name) {
    takePlace(name, name, false);
}

void QVGuildSubject::Activity_CeremonyOnMonsterJoin(const XString& caller) {
    // The star fills a place without a member's name, so it counts as taken, but the caller does
    // not stand in the ceremony through it.
    takePlace("*", caller, true);
}

void QVGuildSubject::takePlace(const XString& name, const XString& caller, bool isMonster) {
    const int place = guild_ ? guild_->Activity_CeremonyOnJoin(name) : -1;
    if (place < 0) return;
    constexpr int kAll = int(kCeremonyPlaces);
    // Counted after joining, so it includes the new one. With two places still free, the line
    // names count and 2.
    const int count = guild_->Activity_CeremonyAlreadyMemberCount();
    const char* who = caller;
    if (count == kAll)
        say(isMonster
                ? PYX::FormatTranslated("【%s】召唤的小鬼加入了唤魔阵，六甲神将被成功召唤！", who)
                : PYX::FormatTranslated("【%s】加入了唤魔阵，六甲神将被成功召唤！", who));
    else
        say(isMonster ? PYX::FormatTranslated("【%s】召唤的小鬼加入了唤魔阵，%d缺%d,来吧，亲！",
                                              who, count, kAll - count)
                      : PYX::FormatTranslated("【%s】加入了唤魔阵，%d缺%d，来吧，亲！", who, count,
                                              kAll - count));
    GuildChanged(Guild_CeremonyJoined, place, name);
}

void QVGuildSubject::Activity_CeremonyOnEnd() {
    if (!guild_) return;
    guild_->Activity_CeremonyEnd();
    GuildChanged(Guild_CeremonyEnded, 0, {});
}

void QVGuildSubject::Activity_LotteryOnAward(int slot, int kind, int amount) {
    GuildChanged(Guild_LotterySlot, slot, {});
    // Packs both numbers into one: the low 4 bits hold the kind, the rest the amount. 100 of kind
    // 3 gives 100 * 16 + 3 = 1603; a listener gets them back with >> 4 and & 15.
    GuildChanged(Guild_LotteryPrize, amount << 4 | (kind & 15), {});
}

} // namespace Hollowmere
