#include "Classes/UI/Dialog/home/dialogs.h"

#include "Classes/UI/Dialog/banquet/dialogs.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/subject/home_subject.h"

namespace Hollowmere {

bool DialogCatalogue::openFarmDialog(HomeFuncClassify page) {
    return with(getFarmLayer(), [&](auto& farm) {
        show(farm, Fullscreen, kChatAndTools, Unguided);
        if (page == HomeFunc_Fields)
            farm.openFarmlandDialog();
        else if (page == HomeFunc_Hunting)
            farm.openHuntDialog();
        else if (page == HomeFunc_Fishing)
            farm.OpenFishDialog();
        else
            display().openNewbieGuidLayer(&farm, true, 0, 0);
    });
}

bool DialogCatalogue::openKitchenDialog(unsigned recipe) {
    return with(getKitchenLayer(), [&](auto& kitchen) {
        kitchen.setRecipe(recipe);
        show(kitchen, Fullscreen, kTools, Guided);
    });
}

void DialogCatalogue::SetCokeAnimate(bool visible) {
    with(getDungeonBanquet(), [&](auto& banquet) { banquet.SetAnimateVisible(visible); });
    with(getFarmLayer(), [&](auto& farm) { farm.SetFarmAnimateVisible(visible); });
}

void DialogCatalogue::btnScdbtnhometownCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getCoinExchangeLayer(), [&](auto& exchange) {
        exchange.setData();
        show(exchange, Centred, kDefaultCorners, Guided);
    });
}

} // namespace Hollowmere
