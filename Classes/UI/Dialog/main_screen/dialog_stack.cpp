/*
 * Keeps the open dialogs of the main screen in a list and derives from it the z order, the visible
 * dialogs, the free areas and the place of the dimming layer. Opening runs through pushUI or
 * replaceUI to put; closing runs through close, which takes out a single entry and shows nothing
 * again. Its callers therefore finish with the update functions further down, once all their
 * closing is done. Each opening and closing also raises changes_, by which a WaitingPlayer notices
 * that the player has moved on.
 */
#include "Classes/UI/Dialog/main_screen/dialog_stack.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "engine/motion_ease.h"
#include "engine/motion_ready.h"
#include "engine/sheet.h"

#include <algorithm>
#include <functional>

namespace Hollowmere {

/** Dialogs use every second z value, so that the dimming layer fits below any of them. */
static constexpr int kLowestZ = 20001, kAboveDialogs = 40001;
// The place counts from 1: the first dialog gets z 20003, the second 20005. The even value below
// each belongs to the dimming layer.
static int zOf(size_t place) {
    return kLowestZ + 2 * int(place);
}

// Does nothing without a change, so a page that is visible already isn't updated again. To force
// an update, hide it first, as close and showAnew do.
static void show(pane::Node& dialog, bool visible) {
    if (dialog.visible() != visible) dialog.setVisible(visible);
}

/** True for a page that consists of windows on a shade, such as the backpack. */
static bool seesThrough(const pane::Node& page) {
    constexpr int kSeeThrough = 595074; // tag of the template
    return page.childByTag(kSeeThrough) != nullptr;
}

/** The name of a page falls until its chains hold it. */
static void dropSignboard(const pane::Node& page) {
    constexpr int kFalls = 1; // tag of the motion
    constexpr float kHeight = 100, kSeconds = 0.25f;
    pane::Node* board = page.childByTag(kSignboard);
    // While the board still falls, its position is not its place of rest. Starting again from
    // there would leave it hanging too high.
    if (!board || board->motionByTag(kFalls)) return;
    const pane::Vec2 place = board->position();
    board->setPosition(place + pane::Vec2{0, kHeight});
    pane::Motion* fall = pane::Ease::create(pane::moveTo(kSeconds, place), pane::ease::backOut);
    fall->setTag(kFalls);
    board->run(fall);
}

// The cast holds only while the stack is the base part of a CMainGameLayer; the protected
// constructor prevents a stack on its own.
CMainGameLayer& DialogStack::display() {
    return static_cast<CMainGameLayer&>(*this);
}

bool DialogStack::isOpen(const pane::Node* dialog) const {
    return std::any_of(open_.begin(), open_.end(),
                       [dialog](const Entry& entry) { return entry.node == dialog; });
}

/** Dialogs that are hidden below a page don't count. */
bool DialogStack::hasOthersThan(std::initializer_list<const pane::Node*> dialogs) const {
    return std::ranges::any_of(open_, [&](const Entry& entry) {
        return entry.node->visible() &&
               std::ranges::find(dialogs, entry.node.get()) == dialogs.end();
    });
}

// Judged by the z value alone, so the dimming layer counts too once it has been placed below a
// window.
bool DialogStack::isDialog(const pane::Node& part) {
    return part.z() >= kLowestZ && part.z() < kAboveDialogs;
}

// Climbs to the direct child of the main screen that holds the control. The result is false for a
// control inside a dialog, and for one that is not on the main screen, where the climb ends at
// null.
bool DialogStack::hasDialogAbove(const pane::Node* control) const {
    const pane::Node* display = static_cast<const CMainGameLayer*>(this);
    while (control && control->parent() != display) control = control->parent();
    return control && !isDialog(*control) && hasOpenDialogs();
}

pane::Node* DialogStack::page() const {
    const auto last = std::find_if(open_.rbegin(), open_.rend(), std::mem_fn(&Entry::fullScreen));
    return last == open_.rend() ? nullptr : last->node.get();
}

// Searches downwards from the entry below `place`, skipping windows and other see-through pages.
// With a map page at 0 and a backpack at 1, a second see-through page at 2 gets the map page. An
// opaque dialog gets null at once.
pane::Node* DialogStack::pageBehind(const pane::Node& dialog, size_t place) const {
    while (seesThrough(dialog) && place-- > 0)
        if (open_[place].fullScreen && !seesThrough(*open_[place].node)) return open_[place].node;
    return nullptr;
}

// Opening

void DialogStack::pushUI(pane::Node* dialog, unsigned corners, bool fullScreen) {
    if (!dialog) return;
    // The entry keeps the corners and the mode it was opened with; the new arguments are not used.
    // isOpen is asked before each closing, because hiding a dialog may close others, and it also
    // ensures that back() exists.
    if (isOpen(dialog)) {
        if (open_.back().node == dialog) return;
        while (isOpen(dialog) && open_.back().node != dialog) closeTop();
        customshowTopmostUI();
        return customShowCorner();
    }
    // The new dialog will get the index open_.size(), so the search begins at the present top. If
    // the result is null, a full-screen dialog hides all the others.
    const pane::Node* behind = pageBehind(*dialog, open_.size());
    if (fullScreen)
        for (const Entry& entry : open_)
            if (entry.node != behind) show(*entry.node, false);
    put(dialog, corners, fullScreen);
}

void DialogStack::replaceUI(pane::Node* dialog, unsigned corners, bool fullScreen) {
    // A dialog that is open already keeps those below it; only those above it are closed.
    if (isOpen(dialog)) return pushUI(dialog, corners, fullScreen);
    if (!dialog) return;
    while (!open_.empty()) closeTop();
    put(dialog, corners, fullScreen);
}

// Expects a dialog that is neither null nor open; the callers check both.
void DialogStack::put(pane::Node* dialog, unsigned corners, bool fullScreen) {
    ++changes_;
    display().landAll(); // otherwise flying buttons would keep the bars above the dialog
    display().dismissArrow();
    // The entry takes hold of the dialog before its old parent lets go of it.
    open_.push_back({dialog, corners, fullScreen});
    dialog->removeFromParent(false);
    display().addChild(dialog, zOf(open_.size()));
    show(*dialog, true);
    SecondTap::rest(); // it may come long after the tap: after a walk, or an answer
    if (fullScreen) dropSignboard(*dialog);
    // A page settles while its light goes on; a window comes closer.
    if (auto* layer = dynamic_cast<CommonLayer*>(dialog))
        layer->come(fullScreen ? Entrance(1.05f, 0.4f) : Entrance(0.92f, 0));
    customShowCorner();
    display().closeScdBtns(!fullScreen);
}

void DialogStack::pushCenterUI(pane::Node* dialog, unsigned corners) {
    pushUI(dialog, corners, false);
    // Null was ignored, and a dialog may close itself when it is shown. In both cases the mark
    // must not go to another entry.
    if (open_.empty() || open_.back().node != dialog) return;
    open_.back().centred = true;
    // pushUI has computed the dimming while the entry was not yet marked as centred, so it is done
    // again.
    dimBelowCentred();
}

void DialogStack::pushFullscreenUI(pane::Node* dialog, unsigned corners) {
    pushUI(dialog, corners, true);
}

void DialogStack::replaceCenterUI(pane::Node* dialog, unsigned corners) {
    while (dialog && !isOpen(dialog) && !open_.empty()) closeTop();
    pushCenterUI(dialog, corners);
}

void DialogStack::replaceFullscreenUI(pane::Node* dialog, unsigned corners) {
    replaceUI(dialog, corners, true);
}

// Closing

void DialogStack::close(size_t place) {
    // This copy keeps the dialog alive after its entry is erased.
    const pane::Own<pane::Node> dialog = open_[place].node;
    // Hidden for a moment, because pages update themselves when they are shown.
    if (pane::Node* behind = pageBehind(*dialog, place)) show(*behind, false);
    // Erased before the dialog is hidden, so that whatever the hiding sets off finds it closed
    // already and can't close it twice.
    open_.erase(open_.begin() + std::ptrdiff_t(place));
    ++changes_;
    show(*dialog, false);
    display().removeExistLayer(dialog);
    if (auto* layer = dynamic_cast<CommonLayer*>(dialog.get())) layer->afterClose();
}

// With A, B and C open, popping B closes C, then B, and A is shown again.
void DialogStack::popTopmostUI(pane::Node* dialog) {
    if (!dialog) return;
    if (!isOpen(dialog)) return show(*dialog, false);
    while (isOpen(dialog)) closeTop();
    customshowTopmostUI();
    customShowCorner();
}

void DialogStack::closeTopmostUI() {
    if (!open_.empty()) closeTop();
    customshowTopmostUI();
    customShowCorner();
}

void DialogStack::closeOnly(pane::Node* dialog) {
    const auto found = std::ranges::find(open_, dialog, [](const Entry& entry) {
        return static_cast<const pane::Node*>(entry.node.get());
    });
    if (found == open_.end()) return;
    close(size_t(found - open_.begin()));
    // Closes the gap in the z values. With three dialogs at 20003, 20005 and 20007, closing the
    // second moves the third to 20005; otherwise the next dialog would get 20007 as well.
    for (size_t i = 0; i < open_.size(); ++i) display().reorderChild(open_[i].node, zOf(i + 1));
    customshowTopmostUI();
    customShowCorner();
}

void DialogStack::closeAllUI(bool close) {
    while (close && !open_.empty()) closeTop();
    customShowCorner();
}

void DialogStack::showAnew() {
    std::vector<pane::Own<pane::Node>> dialogs; // a copy, because hiding a dialog may close others
    for (const Entry& entry : open_) dialogs.push_back(entry.node);
    // Hidden first, because show skips what is visible. Afterwards only the dialogs down to the
    // topmost page come back.
    for (const auto& dialog : dialogs) show(*dialog, false);
    customshowTopmostUI();
    customShowCorner();
}

// After a change

void DialogStack::customshowTopmostUI() {
    // Goes from the top down to the first page and leaves what is below it hidden, except the page
    // behind a see-through one.
    for (size_t i = open_.size(); i-- > 0;) {
        const pane::Own<pane::Node> dialog = open_[i].node;
        show(*dialog, true);
        // It closes itself if there is nothing left to show. That has shown the others.
        if (!isOpen(dialog)) return;
        if (!open_[i].fullScreen) continue;
        if (pane::Node* behind = pageBehind(*dialog, i)) show(*behind, true);
        return;
    }
}

void DialogStack::customShowCorner() {
    corners_ = kAllCorners;
    // An area stays only if each dialog down to the topmost page leaves it free: masks 0110 and
    // 0011 give 0010. Dialogs below that page are hidden and don't count.
    for (size_t i = open_.size(); i-- > 0;) {
        corners_ &= open_[i].corners;
        if (open_[i].fullScreen) break;
    }
    // corners_ keeps the bits of the tool bars for currentCorners; only this call leaves them out.
    display().showCorner(corners_ & ~kBothToolBars, false);
    dimBelowCentred();
}

/** Full-screen dialogs have their own dark background. */
void DialogStack::dimBelowCentred() {
    // Counts from 1, as zOf does; 0 means that neither a centred dialog nor a page is open.
    size_t place = open_.size();
    while (place > 0 && !open_[place - 1].centred && !open_[place - 1].fullScreen) --place;
    const bool dims = place > 0 && open_[place - 1].centred &&
                      open_[place - 1].node->contentSize().width < display().contentSize().width;
    if (!dims) {
        if (dim_) dim_->setVisible(false);
        return;
    }
    constexpr pane::Rgba kDark{8, 12, 16, 185};
    if (!dim_) {
        dim_ = pane::ColorSheet::create(kDark, display().contentSize());
        // Hidden at first, so that the check for visibility below lets the first use fade in too.
        dim_->setVisible(false);
        display().addChild(dim_, 0, kShade);
        // A tap beside the window must not send the hero through the town.
        UIXMLMgr::setTouchFlagsFromString(*dim_, "click;sliding");
    }
    // For place 2 this is 20004: above the first dialog at 20003 and below the window at 20005. A
    // layer that is visible already only moves, without fading in again.
    display().reorderChild(dim_, zOf(place) - 1);
    if (dim_->visible()) return;
    dim_->setVisible(true);
    dim_->setOpacity(0);
    dim_->run(pane::fadeTo(Entrance::kTime, kDark.a))->setTag(kComes);
}

// Late answers

WaitingPlayer::WaitingPlayer(CMainGameLayer* display)
    : display_(display), changes_(display ? display->changes_ : 0) {}

// Any opening or closing since the construction ends the waiting for good, even if the same
// dialogs are open again. A default object has no display and so never waits.
bool WaitingPlayer::waits() const {
    return display_ && display_->running() && display_->changes_ == changes_;
}

} // namespace Hollowmere
