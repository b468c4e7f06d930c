// What makes the hero stronger at home: life souls, the cemetery, the training of a buddy

#include "Classes/UI/Dialog/home_souls/life_soul_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/to_subject.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

// The text and the number variant of the cemetery packets end in the same method of the home
// subject. Here the packet's number is the event, and 0 stands in for the number that this variant
// doesn't carry.
void ProcessPacket_HomeCemeteryStr(TcpClient*, NetPacket_IntString& packet) {
    if (const auto home = ShortcutOf(&HeroSubjects::get_Home))
        home->OnCemeterySynchClientData(HomeFuncEvent(packet.value), 0, packet.text);
}

// Here the first number is the event and the second its value; the text stays empty.
void ProcessPacket_HomeCemeteryInt(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto home = ShortcutOf(&HeroSubjects::get_Home))
        home->OnCemeterySynchClientData(HomeFuncEvent(packet.first), packet.second, {});
}

void ProcessPacket_LifeSoulLevExp(TcpClient*, NetPacket_LifeSoulLevExp& packet) {
    if (const auto home = ShortcutOf(&HeroSubjects::get_Home))
        home->LifeSoul_SetLevExp(home->Owner->get_EquipableUnit(unsigned(packet.unit)), packet.soul,
                                 packet.level, packet.experience);
}

/** Who has closed the reels meanwhile sees what there is the next time. */
void ProcessPacket_LifeSoulPushTimes(TcpClient*, NetPacket_LifeSoulPushTimes& packet) {
    // The results are handed over only if the main layer, the home subject and the dialog all
    // exist; otherwise this packet has no effect.
    CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer();
    CHomeLifeSoulLayer* dialog =
        display && ShortcutOf(&HeroSubjects::get_Home) ? display->getLifeSoulLayer(true) : nullptr;
    if (dialog) dialog->Push20Times(packet);
}

void ProcessPacket_BuddyTrain(TcpClient*, NetPacket_BuddyTrain& packet) {
    // On the wire the buddy comes last, but the subject takes it first, before the rows of cost
    // and time.
    if (const auto home = ShortcutOf(&HeroSubjects::get_Home))
        home->BuddyTrain_OnStarted(packet.buddy, packet.costRow, packet.timeRow);
}

} // namespace Hollowmere
