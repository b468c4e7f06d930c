#include "Classes/rules/pack_scramble.h"
#include "framework/whole_file.h"
#include "tools/packs/folder_files.h"
#include "tools/packs/zip_writer.h"

#include <cstdio>

namespace fs = std::filesystem;

/** Makes a resource pack of all files in a folder, which stands for `assets/`: the pack of
 *  FOLDER/db/level.csv replaces assets/db/level.csv. Names become lower-case, because the game asks
 *  for them like that. Configuration and sounds are never read from packs.
 *
 *  A patch contains the pack as NUMBER/totalinnerdata.zip; higher numbers hide lower ones. */
int main(int count, char** arguments) {
    if (count != 3 || !fs::is_directory(arguments[1])) {
        fprintf(stderr, "usage: make_pack FOLDER PACK.zip\n");
        return 2;
    }
    const fs::path folder = arguments[1];
    const std::vector<fs::path> files = filesBelow(folder); // before the pack exists
    ZipWriter pack(arguments[2]);
    for (const fs::path& file : files) {
        std::string name = file.lexically_relative(folder).generic_string();
        for (char& letter : name)
            if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
        std::string bytes = PYX::WholeFile(file);
        Hollowmere::ScramblePackFile(name, reinterpret_cast<uint8_t*>(bytes.data()), bytes.size());
        pack.add(name, bytes);
    }
    if (pack.finish()) return 0;
    fprintf(stderr, "%s can't be written\n", arguments[2]);
    return 1;
}
