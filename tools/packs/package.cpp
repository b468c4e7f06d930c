#include "framework/whole_file.h"
#include "tools/packs/folder_files.h"
#include "tools/packs/zip_writer.h"

#include <algorithm>
#include <cstdio>
#include <string_view>

namespace fs = std::filesystem;

/** Makes the application package: one archive, as the phone gets it. */
int main(int count, char** arguments) {
    if (count != 4) {
        fprintf(stderr, "usage: make_package MANIFEST ASSETS_FOLDER PACKAGE.apk\n");
        return 2;
    }
    const fs::path manifest = arguments[1], assets = arguments[2];

    ZipWriter package(arguments[3]);
    package.add(manifest.filename().string(), PYX::WholeFile(manifest));
    for (const fs::path& file : filesBelow(assets)) {
        // Pictures are compressed already, and each start would have to unpack the fonts.
        constexpr std::string_view kStored[] = {".png", ".jpg", ".ttf"};
        const bool isStored = std::ranges::count(kStored, file.extension()) > 0;
        package.add(file.lexically_relative(assets.parent_path()).generic_string(),
                    PYX::WholeFile(file), !isStored);
    }
    if (package.finish()) return 0;
    fprintf(stderr, "%s can't be written\n", arguments[3]);
    return 1;
}
