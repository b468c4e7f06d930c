/*
 * Sends both forms of cemetery news, with a text or with a number, to one method of the lead
 * hero's home subject.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

void ProcessPacket_HomeCemeteryStr(TcpClient*, NetPacket_IntString& packet) {
    if (const auto home = heroSubject<QVHomeSubject>())
        home->OnCemeterySynchClientData(HomeFuncEvent(packet.value), 0, packet.text);
}

// The unused text stays empty, as the number is 0 in the other handler.
void ProcessPacket_HomeCemeteryInt(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto home = heroSubject<QVHomeSubject>())
        home->OnCemeterySynchClientData(HomeFuncEvent(packet.first), packet.second, {});
}

} // namespace Hollowmere
