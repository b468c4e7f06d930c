// Banquet, hell road, sky lamps and battles with a friend

#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/dinner_subject.h"
#include "Classes/subject/friend_battle_subject.h"
#include "Classes/subject/hellroad_subject.h"
#include "Classes/subject/skylamp_subject.h"

namespace Hollowmere {

// The subject is looked up for each message, as in the other handlers here, and the record is
// dropped if the hero has none. Nothing is kept for a subject that appears later.
void ProcessPacket_FlushDinner(TcpClient*, NetPacket_FlushDinner& packet) {
    if (const auto dinner = heroSubject<QVDinnerSubject>()) dinner->FlushRecord(packet);
}

void ProcessPacket_FlushHellroad(TcpClient*, NetPacket_FlushHellroad& packet) {
    if (const auto road = heroSubject<QVHellroadSubject>()) road->FlushHurdles(packet);
}

// Cards and remaining time come in separate messages, and each is passed on without waiting for
// the other.
void ProcessPacket_SkylampSynchCard(TcpClient*, NetPacket_SkylampCard& packet) {
    if (const auto lamps = heroSubject<QVSkylampSubject>()) lamps->FlushCard(packet);
}

void ProcessPacket_SkylampSynchLeftTime(TcpClient*, NetPacket_Int& packet) {
    if (const auto lamps = heroSubject<QVSkylampSubject>()) lamps->FlushLeftTime(packet);
}

// This and the next two messages all go to QVFriendBattle, which keeps the list, the progress and
// the assistance together.
void ProcessPacket_FriendBattleFlush(TcpClient*, NetPacket_FriendBattle_FlushFriends& packet) {
    if (const auto battles = heroSubject<QVFriendBattle>()) battles->FlushFriends(packet);
}

void ProcessPacket_FriendBattleSynch(TcpClient*, NetPacket_FriendBattle_SynchPassed& packet) {
    if (const auto battles = heroSubject<QVFriendBattle>()) battles->SynchPassed(packet);
}

// Unlike its neighbours, it passes the bare number and not the record.
void ProcessPacket_FriendBattleAssist(TcpClient*, NetPacket_Int& packet) {
    if (const auto battles = heroSubject<QVFriendBattle>()) battles->FlushAssist(packet.value);
}

} // namespace Hollowmere
