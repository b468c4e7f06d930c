/*
 * Runs the scene in which the hero walks about the world, and keeps its display, effects and hero
 * together through changes of map and lost connections. initWithPkt builds the layers once; later
 * maps come through SwithScene. Both call InitSceneWithRole and then InitHero, because the first
 * drops the subscriptions and the second makes new ones. While the scene runs, update moves the
 * map and visit leaves out of the drawing what must not be seen. A return after a lost connection
 * begins in onNetEvent, which sets comesBack_ and keeps the hero's belongings in before_ for
 * showHeroAnew, SwithScene and goOnWith to work with.
 */
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/behind_windows.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/player_names.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"
#include "Classes/UI/Dialog/timers/time_pool_layer.h"
#include "Classes/UI/Dialog/world_boss/global_boss_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/later.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/scenes.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/item_attribute.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/world_boss_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_announcement.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/interaction.h"
#include "Classes/unit/populace_unit.h"
#include "engine/clock.h"
#include "engine/loop.h"
#include "engine/words.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdio>

namespace Hollowmere {

namespace {

constexpr float kEventStateDelay = 0.1f;                    // seconds after a return
constexpr const char* kHidePlayers = "set_up/hide_players"; // the hero who has chosen it

// sceneFile is relative to the scene folder. InitSceneWithRole and FlushSingleSceneUnitVisible
// take the folder off again where the bare name is needed.
XString pathOf(const NetPacket_EnterScene& packet) {
    return XString("scene/") + packet.sceneFile;
}

/** The conversation that is on the screen, or null. */
const InteractiveLayer* openTalk(const pane::Node& display) {
    // A talk that is merely hidden is passed over, so a result is one that is set visible.
    for (const pane::Node* dialog : display.children())
        if (const auto* talk = dynamic_cast<const InteractiveLayer*>(dialog);
            talk && talk->visible())
            return talk;
    return nullptr;
}

// "120,45" gives x 120 and y 45. With "120" alone sscanf reads one number and the result is false,
// but x has been written by then, so point counts only after true.
bool readPoint(const XString& text, pane::Vec2& point) {
    return sscanf(text, "%f,%f", &point.x, &point.y) == 2;
}

} // namespace

// Stored battles

_GUID MultiFightRecord::PopBattleRecordFight() {
    // An empty queue gives an empty _GUID. BattleRecordEvent tests for that beforehand, so it does
    // not request a battle without a record.
    if (records_.empty()) return {};
    const _GUID record = records_.front();
    records_.pop();
    return record;
}

// Gives false when it has asked the server for the next stored battle, and true when none is left.
// The oldest record goes first, one for each call: with two records, two calls give false and the
// third gives true. Without a connection the records are dropped, as no request could be answered.
bool MultiFightRecord::BattleRecordEvent(const XString&) {
    if (!GameConnections::shared()->get_Connected()) clear();
    if (records_.empty()) return true;
    Request::OldBattle(PopBattleRecordFight());
    return false;
}

// Entering the world

MainGameScene* MainGameScene::create(const NetPacket_EnterScene& packet) {
    PYX::Log("MainGameScene::create() 1");
    auto* scene = new MainGameScene;
    scene->autorelease();
    if (scene->initWithPkt(packet)) return scene;
    PYX::Log("MainGameScene::create() 2");
    // The scene is not deleted here, because autorelease has already taken charge of it. cleanup
    // makes GameScenes forget the half-built scene.
    scene->cleanup();
    return nullptr;
}

/** No line of a text ends inside the name of a person or place. */
static void teachNames() {
    std::vector<std::string> names;
    // The lists hold different types of record, so the lambda is generic and relies only on
    // Records() and Name.
    const auto add = [&names](const auto& list) {
        for (const auto& record : list.Records()) names.emplace_back(record->Name.c_str());
    };
    add(theAtt.List<PopulaceAttribute>());
    add(theAtt.List<BattleNpcAttribute>());
    add(theAtt.List<BuddyAttribute>());
    add(theAtt.List<ZoneAttribute>());
    pane::addWords(names);
}

// Gives false as soon as a required step fails, and create then returns null. The display has to
// exist before InitSceneWithRole and InitHero, since setting up the hero already writes to it
// through FlushBattleVisible.
bool MainGameScene::initWithPkt(const NetPacket_EnterScene& packet) {
    if (!CommonScene::init()) return false;
    teachNames();
    addTouchFlags(kTakesClicks | kTouchChildren);
    display_ = CMainGameLayer::create(this);
    if (!display_) {
        PYX::Log("MainGameScene::init() failed: failed to create CMainGameLayer");
        return false;
    }
    setLayer(SceneLayer_Map, display_);
    effects_ = CMainGameFuncLayer::create(this);
    if (!effects_) {
        PYX::Log("MainGameScene::init() failed: failed to create pSpFuncLayer");
        return false;
    }
    // The effects lie one step above the display, in drawing order as well as in tag: a display at
    // z 5 puts them at 6.
    reorderChild(effects_, display_->z() + 1);
    effects_->setTag(display_->tag() + 1);
    setLayer(SceneLayer_Popup, effects_);
    // Has to be known before other players arrive, because CreatePlayer reads hidesOthers_ for
    // each of them.
    const auto hero = leadHero();
    hidesOthers_ = hero && hero->get_Name() ==
                               GameConfig::shared()->get_Profile().FindAttribValueEx(kHidePlayers);
    if (!InitSceneWithRole(pathOf(packet))) return false;
    InitHero(packet);
    // InitHero just returns when there is no hero. This call gives false in that case, so no scene
    // is created without one.
    if (!updateRoleAttribute()) return false;
    scheduleUpdate();
    display_->initBuff();
    askWhatGoesOn();
    return true;
}

// Changes the map while the scene, the display and the effects stay. It serves an ordinary journey
// as well as the map sent after a lost connection; comesBack_ tells the two apart and keeps its
// value until the end.
bool MainGameScene::SwithScene(const NetPacket_EnterScene& packet) {
    // Has to come first: the steps below close the talk and stop the hero's walk, and findPartner
    // learns the person from one of these two.
    const _GUID partner = findPartner();
    // The character stays on the old map, so its conversation closes. After a lost connection, the
    // dialogs that the conversation has opened stay open.
    if (comesBack_)
        display_->closeOnly(display_->getInteractiveLayer());
    else
        display_->showNpcInteraction(nullptr, false);
    const XString path = pathOf(packet);
    if (!InitSceneWithRole(path)) {
        PYX::Log("MainGameScene::SwithScene() failed: failed to initBackScene[%s]", path.c_str());
        return false;
    }
    onTargetUnitChanged(nullptr); // the selected unit stays on the old map
    InitHero(packet);
    // After a lost connection, the server does not repeat the command of a journey.
    BigMap* world = display_->getBigMap(true);
    ExecuteCommand(comesBack_ && world ? world->get_CommandFor(path) : packet.command);
    // Follows get_CommandFor, so the journey ends only after its command has been asked for.
    if (world) world->endJourney();
    // An open dungeon is still the place where the player is.
    if (comesBack_ && !display_->hasOpenDialogs()) display_->showSceneName({});
    // The mark is cleared here and not earlier, because the choice of command and of the scene
    // name above still depend on it.
    if (std::exchange(comesBack_, false)) goOnWith(partner);
    DelayRemoveUnusedTextures();
    return true;
}

// Loads a map and asks the server for the progress in it. The old subscriptions go first, or they
// would go on calling beside those that InitHero makes. The path is built from a name in a packet,
// so one that leaves its folder is refused before anything is loaded.
bool MainGameScene::InitSceneWithRole(const XString& path) {
    subscriptions_.clear();
    if (!PYX::StaysUnderFolder(path.view()) || !initBackScene(path, true)) return false;
    // The people start hidden. InitHero ends with FlushBattleVisible, which hands the map the won
    // battles and the missions to judge by.
    get_Map()->HideAllPopulace();
    return Request::DungeonProgress(_pyxFileGetRelativePathA("scene/", path));
}

// The cast is not checked at run time, so the back scene of this class has to be a SceneWithRole.
// Null stays null, and many callers test for it.
SceneWithRole* MainGameScene::get_Map() const {
    return static_cast<SceneWithRole*>(getBackScene());
}

// Puts the hero on the map that InitSceneWithRole has loaded, and must follow its success, because
// the map is used without a test. Without a hero only the selection of units is subscribed to.
void MainGameScene::InitHero(const NetPacket_EnterScene& packet) {
    SceneWithRole* map = get_Map();
    const auto hero = leadHero();
    subscriptions_.push_back(
        map->SelectedUnitChanged.subscribe({this, &MainGameScene::onTargetUnitChanged}));
    if (!hero) return;

    // The walk was meant for a point on the previous map.
    hero->get_Move().Stop();
    hero->set_UnitId(packet.heroUnitId);
    // The flag is added to those the figure already has. PlaceUnit may give null, and then there
    // is nothing to mark.
    if (ActionShape* figure =
            map->PlaceUnit(hero, DressedFigure(*hero), {float(packet.x), float(packet.y)}))
        figure->set_Flags(figure->get_Flags() | Shape::kUntouchable);

    // Only the four kinds below cause a refresh here, but a refresh rewrites the other values too,
    // such as money and fight power. The lambda holds a bare this, so the subscription must not
    // outlive the scene; subscriptions_ keeps it.
    subscriptions_.push_back(hero->SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int, int, ValueChangedEvent) {
            constexpr SingleValueClassify kShown[] = {SingleValue_HeroLevel, SingleValue_Stamina,
                                                      SingleValue_VipLevel, SingleValue_Experience};
            if (std::ranges::find(kShown, kind) != std::end(kShown)) updateRoleAttribute();
        }));
    if (const auto& missions = hero->get_Mission())
        subscriptions_.push_back(missions->MissionChanged.subscribe(
            [this](QVMissionSubject*, MissionEvent, unsigned, int) { FlushBattleVisible(); }));
    if (const auto boss = heroSubject<QVGlobalBossSubject>()) boss->CheckGray(map->get_FilePath());
    FlushBattleVisible();
}

