#pragma once

#include "Classes/UI/Controller/common_scene.h"
#include "Classes/map/Forward.h"
#include "Classes/netpkt/Forward.h"

namespace Hollowmere {

class CMainGameFuncLayer;
class CMainGameLayer;

/** The world while the player is in it. `create` answers null as long as there is no world. */
class MainGameScene : public CommonScene {
public:
    static MainGameScene* create(const NetPacket_EnterScene&) { return nullptr; }

    /** Moves to another map. */
    virtual bool SwithScene(const NetPacket_EnterScene& packet) = 0;
    virtual void PlayMusic() = 0;
    virtual CMainGameLayer* get_MainGameLayer() = 0;
    virtual CMainGameFuncLayer* get_MainGameFuncLayer() { return nullptr; }
    /** Puts the camera over the hero's place in the map. */
    virtual void CenterCamera(const NetPacket_EnterScene& packet) = 0;

    /** The map with its units, or null. */
    virtual SceneWithRole* get_Map() const = 0;
    /** Unseen when the player does not want to see others. */
    virtual void CreatePlayer(const NetPacket_LoadPlayer& packet) = 0;

    /** Reads a battle and prepares its scene; null when it can't be read. */
    virtual CommonScene* PrepareFight(NetReadStream& stream) = 0;
    /** The same for a stored battle; `replaces` tells that a replay is already on the stage. */
    virtual CommonScene* PrepareRecord(NetReadStream& stream, const char* title,
                                       bool& replaces) = 0;
};

} // namespace Hollowmere
