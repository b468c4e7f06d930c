#pragma once

#include "Classes/battle/fight_scene.h"
#include "Classes/netpkt/battle_records.h"
#include "framework/delegate.h"

// The kinds of battles. Each keeps what the server has awarded for it, and shows it at the end.

namespace Hollowmere {

class DungeonFightScene : public FightScene {
public:
    NetPacket_BattleAward m_Award;

private:
    void CreateResultLayer() override;
};

class AthleticsFightScene : public FightScene {
public:
    NetPacket_AthleticsAward m_Award;

private:
    void CreateResultLayer() override;
};

class RobKitchenFightScene : public FightScene {
public:
    NetPacket_RobKitchenAward m_Award;

private:
    void CreateResultLayer() override;
};

class RobSoulFightScene : public FightScene {
public:
    NetPacket_RobSoulAward m_Award;

private:
    void CreateResultLayer() override;
};

class GlobalBossFightScene : public FightScene {
public:
    NetPacket_GlobalBoss_Award m_Award;

private:
    void CreateResultLayer() override;
};

/** Replays a stored battle, perhaps one of several. */
class MultiBattleRecordFightScene : public FightScene {
public:
    /** Told the description; false when the next one follows. */
    PYX::Delegate<bool(const XString&)> BattleRecordEvent;
    XString Descript;

    void onNetEvent(int kind, int code) override;
    /** The one that it waits for will not come: it was the last. */
    void GiveUpNext();
    /** The same for the one on stage, if there is one. */
    static void GiveUpOnStage();

private:
    void CreateResultLayer() override;

    bool awaitsNext_ = false;
};

/** A battle in the middle of a story, which then goes on. */
class LambdaFightScene : public FightScene {
public:
    LambdaFightScene() { m_bShowAccelerate = false; }
    PYX::Delegate<void(FightScene*)> Finished;

private:
    void CreateResultLayer() override;
};

} // namespace Hollowmere
