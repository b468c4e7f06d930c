#pragma once

#include "Classes/UI/Controller/long_text_layer.h"

namespace Hollowmere {

/** Information about support for players. */
class SupportLayer : public LongTextLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    void btnSupport(pane::Object*);
};

} // namespace Hollowmere
