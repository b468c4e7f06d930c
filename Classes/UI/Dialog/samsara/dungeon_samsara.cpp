/*
 * Shows one floor of a tower as a grid of cells and turns swipes and taps into requests for a
 * step. A request moves nothing here: when the samsara subject reports a change, Refresh loads the
 * map if the floor is another one and then brings monsters, hero, arrows and footprints up to
 * date. Between reports, update() runs the map and fits light, names and signs to the hero's
 * place. The scene comes from copy_, which is made when the dialog is first shown, so Refresh and
 * map() must cope without it.
 */
#include "Classes/UI/Dialog/samsara/dungeon_samsara.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/UI/GameControls/fight_preview.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_functions.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/samsara_subject.h"
#include "Classes/subject/sky_lamp_subject.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr int kCell = SamsaraGrid::kCellSize;
constexpr int kMarkZ = 2097152; // above the ground

/** The arrows around the hero, indexed by direction. */
constexpr struct {
    // Clockwise degrees for a picture that points up: the last entry, 90, points right.
    float rotation;
    // One unit in the direction of the step, with y upwards; users multiply it by a distance.
    Vec2 way;
} kArrows[SamsaraGrid::kWays] = {{0, {0, 1}}, {180, {0, -1}}, {270, {-1, 0}}, {90, {1, 0}}};

// Place {2, 3} gives {2.5, 3.5} times kCell in the coordinates of the map. Without the half it
// would be the lower left corner of the cell.
Vec2 middleOf(SamsaraGrid::Place place) {
    return {(float(place.x) + 0.5f) * kCell, (float(place.y) + 0.5f) * kCell};
}

// The path comes from the configuration. Callers test the result, as a picture may fail to load.
pane::Sprite* configuredPicture(const char* key) {
    return pane::Sprite::create(GameConfig::shared()->get_ConfigText(key));
}

} // namespace

// The numbers and callback names must match those in the XML file.
const LayoutNeeds DungeonSamsara::kNeeds =
    NeedsOf<DungeonSamsara>("ui/config/ui_config_dungeon_samsara.xml")
        .part(80600, &DungeonSamsara::lamps_)
        .part(80601, &DungeonSamsara::floor_)
        .part(80603, &DungeonSamsara::back_)
        .part(80604, &DungeonSamsara::collect_)
        .part(80605, &DungeonSamsara::rule_)
        .part(80606, &DungeonSamsara::storey_)
        .callback("leaveCallback", &DungeonSamsara::leaveCallback)
        .callback("btnSkyLamp", &DungeonSamsara::btnSkyLamp)
        .callback("btnBackToLastLayer", &DungeonSamsara::btnBackToLastLayer);

DungeonSamsara::DungeonSamsara() {
    m_nNewbieGuideId = 19;
}

// Defined here and not in the header, where the types of several members are only declared.
DungeonSamsara::~DungeonSamsara() = default;

bool DungeonSamsara::initAfterCreate() {
    // Any of the subjects may be missing; the dialog then does without its events. A report that
    // comes before the first showing ends early in Refresh, because copy_ is still null, and
    // setVisible catches up later.
    if (const auto tower = heroSubject<QVSamsaraSubject>())
        ofTower_ = tower->SamsaraChanged.subscribe({this, &DungeonSamsara::Refresh});
    if (const auto hero = leadHero())
        ofValues_ = hero->SingleValueChanged.subscribe({this, &DungeonSamsara::OnSkyLightChanged});
    if (const auto lamps = heroSubject<QVSkylampSubject>())
        ofLamps_ = lamps->SkylampChanged.subscribe(
            [this](QVSkylampSubject*, int) { VisibleBtnSkyLampAnima(); });
    // A start value; the real number comes with showValues or with the next change.
    if (lamps_) lamps_->initData(ValueIcon_SkyLamps, 0);
    VisibleBtnSkyLampAnima();
    return true;
}

