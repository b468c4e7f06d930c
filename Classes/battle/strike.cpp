/*
 * Turns an attack whose outcome is already settled into motions of the figures on the map.
 * ReachOut moves the striker and, for some far fighters, sends a missile; Land queues what happens
 * to the others when the blow arrives. The two share no state: step and blow coincide only if both
 * start together and Land's delay equals ReachOut's untilBlow. The helpers above them find
 * sprites, choose between leap and lunge, and build the delayed actions. Amounts and critical
 * flags are taken from the AttackInfo as they are.
 */
#include "Classes/battle/strike.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/battle/afterimages.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/excursion.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/battle/fighter_look.h"
#include "Classes/map/action_shape.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Vec2;

namespace {

using Attack = QVBattlePlayer::AttackInfo;
using Unit = QVBattlePlayer::Unit;

// Null for an empty unit or one without a figure; showHit, showDodge and Land then skip that
// fighter.
pane::Sprite* spriteOf(const Unit& unit) {
    const ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    return figure ? figure->get_Sprite() : nullptr;
}

// Reads both figures without a test, so both must exist; heightOfLeap checks the target's before
// it asks for the way.
Vec2 wayToTarget(const Attack& attack) {
    return attack.target->GetActionShape()->get_Location() -
           attack.attacker->GetActionShape()->get_Location();
}

Excursion* lunge(const Attack& attack, float seconds) {
    constexpr float kWay = 40;
    return Excursion::lunge(attack.attacker,
                            attack.attacker->GetActionShape()->get_Flip() ? -kWay : kWay, seconds);
}

// The striker lands beside the target on the side it comes from: one that looks left stops 130 to
// the right of it. Only the way is divided by the striker's scale, not the gap: a way of 300 at
// scale 0.5 becomes 600, and 470 after the gap.
Excursion* leap(const Attack& attack, float height, float untilBlow) {
    constexpr float kApart = 130;
    const ActionShape& striker = *attack.attacker->GetActionShape();
    const Vec2 before{striker.get_Flip() ? kApart : -kApart, 0};
    return Excursion::leap(attack.attacker,
                           wayToTarget(attack) * (1 / striker.get_Scale()) + before, height,
                           untilBlow);
}

/** How high the striker leaps; 0: it lunges. Where others stand around the target, the striker
 *  stays in the open and leaps over them. */
float heightOfLeap(const Attack& attack, bool isFar, int count) {
    // The distance must exceed kReach: a way of (180, 135) is exactly 225 long and keeps the usual
    // height, while (200, 120) is about 233 and gives at least 95. Far fighters leave before this
    // test, so distance never makes them leap.
    constexpr float kReach = 225, kOverOthers = 95;
    if (!attack.target->GetActionShape()) return 0;
    if (isFar) return IsLeader(*attack.attacker) ? kOverOthers : 0;
    const Vec2 way = wayToTarget(attack);
    const float usual = UsualLeap(*attack.attacker, count);
    return std::hypot(way.x, way.y) > kReach ? std::max(usual, kOverOthers) : usual;
}

void showHit(const Attack& attack, const Attack::Hit& hit, float delay) {
    constexpr size_t kFew = 2;
    pane::Sprite* sprite = spriteOf(hit.state->unit);
    if (!sprite) return;
    DamageAction::Blow blow;
    blow.state = hit.state;
    blow.amount = hit.amount;
    blow.critical = hit.critical;
    blow.attacker = attack.attacker;
    // Life that the attacker has drained comes to him without a blow.
    if (attack.skill && (hit.amount > 0 || attack.skill->Friendly)) {
        blow.effect = attack.skill->AttackEffect;
        blow.sound = attack.skill->HitSound;
    }
    // From three hits on, each blow is told that it is one of many.
    blow.oneOfMany = attack.hits.size() > kFew;
    blow.atFeet = attack.skill && attack.skill->AttackEffectPos == 1;
    if (hit.state == attack.deferredState) blow.deferredAction = attack.deferredAction;
    // The skill's picture starts kFall before the blow, or at once if the delay is shorter than
    // that. The lambda takes its own copy of the blow, so this has to come before the blow is
    // moved into the DamageAction.
    if (!blow.effect.IsEmpty())
        runAfter(*sprite, std::max(delay - DamageAction::kFall, 0.f),
                 InvokeAction::create([blow] { DamageAction::ShowSkill(blow); }));
    runAfter(*sprite, delay, DamageAction::create(std::move(blow)));
}

/** The blow goes through an image that the fighter leaves behind. */
void showDodge(const Unit& unit, float way, float delay) {
    constexpr float kSeconds = 0.2f; // to the side, and back
    pane::Sprite* sprite = spriteOf(unit);
    if (!sprite) return;
    // Runs before the first moveBy, so the image stands where the fighter stood. It lasts 0.4
    // seconds, as long as the step aside and the way back.
    const auto leaveImage = [sprite] {
        LeaveAfterimage(*sprite, {190, 225, 255, 190}, 2 * kSeconds);
    };
    sprite->run(pane::Sequence::create(
        {pane::delay(delay), BlockAction::create(unit, "fightscene/DodgeEffect"),
         InvokeAction::create(leaveImage), pane::moveBy(kSeconds, {way, 0}),
         pane::moveBy(kSeconds, {-way, 0})}));
}

} // namespace

