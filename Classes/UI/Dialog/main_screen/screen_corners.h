#pragma once

namespace Hollowmere {

/** The areas of the main screen that can stay visible beside a dialog. */
struct ScreenCorners {
    /** If the bit of a tool bar is set, the player can open it with its toggle while the dialog is
     *  open; it never opens by itself. */
    enum Corner : unsigned {
        kNoCorner = 0,
        kChat = 1 << 1,
        kToolBar = 1 << 2,
        kToolToggle = 1 << 3,
        kTargetRole = 1 << 4, // visible while a unit is selected
        kSideToolBar = 1 << 5,
        kMissionTracker = 1 << 6,
        kHeroPanel = 1 << 7,
        kFunctions = 1 << 8,
        kHomeFunction = 1 << 9,
        kTimers = 1 << 10, // timers of the home

        kBothToolBars = kToolBar | kSideToolBar,
        kTools = kToolBar | kToolToggle,
        kChatAndTools = kChat | kTools,
        kPanels = kHeroPanel | kFunctions | kHomeFunction,
        kAllCorners = ~0u,
        /** The areas that stay visible beside a dialog in the middle of the screen. */
        kDefaultCorners = kAllCorners & ~(kTargetRole | kMissionTracker),
    };
};

} // namespace Hollowmere
