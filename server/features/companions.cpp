/*
 * Keeps each hero's companions in two lists, hired and away, and moves them between the two with
 * their goods and progress. Other features address a companion by its unit, which is its position
 * in the hired list plus one, while 0 stands for the hero. Requests from clients pass through
 * objection, and only then do hireAsked and fireAsked reach hire and sendAway, which change the
 * lists and tell the client. hire itself checks only for duplicates and the highest number, so its
 * other callers decide about price and conditions themselves.
 */
#include "server/features/companions.h"

#include "Classes/att/mission_attributes.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/hiring_rules.h"
#include "Classes/rules/plain_equipment.h"
#include "server/features/formations.h"
#include "server/features/gifts.h"
#include "server/features/home.h"
#include "server/features/missions.h"
#include "server/features/wallets.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

/** Why a companion is sent to the client. */
enum Mode : uint8_t { kLoading = 0, kHired = 1 };

// The place counts from 1, like a unit; both callers pass it that way.
NetPacket_SynchBuddy describeCompanion(const Companion& companion, size_t place, uint8_t flags) {
    NetPacket_SynchBuddy packet;
    packet.buddyId = companion.buddyId;
    packet.index = uint8_t(place);
    packet.flags = flags;
    packet.level = uint32_t(companion.level);
    packet.experience = uint32_t(companion.experience);
    packet.soulSlotLevels = companion.soulSlotLevels;
    return packet;
}

/** A new companion comes in plain clothes. The first ones have no weapon, so that the player learns
 *  to buy a piece; the later ones bring theirs. */
void dress(Companion& companion) {
    const bool isArmed = companion.level > 4;
    // The slots must exist before the loop assigns to them by index.
    companion.worn.slots.resize(kWornSlots);
    const ProfessionClassify profession = companion.record()->Profession;
    // Adding !isArmed skips the first ordinary slot: a companion of level 4 starts one slot later,
    // one of level 5 at the slot itself. Slots without a matching plain item stay empty.
    for (size_t slot = EquipSlot_FirstOrdinary + !isArmed; slot <= EquipSlot_LastOrdinary; ++slot)
        if (const auto* item = FindPlainEquipment(slot, companion.level, profession))
            companion.worn.slots[slot] = Goods(*item);
}

} // namespace

const BuddyAttribute* Companion::record() const {
    return theAtt.Find<BuddyAttribute>(buddyId);
}

void Companion::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "buddy", buddyId);
    keep(node, load, "level", level);
    keep(node, load, "experience", experience);
    keep(node, load, "soulSlots", soulSlotLevels);
    worn.SerializeXml(node, load);
}

void Companions::State::SerializeXml(XmlNode& node, int load) {
    // The order of this list has to survive saving, because it defines the units.
    keepEach(node, load, "hired", hired);
    keepEach(node, load, "away", away);
}

Companions::Companions(World& theWorld) : Feature(theWorld) {
    answer(Request::Buddies, &Companions::next);
    answer(Request::HireBuddy, &Companions::hireAsked);
    answer(Request::FireBuddy, &Companions::fireAsked);
    // The method order of this class hides the inherited one, so the base class must be named
    // here.
    Feature::order("companion", &Companions::order);
}

Companion* Companions::find(const Hero& hero, size_t unit) {
    std::vector<Companion>& companions = hired(hero);
    // Unit 0 needs no check of its own: 0 - 1 wraps to the largest size_t, which is beyond the
    // list, and the result is null. The pointer is valid only until the hired list changes.
    return unit - 1 < companions.size() ? &companions[unit - 1] : nullptr;
}

size_t Companions::find(const Hero& hero, const _GUID& record) {
    const std::vector<Companion>& companions = hired(hero);
    for (size_t i = 0; i < companions.size(); ++i)
        if (const auto* buddy = companions[i].record(); buddy && buddy->Guid == record)
            return i + 1;
    return 0;
}

std::optional<_GUID> Companions::identify(const Hero& hero, size_t unit) {
    // The hero himself gets a zero record, which differs from the empty result for a unit that
    // doesn't exist.
    if (unit == 0) return _GUID{};
    const Companion* companion = find(hero, unit);
    const BuddyAttribute* record = companion ? companion->record() : nullptr;
    return record ? std::optional(record->Guid) : std::nullopt;
}

