/*
 * Applies the server's mission messages to the lead hero's QVMissionSubject. Each handler fetches
 * the subject and does nothing when there is none.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/missions_subject.h"

namespace Hollowmere {

void ProcessPacket_MissionAccept(TcpClient*, NetPacket_IntInt& packet) {
    const auto missions = heroSubject<QVMissionSubject>();
    if (!missions) return;
    // The lookups stop at the first hit, so AcceptMission runs only for an id that neither
    // LookforMission nor TakeBack yields. Whichever step found the mission, the packet's second
    // number then goes to ChangeRecode.
    auto mission = missions->LookforMission(uint32_t(packet.first));
    if (!mission) mission = missions->TakeBack(uint32_t(packet.first));
    if (!mission) mission = missions->AcceptMission(uint32_t(packet.first));
    if (mission) missions->ChangeRecode(*mission, packet.second);
}

void ProcessPacket_MissionDelete(TcpClient*, NetPacket_Int& packet) {
    if (const auto missions = heroSubject<QVMissionSubject>())
        missions->DeleteMission(uint32_t(packet.value), false);
}

void ProcessPacket_MissionComplete(TcpClient*, NetPacket_Int& packet) {
    if (const auto missions = heroSubject<QVMissionSubject>())
        missions->CompleteMission(uint32_t(packet.value), true);
}

} // namespace Hollowmere
