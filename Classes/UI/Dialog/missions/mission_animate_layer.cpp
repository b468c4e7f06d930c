/*
 * Plays a script step by step on a stage of its own. SetId finds the record, loads the scene and
 * calls PlayStep, which places the actors of a step and then shows a spoken line, a narrator's
 * line or a black screen, or starts a battle. A tap completes the line being written or goes on to
 * the next step, and the end of a battle goes on as well. After the last step, AfterAnimate closes
 * the layer and reports to the owner. PlayStep does nothing until SetId has loaded both script and
 * scene.
 */
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/scenes.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/fight_kinds.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/camera.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/subject/team_order.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

constexpr char kBlackLayout[] = "ui/config/ui_config_mission_animate_layer_black.xml";
// Tags of nodes inside the black layout, which must match that XML file.
constexpr int kBlackWords = 111, kBlackLights = 112;
constexpr uint32_t kActor = 1; // ID of the populace record used for all actors

// Reads 0xRRGGBB, and the casts cut off higher bits: 0xFF8000 gives 255, 128, 0.
pane::Rgb rgbOf(uint32_t color) {
    return {uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color)};
}

/** Flickers, and is out when the first words have been read. */
void putOut(pane::Node& lights) {
    for (pane::Node* light : lights.children())
        light->run(pane::Sequence::create(
            {pane::fadeOut(0.08f), pane::fadeIn(0.1f), pane::fadeOut(0.4f)}));
}

constexpr std::string_view kHeroHead = "hero"; // "hero_laughs" is the same face with that mood

/** The configuration lists the portraits by sex and profession. */
XString calmPortraitOf(const QVHeroUnit& hero) {
    const GameConfig& config = *GameConfig::shared();
    const auto entry = [&config](const char* name, int index) {
        XString key;
        key.Format("HeroImage/%s%d", name, index);
        return config.get_ConfigText(key);
    };
    // The entries count up from 0 without a gap: img0, sexuality0 and profession0 belong together,
    // and the first missing img ends the search. Without a match the result is empty.
    for (int i = 0; !entry("img", i).IsEmpty(); ++i)
        if (atoi(entry("sexuality", i)) == hero.get_Sex() &&
            atoi(entry("profession", i)) == hero.get_HeroAttribute()->Profession)
            return entry("img", i);
    return {};
}

XString portraitOf(const QVHeroUnit& hero, const XString& head) {
    std::string portrait(calmPortraitOf(hero).view());
    const size_t end = portrait.rfind('.');
    if (end != std::string::npos) portrait.insert(end, head.view().substr(kHeroHead.size()));
    return DressedPicture(hero, XString(portrait));
}

// Roles without a file of their own. With the last name at the end, they stand as among friends.
constexpr std::string_view kHero = "hero", kCompanions = "companions", kAtEase = "_at_ease";

/** Those who fight beside the hero. The girl with the lantern has a role of her own. */
std::vector<XString> companionFigures() {
    std::vector<XString> figures;
    const auto hero = leadHero();
    if (!hero) return figures;
    // The flag for fighting is not looked at here, so members of the team who sit out are listed
    // too.
    for (const auto& [unit, fights] : TeamInOrder(hero, {}))
        if (unit != hero && unit->get_BattleAttribute()->Action != "act/lantern_girl.act")
            figures.push_back(DressedFigure(*unit));
    return figures;
}

/** The figure of a role. One of the hero's companions wears what he has given her. */
XString figureOf(const MissionAnimate_Role& role) {
    const auto hero = leadHero();
    if (!hero) return role.File;
    // Testing only the beginning lets "hero_at_ease" find the hero too; the ending matters only
    // for the pose chosen in place.
    if (role.File.view().starts_with(kHero)) return DressedFigure(*hero);
    for (const auto& [unit, fights] : TeamInOrder(hero, {}))
        if (unit != hero && unit->get_BattleAttribute()->Action == role.File)
            return DressedFigure(*unit);
    return role.File;
}

} // namespace

const LayoutNeeds MissionAnimateLayer::kNeeds =
    NeedsOf<MissionAnimateLayer>("ui/config/ui_config_mission_animate_layer.xml")
        .part(1, &MissionAnimateLayer::spoken_)
        .part(80, &MissionAnimateLayer::tale_)
        .part(81, &MissionAnimateLayer::told_)
        .part(90, &MissionAnimateLayer::speech_)
        .part(200, &MissionAnimateLayer::left_)
        .part(300, &MissionAnimateLayer::right_)
        .part(400, &MissionAnimateLayer::tapToGoOn_)
        .callback("btnSkip", &MissionAnimateLayer::btnSkip);

