#pragma once

#include "Classes/UI/Controller/common_node.h"

namespace Hollowmere {

/** The rank of magic equipment and its stars: a label, and an unlit and a lit star from which it
 *  makes five in a row. */
class MagicEquipLevCtl : public CommonNode {
public:
    static constexpr unsigned kStepsPerRank = 6;

    void onAfterChildPrepared();
    void setData(unsigned level);
};

} // namespace Hollowmere
