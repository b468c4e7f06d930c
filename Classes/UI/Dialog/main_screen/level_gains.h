#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/unit/Forward.h"

#include <array>

namespace Hollowmere {

class CTTFLabel;

/** What a new level has given to the hero: life and fight power, before and after. It removes
 *  itself. */
class LevelGains : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    /** Called while the hero still has the statistics of the old level. They are updated at the end
     *  of the frame. */
    static void showIn(pane::Node& node, const QVHeroUnit& hero);

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    static constexpr size_t kLines = 2;
    using Numbers = std::array<int, kLines>;

    static Numbers of(const QVHeroUnit& hero);
    void showRisen(float);

    Numbers before_{};
    std::array<pane::Weak<CTTFLabel>, kLines> old_, new_;
};

} // namespace Hollowmere
