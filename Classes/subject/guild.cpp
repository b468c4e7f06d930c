/*
 * Holds the hero's guild: its figures, members, applicants and the places of the ceremony. Request
 * functions check the rules against this local copy and then only send a packet; the copy changes
 * when the matching notice function is called. Member and applicant lists arrive in pages, and the
 * asking, renews and knows flags carry each list from the request through the first page to the
 * closing empty one. Until a list is complete, notices about single people still apply, so a
 * lookup by name may fail and callers must expect that.
 */
#include "Classes/subject/guild.h"

#include "Classes/application/connections.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/names.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

namespace Hollowmere {

namespace {

// Orders by contribution, highest first, then online before offline, then by name. Swapping left
// and right turns the first key round, and negating Online puts true first. So 500 offline
// precedes 300 online, while of two members with 500 the one online leads.
bool comesBefore(const QVGuildMemberInfo& left, const QVGuildMemberInfo& right) {
    return std::tuple(right.contribution, !left.get_Online(), left.name.view()) <
           std::tuple(left.contribution, !right.get_Online(), right.name.view());
}

template <class People>
auto findName(People& people, const XString& name) {
    return std::find_if(people.begin(), people.end(),
                        [&](const auto& each) { return IsSameName(each.name, name); });
}

template <class People>
bool removeName(People& people, const XString& name) {
    const auto found = findName(people, name);
    if (found == people.end()) return false;
    people.erase(found);
    return true;
}

/** Single entries may arrive before the whole list. Returns false for a known person. */
template <class Person>
bool addOrRenew(std::vector<Person>& people, const Person& person) {
    const auto known = findName(people, person.name);
    const bool isNew = known == people.end();
    if (isNew)
        people.push_back(person);
    else
        *known = person;
    return isNew;
}

} // namespace

void QVGuild::initByNetPacket(const NetPacket_SynchGuildInfo& packet) {
    Name = packet.name;
    Master = packet.master;
    Announce = packet.announcement;
    Lev = packet.level;
    Exp = packet.experience;
    Count = packet.memberCount;
    Rank = packet.rank;
    Saving = packet.savedContribution;
    ClearTime = packet.clearTime;
    readCeremony(packet.ceremony);
}

void QVGuild::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    // Only bit 0 of the stored flag is used; it starts from the current value so that saving
    // writes it.
    uint8_t flag = RefusesApplicants;
    fields("Name", Name);
    fields("Master", Master);
    fields("Announce", Announce);
    fields("Lev", Lev);
    fields("Exp", Exp);
    fields("Count", Count);
    fields("Rank", Rank);
    fields("Flag", flag);
    fields("Saving", Saving);
    fields("ClearTime", ClearTime);
    RefusesApplicants = flag & 1;
    if (!load) return;
    readCeremony(node.FindAttribValue("Ceremony"));
    // A lost connection may have lost the answers, so the lists are requested again.
    knowsMembers_ = knowsApplicants_ = askingMembers_ = askingApplicants_ = false;
}

/** The names are separated by ';'. An empty text leaves the places unchanged. */
void QVGuild::readCeremony(const XString& names) {
    if (names.IsEmpty()) return;
    std::vector<XString> places;
    pyx_singlebyte::_SplitString(places, names, ';', false);
    // Brings the list to exactly the size of the array: missing names become empty, which means
    // free places, and extra ones are dropped. Without this the copy could write past the end of
    // Ceremony.
    places.resize(kCeremonyPlaces);
    std::copy(places.begin(), places.end(), Ceremony.begin());
}

// Queries

QVGuildMemberInfo* QVGuild::findMember(const XString& name) {
    const auto found = findName(Members, name);
    return found == Members.end() ? nullptr : &*found;
}

const QVGuildMemberInfo* QVGuild::findMember(const XString& name) const {
    // The other overload only searches, so lifting const changes nothing, and the return type puts
    // it back.
    return const_cast<QVGuild*>(this)->findMember(name);
}

bool QVGuild::IsGuildMaster(const XString& name) const {
    return !name.IsEmpty() && IsSameName(name, Master);
}

bool QVGuild::FindMemberData(const XString& name, QVGuildMemberInfo& out) const {
    const QVGuildMemberInfo* member = findMember(name);
    // out keeps its old content when the name is unknown, so callers must look at the result.
    if (member) out = *member;
    return member != nullptr;
}

