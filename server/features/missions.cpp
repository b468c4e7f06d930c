/*
 * Keeps the accepted and completed quests of each hero and tells the client about changes.
 * Progress comes in two ways: tick() recalculates what can be read from the hero's present state,
 * such as goods, companions or buildings, while fights and talks are reported through
 * foughtInArena(), talked() and did(). A quest enters the list through begin(), after mayAccept()
 * has agreed. It leaves by giveUp() or by complete(), which also records it as completed; finish()
 * checks the award before that.
 */
#include "server/features/missions.h"

#include "Classes/att/item_rules.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/common_records.h"
#include "framework/base64.h"
#include "framework/path.h"
#include "server/features/companions.h"
#include "server/features/dungeons.h"
#include "server/features/entering.h"
#include "server/features/fights.h"
#include "server/features/formations.h"
#include "server/features/hell_road.h"
#include "server/features/home.h"
#include "server/features/wallets.h"
#include "server/reach.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr size_t kMostAccepted = 10;

/** To accept a quest or hand it in, the hero must stand before that person. */
bool isBefore(World& world, const Hero& hero, int32_t unitId, const _GUID& person) {
    // The client names the unit, so it must be found within reach in the hero's own scene and also
    // be the person the quest asks for.
    const Reached unit = reach(world, hero, hero.scene, uint32_t(unitId));
    return unit && unit->record->Guid == person;
}

} // namespace

void Missions::Mission::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "id", id);
    keep(node, load, "progress", progress);
}

void Missions::State::SerializeXml(XmlNode& node, int load) {
    keepEach(node, load, "accepted", accepted);
    keep(node, load, "completed", completed);
}

Missions::Missions(World& theWorld) : Feature(theWorld) {
    answer(Request::AcceptMission, &Missions::accept);
    answer(Request::GiveUpMission, &Missions::giveUp);
    answer(Request::HandInMission, &Missions::handIn);
    answer(Request::BuyMission, &Missions::handInForIngots);
    answer(Request::AcceptBuddyMission, &Missions::acceptFromAfar);
    subject("Mission", &Missions::write);
    // The qualification is needed because the class has its own order(), which hides the inherited
    // function of that name.
    Feature::order("done", &Missions::order);
}

// The result points into the hero's list of accepted quests, so don't keep it across a call that
// adds or removes one.
Missions::Mission* Missions::find(const Hero& hero, int32_t id) {
    for (Mission& mission : of_[hero].accepted)
        if (mission.id == uint32_t(id)) return &mission;
    return nullptr;
}

/** Quests of the companions in the activity centre can be accepted anywhere. Each of them has
 * three; others wait for a quest of the story. */
static bool isOfCompanion(uint32_t mission) {
    constexpr size_t kErrands = 3;
    return std::ranges::any_of(theAtt.List<BuddyAttribute>().Records(), [&](const auto& buddy) {
        const auto& quests = buddy->CompleteMission;
        return quests.size() == kErrands && std::ranges::count(quests, mission);
    });
}

/** Whether the hero would lose a function of the main screen without this quest. */
static bool keepsFunctionOpen(const Hero& hero, uint32_t mission) {
    return std::ranges::any_of(theAtt.MainBtnOpenRules, [&](const MainBtnOpenRuleAtt& rule) {
        // A hero who has reached the rule's level no longer depends on the quest: with a rule for
        // level 30, it matters at level 29 but not at 30.
        return uint32_t(rule.AcceptedMission) == mission && hero.level() < rule.Level;
    });
}

bool Missions::isCompleted(const Hero& hero, uint32_t id) {
    const auto& completed = of_[hero].completed;
    return std::find(completed.begin(), completed.end(), id) != completed.end();
}

/** Quests that the game no longer has would keep their places for ever. */
void Missions::arriving(Hero& hero) {
    std::erase_if(of_[hero].accepted,
                  [](const Mission& mission) { return !theAtt.Find<Record>(mission.id); });
}

// Progress

void Missions::tick() {
    for (const auto& hero : world.heroes())
        if (hero->inWorld()) count(*hero);
}

// Progress can also fall, for example when the hero parts with goods that a quest wants. Quests
// that advance by events get their stored progress back from progressOf() and so stay as they are.
void Missions::count(Hero& hero) {
    for (Mission& mission : of_[hero].accepted) {
        const int32_t now = progressOf(hero, mission);
        if (now != mission.progress) advance(hero, mission, now);
    }
}

// The packet for accepting a quest also carries its later progress; the client gets the new total,
// not the difference.
void Missions::advance(Hero& hero, Mission& mission, int32_t progress) {
    mission.progress = progress;
    world.noteChange();
    hero.send(PacketId::AcceptMission, NetPacket_IntInt(int32_t(mission.id), progress));
}

