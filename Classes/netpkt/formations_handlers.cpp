/*
 * Applies the server's formation changes to the hero's formation subject, and ignores them while
 * there is none. Joining and leaving first turn the formation number into a unit through the
 * subject's own query.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/formations_subject.h"

namespace Hollowmere {

void ProcessPacket_ChooseFormation(TcpClient*, NetPacket_Int& packet) {
    if (const auto formations = heroSubject<QVFormationSubject>())
        formations->SetBattleUnit(uint32_t(packet.value));
}

/** The second number contains the slot in its low half and the unit in its high half. */
void ProcessPacket_JoinFormation(TcpClient*, NetPacket_IntInt& packet) {
    const auto formations = heroSubject<QVFormationSubject>();
    if (!formations) return;
    // Unsigned, so that the shift below brings in zeros: 0x00020003 gives slot 3 and unit 2, and
    // 0xFFFF0001 gives unit 65535, not -1.
    const auto place = uint32_t(packet.second);
    formations->JoinSlot(formations->QueryUnit(uint32_t(packet.first)), place & 0xFFFF,
                         place >> 16);
}

void ProcessPacket_LeaveFormation(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto formations = heroSubject<QVFormationSubject>())
        formations->LeaveSlot(formations->QueryUnit(uint32_t(packet.first)),
                              uint32_t(packet.second));
}

void ProcessPacket_AddFormation(TcpClient*, NetPacket_Int& packet) {
    const auto formations = heroSubject<QVFormationSubject>();
    if (!formations) return;
    // The number is looked up in the attribute table first; one without a record there adds
    // nothing.
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(uint32_t(packet.value));
    if (record) formations->AddUnit(record->Guid);
}

} // namespace Hollowmere
