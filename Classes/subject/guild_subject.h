#pragma once

#include "Classes/subject/guild.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** The position's title for the player; empty for an invalid position. */
const char* PositionName(GuildPosition position);

/** The comments describe `value` and `name`; without a comment they are not used. */
enum GuildEvent : int32_t {
    Guild_Left = 0,             // also for a notice about a guild that the hero does not have
    Guild_Applied = 1,          // name: that guild
    Guild_ApplicationEnded = 2, // name: that guild; value -1: refused
    Guild_ApplicantDenied = 3,
    Guild_Joined = 4,
    Guild_MemberJoined = 5,
    Guild_MemberLeft = 6,
    Guild_Dismissed = 7,
    Guild_Announced = 8, // name: the text
    Guild_MemberChanged = 9,
    Guild_ApplyStateChanged = 11,
    Guild_RankChanged = 12,
    Guild_LevelChanged = 13,
    Guild_ExpChanged = 14,
    Guild_SavingChanged = 15,
    Guild_ClearTimeChanged = 16,
    Guild_InfoChanged = 17,
    Guild_ListCame = 18, // value: first row; -1: no further rows
    Guild_ApplicantsCame = 19,
    Guild_ApplicantAdded = 20,
    Guild_ApplicantGone = 21,
    Guild_MembersCame = 22,
    Guild_OwnContribution = 23,
    Guild_BitsChanged = 24,
    Guild_ContributionChanged = 26, // value: change of the contribution that can be spent
    Guild_CeremonyJoined = 27,      // the place; the member, or "*" for a monster
    Guild_CeremonyEnded = 28,
    Guild_LotterySlot = 30,
    Guild_LotteryPrize = 31, // value: kind in the low four bits, amount above them
};

/** The hero's guild features: its own guild, if any, and the list of all guilds.
 *
 *  Requests are checked here or by the guild and then sent; the server does the rest. Functions
 *  with a last parameter `notice` do both: true applies a notice of the server. */
class QVGuildSubject : public QVSubject {
public:
    static constexpr unsigned kListPage = 6;

    PYX::MultDelegate<void(GuildEvent, int value, const XString& name)> GuildChanged;

    const char* get_SubjectName() const override { return "Guild"; }
    int SerializeXml(XmlNode& node, int load) override;
    void OnOwnerLevelChanged(int level) override;

    // Queries
    bool HasGuild() const { return guild_ != nullptr; }
    /** Empty without a guild, as is the name below. */
    const std::shared_ptr<QVGuild>& GetGuild() const { return guild_; }
    XString GetGuildName() const { return guild_ ? guild_->Name : XString(); }
    bool IsGuildMaster() const;
    /** The hero's position; none without a guild. */
    GuildPosition GetPosition() const;
    bool HasApplyGuild(const XString& guild) const;
    /** All guilds; entries of pages that have not arrived yet are empty. */
    const std::vector<GuildListNetDefine>& get_List() const { return list_; }
    /** The names of the best guilds, in order. */
    const std::vector<XString>& get_Ranking() const { return ranking_; }
    int32_t get_ConsumeContribution() const { return spendable_; }
    /** Whether setting or clearing the bit would change it. */
    bool TestChgBit(GuildBit bit, bool state) const { return bool(bits_ >> bit & 1) != state; }
    /** Whether the hero has enough contribution to spend. */
    bool TestChgContribution(int change) const {
        return change >= 0 || int64_t(spendable_) + change >= 0;
    }

    // Requests
    bool CreateNewGuild(const XString& name);
    void AskGuildList(unsigned start);
    bool LeaveGuild();
    bool DismissGuild();
    /** Sends a chat message to the guild. Without a guild, tells the player and returns false. */
    bool Talk(const XString& text);
    /** Returns false without a guild. */
    bool AskMemberList();
    bool AskApplicantList();
    bool Abdicate(const XString& name);
    bool ChangePosition(const XString& name, GuildPosition position);
    bool ExpelMember(const XString& name);
    bool AgreeApplicant(const XString& name);
    bool Activity_CeremonyJoin();
    bool Activity_CeremonyCallMonster();
    bool Activity_TestContribution(unsigned row, bool checkMoney);
    bool Activity_Contribution(unsigned row);
    bool Activity_Lottery();

    // Requests that are also notices
    bool ApplyGuild(const XString& guild, bool notice);
    bool CancelApply(const XString& guild, bool notice);
    bool DenyApplicant(const XString& name, bool notice);
    bool ChangeApplyState(bool refuseAll, bool notice);
    bool PublicAnnouncement(const XString& text, bool notice);

    // Notices of the server
    void UpdateGuildInfo(const NetPacket_SynchGuildInfo& packet);
    void UpdateGuildList(const NetPacket_SynchGuildList& page);
    void UpdateMemberList(const NetPacket_SynchGuildMemberList& page);
    void UpdateApplicantList(const NetPacket_SynchApplicantList& page);
    void GuildDismissed();
    void ApplyDenied(const XString& guild);
    void ApplicantAdded(const NetPacket_SynchApplicant& packet);
    void ApplicantCanceled(const XString& name);
    void MemberJoinGuild(const GuildMemberNetDefine& member);
    void MemberLeaveGuild(const XString& name);
    void MemberBeExpeled(const XString& name);
    /** `kind` is the reason: 1 a gift, 2 the ceremony. */
    void MemberContributionChanged(const XString& name, uint32_t contribution, int experience,
                                   int kind);
    void MemberPositionChanged(const XString& name, int position);
    void MemberOnlineChanged(const XString& name, bool online);
    void MemberLevelChanged(const XString& name, int level);
    void UpdateGuildLevel(uint32_t level);
    void UpdateGuildExp(uint32_t experience);
    void UpdateGuildRank(uint32_t rank);
    void UpdateGuildSavingContribution(uint32_t saving);
    void UpdateGuildClearTime(uint64_t time);
    void ChgContribution(int32_t spendable);
    void ChgBit(int32_t bits);
    void ContributionChanged(uint32_t contribution);
    void Activity_CeremonyOnJoin(const XString& name);
    void Activity_CeremonyOnMonsterJoin(const XString& caller);
    void Activity_CeremonyOnEnd();
    void Activity_LotteryOnAward(int slot, int kind, int amount);

private:
    bool isHero(const XString& name) const;
    XString heroName() const;
    /** Called when the hero has left its guild. */
    void dropGuild();
    void leave(const XString& name, bool expelled);
    void takePlace(const XString& name, const XString& caller, bool isMonster);
    /** Shows a line in the guild's chat channel. */
    void say(const XString& line) const;
    /** Calls a request of the guild, or tells the player that he has none. */
    template <class Action>
    bool inGuild(const Action& action);

    std::shared_ptr<QVGuild> guild_;
    std::vector<XString> applications_;
    std::vector<XString> ranking_;
    std::vector<GuildListNetDefine> list_;
    uint32_t listStamp_ = 0;
    uint32_t lastStart_ = 0; // first row of the last request
    int32_t bits_ = 0;
    int32_t spendable_ = 0;
    uint32_t contribution_ = 0;
};

} // namespace Hollowmere
