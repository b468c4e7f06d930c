/*
 * Shows the world map as a scene of its own, where signposts stand for towns and painted names for
 * dungeons. Becoming visible loads the scene the first time, then puts the hero's figure beside
 * the gate of the present map and rebuilds fog, goals and names. A tap is tried on the dungeons
 * first and on the towns after that; a town is chosen by selecting the figure of its signpost.
 * DelayNavigateTo makes the same selection from code, after a short delay. While the map is
 * visible, update moves the figure and hides names that would be cut.
 */
#include "Classes/UI/Dialog/dungeons/big_map.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/dungeons/dungeon_select_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/GameControls/mission_rows.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/switch_scene_effector.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {
constexpr const char* kMapFile = "bigmap.scene";

// Zones with Sort 0 and elite zones are no dungeons here. A zone with Sort 0 can still carry the
// mark of the main quest, since markPlaces tests the goals for it too.
bool isDungeon(const ZoneAttribute& zone) {
    return zone.Sort != 0 && !zone.Elite;
}

/** The maps on which the main quest goes on. */
std::vector<PopulaceNavigate> waysOfMainMission() {
    const auto missions = heroSubject<QVMissionSubject>();
    if (!missions) return {};
    std::vector<const MissionAttribute*> records;
    // Accepted quests come before those on offer, and the first main quest with somebody to meet
    // decides. A main quest without such a person is passed over, and the next record gets its
    // chance.
    for (const auto& mission : missions->get_Missions())
        records.push_back(mission->Attribute.get());
    for (const MissionAttribute* offer : missions->LookforAcceptableMission(false))
        records.push_back(offer);
    for (const MissionAttribute* record : records)
        if (record && record->TaskClassify == 0)
            if (const PopulaceAttribute* somebody = NextToMeet(*record)) return somebody->Navigate;
    return {};
}

} // namespace

const LayoutNeeds BigMap::kNeeds = NeedsOf<BigMap>("ui/config/ui_config_bigmap.xml")
                                       .part(595073, &BigMap::title_)
                                       .callback("leaveCallback", &BigMap::leaveCallback);

bool BigMap::initAfterCreate() {
    addTouchFlags(kTouchClick | kTouchSlide | kTouchSlideEnd);
    return true;
}

void BigMap::leaveCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

// OnShow runs at every call with true, even if the map is visible already. It can therefore clear
// a journey that was set before, and it builds the marks anew.
void BigMap::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible) {
        OnShow();
        scheduleUpdate();
    } else {
        unscheduleUpdate();
    }
}

void BigMap::OnShow() {
    if (!MainGameScene::ComesBack()) endJourney(); // else the hero may still arrive
    // The layer is kept even if its scene can't be loaded, so loading is tried once and later
    // calls end at the next line.
    if (!copy_) makeMap();
    if (!get_Map()) return;
    MainGameScene::FlushSingleSceneUnitVisible(leadHero(), get_Map());
    placeAvatar();
    markPlaces();
}

void BigMap::makeMap() {
    copy_ = CopyLayer::create();
    addChild(copy_, -1);
    if (!copy_->LoadScene(XString("scene/") + kMapFile)) return copy_->ClearScene();
    copy_->GroundClicked = [this](pane::Vec2 point) {
        // A closed dungeon also counts as a hit, so a tap on its house only tells when it opens
        // and doesn't select a town whose area overlaps.
        if (!openDungeonAt(point)) goToTownAt(point);
    };
    get_Map()->set_Camera(REF<Camera>(new Camera(get_Map())));
    get_Map()->HideAllPopulace();
    for (const auto& [id, signpost] : get_Map()->get_Populace()) // the town's name is painted
        if (ActionShape* figure = signpost->GetActionShape()) {
            figure->set_Flags(figure->get_Flags() | Shape::kNoLabel);
            signpost->ClearNameLabel();
        }
    Request::DungeonProgress(kMapFile);
}

bool BigMap::openDungeonAt(pane::Vec2 point) {
    constexpr pane::Vec2 kHouseAboveTheName{0, 44};
    constexpr float kReach = 70;
    const auto hero = leadHero();
    CMainGameLayer* display = mainScreen();
    if (!hero || !display) return false;
    // The point moves from the screen into the layer of the names, so the comparison holds
    // wherever the camera looks.
    const pane::Vec2 place = get_Map()->get_Layer(MapLayer_Characters)->WorldToLayer(point);
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records()) {
        const Shape* name =
            isDungeon(*zone) ? get_Map()->FindShapeByName(MapLayer_Characters, zone->CopyName.key)
                             : nullptr;
        // The circle lies around the house, not the name. For a name at (500, 300) its centre is
        // (500, 344): a tap at (540, 374) is 50 away and hits, one at (500, 420) is 76 away and
        // misses. The first zone within reach wins.
        if (!name || (name->get_Location() + kHouseAboveTheName - place).length() > kReach)
            continue;
        if (!IsZoneOpen(*zone, *hero))
            refuse(WhatOpens(*zone, *hero));
        else if (display->openOrCloseDungeonSelect(true))
            display->getDungeonSelectLayer(true)->choose(zone->Scene);
        return true;
    }
    return false;
}