bool Companions::hire(Hero& hero, const BuddyAttribute& buddy) {
    auto& [hired, away] = of_[hero];
    const auto same = [&](const Companion& companion) { return companion.buddyId == buddy.ID; };
    if (hired.size() >= kMostHired || std::any_of(hired.begin(), hired.end(), same)) return false;
    const auto known = std::find_if(away.begin(), away.end(), same);
    if (known != away.end()) {
        hired.push_back(std::move(*known));
        away.erase(known);
    } else {
        Companion& companion = hired.emplace_back();
        // dress reads both the record behind buddyId and the level, so they must be set before it
        // is called.
        companion.buddyId = buddy.ID;
        companion.level = std::max(buddy.Level, 1);
        dress(companion);
    }
    // The companion is now last in the list, so the size is its unit. It is announced before its
    // goods, which refer to it by that number.
    hero.send(PacketId::Buddies, describeCompanion(hired.back(), hired.size(), kHired));
    // A client does not load the goods of dismissed companions, so they are sent when one returns.
    const std::vector<Goods> worn = hired.back().worn.slots;
    // The loop reads a copy, so nothing that put does to the companion's wallet can disturb it.
    for (size_t slot = 0; slot < worn.size(); ++slot)
        if (worn[slot]) world.get<Wallets>().put(hero, hired.size(), Wallet_Worn, slot, worn[slot]);
    return true;
}

bool Companions::sendAway(Hero& hero, size_t unit) {
    auto& [hired, away] = of_[hero];
    if (!find(hero, unit)) return false;
    away.push_back(std::move(hired[unit - 1]));
    // Closing the gap renumbers the later companions: if unit 2 of 3 leaves, unit 3 becomes unit
    // 2. Units obtained earlier are no longer valid.
    hired.erase(hired.begin() + ptrdiff_t(unit - 1));
    hero.send(PacketId::FireBuddy, NetPacket_Int(int32_t(unit)));
    return true;
}

void Companions::addExperience(Hero& hero, size_t unit, int32_t experience) {
    Companion* companion = find(hero, unit);
    if (!companion) return;
    const int32_t reached = levelAfter(companion->level, companion->experience, experience);
    // The exchange stores the new level and returns the old one, so the level is sent only when it
    // has changed, but the experience in either case.
    if (reached != std::exchange(companion->level, reached))
        hero.send(PacketId::SynchBuddyLevel, NetPacket_IntInt(int32_t(unit), reached));
    hero.send(PacketId::SynchBuddyExp, NetPacket_IntInt(int32_t(unit), companion->experience));
}

void Companions::tellGrowth(Hero& hero, size_t unit) {
    const Companion* companion = find(hero, unit);
    if (!companion) return;
    hero.send(PacketId::SynchBuddyLevel, NetPacket_IntInt(int32_t(unit), companion->level));
    hero.send(PacketId::SynchBuddyExp, NetPacket_IntInt(int32_t(unit), companion->experience));
    for (int32_t group = 0; group < int32_t(companion->soulSlotLevels.size()); ++group)
        hero.send(PacketId::SynchBuddySoulSlotLv,
                  NetPacket_4Int(
                      {int32_t(unit), group, int32_t(companion->soulSlotLevels[size_t(group)])}));
}

/** Counts the hired companions first, then the dismissed ones. */
bool Companions::sendPage(Hero& hero, size_t place, uint8_t mode) {
    const auto& [hired, away] = of_[hero];
    if (place >= hired.size() + away.size()) return false;
    const bool isHired = place < hired.size();
    // With 2 hired and 1 dismissed, place 2 is away[0]. It is sent as number 3 with the flag
    // kFired.
    const Companion& companion = isHired ? hired[place] : away[place - hired.size()];
    const int flags = isHired ? mode : mode | NetPacket_SynchBuddy::kFired;
    hero.send(PacketId::Buddies, describeCompanion(companion, place + 1, uint8_t(flags)));
    return true;
}

void Companions::sendPages(Hero& hero) {
    for (size_t place = 0; sendPage(hero, place, kHired); ++place) {
    }
}

