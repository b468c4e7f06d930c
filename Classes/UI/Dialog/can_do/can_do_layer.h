#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CTTFLabel;
class CommonGrid;
class CommonScrollLayer;
struct _CanDoCheck;

/** Things that the player can do now, sorted by his wishes. */
class CanDoLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

private:
    void initBtns();
    void refreshBtns();
    void onIWantUnitClicked(pane::Object* title);

    size_t wish_ = 0;
    pane::Weak<CommonScrollLayer> wishScroll_, reminderScroll_;
    pane::Weak<CommonGrid> wishes_, reminders_;
    pane::Weak<pane::Sprite> crossroads_;
    pane::Weak<CTTFLabel> advice_;
};

/** A reminder. A tap opens the place for it. */
class CanDoUnit : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const _CanDoCheck& reminder);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    const _CanDoCheck* reminder_ = nullptr;
    pane::Weak<CTTFLabel> text_, left_;
    pane::Weak<pane::Sprite> icon_, view_;
    PictureRequest picture_, place_;
};

} // namespace Hollowmere
