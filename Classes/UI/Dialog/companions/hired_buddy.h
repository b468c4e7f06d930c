#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace Hollowmere {

class CTTFLabel;
struct BuddyAttribute;

/** Presents a buddy that has just been hired, and removes itself. */
class HiredBuddy : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static void showIn(pane::Node& node, const BuddyAttribute& buddy);
    static bool isShown();

    const LayoutNeeds* needs() const override { return &kNeeds; }

private:
    pane::Weak<pane::Sprite> portrait_;
    pane::Weak<CTTFLabel> name_, skill_, info_;
    pane::Weak<pane::Node> effect_;
    PictureRequest arriving_;
};

} // namespace Hollowmere
