#pragma once

#include "Classes/UI/Controller/long_text_layer.h"
#include "Classes/UI/GameControls/standing_figure.h"

#include <array>

namespace Hollowmere {

/** A window that explains formations, with figures that show how to arrange them. */
class CFormationDescLayer : public LongTextLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

private:
    pane::Weak<pane::Node> joins_, hero_, changesPlaces_, leaves_;
    std::array<StandingFigure, 4> figures_;
};

} // namespace Hollowmere