uint32_t QVGuild::GetMaxMemberCount() const {
    const GuildLevelAtt* level = RowOrLast(theAtt.GuildLevels, Lev);
    // Without a row the limit is 0, and AgreeApplicant then refuses everybody.
    return level ? uint32_t(level->MaxMembers) : 0;
}

int QVGuild::Activity_CeremonyAlreadyMemberCount() const {
    return int(std::count_if(Ceremony.begin(), Ceremony.end(),
                             [](const XString& name) { return !name.IsEmpty(); }));
}

// Requests

bool QVGuild::testLeader(const XString& actor) const {
    const QVGuildMemberInfo* member = findMember(actor);
    if (!member) return false;
    return LeadsGuild(member->get_Position()) || refuse(TR("你的职位过低，不能执行此操作"));
}

void QVGuild::AskMemberList() {
    // A second call while pages are still coming sends nothing. The flag falls with the closing
    // empty page or when a document is loaded.
    if (std::exchange(askingMembers_, true)) return;
    // The old members stay readable until the first page arrives; UpdateMemberList clears them
    // then.
    renewsMembers_ = true;
    Request::GuildMembers();
}

void QVGuild::AskApplicantList(const XString& actor) {
    const QVGuildMemberInfo* member = findMember(actor);
    // This test comes before the flag is set. Otherwise a call by an ordinary member would leave
    // askingApplicants_ true with no request sent, and block later ones.
    if (!member || !LeadsGuild(member->get_Position())) return;
    if (std::exchange(askingApplicants_, true)) return;
    renewsApplicants_ = true;
    Request::GuildApplicants();
}

bool QVGuild::AgreeApplicant(const XString& actor, const XString& target) {
    if (!HasMember(actor)) return false;
    if (Members.size() >= GetMaxMemberCount()) return refuse(TR("不能再加入更多的成员了"));
    if (!testLeader(actor)) return false;
    if (HasMember(target)) return refuse(TR("该玩家已经是鬼盟成员了"));
    if (findName(Applicants, target) == Applicants.end())
        return refuse(TR("该玩家并未申请加入鬼盟"));
    return Request::AcceptGuildApplicant(target);
}

bool QVGuild::DenyApplicant(const XString& actor, const XString& target, bool notice) {
    if (notice) return ApplicantCanceled(target);
    if (!testLeader(actor)) return false;
    if (HasMember(target)) return refuse(TR("该玩家已经是鬼盟成员了"));
    if (findName(Applicants, target) == Applicants.end())
        return refuse(TR("该玩家并未申请加入鬼盟"));
    return Request::DenyGuildApplicant(target);
}

bool QVGuild::ChangePosition(const XString& actor, const XString& target, GuildPosition position) {
    const QVGuildMemberInfo* member = findMember(actor);
    if (position != GuildPosition_Officer && position != GuildPosition_Member) return false;
    if (!member || !HasMember(target)) return false;
    // A smaller value is a higher rank, and the actor must stand above the post being given. The
    // master can thus name officers, while an officer can only set somebody to member.
    if (member->get_Position() >= position) return refuse(TR("你的职位过低，不能执行此操作"));
    const auto officers = std::count_if(Members.begin(), Members.end(), [](const auto& each) {
        return each.get_Position() == GuildPosition_Officer;
    });
    if (position == GuildPosition_Officer && officers >= kMostGuildOfficers)
        return refuse(TR("老鬼数量已达到最大"));
    return Request::ChangeGuildPosition(position, target);
}

bool QVGuild::Abdicate(const XString& actor, const XString& target) {
    const QVGuildMemberInfo* member = findMember(actor);
    if (!member || !HasMember(target)) return false;
    if (member->get_Position() != GuildPosition_Master) return refuse(TR("只有盟主才能执行此操作"));
    return Request::HandOverGuild(target);
}

bool QVGuild::ExpelMember(const XString& actor, const XString& target, bool notice) {
    if (notice) return MemberLeave(target);
    if (!testLeader(actor)) return false;
    const QVGuildMemberInfo* member = findMember(target);
    if (!member) return refuse(TR("该玩家不是鬼盟成员"));
    if (member->get_Position() == GuildPosition_Master) return refuse(TR("盟主不能被开除"));
    return Request::ExpelGuildMember(target);
}

bool QVGuild::ChangeApplyState(const XString& actor, bool refuseAll, bool notice) {
    if (notice) {
        RefusesApplicants = refuseAll;
        return true;
    }
    return testLeader(actor) && Request::RefuseGuildApplicants(refuseAll);
}

