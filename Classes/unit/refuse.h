#pragma once

#include "Classes/UI/Dialog/messages/tip_info_layer.h"

namespace Hollowmere {

/** Tells the player something, which goes by itself. The text is translated already. */
inline void inform(const char* text, unsigned seconds = 3) {
    TipInfoLayer::create(text, seconds, false);
}

/** The same for what can't be done: `return refuse(TR("..."));` */
inline bool refuse(const char* text, unsigned seconds = 3) {
    inform(text, seconds);
    return false;
}

} // namespace Hollowmere
