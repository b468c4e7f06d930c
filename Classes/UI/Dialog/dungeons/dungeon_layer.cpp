/*
 * Runs the dialog of one dungeon: its map, the hero's figure before the next fight, the warnings
 * about that fight and the ways to other dungeons. Showing it subscribes to the hero's changes and
 * starts update, which loads the map once the loading screen is gone and from then on drives view,
 * hints and map. followProgress finds the next fight and keeps it in nextFight_, from which
 * nextFoe and warn work. SceneFile has to be set before the dialog is shown, since loading and the
 * search for the twin depend on it.
 */
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_scene.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_attack_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"
#include "Classes/UI/Dialog/formations/leaders_trick.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/GameControls/fight_preview.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/scenes.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/att/role_attributes.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/walk_tile.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/battle_codes.h"
#include "Classes/rules/level_penalty.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/hero_states_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/interaction.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

const LayoutNeeds DungeonLayer::kNeeds =
    NeedsOf<DungeonLayer>("ui/config/ui_config_dungeon.xml")
        .part(6001, &DungeonLayer::buffs_)
        .part(80003, &DungeonLayer::stamina_)
        .part(80004, &DungeonLayer::name_)
        .part(80005, &DungeonLayer::experienceBar_)
        .part(80006, &DungeonLayer::experience_)
        .part(80007, &DungeonLayer::switch_)
        .part(80008, &DungeonLayer::previous_)
        .part(80009, &DungeonLayer::next_)
        .part(80010, &DungeonLayer::eliteOpen_)
        .part(80011, &DungeonLayer::remedyButton_)
        .part(80012, &DungeonLayer::warning_)
        .part(80013, &DungeonLayer::handIn_)
        .part(80014, &DungeonLayer::power_)
        .callback("leaveCallback", &DungeonLayer::leaveCallback)
        .callback("SwitchChannel", &DungeonLayer::SwitchChannelCallback)
        .callback("LeftScroll", &DungeonLayer::previousCallback)
        .callback("RightScroll", &DungeonLayer::nextCallback)
        .callback("btnBuyStamina", &DungeonLayer::buyStaminaCallback)
        .callback("handIn", &DungeonLayer::handInCallback)
        .callback("remedy", &DungeonLayer::remedyCallback)
        .callback("btn_buff_explain", &DungeonLayer::btn_buff_explain);

static bool livesIn(const XString& sceneFile, const _GUID& monster) {
    // The places of a monster are written without "scene/", so the path is shortened before
    // comparing. An unknown monster lives nowhere.
    const XString scene = _pyxFileGetRelativePathA("scene/", sceneFile);
    const auto* populace = theAtt.Find<PopulaceAttribute>(monster);
    return populace && std::ranges::any_of(populace->Navigate, [&](const PopulaceNavigate& place) {
               return place.Scene == scene;
           });
}

/** A quest against a monster of this dungeon or for its goods, if the reward waits in town; else
 *  null. The ordinary dungeon and its elite twin are one place to the player. */
static const MissionAttribute* findFinishedQuest(const XString& sceneFile) {
    const auto missions = heroSubject<QVMissionSubject>();
    if (!missions) return nullptr;
    // The flag says of which kind the given file is, and the result is the other kind: false leads
    // from an ordinary dungeon to its elite twin, true back again.
    const XString twin = QVBattleSchedule::GetSameStepDungeonFile(
        sceneFile, QVBattleSchedule::IsEliteDungeon(sceneFile));
    const auto livesHere = [&](const _GUID& monster) {
        return livesIn(sceneFile, monster) || livesIn(twin, monster);
    };
    // Quests for a victory go before quests for goods, and the first match is taken. Goods belong
    // to this dungeon if one of the monsters listed for them lives in it or in its twin.
    for (const auto& [mission, kill] : missions->Payable<MissionPurpose_KillMonster>())
        if (livesHere(kill->NPC)) return mission->Attribute.get();
    for (const auto& [mission, have] : missions->Payable<MissionPurpose_HaveItems>())
        if (const auto* item = theAtt.Find<ItemAttribute>(have->Goods);
            item && std::ranges::any_of(item->RefPopulace, livesHere))
            return mission->Attribute.get();
    return nullptr;
}