// Calculates progress from the hero's present state where the purpose allows it. Amounts are
// capped at what is needed, and conditions that are met or not give 1 or 0. For other purposes,
// and for a quest without a record, the stored progress is returned.
int32_t Missions::progressOf(const Hero& hero, const Mission& mission) {
    const Record* record = theAtt.Find<Record>(mission.id);
    const MissionPurpose* purpose = record ? record->Purpose.get() : nullptr;
    if (const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(purpose)) {
        const auto* item = theAtt.Find<ItemAttribute>(have->Goods);
        // With 5 pieces wanted and 8 in the bag the progress is 5, so further pieces cause no more
        // messages.
        return item ? std::min(world.get<Wallets>().count(hero, *item), have->Count) : 0;
    }
    if (const auto* hire = dynamic_cast<const MissionPurpose_HireBuddy*>(purpose)) {
        const auto& hired = world.get<Companions>().hired(hero);
        const auto count = std::ranges::count_if(hired, [hire](const Companion& each) {
            // A quest that names no companion counts everyone hired.
            return !hire->Buddy || (each.record() && each.record()->Guid == hire->Buddy);
        });
        return std::min(int32_t(count), hire->Needed());
    }
    if (dynamic_cast<const MissionPurpose_UseFormat*>(purpose)) {
        const auto* formation = world.get<Formations>().current(hero);
        // The formation counts once a slot holds somebody other than the hero.
        return formation &&
               std::any_of(formation->slots.begin(), formation->slots.end(), [](uint32_t who) {
                   return who != Formations::kHero && who != Formations::kNobody;
               });
    }
    if (const auto* forge = dynamic_cast<const MissionPurpose_EquipmentForge*>(purpose)) {
        // Unit 0 is the hero and the companions follow from 1. A quest about companions looks at
        // units 1 to the number hired, any other at unit 0 alone.
        const size_t last = forge->Buddy ? world.get<Companions>().hired(hero).size() : 0;
        size_t done = 0, all = 0;
        for (size_t unit = forge->Buddy ? 1 : 0; unit <= last; ++unit, ++all) {
            const Wallet& worn = *world.get<Wallets>().find(hero, unit, Wallet_Worn);
            // A slot that doesn't exist or is empty counts as not forged.
            done += forge->Slot < worn.slots.size() && worn.slots[forge->Slot] &&
                    int64_t(worn.slots[forge->Slot].details().Forge) >= forge->Count;
        }
        // If two of three companions have the forged piece, the result is 1, or 0 if the quest is
        // for all. Without companions done and all are both 0, so the first condition keeps the
        // quest from being fulfilled by nobody.
        return done > 0 && (done == all || !forge->IsForAll());
    }
    if (const auto* building = dynamic_cast<const MissionPurpose_Building*>(purpose))
        return std::min(world.get<Home>().of(hero).GetHomeMainFuncLev(int(building->Slot)),
                        building->Needed());
    if (const auto* hell = dynamic_cast<const MissionPurpose_HellRoad*>(purpose))
        return world.get<HellRoad>().hasWonOn(hero, uint32_t(hell->Road));
    return mission.progress;
}

// Null for an unknown quest and for one with another kind of purpose, so callers can go through
// all accepted quests and skip those that don't concern them.
template <class Purpose>
static const Purpose* purposeOf(uint32_t mission) {
    const auto* record = theAtt.Find<MissionAttribute>(mission);
    return record ? dynamic_cast<const Purpose*>(record->Purpose.get()) : nullptr;
}

void Missions::foughtInArena(Hero& hero, bool won) {
    for (Mission& mission : of_[hero].accepted) {
        const auto* arena = purposeOf<MissionPurpose_Athletics>(mission.id);
        // A lost fight counts too, unless the quest asks for victories.
        if (!arena || mission.progress >= arena->Needed() || (arena->Win && !won)) continue;
        // A smaller rank is better: if the quest asks for rank 100, a hero at 100 advances and one
        // at 101 doesn't. Rank 0 in the quest means no condition.
        if (arena->Rank && hero.value(Value_Rank) > arena->Rank) continue;
        advance(hero, mission, mission.progress + 1);
    }
}

// The result tells whether an accepted quest asks for this person, and stays true after the first
// talk. Progress and the message to the client come just once.
bool Missions::talked(Hero& hero, const _GUID& person) {
    bool isAsked = false;
    for (Mission& mission : of_[hero].accepted) {
        const auto* talk = purposeOf<MissionPurpose_TalkWithNpc>(mission.id);
        if (!talk || talk->NPC != person) continue;
        isAsked = true;
        if (!mission.progress) advance(hero, mission, 1);
    }
    return isAsked;
}

