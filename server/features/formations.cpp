/*
 * Keeps the formations that each hero has learned, and who stands in which slot. A slot holds
 * kHero, the buddyId of a companion or kNobody. learn places the hero, and join and leave never
 * remove him, so he stands in each learned formation; choose relies on this. Later changes of
 * slots, even those made by fill and leaveAll, go through join and leave, which check them and
 * tell the client.
 */
#include "server/features/formations.h"

#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/common_records.h"
#include "server/features/companions.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

void Formations::Formation::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "id", id);
    keep(node, load, "slots", slots);
}

void Formations::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "current", current);
    keepEach(node, load, "formation", learned);
}

Formations::Formations(World& theWorld) : Feature(theWorld) {
    answer(Request::ChooseFormation, &Formations::choose);
    answer(Request::JoinFormation, &Formations::join);
    answer(Request::LeaveFormation, &Formations::leave);
    subject("Formation", &Formations::write);
    Feature::order("formation", &Formations::order);
}

// The pointer leads into the vector of learned formations, so don't keep it across a call of
// learn, which may move them.
Formations::Formation* Formations::find(const Hero& hero, int32_t id) {
    for (Formation& formation : of_[hero].learned)
        if (formation.id == uint32_t(id)) return &formation;
    return nullptr;
}

const Formations::Formation* Formations::current(const Hero& hero) {
    return find(hero, int32_t(of_[hero].current));
}

bool Formations::learn(Hero& hero, const FormationIntensifyAttribute& record) {
    State& state = of_[hero];
    // The mask ignores layout bits beyond the slots. At least one usable bit must remain, or the
    // search below would run past slot 0.
    if (find(hero, int32_t(record.ID)) || !(record.Layout & ((1 << kSlots) - 1))) return false;
    Formation& formation = state.learned.emplace_back();
    formation.id = record.ID;
    // The hero starts in the highest slot that the layout allows: bits 1, 2 and 4 put him in slot
    // 4.
    size_t last = kSlots - 1;
    while (!(record.Layout >> last & 1)) --last;
    formation.slots[last] = kHero;
    // Zero means that no formation is chosen yet, so the first one learned becomes the current
    // one.
    if (!state.current) state.current = record.ID;
    hero.send(PacketId::AddFormation, NetPacket_Int(int32_t(record.ID)));
    return true;
}

void Formations::born(Hero& hero) {
    for (const _GUID& guid : findTemplate(hero.profession, hero.sex)->Formats)
        if (const auto* record = theAtt.Find<FormationIntensifyAttribute>(guid))
            learn(hero, *record);
}

/** The hero never fights alone because of a new formation: his companions come along. */
void Formations::choose(Hero& hero, NetPacket_Int& formation) {
    const Formation* chosen = find(hero, formation.value);
    if (!chosen) return;
    // Fetch the former formation before `current` changes, otherwise fill would get the new
    // formation's own slots.
    const Formation* former = current(hero);
    of_[hero].current = uint32_t(formation.value);
    hero.send(PacketId::ChooseFormation, formation);
    // The one slot that isn't empty is the hero's. A formation that already has companions keeps
    // its line-up.
    const bool isAlone = std::ranges::count(chosen->slots, kNobody) == kSlots - 1;
    if (isAlone && former) fill(hero, *chosen, former->slots);
}

// Puts the listed companions into free slots, from the lowest slot up, until either runs out. Ids
// that belong to no hired companion, such as those of empty slots, are skipped. `formation` is the
// stored object that join changes, so each round sees the slots filled before.
void Formations::fill(Hero& hero, const Formation& formation, std::span<const uint32_t> buddies) {
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(formation.id);
    const std::vector<Companion>& hired = world.get<Companions>().hired(hero);
    const auto isFree = [&](size_t slot) {
        return record && record->Layout >> slot & 1 && formation.slots[slot] == kNobody;
    };
    size_t slot = 0;
    for (const uint32_t buddy : buddies) {
        const auto companion = std::ranges::find(hired, buddy, &Companion::buddyId);
        // Skip a companion who is already placed, because join would move him.
        if (companion == hired.end() || std::ranges::count(formation.slots, buddy)) continue;
        while (slot < kSlots && !isFree(slot)) ++slot;
        if (slot == kSlots) return;
        const auto unit = companion - hired.begin() + 1;
        // Packs the place as join expects it: unit 2 and slot 3 give 2 * 65536 + 3 = 131075. Units
        // count from 1 in the order of hiring, since 0 is the hero.
        NetPacket_IntInt place(int32_t(formation.id), int32_t(unit << 16 | ptrdiff_t(slot)));
        join(hero, place);
    }
}

