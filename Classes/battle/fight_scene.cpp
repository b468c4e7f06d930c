#include "Classes/battle/fight_scene.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/guide/newbie_guide.h"
#include "Classes/UI/Dialog/guide/newbie_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/crowd.h"
#include "Classes/battle/danger.h"
#include "Classes/battle/excursion.h"
#include "Classes/battle/fight_actions.h"
#include "Classes/battle/fight_config.h"
#include "Classes/battle/fight_stage.h"
#include "Classes/battle/fighter_look.h"
#include "Classes/battle/lantern_circle.h"
#include "Classes/battle/red_edges.h"
#include "Classes/battle/turn_bar.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/hero_unit.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sheet.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr char kLayout[] = "ui/config/ui_config_fight.xml";

constexpr int kMiddleX = 4 * int(QVBattleUnit::s_fServerGrid);

uint32_t nameColor(const char* key) {
    return uint32_t(strtoul(FightConfig(key), nullptr, 16));
}

} // namespace

FightScene::FightScene() = default;
FightScene::~FightScene() = default;

bool FightScene::Init(const NetReadStream& record) {
    battle_ = REF<QVBattleScene>(new QVBattleScene(*this));
    stage_ = FightStage::create(contentSize());
    frameAround(*stage_);
    battle_->AttachScene(stage_); // the layers stay on the node to which they are attached first
    setBackScene(battle_);
    edges_ = RedEdges::create(pane::Loop::shared().visibleSize());
    coverScreen(*edges_, 0);
    display_ = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<FightLayer>(kLayout, this);
    if (!display_) {
        PYX::Log("FightScene::Init() failed: failed to create FightLayer from[%s]", kLayout);
        return false;
    }
    if (!battle_->Initialize(record)) return false;
    display_->showAccelerate(m_bShowAccelerate);
    bindUnits();
    openCurtain();
    letFightersEnter();
    scheduleUpdate();
    return true;
}

/** The ground is as wide as the design. On a long screen it is enlarged. */
void FightScene::frameAround(pane::Node& stage) {
    const pane::Size size = contentSize();
    pane::Node* frame = pane::Node::create();
    frame->setContentSize(size);
    frame->setAnchor({0.5f, 0.5f});
    frame->setPosition({size.width / 2, size.height / 2});
    frame->setScale(std::max(1.f, pane::Loop::shared().visibleSize().width / size.width));
    frame->addChild(&stage);
    addChild(frame);
}

/** The fight appears out of the dark, so that the change from the world is soft. */
void FightScene::openCurtain() {
    LanternCircle* curtain = LanternCircle::create(pane::Loop::shared().visibleSize());
    coverScreen(*curtain, display_->z() + 1);
    curtain_ = curtain;
}

void FightScene::coverScreen(pane::Node& cover, int z) {
    cover.setPosition(pane::Loop::shared().visibleOrigin());
    addChild(&cover, z);
}

/** Both teams leap onto the ground. Monsters that leap high fall from above, one after the other.
 *  This is over before the first blow. */
void FightScene::letFightersEnter() {
    constexpr float kAside = 260, kHigh = 100;
    constexpr float kFirst = 0.75f, kNext = 0.13f; // seconds until they land
    int landed = 0;
    for (const auto& state : battle_->get_States()) {
        const ActionShape* figure = state->unit->GetActionShape();
        if (!figure || !figure->get_Sprite()) continue;
        const bool onRight = state->x > kMiddleX;
        if (onRight && IsLeader(*state->unit))
            letLeaderEnter(state->unit);
        else if (UsualLeap(*state->unit, 0) > kHigh)
            figure->get_Sprite()->run(
                Excursion::landing(state->unit, kFirst + kNext * float(landed++)));
        else
            figure->get_Sprite()->run(Excursion::entrance(state->unit, onRight ? kAside : -kAside));
    }
}