// Carries out the order that comes with a map. "goto 120,45" sends the hero to a place before that
// point; "talk", a guid and "120,45" also starts a conversation on arrival. The point is the last
// word. An empty command, an unknown first word or an unreadable point does nothing.
void MainGameScene::ExecuteCommand(const XString& command) {
    const auto hero = leadHero();
    std::vector<XString> words;
    _SplitString(words, command, ' ', true);
    pane::Vec2 place;
    if (!hero || words.size() < 2 || !readPoint(words.back(), place)) return;
    if (words[0] == "goto") {
        hero->MoveAndSend(PlaceBefore(place, *hero), nullptr);
    } else if (words[0] == "talk" && words.size() > 2) {
        // When nobody is found, the hero still walks there, but nothing follows on arrival.
        const auto somebody = get_Map()->FindPopulaceUnit(_String2Guid(words[1]), place.x, place.y);
        hero->MoveAndSend(PlaceBefore(place, *hero),
                          somebody ? PopulaceInteractionAction::create(somebody) : nullptr);
    }
}

void MainGameScene::PlayMusic() {
    if (const SceneWithRole* map = get_Map()) GameSound::shared()->PlayMusic(map->Music);
}

// Uses the place in the packet and, if the figure has no height yet, 0 for it. In that case
// awaitsFigure_ lets update call lookAtFigure until the height is there. Without a figure there is
// nothing to wait for, and the mark stays false.
void MainGameScene::CenterCamera(const NetPacket_EnterScene& packet) {
    SceneWithRole* map = get_Map();
    if (!map) return;
    const auto hero = leadHero();
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    const REF<Camera> camera(new Camera(map));
    camera->LookAt({float(packet.x), float(packet.y)}, figure ? figure->GetHitY() : 0);
    map->set_Camera(camera);
    map->UpdateCamera();
    awaitsFigure_ = figure && figure->GetHitY() == 0;
}

