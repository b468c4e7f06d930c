/*
 * Keeps each hero's victories by scene and decides from them what is open, what was beaten and
 * whether another fight is allowed today. won() is the centre: it creates or raises an entry,
 * tells the client, and may open the elite twin of the map. A new day and a bought challenge clear
 * the low half of entries but keep the high half, so the victory itself stays. That a map's elite
 * twin is open is stored as an ordinary entry, kEliteOpen, in the twin's own list.
 */
#include "server/features/dungeons.h"

#include "Classes/att/populace_attribute.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/rules/dungeons_rules.h"
#include "Classes/rules/map_rules.h"
#include "framework/path.h"
#include "server/features/activities.h"
#include "server/features/missions.h"
#include "server/map_file.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** The number (BID) of a unit that the map's file places. */
uint32_t numberOf(uint32_t unitId) {
    // Drops the high half of the ID, which entries have no place for: 0x00120003 becomes 3.
    return unitId & 0xFFFF;
}

} // namespace

void Dungeons::Scene::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "name", name);
    keep(node, load, "battles", battles);
}

void Dungeons::State::SerializeXml(XmlNode& node, int load) {
    keepEach(node, load, "scene", scenes);
}

Dungeons::Dungeons(World& theWorld) : Feature(theWorld) {
    answer(Request::DungeonProgress, &Dungeons::answerOne);
    answer(Request::AllDungeonProgress, &Dungeons::answerAll);
    answer(Request::BuyChallenge, &Dungeons::buy);
    subject("BattleSchedule", &Dungeons::write);
    // Qualified because this class has its own order(), which hides the inherited one.
    Feature::order("won", &Dungeons::order);
}

// Null when the scene or the number has no entry. The pointer leads into the stored list, so it is
// no longer good after add(), which inserts and sorts.
uint32_t* Dungeons::find(const Hero& hero, const std::string& scene, uint32_t number) {
    for (Scene& known : of_[hero].scenes)
        if (known.name == scene) return FindBattle(known.battles, number);
    return nullptr;
}

// The caller must have checked that there is no such entry, because none is looked for here. The
// new entry starts with no fights: number 3 is stored as 0x00030000. Sorting keeps the order that
// the list promises.
void Dungeons::add(const Hero& hero, const std::string& scene, uint32_t number) {
    auto& scenes = of_[hero].scenes;
    auto known = std::find_if(scenes.begin(), scenes.end(),
                              [&](const Scene& each) { return each.name == scene; });
    if (known == scenes.end()) known = scenes.insert(known, {scene, {}});
    known->battles.push_back(number << 16);
    std::sort(known->battles.begin(), known->battles.end());
}

// The first zone whose file name matches decides. An elite zone depends on its stored entry alone,
// not on level or missions; a town is never open as a dungeon, and neither is a scene without a
// zone.
bool Dungeons::isOpen(const Hero& hero, const std::string& scene) {
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records()) {
        if (!(_pyxFileGetNameA(zone->Scene) == scene.c_str())) continue;
        if (zone->Elite) return find(hero, scene, kEliteOpen);
        const bool isTown = zone->Sort == 0;
        return !isTown && IsZoneReached(*zone, hero.level()) &&
               IsZoneOpen(*zone, [&](uint32_t mission) {
                   return world.get<Missions>().knows(hero, mission);
               });
    }
    return false;
}

bool Dungeons::isWon(const Hero& hero, const std::string& scene, uint32_t unitId) {
    return find(hero, scene, numberOf(unitId));
}

// Entries hold numbers, not enemies, so the map's file has to say who stood there. Scenes whose
// map is not found are passed over. The unit is looked up only after its entry was found.
bool Dungeons::hasBeaten(const Hero& hero, const _GUID& enemy) {
    return std::ranges::any_of(of_[hero].scenes, [&](Scene& known) {
        const MapFile* map = world.findMap(known.name);
        return map && std::ranges::any_of(map->battles(), [&](uint32_t number) {
                   return FindBattle(known.battles, number) &&
                          map->find(MapFile::unitOf(number))->record->Guid == enemy;
               });
    });
}

bool Dungeons::hasChallengeLeft(const Hero& hero, const std::string& scene, uint32_t unitId,
                                uint32_t most) {
    // A unit that was never beaten has no entry, so null is passed on here.
    return HasChallengeLeft(find(hero, scene, numberOf(unitId)), most);
}

