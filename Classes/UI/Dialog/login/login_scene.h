#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

class CLoginLayer;

/** The login: shows the selected server and asks the activity for the player's account. */
class LoginScene : public CommonScene {
public:
    static constexpr int kSceneTag = 1000;

    static LoginScene* create() { return pane::pooled<LoginScene>(); }
    bool init() override;
    int getSceneTag() override { return kSceneTag; }
    void onNetEvent(int kind, int code) override;
    CLoginLayer* loginLayer() const { return layer_; }

private:
    CLoginLayer* layer_ = nullptr; // a child
};

} // namespace Hollowmere