/** The height of the hero is known only when its picture is loaded. Without this, the view would
 *  jump at the first step. */
void MainGameScene::lookAtFigure() {
    const auto hero = leadHero();
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    SceneWithRole* map = get_Map();
    // awaitsFigure_ stays set on this way out, so the next frame tries again. Once the height is
    // known, the camera turns to where the figure is now, as the hero may have left the place in
    // the packet.
    if (!figure || !map || !map->get_Camera() || figure->GetHitY() == 0) return;
    awaitsFigure_ = false;
    map->get_Camera()->LookAt(figure->get_Location(), figure->GetHitY());
    map->UpdateCamera();
}

// Lets the loading screen stay until the server has answered and the screen's own condition holds,
// but gives up after 8 seconds. With answers after 3 seconds and files after 5, it ends after 5;
// without answers, just after 8. If there is no loading screen, the name of the scene appears at
// once.
void MainGameScene::appear(const LoadingLayer* before) {
    constexpr int64_t kPatience = 8000; // ms
    LoadingLayer* loading = LoadingLayer::goOnAbove(*this, before);
    if (!loading) return display_->showSceneName({});
    // Shared, because the two lambdas that use the flag run after this function has returned.
    const auto answered = std::make_shared<bool>(false);
    // A false result sets the flag at once; otherwise the screen would wait out its whole
    // patience.
    if (!WhenAllIsAnswered([answered] { *answered = true; })) *answered = true;
    // The former condition is copied into the new one and still decides about the files. It is not
    // called before the answers are there, so done and total keep their values until then.
    loading->m_waitCondition = [answered, loaded = loading->m_waitCondition,
                                end = pane::Clock::milliseconds() + kPatience](int& done,
                                                                               int& total) {
        return (*answered && loaded(done, total)) || pane::Clock::milliseconds() > end;
    };
    loading->m_finishedEvent += [scene = pane::Weak<MainGameScene>(this)](int&, int&) {
        if (!scene) return true;
        scene->display_->showSceneName({});
        MissedAnswers::Tell(); // the player may have returned by a login
        return true;
    };
}

