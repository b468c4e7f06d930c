/*
 * Finds the place for equipment that the player should fill or forge next, judged by the lead
 * hero's quests under way. The quests are tried one after the other, the followed one first, and
 * the first that yields a wearer decides. Quests for a companion choose among the team in its
 * display order.
 */
#include "Classes/subject/wanted_piece.h"

#include "Classes/application/lead_hero.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/rules/plain_equipment.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/team_order.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

/** Who is nearest to the goal, or still without the piece if all need one. The companions in the
 *  formation come first. */
static std::shared_ptr<QVEquipableUnit> findCompanion(const std::shared_ptr<QVHeroUnit>& hero,
                                                      const MissionPurpose_EquipmentForge& forge) {
    const auto team = TeamInOrder(hero, hero->get_Buddies());
    const auto forged = [&forge](const TeamMember& member) {
        const auto goods = member.unit->get_Goods(Wallet_Worn, forge.Slot);
        // An empty slot counts as -1, below a piece that isn't forged yet. When all need one, the
        // sign is turned: empty gives 1, unforged 0 and level 5 gives -5, so the largest value
        // marks the one furthest behind.
        const int level = goods ? int(goods->ForgeLev) : -1;
        return forge.IsForAll() ? -level : level;
    };
    // The hero at the front is skipped. Of equal values the first wins, which prefers companions
    // in the formation. Without companions the range is empty and the result is null.
    const auto best = std::ranges::max_element(team.begin() + 1, team.end(), {}, forged);
    return best == team.end() ? nullptr : best->unit;
}

/** `isForged`: also for quests that want it forged. */
static WantedPiece find(bool isForged) {
    const auto hero = leadHero();
    const auto missions = hero ? hero->get_Mission() : nullptr;
    if (!missions) return {};
    auto quests = missions->Underway<MissionPurpose_EquipmentForge>();
    // Moves the followed quest to the front and leaves the others in the order in which Underway
    // returned them.
    std::stable_partition(quests.begin(), quests.end(), [&](const auto& quest) {
        return quest.first->Attribute->ID == missions->Followed;
    });
    for (const auto& [mission, forge] : quests) {
        if (forge->Count && !isForged) continue;
        if (!forge->Buddy) return {hero, int(forge->Slot)};
        // A quest for a companion is passed over when the hero has none, and the next quest gets
        // its chance.
        if (const auto companion = findCompanion(hero, *forge))
            return {companion, int(forge->Slot)};
    }
    return {};
}

WantedPiece FindWantedPiece() {
    return find(true);
}

WantedPiece FindPieceToWear() {
    return find(false);
}

const MissionAttribute* QuestThatWillGive(const ItemAttribute& item) {
    const auto hero = leadHero();
    const auto quests = hero ? hero->get_Mission() : nullptr;
    if (!quests) return nullptr;
    // The search itself knows nothing of the hero, so it gets the level and a way to ask which
    // quests are completed.
    return FindQuestThatGives(item, hero->get_Level(),
                              [&](uint32_t quest) { return quests->IsCompleted(quest); });
}

} // namespace Hollowmere
