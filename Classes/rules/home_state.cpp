/*
 * Holds the hero's home in memory, converts it to and from XML and answers questions about prices,
 * materials and open functions. Each SerializeXml serves both directions, chosen by `load`, and
 * SerializeState calls them in turn on one shared node. BeginDay resets the daily counters. Levels
 * and function values are looked up through the buildings, where the hall decides which of the
 * others are open.
 */
#include "Classes/rules/home_state.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_sets.h"
#include "Classes/att/xml_fields.h"
#include "Classes/rules/names.h"

#include <algorithm>

namespace Hollowmere {

int FarmFieldUnit::SerializeXml(XmlNode& node, int load) {
    auto index = uint32_t(Index); // "no seed" is written as the largest number
    XmlFields fields(node, load);
    fields("State", State);
    fields("Index", index);
    // Turns the largest number back into the negative "no seed"; when writing, the value stays as
    // it was.
    Index = int32_t(index);
    return 1;
}

/** A farm always has at least one field. */
void HomeFarm::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("FeedCount", FeedCount);
    fields("ChickenState", ChickenState);
    fields("FeedAward", FeedAward);
    fields("IFed", Fed);
    fields("FedMine", Feeders);
    fields("FishNet", NetsUsed);

    XmlNode missing("farm");
    XmlNode* farm = load ? node.FindFirstNode("farm") : node.AddNode("farm");
    // Without this, loading into a used object would append to the old fields.
    if (load) Fields.clear();
    if (farm) {
        // Fields beyond kMostFields in a document are ignored.
        for (int cursor = 0; load && Fields.size() < kMostFields;) {
            XmlNode* field = farm->FindNextNode(cursor, "field");
            if (!field) break;
            Fields.emplace_back().SerializeXml(*field, load);
        }
        if (Fields.empty()) Fields.push_back({FarmFieldUnit::kNoSeed, FarmFieldUnit::kEmpty});
        if (!load)
            for (FarmFieldUnit& field : Fields) field.SerializeXml(*farm->AddNode("field"), load);
    }
    XmlFields counters(farm ? *farm : missing, load);
    counters("PlantRTimes", SeedRefreshes);
    counters("PlantRHTimes", VipSeedRefreshes);
    counters("RiceQ", RiceQuality);
    counters("VegQ", VegetableQuality);
}

bool HomeFarm::HadFed(const XString& name) const {
    return std::ranges::any_of(Fed, [&](const XString& fed) { return IsSameName(fed, name); });
}

int HomeFarm::GetExpandbleFieldIndex() const {
    const auto wild = std::ranges::find(Fields, FarmFieldUnit::kWild, &FarmFieldUnit::State);
    if (wild == Fields.end() && Fields.size() >= kMostFields) return -1;
    // Without a wild field this is the index just past the end, where a new field can be appended.
    // With three used fields and kMostFields not reached, the result is 3.
    return int(wild - Fields.begin());
}

int HomeFarm::GetExpandFieldCost() const {
    static constexpr int kPrices[] = {0, 50, 100, 200};
    // Wild fields are not counted, as they are still to be bought. One used field makes the next
    // cost 50, three make it 200; from four on the result is 0.
    const auto used = size_t(std::ranges::count_if(
        Fields, [](const auto& field) { return field.State != FarmFieldUnit::kWild; }));
    return used < std::size(kPrices) ? kPrices[used] : 0;
}

int HomeFarm::GetRefreshCost(bool vip) const {
    constexpr uint32_t kMost = 1'000'000;
    // The price grows with each refresh: 2, 4, 6 or, for VIP, 50, 100, 150. The limit keeps the
    // product within int for any stored counter.
    return vip ? int(std::min(VipSeedRefreshes, kMost) + 1) * 50
               : int(std::min(SeedRefreshes, kMost) + 1) * 2;
}

int HomeFarm::GetNetCost(uint32_t free) const {
    constexpr uint32_t kFirst = 10, kMost = 1'000'000;
    // The first net after the free ones costs 10, each further one 10 more: with 3 free and 5
    // used, the next costs 30. Testing against `free` first keeps the unsigned difference from
    // wrapping.
    return NetsUsed < free ? 0 : int((std::min(NetsUsed - free, kMost) + 1) * kFirst);
}

