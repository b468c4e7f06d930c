#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

class CTTFLabel;

// What can be done with another player, by name. Nothing happens for an empty name; what the server
// answers opens or changes the dialogs.

void lookAtPlayer(const pyx_singlebyte::XString& name);
void talkToPlayer(const pyx_singlebyte::XString& name);
/** Tells why not when he is a friend already, or there are too many. */
void befriendPlayer(const pyx_singlebyte::XString& name);
/** Puts the player on the black list. */
void blockPlayer(const pyx_singlebyte::XString& name);

/** Shows buttons around a picture in another part of the same dialog: above it, to its right, to
 *  its left and below. Places may be empty. */
void spreadAround(const pane::Node& picture, const std::array<pane::Node*, 4>& buttons);
/** Lets buttons jump into view, one after the other. */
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
 * Its dialog keeps it and opens it with `toggleOn` or `openAround`. While it is open it lies over
 * the dialog, so that no list cuts it off; a press elsewhere and the back key take it away. */
class PlayerActions : public CommonLayer {
public:
    const pyx_singlebyte::XString& player() const { return player_; }
    /** Opens it on a row of a list, `x` points from its left edge; when it is open there already,
     *  takes it off. Who made it keeps it while it is not open. */
    void toggleOn(pane::Node& row, const pyx_singlebyte::XString& name, float x);
    /** The same with its buttons spread around somebody's head, as `spreadAround` takes them. */
    void openAround(pane::Node& head, const pyx_singlebyte::XString& name,
                    const std::array<pane::Node*, 4>& buttons);
    void takeOff();
    void keyBack() override { takeOff(); }
    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void exit() override;

protected:
    // Each takes the bar away.
    void btnLook(pane::Object*);
    void btnTalk(pane::Object*);
    void btnBefriend(pane::Object*);

    pane::Weak<CTTFLabel> name_; // where a bar tells whom it is about

private:
    /** False when it was open there. */
    bool open(pane::Node& owner, const pyx_singlebyte::XString& name);

    pane::Weak<pane::Node> owner_;
    pyx_singlebyte::XString player_;
};

} // namespace Hollowmere