// A fighter can appear more than once, for instance as target and again among the hits.
std::vector<Unit> PartiesOf(const Attack& attack) {
    std::vector units{attack.attacker, attack.target};
    for (const auto& hit : attack.hits) units.push_back(hit.state->unit);
    for (const auto& gain : attack.bufferGains) units.push_back(gain.unit);
    units.insert(units.end(), attack.dodges.begin(), attack.dodges.end());
    units.insert(units.end(), attack.blocks.begin(), attack.blocks.end());
    return units;
}

void ReachOut(const Attack& attack, int count, float untilBlow) {
    const bool isFar = attack.attacker->get_Stats()->Get(BattleData_FireRange).value > 1;
    const float height = heightOfLeap(attack, isFar, count);
    pane::Sprite& sprite = *spriteOf(attack.attacker);
    // In both ways the striker is furthest when the blow lands.
    sprite.run(height > 0 ? leap(attack, height, untilBlow) : lunge(attack, 2 * untilBlow));
    // The throw begins kSeconds early so that it ends with the blow. A far fighter that leaps, as
    // a leader does, throws nothing.
    if (isFar && height == 0)
        runAfter(sprite, untilBlow - ThrowAction::kSeconds,
                 ThrowAction::create(attack.attacker, attack.target));
}

void Land(const Attack& attack, float delay) {
    constexpr float kAside = 50;
    const bool facesLeft = attack.attacker->GetActionShape()->get_Flip();
    for (const Attack::Hit& hit : attack.hits) showHit(attack, hit, delay);
    // Dodgers step the way the attacker looks, which is away from it when it faces them.
    for (const Unit& unit : attack.dodges) showDodge(unit, facesLeft ? -kAside : kAside, delay);
    for (const Unit& unit : attack.blocks)
        if (pane::Sprite* sprite = spriteOf(unit))
            runAfter(*sprite, delay, BlockAction::create(unit, "fightscene/BlockEffect"));
    // The waiting action holds the unit only weakly, so it does not prolong the fighter's life
    // until the delay is over.
    for (const auto& [unit, buffer] : attack.bufferGains)
        if (pane::Sprite* sprite = spriteOf(unit))
            runAfter(*sprite, delay,
                     InvokeAction::create([unit = std::weak_ptr(unit), buffer = buffer] {
                         QVBattleScene::SetBuffer(unit.lock(), buffer, true);
                     }));
}

} // namespace Hollowmere
