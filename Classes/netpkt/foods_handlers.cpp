#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/subject/foods_subject.h"

namespace Hollowmere {

// The unit arrives as a number and is looked up through the subject's owner, so the count is set
// on that hero's own unit.
void ProcessPacket_EatFoods(TcpClient*, NetPacket_EatFoods& packet) {
    if (const auto foods = heroSubject<QVFoodsSubject>())
        foods->SetEatCount(foods->Owner->get_EquipableUnit(unsigned(packet.unit)), packet.kind,
                           packet.index, packet.count);
}

} // namespace Hollowmere
