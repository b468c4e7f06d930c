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
 *  Requests take the name of the acting member, always the hero's. If an action is not allowed,
 *  they tell the player why and return false. The guild changes when the server's notice arrives.
 *  Functions with a last parameter `notice` do both: true applies a notice. Names are compared
 *  without regard to case. */
class QVGuild {
public:
    static std::shared_ptr<QVGuild> make() { return std::make_shared<QVGuild>(); }

    void initByNetPacket(const NetPacket_SynchGuildInfo& packet);
    void SerializeXml(XmlNode& node, int load);

    // Values as the server sent them
    XString Name;
    XString Master;
    XString Announce;
    uint32_t Count = 0; // number of members
    uint32_t Exp = 0;
    uint32_t Rank = 0;
    uint32_t Saving = 0; // total contribution of the guild
    uint8_t Lev = 1;
    uint64_t ClearTime = 0;
    bool RefusesApplicants = false;
    std::vector<QVGuildMemberInfo> Members; // sorted by contribution, the highest first
    std::vector<GuildApplicantNetDefine> Applicants;
    std::array<XString, kCeremonyPlaces> Ceremony; // names at the places; empty: a free place

    bool HasMember(const XString& name) const { return findMember(name) != nullptr; }
    /** Before the list has arrived, notices may name unknown members. */
    bool KnowsMembers() const { return knowsMembers_; }
    /** Only leaders of the guild receive the applicants. */
    bool KnowsApplicants() const { return knowsApplicants_; }
    bool IsGuildMaster(const XString& name) const;
    bool FindMemberData(const XString& name, QVGuildMemberInfo& out) const;
    uint32_t GetMaxMemberCount() const;
    int Activity_CeremonyAlreadyMemberCount() const;
    bool StandsInCeremony(const XString& actor) const;

    // Requests
    void AskMemberList();
    void AskApplicantList(const XString& actor);
    bool AgreeApplicant(const XString& actor, const XString& target);
    bool ChangePosition(const XString& actor, const XString& target, GuildPosition position);
    bool Abdicate(const XString& actor, const XString& target);
    bool Activity_CeremonyJoin(const XString& actor);
    bool Activity_CeremonyCallMonster(const XString& actor);
    /** For the question before: whether the hero may call a ghost, apart from its price. */
    bool Activity_TestCallMonster(const XString& actor) const;
    bool Activity_Lottery();
    bool Activity_TestContribution(const XString& actor, unsigned row, bool checkMoney) const;
    bool Activity_Contribution(const XString& actor, unsigned row);

    // Requests that are also notices
    bool ChangeApplyState(const XString& actor, bool refuse, bool notice);
    bool PublicAnnouncement(const XString& actor, const XString& text, bool notice);
    bool DenyApplicant(const XString& actor, const XString& target, bool notice);
    bool ExpelMember(const XString& actor, const XString& target, bool notice);

    // Notices of the server
    /** Adds a page of the list; true after the last page, which is empty. */
    bool UpdateMemberList(const NetPacket_SynchGuildMemberList& page);
    bool UpdateApplicnatList(const NetPacket_SynchApplicantList& page);
    /** Returns false when the applicant is already in the list. */
    bool ApplicantAdded(const NetPacket_SynchApplicant& packet);
    bool ApplicantCanceled(const XString& name);
    bool MemberJoinGuild(const GuildMemberNetDefine& member);
    bool MemberLeave(const XString& name);
    void MemberLevelChanged(const XString& name, int level);
    void MemberOnlineChanged(const XString& name, bool online);
    void MemberPositionChanged(const XString& name, GuildPosition position);
    void MemberContributionChange(const XString& name, uint32_t contribution);
    /** Returns the place, or -1 when all places are taken. */
    int Activity_CeremonyOnJoin(const XString& name);
    void Activity_CeremonyLeave(const XString& name);
    void Activity_CeremonyEnd() { Ceremony = {}; }

private:
    const QVGuildMemberInfo* findMember(const XString& name) const;
    QVGuildMemberInfo* findMember(const XString& name);
    /** Whether the acting member is a leader. Tells the player if not, unless he is no member. */
    bool testLeader(const XString& actor) const;
    void sortMembers();
    void readCeremony(const XString& names);

    // true when the whole list has arrived
    bool knowsMembers_ = false, knowsApplicants_ = false;
    bool askingMembers_ = false; // true while pages are still missing
    bool askingApplicants_ = false;
    // true until the first page arrives, which replaces the old list
    bool renewsMembers_ = false, renewsApplicants_ = false;
};

} // namespace Hollowmere
