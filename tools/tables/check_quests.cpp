/*
 * Checks that quests can be done, reached and shown when they are offered. The caller's Openings
 * tell from which level a quest, person, monster or item is available, and these levels are
 * compared with the one at which the quest is offered. Two further checks don't need Openings as
 * an object: one adds up the experience of the early quests to see whether it carries a player to
 * the next ones, the other counts the rows that a person's dialog can need. All of them read
 * theAtt, which must be loaded, and only add to the faults.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/rules/features.h"
#include "tools/tables/promises.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

/** The lowest level at which the task of a quest can be done. */
int LevelOf(const MissionAttribute& quest, const Openings& openings) {
    // Tries the kinds of purpose one after the other. A quest without a purpose fails each cast
    // and ends with kNever, like an unknown kind, so that CheckQuests can report it.
    const auto opens = [&](Feature feature) { return openings.OfFunction(functionOf(feature)); };
    const MissionPurpose* purpose = quest.Purpose.get();
    if (const auto* kill = dynamic_cast<const MissionPurpose_KillMonster*>(purpose))
        return openings.OfMonster(kill->NPC);
    if (const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(purpose))
        return openings.OfGoods(have->Goods);
    if (const auto* talk = dynamic_cast<const MissionPurpose_TalkWithNpc*>(purpose))
        return openings.OfPerson(talk->NPC);
    // Count is a forging level here and also a lower limit for the hero's level. If forging opens
    // at 10, a Count of 16 gives 16, and a Count of 5 gives 10.
    if (const auto* forge = dynamic_cast<const MissionPurpose_EquipmentForge*>(purpose))
        return std::max(opens(Feature::Forging), forge->Count);
    if (const auto* build = dynamic_cast<const MissionPurpose_Building*>(purpose)) {
        // There are as many building levels as entries in HomeUpLevCoin. The cast turns a negative
        // Count into a huge one, which is never reached either.
        if (size_t(build->Count) > theAtt.HomeUpLevCoin.size()) return Openings::kNever;
        return std::max(opens(Feature::Home), build->Count);
    }
    if (dynamic_cast<const MissionPurpose_UseFormat*>(purpose)) return opens(Feature::Formation);
    if (dynamic_cast<const MissionPurpose_Athletics*>(purpose)) return opens(Feature::Arena);
    if (const auto* hell = dynamic_cast<const MissionPurpose_HellRoad*>(purpose)) {
        const auto& roads = theAtt.List<HellroadAttribute>().Records();
        // Roads count from 1, records from 0. Road 0 wraps around to a huge index, so the test
        // below has to come before the access.
        const auto road = size_t(hell->Road - 1);
        if (road >= roads.size()) return Openings::kNever;
        return std::max(opens(Feature::HellRoad), roads[road]->MinLevel);
    }
    if (dynamic_cast<const MissionPurpose_None*>(purpose) ||
        dynamic_cast<const MissionPurpose_HireBuddy*>(purpose))
        return 1;
    // The server, too, has to know each kind of purpose: see Missions::progressOf.
    return Openings::kNever;
}

/** A tap on a quest to beat a monster leads to the character of the same town that offers the
 *  dungeons. */
bool HasGuide(const _GUID& giver) {
    const auto townOf = [](const PopulaceAttribute& person) {
        return person.Navigate.empty() ? "" : person.Navigate.front().Scene.view();
    };
    // The giver must be in the list of people, since the result of Find is dereferenced. Only the
    // first place in Navigate counts as a person's town.
    for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
        for (const auto& function : person->Effectors)
            if (dynamic_cast<PopulaceFunction_BattleCopy_Effector*>(&*function) &&
                townOf(*person) == townOf(*theAtt.Find<PopulaceAttribute>(giver)))
                return true;
    return false;
}

/** A tap on a quest to collect goods leads to their first source, which must be in a town. */
bool HasWayTo(const _GUID& item, const Openings& openings) {
    // Looks at no source but the first, even if a later one could be reached, because the tap
    // leads there. The item itself must exist.
    const auto& sources = theAtt.Find<ItemAttribute>(item)->RefPopulace;
    return !sources.empty() && openings.OfPerson(sources.front()) != Openings::kNever;
}

// The maximum of several levels is kNever as soon as one of them is, so such combinations also
// read "never".
std::string LevelText(int level) {
    return level >= Openings::kNever ? "never" : "from level " + std::to_string(level) + " on";
}

/** The highest number of quests that can be offered at once: none of them may be required by
 *  another one. Tries the quests from `next` on, in addition to those in `chosen`. */
size_t MostAtOnce(const std::vector<uint32_t>& quests, size_t next, std::vector<uint32_t>& chosen) {
    if (next == quests.size()) return chosen.size();
    // First counts without this quest, then below with it, if it fits. This tries up to 2^n
    // choices for n quests, which is bearable for the few that one person has.
    size_t most = MostAtOnce(quests, next + 1, chosen);
    // Asks in both directions, since the order of the list says nothing about which quest comes
    // first. If 2 has 1 among its QuestsBefore and 3 is independent, the best choices are 1 and 3
    // or 2 and 3, and the result is 2.
    const auto excludes = [&](uint32_t other) {
        return Openings::QuestsBefore(quests[next]).count(other) ||
               Openings::QuestsBefore(other).count(quests[next]);
    };
    if (std::ranges::none_of(chosen, excludes)) {
        chosen.push_back(quests[next]);
        most = std::max(most, MostAtOnce(quests, next + 1, chosen));
        // Restores `chosen` for the caller, which goes on with its own choices.
        chosen.pop_back();
    }
    return most;
}

} // namespace

