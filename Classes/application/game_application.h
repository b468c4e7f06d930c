#pragma once

#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/login.h"
#include "Classes/application/payment.h"
#include "Classes/application/scenes.h"
#include "Classes/application/sound.h"
#include "Classes/application/world.h"
#include "Classes/unit/scene_directory.h"
#include "engine/app.h"

namespace Hollowmere {

/** The application, composed of one base class for each topic. This class has only the launch, the
 *  frames and the end.
 *
 *  Each topic has a header of its own and can be used without this one: code that only plays a
 *  sound includes sound.h and calls `GameSound::shared()->PlaySound(...)`. Everything belongs to
 *  the engine's thread, except the authentication query. Functions about the world return null or
 *  do nothing while the player is not in it. */
class GameApplication : public pane::App,
                        public GameConfig,
                        public GameConnections,
                        public GameContent,
                        public GameDialogs,
                        public GameLogin,
                        public GamePayment,
                        public GameScenes,
                        public GameSound,
                        public GameWorld,
                        public SceneDirectory {
public:
    static GameApplication* shared();

    bool launch() override;
    void enterBackground() override;
    void enterForeground() override;
    void exitCleanUp() override;
    unsigned PlaySound(const char* name, bool loop) override;
    void mainLoop();
    /** Sets the frame interval, unless a screen has set its own. */
    void customAnimationInterval();
    /** Loading screens set their own frame interval; the last one to end restores the usual. */
    void holdFrameInterval(double seconds);
    void releaseFrameInterval();
    void DelayEndGame(int seconds);
    bool initializeGame(bool firstStart);
    void PostRunMeNotify();

private:
    int intervalHolds_ = 0;
    int64_t hiddenSince_ = 0; // in seconds
    bool runNotified_ = false;
};

} // namespace Hollowmere
