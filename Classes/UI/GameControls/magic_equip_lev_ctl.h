#pragma once

#include "Classes/UI/Controller/common_node.h"

namespace Hollowmere {

/** The rank and the stars of magic equipment: a label, and an unlit and a lit star, from which it
 *  creates a row of five. */
class MagicEquipLevCtl : public CommonNode {
public:
    static constexpr unsigned kStepsPerRank = 6;

    void onAfterChildPrepared();
    void setData(unsigned level);
};

} // namespace Hollowmere
