#pragma once

#include "Classes/UI/Dialog/main_screen/screen_corners.h"
#include "engine/node.h"

#include <initializer_list>
#include <vector>

namespace pane {
class ColorSheet;
}

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen that keeps the open dialogs, one above the other.
 *
 * A dialog that covers the screen hides those below it. If it consists of windows on a shade, such
 * as the backpack, the last page stays visible behind them. Closing a dialog closes all above it
 * and shows those below again. After each change the stack computes which areas of the main screen
 * stay visible: those that all visible dialogs leave free. Everything below a dialog in the middle
 * of the screen is dimmed. */
class DialogStack : public ScreenCorners {
public:
    // Null is ignored. If the dialog is already open, all dialogs above it are closed.
    void pushUI(pane::Node* dialog, unsigned corners, bool fullScreen);
    void pushCenterUI(pane::Node* dialog, unsigned corners = kDefaultCorners);
    void pushFullscreenUI(pane::Node* dialog, unsigned corners);
    /** Closes all other dialogs first. */
    void replaceUI(pane::Node* dialog, unsigned corners, bool fullScreen);
    void replaceCenterUI(pane::Node* dialog, unsigned corners = kDefaultCorners);
    void replaceFullscreenUI(pane::Node* dialog, unsigned corners);

    /** Closes the dialog and all above it; a dialog that is not open is only hidden. */
    void popTopmostUI(pane::Node* dialog);
    void closeTopmostUI();
    /** Closes only this dialog: those above it stay. */
    void closeOnly(pane::Node* dialog);
    /** With false, only updates the visible areas of the main screen. */
    void closeAllUI(bool close);

    /** Hides and shows the visible dialogs, which updates them. */
    void showAnew();

    bool hasOpenDialogs() const { return !open_.empty(); }
    /** Whether a dialog is open that is not one of these. */
    bool hasOthersThan(std::initializer_list<const pane::Node*> dialogs) const;
    /** Whether this part of the main screen is a dialog, even if it is closed now. */
    static bool isDialog(const pane::Node& part);
    /** Whether a dialog is open above a control that belongs to the main screen itself. */
    bool hasDialogAbove(const pane::Node* control) const;
    /** The dialog that covers the screen; null on the map, also below smaller dialogs. */
    pane::Node* page() const;
    /** The areas of the main screen that all visible dialogs leave visible. */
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

    CMainGameLayer& display(); // the main screen that contains this part
    void put(pane::Node* dialog, unsigned corners, bool fullScreen);
    bool isOpen(const pane::Node* dialog) const;
    /** The page that stays visible behind a dialog at this place; null if there is none. */
    pane::Node* pageBehind(const pane::Node& dialog, size_t place) const;
    void close(size_t place);
    void closeTop() { close(open_.size() - 1); }
    void customshowTopmostUI();
    void customShowCorner();
    void dimBelowCentred();

    std::vector<Entry> open_; // the lowest first
    pane::Weak<pane::ColorSheet> dim_;
    unsigned changes_ = 0; // number of changes so far
    unsigned corners_ = kAllCorners;
};

/** A player who waits for a dialog that needs an answer of a server or a download. He waits as long
 *  as he stays on the main screen and neither opens nor closes another dialog. Code that receives
 *  the answer checks this first, so that no dialog opens unexpectedly. */
class WaitingPlayer {
public:
    /** An object for which no player waits. */
    WaitingPlayer() = default;
    explicit WaitingPlayer(CMainGameLayer* display);
    bool waits() const;

private:
    pane::Weak<CMainGameLayer> display_;
    unsigned changes_ = 0;
};

} // namespace Hollowmere