bool DungeonLayer::initAfterCreate() {
    addTouchFlags(kTouchSlide | kTouchSlideEnd);
    copy_ = CopyLayer::create();
    addChild(copy_, -1);
    // The place from the layout is kept, because warn moves this text down when another warning
    // stands above it.
    if (power_) firstLine_ = power_->position();
    copy_->GroundClicked = [this](pane::Vec2 point) { walkTo(point); };
    const pane::Size all = contentSize(), map = copy_->contentSize();
    // Centres the map in the dialog. A map 1600 wide in a dialog 1280 wide begins at -160 and juts
    // out equally on both sides.
    copy_->setPosition({(all.width - map.width) / 2, (all.height - map.height) / 2});
    return true;
}

// Showing and hiding

void DungeonLayer::setVisible(bool visible) {
    if (visible) looksAgain_ = true;
    // Has to be asked before the base class changes the visibility; afterwards the two would be
    // equal and the setup below would never run.
    const bool changes = visible != this->visible();
    CommonLayer::setVisible(visible);
    if (!changes) return;
    // Cleared on the way in as well as out, so listenToHero can't leave two subscriptions to the
    // same event.
    subscriptions_.clear();
    foldTracker(visible);
    if (visible) {
        // Only prepares the loading. The map itself is loaded by update when the loading screen
        // has gone, and its music begins then, since playMusic does nothing without a map.
        if (!get_Map()) {
            Scene::PrepareLoadScene(SceneFile);
            LoadingLayer::create("");
        }
        playMusic();
        listenToHero();
        scheduleUpdate();
    } else {
        unscheduleUpdate();
        if (MainGameScene* world = GameScenes::shared()->get_MainGameScene()) world->PlayMusic();
    }
}

/** Called after a fight, which has its own music. */
void DungeonLayer::enter() {
    CommonLayer::enter();
    looksAgain_ = true;
    if (visible()) playMusic();
}

/** The windows above the dungeon don't hide it. */
bool DungeonLayer::hasWindow() const {
    CMainGameLayer* display = mainScreen();
    const CommonLayer* const windows[] = {display ? display->getDungeonSweepLayer(true) : nullptr,
                                          display ? display->getDungeonAttackLayer(true) : nullptr};
    return std::ranges::any_of(windows,
                               [](const auto* window) { return window && window->visible(); });
}

void DungeonLayer::playMusic() {
    if (const SceneWithRole* map = get_Map()) GameSound::shared()->PlayMusic(map->Music);
}

/** The open list of quests would cover the first monster. */
void DungeonLayer::foldTracker(bool fold) {
    CMainGameLayer* display = mainScreen();
    CMissionTrackLayer* tracker = display ? display->getMissionTrackLayer(true) : nullptr;
    // Remembers only a folding done by this dialog. If the player had folded the list already,
    // trackerFolded_ stays false and leaving the dungeon doesn't unfold it.
    if (!tracker || (fold ? tracker->isFolded() : !trackerFolded_)) return;
    trackerFolded_ = fold;
    tracker->setMini(fold, 0, false);
}

/** Loads the map as soon as no loading screen covers the dialog. */
void DungeonLayer::update(float seconds) {
    const CMainGameLayer* display = mainScreen();
    // Noted in every frame, so that walkTo can still tell that a guide was open when the tap that
    // closes it arrives.
    isExplained_ = display && display->isGuideOpen();
    if (SceneWithRole* map = get_Map()) {
        // The exchange stores the present state and gives back the former one, so the next line is
        // true just in the frame in which the last window closes. The view then returns to the
        // next fight.
        const bool had = std::exchange(hadWindow_, hasWindow());
        looksAgain_ |= had && !hadWindow_;
        const bool waits = !takeTurn(Voice::Hint);
        // The turn is asked for in every frame, but the hints are rebuilt only when the answer
        // changes.
        if (std::exchange(hintWaits_, waits) != waits) warn();
        followProgress(seconds);
        map->update(seconds);
    } else if (!LoadingLayer::isShown()) {
        OnLoadingFinished();
    }
}

/** Moves the view along the way through the dungeon, to the fight that comes next, or with the hero
 *  on a walk of his own. Without a fight it stays with him. */
