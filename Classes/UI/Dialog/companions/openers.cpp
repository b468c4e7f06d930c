#include "Classes/UI/Dialog/companions/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::openBuddyExchangeDialog(const std::vector<_GUID>* offered) {
    with(getBuddyExchangeLayer(), [&](auto& exchange) {
        if (exchange.setBuddies(offered)) show(exchange, Fullscreen, kNoCorner, Guided);
    });
}

void DialogCatalogue::openFoodsDialog(int tab) {
    with(getFoodsLayer(), [&](auto& foods) {
        show(foods, Fullscreen, kNoCorner, Unguided);
        if (tab >= 0) foods.SwitchTab(tab);
    });
}

} // namespace Hollowmere
