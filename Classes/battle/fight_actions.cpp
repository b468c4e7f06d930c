#include "Classes/battle/fight_actions.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/application/sound.h"
#include "Classes/att/role_attributes.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/comrades.h"
#include "Classes/battle/crowd.h"
#include "Classes/battle/damage_number.h"
#include "Classes/battle/escort.h"
#include "Classes/battle/excursion.h"
#include "Classes/battle/fight_config.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/battle/fight_stage.h"
#include "Classes/battle/fighter_look.h"
#include "Classes/battle/foreground.h"
#include "Classes/battle/skill_look.h"
#include "Classes/battle/turn_bar.h"
#include "Classes/battle/weapon_look.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sheet.h"
#include "framework/data_file.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace Hollowmere {

using pane::Vec2;

namespace {

/** Returns null when the unit has no map or no figure any more. */
ActionShape* figureOf(const std::shared_ptr<QVBattleUnit>& unit) {
    ActionShape* figure = unit && unit->get_Scene() ? unit->GetActionShape() : nullptr;
    return figure && figure->get_Sprite() ? figure : nullptr;
}

Vec2 hitPointOf(const ActionShape& figure) {
    return figure.get_Location() + Vec2{0, figure.GetHitY()};
}

/** Plays an effect that stays with the figure, without its first seconds. */
pane::Sprite* playOn(const std::shared_ptr<QVBattleUnit>& unit, const XString& file, Vec2 place,
                     bool mirrored, float size = 1, float first = 0) {
    constexpr float kLongest = 3; // seconds
    const float scale = unit->GetActionShape()->get_Scale() * size;
    pane::Sprite* effect = ShapeFunction::AddDelayRemoveShape(
        unit->get_Scene()->get_EffectNode(), file, place, 0, scale, mirrored, first);
    if (effect) effect->run(Escort::create(unit, kLongest));
    return effect;
}

/** The same for an effect that surrounds the figure: it covers neither the face nor who stands in
 *  front. */
pane::Sprite* playAround(const std::shared_ptr<QVBattleUnit>& unit, const XString& file, Vec2 place,
                         bool mirrored, float size = 1, float first = 0) {
    pane::Sprite* effect = playOn(unit, file, place, mirrored, size, first);
    if (effect) effect->addChild(Foreground::create(unit));
    return effect;
}

/** In a crowd the effects would cover the figures. */
float sizeOfEffect(const std::shared_ptr<QVBattleUnit>& unit) {
    constexpr float kWatched = 0.8f, kAside = 0.5f;
    const FightScene* fight = FightScene::around(unit->get_Scene()->get_EffectNode());
    if (!fight || !Limelight::IsCrowd(fight->get_BattleScene()->get_States())) return 1;
    return fight->get_Stage()->get_Light().IsOn(unit) ? kWatched : kAside;
}

} // namespace

bool IsLeader(const QVBattleUnit& unit) {
    const auto* record = dynamic_cast<const BattleNpcAttribute*>(unit.get_BattleAttribute());
    return record && record->Classify == QVBattlePlayer::kLeader;
}

