// Paints the pictures of the game's maps into PACKAGE_ASSETS_FOLDER/scene. The working folder must
// be this one, which has the descriptions of the maps; notation.md explains their format.

#include "tools/painting/painters.h"
#include "tools/scenes/preview.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <set>

namespace fs = std::filesystem;

namespace {

void save(const Canvas& canvas, const fs::path& file) {
    canvas.save(file, Canvas::kInPassing);
}

void forEachMap(const Descriptions& all, const std::function<void(const Entry&)>& paint) {
    paintAll(
        all.maps.size(), [&](size_t number) { return text(all.maps[number], "file"); },
        [&](size_t number) { paint(all.maps[number]); });
}

/** Saves the pictures. One that several maps use is saved once. */
class Package {
public:
    explicit Package(const fs::path& assets) : assets_(assets) {}
    /** Returns false when another thread saves it. */
    bool take(const std::string& file) {
        const std::lock_guard lock(mutex_);
        return taken_.insert(file).second;
    }
    fs::path place(const std::string& file) const {
        fs::create_directories((assets_ / file).parent_path());
        return assets_ / file;
    }

private:
    fs::path assets_;
    std::mutex mutex_;
    std::set<std::string> taken_;
};

/** Whether the player chooses the map by a picture of it: towns and dungeons. */
bool isChosen(const Entry& map) {
    const std::string kind = text(map, "Classify");
    return (find(map, "picture") || kind == "1" || kind == "3") && !find(map, "pictures") &&
           !find(map, "fights");
}

/** Shows the point that the map names, the stage of the boss, or the middle of a town. */
Canvas chosenBy(const Entry& map, const Stage& stage, const Painted& painted) {
    const Spot room{stage.size.x - Stage::kWidth, stage.size.y - Stage::kHeight};
    Spot offset{room.x * 0.4, room.y * 0.55};
    const auto showAt = [&](Spot place) {
        offset = {std::clamp(place.x - Stage::kWidth / 2.0, 0.0, room.x),
                  std::clamp(place.y - Stage::kHeight * 0.35, 0.0, room.y)};
    };
    for (const Figure& figure : stage.figures)
        if (title(figure.entry) == "首领") showAt(figure.place);
    if (find(map, "shows")) showAt(spot(map, "shows"));
    return preview(stage, painted, offset, false);
}

/** For lists of maps. */
Canvas shrunk(const Canvas& view) {
    constexpr double height = 320;
    const double scale = height / view.height();
    Canvas small(int(view.width() * scale), int(height));
    cairo_scale(small.pen(), scale, scale);
    cairo_set_source_surface(small.pen(), cairo_get_target(view.pen()), 0, 0);
    cairo_paint(small.pen());
    return small;
}

void paintMap(const Descriptions& all, const Entry& map, Package& package) {
    Files files;
    const Stage stage = setStage(all, map, files);
    for (const auto& [file, words] : files.texts)
        if (package.take(file)) std::ofstream(package.place(file)) << words;
    Painted painted;
    const bool isSeen = isChosen(map) || find(map, "view");
    for (const auto& [file, paint] : files.pictures) {
        const bool ours = package.take(file);
        if (!ours && !isSeen) continue;
        const auto canvas = std::make_shared<Canvas>(paint());
        if (ours) save(*canvas, package.place(file));
        if (isSeen) painted[file] = canvas;
    }
    if (find(map, "view")) {
        Canvas view = preview(stage, painted, {}, false);
        save(view, package.place(text(map, "view")));
    }
    if (isChosen(map)) {
        const Canvas view = chosenBy(map, stage, painted);
        const fs::path picture = package.place("ui/image/zone/" + stage.file);
        save(view, picture.string() + ".jpg");
        save(shrunk(view), picture.string() + ".png");
    }
}

/** Pictures of a map as a player sees it, from its left end to its right and from the top down. */
void savePreviews(const Descriptions& all, const Entry& map, const fs::path& folder) {
    Files files;
    const Stage stage = setStage(all, map, files);
    Painted painted;
    for (const auto& [file, paint] : files.pictures)
        painted[file] = std::make_shared<Canvas>(paint());
    const double wide = stage.size.x - Stage::kWidth, high = stage.size.y - Stage::kHeight;
    const int columns = 1 + int(std::ceil(wide / 860)), rows = 1 + int(std::ceil(high / 560));
    for (int row = 0, number = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const Spot offset{wide * column / std::max(1, columns - 1),
                              high * (rows - 1 - row) / std::max(1, rows - 1)};
            preview(stage, painted, offset, true)
                .save(folder / (stage.file + std::to_string(number++) + ".png"));
        }
}

} // namespace

int main(int count, char** arguments) {
    try {
        const Descriptions all = readDescriptions(textsIn("."));
        if (count == 2) {
            Package package(arguments[1]);
            forEachMap(all, [&](const Entry& map) { paintMap(all, map, package); });
        } else if (count > 2 && std::string_view(arguments[1]) == "--preview") {
            const std::set<std::string> names(arguments + 3, arguments + count);
            std::filesystem::create_directories(arguments[2]);
            forEachMap(all, [&](const Entry& map) {
                if (names.empty() || names.contains(text(map, "file")))
                    savePreviews(all, map, arguments[2]);
            });
        } else {
            std::fputs("usage: make_scenes PACKAGE_ASSETS_FOLDER | --preview FOLDER [MAP...]\n",
                       stderr);
            return 2;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
