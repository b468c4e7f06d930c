#include "tools/pictures/gallery.h"
#include "tools/pictures/samples.h"
#include "tools/pictures/table.h"

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <set>
#include <string_view>
#include <thread>

namespace fs = std::filesystem;

/** The file name: pictures that fill the screen are JPEG files, which have no transparency. */
static std::string fileOf(const Picture& picture) {
    const bool isBackground = picture.width >= 1280 && picture.height >= 960;
    return picture.file + (isBackground ? ".jpg" : ".png");
}

/** Paints all pictures in parallel. It starts at the end of the list, where the largest ones
 *  are. */
static void paintAll(const Pictures& pictures, const fs::path& assets) {
    const auto file = [&](const Picture& picture) {
        return assets / ("/ui/image/" / fs::path(fileOf(picture))).relative_path();
    };
    for (const Picture& picture : pictures) fs::create_directories(file(picture).parent_path());
    std::atomic<size_t> left = pictures.size();
    std::vector<std::thread> painters(std::max(1u, std::thread::hardware_concurrency()));
    for (std::thread& painter : painters)
        painter = std::thread([&] {
            for (size_t number; (number = left--) > 0 && number <= pictures.size();) {
                const Picture& picture = pictures[number - 1];
                Canvas canvas(picture.width, picture.height);
                picture.paint(canvas);
                canvas.save(file(picture));
            }
        });
    for (std::thread& painter : painters) painter.join();
}

int main(int count, char** arguments) {
    Pictures pictures = gallery();
    const std::string_view first = count > 1 ? arguments[1] : "";
    if (count == 2 && first == "--table") {
        printTable(pictures);
    } else if (count == 3 && first == "--samples") {
        saveSamples(pictures, arguments[2]);
    } else if (count > 1 && !first.starts_with("--")) {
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
