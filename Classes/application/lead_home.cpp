/*
 * Chooses between three ways to say that a building is missing: a refusal, a text to read, or a
 * question whose yes opens the home.
 */
#include "Classes/application/lead_home.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/messages.h"
#include "Classes/application/world.h"
#include "Classes/rules/features.h"
#include "framework/translation.h"

namespace Hollowmere {

bool leadHome(const char* why, const char* title) {
    if (JustLooking::isActive()) return refuse(why);
    const bool hasHome = mainScreen() && GameWorld::shared()->checkMainBtnFuncOpen(
                                             int(functionOf(Feature::Home)), false);
    if (!hasHome) {
        if (!title) return refuse(why);
        tell(why, title);
        return false;
    }
    ask(Asker::always(), why,
        [] {
            // Looked up again, since the main screen may be gone when the player answers.
            if (auto* display = mainScreen()) display->openFeature(Feature::Home);
        },
        {.yes = TR("去自宅"), .no = TR("知道了"), .title = title});
    return false;
}

} // namespace Hollowmere
