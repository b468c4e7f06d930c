/*
 * Shows a scene with the monsters that are fought together with allies, and opens the
 * DungeonFriend page for the one that is touched. The scene is loaded at the first showing and
 * kept; the subscriptions live only while the map is visible. FreshDungeon compares each unit with
 * the battles already won and either labels it with the recommended power or lays it down. The id
 * of the last opponent is remembered, so that InviteAgain can open the same battle once more.
 */
#include "Classes/UI/Dialog/friend_battles/dungeon_friend_map.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/friend_battles/dungeon_friend.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/GameControls/fight_preview.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/populace_functions.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/friend_battles_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <utility>

namespace Hollowmere {

const LayoutNeeds DungeonFriendMap::kNeeds =
    NeedsOf<DungeonFriendMap>("ui/config/ui_config_dungeon_friend_map.xml")
        .part(10, &DungeonFriendMap::advice_)
        .callback("leaveCallback", &DungeonFriendMap::leaveCallback);

void DungeonFriendMap::load() {
    copy_ = CopyLayer::create();
    // The negative order puts the scene behind the other parts of the dialog.
    addChild(copy_.get(), -1);
    const pane::Size all = contentSize(), map = copy_->contentSize();
    // Centres the scene, also when it is larger than the dialog: with widths of 960 and 1200 it
    // starts at -120 and overhangs by 120 on both sides.
    copy_->setPosition({(all.width - map.width) / 2, (all.height - map.height) / 2});
    copy_->setTouchFlags(0); // the dialog itself finds the touched unit
    const XString file = GameConfig::shared()->get_ConfigText("DungeonFriend/Map");
    // After a failure neither the camera is set nor the progress requested. The layer itself
    // remains, so setVisible won't load again.
    if (!copy_->LoadScene(file)) return copy_->ClearScene();
    SceneWithRole* scene = get_Map();
    scene->HideAllPopulace();
    // The camera has to exist before SetCameraMiddle can place it.
    scene->set_Camera(REF<Camera>(new Camera(scene)));
    scene->SetCameraMiddle();
    Request::DungeonProgress(_pyxFileGetRelativePathA("scene/", file));
}

void DungeonFriendMap::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    // Dropped on every call, so a hidden map hears no events; a visible one subscribes anew
    // further down.
    ofBattles_.reset();
    ofGuild_.reset();
    if (!visible) return unscheduleUpdate();
    // Must come before update is scheduled and FreshDungeon is called, as both work on the loaded
    // scene.
    if (!copy_) load();
    scheduleUpdate();
    MainGameScene::FlushSingleSceneUnitVisible(leadHero(), get_Map());
    const auto battles = heroSubject<QVFriendBattle>();
    if (!battles) return;
    if (const auto guild = leadHero()->get_Guild())
        ofGuild_ = guild->GuildChanged.subscribe(
            [this](GuildEvent, int, const pyx_singlebyte::XString&) { advise(); });
    advise();
    ofBattles_ = battles->FriendBattleChanged.subscribe({this, &DungeonFriendMap::FreshDungeon});
    // Called by hand with the results known so far, because the event may have come while the map
    // was hidden and not subscribed.
    FreshDungeon(battles.get(), QVFriendBattle::kPassedCame);
}

void DungeonFriendMap::advise() {
    const auto guild = heroSubject<QVGuildSubject>();
    SetText(advice_, guild && !guild->HasGuild()
                         ? TR("先加入一个鬼盟，盟里的人会来帮你打")
                         : TR("点一个对手，带上同盟的三个人去打；每天各赢一次"));
}

/** A body has fallen beside its feet. It belongs on its shadow, and its name above it. */
static void layBody(const QVPopulaceUnit& unit) {
    // Only a figure in its death action is moved; for the others the anchor and the name stay as
    // they are. A body of 120 by 60 gets its middle onto the shadow and its name at (60, 60),
    // centred on the upper edge. Since the values are set and not added, repeating this every
    // frame does no harm.
    ActionShape* figure = unit.GetActionShape();
    if (!figure || !figure->get_Sprite() || figure->get_ActName() != TR(ActionShape::kDeath))
        return;
    const pane::Size body = figure->get_Sprite()->contentSize();
    figure->SetAnchor(0.5f, figure->get_Sprite()->anchor().y);
    unit.get_HeadNode()->setPosition({body.width / 2, body.height});
}

void DungeonFriendMap::update(float seconds) {
    SceneWithRole* scene = get_Map();
    if (!scene) return;
    // The scene moves on first, so that layBody measures the sprite of this frame and not of the
    // last one.
    scene->update(seconds);
    for (const auto& [id, unit] : scene->get_Populace()) layBody(*unit);
}

