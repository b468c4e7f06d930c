/*
 * Passes the number of a salary message to the lead hero's buddy rank subject, if there is one.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/buddy_rank_subject.h"

namespace Hollowmere {

void ProcessPacket_BuddyRankAward(TcpClient*, NetPacket_Int& packet) {
    if (const auto rank = heroSubject<QVBuddyRankSubject>()) rank->OnSalary(packet.value);
}

} // namespace Hollowmere