void Dungeons::won(Hero& hero, const std::string& scene, uint32_t unitId) {
    const uint32_t number = numberOf(unitId);
    if (!find(hero, scene, number)) add(hero, scene, number);
    // Searched again because add() may have moved the entries. It can't be null now.
    uint32_t& entry = *find(hero, scene, number);
    // One more would carry into the number of the unit: 0x0003FFFF would become 0x00040000, a
    // victory over unit 4.
    if (TimesFought(entry) < 0xFFFF) ++entry;
    tell(hero, scene);
    openElite(hero, scene);
    const MapFile* map = world.findMap(scene);
    if (const PlacedUnit* unit = map ? map->find(unitId) : nullptr)
        world.get<Activities>().count(hero, Activity::WinInDungeon, 1, unit->record->Guid);
}

// Does nothing for a scene that is elite itself, for a twin that is already open, or when either
// map is missing. Otherwise every number in the map's list of battles needs an entry, which is why
// won() calls this after storing its own.
void Dungeons::openElite(Hero& hero, const std::string& scene) {
    const std::string elite = TwinScene(scene, true);
    const MapFile* map = world.findMap(scene);
    if (!map || IsEliteScene(scene) || find(hero, elite, kEliteOpen) || !world.findMap(elite))
        return;
    for (const uint32_t battle : map->battles())
        if (!find(hero, scene, battle)) return;
    add(hero, elite, kEliteOpen);
    tell(hero, elite);
    hero.send(PacketId::DungeonOpenElite, NetPacket_Null());
}

void Dungeons::tell(Hero& hero, const std::string& scene, PacketId id) {
    constexpr int kBeginner = 5; // below this level the first fight can't be skipped
    constexpr uint8_t kNoWayOut = 1;
    NetPacket_SynchBattleSchedule packet;
    packet.scene = XString(scene);
    // Holds only while the hero has no entry in any scene; the first victory ends it, whatever the
    // level.
    if (hero.level() < kBeginner && of_[hero].scenes.empty()) packet.flag = kNoWayOut;
    // A scene without victories is still answered, with an empty list.
    for (const Scene& known : of_[hero].scenes)
        if (known.name == scene) packet.battles = known.battles;
    hero.send(id, packet);
}

void Dungeons::answerOne(Hero& hero, NetPacket_String& scene) {
    tell(hero, scene.text.c_str());
}

void Dungeons::answerAll(Hero& hero, NetPacket_Null&) {
    NetPacket_SynchAllBattleSchedule packet;
    for (const Scene& known : of_[hero].scenes)
        packet.scenes.push_back({XString(known.name), known.battles});
    hero.send(PacketId::AllDungeonProgress, packet);
}

/** Resets the number of fights against that enemy today. Not for chests. */
void Dungeons::buy(Hero& hero, NetPacket_IntString& battle) {
    const MapFile* map = world.findMap(battle.text.c_str());
    uint32_t* entry = find(hero, battle.text.c_str(), uint32_t(battle.value));
    if (!map || std::ranges::find(map->battles(), uint32_t(battle.value)) == map->battles().end() ||
        !entry || TimesFought(*entry) == 0)
        return hero.refuse("你不需要购买挑战次数");
    // The last of the checks, so that a refused request costs nothing. Afterwards the entry
    // 0x00030002 becomes 0x00030000: unit 3 stays beaten, with no fights today.
    if (!hero.pay(Money_Ingots, kChallengePrice)) return;
    *entry = BattleOf(*entry) << 16;
    tell(hero, battle.text.c_str(), PacketId::BuyChallenge);
}

// Clears the fights of today in all scenes and sends the whole progress at once. The empty packet
// is there because answerAll() has the form of a request's handler.
void Dungeons::nextDay(Hero& hero) {
    for (Scene& known : of_[hero].scenes)
        for (uint32_t& entry : known.battles) entry = BattleOf(entry) << 16;
    NetPacket_Null all;
    answerAll(hero, all);
}

void Dungeons::write(const Hero& hero, XmlNode& root) {
    for (Scene& known : of_[hero].scenes) {
        XmlNode& node = *root.AddNode("s");
        keep(node, 0, "Scene", known.name);
        keep(node, 0, "Ids", known.battles);
    }
}

/** "won weidu.scene 1" */
bool Dungeons::order(Hero& hero, std::istream& words) {
    std::string scene;
    uint32_t number;
    if (!(words >> scene >> number)) return false;
    const MapFile* map = world.findMap(scene);
    // The order names the unit by its plain number; the flag turns that into the ID that the map
    // knows. Units that the map lacks are rejected before won() could store them.
    if (!map || !map->has(number | MapFile::kPlacedByFile)) return false;
    won(hero, scene, number | MapFile::kPlacedByFile);
    return true;
}

std::unique_ptr<Feature> make_dungeons(World& world) {
    return std::make_unique<Dungeons>(world);
}

} // namespace peers
