#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"

#include <array>

namespace Hollowmere {

class CTTFLabel;
class IconValueCtl;

/** Offers to share a victory with others, and shows the award for that. */
class ShareConfirmLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void SetShareContent(const char* text);

private:
    void btnCallback(pane::Object* button);

    pane::Weak<CTTFLabel> text_;
    std::array<pane::Weak<IconValueCtl>, 2> awards_;
};

} // namespace Hollowmere
