#pragma once

#include "Classes/UI/Controller/common_scene.h"
#include "Classes/UI/Dialog/main_screen/belongings.h"
#include "Classes/UI/Dialog/main_screen/talk_view.h"
#include "Classes/battle/Forward.h"
#include "Classes/map/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/guid.h"

#include <memory>
#include <optional>
#include <queue>
#include <vector>

namespace Hollowmere {

class CMainGameFuncLayer;
class CMainGameLayer;
class LoadingLayer;

/** Stored battles to be replayed one after the other. */
class MultiFightRecord {
public:
    void PushBattleRecordFight(const _GUID& record) { records_.push(record); }
    /** Zero when there is none. */
    _GUID PopBattleRecordFight();
    /** Called after a replay: requests the next battle. Returns true after the last one. */
    bool BattleRecordEvent(const XString&);
    void clear() { records_ = {}; }

    XString Title;

private:
    std::queue<_GUID> records_;
};

/** The world while the player is in it: the map with its units, and the heads-up display above it.
 *
 *  It is created with the first map after a login and used for all later maps. A tap selects a unit
 *  or lets the hero walk. */
class MainGameScene : public CommonScene {
public:
    /** Null when the map or the display can't be loaded. */
    static MainGameScene* create(const NetPacket_EnterScene& packet);
    bool initWithPkt(const NetPacket_EnterScene& packet);
    void update(float seconds) override;
    void enter() override;
    void cleanup() override;
    /** The map is not drawn while a dialog covers it. */
    void visit() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void onNetEvent(int kind, int code) override;
    /** True from the return after a lost connection until the hero's data have arrived. */
    static bool ComesBack();
    /** Connects again, as after a lost connection. Messages that have waited while the game was
     *  hidden tell how much time was left when they were sent. During a fight or a loading screen
     *  this waits for its end, because what is loaded belongs to the old connection. */
    void readAnew();
    void readAnewIfOutdated() {
        if (isOutdated_) readAnew();
    }
    /** Updates everything that shows the hero, after its data have arrived again. */
    void showHeroAnew();

    /** Changes the map. If the new one can't be loaded, there is no map. */
    bool SwithScene(const NetPacket_EnterScene& packet);
    void PlayMusic();
    /** Moves the camera to the hero's position on the map. */
    void CenterCamera(const NetPacket_EnterScene& packet);
    /** Uncovers the map when its people and the hero's portrait are there, which load only after
     *  the map; on a very slow network, without them. `before` has covered the screen so far. */
    void appear(const LoadingLayer* before);

    CMainGameLayer* get_MainGameLayer() const { return display_; }
    CMainGameFuncLayer* get_MainGameFuncLayer() const { return effects_; }
    /** The map with its units, or null. */
    SceneWithRole* get_Map() const;

    /** Hidden if the player has switched other players off. */
    bool CreatePlayer(const NetPacket_LoadPlayer& packet);
    /** The choice is stored in the profile. */
    void setHideOrShowOtherPlayers(bool hide);
    bool get_HidesOtherPlayers() const { return hidesOthers_; }

    /** Updates which characters the hero sees, here and on the maps in open dialogs. */
    void FlushBattleVisible();
    static void FlushSingleSceneUnitVisible(const std::shared_ptr<QVHeroUnit>& hero,
                                            SceneWithRole* map);
    /** Updates the hero's values on the display. Returns false without a hero. */
    bool updateRoleAttribute();

    /** The fight that waits for its record; it replaces the previous one. */
    void set_FightScene(FightScene* fight);
    /** Returns the fight and forgets it. */
    pane::Own<FightScene> TakeFightScene();
    MultiFightRecord Records;

private:
    bool InitSceneWithRole(const XString& path);
    void InitHero(const NetPacket_EnterScene& packet);
    /** The person with whom the hero talks, or to whom he walks. */
    _GUID findPartner() const;
    /** Continues what the lost connection has interrupted. */
    void goOnWith(const _GUID& partner);
    /** Requests the state of running events; also needed after a lost connection. */
    void askWhatGoesOn();
    /** Ends the wait when the server accepts the connection but never answers. */
    void giveUpReturn(float);
    /** An order of the server for the hero when he has arrived: "goto x,y" or "talk GUID x,y". */
    void ExecuteCommand(const XString& command);
    void onTargetUnitChanged(const std::shared_ptr<QVUnit>& unit);
    void walkTo(pane::Vec2 point);
    void lookAtFigure();
    bool isMapHidden() const;
    bool hidesNames() const;

    // Children
    CMainGameLayer* display_ = nullptr;
    CMainGameFuncLayer* effects_ = nullptr; // above the display
    TalkView talkView_;
    bool awaitsFigure_ = false;
    bool hidesOthers_ = false;
    bool comesBack_ = false;
    std::optional<Belongings> before_;             // when the connection was lost
    bool knowsGains_ = false;                      // the last fight has ended without a connection
    bool isLossTold_ = false;                      // the player knows that the connection is lost
    bool isOutdated_ = false;                      // waits until it can read everything anew
    pane::Own<FightScene> fight_;                  // waits for its record
    std::vector<PYX::Subscription> subscriptions_; // events of the map and of its hero
};

} // namespace Hollowmere
