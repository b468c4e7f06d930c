/*
 * Turns won battles and quest states into facts on each figure: visible, gray and Open.
 * FlushBattleVisible sets them in one pass over the scene, hideFollowers then spreads hiding along
 * the battle dependencies, and a last pass puts marks on those who are still visible. The searches
 * at the end read these facts back instead of the progress, so their answers are as fresh as the
 * last flush.
 */
#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/rules/map_rules.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

#include <algorithm>
#include <set>

// Decides which characters the hero sees: a guard of a dungeon appears when the guards before him
// are beaten, and others appear and disappear with quests.

namespace Hollowmere {

namespace {

/** The marks above the characters' heads, by number. */
enum Indicator {
    // The values index kKeys in AddIndicator, so this order and that table must change together.
    kNewBattle,
    kMissionTarget,
    kOffersMission,
    kTakesMission,
    kMissionUnderway,
    kNoIndicator,
};
constexpr int kIndicatorZ = 100, kTargetZ = 1000;

// Null if the scene has no such character, and also if its shape is no PopulaceShape.
PopulaceShape* figureOf(const SceneWithRole::Populace& populace, uint32_t bid) {
    const auto found = populace.find(bid | SceneWithRole::kPlacedByFile);
    return found == populace.end() ? nullptr
                                   : dynamic_cast<PopulaceShape*>(found->second->GetActionShape());
}

// The mask lets a battle id and a key of the populace map find the same entry when their low 16
// bits agree: 0x30005 is looked up as 5. Null means that the battle isn't won.
const uint32_t* findWon(const std::vector<uint32_t>& progress, uint32_t bid) {
    return FindBattle(progress, bid & 0xFFFF);
}

void show(ActionShape& figure, bool visible, bool gray) {
    figure.set_Visible(visible);
    figure.SetGray(gray);
}

// Besides answering, this records MissionAccepted on the figure. Without quests, or for a figure
// that depends on none, nothing is hidden and nothing is written.
bool isHiddenByMission(PopulaceShape& figure, const QVMissionSubject* missions) {
    if (!missions || !figure.DependMission) return false;
    const bool completed = missions->IsCompleted(figure.DependMission);
    figure.MissionAccepted = bool(missions->LookforMission(figure.DependMission));
    // A completed quest is passed as accepted too, so the rule never gets "completed" without
    // "accepted".
    return IsHiddenByMission(figure.HideClassify, completed || figure.MissionAccepted, completed);
}

// Waiting means that some battle is still to be won: the figure is shown gray. Blocked means that
// an unbeaten one in the chain has kBlocksDependents: the figure is hidden.
enum class Access { Available, Waiting, Blocked };

/** Checks all battles that must be won first. */
Access accessTo(const PopulaceShape& figure, const SceneWithRole::Populace& populace,
                const std::vector<uint32_t>& progress) {
    Access access = Access::Available;
    std::vector<uint32_t> open(figure.DependBattle.begin(), figure.DependBattle.end());
    std::set<uint32_t> seen{0}; // 0 means no battle
    // Walks back through the unbeaten battles. If a figure needs 7, and 7 needs 5, an unbeaten 7
    // gives Waiting and leads on to 5, which may still turn it into Blocked.
    while (!open.empty()) {
        const uint32_t bid = open.back();
        open.pop_back();
        // A won battle ends its branch, so what came before it no longer counts. `seen` keeps
        // battles that depend on each other in a circle from looping forever.
        if (!seen.insert(bid).second || findWon(progress, bid)) continue;
        access = Access::Waiting;
        const PopulaceShape* before = figureOf(populace, bid);
        // An unbeaten battle without a figure still makes the hero wait, but there is no chain to
        // follow from it.
        if (!before) continue;
        if (before->get_Flags() & Shape::kBlocksDependents) return Access::Blocked;
        open.insert(open.end(), before->DependBattle.begin(), before->DependBattle.end());
    }
    return access;
}

/** A signpost whose way refuses the hero is grey, so a tap on it says at once what is missing. */
bool isClosedWay(const QVPopulaceUnit& unit) {
    // The test for empty Functions is needed because all_of is true for an empty list, which would
    // turn such a signpost gray. One function that doesn't refuse keeps it coloured.
    return unit.get_Flags() & QVPopulaceUnit::kRunsFunctions && !unit.Functions.empty() &&
           std::ranges::all_of(unit.Functions, [hero = leadHero()](const auto& function) {
               return function->CheckInteraction(hero) < 0;
           });
}

/** Hides each character that depends on a hidden one. */
void hideFollowers(const SceneWithRole::Populace& populace) {
    // The map's order needn't follow the dependencies, so passes repeat until one hides nobody. If
    // C needs B, B needs the hidden A, and C is visited before B, the first pass hides B, the
    // second C, and the third ends the loop. It must end, as figures are only hidden here, never
    // shown.
    for (bool changed = true; changed;) {
        changed = false;
        for (const auto& [id, unit] : populace) {
            auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
            if (!figure || !figure->get_Visible()) continue;
            for (const uint32_t bid : figure->DependBattle) {
                const PopulaceShape* before = bid ? figureOf(populace, bid) : nullptr;
                if (!before || before->get_Visible()) continue;
                show(*figure, false, true);
                changed = true;
                break;
            }
        }
    }
}

// A quest that can be handed in outranks one on offer, and that outranks one underway. So
// `underway` is only noted in the first loop and used when nothing better turns up.
Indicator missionIndicator(const PopulaceAttribute& record, const QVMissionSubject& missions) {
    bool underway = false;
    for (const uint32_t id : record.CompleteMission) {
        const auto mission = missions.LookforMission(id);
        if (mission && missions.IsPayable(mission.get())) return kTakesMission;
        underway |= bool(mission);
    }
    for (const uint32_t id : record.AcceptMission)
        if (missions._CheckAcceptMission(theAtt.Find<MissionAttribute>(id), 0))
            return kOffersMission;
    return underway ? kMissionUnderway : kNoIndicator;
}

/** The first quest that requires to beat a monster of that record, or null. */
const MissionAttribute* findHunt(const _GUID& record, const QVMissionSubject& missions) {
    for (const auto& [mission, purpose] : missions.Underway())
        if (purpose->IsTarget(record)) return mission->Attribute.get();
    return nullptr;
}

/** When a fight comes: a quest wants a new one rather than one that was won before. */
enum Turn { kClosed, kAgain, kNew };

// The values rise with preference, kClosed 0, kAgain 1, kNew 2, because FindBestTarget compares
// them as numbers. A gray figure counts as closed although it can be seen.
Turn turnOf(const QVPopulaceUnit& unit) {
    const auto* figure = dynamic_cast<const PopulaceShape*>(unit.GetActionShape());
    if (!figure || !figure->get_Visible() || figure->get_Gray()) return kClosed;
    return figure->Open ? kAgain : kNew;
}

void mark(QVPopulaceUnit& unit, Indicator indicator, const char* key, int z = kIndicatorZ) {
    ImageShape* shape =
        unit.AddIndicatorEffect(indicator, GameConfig::shared()->get_ConfigText(key), z);
    // These two are moved to the origin; the quest marks stay where AddIndicatorEffect has put
    // them.
    const bool onTheFigure = indicator == kNewBattle || indicator == kMissionTarget;
    if (shape && onTheFigure) shape->set_Location({});
}

/** Ghost light sets a silhouette off from the night, and tells that somebody waits there. */
void shroud(QVPopulaceUnit& unit, bool waiting) {
    constexpr const char *kHalo = "DungeonEffect/WaitingHalo", *kMist = "DungeonEffect/WaitingMist";
    // Both effects go first, so a repeated flush doesn't pile them up and a figure that no longer
    // waits loses them.
    for (const char* key : {kHalo, kMist}) unit.DelEffect(key);
    if (!waiting) return;
    const auto add = [&unit](const char* key, QVUnit::EffectPlace place) {
        return unit.AddEffect(key, GameConfig::shared()->get_ConfigText(key), place);
    };
    add(kMist, QVUnit::kAtFoot);
    if (ImageShape* halo = add(kHalo, QVUnit::kAtHit)) halo->set_ZBias(Shape::kBehindFigure);
}

} // namespace

void SceneWithRole::FlushBattleVisible(const std::vector<uint32_t>& progress,
                                       QVMissionSubject* missions) {
    for (const auto& [id, unit] : populace_) {
        // Done before the shape is tested, so that units without a PopulaceShape are flushed as
        // well.
        if (unit->PlacedFunction) unit->PlacedFunction->FlushPopulace(unit.get());
        for (const auto& function : unit->Functions) function->FlushPopulace(unit.get());

        auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
        if (!figure) continue;
        // Cleared on each flush, as the code below only ever sets them to true.
        figure->Open = figure->MissionAccepted = false;
        // The quest rule outranks the battles: a figure hidden by it keeps Open false even if its
        // battle was won.
        if (isHiddenByMission(*figure, missions)) {
            show(*figure, false, true);
            continue;
        }
        Access access = Access::Available;
        // A won battle stays available whatever has become of those before it; accessTo is only
        // asked for an unbeaten one.
        if (const uint32_t* won = findWon(progress, id)) {
            figure->Open = true;
            unit->SetAttackLimit(figure->MaxChallenge, TimesFought(*won));
        } else {
            access = accessTo(*figure, populace_, progress);
        }
        // Available is visible and coloured unless it is a closed way, Waiting is visible and
        // gray, Blocked is hidden.
        show(*figure, access != Access::Blocked, access != Access::Available || isClosedWay(*unit));
        // The story has said farewell to a beaten foe; whoever fights again fights with his echo.
        figure->SetEcho(figure->Open && unit->PlacedFight());
        shroud(*unit, access == Access::Waiting);
    }
    hideFollowers(populace_);
    // A pass of its own, because hideFollowers may have hidden figures that the first pass had
    // shown.
    for (const auto& [id, unit] : populace_)
        if (const auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
            figure && figure->get_Visible())
            AddIndicator(*unit, !figure->get_Gray(), missions);
}

void SceneWithRole::AddIndicator(QVPopulaceUnit& unit, bool available, QVMissionSubject* missions) {
    // Indexed by Indicator. The entry of kMissionTarget is null, as its key depends on the quest
    // and is chosen below. kNoIndicator is 5, one past the end, and must be ruled out before
    // indexing.
    static constexpr const char* kKeys[] = {
        "DungeonEffect/NewIndicator",          nullptr,
        "DungeonEffect/HaveMissionIndicator",  "DungeonEffect/MissionCompleteIndicator",
        "DungeonEffect/DoingMissionIndicator",
    };
    // The quest may have moved on since the last call, for example from offered to underway, so
    // all three marks are taken off before one is set.
    for (const Indicator old : {kOffersMission, kTakesMission, kMissionUnderway})
        unit.DelIndicatorEffect(old);
    const PopulaceAttribute& record = *unit.get_PopulaceAttribute();
    const Indicator indicator = missions ? missionIndicator(record, *missions) : kNoIndicator;
    if (indicator != kNoIndicator) mark(unit, indicator, kKeys[indicator]);
    if (Classify != kDungeonMap) return;

    unit.DelIndicatorEffect(kNewBattle);
    unit.DelIndicatorEffect(kMissionTarget);
    const auto* figure = dynamic_cast<PopulaceShape*>(unit.GetActionShape());
    // A fight not yet won gets the mark of a new battle even if a quest wants it. The arrow of a
    // quest thus goes to a figure that is already Open, and to one unit per record.
    if (available && figure && !figure->Open) {
        constexpr int kChest = 2; // nobody fights with it, so an arrow points at it
        mark(unit, kNewBattle,
             record.Classify == kChest ? "DungeonEffect/AssistMissionMonsterIndicator"
                                       : kKeys[kNewBattle]);
    } else if (const MissionAttribute* hunt = missions && available && isBestTarget(unit)
                                                  ? findHunt(record.Guid, *missions)
                                                  : nullptr) {
        // A closed target has no arrow: players followed it past the fights that come first.
        mark(unit, kMissionTarget,
             hunt->TaskClassify == 0 ? "DungeonEffect/MainMissionMonsterIndicator"
                                     : "DungeonEffect/AssistMissionMonsterIndicator",
             kTargetZ);
    }
}

// The last unit visited wins among equals: turns of kNew, kAgain, kNew give the third unit. The
// result may be closed, so a caller that wants a fight must check its turn; null means that no
// unit has this record.
std::shared_ptr<QVPopulaceUnit> SceneWithRole::FindBestTarget(const _GUID& record) const {
    std::shared_ptr<QVPopulaceUnit> best;
    for (const auto& [id, unit] : populace_)
        if (unit->get_PopulaceAttribute()->Guid == record &&
            (!best || turnOf(*unit) >= turnOf(*best))) // the deeper one of two
            best = unit;
    return best;
}

bool SceneWithRole::isBestTarget(const QVPopulaceUnit& target) const {
    return FindBestTarget(target.get_PopulaceAttribute()->Guid).get() == &target;
}

// An open target of a quest is returned at once, even if it was won before. Otherwise the first
// new fight counts, and null means that neither exists.
std::shared_ptr<QVPopulaceUnit>
SceneWithRole::FindNextFight(const QVMissionSubject* missions) const {
    std::shared_ptr<QVPopulaceUnit> next;
    for (const auto& [id, unit] : populace_) {
        const Turn turn = turnOf(*unit);
        if (turn == kClosed) continue;
        if (missions && findHunt(unit->get_PopulaceAttribute()->Guid, *missions) &&
            isBestTarget(*unit))
            return unit;
        // Only remembered, since a target of a quest may still follow.
        if (!next && turn == kNew) next = unit;
    }
    return next;
}

// Finds the quest that alone keeps a character away: he is hidden, his quest isn't completed, and
// the battles before him are won. The first such character decides.
const MissionAttribute* SceneWithRole::FindAwaitedMission(const QVMissionSubject& missions) const {
    const auto isWon = [this](uint32_t bid) {
        const PopulaceShape* fight = figureOf(populace_, bid);
        // A battle that has no figure in this scene can't hold anybody back, so it counts as won.
        return !fight || fight->Open;
    };
    for (const auto& [id, unit] : populace_) {
        const auto* figure = dynamic_cast<const PopulaceShape*>(unit->GetActionShape());
        if (figure && !figure->get_Visible() && figure->DependMission &&
            !missions.IsCompleted(figure->DependMission) &&
            std::ranges::all_of(figure->DependBattle, isWon))
            return theAtt.Find<MissionAttribute>(figure->DependMission);
    }
    return nullptr;
}

// Gray and already beaten figures count too; only visibility and a MaxChallenge above 0 matter.
std::shared_ptr<QVPopulaceUnit> SceneWithRole::FindFirstFight() const {
    for (const auto& [id, unit] : populace_)
        if (const auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
            figure && figure->get_Visible() && figure->MaxChallenge > 0)
            return unit;
    return {};
}

} // namespace Hollowmere
