/*
 * Times a launch in repeated passes, each with a new screen and game that are made and taken down
 * while the clock is stopped.
 */
#include "Classes/application/game_application.h"
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "engine/loop.h"
#include "host/desktop_device.h"
#include "host/offscreen.h"
#include "tests/support/temporary_folder.h"

#include <optional>

namespace {

/** Measures the time from the start of the game to the first frame that has all its pictures. */
void Launch(benchmark::State& state) {
    const pane::XString package = packageFolder();
    const TemporaryFolder folder;
    host::DesktopDevice device(folder.path(), package.c_str());
    pane::Device::install(&device);
    usePackage();
    for (auto _ : state) {
        state.PauseTiming();
        // Held in optionals so that both can be destroyed while timing is paused, the screen
        // before the game.
        std::optional<host::Offscreen> screen(std::in_place, 1280, 720);
        std::optional<Hollowmere::GameApplication> game(std::in_place);
        state.ResumeTiming();
        const bool launched = game->run();
        screen->untilLoaded();
        screen->drawnFrame();
        state.PauseTiming();
        pane::Loop::shared().end();
        screen->drawnFrame();
        screen.reset();
        game.reset();
        state.ResumeTiming();
        if (!launched) state.SkipWithError("no package");
    }
    // The device is a local object, so the pointer to it is withdrawn before it dies.
    pane::Device::install(nullptr);
}

const Row kLaunch("Launch the game up to its first scene", Launch);

} // namespace
