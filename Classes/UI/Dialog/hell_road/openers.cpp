/*
 * Opens the hell road screen in guided mode from its button, provided the layer can be had.
 */
#include "Classes/UI/Dialog/hell_road/dungeon_hell_road.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnScdDungeonHellRoadCallback(pane::Object*) {
    whenLoaded(28, [this] {
        if (auto* road = getDungeonHellRoad()) show(*road, Fullscreen, kNoCorner, Guided);
    });
}

} // namespace Hollowmere
