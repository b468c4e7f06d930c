#include "Classes/UI/Dialog/dungeons/big_map.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/switch_scene_effector.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/player_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

namespace {
constexpr const char* kMapFile = "bigmap.scene";
} // namespace

const LayoutNeeds BigMap::kNeeds = NeedsOf<BigMap>("ui/config/ui_config_bigmap.xml")
                                       .callback("leaveCallback", &BigMap::leaveCallback);

bool BigMap::initAfterCreate() {
    addTouchFlags(kTouchClick | kTouchSlide | kTouchSlideEnd);
    return true;
}

void BigMap::leaveCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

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
    targetScene_.Empty();
    targetCommand_.Empty();
    if (!copy_) makeMap();
    if (!get_Map()) return;
    MainGameScene::FlushSingleSceneUnitVisible(leadHero(), get_Map());
    placeAvatar();
}

void BigMap::makeMap() {
    copy_ = CopyLayer::create();
    addChild(copy_, -1);
    if (!copy_->LoadScene(XString("scene/") + kMapFile)) return copy_->ClearScene();
    get_Map()->set_Camera(REF<Camera>(new Camera(get_Map())));
    get_Map()->HideAllPopulace();
    Request::DungeonProgress(kMapFile);
}

void BigMap::placeAvatar() {
    const auto hero = leadHero();
    if (!hero) return;
    auto avatar = get_Map()->FindUnit(SceneWithRole::kAvatar);
    if (!avatar) avatar = get_Map()->CreateHero(hero);
    const auto gate = hero->get_Scene() ? findGateTo(hero->get_Scene()->get_FilePath()) : nullptr;
    if (!avatar || !avatar->GetActionShape() || !gate) return;
    ActionShape& figure = *avatar->GetActionShape();
    constexpr pane::Vec2 kBesideTheSign{-75, 0}; // leaves both names readable
    const pane::Vec2 place = gate->GetActionShape()->get_Location() + kBesideTheSign;
    avatar->get_Move().Stop();
    figure.set_Scale(gate->GetActionShape()->get_Scale()); // the same scale as the other figures
    figure.set_Location(place);
    figure.set_ActName(ActionShape::kIdle, true, true);
    get_Map()->get_Camera()->set_Point(place + pane::Vec2{0, figure.GetHitY()});
    get_Map()->UpdateCamera();
}

std::shared_ptr<QVPopulaceUnit> BigMap::findGateTo(const XString& scene) const {
    for (const auto& [id, unit] : get_Map()->get_Populace()) {
        const auto* way = static_cast<const PopulaceFunction_SwitchScene_Effector*>(
            unit->LookupFirstEffector(typeid(PopulaceFunction_SwitchScene_Effector)));
        if (way && way->Scene == scene && unit->GetActionShape()) return unit;
    }
    return {};
}

void BigMap::update(float seconds) {
    if (!get_Map()) return;
    if (const auto avatar = get_Map()->FindUnit(SceneWithRole::kAvatar)) avatar->update(seconds);
}

unsigned BigMap::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event == kTouchSlide && touch && get_Map())
        get_Map()->Drag(touch->location() - touch->previousLocation());
    return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
}

void BigMap::DelayNavigateTo(const XString& scene, const XString& command) {
    constexpr float kDelay = 0.2f;
    targetScene_ = scene.view().starts_with("scene/") ? scene : XString("scene/") + scene;
    targetCommand_ = command;
    run(pane::Sequence::create(
        {pane::delay(kDelay), pane::call({this, &BigMap::startMoveToTarget})}));
}

void BigMap::startMoveToTarget() {
    if (!get_Map()) return;
    if (const auto gate = findGateTo(targetScene_))
        get_Map()->set_SelectedUnit(gate->GetActionShape());
}

} // namespace Hollowmere