// Fights

void MainGameScene::set_FightScene(FightScene* fight) {
    fight_ = fight;
}

// Hands over the ownership and leaves fight_ empty, so a second call gives an empty Own.
pane::Own<FightScene> MainGameScene::TakeFightScene() {
    return std::exchange(fight_, {});
}

// Being there

/** Also called after a fight, which had its own music and ignored the connection. An open dungeon
 *  then restores its own music. */
void MainGameScene::enter() {
    PlayMusic();
    // Follows PlayMusic, so that the music of an open dungeon replaces that of the map and not the
    // other way round.
    CommonScene::enter();
    FlushBattleVisible(); // the marks are only updated while the scene is on stage
    // True after a fight in which the connection was lost. onNetEvent then keeps no before_, and
    // showHeroAnew does not tell the same gains twice.
    knowsGains_ = !GameConnections::shared()->get_Connected(); // the result has shown them
    GameScenes::shared()->tellLostConnection();
    readAnewIfOutdated();
}

void MainGameScene::cleanup() {
    // Done before the base class cleans up, so nobody gets a scene from GameScenes that is being
    // taken apart.
    if (GameScenes* scenes = GameScenes::shared()) scenes->forgetMainGameScene(this);
    CommonScene::cleanup();
}

bool MainGameScene::isMapHidden() const {
    return std::ranges::any_of(display_->children(),
                               [](const pane::Node* dialog) { return coversScreen(*dialog); });
}

/** Names would look out from behind a window, and between two. A talk names the speaker itself, and
 *  its portrait would cut the names beside it. */
bool MainGameScene::hidesNames() const {
    const pane::Node* shade = display_->childByTag(kShade);
    return openTalk(*display_) || (shade && shade->visible()) ||
           (display_->hasOpenDialogs() && display_->currentCorners() == ScreenCorners::kNoCorner);
}

