#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"

#include <array>

namespace Hollowmere {

class CTTFLabel;

/** What the souls of a group have to reach together, and what they gain by it. */
class GhostSoulConditionLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void UpdateConditionInfo(unsigned group, unsigned unit);

private:
    std::array<pane::Weak<CTTFLabel>, 5> tiers_;
    pane::Weak<CTTFLabel> now_;
};

} // namespace Hollowmere