MissionAnimateLayer* MissionAnimateLayer::create(pane::Node* parent) {
    return makeFromLayout<MissionAnimateLayer>(parent);
}

/** On a high screen the portraits still reach down to the panel. */
bool MissionAnimateLayer::initAfterCreate() {
    constexpr float kHighest = 196; // middle of a portrait, from the edge of the panel
    for (const Speaker* speaker : {&left_, &right_})
        if (pane::Node* picture = speaker->front())
            picture->setPosition(
                {picture->position().x, std::min(picture->position().y, kHighest)});
    return true;
}

// The script

void MissionAnimateLayer::SetId(const _GUID& script, bool isKnown) {
    script_ = REF<MissionAnimateAttribute>::share(theAtt.Find<MissionAnimateAttribute>(script));
    if (!script_) return;
    setStage(script_->Scene);
    if (!stage_->get_Scene()) return;
    // Index of the last step, 4 for a script of 5. If that script is known, the roles of steps 0
    // to 3 are placed in order, so that the actors stand where the story left them, and only step
    // 4 is played. With one step or none, isKnown makes no difference; an empty script ends at
    // once.
    const int end = int(script_->Talks.size()) - 1;
    isKnown = isKnown && end > 0;
    for (int step = 0; isKnown && step < end; ++step)
        for (const MissionAnimate_Role& role : script_->Talks[size_t(step)].Roles) place(role);
    PlayStep(isKnown ? end : 0);
}

void MissionAnimateLayer::setStage(const XString& scene) {
    // The stage is made once; a later script only loads another scene into it.
    if (!stage_) {
        stage_ = CopyLayer::create();
        stage_->setTouchFlags(0);
        addChild(stage_, -1);
        // Enlarged, with the feet of the actors above the panel with the words. On a long screen it
        // is as wide as on others, and larger, because battlegrounds end there.
        constexpr float kNear = 1.28f, kFeet = 255, kFeetOnScreen = 262, kWidth = 1280;
        const pane::Size all = contentSize();
        const float scale = kNear * std::max(1.f, all.width / kWidth);
        stage_->setContentSize({kWidth, all.height});
        stage_->setAnchor({0, 0});
        stage_->setScale(scale);
        // The surplus width is split between both sides. A screen 1280 wide has scale 1.28 and x =
        // -179.2; at 1600 the scale is 1.6 and x = -224. In both cases the feet, at 255 on the
        // stage, come to 262 on the screen.
        stage_->setPosition({(all.width - kWidth * scale) / 2, kFeetOnScreen - kFeet * scale});
        scheduleUpdate();
    }
    if (!stage_->LoadScene(scene)) return;
    SceneWithRole* map = stage_->get_Scene();
    // Units already on the map are removed before the script places its own actors.
    map->DeleteAllUnit();
    map->set_Camera(REF<Camera>(new Camera(map)));
    map->SetCameraMiddle();
}

/** To the right with 1, to the left with -1: away from the portrait, which would cover actors. */
void MissionAnimateLayer::moveStage(float side) {
    constexpr float kAside = 150, kSeconds = 0.5f;
    // Width hidden on each side when the stage is centred, which is at x = -spare. On a screen
    // 1280 wide it is 179.2, so the stage moves to -29.2 or -329.2. With the present constants the
    // clamp does not bite, but it keeps the edges out of sight if kAside grows. kNear must not
    // fall below 1, because std::clamp needs its lower bound not to exceed the upper.
    const float spare = (stage_->contentSize().width * stage_->scaleX() - contentSize().width) / 2;
    const float aside = std::clamp(side * kAside, -spare, spare);
    // An earlier move may still be running and would pull at the same position.
    stage_->stopAllMotions();
    stage_->run(pane::Ease::create(pane::moveTo(kSeconds, {aside - spare, stage_->position().y}),
                                   pane::ease::sineOut));
}

// Scheduled by setStage after it has made the stage, so stage_ is set whenever a frame arrives
// here.
void MissionAnimateLayer::update(float seconds) {
    if (SceneWithRole* map = stage_->get_Scene()) map->update(seconds);
    SetShown(tapToGoOn_, talk_ && talk_->isFinished());
}

