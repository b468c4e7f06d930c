/*
 * Chooses by the arguments whether the gallery is painted into an assets folder, printed as a
 * table or saved as samples. For painting, names after the folder first narrow the list; then each
 * picture gets a canvas of its own and is saved at a path made from its name.
 */
#include "tools/painting/painters.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/samples.h"
#include "tools/pictures/table.h"

#include <cstdio>
#include <filesystem>
#include <set>
#include <string_view>

namespace fs = std::filesystem;

/** The file name: pictures that fill the screen are JPEG files, which have no transparency. */
static std::string fileOf(const Picture& picture) {
    // Both sides have to be large enough: 1280 x 128 stays a PNG file.
    const bool isBackground = picture.width >= 1280 && picture.height >= 960;
    return picture.file + (isBackground ? ".jpg" : ".png");
}

/** Begins with the largest ones, at the end of the list. */
static void paintAll(const Pictures& pictures, const fs::path& assets) {
    const auto at = [&](size_t number) -> const Picture& {
        return pictures[pictures.size() - 1 - number];
    };
    // Joining a folder with an absolute path would drop the folder, so relative_path() strips the
    // leading slash: "lesson/finger" goes to ui/image/lesson/finger.png below assets.
    const auto file = [&](const Picture& picture) {
        return assets / ("/ui/image/" / fs::path(fileOf(picture))).relative_path();
    };
    for (const Picture& picture : pictures) fs::create_directories(file(picture).parent_path());
    paintAll(
        pictures.size(), [&](size_t number) { return at(number).file; },
        [&](size_t number) {
            Canvas canvas(at(number).width, at(number).height);
            at(number).paint(canvas);
            canvas.save(file(at(number)));
        });
}

int main(int count, char** arguments) {
    Pictures pictures = gallery();
    const std::string_view first = count > 1 ? arguments[1] : "";
    if (count == 2 && first == "--table") {
        printTable(pictures);
    } else if (count == 3 && first == "--samples") {
        saveSamples(pictures, arguments[2]);
    } else if (count > 1 && !first.starts_with("--")) {
        // With only a folder given, this range is empty and the whole gallery is kept. A name that
        // matches no picture selects nothing.
        const std::set<std::string_view> chosen(arguments + 2, arguments + count);
        if (!chosen.empty())
            std::erase_if(pictures,
                          [&](const Picture& each) { return !chosen.contains(each.file); });
        paintAll(pictures, first);
    } else {
        std::fputs("usage: make_pictures ASSETS_FOLDER [PICTURE...] | --table | --samples FOLDER\n",
                   stderr);
        return 2;
    }
}
