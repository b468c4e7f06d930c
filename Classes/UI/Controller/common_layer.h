#pragma once

#include "Classes/UI/Controller/callback_node.h"
#include "Classes/UI/Controller/entrance.h"
#include "Classes/UI/Controller/ui_tag.h"
#include "engine/sheet.h"

namespace Hollowmere {

/** Base of all dialogs.
 *
 *  A dialog lists the parts and callbacks that it expects of its layout in a LayoutNeeds table and
 *  returns the table from `needs`. Its parts are then bound before `initAfterCreate` is called, and
 *  its callbacks are found. It takes no touches itself: the layout's first child is the backdrop
 *  that does. */
class CommonLayer : public pane::ColorSheet, public UITagProtocol, public LayoutOwner {
public:
    CommonLayer();
    static CommonLayer* create() { return pane::pooled<CommonLayer>(); }

    /** Called when the layer and its children are built. False cancels the creation. */
    virtual bool initAfterCreate() { return true; }
    /** Called after the main screen has closed it as a dialog. */
    virtual void afterClose() {}
    /** Calls the close button's callback; without a close button the dialog closes. Only dialogs
     *  with `keyback` in their layout receive the key. */
    void keyBack() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    void come(const Entrance& entrance);
    void visit() override;

    bool m_bReleaseOnClose = true; // false: the dialog stack keeps it, hidden, for the next time
    int m_nNewbieGuideId = 57;     // row of the newbie-guide table

private:
    void goOnComing(float seconds);

    Entrance entrance_;
};

} // namespace Hollowmere
