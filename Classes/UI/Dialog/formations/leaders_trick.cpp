#include "Classes/UI/Dialog/formations/leaders_trick.h"

#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_functions.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/rules/battle_codes.h"
#include "Classes/rules/skill_reach.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace Hollowmere {

namespace {

struct Member {
    int slot;
    std::shared_ptr<QVEquipableUnit> unit;

    FormationRules::Place place() const { return FormationRules::PlaceOf(slot); }
    int life() const { return unit->get_BattleAttribute()->BD.Get(BattleData_MaxLife).total(); }
};
using Team = std::vector<Member>;

struct Trick {
    int32_t reach;
    const char* words; // after the foe's name
};
constexpr Trick kTricks[] = {
    {SkillReach_Line, "一招扫一条线"},    {SkillReach_Abreast, "一招横着扫"},
    {SkillReach_Rear, "专喊站后头的"},    {SkillReach_Middle, "掀的是中间一路"},
    {SkillReach_Weakest, "专挑命最薄的"}, {SkillReach_Stoutest, "先打命最厚的"},
    {SkillReach_All, "一招打全体"}};
constexpr Trick kMends{0, "边打边治伤"};

// Many foes ask for the same, so each valley has its own words.
constexpr const char* kSharpen[] = {"兵器都得磨快", "刀不快，砍不完", "砍得慢等于白砍",
                                    "先磨刀，再动手"};
constexpr const char* kDressAll[] = {"人人都得穿厚些", "谁的衣裳都别薄", "大家都添件衣裳",
                                     "一个都别穿薄"};

const Trick* trickOf(const BattleNpcAttribute& foe) {
    const auto* skill = theAtt.Find<SkillAttribute>(foe.SkillId);
    if (!skill) return nullptr;
    if (skill->Friendly) return &kMends;
    const auto* found = std::ranges::find(kTricks, skill->FireTarget, &Trick::reach);
    return found == std::end(kTricks) ? nullptr : found;
}

/** The valley that the player is in, also during a fight there, or null. */
const DungeonLayer* shownValley() {
    CMainGameLayer* display = mainScreen();
    const DungeonLayer* valley = display ? display->getDungeonLayer(true) : nullptr;
    return valley && valley->parent() ? valley : nullptr;
}

/** Foes who come angry use their skill soon: leaders, and those who have learned it from them. */
const BattleNpcAttribute* findNextTrickster(const DungeonLayer& valley) {
    const auto next = valley.nextFoe();
    const auto* fight = next ? next->PlacedFight() : nullptr;
    if (!fight) return nullptr;
    for (const _GUID& guid : fight->Formation) {
        const auto* foe = theAtt.Find<BattleNpcAttribute>(guid);
        if (foe && foe->BD.Get(BattleData_OriginAnger).value > 0 && trickOf(*foe)) return foe;
    }
    return nullptr;
}

/** That leader in the valley where the player is, or empty. */
std::shared_ptr<QVPopulaceUnit> findHere(const BattleNpcAttribute& leader) {
    const DungeonLayer* valley = shownValley();
    const SceneWithRole* map = valley ? valley->get_Map() : nullptr;
    if (!map) return {};
    for (const _GUID& shown : leader.RefPopulace)
        if (auto unit = map->FindPopulaceUnit(shown, 0, 0)) return unit;
    return {};
}

bool isWanted(const BattleNpcAttribute& leader, const MissionPurpose& purpose) {
    return leader.Classify == BattleCodes::kLeader && trickOf(leader) &&
           std::ranges::any_of(leader.RefPopulace,
                               [&purpose](const _GUID& shown) { return purpose.IsTarget(shown); });
}

/** Whether the team is placed for a fight elsewhere, which no quest wants. */
bool standsElsewhere() {
    CMainGameLayer* display = mainScreen();
    return display && (display->getDungeonHellRoad(true) || display->getDungeonBanquet(true) ||
                       display->getDungeonSamsara(true));
}

/** If several quests want leaders, the one before whom the player stands comes first. */
const BattleNpcAttribute* findWantedLeader(const QVMissionSubject& missions) {
    const BattleNpcAttribute* first = nullptr;
    for (const auto& [mission, purpose] : missions.Underway())
        for (const auto& foe : theAtt.List<BattleNpcAttribute>().Records()) {
            if (!isWanted(*foe, *purpose)) continue;
            if (findHere(*foe)) return foe.get();
            if (!first) first = foe.get();
        }
    return first;
}

/** Whom the leader, who stands in the middle row, attacks first. */
const Member& findNearest(const Team& team) {
    return *std::ranges::min_element(team, {},
                                     [](const Member& one) { return StepsTo(one.place(), 1); });
}

/** Whom the skill hits together if all of them live; otherwise whom it hits alone. */
Team findStruck(const Team& team, int32_t reach) {
    Team sought = FindSought(team, reach, std::mem_fn(&Member::place)), struck;
    if (sought.empty()) sought = team;
    std::ranges::copy_if(sought, std::back_inserter(struck), [&](const Member& one) {
        return std::ranges::any_of(sought, [&](const Member& other) {
            return one.slot != other.slot && HitsTogether(reach, one.place(), other.place());
        });
    });
    if (struck.empty()) struck.push_back(findNearest(sought));
    return struck;
}

/** Whether a team can stand better against the skill, or stands so that it hits only one. */
bool isAvoidable(const Trick& trick, const Team& team, const QVFormationUnit& formation) {
    const auto formations = heroSubject<QVFormationSubject>();
    if (formations && !formations->HasOtherPlaces(formation) &&
        findStruck(team, trick.reach).size() > 1)
        return false;
    if (trick.reach == SkillReach_Line && formation.Attribute)
        return !FillsRows(team, std::mem_fn(&Member::place), formation.Attribute->Layout);
    return trick.reach == SkillReach_Abreast || trick.reach == SkillReach_Middle;
}

XString nameOf(const Member& one) {
    return one.unit->get_Name();
}

std::vector<std::shared_ptr<QVEquipableUnit>> unitsOf(const Team& team) {
    std::vector<std::shared_ptr<QVEquipableUnit>> units;
    std::ranges::transform(team, std::back_inserter(units), &Member::unit);
    return units;
}

/** Whom the skill may strike: by then, somebody else may have lost a part of his life. */
Team findLikely(const Team& team, int32_t reach) {
    constexpr int kPart = 70; // per cent
    const auto [thinnest, stoutest] = std::ranges::minmax_element(team, {}, &Member::life);
    const int least = thinnest->life(), most = stoutest->life();
    Team likely;
    std::ranges::copy_if(team, std::back_inserter(likely), [&](const Member& one) {
        return reach == SkillReach_Weakest ? one.life() * kPart <= least * 100
                                           : one.life() * 100 >= most * kPart;
    });
    return likely;
}

/** Who needs better equipment against a skill that no place avoids. */
Team findNeedy(const Trick& trick, const Team& team) {
    if (&trick == &kMends || trick.reach == SkillReach_All) return team;
    const bool seeksLife = trick.reach == SkillReach_Weakest || trick.reach == SkillReach_Stoutest;
    return seeksLife ? findLikely(team, trick.reach) : findStruck(team, trick.reach);
}

XString adviseEquipment(const Trick& trick, const BattleNpcAttribute& foe, const Team& likely) {
    const size_t valley = size_t(foe.Level);
    if (&trick == &kMends) return TR(kSharpen[valley % std::size(kSharpen)]);
    if (likely.size() > 2) return TR(kDressAll[valley % std::size(kDressAll)]);
    const XString first = nameOf(likely[0]);
    return likely.size() == 1
               ? PYX::FormatTranslated("给%s穿厚些", first.c_str())
               : PYX::FormatTranslated("%s和%s都得穿厚", first.c_str(), nameOf(likely[1]).c_str());
}

/** What those at the back need if nobody would hold out better there. */
XString adviseCalled(const Team& called) {
    if (called.size() > 2) return TR("后头的都得穿厚");
    const XString first = nameOf(called[0]);
    return called.size() == 1
               ? PYX::FormatTranslated("%s顶着，衣裳要厚", first.c_str())
               : PYX::FormatTranslated("%s和%s都得穿厚", first.c_str(), nameOf(called[1]).c_str());
}

/** Adds who holds out at the back, or who should stand there instead: one alone, if there is room
 *  for the others. */
void foreseeCall(LeadersTrick& result, const Team& team, const QVFormationUnit& formation) {
    const Team called = FindSought(team, SkillReach_Rear, std::mem_fn(&Member::place));
    int before = 0; // slots in front of those at the back
    while (FormationRules::PlaceOf(before).column < called[0].place().column) ++before;
    if (called.size() > 1 && formation.HasRoom(size_t(before))) {
        for (const Member& one : called) result.struck |= 1u << one.slot;
        result.forecast += TR("后头只留一位");
        return;
    }
    const auto isCalled = [&called](const Member& one) {
        return std::ranges::count(called, one.slot, &Member::slot) > 0;
    };
    const Member& thinnest = *std::ranges::min_element(called, {}, &Member::life);
    const Member* stoutest = &thinnest;
    for (const Member& one : team)
        if (!isCalled(one) && one.life() > stoutest->life()) stoutest = &one;
    result.isMild = stoutest == &thinnest;
    if (result.isMild) {
        result.need = LeadersTrick::Armour;
        result.needy = unitsOf(called);
    } else {
        result.struck = 1u << thinnest.slot;
    }
    result.forecast += result.isMild
                           ? adviseCalled(called)
                           : PYX::FormatTranslated("后头换成命更硬的%s", nameOf(*stoutest).c_str());
}

/** Adds whom the skill would hit. In a full formation, somebody always stands in its way. */
void foreseeBlow(LeadersTrick& result, int32_t reach, const Team& team,
                 const QVFormationUnit& formation) {
    const Team struck = findStruck(team, reach);
    result.isMild = struck.size() == 1;
    if (result.isMild) {
        result.forecast += PYX::FormatTranslated("只打到%s", nameOf(struck[0]).c_str());
        return;
    }
    for (const Member& one : struck) result.struck |= 1u << one.slot;
    if (!formation.HasRoom()) {
        result.forecast += TR("躲不开，换个阵");
        return;
    }
    // Several lines may be hit, but only one at a time.
    const auto other = std::find_if(struck.begin() + 1, struck.end(), [&](const Member& one) {
        return HitsTogether(reach, struck[0].place(), one.place());
    });
    result.forecast +=
        PYX::FormatTranslated("%s和%s一起挨", nameOf(struck[0]).c_str(), nameOf(*other).c_str());
}

/** How much the team lacks of the power that is recommended against that foe on the map. */
int missingPower(const QVPopulaceUnit* foe) {
    const auto* fight = foe ? foe->PlacedFight() : nullptr;
    return fight ? int(fight->Recommend) - leadHero()->GetFormationFightPower() : 0;
}

} // namespace

