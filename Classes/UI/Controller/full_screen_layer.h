#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

/** Base of the dialogs that cover the screen: handles the buttons that all their layouts have. */
class CommonFullScreenFuncLayer : public CommonLayer {
public:
    MenuCallback getMenuSelectorFunc(const char* name) override;
    virtual void btnCloseCallback(pane::Object* sender);
    virtual void btnQuestionCallback(pane::Object* sender);
    /** Shows the way back to whoever waits for the news of this quest; 0: there is none. */
    void offerHandIn(unsigned mission);
    unsigned fulfilled() const { return fulfilled_; }
    void enter() override;

private:
    void handInCallback(pane::Object* sender);

    static const LayoutNeeds kShared, kHandIn, kLeftWindow;
    unsigned fulfilled_ = 0; // the quest
};

} // namespace Hollowmere