void DungeonLayer::followProgress(float seconds) {
    constexpr float kPace = 3.5f, kNear = 2;
    constexpr pane::Vec2 kAboveTheFeet{0, 70};
    const auto hero = leadHero();
    const auto avatar = get_Map()->FindUnit(SceneWithRole::kAvatar);
    auto next = hero ? get_Map()->FindNextFight(hero->get_Mission().get()) : nullptr;
    // Whoever comes back to a dungeon without enemies left begins at the entrance.
    if (hero && !next && !avatar) next = get_Map()->FindFirstFight();
    // The flag is taken back only if there is a fight; without one it waits. With it set, the same
    // fight is treated as new, so the hero's figure gets its place and present clothes again.
    if (next && (std::exchange(looksAgain_, false) || next->get_UnitId() != nextFight_)) {
        nextFight_ = next->get_UnitId();
        viewMoves_ = true;
        isStrolling_ = false;
        placeHero(hero, *next->GetActionShape());
        warn();
    } else if (!next && nextFight_) {
        // Set to 0 before warn runs, so that warn no longer finds the foe that was just beaten.
        nextFight_ = 0;
        warn();
    }
    const std::shared_ptr<QVUnit> seen = isStrolling_ || !next ? avatar : next;
    if (!viewMoves_ || !seen) return;
    Camera& camera = *get_Map()->get_Camera();
    const pane::Vec2 way =
        seen->GetActionShape()->get_Location() + kAboveTheFeet - camera.get_Point();
    // The view rests when it is within 2 of its goal, unless the figure it follows is still
    // walking.
    viewMoves_ = way.length() > kNear || seen->get_Move().get_Moving();
    // Covers a share of the remaining way, so the view slows down near its goal. At 0.1 seconds a
    // gap of 100 shrinks by 35; the limit of 1 keeps a long frame from overshooting.
    camera.set_Point(camera.get_Point() + way * std::min(1.f, seconds * kPace));
}

// Null before the map is loaded, without a next fight, or if the unit found is of another kind.
std::shared_ptr<QVPopulaceUnit> DungeonLayer::nextFoe() const {
    const SceneWithRole* map = get_Map();
    return map ? std::dynamic_pointer_cast<QVPopulaceUnit>(map->FindUnit(nextFight_)) : nullptr;
}

/** Tells before the fight what waits: a trick that the team is not prepared for, and the power and
 *  the level if they are too low. The elite fights always show their power. */
void DungeonLayer::warn() {
    const auto hero = leadHero();
    // The old button and texts go first, so the early returns below leave no stale hint of an
    // earlier foe. The map must be loaded when this runs; the callers see to that.
    offer({});
    const auto missions = hero ? hero->get_Mission() : nullptr;
    if (!missions) return;
    SetShown(warning_, false);
    SetShown(power_, false);
    if (hintWaits_) return;
    // A foe that waits for a quest can't be fought yet, so naming the quest replaces the advice
    // about power and tricks.
    if (const MissionAttribute* awaited = get_Map()->FindAwaitedMission(*missions)) {
        SetText(warning_,
                PYX::FormatTranslated("首领还没露面，等任务「%s」", awaited->Name.c_str()));
        if (warning_) warning_->setColor(text_colors::kPlain);
        return SetShown(warning_, true);
    }
    const auto foe = nextFoe();
    const auto* fight = foe ? foe->PlacedFight() : nullptr;
    if (!fight) return;
    const int needed = int(fight->Recommend), power = hero->GetFormationFightPower();
    const int penalty = LevelPenalty(int(fight->MonsterLv), hero->get_Level());
    // Multiplying both sides avoids rounding: for a needed power of 1000, a team with 899 is weak
    // and one with 900 is not.
    const bool isWeak = power * 10 < needed * 9; // a little less is no reason to worry
    const bool isElite = QVBattleSchedule::IsEliteDungeon(SceneFile);
    // A team of at least twice the needed power hears nothing of tricks. Without a recommended
    // power this can't be told, so the trick is still considered.
    const bool winsAnyway = needed && power >= 2 * needed;
    const bool isWarned = !winsAnyway && warnOfTrick(*foe, *hero, !isWeak && !penalty);
    // There is one button for help, and the remedy against a trick has the first claim on it.
    if (isWeak && !isWarned) offer(FindRemedy(*hero));
    // The power appears more readily than the remedy: 950 of 1000 is not weak, but still below the
    // recommendation. A penalty or an elite dungeon shows it in any case, provided that a power is
    // recommended.
    if (!power_ || !needed || (power >= needed && !penalty && !isElite)) return;
    showNeededPower(power_, needed);
    // Comes after showNeededPower, whose text and colour it replaces with the fuller ones.
    if (penalty) {
        power_->setText(PYX::FormatTranslated("推荐战力%d，现在%d；等级低，伤害少%d%%", needed,
                                              power, penalty));
        power_->setColor(text_colors::kBad);
    }
    constexpr float kLine = 40; // from a warning to the next one
    // Counts from the kept first line and not from the present place, so repeated calls don't push
    // the text further down.
    power_->setPosition(firstLine_ - pane::Vec2{0, isWarned ? kLine : 0});
    power_->setVisible(true);
}