/** The second number contains the slot in its low half and the unit in its high half. */
void Formations::join(Hero& hero, NetPacket_IntInt& place) {
    Formation* formation = find(hero, place.first);
    const size_t slot = uint32_t(place.second) & 0xFFFF, unit = uint32_t(place.second) >> 16;
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(uint32_t(place.first));
    if (!formation || !record || slot >= kSlots || !(record->Layout >> slot & 1)) return;
    const Companion* companion = world.get<Companions>().find(hero, unit);
    if (unit != 0 && !companion) return;

    auto& slots = formation->slots;
    const uint32_t comes = companion ? companion->buddyId : kHero;
    // Someone already in the formation changes places with whoever is in the target slot, so
    // nobody appears twice and the hero can move. Someone from outside replaces a companion, but
    // not the hero, who would vanish from the formation.
    const auto before = std::find(slots.begin(), slots.end(), comes);
    if (before != slots.end())
        std::swap(*before, slots[slot]);
    else if (slots[slot] == kHero)
        return hero.refuse("不能将主角替换下阵");
    else
        slots[slot] = comes;
    hero.send(PacketId::JoinFormation, place);
}

void Formations::leave(Hero& hero, NetPacket_IntInt& place) {
    Formation* formation = find(hero, place.first);
    // Here the second number is the plain slot, without a unit in the high half as in join.
    const auto slot = size_t(uint32_t(place.second));
    if (!formation || slot >= kSlots || formation->slots[slot] == kHero) return;
    formation->slots[slot] = kNobody;
    hero.send(PacketId::LeaveFormation, place);
}

void Formations::lineUp(Hero& hero, const FormationIntensifyAttribute& record) {
    // The result doesn't matter: a formation that is already known can be chosen as well.
    learn(hero, record);
    NetPacket_Int id(int32_t(record.ID));
    choose(hero, id);
    std::vector<uint32_t> buddies;
    for (const Companion& companion : world.get<Companions>().hired(hero))
        buddies.push_back(companion.buddyId);
    // choose may have brought the former companions along; this fills the slots still free with
    // the other hired ones.
    if (const Formation* formation = current(hero)) fill(hero, *formation, buddies);
}

void Formations::leaveAll(Hero& hero, uint32_t buddyId) {
    // Goes through all learned formations, not just the current one, because a companion can stand
    // in several. leave only overwrites a slot, so the loops stay valid.
    for (const Formation& formation : of_[hero].learned)
        for (size_t slot = 0; slot < kSlots; ++slot) {
            NetPacket_IntInt place(int32_t(formation.id), int32_t(slot));
            if (formation.slots[slot] == buddyId) leave(hero, place);
        }
}

void Formations::write(const Hero& hero, XmlNode& root) {
    const auto guidOf = [](const auto* record) { return record ? record->Guid : _GUID{}; };
    const State& state = of_[hero];
    _GUID current = guidOf(theAtt.Find<FormationIntensifyAttribute>(state.current));
    keep(root, 0, "Cur", current);
    for (const Formation& formation : state.learned) {
        XmlNode& unit = *root.AddNode("unit");
        _GUID prototype = guidOf(theAtt.Find<FormationIntensifyAttribute>(formation.id));
        keep(unit, 0, "Prototype", prototype);
        // Each slot adds one entry that ends with a semicolon: a companion's GUID, nothing for the
        // hero, or 1 for an empty slot. A companion, the hero and an empty slot thus give
        // "GUID;;1;".
        XString slots;
        for (const uint32_t id : formation.slots) {
            const auto* buddy = theAtt.Find<BuddyAttribute>(id);
            if (buddy)
                slots += _Guid2StringA(buddy->Guid);
            else if (id != kHero)
                slots += "1"; // an empty slot
            slots += ";";
        }
        unit.set_Text(slots);
    }
}

/** "formation 雁灯" */
bool Formations::order(Hero& hero, std::istream& words) {
    std::string name;
    words >> name;
    const auto* formation = record<FormationIntensifyAttribute>(name);
    // Also fails when the hero already knows the formation, since learn then returns false.
    return formation && learn(hero, *formation);
}

std::unique_ptr<Feature> make_formations(World& world) {
    return std::make_unique<Formations>(world);
}

} // namespace peers