// Frame updates run only while the dialog is shown. The old state is compared before the base
// class changes it, and a repeated call with the same value stops there, so the floor isn't
// refreshed twice.
void DungeonSamsara::setVisible(bool visible) {
    const bool changes = visible != this->visible();
    CommonLayer::setVisible(visible);
    if (!changes) return;
    if (!visible) return unscheduleUpdate();
    scheduleUpdate();
    const auto tower = heroSubject<QVSamsaraSubject>();
    if (!tower) return;
    // Made at the first showing and kept for the later ones.
    if (!copy_) {
        copy_ = CopyLayer::create();
        copy_->setTouchFlags(0);
        addChild(copy_, -1);
        constexpr float kBar = 88, kPost = 46; // the title bar, and the posts on both sides
        // Both sizes are read before the layer is made smaller. With 960 x 640 for both, it is
        // placed at {46, 0} and measures 868 x 552, which leaves 46 free on either side and 88 at
        // the top.
        const pane::Size all = contentSize(), view = copy_->contentSize();
        copy_->setPosition({(all.width - view.width) / 2 + kPost, (all.height - view.height) / 2});
        copy_->setContentSize({view.width - 2 * kPost, view.height - kBar});
    }
    // Any event but kChanged makes placeHero set the hero down at once instead of letting him
    // walk.
    Refresh(tower.get(), kShown);
}

// Null as long as there is no copy_. The methods that Refresh calls after loading, and those that
// update() calls after its test, use the result untested.
SceneWithRole* DungeonSamsara::map() const {
    return copy_ ? copy_->get_Scene() : nullptr;
}

void DungeonSamsara::update(float seconds) {
    SceneWithRole* floor = map();
    if (!floor) return;
    // The map runs first, so that the light follows the hero's new place. showByLamplight comes
    // last, because it reads the visibility that hideBelowBar sets.
    floor->update(seconds);
    moveLamplight();
    hideBelowBar();
    showByLamplight();
}

// Messages of the server

void DungeonSamsara::Refresh(QVSamsaraSubject* tower, int event) {
    if (!tower->Tower || !copy_) return;
    // Comes before the loading, so that a floor that can't be loaded doesn't leave Move waiting
    // for an answer.
    answerCame(*this);
    showValues(*tower);
    // loadedFloor_ is -1 before the first load and after a failed one. That matches no floor
    // counted from 0, so the next report tries again.
    const bool isNew = int(tower->Floor) != loadedFloor_;
    if (isNew && !loadFloor(*tower)) return;
    // Gives the grid the units of the map. It has to precede showCells, showWays and showTrail,
    // which ask the grid about cells, units and ways.
    tower->Tower->Init(map()->get_Populace(),
                       {float(tower->Pos.x * kCell), float(tower->Pos.y * kCell)});
    showCells(*tower);
    // The hero walks only after a change within the same floor. On a new floor, or when the dialog
    // is shown again, he is set down on his cell.
    placeHero(tower->Pos, event == kChanged && !isNew);
    showWays(*tower);
    showTrail(*tower);
    moveLamplight();
    hideBelowBar();
    showByLamplight();
}

void DungeonSamsara::showValues(const QVSamsaraSubject& tower) {
    // Uses the handler of the event to show the present number, with 0 as the change.
    if (const auto hero = leadHero())
        OnSkyLightChanged(SingleValue_SkyLamps, hero->get_SingleValue(SingleValue_SkyLamps), 0, {});
    // Floors count from 0 in the data and from 1 on the screen.
    SetText(floor_, PYX::FormatTranslated("第%d层", int(tower.Floor) + 1));
    showStorey(int(tower.Floor));
    SetShown(back_, tower.Floor != 0);
    SetShown(rule_, tower.Floor == 0 && tower.Pos.x == 0); // later it would cover the last row
}

/** The lit storey in the picture of the tower (tools/pictures/samsara.cpp). */
void DungeonSamsara::showStorey(int floor) {
    constexpr int kStoreys = 7;
    constexpr float kLowest = 17.5f, kStorey = 13;
    if (!storey_) return;
    // Floor 0 gives y = 17.5, floor 3 gives 17.5 + 39 = 56.5, and from floor 6 on the light stays
    // at 95.5.
    storey_->setPosition({storey_->parent()->contentSize().width / 2,
                          kLowest + kStorey * float(std::min(floor, kStoreys - 1))});
}

