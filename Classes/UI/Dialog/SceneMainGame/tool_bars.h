#pragma once

#include "Classes/UI/Dialog/SceneMainGame/screen_corners.h"
#include "Classes/UI/GameControls/Forward.h"
#include "engine/node.h"

#include <vector>

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen that has its function buttons.
 *
 * They stand in two bars that a toggle opens and closes, in groups that are always there, and in
 * second bars that one button of the first opens. A button is only shown while its function is
 * open to the hero. */
class ToolBars : public ScreenCorners {
public:
    /** Shows the areas of the main screen that are left in view and hides
     *  the others. `keepBars`: the tool bars stay as they are. */
    void showCorner(unsigned corners, bool keepBars);
    void setFuncBtnOpenOrClose(bool open);
    /** Closed bars make room for the talk. */
    void setFuncBtnOpenOrCloseShowChat(bool open);

    /** Without animation they are gone at once. */
    void closeScdBtns(bool animated);
    void openRewardScdTools(bool open);
    void openAthleticsScdTools(bool open);

    /** Whether the function of that button is open; false for what is no function button. */
    bool isMainBtnValid(int tag);
    /** Lets the button of the activity bag call for attention, or not. */
    void setActivityBagAni(bool on);

protected:
    ToolBars() = default;
    ~ToolBars() = default;

private:
    CMainGameLayer& display(); // of which this is a part
};

} // namespace Hollowmere
