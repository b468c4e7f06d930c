#pragma once

#include "Classes/att/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/xstring.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace Hollowmere {

/** What the skill of the next foe would do to a team that stands like this: of a leader, or of
 *  those on the way to him who practise his trick. */
struct LeadersTrick {
    enum Need { Nothing, Blades, Armour, Power };

    /** Without a foe if the skill of none asks for a preparation. */
    static LeadersTrick on(const QVFormationUnit& team);

    const BattleNpcAttribute* foe = nullptr;
    pyx_singlebyte::XString habit;    // what the foe does
    pyx_singlebyte::XString forecast; // the same, and whom it will hit
    uint32_t struck = 0;              // bit n: the one in slot n is hit together with others
    bool isMild = false;              // the team stands as well as it can
    Need need = Nothing;              // what such a team still lacks
    /** Who lacks it, if it is equipment; the forecast names them or means all. */
    std::vector<std::shared_ptr<QVEquipableUnit>> needy;
};

} // namespace Hollowmere
