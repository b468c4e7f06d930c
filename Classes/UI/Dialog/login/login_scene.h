#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

class CLoginLayer;

/** The way into the game: shows the chosen server and begins the login, which the activity asks the
 *  player for. */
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