/** Floors past the end of the list use the last map. */
bool DungeonSamsara::loadFloor(QVSamsaraSubject& tower) {
    constexpr float kHeroScale = 0.7f;
    const XString* file = RowOrLast(theAtt.Samsara, int(tower.Floor));
    loadedFloor_ = int(tower.Floor);
    // The marks belonged to the floor before. Empty entries let showPassed make new ones on this
    // map.
    passed_ = {};
    // Without a row or a map the scene is cleared and false returned, so that Refresh doesn't go
    // on to fill a map that isn't there.
    if (!file || !copy_->LoadScene(*file)) {
        copy_->ClearScene();
        loadedFloor_ = -1;
        return false;
    }
    // All units start hidden; showCells then shows those on cells in the state kMonster.
    map()->HideAllPopulace();
    map()->set_Camera(REF<Camera>(new Camera(map())));
    if (const auto hero = map()->CreateHero(leadHero()); hero && hero->GetActionShape())
        hero->GetActionShape()->set_Scale(kHeroScale);
    // These add sprites to the layers of the map, so they need the scene loaded above and run
    // again for each new floor.
    makeLamplight();
    makeArrows();
    makeReached();
    return true;
}

void DungeonSamsara::makeLamplight() {
    constexpr float kReach = 10.5f; // further than the usual screen
    constexpr uint8_t kSoft = 150;  // the floor far away can still be seen
    lamplight_ = pane::Sprite::create("ui/image/samsara/lamplight.png");
    if (!lamplight_) return;
    const pane::Loop& loop = pane::Loop::shared();
    // The factor follows the visible share of the window: 10.5 if both widths are equal, 5.25 if
    // only half of the window's width is visible.
    lamplight_->setScale(kReach * loop.visibleSize().width / loop.windowSize().width);
    lamplight_->setOpacity(kSoft);
    // Added without a z of its own. showSign puts its signs one higher, or the dark would cover
    // them.
    map()->get_Layer(MapLayer_Plants)->get_Node()->addChild(lamplight_);
}

// Centres the light at the hero's hit height instead of his feet. Without a figure or a light
// nothing moves.
void DungeonSamsara::moveLamplight() {
    const auto hero = map()->FindUnit(SceneWithRole::kAvatar);
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    if (figure && lamplight_)
        lamplight_->setPosition(figure->get_Location() + Vec2{0, figure->GetHitY()});
}

/** Monsters come out of the dark only when the title bar no longer covers their names, or when the
 *  view can't go higher. */
void DungeonSamsara::hideBelowBar() {
    constexpr float kComes = 0.3f;
    // The upper edge of the view in map coordinates. setVisible has cut the height of the title
    // bar off the view, so the bar begins here.
    const float edge = map()->get_Offset().y + map()->get_ViewSize().height;
    // One unit of tolerance: on a map 1280 high, an edge at 1279.5 already counts as the top.
    const bool isAtTop = edge > map()->get_SceneSize().height - 1;
    for (const auto& each : monsters_) {
        const auto monster = each.lock();
        ActionShape* figure = monster ? monster->GetActionShape() : nullptr;
        if (!figure || !figure->get_Sprite()) continue;
        const bool shown = isAtTop || monster->get_LabelBox().top() < edge;
        // Only a change goes on. Otherwise the fade would start again in each frame and the
        // monster would stay transparent.
        if (shown == figure->get_Visible()) continue;
        figure->set_Visible(shown);
        if (!shown) continue;
        // The figure has just become visible, so it is made transparent before the fade brings it
        // in.
        figure->get_Sprite()->setOpacity(0);
        figure->get_Sprite()->run(pane::fadeTo(kComes, 255));
    }
}

/** Chests and gates, for which the hero walks through the tower. */
static bool isGoal(const QVUnit& unit) {
    // A unit of another kind gives null in the cast and is no goal; a populace unit is one if it
    // has no placed fight.
    const auto* populace = dynamic_cast<const QVPopulaceUnit*>(&unit);
    return populace && !populace->PlacedFight();
}

/** The name of a far goal waits until it is whole. */
bool DungeonSamsara::isWithinView(const QVUnit& unit) const {
    // Tests only left and right; hideBelowBar takes care of the upper edge.
    const pane::Rect name = unit.get_LabelBox();
    const float left = map()->get_Offset().x;
    return name.left() >= left && name.right() <= left + map()->get_ViewSize().width;
}

/** What the lantern does not reach: monsters are dark, nameless shapes with bright eyes, goals
 *  shine. */
