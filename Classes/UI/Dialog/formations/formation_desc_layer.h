#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

class CommonScrollLayer;
class CTTFLabel;

/** Explains over the dialog what a formation is. */
class CFormationDescLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

private:
    void btnClose(pane::Object*) { setVisible(false); }

    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<CTTFLabel> text_;
};

} // namespace Hollowmere