void ShowFall(QVFormationState& state) {
    constexpr float kReeling = 0.05f, kFalling = 0.75f; // seconds before the fall, and of it
    if (std::exchange(state.hasFallen, true)) return;
    if (state.headIcon) state.headIcon->setVisible(false);
    ActionShape* figure = figureOf(state.unit);
    if (!figure) return;
    state.unit->ClearAllEffect();
    state.unit->get_HeadNode()->setVisible(false);
    const std::weak_ptr fallen = state.unit;
    const auto later = [&fallen](void (*act)(ActionShape&)) {
        return InvokeAction::create([fallen, act] {
            if (ActionShape* still = figureOf(fallen.lock())) act(*still);
        });
    };
    figure->get_Sprite()->run(pane::Sequence::create(
        {pane::delay(kReeling),
         later([](ActionShape& still) { still.set_ActName(ActionShape::kDeath, true, true); }),
         pane::delay(kFalling), later([](ActionShape& still) {
             GameSound::shared()->PlaySound(FightConfig("fightscene/FallSound"), false);
             // A body lies beside its feet, in the middle of its picture.
             const pane::Sprite& drawn = *still.get_Sprite();
             const float way = (0.5f - drawn.anchor().x) * drawn.contentSize().width;
             const Vec2 body = still.get_Location() + Vec2{way * drawn.scaleX(), 0};
             const auto unit = still.get_Unit();
             ShapeFunction::AddDelayRemoveShape(unit->get_Scene()->get_EffectNode(),
                                                FightConfig("fightscene/FallEffect"), body, 0,
                                                still.get_Scale(), false);
             still.FadeOut();
         })}));
}

// Blows

bool DamageAction::init(Blow blow) {
    blow_ = std::move(blow);
    return Instant::init();
}

void DamageAction::update(float) {
    const auto unit = blow_.state ? blow_.state->unit : nullptr;
    if (!unit || !unit->get_Scene()) return;
    if (ActionShape* figure = figureOf(unit)) hurt(*figure);
    // The record is ahead: other blows may still have to land before the fighter falls.
    const int life = blow_.state->hasFallen ? 0 : std::max(blow_.state->shownLife, 1);
    unit->RefreshBlood(life, blow_.state->maximumLife);
    if (blow_.critical) showCritical();
    if (blow_.deferredAction >= 0) PushHead(*blow_.state, blow_.deferredAction);
}

void DamageAction::hurt(ActionShape& figure) {
    QVFormationState& state = *blow_.state;
    state.shownLife -= blow_.amount;
    const bool wasStanding = !state.hasFallen;
    const bool hurts = blow_.amount > 0;
    if (wasStanding && hurts) figure.set_ActName(ActionShape::kHit, false, true);
    if (hurts) state.unit->get_Move().Stop();
    if (blow_.amount != 0) ShowNumber(blow_, figure, comesFromRight(figure));
    if (hurts || !blow_.effect.IsEmpty()) showHit(figure);
    // Healing that is still to be shown may have saved the unit, so both values are checked.
    if (state.shownLife < 1 && state.life < 1) {
        state.shownLife = state.life; // the blow may have been stronger than necessary
        ShowFall(state);
    }
    if (hurts) showForce(figure, wasStanding);
}

void DamageAction::ShowSkill(const Blow& blow) {
    constexpr float kSmall = 0.65f; // of many, so that the figures can be seen between them
    const auto& struck = blow.state->unit;
    const ActionShape* figure = figureOf(struck);
    if (!figure) return;
    const auto striker = blow.attacker.lock();
    playAround(struck, blow.effect, blow.atFeet ? figure->get_Location() : hitPointOf(*figure),
               false, (blow.oneOfMany ? kSmall : 1) * (striker ? SizeOfSkill(*striker) : 1));
    const SkillLook look(blow.effect);
    look.leaveTrace(*figure);
    if (const FightScene* fight = FightScene::around(figure->get_Sprite()))
        fight->get_Stage()->get_Light().Flash(figure->get_Location(), look.light());
}

/** The effect of the weapon, and the sound. */
void DamageAction::showHit(const ActionShape& figure) const {
    const auto striker = blow_.attacker.lock();
    if (striker && blow_.effect.IsEmpty())
        for (int flash = FlashesOf(*striker); flash-- > 0;) showFlash(figure, *striker, flash);
    const char* ofWeapon = striker ? WeaponLook::Of(*striker).hitSound : "fightscene/HitSound";
    GameSound::shared()->PlaySound(blow_.sound.IsEmpty() ? FightConfig(ofWeapon) : blow_.sound,
                                   false);
}

/** On the side of the striker, where the weapon meets the body. Behind the first flash, a forged
 *  weapon has larger ones in other colours. */