void MissionAnimateLayer::PlayStep(int step) {
    if (!script_ || !stage_ || !stage_->get_Scene() || step < 0) return;
    const auto& steps = script_->Talks;
    // A step equal to the size is valid and means that the last one is over; a greater one is
    // ignored.
    if (size_t(step) > steps.size()) return;
    step_ = step;
    if (size_t(step) == steps.size()) return AfterAnimate();
    const Step& now = steps[size_t(step)];
    // The actors are placed before the branches below, so black steps and battles change the map
    // too.
    for (const MissionAnimate_Role& role : now.Roles) place(role);
    dropBlack();
    SetShown(speech_, true);
    SetShown(tale_, false);
    // Head is a command as well as a portrait, and the order of the tests counts: "black" and
    // "hide" win over a battle. When Name is "zhandou", Head is the file with the record of the
    // battle.
    if (now.Head == "black") return showBlack(now);
    if (now.Head == "hide") {
        SetShown(speech_, false);
        SetShown(tale_, true);
        moveStage(0);
        if (told_) told_->setColor(rgbOf(now.Color));
        return type(told_, now);
    }
    if (now.Name == "zhandou") return fight(now.Head);
    const auto hero = leadHero();
    // The underscore is part of the test, so a portrait file called heroine.png would not be taken
    // for the hero.
    const bool heroSpeaks = now.Head == "hero" || now.Head.view().starts_with("hero_");
    constexpr float kMiddle = 640;
    // An actor at x = 500 speaks from the left, one at 640 from the right.
    const bool fromLeft = now.Location.x < kMiddle;
    const Speaker& speaker = fromLeft ? left_ : right_;
    // Both sides are cleared first, so a step with an empty Head shows its words without a
    // portrait or a name.
    hide(left_);
    hide(right_);
    if (!heroSpeaks && !now.Head.IsEmpty())
        show(speaker, now.Name, now.Head);
    else if (heroSpeaks && hero) // at the very first story there is no hero yet
        show(speaker, hero->get_Name(), portraitOf(*hero, now.Head));
    moveStage(fromLeft ? 1 : -1);
    type(spoken_, now);
}

void MissionAnimateLayer::AfterAnimate() {
    // Closing may release the last other reference to this layer. This one lasts until the
    // function returns, and keepForThisFrame covers callers such as the touch handler, which still
    // reads touchFlags() afterwards.
    const pane::Own<MissionAnimateLayer> held = this;
    keepForThisFrame();
    // The callback is taken out before it is called, so coming here again cannot call it twice.
    const auto finished = std::exchange(m_finishedCallback, {});
    SecondTap::endStory();
    // Closed first, so that the callback may open a dialog.
    if (CMainGameLayer* display = mainScreen()) display->popTopmostUI(this);
    if (finished) finished();
}

// A bound skip callback takes over completely: the layer is not closed here and m_finishedCallback
// is not called. The layer is kept for the frame in case the callback closes it.
void MissionAnimateLayer::btnSkip(pane::Object*) {
    const auto skipped = std::exchange(m_skipCallback, {});
    if (!skipped) return AfterAnimate();
    keepForThisFrame();
    skipped();
}

unsigned MissionAnimateLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                   pane::Touch* touch) {
    if (event == kTouchClick) {
        // While a line is being written, a tap only completes it; the next tap moves on.
        if (talk_ && !talk_->isFinished())
            talk_->stopTalk();
        else
            PlayStep(step_ + 1);
        return event & touchFlags();
    }
    return CommonFullScreenFuncLayer::qkOnNativeTouchEvent(point, event, touch);
}

void MissionAnimateLayer::exit() {
    CommonFullScreenFuncLayer::exit();
    dropBlack();
    // With no label in use, neither update nor a tap looks at the old line again.
    talk_ = nullptr;
}

// The contents of a step

void MissionAnimateLayer::place(const MissionAnimate_Role& role) {
    if (!role.Show) {
        stage_->get_Scene()->DeleteUnit(role.ID);
        return;
    }
    const std::string_view file = role.File.view();
    const bool atEase = file.ends_with(kAtEase);
    const char* action = atEase ? ActionShape::kIdle : ActionShape::kReady;
    // This must come before figureOf, which does not know the name and would return it as if it
    // were a file.
    if (file.starts_with(kCompanions)) return placeCompanions(role, action);
    put(role, figureOf(role), action);
}

