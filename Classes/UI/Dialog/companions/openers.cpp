#include "Classes/UI/Dialog/companions/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openBuddyExchangeDialog(const std::vector<_GUID>* offered) {
    return with(getBuddyExchangeLayer(), [&](auto& exchange) {
        if (exchange.setBuddies(offered)) show(exchange, Fullscreen, kNoCorner, Guided);
    });
}

bool DialogCatalogue::openFoodsDialog(int tab) {
    return with(getFoodsLayer(), [&](auto& foods) {
        show(foods, Fullscreen, kNoCorner, Unguided);
        if (tab >= 0) foods.SwitchTab(tab);
    });
}

} // namespace Hollowmere
