#pragma once

#include "Classes/map/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"

#include <array>
#include <memory>

namespace pane {
class Finite;
}

namespace Hollowmere {

/** The player's hero and the units of the world. Without a hero the functions do nothing. */
class GameWorld {
public:
    static GameWorld* shared();

    /** Null while there is no hero; each login creates a new one. */
    std::shared_ptr<QVHeroUnit> get_LeadPlayer() const { return leadPlayer_; }
    /** Destroys the previous hero. */
    void set_LeadPlayer(std::shared_ptr<QVHeroUnit> hero);
    bool CreateLeadRole(const NetPacket_LoadHero& packet);
    /** The map that the player is on, or null. */
    SceneWithRole* get_Map() const;
    void CreatePopulace(const NetPacket_LoadPopulace& packet);
    void SyncPopulaceBlood(const NetPacket_SyncPopulaceBlood& packet);
    void CreatePlayer(const NetPacket_LoadPlayer& packet);
    void DeletePlayer(uint32_t unitId);

    /** Whether the hero still wants to meet a unit that it has reached: not if the player has
     *  opened a dialog above the map meanwhile. */
    bool StillMeets(const QVPopulaceUnit& unit) const;
    bool showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc, bool missionsOnly);
    void showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                PopulaceFunction_Mission_Effector* mission);
    bool NavigateTo(const char* scene, int x, int y, pane::Finite* onArrival);
    bool checkSpecFuncOpen(int id, bool tip);
    bool checkMainBtnFuncOpen(int index, bool tip);
    void set_EnterGameValues(const std::array<int, 3>& values) { enterGameValues_ = values; }
    const std::array<int, 3>& get_EnterGameValues() const { return enterGameValues_; }
    /** True when the server asks the client to hide VIP levels. */
    bool get_HidesVip() const { return enterGameValues_[0] != 0; }

private:
    std::shared_ptr<QVHeroUnit> leadPlayer_;
    std::array<int, 3> enterGameValues_{};
};

} // namespace Hollowmere
