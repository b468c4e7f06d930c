#include "Classes/UI/Dialog/gifts/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

bool DialogCatalogue::openActivityListDialog(const char* name, int kind) {
    return with(getActivityListLayer(), [&](auto& activities) {
        if (const auto owner = leadHero()) owner->ServerSimpleInfo();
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

void DialogCatalogue::showGiftMarks() {
    with(getActivityListLayer(true), [](auto& activities) { activities.VisibleBtnAnima(); });
}

// The treasure bowl hears of these also while it is closed.

void DialogCatalogue::showTreasureReturn(int ingots) {
    with(getNewbieActivityTreasureBowlLayer(), [&](auto& bowl) {
        bowl.ChangeNumbers(ingots);
        bowl.PlayAnimation();
    });
}

void DialogCatalogue::showTreasureTime() {
    with(getNewbieActivityTreasureBowlLayer(true), [](auto& bowl) { bowl.RefreshTime(); });
}

void DialogCatalogue::showTreasureRecords(const XString& records) {
    with(getNewbieActivityTreasureBowlLayer(true),
         [&](auto& bowl) { bowl.RefreshRecord(records); });
}

void DialogCatalogue::showTreasureRecord(const XString& winner, int ingots) {
    with(getNewbieActivityTreasureBowlLayer(true), [&](auto& bowl) {
        if (bowl.visible()) bowl.InsertNewRecord(winner, ingots);
    });
}

} // namespace Hollowmere
