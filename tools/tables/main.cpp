// make_tables PACKAGE_ASSETS_FOLDER
// writes the game's data into the package. Run it in this folder, which contains the sources; their
// format is described in notation.md. Beside the assets it writes names.txt, in which tools,
// servers and tests look up records, and levels.svg, a picture of what opens at which level.
//
// make_tables PACKAGE_ASSETS_FOLDER finished
// checks that the finished package contains all files that its data name, and that its characters
// stand on the maps where their records say.

#include "Classes/att/skill_effector.h"
#include "framework/data_folder.h"
#include "framework/whole_file.h"
#include "tools/tables/check.h"
#include "tools/tables/documents.h"
#include "tools/tables/plan.h"
#include "tools/tables/promises.h"
#include "tools/tables/sheets.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <functional>

namespace {

namespace fs = std::filesystem;
using Lines = std::vector<std::string>;

Lines FilesOf(const fs::path& path) {
    if (!fs::is_directory(path)) return {path};
    Lines files;
    for (const auto& entry : fs::directory_iterator(path)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

/** Keeps the old file if the new one is equal, so that the maps aren't made again. */
void SaveIfChanged(const fs::path& file, const std::function<void(const std::string&)>& save) {
    const fs::path fresh = file.string() + ".new";
    save(fresh);
    if (PYX::WholeFile(fresh) == PYX::WholeFile(file))
        fs::remove(fresh);
    else
        fs::rename(fresh, file);
}

void CheckPromises(const Places& places, Lines& faults) {
    const Openings openings;
    const std::vector<Trade> trades = CollectTrades(places);
    CheckTrades(trades, faults);
    if (faults.empty())
        CheckRecovery(places, trades, faults); // food without a limit returns all stamina
    CheckPricesAreWritten(places.Sources(), faults);
    CheckQuests(places, openings, faults);
    CheckLevels(places, faults);
    CheckTalks(places, faults);
    CheckDailyMissions(places, openings, faults);
    CheckGoods(places, trades, faults);
    CheckCompanions(places, faults);
    CheckBuildings(places, faults);
    CheckRepeatedLevels(places, faults);
    CheckTexts(places, faults);
}

Lines Write(const std::string& package) {
    fs::create_directories(package + "/db/csv");
    RecordNames given("names.txt");
    const size_t before = given.Entries().size();
    World world(FilesOf("world"), given);
    world.ReadMeasured("strength.txt");
    if (given.Entries().size() > before) given.Save("names.txt");
    SaveIfChanged(package + "/../names.txt",
                  [&](const std::string& file) { world.Names().Save(file); });

    Hollowmere::ReadDataFrom(package);
    world.Write(package);
    SaveIfChanged(package + "/../placements.xml",
                  [&](const std::string& file) { world.WritePlacements(file); });
    Places places = WriteTables(world, FilesOf("tables"), package);
    for (const fs::path path : FilesOf("settings"))
        WriteSettings(places, FilesOf(path), path.stem(), package);
    WriteDocuments(world, "documents", package);

    Lines faults = FaultsOf(package);
    const Lines empty = EmptyTables();
    faults.insert(faults.end(), empty.begin(), empty.end());
    if (faults.empty()) CheckPromises(places, faults); // these checks need complete tables
    if (faults.empty()) DrawPlan(places, Openings(), package + "/../levels.svg");
    return faults;
}

Lines FindFiles(const std::string& package) {
    Hollowmere::ReadDataFrom(package);
    Lines faults = StarsWithoutSky(package);
    for (std::string& person : PeopleElsewhere(package)) faults.push_back(std::move(person));
    for (const auto& [file, place] : MissingFiles(package))
        faults.push_back(place + " names " + file + ", which is missing");
    return faults;
}

} // namespace

int main(int count, char** arguments) {
    const bool isFinished = count == 3 && !strcmp(arguments[2], "finished");
    if (count != 2 && !isFinished) {
        fprintf(stderr, "usage: make_tables PACKAGE_ASSETS_FOLDER [finished]\n");
        return 2;
    }
    Hollowmere::SkillEffector::RegisterEffectors(); // needed to check their data
    try {
        const Lines faults = isFinished ? FindFiles(arguments[1]) : Write(arguments[1]);
        for (const std::string& fault : faults) fprintf(stderr, "%s\n", fault.c_str());
        return faults.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
