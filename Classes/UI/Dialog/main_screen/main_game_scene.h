#pragma once

#include "Classes/UI/Controller/common_scene.h"
#include "Classes/battle/Forward.h"
#include "Classes/map/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/guid.h"

#include <memory>
#include <queue>
#include <vector>

namespace Hollowmere {

class CMainGameFuncLayer;
class CMainGameLayer;

/** Stored battles that are shown one after the other. */
class MultiFightRecord {
public:
    void PushBattleRecordFight(const _GUID& record) { records_.push(record); }
    /** Zero when there is none. */
    _GUID PopBattleRecordFight();
    /** One has ended: asks the server for the next. True after the last one. */
    bool BattleRecordEvent(const XString&);
    void clear() { records_ = {}; }

    XString Title;

private:
    std::queue<_GUID> records_;
};

/** The world while the player is in it: the map with its units, and above it the heads-up display.
 *
 * It is made by the first map after a login, and moves to all others. A tap selects somebody or
 * walks the hero. */
class MainGameScene : public CommonScene {
public:
    /** Null when the map or the display can't be had. */
    static MainGameScene* create(const NetPacket_EnterScene& packet);
    bool initWithPkt(const NetPacket_EnterScene& packet);
    void update(float seconds) override;
    void enter() override;
    void cleanup() override;
    /** The map rests while a dialog hides it. */
    void visit() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void onNetEvent(int kind, int code) override;
    /** One of the hero's subjects has come anew. */
    void onSubjectRenewed();

    /** Moves to another map. Without it there is none any longer. */
    bool SwithScene(const NetPacket_EnterScene& packet);
    void PlayMusic();
    /** Puts the camera over the hero's place in the map. */
    void CenterCamera(const NetPacket_EnterScene& packet);

    CMainGameLayer* get_MainGameLayer() const { return display_; }
    CMainGameFuncLayer* get_MainGameFuncLayer() const { return effects_; }
    /** The map with its units, or null. */
    SceneWithRole* get_Map() const;

    /** Unseen when the player does not want to see others. */
    bool CreatePlayer(const NetPacket_LoadPlayer& packet);
    /** Remembered for the next time. */
    void setHideOrShowOtherPlayers(bool hide);
    bool get_HidesOtherPlayers() const { return hidesOthers_; }

    /** Shows who is there for the hero now, here and on the maps in open dialogs. */
    void FlushBattleVisible();
    static void FlushSingleSceneUnitVisible(const std::shared_ptr<QVHeroUnit>& hero,
                                            SceneWithRole* map);
    /** Shows the hero's values on the display. False without a hero. */
    bool updateRoleAttribute();

    /** The fight whose record is still to come; it replaces the one before. */
    void set_FightScene(FightScene* fight);
    /** Nobody else gets it then. */
    pane::Own<FightScene> TakeFightScene();
    MultiFightRecord Records;

private:
    bool InitSceneWithRole(const XString& path);
    void InitHero(const NetPacket_EnterScene& packet);
    /** What the server wants the hero to do when he has arrived: "goto x,y" or "talk GUID x,y". */
    void ExecuteCommand(const XString& command);
    void onTargetUnitChanged(const std::shared_ptr<QVUnit>& unit);
    void walkTo(pane::Vec2 point);
    void lookAtFigure();
    bool isMapHidden() const;

    // Children
    CMainGameLayer* display_ = nullptr;
    CMainGameFuncLayer* effects_ = nullptr; // above the display
    bool awaitsFigure_ = false;
    bool hidesOthers_ = false;
    bool comesBack_ = false; // after a lost connection, until all subjects were renewed
    unsigned renewals_ = 0;
    pane::Own<FightScene> fight_;                  // that waits for its record
    std::vector<PYX::Subscription> subscriptions_; // to the map and the hero that is on it
};

} // namespace Hollowmere