void CheckQuests(const Places& places, const Openings& openings, Faults& faults) {
    for (const auto& quest : theAtt.List<MissionAttribute>().Records()) {
        const Place place = places.Of(quest->Guid);
        const char* name = quest->Name.c_str();
        const int offered = openings.OfQuest(quest->ID);
        // The quest's own level is too low if the quests before it hold it back for longer.
        if (offered > int(quest->RequireMinLevel))
            AddFault(faults, place, name, " waits for a quest that is only offered ",
                     LevelText(offered));
        for (const uint32_t before : quest->PreQuest)
            if (const auto* other = theAtt.Find<MissionAttribute>(before);
                quest->TaskClassify == 0 && other && other->TaskClassify != 0)
                AddFault(faults, place, name, ", a main quest, waits for the side quest ",
                         other->Name.c_str());
        // Compared with the level at which the quest is really offered, not with RequireMinLevel,
        // so a delay is reported once, above, and not again here.
        if (const int level = LevelOf(*quest, openings); level > offered)
            AddFault(faults, place, name, " can be done ", LevelText(level));
        for (const _GUID& person : {quest->AcceptNavigate, quest->CompletedNavigate})
            if (const int level = openings.OfPerson(person); level > offered)
                AddFault(faults, place, name, ": its person can be reached ", LevelText(level));
        const auto* kill = dynamic_cast<const MissionPurpose_KillMonster*>(quest->Purpose.get());
        const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(quest->Purpose.get());
        if (kill && !HasGuide(quest->AcceptNavigate))
            AddFault(faults, place, name, ": nobody in its town leads to the dungeons");
        if (have && !HasWayTo(have->Goods, openings))
            AddFault(faults, place, name, ": the first RefPopulace of its goods is in no town");
        // The quest that opens the way to the monster or the goods, or 0 if none is needed.
        const uint32_t way = kill   ? openings.QuestToMonster(kill->NPC)
                             : have ? openings.QuestToGoods(have->Goods)
                                    : 0;
        // The way may be opened by this quest itself or by one before it. Otherwise a player could
        // accept the quest while the dungeon is still closed.
        if (way && way != quest->ID && !Openings::QuestsBefore(quest->ID).count(way))
            AddFault(faults, place, name, " needs PreQuest ",
                     theAtt.Find<MissionAttribute>(way)->Name.c_str(), ", which opens the dungeon");
    }
}

void CheckLevels(const Places& places, Faults& faults) {
    constexpr uint32_t kLast = 24; // from then on, the daily missions bring levels, too
    std::vector<const MissionAttribute*> quests;
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        if (quest->RequireMinLevel <= kLast) quests.push_back(quest.get());
    // No quest waits for one of a higher level.
    std::ranges::stable_sort(quests, {}, &MissionAttribute::RequireMinLevel);
    // Plays through the quests in order of their levels, from level 1 without experience. It stops
    // at the first gap, since the later quests would mostly repeat the same message.
    size_t level = 1;
    int64_t experience = 0;
    for (const MissionAttribute* quest : quests) {
        if (quest->RequireMinLevel > level)
            return AddFault(faults, places.Of(quest->Guid), quest->Name.c_str(),
                            ": the quests before it only lead to level ", std::to_string(level));
        experience += quest->AwardExp;
        // `experience` holds what is left after the last rise. If level 1 takes 100 and level 2
        // takes 150, then 300 points lead to level 3 with 50 left. One reward can bring several
        // levels, and the table needs a row for each level reached.
        for (; experience >= theAtt.HeroLevels[level].Exp; ++level)
            experience -= theAtt.HeroLevels[level].Exp;
    }
}

void CheckTalks(const Places& places, Faults& faults) {
    constexpr size_t kRows = 4; // rows in the dialog; quests are first
    for (const auto& person : theAtt.List<PopulaceAttribute>().Records()) {
        std::vector<uint32_t> quests = person->AcceptMission;
        // A quest that is accepted and completed with the same person must be in the list only
        // once, or it would be tried twice.
        for (const uint32_t quest : person->CompleteMission)
            if (std::ranges::find(quests, quest) == quests.end()) quests.push_back(quest);
        std::vector<uint32_t> chosen;
        const size_t most = MostAtOnce(quests, 0, chosen);
        // Three quests at once and two functions make five, which is more than the four rows,
        // while two and two fit. People without functions are left out, however many quests they
        // have.
        if (!person->Effectors.empty() && most + person->Effectors.size() > kRows)
            AddFault(faults, places.Of(person->Guid), person->Name.c_str(), " can have ",
                     std::to_string(most), " quests at once, besides ",
                     std::to_string(person->Effectors.size()), " functions, and ",
                     std::to_string(kRows), " rows");
    }
}
