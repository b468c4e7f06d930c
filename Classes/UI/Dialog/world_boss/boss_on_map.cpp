#include "Classes/UI/Dialog/world_boss/boss_on_map.h"

#include "Classes/application/world.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/populace_unit.h"

namespace Hollowmere {

/** Nobody else on a map has a life that the server tells. */
std::shared_ptr<QVPopulaceUnit> BossOnMap() {
    if (const SceneWithRole* map = GameWorld::shared()->get_Map())
        for (const auto& [id, unit] : map->get_Populace())
            if (unit->get_HeadNode()->childByTag(QVUnit::kBloodBar)) return unit;
    return {};
}

} // namespace Hollowmere