void DungeonFriendMap::showRecommendedPower(const QVPopulaceUnit& unit) {
    constexpr int kInFront = 1 << 20;
    constexpr pane::Vec2 kBelowTheFeet{0, -24};
    pane::Node* map = get_Map()->get_EffectNode();
    // A unit without a placed fight counts as power 0, and for 0 no label is made.
    const auto* fight = unit.PlacedFight();
    const int power = fight ? fight->Recommend : 0;
    auto* label =
        map && power
            ? UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<CTTFLabel>("banded_text", map)
            : nullptr;
    if (!label) return;
    showPowerToBeat(label, power);
    label->setColor(text_colors::kPlain); // allies fight here, whose power isn't known yet
    label->setAnchor({0.5f, 0.5f});
    label->setPosition(unit.GetActionShape()->get_Location() + kBelowTheFeet);
    label->setZ(kInFront);
    // Remembered so that FreshDungeon can remove it; otherwise each refresh would put another
    // label over the old one.
    powers_.emplace_back(label);
}

/** Units that were beaten today lie on the ground. */
void DungeonFriendMap::FreshDungeon(QVFriendBattle* battles, int event) {
    SceneWithRole* map = get_Map();
    if (event != QVFriendBattle::kPassedCame || !battles || !map) return;
    const XString file = _pyxFileGetRelativePathA("scene/", map->get_FilePath());
    // The exchange empties the list before showRecommendedPower fills it again below. A label that
    // has already gone with its parent is null and is skipped.
    for (const auto& power : std::exchange(powers_, {}))
        if (power) power->removeFromParent();
    for (const auto& [id, unit] : map->get_Populace()) {
        ActionShape* figure = unit->GetActionShape();
        if (!figure) continue;
        const bool liesDead = figure->get_ActName() == TR(ActionShape::kDeath);
        // The scene path and the unit id together name a battle. The path is made relative to the
        // scene folder, as in the progress request.
        const bool isFightable = battles->IsFigthable(file, id);
        if (isFightable) {
            if (liesDead) figure->set_ActName(ActionShape::kIdle, true, true); // a new day
            showRecommendedPower(*unit);
            continue;
        }
        // A unit that already lies there is left alone, so a repeated event doesn't make it fall
        // again.
        if (!liesDead) SceneWithRole::SetActionShapeUnavailable(figure);
        map->AddIndicator(*unit, false, nullptr); // removes the mark of a new battle
    }
}

unsigned DungeonFriendMap::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                pane::Touch* touch) {
    const SceneWithRole* scene = get_Map();
    // Units are looked up only for clicks. Other events, and clicks on nothing or on a fallen
    // body, go straight to the base class.
    const ActionShape* figure = event == kTouchClick && scene ? scene->FindTouched(point) : nullptr;
    if (!figure || figure->get_ActName() == TR(ActionShape::kDeath))
        return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    if (const auto unit = std::dynamic_pointer_cast<QVPopulaceUnit>(figure->get_Unit()))
        inviteAgainst(*unit);
    // The base class gets the click even after a unit was found, so its own handling isn't cut
    // off.
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
}

void DungeonFriendMap::inviteAgainst(const QVPopulaceUnit& unit) {
    const PopulaceAttribute* record = unit.get_PopulaceAttribute();
    CMainGameLayer* display = mainScreen();
    DungeonFriend* battle = record && display ? display->getDungeonFriend() : nullptr;
    if (!battle) return;
    // Remembered only once the page is known to exist, for InviteAgain.
    opponent_ = unit.get_UnitId();
    battle->SetDungeonInfo(get_Map()->get_FilePath(), opponent_, record->HeadIcon,
                           record->DoubleGold);
    if (const auto* fight = unit.PlacedFight()) battle->ShowOpponent(record->Action, *fight);
    // Pushed last, so that the page already has its scene, opponent and formations when it appears
    // and asks for friends.
    display->pushFullscreenUI(battle, 0);
}

void DungeonFriendMap::InviteAgain() {
    const SceneWithRole* map = get_Map();
    // Looked up again by id instead of keeping a pointer; if the scene no longer has the unit,
    // nothing opens.
    const auto unit =
        map ? std::dynamic_pointer_cast<QVPopulaceUnit>(map->FindUnit(opponent_)) : nullptr;
    if (unit) inviteAgainst(*unit);
}

void DungeonFriendMap::leaveCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