void DamageAction::showFlash(const ActionShape& figure, const QVBattleUnit& striker,
                             int number) const {
    constexpr float kFront = 24, kGrowth = 0.15f;
    constexpr float kTurns[] = {0, -38, 32}; // degrees: no two cuts are alike
    constexpr float kBetween = 75;           // degrees from one flash to the next
    // A cut begins with its tip alone, in the air far above the body.
    constexpr float kTip = 0.05f; // seconds
    constexpr pane::Rgb kColors[] = {
        {255, 255, 255}, {255, 224, 140}, {160, 224, 255}, {216, 180, 255}};
    const auto& struck = blow_.state->unit;
    const float front = (comesFromRight(figure) ? kFront : -kFront) * figure.get_Scale();
    pane::Sprite* effect = playAround(struck, FightConfig(WeaponLook::Of(striker).hit),
                                      hitPointOf(figure) + Vec2{front, 0}, front > 0,
                                      sizeOfEffect(struck) * (1 + kGrowth * float(number)), kTip);
    if (!effect) return;
    effect->setRotation(kTurns[size_t(std::abs(blow_.amount)) % std::size(kTurns)] +
                        kBetween * float(number));
    effect->setColor(kColors[size_t(number) % std::size(kColors)]);
}

bool DamageAction::comesFromRight(const ActionShape& figure) const {
    const ActionShape* attacker = figureOf(blow_.attacker.lock());
    return attacker && attacker->get_Location().x > figure.get_Location().x;
}

/** Nobody falls off the ground, which ends with the picture. A large body lies far from its feet,
 *  so it may even fall forwards. */
float DamageAction::roomToFall(const ActionShape& figure, float distance) const {
    constexpr float kHair = 30; // and ears and hats
    const FightScene* fight = FightScene::around(figure.get_Sprite());
    if (!fight) return distance;
    const float x = figure.get_Location().x;
    const float room = comesFromRight(figure) ? x : fight->get_Stage()->contentSize().width - x;
    const float length = BodyBox(*blow_.state->unit).size.height + kHair;
    return std::min((room - length) / figure.get_Scale(), distance);
}

/** The figure glows and is pushed back; after a heavy blow also the ground shakes. */
void DamageAction::showForce(const ActionShape& figure, bool wasStanding) const {
    constexpr float kPush = 24, kFlight = 80;
    const bool heavy = blow_.critical || blow_.state->hasFallen, ofSkill = !blow_.effect.IsEmpty();
    const auto striker = blow_.attacker.lock();
    const bool fromRight = comesFromRight(figure);
    pane::Sprite& sprite = *figure.get_Sprite();
    const float away = fromRight ? -1 : 1;
    if (wasStanding)
        sprite.run(blow_.state->hasFallen
                       ? Excursion::flight(blow_.state->unit, away * roomToFall(figure, kFlight))
                       : Excursion::recoil(blow_.state->unit, away * kPush * (heavy ? 2 : 1)));
    if (heavy) {
        ShapeFunction::AddDelayRemoveShape(
            blow_.state->unit->get_Scene()->get_EffectNode(), FightConfig("fightscene/DustEffect"),
            figure.get_Location(), 0, figure.get_Scale() * 1.6f, fromRight);
        GameSound::shared()->PlaySound(FightConfig("fightscene/CriticalSound"), false);
    }
    const FightScene* fight = FightScene::around(&sprite);
    if (!fight) return;
    FightStage& stage = *fight->get_Stage();
    constexpr float kGlow = 0.09f; // seconds
    blow_.state->pain = kGlow;
    const bool ofLeader = ofSkill && striker && IsLeader(*striker);
    stage.Shake(ofLeader ? 2.2f : heavy ? 1 : ofSkill ? 0.8f : 0.35f);
    showMoment(figure, *fight, ofLeader);
    const bool last = FightStage::IsDecided(fight->get_BattleScene()->get_States());
    constexpr float kNearer = 0.15f, kNearest = 0.45f; // before the end, all fighters stay in view
    const ActionShape* attacker = figureOf(striker);
    if (heavy) stage.ShowNear(figure, attacker, last ? kNearest : kNearer);
    const float pause = last ? 0.2f : heavy ? 0.14f : 0.08f;
    stage.HoldStill(&sprite, pause);
    if (attacker) stage.HoldStill(attacker->get_Sprite(), pause);
}

