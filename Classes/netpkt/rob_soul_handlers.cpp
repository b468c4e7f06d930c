// The hour in which players rob each other of souls

#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/dialogs.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/to_subject.h"
#include "Classes/subject/event_mark.h"
#include "framework/translation.h"

namespace Hollowmere {

// Apart from ProcessPacket_RobSoulStart, the handlers here leave their records unread and only log
// the name of the message, so the player sees nothing of them.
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

// The number in the packet is the state of the event. It picks a chat line and then sets
// RobSoulOpen and the event mark: 1 announces that the event is running and opens it, while 2 and
// 3 announce its end or its cancellation and close it.
void ProcessPacket_RobSoulStart(TcpClient*, NetPacket_Int& packet) {
    constexpr int kButton = 5302;
    enum State { kPreparing = 0, kRunning = 1 };
    // Indexed by the number in the packet, so the order is fixed: the first two match State, 2 is
    // the end, and 3 says that too few players came.
    static constexpr const char* kLines[] = {"争夺魂能准备开始", "争夺魂能进行中", "争夺魂能结束",
                                             "由于人数太少争夺魂能无法开放"};
    CMainGameLayer* screen = GameDialogs::shared()->get_MainGameLayer();
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    if (!screen || !hero) return;
    // A number outside 0 to 3 has no line and prints nothing, but the steps below still run for
    // it.
    if (packet.value >= 0 && size_t(packet.value) < std::size(kLines))
        hero->Chat_receivedNewMsg({.type = Chat_System, .text = TR(kLines[packet.value])});
    // A missing child stays null in the cast and a node of another type becomes null, so one test
    // covers both.
    const auto* button = dynamic_cast<MainFuncBtn*>(NodeUtil::getDeepChildByTag(screen, kButton));
    if (!button || !button->getValid()) return;
    screen->RobSoulOpen = packet.value <= kRunning;
    ShowEventState(Mark_RobSoul, screen->RobSoulOpen);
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
