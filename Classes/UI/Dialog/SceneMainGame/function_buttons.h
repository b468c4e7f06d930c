#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "engine/node.h"

#include <cstdint>

namespace Hollowmere {

class CMainGameLayer;
enum HomeFuncClassify : int32_t;

/** The part of the main screen that shows the player new functions: their buttons fly to their
 *  places, and an arrow points at them. */
class FunctionButtons {
public:
    /** The home offers something new. */
    void onHomeFuncOpend(HomeFuncClassify function);
    /** Shows the player where the button of that tag is: opens its bar, lets it blink and points at
     *  it. */
    void DelayFunctionCallback(int tag);

    // For the other parts
    /** Where the arrow was to point next is out of sight. */
    void forgetArrowTarget() { arrowTarget_ = nullptr; }
    /** A dialog covers what it points at, unless it shows the way to a function. */
    void dismissArrow();

protected:
    FunctionButtons() = default;
    ~FunctionButtons() = default;

private:
    CMainGameLayer& display(); // of which this is a part

    pane::Weak<pane::Node> arrowTarget_;
};

} // namespace Hollowmere
