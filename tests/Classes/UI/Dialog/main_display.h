#pragma once

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

/** Creates the main screen of a hero. Closes the activity centre, which opens by itself. */
inline Hollowmere::CMainGameLayer* createMainDisplay(pane::Node* scene) {
    Hollowmere::CMainGameLayer* display = Hollowmere::CMainGameLayer::create(scene);
    display->closeAllUI(true);
    return display;
}