bool QVGuild::PublicAnnouncement(const XString& actor, const XString& text, bool notice) {
    if (notice) {
        Announce = text;
        return true;
    }
    return testLeader(actor) && Request::GuildAnnouncement(text);
}

bool QVGuild::StandsInCeremony(const XString& actor) const {
    return std::ranges::any_of(Ceremony,
                               [&](const XString& name) { return IsSameName(name, actor); });
}

/** Tells the player if he has taken part in a ceremony today. */
static bool testCelebrate() {
    const auto hero = leadHero();
    const auto guilds = hero ? hero->get_Guild() : nullptr;
    return !guilds || guilds->TestChgBit(GuildBit_Celebrated, true) ||
           refuse(TR("今天已经唤过魔了，明天再来"));
}

bool QVGuild::Activity_CeremonyJoin(const XString& actor) {
    if (actor.IsEmpty() || !HasMember(actor) || !testCelebrate()) return false;
    if (StandsInCeremony(actor)) return refuse(TR("正在唤魔阵中"));
    if (Activity_CeremonyAlreadyMemberCount() == int(kCeremonyPlaces))
        return refuse(TR("唤魔阵已满"));
    return Request::JoinCeremony(actor);
}

bool QVGuild::Activity_TestCallMonster(const XString& actor) const {
    if (!testCelebrate()) return false;
    const auto taken = size_t(Activity_CeremonyAlreadyMemberCount());
    if (taken == kCeremonyPlaces) return refuse(TR("唤魔阵已满"));
    // Depends on how many places are taken and whether the actor already stands in one; a refusal
    // tells him to join first because the last place is kept for him.
    return !KeepsLastPlace(taken, StandsInCeremony(actor)) || refuse(TR("先入阵，最后一位留给你"));
}

bool QVGuild::Activity_CeremonyCallMonster(const XString& actor) {
    if (actor.IsEmpty() || !Activity_TestCallMonster(actor)) return false;
    const auto hero = leadHero();
    if (!hero) return false;
    if (!hero->TestChgCurrency(Money_Ingots, -kGuildMonsterPrice, false))
        return refuse(TR("你的货币不足"));
    return Request::CallCeremonyMonster(actor);
}

bool QVGuild::Activity_Lottery() {
    const auto hero = leadHero();
    if (!hero) return false;
    const auto& rows = theAtt.GuildLotteries;
    // Testing for an empty table first keeps front() valid; the level of the first row is the
    // least the hero needs.
    if (rows.empty() || hero->get_Level() < rows.front().Level)
        return refuse(TR("等级过低，没有奖品数据"));
    if (!hero->get_Guild() || !hero->get_Guild()->TestChgContribution(-kGuildLotteryPrice))
        return refuse(TR("你的鬼盟贡献度不足"));
    return Request::GuildLottery();
}

bool QVGuild::Activity_TestContribution(const XString& actor, unsigned row, bool checkMoney) const {
    const auto hero = leadHero();
    if (actor.IsEmpty() || !hero || row >= theAtt.GuildContributions.size()) return false;
    if (!hero->get_Guild() || !hero->get_Guild()->TestChgBit(GuildBit_Donated, true))
        return refuse(TR("每天只能捐献一次贡品"));
    const GuildContributionAtt& gift = theAtt.GuildContributions[row];
    // The sign of Price picks the currency and its size is the cost: 30 means 30 ingots, -2000
    // means 2000 paper money. Both are tested as a negative change.
    const MoneyClassify money = gift.Price > 0 ? Money_Ingots : Money_Paper;
    if (checkMoney && !hero->TestChgCurrency(money, -std::abs(int64_t(gift.Price)), false))
        return refuse(TR("你的货币不足"));
    const QVGuildMemberInfo* member = findMember(actor);
    if (!member) return false;
    // A gift without a positive Contribution uses up points of the member, and they may not fall
    // below 0. With 50 points, -80 gives -30 and is refused, while -50 gives 0 and passes. The
    // 64-bit sum lets the result become negative.
    if (gift.Contribution <= 0)
        return int64_t(member->contribution) + gift.Contribution >= 0 ||
               refuse(TR("你的贡献值不足"));
    if (member->contribution > kMostGuildContribution)
        inform(TR("你的贡献值已达到最大，将只增加鬼盟经验而不增加个人贡献值"));
    return true;
}

bool QVGuild::Activity_Contribution(const XString& actor, unsigned row) {
    return Activity_TestContribution(actor, row, true) && Request::GiveToGuild(int(row));
}

