#pragma once

#include "Classes/att/Forward.h"
#include "Classes/subject/Forward.h"
#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** What the skill of the leader whom a mission wants would do to a team that stands like this. */
struct LeadersTrick {
    /** Without a leader if none is wanted whose skill depends on the places of the team. */
    static LeadersTrick on(const QVFormationUnit& team);

    const BattleNpcAttribute* leader = nullptr;
    pyx_singlebyte::XString habit;    // what the leader does
    pyx_singlebyte::XString forecast; // the same, and whom it will hit
    uint32_t struck = 0;              // bit n: the one in slot n is hit together with others
    bool isMild = false;              // the team stands as well as it can
    bool needsEquipment = false;      // the places alone are not enough
};

} // namespace Hollowmere
