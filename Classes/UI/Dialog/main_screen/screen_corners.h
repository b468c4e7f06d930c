#pragma once

namespace Hollowmere {

/** The areas of the main screen that a dialog may leave in view. */
struct ScreenCorners {
    /** A tool bar with a bit may be opened by its toggle while the dialog is there; it never opens
     *  by itself. */
    enum Corner : unsigned {
        kNoCorner = 0,
        kChat = 1 << 1,
        kToolBar = 1 << 2,
        kToolToggle = 1 << 3,
        kTargetRole = 1 << 4, // comes and goes with whom the player selects
        kSideToolBar = 1 << 5,
        kMissionTracker = 1 << 6,
        kHeroPanel = 1 << 7,
        kFunctions = 1 << 8,
        kHomeFunction = 1 << 9,
        kTimers = 1 << 10, // of what is being built at home

        kBothToolBars = kToolBar | kSideToolBar,
        kTools = kToolBar | kToolToggle,
        kChatAndTools = kChat | kTools,
        kPanels = kHeroPanel | kFunctions | kHomeFunction,
        kAllCorners = ~0u,
        /** Those of a dialog in the middle of the screen. */
        kDefaultCorners = kAllCorners & ~(kTargetRole | kMissionTracker),
    };
};

} // namespace Hollowmere