/** Time slows down when the fight is decided, when the place grows dark around a fallen friend, and
 *  under the great skill of a leader. */
void DamageAction::showMoment(const ActionShape& figure, const FightScene& fight,
                              bool ofLeader) const {
    constexpr float kLong = 0.9f, kShort = 0.45f, kBrief = 0.25f; // seconds of the fight's time
    constexpr float kMourning = 1.2f;
    const QVBattleScene& battle = *fight.get_BattleScene();
    const QVFormationState& struck = *blow_.state;
    float slow = ofLeader ? kBrief : 0;
    if (FightStage::IsDecided(battle.get_States())) {
        const bool great = IsLeader(*struck.unit);
        showFinish(figure, *fight.get_Stage());
        if (great) fight.get_Stage()->WatchFall(struck.unit);
        slow = great ? kLong : kShort;
    } else if (struck.hasFallen && struck.side == battle.get_HomeSide()) {
        SkillLook(FightConfig("fightscene/FallEffect")).illuminate(figure, kMourning);
        AnswerFall(battle.get_States(), struck);
        slow = kShort;
    }
    if (FightLayer* display = fight.get_FightLayer(); display && slow > 0) display->SlowDown(slow);
}

/** The blow that decides the fight is the greatest one. */
void DamageAction::showFinish(const ActionShape& figure, FightStage& stage) const {
    constexpr float kSeconds = 1.4f, kSize = 0.75f, kStrength = 2;
    const auto striker = blow_.attacker.lock();
    const XString effect =
        FightConfig(striker ? WeaponLook::Of(*striker).critical : "fightscene/CriticalEffect");
    SkillLook(effect).illuminate(figure, kSeconds);
    playAround(blow_.state->unit, effect, hitPointOf(figure), comesFromRight(figure), kSize);
    stage.Shake(kStrength);
    GameSound::shared()->PlaySound(FightConfig("fightscene/FinishSound"), false);
    // For a moment the figures stand before nothing but light.
    constexpr pane::Rgba kFlash{255, 238, 206, 170};
    constexpr int kBehindFigures = 0x100000 - 180; // like a thing farther away than they are
    constexpr float kReach = 4000, kGone = 0.08f;  // larger than any ground; seconds
    auto* flash = pane::ColorSheet::create(kFlash, {2 * kReach, 2 * kReach});
    flash->setPosition({-kReach, -kReach});
    figure.get_Sprite()->parent()->addChild(flash, kBehindFigures);
    flash->run(pane::Sequence::create({pane::fadeTo(kGone, 0), pane::removeSelf()}));
}

/** Shown in front of the attacker's weapon. */
void DamageAction::showCritical() const {
    const auto attacker = blow_.attacker.lock();
    const ActionShape* figure = figureOf(attacker);
    if (!figure) return;
    const pane::Sprite& sprite = *figure->get_Sprite();
    const pane::Size size = sprite.contentSize();
    // Far from whom he hits it is only a sign, near him it belongs to the blow.
    constexpr float kFar = 0.4f, kNear = 0.75f;
    const bool far = attacker->get_Stats()->Get(BattleData_FireRange).value > 1;
    const Vec2 front{sprite.scaleX() * (1 - sprite.anchor().x) * size.width,
                     sprite.scaleY() *
                         (figure->get_HitPoint().y - sprite.anchor().y * size.height)};
    ShapeFunction::AddDelayRemoveShape(
        attacker->get_Scene()->get_EffectNode(), FightConfig(WeaponLook::Of(*attacker).critical),
        sprite.position() + front, 0, sprite.scaleY() * (far ? kFar : kNear), false);
}

