/*
 * Hands the friend battle packets to the hero's subject: the friends on offer, the battles already
 * passed and the assist number. The handlers keep no state and look the subject up for each
 * packet, which is dropped if there is none.
 */
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/friend_battles_subject.h"

namespace Hollowmere {

void ProcessPacket_FriendBattleFlush(TcpClient*, NetPacket_FriendBattle_FlushFriends& packet) {
    if (const auto battles = heroSubject<QVFriendBattle>()) battles->FlushFriends(packet);
}

void ProcessPacket_FriendBattleSynch(TcpClient*, NetPacket_FriendBattle_SynchPassed& packet) {
    if (const auto battles = heroSubject<QVFriendBattle>()) battles->SynchPassed(packet);
}

void ProcessPacket_FriendBattleAssist(TcpClient*, NetPacket_Int& packet) {
    if (const auto battles = heroSubject<QVFriendBattle>()) battles->FlushAssist(packet.value);
}

} // namespace Hollowmere
