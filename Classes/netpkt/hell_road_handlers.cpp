/*
 * Passes the hurdles of the hell road to the hero's QVHellroadSubject, or drops the packet when
 * there is none.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/hell_road_subject.h"

namespace Hollowmere {

void ProcessPacket_FlushHellroad(TcpClient*, NetPacket_FlushHellroad& packet) {
    if (const auto road = heroSubject<QVHellroadSubject>()) road->FlushHurdles(packet);
}

} // namespace Hollowmere