void BigMap::goToTownAt(pane::Vec2 point) {
    // Measured from the name, the area reaches 150 to either side, 20 down and 280 up, where the
    // houses stand.
    const pane::Rect town{-150, -20, 300, 300}; // around its name
    const pane::Vec2 place = get_Map()->get_Layer(MapLayer_Characters)->WorldToLayer(point);
    for (const auto& [id, signpost] : get_Map()->get_Populace()) {
        const Shape* name = findName(*signpost);
        if (name && town.contains(place - name->get_Location())) {
            get_Map()->set_SelectedUnit(signpost->GetActionShape());
            return;
        }
    }
}

void BigMap::placeAvatar() {
    const auto hero = leadHero();
    if (!hero) return;
    // The figure and its light are made once and then reused. The light hangs on the ground layer,
    // so it moves with the map.
    auto avatar = get_Map()->FindUnit(SceneWithRole::kAvatar);
    if (!avatar) {
        avatar = get_Map()->CreateHero(hero);
        here_ = UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("map_here", nullptr);
        if (here_) get_Map()->get_Layer(MapLayer_Ground)->get_Node()->addChild(here_);
    }
    const auto gate = hero->get_Scene() ? findGateTo(hero->get_Scene()->get_FilePath()) : nullptr;
    // If no gate leads to the hero's present map, the figure and the camera stay where they were.
    if (!avatar || !avatar->GetActionShape() || !gate) return;
    ActionShape& figure = *avatar->GetActionShape();
    constexpr pane::Vec2 kBesideTheSign{-104, 0}; // leaves it to be tapped
    const pane::Vec2 place = gate->GetActionShape()->get_Location() + kBesideTheSign;
    // A walk left over from an earlier visit has to end first, or it would carry the figure away
    // from its new place.
    avatar->get_Move().Stop();
    figure.set_Scale(gate->GetActionShape()->get_Scale()); // the same scale as the other figures
    figure.set_Location(place);
    figure.set_ActName(ActionShape::kIdle, true, true);
    constexpr float kTitle = 56; // looks higher, so that the title hides no names
    // With the sign at height 200 and a figure whose hit height is 150, the camera looks at 200 +
    // 150 + 56 = 406.
    get_Map()->get_Camera()->set_Point(place + pane::Vec2{0, figure.GetHitY() + kTitle});
    get_Map()->UpdateCamera();
}

void BigMap::markPlaces() {
    constexpr pane::Vec2 kAboveTheName{0, 52}, kBesideTheName{106, 56};
    // The marks belong to the map's node and are held weakly, so some may be gone already. Both
    // lists are emptied before the new names and marks are added; otherwise each showing would add
    // them again.
    for (const auto& each : marks_)
        if (each) each->removeFromParent();
    marks_.clear();
    names_.clear();
    const auto hero = leadHero();
    if (!hero) return;
    const auto goals = waysOfMainMission();
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records()) {
        Shape* name = zone->Elite
                          ? nullptr
                          : get_Map()->FindShapeByName(MapLayer_Characters, zone->CopyName.key);
        if (!name) continue;
        if (isDungeon(*zone))
            showName(*name, kAboveTheName, IsZoneOpen(*zone, *hero), OpeningLevel(*zone));
        // The places of a quest are written without the leading "scene/", so the zone's path is
        // shortened before the two are compared. The goal is marked even in a closed dungeon.
        const XString scene = _pyxFileGetRelativePathA("scene/", zone->Scene);
        if (std::ranges::find(goals, scene, &PopulaceNavigate::Scene) != goals.end())
            mark("map_goal", name->get_Location() + kBesideTheName, {});
    }
    markTowns(*hero);
}

void BigMap::markTowns(const QVHeroUnit& hero) {
    constexpr pane::Vec2 kOverTheHouses{-30, 230};
    for (const auto& [id, signpost] : get_Map()->get_Populace()) {
        const auto* way =
            signpost->LookupFirstEffector(typeid(PopulaceFunction_SwitchScene_Effector));
        if (Shape* name = way ? findName(*signpost) : nullptr)
            showName(*name, kOverTheHouses, hero.get_Level() >= way->R_Level, int(way->R_Level));
    }
}

