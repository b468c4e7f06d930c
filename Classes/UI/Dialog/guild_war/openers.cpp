/*
 * Opens the guild war layer from its button, or refuses with the event's hours while there is no
 * match.
 */
#include "Classes/UI/Dialog/guild_war/guild_war_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/event_hours.h"
#include "Classes/subject/guild_war_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

void DialogCatalogue::btnScdGuildWar(pane::Object*) {
    whenLoaded(60, [this] {
        const auto event = heroSubject<QVGuildWarSubject>();
        // Tested inside the callback, because the step can change before it runs. A missing
        // subject counts as no match.
        if (!event || event->get_Step() == MatchRules::kNoMatch) {
            refuse(WithHours("GuildWar", TR("巅峰盟战暂未开始")));
            return;
        }
        if (auto* war = getGuildWarLayer()) show(*war, Fullscreen, kNoCorner, Unguided);
    });
}

} // namespace Hollowmere
