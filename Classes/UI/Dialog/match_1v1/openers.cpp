/*
 * Opens the dialog of the single tournament from the main screen, or refuses with the event's
 * hours if the hero has no subject for it or its step is kNoMatch.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/match_1v1/match_1v1_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/event_hours.h"
#include "Classes/subject/match_1v1_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::btnScdMatch1v1(pane::Object*) {
    whenLoaded(60, [this] {
        // Looked up inside the callback, so the step is the one that holds when the dialog is
        // about to open.
        const auto event = heroSubject<QVMatch1V1Subject>();
        if (!event || event->get_Step() == MatchRules::kNoMatch) {
            refuse(WithHours("Match1V1", TR("鬼道会暂未开始")));
            return;
        }
        if (auto* match = getMatch1v1Layer()) show(*match, Fullscreen, kNoCorner, Unguided);
    });
}

} // namespace Hollowmere