/** One button below the warning leads to what helps against it. */
void DungeonLayer::offer(const Remedy& remedy) {
    // Stored even when empty, so remedyCallback finds nothing to open once the advice no longer
    // holds.
    remedy_ = remedy;
    if (remedyButton_ && remedy.text) remedyButton_->setString(remedy.text);
    SetShown(remedyButton_.get(), remedy.text != nullptr);
}

/** Tells a trick that the places of the team don't avoid. What the equipment can do against one is
 *  worth a word only if the team is a match for the foe. */
bool DungeonLayer::warnOfTrick(const QVPopulaceUnit& foe, QVHeroUnit& hero, bool isMatch) {
    const auto formations = hero.get_Formation();
    const auto team = formations ? formations->get_BattleFormation() : nullptr;
    const LeadersTrick trick = team ? LeadersTrick::on(*team) : LeadersTrick{};
    const auto* fight = foe.PlacedFight();
    // The trick was worked out for the whole team and may belong to another foe. It counts only if
    // its foe stands in the formation of the next fight.
    const bool isNext = trick.foe && fight && std::ranges::count(fight->Formation, trick.foe->Guid);
    const bool isPrepared = !trick.need || trick.need == LeadersTrick::Power;
    // A mild trick is dropped if the team is prepared or no match anyway. One that isn't mild is
    // told whatever the strength of the team.
    if (!isNext || (trick.isMild && (isPrepared || !isMatch))) return false;
    const auto placeTeam = [](CMainGameLayer& main) { main.openFeature(Feature::Formation); };
    // Equipment helps against a mild trick, other places in the formation against the rest. The
    // forge may have nothing to offer; then the text tells only the habit of the foe and the
    // button stays hidden.
    const Remedy remedy = trick.isMild
                              ? FindForgeRemedy(trick.need == LeadersTrick::Blades, trick.needy)
                              : Remedy{TR("换站位"), placeTeam};
    // Who wears the best needs no advice.
    SetText(warning_, remedy.text ? trick.forecast : trick.habit);
    const bool isDanger = !trick.isMild && trick.foe->Classify == BattleCodes::kLeader;
    if (warning_) warning_->setColor(isDanger ? text_colors::kBad : text_colors::kChosen);
    SetShown(warning_, true);
    offer(remedy);
    return true;
}

/** Lets the hero walk to that place before a foe. Returns false when no way leads there. */
static bool sendTo(pane::Vec2 place, QVUnit& avatar) {
    constexpr float kThere = 1;
    const auto faceFoe = [figure = avatar.GetActionShape()] { figure->SetFlip(false); };
    avatar.get_Move().Init(place, InvokeAction::create(faceFoe), &avatar, false);
    const std::vector<pane::Vec2>& path = avatar.get_Move().get_Path();
    // A path may end at the nearest point that can be reached, so its last point is compared with
    // the place. An end 1 or more away counts as no way.
    return !path.empty() && (path.back() - place).length() < kThere;
}

