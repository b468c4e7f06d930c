/*
 * Traces features back to what opens them. For a button's feature the quest named by its rule
 * comes before the rule's plain level; for a function of the home, all quests are searched for one
 * that raises the hall far enough.
 */
#include "Classes/rules/opening_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_sets.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/rules/home_buildings.h"

#include <algorithm>
#include <climits>

namespace Hollowmere {

/** The quest that opens a feature, or null. */
static const MissionAttribute* questOf(const MainBtnOpenRuleAtt& rule) {
    // 0 means no quest; a quest to complete goes before one to accept.
    const int quest = rule.CompletedMission ? rule.CompletedMission : rule.AcceptedMission;
    return quest ? theAtt.Find<MissionAttribute>(uint32_t(quest)) : nullptr;
}

int OpeningLevel(Feature feature) {
    const auto* rule = RowOrLast(theAtt.MainBtnOpenRules, functionOf(feature));
    if (!rule) return 0;
    const MissionAttribute* mission = questOf(*rule);
    return mission ? int(mission->RequireMinLevel) : rule->Level;
}

pyx_singlebyte::XString OpeningMission(Feature feature) {
    const auto* rule = RowOrLast(theAtt.MainBtnOpenRules, functionOf(feature));
    const MissionAttribute* mission = rule ? questOf(*rule) : nullptr;
    return mission ? mission->Name : pyx_singlebyte::XString();
}

int GhostMarketLevel() {
    // Stays INT_MAX when the table is empty, a level that no hero reaches.
    int first = INT_MAX;
    for (const auto& goods : theAtt.List<TreasureItemSetAttribute>().Records())
        first = std::min(first, int(goods->Lev));
    return first;
}

const MissionAttribute* QuestThatOpens(HomeFuncClassify function) {
    const QVHomeMainFuncUnit hall(Home_Hall);
    const MissionAttribute* first = nullptr;
    for (const auto& mission : theAtt.List<MissionAttribute>().Records()) {
        const auto* raise = dynamic_cast<const MissionPurpose_Building*>(mission->Purpose.get());
        // A quest without a building purpose gives a null cast and is skipped. The strict
        // comparison keeps the earlier row when two quests require the same level.
        if (raise && raise->Slot == Home_Hall && hall.GetChildFuncData(function, raise->Count) &&
            (!first || mission->RequireMinLevel < first->RequireMinLevel))
            first = mission.get();
    }
    return first;
}

} // namespace Hollowmere
