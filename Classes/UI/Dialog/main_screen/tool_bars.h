#pragma once

#include "Classes/UI/Dialog/main_screen/function_bar.h"
#include "Classes/UI/Dialog/main_screen/screen_corners.h"
#include "Classes/unit/Forward.h"

#include <array>
#include <optional>

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen with its function buttons.
 *
 *  They are in two bars that a toggle opens and closes, in a group that is always visible, and in
 *  second bars that open from a button of the first ones. A button is shown only while its function
 *  is open to the hero. */
class ToolBars : public ScreenCorners {
public:
    /** False while a dialog uses the upper edge of the screen. */
    bool showsHeroPanel() const;
    /** Shows the given areas of the main screen and hides the others. `keepBars`: the tool bars
     *  stay as they are. While a new button is flying nothing changes; the call takes effect when
     *  it has arrived. */
    void showCorner(unsigned corners, bool keepBars);
    void showMissedCorner();
    /** Opened bars hide the chat messages. */
    void setFuncBtnOpenOrClose(bool open);
    /** The same, but the chat messages stay. */
    void setFuncBtnOpenOrCloseShowChat(bool open);

    /** Without animation they disappear at once. */
    void closeScdBtns(bool animated);
    /** Closes the bar on top. Returns false when none is open. */
    bool closeTopmostBar();
    void openRewardScdTools(bool open) { openColumn(kRewardButton, open); }
    void openAthleticsScdTools(bool open) { openColumn(kAthleticsButton, open); }

    /** Whether the function of that button is open; false for a tag of no function button. */
    bool isMainBtnValid(int tag);
    /** Highlights the button of the activities, or ends that. */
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
    /** The bar that a button of the main screen opens; null for other buttons. */
    SecondBar* secondBarOf(int mainTag);
    MainFuncBtn* findButton(int tag);
    /** All function buttons, first those of the second bars. */
    std::vector<MainFuncBtn*> allFuncBtns();
    /** What the buttons of open bars cover of the screen. */
    std::vector<pane::Rect> placesInOpenBars();
    /** Moves the functions that are always visible together, to the right. */
    void arrangeFunctions();
    /** Closes the gaps in all open bars. */
    void arrangeBars();
    /** Closes all dialogs, and opens or closes the bar below that button. */
    void openColumn(int mainTag, bool open);

protected:
    ToolBars() = default;
    ~ToolBars() = default;
    void initFuncBtnArea();
    /** Shows the buttons of all functions that are open to the hero. */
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
    CMainGameLayer& display(); // the main screen that contains this part
    void showPanels(unsigned corners, bool barIsOpen);
    void showBars(unsigned corners);
    void showBar(ToolBar& bar, bool open);
    /** At once, together with their toggle. */
    void hideBars();
    void showToggle(bool open);
    void toggleRow(pane::Object* button);

    struct MissedCorner {
        unsigned corners;
        bool keepBars;
    };

    ToolBar toolBar_, sideBar_;
    bool isUnfolded_ = false; // as the toggle shows it
    std::optional<MissedCorner> missedCorner_;
    std::vector<pane::Vec2> functionPlaces_; // positions in the layout, without the home's button
    std::array<SecondBar, 8> secondBars_;
};

} // namespace Hollowmere
