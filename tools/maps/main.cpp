// Writes the maps of the game to PACKAGE_ASSETS_FOLDER/scene, from the descriptions in ../scenes
// and the records in ../tables. Their pictures are painted by make_scenes.

#include "tools/maps/scene_file.h"
#include "tools/tables/world.h"

#include <cstdio>
#include <filesystem>

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: make_maps PACKAGE_ASSETS_FOLDER\n", stderr);
        return 2;
    }
    try {
        const std::filesystem::path folder = std::filesystem::path(arguments[1]) / "scene";
        std::filesystem::create_directories(folder);
        const Descriptions all = readDescriptions(textsIn("../scenes"));
        const World world(textsIn("../tables/world"));
        Package package;
        for (const Entry& map : all.maps) {
            const Stage stage = setStage(all, map, package);
            writeScene(stage, world, folder / (stage.file + ".scene"));
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
