/*
 * Opens the guild's dialog and, only if that succeeds, shows its activities.
 */
#include "Classes/UI/Dialog/guild/guild_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::openGuildActivities() {
    if (openGuildDialog()) getGuildLayer()->showActivities();
}

} // namespace Hollowmere