void HomeKitchen::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("FoodArr", Materials);
    fields("RobTimes", RaidsLeft);
}

bool HomeKitchen::HasMaterials(const RecipeAttribute& recipe) const {
    // The order must be that of FoodMaterialClassify, since amounts are compared by position.
    const std::array<uint32_t, Food_Count> needs{recipe.water, recipe.rice, recipe.veg, recipe.fish,
                                                 recipe.meat};
    // True only if each stock is at least as large as the need; an exact match is enough.
    return std::ranges::equal(Materials, needs, std::greater_equal());
}

/** An empty mine must be written, too: a missing element means a full mine. */
void HomeMine::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("ForgeStone", ForgeStones);
    fields("ForgeNum", Bombings);
    // Written directly rather than through `fields`, so that 0 gets an attribute as well.
    if (!load)
        node.AddAttrib("MineBit").Format("%d", Bits);
    else if (node.FindAttrib("MineBit"))
        fields("MineBit", Bits);
    else
        Bits = kAllWait;
}

void HomeSouls::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("SkySoulBit", SkySoulBit);
    fields("SkySoulBit2", SkySoul2Bit);
    fields("SkySoul", SkySoul);
    fields("EarthSoulBit", EarthSoulBit);
    fields("EarthSoul", EarthSoul);
    fields("EarthSoulLev", EarthSoulLevel);
}

int QVLifeSoulUnit::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("id", Identity);
    fields("llev", Level);
    fields("lev", Levels);
    fields("exp", Experiences);
    return 1;
}

bool QVLifeSoulUnit::setLevExp(int kind, uint32_t level, uint32_t experience) {
    // For an invalid kind nothing is stored.
    if (kind < 0 || size_t(kind) >= kKinds) return false;
    Experiences[size_t(kind)] = experience;
    // The result tells whether the level changed. New experience at the same level is stored, but
    // returns false.
    return std::exchange(Levels[size_t(kind)], level) != level;
}

void QVLifeSoulUnit::fillBattleData(BattleData& out) const {
    // Earlier contents of `out` are discarded, so the caller must add this result to other
    // statistics, not pass a running sum.
    out = {};
    for (size_t kind = 0; kind < std::min(kKinds, theAtt.LifeSoul_BD.size()); ++kind) {
        const LifeSoulBDAttribute& gain = theAtt.LifeSoul_BD[kind];
        constexpr uint32_t kFirst = 1, kHighest = 10'000; // limits for values in documents
        // Level 1 is the start and gives nothing: level 5 with 3 per level gives 12.
        const auto learned = int32_t(std::clamp(Levels[kind], kFirst, kHighest) - kFirst);
        out.Add(BattleDataClassify(gain.Kind), {learned * gain.ValuePerLevel});
    }
    // The limit keeps a huge stored order from becoming a negative row number.
    const auto* row = RowOrLast(theAtt.LifeSoulUpLevs, int(std::min<uint32_t>(Level, INT32_MAX)));
    if (!row) return;
    out.Add(BattleData_MaxLife, {row->MaxLife});
    out.Add(BattleData_Strenth, {row->Strenth});
    out.Add(BattleData_Dexterity, {row->Dexterity});
    out.Add(BattleData_Intelligence, {row->Intelligence});
}

void HomeLifeSouls::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("LifeSoul", Amount);
    fields("LifeSoulChance", FreeChances);
    fields("LifeSoulVipCount", PaidPulls);
    fields.Children("L", Units);
}

void HomeCemetery::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("FireLev", FireLevel);
    // A fire has at least level 1, even if the document says 0.
    FireLevel = std::max(FireLevel, 1u);
    fields("FireExp", FireExp);
    fields("CemeteryFree", Phosphor);
    fields("CemeteryGold", IngotsUsed);
    fields("CemeterySavedSecs", Saved);
    fields("CemeteryLastMins", MinutesLeft);
    fields("MyFireLive", Host);
    fields("GuestName", Guest);
    fields("GuestLev", GuestLevel);
    fields("GuestSecs", GuestSeconds);
}

