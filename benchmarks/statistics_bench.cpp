/*
 * Times FlushSubject of a hero with 27 features and 8 buddies against sums of plain arrays. Flush
 * fills the attribute tables from short texts, loads the hero and attaches features and buddies
 * before the timed loop. The reference has the same shape: nine units, and for each feature one
 * array for the owner and one for the team.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/unit/hero_unit.h"
#include "benchmarks/row.h"
#include "tests/support/data_files.h"

using namespace Hollowmere;

namespace {

constexpr int kFeatures = 27, kBuddies = 8, kTimes = 1000;

/** A feature that adds to every statistic. */
struct Feature : QVSubject {
    explicit Feature(int number) : name(std::to_string(number)) {
        // Feature 3 puts {3, 3} into each pair of both blocks, so none is left out.
        for (auto* data : {&OwnerBD, &TeamBD})
            for (auto& pair : data->pairs) pair = {number, number};
    }
    const char* get_SubjectName() const override { return name.c_str(); }
    int SerializeXml(XmlNode&, int) override { return 1; }
    std::string name;
};

void Flush(benchmark::State& state) {
    DataFiles files;
    // PrepareLoad below asks for a profession and a sex. This record has to match them, or the row
    // ends with an error.
    files.texts["db/heroattribute.xml"] = "<L><hero ID='1' Profession='1' Sex='2'/></L>";
    files.texts["db/skillattribute.xml"] = "<L/>";
    theAtt.Reload(true, false, false);
    const auto hero = QVHeroUnit::make();
    if (!hero->PrepareLoad(Profession_EarthFiend, Sexuality_Male))
        return state.SkipWithError("There are no heroes");
    for (int i = 0; i < kFeatures; ++i) hero->AddSubject(std::make_shared<Feature>(i));
    for (int i = 0; i < kBuddies; ++i) {
        const auto buddy = QVBuddyUnit::make();
        const REF<BuddyAttribute> record(new BuddyAttribute);
        buddy->Initialize(hero, record.get());
        hero->Buddy_Add__(buddy, i % 2);
    }
    for (auto _ : state)
        for (int i = 0; i < kTimes; ++i) hero->FlushSubject();
}

using Numbers = std::array<int32_t, 46>;

void add(Numbers& sum, const Numbers& more) {
    for (size_t i = 0; i < sum.size(); ++i) sum[i] += more[i];
}

/** The reference adds flat arrays. */
void FlushFlatArrays(benchmark::State& state) {
    struct Unit {
        std::array<Numbers, 4> sources{}; // record, goods, elixirs, life souls
        Numbers sum{};
    };
    std::vector<Unit> units(1 + kBuddies);
    std::vector<std::array<Numbers, 2>> features(kFeatures);
    const auto flush = [&] {
        // Index 0 collects what features give to the hero alone, index 1 what they give to the
        // whole team.
        std::array<Numbers, 2> ofFeatures{};
        for (const auto& feature : features)
            for (size_t i = 0; i < 2; ++i) add(ofFeatures[i], feature[i]);
        for (Unit& unit : units) {
            unit.sum = unit.sources[0];
            for (size_t i = 1; i < unit.sources.size(); ++i) add(unit.sum, unit.sources[i]);
            // One flush calls add 54 times for the features, 4 times for each of the nine units
            // and once for the hero, 91 times in all.
            add(unit.sum, ofFeatures[1]);
        }
        add(units[0].sum, ofFeatures[0]);
        benchmark::DoNotOptimize(units.data());
        // Makes the compiler treat the sums as read; otherwise it could drop additions whose
        // results nobody uses.
        benchmark::ClobberMemory();
    };
    for (auto _ : state)
        for (int i = 0; i < kTimes; ++i) flush();
}

const Row kRow("Work out the statistics of nine units, 1000 times", Flush, "flat arrays",
               FlushFlatArrays);

} // namespace
