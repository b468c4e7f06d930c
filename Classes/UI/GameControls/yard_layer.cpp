#include "Classes/UI/GameControls/yard_layer.h"

#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/map/scene_with_role.h"

namespace Hollowmere {

const LayoutNeeds YardLayer::kYard = NeedsOf<YardLayer>("yard")
                                         .callback("btnClose", &YardLayer::btnCloseCallback)
                                         .callback("btnQuestion", &YardLayer::btnQuestionCallback);

void YardLayer::showYard(const char* scene) {
    yard_ = CopyLayer::create();
    yard_->setTouchFlags(0);
    addChild(yard_, -1);
    // On tablets the contents are drawn larger, so the map is higher than this layer. Both begin at
    // the lower edge: the layouts place the things of the yard from there.
    yard_->setPosition({(contentSize().width - yard_->contentSize().width) / 2, 0});
    if (!yard_->LoadScene(scene)) return yard_->ClearScene();
    // Without a camera the map stays where it is put; a camera would show its lower left part.
    yard_->get_Scene()->SetCameraMiddle();
    scheduleUpdate();
}

void YardLayer::update(float seconds) {
    SceneWithRole* ground = yard_ ? yard_->get_Scene() : nullptr;
    if (visible() && ground) ground->update(seconds);
}

/** Closes the window inside the screen. */
const LayoutNeeds YardPopup::kShared =
    NeedsOf<YardPopup>("yard_window").callback("btnClose", &YardPopup::btnCloseCallback);

MenuCallback YardPopup::getMenuSelectorFunc(const char* name) {
    if (MenuCallback own = CommonLayer::getMenuSelectorFunc(name)) return own;
    return kShared.callback(name);
}

} // namespace Hollowmere
