#pragma once

#include "Classes/UI/Controller/long_text_layer.h"

namespace Hollowmere {

/** Explains over the dialog what a formation is. */
class CFormationDescLayer : public LongTextLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
};

} // namespace Hollowmere
