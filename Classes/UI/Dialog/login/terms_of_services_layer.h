#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

class CommonScrollLayer;
class CTTFLabel;

/** The terms of service, as long as they are, in a window that scrolls. */
class TermsOfServicesLayer : public CommonLayer {
public:
    static TermsOfServicesLayer* create(pane::Node* parent);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { setVisible(false); }

private:
    static const LayoutNeeds kNeeds;

    void btnClose(pane::Object*) { setVisible(false); }

    CommonScrollLayer* scroll_ = nullptr;
    CTTFLabel* text_ = nullptr;
};

} // namespace Hollowmere
