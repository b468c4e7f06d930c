/*
 * Forwards the two experience packets to the hero's subject and drops them while there is none.
 * The signed wire numbers are cast to unsigned, so negative ones would arrive as huge amounts.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/experience_subject.h"

namespace Hollowmere {

void ProcessPacket_AccumulateExpGather(TcpClient*, NetPacket_Int64& packet) {
    if (const auto experience = heroSubject<QVAccumulateExperience>())
        experience->OnGathered(uint64_t(packet.value));
}

void ProcessPacket_AccumulateExpOdd(TcpClient*, NetPacket_Int& packet) {
    if (const auto experience = heroSubject<QVAccumulateExperience>())
        experience->OnOddChanged(uint32_t(packet.value));
}

} // namespace Hollowmere
