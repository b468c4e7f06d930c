/*
 * Writes the sounds of the game as wave files: first the effects, then the music, whose scores are
 * read from the current folder. The first exception ends the run with status 1, and files that
 * were already written remain.
 */
#include "tools/sounds/effects.h"
#include "tools/sounds/score.h"

#include <cstdio>
#include <exception>

namespace fs = std::filesystem;

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: make_sounds PACKAGE_ASSETS_FOLDER (run beside the scores)\n", stderr);
        return 2;
    }
    try {
        const fs::path folder = fs::path(arguments[1]) / "sound";
        fs::create_directories(folder);
        for (const Effect& effect : effects())
            saveWave(make(effect), folder / (effect.name + ".wav"));
        for (const char* name : {"valley", "battle"}) {
            Sound music = perform(readScore(std::string(name) + ".score"));
            // The voices add up to any height, and saveWave cuts off what exceeds 1.
            scale(music, 0.7 / peak(music));
            saveWave(music, folder / (std::string(name) + ".wav"));
        }
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
}
