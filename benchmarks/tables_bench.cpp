/*
 * Times the loading of the package's tables, and finding items by GUID and by ID against
 * std::unordered_map. Items() fills the item table with generated records on its first call, and
 * Look takes its keys from there, so both sides search for the same keys in the same order. The
 * rows share the global theAtt, which Items() fills only once; the loading row has to run before
 * that.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "tests/support/data_files.h"

namespace {

using namespace Hollowmere;

constexpr int kLookups = 1'000'000;

void LoadEverything(benchmark::State& state) {
    DataFiles files((packageFolder() + "assets").c_str());
    for (auto _ : state) {
        theAtt.Reload(true, true, true);
        theAtt.LoadAllAttribute();
    }
    // Without a package the loop would only measure failed attempts, so the row shows an error
    // instead of a time.
    if (theAtt.HeroLevels.empty()) return state.SkipWithError("no package");
}

/** Ten thousand items, in an order that the processor's cache can't predict. */
const std::vector<REF<ItemAttribute>>& Items() {
    // Refers to the records inside theAtt, not to a copy.
    static const auto& items = []() -> const std::vector<REF<ItemAttribute>>& {
        DataFiles files;
        std::string& text = files.texts["db/itemattribute.xml"];
        char row[128];
        // The product wraps at 32 bits. As the factor is odd, different ids give different
        // numbers: 1 becomes 9E3779B1 and 2 becomes 3C6EF362.
        for (uint32_t id = 1; id <= 10'000; ++id)
            text.append(row, size_t(snprintf(row, sizeof row,
                                             "<item ID='%u' Guid='%08X-EF01-abcd-0A0B-"
                                             "0C0D0E0F1A1B'/>",
                                             id * 7, id * 2654435761u)));
        text = "<L>" + text + "</L>";
        theAtt.Reload(true, false, false);
        return theAtt.List<ItemAttribute>().Records();
    }();
    return items;
}

/** Looks up existing records a million times. */
template <class Key, class Find>
void Look(benchmark::State& state, Key Attributes::*key, Find find) {
    std::vector<Key> keys;
    for (const auto& item : Items()) keys.push_back((*item).*key);
    for (auto _ : state)
        for (int i = 0; i < kLookups; ++i)
            benchmark::DoNotOptimize(find(keys[size_t(i) * 7919 % keys.size()]));
}

template <class Key, class Hash>
auto StandardMap(Key Attributes::*key) {
    std::unordered_map<Key, ItemAttribute*, Hash> map;
    for (const auto& item : Items()) map.emplace((*item).*key, item.get());
    // The lambda owns a copy of the map. It doesn't check for a missing key, so it may only be
    // asked for keys from Items().
    return [map](const Key& wanted) { return map.find(wanted)->second; };
}

struct HashOfBytes {
    size_t operator()(const _GUID& guid) const {
        // Hashing the raw bytes works because a GUID has no padding: equal ones have equal bytes.
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(&guid), sizeof guid});
    }
};

const Row kLoading("Load all tables of the package", LoadEverything);
const Row kByGuid(
    "Find a million items by GUID",
    [](benchmark::State& state) {
        Look(state, &Attributes::Guid,
             [](const _GUID& guid) { return theAtt.Find<ItemAttribute>(guid); });
    },
    "std::unordered_map",
    [](benchmark::State& state) {
        Look(state, &Attributes::Guid, StandardMap<_GUID, HashOfBytes>(&ItemAttribute::Guid));
    });
const Row kById(
    "Find a million items by ID",
    [](benchmark::State& state) {
        Look(state, &Attributes::ID, [](uint32_t id) { return theAtt.Find<ItemAttribute>(id); });
    },
    "std::unordered_map",
    [](benchmark::State& state) {
        Look(state, &Attributes::ID, StandardMap<uint32_t, std::hash<uint32_t>>(&Attributes::ID));
    });

} // namespace