void Missions::did(Hero& hero, Activity activity, int32_t times, const _GUID& what) {
    if (activity != Activity::WinInDungeon) return;
    for (Mission& mission : of_[hero].accepted) {
        const auto* kill = purposeOf<MissionPurpose_KillMonster>(mission.id);
        if (!kill || kill->NPC != what || mission.progress >= kill->Count) continue;
        // Several wins may be reported at once, so the sum is capped: 8 of 10 and 5 more give 10.
        advance(hero, mission, std::min(mission.progress + times, kill->Count));
    }
}

// Accepting and handing in

bool Missions::mayAccept(const Hero& hero, const Record& record) {
    const auto done = [&](uint32_t id) { return isCompleted(hero, id); };
    const auto& any = record.PreQuestChoose;
    // Zero in the maximum level or the professions means no limit. All quests in PreQuest must be
    // completed, but just one of PreQuestChoose: with {3, 4} and {7, 8}, the hero needs 3, 4 and
    // either 7 or 8. A quest that is accepted or completed can't be taken again, which keeps its
    // id unique in both lists.
    return uint32_t(hero.level()) >= record.RequireMinLevel &&
           (!record.RequireMaxLevel || uint32_t(hero.level()) <= record.RequireMaxLevel) &&
           uint32_t(hero.vipLevel()) >= record.RequireVipLev &&
           (!record.BitRequireProf ||
            AllowsProfession(int32_t(record.BitRequireProf), hero.profession)) &&
           !done(record.ID) && !find(hero, int32_t(record.ID)) &&
           std::all_of(record.PreQuest.begin(), record.PreQuest.end(), done) &&
           (any.empty() || std::any_of(any.begin(), any.end(), done)) &&
           of_[hero].accepted.size() < kMostAccepted;
}

/** The client has already accepted it; if that is not allowed, it is told to remove it. */
void Missions::accept(Hero& hero, NetPacket_IntInt& request) {
    const Record* record = theAtt.Find<Record>(uint32_t(request.second));
    if (!record || !isBefore(world, hero, request.first, record->AcceptNavigate) ||
        !mayAccept(hero, *record)) {
        // If the hero already has the quest, the client must keep it, so the removal is sent only
        // for a quest that isn't in the list.
        if (!find(hero, request.second))
            hero.send(PacketId::GiveUpMission, NetPacket_Int(request.second));
        return hero.refuse("现在不能接受这个任务");
    }
    begin(hero, *record);
}

void Missions::acceptFromAfar(Hero& hero, NetPacket_Int& id) {
    const Record* record = theAtt.Find<Record>(uint32_t(id.value));
    if (record && isOfCompanion(record->ID) && mayAccept(hero, *record)) begin(hero, *record);
}

// Checks nothing itself; callers must have asked mayAccept() before.
void Missions::begin(Hero& hero, const Record& record) {
    Mission& mission = of_[hero].accepted.emplace_back();
    mission.id = record.ID;
    // The id must be set by now, since progressOf() finds the purpose through it. Goods or
    // companions that the hero already has count from the start.
    mission.progress = progressOf(hero, mission);
    // Who gives it has words for a fight that was won before.
    const auto* kill = purposeOf<MissionPurpose_KillMonster>(record.ID);
    if (kill && !record.SeenDesc.IsEmpty() && world.get<Dungeons>().hasBeaten(hero, kill->NPC))
        mission.progress = kill->Count;
    // The client announces the progress; without any, that would only repeat the quest's name.
    if (mission.progress || isOfCompanion(record.ID))
        hero.send(PacketId::AcceptMission, NetPacket_IntInt(int32_t(record.ID), mission.progress));
}

void Missions::giveUp(Hero& hero, NetPacket_Int& id) {
    if (keepsFunctionOpen(hero, uint32_t(id.value)))
        return hero.refuse("放弃它，刚开的功能也会关上。\n先做完吧");
    const auto isIt = [&](const Mission& mission) { return mission.id == uint32_t(id.value); };
    // The client hears of it only if a quest was really removed.
    if (std::erase_if(of_[hero].accepted, isIt)) hero.send(PacketId::GiveUpMission, id);
}

Award Missions::awardOf(const Record& record) {
    return Award()
        .add(Money_Paper, int32_t(record.AwardMoney))
        .add(Value_Experience, int32_t(record.AwardExp))
        .add(record.AwardItems);
}

/** The client has already completed it; if that is not allowed, it is told to restore it. */
void Missions::handIn(Hero& hero, NetPacket_IntInt& request) {
    if (takesBack(hero, request)) return;
    // takesBack() has already told the player the reason. A quest that isn't in the list gets no
    // answer here, so the client isn't given one that the hero doesn't have.
    if (const Mission* mission = find(hero, request.second))
        hero.send(PacketId::AcceptMission, NetPacket_IntInt(request.second, mission->progress));
}