/** The leader of the opponents falls from the sky, while his picture tells who he is. */
void FightScene::letLeaderEnter(const std::shared_ptr<QVBattleUnit>& leader) {
    constexpr float kBefore = 0.3f, kFall = 0.35f, kDust = 2, kRumble = 1.8f;
    static constexpr pane::Rgb kLight{255, 112, 72};
    constexpr float kIntroduction = 1.3f, kPicture = 0.7f; // it covers a part of the stage
    battle_->StartLater(kIntroduction);
    pane::Sprite& sprite = *leader->GetActionShape()->get_Sprite();
    sprite.run(Excursion::landing(leader, kBefore + kFall));
    run(pane::Sequence::create(
        {pane::delay(kBefore), InvokeAction::create([this, leader] {
             display_->Announce(*leader, leader->get_Name(), kLight, true, kPicture);
         }),
         pane::delay(kFall), InvokeAction::create([this, leader] {
             const ActionShape* figure = leader->GetActionShape();
             if (!figure) return;
             ShapeFunction::AddDelayRemoveShape(
                 battle_->get_EffectNode(), FightConfig("fightscene/DustEffect"),
                 figure->get_Location(), 0, figure->get_Scale() * kDust, false);
             GameSound::shared()->PlaySound(FightConfig("fightscene/CriticalSound"), false);
             stage_->Shake(kRumble);
         })}));
}

void FightScene::PrepareLoadEffect() {
    for (const char* effect :
         {"HitEffect", "HitEffect1", "HitEffect2", "ShotEffect", "FlameEffect", "MuzzleEffect",
          "XuliEffect", "AngerEffect", "BlockEffect", "CriticalEffect", "CriticalShot",
          "CriticalFlame", "SingEffect", "DustEffect", "DodgeEffect"}) {
        XString key;
        key.Format("fightscene/%sImage", effect);
        pane::TextureStore::shared().loadAsync(GameConfig::shared()->get_ConfigText(key));
    }
}

// The fighters

/** Against other players, the same companions may stand on both sides. Then rings of light at their
 *  feet tell friend from foe. */
static void ringEqualSides(const std::vector<QVBattleScene::State>& states, int homeSide) {
    const auto lookOf = [](const auto& state) {
        const BattleAttribute* record = state->unit->get_BattleAttribute();
        return record ? record->Action : pyx_singlebyte::XString();
    };
    const auto hasTwin = [&](const auto& own) {
        return std::ranges::any_of(states, [&](const auto& other) {
            return other->side != own->side && lookOf(other) == lookOf(own);
        });
    };
    if (std::ranges::none_of(states, hasTwin)) return;
    // Green and red rings tell the pace.
    constexpr pane::Rgb kOwn{110, 180, 255}, kFoe{255, 190, 80};
    constexpr uint8_t kFaint = 130;
    for (const auto& state : states) {
        ImageShape* ring =
            state->unit->AddEffect("side", "ui/image/formation/place.png", QVUnit::kAtFoot);
        if (!ring) continue;
        ring->get_Sprite()->setColor(state->side == homeSide ? kOwn : kFoe);
        ring->get_Sprite()->setOpacity(kFaint);
        ring->set_ZBias(Shape::kBehindFigure);
    }
}

void FightScene::bindUnits() {
    int homeSide = -1;
    for (const auto& state : battle_->get_States())
        if (homeSide < 0 && state->x < kMiddleX) homeSide = state->side;
    battle_->set_HomeSide(homeSide);
    const uint32_t own = nameColor("fightscene/ANameColor");
    const uint32_t other = nameColor("fightscene/BNameColor");
    for (const auto& state : battle_->get_States()) {
        if (!BindUnitShape(state)) continue;
        state->unit->SetNameColor(state->side == homeSide ? own : other);
        if (state->side == homeSide) PaintOwnLife(*state->unit, false);
        state->unit->RefreshBlood(state->life, state->maximumLife);
    }
    ringEqualSides(battle_->get_States(), homeSide);
}

