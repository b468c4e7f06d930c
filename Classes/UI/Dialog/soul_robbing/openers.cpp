/*
 * Opens the soul-robbing screen while the event runs, and otherwise only tells its hours. The
 * screen requests its own data when it is shown.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/soul_robbing/rob_soul_layer.h"
#include "Classes/application/messages.h"
#include "Classes/att/event_hours.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::btnScdRobSoul(pane::Object*) {
    if (!RobSoulOpen) {
        refuse(TellHours("RobSoul", TR("争夺魂能活动每天12:30和晚上22:00开启")));
        return;
    }
    if (auto* souls = getRobSoulLayer()) show(*souls, Fullscreen, kTools | kSideToolBar, Guided);
}

} // namespace Hollowmere
