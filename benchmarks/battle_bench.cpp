/*
 * Times how fast a recorded fight is read back and played through, with the recording itself made
 * before the clock starts.
 */
#include "Classes/att/attribute_content.h"
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "server/fight.h"
#include "tests/support/data_files.h"
#include "tests/support/silent_battle.h"

namespace {

using namespace Hollowmere;

/** Ten weak monsters against ten equal ones, so that the fight is long. */
std::vector<uint8_t> longBattle() {
    const auto& records = theAtt.List<BattleNpcAttribute>().Records();
    peers::Team team = peers::monsters(std::vector<_GUID>(10, records.at(0)->Guid));
    // The life is raised here because both sides of the fight are this one team.
    for (peers::Fighter& fighter : team.fighters)
        fighter.statistics.Add(BattleData_MaxLife, {1'000'000, 0});
    return peers::fight("", team, team, 7).record.bytes();
}

void ReplayBattle(benchmark::State& state) {
    const DataFiles files((packageFolder() + "assets").c_str());
    const std::vector<uint8_t> record = longBattle();
    for (auto _ : state) {
        SilentBattle battle;
        // A battle that plays to less than 3,000 fails the row, so a fight cut short cannot pass
        // for a fast one.
        if (!battle.read(record) || battle.playToEnd() < 3'000)
            return state.SkipWithError("no long battle");
    }
    state.SetBytesProcessed(int64_t(record.size()) * state.iterations());
}

const Row kReplaying("Replay a battle of ten against ten", ReplayBattle);

} // namespace