void BigMap::showName(Shape& name, pane::Vec2 wayToHouses, bool open, int level) {
    // An open place keeps its painted name, which showWholeNames then watches. For a closed one
    // the painted name is hidden, and a label over the fog takes its place.
    name.set_Visible(open);
    if (open) return names_.push_back(&name);
    XString words = __language_translate_utf8(name.get_Name());
    // A dungeon can be closed although the hero's level is high enough. Then the label shows the
    // name alone, since the level would explain nothing. The hero is there, because markPlaces
    // returns early without one.
    if (leadHero()->get_Level() < level) words += "\n" + PYX::FormatTranslated("%d级", level);
    mark("map_fog", name.get_Location() + wayToHouses, {});
    mark("map_closed", name.get_Location() + wayToHouses, words);
}

Shape* BigMap::findName(const QVPopulaceUnit& signpost) const {
    constexpr std::string_view kTo = "往"; // on the signpost, before the town's name
    std::string town(signpost.get_Name().view());
    // A signpost "往X" leads to the painted name "X". The size counts bytes, which removes the
    // whole UTF-8 character; a name without it is looked up as it is.
    if (town.starts_with(kTo)) town.erase(0, kTo.size());
    return get_Map()->FindShapeByName(MapLayer_Characters, XString(town));
}

void BigMap::mark(const char* what, pane::Vec2 place, const XString& text) {
    constexpr int kInFront = 1 << 20;
    pane::Node* map = get_Map()->get_EffectNode();
    pane::Node* made =
        map ? UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName(what, nullptr) : nullptr;
    if (!made) return;
    // Fog has no text and gets the lower order; a label lies one step above it, even when the fog
    // of a neighbouring place reaches over.
    map->addChild(made, text.IsEmpty() ? kInFront : kInFront + 1); // no fog covers a name
    made->setPosition(place);
    if (auto* words = dynamic_cast<CTTFLabel*>(made)) words->setText(text);
    marks_.emplace_back(made);
}

std::shared_ptr<QVPopulaceUnit> BigMap::findGateTo(const XString& scene) const {
    for (const auto& [id, unit] : get_Map()->get_Populace()) {
        const auto* way = static_cast<const PopulaceFunction_SwitchScene_Effector*>(
            unit->LookupFirstEffector(typeid(PopulaceFunction_SwitchScene_Effector)));
        // Only a unit with a figure is returned, so callers may use its shape without another
        // test. The path must begin as the effector's does, which is why DelayNavigateTo adds
        // "scene/".
        if (way && way->Scene == scene && unit->GetActionShape()) return unit;
    }
    return {};
}

void BigMap::showWholeNames() {
    const auto boxOf = [](const pane::Node& node) {
        return node.worldTransform().apply(pane::Rect({}, node.contentSize()));
    };
    const pane::Rect screen = boxOf(*this), title = title_ ? boxOf(*title_) : pane::Rect();
    const auto isWhole = [&](const pane::Node* name) {
        const pane::Rect box = boxOf(*name);
        // Two opposite corners inside the screen prove that the whole box is inside. The smallest
        // overlap with the title hides a name as well.
        return screen.contains(box.origin) && screen.contains({box.right(), box.top()}) &&
               box.intersection(title).empty();
    };
    for (const Shape* name : names_)
        if (pane::Node* ribbon = name->get_Node()) ribbon->setVisible(isWhole(ribbon));
    for (const auto& mark : marks_)
        if (dynamic_cast<CTTFLabel*>(mark.get()))
            mark->setVisible(isWhole(mark) && std::ranges::all_of(mark->children(), isWhole));
}

void BigMap::update(float seconds) {
    if (!get_Map()) return;
    // Runs every frame, because dragging or a moving camera shifts the names against the screen.
    showWholeNames();
    const auto avatar = get_Map()->FindUnit(SceneWithRole::kAvatar);
    if (!avatar) return;
    avatar->update(seconds);
    if (here_ && avatar->GetActionShape())
        here_->setPosition(avatar->GetActionShape()->get_Location());
}

unsigned BigMap::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event == kTouchSlide && touch && get_Map())
        get_Map()->Drag(touch->location() - touch->previousLocation());
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
}

void BigMap::DelayNavigateTo(const XString& scene, const XString& command) {
    constexpr float kDelay = 0.2f;
    // Accepts both forms of a path: "town.scene" becomes "scene/town.scene", and a path that has
    // the prefix stays as it is. get_CommandFor compares with this full form.
    targetScene_ = scene.view().starts_with("scene/") ? scene : XString("scene/") + scene;
    targetCommand_ = command;
    run(pane::Sequence::create(
        {pane::delay(kDelay), pane::call({this, &BigMap::startMoveToTarget})}));
}

void BigMap::startMoveToTarget() {
    if (!get_Map()) return;
    // Selecting the figure is what a tap in goToTownAt does too, so both ways lead to the same
    // journey. Without a gate to the target nothing is selected.
    if (const auto gate = findGateTo(targetScene_))
        get_Map()->set_SelectedUnit(gate->GetActionShape());
}

} // namespace Hollowmere