/** They stand behind the hero, each with an ID of its own. */
void MissionAnimateLayer::placeCompanions(const MissionAnimate_Role& role, const char* action) {
    constexpr pane::Vec2 kPlaces[] = {{0, 0}, {-105, -25}, {120, 15}};
    const std::vector<XString> figures = companionFigures();
    for (size_t i = 0; i < std::min(figures.size(), std::size(kPlaces)); ++i) {
        MissionAnimate_Role one = role;
        one.ID += uint32_t(i);
        one.Location.x += kPlaces[i].x;
        one.Location.y += kPlaces[i].y;
        put(one, figures[i], action);
    }
}

void MissionAnimateLayer::put(const MissionAnimate_Role& role, const XString& file,
                              const char* action) {
    SceneWithRole& map = *stage_->get_Scene();
    // The actor enters the map through a populace packet filled in here. The record is the same
    // for all actors, so figure, pose and direction are set on the unit afterwards.
    NetPacket_LoadPopulace actor;
    actor.unitId = role.ID;
    actor.populaceId = kActor;
    actor.x = int32_t(role.Location.x);
    actor.y = int32_t(role.Location.y);
    map.CreatePopulace(actor);
    const auto unit = map.FindUnit(role.ID);
    ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    if (!figure) return;
    figure->set_SpriteFile(file, true);
    figure->set_ActName(action, true, true);
    figure->SetFlip(role.Flip != 0);
    figure->set_Flags(figure->get_Flags() | Shape::kNoLabel); // hides the record's name
    unit->ClearNameLabel();
}

// A null label is stored too: a tap then finds no line to complete and goes on at once.
void MissionAnimateLayer::type(CTalkLabel* label, const Step& step) {
    talk_ = label;
    if (!label) return;
    label->setTalk(true);
    label->setText(step.Words.Translate());
}

void MissionAnimateLayer::hide(const Speaker& speaker) {
    for (const auto& part : speaker) SetShown(part, false);
}

void MissionAnimateLayer::show(const Speaker& speaker, const char* name, const XString& portrait) {
    // These names rely on the order in Speaker. If it changed, the casts would give null, and name
    // and portrait would stay unset.
    const auto& [picture, frame, label] = speaker;
    for (const auto& part : speaker) SetShown(part, true);
    if (auto* text = dynamic_cast<CTTFLabel*>(label.get())) text->setText(name);
    auto* sprite = dynamic_cast<pane::Sprite*>(picture.get());
    portrait_.loadInto(sprite, portrait, "MissionAnimateLayer: no portrait");
    if (sprite) sprite->run(pane::fadeIn(1.1f));
}

void MissionAnimateLayer::showBlack(const Step& step) {
    SetShown(speech_, false);
    black_ = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CommonLayer>(kBlackLayout, this);
    if (black_) {
        black_->setColor({0, 0, 0});
        black_->setOpacity(255);
        pane::Node* lights = NodeUtil::getDeepChildByTag(black_, kBlackLights);
        // In a black step Color is a switch: 0 puts the lights out, and any other value leaves
        // them burning.
        if (lights && !step.Color) putOut(*lights);
    }
    type(black_ ? NodeUtil::getDeepChildByTag<CTalkLabel>(black_, kBlackWords) : nullptr, step);
}

// PlayStep calls this before each step it shows, so it must also work without a black layer.
void MissionAnimateLayer::dropBlack() {
    if (black_) black_->removeFromParent();
    black_ = nullptr;
}

/** The file contains a packet header before the record. */
void MissionAnimateLayer::fight(const XString& record) {
    const FileBytes data(getFileData(record, "rb", false));
    // A missing file, or one shorter than the header, starts no battle, and the script waits for a
    // tap.
    if (!data || data->length() < sizeof(Iocp::NetHeader)) return;
    NetReadStream stream(data->data(), uint32_t(data->length()));
    const pane::Own<LambdaFightScene> fight = FightScene::create<LambdaFightScene>();
    // The layer may be gone when the battle ends, hence the weak pointer. The battle is left
    // before the next step plays, since that step may start another one.
    fight->Finished = [self = pane::Weak<MissionAnimateLayer>(this)](FightScene* ended) {
        ended->Leave();
        if (self) self->PlayStep(self->step_ + 1);
    };
    GameScenes::shared()->stageFight(*fight, stream);
}

} // namespace Hollowmere
