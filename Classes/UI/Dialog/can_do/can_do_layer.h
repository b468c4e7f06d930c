#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/can_do/growth_ways.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "framework/delegate.h"

#include <array>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
class CommonGrid;
class CommonScrollLayer;
struct _CanDoCheck;

/** Things that the player can do now, sorted by his wishes. */
class CanDoLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CanDoLayer() { m_nNewbieGuideId = 64; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

private:
    void initBtns();
    void refreshBtns();
    void onIWantUnitClicked(pane::Object* title);
    void advise();
    void btnGrow(pane::Object* button);
    void btnQuest(pane::Object*);

    size_t wish_ = 0;
    pane::Weak<CommonScrollLayer> wishScroll_, reminderScroll_;
    pane::Weak<CommonGrid> wishes_, reminders_;
    pane::Weak<pane::Sprite> crossroads_;
    pane::Weak<CTTFLabel> advice_;
    pane::Weak<pane::Node> toQuest_;
    unsigned quest_ = 0;                         // that is advised
    pane::Weak<pane::Node> scroll_, longScroll_; // of the advice, and of the ways to grow
    std::array<pane::Weak<CMenuTTFLabel>, 4> growths_;
    std::vector<GrowthWay> ways_;
    std::vector<PYX::Subscription> subscriptions_; // only while the dialog is shown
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