/** The place, or the nearest one where somebody can stand. */
static pane::Vec2 groundNear(const Layer& ground, pane::Vec2 place) {
    const auto grid = ground.get_Navigate();
    if (!grid) return place;
    // The grid works in tiles, so the place is turned into tiles, moved to open ground and scaled
    // back. An open point (12, 7) with tiles of 40 by 20 gives (480, 140).
    const pane::Vec2 open = grid->PickOpen(grid->Pick(ground.LayerToTile(place))).point;
    const auto [width, height] = ground.get_WalkTile()->tileSize();
    return {open.x * width, open.y * height};
}

/** The hero's figure waits before the fight that comes next, and walks on to it after a victory. It
 *  wears what the hero wears now. */
void DungeonLayer::placeHero(const std::shared_ptr<QVHeroUnit>& hero, const ActionShape& foe) {
    const pane::Vec2 place =
        groundNear(*get_Map()->get_Layer(MapLayer_Ground),
                   foe.get_Location() - pane::Vec2{WaitingDistance(foe), kWaitsBelow});
    std::shared_ptr<QVUnit> avatar = get_Map()->FindUnit(SceneWithRole::kAvatar);
    // The clothes change before the walk, so new equipment shows even if the figure already stands
    // in the right place.
    if (avatar) avatar->GetActionShape()->set_SpriteFile(DressedFigure(*hero), true);
    // If a way exists, the figure walks and nothing else is needed. A new figure, or one that
    // can't get there, is set down at the place directly.
    if (avatar && sendTo(place, *avatar)) return;
    if (!avatar) avatar = get_Map()->CreateHero(hero);
    if (!avatar) return;
    // sendTo may have begun a walk along a path that ends elsewhere; it must not go on after the
    // figure has been moved.
    avatar->get_Move().Stop();
    avatar->GetActionShape()->set_Location(place);
    avatar->GetActionShape()->SetFlip(false);
    avatar->GetActionShape()->set_ActName(ActionShape::kIdle, true, true);
}

void DungeonLayer::walkTo(pane::Vec2 point) {
    const auto avatar = get_Map()->FindUnit(SceneWithRole::kAvatar);
    if (!avatar || isExplained_) return; // the tap only closes the guide
    const pane::Vec2 place = get_Map()->get_Layer(MapLayer_Ground)->WorldToLayer(point);
    avatar->get_Move().Init(place, nullptr, avatar.get(), false);
    avatar->get_Move().ShowTarget();
    // The view now follows the figure instead of the next fight, until another fight comes next or
    // the dialog looks again.
    viewMoves_ = isStrolling_ = true;
}

/** A large map can be moved with a finger. */
unsigned DungeonLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event == kTouchSlide && touch && get_Map()) {
        // Otherwise the next frame would pull the view back from where the finger moved it.
        viewMoves_ = false;
        get_Map()->Drag(touch->location() - touch->previousLocation());
    }
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
}

void DungeonLayer::listenToHero() {
    const auto hero = leadHero();
    if (!hero) return;
    subscriptions_.push_back(hero->SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int, int, ValueChangedEvent) {
            showValues();
            // A new level can change the penalty, so the warnings are made anew. The hero may rise
            // while the map isn't loaded yet, and warn needs the map.
            if (kind == SingleValue_HeroLevel && get_Map()) warn();
        }));
    if (const auto states = hero->get_HeroState())
        subscriptions_.push_back(
            states->StateChanged.subscribe([this](HeroStateClassify, int, int) { initBuff(); }));
    if (const auto fights = heroSubject<QVBattleSchedule>())
        subscriptions_.push_back(fights->ScheduleChanged.subscribe(
            [this](QVBattleSchedule* won, const XString& scene, const QVBattleSchedule::Entries&) {
                if (!won->IsEliteDungeon(SceneFile) && won->BattleCopyFinished(scene)) EliteOpen();
                showReady(switch_.get(), canSwitch());
            }));
    if (const auto missions = hero->get_Mission())
        subscriptions_.push_back(missions->MissionChanged.subscribe(
            [this](QVMissionSubject*, MissionEvent, unsigned, int) {
                SetShown(handIn_, findFinishedQuest(SceneFile));
            }));
    // The subscriptions report only later changes, so the present state is shown once here.
    SetShown(handIn_, findFinishedQuest(SceneFile));
    initBuff();
    showValues();
}

