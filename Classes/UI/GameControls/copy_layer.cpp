/*
 * Owns one scene at a time and passes clicks on to it. Loading, clearing and destruction all go
 * through dropScene, which detaches the scene before letting go of it, because the scene was given
 * this layer when it was attached. LoadScene has to come before clicks have an effect.
 */
#include "Classes/UI/GameControls/copy_layer.h"

#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/menu_frame.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"

namespace Hollowmere {

CopyLayer* CopyLayer::create() {
    return pane::pooled<CopyLayer>();
}

bool CopyLayer::init() {
    setTouchFlags(kTakesClicks);
    if (const CMenuFrame* screen = anchorFrame(0)) setContentSize(screen->contentSize());
    return true;
}

CopyLayer::~CopyLayer() {
    dropScene();
}

void CopyLayer::dropScene() {
    if (scene_) scene_->DetachScene();
    scene_ = {};
}

bool CopyLayer::LoadScene(const XString& path) {
    dropScene();
    scene_.CreateInstance(true);
    scene_->AttachScene(this);
    // The new scene stays in place even if this fails, so get_Scene isn't null then and only the
    // result tells.
    return scene_->LoadScene(path);
}

void CopyLayer::ClearScene() {
    dropScene();
    removeAllChildren();
}

unsigned CopyLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch*) {
    if (event == kTouchClick && scene_) {
        SecondTap::restTarget(); // the map moves below the finger when the hero sets out
        // The ground is reported only if no unit was selected and the dialog has set a function.
        if (!scene_->set_SelectedUnit(scene_->FindTouched(point)) && GroundClicked)
            GroundClicked(point);
    }
    return event & touchFlags();
}

} // namespace Hollowmere
