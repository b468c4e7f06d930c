// Writes the maps of the game to PACKAGE_ASSETS_FOLDER/scene, from the descriptions in ../scenes
// and the output of make_tables beside the assets. make_scenes paints their pictures.

#include "tools/maps/scene_file.h"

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
        const Records records(std::string(arguments[1]) + "/..");
        for (const auto& old : std::filesystem::directory_iterator(folder))
            if (old.path().extension() == ".scene") std::filesystem::remove(old); // maybe renamed
        Files files;
        for (const Entry& map : all.maps) {
            const Entry roomy = withRoomForHero(setStage(all, map, files));
            const Stage stage = setStage(all, roomy, files);
            writeScene(stage, records, folder / (stage.file + ".scene"));
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
