#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

class MissionAnimateLayer;
class RoleCreationLayer;

/** The first scene of a player without a hero: the story that the configuration contains, then the
 *  creation of a hero. */
class RoleCreationScene : public CommonScene {
public:
    static RoleCreationScene* create() { return pane::pooled<RoleCreationScene>(); }
    bool init() override;
    void onNetEvent(int kind, int code) override;
    void onLoggedInAgain();

private:
    /** Shows that step of the story; after the last one, the creation of a hero. */
    void Setp(int step);
    void showChoice();

    // Children
    MissionAnimateLayer* story_ = nullptr;
    RoleCreationLayer* layer_ = nullptr;
};

} // namespace Hollowmere
