#include "Classes/UI/Dialog/formations/leaders_trick.h"

#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/rules/battle_codes.h"
#include "Classes/rules/skill_reach.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>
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
    const char* words; // after the leader's name
};
constexpr Trick kTricks[] = {{SkillReach_Line, "一招扫一条线"},
                             {SkillReach_Abreast, "一招横着扫"},
                             {SkillReach_Rear, "专喊站后头的"},
                             {SkillReach_Middle, "掀的是中间一路"}};

const Trick* trickOf(const BattleNpcAttribute& foe) {
    const auto* skill = theAtt.Find<SkillAttribute>(foe.SkillId);
    const auto* found =
        skill ? std::ranges::find(kTricks, skill->FireTarget, &Trick::reach) : std::end(kTricks);
    return found == std::end(kTricks) ? nullptr : found;
}

const BattleNpcAttribute* findWantedLeader(const QVMissionSubject& missions) {
    for (const auto& [mission, purpose] : missions.Underway())
        for (const auto& foe : theAtt.List<BattleNpcAttribute>().Records())
            if (foe->Classify == BattleCodes::kLeader && trickOf(*foe) &&
                std::ranges::any_of(foe->RefPopulace, [&target = *purpose](const _GUID& shown) {
                    return target.IsTarget(shown);
                }))
                return foe.get();
    return nullptr;
}

/** Whom the leader, who stands in the middle row, attacks first. */
const Member& findNearest(const Team& team) {
    return *std::ranges::min_element(team, {}, [](const Member& one) {
        const auto [column, row] = one.place();
        return column + 2 * std::abs(row - 1);
    });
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

} // namespace

LeadersTrick LeadersTrick::on(const QVFormationUnit& formation) {
    const auto missions = heroSubject<QVMissionSubject>();
    LeadersTrick result;
    result.leader = missions ? findWantedLeader(*missions) : nullptr;
    Team team;
    for (int slot = 0; slot < FormationRules::kSlots; ++slot)
        if (auto unit = formation.UnitIn(size_t(slot))) team.push_back({slot, std::move(unit)});
    if (!result.leader || team.size() < 2) return {};
    const Trick& trick = *trickOf(*result.leader);
    const Team struck = findStruck(team, trick.reach);
    const XString whose = result.leader->Name + TR(trick.words);
    const Member& stoutest = *std::ranges::max_element(team, {}, &Member::life);
    if (struck.size() > 1) {
        for (const Member& one : struck) result.struck |= 1u << one.slot;
        // Several lines may be hit, but only one at a time.
        const auto other = std::find_if(struck.begin() + 1, struck.end(), [&](const Member& one) {
            return HitsTogether(trick.reach, struck[0].place(), one.place());
        });
        result.forecast = PYX::FormatTranslated("%s：%s和%s一起挨", whose.c_str(),
                                                struck[0].unit->get_Name().c_str(),
                                                other->unit->get_Name().c_str());
    } else if (trick.reach == SkillReach_Rear && struck[0].slot != stoutest.slot) {
        result.struck = 1u << struck[0].slot;
        result.forecast = PYX::FormatTranslated("%s：后头换成%s", whose.c_str(),
                                                stoutest.unit->get_Name().c_str());
    } else {
        result.isMild = true;
        result.forecast = PYX::FormatTranslated("%s：只打到%s", whose.c_str(),
                                                struck[0].unit->get_Name().c_str());
    }
    return result;
}

} // namespace Hollowmere
