/*
 * Changes the places of heroes and tells the other clients on the same map. A change of map
 * follows a fixed path: `left` removes the hero from the old map, its place is set, and `arrive`
 * makes its client load the new one and shows it to the others there. Walking and transmitting
 * change only the coordinates. Clients learn who is already there through `nextUnits`. Gates lead
 * from `travel` or `useFunction` through `passGate` to `move`. Residents have no client and are
 * tracked in `residents_`.
 */
#include "server/features/walking.h"

#include "Classes/att/feature_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/netpkt/map_records.h"
#include "framework/path.h"
#include "server/features/missions.h"
#include "server/reach.h"

#include <cstdio>
#include <utility>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr size_t kUnitsInPage = 20;

NetPacket_LoadPlayer describePlayer(const Hero& hero) {
    NetPacket_LoadPlayer packet;
    packet.unitId = hero.unitId;
    packet.level = uint32_t(hero.level());
    packet.vipLevel = uint32_t(hero.vipLevel());
    packet.x = hero.x;
    packet.y = hero.y;
    packet.name = XString(hero.name);
    packet.guildName = XString(hero.guildName);
    // The profession takes the upper four bits, the sex the lower four: 3 and 1 give 49. Both must
    // stay below 16 to fit.
    packet.professionAndSex = uint8_t(hero.profession << 4 | hero.sex);
    return packet;
}

std::pair<int32_t, int32_t> levelsOf(const Hero& hero) {
    return {hero.level(), hero.vipLevel()};
}

// For records that carry just a unit and its place, such as those for walking and transmitting.
template <class Record>
Record placeOf(const Hero& hero) {
    Record packet;
    packet.unitId = hero.unitId;
    packet.x = hero.x;
    packet.y = hero.y;
    return packet;
}

XString packOf(const std::string& scene) {
    // Zones name their scene with a path, while heroes keep the bare file name. The result is
    // empty if no zone has this scene.
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
        if (_pyxFileGetNameA(zone->Scene) == scene.c_str()) return zone->Assemble;
    return {};
}

} // namespace

Walking::Walking(World& theWorld) : Feature(theWorld) {
    answer(Request::Unit, &Walking::findUnit);
    answer(Request::UnitsOfMap, &Walking::nextUnits);
    answer(Request::Interact, &Walking::useFunction);
    answer(Request::WalkTo, &Walking::walk);
    answer(Request::Travel, &Walking::travel);
    order("place", &Walking::place);
}

// The receivers are chosen by the scene the hero has at this moment, so a farewell must be sent
// before the scene changes and a greeting after it.
void Walking::sendOthers(const Hero& hero, PacketId id, const NetPacket& record) const {
    for (const auto& other : world.heroes())
        if (other.get() != &hero && other->inWorld() && other->scene == hero.scene)
            other->send(id, record);
}

void Walking::move(Hero& hero, const std::string& scene, int32_t x, int32_t y,
                   const std::string& command) {
    // Must come first: once the scene is changed, the old map would not hear of the departure and
    // would keep showing the hero.
    left(hero);
    hero.scene = scene;
    hero.x = x;
    hero.y = y;
    arrive(hero, command);
}

bool Walking::isSeen(const Hero& hero) const {
    return hero.inWorld() || residents_.contains(hero.unitId);
}

void Walking::appear(Hero& resident, const std::string& scene, int32_t x, int32_t y) {
    // A resident that is still on a map leaves it first, so this can be called again to move it.
    // If it is on none, nothing is sent.
    vanish(resident);
    residents_.insert(resident.unitId);
    resident.scene = scene;
    resident.x = x;
    resident.y = y;
    sendOthers(resident, PacketId::LoadPlayer, describePlayer(resident));
}

void Walking::stroll(Hero& resident, int32_t x, int32_t y) {
    // The server puts the resident at its destination at once; the walk itself is left to the
    // clients.
    resident.x = x;
    resident.y = y;
    sendOthers(resident, PacketId::WalkTo, placeOf<NetPacket_Server_MoveTo>(resident));
}

void Walking::vanish(Hero& resident) {
    // `erase` returns 0 for a resident that is on no map, so a second call sends nothing.
    if (residents_.erase(resident.unitId)) left(resident);
}

void Walking::arrive(Hero& hero, const std::string& command) {
    NetPacket_EnterScene packet;
    packet.sceneFile = XString(hero.scene);
    packet.packName = packOf(hero.scene);
    packet.command = XString(command);
    packet.x = hero.x;
    packet.y = hero.y;
    packet.heroUnitId = hero.unitId;
    hero.send(PacketId::EnterScene, packet);
    // A hero that is offline or still loading can be moved, too. No client sees it, so none is
    // told.
    if (hero.inWorld()) sendOthers(hero, PacketId::LoadPlayer, describePlayer(hero));
    // Notes what the others were just told; otherwise the next `tick` could describe the hero to
    // them again.
    shownLevels_[hero.unitId] = levelsOf(hero);
}

// Finds changed levels by comparison, so code that raises a level need not report it here. The
// whole description is sent again, as it contains both levels.
void Walking::tick() {
    for (const auto& hero : world.heroes()) {
        if (!hero->inWorld()) continue;
        const auto levels = levelsOf(*hero);
        // Stores the new levels and returns the old ones in one step. A hero without an entry
        // starts with 0 and 0, and is described if its levels differ.
        if (std::exchange(shownLevels_[hero->unitId], levels) != levels)
            sendOthers(*hero, PacketId::LoadPlayer, describePlayer(*hero));
    }
}

