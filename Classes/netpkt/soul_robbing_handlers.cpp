// Soul robbing: a scheduled event in which players rob each other of souls.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/soul_robbing/rob_soul_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/screen_marks.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/rules/features.h"
#include "framework/translation.h"

namespace Hollowmere {

/** Null while the dialog is closed: these messages only concern the dialog. */
static RobSoulLayer* existingDialog() {
    // Looked up anew for each message and not kept, so that a dialog closed in the meantime is
    // never used. Without the main screen there is no dialog either.
    CMainGameLayer* screen = mainScreen();
    return screen ? screen->getRobSoulLayer(true) : nullptr;
}

// Like most handlers here, it drops its record while the dialog is closed. Only the award and the
// start of the event have an effect without it.
void ProcessPacket_RobSoulFlushList(TcpClient*, NetPacket_RobSoulFlushList& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->Flush(packet);
}

void ProcessPacket_RobSoulFlushInfo(TcpClient*, NetPacket_RobSoulFlushInfo& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->FlushInfo(packet);
}

void ProcessPacket_RobSoulAdd(TcpClient*, NetPacket_Int& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->AddResult(packet);
}

void ProcessPacket_RobSoulFightFail(TcpClient*, NetPacket_IntString& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->SetFightFail(packet);
}

// An open dialog shows the award itself; otherwise a short message explains it, so the player
// learns of it either way.
void ProcessPacket_RobSoulAward(TcpClient*, NetPacket_RobSoulCircleAward& packet) {
    if (RobSoulLayer* dialog = existingDialog())
        dialog->SetAward(packet);
    else // who has left still defends his souls, and wonders what he is paid for
        inform(TR("来抢魂能的，被你们打跑了"));
}

void ProcessPacket_FlushChallenge(TcpClient*, NetPacket_RobSoulFlushChallenge& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->FlushChallenge(packet);
}

void ProcessPacket_FlushFight(TcpClient*, NetPacket_IntInt& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->FlushFight(packet);
}

void ProcessPacket_RobSoulOtherFightInfo(TcpClient*, NetPacket_IntStringString& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->SetOtherFightInfo(packet);
}

void ProcessPacket_RobSoulTopOne(TcpClient*, NetPacket_IntString& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->SetTopOne(packet);
}

void ProcessPacket_RobSoulSyncFightChance(TcpClient*, NetPacket_Int& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->SetFightChance(packet);
}

void ProcessPacket_RobSoulNotice(TcpClient*, NetPacket_String& packet) {
    if (RobSoulLayer* dialog = existingDialog()) dialog->setPrize(packet.text);
}

// The number in the packet is the state: 0 and 1 open the event, 2 and 3 close it. The chat line,
// the dialog, the flag and the button's mark follow in this order, and a missing dialog or button
// only skips its own step.
void ProcessPacket_RobSoulStart(TcpClient*, NetPacket_Int& packet) {
    enum State { kPreparing = 0, kRunning = 1, kOver = 2 };
    // The number in the packet is the index, so the order must stay: 3, for too few players, has a
    // line but no name in State.
    static constexpr const char* kLines[] = {"争夺魂能准备开始", "争夺魂能进行中", "争夺魂能结束",
                                             "由于人数太少争夺魂能无法开放"};
    CMainGameLayer* screen = mainScreen();
    const auto hero = leadHero();
    if (!screen || !hero) return;
    // A player who comes after the end has not seen the event.
    if (packet.value == kOver && !screen->RobSoulOpen) return;
    // Numbers without a line print nothing but still reach the flag below.
    if (packet.value >= 0 && size_t(packet.value) < std::size(kLines))
        hero->Chat_receivedNewMsg({.type = Chat_System, .text = TR(kLines[packet.value])});
    RobSoulLayer* dialog = screen->getRobSoulLayer(true);
    // Only the regular end is shown in the dialog; a cancellation appears just in the chat.
    if (dialog && packet.value == kOver) dialog->showOver();
    screen->RobSoulOpen = packet.value <= kRunning; // for a button that opens later
    const MainFuncBtn* button = screen->findButton(buttonOf(Feature::SoulRobbing));
    // The mark needs a valid button, while the flag above is set without one.
    if (button && button->getValid()) ShowEventState(Mark_RobSoul, screen->RobSoulOpen);
}

} // namespace Hollowmere
