/*
 * Applies the server's messages about the treasure bowl to the lead hero and to the main screen.
 * Amounts and the end time are stored in the hero, while the records go straight to the screen.
 * Hero and screen are looked up anew for each message and either may be missing, so one can be
 * updated without the other.
 */
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "engine/clock.h"

namespace Hollowmere {

// The first number is stored even when there is no main screen; the second goes to the screen
// alone.
void ProcessPacket_NewbieActivity_ChargeReturn(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto hero = leadHero()) hero->NewbieCharge = uint32_t(packet.first);
    CMainGameLayer* display = mainScreen();
    if (!display || !display->showTreasureReturn(packet.second)) return;
    // The animation of the coins shows the prize.
    if (auto* layer = CMainGameFuncLayer::shared()) layer->changes().hideNext(ValueIcon_GoldIngots);
}

void ProcessPacket_NewbieActivity_BuyGoods(TcpClient*, NetPacket_Int& packet) {
    if (const auto hero = leadHero()) hero->NewbieGoods = packet.value;
}

void ProcessPacket_NewbieActivity_TimeLastSecs(TcpClient*, NetPacket_Int& packet) {
    // The message holds the seconds left, but the hero keeps the moment of the end: at clock 1000,
    // 60 seconds are stored as 1060. Zero is stored as 0, not as the current time.
    const auto now = uint32_t(pane::Clock::seconds());
    if (const auto hero = leadHero())
        hero->NewbieEndTime = packet.value ? now + uint32_t(packet.value) : 0;
    CMainGameLayer* display = mainScreen();
    if (!display) return;
    display->showTreasureTime();
    if (packet.value != 0) return;
    if (MainFuncBtn* button = display->findButton(buttonOf(Feature::TreasureBowl)))
        button->setValid(false);
    // Runs after the button has become invalid, so that the arrangement already finds it in that
    // state.
    display->arrangeFunctions();
}

void ProcessPacket_NewbieActivity_ChargeRecord(TcpClient*, NetPacket_String& packet) {
    if (CMainGameLayer* display = mainScreen()) display->showTreasureRecords(packet.text);
}

void ProcessPacket_NewbieActivity_ChargeSingleRecord(TcpClient*, NetPacket_IntString& packet) {
    if (CMainGameLayer* display = mainScreen())
        display->showTreasureRecord(packet.text, packet.value);
}

} // namespace Hollowmere
