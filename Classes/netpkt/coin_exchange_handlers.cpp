/*
 * Tells the lead hero's QVYearnHometown about an exchange, turning the second number into a yes or
 * no where only 0 means no.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/coin_exchange_subject.h"

namespace Hollowmere {

void ProcessPacket_YearnHometown(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto hometown = heroSubject<QVYearnHometown>())
        hometown->OnExchanged(uint32_t(packet.first), packet.second != 0);
}

} // namespace Hollowmere
