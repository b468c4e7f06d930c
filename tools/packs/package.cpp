#include "tools/packs/zip_writer.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string_view>
#include <vector>

namespace fs = std::filesystem;

/** Makes the application package: one archive, as the phone gets it. */
int main(int count, char** arguments) {
    if (count != 4) {
        fprintf(stderr, "usage: make_package MANIFEST ASSETS_FOLDER PACKAGE.apk\n");
        return 2;
    }
    const fs::path manifest = arguments[1], assets = arguments[2];
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(assets))
        if (entry.is_regular_file()) files.push_back(entry.path());
    std::sort(files.begin(), files.end()); // makes the package reproducible
    files.insert(files.begin(), manifest);

    ZipWriter package(arguments[3]);
    for (const fs::path& file : files) {
        // Pictures are compressed already, and each start would have to unpack the fonts.
        constexpr std::string_view kStored[] = {".png", ".jpg", ".ttf"};
        const bool isStored = std::ranges::count(kStored, file.extension()) > 0;
        std::ifstream in(file, std::ios::binary);
        const std::string bytes(std::istreambuf_iterator<char>(in), {});
        package.add(file == manifest
                        ? file.filename().string()
                        : file.lexically_relative(assets.parent_path()).generic_string(),
                    bytes, !isStored);
    }
    if (package.finish()) return 0;
    fprintf(stderr, "%s can't be written\n", arguments[3]);
    return 1;
}
