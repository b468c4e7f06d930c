/*
 * Opens the farm, kitchen and coin exchange dialogs and passes a display switch on to the banquet
 * and the farm. Each opener first fetches its dialog and gives up if there is none; the farm and
 * kitchen openers report this to the caller by returning false.
 */
#include "Classes/UI/Dialog/banquet/dungeon_banquet.h"
#include "Classes/UI/Dialog/home/coin_exchange_layer.h"
#include "Classes/UI/Dialog/home/farm_layer.h"
#include "Classes/UI/Dialog/home/kitchen_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

bool DialogCatalogue::openFarmDialog(HomeFuncClassify page) {
    auto* farm = getFarmLayer();
    if (!farm) return false;
    show(*farm, Fullscreen, kChatAndTools, Unguided);
    // The page is opened on a farm that is already shown. A page other than these three takes the
    // last branch, which opens the newbie guide for the farm.
    if (page == HomeFunc_Fields)
        farm->openFarmlandDialog();
    else if (page == HomeFunc_Hunting)
        farm->openHuntDialog();
    else if (page == HomeFunc_Fishing)
        farm->OpenFishDialog();
    else
        display().openNewbieGuidLayer(farm, true, 0, 0);
    return true;
}

bool DialogCatalogue::openKitchenDialog(unsigned recipe) {
    auto* kitchen = getKitchenLayer();
    if (!kitchen) return false;
    show(*kitchen, Fullscreen, kTools, Guided);
    kitchen->setRecipe(recipe); // the recipes are sorted when the page appears
    return true;
}

/** Dialogs that do not exist yet read the state when they are created. */
void DialogCatalogue::SetCokeAnimate(bool visible) {
    if (auto* banquet = getDungeonBanquet(true)) banquet->SetAnimateVisible(visible);
    if (auto* farm = getFarmLayer(true)) farm->SetFarmAnimateVisible(visible);
}

void DialogCatalogue::btnScdbtnhometownCallback(pane::Object*) {
    display().closeScdBtns(false);
    if (auto* exchange = getCoinExchangeLayer()) {
        // Here the data is filled in before the dialog is shown.
        exchange->setData();
        show(*exchange, Centred, kDefaultCorners, Guided);
    }
}

} // namespace Hollowmere
