#pragma once

#include "engine/node.h"

#include <vector>

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen that keeps the open dialogs, one above the other.
 *
 * A dialog that covers the screen hides those below it. Closing one closes all above it and shows
 * those below again. After each change the stack works out which areas of the main screen stay in
 * view: those that all visible dialogs leave. */
class DialogStack {
public:
    /** The areas, each with its bit. A tool bar with a bit may be opened by its toggle while the
     *  dialog is there; it never opens by itself. */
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
    };
    static constexpr unsigned kBothToolBars = kToolBar | kSideToolBar;
    static constexpr unsigned kTools = kToolBar | kToolToggle;
    static constexpr unsigned kChatAndTools = kChat | kTools;
    static constexpr unsigned kPanels = kHeroPanel | kFunctions | kHomeFunction;
    static constexpr unsigned kAllCorners = ~0u;
    /** Those of a dialog in the middle of the screen. */
    static constexpr unsigned kDefaultCorners = ~unsigned(kTargetRole | kMissionTracker);

    // Null and a dialog that is open already are ignored.
    void pushUI(pane::Node* dialog, unsigned corners, bool fullScreen);
    void pushCenterUI(pane::Node* dialog, unsigned corners = kDefaultCorners);
    void pushFullscreenUI(pane::Node* dialog, unsigned corners);
    /** The same after closing all others. */
    void replaceUI(pane::Node* dialog, unsigned corners, bool fullScreen);
    void replaceCenterUI(pane::Node* dialog, unsigned corners = kDefaultCorners);
    void replaceFullscreenUI(pane::Node* dialog, unsigned corners);

    /** Closes the dialog and all above it; one that is not open is only hidden. */
    void popTopmostUI(pane::Node* dialog);
    void closeTopmostUI();
    /** With false only the areas of the main screen are worked out anew. */
    void closeAllUI(bool close);
    /** Clears the view of the map, when the player selects somebody there. */
    void CloseOtherUI();

    bool isOpen(const pane::Node* dialog) const;
    bool hasOpenDialogs() const { return !open_.empty(); }
    /** What all visible dialogs leave in view. */
    unsigned currentCorners() const { return corners_; }

protected:
    DialogStack() = default;
    ~DialogStack() = default;

private:
    struct Entry {
        pane::Own<pane::Node> node;
        unsigned corners;
        bool fullScreen;
    };

    CMainGameLayer& display(); // of which this is a part
    void put(pane::Node* dialog, unsigned corners, bool fullScreen);
    void closeTop();
    void customshowTopmostUI();
    void customShowCorner();

    std::vector<Entry> open_; // the lowest first
    unsigned corners_ = kAllCorners;
};

} // namespace Hollowmere
