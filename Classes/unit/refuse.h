#pragma once

#include "Classes/UI/Dialog/messages/tip_info_layer.h"

namespace Hollowmere {

/** Shows the player for a while why something can't be done. The text is translated already. */
inline bool refuse(const char* text, unsigned seconds = 3) {
    TipInfoLayer::create(text, seconds, false);
    return false;
}

} // namespace Hollowmere