bool Missions::takesBack(Hero& hero, const NetPacket_IntInt& request) {
    const Record* record = theAtt.Find<Record>(uint32_t(request.second));
    const Mission* mission = find(hero, request.second);
    // Unit 0 stands for handing in without a person, which is open to the quests of companions
    // alone.
    const bool fromAfar = record && request.first == 0 && isOfCompanion(record->ID);
    const bool isThere =
        record && mission &&
        (fromAfar || isBefore(world, hero, request.first, record->CompletedNavigate));
    // The state may have changed since the last tick, so progress is brought up to date before it
    // is compared with what is needed.
    if (isThere) count(hero);
    // This cast isn't checked at run time, so every purpose in the records must derive from
    // CountedPurpose. Null stands for all failures up to here.
    const auto* purpose = isThere ? static_cast<CountedPurpose*>(record->Purpose.get()) : nullptr;
    if (!purpose || mission->progress < purpose->Needed()) {
        hero.refuse("现在不能完成这个任务");
        return false;
    }
    Award award = awardOf(*record);
    const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(purpose);
    // The goods are handed over as a negative part of the award, unless the hero may keep them, so
    // finish() checks the payment and the reward together.
    if (have && !have->Keep) award.add(theAtt.Find<ItemAttribute>(have->Goods), -have->Count);
    return finish(hero, *record, award);
}

void Missions::handInForIngots(Hero& hero, NetPacket_IntInt& request) {
    const Record* record = theAtt.Find<Record>(uint32_t(request.second));
    // A price of 0 means that the quest can't be bought. Neither the place nor the progress
    // matters here, and wanted goods are not taken; the price in ingots is the one deduction.
    if (!record || !find(hero, request.second) || record->PurposeGold == 0)
        return hero.refuse("现在不能完成这个任务");
    finish(hero, *record, awardOf(*record).add(Money_Ingots, -int32_t(record->PurposeGold)));
}

/** The client is told that the quest is completed before it gets the award. */
bool Missions::finish(Hero& hero, const Record& record, const Award& award) {
    Awards& awards = world.get<Awards>();
    // The objection must come before complete(), which removes the quest and tells the client.
    // After a refusal the quest is still in the list with its progress.
    if (const std::string reason = awards.objection(hero, award); !reason.empty()) {
        hero.refuse(reason);
        return false;
    }
    complete(hero, record);
    world.get<Fights>().teachCompanions(hero, award);
    return awards.give(hero, award);
}

/** "done 多一个鬼仆": completes a quest without its conditions. A client that has not accepted it
 *  gets the change at the next login. */
bool Missions::order(Hero& hero, std::istream& words) {
    std::string name;
    words >> name;
    const auto* mission = record<Record>(name);
    // Refusing a completed quest keeps its id from being recorded twice, because complete() adds
    // it without looking.
    if (!mission || isCompleted(hero, mission->ID)) return false;
    complete(hero, *mission);
    world.get<Entering>().sendSubject(hero, "Mission");
    return true;
}

void Missions::complete(Hero& hero, const Record& record) {
    // This destroys the accepted entry, so pointers from find() must not be used afterwards. The
    // record belongs to the game's data and stays valid.
    std::erase_if(of_[hero].accepted,
                  [&record](const Mission& other) { return other.id == record.ID; });
    of_[hero].completed.push_back(record.ID);
    hero.send(PacketId::HandInMission, NetPacket_Int(int32_t(record.ID)));
}

void Missions::write(const Hero& hero, XmlNode& root) {
    State& state = of_[hero];
    std::vector<uint32_t> bits;
    for (const uint32_t id : state.completed) {
        // Completed quests become a bit field of 32-bit words. Id 70 is bit 6 of word 2, so the
        // field grows to three words; the maximum keeps a smaller id from shortening it again.
        bits.resize(std::max<size_t>(bits.size(), id / 32 + 1));
        bits[id / 32] |= 1u << id % 32;
    }
    VBase64Coder coder;
    // Without completed quests the node gets no text at all. Otherwise the words are encoded as
    // they lie in memory.
    if (!bits.empty()) {
        coder.Encode(bits.data(), uint32_t(bits.size() * sizeof(uint32_t)));
        root.set_Text(coder.EncodedMessage());
    }
    for (Mission& mission : state.accepted) {
        XmlNode& node = *root.AddNode("M");
        keep(node, 0, "ID", mission.id);
        keep(node, 0, "R", mission.progress);
    }
}

std::unique_ptr<Feature> make_missions(World& world) {
    return std::make_unique<Missions>(world);
}

} // namespace peers
