#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace Hollowmere {

class CTTFLabel;
struct BuddyAttribute;

/** Presents a buddy that has just been hired. It leaves by itself, or with a tap. */
class HiredBuddy : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static void showIn(pane::Node& node, const BuddyAttribute& buddy, int level);
    static bool isShown();

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void keyBack() override { leave(); }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;
    void update(float seconds) override;

private:
    void leave();
    void close();

    pane::Weak<pane::Sprite> portrait_;
    pane::Weak<CTTFLabel> name_, skill_, info_, growth_;
    pane::Weak<pane::Node> effect_;
    PictureRequest arriving_;
    float age_ = 0; // seconds
};

} // namespace Hollowmere
