#pragma once

#include "Classes/netpkt/society_records.h"
#include "Classes/rules/guild_rules.h"
#include "Classes/unit/Forward.h"

#include <array>
#include <memory>
#include <vector>

namespace Hollowmere {

struct QVGuildMemberInfo : GuildMemberNetDefine {
    bool get_Online() const { return flags & 1; }
    GuildPosition get_Position() const { return GuildPosition(flags >> 1 & 7); }
};

/** The hero's guild.
 *
 * Requests name the member who acts, always the hero. They show the player why something is not
 * allowed and answer false then; the guild changes when the server's notice comes. Operations with
 * a last `notice` serve both: true applies what the server says. Names are compared without regard
 * to case. */
class QVGuild {
public:
    static std::shared_ptr<QVGuild> make() { return std::make_shared<QVGuild>(); }

    void initByNetPacket(const NetPacket_SynchGuildInfo& packet);
    void SerializeXml(XmlNode& node, int load);

    // Kept here as the server told them
    XString Name;
    XString Master;
    XString Announce;
    uint32_t Count = 0; // members
    uint32_t Exp = 0;
    uint32_t Rank = 0;
    uint32_t Saving = 0; // contribution of all
    uint8_t Lev = 1;
    uint64_t ClearTime = 0;
    bool RefusesApplicants = false;
    std::vector<QVGuildMemberInfo> Members; // the highest contribution first
    std::vector<GuildApplicantNetDefine> Applicants;
    std::array<XString, kCeremonyPlaces> Ceremony; // who stands there, or nobody

    bool HasMember(const XString& name) const { return findMember(name) != nullptr; }
    /** Until the list has come, members who change may be unknown. */
    bool KnowsMembers() const { return knowsMembers_; }
    /** Only leaders ever do. */
    bool KnowsApplicants() const { return knowsApplicants_; }
    bool IsGuildMaster(const XString& name) const;
    bool FindMemberData(const XString& name, QVGuildMemberInfo& out) const;
    uint32_t GetMaxMemberCount() const;
    int Activity_CeremonyAlreadyMemberCount() const;

    // Requests
    void AskMemberList();
    void AskApplicantList(const XString& actor);
    bool AgreeApplicant(const XString& actor, const XString& target);
    bool ChangePosition(const XString& actor, const XString& target, GuildPosition position);
    bool Abdicate(const XString& actor, const XString& target);
    bool Activity_CeremonyJoin(const XString& actor);
    bool Activity_CeremonyCallMonster(const XString& actor);
    bool Activity_Lottery();
    bool Activity_TestContribution(const XString& actor, unsigned row, bool checkMoney) const;
    bool Activity_Contribution(const XString& actor, unsigned row);

    // Requests and notices
    bool ChangeApplyState(const XString& actor, bool refuse, bool notice);
    bool PublicAnnouncement(const XString& actor, const XString& text, bool notice);
    bool DenyApplicant(const XString& actor, const XString& target, bool notice);
    bool ExpelMember(const XString& actor, const XString& target, bool notice);

    // Notices
    /** One page of a list; true when it was the last, which is empty. */
    bool UpdateMemberList(const NetPacket_SynchGuildMemberList& page);
    bool UpdateApplicnatList(const NetPacket_SynchApplicantList& page);
    /** False when the applicant was there already. */
    bool ApplicantAdded(const NetPacket_SynchApplicant& packet);
    bool ApplicantCanceled(const XString& name);
    bool MemberJoinGuild(const GuildMemberNetDefine& member);
    bool MemberLeave(const XString& name);
    void MemberLevelChanged(const XString& name, int level);
    void MemberOnlineChanged(const XString& name, bool online);
    void MemberPositionChanged(const XString& name, GuildPosition position);
    void MemberContributionChange(const XString& name, uint32_t contribution);
    /** The place, or -1 when all are taken. */
    int Activity_CeremonyOnJoin(const XString& name);
    void Activity_CeremonyLeave(const XString& name);
    void Activity_CeremonyEnd() { Ceremony = {}; }

private:
    const QVGuildMemberInfo* findMember(const XString& name) const;
    QVGuildMemberInfo* findMember(const XString& name);
    /** Whether the acting member may lead; one who is no member hears nothing. */
    bool testLeader(const XString& actor) const;
    void sortMembers();
    void readCeremony(const XString& names);

    // All of them, since the guild was loaded
    bool knowsMembers_ = false, knowsApplicants_ = false;
    bool askingMembers_ = false; // pages are still to come
    bool askingApplicants_ = false;
};

} // namespace Hollowmere
