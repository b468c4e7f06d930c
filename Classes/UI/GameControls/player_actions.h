#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

class CTTFLabel;

// Actions with another player, given by name. An empty name is ignored; the server's answers open
// or change dialogs.

void lookAtPlayer(const pyx_singlebyte::XString& name);
void talkToPlayer(const pyx_singlebyte::XString& name);
/** If he is already a friend, or the list is full, tells the player. */
void befriendPlayer(const pyx_singlebyte::XString& name);
/** Puts the player on the black list. */
void blockPlayer(const pyx_singlebyte::XString& name);

/** Places buttons for a player on his card, with one plate behind them: in two columns below his
 * name, or in a row beside a low card. Entries may be null; the first one must be drawn before
 * the others. Returns the area of the plate in the world. */
pane::Rect placeActions(const pane::Node& card, const pyx_singlebyte::XString& name,
                        const std::array<pane::Node*, 4>& buttons);
/** Lets the buttons appear one after the other. */
void popIn(const std::vector<pane::Node*>& buttons);

/** Base of the small bars with such buttons, which open beside a player in a list.
 *
 * The dialog's own bar names its layout, whose buttons are `action_…` templates, and their
 * callbacks:
 *
 *     const LayoutNeeds TopListBtn::kNeeds = NeedsOf<TopListBtn>("ui/config/...xml")
 *         .callback("btnInfo", &TopListBtn::btnLook)
 *         .callback("btnChat", &TopListBtn::btnTalk);
 *
 * The dialog retains the bar and opens it with `toggleOn` or `openOver`. An open bar is a child
 * of the dialog and not of the list, which would clip it. A press elsewhere and the back key close
 * it. */
class PlayerActions : public CommonLayer {
public:
    const pyx_singlebyte::XString& player() const { return player_; }
    /** Opens the bar below a row of a list (near the lower edge above it), `x` points from its left
     *  edge, or closes it if it is open there. The dialog that created the bar retains it while it
     *  is closed. */
    void toggleOn(pane::Node& row, const pyx_singlebyte::XString& name, float x);
    /** The same with the buttons on a card, as in `placeActions`. */
    void openOver(pane::Node& head, const pyx_singlebyte::XString& name,
                  const std::array<pane::Node*, 4>& buttons);
    void takeOff();
    void keyBack() override { takeOff(); }
    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void exit() override;

protected:
    // Each of these closes the bar.
    void btnLook(pane::Object*);
    void btnTalk(pane::Object*);
    void btnBefriend(pane::Object*);

    pane::Weak<CTTFLabel> name_; // shows the player's name, if the bar has this label

private:
    /** Returns false when the bar was open there. */
    bool open(pane::Node& owner, const pyx_singlebyte::XString& name);

    pane::Weak<pane::Node> owner_;
    pyx_singlebyte::XString player_;
};

} // namespace Hollowmere
