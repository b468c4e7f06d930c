/*
 * Hands the guild war packets to the hero's QVGuildWarSubject, one method for each kind of packet.
 * The handlers keep no state and don't check the order of arrival; that is left to the subject.
 * When the hero has no such subject, a packet is dropped.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/guild_war_subject.h"

namespace Hollowmere {

void ProcessPacket_GuildWar_Entered(TcpClient*, NetPacket_Null&) {
    if (const auto war = heroSubject<QVGuildWarSubject>()) war->OnMatchStart();
}

void ProcessPacket_GuildWar_Gold(TcpClient*, NetPacket_Int& packet) {
    if (const auto war = heroSubject<QVGuildWarSubject>()) war->OnOwnerCostGold(packet.value);
}

void ProcessPacket_GuildWar_TeamList(TcpClient*, NetPacket_GuildWar_TeamList& packet) {
    if (const auto war = heroSubject<QVGuildWarSubject>()) war->FlushTeams(packet);
}

void ProcessPacket_GuildWar_TeamDetail(TcpClient*, NetPacket_GuildWar_TeamDetail& packet) {
    if (const auto war = heroSubject<QVGuildWarSubject>()) war->UpdateMatchGuildMembers(packet);
}

void ProcessPacket_GuildWar_KnockoutRecord(TcpClient*, NetPacket_GuildWar_KnockoutRecord& packet) {
    if (const auto war = heroSubject<QVGuildWarSubject>()) war->FlushRecord(packet);
}

// The number goes before the text, unlike in the guild handlers that take the same record.
void ProcessPacket_GuildWar_AnteUp(TcpClient*, NetPacket_IntString& packet) {
    if (const auto war = heroSubject<QVGuildWarSubject>()) war->OnAnteUp(packet.value, packet.text);
}

// Only the first number is converted to unsigned; the second keeps its sign.
void ProcessPacket_GuildWar_StepChanged(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto war = heroSubject<QVGuildWarSubject>())
        war->ChangeStep(uint32_t(packet.first), packet.second);
}

} // namespace Hollowmere
