/*
 * Tells the hero's QVHomeSubject that a buddy's training has started, with the chosen cost and
 * time rows, or drops the message without one.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

void ProcessPacket_BuddyTrain(TcpClient*, NetPacket_BuddyTrain& packet) {
    if (const auto home = heroSubject<QVHomeSubject>())
        home->BuddyTrain_OnStarted(packet.buddy, packet.costRow, packet.timeRow);
}

} // namespace Hollowmere
