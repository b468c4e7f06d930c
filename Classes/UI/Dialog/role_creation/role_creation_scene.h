#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

class MissionAnimateLayer;
class RoleCreationLayer;

/** What a player without a role sees: first the story so far, as the configuration tells it, then
 *  the choice of a role. */
class RoleCreationScene : public CommonScene {
public:
    static RoleCreationScene* create() { return pane::pooled<RoleCreationScene>(); }
    bool init() override;
    void onNetEvent(int kind, int code) override;

private:
    /** Shows that step of the story; after the last one comes the choice. */
    void Setp(int step);
    void showChoice();

    // Children
    MissionAnimateLayer* story_ = nullptr;
    RoleCreationLayer* layer_ = nullptr;
};

} // namespace Hollowmere
