#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

class CommonGrid;

/** Base of full-screen dialogs in which a player can be selected.
 *
 *  Buttons with the possible actions appear beside his card, which is marked. A tap on another card
 *  moves them there, one elsewhere only closes them. The dialog's table uses `.with(kPlayerMenu)`
 *  and adds the buttons. */
class PlayerMenuLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kPlayerMenu;

    /** Closes the open buttons first, like a tap beside them. */
    void keyBack() override;
    void exit() override;

protected:
    /** From the left; entries may be null. */
    virtual std::array<pane::Node*, 4> menuButtons() const = 0;
    /** The grid or grids with the cards; entries may be null. */
    virtual std::array<CommonGrid*, 2> cardGrids() const = 0;
    void choosePlayer(const pyx_singlebyte::XString& name, pane::Node& card);
    /** Ends the selection. */
    virtual void CancelSelect();

    void btnInfo(pane::Object*);
    void btnChat(pane::Object*);
    void btnAddFriend(pane::Object*);

private:
    bool isOnOtherCard(pane::Vec2 world) const;

    pyx_singlebyte::XString chosen_;
    pane::Weak<pane::Node> card_, shield_;
    pane::Rect plate_; // of the buttons, on the screen
};

} // namespace Hollowmere
