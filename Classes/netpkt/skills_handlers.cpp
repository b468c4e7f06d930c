/*
 * Hands the two numbers of a skill message to the hero's QVSkillSubject, the second as 8 bits, or
 * drops them without one.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/skills_subject.h"

namespace Hollowmere {

void ProcessPacket_SkillUpLev(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto skills = heroSubject<QVSkillSubject>())
        skills->ChangeSkill(packet.first, uint8_t(packet.second));
}

} // namespace Hollowmere
