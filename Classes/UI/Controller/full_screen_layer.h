#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

/** Base of the dialogs that cover the screen: handles the close and the help button that all their
 *  layouts have. */
class CommonFullScreenFuncLayer : public CommonLayer {
public:
    MenuCallback getMenuSelectorFunc(const char* name) override;
    virtual void btnCloseCallback(pane::Object* sender);
    virtual void btnQuestionCallback(pane::Object* sender);

private:
    static const LayoutNeeds kShared, kLeftWindow;
};

} // namespace Hollowmere
