// Computes the battles of the story by the rules of the local server, and writes their records to
// PACKAGE_ASSETS_FOLDER/battle.

#include "framework/data_folder.h"
#include "server/fight.h"
#include "server/records.h"
#include "tools/notation/source.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace {

using namespace Hollowmere;

// Returns the first field of that name. A missing one is an error that carries the place of the
// entry, so callers need no check of their own.
std::string field(const Entry& entry, std::string_view name) {
    for (const auto& [key, value] : entry.fields)
        if (key == name) return value;
    throw SourceError(entry.place, "lacks " + std::string(name));
}

template <class Record>
peers::Fighter fighter(const Entry& entry, BattleCodes::Define kind) {
    // The template argument picks the type of record, and kind has to match it: play pairs buddies
    // with kBuddy and monsters with kMonster.
    const Record* record = peers::record<Record>(entry.name);
    if (!record) throw SourceError(entry.place, "there is no " + entry.name);
    peers::Fighter made;
    made.kind = kind;
    made.record = record;
    made.level = record->Level;
    made.statistics = record->BD;
    made.slot = uint8_t(std::stoi(field(entry, "slot")));
    return made;
}

/** Writes the record with a packet header, as the game expects it. */
void write(const peers::Battle& battle, const std::filesystem::path& file) {
    const Iocp::NetHeader header{};
    const std::vector<uint8_t>& record = battle.record.bytes();
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&header), sizeof header);
    out.write(reinterpret_cast<const char*>(record.data()), std::streamsize(record.size()));
    // A failed opening or write leaves the stream in a failed state, and the flush forces buffered
    // bytes out first, so this one check covers all the steps above.
    if (!out.flush()) throw std::runtime_error("can't write " + file.string());
}

peers::Battle play(const Entry& battle) {
    peers::Team keepers, ghosts;
    keepers.formation = peers::record<FormationIntensifyAttribute>(field(battle, "formation"));
    // Parts of this one kind join the keepers; every other kind is looked up as a monster and
    // joins the ghosts.
    for (const Entry& part : battle.parts)
        if (part.kind == "鬼仆")
            keepers.fighters.push_back(fighter<BuddyAttribute>(part, BattleCodes::kBuddy));
        else
            ghosts.fighters.push_back(fighter<BattleNpcAttribute>(part, BattleCodes::kMonster));
    return peers::fight(field(battle, "map"), keepers, ghosts,
                        uint32_t(std::stoul(field(battle, "seed"))));
}

} // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: make_battles PACKAGE_ASSETS_FOLDER\n", stderr);
        return 2;
    }
    try {
        const std::filesystem::path folder = std::filesystem::path(arguments[1]) / "battle";
        std::filesystem::create_directories(folder);
        // The assets folder is passed on before the loop, since play looks up records. Battles are
        // written one by one, so those before a failing entry stay on disk.
        ReadDataFrom(arguments[1]);
        for (const Entry& battle : ReadEntries("battles.txt"))
            write(play(battle), folder / (field(battle, "file") + ".battle"));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
