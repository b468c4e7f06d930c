#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

/** The pager of the newbie guide. `createForFight` answers null as long as there is none. */
class CNewbieLayer : public CommonLayer {
public:
    /** The fight stands still until the guide is closed. */
    static CNewbieLayer* createForFight(const char* layout, pane::Node* fight) { return nullptr; }
};

} // namespace Hollowmere