void DungeonSamsara::showByLamplight() {
    // Measured between the locations of the figures. If both stand at like spots of their cells,
    // two cells across and one up are 2.24 cells and within reach, two across and two up are 2.83
    // and too far.
    constexpr float kReach = 2.6f * kCell;
    const auto hero = map()->FindUnit(SceneWithRole::kAvatar);
    const ActionShape* avatar = hero ? hero->GetActionShape() : nullptr;
    if (!avatar) return;
    for (size_t i = 0; i < monsters_.size(); ++i) {
        // A unit that is gone is skipped but keeps its index, since monsters_ and signs_ are
        // matched by it.
        const auto monster = monsters_[i].lock();
        ActionShape* figure = monster ? monster->GetActionShape() : nullptr;
        if (!figure || !figure->get_Sprite()) continue;
        const bool isFar = (figure->get_Location() - avatar->get_Location()).length() > kReach;
        const bool isDark = isFar && !isGoal(*monster);
        if (isDark != figure->get_Gray()) figure->SetGray(isDark);
        // A near monster keeps its name even at the edge of the view. A far goal gets it only when
        // the whole name fits, and a figure hidden by the bar has none.
        const bool isNamed = figure->get_Visible() && !isDark && (!isFar || isWithinView(*monster));
        SetShown(monster->get_HeadNode(), isNamed);
        // !isDark can stand for "is a goal" here: the sign is shown only for far units, and of
        // those only the goals aren't dark.
        showSign(i, *figure, !isDark, isFar && figure->get_Visible());
    }
}

void DungeonSamsara::showSign(size_t monster, const ActionShape& figure, bool isGoal, bool shown) {
    constexpr float kOfHitHeight = 1.3f; // blows land on the chest, below the eyes
    constexpr int kAboveDark = 1;
    pane::Weak<pane::Sprite>& sign = signs_[monster];
    // Made when first needed. The picture chosen then stays until showCells removes the signs.
    if (shown && !sign) {
        sign = pane::Sprite::create(isGoal ? "ui/image/samsara/goal.png"
                                           : "ui/image/samsara/eyes.png");
        if (!sign) return;
        map()->get_Layer(MapLayer_Plants)->get_Node()->addChild(sign, kAboveDark);
    }
    SetShown(sign, shown);
    // Follows the figure in each frame. With a hit height of 100, the sign of a goal sits 100
    // above the location and the eyes 130.
    if (sign)
        sign->setPosition(figure.get_Location() +
                          Vec2{0, figure.GetHitY() * (isGoal ? 1 : kOfHitHeight)});
}

void DungeonSamsara::makeArrows() {
    constexpr int kArrowZ = kMarkZ + 1; // on the lit cells, below the figures and their names
    for (size_t direction = 0; direction < arrows_.size(); ++direction) {
        pane::Sprite* arrow = configuredPicture("DungeonSamsara/Arrow");
        // Stored even when null, so that no entry keeps an arrow of the floor before.
        arrows_[direction] = arrow;
        if (!arrow) continue;
        // The arrow turns about the middle of its lower edge, and that point lies where showWays
        // puts it.
        arrow->setAnchor({0.5f, 0});
        arrow->setRotation(kArrows[direction].rotation);
        arrow->setVisible(false);
        map()->get_Layer(MapLayer_Ground)->get_Node()->addChild(arrow, kArrowZ);
    }
}

void DungeonSamsara::makeReached() {
    constexpr float kBreath = 0.8f;
    constexpr uint8_t kFaint = 150;
    const auto makeLight = [this]() -> pane::Sprite* {
        pane::Sprite* cell = pane::Sprite::create("ui/image/samsara/reached.png");
        if (cell) map()->get_Layer(MapLayer_Ground)->get_Node()->addChild(cell, kMarkZ);
        return cell;
    };
    // The light on the hero's own cell is steady. Only those on the cells around him pulse, from
    // full to 150 and back in 1.6 seconds.
    here_ = makeLight();
    for (auto& cell : reached_) {
        cell = makeLight();
        if (!cell) continue;
        cell->run(pane::Forever::create(
            pane::Sequence::create({pane::fadeTo(kBreath, kFaint), pane::fadeTo(kBreath, 255)})));
    }
}

