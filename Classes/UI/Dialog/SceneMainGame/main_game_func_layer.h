#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/Forward.h"

namespace Hollowmere {

/** Lies above the heads-up display: shows changes of the hero's values, and effects. */
class CMainGameFuncLayer : public CommonLayer {
public:
    /** Plays an effect once in the middle of the screen. */
    virtual void showEffect(const char* file, float scale) = 0;
    /** Keeps silent about the next change of that value. */
    virtual void setValueIconShow(ValueIconShow kind) = 0;
};

} // namespace Hollowmere
