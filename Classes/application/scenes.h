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

/** Which scene is on the stage. Nobody else changes it. */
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
    /** Shows that fight over what is on the stage. False, and the player is told, when the record
     *  makes no sense. */
    bool stageFight(FightScene& fight, NetReadStream& record);
    /** A loading screen is gone: unless another has taken its place, what waited goes on. */
    void onLoadingEnded();
    /** For whoever comes back into the world: it may have been cut off where nobody was told. */
    void tellLostConnection();
    /** Null while the player is not in the world. */
    MainGameScene* get_MainGameScene() const { return mainGameScene_; }
    /** The world has left the stage, whoever took its place. */
    void forgetMainGameScene(const MainGameScene* gone) {
        if (mainGameScene_ == gone) mainGameScene_ = nullptr;
    }

private:
    void leaveWorldFor(pane::Screen* screen);
    void stageWhenLoaded(const PYX::Delegate<void()>& step);
    void enterWorld(const NetPacket_EnterScene& packet);

    MainGameScene* mainGameScene_ = nullptr;          // belongs to the scene tree
    bool tellsLostConnection_ = false;                // in a moment
    std::vector<PYX::Delegate<void()>> afterLoading_; // switches that wait for a loading screen
};

} // namespace Hollowmere
