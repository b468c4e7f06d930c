#include "Classes/UI/Dialog/companions/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/buddy_rank_subject.h"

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

void DialogCatalogue::takeBuddySalary() {
    if (const auto rank = heroSubject<QVBuddyRankSubject>()) rank->DoAward();
}

} // namespace Hollowmere
