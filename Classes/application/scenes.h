#pragma once

#include "Classes/UI/Forward.h"
#include "Classes/battle/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "framework/delegate.h"

#include <vector>

namespace pane {
class Screen;
}

namespace Hollowmere {

/** Changes the running scene. No other class does. */
class GameScenes {
public:
    static GameScenes* shared();

    void SwitchTo_LoginScene(bool askList);
    void SwitchTo_ServerSelectScene(bool first);
    void SwitchTo_RoleCreationScene();
    void SwitchTo_CreateAccountScene();
    void SwitchTo_GameMainScene(const NetPacket_EnterScene& packet, bool viaLoading);
    void SwitchTo_GameFightScene(NetReadStream& record);
    void PlayBattleRecord(NetReadStream& record, const char* title);
    /** Shows the fight above the running scene. If the record is invalid, tells the player and
     *  returns false. */
    bool stageFight(FightScene& fight, NetReadStream& record);
    /** Called when a loading screen has closed. Runs the waiting steps unless another is open. */
    void onLoadingEnded();
    /** Shows a connection loss that happened while the world was not on stage. */
    void tellLostConnection();
    /** Null while the player is not in the world. */
    MainGameScene* get_MainGameScene() const { return mainGameScene_; }
    /** Called when the world leaves the stage. */
    void forgetMainGameScene(const MainGameScene* gone) {
        if (mainGameScene_ == gone) mainGameScene_ = nullptr;
    }

private:
    void leaveWorldFor(pane::Screen* screen);
    void stageWhenLoaded(const PYX::Delegate<void()>& step);
    void enterWorld(const NetPacket_EnterScene& packet);

    MainGameScene* mainGameScene_ = nullptr;          // belongs to the scene tree
    bool tellsLostConnection_ = false;                // a message about it is scheduled
    std::vector<PYX::Delegate<void()>> afterLoading_; // steps that wait for a loading screen
};

} // namespace Hollowmere
