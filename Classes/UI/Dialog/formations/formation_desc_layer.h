#pragma once

#include "Classes/UI/Controller/long_text_layer.h"

namespace Hollowmere {

/** A window that explains formations. */
class CFormationDescLayer : public LongTextLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

} // namespace Hollowmere
