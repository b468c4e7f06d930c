#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "framework/xstring.h"

#include <array>

namespace Hollowmere {

/** Base of full-screen dialogs in which a player can be selected.
 *
 *  Buttons with the possible actions appear in front of his card, until the next press
 *  outside them. The dialog's table uses `.with(kPlayerMenu)` and adds the buttons. */
class PlayerMenuLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kPlayerMenu;

    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void exit() override;

protected:
    /** From the left; entries may be null. */
    virtual std::array<pane::Node*, 4> menuButtons() const = 0;
    void choosePlayer(const pyx_singlebyte::XString& name, const pane::Node& card);
    /** Ends the selection. */
    virtual void CancelSelect();

    void btnInfo(pane::Object*);
    void btnChat(pane::Object*);
    void btnAddFriend(pane::Object*);

private:
    pyx_singlebyte::XString chosen_;
};

} // namespace Hollowmere
