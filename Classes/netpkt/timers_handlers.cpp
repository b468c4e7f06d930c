/*
 * Hands a timer's new value to the hero's QVTimePoolSubject; the first number picks the timer, the
 * second is its value.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/timers_subject.h"

namespace Hollowmere {

void ProcessPacket_TimerSecsChg(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto timers = heroSubject<QVTimePoolSubject>())
        timers->OnServerSynch(TimePoolClassify(packet.first), packet.second);
}

} // namespace Hollowmere
