#pragma once

#include "Classes/UI/Dialog/main_screen/function_bar.h"
#include "Classes/UI/Dialog/main_screen/screen_corners.h"
#include "Classes/unit/Forward.h"

#include <array>
#include <optional>

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen that has its function buttons.
 *
 * They stand in two bars that a toggle opens and closes, in a group that is always there, and in
 * second bars that a button of the first opens. A button is only shown while its function is open
 * to the hero. */
class ToolBars : public ScreenCorners {
public:
    /** Shows the areas of the main screen that are left in view and hides the others. `keepBars`:
     *  the tool bars stay as they are. While a new button flies to its place nothing changes;
     *  what was asked for meanwhile comes when it has landed. */
    void showCorner(unsigned corners, bool keepBars);
    void showMissedCorner();
    /** Opened bars take the room of the talk. */
    void setFuncBtnOpenOrClose(bool open);
    /** The same beside the talk. */
    void setFuncBtnOpenOrCloseShowChat(bool open);

    /** Without animation they are gone at once. */
    void closeScdBtns(bool animated);
    /** Closes the bar that lies on top. False when none is open. */
    bool closeTopmostBar();
    void openRewardScdTools(bool open) { openColumn(kRewardButton, open); }
    void openAthleticsScdTools(bool open) { openColumn(kAthleticsButton, open); }

    /** Whether the function of that button is open; false for what is no function button. */
    bool isMainBtnValid(int tag);
    /** Lets the button of the activities call for attention, or not. */
    void setActivityBagAni(bool on);

    // For the other parts
    enum ButtonTag { // those that open bars
        kRewardButton = 4251,
        kAthleticsButton = 4253,
        kTipsButton = 4254,
        kToggleButton = 4600,
        kTreasuresButton = 4614,
        kSoulsButton = 4617,
        kPeopleButton = 4618,
    };
    ToolBar& toolBar() { return toolBar_; }
    ToolBar& sideBar() { return sideBar_; }
    /** The bar that a button of the main screen opens; null for the others. */
    SecondBar* secondBarOf(int mainTag);
    MainFuncBtn* findButton(int tag);
    /** All of them, those of the second bars first. */
    std::vector<MainFuncBtn*> allFuncBtns();
    /** Moves the functions that are always in view together, to the right. */
    void arrangeFunctions();
    /** Closes the gaps in all bars that are open. */
    void arrangeBars();
    /** Closes all dialogs and opens a bar below its button, or closes it. */
    void openColumn(int mainTag, bool open);

protected:
    ToolBars() = default;
    ~ToolBars() = default;
    void initFuncBtnArea();
    /** Shows what is open to the hero. */
    void setMainBtnValid(const QVHeroUnit& hero);

    // Callbacks
    void btnToggle(pane::Object*);
    void btnEquipCallback(pane::Object* button) { toggleRow(button); }
    void btnSocialCallback(pane::Object* button) { toggleRow(button); }
    void btnGhostCallback(pane::Object* button);
    void btnRewardCallback(pane::Object*);
    void btnAthleticsCallback(pane::Object*);

    pane::Weak<pane::Node> toggle_, toolBarNode_, sideBarNode_, heroPanel_, functions_, soulMark_;
    pane::Weak<MainFuncBtn> homeButton_;

private:
    CMainGameLayer& display(); // of which this is a part
    void showToggle(bool open);
    void toggleRow(pane::Object* button);

    struct MissedCorner {
        unsigned corners;
        bool keepBars;
    };

    ToolBar toolBar_, sideBar_;
    std::optional<MissedCorner> missedCorner_;
    std::vector<pane::Vec2> functionPlaces_; // of the layout, without the home's
    std::array<SecondBar, 8> secondBars_;
};

} // namespace Hollowmere
