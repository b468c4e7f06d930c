#pragma once

#include "engine/node.h"

namespace Hollowmere {

class CMainGameLayer;

/** The full-screen dialog on which a notice came, or the map. Later, on another screen, nobody
 *  would know what it means. */
class NoticePage {
public:
    /** Call it in each frame, not with the notice: whoever gives that may close its dialog next. */
    void find(const CMainGameLayer& display);
    bool isLeft(const CMainGameLayer& display) const;

private:
    pane::Weak<pane::Node> dialog_;
    bool isDialog_ = false; // not the map
    bool isFound_ = false;
};

} // namespace Hollowmere
