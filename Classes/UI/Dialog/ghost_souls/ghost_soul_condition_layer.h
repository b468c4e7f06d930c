#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"

#include <array>

namespace Hollowmere {

class CTTFLabel;

/** The conditions and bonuses for the souls of a group. */
class GhostSoulConditionLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void UpdateConditionInfo(unsigned group, unsigned unit);

private:
    std::array<pane::Weak<CTTFLabel>, 5> tiers_;
    std::array<pane::Weak<pane::Node>, 5> ticks_;
    pane::Weak<CTTFLabel> now_;
};

} // namespace Hollowmere
