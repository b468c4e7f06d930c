// The hour in which players rob each other of souls

#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/to_subject.h"

namespace Hollowmere {

void ProcessPacket_RobSoulFlushList(TcpClient*, NetPacket_RobSoulFlushList&) {
    DropWithoutDialog("RobSoulFlushList");
}

void ProcessPacket_RobSoulFlushInfo(TcpClient*, NetPacket_RobSoulFlushInfo&) {
    DropWithoutDialog("RobSoulFlushInfo");
}

void ProcessPacket_RobSoulAdd(TcpClient*, NetPacket_Int&) {
    DropWithoutDialog("RobSoulAdd");
}

void ProcessPacket_RobSoulFightFail(TcpClient*, NetPacket_IntString&) {
    DropWithoutDialog("RobSoulFightFail");
}

void ProcessPacket_RobSoulStart(TcpClient*, NetPacket_Int&) {
    DropWithoutDialog("RobSoulStart");
}

void ProcessPacket_RobSoulAward(TcpClient*, NetPacket_RobSoulCircleAward&) {
    DropWithoutDialog("RobSoulAward");
}

void ProcessPacket_FlushChallenge(TcpClient*, NetPacket_RobSoulFlushChallenge&) {
    DropWithoutDialog("FlushChallenge");
}

void ProcessPacket_FlushFight(TcpClient*, NetPacket_IntInt&) {
    DropWithoutDialog("FlushFight");
}

void ProcessPacket_RobSoulOtherFightInfo(TcpClient*, NetPacket_IntStringString&) {
    DropWithoutDialog("RobSoulOtherFightInfo");
}

void ProcessPacket_RobSoulTopOne(TcpClient*, NetPacket_IntString&) {
    DropWithoutDialog("RobSoulTopOne");
}

void ProcessPacket_RobSoulSyncFightChance(TcpClient*, NetPacket_Int&) {
    DropWithoutDialog("RobSoulSyncFightChance");
}

void ProcessPacket_RobSoulNotice(TcpClient*, NetPacket_String&) {
    DropWithoutDialog("RobSoulNotice");
}

} // namespace Hollowmere