/** What lies over the map and would cut the names there. */
static std::vector<pane::Rect> placesOverMap(CMainGameLayer& display) {
    std::vector<pane::Rect> places = display.placesInOpenBars();
    const GlobalBossLayer* boss = display.getGlobalBossLayer(true);
    const pane::Node* ranking = boss ? boss->ranking() : nullptr;
    // The rectangle starts at the list's own origin, and the transform moves it to its place on
    // the screen: unscaled, a list of 200 by 300 at 50,80 gives a rectangle of that size from
    // 50,80.
    if (isShownIn(display, ranking))
        places.push_back(ranking->worldTransform().apply(pane::Rect({}, ranking->contentSize())));
    return places;
}

// Collects nodes that must not be seen, hides them, draws, and shows them again. If a window
// covers the map, its layers rest; if names are unwanted, the names of all units rest; otherwise
// just the names behind something that lies over the map.
void MainGameScene::visit() {
    std::vector<pane::Node*> resting;
    const auto rest = [&](pane::Node* node) {
        // A node that is hidden already is left out, or the last loop would show what others have
        // hidden. A node collected twice is no problem, as both loops merely set the same value
        // again.
        if (node && node->visible()) resting.push_back(node);
    };
    SceneWithRole* map = get_Map();
    if (map && isMapHidden())
        for (int i = 0; i < MapLayer_Count; ++i) rest(map->get_Layer(i)->get_Node());
    else if (map && hidesNames())
        for (const auto& [id, unit] : map->get_Units()) rest(unit->get_HeadNode());
    else if (map)
        std::ranges::for_each(namesBehind(placesOverMap(*display_), *map), rest);
    // The enlarged view lasts until restore, right after the drawing, so update and touches do not
    // meet it.
    if (map) talkView_.enlarge(*map);
    if (const InteractiveLayer* talk = map && talkView_.isNear() ? openTalk(*display_) : nullptr)
        for (const auto& [id, unit] : map->get_Units())
            if (talk->hidesMostOf(*unit)) rest(unit->GetActionShape()->get_Sprite());
    std::ranges::for_each(behindWindows(*this, *display_), rest);
    // Only for this drawing: dialogs do more when they are really hidden or shown.
    for (pane::Node* node : resting) node->Node::setVisible(false);
    CommonScene::visit();
    talkView_.restore();
    // The call names its class here too, so no override of setVisible runs.
    for (pane::Node* node : resting) node->Node::setVisible(true);
}

// The map moves first, so that the talk view and the list of quests work with the positions of
// this frame. The talk view is updated without a talk as well, and then gets null for the speaker.
void MainGameScene::update(float seconds) {
    if (awaitsFigure_) lookAtFigure();
    SceneWithRole* map = get_Map();
    if (!map) return;
    map->update(seconds);
    const auto hero = leadHero();
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    const InteractiveLayer* talk = openTalk(*display_);
    talkView_.update(seconds, *map,
                     talk && talk->get_Npc() ? talk->get_Npc()->GetActionShape() : nullptr, figure);
    if (!figure || !figure->get_Node()) return;
    showNamesOfPlayers(*map);
    display_->keepBossPage();
    if (display_->hasOpenDialogs()) return;
    const pane::Size size = figure->get_Node()->contentSize();
    // A figure of 80 by 120 has its middle at 40,60 in its own coordinates; toWorld turns this
    // into the point that the list of quests has to leave free.
    const pane::Vec2 middle = figure->get_Node()->toWorld({size.width / 2, size.height / 2});
    if (auto* quests = display_->getMissionTrackLayer(true)) quests->makeRoomFor(middle);
}

// A click goes to a unit first. When set_SelectedUnit gives false, it counts as a click on the
// ground and the hero sets out. The result holds those bits of the event that this node's touch
// flags contain.
unsigned MainGameScene::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch*) {
    SceneWithRole* map = get_Map();
    if (event == kTouchClick && map) {
        SecondTap::restTarget(); // the map moves below the finger when the hero sets out
        // The reference keeps the figure alive while the change of selection is being told, to
        // onTargetUnitChanged among others.
        const auto touched = REF<ActionShape>::share(map->FindTouched(point));
        if (map->set_SelectedUnit(touched.get())) {
            display_->CloseOtherUI();
        } else {
            display_->LookAtTown();
            walkTo(point);
        }
    }
    return event & touchFlags();
}

