#pragma once

#include "Classes/UI/Controller/long_text_layer.h"

namespace Hollowmere {

/** The terms of service in a scrolling window. */
class TermsOfServicesLayer : public LongTextLayer {
public:
    static const LayoutNeeds kNeeds;
    static TermsOfServicesLayer* create(pane::Node* parent);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
};

} // namespace Hollowmere