void HomeTraining::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("TB_Grid", Buddy);
    fields("TB_SIndex", TimeRow);
    fields("TB_EIndex", CostRow);
    fields("TB_Mins", Minutes);
}

void HomeQueues::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("bitTimeTool", Busy);
    fields("BuildRank", SecondOpen);
}

HomeState::HomeState() {
    // A default building is a hall, so each needs its kind here. Afterwards the index equals the
    // kind, which the lookups by number below rely on.
    for (size_t i = 0; i < kBuildings; ++i)
        Buildings[i] = QVHomeMainFuncUnit(HomeMainFuncClassify(i));
}

void HomeState::SerializeState(XmlNode& node, int load) {
    if (load) {
        // Elements are matched by Id, so their order is free. Unknown numbers are skipped, and a
        // building without an element keeps its level.
        for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "func");) {
            uint32_t id = 0;
            XmlFields(*child, load)("Id", id);
            if (id < kBuildings) Buildings[id].SerializeXml(*child, load);
        }
    } else {
        for (QVHomeMainFuncUnit& building : Buildings) {
            XmlNode& child = *node.AddNode("func");
            child.AddAttrib("Id").Format("%d", building.get_Kind());
            building.SerializeXml(child, load);
        }
    }
    // These parts put their attributes on the same node, so a new attribute needs a name that no
    // other part uses.
    Farm.SerializeXml(node, load);
    Kitchen.SerializeXml(node, load);
    Mine.SerializeXml(node, load);
    Souls.SerializeXml(node, load);
    LifeSouls.SerializeXml(node, load);
    Cemetery.SerializeXml(node, load);
    Training.SerializeXml(node, load);
    Queues.SerializeXml(node, load);
}

/** The players who fed the hero's chicken, and its egg, are kept. */
void HomeState::BeginDay() {
    Farm.NetsUsed = Farm.FeedAward = 0;
    Farm.RiceQuality = Farm.VegetableQuality = 0;
    Farm.SeedRefreshes = Farm.VipSeedRefreshes = 0;
    Farm.Fed.clear();
    Kitchen.RaidsLeft = HomeKitchen::kRaids;
    // The marks survive the night, while all places wait to be mined again.
    Mine.Bits = (Mine.Bits & HomeMine::kMarks) | HomeMine::kAllWait;
    Mine.Bombings = 0;
    Souls.EarthSoulBit = 0;
    LifeSouls.PaidPulls = 0;
    Cemetery.IngotsUsed = 0;
    // Refilled from the cemetery's present level; 0 while the cemetery is closed.
    Cemetery.Phosphor = uint32_t(GetHomeFuncData(HomeFunc_GhostFire));
}

const QVHomeMainFuncUnit* HomeState::QueryMainFuncUnit(int building) const {
    return building >= 0 && size_t(building) < kBuildings ? &Buildings[size_t(building)] : nullptr;
}

int HomeState::GetHomeMainFuncLev(int building) const {
    const QVHomeMainFuncUnit* unit = QueryMainFuncUnit(building);
    // The hall's functions 1 to 5 are the other buildings, so its entry tells whether this one is
    // open. A closed building counts as level 0 whatever level is stored.
    return unit && Buildings[Home_Hall].GetChildFuncData(building) ? int(unit->Level) : 0;
}

int HomeState::GetHomeFuncData(int function) const {
    // The ranges of the buildings do not overlap, so the first match is the right one. Numbers
    // outside all ranges give 0.
    for (const QVHomeMainFuncUnit& building : Buildings)
        if (building.IsValiddFuncClassify(function))
            return GetHomeMainFuncLev(building.get_Kind()) ? building.GetChildFuncData(function)
                                                           : 0;
    return 0;
}

int HomeSpeedUpPrice(int64_t seconds) {
    // One for every five minutes, with a minute added before rounding down and at least 1: 539
    // seconds cost 1, 540 cost 2 and an hour costs 12.
    return int(std::max<int64_t>((seconds + 60) / 60 / 5, 1));
}

} // namespace Hollowmere