void MainGameScene::walkTo(pane::Vec2 point) {
    const auto hero = leadHero();
    const SceneWithRole* map = hero ? hero->get_Scene() : nullptr;
    // The touch is a point on the screen, but the hero walks in the coordinates of the ground. If
    // the unscaled view has moved 300 to the right, a touch at x 100 means x 400 there.
    if (map) hero->MoveAndSend(map->get_Layer(MapLayer_Ground)->WorldToLayer(point), nullptr);
}

// Null means that nothing is selected. Besides the map's event, SwithScene calls this to drop the
// old selection, and CreatePlayer to show a selected player anew.
void MainGameScene::onTargetUnitChanged(const std::shared_ptr<QVUnit>& unit) {
    display_->setTargetUnit(unit);
    display_->setTargetRoleDataShowOrHide(unit && unit->get_Classify() == Unit_Player);
    // The selection of a unit has hidden the list of quests.
    if (!unit && !display_->hasOpenDialogs()) display_->setMissionHideOrNot(false);
}

bool MainGameScene::CreatePlayer(const NetPacket_LoadPlayer& packet) {
    SceneWithRole* map = get_Map();
    if (!map || !map->CreatePlayer(packet)) return false;
    const auto player = map->FindUnit(packet.unitId);
    // A hidden player is created all the same, so that he can be shown when the setting changes.
    if (hidesOthers_) player->GetActionShape()->set_Visible(false);
    if (player == display_->getInterestUnit().lock()) onTargetUnitChanged(player);
    return true;
}

void MainGameScene::setHideOrShowOtherPlayers(bool hide) {
    SceneWithRole* map = get_Map();
    if (!map || hide == hidesOthers_) return;
    hidesOthers_ = hide;
    map->set_HideOrShowOtherPlayers(hide);
    const auto hero = leadHero();
    // There is room for one name only: if a second hero hides the players, the choice of the first
    // is replaced. initWithPkt compares this name with that of the hero.
    GameConfig::shared()->set_ProfileText(kHidePlayers,
                                          hide && hero ? hero->get_Name().c_str() : "");
}

// Writes the whole set of values and not just the changed one, so it can be called after any
// change and repeated freely. False means that the hero or his attributes are missing, which makes
// initWithPkt fail.
bool MainGameScene::updateRoleAttribute() {
    const auto hero = leadHero();
    if (!hero || !hero->get_Attribute()) return false;
    display_->setLevel(hero->get_Level());
    display_->setStamina(unsigned(hero->get_SingleValue(SingleValue_Stamina)),
                         unsigned(hero->get_MaxStamina()));
    display_->setMoney(hero->get_Currency(Money_Paper));
    display_->setGold(hero->get_Currency(Money_Ingots));
    display_->setVip(hero->get_SingleValue(SingleValue_VipLevel));
    display_->setExp(hero->get_Exp(), unsigned(hero->get_MaxExp()));
    display_->setFightPower(hero->GetFormationFightPower());
    display_->setHead(hero->get_HeroAttribute()->Profession, hero->get_Sex());
    return true;
}

void MainGameScene::FlushBattleVisible() {
    const auto hero = leadHero();
    if (!hero) return;
    FlushSingleSceneUnitVisible(hero, get_Map());
    display_->FlushOpenMaps(hero);
}

