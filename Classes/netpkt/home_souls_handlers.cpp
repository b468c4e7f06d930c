/*
 * Passes the server's answers about life souls to the home subject, which keeps levels, experience
 * and the count of paid pulls, and hands the results of pulls to the dialog if there is one.
 */
#include "Classes/UI/Dialog/home_souls/life_soul_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

void ProcessPacket_LifeSoulLevExp(TcpClient*, NetPacket_LifeSoulLevExp& packet) {
    if (const auto home = heroSubject<QVHomeSubject>())
        home->LifeSoul_SetLevExp(home->Owner->get_EquipableUnit(unsigned(packet.unit)), packet.soul,
                                 packet.level, packet.experience);
}

/** If the player has closed the dialog meanwhile, it shows the new state when it opens again. */
void ProcessPacket_LifeSoulPushTimes(TcpClient*, NetPacket_LifeSoulPushTimes& packet) {
    const auto home = heroSubject<QVHomeSubject>();
    CMainGameLayer* display = mainScreen();
    // Stored before the dialog is looked up, so the count is kept even without a main screen, and
    // the dialog already finds the new one when it shows the results.
    if (home) home->LifeSouls.PaidPulls = packet.paidPulls;
    CHomeLifeSoulLayer* dialog = home && display ? display->getLifeSoulLayer(true) : nullptr;
    if (dialog) dialog->Push20Times(packet);
}

} // namespace Hollowmere
