// The home: buildings, farm, kitchen

#include "Classes/UI/Dialog/home/kitchen_rob_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/subject/home_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

void ProcessPacket_HomeFuncLevup(TcpClient*, NetPacket_Int& packet) {
    if (const auto home = heroSubject<QVHomeSubject>()) home->UpLev_HomeFunc(packet.value);
}

void ProcessPacket_HomeFuncEvent(TcpClient*, NetPacket_4Int& packet) {
    // The wire order differs from the order of the call: the values {e, 5, 1, 7} become event e
    // with 5 and 7, changed silently. A flag other than 1, 0 included, counts as shown.
    const auto [event, value, flag, second] = packet.values;
    if (const auto home = heroSubject<QVHomeSubject>())
        home->OnSynchClientData(HomeFuncEvent(event), uint32_t(value), uint32_t(second),
                                flag == 1 ? ValueChanged_Silent : ValueChanged_Shown);
}

void ProcessPacket_FeedChicken(TcpClient*, NetPacket_IntString& packet) {
    if (const auto home = heroSubject<QVHomeSubject>())
        home->AddFeedName(packet.text, packet.value);
}

// Shares the entry point of the general home events, with the field in the place of the first
// number. The record has no flag for silence, so the change is passed as shown.
void ProcessPacket_HomeFarmland(TcpClient*, NetPacket_HomeFarmland& packet) {
    if (const auto home = heroSubject<QVHomeSubject>())
        home->OnSynchClientData(HomeFuncEvent(packet.operation), packet.field, packet.value,
                                ValueChanged_Shown);
}

void ProcessPacket_FoodMaterialChg(TcpClient*, NetPacket_4Int& packet) {
    // The binding has to name all four numbers, although the last isn't used. The third is cast
    // directly to the kind of change, not compared with 1 as in the handler of home events.
    const auto [material, amount, event, unused] = packet.values;
    if (const auto home = heroSubject<QVHomeSubject>())
        home->ChgFoodMaterialAmount(material, uint32_t(amount), ValueChangedEvent(event));
}

void ProcessPacket_KitchenRobInfo(TcpClient*, NetPacket_IntIntString& packet) {
    // The position is the material's number on the wire, from 0 for water to 4 for meat.
    // Food_Count must not exceed these five entries, because it is the bound that the handler
    // checks.
    static constexpr const char* kMaterials[] = {"食材<水>", "食材<米>", "食材<菜>", "食材<鱼>",
                                                 "食材<肉>"};
    if (packet.first < 0 || packet.first >= Food_Count || packet.text.IsEmpty()) return;
    // The material is translated by itself and then inserted. A translation of the sentence must
    // keep the order of name, number and material, since the arguments follow the placeholders.
    inform(PYX::FormatTranslated("【%s】成功掠夺了你的恶食坊，抢走了%d个%s", packet.text.c_str(),
                                 packet.second, TR(kMaterials[packet.first])),
           5);
}

void ProcessPacket_KitchenRobUnitList(TcpClient*, NetPacket_KitchenRobUnitList& packet) {
    if (CMainGameLayer* display = mainScreen())
        if (auto* raids = display->getKitchenRobLayer(true)) raids->FillTargetUnitList(packet);
}

} // namespace Hollowmere
