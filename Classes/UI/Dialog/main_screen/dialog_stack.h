#pragma once

#include "Classes/UI/Dialog/main_screen/screen_corners.h"
#include "engine/node.h"

#include <vector>

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen that keeps the open dialogs, one above the other.
 *
 * A dialog that covers the screen hides those below it. Closing one closes all above it and shows
 * those below again. After each change the stack works out which areas of the main screen stay in
 * view: those that all visible dialogs leave. A dialog in the middle stands out: all below it is
 * dimmed. */
class DialogStack : public ScreenCorners {
public:
    // Null is ignored. For a dialog that is open already, all above it closes.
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
    /** Closes the dialog alone: those above it stay. */
    void closeOnly(pane::Node* dialog);
    /** With false only the areas of the main screen are worked out anew. */
    void closeAllUI(bool close);

    /** Hides what is in view and shows it again, which brings it up to date. */
    void showAnew();

    bool hasOpenDialogs() const { return !open_.empty(); }
    /** What all visible dialogs leave in view. */
    unsigned currentCorners() const { return corners_; }

protected:
    DialogStack() = default;
    ~DialogStack() = default;

private:
    friend class WaitingPlayer;
    struct Entry {
        pane::Own<pane::Node> node;
        unsigned corners;
        bool fullScreen;
        bool centred = false;
    };

    CMainGameLayer& display(); // of which this is a part
    void put(pane::Node* dialog, unsigned corners, bool fullScreen);
    bool isOpen(const pane::Node* dialog) const;
    void close(size_t place);
    void closeTop() { close(open_.size() - 1); }
    void customshowTopmostUI();
    void customShowCorner();
    void dimBelowCentred();

    std::vector<Entry> open_; // the lowest first
    pane::Own<pane::Node> dim_;
    unsigned changes_ = 0; // opened and closed so far
    unsigned corners_ = kAllCorners;
};

/** A player who has asked for a dialog that must wait for an answer, from a server or a download.
 * He waits as long as he opens and closes nothing else, and stays on the main screen. Who gets the
 *  answer asks first, so that it opens nothing in the way of somebody who has moved on. */
class WaitingPlayer {
public:
    /** Nobody. */
    WaitingPlayer() = default;
    explicit WaitingPlayer(CMainGameLayer* display);
    bool waits() const;

private:
    pane::Weak<CMainGameLayer> display_;
    unsigned changes_ = 0;
};

} // namespace Hollowmere
