#pragma once

#include "Classes/UI/Controller/common_node.h"

namespace Hollowmere {

/** The kinds of values that an icon with a number can show; ingots are 1. */
enum ValueIconShow : unsigned { kShowGoldIngots = 1, kLastValueIcon = 29 };

/** An icon with a number beside it. */
class IconValueCtl : public CommonNode {
public:
    virtual bool initData(ValueIconShow icon, unsigned amount, unsigned extra) = 0;
};

} // namespace Hollowmere
