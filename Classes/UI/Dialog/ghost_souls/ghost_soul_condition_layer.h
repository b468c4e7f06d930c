#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Dialog/ghost_souls/soul_group_cell.h"

#include <array>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CTTFLabel;

/** The conditions and bonuses for the souls of a group. */
class GhostSoulConditionLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void UpdateConditionInfo(unsigned group, unsigned unit);

private:
    std::array<pane::Weak<CTTFLabel>, 5> tiers_; // in words; only one of them is shown
    std::array<pane::Weak<pane::Node>, 5> steps_, reached_;
    SoulSpirits spirits_;
    pane::Weak<CTTFLabel> now_;
};

} // namespace Hollowmere
