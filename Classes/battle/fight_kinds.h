#pragma once

#include "Classes/battle/fight_scene.h"
#include "Classes/netpkt/battle_records.h"
#include "framework/delegate.h"

// The kinds of battles. Each stores the award that the server sent and shows it at the end.

namespace Hollowmere {

class DungeonFightScene : public FightScene {
public:
    NetPacket_BattleAward m_Award;

private:
    void CreateResultLayer() override;
};

class AthleticsFightScene : public FightScene {
public:
    AthleticsFightScene();

    NetPacket_AthleticsAward m_Award;

private:
    uint32_t rankBefore_ = 0; // the new one comes during the fight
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

/** Replays a stored battle, which may be one of several. */
class MultiBattleRecordFightScene : public FightScene {
public:
    /** Called with the description; false when another replay follows. */
    PYX::Delegate<bool(const XString&)> BattleRecordEvent;
    XString Descript;

    void onNetEvent(int kind, int code) override;
    /** Called when the next record will not arrive, so that this replay is the last. */
    void GiveUpNext();
    /** The same for the replay on stage, if there is one. */
    static void GiveUpOnStage();

private:
    void CreateResultLayer() override;

    bool awaitsNext_ = false;
};

/** A battle within a story; the story continues afterwards. */
class LambdaFightScene : public FightScene {
public:
    LambdaFightScene() { m_bShowAccelerate = false; }
    PYX::Delegate<void(FightScene*)> Finished;

private:
    void CreateResultLayer() override;
};

} // namespace Hollowmere