/** Above its name, and as dark as that. */
static void showPowerOf(const QVPopulaceUnit& monster) {
    constexpr int kPower = 0x9031;
    constexpr Vec2 kAboveName{0, 30};
    const auto* fight = monster.PlacedFight();
    pane::Node* head = monster.get_HeadNode();
    // A later refresh finds the label by its tag and adds no second one. Goals end here as well,
    // as they have no fight.
    if (!fight || !head || head->childByTag(kPower)) return;
    auto* label =
        UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CTTFLabel>("power_to_beat", head);
    if (!label) return;
    label->setTag(kPower);
    label->setAnchor({0.5f, 0});
    label->setPosition(kAboveName);
    showPowerToBeat(label, fight->Recommend);
}

void DungeonSamsara::showCells(const QVSamsaraSubject& tower) {
    constexpr float kFitsCell = 0.78f;
    // Both lists are built anew with each report. The old signs leave the map first, because their
    // indices no longer fit the new monsters.
    monsters_.clear();
    for (const auto& sign : signs_)
        if (sign) sign->removeFromParent();
    for (int x = 0; x < SamsaraGrid::kColumns; ++x) {
        for (int y = 0; y < SamsaraGrid::kRows; ++y) {
            const Place place{x, y};
            const auto state = tower.Tower->StateOf(place);
            // Done before the test for a unit, since a passed cell without one needs its mark,
            // too.
            showPassed(place, state == SamsaraGrid::kPassed);
            const auto unit = tower.Tower->UnitAt(place);
            if (!unit || !unit->GetActionShape()) continue;
            // This also shows figures that hideBelowBar has hidden. Refresh calls that method
            // again afterwards, in the same pass.
            unit->GetActionShape()->set_Visible(state == SamsaraGrid::kMonster);
            unit->GetActionShape()->set_Scale(kFitsCell);
            if (state == SamsaraGrid::kMonster) {
                monsters_.push_back(unit);
                showPowerOf(*unit);
            }
            // Only a monster with known life gets a bar; a maximum of 0 would give it nothing to
            // measure against.
            int life = 0, most = 0;
            if (state != SamsaraGrid::kMonster ||
                !tower.GetSpecPosNpcLifeAndMaxLife(place, life, most) || most == 0)
                continue;
            unit->AddLableBlood();
            unit->RefreshBlood(life, most);
        }
    }
    // One empty entry for each monster. showSign uses the index without a check, so both sizes
    // must agree.
    signs_.assign(monsters_.size(), {});
}

void DungeonSamsara::showPassed(Place place, bool passed) {
    // A reference into passed_, so place must lie within the grid. A mark is made once for a cell
    // and later only shown or hidden.
    auto& mark = passed_[size_t(place.x)][size_t(place.y)];
    if (passed && !mark) {
        mark = configuredPicture("DungeonSamsara/PassImage");
        if (!mark) return;
        mark->setPosition(middleOf(place));
        map()->get_Layer(MapLayer_Ground)->get_Node()->addChild(mark, kMarkZ);
    }
    SetShown(mark, passed);
}

void DungeonSamsara::placeHero(Place place, bool walks) {
    constexpr float kFoot = 10;
    const auto hero = map()->FindUnit(SceneWithRole::kAvatar);
    ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    if (!figure) return;
    // In the middle across, but only 10 above the lower edge of the cell, where his feet are.
    const Vec2 point{middleOf(place).x, float(place.y * kCell) + kFoot};
    // Returns before the lines below, which would stop the walk and put him at its end.
    if (walks) return hero->get_Move().Init(point, nullptr, hero.get(), true);
    // Otherwise a walk still under way could carry him off from the point set below.
    hero->get_Move().Stop();
    figure->set_ActName(ActionShape::kIdle, true,
                        true); // a lost connection may have stopped a walk
    figure->set_Location(point);
    map()->get_Camera()->LookAt(point, figure->GetHitY());
    // Applied at once, because hideBelowBar reads the offset of the view later in the same
    // Refresh.
    map()->UpdateCamera();
}