// Messages of the server

bool QVGuild::UpdateMemberList(const NetPacket_SynchGuildMemberList& page) {
    // Only the first page after a request clears the old list; later pages add to it.
    if (std::exchange(renewsMembers_, false)) Members.clear();
    for (const GuildMemberNetDefine& member : page.members) addOrRenew(Members, {member});
    // An empty page closes the list. Until then the result is false and the members may be
    // unsorted, so callers wait for true.
    if (!page.members.empty()) return false;
    askingMembers_ = false;
    knowsMembers_ = true;
    sortMembers();
    Count = uint32_t(Members.size());
    return true;
}

bool QVGuild::UpdateApplicnatList(const NetPacket_SynchApplicantList& page) {
    if (std::exchange(renewsApplicants_, false)) Applicants.clear();
    for (const GuildApplicantNetDefine& applicant : page.applicants)
        addOrRenew(Applicants, applicant);
    if (!page.applicants.empty()) return false;
    askingApplicants_ = false;
    knowsApplicants_ = true;
    return true;
}

bool QVGuild::ApplicantAdded(const NetPacket_SynchApplicant& packet) {
    return addOrRenew(Applicants, packet.applicant);
}

bool QVGuild::ApplicantCanceled(const XString& name) {
    return removeName(Applicants, name);
}

bool QVGuild::MemberJoinGuild(const GuildMemberNetDefine& member) {
    // A known member is left as he is, and false stops the caller from announcing him twice.
    if (HasMember(member.name)) return false;
    Members.push_back({member});
    sortMembers();
    // With the full list its size is the truth; before that the server's number is moved by one.
    Count = knowsMembers_ ? uint32_t(Members.size()) : Count + 1;
    removeName(Applicants, member.name);
    return true;
}

bool QVGuild::MemberLeave(const XString& name) {
    // name is used again after the entry is erased, so it must not refer to a string inside
    // Members. QVGuildSubject::leave passes a copy.
    const bool removed = removeName(Members, name);
    Activity_CeremonyLeave(name);
    // max keeps the unsigned number from wrapping: a Count of 0 becomes 1 - 1 = 0.
    Count = knowsMembers_ ? uint32_t(Members.size()) : std::max(Count, 1u) - 1;
    return removed;
}

void QVGuild::MemberLevelChanged(const XString& name, int level) {
    if (QVGuildMemberInfo* member = findMember(name)) member->level = uint16_t(level);
}

void QVGuild::MemberOnlineChanged(const XString& name, bool online) {
    // Sets bit 0 and leaves the position bits alone: flags 5 becomes 4 when the member goes
    // offline.
    if (QVGuildMemberInfo* member = findMember(name))
        member->flags = uint8_t((member->flags & ~1) | online);
}

void QVGuild::MemberPositionChanged(const XString& name, GuildPosition position) {
    if (name.IsEmpty()) return;
    if (position == GuildPosition_Master) Master = name;
    // The position lies in bits 1 to 3, the mask 0xE. Flags 5 mean online and position 2; position
    // 3 gives (5 & ~0xE) | 3 << 1 = 7, still online.
    if (QVGuildMemberInfo* member = findMember(name))
        member->flags = uint8_t((member->flags & ~0xE) | (position & 7) << 1);
}

void QVGuild::MemberContributionChange(const XString& name, uint32_t contribution) {
    QVGuildMemberInfo* member = findMember(name);
    if (!member) return;
    member->contribution = contribution;
    // Contribution is the first sort key. Sorting moves entries, so member may point to somebody
    // else afterwards.
    sortMembers();
}

// Takes the first free place, so a newcomer fills a gap left by somebody else. QVGuildSubject
// passes the index on with its event.
int QVGuild::Activity_CeremonyOnJoin(const XString& name) {
    const auto place = std::find_if(Ceremony.begin(), Ceremony.end(),
                                    [](const XString& taken) { return taken.IsEmpty(); });
    if (place == Ceremony.end()) return -1;
    *place = name;
    return int(place - Ceremony.begin());
}

void QVGuild::Activity_CeremonyLeave(const XString& name) {
    // Places are emptied, not closed up, so the others keep their index.
    for (XString& place : Ceremony)
        if (IsSameName(place, name)) place.Empty();
}

void QVGuild::sortMembers() {
    std::sort(Members.begin(), Members.end(), comesBefore);
}

} // namespace Hollowmere
