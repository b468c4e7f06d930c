#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "Classes/UI/Controller/ui_tag.h"
#include "engine/sheet.h"

namespace Hollowmere {

/** Base of every dialog.
 *
 * A dialog names the parts and callbacks that it expects of its layout in a LayoutNeeds table and
 * answers it from `needs`. Its parts are then bound before `initAfterCreate` runs, and its
 * callbacks are found. It takes no touches itself: the layout's first child is the backdrop that
 * does. */
class CommonLayer : public pane::ColorSheet, public UITagProtocol, public LayoutOwner {
public:
    CommonLayer();
    static CommonLayer* create() { return pane::pooled<CommonLayer>(); }

    /** Runs once the layer and its children are built. False ends the creation. */
    virtual bool initAfterCreate() { return true; }
    virtual void afterClose() {}
    /** Does what the dialog's close button does; without one the dialog closes. Only dialogs with
     *  `keyback` in their layout hear the key. */
    void keyBack() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    bool m_bReleaseOnClose = true; // else the dialog stack keeps it, hidden, for the next time
    int m_nNewbieGuideId = 57;     // row of the newbie-guide table
};

} // namespace Hollowmere