void MainGameScene::FlushSingleSceneUnitVisible(const std::shared_ptr<QVHeroUnit>& hero,
                                                SceneWithRole* map) {
    if (!hero || !map) return;
    const auto schedule = heroSubject<QVBattleSchedule>();
    // Battles are looked up by the path below the scene folder, the same form that DungeonProgress
    // gets: "scene/a/b" is asked for as "a/b". Without a schedule or an entry, the map gets an
    // empty list, as if nothing had been won there.
    const std::vector<uint32_t>* won =
        schedule
            ? schedule->QueryScheduleScene(_pyxFileGetRelativePathA("scene/", map->get_FilePath()))
            : nullptr;
    map->FlushBattleVisible(won ? *won : std::vector<uint32_t>{}, hero->get_Mission().get());
}

// Connection

bool MainGameScene::ComesBack() {
    // True from the new connection until SwithScene has put the hero on the map again, and false
    // when there is no scene.
    const MainGameScene* scene = GameScenes::shared()->get_MainGameScene();
    return scene && scene->comesBack_;
}

// Brings the display up to date during a return. It does nothing unless comesBack_ is set, so it
// has to run before SwithScene clears the mark.
void MainGameScene::showHeroAnew() {
    const auto hero = leadHero();
    if (!hero || !comesBack_) return;
    AnnounceHero(*hero);
    updateRoleAttribute();
    display_->initBuff();
    // The server sends all valid tips again.
    QVTipinfo& tips = hero->get_Tipinfo();
    while (!tips.get_Tips().empty()) tips.DelTipinfo(tips.get_Tips().begin()->first);
    if (auto* timers = display_->getTimePoolLayer(true)) timers->updateAll();
    display_->showAnew();
    // Compared now, but told only when everything is answered. Without a before_ the gains are
    // empty.
    const auto gains = before_ ? Belongings(*hero).gainsSince(*before_) : Belongings::Gains();
    // The map, and the lists that the dialogs have just requested, are still on their way.
    WhenAllIsAnswered([scene = pane::Weak<MainGameScene>(this), gains] {
        // Comes before the test of the scene, because the tip blocks input even when the scene is
        // gone.
        if (TipInfoLayer::Blocks()) TipInfoLayer::closeTip();
        if (!scene) return;
        // Stops the timer that onNetEvent has started for this return.
        scene->unschedule(&MainGameScene::giveUpReturn);
        // Cleared only when a return is complete. If the connection breaks again earlier, the next
        // return still compares with the belongings from before the first loss.
        scene->before_.reset();
        scene->knowsGains_ = false;
        scene->effects_->tellGains(gains);
    });
}

// Gives the person the hero is talking to, or else the one he is walking to for a talk. An empty
// _GUID means nobody; a talk without a person gives it too, and the walk is then not looked at.
_GUID MainGameScene::findPartner() const {
    if (const InteractiveLayer* talk = openTalk(*display_))
        return talk->get_Npc() ? talk->get_Npc()->get_Attribute()->Guid : _GUID{};
    const auto hero = leadHero();
    const auto* meeting =
        hero ? dynamic_cast<PopulaceInteractionAction*>(hero->get_Move().get_OnArrival()) : nullptr;
    const auto person = meeting ? meeting->get_Unit() : nullptr;
    return person ? person->get_Attribute()->Guid : _GUID{};
}

// Takes up the interrupted conversation. The partner is passed as a guid because the unit itself
// belonged to the previous map and has to be found anew on this one.
void MainGameScene::goOnWith(const _GUID& partner) {
    askWhatGoesOn();
    // Until then the player is blocked by a tip, which a notice would replace.
    WhenAllIsAnswered([scene = pane::Weak<MainGameScene>(this), partner] {
        const auto hero = leadHero();
        if (!scene || !scene->get_Map() || !hero || !hero->GetActionShape()) return;
        callLater(kEventStateDelay, [] { MissedAnswers::Tell(); }); // events would replace it
        if (const auto& missions = hero->get_Mission()) missions->RepeatUnanswered();
        // A dialog that is open by now goes before the old conversation.
        if (!partner || scene->display_->hasOpenDialogs()) return;
        const auto [x, y] = hero->GetActionShape()->get_Location();
        if (const auto person = scene->get_Map()->FindPopulaceUnit(partner, x, y))
            person->OnSelect(person);
    });
}

