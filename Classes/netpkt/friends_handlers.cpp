// Friends and the black list

#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/subject/friends_subject.h"

namespace Hollowmere {

// The name alone selects the entry to delete, just as it identifies the entry in the update below.
void ProcessPacket_DeleteSociety(TcpClient*, NetPacket_String& packet) {
    if (const auto society = heroSubject<QVSocietySubject>()) society->DelSociety(packet.text);
}

// The braced values are matched by position, not by name, so their order must follow that of the
// type AddSociety takes.
void ProcessPacket_UpdateSociety(TcpClient*, NetPacket_UpdateSociety& packet) {
    if (const auto society = heroSubject<QVSocietySubject>())
        society->AddSociety(packet.name, {uint32_t(packet.value), packet.level, packet.look,
                                          packet.homeLevel, packet.flags});
}

} // namespace Hollowmere