void Walking::transmit(Hero& hero, int32_t x, int32_t y) {
    hero.x = x;
    hero.y = y;
    const auto packet = placeOf<NetPacket_Server_TransmitTo>(hero);
    // Unlike a walk, this did not start in the hero's own client, so that one is told as well.
    hero.send(PacketId::TransmitTo, packet);
    sendOthers(hero, PacketId::TransmitTo, packet);
}

void Walking::left(Hero& hero) {
    sendOthers(hero, PacketId::DeleteUnit, NetPacket_Int(int32_t(hero.unitId)));
}

/** The client walks there by itself, and reports its destination. */
void Walking::walk(Hero& hero, NetPacket_Client_MoveTo& target) {
    const MapFile* map = world.findMap(hero.scene);
    // The client is already on its way, so a refused target puts it back to the last place the
    // server accepted.
    if (map && !map->canStand(target.x, target.y))
        return hero.send(PacketId::TransmitTo,
                         placeOf<NetPacket_Server_TransmitTo>(hero)); // others saw nothing
    hero.x = target.x;
    hero.y = target.y;
    sendOthers(hero, PacketId::WalkTo, placeOf<NetPacket_Server_MoveTo>(hero));
}

/** After loading its map, a client requests page after page until the number is negative. */
void Walking::nextUnits(Hero& hero, NetPacket_Int& page) {
    // A negative page counts as 0; page 2 skips 40 units.
    size_t skipped = size_t(std::max(page.value, 0)) * kUnitsInPage, sent = 0;
    for (const auto& other : world.heroes()) {
        // Skipping must count exactly the units that would be sent, so this filter comes before
        // it.
        if (other.get() == &hero || !isSeen(*other) || other->scene != hero.scene) continue;
        if (skipped > 0) {
            --skipped;
            continue;
        }
        // Reached only when another unit follows a full page, and the page number in the answer
        // says so. With 45 units, pages 0 and 1 end here, while page 2 sends 5 and then -1.
        // Exactly 20 units end with -1 at once.
        if (sent == kUnitsInPage) return hero.send(PacketId::UnitsOfMap, page);
        hero.send(PacketId::LoadPlayer, describePlayer(*other));
        ++sent;
    }
    hero.send(PacketId::UnitsOfMap, NetPacket_Int(-1));
}

void Walking::findUnit(Hero& hero, NetPacket_Int& unit) {
    // Restores the unsigned number that was sent as a signed one. For a unit that is unknown,
    // unseen or elsewhere, no answer is sent.
    const Hero* other = world.findHero(uint32_t(unit.value));
    if (other && isSeen(*other) && other->scene == hero.scene)
        hero.send(PacketId::LoadPlayer, describePlayer(*other));
}

/** Returns false for a function that leads to no other map. */
bool Walking::passGate(Hero& hero, const REF<XmlNode>& function, const std::string& command) {
    if (!function) return false;
    const XString target = function->FindAttribValue("Scene");
    const XString* place = function->FindAttrib("Location");
    int32_t x, y;
    // "300;420" gives x 300 and y 420. Both numbers must be read, as they have no value otherwise.
    if (target.IsEmpty() || !place || sscanf(place->c_str(), "%d;%d", &x, &y) != 2) return false;
    // A refused gate still counts as handled. With false, the callers would try further functions
    // or send a second refusal.
    if (!offer(world, hero, function))
        hero.refuse("等级不足");
    else
        move(hero, _pyxFileGetNameA(target).c_str(), x, y, command);
    return true;
}

/** Travels through a gate, here or on the world map: a unit whose function names another map. */
void Walking::travel(Hero& hero, NetPacket_IntString& gate) {
    const auto unitId = uint32_t(gate.value);
    const MapFile* here = world.findMap(hero.scene);
    // The hero's own map takes precedence; a unit it does not have is looked up on the world map.
    const Reached unit =
        reach(world, hero, here && here->has(unitId) ? hero.scene : "bigmap.scene", unitId);
    if (!unit) return hero.refuse(unit.objection);
    // The unit's single function is tried before its list, and the first gate found ends the
    // search.
    if (passGate(hero, unit->function, gate.text.c_str())) return;
    for (const auto& function : unit->functions)
        if (passGate(hero, function, gate.text.c_str())) return;
    hero.refuse("这里没有路");
}

/** A function of a unit on the map, by its index in the list, or a talk with it. So far only gates
 *  are handled completely by the server. */
void Walking::useFunction(Hero& hero, NetPacket_IntInt& wish) {
    const Reached unit = reach(world, hero, hero.scene, uint32_t(wish.first));
    // A negative index becomes a huge number here, so it fails the size check below unless the
    // missions have already handled the talk.
    const size_t index = size_t(wish.second);
    if (!unit) return hero.refuse(unit.objection);
    if (wish.second < 0 && world.get<Missions>().talked(hero, unit->record->Guid)) return;
    if (index >= unit->functions.size() || !passGate(hero, unit->functions[index], {}))
        hero.refuse("这里没有路");
}

/** "place wugang.scene 300 420" */
bool Walking::place(Hero& hero, std::istream& words) {
    std::string scene;
    int32_t x, y;
    // All three words are required; otherwise the hero stays where it is.
    if (!(words >> scene >> x >> y)) return false;
    move(hero, scene, x, y);
    return true;
}

std::unique_ptr<Feature> make_walking(World& world) {
    return std::make_unique<Walking>(world);
}

} // namespace peers