/** While a client loads its hero, it requests one companion after the other. */
void Companions::next(Hero& hero, NetPacket_Int& place) {
    // A negative place is treated as 0. Beyond the last companion, the client still gets an
    // answer, an empty packet.
    if (!sendPage(hero, size_t(std::max(place.value, 0)), kLoading))
        hero.send(PacketId::Buddies, NetPacket_SynchBuddy());
}

std::string Companions::objection(const Hero& hero, const BuddyAttribute& buddy) {
    const auto& [hired, away] = of_[hero];
    const auto same = [&](const Companion& companion) { return companion.buddyId == buddy.ID; };
    // The checks up to the money apply to everyone. A dismissed companion or one that came with a
    // gift passes after them, without the conditions of the hiring list below.
    if (std::any_of(hired.begin(), hired.end(), same)) return "已经招募了";
    if (hired.size() >= kMostHired) return "鬼仆数量达到上限";
    if (uint32_t(hero.value(Value_BuddyRank)) < buddy.Quality) {
        const auto* rank = RowOrLast(theAtt.BuddyRanks, buddy.Quality);
        return std::string("鬼品到了") + (rank ? rank->Name.c_str() : "") + "，它才肯跟你走";
    }
    if (hero.money(Money_Paper) < int64_t(buddy.Cost)) return Hero::shortageOf(Money_Paper);
    if (std::any_of(away.begin(), away.end(), same)) return {}; // the hero already has it
    if (cameWithGift(hero, buddy)) return {};
    if (buddy.ShowType != 0) return "它不在招募榜上";
    const Employer employer{
        uint32_t(hero.vipLevel()),
        [&](uint32_t mission) { return world.get<Missions>().isCompleted(hero, mission); },
        [&](const ItemAttribute& item) { return world.get<Wallets>().count(hero, item) > 0; }};
    // An empty text means that nothing stands in the way; hireAsked and wouldCome both rely on
    // this.
    return OpenWish(buddy, employer).GetText().c_str();
}

bool Companions::wouldCome(const Hero& hero, const BuddyAttribute& buddy) {
    // objection lets dismissed companions through, so they have to be excluded here to leave only
    // first hirings.
    return std::ranges::find(of_[hero].away, buddy.ID, &Companion::buddyId) ==
               of_[hero].away.end() &&
           objection(hero, buddy).empty();
}

void Companions::hireAsked(Hero& hero, NetPacket_Guid& asked) {
    const auto* buddy = theAtt.Find<BuddyAttribute>(asked.guid);
    if (!buddy) return;
    // A client may also request the companion of a gift, which has already arrived with it.
    if (find(hero, asked.guid) && cameWithGift(hero, *buddy)) return;
    const std::string reason = objection(hero, *buddy);
    if (!reason.empty()) return hero.refuse(reason);
    // objection has already checked the money as well as the two conditions under which hire
    // fails, so the hero doesn't pay for nothing. A returning companion costs the full price
    // again.
    hero.changeMoney(Money_Paper, -int32_t(buddy->Cost));
    hire(hero, *buddy);
}

void Companions::fireAsked(Hero& hero, NetPacket_Guid& asked) {
    const size_t unit = find(hero, asked.guid);
    if (!unit) return;
    if (world.get<Home>().of(hero).Training.Buddy == asked.guid)
        return hero.refuse("正在接受供奉仪式的鬼仆不能被解雇");
    // The formations are left while the unit still refers to this companion. After sendAway, the
    // same number would mean the next one or nobody.
    world.get<Formations>().leaveAll(hero, find(hero, unit)->buddyId);
    sendAway(hero, unit);
}

/** "companion 石敢当" */
bool Companions::order(Hero& hero, std::istream& words) {
    std::string name;
    words >> name;
    // The order calls hire directly, so it costs nothing and ignores rank and conditions. An
    // unknown name makes it return false.
    const auto* buddy = record<BuddyAttribute>(name);
    return buddy && hire(hero, *buddy);
}

std::unique_ptr<Feature> make_companions(World& world) {
    return std::make_unique<Companions>(world);
}

} // namespace peers
