/*
 * Feeds the three kinds of daily mission news, all missions, a single one and an award, to the
 * lead hero's subject for them, and drops them while there is none.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/daily_missions_subject.h"

namespace Hollowmere {

void ProcessPacket_MissionDaily_FlushAll(TcpClient*, NetPacket_MissionDaily_FlushAll& packet) {
    if (const auto missions = heroSubject<QVMissionDailySubject>()) missions->FlushAll(packet);
}

// The pair is passed on as it came.
void ProcessPacket_MissionDaily_FlushSingle(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto missions = heroSubject<QVMissionDailySubject>()) missions->FlushSingle(packet);
}

void ProcessPacket_MissionDaily_FlushAward(TcpClient*, NetPacket_MissionDaily_Award& packet) {
    if (const auto missions = heroSubject<QVMissionDailySubject>()) missions->FlushAward(packet);
}

} // namespace Hollowmere
