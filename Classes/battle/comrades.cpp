/*
 * Makes the standing teammates of a fallen fighter react after a short shock: each flares up, then
 * hops. AnswerFall only picks them and queues a sequence on each sprite, so it returns before
 * anything is seen. The flames come later, from a callback within that sequence.
 */
#include "Classes/battle/comrades.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/battle/escort.h"
#include "Classes/battle/excursion.h"
#include "Classes/battle/fight_config.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/shape_function.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

static void flareUp(const std::shared_ptr<QVBattleUnit>& unit) {
    constexpr float kLongest = 2; // seconds
    const ActionShape* figure = unit->GetActionShape();
    // AnswerFall has tested the figure too, but the delay lies between, so it is looked up again.
    if (!figure) return;
    if (pane::Sprite* flames = ShapeFunction::AddDelayRemoveShape(
            unit->get_Scene()->get_EffectNode(), FightConfig("fightscene/AngerEffect"),
            figure->get_Location(), 0, figure->get_Scale(), false))
        flames->run(Escort::create(unit, kLongest));
}

void AnswerFall(const std::vector<QVBattlePlayer::State>& fighters,
                const QVFormationState& fallen) {
    constexpr float kForward = 30, kShock = 0.25f; // seconds until they have understood
    for (const auto& state : fighters) {
        const ActionShape* figure = state->unit->GetActionShape();
        if (state->side != fallen.side || state->hasFallen || !figure || !figure->get_Sprite() ||
            state->unit->get_Move().get_Moving())
            continue;
        // Holds the unit weakly: if it is gone when the delay ends, no flames appear.
        const auto flare = [friendly = std::weak_ptr(state->unit)] {
            if (const auto unit = friendly.lock()) flareUp(unit);
        };
        // The hop's sign follows the flip: -30 for a flipped figure, otherwise 30.
        figure->get_Sprite()->run(pane::Sequence::create(
            {pane::delay(kShock), InvokeAction::create(flare),
             Excursion::hop(state->unit, figure->get_Flip() ? -kForward : kForward)}));
    }
}

} // namespace Hollowmere