// Effects

bool ThrowAction::init(const std::shared_ptr<QVBattleUnit>& thrower,
                       const std::shared_ptr<QVBattleUnit>& goal) {
    thrower_ = thrower;
    goal_ = goal;
    return Instant::init();
}

void ThrowAction::update(float) {
    const auto thrower = thrower_.lock(), goal = goal_.lock();
    const ActionShape* figure = figureOf(thrower);
    if (!figure || !figureOf(goal)) return;
    const WeaponLook& weapon = WeaponLook::Of(*thrower);
    const float scale = figure->get_Scale();
    const bool facesLeft = figure->get_Flip();
    constexpr int kForward = 800; // so much nearer than his friends the light shows the striker
    const pane::Sprite& sprite = *figure->get_Sprite();
    const Vec2 lunge = sprite.position() - figure->get_Location();
    const Vec2 mouth = hitPointOf(*figure) + lunge +
                       Vec2{facesLeft ? -weapon.mouth.x : weapon.mouth.x, weapon.mouth.y} * scale;
    if (weapon.muzzle) // behind the figures, for a friend may stand in front of the weapon
        ShapeFunction::AddDelayRemoveShape(sprite.parent(), FightConfig(weapon.muzzle), mouth,
                                           sprite.z() - kForward, scale, facesLeft);
    if (weapon.sound) GameSound::shared()->PlaySound(FightConfig(weapon.sound), false);
    if (pane::Sprite* missile =
            ShapeFunction::AddDelayRemoveShape(thrower->get_Scene()->get_EffectNode(),
                                               FightConfig(weapon.missile), mouth, 0, scale, false))
        missile->run(Flight::create(goal, kSeconds));
}

bool BlockAction::init(const std::shared_ptr<QVBattleUnit>& unit, const char* key) {
    unit_ = unit;
    key_ = key;
    return Instant::init();
}

void BlockAction::update(float) {
    const auto unit = unit_.lock();
    const ActionShape* figure = figureOf(unit);
    if (!figure) return;
    constexpr float kWord = 1.2f;   // the effect contains a word, which should be read
    constexpr float kFaint = 0.06f; // seconds until it is opaque
    pane::Sprite* effect = playOn(unit, FightConfig(key_), hitPointOf(*figure), false,
                                  kWord * sizeOfEffect(unit), kFaint);
    if (effect) effect->setZ(kNumberZ - 1);
    GameSound::shared()->PlaySound(FightConfig(key_ + "Sound"), false);
}

bool CreateEffectAction::init(const std::shared_ptr<QVBattleUnit>& unit, const XString& file,
                              bool atFeet, pane::Rgb color) {
    XmlParse document;
    if (!unit || file.IsEmpty() || !LoadXmlFromFile(document, file, true, true)) return false;
    unit_ = unit;
    file_ = file;
    atFeet_ = atFeet;
    color_ = color;
    // The texture store retains this action until it has answered.
    pane::TextureStore::shared().loadAsync(tpxmlTexturePath(file, document),
                                           {this, &CreateEffectAction::onLoaded});
    return Instant::init();
}

void CreateEffectAction::update(float) {
    started_ = true;
    place();
}

void CreateEffectAction::onLoaded(pane::Texture*) {
    loaded_ = true;
    place();
}

void CreateEffectAction::place() {
    const auto unit = unit_.lock();
    const ActionShape* figure = figureOf(unit);
    if (!loaded_ || !started_ || !figure) return;
    if (pane::Sprite* effect =
            playAround(unit, file_, atFeet_ ? figure->get_Location() : hitPointOf(*figure),
                       figure->get_Flip()))
        effect->setColor(color_);
}

} // namespace Hollowmere