void DungeonLayer::showValues() {
    const auto hero = leadHero();
    if (!hero) return;
    setStamina(unsigned(hero->get_SingleValue(SingleValue_Stamina)),
               unsigned(hero->get_MaxStamina()));
    setExp(hero->get_Exp(), unsigned(hero->get_MaxExp()));
}

// The map

void DungeonLayer::OnLoadingFinished() {
    if (!copy_->LoadScene(SceneFile)) {
        PYX::Log("DungeonLayer: cannot load %s", SceneFile.c_str());
        return leaveCallback(nullptr);
    }
    // Comes before the camera is made, because it may change the size of the view through which
    // the map is seen.
    leaveRoomForBar();
    SceneWithRole* map = get_Map();
    // Hides everybody first; the later call with the hero then decides who is to be seen on this
    // map.
    map->HideAllPopulace();
    for (const auto& [id, unit] : map->get_Populace()) // the hero comes from the left
        if (ActionShape* figure = unit->GetActionShape()) figure->SetFlip(true);
    map->set_Camera(REF<Camera>(new Camera(map)));
    map->SetCameraMiddle();
    selection_ = map->SelectedUnitChanged.subscribe({this, &DungeonLayer::onSelected});
    showMapName();
    Request::DungeonProgress(_pyxFileGetRelativePathA("scene/", SceneFile));
    playMusic();
    MainGameScene::FlushSingleSceneUnitVisible(leadHero(), map);
    showWays();
}

void DungeonLayer::onSelected(const std::shared_ptr<QVUnit>& unit) {
    CMainGameLayer* display = mainScreen();
    // When the selection ends, the sweep dialog of the monster that was selected closes with it.
    if (display && !unit) display->popTopmostUI(display->getDungeonSweepLayer(true));
    if (!unit) return;
    const ActionShape& figure = *unit->GetActionShape();
    const auto avatar = get_Map()->FindUnit(SceneWithRole::kAvatar);
    const bool isClosed = figure.get_Gray(); // the view then shows who has to be beaten first
    // If the figure is already before the foe, or there is none, the view has nothing to follow
    // and stays.
    if (!isClosed && (!avatar || StandsBefore(*avatar, figure))) return;
    viewMoves_ = true;
    // For an open foe the view goes along with the walking figure. For a closed one strolling is
    // off, so followProgress leads it to the next fight instead.
    isStrolling_ = !isClosed;
}

/** On maps with several heights, the upper edge can be moved below the title bar. */
void DungeonLayer::leaveRoomForBar() {
    constexpr float kBar = 88, kOneHeight = 720;
    const pane::Size view = copy_->contentSize();
    // A map more than 720 high gets a view that is 88 lower: one of 720 becomes 632. Lower maps
    // keep the full view.
    if (get_Map()->get_SceneSize().height > kOneHeight)
        copy_->setContentSize({view.width, view.height - kBar});
}

void DungeonLayer::showMapName() {
    const XString& name = get_Map()->SceneName;
    if (name_) {
        name_->setText(name);
        pane::Node* ground = name_->childByTag(1);
        if (ground && QVBattleSchedule::IsEliteDungeon(SceneFile))
            NodeUtil::ChangeSprite9Image(ground, name_, name_, {5, 5, {}, {}},
                                         "ui/image/common/bg/namebg(46,31,15,1,115,70).png",
                                         name_->contentSize());
    }
    if (CMainGameLayer* display = mainScreen()) display->showSceneName(name);
}

void DungeonLayer::showWays() {
    const bool elite = QVBattleSchedule::IsEliteDungeon(SceneFile);
    if (switch_) switch_->setString(elite ? TR("简单") : TR("精英"));
    showReady(switch_.get(), canSwitch());
    // From an elite dungeon there is a way back, so the button is shown without a look for the
    // file. An ordinary one shows it only if the elite twin has a data file.
    SetShown(switch_,
             elite || hasDataFile(QVBattleSchedule::GetSameStepDungeonFile(SceneFile, false)));
    SetShown(previous_, !neighbour(-1).IsEmpty());
    SetShown(next_, !neighbour(1).IsEmpty());
    if (CMainGameLayer* display = mainScreen()) display->explain(NewbieGuide::kDungeonGuide);
}