bool FightScene::BindUnitShape(const std::shared_ptr<QVFormationState>& state) {
    const auto& unit = state->unit;
    Layer* layer = battle_->get_Layer(MapLayer_Characters);
    const REF<Shape> shape = Shape::makeShapeFromClassID(layer, ActionShape::kClassID);
    if (!shape || !unit->get_BattleAttribute()) return false;
    auto& figure = static_cast<ActionShape&>(*shape);
    layer->AddShape(shape);
    const bool onRight = state->x > kMiddleX;
    figure.set_SpriteFile(FigureOf(*unit, /* isFoe */ onRight), true);
    figure.SetShadow(battle_.get());
    figure.PrepareFile(true);
    figure.set_BattleStance(true);
    constexpr float kSize = 1.3f, kSizeInCrowd = 1.15f, kLeader = 1.25f;
    const bool crowd = battle_->get_States().size() > Limelight::kCrowd;
    figure.set_Size((crowd ? kSizeInCrowd : kSize) * (IsLeader(*unit) ? kLeader : 1));
    unit->SetActionShape(&figure);
    figure.set_Unit(unit);
    unit->set_Scene(battle_.get());
    unit->SetNameLabel(true);
    unit->SetPosAndScale_Fight(state->x, state->y);
    unit->LeanLabel(onRight ? 1 : -1);
    figure.SetFlip(onRight);
    figure.set_ActName(ActionShape::kReady, true, true);
    if (pane::Node* bar = display_->get_ActionBar()) AddHead(*state, *bar, onRight);
    return true;
}

// Course of the fight

void FightScene::ShowGuide(int guide, float afterSeconds) {
    if (!leadHero() || NewbieGuide::hasSeenGuide(guide)) return;
    if (afterSeconds > 0) {
        battle_->StartLater(afterSeconds);
        runAfter(*this, afterSeconds, InvokeAction::create([this, guide] {
            if (!resultShown_) ShowGuide(guide);
        }));
        return;
    }
    if (!CNewbieLayer::createForFight(guide, 0, *this)) return;
    NewbieGuide::rememberSeen(guide);
    if (curtain_) curtain_->removeFromParent(); // the guide explains what is behind it
}

void FightScene::update(float seconds) {
    battle_->update(seconds);
    const auto& fighters = battle_->get_States();
    edges_->set_Strength(
        FightStage::IsDecided(fighters) ? 0 : HeartbeatOf(fighters, battle_->get_HomeSide()));
}

void FightScene::enter() {
    CommonScene::enter();
    if (battle_) GameSound::shared()->PlayMusic(battle_->Music);
}

void FightScene::ShowResult() {
    if (std::exchange(resultShown_, true) || !display_) return;
    edges_->set_Strength(0);
    display_->HideControls();
    CreateResultLayer();
}

/** Effects lie among the figures and plants of the map, which stay. */
static void hideEffects(const Layer& layer) {
    for (const auto& node : layer.get_Node()->children())
        if (std::ranges::none_of(layer.get_Shapes(),
                                 [&node](const auto& shape) { return shape->get_Node() == node; }))
            node->setVisible(false);
}

void FightScene::ClearStage() {
    constexpr float kFading = 0.12f; // seconds; over before the winners rise
    for (const LayerClassify layer : {MapLayer_Characters, MapLayer_Plants})
        hideEffects(*battle_->get_Layer(layer));
    for (const auto& state : battle_->get_States()) {
        ActionShape* figure = state->unit->GetActionShape();
        pane::Sprite* sprite = figure ? figure->get_Sprite() : nullptr;
        if (!sprite) continue;
        sprite->stopAllMotions(); // blows on their way would show more numbers
        figure->set_Visible(false);
        sprite->setVisible(true);
        sprite->run(pane::Sequence::create({pane::fadeTo(kFading, 0), pane::hide()}));
    }
    RemoveNumbers(battle_->get_EffectNode());
}

void FightScene::Skip() {
    if (resultShown_) return;
    unscheduleUpdate();
    battle_->SkipToEnd();
    ShowResult();
}

void FightScene::Leave() {
    if (std::exchange(left_, true)) return;
    pane::Loop& loop = pane::Loop::shared();
    if (loop.runningScreen() == this && !loop.changesScreen()) loop.pop();
}

FightScene* FightScene::around(pane::Node* node) {
    while (node && !dynamic_cast<FightScene*>(node)) node = node->parent();
    return static_cast<FightScene*>(node);
}

} // namespace Hollowmere
