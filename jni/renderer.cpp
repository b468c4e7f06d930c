#include "jni/renderer.h"

#include "Classes/application/game_application.h"
#include "engine/canvas.h"
#include "engine/loop.h"
#include "engine/notices.h"
#include "engine/texture.h"

using Hollowmere::GameApplication;

bool initRenderer(int width, int height) {
    if (GameApplication::shared()) {
        pane::Canvas& canvas = pane::Canvas::shared();
        canvas.rebuild();
        pane::TextureStore::shared().reloadAll();
        pane::post("event_come_to_foreground", nullptr);
        canvas.resetDefaults();
        return true;
    }
    pane::Loop::shared().view().setFrameSize({float(width), float(height)});
    // Never destroyed: its tables and threads live as long as the process.
    return (new GameApplication)->run();
}
