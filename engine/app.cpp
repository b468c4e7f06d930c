/*
 * Keeps a pointer to the App constructed last, and clears it only when that same instance is
 * destroyed.
 */
#include "engine/app.h"

#include "engine/loop.h"

namespace pane {

namespace {
App* application = nullptr;
}

App::App() {
    application = this;
}

App::~App() {
    if (application == this) application = nullptr;
}

App* App::shared() {
    return application;
}

void App::setFrameInterval(double seconds) {
    Loop::shared().setFrameInterval(seconds);
}

} // namespace pane