// Sent on the first entry and after each return. The event states follow a moment later, and the
// hero is fetched again then, as he may be gone.
void MainGameScene::askWhatGoesOn() {
    const auto hero = leadHero();
    if (!hero) return;
    hero->ServerSimpleInfo();
    hero->SynchAllBattleSchedule();
    Request::EnterGame();
    Request::RobbingState();
    Request::BossState();
    callLater(kEventStateDelay, [] {
        if (const auto now = leadHero()) now->ShowEventStates();
    });
}

/** Blocks input until the server has sent all data again, because a tap could be lost or hit a row
 *  that is being replaced. */
static void blockUntilReturned() {
    // This tip does not go away by itself. showHeroAnew arranges its closing when all is answered,
    // and askToComeBack closes it when the attempt has failed.
    TipInfoLayer::create(TR("正在连接游戏服务器..."), TipInfoLayer::kUntilClosed, true);
}

static void askToComeBack() {
    // A tip that blocks input would keep the player from answering the question.
    if (TipInfoLayer::Blocks()) TipInfoLayer::closeTip();
    ask(Asker::always(), TR("与游戏服务器的连接已断开\n是否尝试连接服务器，并继续游戏?"),
        [] {
            if (GameConnections::shared()->connectToServer(nullptr)) blockUntilReturned();
        },
        {.yes = TR("继续游戏"),
         .no = TR("返回登录"),
         .title = TR("连接断开"),
         .onNo = [] { GameScenes::shared()->SwitchTo_LoginScene(false); },
         .isBadNews = true,
         .isSudden = true});
}

// Fetches all data again by connecting anew, although the connection stands. Off stage, or while
// the screen is loading or changing, it just sets isOutdated_, and enter takes this up later.
// Without a connection it does nothing, since a return brings the data anyway.
void MainGameScene::readAnew() {
    isOutdated_ = !running() || LoadingLayer::isShown() || pane::Loop::shared().changesScreen();
    GameConnections& connections = *GameConnections::shared();
    if (isOutdated_ || !connections.get_Connected()) return;
    if (connections.connectToServer(nullptr)) blockUntilReturned();
}

void MainGameScene::giveUpReturn(float) {
    // Set before the connection is closed: the Net_Closed that this may cause is then ignored in
    // onNetEvent, and the question appears once.
    isLossTold_ = true;
    GameConnections::shared()->closeGameConnection();
    askToComeBack();
}

// Net_Connected starts a return, and any other code from the game server counts as a loss. Without
// a hero there is nothing to go on with, so the login follows.
void MainGameScene::onNetEvent(int kind, int code) {
    if (kind != NetEvent_GameServer) return;
    const auto hero = leadHero();
    if (!hero) return GameScenes::shared()->SwitchTo_LoginScene(false);
    // Any news of the game connection ends the old time limit. Net_Connected sets a new one of 30
    // seconds below.
    unschedule(&MainGameScene::giveUpReturn);
    if (code == Net_Connected) {
        constexpr float kPatience = 30;
        comesBack_ = true;
        // After a return that has not come to its end, the hero has some of the gains already.
        if (!before_ && !knowsGains_) before_ = Belongings(*hero);
        // Lets the next Net_Closed ask its question. If the mark were still set from the last
        // loss, that report would be taken for a repeated one.
        isLossTold_ = false;
        blockUntilReturned();
        scheduleOnce(&MainGameScene::giveUpReturn, kPatience);
        Request::ComeBack(hero->get_Name(), _Guid2StringA(hero->get_HeroGuid()));
        GamePayment::shared()->tellKeptPayments();
        return;
    }
    LoadingLayer::s_SetLoading(nullptr);
    // A loss during a loading screen is reported twice, so the second report is ignored. A failed
    // attempt to connect is always shown.
    if (std::exchange(isLossTold_, true) && code == Net_Closed) return;
    askToComeBack();
    // The question is the same as before, so the player needs to see that his answer has counted.
    if (comesBack_ || code == Net_Failed) inform(TR("还是连不上，等一会儿再试"));
}

} // namespace Hollowmere
