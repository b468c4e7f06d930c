/*
 * Hands the dinner record from the server to the lead hero's dinner subject, and drops it if there
 * is none.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/banquet_subject.h"

namespace Hollowmere {

void ProcessPacket_FlushDinner(TcpClient*, NetPacket_FlushDinner& packet) {
    if (const auto dinner = heroSubject<QVDinnerSubject>()) dinner->FlushRecord(packet);
}

} // namespace Hollowmere
