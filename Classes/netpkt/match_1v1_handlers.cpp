/*
 * Hands the server's packets about the 1v1 match to the hero's match subject, keeps no state
 * itself, and drops a packet when there is no such subject.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/match_1v1_subject.h"

namespace Hollowmere {

// The packet carries no data; its arrival alone is the signal.
void ProcessPacket_Match1V1_Entered(TcpClient*, NetPacket_Null&) {
    if (const auto match = heroSubject<QVMatch1V1Subject>()) match->OnMatchStart();
}

// The number is passed on with its sign.
void ProcessPacket_Match1V1_Gold(TcpClient*, NetPacket_Int& packet) {
    if (const auto match = heroSubject<QVMatch1V1Subject>()) match->OnOwnerCostGold(packet.value);
}

void ProcessPacket_Match1V1_QueryTeam(TcpClient*, NetPacket_Match1V1Team& packet) {
    if (const auto match = heroSubject<QVMatch1V1Subject>()) match->FlushTeams(packet);
}

void ProcessPacket_Match1V1_QueryRecord(TcpClient*, NetPacket_Match1V1Record& packet) {
    if (const auto match = heroSubject<QVMatch1V1Subject>()) match->FlushRecord(packet);
}

void ProcessPacket_Match1V1_AnteUp(TcpClient*, NetPacket_IntString& packet) {
    if (const auto match = heroSubject<QVMatch1V1Subject>())
        match->OnAnteUp(packet.value, packet.text);
}

void ProcessPacket_Match1V1_StepChanged(TcpClient*, NetPacket_IntInt& packet) {
    // The first number becomes unsigned, so -1 would arrive as 4294967295; the second keeps its
    // sign.
    if (const auto match = heroSubject<QVMatch1V1Subject>())
        match->ChangeStep(uint32_t(packet.first), packet.second);
}

} // namespace Hollowmere
