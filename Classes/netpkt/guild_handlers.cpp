// The hero's guild, and the list of all guilds

#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/subject/guild_subject.h"

namespace Hollowmere {

// Without a guild subject the packet is dropped silently and nothing is kept for later. The other
// handlers here follow the same rule.
void ProcessPacket_SynchGuildInfo(TcpClient*, NetPacket_SynchGuildInfo& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->UpdateGuildInfo(packet);
}

// The subject gets the whole record, as it does for the guild info, the applicants and the
// members; nothing is unpacked here.
void ProcessPacket_SynchGuildList(TcpClient*, NetPacket_SynchGuildList& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->UpdateGuildList(packet);
}

void ProcessPacket_SynchApplicantList(TcpClient*, NetPacket_SynchApplicantList& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->UpdateApplicantList(packet);
}

void ProcessPacket_GuildMemberList(TcpClient*, NetPacket_SynchGuildMemberList& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->UpdateMemberList(packet);
}

// Leaving and being expelled carry the same kind of record, so only the choice of handler lets the
// subject tell them apart.
void ProcessPacket_GuildMemberLeave(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->MemberLeaveGuild(packet.text);
}

void ProcessPacket_GuildMemberBeExpeled(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->MemberBeExpeled(packet.text);
}

// The record has no content to pass on; its arrival is the whole message.
void ProcessPacket_GuildDismiss(TcpClient*, NetPacket_Null&) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->GuildDismissed();
}

// The second argument is a constant, not something the packet says. CancelApply, DenyApplicant,
// PublicAnnouncement and ChangeApplyState are called with the same true.
void ProcessPacket_GuildApply(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->ApplyGuild(packet.text, true);
}

// Adding an applicant takes the whole record, while ApplicantCanceled and DenyApplicant get by
// with a text.
void ProcessPacket_GuildApplicantAdded(TcpClient*, NetPacket_SynchApplicant& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->ApplicantAdded(packet);
}

void ProcessPacket_GuildCancelApply(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->CancelApply(packet.text, true);
}

void ProcessPacket_GuildApplicantCanceled(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->ApplicantCanceled(packet.text);
}

void ProcessPacket_GuildDenyApplicant(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->DenyApplicant(packet.text, true);
}

// Easily confused with DenyApplicant above: this one calls ApplyDenied, which takes the text alone
// and no flag.
void ProcessPacket_GuildApplyDenied(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->ApplyDenied(packet.text);
}

// Unwraps the record, so that the subject sees just the member in it.
void ProcessPacket_GuildMemberJoin(TcpClient*, NetPacket_SynchMember& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->MemberJoinGuild(packet.member);
}

// The number comes in the general integer record and is converted to unsigned for the subject.
// Experience, rank and saving contribution are treated alike.
void ProcessPacket_SynchGuildLev(TcpClient*, NetPacket_Int& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->UpdateGuildLevel(uint32_t(packet.value));
}

void ProcessPacket_SynchGuildExp(TcpClient*, NetPacket_Int& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->UpdateGuildExp(uint32_t(packet.value));
}

void ProcessPacket_SynchGuildRank(TcpClient*, NetPacket_Int& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->UpdateGuildRank(uint32_t(packet.value));
}

// The text goes first and the number second, the reverse of the order in the record's name. The
// online state and the position are passed in this order too.
void ProcessPacket_GuildMemberLevChanged(TcpClient*, NetPacket_IntString& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->MemberLevelChanged(packet.text, packet.value);
}

// Every number except 0 counts as online.
void ProcessPacket_GuildMemberOnlineChanged(TcpClient*, NetPacket_IntString& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->MemberOnlineChanged(packet.text, packet.value != 0);
}

// The second number packs two values: the low four bits are the last argument, so it stays within
// 0 to 15, and the bits above them are the one before. For example, 83 is 5 * 16 + 3 and arrives
// as 5 and 3.
void ProcessPacket_GuildMemberContributionChange(TcpClient*, NetPacket_IntIntString& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->MemberContributionChanged(packet.text, uint32_t(packet.first), packet.second >> 4,
                                         packet.second & 15);
}

void ProcessPacket_GuildMemberPositionChanged(TcpClient*, NetPacket_IntString& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->MemberPositionChanged(packet.text, packet.value);
}

// Unlike the guild's level or experience, the number is passed on without a conversion to
// unsigned, and so is the one for ChgBit.
void ProcessPacket_GuildMyConsumeContribution(TcpClient*, NetPacket_Int& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->ChgContribution(packet.value);
}

void ProcessPacket_GuildMyBit(TcpClient*, NetPacket_Int& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->ChgBit(packet.value);
}

void ProcessPacket_GuildAnnouncement(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->PublicAnnouncement(packet.text, true);
}

// Only 1 gives true. Here 2 would count as false, whereas the online state above treats it as
// true.
void ProcessPacket_GuildForbidApply(TcpClient*, NetPacket_Int& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->ChangeApplyState(packet.value == 1, true);
}

// The ceremony is reported by three packets: this one and the monster's each bring a text, and the
// one for the end brings nothing.
void ProcessPacket_GuildCeremonyJoin(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->Activity_CeremonyOnJoin(packet.text);
}

void ProcessPacket_GuildCeremonyCallMonster(TcpClient*, NetPacket_String& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->Activity_CeremonyOnMonsterJoin(packet.text);
}

void ProcessPacket_GuildCeremonyEnd(TcpClient*, NetPacket_Null&) {
    if (const auto guild = heroSubject<QVGuildSubject>()) guild->Activity_CeremonyOnEnd();
}

// The first number packs two 16-bit values, low half first: 131077 is 2 * 65536 + 5 and arrives as
// 5 and 2. The conversion to unsigned before the shift keeps the high half within 0 to 65535; a
// signed shift would make it negative when the top bit is set.
void ProcessPacket_GuildLottery(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->Activity_LotteryOnAward(packet.first & 0xFFFF, int(uint32_t(packet.first) >> 16),
                                       packet.second);
}

void ProcessPacket_SynchGuildSavingContribution(TcpClient*, NetPacket_Int& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->UpdateGuildSavingContribution(uint32_t(packet.value));
}

// Uses the 64-bit record, so the time isn't cut to the width of the other numbers here.
void ProcessPacket_SynchGuildClearTime(TcpClient*, NetPacket_Int64& packet) {
    if (const auto guild = heroSubject<QVGuildSubject>())
        guild->UpdateGuildClearTime(uint64_t(packet.value));
}

} // namespace Hollowmere
