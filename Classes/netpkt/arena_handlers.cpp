// The arena and the rankings

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/rankings/new_top_list_layer.h"
#include "Classes/UI/Dialog/rankings/top_list_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/arena_subject.h"

namespace Hollowmere {

// Without the hero's arena subject the packet is dropped, here and in the two handlers below.
void ProcessPacket_AthleticsRecord(TcpClient*, NetPacket_AthleticsRecord& packet) {
    if (const auto arena = heroSubject<QVAthleticsSubject>()) arena->FlushRecord(packet);
}

void ProcessPacket_AthleticsForward(TcpClient*, NetPacket_AthleticsForward& packet) {
    if (const auto arena = heroSubject<QVAthleticsSubject>()) arena->FlushForward(packet);
}

void ProcessPacket_AthleticsHistory(TcpClient*, NetPacket_AthleticsHistory& packet) {
    if (const auto arena = heroSubject<QVAthleticsSubject>()) arena->FlushHistory(packet);
}

/** Ignored while the rankings are closed. */
void ProcessPacket_TopList(TcpClient*, NetPacket_TopList& packet) {
    // Nothing is kept for later: a list that arrives without a main screen is lost.
    CMainGameLayer* display = mainScreen();
    if (!display) return;
    // Both layers are tried, one after the other and without an else, so the packet fills each of
    // them that is there. They take the same record, and a change to its fields affects both.
    if (NewTopListLayer* rankings = display->getNewTopListLayer(true)) rankings->SetTopList(packet);
    if (TopListLayer* rankings = display->getTopListLayer(true)) rankings->SetTopList(packet);
}

} // namespace Hollowmere