/** If the hero is far too weak, the way is shown but not highlighted. */
void DungeonLayer::EliteOpen() {
    const auto hero = leadHero();
    const int recommended =
        RecommendedPowersOf(QVBattleSchedule::GetSameStepDungeonFile(SceneFile, false)).least;
    // Two thirds of the least recommended power are enough: for 9000 the highlight begins at 6000.
    // Multiplying before dividing keeps the loss by rounding below one.
    SetShown(eliteOpen_, hero && hero->GetFormationFightPower() >= recommended * 2 / 3);
}

// Ways to other dungeons

XString DungeonLayer::neighbour(int step) const {
    const auto hero = leadHero();
    const auto fights = heroSubject<QVBattleSchedule>();
    if (!hero || !fights) return {};
    const bool elite = QVBattleSchedule::IsEliteDungeon(SceneFile);
    // The neighbours come from the list of the same kind, so a step never changes between ordinary
    // and elite dungeons.
    const auto zones = DungeonZones(hero->get_Level(), elite);
    const auto here = std::find_if(zones.begin(), zones.end(), [this](const ZoneAttribute* zone) {
        return zone->Scene == SceneFile;
    });
    const ptrdiff_t place = here - zones.begin() + step;
    // Outside the list there is no neighbour: from place 0 a step of -1 gives -1 and so an empty
    // name. The first test catches a dungeon that isn't in the list at all.
    if (here == zones.end() || place < 0 || place >= std::ssize(zones)) return {};
    const ZoneAttribute& zone = *zones[size_t(place)];
    // An elite neighbour must have been opened by the hero's progress in battle; for an ordinary
    // one the zone's own conditions count.
    const bool open = elite ? fights->BattleCopyOpened(zone.Scene) : IsZoneOpen(zone, *hero);
    return open ? zone.Scene : XString();
}

/** Each dungeon opens a new dialog. */
void DungeonLayer::moveTo(const XString& scene) {
    CMainGameLayer* display = mainScreen();
    // An empty name, which neighbour returns when there is no way, leaves the present dungeon
    // open.
    if (!display || scene.IsEmpty()) return;
    // The old dialog closes before the new one opens. After this line only the local display and
    // the parameter are used, no members of the dialog that was closed.
    display->openOrCloseDungeon(false, {});
    DelayRemoveUnusedTextures();
    display->openOrCloseDungeon(true, scene);
}

/** The victory over a dungeon opens its elite twin. */
bool DungeonLayer::canSwitch() const {
    const auto fights = heroSubject<QVBattleSchedule>();
    // The way back from an elite dungeon needs no victory. The path is shortened for the question,
    // as the progress is kept without "scene/".
    return QVBattleSchedule::IsEliteDungeon(SceneFile) ||
           (fights && fights->BattleCopyFinished(_pyxFileGetRelativePathA("scene/", SceneFile)));
}

void DungeonLayer::SwitchChannelCallback(pane::Object*) {
    if (!canSwitch()) {
        refuse(TR("通关后才可进入精英本，精英本中掉落鬼器"));
        return;
    }
    const bool elite = QVBattleSchedule::IsEliteDungeon(SceneFile);
    // The name is a local value, so it outlasts the closing of this dialog in moveTo.
    const XString twin = QVBattleSchedule::GetSameStepDungeonFile(SceneFile, elite);
    if (hasDataFile(twin))
        moveTo(twin);
    else
        refuse(TR("该副本不存在精英本"));
}

void DungeonLayer::leaveCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openOrCloseDungeon(false, {});
    DelayRemoveUnusedTextures();
}

void DungeonLayer::handInCallback(pane::Object*) {
    // Searches again at the tap, since the quest for which the button was shown may have been
    // handed in meanwhile; then nothing happens.
    if (const MissionAttribute* quest = findFinishedQuest(SceneFile)) FollowMission(quest->ID);
}

void DungeonLayer::remedyCallback(pane::Object*) {
    const Remedy chosen = remedy_; // the page that opens may bring another one
    if (CMainGameLayer* display = mainScreen(); display && chosen.open) chosen.open(*display);
}

void DungeonLayer::buyStaminaCallback(pane::Object*) {
    GamePayment::shared()->notifyBuyStamina(false);
}

} // namespace Hollowmere
