// The actions when the hero reaches a monster or a guarded chest.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/populace_functions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/battle/fight_story.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

// Starts the fight with a monster, or opens the attack dialog if its figure has Open set. A gray
// figure is refused before either. The result is true even when MayBegin or CanPay declines the
// fight.
bool PopulaceFunction_Battle_Effector::OnInteraction(const OfferedHero& hero,
                                                     const OfferingUnit& unit) const {
    if (CheckInteraction(hero) != 0 || !unit || !unit->get_Scene()) return false;
    const auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
    if (!figure) return false;
    if (figure->get_Gray()) return refuse(TR("请先击败前面的怪"));
    CMainGameLayer* display = mainScreen();
    if (!display) return false;
    if (figure->Open) return display->openDungeonAttackDialog(unit, Clone());
    if (FightRequest::MayBegin() && FightRequest::CanPay(*hero, *unit)) FightAfterStory(unit);
    return true;
}

// Requests the opening of a chest once CheckBattleCopyFinished finds it ready; the other two
// states give the player a reason.
bool PopulaceFunction_FinishBattleCopy_Effector::OnInteraction(const OfferedHero& hero,
                                                               const OfferingUnit& unit) const {
    if (CheckInteraction(hero) != 0) return false;
    // A null unit or one without a scene comes back as Chest_Guarded, so unit can be dereferenced
    // past the refusal.
    const ChestState state = CheckBattleCopyFinished(hero, unit.get());
    if (state != Chest_Ready)
        return refuse(state == Chest_Taken ? TR("这里已经空了") : TR("请击败所有守护宝箱的怪物"));
    if (FightRequest::CanPay(*hero, *unit))
        Request::OpenChest(int32_t(unit->get_UnitId()), FightRequest::SceneOf(*unit));
    return true;
}

// Compares the chest and its scene's fights with the record of won battles. Missing data counts as
// guarded. The chest's own entry is tested before the guards, so an opened chest stays taken.
PopulaceFunction_FinishBattleCopy_Effector::ChestState
PopulaceFunction_FinishBattleCopy_Effector::CheckBattleCopyFinished(
    const OfferedHero& hero, const QVPopulaceUnit* unit) const {
    if (!hero || !unit || !unit->get_Scene()) return Chest_Guarded;
    const auto schedule = heroSubject<QVBattleSchedule>();
    const auto* won =
        schedule ? schedule->QueryScheduleScene(FightRequest::SceneOf(*unit)) : nullptr;
    if (!won) return Chest_Guarded;
    const auto isWon = [won](const QVPopulaceUnit& other) {
        // The lookup uses the low 16 bits of BID: 0x30012 searches for 0x12.
        return FindBattle(*won, other.BID & 0xFFFF) != nullptr;
    };
    if (isWon(*unit)) return Chest_Taken;
    // One placed fight that is not yet won keeps the chest shut; units without a fight do not
    // count.
    for (const auto& [id, other] : unit->get_Scene()->get_Populace())
        if (other->PlacedFight() && !isWon(*other)) return Chest_Guarded;
    return Chest_Ready;
}

// Sets the figure's action to match the chest's state. unit must not be null; without a
// PopulaceShape or a lead hero the figure stays as it is.
void PopulaceFunction_FinishBattleCopy_Effector::FlushPopulace(QVPopulaceUnit* unit) const {
    auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
    const auto hero = leadHero();
    if (!figure || !hero) return;
    const ChestState state = CheckBattleCopyFinished(hero, unit);
    figure->set_ActName(state == Chest_Taken     ? "已领取"
                        : state == Chest_Guarded ? "不可领"
                                                 : "未领取",
                        true, true);
}

} // namespace Hollowmere