LeadersTrick LeadersTrick::on(const QVFormationUnit& formation) {
    const auto missions = heroSubject<QVMissionSubject>();
    const DungeonLayer* valley = shownValley();
    LeadersTrick result;
    std::shared_ptr<QVPopulaceUnit> here; // the foe, if he is on this map
    if (valley && (result.foe = findNextTrickster(*valley))) here = valley->nextFoe();
    if (!result.foe && missions && !standsElsewhere() && (result.foe = findWantedLeader(*missions)))
        here = findHere(*result.foe);
    Team team;
    for (int slot = 0; slot < FormationRules::kSlots; ++slot)
        if (auto unit = formation.UnitIn(size_t(slot))) team.push_back({slot, std::move(unit)});
    if (!result.foe || team.size() < 2) return {};
    const Trick& trick = *trickOf(*result.foe);
    const auto* skill = theAtt.Find<SkillAttribute>(result.foe->SkillId);
    result.habit = PYX::FormatTranslated("%s「%s」，%s", result.foe->Name.c_str(),
                                         skill->Name.c_str(), TR(trick.words));
    result.forecast = result.foe->Name + TR(trick.words) + "：";
    if (trick.reach == SkillReach_Rear) {
        foreseeCall(result, team, formation);
    } else if (isAvoidable(trick, team, formation)) {
        foreseeBlow(result, trick.reach, team, formation);
    } else {
        result.isMild = true;
        const Team needy = findNeedy(trick, team);
        result.need = &trick == &kMends ? LeadersTrick::Blades : LeadersTrick::Armour;
        result.needy = unitsOf(needy);
        result.forecast += adviseEquipment(trick, *result.foe, needy);
    }
    const int missing = missingPower(here.get());
    if (result.isMild && !result.need && missing > 0) {
        result.need = LeadersTrick::Power;
        result.forecast += PYX::FormatTranslated("，战力还差%d", missing);
    }
    return result;
}

} // namespace Hollowmere
