// Friends and the black list

#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/netpkt/to_subject.h"
#include "Classes/subject/society_subject.h"

namespace Hollowmere {

// The name alone identifies the entry to remove.
void ProcessPacket_DeleteSociety(TcpClient*, NetPacket_String& packet) {
    if (const auto society = ShortcutOf(&HeroSubjects::get_Society))
        society->DelSociety(packet.text);
}

void ProcessPacket_UpdateSociety(TcpClient*, NetPacket_UpdateSociety& packet) {
    // Here homeLevel comes before flags, while the record has them the other way round. Both are
    // uint8_t, so the compiler would not notice a swap.
    if (const auto society = ShortcutOf(&HeroSubjects::get_Society))
        society->AddSociety(packet.name, {uint32_t(packet.value), packet.level, packet.look,
                                          packet.homeLevel, packet.flags});
}

} // namespace Hollowmere
