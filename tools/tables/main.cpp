// Writes the game's data below PACKAGE_ASSETS_FOLDER/db from the sources in this folder, which is
// also the working folder, and leaves names.txt beside the assets, where tools, servers and tests
// look records up. notation.md tells how the sources are written.

#include "tools/tables/check.h"
#include "tools/tables/sheets.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace {

std::vector<std::string> FilesOf(const char* folder) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

} // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fprintf(stderr, "usage: make_tables PACKAGE_ASSETS_FOLDER\n");
        return 2;
    }
    const std::string package = arguments[1];
    try {
        std::filesystem::create_directories(package + "/db/csv");
        std::filesystem::copy("documents", package + "/db",
                              std::filesystem::copy_options::overwrite_existing |
                                  std::filesystem::copy_options::recursive);
        RecordNames given("names.txt");
        const size_t before = given.Entries().size();
        const World world(FilesOf("world"), given);
        if (given.Entries().size() > before) given.Save("names.txt");
        world.Names().Save(package + "/../names.txt");
        world.Write(package);
        for (const std::string& file : FilesOf("tables")) WriteTables(world, file, package);
        for (const std::string& file : FilesOf("settings")) WriteSettings(world, file, package);
    } catch (const std::exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    const std::vector<std::string> faults = FaultsOf(package + "/db");
    for (const std::string& fault : faults) fprintf(stderr, "%s\n", fault.c_str());
    return faults.empty() ? 0 : 1;
}
