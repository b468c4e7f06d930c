#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "engine/menu.h"

namespace Hollowmere {

class CTextField;

/** The input of a gift code. The server decides about the gift and sends it like any other; it is
 *  presented on a card, and the dialog closes. */
class RedeemCodeLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void btnCloseCallback(pane::Object* sender) override;

private:
    void Confirm(pane::Object*);
    void Paste(pane::Object*);
    void closeWhenGiven(float);
    void endAnswer();

    pane::Weak<CTextField> code_;
    pane::Weak<pane::MenuItem> confirm_;
};

} // namespace Hollowmere
