// The bosses that all players fight together

#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/to_subject.h"
#include "Classes/subject/global_boss_subject.h"

namespace Hollowmere {

// The subject is looked up by type and name for each packet and not kept between packets. While
// there is none, the packet has no effect on it; this holds for the other handlers here too.
void ProcessPacket_GlobalBossStart(TcpClient*, NetPacket_Int& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss"))
        boss->FlushState(packet.value);
}

void ProcessPacket_GlobalBossInfo(TcpClient*, NetPacket_GlobalBoss_Info& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushInfo(packet);
}

// The number and the text stay together in the record, which the subject takes apart itself.
void ProcessPacket_GlobalBossAdd(TcpClient*, NetPacket_IntString& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushAdd(packet);
}

// The hero's own addition has no text, so it comes as a bare number and has its own entry point in
// the subject.
void ProcessPacket_GlobalBossSelfAdd(TcpClient*, NetPacket_Int& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushSelfAdd(packet);
}

void ProcessPacket_GlobalBossAward(TcpClient*, NetPacket_GlobalBoss_Award& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss"))
        boss->FlushRevive(packet.reviveSeconds);
    // Outside the condition above, so it runs with or without a subject.
    DropWithoutDialog("GlobalBossAward");
}

void ProcessPacket_GlobalBossGuild(TcpClient*, NetPacket_GlobalBoss_Guild& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushGuild(packet);
}

// The packet has no body; the zero goes through the same call that takes the seconds from the
// award, so both set one and the same revive time.
void ProcessPacket_GlobalBossRevive(TcpClient*, NetPacket_Null&) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushRevive(0);
}

void ProcessPacket_GlobalBossCircle(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushCircle(packet);
}

// The packet gives no reason for the failure, so the subject learns only that it happened.
void ProcessPacket_GlobalBossAddFail(TcpClient*, NetPacket_Null&) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushAddFailed();
}

void ProcessPacket_GlobalBossHero(TcpClient*, NetPacket_GlobalBoss_Hero& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushHero(packet);
}

// The hero's own record differs in type from the one in the handler above, so the two are passed
// on separately; the guild packets are split in the same way.
void ProcessPacket_GlobalBossSelfHero(TcpClient*, NetPacket_GlobalBoss_SelfHero& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss")) boss->FlushSelfHero(packet);
}

void ProcessPacket_GlobalBossSelfGuild(TcpClient*, NetPacket_GlobalBoss_SelfGuild& packet) {
    if (const auto boss = SubjectOf<QVGlobalBossSubject>("GlobalBoss"))
        boss->FlushSelfGuild(packet);
}

} // namespace Hollowmere
