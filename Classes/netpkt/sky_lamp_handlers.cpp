/*
 * Passes the records about sky lamp cards and the remaining time on to the hero's
 * QVSkylampSubject, unchanged and independently of each other. Without that subject they are
 * dropped.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/sky_lamp_subject.h"

namespace Hollowmere {

void ProcessPacket_SkylampSynchCard(TcpClient*, NetPacket_SkylampCard& packet) {
    if (const auto lamps = heroSubject<QVSkylampSubject>()) lamps->FlushCard(packet);
}

void ProcessPacket_SkylampSynchLeftTime(TcpClient*, NetPacket_Int& packet) {
    if (const auto lamps = heroSubject<QVSkylampSubject>()) lamps->FlushLeftTime(packet);
}

} // namespace Hollowmere
