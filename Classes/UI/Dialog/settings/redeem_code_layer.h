#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "engine/menu.h"

namespace Hollowmere {

class CTextField;

/** Takes a gift code; the server decides what it gives, and tells it as any other gift. */
class RedeemCodeLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void btnCloseCallback(pane::Object* sender) override;

private:
    void Confirm(pane::Object*);
    void Paste(pane::Object*);

    pane::Weak<CTextField> code_;
    pane::Weak<pane::MenuItem> confirm_;
};

} // namespace Hollowmere
