#pragma once

#include "Classes/UI/GameControls/Forward.h"

#include <cstdint>

namespace Hollowmere {

class CMainGameLayer;
enum TipInfoEvent : int32_t;

/** The part of the main screen that has a button for each of the hero's tips. */
class TipButtons {
protected:
    TipButtons() = default;
    ~TipButtons() = default;

private:
    CMainGameLayer& display(); // of which this is a part
};

} // namespace Hollowmere
