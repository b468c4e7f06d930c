#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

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
 *         .callback("btnChat", &TopListBtn::btnTalk); */
class PlayerActions : public CommonLayer {
public:
    const pyx_singlebyte::XString& player() const { return player_; }
    void setPlayer(const pyx_singlebyte::XString& name) { player_ = name; }
    /** Hangs it onto a row of a list, `x` points from its left edge, and shows it; takes it off
     *  again when it hangs there already. Who made it keeps it while it hangs nowhere. */
    void toggleOn(pane::Node& row, const pyx_singlebyte::XString& name, float x);
    void takeOff();
    void keyBack() override { takeOff(); }

protected:
    void btnLook(pane::Object*);
    void btnTalk(pane::Object*);
    void btnBefriend(pane::Object*);
    void btnBlock(pane::Object*);

private:
    pyx_singlebyte::XString player_;
};

} // namespace Hollowmere