void DungeonSamsara::showWays(const QVSamsaraSubject& tower) {
    constexpr float kFromHero = 115.2f;
    constexpr int kArrowZ = 8388608;
    // One bit for each direction: 9 is binary 1001 and opens the directions 0 and 3, up and right
    // in kArrows.
    const unsigned ways = tower.Tower->GetMoveableDirection(tower.Pos.x, tower.Pos.y);
    if (here_) here_->setPosition(middleOf(tower.Pos));
    for (unsigned direction = 0; direction < arrows_.size(); ++direction) {
        SetShown(reached_[direction], ways >> direction & 1);
        if (pane::Sprite* cell = reached_[direction])
            cell->setPosition(middleOf(SamsaraGrid::Next(tower.Pos, direction)));
        pane::Sprite* arrow = arrows_[direction];
        if (!arrow) continue;
        arrow->setVisible(ways >> direction & 1);
        if (!arrow->visible()) continue;
        arrow->setTag(int(direction));
        // Set again before SetArrowAction, whose motion is relative: an arrow stopped halfway
        // would otherwise start from a shifted place.
        arrow->setPosition(middleOf(tower.Pos) + kArrows[direction].way * kFromHero);
        arrow->setZ(kArrowZ);
        SetArrowAction(*arrow, direction);
    }
}

/** Footprints on the cells between the hero and the nearest monster or chest. */
void DungeonSamsara::showTrail(const QVSamsaraSubject& tower) {
    constexpr Vec2 kOnStone{0, -13};
    for (const auto& step : trail_)
        if (step) step->removeFromParent();
    trail_.clear();
    std::vector<unsigned> way = tower.Tower->WayToMonster(tower.Pos);
    // A way of three steps leaves two footprints. The test is needed, as pop_back is not allowed
    // on an empty vector.
    if (!way.empty()) way.pop_back(); // there the monster stands
    Place place = tower.Pos;
    for (const unsigned direction : way) {
        place = SamsaraGrid::Next(place, direction);
        pane::Sprite* step = pane::Sprite::create("ui/image/samsara/trail.png");
        if (!step) return;
        step->setPosition(middleOf(place) + kOnStone);
        // The angles of the arrows, so each footprint points in the direction of the step that
        // leads onto its cell.
        step->setRotation(kArrows[direction].rotation);
        map()->get_Layer(MapLayer_Ground)->get_Node()->addChild(step, kMarkZ);
        trail_.emplace_back(step);
    }
}

void DungeonSamsara::SetArrowAction(pane::Sprite& arrow, unsigned direction) {
    constexpr float kBeat = 0.4f, kSmall = 0.7f, kStep = 3;
    const Vec2 step = kArrows[direction].way * kStep;
    arrow.stopAllMotions();
    arrow.setScale(kSmall);
    arrow.run(pane::Forever::create(pane::Together::create(
        {pane::Sequence::create({pane::moveBy(kBeat, step), pane::moveBy(kBeat, step * -1)}),
         pane::Sequence::create(
             {pane::scaleTo(kBeat, 1, 1), pane::scaleTo(kBeat, kSmall, kSmall)})})));
}

// Steps

unsigned DungeonSamsara::qkOnNativeTouchEvent(Vec2 point, unsigned event, pane::Touch* touch) {
    if (event == kTouchPress) {
        // A press only keeps the point from which swipedWay measures. The step follows when the
        // slide ends or the press turns out to be a click.
        press_ = point;
        SetShown(rule_, false); // it has been read, and covers some monsters
    }
    if (event == kTouchSlideEnd) Move(swipedWay(point));
    if (event == kTouchClick) {
        const unsigned way = tappedWay(point);
        way == SamsaraGrid::kWays ? tellHowToWalk() : Move(way);
    }
    // Adds the event itself to the result of the base class if touchFlags() contains it.
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch) | (event & touchFlags());
}

// From {100, 100} to {160, 120} is 60 across and 20 up, so right. Equal distances count as
// vertical, and no distance at all counts as up.
unsigned DungeonSamsara::swipedWay(Vec2 point) const {
    const int x = int(point.x - press_.x), y = int(point.y - press_.y);
    if (std::abs(y) < std::abs(x)) return x < 0 ? SamsaraGrid::kLeft : SamsaraGrid::kRight;
    return y < 0 ? SamsaraGrid::kDown : SamsaraGrid::kUp;
}

