#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

namespace Hollowmere {

// Actions with another player, given by name. An empty name is ignored; the server's answers open
// or change dialogs.

void lookAtPlayer(const pyx_singlebyte::XString& name);
void talkToPlayer(const pyx_singlebyte::XString& name);
bool isFriend(const pyx_singlebyte::XString& name);
/** If he is already a friend, or the list is full, tells the player. */
void befriendPlayer(const pyx_singlebyte::XString& name);
/** Puts the player on the black list. If he is a friend, which ends by this, it asks first. */
void blockPlayer(const pyx_singlebyte::XString& name);

/** Base of the small bars with such buttons, which open beside a player in a list.
 *
 * The dialog's own bar names its layout, whose buttons are `action_…` templates, and their
 * callbacks:
 *
 *     const LayoutNeeds TopListBtn::kNeeds = NeedsOf<TopListBtn>("ui/config/...xml")
 *         .callback("btnInfo", &TopListBtn::btnLook)
 *         .callback("btnChat", &TopListBtn::btnTalk);
 *
 * The dialog retains the bar and opens it with `openBeside`. An open bar is a child
 * of the dialog and not of the list, which would clip it. A press elsewhere, a slide and the back
 * key close it, and so does a move of the player's row, but not of his text. */
class PlayerActions : public CommonLayer {
public:
    const pyx_singlebyte::XString& player() const { return player_; }
    /** Opens the bar beside a card or row, which gets a frame, or closes it if it is open there.
     *  For a text it opens below the last line, without a frame. The dialog that created the bar
     *  retains it while it is closed. */
    void openBeside(pane::Node& owner, const pyx_singlebyte::XString& name,
                    const pane::Node* lastLine = nullptr);
    void takeOff();
    /** Takes off the bar that was opened last, because a list scrolls. */
    static void closeOpen();
    void keyBack() override { takeOff(); }
    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void exit() override;
    void update(float) override;

protected:
    // Each of these closes the bar.
    void btnLook(pane::Object*);
    void btnTalk(pane::Object*);
    void btnBefriend(pane::Object*);

private:
    /** Returns false when the bar was open there. */
    bool open(pane::Node& owner, const pyx_singlebyte::XString& name);

    pane::Weak<pane::Node> owner_;
    pane::Vec2 place_; // of the owner in the dialog
    pyx_singlebyte::XString player_;
    static inline pane::Weak<PlayerActions> open_;
};

} // namespace Hollowmere
