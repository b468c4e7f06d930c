#include "Classes/UI/Dialog/gifts/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/world.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

bool DialogCatalogue::openActivityListDialog(const char* name, int kind) {
    return with(getActivityListLayer(), [&](auto& activities) {
        if (const auto owner = GameWorld::shared()->get_LeadPlayer()) owner->ServerSimpleInfo();
        if ((name && *name) || kind) activities.openLater(name, kind);
        show(activities, Fullscreen, kNoCorner, Unguided);
    });
}

void DialogCatalogue::btnLoginAwardCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getLoginAwardLayer(),
         [&](auto& award) { show(award, Centred, kDefaultCorners, Unguided); });
}

void DialogCatalogue::btnTotalLoginAwardCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getTotalLoginAwardLayer(),
         [&](auto& award) { show(award, Centred, kDefaultCorners, Unguided); });
}

} // namespace Hollowmere