/** An arrow, or the lit cell behind it. Returns kWays when none was hit. */
unsigned DungeonSamsara::tappedWay(Vec2 point) const {
    using enum SamsaraGrid::Direction;
    // All arrows are tried before the cells, so an arrow wins where it overlaps a lit cell.
    for (const auto* signs : {&arrows_, &reached_})
        for (const unsigned direction : {kUp, kRight, kDown, kLeft}) {
            const pane::Sprite* sign = (*signs)[direction];
            // The signs lie on layers of the map, so the point goes through world coordinates into
            // those of the parent, in which the bounding box is given. Hidden signs can't be hit.
            if (sign && sign->visible() &&
                sign->boundingBox().contains(sign->parent()->toLocal(toWorld(point))))
                return direction;
        }
    return SamsaraGrid::kWays;
}

void DungeonSamsara::tellHowToWalk() {
    // Silent while an answer is awaited, since Move wouldn't accept a step then either.
    if (!awaitsAnswer(*this)) refuse(TR("点发光的箭头走过去"));
}

void DungeonSamsara::Move(unsigned direction) {
    const auto hero = leadHero();
    const auto tower = heroSubject<QVSamsaraSubject>();
    // One request at a time: further steps are dropped until the answer to the last one has come.
    if (awaitsAnswer(*this) || !hero || !tower || !tower->Tower) return;
    const Place target = SamsaraGrid::Next(tower->Pos, direction);
    const auto state = tower->Tower->StateOf(target);
    // Tested before the lamps, so that a swipe towards a missing cell does nothing instead of
    // opening a question.
    if (state == SamsaraGrid::kNoCell) return;
    if (hero->get_SingleValue(SingleValue_SkyLamps) == 0) return offerWithoutLamps();
    const auto unit = tower->Tower->UnitAt(target);
    // Only a gate on a cell not yet passed is asked for its level.
    const auto* gate =
        unit && state != SamsaraGrid::kPassed
            ? unit->LookupFirstEffector(typeid(PopulaceFunction_NextSamsaraTower_Effector))
            : nullptr;
    // With R_Level 30, a hero of level 29 is refused and one of level 30 goes on.
    if (gate && hero->get_Level() < gate->R_Level) {
        refuse(PYX::FormatTranslated("下层轮回塔在%d级开放", gate->R_Level));
        return;
    }
    if (tower->MoveStep(direction)) awaitAnswerOrRefusal(*this);
}

void DungeonSamsara::offerWithoutLamps() {
    const auto lamps = heroSubject<QVSkylampSubject>();
    // While Turns is below kTurns the player is offered to collect lamps. Otherwise, or without
    // the subject, the offer is to leave.
    if (lamps && SkylampState::IsBelow(lamps->Turns, SkylampState::kTurns))
        ask(this, TR("缺少天灯\n需要去收取天灯吗"), [this] { btnSkyLamp(nullptr); },
            {.title = TR("缺少天灯"), .picture = "ui/image/icon/item/sky_lamp.png"});
    else
        ask(this, TR("缺少天灯\n需要离开轮回塔吗"), [this] { leaveCallback(nullptr); },
            {.title = TR("缺少天灯"), .picture = "ui/image/icon/item/sky_lamp.png"});
}

void DungeonSamsara::btnBackToLastLayer(pane::Object*) {
    ask(this, TR("是否回到轮回塔上一层？"),
        [] {
            // Looked up only when the player agrees, as the subject may have gone while the
            // question was open.
            if (const auto tower = heroSubject<QVSamsaraSubject>())
                tower->MoveStep(SamsaraGrid::kFloorBack);
        },
        {.title = TR("回上一层"), .picture = "ui/image/icon/matter/tower.png"});
}

void DungeonSamsara::leaveCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

// Sky lamps

void DungeonSamsara::btnSkyLamp(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->btnskyLampCallback();
}

void DungeonSamsara::OnSkyLightChanged(SingleValueClassify kind, int value, int,
                                       ValueChangedEvent) {
    // The event carries other kinds of values, too.
    if (kind != SingleValue_SkyLamps) return;
    if (lamps_) lamps_->setValue(value);
    VisibleBtnSkyLampAnima();
}

void DungeonSamsara::VisibleBtnSkyLampAnima() {
    // Without the subject the button stays as it is.
    if (const auto lamps = heroSubject<QVSkylampSubject>()) SetShown(collect_, lamps->CanFlip());
}

} // namespace Hollowmere
